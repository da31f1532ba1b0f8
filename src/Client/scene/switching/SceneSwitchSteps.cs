using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.World.SceneLoadTask.TaskState;

namespace Client.World;

/// <summary>
/// The steps of a scene switch. Each ends itself, before it returns or in a later callback. A request step leaves the bundle and
/// the name that it asked for in the task's results, for the load step that follows.
/// </summary>
sealed class SceneSwitchSteps(SceneLoadHelper helper)
{
    static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    public void LoadEmptyScene(SceneLoadTask task)
    {
        int run = task.Run;
        JLog.Log("[CSKeyPath] [SwitchScene] Load Empty Scene Begin.");
        SceneCaches.Release();
        SceneCaches.PrintLeakWarnings();
        if (UIInput.akeyboardtype == 0)
        {
            UIInput.selection = null;
            if (UICamera.selectedObject?.Get<UIInput>() != null) UICamera.selectedObject = null;
        }
        bool loaded = EngineScenes.LoadEmpty();
        if (run == task.Run) task.EndStep(loaded ? SUCCESS : FAILED);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Empty Scene End.");
    }

    // The root of a 2D map

    public void RequestEbonScenePrefab(SceneLoadTask task)
    {
        string? name = ActiveScene.Name;
        Request(task, BeginRequest($"ebon scene prefab[{name}]"), name, SceneBundles.MapRoot(name), immediate: true);
    }

    public void LoadEbonScenePrefab(SceneLoadTask task)
    {
        string label = $"ebon scene prefab[{task.Result<string>(1)}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle: {0}", label);
        if (TakeRequested(task, label, ActiveScene.Name) is not var (bundle, name)) return;
        var root = SceneBundles.Load<GameObject>(bundle, name)?.Clone();
        if (root is null) JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: instantiate main asset failed.Bundle: {0}", label);
        task.SetResults(name, root);
        task.EndStep(root is null ? FAILED : SUCCESS);
        if (root is not null) JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle:ebon scene prefab [{0}]", name);
    }

    public void OnRequestAndLoadEbonScenePrefabComplete(SceneLoadTask task, bool success)
    {
        var root = success ? task.Result<GameObject>(1).OrNull() : null;
        if (root is null) JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadEbonScenePrefab Failed.");
        else
        {
            JLog.LogWarning("[CSKeyPath] OnRequestAndLoadEbonScenePrefabComplete CurSceneObj[{0}][{1}].", root.Name, root.GetHashCode());
            MapRoot.Place(root, task.Result<string>(0)!);
        }
        task.Results.Clear();
        Maps.SetCurrentSceneRootObj(root);
    }

    // The map file

    public void RequestSceneObstacleConfig(SceneLoadTask task)
    {
        string? name = helper.CurrentSceneData;
        string label = BeginRequest($"scene obstacle config[{name}]");
        if (Maps.Configs.GetSceneObstacleConfigFromCache(name) is null) Request(task, label, name, SceneBundles.MapData(name), immediate: true);
        else
        {
            task.SetResults(name);
            SkipCached(task, label, "[CSKeyPath] [SwitchScene] SceneLoadTask End In Advance,Skipping Next Step.Reason: bundle was cached. Bundle: {0}");
        }
    }

    public void LoadSceneObstacleConfig(SceneLoadTask task)
    {
        string label = $"scene obstacle config [{task.Result<string>(1)}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle:{0}", label);
        if (TakeRequested(task, label, helper.CurrentSceneData) is not var (bundle, name)) return;
        byte[]? bytes = SceneBundles.TakeBytes(SceneBundles.Load<TextAsset>(bundle, name));
        if (bytes is null) JLog.LogWarning("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: scene data is null.Bundle: {0}", label);
        else Maps.Configs.AddSceneObstacleConfigToCache(name, bytes);
        task.SetResults(name);
        task.EndStep(bytes is null ? FAILED : SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle: {0}", label);
    }

    /// <summary>After any failure the grid is empty and blocks everywhere, so that the player never walks on the previous map's grid.</summary>
    public void OnRequestAndLoadSceneObstacleComplete(SceneLoadTask task, bool success)
    {
        if (!CommonConst.Enable2DMapPathAnalysis) return;
        string? name = task.Result<string>(0);
        task.Results.Clear();
        byte[]? bytes = success ? Maps.Configs.GetSceneObstacleConfigFromCache(name) : null;
        if (TerrainHelper.Instance.InstallMap(bytes)) return;
        if (!success)
        {
            JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadSceneObstacle Failed.");
            return;
        }
        JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadSceneObstacle Failed.Reason: failed to get scene data [{0}]!!", name);
        Maps.Configs.AddSceneObstacleConfigToCache(name!, null);
        task.FailAfterwards();
    }

    // The component list

    public void RequestSceneComponentConfig(SceneLoadTask task)
    {
        string? name = helper.CurrentSceneComponent;
        string label = BeginRequest($"scene component config[{name}]");
        if (Maps.Configs.GetSceneComponentConfigFromCache(name) is null) Request(task, label, name, SceneBundles.MapComponents(name), immediate: true);
        else SkipCached(task, label, "[CSKeyPath] [SwitchScene] SceneLoadTask Would End In Advance,Skipping Next Step.Reason: bundle was cached. Bundle: {0}");
    }

    /// <summary>A bundle without a list is a map without components. The list is cached under its own name, so it cannot be stale.</summary>
    public void LoadSceneComponentConfig(SceneLoadTask task)
    {
        string label = $"scene component config [{task.Result<string>(1)}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle:{0}", label);
        if (TakeRequested(task, label, expected: task.Result<string>(1)) is not var (bundle, name)) return;
        byte[]? bytes = SceneBundles.TakeBytes(SceneBundles.Load<TextAsset>(bundle, SceneConfigCache.ComponentAsset));
        bool isDamaged = bytes is null ? bundle.Contains(SceneConfigCache.ComponentAsset) : !Maps.Configs.TryAddComponentList(name, bytes);
        task.Results.Clear();
        task.EndStep(isDamaged ? FAILED : SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle: {0}", label);
    }

    // Downloads and unloading

    public void DownloadSceneResources(SceneLoadTask task)
    {
        JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources Begin.");
        if (!SceneResources.CanBeMissing)
        {
            task.EndStep(SUCCESS);
            JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources End.");
            return;
        }
        int run = task.Run;
        var resources = TerrainHelper.Instance.Resources;
        bool started = resources.TryDownload(resources.RemainingToCheck().Concat(resources.TmpResEnsureList), succeeded =>
        {
            if (succeeded && ClientInfo.IsFullPackage) JLog.Log("[CSKeyPath] [SwitchScene] All Resources are Checked to Update.It is Full Package now!");
            if (run != task.Run) return;
            task.EndStep(succeeded ? SUCCESS : FAILED);
            if (succeeded) JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources End.Info: download success");
            else JLog.LogError("[CSKeyPath] [SwitchScene] Download Scene Resources End Unexpectedly.Info: download failed");
        });
        if (started) return;
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources End.Info: no resources need to be updated.");
    }

    public void UnloadLastSceneResouces(SceneLoadTask task)
    {
        int run = task.Run;
        JLog.Log("[CSKeyPath] [SwitchScene] Unload Last Scene Begin.");
        Maps.Configs.TryClearSceneConfigCache();
        UnusedAssets.ClearMark();
        UnusedAssets.CollectGarbage();
        Maps.UnloadPreScene();
        if (run == task.Run) task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Unload Last Scene End.");
    }

    // A 3D scene

    public void RequestSpecialScenePrefab(SceneLoadTask task)
    {
        string? name = ActiveScene.Name;
        Request(task, BeginRequest($"special scene prefab[{name}]"), name, SceneBundles.Scene(name), immediate: false);
    }

    public void LoadSpecialScenePrefab(SceneLoadTask task)
    {
        string label = $"special scene prefab[{task.Result<string>(1)}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle: {0}", label);
        if (TakeRequested(task, label, ActiveScene.Name) is not var (bundle, name)) return;
        task.Results.Clear();
        Routines.Start(LoadLevelAsync(task, bundle, name));
    }

    IEnumerator<Wait?> LoadLevelAsync(SceneLoadTask task, AssetBundle bundle, string name)
    {
        int run = task.Run;
        // Doors and lifts block their lines when they start, and a grid that came later would erase them.
        while (run == task.Run && helper.IsLoadingGrid) yield return null;
        if (run != task.Run) yield break;
        var level = EngineScenes.Load(bundle, name);
        yield return level;
        if (run != task.Run) yield break;
        if (level is not { Succeeded: true })
        {
            FailSpecialScene(task, name);
            yield break;
        }
        string extra = EngineScenes.ExtraNameOf(name), path = SceneBundles.Scene(extra);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Special Scene Extra Bundle Begin.Bundle: {0}", extra);
        SceneBundles.Request("LoadLevelAsync:" + path, path, AssetPRI.DownloadPRI_Superlative, immediate: false, batch =>
        {
            if (IsLate(task, run, batch)) return;
            helper.batchDustbin.Add(batch);
            if (name != ActiveScene.Name || !EngineScenes.PlaceExtra(batch, extra, combine: !helper.TakeSkipStaticBatchCombine()))
            {
                JLog.LogError("[CSKeyPath] [SwitchScene] Request Bundle End Unexpectedly.This might cause dead loop!");
                FailSpecialScene(task, name);
                return;
            }
            task.EndStep(SUCCESS);
            JLog.Log("[CSKeyPath] [SwitchScene] Load Special Scene Extra Bundle End.Bundle:special scene prefab [{0}]", name);
            JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle:special scene prefab [{0}]", name);
        });
    }

    static void FailSpecialScene(SceneLoadTask task, string name)
    {
        task.EndStep(FAILED);
        JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle Failed.Bundle:special scene prefab [{0}]", name);
    }

    // What the request steps and the load steps have in common

    static string BeginRequest(string label)
    {
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle Begin.Bundle: {0}", label);
        return label;
    }

    void Request(SceneLoadTask task, string label, string? name, string path, bool immediate)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.LogError("[CSKeyPath] [SwitchScene] Request Bundle Failed.Reason: empty scene name.Bundle: {0}", label);
            task.EndStep(FAILED);
            return;
        }
        int run = task.Run;
        SceneBundles.Request(label, path, AssetPRI.DownloadPRI_Superlative, immediate, batch =>
        {
            if (!IsLate(task, run, batch)) OnBatchComplete(batch, task, name);
        });
    }

    /// <summary>If the switch that requested the bundle has been replaced, the bundle is only released.</summary>
    static bool IsLate(SceneLoadTask task, int run, WWWLoaderBatch batch)
    {
        if (run == task.Run) return false;
        batch.BatchRefCount--;
        return true;
    }

    void OnBatchComplete(WWWLoaderBatch batch, SceneLoadTask task, string name)
    {
        if (!WWWLoaderBatch.CheckBatchValid(batch))
        {
            JLog.LogError("[CSKeyPath] [SwitchScene] Request Bundle Failed.Reason: batch invalid");
            task.EndStep(FAILED);
            return;
        }
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle On Batch Complete.Task:[{0}]", task.Name);
        task.SetResults(batch.dependentLoaderQueue[0].assetBundle, name);
        task.EndStep(SUCCESS);
        helper.batchDustbin.Add(batch);
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle End.Bundle: {0}", batch.GetBatchName());
    }

    /// <summary>Ends the request step and its load step at once.</summary>
    static void SkipCached(SceneLoadTask task, string label, string warning)
    {
        task.EndStep(SUCCESS);
        JLog.LogWarning(warning, label);
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle End.Bundle: {0}", label);
    }

    /// <summary>The request step's results. Returns null and fails the step when there are none or they belong to another scene.</summary>
    static (AssetBundle Bundle, string Name)? TakeRequested(SceneLoadTask task, string label, string? expected)
    {
        var bundle = task.Result<AssetBundle>(0).OrNull();
        string? name = task.Result<string>(1);
        bool isStale = name is not null && name != expected;
        if (isStale) JLog.LogWarning("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: attemp to load previous scene bundle.Bundle: {0}", label);
        if (bundle is null || name is null)
            JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: got empty arg from last step.Bundle: {0}", label);
        else if (!isStale) return (bundle, name);
        task.EndStep(FAILED);
        JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle End Unexpectedly.Reason: got error args.Bundle: {0}", label);
        return null;
    }
}
