using Client.Core;
using Client.Net;
using EbonEngine;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Res;

// From the start of a load to its end. Whatever goes wrong on the way, it ends once and everybody who waits is told.
public sealed partial class WWWLoader
{
    public delegate void LoadCompleteCallBackUpLayer(WWWLoader loader);

    /// <summary>Those who asked to hear of this bundle alone.</summary>
    internal readonly List<LoadCompleteCallBackUpLayer> mLoadCompleteCallBackUpLayer = [];
    /// <summary>Told the path when the bundle must be downloaded first.</summary>
    internal Action<string>? mResourceNotFoundCallBack;
    /// <summary>The checks of the batches that wait for this bundle.</summary>
    internal Action? mCurrLoadCompleteBatchCallBack;

    bool failed, openedAnew;

    /// <summary>The load has ended, well or not.</summary>
    public bool isDone { get; private set; }
    /// <summary>It waits for its file from the server.</summary>
    internal bool IsDownloading { get; private set; }
    /// <summary>True as well while nothing has failed yet.</summary>
    public bool loadedSuccess => !failed;
    public string error => failed ? "error" : "";

    /// <summary>
    /// Opens the bundle, after a download when the local copy is stale. Without one, a window's layout is open when this
    /// returns; everything else takes until a later frame.
    /// </summary>
    internal void LoadBundleRes() => Attempt(() =>
    {
        if (url.Length == 0)
        {
            Fail($"LoadBundleRes got NULL URL.\n->Loader Name:[{Name}]");
            return;
        }
        // First: a download that turns out to be gone makes the bundle stale.
        var info = ResService.Instance.GetResLoadInfo(url);
        if (ClientInfo.bPlayResDownload && ResService.Instance.CheckIsNeedUpdate(url)) Download();
        else Open(info);
    });

    /// <summary>A step that fails in a way that nobody has thought of ends the load too.</summary>
    void Attempt(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e) when (!isDone)
        {
            Fail($"Load resource failed.\n->URL:[{url}]\n->{e}");
        }
    }

    void Download()
    {
        IsDownloading = true;
        mResourceNotFoundCallBack?.Invoke(url);
        BatchManager.instance.wwwDownloadingAssetCnt++;
        // After the update's own files, which nobody waits for when it starts over, and before the background's.
        var priority = (AssetPRI)Math.Clamp((int)assetPRIType, (int)AssetPRI.DownloadPRI_Superlative, (int)AssetPRI.DownloadPRI_Low);
        ResService.Instance.CreateNewLoadQuest(url, priority, OnDownloaded);
    }

    void OnDownloaded(DownResInfo download)
    {
        IsDownloading = false;
        BatchManager.instance.wwwDownloadingAssetCnt--;
        if (download.Result == DownloadResult.SUCCESS) Attempt(() => Open(ResService.Instance.GetResLoadInfo(url)));
        else
        {
            JLog.LogWarningOrError("Download Resource Failed: {0}", url);
            Finish(null);
        }
    }

    void Open(ResService.ResLoadInfo info)
    {
        if (assetPRIType == AssetPRI.DownloadPRI_Layout) Opened(info, BundleFiles.Open(info));
        else if (BundleFiles.OpenInBackground(info) is { } request) Routines.Start(Await(info, request));
        else Opened(info, null);
    }

    IEnumerator<Wait?> Await(ResService.ResLoadInfo info, Request<AssetBundle> request)
    {
        yield return request;
        if (request.Error is { } cause) JLog.LogError("bundle {0} does not open: {1}", url, cause);
        Attempt(() => Opened(info, request.Result));
    }

    void Opened(ResService.ResLoadInfo info, AssetBundle? bundle)
    {
        if (bundle == null && info.IsDownload && !openedAnew)
        {
            // The downloaded file is damaged. Without its record the package's copy counts, or it is fetched again.
            openedAnew = true;
            ResService.Instance.ForgetDownload(url);
            LoadBundleRes();
        }
        else if (bundle == null) Fail(FailureOf(info));
        else Finish(bundle);
    }

    string FailureOf(ResService.ResLoadInfo info)
    {
        string facts = $"\n->Resource Info:[{info}],\n->Other Info:[{AssetTypeMsgDebugOnly}]";
        if (assetPRIType != AssetPRI.DownloadPRI_Layout)
            return "Load resource async failed." + facts + (info.Exist() ? ", \n mBundleRequest.isDone: True" : "");
        return info.Exist() ? $"Load resource from file failed, but resource exist\n->URL:[{url}]" : "Load resource from file failed." + facts;
    }

    void Fail(string message)
    {
        JLog.LuaLog(LogLevel.LL_ERROR, message + "\n");
        Finish(null);
    }

    /// <summary>
    /// The scheduler comes first: it has a free place to give away. One listener's failure keeps nothing from the others; one
    /// that releases the bundle may have this loader serve another, of which those who are left hear nothing.
    /// </summary>
    void Finish(AssetBundle? bundle)
    {
        (assetBundle, failed, isDone) = (bundle, bundle is null, true);
        var batches = mCurrLoadCompleteBatchCallBack;
        int served = bundlesServed;
        BatchManager.instance.OnOneWWWLoaderComplete(this);
        while (served == bundlesServed && mLoadCompleteCallBackUpLayer is [var caller, ..])
        {
            mLoadCompleteCallBackUpLayer.RemoveAt(0);
            Tell(caller);
        }
        batches?.Invoke();
    }

    internal void Tell(LoadCompleteCallBackUpLayer caller)
    {
        try { caller(this); }
        catch (Exception e) { JLog.LogError("a listener of bundle {0} failed: {1}", url, e); }
    }
}
