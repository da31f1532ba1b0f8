using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;
using static Client.GameUI.UIBundles;

namespace Client.GameUI;

/// <summary>
/// Instantiates windows from their layouts, and keeps each layout for its window's time-out. Every request ends in one
/// answer to the window manager: an instance or an error.
/// </summary>
sealed class LayoutCache
{
    /// <summary>By layout name, the oldest first.</summary>
    public readonly OrderedDictionary<string, WindowTemplateInfo> WindowTemplate = [];

    /// <summary>The answer may come inside this call.</summary>
    public void Instantiate(GameUIManager.StaticWindow window)
    {
        if (!Reuse(window)) RequestLayout(window);
    }

    /// <summary>Instantiates a cached layout. False when it must be loaded: the cache then has an entry for it, without an object.</summary>
    bool Reuse(GameUIManager.StaticWindow window)
    {
        if (!WindowTemplate.TryGetValue(window.LayoutName, out var template))
        {
            WindowTemplate.Add(window.LayoutName, new() { windowName = window.LayoutName, timeOut = window.TimeOut, startTime = Time.RealNow });
            return false;
        }
        template.startTime = Time.RealNow;
        if (template.windowObj == null) return false;
        template.timeOut = window.TimeOut;
        GameUIManager.instance!.LoadWindowCallBack(template.windowObj.Clone(), window.LayoutName);
        return true;
    }

    void RequestLayout(GameUIManager.StaticWindow window)
    {
        bool isExemptFromLimit = UIResourceManager.mRealSynchronization;
        if (isExemptFromLimit) BatchManager.instance.LayoutLoadingAssetCnt++;
        Load(GetLayoutPath(window.LayoutName), AssetPRI.DownloadPRI_Layout, loader =>
        {
            if (isExemptFromLimit) BatchManager.instance.LayoutLoadingAssetCnt--;
            LoadWindowEnd(loader, window);
        });
    }

    void LoadWindowEnd(WWWLoader loader, GameUIManager.StaticWindow window)
    {
        try
        {
            // Another window with this layout may have loaded it meanwhile.
            if (Reuse(window)) return;
            if (loader.loadedSuccess && TakeTemplate(loader) is { } layout)
            {
                var template = WindowTemplate[window.LayoutName];
                layout.Name = window.LayoutName;
                layout.Transform.SetParent(GameUIManager.instance!.uiTemplate, keepWorld: false);
                template.windowObj = layout;
                Reuse(window);
                return;
            }
            JLog.LogWarning("[Key path: err happens! show window] load window end , but cant Instantiate window! window name:{0}", window.LayoutName);
        }
        catch (Exception e)
        {
            JLog.LogWarning("[Key path: err happens! show window] LoadWindowEnd Exception: {0}", e);
        }
        window.LoadWindowError(loader.loadedSuccess ? null : loader.url);
    }

    /// <summary>The scene object that is named like the bundle's file.</summary>
    static GameObject? TakeTemplate(WWWLoader loader) =>
        loader.Load(Path.GetFileNameWithoutExtension(loader.url), typeof(GameObject)) as GameObject;

    /// <summary>The layout is not cached, and the script owns the instance.</summary>
    public static void LoadPrefab(string name, LuaFunction? callback)
    {
        Load(GetLayoutPath(name), AssetPRI.DownloadPRI_Superlative, loader =>
        {
            using (callback)
            {
                if (!loader.loadedSuccess) return;
                var template = TakeTemplate(loader);
                var instance = template?.Clone();
                if (instance is not null) instance.Name = template!.Name;
                callback?.Call(instance);
            }
        });
    }

    /// <summary>At most one per pass, so that closing many windows together causes no frame spike.</summary>
    public void ReleaseOneExpired()
    {
        foreach (var (name, template) in WindowTemplate)
        {
            if (Time.RealNow - template.startTime <= template.timeOut) continue;
            WindowTemplate.Remove(name);
            EngineObject.DestroyNow(template.windowObj);
            UnusedAssets.Mark(1);
            return;
        }
    }

    public void Clear()
    {
        foreach (var template in WindowTemplate.Values) EngineObject.DestroyNow(template.windowObj);
        WindowTemplate.Clear();
    }
}
