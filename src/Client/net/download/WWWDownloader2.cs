using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// Downloads resource files on worker threads. Each download ends in exactly one record that goes back to the owner, one per
/// <see cref="OnUpdate"/>: the file is verified and stored, or the result says why not.
/// </summary>
public sealed partial class WWWDownloader2
{
    /// <summary>The number of workers for <see cref="Start()"/>.</summary>
    public static int threadNum => HttpAccessor.threadNum;
    public static int threadStackSize => HttpAccessor.threadStackSize;
    /// <summary>Larger files go straight to the disk, and an interrupted download is resumed.</summary>
    public static int sizeAllowResumeDownload = 10 * 1024 * 1024;
    public static int downloadBufferSize = 32 * 1024;
    /// <summary>After failures of the connection or the server the first retry does not wait, the second waits twice this time, and the third three times.</summary>
    internal static int retryPauseMilliseconds = 1000;

    /// <summary>The downloader's own copy of the caller's record.</summary>
    public sealed class DownResInfoEx : DownResInfo
    {
        public int Id;
        public string Url = "";
        public int ThreadId;
        public string Error = "";
        internal CancellationToken Cancellation;
    }

    readonly IDownloadOwner owner;
    readonly RequestWorkers<DownResInfoEx, DownResInfoEx> workers;
    CancellationTokenSource cancellation = new();
    int _requestId;
    int _downloadSizeForSpeed, _downloadSizeForProgress;

    public WWWDownloader2(IDownloadOwner owner)
    {
        this.owner = owner;
        workers = new(Download, "[KeyPath] Download thread {0} stop");
    }

    public void Start() => Start(threadNum);
    /// <summary>Also after a stop: queued requests are then processed.</summary>
    public void Start(int threadCount) => workers.Start(threadCount, threadStackSize);

    /// <summary>When false, workers end after their current file; a large one stops at once and can be resumed.</summary>
    public void SetThreadStartFlag(bool flag) => workers.IsRunning = flag;

    /// <summary>All downloads requested so far fail as soon as possible, whether they are running or queued.</summary>
    internal void CancelAll()
    {
        cancellation.Cancel();
        cancellation = new();
    }

    public void OnDestroy()
    {
        JLog.Log("WWWDownloader2 OnDestroy");
        workers.IsRunning = false;
    }

    /// <summary>The caller's record stays as it is. A retry skips the queue and goes to the backup server, if there is one.</summary>
    /// <param name="rank">Lower ranks come first; 0 skips the queue as well.</param>
    public int StartRequestGetEx(DownResInfo request, int rank = 2)
    {
        bool isRetry = request.RetryTime > 0;
        var record = new DownResInfoEx
        {
            priority = request.priority, md5 = request.md5, version = request.version, size = request.size,
            Path = request.Path, RetryTime = request.RetryTime, Callback = request.Callback, Result = request.Result,
            Buffer = request.Buffer, OutputPath = request.OutputPath, FileType = request.FileType, IsBufferedInMemory = request.IsBufferedInMemory,
            MayComeLater = request.MayComeLater, OtherMd5 = request.OtherMd5, Id = GetRequestId(), Cancellation = cancellation.Token,
            Url = Locations.DownloadUrl(request.Path, useBackup: isRetry && !string.IsNullOrEmpty(ClientInfo.resRootBak)),
        };
        JLog.Log("[key-path]WWWDownloader2 Request Enqueue {0}", UrlText.ForLog(record.Url));
        workers.Add(record, isRetry ? 0 : rank);
        return record.Id;
    }

    /// <summary>Once per frame, on the main thread.</summary>
    public void OnUpdate()
    {
        if (workers.TryTakeFinished(out var record)) owner.HttpDownloadComplete(record);
    }

    public int GetRequestId() => _requestId++;
    /// <summary>Bytes that came over the network. Only differences are meaningful.</summary>
    public int GetDownloadSizeForSpeed() => _downloadSizeForSpeed;
    /// <summary>Bytes of files that are finished or in flight, resumed parts included. Only differences are meaningful.</summary>
    public int GetDownloadSizeForProgress() => _downloadSizeForProgress;

    void Download(DownResInfoEx record, int worker)
    {
        record.ThreadId = worker;
        bool isResumable = record.size > sizeAllowResumeDownload && !record.IsBufferedInMemory;
        var failure = AttemptUntilAdmitted(record, isResumable);
        bool isOverload = failure is { IsOverload: true };
        // A large file keeps its downloaded part, and trying again is the player's choice.
        bool mayRetry = !isResumable || isOverload;
        record.AwaitsRetry = record.Result != DownloadResult.SUCCESS && mayRetry && record.RetryTime < owner.MaxRetryTime;
        // Only the first attempt counts: a retry may ask the backup server.
        if (record.RetryTime == 0) record.MayComeLater |= failure is { IsTransient: true };

        bool isSoonRetried = record.AwaitsRetry && failure is { IsTransient: true };
        // After an overload there has been a pause already. The first retry waits for nothing: on a line that drops some connections the pauses
        // of thousands of files would add up.
        if (isSoonRetried && !isOverload && record.RetryTime > 0) Pause(record, RetryPauseOf(record));
        JLog.Log("WWWDownloader2 Response Enqueue url: {0} ThreadId:{1}", record.Path, Environment.CurrentManagedThreadId);
        workers.Finish(record);
        // Keep this worker free while the main thread queues the retry: on a dead connection the next file would delay the retry by a whole
        // time-out.
        if (isSoonRetried) workers.AwaitUrgent(retryPauseMilliseconds / 2);
    }

    /// <summary>
    /// A server that limits connections or requests refuses some workers while it serves the others. Such a refusal is
    /// followed by a pause, and counts as a failed attempt only if no other download has made progress meanwhile.
    /// </summary>
    HttpFailure? AttemptUntilAdmitted(DownResInfoEx record, bool isResumable)
    {
        while (true)
        {
            int receivedBefore = Volatile.Read(ref _downloadSizeForSpeed);
            var failure = Attempt(record, isResumable);
            if (failure is not { IsOverload: true }) return failure;
            // Workers that were refused together must not retry together, or all but one are refused again.
            Pause(record, RetryPauseOf(record) + Random.Shared.Next(retryPauseMilliseconds / 2));
            bool othersProgress = Volatile.Read(ref _downloadSizeForSpeed) != receivedBefore;
            if (!othersProgress || !workers.IsRunning) return failure;
        }
    }

    /// <summary>Sets the record's result. Returns the failure if it was one of the HTTP exchange.</summary>
    HttpFailure? Attempt(DownResInfoEx record, bool isResumable)
    {
        record.Result = DownloadResult.FAILED;
        if (record.Cancellation.IsCancellationRequested) return null;
        try
        {
            record.Result = Fetch(record, isResumable);
            record.Error = "";
            return null;
        }
        catch (Exception e)
        {
            if (e is HttpFailure) JLog.Log("http request WebException {0} error {1}", record.Path, e.Message);
            else if (isResumable) JLog.Log("http request Exception path[{0}] error[{1}] stacktrace[{2}]", record.Path, e.Message, e.StackTrace);
            else
            {
                JLog.Log("http request Exception {0} error {1}", record.Path, e.Message);
                JLog.Log(e.StackTrace);
            }
            record.Error = e.Message;
            return e as HttpFailure;
        }
    }

    DownloadResult Fetch(DownResInfoEx record, bool isResumable)
    {
        var installer = new FileInstaller(owner, record);
        if (record.FileType == FileType.ZipFile && installer.IsInPlace())
        {
            Interlocked.Add(ref _downloadSizeForProgress, record.size);
            return DownloadResult.SUCCESS;
        }
        return isResumable ? FetchToFile(record, installer) : FetchToMemory(record, installer);
    }

    static int RetryPauseOf(DownResInfoEx record) => retryPauseMilliseconds * (record.RetryTime + 1);
    static void Pause(DownResInfoEx record, int milliseconds) => record.Cancellation.WaitHandle.WaitOne(milliseconds);

    HttpReply Send(HttpRequestMessage message, DownResInfoEx record) =>
        HttpReply.Open(message, owner.ResDownloadTimeoutSecond * 1000, record.Cancellation);
}
