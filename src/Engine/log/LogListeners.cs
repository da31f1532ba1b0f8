using System.Collections.Concurrent;

namespace EbonEngine;

/// <summary>Delivers log messages from all threads to listeners on the main thread, in order.</summary>
sealed class LogListeners
{
    readonly Thread mainThread = Thread.CurrentThread;
    readonly ConcurrentQueue<LogMessage> waiting = new();
    bool delivering;

    public event Action<string, string, LogKind>? Received;
    public readonly bool[] Traces = [false, false, true, true, true];

    /// <summary>Messages logged by a listener go to the console only, to avoid infinite recursion.</summary>
    public void Notify(in LogMessage message)
    {
        bool main = Thread.CurrentThread == mainThread;
        if (Received is null || main && delivering) return;
        waiting.Enqueue(message);
        if (main) DeliverPending();
    }

    public void DeliverPending()
    {
        if (waiting.IsEmpty) return;
        delivering = true;
        while (waiting.TryDequeue(out var message))
            foreach (var listener in Delegate.EnumerateInvocationList(Received))
                try { listener(message.Text, message.Trace, message.Kind); }
                catch (Exception e) { Log.Exception(e); }
        delivering = false;
    }
}
