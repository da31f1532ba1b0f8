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
    /// <summary>Keys of <see cref="changes"/> besides property ids, which are positive. The last one only gives the model its own copies.</summary>
    const int ShaderChange = -1, AlphaChange = -2, DissolveChange = -3, CopyChange = -4;

    /// <summary>A mesh that came with the object. It shows its materials, or, while effects change these, copies of them.</summary>
    sealed class Surface(Renderer renderer)
    {
        Material?[]? covered;

        public Renderer Renderer => renderer;
        /// <summary>What it had before the first change; <see cref="SetNormalEffect"/> restores it.</summary>
        public Material?[]? mRawMats { get; private set; }
        /// <summary>A copy of what it had at the first <see cref="GetMaterials"/>; <see cref="SetOriginMat"/> restores it.</summary>
        public Material?[]? mOriginalMats { get; set; }

        /// <summary>The materials without the effects.</summary>
        public Material?[] Base
        {
            get => covered ?? renderer.SharedMaterials;
            set
            {
                mRawMats ??= Base;
                if (covered is null) renderer.SharedMaterials = value;
                else covered = value;
            }
        }

        /// <summary>The copies for the effects, which cover <see cref="Base"/>. Null while no effect needs any.</summary>
        public Material?[]? Cover
        {
            get => covered is null ? null : renderer.SharedMaterials;
            set
            {
                var beneath = Base;
                if (value is not null) mRawMats ??= beneath;
                covered = value is null ? null : beneath;
                renderer.SharedMaterials = value ?? beneath;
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
    /// <summary>A GPU-skinned model's own copy of each material, because its player takes them off again.</summary>
    readonly Dictionary<Material, Material> gpuCopies = [];

    /// <summary>The script's changes to the materials of a skinned model, in order. They are repeated on those of new parts.</summary>
    OrderedDictionary<int, Action<Material>> changes = [];
    /// <summary>The changes at the first <see cref="GetMaterials"/>; empty before it.</summary>
    OrderedDictionary<int, Action<Material>> originalChanges = [];
    /// <summary>The material that was still to come at the first <see cref="GetMaterials"/>.</summary>
    string originalSwap = "";
    /// <summary>The meshes of the present object, skinned and rigid ones; null until they are first needed.</summary>
    Surface[]? surfaces;

    // All of these are null until the real object is there.
    public SkinnedMeshRenderer? Skin => Instance?.Renderer;
    public Renderer? SingleRenderer => Instance?.SingleRenderer;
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
        foreach (var surface in Surfaces)
        {
            if (originalChanges.Count > 0) surface.mOriginalMats = CopyWith(originalChanges, surface.Base);
            RepeatChanges(surface);
        }
        Compose();
    }

    /// <summary>Call before the model leaves its object or changes its parts. What the object came with shows again.</summary>
    public void Release()
    {
        foreach (var surface in surfaces ?? [])
            if (surface.mRawMats is not null) surface.Renderer.SharedMaterials = surface.mRawMats;
        surfaces = null;
        foreach (var material in mCurrentMats) EngineObject.Destroy(material);
        mCurrentMats.Clear();
        gpuCopies.Clear();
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
        var earlier = surface.Cover;
        surface.Cover = effects.Exists(NeedsMaterials) ? Own(Array.ConvertAll(surface.Base, CopyWithEffects)) : null;
        DestroyAll(earlier ?? []);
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

    /// <summary>Hot while effects run: a copy that is older than the material beneath gets what a script has written there.</summary>
    public void FollowWrites()
    {
        if (effects.Count == 0) return;
        foreach (var surface in Surfaces)
        {
            if (surface.Cover is not { } copies) continue;
            for (int i = 0; i < Math.Min(copies.Length, surface.Base.Length); i++)
            {
                if (copies[i] is not { } copy || surface.Base[i] is not { } source || !mCurrentMats.Contains(copy)) continue;
                if (source.Properties.Version > copy.Properties.Version) copy.CopyFrom(source);
            }
        }
    }

    /// <summary>Hot while effects run: composes the property block, and gives the effects' materials their present alpha.</summary>
    public void SetRenderPropertyBlock()
    {
        FollowWrites();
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
            if (alpha is { } faded && surface.Cover is { } copies) SetAlpha(copies, faded);
            surface.Renderer.Overrides = mMatPropertyBlock.Count > 0 ? mMatPropertyBlock : null;
        }
    }

    static void SetAlpha(IEnumerable<Material?> materials, float alpha)
    {
        foreach (var material in materials)
            if (material is not null && material.Has(ShaderManager.ColorId)) material.Color = material.Color with { A = alpha };
    }

    // What scripts get and change

    /// <summary>
    /// The model's own copies of its materials, without the effects. A script may change them freely. A change of parts ends the colours that
    /// it has set there: set them again.
    /// </summary>
    public Material?[] GetCopyMaterials() => MainSurface is { } main ? OwnMaterialsOf(main) : [];

    Material?[] OwnMaterialsOf(Surface surface)
    {
        var materials = surface.Base;
        bool areCopies = materials.Length > 0 && Array.TrueForAll(materials, material => material is null || mCurrentMats.Contains(material));
        if (areCopies) return materials;
        if (!StartsWithMaterial(materials))
        {
            JLog.LogError("Model TrySaveRawMats failed, raw material is null. {0}, current material = {1}, shareMaterialLength = {2}, shareMaterial[0] = {3}",
                model.GetVisualInfo(), materials.FirstOrDefault(), materials.Length, materials.FirstOrDefault());
            return materials;
        }
        changes.TryAdd(CopyChange, static _ => { });
        return surface.Base = Own(Array.ConvertAll(materials, CopyForScript));
    }

    public Material?[] GetMaterials()
    {
        if (model.GetInstanceObj() is not { } go) return [];
        // Not Skin, which may be below the object: the script then gets the materials of all renderers.
        if (go.Get<SkinnedMeshRenderer>() is null)
        {
            model.KeepOutOfPool();
            return [.. Instance!.Renders.SelectMany(renderer =>
                Array.Find(Surfaces, surface => surface.Renderer == renderer) is { } mesh ? OwnMaterialsOf(mesh) : Own(renderer.Materials))];
        }
        var materials = GetCopyMaterials();
        if (MainSurface?.mOriginalMats is null)
        {
            foreach (var surface in Surfaces) surface.mOriginalMats = Own(Array.ConvertAll(surface.Base, Copy));
            originalChanges = new(changes);
            originalSwap = SwappableSkin?.Awaited ?? "";
            SwappableSkin?.KeepOwnLook();
        }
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
        main.Base = [material, .. main.Base.Skip(1)];
        RepeatChanges(main);
        Compose();
        DestroyUnused();
    }

    void RepeatChanges(Surface surface)
    {
        if (changes.Count > 0) surface.Base = CopyWith(changes, surface.Base);
    }

    Material?[] CopyWith(OrderedDictionary<int, Action<Material>> changes, Material?[] materials)
    {
        var copies = Own(Array.ConvertAll(materials, Copy));
        foreach (var copy in copies)
            if (copy is not null)
                foreach (var change in changes.Values) change(copy);
        return copies;
    }

    // Back to the shared look

    public void SetNormalEffect()
    {
        SwappableSkin?.CancelSwaps();
        Restore(static surface => surface.mRawMats, [], "Model SetNormalEffect failed. raw material is null. {0}, current material = {1}");
    }

    public void SetOriginMat()
    {
        bool hasOriginal = MainSurface?.mOriginalMats is not null;
        if (hasOriginal) SwappableSkin?.CancelSwaps();
        Restore(surface => surface.mOriginalMats is { } original ? Own(Array.ConvertAll(original, Copy)) : null, originalChanges,
            "Model SetOriginMat failed. OriginMat material is null. {0}, current material = {1}");
        if (hasOriginal && originalSwap.Length > 0) model.ObjectSpawn?.ChangeMaterial(originalSwap);
    }

    /// <summary>Only a one-part model can change its material.</summary>
    SingleSkinObjectSpawn? SwappableSkin => model.ObjectSpawn as SingleSkinObjectSpawn;

    /// <summary>The effects that need materials lose their place, but run on to their callbacks.</summary>
    void Restore(Func<Surface, Material?[]?> look, OrderedDictionary<int, Action<Material>> changesThen, string failure)
    {
        if ((MainSurface ?? Surfaces.FirstOrDefault()) is not { } main) return;
        values.Clear();
        var materials = look(main);
        if (materials is not null && !StartsWithMaterial(materials)) JLog.LogError(failure, model.GetVisualInfo(), main.Renderer.SharedMaterial);
        else if (materials is not null && GpuPlayer is null)
        {
            effects.RemoveAll(static effect => effect.ChangeMaterial is not null || effect.Stays);
            changes = new(changesThen);
            foreach (var surface in Surfaces)
                if (look(surface) is { } restored) surface.Base = restored;
            DestroyUnused();
        }
        Compose();
    }

    /// <summary>Ends the dissolved look of a GPU-skinned model.</summary>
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
            .Concat(Surfaces.SelectMany(static surface => (Material?[])[.. surface.Base, .. surface.mRawMats ?? [], .. surface.mOriginalMats ?? []]));
        DestroyAll(mCurrentMats.Except(used.OfType<Material>()).ToArray());
    }

    void DestroyAll(Material?[] materials)
    {
        foreach (var material in materials)
            if (material is not null && mCurrentMats.Remove(material)) EngineObject.DestroyNow(material);
    }

    Material? CopyForScript(Material? source)
    {
        if (source == null || GpuPlayer is null) return Copy(source);
        return gpuCopies.GetValueOrDefault(source) ?? (gpuCopies[source] = new(source));
    }

    static Material? Copy(Material? source) => source == null ? null : new Material(source);
    static bool StartsWithMaterial(Material?[] materials) => materials.Length > 0 && materials[0] != null;
}
