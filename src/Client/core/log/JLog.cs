using Travix;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Core;

/// <summary>
/// The client's log, for scripts and native code, on any thread. Each line goes to the engine's console and, depending on the
/// switches, to the daily log file. Errors also go to the alert callback. Logging never throws. A warning or error that comes in
/// every frame is written once, and then counted.
/// </summary>
/// <remarks>A message is a format string only if it has arguments; otherwise braces are literal.</remarks>
public partial class JLog
{
    // Set when the class is first used. Its date names this run's log file.
    static readonly DateTime start = DateTime.Now;
    static int m_record_level = 5;
    internal static LogFiles? files;
    static readonly RecurringLines recurring = new();

    /// <summary>Ties the field initializers to the first use of the class. Without it the runtime chooses their time.</summary>
    static JLog() { }

    /// <summary>The master switch for file output.</summary>
    public static bool m_out_to_file = true;
    /// <summary>Writes timestamped lines directly to the daily file.</summary>
    public static bool m_log_by_stream_write;
    /// <summary>Lines go to the companion library's log manager.</summary>
    public static bool m_log_by_agent = true;
    /// <summary>Makes <see cref="LogWarningOrError"/> log errors instead of warnings.</summary>
    public static bool m_up_bug_log_level;
    /// <summary>Only stored for scripts: the console gets every line regardless.</summary>
    public static bool m_out_to_console;

    /// <summary>Shown in the start-up report only. Log lines are never obfuscated.</summary>
    internal static bool m_log_isConfusion;
    internal static bool debugUILog;

    /// <summary>Called for every error, on the logging thread, with its source, its text and whether to upload it.</summary>
    internal static Action<string, string, bool>? alertWindow;
    internal static Func<bool>? getOpenLogDebug;

    /// <summary>
    /// Called by the client at its start. Saves the previous run's log file and opens this run's. Later calls do nothing, except after
    /// <see cref="QuitGame"/>, when they continue this run's file.
    /// </summary>
    public static void OpenLog(int record_level)
    {
        if (files is not null)
        {
            files.Open();
            return;
        }
        m_record_level = record_level;
        files = new LogFiles(EbonEngine.Application.Folders.Writable, start);
        Debugger.log = Log;
        Debugger.logWarning = LogWarning;
        Debugger.logError = LogError;
        Debugger.luaLog = static (level, message) => LuaLog((LogLevel)level, message);
    }

    /// <summary>Shuts down the log manager. Later lines still reach the console, and the daily file if it is written directly.</summary>
    public static void QuitGame()
    {
        files?.Dispose();
        LogManagerInterface.LogManager_Destroy();
    }

    /// <summary>Writes a line, with {0}, {1} and so on replaced by the arguments. The other functions do that too.</summary>
    public static void Log(string? content, params object?[] args) => EngineLog(LogLevel.LL_INFO, content, args);
    public static void LogWarning(string? content, params object?[] args) => EngineLog(LogLevel.LL_WARNING, content, args);
    /// <summary>
    /// Also uploads the text, where the settings say so. The error box only shows what comes through <see cref="LuaLog"/>.
    /// </summary>
    public static void LogError(string? content, params object?[] args) => EngineLog(LogLevel.LL_ERROR, content, args);
    /// <summary>A warning, or an error if <see cref="m_up_bug_log_level"/> is set.</summary>
    public static void LogWarningOrError(string? content, params object?[] args) =>
        EngineLog(m_up_bug_log_level ? LogLevel.LL_ERROR : LogLevel.LL_WARNING, content, args);

    /// <summary>As <see cref="Log"/>.</summary>
    public static void LogEditor(string? content, params object?[] args) => Log(content, args);
    /// <summary>As <see cref="LogWarning"/>.</summary>
    public static void LogWarningEditor(string? content, params object?[] args) => LogWarning(content, args);
    /// <summary>A warning that begins with "TestTag: ".</summary>
    public static void LogTest(string? content, params object?[] args) => LogWarning("TestTag: " + content, args);

    internal static void IfLog(string? content, params object?[] args)
    {
        if (debugUILog) Log(content, args);
    }

    /// <summary>Logs to files only, and only after StatHelper.Instance:SetOpenLogDebug(true).</summary>
    public static void LogDebug(string? content, params object?[] args)
    {
        if (getOpenLogDebug?.Invoke() == true) DebugLog(LogLevel.LL_DEBUG, content, args);
    }

    /// <summary>As <see cref="Log"/>, at any level.</summary>
    public static void EngineLog(LogLevel level, string? content, params object?[] args) => WriteEngine(level, Format(content, args), IsMistake(level));

    /// <summary>For mistakes that the log files record as information. The terminal shows a warning.</summary>
    internal static void LogMistake(string? content, params object?[] args) => WriteEngine(LogLevel.LL_INFO, Format(content, args), isMistake: true);

    static void WriteEngine(LogLevel level, string message, bool isMistake)
    {
        if (Show("c#", level, message, isMistake) is { } line) files!.WriteEngine(level, line);
    }

    /// <summary>Writes a line as one of the scripts. The text is taken as it is.</summary>
    public static void LuaLog(LogLevel level, string? content)
    {
        if (Show("lua", level, content ?? "", IsMistake(level)) is { } line) files!.WriteLua(level, line);
    }

    static bool IsMistake(LogLevel level) => level < LogLevel.LL_INFO;

    /// <summary>Logs to files only. A message containing "LuaLog" is not a format string: its arguments are appended.</summary>
    public static void DebugLog(LogLevel level, string? content, params object?[] args)
    {
        bool plain = content?.Contains("LuaLog", StringComparison.Ordinal) == true;
        string message = plain ? string.Join(' ', [content, .. args]) : Format(content, args);
        if (IsRecorded(level, message)) files!.WriteDebug(level, message);
    }

    /// <summary>Logs to the daily file only, and only if <see cref="m_log_by_stream_write"/> is set.</summary>
    public static void PerformanceLog(string? loginfo) => PerformanceLog(LogLevel.LL_INFO, loginfo);
    /// <summary>The same, with {0}, {1} and so on replaced by the arguments.</summary>
    public static void PerformanceLog(string? loginfo, params object?[] args) => PerformanceLog(LogLevel.LL_INFO, loginfo, args);
    /// <summary>Logs to the daily file only, and only if <see cref="m_log_by_stream_write"/> is set.</summary>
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
        return TryFormat(content, args) ?? TryFormat(content, Array.ConvertAll(args, ToInteger)) ?? content;
    }

    /// <summary>Null for a format that is malformed or does not fit its arguments.</summary>
    static string? TryFormat(string content, object?[] args)
    {
        try { return string.Format(content, args); }
        catch (Exception) { return null; }
    }

    /// <summary>Scripts have only doubles, but formats such as "{0:D2}" need integers.</summary>
    static object? ToInteger(object? value) => value is double number && number == (long)number ? (long)number : value;

    /// <summary>
    /// Every level goes to the engine's log as Info, since an error would come back through its callback. The terminal shows which
    /// lines are errors and warnings.
    /// </summary>
    /// <param name="isMistake">In later frames the same line is only counted.</param>
    /// <returns>The line for the files; null for none.</returns>
    static string? Show(string source, LogLevel level, string message, bool isMistake)
    {
        string? line = isMistake ? recurring.Shorten(message) : message;
        var kind = level <= LogLevel.LL_ERROR ? EbonEngine.LogKind.Error : isMistake ? EbonEngine.LogKind.Warning : EbonEngine.LogKind.Info;
        if (line is not null) EbonEngine.Log.Info(line, kind);
        if (level == LogLevel.LL_ERROR) Alert(source, message);   // critical lines raise no alert
        return line is not null && IsRecorded(level, line) ? line : null;
    }

    static void Alert(string source, string message)
    {
        try
        {
            alertWindow?.Invoke(source, message, true);
        }
        catch (Exception e)
        {
            EbonEngine.Log.Info("the alert of an error failed: " + e.Message);
        }
    }
}
