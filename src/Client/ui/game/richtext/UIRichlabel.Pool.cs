/*
 * Passes widgets between labels: returning parks each under a shared inactive object and stacks it
 * by type, and taking pops one and moves it under the new label.
 */
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// The shared pool of widgets from destroyed labels.
partial class UIRichlabel
{
    const string PoolName = "RichWidgetPool";

    static readonly Dictionary<WidgetType, Stack<RichWidget>> WidgetPool = [];
    /// <summary>An inactive child of the first UI root. The pool is emptied when it is destroyed.</summary>
    static Transform? widgetPoolTrans;

    static Transform? PoolObject()
    {
        if (widgetPoolTrans != null) return widgetPoolTrans;
        // Parked widgets are children of the holder and go with it, so the stacks must not outlive
        // it.
        WidgetPool.Clear();
        if (UIRoot.list is not [var root, ..]) return null;
        return widgetPoolTrans = new GameObject(PoolName, root.Transform) { Active = false }.Transform;
    }

    RichWidget? TakeFromPool(WidgetType type)
    {
        // PoolObject runs before the pop because it empties stacks left from a destroyed holder.
        if (PoolObject() is null || !WidgetPool.TryGetValue(type, out var pool) || !pool.TryPop(out var piece)) return null;
        PentoTools.Adopt(piece.widget.GameObject, GameObject);
        return piece;
    }

    void ReturnWidgetsToPool()
    {
        foreach (var piece in mWidgetList)
        {
            if (piece.widget == null) continue;
            piece.Retire();
            // Without a UI root the piece stays under this label, unpooled.
            if (PoolObject() is not { } holder) continue;
            piece.widget.Transform.SetParent(holder, keepWorld: false);
            if (!WidgetPool.TryGetValue(piece.widgetType, out var pool)) WidgetPool[piece.widgetType] = pool = [];
            pool.Push(piece);
        }
        // The pooled pieces may now go to another label, so this one must drop them.
        mWidgetList = [];
    }
}
