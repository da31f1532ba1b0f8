using static Travix.LogManagerInterface;

namespace Client.Core;

/// <summary>
/// The writer for one category in the companion library's log manager. Disposing of the last agent destroys the manager.
/// </summary>
sealed class LogAgent : IDisposable
{
    static int m_cnt;
    nint m_log_agent;

    public LogAgent(string log_path, string catagory)
    {
        if (m_cnt == 0) LogManager_Destroy();
        m_log_agent = LogManager_NewLogAgent();
        LogManager_Init(m_log_agent);
        LogManager_SetCatagory(m_log_agent, catagory, log_path, syn: true, old_file_save: false);
        m_cnt++;
    }

    public void print(LogLevel log_level, ReadOnlySpan<char> str) => LogManager_print2(m_log_agent, log_level, str, 0);

    public void Dispose()
    {
        if (m_log_agent == 0) return;
        LogManager_Stop(m_log_agent);
        m_log_agent = 0;
        if (--m_cnt <= 0) LogManager_Destroy();
    }
}
