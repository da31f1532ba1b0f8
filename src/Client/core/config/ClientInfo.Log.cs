namespace Client.Core;

// The log lies below the configuration, so it is told its settings here. What is reset first counts when its key cannot
// be read.
public static partial class ClientInfo
{
    static void ReadConsoleSettings()
    {
        JLog.m_out_to_console = false;
        ReadConfigBool("PrintModule.out_to_console", ref JLog.m_out_to_console);
        JLog.m_up_bug_log_level = false;
        ReadConfigBool("PrintModule.out_to_console", ref JLog.m_up_bug_log_level);
    }

    static void ReadLogWriters()
    {
        JLog.m_log_by_stream_write = false;
        ReadConfigBool("log_by_stream_write", ref JLog.m_log_by_stream_write);
        JLog.m_log_by_agent = false;
        ReadConfigBool("log_by_agent_write", ref JLog.m_log_by_agent);
    }

    static void ReadLogFileSwitch()
    {
        JLog.m_out_to_file = false;
        ReadConfigBool("PrintModule.out_to_file", ref JLog.m_out_to_file);
        JLog.Log("JLog.m_out_to_file {0}", JLog.m_out_to_file);
    }
}
