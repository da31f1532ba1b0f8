using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>Builds one effect's template object from its open bundles, a few materials and textures per frame.</summary>
/// <param name="loaders">The bundle of the effect's object comes first, and those that it depends on follow.</param>
sealed class TemplateBuild(string effect, IReadOnlyList<WWWLoader> loaders, FxManager manager)
{
    const int StepsPerFrame = 3;

    readonly bool loadsDirectly = EffectNames.LoadsDirectly(effect);
    /// <summary>Also keeps them alive until the object refers to them: bundles hold their assets weakly.</summary>
    readonly Dictionary<string, Material> materials = [];
    readonly Dictionary<string, WWWLoader> textureLoaders = [];
    int steps;

    /// <summary>Inactive; null when the effect's bundle holds no scene object.</summary>
    public GameObject? Template { get; private set; }
    /// <summary>The textures that are too large to convert at once.</summary>
    public List<TextureDecoderRequestInfo> LargeTextures { get; } = [];

    /// <summary>Yields at the end of each frame's work.</summary>
    public IEnumerable<Wait?> Run()
    {
        foreach (var loader in loaders.Skip(1))
            if (LoadAsset(loader) && FrameIsFull()) yield return null;
        if (!loadsDirectly)
            foreach (var (key, material) in materials)
                if (DecodeTextureFromWebp(key, material) && FrameIsFull()) yield return null;
        Template = Instantiate();
    }

    bool FrameIsFull() => ++steps % StepsPerFrame == 0;

    /// <summary>True when it had to load something, which counts against the frame's budget.</summary>
    bool LoadAsset(WWWLoader loader)
    {
        string file = Path.GetFileNameWithoutExtension(loader.url);
        // An asset may have another name than its bundle's file, except in an effect that loads directly.
        string asset = !loadsDirectly && loader.assetBundle?.Entries is [var first, ..] ? first.Name : file;
        if (EffectNames.Stem(file, EffectNames.Material) is { } key)
        {
            if (LoadMaterial(loader, file, key, asset) is { } material) materials[key] = material;
            return true;
        }
        if (EffectNames.Stem(file, EffectNames.WebP) is { } texture) textureLoaders[texture] = loader;
        if (EffectNames.Stem(file, EffectNames.EngineTexture) is null || manager.TryGetCacheTexture(asset) != null) return false;
        manager.AddTextureToCache(asset, loader.Load(EffectNames.Stem(asset, EffectNames.EngineTexture) ?? asset, typeof(Texture)) as Texture);
        return true;
    }

    Material? LoadMaterial(WWWLoader loader, string file, string key, string asset)
    {
        if (loader.Load(EffectNames.Stem(asset, EffectNames.Material) ?? asset, typeof(Material)) is Material material) return material;
        JLog.LogWarning("mat is null  Effect  Name:  {0}  bundle name {1}   obj Name {2} ", effect, file, asset);
        return EbonInterfaceAdapter.Load(loader.assetBundle, key) as Material;
    }

    /// <summary>True when it had to decode something, which counts against the frame's budget.</summary>
    bool DecodeTextureFromWebp(string key, Material material)
    {
        var (main, mask) = EffectNames.TexturesOf(key);
        bool worked = false;
        if (NeedsDecoding(main, material, ShaderManager.MainTexId))
        {
            worked = Decode(main, material, ShaderManager.MainTexId, TextureCategory.FxMainTexture);
            if (!worked && textureLoaders.ContainsKey(main))
                JLog.LogWarning("Fxmanager DecodeTextureFromWebp failed ! cannot find texture bytes, texture name = {0}", main);
        }
        if (!NeedsDecoding(mask, material, ShaderManager.MaskTexId)) return worked;
        Decode(mask, material, ShaderManager.MaskTexId, TextureCategory.FXMaskTexture);
        return true;
    }

    /// <summary>Also assigns the texture if it is already cached.</summary>
    bool NeedsDecoding(string name, Material material, PropertyId property)
    {
        if (name.Length == 0) return false;
        if (manager.TryGetCacheTexture(name) is not { } cached) return true;
        material.Set(property, cached);
        return false;
    }

    /// <summary>False without bytes. A damaged file leaves the material as it is.</summary>
    bool Decode(string name, Material material, PropertyId property, TextureCategory category)
    {
        if (LoadBytesFromBundle(name) is not { } bytes) return false;
        try
        {
            WebPConvert.GetTextureInfo(bytes, out bool hasAlpha, out int width, out int height, category);
            if (Math.Max(width, height) > CommonConst.TextureDecodeInThreadSizeThreshold)
                LargeTextures.Add(new() { Tex_name = name, Mat = material, Jpg_buf = bytes, Alpha_buf = hasAlpha ? bytes : null, category = category });
            else if (WebPConvert.ConvertTextureImmediately(bytes, hasAlpha, width, height, useRGB565: true, nolongerReadable: true) is { } texture)
            {
                texture.Name = name;
                material.Set(property, texture);
                manager.AddTextureToCache(name, texture);
            }
        }
        catch (InvalidDataException)
        {
            JLog.LogWarning("WebPConvert.GetTextureInfo failed ! texture name = {0}", name);
        }
        return true;
    }

    byte[]? LoadBytesFromBundle(string name)
    {
        if (!textureLoaders.TryGetValue(name, out var loader))
        {
            JLog.LogWarning("FxManager LoadBytesFromBundle : can't find loader in dictionary, keyName = {0}", name);
            return null;
        }
        if (loader.Load(name, typeof(TextAsset)) is not TextAsset file) return null;
        byte[] bytes = file.Bytes.ToArray();
        EngineObject.DestroyNow(file);
        return bytes;
    }

    GameObject? Instantiate()
    {
        if (EbonInterfaceAdapter.LoadMain(loaders[0].assetBundle) is not GameObject main)
        {
            JLog.LogWarning("Error: Effect Prefab Gameobject is null!!: {0}", effect);
            return null;
        }
        // Copied inactive, so that none of its sounds or scripts start.
        bool active = main.Active;
        main.Active = false;
        var template = main.Clone();
        main.Active = active;
        template.Name = effect;
        ParticleInstance.DisableAllAnimation(template);
        Hierarchy.SetLayer(template, CommonConst.EffectLayer);
        return template;
    }
}
