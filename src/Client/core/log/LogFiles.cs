using System.Diagnostics.CodeAnalysis;
using System.Text;
using Travix;
using LogLevel = Travix.LogManagerInterface.LogLevel;

namespace Client.Core;

/// <summary>
/// The log files of one run: the daily file, which interleaves engine and script lines, and the debug file. A run that continues
/// past midnight keeps the file of the day it started.
/// </summary>
sealed class LogFiles : IDisposable
{
    /// <summary>The maximum number of characters passed to an agent in one call.</summary>
    const int m_max_str_len = 2048;
    const string m_last_log_name = "last_log.log";

    readonly Lock writing = new();
    readonly string m_log_path, ymd, m_game_log_path;
    LogFile? dailyFile;
    LogAgent? m_engine_log_agent, m_lua_log_agent, m_debug_log_agent;
    char[] lineBuffer = new char[512];

    public LogFiles(string m_log_path, DateTime start)
    {
        this.m_log_path = m_log_path;
        ymd = start.ToString("yyyy-MM-dd");
        string m_log_name = start.ToString("'log_'yyyy_MM_dd'.log'");
        m_game_log_path = Path.Combine(m_log_path, m_log_name);
        RotateLog(m_log_path, m_log_name);
        Open();
    }

    /// <summary>Creates the agents, unless they exist.</summary>
    public void Open()
    {
        lock (writing)
        {
            if (m_engine_log_agent is not null) return;
            m_engine_log_agent = new LogAgent(m_game_log_path, "Engine");
            m_lua_log_agent = new LogAgent(m_game_log_path, "Lua");
            m_debug_log_agent = new LogAgent(Path.Combine(m_log_path, "game_debug.log"), "DebugGame");
        }
    }

    public void WriteEngine(LogLevel level, string message) => Write(m_engine_log_agent, "Engine", level, message);
    public void WriteLua(LogLevel level, string message) => Write(m_lua_log_agent, "Lua", level, message);
    public void WriteDebug(LogLevel level, string message) => Write(m_debug_log_agent, head: null, level, message);
    /// <summary>Performance lines have no agent, so they reach the daily file only if it is written directly.</summary>
    public void WritePerformance(LogLevel level, string message) => Write(agent: null, head: null, level, message);

    /// <summary>Disposes of the agents until <see cref="Open"/>. Direct writes to the daily file still work.</summary>
    public void Dispose()
    {
        lock (writing)
        {
            m_engine_log_agent?.Dispose();
            m_lua_log_agent?.Dispose();
            m_debug_log_agent?.Dispose();
            m_engine_log_agent = m_lua_log_agent = m_debug_log_agent = null;
        }
    }

    /// <summary>Hot path: looking up one packaged file writes three lines. Measured by the log benchmark.</summary>
    void Write(LogAgent? agent, string? head, LogLevel level, string message)
    {
        lock (writing)
        {
            ReadOnlySpan<char> line = message;
            if (JLog.m_log_by_stream_write)
            {
                if (head is not null) line = AddTimestamp(head, level, message);   // the agent gets it too, and adds its own head
                dailyFile ??= new LogFile(m_game_log_path);
                dailyFile.WriteLine(line);
            }
            if (agent is null || !JLog.m_log_by_agent) return;
            for (; line.Length > m_max_str_len; line = line[m_max_str_len..]) agent.print(level, line[..m_max_str_len]);
            agent.print(level, line);
        }
    }

    /// <summary>Formats a line into the shared buffer, with the present time, but the date of the run's start. Call with the lock held.</summary>
    ReadOnlySpan<char> AddTimestamp(string head, LogLevel level, string message)
    {
        if (lineBuffer.Length < message.Length + 128) lineBuffer = new char[message.Length * 2 + 128];
        lineBuffer.AsSpan().TryWrite($"[{ymd} {DateTime.Now:T}] {head} ({LogManagerInterface.NameOf(level)}): {message}", out int length);
        return lineBuffer.AsSpan(0, length);
    }

    /// <summary>
    /// Renames the previous run's log, named in "log.in", to "last_log.log", and writes this run's name to "log.in". Each step is
    /// atomic, so an interrupted start loses no log.
    /// </summary>
    static void RotateLog(string folder, string name)
    {
        string record = Path.Combine(folder, "log.in");
        try
        {
            string? last = File.Exists(record) ? File.ReadLines(record).FirstOrDefault() : null;
            bool stuck = IsLogName(last) && !TryMove(Path.Combine(folder, last), Path.Combine(folder, m_last_log_name));
            EbonEngine.ReplacingFile.Write(record, Encoding.UTF8.GetBytes(stuck ? last + Environment.NewLine + name : name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EbonEngine.Log.Info("the last log could not be kept: " + e.Message);
        }
    }

    /// <summary>"log.in" is untrusted input: the file that it names is moved only if it has a log file's name.</summary>
    static bool IsLogName([NotNullWhen(true)] string? name) =>
        name is not null && name.StartsWith("log_", StringComparison.Ordinal) && name.EndsWith(".log", StringComparison.Ordinal) && !name.Contains('/');

    /// <summary>False only if the file exists and cannot be moved; the next start tries again.</summary>
    static bool TryMove(string file, string to)
    {
        try
        {
            if (File.Exists(file)) File.Move(file, to, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
