using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.GameUI.UIBundles;

namespace Client.GameUI;

/// <summary>Loads the bundles of icons that are packed at run time, and owns the <see cref="UIDynamicAtlas"/> that packs them.</summary>
sealed class DynamicIconCache(IconCache icons, ResourceReferences references, PendingBundles bundles)
{
    readonly Dictionary<string, WWWLoader> DynamicBundleCacheMap = [];
    UIDynamicAtlas? _DynamicAtlasController;

    UIDynamicAtlas DynamicAtlasController => _DynamicAtlasController.OrNull() ?? (_DynamicAtlasController = CreateAtlas());

    static UIDynamicAtlas CreateAtlas()
    {
        var owner = new GameObject("DynamicAtlas Controller") { KeptAcrossScenes = true };
        owner.Transform.LocalPosition = new(-10000, -10000, 0);
        var atlas = owner.Add<UIDynamicAtlas>();
        atlas.CacheTime = UIResourceManager.DynamicCacheTime;
        return atlas;
    }

    public void GetDynamic(UITexture? uiTexture, string iconName, string dynamicPath, voidDelegate? fun, bool lossless)
    {
        if (uiTexture == null || string.IsNullOrEmpty(iconName) || string.IsNullOrEmpty(dynamicPath))
        {
            JLog.LogError("[Key path: err happens!]get dynamic err, {0} stack:{1}",
                uiTexture == null ? "uiTexture is null" : "path or name is empty", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return;
        }
        string bundle = Path.GetFileNameWithoutExtension(dynamicPath);
        if (DynamicAtlasController.ContainAssetBundle(bundle) || bundles.FailedThisFrame(GetDynamicPath(bundle)))
        {
            Deliver(uiTexture, iconName, bundle, lossless);
            fun?.Invoke();
            return;
        }
        if (icons.DefaultIcon is { } placeholder && !ClientInfo.IsFullPackage)
        {
            JLog.Log("UIResourceManager.GetDynamic use default icon.   iconPath[{0}],iconName[{1}]", bundle, iconName);
            IconCache.Show(uiTexture, placeholder);
        }
        var wanted = (uiTexture.TextureName, uiTexture.TexturePath);
        LoadDynamic(bundle, () =>
        {
            bool stillWanted = uiTexture != null && wanted == (uiTexture.TextureName, uiTexture.TexturePath);
            if (stillWanted) Deliver(uiTexture!, iconName, bundle, lossless);
            fun?.Invoke();
        });
    }

    /// <summary>A widget that gets no icon keeps its texture.</summary>
    void Deliver(UITexture t, string iconName, string bundle, bool lossless)
    {
        bool hasIcon = DynamicAtlasController.GetAssetBundle(bundle)?.Contains(iconName) == true;
        if (hasIcon && DynamicAtlasController.GetTexture(bundle, iconName, t, lossless))
        {
            // A script may request an icon for a widget that still references its previous icon.
            references.ReduceResRefCount(t.GameObject, bundle);
            references.AddResRefMap(t.GameObject, bundle, ResourceType.Type_DynamicAtlas);
            return;
        }
        JLog.LogError("[Key path: error happens!]get dynamic err, assetBundle {0} don't contains icon {1}", bundle, iconName);
    }

    void LoadDynamic(string bundle, voidDelegate? fun) =>
        bundles.Load(GetDynamicPath(bundle), AssetPRI.DownloadPRI_Superlative, loader => InstantiateDynamicResource(bundle, loader), fun);

    void InstantiateDynamicResource(string bundle, WWWLoader loader)
    {
        if (!loader.loadedSuccess)
        {
            JLog.LogError("[Key path: err happens!]InstantiateDynamicResource err, loader not load success");
            bundles.MarkFailed(GetDynamicPath(bundle));
        }
        else if (!DynamicAtlasController.ContainAssetBundle(bundle) && DynamicAtlasController.AddAssetBundle(bundle, loader.assetBundle))
        {
            if (DynamicBundleCacheMap.TryAdd(bundle, loader)) loader.WWWLoaderRefCount++;
            references.AddResRefMap(null, bundle, ResourceType.Type_DynamicAtlas);
        }
    }

    /// <summary>Releases a bundle, and the whole dynamic atlas if no widget uses it.</summary>
    public void ReleaseDynamicAtlas(string bundle)
    {
        _DynamicAtlasController.OrNull()?.UnloadAssetBundle(bundle);
        if (DynamicBundleCacheMap.Remove(bundle, out var loader)) loader.WWWLoaderRefCount--;
        if (_DynamicAtlasController == null || _DynamicAtlasController.ReferenceCount > 0) return;
        EngineObject.DestroyNow(_DynamicAtlasController);
        foreach (var other in DynamicBundleCacheMap.Values) other.WWWLoaderRefCount--;
        DynamicBundleCacheMap.Clear();
    }
}
