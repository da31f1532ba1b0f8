using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Loads shader bundles that the game cannot run without. Failed bundles are retried with exponential backoff, in case the
/// network comes back.
/// </summary>
sealed class ShaderBatch(string name, bool immediate)
{
    const float FirstRetryDelay = 1, MaxRetryDelay = 60;

    string[] paths = [];
    Action<AssetBundle[]>? loaded;
    WWWLoaderBatch? batch;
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
        WWWLoaderBatch.ClearBatch(batch);
        batch = null;
    }

    void Begin()
    {
        var begun = batch = BatchManager.instance.CreateBatchLoader(Complete, null, immediate);
        begun.SetBatchName(name);
        foreach (string path in paths)
            BatchManager.instance.AddDependentLoaderToBatch(begun, Locations.Bundle(path), null, null, AssetPRI.DownloadPRI_Superlative, false);
        begun.CmpInsertElementToBatch();
    }

    void Complete(WWWLoaderBatch done)
    {
        batch = null;
        var opened = done.dependentLoaderQueue.FindAll(static loader => loader.assetBundle != null);
        paths = [.. paths.Where((_, i) => done.dependentLoaderQueue[i].assetBundle == null)];
        AssetBundle[] bundles = [.. opened.Select(static loader => loader.assetBundle!)];
        foreach (var loader in opened) loader.ClearWithoutUnLoadBundle();
        done.BatchRefCount--;
        BatchManager.instance.TryReleaseBatchImmediate(done);
        if (paths.Length > 0)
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
