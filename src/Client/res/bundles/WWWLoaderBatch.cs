using Client.Core;

namespace Client.Res;

/// <summary>
/// Bundles that load together, with one callback for when all have loaded or failed. They stay open until the batch is cleared.
/// </summary>
/// <param name="complete">Runs once, unless the batch is cleared before.</param>
/// <param name="notFound">Runs once, with the path of the first bundle that must be downloaded.</param>
/// <param name="immediateCallBack">The first callback runs as soon as the last bundle is done, instead of through the per-frame queue.</param>
public sealed class WWWLoaderBatch(string name, Action? complete, Action<string>? notFound, bool immediateCallBack)
{
    internal enum BatchState
    {
        /// <summary>Bundles are being added.</summary>
        Filling,
        Loading,
        /// <summary>All bundles are done, and the callback is queued.</summary>
        Due,
        /// <summary>The callback has begun.</summary>
        Delivered,
        /// <summary>The bundles were given back. This is possible at any time, and nothing is called after it.</summary>
        Released,
    }

    readonly string mBatchName = name;
    readonly Action? mBatchCompleteEvent = complete;
    Action<string>? mBatchNotFoundEvent = notFound;
    readonly bool mImmediateCallBack = immediateCallBack;
    readonly List<WWWLoader> mDependentLoaderQueue = [];

    internal BatchState State { get; private set; }

    /// <summary>In the order in which they were added.</summary>
    internal IReadOnlyList<WWWLoader> dependentLoaderQueue => mDependentLoaderQueue;

    internal void Add(WWWLoader loader)
    {
        mDependentLoaderQueue.Add(loader);
        loader.AddUser(this);
        if (loader.State == WWWLoader.LoadState.Downloading) BatchNotFoundHandle(loader.url);
    }

    /// <summary>Call after adding the last bundle. If all are already loaded, the batch completes now.</summary>
    public void CmpInsertElementToBatch()
    {
        if (State != BatchState.Filling) return;
        State = BatchState.Loading;
        AfterEachLoaderCmpInvokeBatchCB();
    }

    /// <summary>
    /// Gives the bundles back. Each closes a few frames later, unless it has other users. One that is still loading finishes first, and a
    /// new request for it meanwhile joins that load.
    /// </summary>
    public void ClearBatch()
    {
        if (State == BatchState.Released) return;
        State = BatchState.Released;
        foreach (var loader in mDependentLoaderQueue) loader.RemoveUser(this);
    }

    /// <summary>For the callback: whether every bundle is open. A failure is logged.</summary>
    internal bool CheckBatchValid()
    {
        if (mDependentLoaderQueue.Count > 0 && mDependentLoaderQueue.TrueForAll(static loader => loader.State == WWWLoader.LoadState.Open)) return true;
        if (mDependentLoaderQueue.Count < 2) JLog.LogError("Batch Invalid:Batch name = {0} ", mBatchName);
        else JLog.LogError("Batch Invalid:Batch name = {0}, one res in batch = {1}", mBatchName, mDependentLoaderQueue[0].url);
        return false;
    }

    /// <summary>Called by each loader when it is done; completes the batch after the last one.</summary>
    internal void AfterEachLoaderCmpInvokeBatchCB()
    {
        if (State != BatchState.Loading || !mDependentLoaderQueue.TrueForAll(static loader => loader.isDone)) return;
        State = BatchState.Due;
        if (mImmediateCallBack && BatchManager.instance.CanBatchCallBack) HandleBatchCompleteCallBack();
        else BatchManager.instance.AddToCallbackQueue(this);
    }

    internal void HandleBatchCompleteCallBack()
    {
        State = BatchState.Delivered;
        try { mBatchCompleteEvent?.Invoke(); }
        catch (Exception e) { JLog.LogError("the callback of batch {0} failed: {1}", mBatchName, e); }
    }

    /// <summary>A bundle must be downloaded first.</summary>
    internal void BatchNotFoundHandle(string url)
    {
        var report = mBatchNotFoundEvent;
        mBatchNotFoundEvent = null;
        if (State == BatchState.Released) return;
        try { report?.Invoke(url); }
        catch (Exception e) { JLog.LogError("the notice of a download for batch {0} failed: {1}", mBatchName, e); }
    }
}
