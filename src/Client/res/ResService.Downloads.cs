using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Res;

// The service's download API.
sealed partial class ResService : IDownloadOwner
{
    readonly ResDownloads downloads;
    readonly MissingFiles missing;
    /// <summary>An update has begun and not ended. It may bring other file lists.</summary>
    internal bool IsUpdating { get; private set; }

    /// <summary>What the game has asked for in vain.</summary>
    internal FailedDownloads FailedDownloads { get; }

    /// <summary>Whether to verify every download against the MD5 in the server's list.</summary>
    public bool BCheckMd5 { get; set; } = true;
    public int ResDownloadTimeoutSecond { get; set => field = value < 1 ? 120 : value; } = 120;
    int IDownloadOwner.MaxRetryTime => ResDownloads.m_download_max_retry_time;

    public int GetDownloadSizeForSpeed() => downloads.GetDownloadSizeForSpeed();
    public int GetDownloadSizeForProgress() => downloads.GetDownloadSizeForProgress();

    public void Start() => downloads.Start();
    /// <summary>Once per frame.</summary>
    public void Update(float deltaTime)
    {
        downloads.Update();
        if (!IsUpdating) FailedDownloads.Update();
    }

    /// <summary>
    /// Downloads a file from the server's list. The callback runs exactly once, in a later <see cref="Update"/>, on success or
    /// failure.
    /// </summary>
    public void CreateNewLoadQuest(string path, AssetPRI priority, DownloadFileCompleteCallback? callback)
    {
        // If the update was skipped, the downloads have not been started yet.
        if (!downloads.IsStarted) Start();
        path = Locations.Normalize(path);
        downloads.Add(new()
        {
            Path = path, priority = (int)priority, md5 = GetRemoteResMd5(path), version = GetRemoteResVersion(path),
            size = GetRemoteResSize(path), IsBufferedInMemory = true, Callback = callback,
        }, isOfGame: priority <= AssetPRI.DownloadPRI_Low);
    }

    /// <summary>
    /// For update batches, which know each file's size. A stop cancels the callback, because the update restarts
    /// by itself.
    /// </summary>
    public void CreateNewLoadQuest(DownResInfo request)
    {
        if (!downloads.IsStarted) Start();
        downloads.Add(request, isOfGame: false);
    }

    /// <summary>Whether another download of a file that does not open may help. If not, the next update check may bring another list.</summary>
    internal bool CanReplaceDamaged(string path) => !downloads.IsUnavailable(path);
    /// <summary>Call when a file has been replaced and still does not open.</summary>
    internal void NoteDamaged(string path)
    {
        if (BCheckMd5) downloads.NoteDamaged(path);
    }

    /// <summary>Reports a finished download. Thread-safe.</summary>
    public void HttpDownloadComplete(DownResInfo request) => downloads.HttpDownloadComplete(request);

    /// <summary>Each thread exits after its current file. The next request restarts them.</summary>
    public void StopDownloadThread() => downloads.StopThreads();

    /// <summary>Cancels all pending downloads, for an update. Loads for the game wait for <see cref="ResumeDownloads"/>.</summary>
    public void StopDownloadOrWriteFile()
    {
        JLog.Log("[KeyPath]StopDownloadOrWriteFile");
        IsUpdating = true;
        missing.Pause();
        downloads.CancelAll();
    }

    /// <summary>
    /// Call when an update has ended, whether it changed anything or was skipped: the game's loads go on, with the new file list, and so does
    /// the background download.
    /// </summary>
    internal void ResumeDownloads()
    {
        IsUpdating = false;
        downloads.ForgetUnavailable();
        FailedDownloads.EndPauses();
        foreach (var load in downloads.TakeInterrupted())
            if (CheckIsNeedUpdate(load.Path)) CreateNewLoadQuest(load.Path, (AssetPRI)load.priority, load.Callback);
            else downloads.Answer(load.Callback, load.Path, DownloadResult.SUCCESS);
        if (!ClientInfo.IsFullPackage) missing.Resume();
    }

    /// <summary>Starts downloading the rest of the full package in the background. The first call fixes the thread count.</summary>
    public void StartDownLoadResSilence(int threadNum)
    {
        JLog.Log("[KeyPath] ResService.StartDownLoadResSilence  threadNum[{0}]", threadNum);
        downloads.StartBackground(threadNum);
        missing.Start();
    }

    /// <summary>Downloads that are already queued still complete.</summary>
    public void StopDownLoadResSilence() => missing.Stop();
    /// <summary>Puts a file ahead of the lists in the background download.</summary>
    public void AddPriorResInfo(string path) => missing.Add(path);
    /// <summary>Marks the package as full if no file is missing: at once, or over several frames.</summary>
    public void CheckRemainFileComplete(bool atOnce = false) => missing.Check(atOnce);

    /// <summary>Called at shutdown.</summary>
    public void OnDestroy()
    {
        StopDownloadOrWriteFile();
        downloads.End();
        CloseAllDB();
    }

    /// <summary>Records a complete file in the writable folder. Returns false if the record cannot be stored. Thread-safe.</summary>
    public bool UpdateRes(string path, int version, string md5) => written.RecordFile(path, version, md5);
    bool IDownloadOwner.BeginReplacing(string path, int version) => written.BeginReplacing(path, version);
    bool IDownloadOwner.Forget(string path) => written.Forget(path);

    /// <summary>Writes a file into the writable folder and records it, unverified; files from the server go through <see cref="FileInstaller"/>.</summary>
    public bool UpdateResData(string path, int version, string md5, byte[] data)
    {
        string? file = Paths.Below(Locations.WritableFolder, path);
        if (file is not null && FileHelperEx.WriteFile(data, file, needEncrypt: false)) return UpdateRes(path, version, md5);
        JLog.LogError("write to file failed\t\tpath[{0}]\tdstPath[{1}]", path, file);
        return false;
    }
}
