using System.Collections.Concurrent;
using System.Text.Unicode;

namespace Travix;

/// <summary>
/// The log manager. Each agent writes the lines of one category, and agents may share a file. Thread-safe; an agent's lines keep
/// their call order. Unknown or stopped handles are ignored.
/// </summary>
public static class LogManagerInterface
{
    public enum LogLevel
    {
        LL_CRITICAL,
        LL_ERROR,
        LL_MAINTANCE,
        LL_WARNING,
        LL_INFO,
        LL_DEBUG,
        LL_COUNT,
    }

    sealed record Agent(string Category, LogFile? File);

    static readonly Agent unset = new("", null);
    static readonly ConcurrentDictionary<nint, Agent> agents = [];
    static int lastAgent;

    public static nint LogManager_NewLogAgent()
    {
        nint agent = Interlocked.Increment(ref lastAgent);
        agents[agent] = unset;
        return agent;
    }

    /// <summary>Resets an agent, closing its file if it has one.</summary>
    public static void LogManager_Init(nint agent) => Replace(agent, unset);

    /// <summary>
    /// Sets an agent's category and file. Writes are always synchronous and append to the file, so <paramref name="syn"/> and
    /// <paramref name="old_file_save"/> are ignored.
    /// </summary>
    public static void LogManager_SetCatagory(nint agent, string catagory, string log_path, bool syn, bool old_file_save) =>
        Replace(agent, new Agent(catagory, new LogFile(log_path)));

    /// <summary>Writes one line with time, category, level and text. A length above 0 truncates the text.</summary>
    public static void LogManager_print2(nint agent, LogLevel level, ReadOnlySpan<char> text, int length)
    {
        if (!agents.TryGetValue(agent, out var to) || to.File is null) return;
        Span<byte> head = stackalloc byte[256];
        Utf8.TryWrite(head, $"[{DateTime.Now:yyyy-MM-dd HH:mm:ss.fff}] {to.Category} ({NameOf(level)}): ", out int headLength);
        to.File.WriteLine(head[..headLength], length > 0 && length < text.Length ? text[..length] : text);
    }

    public static void LogManager_Stop(nint agent)
    {
        if (agents.TryRemove(agent, out var stopped)) stopped.File?.Dispose();
    }

    /// <summary>Stops every agent. New ones can still be created.</summary>
    public static void LogManager_Destroy()
    {
        foreach (nint agent in agents.Keys)
            LogManager_Stop(agent);
    }

    static void Replace(nint agent, Agent next)
    {
        if (agents.TryGetValue(agent, out var last) && agents.TryUpdate(agent, next, last)) last.File?.Dispose();
        else next.File?.Dispose();
    }

    /// <summary>The level's name in log lines.</summary>
    public static string NameOf(LogLevel level) => level switch
    {
        LogLevel.LL_CRITICAL => "Critical",
        LogLevel.LL_ERROR => "Error",
        LogLevel.LL_MAINTANCE => "Maintance",
        LogLevel.LL_WARNING => "Warn",
        LogLevel.LL_DEBUG => "Debug",
        LogLevel.LL_COUNT => "Count",
        _ => "Info",
    };
}
