using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Updates tweens and panels unless the game does it itself. It also rebuilds all geometry after a pause, in which the GPU may have lost
/// its buffers.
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
        // Re-enabling moves it to the end of the update order, so that panels are updated after everything has moved.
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
