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

    /// <summary>A stable sort.</summary>
    public static List<Transform> Sort(List<Transform> children, Comparison<Transform> order) =>
        [.. children.Order(Comparer<Transform>.Create(order))];

    /// <summary>Offsets every child, or the target of its spring if one is running.</summary>
    public static void MoveAll(Transform parent, Vector3 distance)
    {
        foreach (var child in parent.Children)
            if (child.GameObject.Get<SpringPosition>() is { Enabled: true } spring) spring.target += distance;
            else child.LocalPosition += distance;
    }
}
