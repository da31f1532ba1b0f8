using Client.Core;
using Client.Res;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

/// <summary>One texture of a material, and the bundle that it comes from.</summary>
/// <param name="Path">Names the texture in the cache.</param>
readonly record struct ModelTextureRequest(Material Material, string Property, string Path, WWWLoader Loader)
{
    public string Key => MaterialTextures.KeyOf(Material, Path);
    /// <summary>The name of the asset in the bundle.</summary>
    public string TextureName => ModelTextures.NameOf(Path);
}

/// <summary>
/// Turns the texture bundles of model materials into cached textures: small WebP images at once, large ones on the
/// decoder's threads. Every request is reported exactly once, also when its data is missing or damaged.
/// </summary>
static class ModelTextures
{
    /// <summary>A texture whose name ends in this is stored as an engine texture, not as WebP bytes.</summary>
    const string RawFormatPostFixName = "_rawformat";

    static ModelResourceManager Cache => ModelResourceManager.instance;

    /// <summary>The name of the asset in the bundle of that path.</summary>
    public static string NameOf(string texturePath) =>   // "hero.tga_png.ebon3d" has two extensions
        Path.GetFileNameWithoutExtension(Path.GetFileNameWithoutExtension(texturePath).Replace("_png", "")).Replace("_tga", "");

    public static ModelTextureRequest AddLoadMatTextureBatch(Material material, string property, string path, BundleRequest batch)
    {
        var request = new ModelTextureRequest(material, property, path, batch.Add(Locations.Bundle(path)));
        Cache.Textures.AddPending(request.Key);
        return request;
    }

    /// <summary>Completes one request. The key's waiters are notified after the last one, since one texture may fill several properties.</summary>
    public static void Report(string key)
    {
        if (Cache.Textures.RemovePending(key)) ModelRegistry.AsyncTextureBack(key);
    }

    /// <summary>True when the property has its texture, from before or from the cache.</summary>
    public static bool TrySetTextureWithoutAlphaProperty(Material material, string property, string path) =>
        Cache.Textures.IsSet(material, property) || TrySetModelMaterialTexture(property, path, material);

    /// <summary>Sets a cached texture. The material holds a reference on it until it is released itself.</summary>
    static bool TrySetModelMaterialTexture(string propertyName, string path, Material? mat)
    {
        if (Cache.GetResCache(TextureType, path) is not { } entry || entry.obj.OrNull() is not Texture texture || mat == null) return false;
        if (!mat.Has(propertyName)) return true; // nothing is missing: its shader has no such texture
        mat.Set(propertyName, texture);
        entry.refCount++;
        if (Cache.Textures.NoteSet(mat, propertyName, entry) is { } replaced) Cache.SubResRefCount(replaced);
        return true;
    }

    /// <summary>The bundles of one material's textures are open.</summary>
    public static void HandleLoadingMatTexturesComplete(List<ModelTextureRequest> requests, string matPath, EntityType eType)
    {
        bool anyQueued = false;
        foreach (var request in requests)
        {
            bool queued = false;
            try
            {
                queued = DecodeTextureFromWebp(request, matPath, eType);
            }
            catch (Exception e)
            {
                JLog.LogWarningOrError("A model texture is damaged. matName = {0}, texName={1}: {2}", request.Material.Name, request.TextureName, e.Message);
            }
            if (!queued) Report(request.Key);
            anyQueued |= queued;
        }
        if (anyQueued) TexDecoder.StartMultiDecode(matPath, TexDecodeType.WebP, TexDecodePriority.MODEL);
    }

    /// <summary>True when the texture has gone to the decoder, whose callback reports it.</summary>
    static bool DecodeTextureFromWebp(ModelTextureRequest request, string matPath, EntityType eType)
    {
        var (material, property, path, loader) = request;
        string textureName = request.TextureName;
        if (material == null || Cache.Textures.IsDecoding(material, property)) return false;
        if (TrySetTextureWithoutAlphaProperty(material, property, path)) return false;
        if (textureName.EndsWith(RawFormatPostFixName, StringComparison.Ordinal))
        {
            DecodeTextureFromBundleDirectly(request, eType);
            return false;
        }
        if (loader.Load(textureName, typeof(TextAsset)) is not TextAsset image)
        {
            JLog.LogWarningOrError("Load mainText bytes from bundle failed! matName = {0}, texName={1} ", material.Name, textureName);
            return false;
        }
        byte[] bytes = image.Bytes.ToArray();
        EngineObject.DestroyNow(image);

        WebPConvert.GetTextureInfo(bytes, out bool hasAlpha, out int width, out int height, TextureCategory.ModelTexture);
        bool inThread = IsTextureNeedDecodeInThread(width, height);
        if (inThread) DecodeTextureFromWebpInThread(request, bytes, hasAlpha, matPath);
        else Keep(request, WebPConvert.ConvertTextureImmediately(bytes, hasAlpha, width, height, useRGB565: true, nolongerReadable: true), eType);
        return inThread;
    }

    static void DecodeTextureFromWebpInThread(ModelTextureRequest request, byte[] bytes, bool hasAlpha, string matPath)
    {
        Cache.Textures.BeginDecode(request.Material, request.Property);
        // The alpha data only tells the decoder that the image has alpha.
        TexDecoder.AddMultiDecodeInfo(matPath, request.Path, request.Material, request.Property, bytes, alphaTxtPropertyName: "",
            alphaTxt: hasAlpha ? bytes : null, TextureCategory.ModelTexture, callback: null);
    }

    static bool IsTextureNeedDecodeInThread(int width, int height) => Math.Max(width, height) > CommonConst.TextureDecodeInThreadSizeThreshold;

    static void DecodeTextureFromBundleDirectly(ModelTextureRequest request, EntityType eType)
    {
        if (request.Loader.Load(request.TextureName, typeof(Texture)) is Texture texture) Keep(request, texture, eType);
        else JLog.LogWarningOrError("DecodeTextureFromBundleDirectly failed! matName = {0}, texName={1} ", request.Material.Name, request.TextureName);
    }

    static void Keep(ModelTextureRequest request, Texture? texture, EntityType eType)
    {
        if (texture is null) return;
        texture.Name = request.TextureName;
        Cache.SetResCache(texture, TextureType, request.Path, eType);
        TrySetModelMaterialTexture(request.Property, request.Path, request.Material);
    }

    /// <summary>The decoder's callback for a model texture, on the main thread. It has no pixels when the image is damaged.</summary>
    public static void HandleModelTextureCallBack(string decodeKey, TextureDecoderResponseInfo response)
    {
        var request = response.Request;
        if (request.Mat is not { } material)
        {
            request.Callback?.Invoke(decodeKey, response);
            return;
        }
        string key = MaterialTextures.KeyOf(material, request.Tex_name);
        try
        {
            var texture = Cache.TryGetCacheTexture2D(request.Tex_name);
            if (texture is null && response.Pixels is not null) texture = WebPConvert.CreateTextureFromBytes(response, NameOf(request.Tex_name));
            response.Succeeded = texture is not null;
            request.Callback?.Invoke(decodeKey, response);
            Cache.SetResCache(texture, TextureType, request.Tex_name, ModelRegistry.GetTextureUsedModelType(key));
            TrySetModelMaterialTexture(request.mainTxtPropertyName, request.Tex_name, material);
        }
        finally
        {
            Cache.Textures.EndDecode(material, request.mainTxtPropertyName);
            Report(key);
        }
    }
}
