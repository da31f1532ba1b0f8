using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Icons come one by one out of bundles. Each is decoded when somebody first wants it, and shared by all who show it.
public sealed partial class UIResourceManager
{
    /// <summary>Open bundles by the path that widgets name.</summary>
    readonly Dictionary<string, WWWLoader> IconBundleCacheMap = [];
    /// <summary>Icons by their <see cref="IconKey"/>, as in the map below.</summary>
    readonly Dictionary<string, Texture> TextureCacheMap = [];
    /// <summary>Widgets that wait for an icon which is being decoded.</summary>
    readonly Dictionary<string, HashSet<UITexture>> UITextureList = [];

    static string IconKey(string iconPath, string iconName) => iconPath + "/" + iconName;

    static Shader? WidgetShader => ShaderManager.Instance.UITranspartColorShader.OrNull() ?? ResCommon.FindShader("Unlit/Transparent Colored");

    /// <summary>Puts the icon on the widget if it is there. Otherwise the callback tells when to ask again, or the icon comes by itself from the decoder.</summary>
    internal void GetIcon(UITexture t, string iconName, string iconPath, voidDelegate? fun, bool lossless)
    {
        if (string.IsNullOrEmpty(iconName) || string.IsNullOrEmpty(iconPath))
        {
            JLog.Log("[Key path: err happens!]get icon err, path or name is empty stack:{0}", UIHelper.GetStackTraceModelName());
            t.CheckNeedOpenWindow();
            fun?.Invoke();
            return;
        }
        string key = IconKey(iconPath, iconName);
        if (UITextureList.TryGetValue(key, out var waiting)) waiting.Add(t);
        else if (TextureCacheMap.GetValueOrDefault(key).OrNull() is { } icon)
        {
            AddResRefMap(t.GameObject, key, ResourceType.Type_Texture);
            if (IconBundleCacheMap.ContainsKey(iconPath)) AddResRefMap(null, iconPath, ResourceType.Type_Icon);
            if (t.material is null || t.inherited) ShowByMaterial(t, icon);
        }
        else if (IconBundleCacheMap.TryGetValue(iconPath, out var loader))
        {
            AddResRefMap(null, iconPath, ResourceType.Type_Icon);
            if (loader.url == FullPath(GetUrlFromIconPath(iconPath))) TakeIcon(t, key, iconName, loader, lossless);
            else if (mDefaultIconTexture != null) Show(t, mDefaultIconTexture);
            else t.CheckNeedOpenWindow();
        }
        else FetchIcon(t, iconName, iconPath, fun);
    }

    void FetchIcon(UITexture t, string iconName, string iconPath, voidDelegate? fun)
    {
        string path = GetUrlFromIconPath(iconPath);
        if (HasJustFailed(path))
        {
            t.CheckNeedOpenWindow();
            Tell(fun, path);
            return;
        }
        if (mDefaultIconTexture != null && MustBeDownloaded(FullPath(path)))
        {
            JLog.Log("UIResourceManager.GetIcon use default icon.   iconPath[{0}],iconName[{1}]", iconPath, iconName);
            Show(t, mDefaultIconTexture);
        }
        LoadIcon(iconPath, fun ?? t.CheckNeedOpenWindow);
    }

    internal void LoadIcon(string iconPath, voidDelegate? fun)
    {
        if (string.IsNullOrEmpty(iconPath))
        {
            JLog.Log("[Key path: err happens!] want to load empty icon , stack:{0}", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return;
        }
        string path = GetUrlFromIconPath(iconPath);
        Await(path, AssetPRI.DownloadPRI_Superlative, fun, loader =>
        {
            InstantiateIconResource(loader);
            Answer(path);
        });
    }

    /// <summary>Keeps a bundle of icons open. For one that failed the default icon's bundle stands in, and goes after the same time.</summary>
    void InstantiateIconResource(WWWLoader loader)
    {
        string iconPath = GetIconPathFromUrl(loader.url);
        if ((loader.loadedSuccess ? loader : mDefaultIconBundle) is not { } serving) NoteFailure(GetUrlFromIconPath(iconPath));
        else if (!mLoadedResources.Contains(loader.url))
        {
            mLoadedResources.AddResourceInfo(loader.url, iconPath);
            serving.WWWLoaderRefCount++;
            IconBundleCacheMap[iconPath] = serving;
            AddResRefMap(null, iconPath, ResourceType.Type_Icon);
        }
    }

    /// <summary>Out of the bundle. What cannot be shown is logged, and the widget's window need not wait for it.</summary>
    void TakeIcon(UITexture t, string key, string asset, WWWLoader loader, bool lossless)
    {
        try
        {
            if (loader.Load(asset, typeof(TextAsset)) is not TextAsset picture) JLog.Log("can't find {0}", key);
            else if (UIHelper.UIUseAsynDecode)
            {
                t.material = null;
                t.shader = WidgetShader;
                Decode(key, new Material(WidgetShader) { Name = key }, picture, DecodeIconCallback, lossless);
                UITextureList[key] = [t];
                DestroyNow(picture);
                return;
            }
            else if (WebPConvert.ConvertTextureImmediately(picture.Bytes.ToArray(), TextureCategory.UITexture, !lossless, true) is { } icon)
            {
                icon.Name = asset;
                KeepIcon(key, icon);
                AddResRefMap(t.GameObject, key, ResourceType.Type_Texture);
                Show(t, icon);
                DestroyNow(picture);
                return;
            }
        }
        catch (Exception e)
        {
            JLog.Log("[Key path: err happens!]Try Load Icon from bundle,iconPath: {0}", key);
            JLog.LogWarningOrError(e.Message);
        }
        t.CheckNeedOpenWindow();
    }

    void DecodeIconCallback(string name, TextureDecoderResponseInfo info)
    {
        var icon = info.Succeeded ? info.Request.Mat.OwnTexture() : null;
        DestroyNow(info.Request.Mat);
        if (icon is not null) KeepIcon(name, icon);
        UITextureList.Remove(name, out var waiting);
        if (waiting is null) return;
        foreach (var t in waiting)
        {
            if (t != null && IconKey(t.TexturePath, t.TextureName) != name) continue; // it wants another one by now
            if (t != null && (icon ?? mDefaultIconTexture.OrNull()) is { } shown)
            {
                if (icon is not null) AddResRefMap(t.GameObject, name, ResourceType.Type_Texture);
                Tell(() =>
                {
                    Show(t, shown);
                    t.InitAfterResLoad();
                }, name);
            }
            t!.CheckNeedOpenWindow();
        }
    }

    /// <summary>Known from now on, so that it goes again when nobody is left who wants it.</summary>
    void KeepIcon(string key, Texture icon)
    {
        TextureCacheMap[key] = icon;
        AddResRefMap(null, key, ResourceType.Type_Texture);
    }

    static void Show(UITexture t, Texture picture)
    {
        t.mainTexture = picture;
        t.material = null;
    }

    static void ShowByMaterial(UITexture t, Texture icon)
    {
        t.mainTexture = null;
        t.material = new Material(WidgetShader) { MainTexture = icon };
        t.shader = WidgetShader;
    }

    void ReleaseIcon(string iconPath)
    {
        if (mLoadedResources.GetResourceInfo(FullPath(GetUrlFromIconPath(iconPath))) is not { } record) return;
        mLoadedResources.Remove(record);
        if (IconBundleCacheMap.Remove(iconPath, out var loader)) loader.WWWLoaderRefCount--;
    }

    void ReleaseIconTexture(string key)
    {
        if (TextureCacheMap.Remove(key, out var icon)) DestroyNow(icon);
    }
}
