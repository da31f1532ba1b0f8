namespace Client.Core;

// Applies the log's settings, since the log does not depend on the configuration. An unreadable setting is off.
public static partial class ClientInfo
{
    /// <summary>One setting switches both.</summary>
    internal static void ReadConsoleSettings() => JLog.m_out_to_console = JLog.m_up_bug_log_level = ReadConfigBool("PrintModule.out_to_console");

    internal static void ReadLogWriters()
    {
        JLog.m_log_by_stream_write = ReadConfigBool("log_by_stream_write");
        JLog.m_log_by_agent = ReadConfigBool("log_by_agent_write");
    }

    internal static void ReadLogFileSwitch()
    {
        JLog.m_out_to_file = ReadConfigBool("PrintModule.out_to_file");
        JLog.Log("JLog.m_out_to_file {0}", JLog.m_out_to_file);
    }
}
