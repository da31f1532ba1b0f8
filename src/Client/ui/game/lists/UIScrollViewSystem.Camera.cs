using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// The list's camera is enabled only while the render texture is out of date.
partial class UIScrollViewSystem
{
    /// <summary>The camera renders one more frame before it is disabled.</summary>
    bool bDelayOneFrame2TurnOff;

    /// <summary>When false, the list neither enables nor disables its camera.</summary>
    public bool rtCacheEnabled { get; set; } = true;
    /// <summary>The panel whose changes invalidate the render texture.</summary>
    public UIPanel? refPanel { get; set; }

    // Scripts may set these; they have no effect.
    /// <summary>Scripts may set it; it has no effect.</summary>
    public int rtCacheBackoffSectionNum { get; set => field = value < 2 ? 1 : value; } = 60;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float rtCacheBackoffTime { get; set => field = value <= 0 ? 0.033f : value; } = 0.033f;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float rtCacheFirstDelay { get; set => field = Math.Max(0, value); }

    /// <summary>Runs after the panels have rebuilt their draw calls for this frame.</summary>
    protected override void OnLateUpdate()
    {
        if (picture is null || !rtCacheEnabled) return;
        bool needsRender = refPanel.OrNull()?.bFoundDCDirtyInPanelUpdate == true || dirty || mShouldMove || IsDragged;
        if (needsRender) EnableCamera();
        else DisableCameraWhenIdle();
    }

    void EnableCamera()
    {
        if (!rtCacheEnabled || picture is not { IsRendering: false }) return;
        picture.IsRendering = true;
        bDelayOneFrame2TurnOff = true;
    }

    void DisableCameraWhenIdle()
    {
        // Effects and models animate without any widget changing.
        if (!picture!.IsRendering || GameObject.GetInChildren<UIDepthHelper>() is not null) return;
        if (bDelayOneFrame2TurnOff) bDelayOneFrame2TurnOff = false;
        else picture.IsRendering = false;
    }
}
