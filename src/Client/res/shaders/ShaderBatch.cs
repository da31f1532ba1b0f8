using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Loads shader bundles that the game cannot run without. Failed bundles are retried with exponential backoff, in case the
/// network comes back.
/// </summary>
/// <param name="immediate">The bundles arrive inside the call that completes the load, not from the scheduler's queue.</param>
/// <param name="startNeeds">When a bundle is missing or damaged for good, the player is told so and the client ends.</param>
sealed class ShaderBatch(string name, bool immediate, bool startNeeds = false)
{
    /// <summary>In seconds. The second is the longest pause before the start gives up.</summary>
    const float FirstRetryDelay = 1, LastDelayOfStart = 4, MaxRetryDelay = 60;

    string[] paths = [];
    Action<AssetBundle[]>? loaded;
    BundleRequest? request;
    Routine? waiting;
    float wait;

    /// <param name="paths">Relative to the platform's bundle folder.</param>
    /// <param name="loaded">Receives each bundle once, as it loads. The caller must close them.</param>
    public void Load(string[] paths, Action<AssetBundle[]> loaded)
    {
        Cancel();
        this.paths = paths;
        this.loaded = loaded;
        wait = FirstRetryDelay;
        if (paths.Length > 0) Begin();
    }

    public void Cancel()
    {
        waiting?.Stop();
        request?.Dispose();
    }

    void Begin()
    {
        var begun = request = new BundleRequest(name, AssetPRI.DownloadPRI_Superlative, immediate);
        foreach (string path in paths) begun.Add(Locations.Bundle(path));
        begun.Start(() => Complete(begun));
    }

    void Complete(BundleRequest done)
    {
        WWWLoader[] opened = [.. done.Loaders.Where(static loader => loader.assetBundle != null)];
        paths = [.. paths.Where((_, i) => done.Loaders[i].assetBundle == null)];
        bool mayStillCome = done.NotDownloaded is not null || ResService.Instance.IsUpdating || wait <= LastDelayOfStart;
        AssetBundle[] bundles = [.. opened.Select(static loader => loader.assetBundle!)];
        foreach (var loader in opened) loader.ClearWithoutUnLoadBundle();
        done.CloseNow();
        if (startNeeds && paths.Length > 0 && !mayStillCome)
            HostBridge.Call("showFailure", $"The game could not start: {Locations.Bundle(paths[0])[1..]}: the file is missing or damaged");
        else if (paths.Length > 0)
        {
            JLog.LogError("the shaders of {0} did not load and are asked for again in {1} seconds: {2}", name, wait, string.Join(", ", paths));
            waiting = Routines.Start(Retry());
        }
        if (bundles.Length > 0) loaded!(bundles);
    }

    IEnumerator<Wait?> Retry()
    {
        yield return Wait.Seconds(wait);
        wait = Math.Min(wait * 2, MaxRetryDelay);
        Begin();
    }
}
