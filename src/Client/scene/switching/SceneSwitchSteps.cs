/*
 * Carries out the steps of a scene switch: it loads an empty scene, brings in a 2D map's root, map
 * file and component list or a 3D scene, and downloads or unloads resources. SceneTaskTable joins
 * the methods into tasks. A request method puts a name and then a bundle into the task's Results,
 * and the load method after it reads them there. A failed request does not stop its task, so the
 * load methods call HasBundle before they use the bundle. Two tasks also have a completion
 * callback that uses what their steps left. Until EndStep is called, a step stays the current one.
 */
using System.Diagnostics.CodeAnalysis;
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.World.SceneLoadTask.TaskState;

namespace Client.World;

/// <summary>
/// The steps of one scene switch. Each ends itself, before it returns or in a later callback. A request step leaves its bundle in the
/// task's results, for the load step that follows.
/// </summary>
sealed class SceneSwitchSteps(SceneLoadHelper helper, SceneChange change)
{
    static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    public void LoadEmptyScene(SceneLoadTask task)
    {
        JLog.Log("[CSKeyPath] [SwitchScene] Load Empty Scene Begin.");
        // The caches are released before the loading scene is loaded, and the leak warnings come
        // after that, so that they look at what is still held once the release is done.
        SceneCaches.Release();
        SceneCaches.PrintLeakWarnings();
        // With the default type, 1, a text field stays selected across the switch.
        if (UIInput.akeyboardtype == 0)
        {
            UIInput.selection = null;
            // Only a selected text field is deselected; any other selected object stays selected.
            if (UICamera.selectedObject?.Get<UIInput>() != null) UICamera.selectedObject = null;
        }
        task.EndStep(Scenes.Load(Scenes.Loading) ? SUCCESS : FAILED);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Empty Scene End.");
    }

    // The root of a 2D map

    public void RequestEbonScenePrefab(SceneLoadTask task)
    {
        // The new record has no bundle and no root, so after a failed request the load step finds
        // null and not something older.
        task.Results = new(change.Scene);
        Request(task, BeginRequest($"ebon scene prefab[{change.Scene}]"), SceneBundles.MapRoot(change.Scene), immediate: true);
    }

    /// <summary>
    /// Turns the bundle into a live copy of the map's root. Root then takes the place of Bundle in
    /// the results, where the completion callback picks it up. If the asset is missing or cannot be
    /// cloned, Root stays null and the step fails.
    /// </summary>
    public void LoadEbonScenePrefab(SceneLoadTask task)
    {
        string? name = task.Results.Name;
        string label = $"ebon scene prefab[{name}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle: {0}", label);
        if (!HasBundle(task, label, out var bundle)) return;
        var root = SceneBundles.Load<GameObject>(bundle, name)?.Clone();
        if (root is null) JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: instantiate main asset failed.Bundle: {0}", label);
        task.Results = new(name, Root: root);
        task.EndStep(root is null ? FAILED : SUCCESS);
        if (root is not null) JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle:ebon scene prefab [{0}]", name);
    }

    /// <summary>
    /// Takes the root over from the task, places it and makes it the current one. After a failure
    /// null is passed on instead, so the current root is replaced in both cases.
    /// </summary>
    public void OnRequestAndLoadEbonScenePrefabComplete(SceneLoadTask task, bool success)
    {
        var root = success ? task.Results.Root.OrNull() : null;
        if (root is null) JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadEbonScenePrefab Failed.");
        else
        {
            JLog.LogWarning("[CSKeyPath] OnRequestAndLoadEbonScenePrefabComplete CurSceneObj[{0}][{1}].", root.Name, root.GetHashCode());
            MapRoot.Place(root, task.Results.Name!);
        }
        // SceneTaskTable keeps the latest step of each id, and through it the task, after the
        // switch has ended. Without this line the task would go on holding the root.
        task.Results = default;
        Maps.SetCurrentSceneRootObj(root);
    }

    // The map file

    public void RequestSceneObstacleConfig(SceneLoadTask task)
    {
        // The name is stored even when the file is cached and both steps are skipped, because the
        // completion callback looks the bytes up by it.
        string? name = helper.CurrentSceneData;
        task.Results = new(name);
        string label = BeginRequest($"scene obstacle config[{name}]");
        if (Maps.Configs.GetSceneObstacleConfigFromCache(name) is null) Request(task, label, SceneBundles.MapData(name), immediate: true);
        else SkipCached(task, label, "[CSKeyPath] [SwitchScene] SceneLoadTask End In Advance,Skipping Next Step.Reason: bundle was cached. Bundle: {0}");
    }

    /// <summary>
    /// Copies the map file's bytes from the bundle into the config cache. The name is empty only if
    /// the request has failed, and HasBundle then returns false before the name is used as a key.
    /// The results are not cleared here, since the completion callback still needs the name.
    /// </summary>
    public void LoadSceneObstacleConfig(SceneLoadTask task)
    {
        string name = task.Results.Name!;
        string label = $"scene obstacle config [{name}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle:{0}", label);
        // The helper's name can change while the bundle loads. If A was requested and the helper
        // now says B, the step fails and the bytes of A are not cached.
        bool isStale = name != helper.CurrentSceneData;
        if (isStale) JLog.LogWarning("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: attemp to load previous scene bundle.Bundle: {0}", label);
        if (!HasBundle(task, label, out var bundle, isStale)) return;
        byte[]? bytes = SceneBundles.TakeBytes(SceneBundles.Load<TextAsset>(bundle, name));
        if (bytes is null) JLog.LogWarning("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: scene data is null.Bundle: {0}", label);
        else Maps.Configs.AddSceneObstacleConfigToCache(name, bytes);
        task.EndStep(bytes is null ? FAILED : SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle End.Bundle: {0}", label);
    }

    /// <summary>After any failure the grid is empty and blocks everywhere, so that the player never walks on the previous map's grid.</summary>
    public void OnRequestAndLoadSceneObstacleComplete(SceneLoadTask task, bool success)
    {
        if (!CommonConst.Enable2DMapPathAnalysis) return;
        string? name = task.Results.Name;
        task.Results = default;
        byte[]? bytes = success ? Maps.Configs.GetSceneObstacleConfigFromCache(name) : null;
        // Also called with null after a failed task, since that is what empties the grid.
        if (TerrainHelper.Instance.InstallMap(bytes)) return;
        if (!success)
        {
            JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadSceneObstacle Failed.");
            return;
        }
        JLog.LogWarning("[CSKeyPath] [SwitchScene] Task RequestAndLoadSceneObstacle Failed.Reason: failed to get scene data [{0}]!!", name);
        // The steps succeeded, but the bytes could not be installed. With null in their place, the
        // next request for this name loads the file again; otherwise it would find the same bytes
        // in the cache and skip both steps.
        Maps.Configs.AddSceneObstacleConfigToCache(name!, null);
        // The last step already counts as successful, and IsCompleted reports its state as that of
        // the whole task.
        task.FailAfterwards();
    }

    // The component list

    public void RequestSceneComponentConfig(SceneLoadTask task)
    {
        string? name = helper.CurrentSceneComponent;
        task.Results = new(name);
        string label = BeginRequest($"scene component config[{name}]");
        if (Maps.Configs.GetSceneComponentConfigFromCache(name) is null) Request(task, label, SceneBundles.MapComponents(name), immediate: true);
        else SkipCached(task, label, "[CSKeyPath] [SwitchScene] SceneLoadTask Would End In Advance,Skipping Next Step.Reason: bundle was cached. Bundle: {0}");
    }

    /// <summary>A bundle without a list is a map without components.</summary>
    public void LoadSceneComponentConfig(SceneLoadTask task)
    {
        string name = task.Results.Name!;
        string label = $"scene component config [{name}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle:{0}", label);
        if (!HasBundle(task, label, out var bundle)) return;
        byte[]? bytes = SceneBundles.TakeBytes(SceneBundles.Load<TextAsset>(bundle, SceneConfigCache.ComponentAsset));
        // No bytes and no such asset in the bundle means success. No bytes although the bundle
        // contains the asset, or bytes that TryAddComponentList rejects, means damage and fails
        // the step.
        bool isDamaged = bytes is null ? bundle.Contains(SceneConfigCache.ComponentAsset) : !Maps.Configs.TryAddComponentList(name, bytes);
        // This task has no completion callback, so nothing reads the results after this step.
        task.Results = default;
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
        var resources = TerrainHelper.Instance.Resources;
        // RemainingToCheck yields nothing for the check type None, so only the listed files count
        // then. A path that is in both sequences is downloaded once, because TryDownload removes
        // duplicates.
        bool started = resources.TryDownload(resources.RemainingToCheck().Concat(resources.TmpResEnsureList), succeeded =>
        {
            if (succeeded && ClientInfo.IsFullPackage) JLog.Log("[CSKeyPath] [SwitchScene] All Resources are Checked to Update.It is Full Package now!");
            // The download outlives a cancelled change, so its result can arrive when the step no
            // longer matters.
            if (change.IsCancelled) return;
            task.EndStep(succeeded ? SUCCESS : FAILED);
            if (succeeded) JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources End.Info: download success");
            else JLog.LogError("[CSKeyPath] [SwitchScene] Download Scene Resources End Unexpectedly.Info: download failed");
        });
        // The callback ends the step of a started download. If none was started the callback does
        // not run, and the step has to end below.
        if (started) return;
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Download Scene Resources End.Info: no resources need to be updated.");
    }

    /// <summary>
    /// The task table holds this step back until the tasks for the map root, the map file and the
    /// component list have no steps left. Failed steps count as finished there.
    /// </summary>
    public void UnloadLastSceneResouces(SceneLoadTask task)
    {
        JLog.Log("[CSKeyPath] [SwitchScene] Unload Last Scene Begin.");
        Maps.Configs.TryClearSceneConfigCache();
        UnusedAssets.ClearMark();
        UnusedAssets.CollectGarbage();
        Maps.UnloadPreScene();
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Unload Last Scene End.");
    }

    // A 3D scene

    public void RequestSpecialScenePrefab(SceneLoadTask task)
    {
        task.Results = new(change.Scene);
        Request(task, BeginRequest($"special scene prefab[{change.Scene}]"), SceneBundles.Scene(change.Scene), immediate: false);
    }

    /// <summary>
    /// Returns while the step is still running; LoadLevelAsync ends it later. The results can be
    /// cleared because the bundle and the name are passed on as arguments.
    /// </summary>
    public void LoadSpecialScenePrefab(SceneLoadTask task)
    {
        string name = task.Results.Name!;
        string label = $"special scene prefab[{name}]";
        JLog.Log("[CSKeyPath] [SwitchScene] Load Bundle Begin.Bundle: {0}", label);
        if (!HasBundle(task, label, out var bundle)) return;
        task.Results = default;
        Routines.Start(LoadLevelAsync(task, bundle, name));
    }

    /// <summary>
    /// Loads the level and then its extra object template, and succeeds only when both are there.
    /// The script-driven change accepts a missing template, but here it fails the step. After a
    /// cancellation the coroutine stops without ending the step.
    /// </summary>
    IEnumerator<Wait?> LoadLevelAsync(SceneLoadTask task, AssetBundle bundle, string name)
    {
        // Doors and lifts block their lines on the grid when they start.
        while (helper.IsLoadingGrid && !change.IsCancelled) yield return null;
        // The loop above also ends on cancellation, so the reason has to be checked before the
        // bundle is read.
        if (change.IsCancelled) yield break;
        var level = change.Read(bundle, name);
        yield return level;
        if (change.IsCancelled) yield break;
        // Matches a null from Read as well as an operation that ended without success.
        if (level is not { Succeeded: true })
        {
            FailSpecialScene(task, name);
            yield break;
        }
        JLog.Log("[CSKeyPath] [SwitchScene] Load Special Scene Extra Bundle Begin.Bundle: {0}", SceneChange.ExtraNameOf(name));
        // The first callback prepares the instance; the second learns whether it was placed, and
        // only that one ends the step.
        change.LoadExtra("LoadLevelAsync:", name, instance =>
        {
            if (!helper.TakeSkipStaticBatchCombine()) StaticParts.Combine(instance);
        }, isPlaced =>
        {
            if (!isPlaced)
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

    /// <summary>
    /// The caller must have put fresh results with the name into the task, as the check below reads
    /// it from there. An empty name fails the step without a load. The bundle is kept because the
    /// load step uses it after the loader's callback has returned.
    /// </summary>
    void Request(SceneLoadTask task, string label, string path, bool immediate)
    {
        if (string.IsNullOrEmpty(task.Results.Name))
        {
            JLog.LogError("[CSKeyPath] [SwitchScene] Request Bundle Failed.Reason: empty scene name.Bundle: {0}", label);
            task.EndStep(FAILED);
        }
        else change.Load(label, path, loader => OnBatchComplete(task, label, loader), immediate, keep: true);
    }

    static void OnBatchComplete(SceneLoadTask task, string label, WWWLoader? loader)
    {
        if (loader is null)
        {
            JLog.LogError("[CSKeyPath] [SwitchScene] Request Bundle Failed.Reason: batch invalid");
            task.EndStep(FAILED);
            return;
        }
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle On Batch Complete.Task:[{0}]", task.Name);
        // The name stays in the results. The bundle is stored before EndStep, which makes the load
        // step the current one.
        task.Results = task.Results with { Bundle = loader.assetBundle };
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle End.Bundle: {0}", label);
    }

    /// <summary>Ends the request step and its load step at once.</summary>
    static void SkipCached(SceneLoadTask task, string label, string warning)
    {
        // In a task of two steps, this call ends step 0 and moves the index to 1. The second call
        // marks the load step, still pending, as successful and moves the index to 2, so the task
        // is complete and the load step does not run.
        task.EndStep(SUCCESS);
        JLog.LogWarning(warning, label);
        task.EndStep(SUCCESS);
        JLog.Log("[CSKeyPath] [SwitchScene] Request Bundle End.Bundle: {0}", label);
    }

    /// <summary>Fails the load step when the request step has left no bundle, or one that is no longer wanted.</summary>
    static bool HasBundle(SceneLoadTask task, string label, [NotNullWhen(true)] out AssetBundle? bundle, bool isStale = false)
    {
        bundle = task.Results.Bundle.OrNull();
        if (bundle is null) JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle Failed.Reason: got empty arg from last step.Bundle: {0}", label);
        else if (!isStale) return true;
        // The step is ended here, so a caller that gets false only has to return.
        task.EndStep(FAILED);
        JLog.LogError("[CSKeyPath] [SwitchScene] Load Bundle End Unexpectedly.Reason: got error args.Bundle: {0}", label);
        return false;
    }
}
