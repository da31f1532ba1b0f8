using Client.Core;

namespace Client.Res;

// Per-frame work. Each kind has a small budget per frame, to spread out bursts.
public sealed partial class BatchManager
{
    const int BundlesUnloadedPerFrame = 2;

    readonly Queue<WWWLoaderBatch> mWaitCallBackBatchQueue = new(5);
    /// <summary>Loaders with a zero reference count. Only these are visited each frame.</summary>
    readonly HashSet<WWWLoader> unused = new(10);

    /// <summary>The main component calls this after all updates.</summary>
    public void OnLateUpdate()
    {
        mOneFrameCompleteWWWCount = 0;
        StartWaiting();
        if (unused.Count > 0 && CanBatchCallBack) UnloadUnused();
        for (int i = 0; i < CommonConst.BatchCallBackCntEachFrame && TakeDue() is { } batch; i++) batch.HandleBatchCompleteCallBack();
    }

    internal void AddToCallbackQueue(WWWLoaderBatch batch) => mWaitCallBackBatchQueue.Enqueue(batch);

    /// <summary>Skips batches that were released after they had queued.</summary>
    WWWLoaderBatch? TakeDue()
    {
        while (mWaitCallBackBatchQueue.TryDequeue(out var batch))
            if (batch.State == WWWLoaderBatch.BatchState.Due) return batch;
        return null;
    }

    internal void OnLoaderRefCountChanged(WWWLoader loader)
    {
        if (loader.WWWLoaderRefCount > 0) unused.Remove(loader);
        else unused.Add(loader);
    }

    /// <summary>Releases a batch and closes the bundles that nobody else uses, without the delay.</summary>
    public void TryReleaseBatchImmediate(WWWLoaderBatch batch)
    {
        batch.ClearBatch();
        foreach (var loader in batch.dependentLoaderQueue)
            if (loader.isDone && unused.Contains(loader)) Unload(loader);
    }

    /// <summary>A loader without users is kept until its load has finished.</summary>
    void UnloadUnused()
    {
        int unloaded = 0, limit = SceneLoading.InProgress ? int.MaxValue : BundlesUnloadedPerFrame;
        foreach (var loader in unused)
        {
            if (!loader.isDone || !loader.CanUnLoad) continue;
            Unload(loader);
            if (++unloaded == limit) break;
        }
        if (unloaded > 0) UnusedAssets.Mark(weight: 1);
    }

    void Unload(WWWLoader loader)
    {
        unused.Remove(loader);
        // After a failure the next request has a loader of its own.
        if (mWWWAssetLoaderQueueTotalDict.GetValueOrDefault(loader.url) == loader) mWWWAssetLoaderQueueTotalDict.Remove(loader.url);
        loader.UnLoad();
    }
}
