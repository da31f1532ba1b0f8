using System.Text;
using Client.Core;

namespace Client.Net;

// For developers: the server needs fields of 4 and 8 bytes to be aligned to 4 bytes. While the check is on, the
// formats of each message are collected and checked together.
public partial class Protocal
{
    internal static bool m_is_check_protocol_align;

    internal static void ReadSettings() => m_is_check_protocol_align = CommonConst.IsCheckProtocolAlign;
    /// <summary>The formats that the message now being read was read with.</summary>
    internal static string m_align_string_fmt = "";
    /// <summary>The formats of the message now being written.</summary>
    static string m_write_align_fmt = "";

    static void Record(ref string formats, ReadOnlySpan<byte> format)
    {
        if (m_is_check_protocol_align) formats += Encoding.UTF8.GetString(format);
    }

    /// <summary>Shows an alert for a misaligned message, and clears its formats.</summary>
    internal static void CheckProtocolAlign()
    {
        if (m_is_check_protocol_align && !checkFmt(m_align_string_fmt) && FilterProtocol())
            JLog.alertWindow?.Invoke("对齐方式", $"协议号为: {g_read_msg_type} 的对齐方式有误 {m_align_string_fmt}", false);
        m_align_string_fmt = "";
    }

    /// <summary>A message may be answered while it is still being read. <see cref="WriteBegin"/> has set g_read_msg_type to the answer's.</summary>
    static void CheckWritten()
    {
        string reading = m_align_string_fmt;
        m_align_string_fmt = m_write_align_fmt;
        CheckProtocolAlign();
        m_align_string_fmt = reading;
        m_write_align_fmt = "";
    }

    /// <summary>Whether fields of 1 and 2 bytes come in groups of exactly 4, and texts have a length that divides by 4.</summary>
    internal static bool checkFmt(string format)
    {
        for (int at = 0, group = 0; ; at++)
        {
            char letter = at < format.Length ? format[at] : '\0';
            int size = letter switch { 'c' or 'C' => 1, 'h' or 'H' => 2, _ => 0 };
            if (size == 0 && group > 0) return false;
            if (at >= format.Length) return true;
            group += size;
            if (group > 4) return false;
            if (group == 4) group = 0;
            if (letter == 's' && (TextLength(Encoding.UTF8.GetBytes(format), ref at) ?? 0) % 4 != 0) return false;
        }
    }

    /// <summary>False for the legacy message types that are exempt from the check.</summary>
    internal static bool FilterProtocol() => g_read_msg_type is not (701 or (>= 8100 and <= 8105) or 8150 or 8151);
}
