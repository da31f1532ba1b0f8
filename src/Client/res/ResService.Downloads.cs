using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Res;

// What other parts of the client ask for when files are to come from the server.
sealed partial class ResService : IDownloadOwner
{
    readonly ResDownloads downloads;
    readonly MissingFiles missing;

    /// <summary>The MD5 of every download is compared with that of the server's list.</summary>
    public bool BCheckMd5 { get; set; } = true;
    public int ResDownloadTimeoutSecond { get; set => field = value < 1 ? 120 : value; } = 120;
    int IDownloadOwner.MaxRetryTime => ResDownloads.m_download_max_retry_time;

    public int GetDownloadSizeForSpeed() => downloads.GetDownloadSizeForSpeed();
    public int GetDownloadSizeForProgress() => downloads.GetDownloadSizeForProgress();

    public void Start() => downloads.Start();
    /// <summary>Once per frame.</summary>
    public void Update(float deltaTime) => downloads.Update();

    /// <summary>
    /// Downloads a file of the server's list. The callback comes once, in a later <see cref="Update"/>, whatever happens:
    /// the result tells.
    /// </summary>
    public void CreateNewLoadQuest(string path, AssetPRI priority, DownloadFileCompleteCallback? callback)
    {
        // Where the update is skipped nobody else starts them.
        if (!downloads.IsStarted) Start();
        path = Locations.Normalize(path);
        downloads.Add(new()
        {
            Path = path, priority = (int)priority, md5 = GetRemoteResMd5(path), version = GetRemoteResVersion(path),
            size = GetRemoteResSize(path), IsHeldWhole = true, OutputPath = Locations.Writable(path), Callback = callback,
        }, isTold: priority <= AssetPRI.DownloadPRI_Low);
    }

    /// <summary>For batches, which know each file's size and place. The callback is not called after a stop: the update starts over by itself.</summary>
    public void CreateNewLoadQuest(DownResInfo request)
    {
        if (!downloads.IsStarted) Start();
        downloads.Add(request, isTold: false);
    }

    /// <summary>Takes a finished download. For any thread.</summary>
    public void HttpDownloadComplete(DownResInfo request) => downloads.HttpDownloadComplete(request);

    /// <summary>Each thread ends after its present file. They start again when somebody waits for a file.</summary>
    public void StopDownloadThread() => downloads.StopThreads();

    /// <summary>
    /// Forgets all that waits. The update and the background download, which start over by themselves, hear no more of it;
    /// whoever loads something for the game is told that it failed.
    /// </summary>
    public void StopDownloadOrWriteFile()
    {
        JLog.Log("[KeyPath]StopDownloadOrWriteFile");
        missing.Stop();
        downloads.GiveUp();
    }

    /// <summary>Fetches what a full package still lacks while the game is played. The number of threads is that of the first call.</summary>
    public void StartDownLoadResSilence(int threadNum)
    {
        JLog.Log("[KeyPath] ResService.StartDownLoadResSilence  threadNum[{0}]", threadNum);
        downloads.StartBackground(threadNum);
        missing.Start();
    }

    /// <summary>What is queued already still comes.</summary>
    public void StopDownLoadResSilence() => missing.Stop();
    /// <summary>Has a file fetched before those of the lists.</summary>
    public void AddPriorResInfo(string path) => missing.Add(path);
    /// <summary>Looks whether anything is missing still; if not, the package is a full one.</summary>
    public void CheckRemainFileComplete() => missing.Check();

    /// <summary>At the end of the program.</summary>
    public void OnDestroy()
    {
        StopDownloadOrWriteFile();
        downloads.End();
        CloseAllDB();
    }

    /// <summary>Records a file that has been written. False when the record could not be stored. For any thread.</summary>
    public bool UpdateRes(string path, int version, string md5) => written.Record(path, version, md5);

    /// <summary>Writes a file into the writable folder and records it, unverified; files from the server go through <see cref="FileInstaller"/>.</summary>
    public bool UpdateResData(string path, int version, string md5, byte[] data)
    {
        string? file = Paths.Below(Locations.WritableFolder, path);
        if (file is not null && FileHelperEx.WriteFile(data, file, needEncrypt: false)) return UpdateRes(path, version, md5);
        JLog.LogError("write to file failed\t\tpath[{0}]\tdstPath[{1}]", path, file);
        return false;
    }
}
