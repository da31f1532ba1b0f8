using Client.Core;

namespace Client.Res;

// Limits the number of concurrent bundle loads, and picks the next by priority.
public sealed partial class BatchManager
{
    /// <summary>One FIFO queue per priority.</summary>
    readonly Queue<WWWLoader>[] mWWWAssetLoaderQueueWaitList =
        [.. Enumerable.Range(0, (int)AssetPRI.DownloadPRI_Max).Select(static _ => new Queue<WWWLoader>())];
    /// <summary>Started and not done, those that wait for a download included.</summary>
    int loading;
    /// <summary>Started from the wait list in this frame.</summary>
    int mOneFrameCompleteWWWCount;
    bool starting;

    /// <summary>
    /// UI layout loads, which finish within a frame, as reported by their service. They take load slots from waiting loaders, not from new ones.
    /// </summary>
    public int LayoutLoadingAssetCnt { get; set { if (value >= 0) field = value; } }
    /// <summary>Loaders that wait for a download. They take no load slot.</summary>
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

    /// <summary>Frees the loader's slot.</summary>
    internal void OnOneWWWLoaderComplete()
    {
        loading--;
        StartWaiting();
    }

    /// <summary>
    /// Fills free slots in priority order. A loader that finishes at once or starts a download frees its slot for the next one in
    /// the same loop, up to the per-frame limit.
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
