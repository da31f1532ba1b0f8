using System.Text;

namespace EbonEngine;

/// <summary>
/// Writes to standard output on its own thread, so that a slow terminal or a full pipe never blocks a caller. Pending lines are
/// flushed before the process exits.
/// </summary>
static class LogConsole
{
    const int MaxPending = 20_000;
    static readonly object gate = new();
    static List<LogMessage> waiting = [], writing = [];
    static int lost;

    static LogConsole()
    {
        new Thread(Run) { IsBackground = true, Name = "Log" }.Start();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Flush();
        AppDomain.CurrentDomain.UnhandledException += (_, _) => Flush();
    }

    public static void Write(in LogMessage message)
    {
        lock (gate)
        {
            if (waiting.Count == MaxPending) { lost++; return; }
            waiting.Add(message);
            if (waiting.Count == 1) Monitor.PulseAll(gate);
        }
    }

    /// <summary>Blocks until everything is written, or until there has been no progress for a second.</summary>
    public static void Flush()
    {
        lock (gate)
            while (waiting.Count + writing.Count > 0)
                if (!Monitor.Wait(gate, 1000)) return;
    }

    static void Run()
    {
        var text = new StringBuilder();
        while (true)
        {
            lock (gate)
            {
                writing.Clear();
                Monitor.PulseAll(gate);
                while (waiting.Count == 0) Monitor.Wait(gate);
            }
            Thread.Sleep(2); // batch the lines of a burst: waking this thread costs a caller more than logging does
            lock (gate)
            {
                (waiting, writing) = (writing, waiting);
                if (lost > 0) text.Append($"warning: {lost} lines were lost, the console was too slow for them\n");
                lost = 0;
            }
            foreach (var message in writing) Append(text, message);
            try { Console.Out.Write(text); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // the pipe or the output was closed
            text.Clear();
        }
    }

    static void Append(StringBuilder text, in LogMessage message)
    {
        text.Append(message.Kind switch { LogKind.Info => "", LogKind.Warning => "warning: ", _ => "error: " }).Append(message.Text).Append('\n');
        if (message.Source is Exception { StackTrace: { } trace }) text.Append(trace).Append('\n');
    }
}
