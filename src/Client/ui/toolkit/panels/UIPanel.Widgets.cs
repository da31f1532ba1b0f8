using EbonEngine;

namespace Client.Toolkit;

/// <summary>The panel's widgets and its walks over them. Widgets may come, go and fail in each, which concerns no other widget.</summary>
partial class UIPanel
{
    /// <summary>In the order of their depths; each knows its place as its index.</summary>
    internal readonly DepthList widgets = new(ofPanel: true);
    /// <summary>Widgets have joined or left since the last update.</summary>
    public bool widgetListChanged;

    /// <summary>Everything is drawn because the content is being dragged.</summary>
    bool mForced;

    public void AddWidget(UIWidget w)
    {
        if (w.index != DepthList.Nowhere) return;
        w.panel = this;
        widgetListChanged = true;
        w.mChanged = true;
        widgets.Add(w);
        w.UpdateRectAnchors(currentFrame);
    }

    internal void RemoveWidget(UIWidget w)
    {
        if (w.index == DepthList.Nowhere || !ReferenceEquals(w.panel, this)) return;
        widgetListChanged = true;
        ReleaseDrawCall(w);
        widgets.Remove(w);
        if (IsRemoveWidgetHitRebuild) mRebuild = true;
    }

    /// <summary>For when many depths or materials have changed without the panel's knowledge.</summary>
    public void SortWidgets() => widgets.Sort();

    internal void ResetWidgetIndex() => widgets.Settle();

    void UpdaetWidgetsRes()
    {
        int state;
        do
        {
            state = widgets.Settle();
            for (int i = 0; widgets.TryGet(i, out var widget); i++)
            {
                if (widget is null || widget.resPass == pass) continue;
                widget.resPass = pass;
                try { widget.UpdateRes(); }
                catch (Exception e) { Log.Exception(e, widget); }
            }
        } while (!widgets.IsStill(state));
    }

    void UpdateWidgets()
    {
        bool forced = IsDraggedWhole;
        if (mForced != forced)
        {
            mForced = forced;
            mResized = true;
        }

        // Following, anchors and alphas first, for all: a widget may depend on any other.
        int state;
        do
        {
            state = widgets.Settle();
            for (int i = 0; widgets.TryGet(i, out var widget); i++)
            {
                if (widget is null || widget.selfPass == pass) continue;
                widget.selfPass = pass;
                try { widget.UpdateSelf(currentFrame); }
                catch (Exception e) { Log.Exception(e, widget); }
            }
        } while (!widgets.IsStill(state));

        bool anyChanged = false;
        bool clips = clipCount != 0;
        for (int i = 0; widgets.TryGet(i, out var widget); i++)
        {
            if (widget is not { WidgetActived: true }) continue;
            try { anyChanged |= UpdateWidget(widget, clips); }
            catch (Exception e) { Log.Exception(e, widget); }
        }

        mResized = false;
        widgetListChanged = false;
        if (anyChanged) Listeners.Tell(onGeometryUpdated, this, static (listener, _) => listener());
    }

    /// <summary>Hot: a widget that has not changed leaves with the first question.</summary>
    bool UpdateWidget(UIWidget widget, bool clips)
    {
        bool concerned = widget.UpdateTransform();
        if (!concerned && !mResized && !widget.mAlphaChanged) return false;

        if ((concerned || mResized) && calculateAlphaType != CalculateAlphaType.AllIsVisible)
        {
            bool byAlpha = mForced || widget.CalculateCumulativeAlpha(currentFrame) > UIWidget.FaintestAlpha;
            bool byPanel = mForced || IsInView(widget, clips);
            widget.UpdateVisibility(byAlpha, byPanel);
        }
        bool wasTakenAway = !ReferenceEquals(widget.panel, this);   // by a callback
        if (wasTakenAway) return false;
        if (!widget.UpdateGeometry(currentFrame)) return false;
        if (widget.drawCall is { } drawCall) drawCall.Change(widget);
        else FindDrawCall(widget);
        return true;
    }

    bool IsDraggedWhole
    {
        get
        {
            if (cullWhileDragging) return false;
            foreach (var view in UIScrollView.list)
                if (ReferenceEquals(view.panel, this) && view.isDragging) return true;
            return false;
        }
    }
}
