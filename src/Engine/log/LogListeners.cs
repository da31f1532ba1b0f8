using System.Collections.Concurrent;

namespace EbonEngine;

/// <summary>Delivers log messages from all threads to listeners on the main thread, in order.</summary>
sealed class LogListeners
{
    readonly Thread mainThread = Thread.CurrentThread;
    readonly ConcurrentQueue<LogNotice> waiting = new();
    bool telling;

    public event Action<string, string, LogKind>? Received;
    public readonly bool[] Traces = [false, false, true, true, true];

    /// <summary>Messages logged by a listener go to the console only, to avoid infinite recursion.</summary>
    public void Tell(in LogNotice notice)
    {
        bool main = Thread.CurrentThread == mainThread;
        if (Received is null || main && telling) return;
        waiting.Enqueue(notice);
        if (main) TellWaiting();
    }

    public void TellWaiting()
    {
        if (waiting.IsEmpty) return;
        telling = true;
        while (waiting.TryDequeue(out var notice))
            foreach (var listener in Delegate.EnumerateInvocationList(Received))
                try { listener(notice.Text, notice.Trace, notice.Kind); }
                catch (Exception e) { Log.Exception(e); }
        telling = false;
    }
}
