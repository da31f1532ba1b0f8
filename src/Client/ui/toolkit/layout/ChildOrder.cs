using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>What grids and tables do with their children alike.</summary>
static class ChildOrder
{
    public static List<Transform> Shown(Transform parent, bool hideInactive)
    {
        var children = new List<Transform>(parent.Children.Count);
        foreach (var child in parent.Children)
            if (!hideInactive || child.GameObject.Active) children.Add(child);
        return children;
    }

    /// <summary>Equal ones keep their order.</summary>
    public static List<Transform> Sort(List<Transform> children, Comparison<Transform> order) =>
        [.. children.Order(Comparer<Transform>.Create(order))];

    /// <summary>Moves every child; one that a spring is pulling is pulled to another place instead.</summary>
    public static void MoveAll(Transform parent, Vector3 distance)
    {
        foreach (var child in parent.Children)
            if (child.GameObject.Get<SpringPosition>() is { Enabled: true } spring) spring.target += distance;
            else child.LocalPosition += distance;
    }
}
