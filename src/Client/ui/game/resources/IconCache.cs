using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.GameUI.UIBundles;
using static EbonEngine.EngineObject;

namespace Client.GameUI;

/// <summary>
/// Delivers icons to texture widgets: loads the icon's bundle, decodes the icon once and shares its texture. Each request is answered once,
/// also if there is no icon. The default icon is the placeholder for a bundle that failed or is still being downloaded.
/// </summary>
sealed class IconCache(UILoadResource loadedBundles, ResourceReferences references, PendingBundles bundles)
{
    /// <summary>Open bundles by icon path. A failed one maps to the default icon's bundle.</summary>
    readonly Dictionary<string, WWWLoader> IconBundleCacheMap = [];
    /// <summary>By <see cref="IconKey"/>.</summary>
    readonly Dictionary<string, Picture> TextureCacheMap = [];
    /// <summary>The widgets that wait for an icon being decoded, with the call that named it and their callbacks, by <see cref="IconKey"/>.</summary>
    readonly Dictionary<string, List<(UITexture Widget, int Call, voidDelegate? Answer)>> UITextureList = [];

    WWWLoader? mDefaultIconBundle;
    Texture? mDefaultIconTexture;

    public Picture? DefaultIcon => mDefaultIconTexture.OrNull() is { } icon ? new(icon) : null;

    static string IconKey(string iconPath, string iconName) => iconPath + "/" + iconName;

    public bool NeedsBundle(string iconPath, string iconName) =>
        !IconBundleCacheMap.ContainsKey(iconPath) && !TextureCacheMap.ContainsKey(IconKey(iconPath, iconName));

    /// <summary>Puts the icon on the widget, now or when it has been loaded and decoded.</summary>
    /// <param name="fun">Runs once, when the widget has the icon or will not get it; perhaps inside this call.</param>
    public void GetIcon(UITexture t, string iconName, string iconPath, voidDelegate? fun, bool lossless)
    {
        if (string.IsNullOrEmpty(iconName) || string.IsNullOrEmpty(iconPath))
        {
            JLog.LogWarning("[Key path: err happens!]get icon err, path or name is empty stack:{0}", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return;
        }
        if (TryDeliver(t, iconName, iconPath, lossless, fun)) return;
        if (DefaultIcon is { } placeholder && MustBeDownloaded(FullPath(GetUrlFromIconPath(iconPath))))
        {
            JLog.Log("UIResourceManager.GetIcon use default icon.   iconPath[{0}],iconName[{1}]", iconPath, iconName);
            t.Show(placeholder, t.IconCall);
        }
        int call = t.IconCall;
        LoadIcon(iconPath, () =>
        {
            bool stillWanted = t != null && call == t.IconCall;
            bool isAnswered = stillWanted && TryDeliver(t!, iconName, iconPath, lossless, fun);
            if (isAnswered) return;
            if (stillWanted) RequestLater(t!, iconPath);
            fun?.Invoke();
        });
    }

    void RequestLater(UITexture t, string iconPath)
    {
        int call = t.IconCall;
        if (!t.IsLastCall(call)) return;   // a script has asked for another picture since, which may wait already
        ResService.Instance.FailedDownloads.TryRequestLater(t, FullPath(GetUrlFromIconPath(iconPath)), () =>
        {
            if (IconBundleCacheMap.TryGetValue(iconPath, out var loader) && IsStandIn(loader, iconPath)) ReleaseIcon(iconPath);
            t.RequestTexture();
        }, () => t.IsLastCall(call));
    }

    /// <summary>The default icon's bundle serves in place of the icon's own, which has failed.</summary>
    static bool IsStandIn(WWWLoader loader, string iconPath) => loader.url != FullPath(GetUrlFromIconPath(iconPath));

    /// <summary>False, without an answer, when neither the icon nor its bundle is cached.</summary>
    bool TryDeliver(UITexture t, string iconName, string iconPath, bool lossless, voidDelegate? fun)
    {
        string key = IconKey(iconPath, iconName);
        if (UITextureList.TryGetValue(key, out var waiting))
        {
            waiting.Add((t, t.IconCall, fun));
            return true;
        }
        // Widgets reference the icon, not its bundle. The bundle only gets a record, by which it expires.
        if (IconBundleCacheMap.TryGetValue(iconPath, out var loader)) references.AddResRefMap(null, iconPath, ResourceType.Type_Icon);
        if (TextureCacheMap.GetValueOrDefault(key) is { } icon && icon.Texture != null)
        {
            Show(t, t.IconCall, key, icon);
            fun?.Invoke();
            return true;
        }
        if (loader is null) return false;

        bool bundleFailed = IsStandIn(loader, iconPath);
        if (bundleFailed)
        {
            Show(t, t.IconCall, key, null);
            RequestLater(t, iconPath);
        }
        bool isDecoding = !bundleFailed && Decode(t, key, iconName, loader, lossless);
        if (isDecoding) UITextureList[key] = [(t, t.IconCall, fun)];
        else fun?.Invoke();
        return true;
    }

    public void LoadIcon(string iconPath, voidDelegate? fun)
    {
        if (string.IsNullOrEmpty(iconPath))
        {
            JLog.LogWarning("[Key path: err happens!] want to load empty icon , stack:{0}", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return;
        }
        string path = GetUrlFromIconPath(iconPath);
        if (bundles.FailedThisFrame(path)) PendingBundles.RunSafely(fun, path);
        else bundles.Load(path, AssetPRI.DownloadPRI_Superlative, loader => InstantiateIconResource(iconPath, loader), fun);
    }

    /// <summary>Keeps a loaded bundle open. The default icon's bundle replaces a failed one and expires in its place.</summary>
    public void InstantiateIconResource(string iconPath, WWWLoader loader)
    {
        if ((loader.loadedSuccess ? loader : mDefaultIconBundle) is not { } serving)
        {
            bundles.MarkFailed(GetUrlFromIconPath(iconPath));
            return;
        }
        if (!IconBundleCacheMap.TryAdd(iconPath, serving)) return;
        serving.WWWLoaderRefCount++;
        loadedBundles.AddResourceInfo(loader.url, iconPath);
        references.AddResRefMap(null, iconPath, ResourceType.Type_Icon);
    }

    /// <summary>True while worker threads decode the icon. Otherwise the widget has it already, or there is none.</summary>
    bool Decode(UITexture t, string key, string iconName, WWWLoader loader, bool lossless)
    {
        try
        {
            if (loader.Load(iconName, typeof(TextAsset)) is not TextAsset image) JLog.LogWarning("can't find {0}", key);
            else if (UIHelper.UIUseAsynDecode)
            {
                UITextures.DecodeAsync(key, new Material(UITextures.WidgetShader) { Name = key }, image, DecodeIconCallback, lossless);
                DestroyNow(image);
                return true;
            }
            else
            {
                var icon = UITextures.DecodeNow(image, lossless);
                DestroyNow(image);
                if (icon is null) return false;
                Show(t, t.IconCall, key, Store(key, icon));
            }
        }
        catch (Exception e)
        {
            JLog.LogWarning("[Key path: err happens!]Try Load Icon from bundle,iconPath: {0}", key);
            JLog.LogWarningOrError(e.Message);
        }
        return false;
    }

    void DecodeIconCallback(string key, TextureDecoderResponseInfo info)
    {
        var icon = info.Succeeded ? info.Request.Mat.OwnTexture() : null;
        DestroyNow(info.Request.Mat);
        var picture = icon is null ? null : Store(key, icon);
        if (!UITextureList.Remove(key, out var waiting)) return;
        foreach (var (t, call, answer) in waiting)
        {
            if (t != null) Show(t, call, key, picture);
            PendingBundles.RunSafely(answer, key);
        }
    }

    /// <summary>The record lets the icon expire even if no widget wants it any more.</summary>
    Picture Store(string key, Texture icon)
    {
        references.AddResRefMap(null, key, ResourceType.Type_Texture);
        icon.Name = key;
        icon.Wrap = WrapMode.ClampUntilRepeated;
        return TextureCacheMap[key] = new Picture(icon);
    }

    /// <summary>Shows the default icon, if there is one, in place of a missing icon.</summary>
    void Show(UITexture t, int call, string key, Picture? icon)
    {
        bool isShown = (icon ?? DefaultIcon) is { } picture && t.Show(picture, call);
        if (isShown && icon is not null) references.AddResRefMap(t.GameObject, key, ResourceType.Type_Texture);
    }

    /// <summary>References the icon that has this texture, if one has.</summary>
    public void AddReference(GameObject widget, Texture texture)
    {
        bool isIcon = TextureCacheMap.TryGetValue(texture.Name, out var icon) && icon.Texture == texture;
        if (isIcon) references.AddResRefMap(widget, texture.Name, ResourceType.Type_Texture);
    }

    public void ReleaseIcon(string iconPath)
    {
        if (!IconBundleCacheMap.Remove(iconPath, out var loader)) return;
        loader.WWWLoaderRefCount--;
        if (loadedBundles.GetResourceInfo(FullPath(GetUrlFromIconPath(iconPath))) is { } record) loadedBundles.Remove(record);
    }

    public void ReleaseIconTexture(string key)
    {
        if (TextureCacheMap.Remove(key, out var icon)) DestroyNow(icon.Texture);
    }

    public void PreloadDefaultIcon(string iconPath, string iconName)
    {
        if (string.IsNullOrEmpty(iconPath) || string.IsNullOrEmpty(iconName))
        {
            JLog.LogError("UIResourceManager.PreloadDefaultIcon parameter error.");
            return;
        }
        string path = GetUrlFromIconPath(iconPath);
        if (!DropOtherDefault(path)) return;
        Load(path, AssetPRI.DownloadPRI_High, loader =>
        {
            // Asked again, because another call may have loaded a default meanwhile.
            if (!DropOtherDefault(path) || !loader.loadedSuccess || loader.Load(iconName, typeof(TextAsset)) is not TextAsset image) return;
            mDefaultIconTexture = UITextures.DecodeNow(image, lossless: true);
            DestroyNow(image);
            if (mDefaultIconTexture is null) return;
            mDefaultIconTexture.Name = iconName;
            mDefaultIconTexture.Wrap = WrapMode.ClampUntilRepeated;
            mDefaultIconBundle = loader;
            loader.WWWLoaderRefCount++;
        });
    }

    /// <summary>False when this bundle is the default already.</summary>
    bool DropOtherDefault(string path)
    {
        if (mDefaultIconBundle is null) return true;
        if (mDefaultIconBundle.url == FullPath(path))
        {
            JLog.Log("UIResourceManager.PreloadDefaultIcon the default icon already preload.  iconPath[{0}]", path);
            return false;
        }
        JLog.Log("UIResourceManager.PreloadDefaultIcon change the default icon. oldIcon[{0}] newIcon[{1}]", mDefaultIconBundle.url, path);
        DropDefault();
        return true;
    }

    public void DropDefault()
    {
        DestroyNow(mDefaultIconTexture);
        if (mDefaultIconBundle is not null) mDefaultIconBundle.WWWLoaderRefCount--;
        mDefaultIconTexture = null;
        mDefaultIconBundle = null;
    }
}
