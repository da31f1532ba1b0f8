using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The settings that a model's object had when it arrived. Restoring them makes an object in the instance pool as good
/// as a new copy of its template, shared materials included, so that it is batched with its equals again.
/// </summary>
sealed class ObjectSnapshot
{
    readonly record struct RendererState(Renderer Renderer, bool Enabled, int Layer, Material?[] Materials);

    Quaternion rotation;
    Vector3 scale;
    int componentCount;
    RendererState[] renderers = [];

    SkinnedMeshRenderer? skin;
    Bounds skinBounds;
    bool updatesOffscreen;

    Animator? animator;

    BoxCollider? collider;
    Bounds colliderBox;

    public static ObjectSnapshot Of(ModelInstance instance)
    {
        var root = instance.GetTransform()!;
        var skin = instance.Renderer;
        var collider = instance.Boxcollider;
        return new()
        {
            rotation = root.LocalRotation,
            scale = root.LocalScale,
            componentCount = CountComponents(root),
            renderers = Array.ConvertAll(instance.Renders!, static renderer => new RendererState(renderer, renderer.Enabled, renderer.GameObject.Layer, [.. renderer.SharedMaterials])),
            skin = skin,
            skinBounds = skin?.LocalBounds ?? default,
            updatesOffscreen = skin?.UpdateWhenOffscreen ?? false,
            animator = instance.ObjAnimation,
            collider = collider,
            colliderBox = collider is null ? default : new(collider.Center, collider.Size),
        };
    }

    /// <summary>False when objects or components have joined or left the hierarchy, which cannot be undone.</summary>
    public bool TryRestore(GameObject go)
    {
        var root = go.Transform;
        if (CountComponents(root) != componentCount) return false;
        root.SetParent(null, keepWorld: false);
        root.LocalRotation = rotation;
        root.LocalScale = scale;
        foreach (var (renderer, enabled, layer, materials) in renderers)
        {
            renderer.Enabled = enabled;
            renderer.GameObject.Layer = layer;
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

    static int CountComponents(Transform root)
    {
        int count = root.GameObject.Components.Length;
        foreach (var child in root.Children) count += CountComponents(child);
        return count;
    }
}
