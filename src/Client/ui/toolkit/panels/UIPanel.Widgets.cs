using EbonEngine;

namespace Client.Toolkit;

/// <summary>The panel's widgets and their update loops. A widget may be added, removed or throw in any loop without affecting the others.</summary>
partial class UIPanel
{
    /// <summary>In depth order; each widget stores its index.</summary>
    internal readonly DepthList widgets = new(ofPanel: true);
    /// <summary>Widgets were added or removed since the last update. For scripts: the client does not read it.</summary>
    public bool widgetListChanged;

    /// <summary>No widget is culled: the content is being dragged, or <see cref="calculateAlphaType"/> says so.</summary>
    bool mForced;

    /// <summary>Widgets find their panel by themselves. This adds one that is in no panel yet.</summary>
    public void AddWidget(UIWidget w)
    {
        if (w.index != DepthList.NoIndex) return;
        w.JoinPanel(this);
        widgetListChanged = true;
        widgets.Add(w);
        w.UpdateRectAnchors(currentFrame);
    }

    internal void RemoveWidget(UIWidget w)
    {
        if (w.index == DepthList.NoIndex || !ReferenceEquals(w.panel, this)) return;
        widgetListChanged = true;
        ReleaseDrawCall(w);
        widgets.Remove(w);
        if (IsRemoveWidgetHitRebuild) mRebuild = true;
    }

    /// <summary>For when many depths or materials have changed without notifying the panel.</summary>
    public void SortWidgets() => widgets.Sort();

    internal void ResetWidgetIndex() => widgets.Settle();

    /// <summary>A widget that was added while disabled does not remove itself when it is destroyed.</summary>
    bool SweepIfDestroyed(UIWidget widget)
    {
        if (widget != null) return false;
        widget!.RemoveFromPanel();
        return true;
    }

    /// <summary>The widgets request the atlases and textures that they lack.</summary>
    void UpdaetWidgetsRes()
    {
        int state;
        do
        {
            state = widgets.Settle();
            for (int i = 0; widgets.TryGet(i, out var widget); i++)
            {
                if (widget is null || widget.resPass == pass || SweepIfDestroyed(widget)) continue;
                widget.resPass = pass;
                try { widget.UpdateRes(); }
                catch (Exception e) { Log.Exception(e, widget); }
            }
        } while (!widgets.IsUnchangedSince(state));
    }

    void UpdateWidgets()
    {
        bool forced = calculateAlphaType == CalculateAlphaType.AllIsVisible || IsDraggedWhole;
        if (mForced != forced)
        {
            mForced = forced;
            mResized = true;
        }

        // Update all follow targets and anchors first: a widget may depend on any other.
        int state;
        do
        {
            state = widgets.Settle();
            for (int i = 0; widgets.TryGet(i, out var widget); i++)
            {
                if (widget is null || widget.selfPass == pass || SweepIfDestroyed(widget)) continue;
                widget.selfPass = pass;
                try { widget.UpdateSelf(currentFrame); }
                catch (Exception e) { Log.Exception(e, widget); }
            }
        } while (!widgets.IsUnchangedSince(state));

        bool anyChanged = false;
        bool clips = clipCount != 0;
        bool resized = mResized;
        mResized = false;   // a callback may set it again for the next update
        for (int i = 0; widgets.TryGet(i, out var widget); i++)
        {
            if (widget is not { WidgetActived: true }) continue;
            try { anyChanged |= UpdateWidget(widget, clips, resized); }
            catch (Exception e) { Log.Exception(e, widget); }
        }

        AssignDrawCalls();
        widgetListChanged = false;
        if (anyChanged) Listeners.Notify(onGeometryUpdated, this, static (listener, _) => listener());
    }

    /// <summary>Hot: an unchanged widget returns at the first check.</summary>
    bool UpdateWidget(UIWidget widget, bool clips, bool resized)
    {
        widget.ReChangeAlpha();
        bool needsCulling = widget.UpdateTransform() || resized;
        if (!needsCulling && !widget.mAlphaChanged) return false;
        if (needsCulling) widget.UpdateVisibility(mForced || IsInView(widget, clips));

        bool wasTakenAway = !ReferenceEquals(widget.panel, this);   // by a callback
        if (wasTakenAway || !widget.UpdateGeometry()) return false;
        if (widget.drawCall is { } drawCall) drawCall.Change(widget);
        else RequestDrawCalls();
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
