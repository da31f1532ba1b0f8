using Client.Core;
using Client.Res;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

// A material comes without its textures: its bundle's configuration names a bundle for each. The template, or the
// change, counts the textures that it awaits and is not complete before each has been reported.
partial class ObjectSpawn
{
    /// <summary>The material from the cache, or else from its bundle into the cache. Its textures may still be loading.</summary>
    protected Material? LoadMaterialAsset(WWWLoader loader, string matPath)
    {
        if (TryGetCacheMaterial(matPath) is { } cached) return cached;
        if (LoadMaterialFromBundle(loader, matPath) is not { } material) return null;
        Cache.SetResCache(material, MaterialType, matPath, mEntityType);
        CheckMaterialTextureHasInit(matPath, material);
        return material;
    }

    protected Material? TryGetCacheMaterial(string matPath)
    {
        var material = Cache.TryGetCacheMaterial(matPath);
        if (material is not null) CheckMaterialTextureHasInit(matPath, material);
        return material;
    }

    /// <summary>Takes a reference on a cached material, and awaits the textures that it lacks.</summary>
    void CheckMaterialTextureHasInit(string matPath, Material material)
    {
        Assets.AddDependResKey(MaterialType, matPath);
        if (Cache.GetMaterialTextureProperty(matPath) is { } config) LoadAllTextureByConfig(config, material, matPath);
    }

    /// <summary>Reads the material and registers its texture configuration.</summary>
    static Material? LoadMaterialFromBundle(WWWLoader loader, string matPath)
    {
        string matName = Path.GetFileNameWithoutExtension(matPath).Replace("_mat", "");
        try
        {
            if (loader.Load(matName, typeof(Material)) is not Material material)
            {
                JLog.LogWarningOrError("Model materil is null ! matPath = {0}, matName = {1}", matPath, matName);
                return null;
            }
            if (loader.Load(matName + "_info", typeof(TextAsset)) is not TextAsset info) return material;
            Cache.AddMaterialTextureProperty(matPath, JsonHelper.ToObject<Dictionary<string, string?>>(info.Text.TrimStart('\uFEFF')));
            EngineObject.DestroyNow(info);
            return material;
        }
        catch (Exception e)
        {
            JLog.LogError("{0}", e);
            return new Material(ShaderManager.Instance.GetDefaultShader()) { Name = matName };
        }
    }

    /// <summary>
    /// Requests the textures that the material lacks. A texture that another spawn is loading is requested again, which shares the
    /// load, so that this spawn is also notified of a download or a failure. A texture that failed earlier is retried.
    /// </summary>
    void LoadAllTextureByConfig(Dictionary<string, string?> config, Material material, string matPath)
    {
        var batch = CreateBatch("MatTexturesBatch", mRapidCreate);
        var requests = new List<ModelTextureRequest>();
        foreach (var (property, texturePath) in config)
        {
            if (property.Length == 0 || string.IsNullOrEmpty(texturePath) || !material.Has(property)) continue;
            string path = GetResPath(texturePath);
            if (ModelTextures.TrySetTextureWithoutAlphaProperty(material, property, path)) continue;
            Assets.AddThreadTextureCnt();
            ModelRegistry.AddAsyncTexture(MaterialTextures.KeyOf(material, path), mId, Assets);
            // One that is already being decoded is reported without a request.
            if (!Cache.Textures.IsDecoding(material, property)) requests.Add(ModelTextures.AddLoadMatTextureBatch(material, property, path, batch));
        }
        int load = loadNumber;
        batch.Start(MatTexturesLoadingComplete);

        void MatTexturesLoadingComplete()
        {
            if (batch.IsValid()) ModelTextures.HandleLoadingMatTexturesComplete(requests, matPath, mEntityType);
            else Routines.Start(FailTextures(requests, load, batch.NotDownloaded));
        }
    }

    /// <summary>Deferred by a frame: a rapid batch can fail while the spawn is still in the middle of asking for its other assets.</summary>
    IEnumerator<Wait?> FailTextures(List<ModelTextureRequest> requests, int load, string? notDownloaded)
    {
        yield return null;
        if (load == loadNumber) FailLoad(notDownloaded);
        foreach (var request in requests) ModelTextures.Report(request.Key);
    }
}
