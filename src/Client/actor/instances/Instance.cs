using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Instances;

/// <summary>
/// Holds the one scene object of a model or an effect and caches its components. Without an object every operation does
/// nothing and every query gives a neutral value. Lookups treat the object as active, so parked objects can be prepared.
/// </summary>
public class Instance : IDisposable, IPooledObjSupporter
{
    /// <summary>The bone id that stands for "no such bone".</summary>
    public const int NoBone = 255;

    static int lastHash;

    readonly int hash = ++lastHash;
    readonly Dictionary<string, int> boneIds = [];

    GameObject? mObject;
    Transform? mTransform;
    SkinnedMeshRenderer? mRender;
    MeshRenderer[]? mMeshRenders;
    BoxCollider? mBoxCollider;
    Animator? mAnimation;
    Transform[]? mBones;

    // Children are searched once per object: what is attached later (a rider, an effect) does not count.
    bool searchedForRenderer, searchedForAnimator;

    /// <summary>Setting it changes nothing else; <see cref="Cast"/> binds an object.</summary>
    public GameObject? InstanceObject { get => mObject.OrNull(); set => mObject = value; }

    /// <summary>The bound object even when it has been destroyed, for removing it from tables.</summary>
    internal GameObject? BoundObject => mObject;

    public Transform? GetTransform() => mTransform.OrNull();
    public bool Empty() => mObject == null;
    public bool IsActive() => InstanceObject?.Active ?? false;
    public void SetActive(bool active) => InstanceObject?.Active = active;

    /// <summary>Unique, because pools use it as the key.</summary>
    public sealed override int GetHashCode() => hash;

    /// <summary>Binds an object, whose components are then looked up anew.</summary>
    /// <param name="destroyOldObject">Destroys the object that was bound before; otherwise it stays in the scene.</param>
    public virtual void Cast(GameObject? go, bool destroyOldObject)
    {
        if (destroyOldObject && mObject != null) EngineObject.Destroy(UnCast());
        Bind(go);
    }

    /// <summary>Unbinds the object without destroying it, and returns it.</summary>
    public virtual GameObject? UnCast()
    {
        var bound = InstanceObject;
        Bind(null);
        return bound;
    }

    /// <summary>Unbinds the object without destroying it.</summary>
    public virtual void Reset() => Bind(null);
    /// <summary>Does nothing.</summary>
    public virtual void Dispose() { }

    /// <summary>
    /// Puts an object in the place of the bound one and returns the old one, undestroyed. A replacement that has a rotation
    /// of its own keeps it.
    /// </summary>
    public virtual GameObject? ReplaceInstanceObject(GameObject? go)
    {
        if (InstanceObject is not { Transform: var old } replaced)
        {
            Cast(go, false);
            return null;
        }
        var parent = old.Parent;
        var position = old.LocalPosition;
        var rotation = old.LocalRotation;
        var scale = old.LocalScale;
        UnCast();
        Cast(go, false);
        if (go == null) return replaced;

        var placed = go.Transform;
        bool unrotated = placed.LocalEulerAngles is { X: < 0.001f, Y: < 0.001f, Z: < 0.001f };
        var ownRotation = placed.LocalRotation;
        placed.SetParent(parent, keepWorld: false);
        placed.LocalPosition = position;
        placed.LocalRotation = unrotated ? rotation : ownRotation;
        placed.LocalScale = scale;
        return replaced;
    }

    void Bind(GameObject? go)
    {
        mObject = go;
        mTransform = go.OrNull()?.Transform;
        mRender = null;
        mMeshRenders = null;
        mBoxCollider = null;
        mAnimation = null;
        mBones = null;
        searchedForRenderer = false;
        searchedForAnimator = false;
        OnObjectChanged();
    }

    protected virtual void OnObjectChanged() { }

    // Components

    public Component? GetComponent(Type type) => InstanceObject?.Get(type);

    /// <summary>The object's own skinned renderer, else the first among its active children.</summary>
    public SkinnedMeshRenderer? Renderer
    {
        get
        {
            if (mRender != null) return mRender;
            if (InstanceObject is not { } go) return null;
            mRender = searchedForRenderer ? go.Get<SkinnedMeshRenderer>() : FirstActive<SkinnedMeshRenderer>(go);
            searchedForRenderer = true;
            return mRender;
        }
    }

    /// <summary>The object's own mesh renderer alone, else all below it, inactive ones included.</summary>
    public MeshRenderer[]? MeshRenders
    {
        get
        {
            if (InstanceObject is not { } go) return null;
            if (mMeshRenders is null or [] && go.Get<MeshRenderer>() is { } own) mMeshRenders = [own];
            return mMeshRenders ??= [.. go.GetAllInChildren<MeshRenderer>(includeInactive: true)];
        }
    }

    public MeshFilter? MeshFilter => InstanceObject?.Get<MeshFilter>();

    /// <summary>The object's own animator, which is then culled while invisible; else the first among its descendants, which always animates.</summary>
    public Animator? ObjAnimation
    {
        get
        {
            if (mAnimation != null) return mAnimation;
            if (InstanceObject is not { } go) return null;
            mAnimation = searchedForAnimator ? go.Get<Animator>() : FirstActive<Animator>(go);
            searchedForAnimator = true;
            mAnimation?.CullingMode = mAnimation.GameObject == go ? AnimationCulling.CullTransforms : AnimationCulling.Always;
            return mAnimation;
        }
    }

    public BoxCollider? Boxcollider
    {
        get => mBoxCollider != null ? mBoxCollider : mBoxCollider = InstanceObject?.Get<BoxCollider>();
        set => mBoxCollider = value;
    }

    /// <summary>False only when a cached, enabled skinned renderer is seen by no camera.</summary>
    public bool IsVisible => mRender == null || !mRender.Enabled || mRender.Visible;

    /// <summary>Depth first, the object itself first, whether or not it is active itself.</summary>
    protected static T? FirstActive<T>(GameObject go) where T : class
    {
        if (go.Get<T>() is { } own) return own;
        foreach (var child in go.Transform.Children)
            if (child.GameObject.Active && FirstActive<T>(child.GameObject) is { } found) return found;
        return null;
    }

    // Placement

    public Vector3 Pos { get => GetTransform()?.Position ?? default; set => GetTransform()?.Position = value; }
    public Vector3 LocalPos { get => GetTransform()?.LocalPosition ?? default; set => GetTransform()?.LocalPosition = value; }
    public Vector3 Scale { get => GetTransform()?.LocalScale ?? default; set => GetTransform()?.LocalScale = value; }
    public virtual Quaternion Rotate { get => GetTransform()?.Rotation ?? default; set => GetTransform()?.Rotation = value; }
    public virtual Quaternion LocalRotate { get => GetTransform()?.LocalRotation ?? default; set => GetTransform()?.LocalRotation = value; }

    /// <summary>Hangs the object below the transform, at its place and with its rotation, and keeps the world scale.</summary>
    public void Parent(Transform? transform) => Parent(transform, Vector3.Zero);

    /// <summary>Hangs the object below the transform, with its rotation, and keeps the world scale.</summary>
    /// <param name="offset">The position relative to the transform.</param>
    public void Parent(Transform? transform, Vector3 offset)
    {
        ParentReserveRotation(transform, offset);
        LocalRotate = Quaternion.Identity;
    }

    /// <summary>Hangs the object below the transform, and keeps the world rotation and the world scale.</summary>
    /// <param name="offset">The position relative to the transform.</param>
    public void ParentReserveRotation(Transform? transform, Vector3 offset)
    {
        GetTransform()?.SetParent(transform);
        LocalPos = offset;
    }

    /// <summary>Hangs the object below the transform, and takes on its rotation and scale.</summary>
    /// <param name="offset">The position relative to the transform.</param>
    public void ParentFixedScale(Transform? transform, Vector3 offset)
    {
        Parent(transform, offset);
        Scale = Vector3.One;
    }

    /// <summary>Puts the object at the top of the scene, where it is now.</summary>
    public void UnParent() => GetTransform()?.SetParent(null);

    // Bones

    /// <summary>The transforms of the active hierarchy at the first look-up, depth first, the object's own first.</summary>
    public Transform[]? Bones => InstanceObject is { } go ? mBones ??= CollectBones(go.Transform) : null;

    /// <summary>The index in <see cref="Bones"/> of the first bone of that name, or <see cref="NoBone"/>.</summary>
    public int GetBoneIDByName(string? name) => name is not null && Bones is not null ? boneIds.GetValueOrDefault(name, NoBone) : NoBone;

    /// <summary>The first bone of that name; null without one.</summary>
    public Transform? GetBoneByName(string? name)
    {
        if (string.IsNullOrEmpty(name) || Bones is null) return null;
        if (!boneIds.TryGetValue(name, out int id)) return FindAddedBone(name);
        return id == NoBone ? null : GetBoneByID(id);   // the 256th bone has this id: no name finds it
    }

    /// <summary>Looks for a bone that is not among <see cref="Bones"/>.</summary>
    protected virtual Transform? FindAddedBone(string name) => null;

    /// <param name="id">An index in <see cref="Bones"/>; null for any other.</param>
    public Transform? GetBoneByID(int id) => Bones is { } bones && (uint)id < bones.Length ? bones[id].OrNull() : null;

    Transform[] CollectBones(Transform root)
    {
        var bones = new List<Transform>();
        boneIds.Clear();
        Add(root);
        return [.. bones];

        void Add(Transform bone)
        {
            boneIds.TryAdd(bone.Name, bones.Count);
            bones.Add(bone);
            foreach (var child in bone.Children)
                if (child.GameObject.Active) Add(child);
        }
    }

    // Layers

    /// <summary>0 without an object.</summary>
    public int GetLayer() => InstanceObject?.Layer ?? 0;

    /// <summary>Sets the layer of the hierarchy. An object that is on the layer already is not descended into.</summary>
    public virtual void SetLayer(int layer) => SetLayerRecursively(InstanceObject, layer);

    protected static void SetLayerRecursively(GameObject? go, int layer)
    {
        if (go == null || go.Layer == layer) return;
        go.Layer = layer;
        foreach (var child in go.Transform.Children) SetLayerRecursively(child.GameObject, layer);
    }
}
