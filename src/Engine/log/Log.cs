using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace EbonEngine;

public enum LogKind { Info, Warning, Error, Assertion, Exception }

/// <summary>
/// Writes messages to standard output and passes them to listeners. Any thread may log without blocking on the console. Listeners
/// run on the main thread: inside the call for its own messages, at the start of the next frame for those of other threads.
/// </summary>
public static class Log
{
    /// <summary>Receives the text, the stack trace (empty if disabled) and the kind.</summary>
    public static event Action<string, string, LogKind>? Received
    {
        add => Engine.Current.LogListeners.Received += value;
        remove => Engine.Current.LogListeners.Received -= value;
    }

    public static void Info(string text) => Write(text, LogKind.Info);
    /// <summary>Listeners get it as Info, but the console labels it like a message of that kind.</summary>
    public static void Info(string text, LogKind label) => Write(text, LogKind.Info, label: label);
    public static void Warning(string text) => Write(text, LogKind.Warning);
    public static void Error(string text) => Write(text, LogKind.Error);
    public static void Exception(Exception e, EngineObject? context = null) =>
        Write(context is null ? $"{e.GetType().Name}: {e.Message}" : $"{context}: {e.GetType().Name}: {e.Message}", LogKind.Exception, e);
    public static void Assert(bool condition, string text) { if (!condition) Write(text, LogKind.Assertion); }

    /// <summary>Sets whether messages of a kind include a stack trace. By default all do except Info and Warning.</summary>
    public static void SetTrace(LogKind kind, bool wanted) => Engine.Current.LogListeners.Traces[(int)kind] = wanted;

    /// <summary>Blocks until the console has written everything. Also called automatically at process exit.</summary>
    public static void Flush() => LogConsole.Flush();

    /// <summary>Runs a callback of game code; an exception is logged instead of propagated.</summary>
    internal static void Guard<T>(T target, Action<T> call) where T : EngineObject
    {
        try { call(target); }
        catch (Exception e) { Exception(e, target); }
    }

    /// <summary>Invokes every listener; an exception in one is logged and does not stop the others.</summary>
    internal static void Notify(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(); } catch (Exception e) { Exception(e); }
    }

    internal static void Notify<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(value); } catch (Exception e) { Exception(e); }
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // the stack trace skips exactly this frame
    static void Write(string text, LogKind kind, Exception? exception = null, LogKind? label = null)
    {
        var listeners = Engine.Current?.LogListeners;
        bool traced = listeners?.Traces[(int)kind] ?? exception is not null;
        var message = new LogMessage(text, kind, !traced ? null : exception ?? (object)new StackTrace(1));
        LogConsole.Write(message with { Kind = label ?? kind });
        listeners?.Notify(message);
    }
}

/// <param name="Source">The exception or stack trace, which is formatted only when it is read.</param>
readonly record struct LogMessage(string Text, LogKind Kind, object? Source)
{
    public string Trace => Source is Exception e ? e.StackTrace ?? "" : Source?.ToString() ?? "";
}
