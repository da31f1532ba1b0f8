using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>Loads a 3D scene and its object template for the script-driven scene change. Only the newest load reports.</summary>
sealed class SceneLoadManager : Singleton<SceneLoadManager>
{
    public delegate void SceneLoadComplete();

    /// <summary>A load counter, so that a bundle that arrives for an earlier one is recognised even under the same name.</summary>
    int newest;

    public string? LoadingSceneName { get; private set; } = "";
    /// <summary>Called when the scene has loaded. Its object template may be missing, which is only logged.</summary>
    public SceneLoadComplete? OnSceneLoad { get; set; }
    /// <summary>The scene itself is missing or damaged; the previous one stays.</summary>
    public Action? OnSceneFailed { get; set; }

    public void LoadScene(string? name)
    {
        JLog.Log("[key-path] [ChangeScene] 2.1.1 - Load scene ebon file begin {0}", name);
        LoadingSceneName = name;
        int load = ++newest;
        SceneBundles.Request("SceneLoad", string.IsNullOrEmpty(name)
            ? null : SceneBundles.Scene(name), AssetPRI.DownloadPRI_Superlative, immediate: false, batch =>
        {
            if (load != newest) batch.BatchRefCount--;
            else if (!WWWLoaderBatch.CheckBatchValid(batch)) OnSceneFailed?.Invoke();
            else
            {
                Routines.Start(LoadSceneAsset(batch, name!, load));
                JLog.Log("[key-path] [ChangeScene] 2.1.2 - Load scene ebon file end");
            }
        });
    }

    /// <summary>A load in progress then neither changes the scene nor calls back.</summary>
    public void Cancel() => newest++;

    IEnumerator<Wait?> LoadSceneAsset(WWWLoaderBatch sceneBatch, string name, int load)
    {
        var level = EngineScenes.Load(sceneBatch.dependentLoaderQueue[0].assetBundle!, name);
        yield return level;
        sceneBatch.BatchRefCount--;
        if (load != newest) yield break;
        if (level is not { Succeeded: true })
        {
            OnSceneFailed?.Invoke();
            yield break;
        }
        string extra = EngineScenes.ExtraNameOf(name), path = SceneBundles.Scene(extra);
        SceneBundles.Request("loadscene:" + path, path, AssetPRI.DownloadPRI_Superlative, immediate: false, batch =>
        {
            if (load == newest) EngineScenes.PlaceExtra(batch, extra, combine: true);
            batch.BatchRefCount--;
            if (load == newest) OnSceneLoad?.Invoke();
        });
    }
}
