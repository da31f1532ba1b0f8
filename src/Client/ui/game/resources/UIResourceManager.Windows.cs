using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

// Windows are copies of layouts. Each request ends in one answer to the window manager: an instance, or that there is none.
public sealed partial class UIResourceManager
{
    /// <summary>Brings what the window has listed, and an instance of its layout. Both may come inside this call.</summary>
    internal void LoadWindow(GameUIManager.StaticWindow window, string[] atlases, string[] icons)
    {
        try
        {
            FetchListed(window, atlases, icons);
            if (Reuse(window)) return;
            RequestLayout(window);
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("[Key path: err happens! show window] LoadWindow Exception: {0}", e);
            window.LoadWindowError();
        }
    }

    void FetchListed(GameUIManager.StaticWindow window, string[] atlases, string[] icons)
    {
        var missing = MissingBundles(atlases, icons);
        if (missing.Count > 0 && UIHelper.openWindowSyn) GetAtlases(missing, window.PanelResourceReadyCallback, absolutePath: true);
        else window.PanelResourceReadyCallback();
    }

    List<string> MissingBundles(string[] atlases, string[] icons)
    {
        var missing = new List<string>();
        foreach (string atlas in atlases) Add(atlas, GetAtlasPath(atlas, false));
        foreach (string icon in icons) Add(icon, GetUrlFromIconPath(icon));
        return missing;

        void Add(string name, string path)
        {
            if (!string.IsNullOrEmpty(name) && !mLoadedResources.Contains(path) && !missing.Contains(path)) missing.Add(path);
        }
    }

    /// <summary>Makes the window of a layout that is still here. False when it must be loaded.</summary>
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
        bool counted = mRealSynchronization;
        if (counted) BatchManager.instance.LayoutLoadingAssetCnt++;
        AddWWWLoaderQueueToBatch(GetLayoutPath(window.LayoutName), null, batch =>
        {
            if (counted) BatchManager.instance.LayoutLoadingAssetCnt--;
            LoadWindowEnd(batch, window);
        }, AssetPRI.DownloadPRI_Layout);
    }

    void LoadWindowEnd(WWWLoaderBatch batch, GameUIManager.StaticWindow window)
    {
        batch.BatchRefCount--;
        try
        {
            // Another window with this layout may have brought it meanwhile.
            if (Reuse(window)) return;
            if (WWWLoaderBatch.CheckBatchValid(batch) && TakeTemplate(batch.dependentLoaderQueue[0]) is { } layout)
            {
                var template = WindowTemplate[window.LayoutName];
                layout.Name = window.LayoutName;
                layout.Transform.SetParent(GameUIManager.instance!.uiTemplate, keepWorld: false);
                (template.windowObj, template.timeOut) = (layout, window.TimeOut);
                Reuse(window);
                return;
            }
            JLog.Log("[Key path: err happens! show window] load window end , but cant Instantiate window! window name:{0}", window.LayoutName);
        }
        catch (Exception e)
        {
            JLog.LogWarning("[Key path: err happens! show window] LoadWindowEnd Exception: {0}", e);
        }
        window.LoadWindowError();
    }

    /// <summary>The scene object that is named like the bundle's file.</summary>
    static GameObject? TakeTemplate(WWWLoader loader) =>
        loader.Load(Path.GetFileNameWithoutExtension(loader.url), typeof(GameObject)) as GameObject;

    /// <summary>For scripts: an instance of any layout, which is theirs from then on.</summary>
    /// <param name="callback">Given nil when the bundle has no such layout, and not called at all when there is no bundle.</param>
    /// <param name="dependAtlas">Atlases to fetch meanwhile. The callback does not wait for them.</param>
    public void LoadPrefab(string name, LuaFunction? callback, string[]? dependAtlas)
    {
        if (dependAtlas is { Length: > 0 }) GetAtlases([.. dependAtlas], null, absolutePath: false);
        AddWWWLoaderQueueToBatch(GetLayoutPath(name), null, batch =>
        {
            batch.BatchRefCount--;
            using (callback)
            {
                if (!WWWLoaderBatch.CheckBatchValid(batch)) return;
                var template = TakeTemplate(batch.dependentLoaderQueue[0]);
                var instance = template?.Clone();
                if (instance is not null) instance.Name = template!.Name;
                callback?.Call(instance);
            }
        }, AssetPRI.DownloadPRI_Superlative);
    }
}
