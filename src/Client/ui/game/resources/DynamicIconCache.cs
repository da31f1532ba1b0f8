/*
 * Puts single icons from downloaded bundles on UITexture widgets, decoding each icon once it is
 * asked for. GetDynamic goes straight to Deliver when the bundle is held or has just failed;
 * otherwise it loads the bundle first and delivers in the callback. Deliver looks in the shared
 * dynamic atlas, and only on a miss decodes the image from the held bundle and adds it there. The
 * widget's call number travels through the whole path, including later retries, so that a late
 * result can be recognised as outdated. ReleaseDynamicAtlas undoes the holds that
 * InstantiateDynamicResource takes.
 */
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.GameUI.UIBundles;

namespace Client.GameUI;

/// <summary>Loads the bundles of icons that are packed at run time, and owns the <see cref="UIDynamicAtlas"/> that packs them.</summary>
sealed class DynamicIconCache(IconCache icons, ResourceReferences references, PendingBundles bundles)
{
    /// <summary>
    /// Keyed by file name without folder or extension. Each loader in here carries one reference
    /// count taken by this class, so an entry must not leave without giving that count back.
    /// </summary>
    readonly Dictionary<string, WWWLoader> DynamicBundleCacheMap = [];
    UIDynamicAtlas? _DynamicAtlasController;

    /// <summary>
    /// OrNull also treats a destroyed atlas as absent, so the first use after a release builds a
    /// new one.
    /// </summary>
    UIDynamicAtlas DynamicAtlasController => _DynamicAtlasController.OrNull() ?? (_DynamicAtlasController = CreateAtlas());

    static UIDynamicAtlas CreateAtlas()
    {
        var owner = new GameObject("DynamicAtlas Controller") { KeptAcrossScenes = true };
        owner.Transform.LocalPosition = new(-10000, -10000, 0);
        var atlas = owner.Add<UIDynamicAtlas>();
        atlas.CacheTime = UIResourceManager.DynamicCacheTime;
        return atlas;
    }

    /// <param name="call">The widget's number for this request. A picture of an earlier one never replaces a later one's.</param>
    public void GetDynamic(UITexture? uiTexture, int call, string iconName, string dynamicPath, voidDelegate? fun, bool lossless)
    {
        if (uiTexture == null || string.IsNullOrEmpty(iconName) || string.IsNullOrEmpty(dynamicPath))
        {
            JLog.LogError("[Key path: err happens!]get dynamic err, {0} stack:{1}",
                uiTexture == null ? "uiTexture is null" : "path or name is empty", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return;
        }
        string bundle = Path.GetFileNameWithoutExtension(dynamicPath);
        // After a failure in this frame no second load starts: Deliver shows the icon if the atlas
        // still has it, or else queues a later request.
        if (DynamicBundleCacheMap.ContainsKey(bundle) || bundles.FailedThisFrame(GetDynamicPath(bundle)))
        {
            Deliver(uiTexture, call, iconName, bundle, lossless);
            fun?.Invoke();
            return;
        }
        if (icons.DefaultIcon is { } placeholder && !ClientInfo.IsFullPackage)
        {
            JLog.Log("UIResourceManager.GetDynamic use default icon.   iconPath[{0}],iconName[{1}]", bundle, iconName);
            // Shown under the same call number, so the real icon of this request can still replace
            // it.
            uiTexture.Show(placeholder, call);
        }
        LoadDynamic(bundle, () =>
        {
            // The widget may have been destroyed during the load; the callback runs all the same.
            if (uiTexture != null) Deliver(uiTexture, call, iconName, bundle, lossless);
            fun?.Invoke();
        });
    }

    /// <summary>A widget that gets no icon keeps its picture.</summary>
    void Deliver(UITexture t, int call, string iconName, string bundle, bool lossless)
    {
        // The bundle is part of the key, so equal icon names in two bundles stay apart:
        // "ui/heroes.x" with icon "sword" gives "heroes/sword".
        string name = bundle + "/" + iconName;
        if ((DynamicAtlasController.Find(name) ?? Decode(name, iconName, bundle, lossless)) is not { } icon)
        {
            JLog.LogError("[Key path: error happens!]get dynamic err, assetBundle {0} don't contains icon {1}", bundle, iconName);
            // A bundle that is held but lacks the icon is not requested again, as another download
            // would bring nothing new.
            if (!DynamicBundleCacheMap.ContainsKey(bundle)) RequestLater(t, call, iconName, bundle, lossless);
        }
        else if (t.Show(icon, call)) references.AddResRefMap(t.GameObject, bundle, ResourceType.Type_DynamicAtlas);
    }

    void RequestLater(UITexture t, int call, string iconName, string bundle, bool lossless)
    {
        if (!t.IsLastCall(call)) return;   // the widget may wait for another picture already
        ResService.Instance.FailedDownloads.TryRequestLater(t, FullPath(GetDynamicPath(bundle)), () =>
        {
            // The callback is null in the repeated request because the first one has already run
            // it.
            if (call == t.IconCall) t.RequestTexture();
            else GetDynamic(t, call, iconName, bundle, null, lossless); // a script has put it on the widget
        }, () => t.IsLastCall(call));
    }

    /// <summary>Null for an icon that is missing or damaged.</summary>
    Picture? Decode(string name, string iconName, string bundle, bool lossless)
    {
        // A bundle that is not held gives null here too, which Deliver handles like a missing
        // icon.
        if (DynamicBundleCacheMap.GetValueOrDefault(bundle)?.Load(iconName, typeof(TextAsset)) is not TextAsset file) return null;
        try { return UITextures.DecodeNow(file, lossless, isReadable: true) is { } texture ? DynamicAtlasController.AddTexture(name, texture) : null; }
        catch (Exception e)
        {
            JLog.LogError("[Key path: error happens!]get dynamic err, {0} is damaged: {1}", name, e.Message);
            return null;
        }
        finally { EngineObject.DestroyNow(file); }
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
        else if (DynamicBundleCacheMap.TryAdd(bundle, loader))
        {
            // Counted only when TryAdd succeeds, so a bundle that is registered twice is still
            // held once.
            loader.WWWLoaderRefCount++;
            // Recorded without a user; Deliver adds the widget once it really shows an icon.
            references.AddResRefMap(null, bundle, ResourceType.Type_DynamicAtlas);
        }
    }

    /// <summary>Releases a bundle, and the whole dynamic atlas if no widget uses it.</summary>
    public void ReleaseDynamicAtlas(string bundle)
    {
        // Removing the entry first keeps the loop below from lowering this loader's count twice.
        if (DynamicBundleCacheMap.Remove(bundle, out var loader)) loader.WWWLoaderRefCount--;
        if (_DynamicAtlasController == null || _DynamicAtlasController.ReferenceCount > 0) return;
        EngineObject.DestroyNow(_DynamicAtlasController);
        // With the atlas gone, the other bundles are let go as well. Their own later release finds
        // no entry and lowers nothing.
        foreach (var other in DynamicBundleCacheMap.Values) other.WWWLoaderRefCount--;
        DynamicBundleCacheMap.Clear();
    }
}
