using Client.Core;
using Client.Net;
using EbonEngine;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Res;

// The load itself. It finishes exactly once, even on failure, and then tells every waiting batch.
public sealed partial class WWWLoader
{
    readonly List<WWWLoaderBatch> waiting = [];
    /// <summary>A corrupt download has been dropped once already.</summary>
    bool hasRetried;

    internal void AddUser(WWWLoaderBatch batch)
    {
        WWWLoaderRefCount++;
        if (!isDone) waiting.Add(batch);
    }

    /// <summary>Without users the load goes on, and a new one joins it. The bundle then closes like any other that nobody uses.</summary>
    internal void RemoveUser(WWWLoaderBatch batch)
    {
        waiting.Remove(batch);
        WWWLoaderRefCount--;
    }

    /// <summary>
    /// Opens the bundle, downloading it first if the local copy is stale. A UI layout that needs no download opens synchronously;
    /// everything else finishes in a later frame.
    /// </summary>
    internal void LoadBundleRes() => Attempt(() =>
    {
        // Asked twice: a download can end at any moment, and a downloaded file that has disappeared makes the bundle stale when it is located.
        bool wasStale = IsStale();
        var info = ResService.Instance.GetResLoadInfo(url);
        if (wasStale || IsStale()) Download();
        else Open(info);
    });

    bool IsStale() => ClientInfo.bPlayResDownload && ResService.Instance.CheckIsNeedUpdate(url);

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
        State = LoadState.Downloading;
        foreach (var batch in waiting.ToArray()) batch.BatchNotFoundHandle(url);
        BatchManager.instance.wwwDownloadingAssetCnt++;
        // Rank below the update's files, whose callbacks a restart drops, and above the background download.
        var priority = (AssetPRI)Math.Clamp((int)assetPRIType, (int)AssetPRI.DownloadPRI_Superlative, (int)AssetPRI.DownloadPRI_Low);
        ResService.Instance.CreateNewLoadQuest(url, priority, OnDownloaded);
    }

    void OnDownloaded(DownResInfo download)
    {
        BatchManager.instance.wwwDownloadingAssetCnt--;
        if (download.Result == DownloadResult.SUCCESS) Attempt(() => Open(ResService.Instance.GetResLoadInfo(url)));
        else
        {
            JLog.LogWarningOrError("Download Resource Failed: {0}", url);
            Finish(null, LoadState.NotDownloaded);
        }
    }

    void Open(ResService.ResLoadInfo info)
    {
        State = LoadState.Opening;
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
        var resources = ResService.Instance;
        if (bundle != null) Finish(bundle);
        else if (info.IsDownload && !hasRetried && resources.CanReplaceDamaged(url))
        {
            // The downloaded file is corrupt. Clearing its record falls back to the packaged copy or downloads it again.
            hasRetried = true;
            resources.ForgetDownload(url);
            LoadBundleRes();
        }
        else
        {
            if (info.IsDownload) resources.NoteDamaged(url);
            Fail(FailureOf(info));
        }
    }

    string FailureOf(ResService.ResLoadInfo info)
    {
        string facts = $"\n->Resource Info:[{info}]";
        if (assetPRIType != AssetPRI.DownloadPRI_Layout)
            return "Load resource async failed." + facts + (info.Exist() ? ", \n mBundleRequest.isDone: True" : "");
        return info.Exist() ? $"Load resource from file failed, but resource exist\n->URL:[{url}]" : "Load resource from file failed." + facts;
    }

    void Fail(string message)
    {
        Debugger.LuaLog((int)LogLevel.LL_ERROR, message + "\n"); // with the script line that asked for the bundle
        Finish(null);
    }

    /// <summary>Frees the load slot, then tells the batches. One of them may release the others, or this bundle.</summary>
    void Finish(AssetBundle? bundle, LoadState failure = LoadState.Failed)
    {
        assetBundle = bundle;
        State = bundle is null ? failure : LoadState.Open;
        BatchManager.instance.OnOneWWWLoaderComplete();
        WWWLoaderBatch[] told = [.. waiting];
        waiting.Clear();
        foreach (var batch in told) batch.AfterEachLoaderCmpInvokeBatchCB();
    }
}
