using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>Loads a 3D scene and its object template for the script-driven scene change.</summary>
sealed class SceneLoadManager(SceneChange change)
{
    public delegate void SceneLoadComplete();

    public string? LoadingSceneName => change.Scene;
    /// <summary>Called when the scene has loaded. Its object template may be missing, which is only logged.</summary>
    public required SceneLoadComplete OnSceneLoad { get; init; }
    /// <summary>The scene itself is missing or damaged; the previous one stays.</summary>
    public required Action OnSceneFailed { get; init; }

    public void LoadScene()
    {
        JLog.Log("[key-path] [ChangeScene] 2.1.1 - Load scene ebon file begin {0}", LoadingSceneName);
        if (string.IsNullOrEmpty(LoadingSceneName)) OnSceneFailed();
        else change.Load("SceneLoad", SceneBundles.Scene(LoadingSceneName), LoadSceneComplete, keep: true);
    }

    void LoadSceneComplete(WWWLoader? loader)
    {
        if (loader is null) OnSceneFailed();
        else
        {
            Routines.Start(LoadSceneAsset(loader.assetBundle!, LoadingSceneName!));
            JLog.Log("[key-path] [ChangeScene] 2.1.2 - Load scene ebon file end");
        }
    }

    IEnumerator<Wait?> LoadSceneAsset(AssetBundle bundle, string name)
    {
        var level = change.Read(bundle, name);
        yield return level;
        if (change.IsCancelled) yield break;
        change.ReleaseBundles();
        if (level is { Succeeded: true }) change.LoadExtra("loadscene:", name, StaticParts.Combine, _ => OnSceneLoad());
        else OnSceneFailed();
    }
}
