using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// The script-driven scene change, which is older than the task pipeline: it starts the loads and notifies the script of each stage,
/// and the script decides what comes next. Results that arrive for a superseded change may be cached, but are not reported.
/// </summary>
sealed class SceneChange(SceneResources resources)
{
    LuaFunction? TerrianLoadConfigCallBack, TerrianLoadCallback;
    string? nowSceneID = "701";
    float mLoadSceneBeginTime;
    /// <summary>Count the changes and the downloads, so that late results can be told from current ones.</summary>
    int newestChange, newestDownload;
    bool mResDownloadFinish;

    public string? mapDataSceneID { get; private set; } = "701";
    public LuaFunction? NotifyProgressStage { get; set => LuaScriptMgr.Replace(ref field, value); }
    public LuaFunction? NotifyTipsStage { get; set => LuaScriptMgr.Replace(ref field, value); }
    public SceneChangeProgress Progress { get; private set; } = new();

    static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    /// <summary>Called when a switch or another change begins.</summary>
    public void Cancel()
    {
        newestChange++;
        SceneLoadManager.Instance.Cancel();
    }

    public void Start(string? mapName, string? dataName, bool noNeedHeightInfo, bool is2DMap, LuaFunction? configCallback)
    {
        int change = newestChange;
        mLoadSceneBeginTime = Time.RealNow;
        JLog.Log("[key-path] [ChangeScene]Change scene begin {0} , Used Memory : {1}", mapName, YDevice.Instance.GetUsedMemory());
        Progress = new();
        newestDownload++;
        mResDownloadFinish = false;
        nowSceneID = mapName;
        mapDataSceneID = dataName;
        LuaScriptMgr.Replace(ref TerrianLoadConfigCallBack, configCallback);
        SceneLoading.InProgress = true;

        // Any notification may start another change.
        NotifyProgressStage?.Call("ChangerScene");
        TerrainHelper.Instance.UnLoadResourceInPoolInternal(true);
        if (!noNeedHeightInfo && !is2DMap && change == newestChange) NotifyTipsStage?.Call("terrain_init_config");
        if (change != newestChange) return;
        if (noNeedHeightInfo) Load3DScene(HandleLoadConfigCallBack);
        else if (!is2DMap) Load3DScene(LoadSceneLevelComplete);
        else
        {
            Maps.ResetTileCache();
            LoadEbonScene(mapName);
            if (change == newestChange) LoadSceneObstacleConfig(dataName);
            if (change == newestChange) LoadSceneComponentConfig(mapName);
        }
    }

    public void ChangeSceneSuccess()
    {
        Maps.Configs.TryClearSceneConfigCache();
        NotifyProgressStage?.Call("TerrainLoadSuccess");
        TerrainHelper.RestoreLoadingPriority();
        JLog.Log("[key-path][ChangeScene] Change scene end. Scene {0},  Used time : {1} , Used Memory : {2}!!!",
            nowSceneID, Time.RealNow - mLoadSceneBeginTime, YDevice.Instance.GetUsedMemory());
    }

    /// <summary>Passes to the download's callback whether all the scene's files are present. It may start the next change.</summary>
    public void loadingEnd()
    {
        int change = newestChange;
        SceneLoading.InProgress = false;
        using var callback = TerrianLoadCallback;
        TerrianLoadCallback = null;
        callback?.Call(mResDownloadFinish);
        if (change != newestChange) return;
        NotifyProgressStage = null;
        NotifyTipsStage = null;
    }

    // A 3D scene

    void Load3DScene(Action loaded)
    {
        var loader = SceneLoadManager.Instance;
        var progress = Progress;
        loader.OnSceneFailed = ReportFailure;
        loader.OnSceneLoad = () =>
        {
            progress.mLoadEbonSceneComplete = true;
            loaded();
        };
        loader.LoadScene(nowSceneID);
    }

    void LoadSceneLevelComplete() => Progress.mLoadSceneModelComplete = Progress.mLoadSceneObstacleComplete = true;

    void HandleLoadConfigCallBack()
    {
        using var callback = TerrianLoadConfigCallBack;
        TerrianLoadConfigCallBack = null;
        callback?.Call();
    }

    // A 2D map

    void LoadEbonScene(string? sceneName)
    {
        if (string.IsNullOrEmpty(sceneName))
        {
            JLog.LogError("[key-path] [ChangeScene] new scene name is empty");
            ReportFailure();
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load ebon scene prefab bundle begin {0}", sceneName);
        int change = newestChange;
        SceneBundles.Request("SceneLoad", SceneBundles.MapRoot(sceneName), AssetPRI.DownloadPRI_Superlative, immediate: true, batch =>
        {
            if (!IsValid(batch, change)) return;
            JLog.Log("[key-path] [ChangeScene] load ebon scene prefab bundle end");
            if (change == newestChange) LoadSceneBundle(batch, sceneName);
            batch.BatchRefCount--;
        });
    }

    void LoadSceneBundle(WWWLoaderBatch batch, string sceneName)
    {
        JLog.Log("[key-path] [ChangeScene] read ebon scene bundle begin {0}", sceneName);
        var root = batch.Load<GameObject>(sceneName)?.Clone();
        if (root is not null) MapRoot.Place(root, sceneName);
        Maps.SetCurrentSceneRootObj(root);
        if (root is null)
        {
            ReportFailure();
            return;
        }
        Progress.mLoadEbonSceneComplete = true;
        NotifyProgressStage?.Call("OnLoadSceneEbonComplete", 0);
        JLog.Log("[key-path] [ChangeScene] read ebon scene bundle end");
    }

    void LoadSceneObstacleConfig(string? dataName)
    {
        if (Maps.Configs.GetSceneObstacleConfigFromCache(dataName) is not null)
        {
            JLog.Log("[key-path] [ChangeScene]scene {0} obstacle config assetbundle already in cache, no need to load", dataName);
            OnLoadSceneConfigComplete();
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load scene obstacle config bundle begin {0}", dataName);
        int change = newestChange;
        SceneBundles.Request("SceneConfigLoad", dataName is null ? null : SceneBundles.MapData(dataName), AssetPRI.DownloadPRI_Superlative, immediate: true,
            batch => LoadSceneObstacleConfigComplete(batch, dataName!, change));
    }

    void LoadSceneObstacleConfigComplete(WWWLoaderBatch batch, string dataName, int change)
    {
        JLog.Log("[key-path] [ChangeScene]load scene obstacle config assetbundle end");
        if (change == newestChange) NotifyTipsStage?.Call("terrain_init_config");
        if (!IsValid(batch, change)) return;
        JLog.Log("[key-path] [ChangeScene]read scene obstacle config begin {0}", ActiveScene.Name);
        if (change == newestChange) NotifyProgressStage?.Call("CoroutineLoadSceneConfig", 0);
        if (batch.TakeBytes(dataName) is { } bytes) Maps.Configs.AddSceneObstacleConfigToCache(dataName, bytes);
        if (change == newestChange) OnLoadSceneConfigComplete();
        batch.BatchRefCount--;
        JLog.Log("[key-path] [ChangeScene]read scene obstacle config end");
    }

    void OnLoadSceneConfigComplete()
    {
        Progress.mLoadSceneConfigComplete = true;
        NotifyProgressStage?.Call("OnLoadSceneConfigComplete", 0);
    }

    void LoadSceneComponentConfig(string? sceneName)
    {
        var progress = Progress;
        if (Maps.Configs.GetSceneComponentConfigFromCache(sceneName) is not null)
        {
            JLog.Log("[key-path] [ChangeScene]scene {0} component config assetbundle already in cache, no need to load", sceneName);
            progress.mLoadSceneComponentConfigComplete = true;
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load scene component config assetbundle begin {0}", sceneName);
        if (sceneName is null) return;
        SceneBundles.Request("SceneComponentConfigLoad", SceneBundles.MapComponents(sceneName), AssetPRI.DownloadPRI_Superlative, immediate: true, batch =>
        {
            JLog.Log("[key-path] [ChangeScene]load scene component config assetbundle end");
            JLog.Log("[key-path] [ChangeScene]read scene component config begin {0}", ActiveScene.Name);
            if (batch.TakeBytes(SceneConfigCache.ComponentAsset) is { } bytes) Maps.Configs.TryAddComponentList(sceneName, bytes);
            JLog.Log("[key-path] [ChangeScene]read scene component config end");
            progress.mLoadSceneComponentConfigComplete = true;
            batch.BatchRefCount--;
        });
    }

    /// <summary>Releases a batch that is not valid, and fails its change.</summary>
    bool IsValid(WWWLoaderBatch batch, int change)
    {
        if (WWWLoaderBatch.CheckBatchValid(batch)) return true;
        if (change == newestChange) ReportFailure();
        return false;
    }

    // The scene's resources

    /// <param name="callback">Called by <see cref="loadingEnd"/>, not by the download.</param>
    public void DownloadSceneRes(LuaFunction? callback)
    {
        int download = ++newestDownload;
        mResDownloadFinish = false;
        LuaScriptMgr.Replace(ref TerrianLoadCallback, callback);
        JLog.Log("[key-path] [ChangeScene]download resource in scene loading start");
        NotifyTipsStage?.Call("terrain_check_res");
        NotifyProgressStage?.Call("DownloadSceneRes");
        if (download != newestDownload) return;

        var files = resources.RemainingToCheck();
        if (resources.checkType != TerrainHelper.ResCheckType.CheckAll) files = files.Concat(resources.TmpResEnsureList);
        if (SceneResources.CanBeMissing
            && resources.TryDownload(files, succeeded => DownloadCompleted(download, succeeded)))
            NotifyTipsStage?.Call("terrain_download_res");
        else ReportDownloaded();
    }

    void DownloadCompleted(int download, bool succeeded)
    {
        if (download == newestDownload && succeeded)
        {
            JLog.Log("KeyPath: Download scene resource complete !!!");
            ReportDownloaded();
        }
        else if (download == newestDownload)
        {
            JLog.Log("KeyPath: Download scene resource failed !!!");
            NotifyTipsStage?.Call("DownLoadError");
            ReportFailure();
        }
    }

    /// <summary>The flag comes first: scripts call <see cref="loadingEnd"/> from these notifications.</summary>
    void ReportDownloaded()
    {
        mResDownloadFinish = true;
        NotifyTipsStage?.Call("scene_loading_finish");
        NotifyProgressStage?.Call("DownloadSceneResComplete");
    }

    /// <summary>The only failure notification that scripts know; it is also used for a scene whose own bundles are missing or damaged.</summary>
    public void ReportFailure() => NotifyTipsStage?.Call("terrain_download_failed");
}
