using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// Downloads resource files on worker threads. Each download ends in exactly one record that goes back to the owner, in a
/// frame of its own: the file is whole and stored, or the result says why not.
/// </summary>
public sealed partial class WWWDownloader2
{
    /// <summary>The number of workers unless the start names one.</summary>
    public static int threadNum => HttpAccessor.threadNum;
    public static int threadStackSize => HttpAccessor.threadStackSize;
    /// <summary>Larger files go straight to the disk, and a download that was cut goes on where it stopped.</summary>
    public static int sizeAllowResumeDownload = 10 * 1024 * 1024;
    public static int downloadBufferSize = 32 * 1024;

    /// <summary>The downloader's own copy of the caller's record.</summary>
    public sealed class DownResInfoEx : DownResInfo
    {
        public int Id;
        public string Url = "";
        public int ThreadId;
        public string Error = "";
    }

    readonly IDownloadOwner owner;
    readonly RequestWorkers<DownResInfoEx, DownResInfoEx> workers;
    int _requestId;
    int _downloadSizeForSpeed, _downloadSizeForProgress;

    public WWWDownloader2(IDownloadOwner owner)
    {
        this.owner = owner;
        workers = new(Download, "[KeyPath] Download thread {0} stop");
    }

    public void Start() => Start(threadNum);
    /// <summary>Also after a stop: what was left over goes on.</summary>
    public void Start(int threadCount) => workers.Start(threadCount, threadStackSize);

    /// <summary>Off, workers end after their present file; a large one stops at once and can be resumed.</summary>
    public void SetThreadStartFlag(bool flag) => workers.IsRunning = flag;

    public void OnDestroy()
    {
        JLog.Log("WWWDownloader2 OnDestroy");
        workers.IsRunning = false;
    }

    /// <summary>The caller's record stays as it is. A retry goes to the backup server.</summary>
    public int StartRequestGetEx(DownResInfo request)
    {
        var record = new DownResInfoEx
        {
            priority = request.priority, md5 = request.md5, version = request.version, size = request.size,
            Path = request.Path, RetryTime = request.RetryTime, Callback = request.Callback, Result = request.Result,
            Buffer = request.Buffer, OutputPath = request.OutputPath, FileType = request.FileType, IsHeldWhole = request.IsHeldWhole,
            Id = GetRequestId(), Url = Locations.DownloadUrl(request.Path, request.RetryTime > 0),
        };
        JLog.Log("[key-path]WWWDownloader2 Request Enqueue {0}", UrlText.Shown(record.Url));
        workers.Add(record);
        return record.Id;
    }

    /// <summary>Once per frame, on the main thread.</summary>
    public void OnUpdate()
    {
        if (workers.TryTakeFinished(out var record)) owner.HttpDownloadComplete(record);
    }

    public int GetRequestId() => _requestId++;
    /// <summary>Bytes that came over the network. Only differences mean something.</summary>
    public int GetDownloadSizeForSpeed() => _downloadSizeForSpeed;
    /// <summary>Bytes of files that are done or under way, with what earlier runs had fetched. Only differences mean something.</summary>
    public int GetDownloadSizeForProgress() => _downloadSizeForProgress;

    void Download(DownResInfoEx record, int worker)
    {
        record.ThreadId = worker;
        bool resumable = record.size > sizeAllowResumeDownload && !record.IsHeldWhole;
        try
        {
            record.Result = resumable ? FetchToFile(record) : FetchToMemory(record);
        }
        catch (Exception e)
        {
            if (e is HttpFailure) JLog.Log("http request WebException {0} error {1}", record.Path, e.Message);
            else if (resumable) JLog.Log("http request Exception path[{0}] error[{1}] stacktrace[{2}]", record.Path, e.Message, e.StackTrace);
            else
            {
                JLog.Log("http request Exception {0} error {1}", record.Path, e.Message);
                JLog.Log(e.StackTrace);
            }
            (record.Error, record.Result) = (e.Message, DownloadResult.FAILED);
        }
        JLog.Log("WWWDownloader2 Response Enqueue url: {0} ThreadId:{1}", record.Path, Environment.CurrentManagedThreadId);
        workers.Finish(record);
    }

    HttpReply Ask(HttpRequestMessage message) => HttpReply.Open(message, owner.ResDownloadTimeoutSecond * 1000);

    /// <summary>Whether what came is what the list of files names. Without a check the size alone tells.</summary>
    bool Verify(DownResInfoEx record, string md5, bool sizeFits)
    {
        bool isChecked = owner.BCheckMd5 || IsExecuted(record.Path);
        if (isChecked ? md5 == record.md5.ToLowerInvariant() : sizeFits)
        {
            record.md5 = md5;
            return true;
        }
        JLog.Log("[KeyPath]md5 error    path[{0}]   need_to_public_md5[{1}] really_download_md5[{2}]", record.Path, record.md5, md5);
        return false;
    }

    /// <summary>
    /// Scripts, their archives, the logic module, and bundles, which hold shaders and what objects do, also when they come in
    /// the database of resources. They are verified whatever the configuration says.
    /// </summary>
    internal static bool IsExecuted(string path) =>
        executed.Any(end => path.EndsWith(end, StringComparison.OrdinalIgnoreCase));

    static readonly string[] executed = [".pak", ".lua", ".ebon3d", "jwdb", "/kro.bytes"];
}
