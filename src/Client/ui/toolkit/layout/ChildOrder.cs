using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Child operations that grids and tables share.</summary>
static class ChildOrder
{
    public static List<Transform> Shown(Transform parent, bool hideInactive)
    {
        var children = new List<Transform>(parent.Children.Count);
        foreach (var child in parent.Children)
            if (!hideInactive || child.GameObject.Active) children.Add(child);
        return children;
    }

    /// <summary>
    /// A stable sort that takes any order, also one that contradicts itself. Scripts have rules, such as "mine comes first" or "this one comes
    /// last", that look at the first of the two alone: if they answer 0, the other way round may tell more.
    /// </summary>
    public static List<Transform> Sort(List<Transform> children, Comparison<Transform> order)
    {
        var sorted = new List<Transform>(children.Count);
        foreach (var child in children)
        {
            int low = 0, high = sorted.Count;
            while (low < high)
            {
                int middle = (low + high) / 2;
                int answer = order(child, sorted[middle]);
                bool comesBefore = answer < 0 || answer == 0 && order(sorted[middle], child) > 0;
                if (comesBefore) high = middle; else low = middle + 1;
            }
            sorted.Insert(low, child);
        }
        return sorted;
    }

    /// <param name="custom">The custom order. Without one, <paramref name="sort"/> does the sorting.</param>
    public static List<Transform> Sort(List<Transform> children, UIGrid.Sorting sorting, Comparison<Transform>? custom,
        Func<List<Transform>, List<Transform>> sort)
    {
        if (sorting == UIGrid.Sorting.None) return children;
        var order = sorting switch
        {
            UIGrid.Sorting.Alphabetic => UIGrid.SortByName,
            UIGrid.Sorting.Horizontal => UIGrid.SortHorizontal,
            UIGrid.Sorting.Vertical => UIGrid.SortVertical,
            _ => custom,
        };
        return order is null ? sort(children) : Sort(children, order);
    }

    /// <summary>Moves the content back into its panel.</summary>
    public static void KeepWithin(UIPanel? panel, Transform content)
    {
        if (panel == null) return;
        panel.ConstrainTargetToBounds(content, true);
        if (panel.GameObject.Get<UIScrollView>() is { } view) view.UpdateScrollbars(true);
    }

    /// <summary>Moves an item into a list. It keeps its position on the screen, but its scale and rotation within the list.</summary>
    /// <param name="index">Its place among the children; the last by default.</param>
    public static void MoveInto(Transform? list, Transform item, int? index = null)
    {
        var place = item.Position;
        item.SetParent(list, keepWorld: false);
        item.Position = place;
        if (index is { } wanted) item.SiblingIndex = wanted;
        NotifyMoved(item);
    }

    public static void NotifyMoved(Transform item)
    {
        foreach (var rect in item.GameObject.GetAllInChildren<UIRect>()) rect.ParentHasChanged();
    }

    /// <summary>Places a child at once, also if a spring is moving it.</summary>
    public static void Place(Transform child, Vector3 place)
    {
        if (child.GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
        child.LocalPosition = place;
    }

    /// <summary>Offsets every child, or the target of its spring if one is running.</summary>
    public static void MoveAll(Transform parent, Vector3 distance)
    {
        foreach (var child in parent.Children)
            if (child.GameObject.Get<SpringPosition>() is { Enabled: true } spring) spring.target += distance;
            else child.LocalPosition += distance;
    }
}
