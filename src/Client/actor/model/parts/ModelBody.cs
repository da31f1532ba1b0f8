using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>How a model's object takes part in the scene: visibility, layer, collider, renderer settings and added components.</summary>
sealed class ModelBody(ModelData model)
{
    /// <summary>A factor of the extents, so 2 is the full size. A character's collider is slimmer than its bounds, which include the arms.</summary>
    static readonly Vector3 CharacterBoxScale = new(1.5f, 2, 2);
    /// <summary>The collider size for a flat stand-in, which would otherwise be hard to hit.</summary>
    static readonly Bounds StandInBox = new(new(0, 1, 0), new(2));

    bool mIsHided;
    /// <summary>Whether a story shows the model; null leaves that to the game.</summary>
    bool? shownByStory;

    /// <summary>What belongs to the model is then hidden too.</summary>
    public bool IsHidden => shownByStory is { } shown ? !shown : mIsHided;
    ModelInstance Instance => model.GetInstance();
    /// <summary>The renderers that have been switched off because the model is hidden.</summary>
    readonly List<Renderer> hiddenRenderers = [];

    /// <summary>Prepares an object that has arrived.</summary>
    public void SetUp(GameObject go, bool real)
    {
        // A pooled object may have been a pet's, which had a collider.
        if (model.IsWing()) EngineObject.DestroyNow(Instance.Boxcollider);
        else AddBoxColliderComponent(go, real);
        foreach (var skin in go.GetAllInChildren<SkinnedMeshRenderer>(includeInactive: true)) skin.Quality = model.GetSkinQuality();
        // A rigid object of several renderers, none of them on its root, keeps its shadows.
        if (Instance.SingleRenderer is { } main)
        {
            main.Enabled = true;
            foreach (var renderer in go.GetAllInChildren<Renderer>(includeInactive: true))
            {
                renderer.ShadowCasting = ShadowCastingMode.Off;
                renderer.ReceiveShadows = false;
            }
        }
        if (real) go.Layer = LayerOf(model.GetEntityType());
    }

    static int LayerOf(EntityType type) => type switch
    {
        EntityType.MainRole => CommonConst.UserLayer,
        EntityType.OtherRole or EntityType.Pet or EntityType.Wing or EntityType.Sprite => CommonConst.PlayerLayer,
        EntityType.AnimItem or EntityType.Item or EntityType.Weapon => CommonConst.ItemLayer,
        EntityType.Monster or EntityType.Mount => CommonConst.MonsterLayer,
        EntityType.NPC => CommonConst.NpcLayer,
        _ => CommonConst.DefaultLayer,
    };

    public void SetLayer(int layer)
    {
        model.ObjectFor("SetLayer", mayBeError: true)?.Layer = layer;
        model.Accessories.Shadow.Refresh();
    }

    // Visibility

    public void SetHidden(bool hide)
    {
        if (Instance.Empty() || hide == mIsHided) return;
        mIsHided = hide;
        UpdateVisibility();
    }

    /// <summary>A story hides the whole object, with what scripts have attached to it. Null returns to what the game wants by now.</summary>
    public void ShowByStory(bool? shown)
    {
        shownByStory = shown;
        Instance.SetActive(shown != false);
        UpdateVisibility();
    }

    /// <summary>Hides an object that has arrived for a hidden model.</summary>
    public void ApplyHidden()
    {
        hiddenRenderers.Clear();
        if (shownByStory == false) Instance.SetActive(false);
        if (IsHidden) UpdateVisibility();
    }

    void UpdateVisibility()
    {
        // A rigid object of several renderers, or of none, is deactivated as a whole.
        if (Instance.SingleRenderer is not null) HideRenderers(IsHidden);
        else Instance.SetActive(!IsHidden);
        model.AttachedFx.UpdateVisibility();
        model.Accessories.UpdateVisibility();
    }

    void HideRenderers(bool hide)
    {
        foreach (var renderer in hiddenRenderers) renderer.Enabled = true;
        hiddenRenderers.Clear();
        if (!hide) return;
        hiddenRenderers.AddRange(Instance.Renders.Where(static renderer => renderer.Enabled));
        foreach (var renderer in hiddenRenderers) renderer.Enabled = false;
    }

    // Collider

    void AddBoxColliderComponent(GameObject go, bool real)
    {
        var collider = Instance.Boxcollider ??= go.Add<BoxCollider>();
        collider.Enabled = true;
        collider.IsTrigger = false;
        if (ColliderBox(go, real) is not { } box) return;
        collider.Center = box.Center;
        collider.Size = box.Size;
    }

    Bounds? ColliderBox(GameObject go, bool real)
    {
        if (Instance.Renderer is { LocalBounds: var skin })
        {
            bool exact = model.IsItem() || model.IsWeapon();
            // The box stands on the model's origin, wherever the bounds begin.
            return new(skin.Center with { Y = skin.Extents.Y }, exact ? skin.Size : skin.Extents * CharacterBoxScale);
        }
        if (Instance.MeshRenders is not [var first, ..] renderers) return null;
        var bounds = first.Bounds;
        if (!real) return bounds.Extents.Y > 0.5f ? bounds with { Center = new(0, bounds.Extents.Y, 0) } : StandInBox;
        foreach (var renderer in renderers.AsSpan(1)) bounds = bounds.Union(renderer.Bounds);
        return bounds with { Center = go.Transform.ToLocalPoint(bounds.Center) };
    }

    public void SetBoundsCenter(Vector3 center)
    {
        if (model.ObjectFor("SetBoundsCenter", mayBeError: true) is not null) Instance.Boxcollider?.Center = center;
    }

    public void SetBoundsSize(Vector3 size)
    {
        if (model.ObjectFor("SetBoundsSize", mayBeError: true) is not null) Instance.Boxcollider?.Size = size;
    }

    public float Height => model.Materials.Skin?.LocalBounds.Size.Y ?? Instance.Boxcollider?.Size.Y ?? 0;

    // Renderer

    public void SetSkinBounds(Vector3 center, Vector3 size)
    {
        if (model.ObjectFor("SetSkinMeshRenderBounds") is not null) Instance.Renderer?.LocalBounds = new(center, size);
    }

    public void SetAlwaysUpdate(bool always)
    {
        SkinFor("SetSkinMeshRenderAlwaysUpdate")?.UpdateWhenOffscreen = always;
        Instance.ObjAnimation?.CullingMode = always ? AnimationCulling.Always : AnimationCulling.CullTransforms;
    }

    public void SetSkinQuality(int quality) => SkinFor("SetSkinMeshRenderQuality")?.Quality = quality;

    SkinnedMeshRenderer? SkinFor(string operation)
    {
        if (Instance.Renderer is { } skin) return skin;
        JLog.LogWarningOrError("{0}: skinmeshrender is null, sceneKey = {1}", operation, model.GetSceneKey());
        return null;
    }

    public void SetShadows(bool receive, ShadowCastingMode casting)
    {
        if (model.Materials.SingleRenderer is null)
        {
            JLog.LogWarning("Warning: model render is null, can't set shadow property, sceneKey = {0}, {1}", model.GetSceneKey(), model.GetVisualInfo());
            return;
        }
        foreach (var renderer in Instance.Meshes)
        {
            renderer.ShadowCasting = casting;
            renderer.ReceiveShadows = receive;
        }
    }

    // Components

    /// <summary>The name comes from a script, so only registered component types are looked at: the client's, then the engine's.</summary>
    public Component? AddComponent(string name, bool removeOld)
    {
        if (model.GetInstanceObj() is not { } go) return null;
        var type = ObjectTypes.Find(name, typeof(ModelData).Assembly) ?? ObjectTypes.Find(name, typeof(Component).Assembly);
        if (type is null || !type.IsAssignableTo(typeof(Component))) return null;
        model.KeepOutOfPool();
        if (go.Get(type) is not { } old) return go.Add(type);
        if (removeOld)
        {
            EngineObject.Destroy(old);
            return go.Add(type);
        }
        (old as Behaviour)?.Enabled = true;
        return old;
    }

    public void SetSimulated(bool simulated)
    {
        if (Instance.InstanceObject?.Get<Rigidbody>() is not { } body) return;
        model.KeepOutOfPool();
        body.IsKinematic = !simulated;
        body.UseGravity = simulated;
    }

    public void AddRigidBody()
    {
        if (Instance.Boxcollider is not { GameObject: var go } || go.Get<Rigidbody>() is not null) return;
        var body = go.Add<Rigidbody>();
        body.IsKinematic = true;
        body.UseGravity = false;
        body.Constraints = RigidbodyConstraints.PositionX | RigidbodyConstraints.PositionZ | RigidbodyConstraints.RotationX | RigidbodyConstraints.RotationZ;
    }
}
