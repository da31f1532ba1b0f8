using Client.Core;

namespace Client.Res;

// Per-frame work. Each kind has a small budget per frame, to spread out bursts.
public sealed partial class BatchManager
{
    const int BundlesUnloadedPerFrame = 2;

    readonly Queue<WWWLoaderBatch> mWaitCallBackBatchQueue = new(5);
    /// <summary>Batches whose reference count reached zero, loading and finished. Entries are rechecked when dequeued.</summary>
    readonly Queue<WWWLoaderBatch> releasedLoading = new(5), releasedFinished = new(10);
    /// <summary>Loaders with a zero reference count. Only these are visited each frame.</summary>
    readonly HashSet<WWWLoader> unused = new(10);

    /// <summary>The main component calls this after all updates.</summary>
    public void OnLateUpdate()
    {
        mOneFrameCompleteWWWCount = 0;
        StartWaiting();
        RecycleOne(releasedFinished, finished: true);
        RecycleOne(releasedLoading, finished: false);
        if (unused.Count > 0 && CanBatchCallBack) UnloadUnused();
        for (int i = 0; i < CommonConst.BatchCallBackCntEachFrame && TakeDue() is { } batch; i++) batch.HandleBatchCompleteCallBack();
    }

    internal void AddToCallbackQueue(WWWLoaderBatch batch) => mWaitCallBackBatchQueue.Enqueue(batch);

    /// <summary>Called when the batch's reference count reaches zero.</summary>
    internal void OnBatchReleased(WWWLoaderBatch batch) =>
        (batch.State == WWWLoaderBatch.BatchState.Finished ? releasedFinished : releasedLoading).Enqueue(batch);

    /// <summary>Called when the loader's reference count changes.</summary>
    internal void OnLoaderRefCountChanged(WWWLoader loader)
    {
        if (loader.WWWLoaderRefCount > 0) unused.Remove(loader);
        else unused.Add(loader);
    }

    /// <summary>Recycles an unreferenced batch immediately, and closes the bundles that no other batch uses.</summary>
    public void TryReleaseBatchImmediate(WWWLoaderBatch batch)
    {
        if (batch.BatchRefCount > 0 || batch.State == WWWLoaderBatch.BatchState.Pooled) return;
        WWWLoader[] loaders = [.. batch.dependentLoaderQueue];
        Recycle(batch);
        foreach (var loader in loaders)
            if (loader.isDone && unused.Contains(loader)) Unload(loader);
    }

    void RecycleOne(Queue<WWWLoaderBatch> released, bool finished)
    {
        while (released.TryDequeue(out var batch))
        {
            if (batch.BatchRefCount > 0 || batch.State == WWWLoaderBatch.BatchState.Pooled || (batch.State == WWWLoaderBatch.BatchState.Finished) != finished)
                continue;
            Recycle(batch);
            return;
        }
    }

    void Recycle(WWWLoaderBatch batch)
    {
        batch.StopListening();
        foreach (var loader in batch.dependentLoaderQueue)
        {
            // It may still be running.
            loader.StopNotifying(batch);
            loader.WWWLoaderRefCount--;
        }
        mWWWLoaderBatchPool.GiveBackObject(batch.GetHashCode());
    }

    /// <summary>An unreferenced loader is kept until its load has finished.</summary>
    void UnloadUnused()
    {
        int unloaded = 0, limit = SceneLoading.InProgress ? int.MaxValue : BundlesUnloadedPerFrame;
        foreach (var loader in unused)
        {
            if (!loader.isDone || !loader.CanUnLoad) continue;
            Unload(loader);
            if (++unloaded == limit) break;
        }
        if (unloaded > 0) UnusedAssets.Mark(1);
    }

    void Unload(WWWLoader loader)
    {
        unused.Remove(loader);
        if (mWWWAssetLoaderQueueTotalDict.GetValueOrDefault(loader.url) == loader) mWWWAssetLoaderQueueTotalDict.Remove(loader.url);
        loader.UnLoad(false);
        mWWWLoaderPool.GiveBackObject(loader.GetHashCode());
    }

    /// <summary>Skips batches that were cancelled after they had queued.</summary>
    WWWLoaderBatch? TakeDue()
    {
        while (mWaitCallBackBatchQueue.TryDequeue(out var batch))
            if (batch.State == WWWLoaderBatch.BatchState.Due) return batch;
        return null;
    }
}
