using Client.Core;

namespace Client.Res;

/// <summary>
/// A group of bundles with one callback for when all have loaded or failed. The callback should check
/// <see cref="CheckBatchValid"/>. A batch starts with one reference and keeps its bundles open until the caller releases it;
/// after that it may be recycled.
/// </summary>
public sealed class WWWLoaderBatch : IPooledObjSupporter
{
    public delegate void BatchComplete(WWWLoaderBatch batch);
    public delegate void BatchNotFoundCallBack(WWWLoaderBatch batch, string url);

    internal enum BatchState
    {
        Pooled,
        Loading,
        /// <summary>All bundles are done, and the callback is queued.</summary>
        Due,
        /// <summary>Delivered or cancelled.</summary>
        Finished,
    }

    static int hashIndex;
    /// <summary>The batch's key in the pool.</summary>
    readonly int id = ++hashIndex;

    BatchComplete? mBatchCompleteEvent;
    BatchNotFoundCallBack? mBatchNotFoundEvent;
    /// <summary>The per-bundle callbacks that this batch registered, to remove when it is recycled.</summary>
    readonly List<(WWWLoader Loader, WWWLoader.LoadCompleteCallBackUpLayer Listener)> listeners = [];
    string mBatchName = "";
    int mBatchRefCount;
    bool mFlagInsertElementToBatchEnd, mImmediateCallBack;

    internal BatchState State { get; private set; }

    /// <summary>User data for the callback.</summary>
    public List<object?> batchParams { get; } = [];
    /// <summary>In the order in which they were added.</summary>
    public List<WWWLoader> dependentLoaderQueue { get; } = [];
    public int totalDependentAssetNumInQueue => dependentLoaderQueue.Count;

    /// <summary>May go negative: both the callback and <see cref="CheckBatchValid"/> can release a reference.</summary>
    public int BatchRefCount
    {
        get => mBatchRefCount;
        set
        {
            mBatchRefCount = value;
            if (value <= 0) BatchManager.instance.OnBatchReleased(this);
        }
    }

    public void SetBatchName(string name) => mBatchName = name;
    public string GetBatchName() => mBatchName;
    /// <summary>Calls back as soon as the batch completes, instead of through the per-frame queue.</summary>
    public void SetImmediateCallBack(bool immediate) => mImmediateCallBack = immediate;

    /// <summary>Call after adding the last bundle. If all are already loaded, the batch completes now.</summary>
    public void CmpInsertElementToBatch()
    {
        mFlagInsertElementToBatchEnd = true;
        AfterEachLoaderCmpInvokeBatchCB();
    }

    public bool isErrorLoaderExist => dependentLoaderQueue.Exists(static loader => !loader.loadedSuccess);
    public bool DetectIsBatchLoadCompleted() => IsBatchQueueCompleted() && !isErrorLoaderExist;
    public bool IsBatchQueueCompleted() => mFlagInsertElementToBatchEnd && dependentLoaderQueue.TrueForAll(static loader => loader.isDone);

    public WWWLoader? FindDependentLoaderInQueue(string url)
    {
        string path = Locations.Normalize(url);
        return dependentLoaderQueue.Find(loader => loader.url == path);
    }

    /// <summary>Whether a finished batch can be used. One that cannot is logged and loses a reference.</summary>
    public static bool CheckBatchValid(WWWLoaderBatch? batch)
    {
        if (batch is null)
        {
            JLog.LogError("Batch Invalid:Batch is Null");
            return false;
        }
        if (batch.CheckValid()) return true;
        batch.BatchRefCount--;
        return false;
    }

    internal bool CheckValid()
    {
        if (dependentLoaderQueue.Count > 0 && DetectIsBatchLoadCompleted()) return true;
        if (dependentLoaderQueue.Count < 2) JLog.LogError("Batch Invalid:Batch name = {0} ", mBatchName);
        else JLog.LogError("Batch Invalid:Batch name = {0}, one res in batch = {1}", mBatchName, dependentLoaderQueue[0].url);
        return false;
    }

    /// <summary>Cancels a batch: no callback follows.</summary>
    public static void ClearBatch(WWWLoaderBatch? batch)
    {
        if (batch is null or { State: BatchState.Pooled }) return;
        batch.mBatchCompleteEvent = null;
        batch.State = BatchState.Finished;
        batch.BatchRefCount = 0;
    }

    internal void Begin(BatchComplete? complete, BatchNotFoundCallBack? notFound, bool immediate)
    {
        mBatchCompleteEvent = complete;
        mBatchNotFoundEvent = notFound;
        mImmediateCallBack = immediate;
        mBatchRefCount = 1;
        State = BatchState.Loading;
    }

    internal void Listen(WWWLoader loader, WWWLoader.LoadCompleteCallBackUpLayer listener)
    {
        loader.Listeners.Add(listener);
        listeners.Add((loader, listener));
    }

    internal void StopListening()
    {
        foreach (var (loader, listener) in listeners) loader.Listeners.Remove(listener);
        listeners.Clear();
    }

    /// <summary>Called by each loader when it finishes; completes the batch after the last one.</summary>
    internal void AfterEachLoaderCmpInvokeBatchCB()
    {
        if (State != BatchState.Loading || !IsBatchQueueCompleted()) return;
        State = BatchState.Due;
        if (mImmediateCallBack && BatchManager.instance.CanBatchCallBack) HandleBatchCompleteCallBack();
        else BatchManager.instance.AddToCallbackQueue(this);
    }

    internal void HandleBatchCompleteCallBack()
    {
        State = BatchState.Finished;
        if (mBatchRefCount <= 0) BatchManager.instance.OnBatchReleased(this);
        var complete = mBatchCompleteEvent;
        mBatchCompleteEvent = null;
        try { complete?.Invoke(this); }
        catch (Exception e) { JLog.LogError("the callback of batch {0} failed: {1}", mBatchName, e); }
    }

    /// <summary>A bundle must be downloaded first. Only the first such bundle is reported to the caller.</summary>
    internal void BatchNotFoundHandle(string url)
    {
        var notFound = mBatchNotFoundEvent;
        mBatchNotFoundEvent = null;
        try { notFound?.Invoke(this, url); }
        catch (Exception e) { JLog.LogError("the notice of a download for batch {0} failed: {1}", mBatchName, e); }
    }

    public void Reset()
    {
        mBatchCompleteEvent = null;
        mBatchNotFoundEvent = null;
        mBatchName = "";
        mBatchRefCount = 0;
        mFlagInsertElementToBatchEnd = false;
        mImmediateCallBack = false;
        State = BatchState.Pooled;
        batchParams.Clear();
        dependentLoaderQueue.Clear();
    }

    public override int GetHashCode() => id;
}
