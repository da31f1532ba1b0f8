using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Drives tweens and panels while nobody else does, and has everything filled anew when the program comes back from a pause:
/// the device may have lost what it was given.
/// </summary>
sealed partial class PanelClock : ScriptBehaviour
{
    static PanelClock? clock;

    public static void Start()
    {
        if (clock == null) clock = UIDrawCall.Root.GameObject.Add<PanelClock>();
    }

    protected override void OnCreated() => Application.Paused += AfterPause;
    protected override void OnDestroyed() => Application.Paused -= AfterPause;

    protected override void OnUpdate()
    {
        if (!UIPanel.selfLateUpdate) return;
        UITweener.UpdateTweener();
        // Joins the frame's calls again, as the last one: panels are updated when everything else has moved.
        Enabled = false;
        Enabled = true;
    }

    protected override void OnLateUpdate()
    {
        if (UIPanel.selfLateUpdate && UIPanel.mUpdateFrame != Time.Frame) UIPanel.UpdatePanel();
    }

    static void AfterPause(bool paused)
    {
        if (paused) return;
        foreach (var panel in UIPanel.list)
            foreach (var widget in panel.widgets) widget.MarkAsChanged();
    }
}
