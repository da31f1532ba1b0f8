using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Icons of bundles whose pictures are packed into shared textures while the game runs.
public sealed partial class UIResourceManager
{
    UIDynamicAtlas? _DynamicAtlasController;
    /// <summary>Open bundles by their names.</summary>
    readonly Dictionary<string, WWWLoader> DynamicBundleCacheMap = [];

    UIDynamicAtlas DynamicAtlasController => _DynamicAtlasController.OrNull() ?? (_DynamicAtlasController = MakeDynamicAtlas());

    static UIDynamicAtlas MakeDynamicAtlas()
    {
        var home = new GameObject("DynamicAtlas Controller") { KeptAcrossScenes = true };
        home.Transform.LocalPosition = new(-10000, -10000, 0);
        var made = home.Add<UIDynamicAtlas>();
        made.CacheTime = DynamicCacheTime;
        return made;
    }

    /// <summary>Puts the icon on the widget, after its bundle has been loaded if need be. The callback comes once, whatever becomes of it.</summary>
    /// <param name="dynamicPath">Its last part names the bundle.</param>
    public void GetDynamic(UITexture? uiTexture, string iconName, string dynamicPath, voidDelegate? fun, bool lossless)
    {
        if (uiTexture == null || string.IsNullOrEmpty(iconName) || string.IsNullOrEmpty(dynamicPath))
        {
            JLog.LogError("[Key path: err happens!]get dynamic err, {0} stack:{1}",
                uiTexture == null ? "uiTexture is null" : "path or name is empty", UIHelper.GetStackTraceModelName());
            uiTexture?.CheckNeedOpenWindow();
            fun?.Invoke();
            return;
        }
        string bundle = Path.GetFileNameWithoutExtension(dynamicPath);
        if (DynamicAtlasController.ContainAssetBundle(bundle) || HasJustFailed(GetDynamicPath(bundle)))
        {
            ShowDynamic(uiTexture, iconName, bundle, lossless);
            fun?.Invoke();
            return;
        }
        if (mDefaultIconTexture != null && !ClientInfo.IsFullPackage)
        {
            JLog.Log("UIResourceManager.GetDynamic use default icon.   iconPath[{0}],iconName[{1}]", bundle, iconName);
            Show(uiTexture, mDefaultIconTexture);
        }
        var wanted = (uiTexture.TextureName, uiTexture.TexturePath);
        LoadDynamic(bundle, () =>
        {
            bool stillWanted = uiTexture != null && wanted == (uiTexture.TextureName, uiTexture.TexturePath);
            if (stillWanted) ShowDynamic(uiTexture!, iconName, bundle, lossless);
            fun?.Invoke();
        });
    }

    /// <summary>A widget that gets no icon keeps what it shows, and its window need not wait for it.</summary>
    void ShowDynamic(UITexture t, string iconName, string bundle, bool lossless)
    {
        if (DynamicAtlasController.GetAssetBundle(bundle)?.Contains(iconName) == true
            && DynamicAtlasController.GetTexture(bundle, iconName, t, lossless))
        {
            AddResRefMap(t.GameObject, bundle, ResourceType.Type_DynamicAtlas);
            return;
        }
        JLog.LogError("[Key path: error happens!]get dynamic err, assetBundle {0} don't contains icon {1}", bundle, iconName);
        t.CheckNeedOpenWindow();
    }

    void LoadDynamic(string bundle, voidDelegate? fun)
    {
        string path = GetDynamicPath(bundle);
        Await(path, AssetPRI.DownloadPRI_Superlative, fun, loader =>
        {
            InstantiateDynamicResource(loader, bundle);
            Answer(path);
        });
    }

    /// <summary>It goes again when nobody takes an icon of it.</summary>
    void InstantiateDynamicResource(WWWLoader loader, string bundle)
    {
        if (!loader.loadedSuccess)
        {
            JLog.LogError("[Key path: err happens!]InstantiateDynamicResource err, loader not load success");
            NoteFailure(GetDynamicPath(bundle));
        }
        else if (!DynamicAtlasController.ContainAssetBundle(bundle) && DynamicAtlasController.AddAssetBundle(bundle, loader.assetBundle))
        {
            if (DynamicBundleCacheMap.TryAdd(bundle, loader)) loader.WWWLoaderRefCount++;
            AddResRefMap(null, bundle, ResourceType.Type_DynamicAtlas);
        }
    }

    /// <summary>The shared textures go with the last widget that shows one.</summary>
    void ReleaseDynamicAtlas(string bundle)
    {
        _DynamicAtlasController.OrNull()?.UnloadAssetBundle(bundle);
        if (DynamicBundleCacheMap.Remove(bundle, out var loader)) loader.WWWLoaderRefCount--;
        if (_DynamicAtlasController == null || _DynamicAtlasController.ReferenceCount > 0) return;
        DestroyNow(_DynamicAtlasController);
        foreach (var other in DynamicBundleCacheMap.Values) other.WWWLoaderRefCount--;
        DynamicBundleCacheMap.Clear();
    }
}
