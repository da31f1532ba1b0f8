/*
 * Runs the scene change that a script steers through Lua callbacks. Start begins a SceneChange and
 * launches either a 3D load or the three loads of a 2D map, which report through the flags in
 * Progress and through the two notification functions. DownloadSceneRes is a separate call, whose
 * result is kept until loadingEnd passes it to the script and closes the loading phase. A callback
 * may re-enter this class and start another change or download, so the methods remember the
 * current one and compare it after a notification before they go on.
 */
using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// The script-driven scene change, which is older than the task pipeline: it starts the loads and notifies the script of each stage,
/// and the script decides what comes next.
/// </summary>
sealed class ScriptedSceneChange(SceneResources resources)
{
    /// <summary>One call of <see cref="DownloadSceneRes"/>. A download cannot be cancelled, so a late result is recognised by it.</summary>
    sealed class Download
    {
        /// <summary>
        /// Set by ReportDownloaded, also when there was nothing to download, and read by
        /// loadingEnd.
        /// </summary>
        public bool Succeeded;
    }

    /// <summary>The name of the scene and of its data before the first change.</summary>
    const string InitialScene = "701";

    /// <summary>
    /// The first belongs to a 3D scene load and may outlive loadingEnd; the second belongs to a
    /// download and is called by loadingEnd.
    /// </summary>
    LuaFunction? TerrianLoadConfigCallBack, TerrianLoadCallback;
    float mLoadSceneBeginTime;
    /// <summary>Until <see cref="loadingEnd"/>. The scene may arrive later.</summary>
    bool isLoading;
    /// <summary>
    /// Stays set after loadingEnd, so that the scene's name remains known; null only before the
    /// first change.
    /// </summary>
    SceneChange? change;
    /// <summary>
    /// Null when no download is awaited. A result whose Download object is not this one is ignored.
    /// </summary>
    Download? download;

    string? nowSceneID => change is null ? InitialScene : change.Scene;
    /// <summary>
    /// Names the map data, which Start receives separately from the scene's name, so the two can
    /// differ.
    /// </summary>
    public string? mapDataSceneID { get; private set; } = InitialScene;
    public LuaFunction? NotifyProgressStage { get; set => LuaScriptMgr.Replace(ref field, value); }
    public LuaFunction? NotifyTipsStage { get; set => LuaScriptMgr.Replace(ref field, value); }
    public SceneChangeProgress Progress { get; private set; } = new();

    static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    /// <param name="noNeedHeightInfo">Loads a 3D scene, whatever <paramref name="is2DMap"/> says.</param>
    /// <param name="configCallback">Called when a scene with <paramref name="noNeedHeightInfo"/> has loaded, and never otherwise.</param>
    public void Start(string? mapName, string? dataName, bool noNeedHeightInfo, bool is2DMap, LuaFunction? configCallback,
        LuaFunction? notifyProgress, LuaFunction? notifyTips)
    {
        // Begin comes before the fields are set. If it cancels the previous change, Abandon then
        // clears that change's state and not the state set up below.
        var begun = change = SceneChange.Begin(mapName, cancelled: Abandon);
        isLoading = true;
        mLoadSceneBeginTime = Time.RealNow;
        JLog.Log("[key-path] [ChangeScene]Change scene begin {0} , Used Memory : {1}", mapName, YDevice.Instance.GetUsedMemory());
        Progress = new();
        mapDataSceneID = dataName;
        LuaScriptMgr.Replace(ref TerrianLoadConfigCallBack, configCallback);
        NotifyProgressStage = notifyProgress;
        NotifyTipsStage = notifyTips;
        SceneLoading.InProgress = true;

        // Any notification may start another change.
        NotifyProgressStage?.Call("ChangerScene");
        // The cancellation is checked again after each notification, since a nested Start has by
        // then replaced the fields with its own. Going on would start loads for a change that is
        // over.
        if (!begun.IsCancelled) TerrainHelper.Instance.UnLoadResourceInPoolInternal(needCheckLeak: true);
        if (!begun.IsCancelled && !noNeedHeightInfo && !is2DMap) NotifyTipsStage?.Call("terrain_init_config");
        if (begun.IsCancelled) return;
        // The first flag wins: with both flags true a 3D scene is loaded and the config callback
        // is called. With both false it is also a 3D scene, but two progress flags are set
        // instead. Only false and true together load a 2D map.
        if (noNeedHeightInfo) Load3DScene(begun, HandleLoadConfigCallBack);
        else if (!is2DMap) Load3DScene(begun, LoadSceneLevelComplete);
        else
        {
            Maps.ResetTileCache();
            LoadEbonScene(begun);
            // A failed root does not stop the other two loads. They are left out only when the
            // change has been cancelled, for example by a script that reacts to the failure.
            if (!begun.IsCancelled) LoadSceneObstacleConfig(begun, dataName);
            if (!begun.IsCancelled) LoadSceneComponentConfig(begun);
        }
    }

    /// <summary>Nothing that the script has asked for before is reported to it any more.</summary>
    void Abandon()
    {
        // Released even after loadingEnd, because the scene may still be on its way then and the
        // callback still belongs to the cancelled change.
        LuaScriptMgr.Replace(ref TerrianLoadConfigCallBack, null);
        if (!isLoading) return; // what the script has asked for since then belongs to the next change
        isLoading = false;
        SceneLoading.InProgress = false;
        // With the field cleared, DownloadCompleted no longer recognises a result that arrives
        // late.
        download = null;
        LuaScriptMgr.Replace(ref TerrianLoadCallback, null);
        NotifyProgressStage = NotifyTipsStage = null;
    }

    /// <summary>
    /// Reports success to the script and restores the loading priority, unless the notification has
    /// already started another change. The comparison uses SceneChange.Current, so it also notices
    /// a change that was not started by this class.
    /// </summary>
    public void ChangeSceneSuccess()
    {
        var current = SceneChange.Current;
        Maps.Configs.TryClearSceneConfigCache();
        NotifyProgressStage?.Call("TerrainLoadSuccess");
        if (current == SceneChange.Current) TerrainHelper.RestoreLoadingPriority();
        JLog.Log("[key-path][ChangeScene] Change scene end. Scene {0},  Used time : {1} , Used Memory : {2}!!!",
            nowSceneID, Time.RealNow - mLoadSceneBeginTime, YDevice.Instance.GetUsedMemory());
    }

    /// <summary>Passes to the download's callback whether all the scene's files are present. It may start the next change.</summary>
    public void loadingEnd()
    {
        // Remembered because the callback below may call Start, which replaces the field.
        var ended = change;
        isLoading = false;
        SceneLoading.InProgress = false;
        // False if no download was started, if it is still running or if it has failed.
        bool downloaded = download is { Succeeded: true };
        download = null;
        using var callback = TerrianLoadCallback;
        // Emptied before the call, so that a callback which the script registers during it is not
        // lost. The local variable disposes the old function at the end of the method.
        TerrianLoadCallback = null;
        callback?.Call(downloaded);
        // After a nested Start these functions already belong to the new change and have to stay.
        if (change == ended) NotifyProgressStage = NotifyTipsStage = null;
    }

    // A 3D scene

    void Load3DScene(SceneChange change, Action loaded) => new SceneLoadManager(change)
    {
        OnSceneFailed = ReportFailure,
        OnSceneLoad = () =>
        {
            Progress.mLoadEbonSceneComplete = true;
            loaded();
        },
    }.LoadScene();

    /// <summary>
    /// Used for a 3D scene without a config callback. It has no map file to wait for, so the model
    /// and obstacle flags are set together as soon as the scene is there.
    /// </summary>
    void LoadSceneLevelComplete() => Progress.mLoadSceneModelComplete = Progress.mLoadSceneObstacleComplete = true;

    /// <summary>
    /// The field is emptied before the call, because the script may start a change from the
    /// callback and so store a new function in it.
    /// </summary>
    void HandleLoadConfigCallBack()
    {
        using var callback = TerrianLoadConfigCallBack;
        TerrianLoadConfigCallBack = null;
        callback?.Call();
    }

    // A 2D map

    void LoadEbonScene(SceneChange change)
    {
        string? sceneName = change.Scene;
        if (string.IsNullOrEmpty(sceneName))
        {
            JLog.LogError("[key-path] [ChangeScene] new scene name is empty");
            ReportFailure();
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load ebon scene prefab bundle begin {0}", sceneName);
        change.Load("SceneLoad", SceneBundles.MapRoot(sceneName), immediate: true, use: loader =>
        {
            if (loader is null) ReportFailure();
            else LoadSceneBundle(loader, sceneName);
        });
    }

    /// <summary>
    /// Clones the root from the bundle, places it and makes it current. If there is no root, null
    /// becomes the current root and the failure is reported, while the progress flag stays unset.
    /// </summary>
    void LoadSceneBundle(WWWLoader loader, string sceneName)
    {
        JLog.Log("[key-path] [ChangeScene] load ebon scene prefab bundle end");
        JLog.Log("[key-path] [ChangeScene] read ebon scene bundle begin {0}", sceneName);
        var root = loader.Load<GameObject>(sceneName)?.Clone();
        if (root is not null) MapRoot.Place(root, sceneName);
        Maps.SetCurrentSceneRootObj(root);
        if (root is null)
        {
            ReportFailure();
            return;
        }
        // Set before the notification: if the script starts another change there, Progress is a
        // new object, and setting the flag afterwards would mark the wrong change.
        Progress.mLoadEbonSceneComplete = true;
        NotifyProgressStage?.Call("OnLoadSceneEbonComplete", 0);
        JLog.Log("[key-path] [ChangeScene] read ebon scene bundle end");
    }

    /// <summary>
    /// With the bytes in the cache, the load counts as complete at once, and the script gets only
    /// the last of the notifications that a real load sends. A null name is reported as a failure.
    /// </summary>
    void LoadSceneObstacleConfig(SceneChange change, string? dataName)
    {
        if (Maps.Configs.GetSceneObstacleConfigFromCache(dataName) is not null)
        {
            JLog.Log("[key-path] [ChangeScene]scene {0} obstacle config assetbundle already in cache, no need to load", dataName);
            OnLoadSceneConfigComplete();
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load scene obstacle config bundle begin {0}", dataName);
        if (dataName is null) ReportFailure();
        else change.Load("SceneConfigLoad", SceneBundles.MapData(dataName), immediate: true,
            use: loader => LoadSceneObstacleConfigComplete(change, loader, dataName));
    }

    /// <param name="loader">Null when the bundle has failed.</param>
    void LoadSceneObstacleConfigComplete(SceneChange change, WWWLoader? loader, string dataName)
    {
        JLog.Log("[key-path] [ChangeScene]load scene obstacle config assetbundle end");
        byte[]? bytes = loader.TakeBytes(dataName);
        // Stored before the first notification, so the bytes are in the cache under their own name
        // even if the script cancels this change there.
        if (bytes is not null) Maps.Configs.AddSceneObstacleConfigToCache(dataName, bytes);
        NotifyTipsStage?.Call("terrain_init_config");
        if (change.IsCancelled) return;
        if (loader is null)
        {
            ReportFailure();
            return;
        }
        JLog.Log("[key-path] [ChangeScene]read scene obstacle config begin {0}", change.Scene);
        NotifyProgressStage?.Call("CoroutineLoadSceneConfig", 0);
        if (change.IsCancelled) return;
        OnLoadSceneConfigComplete();
        JLog.Log("[key-path] [ChangeScene]read scene obstacle config end");
    }

    /// <summary>
    /// The flag precedes the notification for the same reason as in LoadSceneBundle: the call may
    /// replace Progress.
    /// </summary>
    void OnLoadSceneConfigComplete()
    {
        Progress.mLoadSceneConfigComplete = true;
        NotifyProgressStage?.Call("OnLoadSceneConfigComplete", 0);
    }

    /// <summary>
    /// The list is cached under the scene's name, not under that of the map data. The flag says
    /// that the attempt has ended, not that a list exists: it is also set when the bundle fails,
    /// and no failure is reported for it.
    /// </summary>
    void LoadSceneComponentConfig(SceneChange change)
    {
        string? sceneName = change.Scene;
        if (Maps.Configs.GetSceneComponentConfigFromCache(sceneName) is not null)
        {
            JLog.Log("[key-path] [ChangeScene]scene {0} component config assetbundle already in cache, no need to load", sceneName);
            Progress.mLoadSceneComponentConfigComplete = true;
            return;
        }
        JLog.Log("[key-path] [ChangeScene]load scene component config assetbundle begin {0}", sceneName);
        // LoadEbonScene has already reported the missing name.
        if (sceneName is null) return;
        change.Load("SceneComponentConfigLoad", SceneBundles.MapComponents(sceneName), immediate: true, use: loader =>
        {
            JLog.Log("[key-path] [ChangeScene]load scene component config assetbundle end");
            JLog.Log("[key-path] [ChangeScene]read scene component config begin {0}", sceneName);
            if (loader.TakeBytes(SceneConfigCache.ComponentAsset) is { } bytes) Maps.Configs.TryAddComponentList(sceneName, bytes);
            JLog.Log("[key-path] [ChangeScene]read scene component config end");
            Progress.mLoadSceneComponentConfigComplete = true;
        });
    }

    // The scene's resources

    /// <param name="callback">Called by <see cref="loadingEnd"/>, not by the download.</param>
    public void DownloadSceneRes(LuaFunction? callback)
    {
        // The new object replaces the previous one before any notification, so an earlier download
        // that is still running loses its claim to report.
        var begun = download = new();
        LuaScriptMgr.Replace(ref TerrianLoadCallback, callback);
        JLog.Log("[key-path] [ChangeScene]download resource in scene loading start");
        // Any notification may start another download or change.
        NotifyTipsStage?.Call("terrain_check_res");
        if (begun == download) NotifyProgressStage?.Call("DownloadSceneRes");
        if (begun != download) return;

        var files = resources.RemainingToCheck();
        // For CheckAll, RemainingToCheck already returns the package's whole remaining list, so
        // the listed files are added only for the other check types.
        if (resources.checkType != TerrainHelper.ResCheckType.CheckAll) files = files.Concat(resources.TmpResEnsureList);
        // When nothing can be missing, or no file needs an update, success is reported at once
        // without a download.
        if (SceneResources.CanBeMissing && resources.TryDownload(files, succeeded => DownloadCompleted(begun, succeeded)))
            NotifyTipsStage?.Call("terrain_download_res");
        else ReportDownloaded(begun);
    }

    /// <summary>
    /// Ignores a result that loadingEnd, Abandon or a newer DownloadSceneRes has overtaken. After a
    /// failure Succeeded stays false, so loadingEnd passes false to the script.
    /// </summary>
    void DownloadCompleted(Download ended, bool succeeded)
    {
        if (ended != download) return;
        if (succeeded)
        {
            JLog.Log("KeyPath: Download scene resource complete !!!");
            ReportDownloaded(ended);
            return;
        }
        JLog.Log("KeyPath: Download scene resource failed !!!");
        NotifyTipsStage?.Call("DownLoadError");
        // The script may have reacted to the first notification by trying again or ending the
        // loading; the second would then hit the wrong download.
        if (ended == download) ReportFailure();
    }

    /// <summary>The flag comes first: scripts call <see cref="loadingEnd"/> from these notifications.</summary>
    void ReportDownloaded(Download ended)
    {
        ended.Succeeded = true;
        NotifyTipsStage?.Call("scene_loading_finish");
        // Left out when the script has already called loadingEnd, which clears the field, or has
        // begun another download.
        if (ended == download) NotifyProgressStage?.Call("DownloadSceneResComplete");
    }

    /// <summary>The only failure notification that scripts know; it is also used for a scene whose own bundles are missing or damaged.</summary>
    public void ReportFailure() => NotifyTipsStage?.Call("terrain_download_failed");
}
