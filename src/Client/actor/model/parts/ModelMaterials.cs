using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Changes a model's materials without touching those that it shares with its look. A skinned model keeps values in its property block
/// and takes copies only for what needs a material; other models change their renderers' own instances and are then not pooled. Every
/// material created for the model is destroyed with its object.
/// </summary>
sealed class ModelMaterials(ModelData model)
{
    const string InstanceSuffix = " (Instance)";

    readonly PropertySet mMatPropertyBlock = new();
    readonly HashSet<Material> owned = [];

    /// <summary>What the renderer had before the first copies; <see cref="SetNormalEffect"/> restores it.</summary>
    Material?[]? mRawMats;
    /// <summary>The model's own copies.</summary>
    Material?[]? mCurrentMats;
    /// <summary>Copies of what the renderer had at the first <see cref="GetMaterials"/>; <see cref="SetOriginMat"/> restores them.</summary>
    Material?[]? mOriginalMats;

    // All of these are null until the real object is there.
    public SkinnedMeshRenderer? Skin => Instance?.Renderer;
    public Renderer? SingleRenderer => Skin ?? (Renderer?)(Instance?.MeshRenders is [var only] ? only : null);
    public Renderer[]? Renderers => Skin is { } skin ? [skin] : Instance?.MeshRenders is [_, ..] renderers ? renderers : null;
    public SkelvoPlayer? GpuPlayer => Instance?.ObjPlayerBehaviour is { } behaviour && behaviour.IsVailid() ? behaviour.Player : null;

    ModelInstance? Instance => model.IsInstanceObjValid() ? model.GetInstance() : null;

    /// <summary>The model's own copies, unless the spawn has since replaced them with another material asset.</summary>
    Material?[]? Copies => Skin?.SharedMaterial is { } shown && !owned.Contains(shown) ? null : mCurrentMats;

    /// <summary>Called when the object is released or is about to get other materials.</summary>
    public void Forget()
    {
        if (mRawMats is not null) SingleRenderer?.SharedMaterials = mRawMats;
        mRawMats = mCurrentMats = mOriginalMats = null;
        foreach (var material in owned) EngineObject.Destroy(material);
        owned.Clear();
    }

    public void Reset() => mMatPropertyBlock.Clear();

    // Own copies

    /// <summary>Puts copies of the shared materials on the renderer, unless it has them.</summary>
    public void TrySaveRawMats()
    {
        if (SingleRenderer is not { } renderer) return;
        var shared = renderer.SharedMaterials;
        mRawMats ??= [.. shared];
        if (Copies is not null) return;
        ClearCurrentMats();
        if (StartsWithMaterial(shared)) SetCurrentMaterials(Array.ConvertAll(shared, Copy));
        else
            JLog.LogError("Model TrySaveRawMats failed, raw material is null. {0}, current material = {1}, shareMaterialLength = {2}, shareMaterial[0] = {3}",
                model.GetVisualInfo(), renderer.SharedMaterial, shared.Length, shared.FirstOrDefault());
    }

    public Material?[] GetCurrentMaterials() => Copies ?? SingleRenderer?.SharedMaterials ?? [];

    public Material?[] GetCopyMaterials()
    {
        TrySaveRawMats();
        return GetCurrentMaterials();
    }

    /// <summary>The materials belong to the model from now on.</summary>
    public void SetCurrentMaterials(Material?[] materials)
    {
        if (SingleRenderer is not { } renderer) return;
        mCurrentMats = Own(materials);
        renderer.SharedMaterials = materials;
    }

    public void ClearCurrentMats()
    {
        foreach (var material in mCurrentMats ?? []) Destroy(material);
        mCurrentMats = null;
    }

    /// <summary>Materials that a script may change freely.</summary>
    public Material?[] GetMaterials()
    {
        if (model.GetInstanceObj() is not { } go) return [];
        if (go.Get<SkinnedMeshRenderer>() is not { } skin)
        {
            model.KeepOutOfPool();
            return [.. Instance!.Renders!.Where(renderer => renderer != null).SelectMany(OwnMaterialsOf)];
        }
        mOriginalMats ??= Own(Array.ConvertAll(GetCurrentMaterials(), Copy));
        var materials = OwnMaterialsOf(skin);
        foreach (var material in materials) material?.Name = material.Name.Replace(InstanceSuffix, "");
        return materials;
    }

    public string GetCurrentShaderName() => GetCopyMaterials() is [{ } first, ..] ? first.Shader.Name : "";

    public Material? GetPartElementMat(string keyName) =>
        Skin is null ? null : Array.Find(GetCurrentMaterials(), material => material?.Name.Contains(keyName, StringComparison.Ordinal) == true);

    // Back to the shared look

    public void SetNormalEffect() => Restore(mRawMats, "Model SetNormalEffect failed. raw material is null. {0}, current material = {1}");
    public void SetOriginMat() => Restore(mOriginalMats, "Model SetOriginMat failed. OriginMat material is null. {0}, current material = {1}");

    public void ResetGPUSkinModelMaterial() => GpuPlayer?.isUseExtend = false;

    void Restore(Material?[]? materials, string failure)
    {
        if (SingleRenderer is not { } renderer) return;
        // The block of a GPU-skinned model holds its pose.
        if (GpuPlayer is null) renderer.Overrides = null;
        if (materials is null) return;
        if (!StartsWithMaterial(materials))
        {
            JLog.LogError(failure, model.GetVisualInfo(), renderer.SharedMaterial);
            return;
        }
        renderer.SharedMaterials = materials;
        mCurrentMats = null;
        foreach (var unused in owned.Except(mRawMats ?? []).Except(mOriginalMats ?? []).ToArray()) Destroy(unused);
    }

    // Values

    public PropertySet GetRenderPropertyBlock() => GpuPlayer?.GetPropertyBlock() ?? mMatPropertyBlock;

    public void SetRenderPropertyBlock()
    {
        if (GpuPlayer is { } player) player.SetMaterialPropertBlock();
        else SingleRenderer?.Overrides = mMatPropertyBlock;
    }

    public void Set(PropertyId id, Texture? value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, Color value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, float value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, Vector4 value) => Set(id, value, static (values, id, value) => values.Set(id, value));

    void Set<T>(PropertyId id, T value, Action<PropertySet, PropertyId, T> set)
    {
        if (Skin is null && GpuPlayer is null)
        {
            foreach (var material in Editable()) set(material.Properties, id, value);
            return;
        }
        set(GetRenderPropertyBlock(), id, value);
        SetRenderPropertyBlock();
    }

    public bool HasProperty(PropertyId id)
    {
        foreach (var renderer in Renderers ?? [])
            foreach (var material in renderer.SharedMaterials)
                if (material != null && material.Has(id)) return true;
        return false;
    }

    // Changes that need a material

    public void SetShader(Shader? shader)
    {
        if (shader == null) return;
        foreach (var material in Editable()) material.Shader = shader;
    }

    public void SetAlpha(float alpha)
    {
        foreach (var material in Editable())
        {
            MakeTransparent(material);
            if (material.Has(ShaderManager.ColorId)) material.Color = material.Color with { A = alpha };
        }
    }

    public static void MakeTransparent(Material material) =>
        material.Shader = ShaderManager.Instance.GetTransparentVersion(material.Shader) ?? material.Shader;

    public void SetTexturePlacement(PropertyId id, Vector2 scale, Vector2 offset)
    {
        foreach (var material in Editable())
        {
            material.SetTextureScale(id, scale);
            material.SetTextureOffset(id, offset);
        }
    }

    /// <summary>Makes the spawn swap the material for another asset, which only a one-part model supports.</summary>
    public void ChangeMaterial(string materialAsset)
    {
        if (Skin is null) return;
        TrySaveRawMats();
        model.ObjectSpawn?.ChangeMaterial(materialAsset);
    }

    IEnumerable<Material> Editable()
    {
        if (Skin is not null) return GetCopyMaterials().OfType<Material>();
        // A GPU-skinning player restores its shared material in every frame.
        if (GpuPlayer is not null || Renderers is not { } renderers) return [];
        model.KeepOutOfPool();
        return renderers.SelectMany(OwnMaterialsOf).OfType<Material>();
    }

    Material?[] OwnMaterialsOf(Renderer renderer) =>
        renderer == SingleRenderer && Copies is { } copies ? copies : Own(renderer.Materials);

    /// <summary>Registers materials created for this model, so that they are destroyed with its object at the latest.</summary>
    public Material?[] Own(Material?[] materials)
    {
        foreach (var material in materials)
            if (material is not null) owned.Add(material);
        return materials;
    }

    public void Destroy(Material? material)
    {
        if (material is not null && owned.Remove(material)) EngineObject.DestroyNow(material);
    }

    static Material? Copy(Material? source) => source == null ? null : new Material(source);
    static bool StartsWithMaterial(Material?[] materials) => materials.Length > 0 && materials[0] != null;
}
