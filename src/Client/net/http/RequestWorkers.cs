using Client.Core;

namespace Client.Net;

/// <summary>
/// Requests that a few threads of their own work off in order, and what came of them, for the main thread to take when it
/// looks. Neither side waits for the other's work.
/// </summary>
/// <param name="handle">Does one request, on the worker of that number. It must not throw.</param>
/// <param name="farewell">What a worker that ends writes into the log.</param>
sealed class RequestWorkers<TRequest, TResult>(Action<TRequest, int> handle, string? farewell = null)
{
    readonly object _httpThreadRequestLocker = new();
    readonly Lock _httpThreadResponseLocker = new();
    readonly Queue<TRequest> RequestQueue = new(), urgentQueue = new();
    readonly Queue<TResult> ResponseQueue = new();
    readonly List<bool> working = [];
    volatile bool _threadStartFlag;

    /// <summary>
    /// Requests are worked off. Switched off, idle workers end at once, the others after their present request, and what
    /// waits stays. A long request may look now and then whether it is to go on.
    /// </summary>
    public bool IsRunning
    {
        get => _threadStartFlag;
        set
        {
            lock (_httpThreadRequestLocker)
            {
                _threadStartFlag = value;
                Monitor.PulseAll(_httpThreadRequestLocker);
            }
        }
    }

    /// <summary>Up to that number of workers; those that work already go on. Requests that were left over come first.</summary>
    public void Start(int count, int stackSize)
    {
        lock (_httpThreadRequestLocker)
        {
            _threadStartFlag = true;
            for (int i = 0; i < count; i++)
            {
                if (i == working.Count) working.Add(false);
                if (working[i]) continue;
                int number = i;
                working[i] = true;
                new Thread(() => Work(number), stackSize) { IsBackground = true, Name = "http" + number }.Start();
            }
        }
        JLog.Log("key-path>>>>HttpRequest Start With {0} Thread", count);
    }

    /// <param name="isUrgent">It is processed before all requests that are not.</param>
    public void Add(TRequest request, bool isUrgent = false)
    {
        lock (_httpThreadRequestLocker)
        {
            (isUrgent ? urgentQueue : RequestQueue).Enqueue(request);
            Monitor.Pulse(_httpThreadRequestLocker);
        }
    }

    public void Finish(TResult result)
    {
        lock (_httpThreadResponseLocker) ResponseQueue.Enqueue(result);
    }

    public bool TryTakeFinished(out TResult result)
    {
        lock (_httpThreadResponseLocker) return ResponseQueue.TryDequeue(out result!);
    }

    void Work(int number)
    {
        JLog.Log("HttpRequest Thread {0} Start", number);
        while (TryTake(number, out var request)) handle(request, number);
        if (farewell is not null) JLog.Log(farewell, number);
    }

    /// <summary>Waits for the next request. A worker that is to end gives up its place here, under the lock, where a new start finds it free.</summary>
    bool TryTake(int number, out TRequest request)
    {
        lock (_httpThreadRequestLocker)
        {
            request = default!;
            while (_threadStartFlag && !urgentQueue.TryDequeue(out request!) && !RequestQueue.TryDequeue(out request!))
                Monitor.Wait(_httpThreadRequestLocker);
            return working[number] = _threadStartFlag;
        }
    }
}
