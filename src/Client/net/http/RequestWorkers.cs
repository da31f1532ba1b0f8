using Client.Core;

namespace Client.Net;

/// <summary>
/// A pool of worker threads with a request queue, and a result queue that the main thread polls. Neither side blocks
/// the other.
/// </summary>
/// <param name="handle">Processes one request on the worker with that index. It must not throw.</param>
/// <param name="stopMessage">The log line of a worker that ends, formatted with its index.</param>
sealed class RequestWorkers<TRequest, TResult>(Action<TRequest, int> handle, string? stopMessage = null)
{
    readonly object _httpThreadRequestLocker = new();   // not a Lock, on which workers could not wait
    readonly Lock _httpThreadResponseLocker = new();
    readonly PriorityQueue<TRequest, (int Rank, long Number)> RequestQueue = new();
    long lastNumber;
    readonly Queue<TResult> ResponseQueue = new();
    readonly List<bool> working = [];
    volatile bool _threadStartFlag;

    /// <summary>
    /// When set to false, idle workers end at once and the others after their current request; queued requests
    /// stay queued. A long request may poll it to stop early.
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

    /// <summary>Starts workers until that many are running.</summary>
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

    /// <param name="rank">Lower ranks are processed first. Those of rank 0 are urgent.</param>
    public void Add(TRequest request, int rank = 2)
    {
        lock (_httpThreadRequestLocker)
        {
            RequestQueue.Enqueue(request, (rank, ++lastNumber));
            Monitor.PulseAll(_httpThreadRequestLocker); // some may wait for urgent requests only
        }
    }

    /// <summary>For a worker that expects an urgent request: takes no other for so many milliseconds.</summary>
    public void AwaitUrgent(int milliseconds)
    {
        long end = Environment.TickCount64 + milliseconds;
        lock (_httpThreadRequestLocker)
        {
            while (_threadStartFlag && !(RequestQueue.TryPeek(out _, out var next) && next.Rank == 0) && end - Environment.TickCount64 is > 0 and var left)
                Monitor.Wait(_httpThreadRequestLocker, (int)left);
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
        if (stopMessage is not null) JLog.Log(stopMessage, number);
    }

    /// <summary>Waits for the next request. A worker that ends frees its slot under the lock, so that a concurrent start replaces it.</summary>
    bool TryTake(int number, out TRequest request)
    {
        lock (_httpThreadRequestLocker)
        {
            request = default!;
            while (_threadStartFlag && !RequestQueue.TryDequeue(out request!, out _))
                Monitor.Wait(_httpThreadRequestLocker);
            return working[number] = _threadStartFlag;
        }
    }
}
