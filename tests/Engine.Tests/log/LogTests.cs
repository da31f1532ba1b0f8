/*
 * Tests the path of a message from Log to its listeners and to the console. The constructor
 * subscribes a listener that collects what it hears in told, and the tests compare that list with
 * what they logged. Messages from other threads wait until the main thread steps the Stage or logs
 * something itself. Console output is complete only after Log.Flush.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class LogTests : IDisposable
{
    /// <summary>
    /// Errors are logged on purpose here, so they must not fail the test.
    /// </summary>
    readonly Stage stage = new() { ErrorsFail = false };
    readonly List<(string Text, string Trace, LogKind Kind)> told = [];
    public LogTests() => Log.Received += (text, trace, kind) => told.Add((text, trace, kind));
    public void Dispose() => stage.Dispose();

    [Fact]
    public void Messages_from_all_threads_reach_listeners_on_the_main_thread_in_order()
    {
        var threads = new HashSet<int>();
        Log.Received += (_, _, _) => threads.Add(Environment.CurrentManagedThreadId);
        LogOnWorker("1", "2");
        // The worker has been joined, so both messages are logged by now and merely wait for the
        // main thread.
        Assert.Empty(told);
        stage.Step();
        Assert.Equal(["1", "2"], told.Select(notice => notice.Text));

        LogOnWorker("3");
        Log.Warning("4");
        // No step is needed: the main thread's own message first delivers the waiting 3, then
        // itself, which keeps the order.
        Assert.Equal([("3", "", LogKind.Info), ("4", "", LogKind.Warning)], told[2..]);
        Assert.Equal([Environment.CurrentManagedThreadId], threads);

        static void LogOnWorker(params string[] texts)
        {
            var worker = new Thread(() => Array.ForEach(texts, Log.Info));
            worker.Start();
            worker.Join();
        }
    }

    [Fact]
    public void Errors_carry_a_stack_trace_unless_it_is_turned_off()
    {
        Log.Error("traced");
        Assert.Contains(nameof(Errors_carry_a_stack_trace_unless_it_is_turned_off), told[^1].Trace);
        Log.SetTrace(LogKind.Error, false);
        Log.Error("plain");
        Assert.Equal(("plain", "", LogKind.Error), told[^1]);
    }

    [Fact]
    public void A_listener_does_not_receive_its_own_messages_or_failures()
    {
        Log.Received += (text, _, _) => Log.Error("about " + text);
        Log.Received += (_, _, _) => throw new InvalidOperationException("a listener's own");
        Log.Error("one");
        // Neither what the listeners log nor what they throw is passed on to any listener.
        // Otherwise the first one would answer its own errors without end.
        Assert.Equal("one", Assert.Single(told).Text);
    }

    [Fact]
    public void The_console_keeps_the_order_and_marks_errors()
    {
        var (console, written) = (Console.Out, new StringWriter());
        // Writes out what is still pending, so that it goes to the old console and not into the
        // text under test.
        Log.Flush();
        Console.SetOut(written);
        try
        {
            Log.Info("Server is listening");
            for (int i = 0; i < 1000; i++) Log.Info(i.ToString());
            Log.Error("bad");
            Log.Info("labelled", LogKind.Error);
            Log.Flush();
        }
        finally { Console.SetOut(console); }
        // Errors get a prefix but no stack trace. The empty last entry comes from splitting after
        // the final line break.
        string[] expected = ["Server is listening", .. Enumerable.Range(0, 1000).Select(i => i.ToString()), "error: bad", "error: labelled", ""];
        Assert.Equal(expected, written.ToString().Split('\n'));
        // The second argument of Info changes only the console's label; listeners still get Info
        // without a trace.
        Assert.Equal(("labelled", "", LogKind.Info), told[^1]);
    }
}
