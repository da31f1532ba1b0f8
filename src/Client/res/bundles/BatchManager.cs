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

    bool mCanBatchCallBack = true;
    int mResumeFrameCount;

    public static BatchManager instance =>
        mInstance.OrNull() ?? (mInstance = new GameObject("BatchManager") { KeptAcrossScenes = true }.Add<BatchManager>());

    /// <summary>For shutdown code, which must not create a new instance.</summary>
    internal static bool HasInstance => mInstance != null;

    internal IReadOnlyCollection<WWWLoader> Loaders => mWWWAssetLoaderQueueTotalDict.Values;

    /// <summary>The last load of the bundle has found it damaged or nowhere.</summary>
    internal bool HasFailed(string path) => mWWWAssetLoaderQueueTotalDict.GetValueOrDefault(path) is { State: WWWLoader.LoadState.Failed };

    /// <summary>Adds a bundle to a batch, and starts its load unless another batch has done so.</summary>
    public WWWLoader AddDependentLoaderToBatch(WWWLoaderBatch batch, string assetUrl, AssetPRI assetPRIType)
    {
        string path = Locations.Normalize(assetUrl);
        bool known = mWWWAssetLoaderQueueTotalDict.TryGetValue(path, out var loader) && !loader.NeedsReload;
        if (!known) loader = mWWWAssetLoaderQueueTotalDict[path] = new(path, assetPRIType);
        batch.Add(loader!);
        if (!known) Schedule(loader!);
        return loader!;
    }

    /// <summary>
    /// False from an app pause until two frames after the resume, when much other work is due. Meanwhile <see cref="OnLateUpdate"/> closes no
    /// bundles, and immediate callbacks join its queue, which is delivered as always.
    /// </summary>
    public bool CanBatchCallBack => mCanBatchCallBack |= Time.Frame - mResumeFrameCount >= 2;

    /// <summary>Destroys the manager and every loader. The next use creates a new manager.</summary>
    public void Destroy() => DestroyNow(GameObject);

    protected override void OnCreated() => Application.Paused += OnApplicationPause;

    protected override void OnDestroyed()
    {
        Application.Paused -= OnApplicationPause;
        foreach (var loader in mWWWAssetLoaderQueueTotalDict.Values) loader.UnLoad();
    }

    void OnApplicationPause(bool paused)
    {
        JLog.Log("OnApplicationPause = {0}", paused);
        mCanBatchCallBack = false;
        mResumeFrameCount = paused ? int.MaxValue : Time.Frame;
    }
}
