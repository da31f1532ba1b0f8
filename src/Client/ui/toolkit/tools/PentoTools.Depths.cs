using EbonEngine;

namespace Client.Toolkit;

// Depth ordering, and adding widgets on top.
public static partial class PentoTools
{
    /// <summary>One more than the highest depth of the widgets on the object and its descendants, including inactive ones.</summary>
    public static int CalculateNextDepth(GameObject? go)
    {
        return go != null && Highest(go.Transform) is { } depth ? depth + 1 : 0;

        static int? Highest(Transform at)
        {
            int? highest = at.Get<UIWidget>()?.depth;
            foreach (var child in at.Children)
                if (Highest(child) is { } depth && !(highest >= depth)) highest = depth;   // "highest < depth" is false for null
            return highest;
        }
    }

    /// <summary>
    /// Offsets the depths of the object's panels, or of its widgets if it has none. Returns 0 for neither, 1 for panels, 2 for widgets.
    /// </summary>
    public static int AdjustDepth(GameObject? go, int adjustment)
    {
        if (go == null) return 0;
        var panels = go.GetAllInChildren<UIPanel>(includeInactive: true);
        foreach (var panel in panels) panel.depth += adjustment;
        if (panels.Count > 0) return 1;
        var widgets = go.GetAllInChildren<UIWidget>(includeInactive: true);
        foreach (var widget in widgets) widget.depth += adjustment;
        return widgets.Count > 0 ? 2 : 0;
    }

    /// <summary>
    /// Above the other panels, or above the other widgets of its panel. If a widget contains a list or another panel, only that one moves,
    /// above all windows. All others are numbered from 0 again, so a window that opens later may cover it.
    /// </summary>
    public static void BringForward(GameObject? go) => Reorder(go, 1);
    /// <summary>
    /// Below the other panels, or below the other widgets of its panel. If a widget contains a list or another panel, only that one moves,
    /// below all windows. All are numbered from 0 again, so a window that opens later may cover any of them.
    /// </summary>
    public static void PushBack(GameObject? go) => Reorder(go, -1);

    static void Reorder(GameObject? go, int where)
    {
        if (go == null) return;
        if (go.GetInChildren<UIPanel>(includeInactive: true) is not null) NormalizePanelDepths(go, where);
        else if (go.GetInParents<UIPanel>() is { } panel) NormalizeWidgetDepths(panel.GameObject, go, where);
    }

    /// <summary>Renumbers the depths of all panels, and those of each panel's widgets, from 0 without gaps.</summary>
    public static void NormalizeDepths()
    {
        NormalizeWidgetDepths();
        NormalizePanelDepths();
    }

    /// <summary>Renumbers each panel's widget depths from 0 without gaps; equal depths stay equal.</summary>
    public static void NormalizeWidgetDepths()
    {
        foreach (var panel in GameObject.FindAll<UIPanel>(includeInactive: true)) NormalizeWidgetDepths(panel.GameObject, null, 0);
    }
    /// <summary>Renumbers the depths of all panels from 0 without gaps; equal depths stay equal.</summary>
    public static void NormalizePanelDepths() => NormalizePanelDepths(null, 0);

    static void NormalizeWidgetDepths(GameObject panel, GameObject? moved, int where)
    {
        var widgets = panel.GetAllInChildren<UIWidget>(includeInactive: true);
        widgets.RemoveAll(widget => widget.GameObject.GetInParents<UIPanel>()?.GameObject != panel);
        Renumber(widgets, moved, where, static widget => widget.depth, static (widget, depth) => widget.depth = depth);
    }

    static void NormalizePanelDepths(GameObject? moved, int where)
    {
        var panels = GameObject.FindAll<UIPanel>(includeInactive: true);
        panels.RemoveAll(static panel => panel.depth >= UIPanel.CoverDepth);
        Renumber(panels, moved, where, static panel => panel.depth, static (panel, depth) => panel.depth = depth);
    }

    /// <param name="where">1 puts the moved object and its descendants after all others, -1 before them.</param>
    static void Renumber<T>(List<T> items, GameObject? moved, int where, Func<T, int> depthOf, Action<T, int> setDepth) where T : Component
    {
        var groups = items.GroupBy(item => (Place: moved != null && item.Transform.IsChildOf(moved.Transform) ? where : 0, Depth: depthOf(item)));
        int depth = 0;
        foreach (var group in groups.OrderBy(static group => group.Key).ToList())
        {
            foreach (var item in group) setDepth(item, depth);
            depth++;
        }
    }

    /// <summary>Adds a child widget with a depth above the object's other widgets.</summary>
    public static T AddWidget<T>(GameObject? go) where T : UIWidget, new() => AddWidget<T>(go, CalculateNextDepth(go));
    public static T AddWidget<T>(GameObject? go, int depth) where T : UIWidget, new()
    {
        var widget = AddChild<T>(go);
        widget.width = 100;
        widget.height = 100;
        widget.depth = depth;
        return widget;
    }

    /// <summary>Adds a child with a sprite above the object's other widgets, 100 units wide and high.</summary>
    /// <param name="atlas">
    /// Such as the <see cref="UISprite.atlas"/> of another sprite; a window's sprites have it from "OnWindowDisplay" on. To give a name, use
    /// UISprite.Create.
    /// </param>
    public static UISprite AddSprite(GameObject? go, UIAtlas? atlas, string spriteName)
    {
        var sprite = AddWidget<UISprite>(go);
        sprite.atlas = atlas;
        sprite.spriteName = spriteName;
        bool stretches = atlas.OrNull()?.GetSprite(spriteName) is { hasBorder: true };
        sprite.type = stretches ? UIBasicSprite.Type.Sliced : UIBasicSprite.Type.Simple;
        return sprite;
    }

    /// <inheritdoc cref="UIPanel.Create"/>
    public static UIPanel AddPanel(GameObject? go) => AddChild<UIPanel>(go);

    /// <summary>
    /// Snaps the transform and all its descendants to whole pixels, and widgets may change their size: see
    /// <see cref="UIWidget.MakePixelPerfect"/>. The scales of objects without a widget are rounded: one at 0.4 vanishes.
    /// </summary>
    public static void MakePixelPerfect(Transform t)
    {
        if (t.Get<UIWidget>() is { } widget) widget.MakePixelPerfect();
        else
        {
            t.LocalPosition = Round(t.LocalPosition);
            t.LocalScale = Round(t.LocalScale);
        }
        foreach (var child in t.Children.ToArray()) MakePixelPerfect(child);
    }
}
