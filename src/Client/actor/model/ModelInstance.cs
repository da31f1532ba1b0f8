using System.Runtime.CompilerServices;
using Client.Fx;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The <see cref="Instance"/> of a model, which also knows the GPU-skinning component and how the object arrived. What belongs to an object
/// is decided when it arrives: later a rider or another model may hang on it.
/// </summary>
public sealed class ModelInstance : Instance
{
    /// <summary>The instance that an object was last bound to.</summary>
    static readonly ConditionalWeakTable<GameObject, ModelInstance> users = [];

    SkelvoPlayerBehaviour? mPlayBehaviour;

    /// <summary>The object when it arrived.</summary>
    internal ObjectSnapshot? InitialState { get; set; }
    /// <summary>False for a stand-in, and when a script has changed the object in a way that cannot be undone for its next user.</summary>
    internal bool mCanCacheInstance { get; set; }
    /// <summary>The renderers that came with the object, inactive ones included. Those of what it carries belong to others.</summary>
    internal IEnumerable<Renderer> Renders => InitialState?.FindAll<Renderer>() ?? [];
    /// <summary>The skin, else the only mesh renderer. Null for a rigid object of several renderers, or of none.</summary>
    internal Renderer? SingleRenderer => Renderer ?? (Renderer?)(MeshRenders is [var only] ? only : null);
    /// <summary>Those that draw a mesh, such as a body and its sword, but no particles.</summary>
    internal IEnumerable<Renderer> Meshes => Renders.Where(static renderer => renderer is SkinnedMeshRenderer or MeshRenderer);

    /// <summary>The object's own component, else the first below it. It animates whether it is seen or not.</summary>
    internal SkelvoPlayerBehaviour? ObjPlayerBehaviour => mPlayBehaviour.OrNull();

    /// <summary>Whether the object is a model's own, and not a part of one. Links do not tell: scripts may link any object to a model.</summary>
    internal static bool IsModelObject(GameObject go) => users.TryGetValue(go, out var user) && user.BoundObject == go;

    /// <summary>What a script has added to the object, such as a socket. Other models and effects that hang on it keep their parts to themselves.</summary>
    protected override Transform? FindAddedBone(string name) => FindBelow(GetTransform()!, name);

    /// <summary>Scripts may ask for a missing bone in every frame, so only what is found is examined.</summary>
    static Transform? FindBelow(Transform parent, string name)
    {
        foreach (var child in parent.Children)
        {
            if (!child.GameObject.Active) continue;
            var found = child.Name == name ? child : FindBelow(child, name);
            if (found is not null && !IsModelObject(child.GameObject) && child.Get<EffectBody>() is null) return found;
        }
        return null;
    }

    protected override void OnObjectChanged()
    {
        if (BoundObject is { } bound) users.AddOrUpdate(bound, this);
        InitialState = null;
        mCanCacheInstance = false;
        mPlayBehaviour = InstanceObject is { } go ? FirstActive<SkelvoPlayerBehaviour>(go) : null;
        mPlayBehaviour?.cullingMode = SkelvoCullingMode.AlwaysAnimate;
        _ = Bones; // collects them before anything else hangs on the object
    }
}
