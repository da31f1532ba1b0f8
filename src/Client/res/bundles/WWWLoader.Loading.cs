using Client.Core;
using Client.Net;
using EbonEngine;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Res;

// The load itself. It finishes exactly once, even on failure, and then runs every waiting callback.
public sealed partial class WWWLoader
{
    public delegate void LoadCompleteCallBackUpLayer(WWWLoader loader);

    /// <summary>The load has finished, successfully or not.</summary>
    public bool isDone => load.IsDone;
    internal bool IsDownloading => load.IsDownloading;
    /// <summary>Also true while the load is still running.</summary>
    public bool loadedSuccess => !load.Failed;
    public string error => load.Failed ? "error" : "";

    internal List<LoadCompleteCallBackUpLayer> Listeners => load.Listeners;

    internal void Notify(WWWLoaderBatch batch)
    {
        load.MustDownload += batch.BatchNotFoundHandle;
        load.BatchChecks += batch.AfterEachLoaderCmpInvokeBatchCB;
    }

    internal void StopNotifying(WWWLoaderBatch batch)
    {
        load.MustDownload -= batch.BatchNotFoundHandle;
        load.BatchChecks -= batch.AfterEachLoaderCmpInvokeBatchCB;
    }

    /// <summary>
    /// Opens the bundle, downloading it first if the local copy is stale. A UI layout that needs no download opens synchronously;
    /// everything else finishes in a later frame.
    /// </summary>
    internal void LoadBundleRes() => Attempt(() =>
    {
        if (url.Length == 0)
        {
            Fail($"LoadBundleRes got NULL URL.\n->Loader Name:[{Name}]");
            return;
        }
        // Resolve the location first: if a downloaded file has disappeared, this makes the bundle stale.
        var info = ResService.Instance.GetResLoadInfo(url);
        if (ClientInfo.bPlayResDownload && ResService.Instance.CheckIsNeedUpdate(url)) Download();
        else Open(info);
    });

    /// <summary>Runs a step, and fails the load if it throws unexpectedly.</summary>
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
        load.IsDownloading = true;
        load.MustDownload?.Invoke(url);
        BatchManager.instance.wwwDownloadingAssetCnt++;
        // Rank below the update's files, whose callbacks a restart drops, and above the background download.
        var priority = (AssetPRI)Math.Clamp((int)assetPRIType, (int)AssetPRI.DownloadPRI_Superlative, (int)AssetPRI.DownloadPRI_Low);
        ResService.Instance.CreateNewLoadQuest(url, priority, OnDownloaded);
    }

    void OnDownloaded(DownResInfo download)
    {
        load.IsDownloading = false;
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
        if (bundle == null && info.IsDownload && !load.HasRetried)
        {
            // The downloaded file is corrupt. Clearing its record falls back to the packaged copy or downloads it again.
            load.HasRetried = true;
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
        Debugger.LuaLog((int)LogLevel.LL_ERROR, message + "\n"); // with the script line that asked for the bundle
        Finish(null);
    }

    /// <summary>
    /// Frees the load slot, then runs the callbacks. One that throws does not stop the others. If one releases the bundle and
    /// this loader is recycled, the remaining per-bundle callbacks are skipped.
    /// </summary>
    void Finish(AssetBundle? bundle)
    {
        var finished = load;
        finished.Bundle = bundle;
        finished.Failed = bundle is null;
        finished.IsDone = true;
        BatchManager.instance.OnOneWWWLoaderComplete(this);
        while (finished == load && finished.Listeners is [var caller, ..])
        {
            finished.Listeners.RemoveAt(0);
            InvokeCallback(caller);
        }
        finished.BatchChecks?.Invoke();
    }

    internal void InvokeCallback(LoadCompleteCallBackUpLayer caller)
    {
        try { caller(this); }
        catch (Exception e) { JLog.LogError("a listener of bundle {0} failed: {1}", url, e); }
    }
}
