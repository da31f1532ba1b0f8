using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Batching: widgets that are adjacent in depth order and have the same key share a draw call. Adding or removing a widget changes only the
/// adjacent batches; all are rebuilt when the panel is enabled or on request. Setting a widget's draw call moves it between the draw
/// calls' lists, which may change while a loop runs over them.
/// </summary>
partial class UIPanel
{
    bool hasWidgetsWithoutDrawCall;

    /// <summary>Requests are served together, once per update: each search needs the widget list sorted and numbered.</summary>
    internal void RequestDrawCalls() => hasWidgetsWithoutDrawCall = true;

    void AssignDrawCalls()
    {
        if (!hasWidgetsWithoutDrawCall) return;
        hasWidgetsWithoutDrawCall = false;
        int state = widgets.Settle();
        foreach (var widget in widgets)
            if (widget is { drawCall: null, isDrawable: true }) FindDrawCall(widget);
        // A callback has changed the list, so the loop may have skipped a widget.
        if (!widgets.IsUnchangedSince(state)) RequestDrawCalls();
    }

    /// <summary>Assigns a draw call to a widget that has none.</summary>
    void FindDrawCall(UIWidget w)
    {
        if (hasBeenDestroyed || mRebuild || w == null || w.widgetType == UIWidget.WidgetType.Widget || !w.hasVertices) return;
        var key = new DrawKey(w);
        if (key.IsEmpty) return;

        widgets.Settle();
        var previous = Neighbour(w, -1);
        if (previous is not null && CanMergeDc(previous, w)) return;
        bool nothingFollows = previous is not null && ReferenceEquals(previous.drawCall, drawCalls[drawCalls.size - 1]) && IsLastOf(previous);
        var next = nothingFollows ? null : Neighbour(w, 1);
        if (next is not null && CanMergeDc(next, w)) return;

        if (previous is not null && next is not null && ReferenceEquals(previous.drawCall, next.drawCall)) Split(previous.drawCall!, next);
        var made = NewDrawCall(key);
        InsertDrawCall(previous?.drawCall, made);
        w.drawCall = made;
    }

    static bool IsLastOf(UIWidget widget)
    {
        var run = widget.drawCall!.widgets;
        return ReferenceEquals(run[run.Count - 1], widget);
    }

    /// <summary>The nearest widget in this direction that has a draw call, visible or not.</summary>
    UIWidget? Neighbour(UIWidget w, int direction)
    {
        for (int i = w.index + direction; i >= 0 && widgets.TryGet(i, out var widget); i += direction)
            if (widget is { drawCall: not null }) return widget;
        return null;
    }

    /// <summary>Moves this widget and all after it into a new draw call.</summary>
    void Split(UIDrawCall run, UIWidget first)
    {
        var rest = NewDrawCall(new DrawKey(first));
        InsertDrawCall(run, rest);
        foreach (var widget in run.widgets)
            if (widget.index >= first.index) widget.drawCall = rest;
    }

    /// <summary>Adds the right widget to the left one's draw call if they can be batched. The left one may also be the next in depth order.</summary>
    internal static bool CanMergeDc(UIWidget left, UIWidget right)
    {
        if (left.drawCall is not { } drawCall) return false;
        var key = new DrawKey(left);
        if (left is UILabel leftLabel && right is UILabel rightLabel && key.IsSdf)
        {
            if (!CanMergeFontDc(leftLabel, rightLabel)) return false;
            TakeMaterial(rightLabel, key.Material);
        }
        else if (key != new DrawKey(right)) return false;
        right.drawCall = drawCall;
        return true;
    }

    /// <summary>An SDF label's style is in its vertices, so all labels of a font can share a material.</summary>
    static void TakeMaterial(UILabel label, Material? material)
    {
        if (!ReferenceEquals(label.material, material)) label.ShareMaterial(material);
    }

    internal static bool CanMergeFontDc(UILabel left, UILabel right) =>
        left.mFontName == right.mFontName && left.useBitmapFont == right.useBitmapFont;

    UIDrawCall NewDrawCall(in DrawKey key)
    {
        var made = UIDrawCall.Create(this, key.Material, key.Texture, key.Shader);
        made.rebuildBoundingBox = rebuildBoundingBox;
        made.soleWidget = key.SoleWidget;
        return made;
    }

    /// <summary>Inserts after the given draw call, or at the front for null.</summary>
    void InsertDrawCall(UIDrawCall? afterDc, UIDrawCall dc)
    {
        int at = drawCalls.size;
        while (at > 0 && !ReferenceEquals(drawCalls[at - 1], afterDc)) at--;
        drawCalls.Insert(at, dc);
    }

    /// <summary>Removes a widget from its draw call. If that leaves it empty between two with the same key, those are merged.</summary>
    void ReleaseDrawCall(UIWidget w)
    {
        if (w.drawCall is not { } run) return;
        w.drawCall = null;
        if (run.widgets.Count > 0) return;

        int at = drawCalls.IndexOf(run);
        if (at > 0 && at < drawCalls.size - 1)
        {
            UIDrawCall before = drawCalls[at - 1], behind = drawCalls[at + 1];
            if (before.Shows(behind.Key))
            {
                foreach (var widget in behind.widgets) widget.drawCall = before;
                RemoveDrawCall(behind);
            }
        }
        RemoveDrawCall(run);
    }

    void RemoveDrawCall(UIDrawCall dc)
    {
        // A callback may have closed the panel meanwhile.
        if (drawCalls.Remove(dc)) UIDrawCall.Destroy(dc);
    }

    /// <summary>Rebuilds all batches. A draw call whose first widget still starts a batch is kept, so that only changed ones are refilled.</summary>
    protected virtual void FillAllDrawCalls()
    {
        var before = drawCalls.ToArray();
        foreach (var drawCall in before) drawCall.isClaimed = false;
        drawCalls.Clear();
        widgets.Sort();

        UIDrawCall? run = null;
        DrawKey key = default;
        UILabel? lastLabel = null;
        for (int i = 0; widgets.TryGet(i, out var widget); i++)
        {
            if (widget is null) continue;
            if (!widget.isDrawable)
            {
                widget.drawCall = null;
                continue;
            }
            var widgetKey = new DrawKey(widget);
            var label = widget as UILabel;
            bool sameFont = label is not null && lastLabel is not null && key.IsSdf && CanMergeFontDc(lastLabel, label);
            if (run is not null && (sameFont || widgetKey == key))
            {
                if (sameFont) TakeMaterial(label!, key.Material);
            }
            else if (widgetKey.IsEmpty)
            {
                widget.drawCall = null;
                run = null;
                continue;
            }
            else
            {
                key = widgetKey;
                run = widget.drawCall is { isClaimed: false } earlier && earlier.Shows(key) ? earlier : NewDrawCall(key);
                run.isClaimed = true;
                drawCalls.Add(run);
            }
            widget.drawCall = run;
            lastLabel = label;
        }

        foreach (var drawCall in before)
            if (!drawCall.isClaimed) UIDrawCall.Destroy(drawCall);
    }
}
