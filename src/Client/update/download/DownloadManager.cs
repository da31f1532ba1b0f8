using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;

namespace Client.Update;

/// <param name="zipNames">The archives of a batch that had archives.</param>
public delegate void DownloadAllComplete(DownloadResult result, string[]? zipNames);

/// <summary>
/// Downloads a batch of files, one after the other handed to the resource service, and answers once: when all are there, or
/// with the first that failed. A file of what is left lets the next start go on where this one was cut off.
/// </summary>
public sealed class DownloadManager : Singleton<DownloadManager>
{
    /// <summary>In the writable folder.</summary>
    public const string ResumeFile = "pack/rawpack/tmp_download.json";
    const int FilesBetweenSaves = 200;
    /// <summary>
    /// The resource service starts one download and finishes one per step. While the game runs that is one step per frame; an
    /// update has the frame to itself and takes this many. Watched by UpdateBenchmark.
    /// </summary>
    const int UpdateStepsPerFrame = 32;

    /// <summary>One order of files. What still arrives for an order that has ended counts for no other.</summary>
    sealed class Batch(DiffFileList files, DownloadAllComplete complete, bool isUpdate)
    {
        public readonly Queue<KeyValuePair<string, DataInfo>> Waiting = new(files.list);
        public readonly DiffFileList Unfinished = new(files);
        public readonly string[]? Archives = files.file_type == FileType.ZipFile ? [.. files.list.Keys] : null;
        public readonly DownloadAllComplete Complete = complete;
        public readonly FileType Type = files.file_type;
        /// <summary>What the game fetches is no update that the next start could go on with.</summary>
        public readonly bool IsUpdate = isUpdate;
        public int Finished;
    }

    readonly DownloadSpeed speed = new();
    readonly ResumeNotes notes = new();
    Batch? batch;
    /// <summary>Bytes of this batch that have come, and those of files that were here already.</summary>
    long downloaded, _sizeNoNeedDownload;
    /// <summary>What the service had counted when this last looked. Its counter starts over after 2 GiB.</summary>
    int _downloadSizeZeroPoint;

    static ResService Resources => ResService.Instance;

    // In MiB, and KB a second
    public float TotalDownSize { get; set; }
    public float ShowDownSize => ToMegabytes(downloaded + _sizeNoNeedDownload);
    public float ShowDownSpeed => speed.Average;
    public float GetTotalDownSize() => TotalDownSize;
    public float GetShowDownSize() => ShowDownSize;
    public float GetShowDownSpeed() => ShowDownSpeed;

    /// <summary>Forgets the batch without an answer.</summary>
    public void Reset()
    {
        batch = null;
        (TotalDownSize, downloaded, _sizeNoNeedDownload) = (0, 0, 0);
        _downloadSizeZeroPoint = Resources.GetDownloadSizeForProgress();
        speed.Reset();
    }

    public void AddBatchDownload(DiffFileList list, DownloadAllComplete allCallback, FileType fileType)
    {
        JLog.Log("need to download: {0} M", ToMegabytes(list.size));
        Begin(new(list) { file_type = fileType }, allCallback, list.size, isUpdate: true);
    }

    /// <summary>Files of the server's list, for the game.</summary>
    public void AddBatchDownload(IEnumerable<string> names, int size, DownloadAllComplete allCallback, FileType fileType)
    {
        var files = new DiffFileList { file_type = fileType };
        foreach (string name in names.Select(static name => name.Trim()))
            files.Add(name, new() { md5 = Resources.GetRemoteResMd5(name), version = Resources.GetRemoteResVersion(name) });
        Begin(files, allCallback, size, isUpdate: false);
    }

    void Begin(DiffFileList files, DownloadAllComplete complete, long size, bool isUpdate)
    {
        var displaced = batch;
        Reset();
        TotalDownSize = ToMegabytes(size);
        if (files.list.Count == 0) complete(DownloadResult.SUCCESS, null);
        else batch = new(files, complete, isUpdate);
        // A scene switch may be waiting for it, and would wait for ever.
        if (displaced is { IsUpdate: false }) displaced.Complete(DownloadResult.FAILED, null);
    }

    /// <summary>Once per frame, before the resource service.</summary>
    public void Update()
    {
        notes.Settle();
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

    void Request(Batch order, string name, DataInfo file)
    {
        var request = new DownResInfo
        {
            Path = name, md5 = file.md5, priority = file.priority, version = file.version, size = file.size,
            OutputPath = Locations.Writable(name), FileType = order.Type,
            Callback = finished => EachFileDownloadComplete(order, name, finished),
        };
        if (!File.Exists(request.OutputPath) || Resources.NeedsDownload(name, file))
        {
            Resources.CreateNewLoadQuest(request);
            return;
        }
        request.Result = DownloadResult.SUCCESS;
        _sizeNoNeedDownload += file.size > 0 ? file.size : Resources.GetRemoteResSize(name);
        EachFileDownloadComplete(order, name, request);
    }

    void EachFileDownloadComplete(Batch order, string name, DownResInfo finished)
    {
        if (order != batch) return;
        if (finished.Result != DownloadResult.SUCCESS)
        {
            End(order, finished.Result);
            return;
        }
        order.Unfinished.Remove(name);
        if (order.Unfinished.list.Count == 0) End(order, DownloadResult.SUCCESS);
        else if (++order.Finished % FilesBetweenSaves == 0 && order.IsUpdate) notes.Save(order.Unfinished, ClientInfo.remoteResVersion);
    }

    /// <summary>The answer may order the next batch.</summary>
    void End(Batch order, DownloadResult result)
    {
        batch = null;
        order.Complete(result, result == DownloadResult.SUCCESS ? order.Archives : null);
        if (batch is null) Reset();
    }

    /// <summary>In steps of 1/128.</summary>
    static float ToMegabytes(long bytes) => (bytes >> 13) / 128f;
}
