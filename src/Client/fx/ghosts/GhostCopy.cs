using System.Numerics;
using Client.Core;
using Client.Instances;
using EbonEngine;
using StickMode = Client.Fx.FxStickMode.TStickMode;

namespace Client.Fx;

/// <summary>One translucent copy of a model. It owns its object and a copy of each material of its skinned renderers, and shares their meshes.</summary>
sealed class GhostCopy
{
    readonly SkinnedMeshRenderer[] skins;
    readonly Mesh[] meshes;
    readonly Animator? animator;

    public GameObject Object { get; }
    public Material[] Materials { get; }

    GhostCopy(GameObject copy)
    {
        Object = copy;
        animator = copy.Get<Animator>();
        var renderers = copy.GetAllInChildren<Renderer>(includeInactive: true);
        skins = [.. renderers.OfType<SkinnedMeshRenderer>()];
        meshes = [.. skins.Select(static skin => skin.SharedMesh).OfType<Mesh>()];
        foreach (var mesh in meshes) GhostMeshes.Share(mesh);
        Materials = [.. skins.SelectMany(static skin => skin.Materials).OfType<Material>()];
        // Only skins fade and hide with the ghost; anything else would stay in the scene, opaque.
        foreach (var renderer in renderers) renderer.Enabled = false;
        ModelHierarchyManager.Instance.AddtoTempGameObjectRoot(copy);
    }

    /// <summary>Null when the model cannot give a copy.</summary>
    public static GhostCopy? Of(IGhostModel model)
    {
        if (model.GetRawGameObjectCopy(out bool isRealRaw).OrNull() is not { } copy) return null;
        if (!isRealRaw) RemoveAttachedGameObject(copy, model);
        return new(copy);
    }

    public GhostCopy Clone()
    {
        // The pose in which an object is cloned becomes the clone's rest pose.
        animator.OrNull()?.Rebind();
        var clone = Object.Clone();
        clone.Name = Object.Name;
        return new(clone);
    }

    public void Show(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Object.Active = true;
        Object.Transform.Position = position;
        Object.Transform.Rotation = rotation;
        Object.Transform.LocalScale = scale;
        foreach (var skin in skins) skin.Enabled = true;
    }

    /// <summary>The animation continues from that pose.</summary>
    public void Pose(string? state, float normalizedTime)
    {
        if (animator == null || state is null || !animator.HasState(state, 0)) return;
        animator.Play(state, 0, normalizedTime);
        animator.Evaluate(0);
    }

    /// <summary>Lowers the alpha of every material, and returns the lowest.</summary>
    public float Fade(float step)
    {
        float lowest = float.MaxValue;
        foreach (var material in Materials)
        {
            var color = material.Color;
            material.Color = color with { A = color.A - step };
            lowest = Math.Min(lowest, color.A - step);
        }
        return lowest;
    }

    /// <summary>Deactivates the copy, so that its animator stops as well.</summary>
    public void Hide()
    {
        if (Object == null) return;
        foreach (var skin in skins) skin.Enabled = false;
        Object.Active = false;
        Object.Transform.LocalPosition = ModelHierarchyManager.ParkingPlace;
    }

    public void Destroy()
    {
        Hide();
        EngineObject.Destroy(Object);
        foreach (var mesh in meshes) GhostMeshes.Return(mesh);
        foreach (var material in Materials) EngineObject.Destroy(material);
    }

    /// <summary>Removes from a copy of the live object what must not be duplicated: bound models, effects, colliders.</summary>
    static void RemoveAttachedGameObject(GameObject copy, IGhostModel model)
    {
        foreach (var component in copy.Components)
            if (component is Collider) EngineObject.DestroyNow(component);

        var parts = copy.GetAllInChildren<Transform>(includeInactive: true);
        foreach (string bone in CommonConst.ModelBindBone) Remove(bone);
        foreach (var fx in model.GetCurrentAnimList().Concat(model.GetStaticFxList()).Concat(model.GetPlayOnceFxList()))
            if (IsBelowModel(fx.GetStickMode().Mode)) Remove(fx.FX?.PSName);

        void Remove(string? name) => EngineObject.DestroyNow(parts.Find(part => part != null && part != copy.Transform && part.Name == name)?.GameObject);
    }

    static bool IsBelowModel(StickMode mode) => mode is StickMode.UserBone or StickMode.UserBoneNoRotation or StickMode.UserBoneFixedZeroRotation
        or StickMode.Follow or StickMode.PartFollow or StickMode.BoxColiderTop or StickMode.UserBoneNoFixedLocalScale or StickMode.FollowFixedLocalScale;
}
