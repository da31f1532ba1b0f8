using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Decodes images on worker threads. Add all images of a resource under one key, then start the key. Results arrive in the order
/// they were added, and <see cref="WebPConvert"/> turns them into textures, one per frame by default.
/// </summary>
sealed class TexDecoder : Singleton<TexDecoder>
{
    /// <summary>The limit on decoded images waiting for the main thread, each a few megabytes. At the limit the workers pause.</summary>
    const int MaxFinished = 32;
    const int MaxThreads = 16;

    readonly object gate = new();
    /// <summary>What is still to decode, by key.</summary>
    readonly Dictionary<string, Queue<TextureDecoderRequestInfo>> DecoderMap = new(20);
    readonly PriorityQueue<TexDecoderData, ulong> RequestPriorityQueue = new();
    readonly PriorityQueue<TexDecoderResult, ulong> ResponsPriorityeQueue = new();
    readonly List<Thread> _threads = [];
    int _currentThreadCount = 1;
    bool _threadStartFlag;
    ulong _requestId;

    /// <summary>A started key. It keeps its queue position until all its images are decoded.</summary>
    readonly record struct TexDecoderData(string KeyName, TexDecodeType DecodeType, TexDecodePriority PriType, ulong SortKey);

    /// <summary>Adds a model's image, to be assigned to the named material property.</summary>
    public static void AddMultiDecodeInfo(string name, string mainTextName, Material? mat, string mainTxtPropertyName, byte[]? mainTxt,
        string alphaTxtPropertyName, byte[]? alphaTxt, TextureCategory category, Action<string, TextureDecoderResponseInfo>? callback) =>
        Instance.AddDecodeRequestInfo(name, new()
        {
            Tex_name = mainTextName, mainTxtPropertyName = mainTxtPropertyName, Jpg_buf = mainTxt, Alpha_buf = alphaTxt,
            Mat = mat, category = category, Callback = callback,
        });

    public static void AddMultiDecodeInfo(string keyName, string texName, Material? mat, byte[]? jpg_buf, byte[]? alpha_buf,
        TextureCategory category, Action<string, TextureDecoderResponseInfo>? callback, bool lossless) =>
        Instance.AddDecodeRequestInfo(keyName, new()
        {
            Tex_name = texName, Jpg_buf = jpg_buf, Alpha_buf = alpha_buf, Mat = mat, category = category, Callback = callback, lossless = lossless,
        });

    /// <summary>Call once per key, after adding its images.</summary>
    public static void StartMultiDecode(string keyName, TexDecodeType type, TexDecodePriority load_priority) =>
        Instance.StartDecodeRequest(keyName, type, load_priority);

    public void Start()
    {
        lock (gate) _threadStartFlag = true;
        while (_threads.Count < _currentThreadCount) CreateThread(_threads.Count);
    }

    /// <summary>Only ever raises the thread count, up to <see cref="MaxThreads"/>.</summary>
    public void SetDecodeTextureThreadCount(int count)
    {
        count = Math.Min(count, MaxThreads);
        if (count <= _currentThreadCount) return;
        _currentThreadCount = count;
        if (_threadStartFlag) Start();
    }

    public void AddDecodeRequestInfo(string keyName, TextureDecoderRequestInfo requestInfo)
    {
        lock (gate)
        {
            if (!DecoderMap.TryGetValue(keyName, out var waiting)) DecoderMap.Add(keyName, waiting = new());
            waiting.Enqueue(requestInfo);
        }
    }

    public void StartDecodeRequest(string keyName, TexDecodeType type, TexDecodePriority priority)
    {
        lock (gate)
        {
            ulong sortKey = NextSortKey(priority);
            RequestPriorityQueue.Enqueue(new(keyName, type, priority, sortKey), sortKey);
            Monitor.Pulse(gate);
        }
    }

    /// <summary>Once per frame: creates textures from decoded images, up to the per-frame limit.</summary>
    public void OnUpdate()
    {
        for (int i = 0; i < CommonConst.MaxOneFrameDecodeTextureCount; i++)
        {
            TexDecoderResult? result;
            lock (gate)
            {
                if (!ResponsPriorityeQueue.TryDequeue(out result, out _)) return;
                Monitor.Pulse(gate);
            }
            WebPConvert.DecodeWebPCallBack(result);
        }
    }

    /// <summary>Called at shutdown. Each thread exits after its current image.</summary>
    public void OnDestroy()
    {
        lock (gate)
        {
            _threadStartFlag = false;
            _threads.Clear();
            DecoderMap.Clear();
            Monitor.PulseAll(gate);
        }
    }

    void CreateThread(int id)
    {
        var thread = new Thread(HandleDeCodeRequest, HttpAccessor.threadStackSize) { IsBackground = true, Name = "decodeThread_" + id };
        thread.Start();
        _threads.Add(thread);
        JLog.Log("Create Thread for decode texture, id = {0}", id);
    }

    /// <summary>The worker loop. Only one thread works on a key at a time, so its images stay in order.</summary>
    void HandleDeCodeRequest()
    {
        while (DecodeNext()) { }
    }

    /// <summary>A method of its own, so that a waiting thread's locals do not keep the last request's material and textures alive.</summary>
    bool DecodeNext()
    {
        if (!TryTake(out var key, out var request, out bool isLast, out ulong sortKey)) return false;
        var response = request is null ? null : WebPConvert.ConvertTextureByThread(key.KeyName, request);
        lock (gate)
        {
            ResponsPriorityeQueue.Enqueue(new(key.KeyName, key.DecodeType, response, isLast), sortKey);
            if (!isLast) RequestPriorityQueue.Enqueue(key, key.SortKey);
        }
        return true;
    }

    /// <summary>Waits for the next image; false at shutdown. The request is null for a key without images.</summary>
    bool TryTake(out TexDecoderData key, out TextureDecoderRequestInfo? request, out bool isLast, out ulong sortKey)
    {
        lock (gate)
        {
            key = default;
            request = null;
            isLast = true;
            sortKey = 0;
            while (_threadStartFlag && (RequestPriorityQueue.Count == 0 || ResponsPriorityeQueue.Count >= MaxFinished)) Monitor.Wait(gate);
            if (!_threadStartFlag) return false;
            key = RequestPriorityQueue.Dequeue();
            sortKey = NextSortKey(key.PriType);
            if (!DecoderMap.TryGetValue(key.KeyName, out var waiting)) return true;
            request = waiting.Dequeue();
            isLast = waiting.Count == 0;
            if (isLast) DecoderMap.Remove(key.KeyName);
            return true;
        }
    }

    /// <summary>The queue key: highest priority first, then request order.</summary>
    ulong NextSortKey(TexDecodePriority priority) => (ulong)(255 - priority) << 56 | ++_requestId;
}
