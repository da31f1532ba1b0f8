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

    /// <summary>For scripts to keep a value in.</summary>
    public string? current_load_tips { get; set; }
    /// <summary>What <see cref="SetCorvidProject"/> has set. It changes nothing.</summary>
    public bool isCorvidProject { get; private set; }
    /// <summary>For scripts to keep a value in.</summary>
    public GameObject? SceneRoot { get; set; }
    /// <summary>For scripts to keep a value in.</summary>
    public Transform? SceneRootTransform { get => ActiveScene.RootTransform; set => ActiveScene.RootTransform = value; }
    /// <summary>For scripts to keep a value in.</summary>
    public GameObject? SceneEffectRoot { get; set; }
    /// <summary>For scripts to keep a value in.</summary>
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

    /// <summary>The name of the scene that the last change leads to, from its beginning on. Empty before the first one.</summary>
    public string? GetCurrentSceneId() => ActiveScene.Name;
    /// <summary>True during a <see cref="SceneLoadHelper.SwitchScene"/> and for ten seconds after it, and in the game's first ten seconds.</summary>
    public bool GetChangingScenetimeDelayFlag() => SceneLoading.IsSettling;

    // Shared by ChangeScene and SceneLoadHelper.SwitchScene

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

    /// <summary>The "notifyProgress" of the last <c>ChangeScene</c>, until <see cref="loadingEnd"/>.</summary>
    public LuaFunction? NotifyProgressStage { get => change.NotifyProgressStage; set => change.NotifyProgressStage = value; }
    /// <summary>The "notifyTips" of the last <c>ChangeScene</c>, until <see cref="loadingEnd"/>.</summary>
    public LuaFunction? NotifyTipsStage { get => change.NotifyTipsStage; set => change.NotifyTipsStage = value; }

    // Not every load ends with a notification, so scripts can also poll.
    /// <inheritdoc cref="SceneChangeProgress.mLoadEbonSceneComplete"/>
    public bool mLoadEbonSceneComplete => change.Progress.mLoadEbonSceneComplete;
    /// <summary>The map file of the 2D map has loaded: call <see cref="LoadSceneObstacleInfo"/>.</summary>
    public bool mLoadSceneConfigComplete => change.Progress.mLoadSceneConfigComplete;
    /// <summary>The component list of the 2D map has loaded: call <see cref="LoadComponentAsync"/>.</summary>
    public bool mLoadSceneComponentConfigComplete => change.Progress.mLoadSceneComponentConfigComplete;
    /// <summary>The 3D scene has loaded. Only without "noNeedHeightInfo".</summary>
    public bool mLoadSceneModelComplete => change.Progress.mLoadSceneModelComplete;
    /// <summary><see cref="LoadSceneObstacleInfo"/> has installed the grid, or the 3D scene has loaded.</summary>
    public bool mLoadSceneObstacleComplete => change.Progress.mLoadSceneObstacleComplete;

    /// <summary>
    /// True from <see cref="UnLoadResourceInPool"/> or a <c>ChangeScene</c> until <see cref="loadingEnd"/>. For <c>SwitchScene</c> ask
    /// <see cref="SceneLoadHelper.IsSceneSwitching"/>.
    /// </summary>
    public bool IsLoadingScene() => SceneLoading.InProgress;
    /// <summary>
    /// For the next <c>ChangeScene</c>, which otherwise loads a 3D scene. <see cref="SceneLoadHelper.SwitchScene"/> does not need it.
    /// </summary>
    public void SetIs2DMap(bool flag) => is2DMap = flag;
    /// <summary>Only sets <see cref="isCorvidProject"/>.</summary>
    public void SetCorvidProject(bool flag) => isCorvidProject = flag;

    /// <param name="callback">Called inside each <see cref="UnLoadResourceInPool"/>.</param>
    public void RegisterUnLoadResCompleteCallBack(LuaFunction? callback) => LuaScriptMgr.Replace(ref mUnLoadResCompleteCallBack, callback);

    /// <summary>Ends rain and snow and calls the registered function. The caches are emptied by the change of scene itself.</summary>
    public void UnLoadResourceInPool()
    {
        SceneLoading.InProgress = true;
        CloseWeather();
        mUnLoadResCompleteCallBack?.Call();
    }

    /// <summary>Destroys the objects of the present scene at once, except for those that are kept, such as models and 2D maps.</summary>
    public void LoadLoadingScene()
    {
        JLog.Log("KeyPath: TerrainHelper load empty scene");
        Scenes.Load(Scenes.Loading);
    }

    /// <summary>
    /// As the long form, without notifications. So only a 3D scene with "noNeedHeightInfo" calls back, and nobody hears of a failure.
    /// </summary>
    /// <param name="configCallback">Called when the 3D scene has loaded, and only if "noNeedHeightInfo" is true.</param>
    public void ChangeScene(string? mapName, string? dataName, bool noNeedHeightInfo, LuaFunction? configCallback) =>
        ChangeScene(mapName, dataName, noNeedHeightInfo, null, configCallback, null, null);

    /// <summary>
    /// Only begins to load a scene. The script does the rest as the parts arrive: for a 2D map <see cref="LoadSceneObstacleInfo"/>,
    /// <see cref="UnloadPreScene"/>, <see cref="LoadComponentAsync"/> and the tiles, and at the end <see cref="ChangeSceneSuccess"/> and
    /// <see cref="loadingEnd"/>. From a 3D scene to a 2D map, call <see cref="LoadLoadingScene"/> first, or both are there.
    /// <see cref="SceneLoadHelper.SwitchScene"/> is easier: it always calls back.
    /// </summary>
    /// <param name="mapName">As in <see cref="SceneLoadHelper.SwitchScene"/>.</param>
    /// <param name="dataName">The map file of a 2D map: "town" for "2dmap/townData.ebon3d".</param>
    /// <param name="noNeedHeightInfo">Loads a 3D scene, whatever <see cref="SetIs2DMap"/> has set, and then calls "configCallback".</param>
    /// <param name="progressCallback">Never called.</param>
    /// <param name="configCallback">Never called for a 2D map, nor when the scene does not load.</param>
    /// <param name="notifyProgress">
    /// Gets the names of stages, among them "OnLoadSceneEbonComplete" for the root of a 2D map and "OnLoadSceneConfigComplete" for its map
    /// file. Nothing tells that a 3D scene without "noNeedHeightInfo" has arrived: ask <see cref="mLoadSceneModelComplete"/>.
    /// </param>
    /// <param name="notifyTips">
    /// Gets "terrain_download_failed" when a part is missing or damaged, and the names of stages: "terrain_init_config", and those of
    /// <see cref="DownloadSceneRes"/>.
    /// </param>
    public void ChangeScene(string? mapName, string? dataName, bool noNeedHeightInfo, LuaFunction? progressCallback, LuaFunction? configCallback,
        LuaFunction? notifyProgress, LuaFunction? notifyTips)
    {
        progressCallback?.Dispose();
        change.Start(mapName, dataName, noNeedHeightInfo, is2DMap, configCallback, notifyProgress, notifyTips);
    }

    /// <summary>Call it when the scene of a <c>ChangeScene</c> is there: bundles then load at their normal priority again.</summary>
    public void ChangeSceneSuccess() => change.ChangeSceneSuccess();
    /// <summary>
    /// Ends the loading that <see cref="UnLoadResourceInPool"/> or <c>ChangeScene</c> has begun, calls the function of
    /// <see cref="DownloadSceneRes"/> and forgets the notifications.
    /// </summary>
    public void loadingEnd() => change.loadingEnd();

    // Downloads during loading

    /// <summary>For scene downloads in a mini package.</summary>
    public ResCheckType checkType { get => Resources.checkType; set => Resources.checkType = value; }
    /// <summary>What <see cref="AddSceneResInfo"/> has named, as full paths.</summary>
    public List<string> TmpResEnsureList => Resources.TmpResEnsureList;

    /// <summary>
    /// Names a file that the next scene needs, for a mini package: <see cref="DownloadSceneRes"/> or step 8 of
    /// <see cref="SceneLoadHelper.SwitchScene"/> downloads it if it is missing. The list is never emptied.
    /// </summary>
    /// <param name="res_name">Below the bundle folder, such as "gui/Icon/items.ebon3d".</param>
    public void AddSceneResInfo(string? res_name) => Resources.AddSceneResInfo(res_name);
    /// <summary>Lets the next <see cref="StartDownloadResSilence"/> begin with this file, if it is missing.</summary>
    /// <param name="res_name">Below the bundle folder, such as "gui/Icon/items.ebon3d".</param>
    public void AddPriorResInfo(string? res_name) => SceneResources.AddPriorResInfo(res_name);
    /// <summary>
    /// Downloads what a mini package lacks for the scene. The "notifyTips" of <c>ChangeScene</c> gets "scene_loading_finish" at the end, also
    /// when nothing was missing, or "terrain_download_failed".
    /// </summary>
    /// <param name="callback">Called by <see cref="loadingEnd"/>, with whether all files are there.</param>
    public void DownloadSceneRes(LuaFunction? callback) => change.DownloadSceneRes(callback);
    /// <summary>The same as <see cref="DownloadSceneRes"/>.</summary>
    /// <param name="isDownloadRes">Has no effect.</param>
    public void DownloadSceneResEx(LuaFunction? callback, bool isDownloadRes) => change.DownloadSceneRes(callback);
    /// <summary>Downloads all that a mini package lacks, while the game is played.</summary>
    /// <param name="threadNum">Connections, such as 2.</param>
    public void StartDownloadResSilence(int threadNum) => ResService.Instance.StartDownLoadResSilence(threadNum);

    /// <summary>In MB. 0 once the package is complete.</summary>
    public float GetSceneResDownloadedSize() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetShowDownSize() : 0;
    /// <summary>In MB. 0 once the package is complete.</summary>
    public float GetSceneResTotalSize() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetTotalDownSize() : 0;
    /// <summary>In KB per second. 0 once the package is complete.</summary>
    public float GetSceneResDownloadSpeed() => ClientInfo.bSceneResDownload ? DownloadManager.Instance.GetShowDownSpeed() : 0;

    // Bundle paths

    /// <summary>The bundle of a 2D map's component list, below the bundle folder: "2dmap/townComponent.ebon3d" for "town".</summary>
    public string GetSceneComponentConfigPath(string? scene_id) => SceneBundles.MapComponents(scene_id);
    /// <summary>The bundle of a map file, below the bundle folder: "2dmap/townData.ebon3d" for "town".</summary>
    public string GetSceneObstacleConfigPath(string? scene_id) => SceneBundles.MapData(scene_id);
    /// <summary>The bundle of a 2D map's root, below the bundle folder: "2dmap/town.ebon3d" for "town".</summary>
    public string GetEbonScenePrefabPath(string? scene_id) => SceneBundles.MapRoot(scene_id);
    /// <summary>The bundle of a 3D scene, below the bundle folder: "map/scene/hall.ebon3d" for "hall".</summary>
    public string GetSceneFileBundle(string? scene_id) => SceneBundles.Scene(scene_id);
    /// <summary>A path for a game's own use: the client loads no such bundle.</summary>
    public string GetSceneDataFileBundle(string? scene_id) => $"map/data/{scene_id}Data.ebon3d";
    /// <summary>A path for a game's own use: the client loads no such bundle.</summary>
    public string GetLightMapFileBundle(string? scene_id) => $"map/scene/{scene_id}Lightmap.ebon3d";
    /// <summary>A path for a game's own use: the client loads no such bundle.</summary>
    public string GetComponentsMatFileBundle(string? componentsType) => $"components/{componentsType}_mats.ebon3d";
    /// <summary>A path for a game's own use: the client loads no such bundle.</summary>
    public string GetComponentsMeshFileBundle(string? componentsType) => $"components/{componentsType}_mesh.ebon3d";

    /// <summary>Always empty: nothing registers the gears of a scene.</summary>
    public string[] GetSceneGearFileBundle(string scene_id)
    {
        var records = ScenePrefabLoadManager.Instance.ScenePrefabInfoDic.GetValueOrDefault(scene_id) ?? [];
        return [.. records.Select(static record => SceneBundles.Model("gear", record.prefabName)).Distinct()];
    }

    // The map's grids and the ground

    internal TerrainLoader GetTerrainLoader() => mTerrainLoader;

    /// <summary>
    /// The size of a cell in the units of the map file, 32 at first, for the next <see cref="SceneLoadHelper.SwitchScene"/>.
    /// <see cref="LoadSceneObstacleInfo"/> always uses 32.
    /// </summary>
    public void SetGridSize(int x, int y) => mTerrainLoader.SetGridSize(x, y);

    internal bool ParseObstacleInfo(byte[] bytes)
    {
        mTerrainLoader = new TerrainLoader();   // not Instance: here a cell always has 32 units, whatever SetGridSize has set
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
        Maps.Configs.AddSceneObstacleConfigToCache(change.mapDataSceneID!, null);   // forgets the damaged file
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
        GearParent.RepeatMapLines();
        return loader.mask_width > 0 && loader.mask_height > 0;
    }

    /// <summary>The terrain's height at the scripts' coordinates, whose z is the world's -z; -1 where there is no terrain.</summary>
    public float GetNowPosHeight(float x, float z)
    {
        var up = new Vector3(x, 500, -z);
        return Physics.Linecast(up, up with { Y = -500 }, out var hit, 1 << CommonConst.TerrainLayer) ? hit.Point.Y : -1;
    }

    // 2D maps

    /// <summary>
    /// The width and height of a map's tiles in cells, 16 at first. Set it before the map's tiles load: it is the "tile" of the map's source.
    /// </summary>
    public void SetTileSize(int size) => Scene2DLoadManager.SetTileSize(size);
    /// <summary>
    /// False for a map that is one image, whose source says "battle". Set it before its tile 0, 0 loads, and back for the next map.
    /// </summary>
    public void SetISplitImage(bool flag) => Maps.Tiles.iSplitImage = flag;
    /// <summary>With false, tiles that load from now on stay invisible. Those on screen stay as they are.</summary>
    public void EnableMeshRenderer(bool flag) => Maps.Tiles.isMREnabled = flag;
    /// <inheritdoc cref="Scene2DLoadManager.UnloadPreScene"/>
    public void UnloadPreScene() => Maps.UnloadPreScene();
    /// <inheritdoc cref="Scene2DLoadManager.LoadComponentAsync"/>
    public void LoadComponentAsync() => Maps.LoadComponentAsync();
    /// <summary>Shows a tile of the present 2D map. None shows by itself. Its size is that of <see cref="SetTileSize"/>.</summary>
    /// <param name="i">Its column, from 0 at the left.</param>
    /// <param name="j">Its row, from 0 at the top.</param>
    public void LoadTerrainTile(int i, int j) => Maps.LoadTerrainTile(i, j);
    /// <summary>Hides a tile. It stays in memory for a while.</summary>
    /// <param name="i">Its column.</param>
    /// <param name="j">Its row.</param>
    public void UnloadTerrainTile(int i, int j) => Maps.UnloadTerrainTile(i, j);

    /// <summary>Shows all tiles from one to another, including both.</summary>
    /// <param name="iUpperLeft">A column, from 0 at the left.</param>
    /// <param name="jUpperLeft">A row, from 0 at the top.</param>
    /// <param name="callback">
    /// Called once, when the bundles have arrived or failed; the images are decoded in the frames after. Not called if the second tile lies
    /// left of the first or above it.
    /// </param>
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

    /// <summary>
    /// A flat image of 35.5625 by 20 cells, for the holes of a 2D map. Its middle is the object's position: set its height to
    /// <c>CommonConst.BackGroundHeight_1</c>, below the map. It is invisible until <see cref="SetBackgroundImage"/>, and a change of scene
    /// destroys it.
    /// </summary>
    /// <param name="name">For <see cref="SetBackgroundAlpha"/> and <see cref="SetBackgroundSpeed"/>. Each needs its own.</param>
    /// <param name="isDynamicScene">Lets it scroll.</param>
    public GameObject CreateBackgroundObj(string name, bool isDynamicScene) => Maps.Backgrounds.CreateBackgroundObj(name, isDynamicScene);
    /// <summary>As <see cref="CreateBackgroundObj"/>, for an image that scrolls.</summary>
    public GameObject CreateDynamicBackgroundObj(string name) => Maps.Backgrounds.CreateDynamicBackgroundObj(name);
    /// <summary>
    /// As <see cref="CreateBackgroundObj"/>, for an image over the map: set its height to <c>CommonConst.WaterHeight</c>, or to 39 for a night
    /// that also darkens houses, trees and people. Without an image it is black.
    /// </summary>
    public GameObject CreateMapMask(string name) => Maps.Backgrounds.CreateMapMask(name);
    /// <param name="go">Also a mask.</param>
    public void RemoveBackgroundObj(GameObject? go) => Maps.Backgrounds.RemoveBackgroundObj(go);
    /// <summary>The same as <see cref="RemoveBackgroundObj"/>.</summary>
    public void RemoveDynamicBackgroundObj(GameObject? go) => Maps.Backgrounds.RemoveBackgroundObj(go);
    /// <param name="name">The one that the background or mask was created with.</param>
    /// <param name="value">From 0, which is invisible, to 1. Flowing water shows it only when it is an image again.</param>
    public void SetBackgroundAlpha(string? name, float value) => Maps.Backgrounds.SetBackgroundAlpha(name, value);
    /// <summary>The same as <see cref="SetBackgroundAlpha"/>.</summary>
    public void SetDynamicBackgroundAlpha(string? name, float value) => Maps.Backgrounds.SetBackgroundAlpha(name, value);
    /// <summary>For a background that scrolls. If it has scrolled for a while, the image jumps when its speed changes.</summary>
    /// <param name="name">The one that it was created with.</param>
    /// <param name="xSpeed">In image widths per second; above 0 it moves to the left.</param>
    /// <param name="ySpeed">In image heights per second; above 0 it moves down.</param>
    public void SetBackgroundSpeed(string? name, float xSpeed, float ySpeed) => Maps.Backgrounds.SetBackgroundSpeed(name, xSpeed, ySpeed);
    /// <summary>The same as <see cref="SetBackgroundSpeed"/>.</summary>
    public void SetDynamicBackgroundSpeed(string? name, float xSpeed, float ySpeed) => Maps.Backgrounds.SetBackgroundSpeed(name, xSpeed, ySpeed);
    /// <param name="backgroundID">Such as "sky", for the texture "sky" of "bundles/2dmap/Background/sky_bg.bundle".</param>
    public void SetBackgroundImage(GameObject? go, string? backgroundID) => Maps.Backgrounds.SetBackgroundImage(go, backgroundID, isDynamic: false);
    /// <summary>As <see cref="SetBackgroundImage"/>, with an image that repeats when it scrolls.</summary>
    /// <param name="backgroundID">Such as "sky", for the texture "sky" of "bundles/2dmap/Background/sky_bg.bundle".</param>
    public void SetDynamicBackgroundImage(GameObject? go, string? backgroundID) => Maps.Backgrounds.SetBackgroundImage(go, backgroundID, isDynamic: true);
    /// <summary>
    /// Activates an object, and afterwards fades it out, within about 20 frames, and deactivates it. It fades if its shader has the property
    /// "_Alpha".
    /// </summary>
    public void ObjShowForSeconds(GameObject? obj, float seconds) => TimedDisplay.ObjShowForSeconds(obj, seconds);

    /// <summary>
    /// A flat, small image of a whole 2D map, which shows where tiles are missing. Its middle is the object's position: the middle of the map,
    /// below <c>CommonConst.TerrainHeight</c>. It stays until a script destroys it.
    /// </summary>
    /// <param name="width">The map's width in cells.</param>
    /// <param name="height">The map's height in cells.</param>
    /// <param name="assetsPath">Such as "2dmap/town/town_minimap.ebon3d".</param>
    /// <param name="mapName">The image in that bundle: "town".</param>
    /// <param name="completeCallback">Called some frames before the image shows, and never if the bundle does not load.</param>
    public GameObject CreateMinimapGround(float width, float height, string? assetsPath, string? mapName, LuaFunction? completeCallback) =>
        MinimapGround.Create(width, height, assetsPath, mapName, completeCallback);
}
