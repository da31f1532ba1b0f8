using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The settings that a model's object had when it arrived. Restoring them makes an object in the instance pool identical to a new copy
/// of its template, shared materials included, so that it is batched with the other copies again.
/// </summary>
sealed class ObjectSnapshot
{
    readonly record struct RendererState(Renderer Renderer, bool Enabled, Material?[] Materials);

    /// <summary>One object of the hierarchy.</summary>
    readonly struct NodeState(Transform node)
    {
        readonly Vector3 position = node.LocalPosition, scale = node.LocalScale;
        readonly Quaternion rotation = node.LocalRotation;
        readonly bool active = node.GameObject.Active;
        readonly int layer = node.GameObject.Layer, componentCount = node.GameObject.Components.Length, childCount = node.Children.Count;

        public bool CanBeRestored => node != null && node.GameObject.Components.Length == componentCount && node.Children.Count == childCount;

        public void Restore()
        {
            node.LocalPosition = position;
            node.LocalRotation = rotation;
            node.LocalScale = scale;
            node.GameObject.Layer = layer;
            node.GameObject.Active = active;
        }
    }

    readonly List<NodeState> nodes = [];
    RendererState[] renderers = [];

    SkinnedMeshRenderer? skin;
    Bounds skinBounds;
    bool updatesOffscreen;

    Animator? animator;

    BoxCollider? collider;
    Bounds colliderBox;

    public static ObjectSnapshot Of(ModelInstance instance)
    {
        var skin = instance.Renderer;
        var collider = instance.Boxcollider;
        var snapshot = new ObjectSnapshot
        {
            renderers = Array.ConvertAll(instance.Renders!, static renderer => new RendererState(renderer, renderer.Enabled, [.. renderer.SharedMaterials])),
            skin = skin,
            skinBounds = skin?.LocalBounds ?? default,
            updatesOffscreen = skin?.UpdateWhenOffscreen ?? false,
            animator = instance.ObjAnimation,
            collider = collider,
            colliderBox = collider is null ? default : new(collider.Center, collider.Size),
        };
        snapshot.AddNodes(instance.GetTransform()!);
        return snapshot;
    }

    /// <summary>False when objects or components have joined or left the hierarchy, which cannot be undone.</summary>
    public bool TryRestore(GameObject go)
    {
        if (!nodes.TrueForAll(static node => node.CanBeRestored)) return false;
        go.Transform.SetParent(null, keepWorld: false);
        foreach (var node in nodes) node.Restore();
        foreach (var (renderer, enabled, materials) in renderers)
        {
            renderer.Enabled = enabled;
            renderer.SharedMaterials = materials;
            renderer.Overrides = null;
        }
        skin?.LocalBounds = skinBounds;
        skin?.UpdateWhenOffscreen = updatesOffscreen;
        animator.OrNull()?.ResetStates();
        collider?.Center = colliderBox.Center;
        collider?.Size = colliderBox.Size;
        return true;
    }

    void AddNodes(Transform node)
    {
        nodes.Add(new(node));
        foreach (var child in node.Children) AddNodes(child);
    }
}
