using Client.Core;

namespace Client.Res;

// What is done once per frame. Each kind of work has a small measure per frame, so that a burst spreads out.
public sealed partial class BatchManager
{
    const int BundlesUnloadedPerFrame = 2;

    readonly Queue<WWWLoaderBatch> mWaitCallBackBatchQueue = new(5);
    /// <summary>Batches without references: those that still load, and finished ones. Some may have changed since.</summary>
    readonly Queue<WWWLoaderBatch> releasedLoading = new(5), releasedFinished = new(10);
    /// <summary>Loaders that nobody uses; they are the only ones that a frame looks at.</summary>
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

    /// <summary>The batch has no references left.</summary>
    internal void NoteReleased(WWWLoaderBatch batch) =>
        (batch.State == WWWLoaderBatch.BatchState.Finished ? releasedFinished : releasedLoading).Enqueue(batch);

    /// <summary>The loader's number of users has changed.</summary>
    internal void NoteUse(WWWLoader loader)
    {
        if (loader.WWWLoaderRefCount > 0) unused.Remove(loader);
        else unused.Add(loader);
    }

    /// <summary>Recycles a batch without references inside this call, and closes the bundles that nobody else uses.</summary>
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
            if (batch.BatchRefCount > 0 || batch.State == WWWLoaderBatch.BatchState.Pooled || (batch.State == WWWLoaderBatch.BatchState.Finished) != finished) continue;
            Recycle(batch);
            return;
        }
    }

    void Recycle(WWWLoaderBatch batch)
    {
        batch.StopListening();
        foreach (var loader in batch.dependentLoaderQueue)
        {
            // What still loads must not tell the batch's next user.
            loader.mResourceNotFoundCallBack -= batch.BatchNotFoundHandle;
            loader.mCurrLoadCompleteBatchCallBack -= batch.AfterEachLoaderCmpInvokeBatchCB;
            loader.WWWLoaderRefCount--;
        }
        mWWWLoaderBatchPool.GiveBackObject(batch.GetHashCode());
    }

    /// <summary>A loader without users that has not finished stays until it has.</summary>
    void UnloadUnused()
    {
        int unloaded = 0, most = SceneLoading.InProgress ? int.MaxValue : BundlesUnloadedPerFrame;
        foreach (var loader in unused)
        {
            if (!loader.isDone || !loader.CanUnLoad) continue;
            Unload(loader);
            if (++unloaded == most) break;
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
