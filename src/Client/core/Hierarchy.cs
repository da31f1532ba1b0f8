using EbonEngine;

namespace Client.Core;

/// <summary>Operations on a scene object and all its descendants, active or not.</summary>
static class Hierarchy
{
    public static void SetLayer(GameObject? root, int layer)
    {
        if (root == null) return;
        root.Layer = layer;
        foreach (var child in root.Transform.Children) SetLayer(child.GameObject, layer);
    }

    /// <summary>The first object of exactly that name, depth first, beginning with the root itself.</summary>
    public static GameObject? Find(GameObject? root, string? name)
    {
        if (root == null || string.IsNullOrEmpty(name)) return null;
        if (root.Name == name) return root;
        foreach (var child in root.Transform.Children)
            if (Find(child.GameObject, name) is { } found) return found;
        return null;
    }
}
