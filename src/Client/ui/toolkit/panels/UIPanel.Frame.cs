using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The per-frame update of all panels: widgets update their state, changed widgets rebuild their quads, dirty draw calls are refilled, and
/// render queues are assigned.
/// </summary>
partial class UIPanel
{
    const int FirstRenderQueue = 3000;

    /// <summary>The render queue gap between adjacent draw calls, which leaves room for other objects.</summary>
    internal static int mPerDrawcallRQStep = 5;
    /// <summary>
    /// The frame of the last update. When the first is set back to -1, <see cref="PanelClock"/> updates the panels again in the same frame, but
    /// not in the running game, which updates them itself: call <see cref="UpdatePanel"/>.
    /// </summary>
    internal static int mUpdateFrame = -1, currentFrame = -1;
    /// <summary><see cref="PanelClock"/> updates the panels. Code that calls <see cref="UpdatePanel"/> in each frame clears this.</summary>
    internal static bool selfLateUpdate = true;
    /// <summary>Widgets that have not found their panel yet.</summary>
    internal static readonly BetterList<UIWidget> creatingPanelList = new();

    /// <summary>Raised when all widgets have requested their resources.</summary>
    internal static Action? processResRequest;
    /// <summary>Raised at the end of the update.</summary>
    internal static Action? profilerUpdate;

    /// <summary>Counts the loops over all panels, so that a restarted one can skip the panels and widgets it has already processed.</summary>
    static int pass;
    int seenPass;

    /// <summary>The last update changed what is drawn.</summary>
    public bool bFoundDCDirtyInPanelUpdate { get; private set; }

    /// <summary>When what is drawn last changed, in seconds.</summary>
    internal float dirtyTime;
    int lastDrawCallNum;

    /// <summary>Call once per frame, after everything has moved and before rendering.</summary>
    public static void UpdatePanel()
    {
        mUpdateFrame = currentFrame = Time.Frame;

        UICamera.FollowScreenSize();
        UITable.RepositionStarted();
        HUDText.UpdateHudText();
        CreateWidgetsPanel();
        UpdateEach(static panel => panel.UpdaetWidgetsRes());
        Listeners.Notify(processResRequest);
        UpdateEach(static panel => panel.UpdateSelf());

        AssignRenderQueues();
        Listeners.Notify(profilerUpdate);
    }

    /// <summary>Updates each panel once, lowest depth first. Callbacks may add, remove and reorder panels meanwhile.</summary>
    static void UpdateEach(Action<UIPanel> update)
    {
        pass++;
        for (int i = 0; i < list.size; i++)
        {
            var panel = list[i];
            if (panel.seenPass == pass) continue;
            panel.seenPass = pass;
            listChanged = false;
            Listeners.Guard(panel, update);
            if (listChanged) i = -1;
        }
    }

    static void CreateWidgetsPanel()
    {
        for (int i = creatingPanelList.size - 1; i >= 0; i--)
        {
            // A widget's callback may have removed others.
            if (i >= creatingPanelList.size || !creatingPanelList[i].FindPanel()) continue;
            creatingPanelList[i].waitsForPanel = false;
            creatingPanelList.RemoveAt(i);
        }
    }

    /// <summary>Numbers the draw calls consecutively through all panels. A panel with its own start value pushes later panels back.</summary>
    static void AssignRenderQueues()
    {
        int next = FirstRenderQueue, step = mPerDrawcallRQStep;
        foreach (var panel in list)
        {
            int count = panel.drawCalls.size;
            if (panel.renderQueue == RenderQueue.Automatic)
            {
                panel.startingRenderQueue = next;
                next += count * step;
            }
            else if (count > 0)
                next = Math.Max(next, panel.startingRenderQueue + (panel.renderQueue == RenderQueue.StartAt ? count * step : step));
            panel.UpdateDrawCalls();
        }
    }

    void UpdateSelf()
    {
        UpdateRectAnchors(currentFrame);
        UpdateTransformMatrix();
        UpdateLayers();
        bool clippingChanged = mResized;
        is3DHudFollow = false;
        UpdateWidgets();

        if (mRebuild)
        {
            mRebuild = false;
            FillAllDrawCalls();
        }
        FillDirtyDrawCalls(clippingChanged);
        staticDrawing.Update();
    }

    void FillDirtyDrawCalls(bool changed)
    {
        changed |= drawCalls.size != lastDrawCallNum || cachedTransform.Version != seenTransformVersion;
        for (int i = 0; i < drawCalls.size; i++)
        {
            var drawCall = drawCalls[i];
            changed |= drawCall.TakeChanges() || drawCall.isDirty;
            if (!drawCall.isDirty || FillDrawCall(drawCall)) continue;
            RemoveDrawCall(drawCall);
            i--;
        }
        bFoundDCDirtyInPanelUpdate = changed;
        lastDrawCallNum = drawCalls.size;
        if (!changed) return;
        dirtyTime = RealTime.time;
        staticDrawing.ShowDrawCalls();
    }

    /// <summary>Updates everything now, also a second time in a frame.</summary>
    internal void Refresh()
    {
        mUpdateFrame = -1;
        UpdatePanel();
    }

    void UpdateLayers()
    {
        int layer = GameObject.Layer;
        if (mLayer == layer) return;
        mLayer = layer;
        foreach (var widget in widgets)
        {
            if (!ReferenceEquals(widget.parent, this)) continue;
            widget.GameObject.Layer = layer;
            widget.ResetAnchors();
        }
        ResetAnchors();
        foreach (var drawCall in drawCalls) drawCall.GameObject.Layer = layer;
    }
}
