using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;

namespace Client.Update;

/// <param name="zipNames">The archive names of a successful archive batch, otherwise null.</param>
public delegate void DownloadAllComplete(DownloadResult result, string[]? zipNames);

/// <summary>
/// Downloads a batch of files through the resource service and calls back once: when all have arrived, or with the first
/// failure. During an update it keeps a resume file of the unfinished files.
/// </summary>
public sealed class DownloadManager : Singleton<DownloadManager>
{
    /// <summary>In the writable folder.</summary>
    public const string ResumeFile = "pack/rawpack/tmp_download.json";
    const int FilesBetweenSaves = 200;
    /// <summary>
    /// The resource service starts one download and finishes one per step. While the game runs that is one step per frame. An update
    /// has the frame to itself and takes this many: with one, 20,000 small files would take 11 minutes. Watched by UpdateBenchmark.
    /// </summary>
    const int UpdateStepsPerFrame = 32;

    /// <summary>Results that arrive after a batch has ended are ignored: they never count for the next one.</summary>
    sealed class Batch(DiffFileList files, DownloadAllComplete complete, bool isUpdate)
    {
        public readonly Queue<KeyValuePair<string, DataInfo>> Waiting = new(files.list);
        public readonly DiffFileList Unfinished = new(files);
        public readonly string[]? Archives = files.file_type == FileType.ZipFile ? [.. files.list.Keys] : null;
        public readonly DownloadAllComplete Complete = complete;
        public readonly FileType Type = files.file_type;
        /// <summary>False for a batch of the running game, which writes no resume file.</summary>
        public readonly bool IsUpdate = isUpdate;
        public int Finished;
    }

    readonly DownloadSpeed speed = new();
    readonly ResumeFileWriter resumeFile = new();
    Batch? batch;
    /// <summary>Those of the running game that an update has stopped. They begin again when it has ended.</summary>
    readonly Queue<Batch> stopped = [];
    /// <summary>Bytes downloaded for this batch, and bytes of files that were installed already.</summary>
    long downloaded, _sizeNoNeedDownload;
    /// <summary>The service's progress counter when it was last read. It wraps around after 2 GiB.</summary>
    int _downloadSizeZeroPoint;

    static ResService Resources => ResService.Instance;

    // In MiB and KB/s
    public float TotalDownSize { get; set; }
    public float ShowDownSize => ToMegabytes(downloaded + _sizeNoNeedDownload);
    public float ShowDownSpeed => speed.Average;
    public float GetTotalDownSize() => TotalDownSize;
    public float GetShowDownSize() => ShowDownSize;
    public float GetShowDownSpeed() => ShowDownSpeed;

    /// <summary>Drops the batch, for an update that begins.</summary>
    public void Reset()
    {
        if (batch is { IsUpdate: false }) stopped.Enqueue(batch);
        Clear();
    }

    void Clear()
    {
        batch = null;
        TotalDownSize = 0;
        downloaded = 0;
        _sizeNoNeedDownload = 0;
        _downloadSizeZeroPoint = Resources.GetDownloadSizeForProgress();
        speed.Reset();
    }

    public void AddBatchDownload(DiffFileList list, DownloadAllComplete allCallback, FileType fileType)
    {
        JLog.Log("need to download: {0} M", ToMegabytes(list.size));
        Begin(new(list) { file_type = fileType }, allCallback, list.size, isUpdate: true);
    }

    /// <summary>For the running game: files of the remote list, by name.</summary>
    public void AddBatchDownload(IEnumerable<string> names, int size, DownloadAllComplete allCallback, FileType fileType)
    {
        var files = new DiffFileList { file_type = fileType };
        foreach (string name in names.Select(static name => name.Trim()))
            files.Add(name, new() { md5 = Resources.GetRemoteResMd5(name), version = Resources.GetRemoteResVersion(name) });
        Begin(files, allCallback, size, isUpdate: false);
    }

    void Begin(DiffFileList files, DownloadAllComplete complete, long size, bool isUpdate)
    {
        if (!isUpdate && batch is { IsUpdate: true })
        {
            stopped.Enqueue(new(files, complete, isUpdate));
            return;
        }
        if (isUpdate) Reset();
        var displaced = batch;
        Clear();
        TotalDownSize = ToMegabytes(size);
        if (files.list.Count == 0) complete(DownloadResult.SUCCESS, null);
        else batch = new(files, complete, isUpdate);
        displaced?.Complete(DownloadResult.FAILED, null); // a scene switch may wait for it
    }

    /// <summary>Once per frame, before the resource service.</summary>
    public void Update()
    {
        resumeFile.Update();
        if (batch is null && UpdateControllerEx.Instance.isUpdateFinish && stopped.TryDequeue(out var next)) BeginAgain(next);
        if (batch is null) return;
        CountProgress();
        speed.Measure(Time.RealNow, Resources.GetDownloadSizeForSpeed());
        RequestNext();
        for (int step = 1; step < UpdateStepsPerFrame && batch is { IsUpdate: true }; step++)
        {
            Resources.Update(0);
            RequestNext();
        }
    }

    /// <summary>The update may have brought some of the files, or a newer list of them.</summary>
    void BeginAgain(Batch lost)
    {
        var needed = new List<string>();
        int size = Resources.BatchEnsureFileList(lost.Unfinished.list.Keys, needed);
        AddBatchDownload(needed, size, lost.Complete, lost.Type);
    }

    void RequestNext()
    {
        if (batch is not null && batch.Waiting.TryDequeue(out var next)) Request(batch, next.Key, next.Value);
    }

    void CountProgress()
    {
        int counted = Resources.GetDownloadSizeForProgress();
        downloaded += unchecked(counted - _downloadSizeZeroPoint);
        _downloadSizeZeroPoint = counted;
    }

    void Request(Batch target, string name, DataInfo file)
    {
        int priority = Math.Min(file.priority, (int)AssetPRI.DownloadPRI_Low); // a lower one would wait for the background download
        var request = new DownResInfo
        {
            Path = name, md5 = file.md5, priority = priority, version = file.version, size = file.size,
            FileType = target.Type,
            Callback = finished => EachFileDownloadComplete(target, name, finished),
        };
        // Only its digest shows which release an archive belongs to: the downloader compares it.
        bool isInstalled = target.Type == FileType.NormalFile && File.Exists(WritableFolder.DestinationOf(name)) && !Resources.NeedsDownload(name, file)
            && !IsUnrecordedList(name);
        if (!isInstalled)
        {
            Resources.CreateNewLoadQuest(request);
            return;
        }
        request.Result = DownloadResult.SUCCESS;
        _sizeNoNeedDownload += file.size > 0 ? file.size : Resources.GetRemoteResSize(name);
        EachFileDownloadComplete(target, name, request);
    }

    /// <summary>A server list that came with an archive, of any release. It has no record, so it would pass for the package's version.</summary>
    static bool IsUnrecordedList(string name) => ServerLists.Paths.Contains(name) && Resources.GetDownloadedMd5(name) is null;

    void EachFileDownloadComplete(Batch target, string name, DownResInfo finished)
    {
        if (target != batch) return;
        if (finished.Result != DownloadResult.SUCCESS)
        {
            End(target, finished.Result);
            return;
        }
        target.Unfinished.Remove(name);
        if (target.Unfinished.list.Count == 0) End(target, DownloadResult.SUCCESS);
        else if (++target.Finished % FilesBetweenSaves == 0 && target.IsUpdate) resumeFile.Save(target.Unfinished, ClientInfo.remoteResVersion);
    }

    /// <summary>The callback may start the next batch.</summary>
    void End(Batch target, DownloadResult result)
    {
        batch = null;
        target.Complete(result, result == DownloadResult.SUCCESS ? target.Archives : null);
        if (batch is null) Clear();
    }

    /// <summary>In steps of 1/128.</summary>
    static float ToMegabytes(long bytes) => (bytes >> 13) / 128f;
}
