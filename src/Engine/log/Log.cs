namespace EbonEngine;

public enum LogKind { Info, Warning, Error, Assertion, Exception }

/// <summary>
/// The engine's console: one line per notice on standard output, and the same notice to whoever listens.
/// Listeners are told on the main thread.
/// </summary>
public static class Log
{
    public static event Action<string, string, LogKind>? Received;

    public static void Info(string text) => Write(text, "", LogKind.Info);
    public static void Warning(string text) => Write(text, "", LogKind.Warning);
    public static void Error(string text) => Write(text, Environment.StackTrace, LogKind.Error);
    public static void Exception(Exception e, EngineObject? context = null) =>
        Write(context is null ? e.Message : $"{context}: {e.Message}", e.StackTrace ?? "", LogKind.Exception);

    /// <summary>Runs one callback of game code; what it throws is logged and ends nothing else.</summary>
    internal static void Guard<T>(T target, Action<T> call) where T : EngineObject
    {
        try { call(target); }
        catch (Exception e) { Exception(e, target); }
    }

    static void Write(string text, string trace, LogKind kind)
    {
        Console.WriteLine(kind == LogKind.Exception ? $"{text}\n{trace}" : text);
        Received?.Invoke(text, trace, kind);
    }
}
