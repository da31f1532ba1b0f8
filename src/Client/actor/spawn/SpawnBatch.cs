using Client.Res;

namespace Client.Actor;

/// <summary>
/// A spawn's batch of bundles. Each <see cref="Add"/> returns its loader, so what a bundle was wanted for stays with the
/// spawn, and not in the loader's parameters, which all batches share.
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

    /// <param name="onCompleted">Gets whether all bundles are open. If so, it calls <see cref="Release"/> when it is done with them.</param>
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
