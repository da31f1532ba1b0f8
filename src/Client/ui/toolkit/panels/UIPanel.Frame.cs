using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// What happens to all panels in a frame, told from the top down: widgets note their changes, each panel has its changed
/// widgets filled and its changed draw calls filled from them, and the draw calls get their order.
/// </summary>
partial class UIPanel
{
    const int FirstRenderQueue = 3000;

    /// <summary>Between two neighbouring draw calls, so that other things can be drawn in between.</summary>
    internal static int mPerDrawcallRQStep = 5;
    internal static int mUpdateFrame = -1, currentFrame = -1;
    /// <summary>Panels see to their own update. Whoever calls <see cref="UpdatePanel"/> in each frame switches this off.</summary>
    internal static bool selfLateUpdate = true;
    /// <summary>Widgets whose panel is still to be found.</summary>
    internal static readonly BetterList<UIWidget> creatingPanelList = new();

    /// <summary>Told when all widgets have said which resources they need.</summary>
    internal static Action? processResRequest;
    /// <summary>Told at the end.</summary>
    internal static Action? profilerUpdate;

    /// <summary>Each call counts one up: a walk that begins again passes by whom it has served.</summary>
    static int pass;

    /// <summary>The last update changed something in the picture.</summary>
    public bool bFoundDCDirtyInPanelUpdate { get; private set; }

    /// <summary>When the picture last changed, in seconds.</summary>
    internal float dirtyTime;
    int lastDrawCallNum;

    /// <summary>Once in each frame, after everything has moved and before it is drawn.</summary>
    public static void UpdatePanel()
    {
        mUpdateFrame = currentFrame = Time.Frame;
        pass++;

        HUDText.UpdateHudText();
        CreateWidgetsPanel();
        for (int i = 0, count = list.size; i < count && i < list.size; i++) Listeners.Guard(list[i], static panel => panel.UpdaetWidgetsRes());
        Listeners.Tell(processResRequest);

        for (int i = 0, count = list.size; i < count && !listChanged; i++) Listeners.Guard(list[i], static panel => panel.UpdateSelf());
        listChanged = false;

        AssignRenderQueues();
        Listeners.Tell(profilerUpdate);
    }

    static void CreateWidgetsPanel()
    {
        for (int i = creatingPanelList.size - 1; i >= 0; i--)
        {
            // A callback of one widget may have taken away others.
            if (i >= creatingPanelList.size || !creatingPanelList[i].FindPanel()) continue;
            creatingPanelList[i].waitsForPanel = false;
            creatingPanelList.RemoveAt(i);
        }
    }

    /// <summary>One number after the other through all panels; those that have their own number push the next ones on.</summary>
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
        bool isCutAnew = mResized;
        UpdateWidgets();

        if (mRebuild)
        {
            mRebuild = false;
            FillAllDrawCalls();
        }
        FillDirtyDrawCalls(isCutAnew);
        staticDrawing.Update();
    }

    void FillDirtyDrawCalls(bool changed)
    {
        changed |= drawCalls.size != lastDrawCallNum || cachedTransform.Version != seenPlace;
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
