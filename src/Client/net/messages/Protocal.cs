using Client.Core;

namespace Client.Net;

/// <summary>
/// The messages between the game's scripts and its server: a type, then fields whose layout only the scripts know. There
/// is one message being written and one being read, each in a reused buffer. A format names the fields, one letter
/// each: c h i l for integers of 1, 2, 4 and 8 bytes, C H I L for unsigned ones, f and d for float and double, s and
/// a length for text, F for a file. For protocol buffers, see "packages.md". Main thread only.
/// </summary>
/// <remarks>Nothing here allocates but the texts that scripts ask for. Watched by the benchmark of messages.</remarks>
public partial class Protocal
{
    const int BufferLength = ProtocalAnalyze.MAX_MSG_LENGHT, TypeLength = 4;
    const string MalformedText = "ERROR: pwrite_fmt param s has error format";

    /// <summary>Of the message that came in or was begun last.</summary>
    public static int g_read_msg_type;
    /// <summary>Where the next field is read.</summary>
    public static int g_read_msg_length;
    public static byte[] g_read_msg = new byte[BufferLength];
    public static byte[] g_write_msg = new byte[BufferLength];
    public static uint g_write_msg_type;
    /// <summary>Where the next field goes: the length of the message so far.</summary>
    public static int g_cur_write_length;

    /// <summary>The length of the message that came in last.</summary>
    static int received;

    // Scripts read and set these; nothing else does.
    /// <summary>Kept for scripts: nothing else uses it.</summary>
    public static int g_cur_read_length, g_write_msg_length, g_gs_id;

    /// <summary>
    /// Begins a message, for which <see cref="WriteFMT"/> and <see cref="Send"/> follow. Discards one that was begun and never sent.
    /// </summary>
    /// <returns>Always 0.</returns>
    public static int WriteBegin(uint msg_type)
    {
        ClearWritten();
        g_write_msg_type = msg_type;
        g_read_msg_type = (int)msg_type;   // the alignment check and error reports know a written message by it, too
        m_write_align_fmt = "";
        BytesHelper.MoveToBytes(g_write_msg, 0, msg_type);
        g_cur_write_length = TypeLength;
        return 0;
    }

    /// <summary>
    /// Sends the message that was written since <see cref="WriteBegin"/>. Sending again without that call sends as many zero bytes.
    /// </summary>
    /// <param name="net_id">The connection, as <see cref="NetManager.ConnectAsyn"/> returned it.</param>
    /// <returns>Always 0.</returns>
    public static int Send(uint net_id)
    {
        CheckWritten();
        NetManager.Instance.Send(net_id, g_write_msg, g_cur_write_length);
        ClearWritten();
        return 0;
    }

    /// <summary>Copies a received message into the read buffer, and zeroes the rest of the previous one.</summary>
    internal static void Receive(ReadOnlySpan<byte> message)
    {
        message.CopyTo(g_read_msg);
        if (received > message.Length) g_read_msg.AsSpan(message.Length, received - message.Length).Clear();
        received = message.Length;
        g_read_msg_type = BitConverter.ToInt32(message);
        g_read_msg_length = TypeLength;
        m_align_string_fmt = "";
    }

    static void ClearWritten() => g_write_msg.AsSpan(0, g_cur_write_length).Clear();

    /// <summary>Parses the length after an "s" and moves the position to its last digit. Null when no digit follows.</summary>
    static int? TextLength(ReadOnlySpan<byte> format, ref int at)
    {
        int? length = null;
        for (; at + 1 < format.Length && format[at + 1] is >= (byte)'0' and <= (byte)'9'; at++)
            length = Math.Min((length ?? 0) * 10 + format[at + 1] - '0', 2 * BufferLength); // longer than any message is long enough
        return length;
    }

    /// <summary>The number of letters in a text. Digits, spaces and punctuation do not count.</summary>
    public static int CharaterCount(string text) => text.Count(char.IsLetter);

    // Older scripts call these on an instance. They have no effect.
    /// <summary>Does nothing.</summary>
    public int pset_gs_id(params object?[] any) => 0;
    /// <summary>Does nothing.</summary>
    public int pcur_msg_to_hex_string(params object?[] any) => 1;
}
