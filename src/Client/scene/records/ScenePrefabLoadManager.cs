using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Places the objects of a scene that are described by records: gears at once, everything else while a watcher of the area
/// of interest is near. Nothing in the client fills <see cref="ScenePrefabInfoDic"/>; a source of records does that and then
/// calls <see cref="SetCurrentScenePreabInfo"/> and <see cref="RegistScenePrefab"/>.
/// </summary>
sealed class ScenePrefabLoadManager : Singleton<ScenePrefabLoadManager>
{
    const int MarkerType = (int)AoiType.ScenePrefab;

    /// <summary>The records by scene key.</summary>
    public readonly Dictionary<string, List<ScenePrefabInfo>> ScenePrefabInfoDic = [];
    /// <summary>The loaded objects by record key.</summary>
    readonly Dictionary<int, GameObject> ScenePrefabMap = [];
    /// <summary>The loads in progress, each with the key of the marker that asked for it, if one did.</summary>
    readonly List<(BundleRequest Bundle, int? Marker)> pendingLoads = [];
    readonly List<int> markers = [];
    List<ScenePrefabInfo>? mCurrentScenePreadbInfoList;
    string nowSceneKey = "";

    /// <summary>Removes the objects and markers of the previous scene.</summary>
    public void RegistScenePrefab(string scenekey)
    {
        ClearScenePrefab();
        nowSceneKey = scenekey;
        var aoi = Aoi.GetInstance();
        aoi.RegisterEnterCallBackDelegate(MarkerType, onScenePrefabEnter);
        aoi.RegisterLeaveCallBackDelegate(MarkerType, onScenePrefabLeave);
        foreach (int key in markers) aoi.DelEntity(MarkerType, key);
        markers.Clear();

        foreach (var record in ScenePrefabInfoDic.GetValueOrDefault(scenekey) ?? [])
        {
            if (record.prefabType == "gear") LoadScenePrefab(record.prefabName, record.prefabType);
            else
            {
                // Half units with swapped axes, as in MapInstance.canHitTerrain.
                aoi.AddEntity(isWatcher: false, MarkerType, record.hashkey, 2 * record.Position.Z, 2 * record.Position.X);
                markers.Add(record.hashkey);
            }
        }
    }

    /// <summary>Destroys the loaded objects and cancels the loads in progress.</summary>
    public void ClearScenePrefab()
    {
        foreach (var (bundle, _) in pendingLoads) bundle.Dispose();
        pendingLoads.Clear();
        GameObject[] loaded = [.. ScenePrefabMap.Values];
        ScenePrefabMap.Clear();
        foreach (var target in loaded) EngineObject.DestroyNow(target);
    }

    /// <summary>Selects the records in which the keys of entering markers are looked up.</summary>
    public void SetCurrentScenePreabInfo(string sceneKey) => mCurrentScenePreadbInfoList = ScenePrefabInfoDic.GetValueOrDefault(sceneKey);

    public void LoadScenePrefab(string prefabName, string prefabType, int? marker = null)
    {
        BundleRequest bundle = null!;
        bundle = SceneBundles.Request("ScenePrefabLoad", SceneBundles.Model(prefabType, prefabName), AssetPRI.DownloadPRI_Superlative, loader =>
        {
            pendingLoads.RemoveAll(load => load.Bundle == bundle);
            if (loader is not null) LoadScenePrefabAsset(loader);
        });
        pendingLoads.Add((bundle, marker));
    }

    void onScenePrefabEnter(int type, int type_id)
    {
        if (type != MarkerType || IsLoaded(type_id) || pendingLoads.Exists(load => load.Marker == type_id)) return;
        if (mCurrentScenePreadbInfoList?.Find(record => record.hashkey == type_id) is { } found) LoadScenePrefab(found.prefabName, found.prefabType, type_id);
    }

    void onScenePrefabLeave(int type, int type_id)
    {
        if (type != MarkerType) return;
        if (pendingLoads.FindIndex(load => load.Marker == type_id) is >= 0 and var pending)
        {
            pendingLoads[pending].Bundle.Dispose();
            pendingLoads.RemoveAt(pending);
        }
        if (ScenePrefabMap.Remove(type_id, out var loaded)) EngineObject.DestroyNow(loaded);
    }

    bool IsLoaded(int key) => ScenePrefabMap.GetValueOrDefault(key) != null;

    /// <summary>Creates the object for the last record with that name. Does nothing if there is no such record or it already has its object.</summary>
    void LoadScenePrefabAsset(WWWLoader loader)
    {
        string? name = (EbonInterfaceAdapter.LoadMain(loader.assetBundle) as GameObject)?.Name;
        var record = ScenePrefabInfoDic.GetValueOrDefault(nowSceneKey)?.FindLast(record => record.prefabName.Equals(name, StringComparison.OrdinalIgnoreCase));
        if (record is null || ActiveScene.RootTransform.OrNull() is not { } root)
        {
            JLog.LogWarning("ScenePrefabLoad: scene {0} has no root or no record for the object of {1}", nowSceneKey, loader.url);
            return;
        }
        if (IsLoaded(record.hashkey)) return;

        var placed = ScenePrefabMap[record.hashkey] = loader.Instantiate()!;
        placed.Transform.SetParent(root);
        placed.Transform.Position = record.Position;
        placed.Transform.Rotation = record.Rotation;
        placed.Transform.LocalScale = record.Scale;
        if (record.attachedScript is { } scripts) AttachScripts(scripts.Values, root);
    }

    static void AttachScripts(IEnumerable<AttachedScriptInfo> scripts, Transform root)
    {
        try
        {
            foreach (var script in scripts)
            {
                if (root.Find(script.GameObjectPathName) is { } target) script.AttachTo(target.GameObject);
                else JLog.LogWarningOrError("GameObject need attach script not found, gameobject path = {0} !", script.GameObjectPathName);
            }
        }
        catch (Exception e) { JLog.LogWarning("Attach script exception {0}", e.Message); }
    }
}
