using Client.Toolkit;
using EbonEngine;
using static Client.GameUI.UIRichlabel;

namespace Client.GameUI;

/// <summary>The widgets of destroyed rich-text labels, for the next ones.</summary>
static class RichWidgetPool
{
    /// <summary>Of each type.</summary>
    const int Capacity = 200;

    static readonly Dictionary<WidgetType, Stack<RichWidget>> idle = [];
    /// <summary>Their parent: an inactive child of the first UI root. The pool is emptied when it is destroyed.</summary>
    static Transform? holder;

    static Transform? Holder()
    {
        if (holder != null) return holder;
        idle.Clear();
        if (UIRoot.list is not [var root, ..]) return null;
        return holder = new GameObject("RichWidgetPool", root.Transform) { Active = false }.Transform;
    }

    public static RichWidget? Take(WidgetType type, GameObject label)
    {
        if (Holder() is null || !idle.TryGetValue(type, out var pool) || !pool.TryPop(out var piece)) return null;
        PentoTools.Adopt(piece.widget.GameObject, label);
        return piece;
    }

    public static void Return(RichWidget piece)
    {
        if (piece.widget == null) return;
        piece.Retire();
        if (Holder() is not { } parent) return;
        if (!idle.TryGetValue(piece.widgetType, out var pool)) idle[piece.widgetType] = pool = [];
        if (pool.Count >= Capacity)
        {
            EngineObject.Destroy(piece.widget.GameObject);
            return;
        }
        piece.widget.Transform.SetParent(parent, keepWorld: false);
        pool.Push(piece);
    }
}
