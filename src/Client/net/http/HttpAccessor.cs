using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// The client's web requests. They run on worker threads; each ends in exactly one call of its callback, at most one per
/// frame, after as many attempts as it allows.
/// </summary>
public sealed partial class HttpAccessor : Singleton<HttpAccessor>
{
    const int MaxThreads = 32, MinStackSize = 256 * 1024, MaxStackSize = 64 << 20;

    /// <summary>The number of workers, and the default for downloaders.</summary>
    public static int threadNum = 1;
    /// <summary>In bytes, for the other workers of the client as well.</summary>
    public static int threadStackSize = 8_192_000;

    readonly RequestWorkers<HttpRequestData, HttpRequestResult> workers;
    /// <summary>For reports. Their results join those of the other requests.</summary>
    readonly RequestWorkers<HttpRequestData, HttpRequestResult> reportWorker;
    int _requestId;

    public HttpAccessor()
    {
        workers = new(Attempt);
        reportWorker = new(Attempt);
    }

    internal static void ReadThreadCount()
    {
        ClientInfo.ReadConfigNumber("EngineModule.http_thread", ref threadNum);
        threadNum = Math.Clamp(threadNum, 1, MaxThreads);
    }

    /// <summary>With too small a stack the first call on a thread ends the process, and one that is too large cannot be allocated.</summary>
    internal static void ReadStackSize()
    {
        ClientInfo.ReadConfigNumber("thread_stack_size", ref threadStackSize);
        threadStackSize = Math.Clamp(threadStackSize, MinStackSize, MaxStackSize);
    }

    /// <summary>Requests may be queued before this call.</summary>
    public void Start()
    {
        workers.Start(threadNum, threadStackSize);
        reportWorker.Start(1, threadStackSize);
    }

    /// <summary>Running attempts finish, but no more callbacks are called.</summary>
    public void OnDestroy()
    {
        JLog.Log("HttpAccessor OnDestroy");
        workers.IsRunning = reportWorker.IsRunning = false;
    }

    /// <param name="timeout">Milliseconds per attempt.</param>
    /// <param name="retryOnce">The number of attempts; 0 means one as well.</param>
    public int StartRequestGetEx(string url, Action<HttpRequestResult> callback, int timeout, int retryOnce, WebForm? postForm, EncryptedForm? encryptedForm) =>
        StartRequestGetEx(new HttpRequestData
        {
            Url = url, Callback = callback, Timeout = timeout, RetryTime = retryOnce, PostForm = postForm, EncryptedForm = encryptedForm,
        });

    public int StartRequestGetEx(HttpRequestData request)
    {
        int id = request.Id = GetRequestId();
        JLog.Log("[key-path]HttpAccessor Request Enqueue {0}", UrlText.ForLog(request.Url));
        (request.IsReport ? reportWorker : workers).Add(request);
        return id;
    }

    /// <summary>Once per frame: calls one callback, or retries one failed request.</summary>
    public void OnUpdate()
    {
        if (!workers.IsRunning || !workers.TryTakeFinished(out var result)) return;
        if (result.Error.Length == 0 || result.Request.RetryTime <= 0 || result.Request.Cancellation.IsCancellationRequested)
        {
            result.Callback(result);
            return;
        }
        JLog.Log("[KeyPath]HttpAccessor Retry Request :{0}", UrlText.ForLog(result.Request.Url));
        StartRequestGetEx(result.Request);
    }

    /// <summary>Post-processes a request in the background; the action that it returns runs on the main thread in a later frame.</summary>
    internal void Finish(HttpRequestData request, Func<Action> work) => Task.Run(() =>
    {
        var then = work();
        workers.Finish(new() { Request = request, Callback = _ => then() });
    });

    public int GetRequestId() => Interlocked.Increment(ref _requestId) - 1;
    /// <summary>Always 0: requests are not measured.</summary>
    public long GetByteDownloaded(int requestId) => 0;

    void Attempt(HttpRequestData request, int worker)
    {
        request.ThreadId = worker;
        var result = new HttpRequestResult { Id = request.Id, Callback = request.Callback, Request = request };
        try
        {
            using var message = Message(request);
            using var reply = HttpReply.Open(message, request.Timeout, request.Cancellation);
            if (request.Store is { } store) store(reply.Decompressed());
            else result.Buffer = Read(reply, request.MaxReplyLength);
            result.Url = request.Url;
            result.Status = reply.Status;
        }
        catch (Exception e)
        {
            JLog.Log(e is HttpFailure ? "http request WebException {0} error {1}" : "http request Exception {0} error {1}",
                UrlText.ForLog(request.Url), e.Message);
            result.Error = e.Message;
            result.Status = e is HttpFailure failure ? failure.Status : 404;
            request.RetryTime--;
        }
        AddToFinishQueue(result);
    }

    static HttpRequestMessage Message(HttpRequestData request)
    {
        if (request.EncryptedForm is not { } encrypted) return HttpReply.Request(request.Url, request.PostForm?.ToBody());
        byte[] body = encrypted.needSendOutData ?? throw new InvalidOperationException("the parameters could not be enciphered");
        var message = HttpReply.Request(request.Url, new RequestBody(body, "application/x-www-form-urlencoded"));
        message.Headers.Add("Accept-EnVersion", ClientInfo.EncryptedVersion);
        return message;
    }

    static byte[] Read(HttpReply reply, int maxLength = HttpReply.MaxBodyLength)
    {
        var content = new MemoryStream();
        reply.CopyBody(content, maxLength);
        return content.ToArray();
    }

    void AddToFinishQueue(HttpRequestResult result)
    {
        JLog.Log("HttpAccessor Response Enqueue url: {0} status: {1}", UrlText.ForLog(result.Url), result.Status);
        workers.Finish(result);
    }
}
