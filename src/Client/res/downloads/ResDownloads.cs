using Client.Core;
using Client.Net;
using EbonEngine;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Res;

/// <summary>
/// The download queue, with priorities and retries. Requests for the same file share one download, which calls each distinct
/// callback once, in a later <see cref="Update"/>, unless <see cref="CancelAll"/> comes first.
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

    /// <summary>By path, from the first request until the callbacks run.</summary>
    readonly Dictionary<string, Download> m_res_request_map = [];
    readonly PriorityQueue<Download, ulong> m_unhandle_res_request_list = new(), m_unhandle_back_res_request_list = new();
    ulong m_res_request_handle_count;
    int inFlight;

    readonly Queue<DownResInfo> m_finish_queue = new();
    readonly Lock m_finish_queue_locker = new();
    /// <summary>Answers to requests that need no download. Their callbacks run in the next frame.</summary>
    readonly Queue<DownResInfo> answers = new();
    /// <summary>The game's requests that were cancelled.</summary>
    List<DownResInfo> interrupted = [];
    /// <summary>Files that the server does not have as its list says, that cannot be stored, or that are damaged as listed.</summary>
    readonly HashSet<string> unavailable = [];
    string m_jwdb_res_name = "";

    /// <summary>What is known of one path.</summary>
    sealed class Download(DownResInfo request)
    {
        public DownResInfo Request = request;
        public State State;
        public readonly List<Waiting> Callbacks = [];
    }

    enum State
    {
        Queued, QueuedInBackground, InFlight,
        /// <summary>In flight for a request that was cancelled.</summary>
        Cancelled,
        /// <summary>The same, and requested again: the result counts only if it is the file that is wanted now.</summary>
        RequestedAgain,
    }

    /// <param name="IsOfGame">The request outlives a cancellation.</param>
    readonly record struct Waiting(DownloadFileCompleteCallback Callback, bool IsOfGame);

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
            backgroundThreads = Math.Max(threads, 1); // a file that waits for none would hold up the game's own loads
        }
        m_back_downloader2.Start(backgroundThreads);
    }

    /// <param name="isOfGame">The request outlives <see cref="CancelAll"/>.</param>
    public void Add(DownResInfo request, bool isOfGame)
    {
        string path = request.Path = Locations.Normalize(request.Path);
        if (path.EndsWith("jwdb", StringComparison.Ordinal)) NoteDatabase(path);
        request.OutputPath = WritableFolder.DestinationOf(path);
        if (Paths.Below(Locations.WritableFolder, path) is null)
        {
            JLog.LogError("the path {0} leads out of the writable folder and is not downloaded", path);
            Answer(request.Callback, path, DownloadResult.FAILED);
            return;
        }
        if (!m_res_request_map.TryGetValue(path, out var download))
        {
            m_res_request_map.Add(path, download = new(request));
            Enqueue(download, inBackground: request.priority > (int)AssetPRI.DownloadPRI_Low);
        }
        else if (download.State == State.Cancelled)
        {
            download.Request = request;
            download.State = State.RequestedAgain;
        }
        else if (download.State == State.QueuedInBackground && request.priority <= (int)AssetPRI.DownloadPRI_Low)
        {
            m_unhandle_back_res_request_list.Remove(download, out _, out _);
            download.Request = request;
            Enqueue(download, inBackground: false);
        }
        if (request.Callback is { } callback && !download.Callbacks.Exists(other => other.Callback == callback))
            download.Callbacks.Add(new(callback, isOfGame));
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
        while (answers.TryDequeue(out var answer)) InvokeCallback(answer.Callback!, answer);
        if (m_res_request_map.Count == 0 && allResDownloadCallback is { } complete)
        {
            allResDownloadCallback = null;
            complete();
        }
        if (!threadsRun && IsAnyWanted()) StartThreads();

        if (m_unhandle_res_request_list.TryDequeue(out var next, out _)) Send(next, m_downloader2);
        if (inFlight < m_download_thread_num && m_back_downloader2 is not null && m_unhandle_back_res_request_list.TryDequeue(out next, out _))
            Send(next, m_back_downloader2);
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
    /// Cancels all pending downloads without a callback. The update and the background download restart by themselves; the game's requests
    /// wait for <see cref="TakeInterrupted"/>.
    /// </summary>
    public void CancelAll()
    {
        allResDownloadCallback = null;
        foreach (var (path, download) in m_res_request_map)
        {
            // The game may have joined a background download.
            int priority = Math.Min(download.Request.priority, (int)AssetPRI.DownloadPRI_Low);
            foreach (var (callback, isOfGame) in download.Callbacks)
                if (isOfGame) interrupted.Add(new() { Path = path, priority = priority, Callback = callback });
            download.Callbacks.Clear();
            if (download.State is State.Queued or State.QueuedInBackground) m_res_request_map.Remove(path);
            else download.State = State.Cancelled;
        }
        m_unhandle_res_request_list.Clear();
        m_unhandle_back_res_request_list.Clear();
        StopThreads();
        m_downloader2.CancelAll();
        m_back_downloader2?.CancelAll();
    }

    /// <summary>The game's requests that were cancelled since the last call: their paths, priorities and callbacks.</summary>
    public List<DownResInfo> TakeInterrupted()
    {
        var taken = interrupted;
        interrupted = [];
        return taken;
    }

    /// <summary>Whether the last download has failed although the connection has not, or has brought a damaged file.</summary>
    public bool IsUnavailable(string path) => unavailable.Contains(path);
    /// <summary>Call when the listed file has been downloaded and does not open.</summary>
    public void NoteDamaged(string path) => unavailable.Add(path);
    /// <summary>Call when the server's list may have changed.</summary>
    public void ForgetUnavailable() => unavailable.Clear();

    /// <summary>Called at shutdown.</summary>
    public void End()
    {
        CancelAll();
        m_downloader2.OnDestroy();
        m_back_downloader2?.OnDestroy();
    }

    /// <summary>A loop without allocations: it is called in every frame of a full package, whose threads are stopped.</summary>
    bool IsAnyWanted()
    {
        foreach (var download in m_res_request_map.Values)
            if (download.State != State.Cancelled) return true;
        return false;
    }

    /// <summary>Answers a request without a download.</summary>
    public void Answer(DownloadFileCompleteCallback? callback, string path, DownloadResult result)
    {
        if (callback is not null) answers.Enqueue(new() { Path = path, Result = result, Callback = callback });
    }

    void NoteDatabase(string path)
    {
        if (m_jwdb_res_name.Length > 0 && m_jwdb_res_name != path)
            JLog.LuaLog(LogLevel.LL_ERROR, $"there are more than one jwdb to download. last[{m_jwdb_res_name}]\tcurrent[{path}]");
        m_jwdb_res_name = path;
        JLog.Log("res end with 'jwdb', download to other path. res[{0}]\toutputPath[{1}]", path, DataDatabase.FilePath);
    }

    void Enqueue(Download download, bool inBackground)
    {
        download.State = inBackground ? State.QueuedInBackground : State.Queued;
        var queue = inBackground ? m_unhandle_back_res_request_list : m_unhandle_res_request_list;
        queue.Enqueue(download, CombineLoadPriority(download.Request.priority));
    }

    /// <summary>The queue key: priority first, then request order.</summary>
    ulong CombineLoadPriority(int priority) => (ulong)priority << 56 | ++m_res_request_handle_count;

    void Send(Download download, WWWDownloader2 downloader)
    {
        download.State = State.InFlight;
        inFlight++;
        downloader.StartRequestGetEx(download.Request, RankOf(download));
    }

    /// <summary>
    /// What a window needs overtakes all that waits for a thread, its icons last. The map does not: on a slow line nothing else would come
    /// while a player walks.
    /// </summary>
    static int RankOf(Download download)
    {
        string path = download.Request.Path;
        var priority = (AssetPRI)download.Request.priority;
        if (priority >= AssetPRI.DownloadPRI_Low || path.Contains("/2dmap/") || !download.Callbacks.Exists(static waiting => waiting.IsOfGame)) return 2;
        if (priority is AssetPRI.DownloadPRI_Layout or AssetPRI.DownloadPRI_High) return 0;
        return path.Contains("/gui/") ? 1 : 2;
    }

    void Finish(DownResInfo request)
    {
        inFlight--;
        var download = m_res_request_map[request.Path];
        if (download.State == State.RequestedAgain && !Satisfies(request, download.Request))
        {
            Enqueue(download, inBackground: false); // the stop aborted this download, or the server now has a newer file
            return;
        }
        // The game requests a replaced file again later. An update and the background download do not, and the next attempt may bring it.
        bool isRequestedLater = download.Callbacks.Count > 0 && download.Callbacks.TrueForAll(static waiting => waiting.IsOfGame);
        if (request.AwaitsRetry && download.State == State.InFlight && !(request.IsReplaced && isRequestedLater))
        {
            request.RetryTime++;
            download.Request = request;
            Enqueue(download, inBackground: false);
            JLog.Log("[key-path] Retry_Download_Resource: {0}", request.Path);
            return;
        }
        if (download.State == State.Cancelled) JLog.Log("[key-path] ResService callback error, not in callback queue  {0}", request.Path);
        if (request.Result == DownloadResult.SUCCESS || request.MayComeLater) unavailable.Remove(request.Path);
        else unavailable.Add(request.Path);
        // Remove the entry first: a callback may request the same path again.
        m_res_request_map.Remove(request.Path);
        foreach (var (callback, _) in download.Callbacks) InvokeCallback(callback, request);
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
