using Client.Instances;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Draws a renderer's mesh once more, slightly larger and inside out, which leaves an outline around it. The hull stands
/// outside the model's hierarchy, so lookups and copies of the model never see it.
/// </summary>
sealed class OutlineHull
{
    static readonly PropertyId OutlineColorId = "_OutlineColor";

    readonly Renderer source, hull;
    readonly Material material;

    public OutlineHull(Renderer source)
    {
        this.source = source;
        bool isGpuSkin = source.Get<SkelvoPlayerBehaviour>() is not null;
        material = new Material(ShaderManager.Instance.FindShader(isGpuSkin ? "Skelvo/Outline" : "J/ModelEffect/Outline"));
        var go = new GameObject("Outline");
        ModelHierarchyManager.Instance.AddtoTempGameObjectRoot(go);
        if (source is not SkinnedMeshRenderer) go.Add<MeshFilter>();
        hull = source is SkinnedMeshRenderer ? go.Add<SkinnedMeshRenderer>() : go.Add<MeshRenderer>();
        hull.Enabled = false;
    }

    /// <summary>Copies the source renderer's current state: a part change may have given it another mesh.</summary>
    public void Follow(Color color)
    {
        if (hull == null) return;
        hull.Enabled = source.Running;
        if (!source.Running) return;
        hull.GameObject.Layer = source.GameObject.Layer;
        hull.Transform.LocalPosition = source.Transform.Position;
        hull.Transform.LocalRotation = source.Transform.Rotation;
        hull.Transform.LocalScale = source.Transform.LossyScale;
        if (hull.SharedMaterials.Length != source.SharedMaterials.Length)
            hull.SharedMaterials = [.. Enumerable.Repeat(material, source.SharedMaterials.Length)];

        if (source is SkinnedMeshRenderer skin) FollowSkin(skin, (SkinnedMeshRenderer)hull);
        else hull.Get<MeshFilter>()!.Mesh = source.Get<MeshFilter>()?.Mesh;
        FollowMaterial(color);
    }

    static void FollowSkin(SkinnedMeshRenderer from, SkinnedMeshRenderer to)
    {
        to.SharedMesh = from.SharedMesh;
        to.Bones = from.Bones;
        to.RootBone = from.RootBone;
        to.LocalBounds = from.LocalBounds;
        to.Quality = from.Quality;
    }

    /// <summary>
    /// The hull fades and dissolves with the model. It also needs what poses a GPU-skinned one: the bone texture and the blend keyword are
    /// in the source's material, the frame is in its block.
    /// </summary>
    void FollowMaterial(Color color)
    {
        if (source.SharedMaterial is not { } shown) return;
        material.Properties.Clear();
        material.CopyFrom(shown);
        hull.Overrides = source.Overrides;
        bool fades = shown.IsTransparent && shown.Has(ShaderManager.ColorId);
        // After the model, whose translucent surface would be hidden by the hull.
        material.RenderQueue = fades ? shown.Queue + 1 : null;
        if (fades) color.A *= (source.Overrides?.Has(ShaderManager.ColorId) == true ? source.Overrides.GetColor(ShaderManager.ColorId) : shown.Color).A;
        material.Set(OutlineColorId, color);
    }

    public void Hide() => hull.OrNull()?.Enabled = false;

    public void Destroy()
    {
        EngineObject.DestroyNow(hull.GameObject);
        EngineObject.DestroyNow(material);
    }
}
