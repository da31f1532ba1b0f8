using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Decodes pictures on threads of its own. All pictures of one resource are added under a key, then the key is started.
/// They come back in the order in which they were added, one a frame, as <see cref="WebPConvert"/> makes textures of them.
/// </summary>
sealed class TexDecoder : Singleton<TexDecoder>
{
    /// <summary>Finished pictures that may wait for the main thread. Each is some megabytes; beyond that the threads rest.</summary>
    const int MostFinished = 32;
    const int MostThreads = 16;

    readonly object gate = new();
    /// <summary>What is still to decode, by key.</summary>
    readonly Dictionary<string, Queue<TextureDecoderRequestInfo>> DecoderMap = new(20);
    readonly PriorityQueue<TexDecoderData, ulong> RequestPriorityQueue = new();
    readonly PriorityQueue<TexDecoderResult, ulong> ResponsPriorityeQueue = new();
    readonly List<Thread> _threads = [];
    int _currentThreadCount = 1;
    bool _threadStartFlag;
    ulong _requestId;

    /// <summary>A key that waits. It keeps its place until all its pictures are done.</summary>
    readonly record struct TexDecoderData(string KeyName, TexDecodeType DecodeType, TexDecodePriority PriType, ulong Place);

    /// <summary>For a model's picture, which goes to the material's property of that name.</summary>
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

    /// <summary>Once for each key, after its pictures have been added.</summary>
    public static void StartMultiDecode(string keyName, TexDecodeType type, TexDecodePriority load_priority) =>
        Instance.StartDecodeRequest(keyName, type, load_priority);

    public void Start()
    {
        lock (gate) _threadStartFlag = true;
        while (_threads.Count < _currentThreadCount) CreateThread(_threads.Count);
    }

    /// <summary>Threads are only ever added, up to a number that any device can bear.</summary>
    public void SetDecodeTextureThreadCount(int count)
    {
        count = Math.Min(count, MostThreads);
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
            ulong place = NextPlace(priority);
            RequestPriorityQueue.Enqueue(new(keyName, type, priority, place), place);
            Monitor.Pulse(gate);
        }
    }

    /// <summary>Once per frame: makes as many textures as one frame may cost.</summary>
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

    /// <summary>At the end of the program. Each thread ends after its present picture.</summary>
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

    /// <summary>One picture after the other. A key is with one thread at a time, so that its pictures keep their order.</summary>
    void HandleDeCodeRequest()
    {
        while (DecodeNext()) { }
    }

    /// <summary>A method of its own, so that a waiting thread's locals do not keep the last request's material and textures alive.</summary>
    bool DecodeNext()
    {
        if (!TryTake(out var key, out var request, out bool isLast, out ulong place)) return false;
        var response = request is null ? null : WebPConvert.ConvertTextureByThread(key.KeyName, request);
        lock (gate)
        {
            ResponsPriorityeQueue.Enqueue(new(key.KeyName, key.DecodeType, response, isLast), place);
            if (!isLast) RequestPriorityQueue.Enqueue(key, key.Place);
        }
        return true;
    }

    /// <summary>Waits for the next picture. False when the decoder ends; no request for a key that has none left.</summary>
    bool TryTake(out TexDecoderData key, out TextureDecoderRequestInfo? request, out bool isLast, out ulong place)
    {
        lock (gate)
        {
            key = default;
            request = null;
            isLast = true;
            place = 0;
            while (_threadStartFlag && (RequestPriorityQueue.Count == 0 || ResponsPriorityeQueue.Count >= MostFinished)) Monitor.Wait(gate);
            if (!_threadStartFlag) return false;
            key = RequestPriorityQueue.Dequeue();
            place = NextPlace(key.PriType);
            if (!DecoderMap.TryGetValue(key.KeyName, out var waiting)) return true;
            request = waiting.Dequeue();
            isLast = waiting.Count == 0;
            if (isLast) DecoderMap.Remove(key.KeyName);
            return true;
        }
    }

    /// <summary>The highest priority comes first, and within it what was first.</summary>
    ulong NextPlace(TexDecodePriority priority) => (ulong)(255 - priority) << 56 | ++_requestId;
}
