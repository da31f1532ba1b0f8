using Client.Res;

namespace Client.Actor;

/// <summary>
/// A spawn's batch of bundles. Each <see cref="Add"/> returns its loader, so the spawn remembers what each bundle is for
/// itself. It cannot use the loader's parameters for that, because all batches share them.
/// </summary>
sealed class SpawnBatch(string name, AssetPRI priority, bool immediate, Action<string> mustDownload)
{
    WWWLoaderBatch? batch;
    Action<bool>? completed;
    bool downloadReported;

    public WWWLoader Add(string url, bool loadAll = false)
    {
        if (batch is null)
        {
            batch = BatchManager.instance.CreateBatchLoader(Complete, (_, missing) => ReportDownload(missing), immediate);
            batch.SetBatchName(name);
        }
        var loader = BatchManager.instance.AddDependentLoaderToBatch(batch, url, null, null, priority, loadAll)!;
        // A download that began for another batch is not reported to this one.
        if (loader.IsDownloading) ReportDownload(loader.url);
        return loader;
    }

    /// <param name="onCompleted">Receives true when all bundles are open, and must then call <see cref="Release"/> after using them.</param>
    public void Start(Action<bool> onCompleted)
    {
        completed = onCompleted;
        if (batch is null) onCompleted(true);
        else batch.CmpInsertElementToBatch();
    }

    public void Release()
    {
        if (batch is not null) batch.BatchRefCount--;
        batch = null;
    }

    void Complete(WWWLoaderBatch finished)
    {
        bool valid = WWWLoaderBatch.CheckBatchValid(finished);
        if (!valid) batch = null;   // the check has released it
        completed!(valid);
    }

    void ReportDownload(string url)
    {
        if (downloadReported) return;
        downloadReported = true;
        mustDownload(url);
    }
}
