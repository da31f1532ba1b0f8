using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Composes what a model's renderers show, from the bottom to the top: the materials of its look, which it shares with others; what the
/// script has set; and the running effects, the newest last. An effect that ends takes only its own changes away. A model gets copies of
/// its materials for what needs a material, and is otherwise changed through its property block. One with several rigid renderers has no
/// effects, and only its copies are changed.
/// </summary>
sealed class ModelMaterials(ModelData model)
{
    const string InstanceSuffix = " (Instance)";
    /// <summary>Keys of <see cref="changes"/> besides property ids, which are positive.</summary>
    const int ShaderChange = -1, AlphaChange = -2, DissolveChange = -3;

    /// <summary>A renderer that came with the object, and what lies beneath its present materials.</summary>
    sealed class Surface(Renderer renderer)
    {
        public Renderer Renderer => renderer;
        /// <summary>What it had before the first change; <see cref="SetNormalEffect"/> restores it.</summary>
        public Material?[]? Raw;
        /// <summary>A copy of what it had at the first <see cref="GetMaterials"/>; <see cref="SetOriginMat"/> restores it.</summary>
        public Material?[]? Original;
        /// <summary>The materials beneath those of the effects. Null while no effect needs any, and the renderer shows them itself.</summary>
        public Material?[]? Covered;

        /// <summary>The materials without the effects.</summary>
        public Material?[] Base
        {
            get => Covered ?? renderer.SharedMaterials;
            set
            {
                if (Covered is null) renderer.SharedMaterials = value;
                else Covered = value;
            }
        }
    }

    /// <summary>The script's values.</summary>
    readonly PropertySet values = new();
    readonly List<ModelEffect> effects = [];
    /// <summary>The property block: the values of the script and of the effects.</summary>
    readonly PropertySet mMatPropertyBlock = new();
    /// <summary>Every material created for the model. They are destroyed with its object at the latest.</summary>
    readonly HashSet<Material> mCurrentMats = [];

    /// <summary>The script's changes to the materials of a skinned model, in order. They are repeated on those of new parts.</summary>
    OrderedDictionary<int, Action<Material>> changes = [];
    /// <summary>The changes at the first <see cref="GetMaterials"/>.</summary>
    OrderedDictionary<int, Action<Material>> originalChanges = [];
    /// <summary>The meshes of the present object, skinned and rigid ones; null until they are first needed.</summary>
    Surface[]? surfaces;

    // All of these are null until the real object is there.
    public SkinnedMeshRenderer? Skin => Instance?.Renderer;
    public Renderer? SingleRenderer => Skin ?? (Renderer?)(Instance?.MeshRenders is [var only] ? only : null);
    public Renderer[]? Renderers => Skin is { } skin ? [skin] : Instance?.MeshRenders is [_, ..] renderers ? renderers : null;
    public SkelvoPlayer? GpuPlayer => Instance?.ObjPlayerBehaviour is { } behaviour && behaviour.IsVailid() ? behaviour.Player : null;

    ModelInstance? Instance => model.IsInstanceObjValid() ? model.GetInstance() : null;

    Surface[] Surfaces => Instance is null ? [] : surfaces ??= [.. Instance.Meshes.Select(static mesh => new Surface(mesh))];

    /// <summary>That of the single renderer.</summary>
    Surface? MainSurface
    {
        get
        {
            if (SingleRenderer is { } single)
                foreach (var surface in Surfaces)
                    if (surface.Renderer == single) return surface;
            return null;
        }
    }

    Color BaseColor => MainSurface?.Base is [{ } first, ..] && first.Has(ShaderManager.ColorId) ? first.Color : Color.White;

    // The object

    /// <summary>Puts the script's changes and the running effects onto a new object, or onto new parts.</summary>
    public void Reapply()
    {
        ClearCurrentMats();
        foreach (var surface in Surfaces) surface.Base = Changed(surface, surface.Base);
        Compose();
    }

    /// <summary>Called when the model leaves its object.</summary>
    public void Release()
    {
        foreach (var surface in Surfaces)
            if (surface.Raw is not null) surface.Renderer.SharedMaterials = surface.Raw;
        ClearCurrentMats();
    }

    void ClearCurrentMats()
    {
        surfaces = null;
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

    void Compose()
    {
        // A GPU-skinning player restores its shared material in every frame.
        if (GpuPlayer is null)
            foreach (var surface in Surfaces) Compose(surface);
        SetRenderPropertyBlock();
    }

    void Compose(Surface surface)
    {
        var materials = surface.Base;
        if (surface.Covered is not null) DestroyAll(surface.Renderer.SharedMaterials);
        surface.Covered = effects.Exists(NeedsMaterials) ? materials : null;
        if (surface.Covered is not null) surface.Raw ??= materials;
        surface.Renderer.SharedMaterials = surface.Covered is null ? materials : Own(Array.ConvertAll(materials, CopyWithEffects));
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
        if (SingleRenderer is null) return;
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
        if (GpuPlayer is { } player)
        {
            player.SetValues(mMatPropertyBlock);
            return;
        }
        foreach (var surface in Surfaces)
        {
            if (alpha is { } faded && surface.Covered is not null) SetAlpha(surface.Renderer.SharedMaterials, faded);
            surface.Renderer.Overrides = mMatPropertyBlock.Count > 0 ? mMatPropertyBlock : null;
        }
    }

    static void SetAlpha(IEnumerable<Material?> materials, float alpha)
    {
        foreach (var material in materials)
            if (material is not null && material.Has(ShaderManager.ColorId)) material.Color = material.Color with { A = alpha };
    }

    // What scripts get and change

    /// <summary>The model's own copies of its materials, without the effects. A script may change them freely.</summary>
    public Material?[] GetCopyMaterials() => MainSurface is { } main ? OwnMaterialsOf(main) : [];

    Material?[] OwnMaterialsOf(Surface surface)
    {
        var materials = surface.Base;
        surface.Raw ??= materials;
        bool areCopies = materials.Length > 0 && Array.TrueForAll(materials, material => material is null || mCurrentMats.Contains(material));
        if (areCopies) return materials;
        if (!StartsWithMaterial(materials))
        {
            JLog.LogError("Model TrySaveRawMats failed, raw material is null. {0}, current material = {1}, shareMaterialLength = {2}, shareMaterial[0] = {3}",
                model.GetVisualInfo(), materials.FirstOrDefault(), materials.Length, materials.FirstOrDefault());
            return materials;
        }
        var copies = Own(Array.ConvertAll(materials, Copy));
        surface.Base = copies;
        Compose();
        return copies;
    }

    public Material?[] GetMaterials()
    {
        if (model.GetInstanceObj() is not { } go) return [];
        if (go.Get<SkinnedMeshRenderer>() is null)
        {
            model.KeepOutOfPool();
            return [.. Instance!.Renders.SelectMany(renderer =>
                Array.Find(Surfaces, surface => surface.Renderer == renderer) is { } mesh ? OwnMaterialsOf(mesh) : Own(renderer.Materials))];
        }
        if (MainSurface?.Original is null)
        {
            foreach (var surface in Surfaces) surface.Original = Own(Array.ConvertAll(surface.Base, Copy));
            originalChanges = new(changes);
        }
        var materials = GetCopyMaterials();
        foreach (var material in materials) material?.Name = material.Name.Replace(InstanceSuffix, "");
        return materials;
    }

    /// <summary>Of the first material as it is drawn now.</summary>
    public string GetCurrentShaderName() => SingleRenderer?.SharedMaterial.OrNull()?.Shader.Name ?? "";

    public Material? GetPartElementMat(string keyName) =>
        Skin is null ? null : Array.Find(MainSurface!.Base, material => material?.Name.Contains(keyName, StringComparison.Ordinal) == true);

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
        if (Surfaces.Length == 0 || GpuPlayer is not null) return;
        if (Skin is null) model.KeepOutOfPool();
        foreach (var material in Surfaces.SelectMany(OwnMaterialsOf))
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
        if (MainSurface is not { } main) return;
        main.Raw ??= main.Base;
        main.Base = Changed(main, [material, .. main.Base.Skip(1)]);
        Compose();
        DestroyUnused();
    }

    /// <summary>Copies with all changes of the script, or the materials themselves if there are none.</summary>
    Material?[] Changed(Surface surface, Material?[] materials)
    {
        if (changes.Count == 0) return materials;
        surface.Raw ??= materials;
        var copies = Own(Array.ConvertAll(materials, Copy));
        foreach (var material in copies)
            if (material is not null)
                foreach (var change in changes.Values) change(material);
        return copies;
    }

    // Back to the shared look

    public void SetNormalEffect() => Restore(static surface => surface.Raw, [], "Model SetNormalEffect failed. raw material is null. {0}, current material = {1}");

    public void SetOriginMat() => Restore(surface => surface.Original is { } original ? Own(Array.ConvertAll(original, Copy)) : null, originalChanges,
        "Model SetOriginMat failed. OriginMat material is null. {0}, current material = {1}");

    /// <summary>The effects that need materials lose their place, but run on to their callbacks.</summary>
    void Restore(Func<Surface, Material?[]?> look, OrderedDictionary<int, Action<Material>> changesThen, string failure)
    {
        if (MainSurface is not { } main) return;
        values.Clear();
        var materials = look(main);
        if (materials is not null && !StartsWithMaterial(materials)) JLog.LogError(failure, model.GetVisualInfo(), main.Renderer.SharedMaterial);
        else if (materials is not null && GpuPlayer is null)
        {
            effects.RemoveAll(static effect => effect.ChangeMaterial is not null || effect.Stays);
            changes = new(changesThen);
            foreach (var surface in Surfaces)
            {
                var restored = look(surface) ?? surface.Base;
                surface.Covered = null;
                surface.Base = restored;
            }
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

    Material?[] Own(Material?[] materials)
    {
        foreach (var material in materials)
            if (material is not null) mCurrentMats.Add(material);
        return materials;
    }

    void DestroyUnused()
    {
        var used = Instance!.Renders.SelectMany(static renderer => renderer.SharedMaterials)
            .Concat(Surfaces.SelectMany(static surface => (Material?[])[.. surface.Base, .. surface.Raw ?? [], .. surface.Original ?? []]));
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
