using System.Numerics;
using Client.Core;
using Client.Maps;
using Client.PathFinding;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Update;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// The scene facade that scripts hold: the script-driven scene change, the downloads during loading, the map's grids, and every
/// operation of 2D maps. It mostly forwards to the classes that own the state.
/// </summary>
public sealed partial class TerrainHelper : ScriptBehaviour
{
    /// <summary>Which of the package's missing files are fetched with a scene's own: none, those of the user interface, or all.</summary>
    public enum ResCheckType { None = 1, CheckUI, CheckAll }

    /// <summary>Seconds after a switch in which the frame rate says nothing about the device.</summary>
    const float SettlingTime = 10;

    static TerrainHelper? mInstance;
    /// <summary>The engine's background loading priority at start-up.</summary>
    internal static LoadingPriority DefaultThreadPriority = LoadingPriority.Normal;

    readonly ScriptedSceneChange change;
    TerrainLoader mTerrainLoader = TerrainLoader.Instance;
    LuaFunction? mUnLoadResCompleteCallBack;
    bool is2DMap;

    [HideFromLua] public TerrainHelper() => change = new(Resources);

    public static TerrainHelper Instance =>
        mInstance.OrNull() ?? (mInstance = new GameObject("TerrainHelper") { KeptAcrossScenes = true }.Add<TerrainHelper>());
    public static TerrainHelper GetInstance() => Instance;

    internal SceneResources Resources { get; } = new();
    static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    /// <summary>When the last switch ended, in whole seconds since the start.</summary>
    public ulong SceneLoadCompleteTimeTag { get; set; }

    // Kept for scripts.
    public string? current_load_tips { get; set; }
    public bool isCorvidProject { get; private set; }
    public GameObject? SceneRoot { get; set; }
    public Transform? SceneRootTransform { get => ActiveScene.RootTransform; set => ActiveScene.RootTransform = value; }
    public GameObject? SceneEffectRoot { get; set; }
    public Transform? SceneEffectRootTransform { get; set; }

    protected override void OnCreated()
    {
        Maps.Tiles.AddTileMapMat = static (name, material) => RainManager.GetInstance().AddTileMapMat(name, material);
        Maps.Tiles.RemoveTileMapMat = static name => RainManager.GetInstance().RemoveTileMapMat(name);
    }

    protected override void OnUpdate()
    {
        SceneLoading.IsSettling = SceneLoadHelper.Instance.IsSceneSwitching || Time.RealNow - SceneLoadCompleteTimeTag < SettlingTime;
        Maps.OnUpdate();
    }

    protected override void OnDestroyed() => SceneLoading.InProgress = SceneLoading.IsSettling = false;

    public string? GetCurrentSceneId() => ActiveScene.Name;
    /// <summary>True during a switch of the pipeline and for ten seconds after it.</summary>
    public bool GetChangingScenetimeDelayFlag() => SceneLoading.IsSettling;

    // What both flows share

    internal static void SetApplicationBackgroundLoadingPriority(LoadingPriority value) => Application.BackgroundLoadingPriority = value;

    internal static void RestoreLoadingPriority() => SetApplicationBackgroundLoadingPriority(
        CommonConst.UseDefaultBackgroundLoadingPriority ? DefaultThreadPriority : (LoadingPriority)CommonConst.BackgroundLoadingPriority);

    internal static void CloseWeather()
    {
        RainManager.GetInstance().ChangeSceneToClear();
        SnowManager.ForceCloseSnow();
    }

    internal void UnLoadResourceInPoolInternal(bool needCheckLeak)
    {
        SceneCaches.Release();
        soundManager.Instance.ClearSoundCache();
        if (needCheckLeak) SceneCaches.PrintLeakWarnings();
    }

    // The script-driven scene change

    public LuaFunction? NotifyProgressStage { get => change.NotifyProgressStage; set => change.NotifyProgressStage = value; }
    public LuaFunction? NotifyTipsStage { get => change.NotifyTipsStage; set => change.NotifyTipsStage = value; }

    // Not every load ends with a notification, so scripts can also poll.
    public bool mLoadEbonSceneComplete => change.Progress.mLoadEbonSceneComplete;
    public bool mLoadSceneConfigComplete => change.Progress.mLoadSceneConfigComplete;
    public bool mLoadSceneComponentConfigComplete => change.Progress.mLoadSceneComponentConfigComplete;
    public bool mLoadSceneModelComplete => change.Progress.mLoadSceneModelComplete;
    public bool mLoadSceneObstacleComplete => change.Progress.mLoadSceneObstacleComplete;

    /// <summary>True from <see cref="UnLoadResourceInPool"/> or a change until <see cref="loadingEnd"/>. The pipeline has a flag of its own.</summary>
    public bool IsLoadingScene() => SceneLoading.InProgress;
    public void SetIs2DMap(bool flag) => is2DMap = flag;
    public void SetCorvidProject(bool flag) => isCorvidProject = flag;

    public void RegisterUnLoadResCompleteCallBack(LuaFunction? callback) => LuaScriptMgr.Replace(ref mUnLoadResCompleteCallBack, callback);

    public void UnLoadResourceInPool()
    {
        SceneLoading.InProgress = true;
        CloseWeather();
        mUnLoadResCompleteCallBack?.Call();
    }

    public void LoadLoadingScene()
    {
        JLog.Log("KeyPath: TerrainHelper load empty scene");
        Scenes.Load(Scenes.Loading);
    }

    public void ChangeScene(string? mapName, string? dataName, bool noNeedHeightInfo, LuaFunction? configCallback) =>
        ChangeScene(mapName, dataName, noNeedHeightInfo, null, configCallback, null, null);

    /// <param name="progressCallback">Never called.</param>
    /// <param name="configCallback">Called when a 3D scene without height information has loaded.</param>
    public void ChangeScene(string? mapName, string? dataName, bool noNeedHeightInfo, LuaFunction? progressCallback, LuaFunction? configCallback,
        LuaFunction? notifyProgress, LuaFunction? notifyTips)
    {
        progressCallback?.Dispose();
        change.Start(mapName, dataName, noNeedHeightInfo, is2DMap, configCallback, notifyProgress, notifyTips);
    }

    public void ChangeSceneSuccess() => change.ChangeSceneSuccess();
    public void loadingEnd() => change.loadingEnd();

    // Downloads during loading

    public ResCheckType checkType { get => Resources.checkType; set => Resources.checkType = value; }
    public List<string> TmpResEnsureList => Resources.TmpResEnsureList;

    public void AddSceneResInfo(string? res_name) => Resources.AddSceneResInfo(res_name);
    public void AddPriorResInfo(string? res_name) => SceneResources.AddPriorResInfo(res_name);
    public void DownloadSceneRes(LuaFunction? callback) => change.DownloadSceneRes(callback);
    public void DownloadSceneResEx(LuaFunction? callback, bool isDownloadRes) => change.DownloadSceneRes(callback);
    public void StartDownloadResSilence(int threadNum) => ResService.Instance.StartDownLoadResSilence(threadNum);

    // In MB and KB/s
    public float GetSceneResDownloadedSize() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetShowDownSize() : 0;
    public float GetSceneResTotalSize() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetTotalDownSize() : 0;
    public float GetSceneResDownloadSpeed() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetShowDownSpeed() : 0;

    // Bundle paths

    public string GetSceneComponentConfigPath(string? scene_id) => SceneBundles.MapComponents(scene_id);
    public string GetSceneObstacleConfigPath(string? scene_id) => SceneBundles.MapData(scene_id);
    public string GetEbonScenePrefabPath(string? scene_id) => SceneBundles.MapRoot(scene_id);
    public string GetSceneFileBundle(string? scene_id) => SceneBundles.Scene(scene_id);
    public string GetSceneDataFileBundle(string? scene_id) => $"map/data/{scene_id}Data.ebon3d";
    public string GetLightMapFileBundle(string? scene_id) => $"map/scene/{scene_id}Lightmap.ebon3d";
    public string GetComponentsMatFileBundle(string? componentsType) => $"components/{componentsType}_mats.ebon3d";
    public string GetComponentsMeshFileBundle(string? componentsType) => $"components/{componentsType}_mesh.ebon3d";

    public string[] GetSceneGearFileBundle(string scene_id)
    {
        var records = ScenePrefabLoadManager.Instance.ScenePrefabInfoDic.GetValueOrDefault(scene_id) ?? [];
        return [.. records.Select(static record => SceneBundles.Model("gear", record.prefabName)).Distinct()];
    }

    // The map's grids and the ground

    internal TerrainLoader GetTerrainLoader() => mTerrainLoader;

    /// <summary>For the pipeline's next map file; <see cref="ParseObstacleInfo"/> always uses cells of 32 by 32.</summary>
    public void SetGridSize(int x, int y) => mTerrainLoader.SetGridSize(x, y);

    internal bool ParseObstacleInfo(byte[] bytes)
    {
        mTerrainLoader = new TerrainLoader();
        return InstallMap(bytes);
    }

    /// <summary>Installs the grids of the map file that the last <c>ChangeScene</c> has loaded. A damaged one fails the change.</summary>
    public void LoadSceneObstacleInfo()
    {
        if (Maps.Configs.GetSceneObstacleConfigFromCache(change.mapDataSceneID) is not { } bytes)
        {
            JLog.LogWarningOrError("Error: [ChangeScene] no scene map_data data {0}!!", change.mapDataSceneID);
            return;
        }
        if (ParseObstacleInfo(bytes))
        {
            change.Progress.mLoadSceneObstacleComplete = true;
            return;
        }
        Maps.Configs.AddSceneObstacleConfigToCache(change.mapDataSceneID!, null);
        change.ReportFailure();
    }

    /// <summary>Hands a map file's grids to path finding. Without a readable file it returns false, and every cell is blocked.</summary>
    internal bool InstallMap(byte[]? bytes)
    {
        var loader = mTerrainLoader;
        loader.loadMapFile(bytes);
        ActiveScene.GridOwner = ActiveScene.Name;
        MapInstance.Instance.CreateZoneInfo(loader.m_v, loader.mask_width, loader.mask_height);
        MapInstance.Instance.CreateAreaNoInfo(loader.m_area_no, loader.mask_width, loader.mask_height);
        return loader.mask_width > 0 && loader.mask_height > 0;
    }

    /// <summary>The terrain's height at the scripts' coordinates, whose z is the world's -z; -1 where there is no terrain.</summary>
    public float GetNowPosHeight(float x, float z)
    {
        var up = new Vector3(x, 500, -z);
        return Physics.Linecast(up, up with { Y = -500 }, out var hit, 1 << CommonConst.TerrainLayer) ? hit.Point.Y : -1;
    }

    // 2D maps

    public void SetTileSize(int size) => Scene2DLoadManager.SetTileSize(size);
    public void SetISplitImage(bool flag) => Maps.Tiles.iSplitImage = flag;
    public void EnableMeshRenderer(bool flag) => Maps.Tiles.isMREnabled = flag;
    public void UnloadPreScene() => Maps.UnloadPreScene();
    public void LoadComponentAsync() => Maps.LoadComponentAsync();
    public void LoadTerrainTile(int i, int j) => Maps.LoadTerrainTile(i, j);
    public void UnloadTerrainTile(int i, int j) => Maps.UnloadTerrainTile(i, j);

    /// <param name="callback">Called once, when the bundles have arrived; the images are decoded in the frames after.</param>
    public void LoadTerrainTile(int iUpperLeft, int jUpperLeft, int iLowerRight, int jLowerRight, LuaFunction? callback)
    {
        if (iLowerRight < iUpperLeft || jLowerRight < jUpperLeft)
        {
            JLog.LogError("[CSKeyPath] Invalid Terrain Tile Index: vector should begin at upper-left an end in lower-right.");
            callback?.Dispose();
            return;
        }
        long total = ((long)jLowerRight - jUpperLeft + 1) * ((long)iLowerRight - iUpperLeft + 1);
        Maps.LoadTerrainTiles(iUpperLeft, jUpperLeft, iLowerRight, jLowerRight, () =>
        {
            if (callback == null) return;
            JLog.Log("[CSKeyPath] Batch Complete:Load Terrain Tile Vector.Total Tile Num:{0}", total);
            using (callback) callback.Call();
        });
    }

    public GameObject CreateBackgroundObj(string name, bool isDynamicScene) => Maps.Backgrounds.CreateBackgroundObj(name, isDynamicScene);
    public GameObject CreateDynamicBackgroundObj(string name) => Maps.Backgrounds.CreateDynamicBackgroundObj(name);
    public GameObject CreateMapMask(string name) => Maps.Backgrounds.CreateMapMask(name);
    public void RemoveBackgroundObj(GameObject? go) => Maps.Backgrounds.RemoveBackgroundObj(go);
    public void RemoveDynamicBackgroundObj(GameObject? go) => Maps.Backgrounds.RemoveBackgroundObj(go);
    public void SetBackgroundAlpha(string? name, float value) => Maps.Backgrounds.SetBackgroundAlpha(name, value);
    public void SetDynamicBackgroundAlpha(string? name, float value) => Maps.Backgrounds.SetBackgroundAlpha(name, value);
    public void SetBackgroundSpeed(string? name, float xSpeed, float ySpeed) => Maps.Backgrounds.SetBackgroundSpeed(name, xSpeed, ySpeed);
    public void SetDynamicBackgroundSpeed(string? name, float xSpeed, float ySpeed) => Maps.Backgrounds.SetBackgroundSpeed(name, xSpeed, ySpeed);
    public void SetBackgroundImage(GameObject? go, string? backgroundID) => Maps.Backgrounds.SetBackgroundImage(go, backgroundID, isDynamic: false);
    public void SetDynamicBackgroundImage(GameObject? go, string? backgroundID) => Maps.Backgrounds.SetBackgroundImage(go, backgroundID, isDynamic: true);
    public void ObjShowForSeconds(GameObject? obj, float seconds) => TimedDisplay.ObjShowForSeconds(obj, seconds);

    public GameObject CreateMinimapGround(float width, float height, string? assetsPath, string? mapName, LuaFunction? completeCallback) =>
        MinimapGround.Create(width, height, assetsPath, mapName, completeCallback);
}
