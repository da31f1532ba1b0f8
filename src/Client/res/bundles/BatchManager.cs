using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Loads bundles in batches. Each bundle has one loader, shared by all batches, and only a few load at once, in priority order.
/// The cost of an idle frame does not depend on the number of open bundles. Main thread only. Its users go through
/// <see cref="BundleRequest"/>.
/// </summary>
public sealed partial class BatchManager : Behaviour
{
    static BatchManager? mInstance;

    /// <summary>The one loader of each bundle that is loading or open, by its normalised path.</summary>
    readonly Dictionary<string, WWWLoader> mWWWAssetLoaderQueueTotalDict = new(200);
    readonly BehaviourPool<WWWLoader> mWWWLoaderPool = new();
    readonly ObjectPool<WWWLoaderBatch> mWWWLoaderBatchPool = new();

    bool mCanBatchCallBack = true;
    int mResumeFrameCount;

    public static BatchManager instance => mInstance.OrNull() ?? (mInstance = Create());

    /// <summary>For shutdown code, which must not create a new instance.</summary>
    internal static bool HasInstance => mInstance != null;

    static BatchManager Create()
    {
        var made = new GameObject("BatchManager") { KeptAcrossScenes = true }.Add<BatchManager>();
        made.mWWWLoaderPool.Initialize(typeof(WWWLoader), 5, 200, made.GameObject, "wwwLoader");
        made.mWWWLoaderBatchPool.Initialize(typeof(WWWLoaderBatch), null, 5, 40);
        return made;
    }

    /// <param name="fun">Called once, when every bundle of the batch is done.</param>
    /// <param name="fun2">Called once, when the first bundle turns out to need a download.</param>
    /// <param name="immediateCallBack">Calls back immediately instead of through the per-frame queue.</param>
    public WWWLoaderBatch CreateBatchLoader(WWWLoaderBatch.BatchComplete? fun, WWWLoaderBatch.BatchNotFoundCallBack? fun2, bool immediateCallBack)
    {
        var batch = mWWWLoaderBatchPool.RentObject()!;
        batch.Begin(fun, fun2, immediateCallBack);
        return batch;
    }

    /// <summary>Adds a bundle to a batch. Returns null if the batch or path is missing, or if dependencies are given.</summary>
    /// <param name="WWWLoaderCmpCBFun">Called when this bundle is done; immediately if it already is.</param>
    public WWWLoader? AddDependentLoaderToBatch(WWWLoaderBatch? batch, string? assetUrl, List<string>? dependes,
        WWWLoader.LoadCompleteCallBackUpLayer? WWWLoaderCmpCBFun, AssetPRI assetPRIType, bool loadAllAfterSelfComplete)
    {
        if (batch is null || string.IsNullOrEmpty(assetUrl) || dependes is not null) return null;
        string path = Locations.Normalize(assetUrl);
        bool known = mWWWAssetLoaderQueueTotalDict.TryGetValue(path, out var found) && !found.NeedsReload;
        var loader = known ? found! : MakeLoader(path, assetPRIType, loadAllAfterSelfComplete);
        loader.WWWLoaderRefCount++;
        batch.dependentLoaderQueue.Add(loader);
        if (loader.isDone)
        {
            if (WWWLoaderCmpCBFun is not null) loader.InvokeCallback(WWWLoaderCmpCBFun);
            batch.AfterEachLoaderCmpInvokeBatchCB();
            return loader;
        }
        if (WWWLoaderCmpCBFun is not null) batch.Listen(loader, WWWLoaderCmpCBFun);
        loader.Notify(batch);
        if (!known) Schedule(loader);
        return loader;
    }

    WWWLoader MakeLoader(string path, AssetPRI priority, bool loadAll)
    {
        var loader = mWWWLoaderPool.RentObject()!;
        loader.GameObject.Name = path;
        loader.url = path;
        loader.assetPRIType = priority;
        loader.loadAllAfterSelfComplete = loadAll;
        mWWWAssetLoaderQueueTotalDict[path] = loader;
        return loader;
    }

    /// <summary>False from an app pause until two frames after the resume, when much other work is due.</summary>
    public bool CanBatchCallBack => mCanBatchCallBack |= Time.Frame - mResumeFrameCount >= 2;

    /// <summary>Destroys the manager and every loader. The next use creates a new manager.</summary>
    public void Destroy() => DestroyNow(GameObject);

    protected override void OnCreated() => Application.Paused += OnApplicationPause;

    protected override void OnDestroyed()
    {
        Application.Paused -= OnApplicationPause;
        foreach (var loader in mWWWAssetLoaderQueueTotalDict.Values) loader.UnLoad(false);
    }

    void OnApplicationPause(bool paused)
    {
        JLog.Log("OnApplicationPause = {0}", paused);
        mCanBatchCallBack = false;
        mResumeFrameCount = paused ? int.MaxValue : Time.Frame;
    }
}
