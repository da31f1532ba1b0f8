using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Composes what a model's renderer shows, from the bottom to the top: the materials of its look, which it shares with others; what the
/// script has set; and the running effects, the newest last. An effect that ends takes only its own changes away. A model with one
/// renderer gets copies of its materials for what needs a material, and is otherwise changed through its property block. One with
/// several rigid renderers has no effects, and its renderers' own instances are changed.
/// </summary>
sealed class ModelMaterials(ModelData model)
{
    const string InstanceSuffix = " (Instance)";
    /// <summary>Keys of <see cref="changes"/> besides property ids, which are positive.</summary>
    const int ShaderChange = -1, AlphaChange = -2, DissolveChange = -3;

    sealed record Appearance(Material?[] Materials, OrderedDictionary<int, Action<Material>> Changes);

    /// <summary>The script's values.</summary>
    readonly PropertySet values = new();
    readonly List<ModelEffect> effects = [];
    /// <summary>The property block: the values of the script and of the effects.</summary>
    readonly PropertySet mMatPropertyBlock = new();
    /// <summary>Every material created for the model. They are destroyed with its object at the latest.</summary>
    readonly HashSet<Material> mCurrentMats = [];

    /// <summary>The script's changes to the materials of a skinned model, in order. They are repeated on those of new parts.</summary>
    OrderedDictionary<int, Action<Material>> changes = [];
    /// <summary>What the renderer had before the first change; <see cref="SetNormalEffect"/> restores it.</summary>
    Material?[]? mRawMats;
    /// <summary>A copy of what the script got from the first <see cref="GetMaterials"/>; <see cref="SetOriginMat"/> restores it.</summary>
    Appearance? mOriginalMats;
    /// <summary>The materials beneath those of the effects. Null while no effect needs any, and the renderer shows them itself.</summary>
    Material?[]? covered;

    // All of these are null until the real object is there.
    public SkinnedMeshRenderer? Skin => Instance?.Renderer;
    public Renderer? SingleRenderer => Skin ?? (Renderer?)(Instance?.MeshRenders is [var only] ? only : null);
    public Renderer[]? Renderers => Skin is { } skin ? [skin] : Instance?.MeshRenders is [_, ..] renderers ? renderers : null;
    public SkelvoPlayer? GpuPlayer => Instance?.ObjPlayerBehaviour is { } behaviour && behaviour.IsVailid() ? behaviour.Player : null;

    ModelInstance? Instance => model.IsInstanceObjValid() ? model.GetInstance() : null;

    /// <summary>The materials without the effects.</summary>
    Material?[] BaseMaterials => covered ?? SingleRenderer?.SharedMaterials ?? [];

    Color BaseColor => BaseMaterials is [{ } first, ..] && first.Has(ShaderManager.ColorId) ? first.Color : Color.White;

    // The object

    /// <summary>Puts the script's changes and the running effects onto a new object, or onto new parts.</summary>
    public void Reapply()
    {
        ClearCurrentMats();
        Show(Changed(BaseMaterials));
    }

    /// <summary>Called when the model leaves its object.</summary>
    public void Release()
    {
        if (mRawMats is not null) SingleRenderer?.SharedMaterials = mRawMats;
        ClearCurrentMats();
    }

    void ClearCurrentMats()
    {
        mRawMats = covered = null;
        mOriginalMats = null;
        foreach (var material in mCurrentMats) EngineObject.Destroy(material);
        mCurrentMats.Clear();
    }

    // The stack

    /// <summary>Puts an effect on top. It takes the place of an earlier one of its kind.</summary>
    public void Add(ModelEffect effect)
    {
        effects.RemoveAll(earlier => earlier.GetType() == effect.GetType());
        effects.Add(effect);
        Compose();
    }

    public void End(ModelEffect effect)
    {
        // A GPU-skinned model stays dissolved until it gets its own material back.
        if (effect.Stays && GpuPlayer is not null || !effects.Remove(effect)) return;
        if (effect.Stays) values.CopyFrom(effect.Values);
        Compose();
    }

    /// <summary>Replaces the materials beneath the effects.</summary>
    void Show(Material?[] materials)
    {
        if (covered is null) SingleRenderer?.SharedMaterials = materials;
        else covered = materials;
        Compose();
    }

    void Compose()
    {
        // A GPU-skinning player restores its shared material in every frame.
        if (SingleRenderer is { } renderer && GpuPlayer is null)
        {
            var materials = BaseMaterials;
            if (covered is not null) DestroyAll(renderer.SharedMaterials);
            covered = effects.Exists(NeedsMaterials) ? materials : null;
            if (covered is not null) mRawMats ??= materials;
            renderer.SharedMaterials = covered is null ? materials : Own(Array.ConvertAll(materials, CopyWithEffects));
        }
        SetRenderPropertyBlock();
    }

    static bool NeedsMaterials(ModelEffect effect) => effect.ChangeMaterial is not null && !effect.LeavesMaterials;

    Material? CopyWithEffects(Material? source)
    {
        var copy = Copy(source);
        if (copy is not null)
            foreach (var effect in effects)
                if (NeedsMaterials(effect)) effect.ChangeMaterial!(copy);
        return copy;
    }

    /// <summary>Hot while effects run: composes the property block, and gives the effects' materials their present alpha.</summary>
    public void SetRenderPropertyBlock()
    {
        if (SingleRenderer is not { } renderer) return;
        mMatPropertyBlock.Clear();
        mMatPropertyBlock.CopyFrom(values);
        Color? tint = null;
        float? alpha = null;
        foreach (var effect in effects)
        {
            mMatPropertyBlock.CopyFrom(effect.Values);
            tint = effect.Tint ?? tint;
            if (!effect.LeavesMaterials) alpha = effect.Alpha ?? alpha;
        }
        if (tint is not null || mMatPropertyBlock.Has(ShaderManager.ColorId))
        {
            var beneath = mMatPropertyBlock.Has(ShaderManager.ColorId) ? mMatPropertyBlock.GetColor(ShaderManager.ColorId) : BaseColor;
            mMatPropertyBlock.Set(ShaderManager.ColorId, (tint ?? beneath) with { A = alpha ?? beneath.A });
        }
        if (alpha is { } faded && covered is not null) SetAlpha(renderer.SharedMaterials, faded);

        if (GpuPlayer is { } player) player.SetValues(mMatPropertyBlock);
        else renderer.Overrides = mMatPropertyBlock.Count > 0 ? mMatPropertyBlock : null;
    }

    static void SetAlpha(IEnumerable<Material?> materials, float alpha)
    {
        foreach (var material in materials)
            if (material is not null && material.Has(ShaderManager.ColorId)) material.Color = material.Color with { A = alpha };
    }

    // What scripts get and change

    /// <summary>The model's own copies of its materials, without the effects. A script may change them freely.</summary>
    public Material?[] GetCopyMaterials()
    {
        if (SingleRenderer is null) return [];
        var materials = BaseMaterials;
        mRawMats ??= materials;
        bool areCopies = materials.Length > 0 && Array.TrueForAll(materials, material => material is null || mCurrentMats.Contains(material));
        if (areCopies) return materials;
        if (!StartsWithMaterial(materials))
        {
            JLog.LogError("Model TrySaveRawMats failed, raw material is null. {0}, current material = {1}, shareMaterialLength = {2}, shareMaterial[0] = {3}",
                model.GetVisualInfo(), materials.FirstOrDefault(), materials.Length, materials.FirstOrDefault());
            return materials;
        }
        var copies = Own(Array.ConvertAll(materials, Copy));
        Show(copies);
        return copies;
    }

    public Material?[] GetMaterials()
    {
        if (model.GetInstanceObj() is not { } go) return [];
        if (go.Get<SkinnedMeshRenderer>() is null)
        {
            model.KeepOutOfPool();
            return [.. Instance!.Renders.SelectMany(OwnMaterialsOf)];
        }
        mOriginalMats ??= new(Own(Array.ConvertAll(BaseMaterials, Copy)), new(changes));
        var materials = GetCopyMaterials();
        foreach (var material in materials) material?.Name = material.Name.Replace(InstanceSuffix, "");
        return materials;
    }

    /// <summary>Of the first material as it is drawn now.</summary>
    public string GetCurrentShaderName() => SingleRenderer?.SharedMaterial.OrNull()?.Shader.Name ?? "";

    public Material? GetPartElementMat(string keyName) =>
        Skin is null ? null : Array.Find(BaseMaterials, material => material?.Name.Contains(keyName, StringComparison.Ordinal) == true);

    public bool HasProperty(PropertyId id)
    {
        foreach (var renderer in Renderers ?? [])
            foreach (var material in renderer.SharedMaterials)
                if (material != null && material.Has(id)) return true;
        return false;
    }

    public void Set(PropertyId id, Texture? value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, Color value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, float value) => Set(id, value, static (values, id, value) => values.Set(id, value));
    public void Set(PropertyId id, Vector4 value) => Set(id, value, static (values, id, value) => values.Set(id, value));

    void Set<T>(PropertyId id, T value, Action<PropertySet, PropertyId, T> set)
    {
        if (Skin is null && GpuPlayer is null)
        {
            Edit(material => set(material.Properties, id, value));
            return;
        }
        set(values, id, value);
        SetRenderPropertyBlock();
    }

    public void SetShader(Shader? shader)
    {
        if (shader != null) Change(ShaderChange, material => material.Shader = shader);
    }

    /// <summary>The dissolved materials are the model's own, as if the script had set them. Later calls change them, but earlier effects do not.</summary>
    public void Dissolve(Action<Material> change)
    {
        foreach (var earlier in effects) earlier.LeavesMaterials = true;
        Change(DissolveChange, change);
    }

    public void SetAlpha(float alpha)
    {
        if (values.Has(ShaderManager.ColorId)) values.Set(ShaderManager.ColorId, values.GetColor(ShaderManager.ColorId) with { A = alpha });
        Change(AlphaChange, material =>
        {
            MakeTransparent(material);
            SetAlpha([material], alpha);
        });
    }

    public static void MakeTransparent(Material material) =>
        material.Shader = ShaderManager.Instance.GetTransparentVersion(material.Shader) ?? material.Shader;

    public void SetTexturePlacement(PropertyId id, Vector2 scale, Vector2 offset) => Change(id.Number, material =>
    {
        material.SetTextureScale(id, scale);
        material.SetTextureOffset(id, offset);
    });

    void Change(int key, Action<Material> change)
    {
        if (Skin is not null)
        {
            changes.Remove(key);
            changes.Add(key, change);
        }
        Edit(change);
    }

    void Edit(Action<Material> change)
    {
        if (Renderers is not { } renderers || GpuPlayer is not null) return;
        if (Skin is null) model.KeepOutOfPool();
        foreach (var material in renderers.SelectMany(OwnMaterialsOf))
            if (material is not null) change(material);
        Compose();
    }

    /// <summary>Makes the spawn swap the material for another asset, which only a one-part model supports.</summary>
    public void ChangeMaterial(string materialAsset)
    {
        if (Skin is not null) model.ObjectSpawn?.ChangeMaterial(materialAsset);
    }

    /// <summary>Wears the material that the spawn has loaded, with the script's earlier changes.</summary>
    public void Swap(Material material)
    {
        if (SingleRenderer is null) return;
        var materials = BaseMaterials;
        mRawMats ??= materials;
        Show(Changed([material, .. materials.Skip(1)]));
        DestroyUnused();
    }

    /// <summary>Copies with all changes of the script, or the materials themselves if there are none.</summary>
    Material?[] Changed(Material?[] materials)
    {
        if (changes.Count == 0) return materials;
        mRawMats ??= materials;
        var copies = Own(Array.ConvertAll(materials, Copy));
        foreach (var material in copies)
            if (material is not null)
                foreach (var change in changes.Values) change(material);
        return copies;
    }

    // Back to the shared look

    public void SetNormalEffect() =>
        Restore(mRawMats is null ? null : new(mRawMats, []), "Model SetNormalEffect failed. raw material is null. {0}, current material = {1}");

    public void SetOriginMat() => Restore(mOriginalMats is null ? null : new(Own(Array.ConvertAll(mOriginalMats.Materials, Copy)), new(mOriginalMats.Changes)),
        "Model SetOriginMat failed. OriginMat material is null. {0}, current material = {1}");

    /// <summary>The effects that need materials lose their place, but run on to their callbacks.</summary>
    void Restore(Appearance? look, string failure)
    {
        if (SingleRenderer is not { } renderer) return;
        values.Clear();
        if (look is not null && !StartsWithMaterial(look.Materials)) JLog.LogError(failure, model.GetVisualInfo(), renderer.SharedMaterial);
        else if (look is not null && GpuPlayer is null)
        {
            effects.RemoveAll(static effect => effect.ChangeMaterial is not null || effect.Stays);
            changes = look.Changes;
            covered = null;
            renderer.SharedMaterials = look.Materials;
            DestroyUnused();
        }
        SetRenderPropertyBlock();
    }

    /// <summary>The dissolved look of a GPU-skinned model.</summary>
    public void ResetGPUSkinModelMaterial()
    {
        if (GpuPlayer is not { } player) return;
        player.isUseExtend = false;
        effects.RemoveAll(static effect => effect is DynamicDisslove);
        SetRenderPropertyBlock();
    }

    // Ownership

    Material?[] OwnMaterialsOf(Renderer renderer) => renderer == SingleRenderer ? GetCopyMaterials() : Own(renderer.Materials);

    Material?[] Own(Material?[] materials)
    {
        foreach (var material in materials)
            if (material is not null) mCurrentMats.Add(material);
        return materials;
    }

    void DestroyUnused()
    {
        IEnumerable<Material?> used = [.. BaseMaterials, .. SingleRenderer!.SharedMaterials, .. mRawMats ?? [], .. mOriginalMats?.Materials ?? []];
        DestroyAll(mCurrentMats.Except(used.OfType<Material>()).ToArray());
    }

    void DestroyAll(Material?[] materials)
    {
        foreach (var material in materials)
            if (material is not null && mCurrentMats.Remove(material)) EngineObject.DestroyNow(material);
    }

    static Material? Copy(Material? source) => source == null ? null : new Material(source);
    static bool StartsWithMaterial(Material?[] materials) => materials.Length > 0 && materials[0] != null;
}
