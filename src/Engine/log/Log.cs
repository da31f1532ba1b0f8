using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace EbonEngine;

public enum LogKind { Info, Warning, Error, Assertion, Exception }

/// <summary>
/// The engine's console: one line per notice on standard output, and the same notice to whoever listens. Any thread may
/// write and none waits for the console. Listeners are told on the main thread: within the call when it writes itself,
/// else at the beginning of the next frame.
/// </summary>
public static class Log
{
    /// <summary>Text, stack trace (empty where none is wanted) and kind.</summary>
    public static event Action<string, string, LogKind>? Received
    {
        add => Engine.Current.LogListeners.Received += value;
        remove => Engine.Current.LogListeners.Received -= value;
    }

    public static void Info(string text) => Write(text, LogKind.Info);
    public static void Warning(string text) => Write(text, LogKind.Warning);
    public static void Error(string text) => Write(text, LogKind.Error);
    public static void Exception(Exception e, EngineObject? context = null) =>
        Write(context is null ? $"{e.GetType().Name}: {e.Message}" : $"{context}: {e.GetType().Name}: {e.Message}", LogKind.Exception, e);
    public static void Assert(bool condition, string text) { if (!condition) Write(text, LogKind.Assertion); }

    /// <summary>Whether notices of a kind carry a stack trace. At first all do but information and warnings.</summary>
    public static void SetTrace(LogKind kind, bool wanted) => Engine.Current.LogListeners.Traces[(int)kind] = wanted;

    /// <summary>Waits until the console has written everything. The end of the process does so by itself.</summary>
    public static void Flush() => LogConsole.Flush();

    /// <summary>Runs one callback of game code; what it throws is logged and ends nothing else.</summary>
    internal static void Guard<T>(T target, Action<T> call) where T : EngineObject
    {
        try { call(target); }
        catch (Exception e) { Exception(e, target); }
    }

    /// <summary>Calls every listener: one's failure keeps the notice from no other.</summary>
    internal static void Tell(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(); } catch (Exception e) { Exception(e); }
    }

    internal static void Tell<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(value); } catch (Exception e) { Exception(e); }
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // the trace begins with the method above
    static void Write(string text, LogKind kind, Exception? exception = null)
    {
        var listeners = Engine.Current?.LogListeners;
        bool traced = listeners?.Traces[(int)kind] ?? exception is not null;
        var notice = new LogNotice(text, kind, !traced ? null : exception ?? (object)new StackTrace(1));
        LogConsole.Write(notice);
        listeners?.Tell(notice);
    }
}

/// <param name="Source">The exception or the stack trace, whose text is made only for those who read it.</param>
readonly record struct LogNotice(string Text, LogKind Kind, object? Source)
{
    public string Trace => Source is Exception e ? e.StackTrace ?? "" : Source?.ToString() ?? "";
}
