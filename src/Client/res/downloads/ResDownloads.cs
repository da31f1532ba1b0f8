using Client.Core;
using Client.Net;
using EbonEngine;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Res;

/// <summary>
/// The download queue, with priorities and retries. Requests for the same file share one download, and each gets exactly one
/// callback, in a later <see cref="Update"/>.
/// </summary>
/// <param name="owner">Stores the files.</param>
sealed class ResDownloads(IDownloadOwner owner)
{
    /// <summary>Background downloads also wait while this many files are in flight.</summary>
    const int m_download_thread_num = 6;
    /// <summary>The number of retries after the first attempt.</summary>
    public const int m_download_max_retry_time = 3;

    readonly WWWDownloader2 m_downloader2 = new(owner);
    /// <summary>Made by the first background download.</summary>
    WWWDownloader2? m_back_downloader2;
    int backgroundThreads;
    /// <summary>Whether Update processes the queue, and whether the download threads are running.</summary>
    bool bDownloadFile, threadsRun;

    /// <summary>The callbacks that wait for each path.</summary>
    readonly Dictionary<string, List<Waiting>> m_res_request_map = [];
    /// <summary>Paths in flight, with the downloader's request id.</summary>
    readonly Dictionary<string, int> m_downloading_list2 = [];
    readonly PriorityQueue<DownResInfo, ulong> m_unhandle_res_request_list = new(), m_unhandle_back_res_request_list = new();
    /// <summary>The requests in the background queue, by path.</summary>
    readonly Dictionary<string, DownResInfo> waitingInBackground = [];
    /// <summary>Requests made after a stop, for paths whose earlier download is still in flight.</summary>
    readonly Dictionary<string, DownResInfo> askedSinceStop = [];
    ulong m_res_request_handle_count;

    readonly Queue<DownResInfo> m_finish_queue = new();
    readonly Lock m_finish_queue_locker = new();
    /// <summary>Cancelled requests, whose failure callbacks run in the next frame.</summary>
    readonly Queue<(DownloadFileCompleteCallback Callback, DownResInfo Request)> cancelled = new();
    string m_jwdb_res_name = "";

    /// <param name="NotifyOnCancel">The callback also runs when all downloads are cancelled.</param>
    readonly record struct Waiting(DownloadFileCompleteCallback Callback, bool NotifyOnCancel);

    /// <summary>Called once, when nothing is left to download.</summary>
    public Action? allResDownloadCallback { get; set; }

    public bool IsStarted => bDownloadFile;

    public int GetDownloadSizeForSpeed() => m_downloader2.GetDownloadSizeForSpeed();
    public int GetDownloadSizeForProgress() => m_downloader2.GetDownloadSizeForProgress();

    public void Start()
    {
        JLog.Log("Use {0} thread to download file", m_download_thread_num);
        StartThreads();
        bDownloadFile = true;
    }

    /// <summary>Starts the background download threads. The first call fixes their number.</summary>
    public void StartBackground(int threads)
    {
        if (m_back_downloader2 is null)
        {
            m_back_downloader2 = new(owner);
            backgroundThreads = threads;
        }
        m_back_downloader2.Start(backgroundThreads);
    }

    /// <param name="notifyOnCancel">Whether the callback also runs when all downloads are cancelled.</param>
    public void Add(DownResInfo request, bool notifyOnCancel)
    {
        string path = request.Path = Locations.Normalize(request.Path);
        if (path.EndsWith("jwdb", StringComparison.Ordinal)) SendToDataDatabase(request);
        else if (request.OutputPath.Length == 0) request.OutputPath = Locations.Writable(path);
        bool isFirst = AddWaiting(request, notifyOnCancel);
        if (Paths.Below(Locations.WritableFolder, path) is null)
        {
            JLog.LogError("the path {0} leads out of the writable folder and is not downloaded", path);
            request.Result = DownloadResult.FAILED;
            request.RetryTime = m_download_max_retry_time;
            if (isFirst) HttpDownloadComplete(request);
        }
        else if (m_downloading_list2.ContainsKey(path))
        {
            if (isFirst) askedSinceStop.Add(path, request);
        }
        else if (isFirst && request.priority > (int)AssetPRI.DownloadPRI_Low)
        {
            waitingInBackground.Add(path, request);
            m_unhandle_back_res_request_list.Enqueue(request, CombineLoadPriority(request.priority));
        }
        else if (isFirst) Enqueue(request);
        else if (request.priority <= (int)AssetPRI.DownloadPRI_Low && waitingInBackground.Remove(path, out var waiting))
        {
            m_unhandle_back_res_request_list.Remove(waiting, out _, out _);
            Enqueue(request);
        }
    }

    /// <summary>Reports a finished download. Thread-safe.</summary>
    public void HttpDownloadComplete(DownResInfo request)
    {
        JLog.Log("HttpDownloadComplete: {0}", request.Path);
        lock (m_finish_queue_locker) m_finish_queue.Enqueue(request);
    }

    /// <summary>Once per frame: starts at most one foreground and one background download, and runs due callbacks.</summary>
    public void Update()
    {
        if (!bDownloadFile) return;
        while (cancelled.TryDequeue(out var answer)) InvokeCallback(answer.Callback, answer.Request);
        if (m_res_request_map.Count == 0 && m_downloading_list2.Count == 0 && allResDownloadCallback is { } complete)
        {
            allResDownloadCallback = null;
            complete();
        }
        if (m_res_request_map.Count > 0 && !threadsRun) StartThreads();

        if (m_unhandle_res_request_list.TryDequeue(out var next, out _)) Send(next, m_downloader2);
        if (m_downloading_list2.Count < m_download_thread_num && m_back_downloader2 is not null
            && m_unhandle_back_res_request_list.TryDequeue(out next, out _))
        {
            waitingInBackground.Remove(next.Path);
            Send(next, m_back_downloader2);
        }
        m_downloader2.OnUpdate();
        m_back_downloader2?.OnUpdate();
        while (TryTakeFinished(out var finished)) Finish(finished);
    }

    /// <summary>Each thread exits after its current file. The next request restarts them.</summary>
    public void StopThreads()
    {
        JLog.Log("[KeyPath] stop download thread");
        threadsRun = false;
        m_downloader2.SetThreadStartFlag(false);
        m_back_downloader2?.SetThreadStartFlag(false);
    }

    /// <summary>
    /// Cancels all pending downloads. Loads for the game get a failure callback. The update and the background download get none,
    /// because they restart by themselves.
    /// </summary>
    public void CancelAll()
    {
        allResDownloadCallback = null;
        foreach (var (path, waiting) in m_res_request_map)
            foreach (var (callback, notifyOnCancel) in waiting)
                if (notifyOnCancel) cancelled.Enqueue((callback, new() { Path = path, Result = DownloadResult.FAILED }));
        m_res_request_map.Clear();
        m_unhandle_res_request_list.Clear();
        m_unhandle_back_res_request_list.Clear();
        waitingInBackground.Clear();
        askedSinceStop.Clear();
        while (TryTakeFinished(out var finished)) m_downloading_list2.Remove(finished.Path);
        StopThreads();
        m_downloader2.CancelAll();
        m_back_downloader2?.CancelAll();
    }

    /// <summary>Called at shutdown.</summary>
    public void End()
    {
        CancelAll();
        m_downloader2.OnDestroy();
        m_back_downloader2?.OnDestroy();
    }

    /// <summary>Returns whether this is the first request for the path.</summary>
    bool AddWaiting(DownResInfo request, bool notifyOnCancel)
    {
        bool isFirst = !m_res_request_map.TryGetValue(request.Path, out var waiting);
        if (isFirst) m_res_request_map.Add(request.Path, waiting = []);
        if (request.Callback is { } callback && !waiting!.Exists(other => other.Callback == callback))
            waiting.Add(new(callback, notifyOnCancel));
        return isFirst;
    }

    void SendToDataDatabase(DownResInfo request)
    {
        if (m_jwdb_res_name.Length > 0 && m_jwdb_res_name != request.Path)
            JLog.LuaLog(LogLevel.LL_ERROR, $"there are more than one jwdb to download. last[{m_jwdb_res_name}]\tcurrent[{request.Path}]");
        m_jwdb_res_name = request.Path;
        request.OutputPath = DataDatabase.FilePath;
        JLog.Log("res end with 'jwdb', download to other path. res[{0}]\toutputPath[{1}]", request.Path, request.OutputPath);
    }

    void Enqueue(DownResInfo request) => m_unhandle_res_request_list.Enqueue(request, CombineLoadPriority(request.priority));

    /// <summary>The queue key: priority first, then request order.</summary>
    ulong CombineLoadPriority(int priority) => (ulong)priority << 56 | ++m_res_request_handle_count;

    void Send(DownResInfo request, WWWDownloader2 downloader) =>
        m_downloading_list2[request.Path] = downloader.StartRequestGetEx(request);

    void Finish(DownResInfo request)
    {
        m_downloading_list2.Remove(request.Path);
        if (askedSinceStop.Remove(request.Path, out var wanted) && !Satisfies(request, wanted))
        {
            Enqueue(wanted); // the stop aborted this download, or the server now has a newer file
            return;
        }
        if (!m_res_request_map.TryGetValue(request.Path, out var waiting))
        {
            JLog.Log("[key-path] ResService callback error, not in callback queue  {0}", request.Path);
            return;
        }
        if (request.Result != DownloadResult.SUCCESS && request.RetryTime < m_download_max_retry_time)
        {
            request.RetryTime++;
            Enqueue(request);
            JLog.Log("[key-path] Retry_Download_Resource: {0}", request.Path);
            return;
        }
        // Remove the entry first: a callback may request the same path again.
        m_res_request_map.Remove(request.Path);
        foreach (var (callback, _) in waiting) InvokeCallback(callback, request);
    }

    static bool Satisfies(DownResInfo finished, DownResInfo wanted) => finished.Result == DownloadResult.SUCCESS
        && finished.version == wanted.version && finished.md5.Equals(wanted.md5, StringComparison.OrdinalIgnoreCase);

    static void InvokeCallback(DownloadFileCompleteCallback callback, DownResInfo request)
    {
        try
        {
            callback(request);
        }
        catch (Exception e)
        {
            JLog.LogError("who waited for {0} failed: {1}", request.Path, e);
        }
    }

    bool TryTakeFinished(out DownResInfo request)
    {
        lock (m_finish_queue_locker) return m_finish_queue.TryDequeue(out request!);
    }

    void StartThreads()
    {
        threadsRun = true;
        m_downloader2.Start(m_download_thread_num);
        m_back_downloader2?.Start(backgroundThreads);
    }
}
