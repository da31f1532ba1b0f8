using Travix;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Core;

/// <summary>
/// The one log of the client, for scripts and native code, from any thread. A line goes to the engine's console; unless
/// the switches say otherwise also to the day's file; and errors go to the alert hook. Logging never fails its caller.
/// </summary>
/// <remarks>Texts are composite formats only when arguments come with them; without, braces are plain characters.</remarks>
public partial class JLog
{
    // Made when the class is first used: the day of the start names the run's file.
    static readonly DateTime start = DateTime.Now;
    static int m_record_level = 5;
    internal static LogFiles? files;

    static JLog() { }

    /// <summary>Gate of everything that goes to files.</summary>
    public static bool m_out_to_file = true;
    /// <summary>The day's file gets lines with a dated head from here.</summary>
    public static bool m_log_by_stream_write;
    /// <summary>Lines go to the companion library's log manager.</summary>
    public static bool m_log_by_agent = true;
    /// <summary><see cref="LogWarningOrError"/> writes errors.</summary>
    public static bool m_up_bug_log_level;
    /// <summary>For scripts to read and set: the console gets every line either way.</summary>
    public static bool m_out_to_console;

    /// <summary>The state of text scrambling, for the start-up report. Lines are always written in the clear.</summary>
    internal static bool m_log_isConfusion;
    internal static bool debugUILog;

    /// <summary>Told of every error line, on the thread that wrote it: where it came from, its text, whether to upload it.</summary>
    internal static Action<string, string, bool>? alertWindow;
    internal static Func<bool>? getOpenLogDebug;

    /// <summary>Keeps the last run's file and opens this run's. Only the first call counts.</summary>
    public static void OpenLog(int record_level)
    {
        if (files is not null) return;
        m_record_level = record_level;
        files = new LogFiles(EbonEngine.Application.Folders.Writable, start);
        (Debugger.log, Debugger.logWarning, Debugger.logError) = (Log, LogWarning, LogError);
        Debugger.luaLog = static (level, message) => LuaLog((LogLevel)level, message);
    }

    /// <summary>Lets go of the log manager. Later lines still reach the console and, when written from here, the day's file.</summary>
    public static void QuitGame()
    {
        files?.Dispose();
        LogManagerInterface.LogManager_Destroy();
    }

    public static void Log(string? content, params object?[] args) => EngineLog(LogLevel.LL_INFO, content, args);
    public static void LogWarning(string? content, params object?[] args) => EngineLog(LogLevel.LL_WARNING, content, args);
    public static void LogError(string? content, params object?[] args) => EngineLog(LogLevel.LL_ERROR, content, args);
    public static void LogWarningOrError(string? content, params object?[] args) =>
        EngineLog(m_up_bug_log_level ? LogLevel.LL_ERROR : LogLevel.LL_WARNING, content, args);

    public static void LogEditor(string? content, params object?[] args) => Log(content, args);
    public static void LogWarningEditor(string? content, params object?[] args) => LogWarning(content, args);
    public static void LogTest(string? content, params object?[] args) => LogWarning("TestTag: " + content, args);

    internal static void IfLog(string? content, params object?[] args)
    {
        if (debugUILog) Log(content, args);
    }

    public static void LogDebug(string? content, params object?[] args)
    {
        if (getOpenLogDebug?.Invoke() == true) DebugLog(LogLevel.LL_DEBUG, content, args);
    }

    public static void EngineLog(LogLevel level, string? content, params object?[] args)
    {
        string message = Format(content, args);
        Show("c#", level, message);
        if (IsRecorded(level, message)) files!.WriteEngine(level, message);
    }

    public static void LuaLog(LogLevel level, string? content)
    {
        string message = content ?? "";
        Show("lua", level, message);
        if (IsRecorded(level, message)) files!.WriteLua(level, message);
    }

    /// <summary>Files only. A text that speaks of "LuaLog" is no format: its arguments follow it.</summary>
    public static void DebugLog(LogLevel level, string? content, params object?[] args)
    {
        bool plain = content?.Contains("LuaLog", StringComparison.Ordinal) == true;
        string message = plain ? string.Join(' ', [content, .. args]) : Format(content, args);
        if (IsRecorded(level, message)) files!.WriteDebug(level, message);
    }

    public static void PerformanceLog(string? loginfo) => PerformanceLog(LogLevel.LL_INFO, loginfo);
    public static void PerformanceLog(string? loginfo, params object?[] args) => PerformanceLog(LogLevel.LL_INFO, loginfo, args);
    /// <summary>Only for the day's file, and only while it is written from here.</summary>
    public static void PerformanceLog(LogLevel level, string? content, params object?[] args)
    {
        string message = Format(content, args);
        if (IsRecorded(level, message)) files!.WritePerformance(level, message);
    }

    static bool IsRecorded(LogLevel level, string message) =>
        m_out_to_file && files is not null && (int)level <= m_record_level && message.Length > 0;

    static string Format(string? content, object?[]? args)
    {
        if (content is null || args is null or []) return content ?? "";
        try
        {
            return string.Format(content, args);
        }
        catch (Exception)
        {
            return content;
        }
    }

    /// <summary>The console shows every level alike: a notice of error severity would come back through the engine's log hook.</summary>
    static void Show(string source, LogLevel level, string message)
    {
        EbonEngine.Log.Info(message);
        if (level != LogLevel.LL_ERROR || alertWindow is not { } alert) return;
        try
        {
            alert(source, message, true);
        }
        catch (Exception e)
        {
            EbonEngine.Log.Info("the alert of an error failed: " + e.Message);
        }
    }
}
