using Client.Core;

namespace Client.Res;

// How many bundles open at once, and which come next.
public sealed partial class BatchManager
{
    /// <summary>By priority, the earliest first.</summary>
    readonly Queue<WWWLoader>[] mWWWAssetLoaderQueueWaitList = [.. Enumerable.Range(0, (int)AssetPRI.DownloadPRI_Max).Select(static _ => new Queue<WWWLoader>())];
    /// <summary>Started and not done, those that wait for a download included.</summary>
    int loading;
    /// <summary>Started from the wait list in this frame.</summary>
    int mOneFrameCompleteWWWCount;
    bool starting;

    /// <summary>Window layouts that open within a frame and were announced by their service. They take no place.</summary>
    public int LayoutLoadingAssetCnt { get; set { if (value >= 0) field = value; } }
    /// <summary>Loaders that wait for a download. They take no place.</summary>
    public int wwwDownloadingAssetCnt { get; set { if (value >= 0) field = value; } }

    int Opening
    {
        get
        {
            int opening = loading - wwwDownloadingAssetCnt;
            if (opening < 0) JLog.LogError("wwwAssetLoadingCnt is less than zero !!!");
            return opening;
        }
    }

    void Schedule(WWWLoader loader)
    {
        if (Opening - LayoutLoadingAssetCnt < CommonConst.MaxConcurrentWWWCnt) Start(loader);
        else mWWWAssetLoaderQueueWaitList[Math.Min((int)loader.assetPRIType, mWWWAssetLoaderQueueWaitList.Length - 1)].Enqueue(loader);
    }

    /// <summary>The loader has given its place back.</summary>
    internal void OnOneWWWLoaderComplete(WWWLoader loader)
    {
        loading--;
        StartWaiting();
    }

    /// <summary>
    /// Gives free places to the most urgent. Loaders that are done at once, or that turn to a download, leave theirs to the
    /// next in the same round; the measure per frame bounds it.
    /// </summary>
    void StartWaiting()
    {
        if (starting) return;
        starting = true;
        while (Opening < CommonConst.MaxConcurrentWWWCnt && mOneFrameCompleteWWWCount <= CommonConst.MaxOneFrameCompleteWWWCount
            && NextWaiting() is { } next)
        {
            mOneFrameCompleteWWWCount++;
            Start(next);
        }
        starting = false;
    }

    void Start(WWWLoader loader)
    {
        loading++;
        loader.LoadBundleRes();
    }

    WWWLoader? NextWaiting()
    {
        foreach (var waiting in mWWWAssetLoaderQueueWaitList)
            if (waiting.TryDequeue(out var next)) return next;
        return null;
    }
}
