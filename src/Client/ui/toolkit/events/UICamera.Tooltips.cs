using EbonEngine;

namespace Client.Toolkit;

// Tooltip timing and events.
partial class UICamera
{
    public static bool showTooltips = true;

    static GameObject? mTooltip;
    /// <summary>When the next tooltip is due; 0 for none.</summary>
    static float mTooltipTime;
    /// <summary>The object that is being asked for its tooltip.</summary>
    internal static GameObject? explained;

    /// <summary>The object whose tooltip is shown.</summary>
    public static GameObject? tooltipObject => mTooltip.OrNull();

    /// <summary>Sends "OnTooltip" to the object, in place of the one that has a tooltip now. False when nothing changes.</summary>
    public static bool ShowTooltip(GameObject? go)
    {
        if (mTooltip == go) return false;
        var before = mTooltip.OrNull();
        mTooltip = go.OrNull();
        mTooltipTime = 0;
        if (before is not null) NotifyTooltip(before, false);
        if (go == null) return true;
        using (CurrentScope.Enter(ref explained, go)) NotifyTooltip(go, true);
        return true;
    }

    /// <summary>False when there was none.</summary>
    public static bool HideTooltip() => ShowTooltip(null);

    static void NotifyTooltip(GameObject go, bool show)
    {
        Listeners.Notify(onTooltip, go, show);
        Notify(go, "OnTooltip", show);
    }

    static void ShowTooltipIfDue(GameObject hovered)
    {
        if (!showTooltips || mTooltipTime == 0 || UIPopupList.isOpen) return;
        bool isDue = mTooltipTime < RealTime.time || GetKey(KeyCode.LeftShift) || GetKey(KeyCode.RightShift);
        if (isDue && !IsCarried(hovered.Transform)) ShowTooltip(hovered);
    }
}
