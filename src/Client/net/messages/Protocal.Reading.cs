using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Client.Core;
using EbonEngine;
using Scripting;
using Scripting.Markers;

namespace Client.Net;

public partial class Protocal
{
    // What a format read last, by type. The client does not use them.
    public static sbyte m_reader_SByte;
    public static byte m_reader_byte;
    public static short m_reader_Int16;
    public static ushort m_reader_UInt16;
    internal static int m_reader_Int32;
    internal static uint m_reader_Uint32;
    internal static long m_reader_Int64;
    internal static ulong m_reader_Uint64;
    internal static float m_reader_float;
    internal static double m_reader_double;

    /// <summary>Where files from the server go. Set it with <see cref="SetFileSavePath"/>.</summary>
    public static string g_cur_savefile_path = "";
    /// <summary>The extension of files from the server. Set it with <see cref="SetFileSaveFormate"/>.</summary>
    public static string g_cur_savefile_format = "tmp";

    /// <summary>
    /// Reads the next fields of the message that has arrived, during OnNetRecv: local id, name = Protocal.ReadFMT("is32"). Returns one
    /// value for each field of the format, up to the first unknown letter. Fields past the end of the message read as zero. A Lua number is
    /// exact up to 2^53: read and write a larger ID as "II", the lower half first.
    /// </summary>
    [NeverFails(arguments: 1)]
    public static int ReadFMT(CallingScript L)
    {
        LuaArg.Count(L, 1);
        int count = 0;
        try
        {
            var format = LuaNative.ToBytes(L, 1);
            Record(ref m_align_string_fmt, format);
            if (!LuaNative.CheckStack(L, format.Length)) throw new InsufficientMemoryException("the format has too many fields");
            for (int at = 0; at < format.Length; at++, count++)
            {
                switch ((char)format[at])
                {
                    case 'c': LuaStack.Push(L, m_reader_SByte = Take<sbyte>()); break;
                    case 'C': LuaStack.Push(L, m_reader_byte = Take<byte>()); break;
                    case 'h': LuaStack.Push(L, m_reader_Int16 = Take<short>()); break;
                    case 'H': LuaStack.Push(L, m_reader_UInt16 = Take<ushort>()); break;
                    case 'i': LuaStack.Push(L, m_reader_Int32 = Take<int>()); break;
                    case 'I': LuaStack.Push(L, m_reader_Uint32 = Take<uint>()); break;
                    case 'l': LuaStack.Push(L, m_reader_Int64 = Take<long>()); break;
                    case 'L': LuaStack.Push(L, m_reader_Uint64 = Take<ulong>()); break;
                    case 'f': LuaStack.Push(L, m_reader_float = Take<float>()); break;
                    case 'd': LuaStack.Push(L, m_reader_double = Take<double>()); break;
                    case 'F': ReadFileHelp(L); break;
                    case 's':
                        if (TextLength(format, ref at) is not { } length)
                        {
                            JLog.LogMistake(MalformedText);
                            return count;
                        }
                        PushText(L, length);
                        break;
                    default: return count;
                }
            }
        }
        catch (Exception e)
        {
            JLog.LogError("ReadFMT " + e + " ID " + g_read_msg_type);
        }
        return count;
    }

    // One field each, as scripts call them.
    /// <summary>As ReadFMT("c").</summary>
    public static int ReadChar(CallingScript L) => ReadOne<sbyte>(L);
    /// <summary>As ReadFMT("C").</summary>
    public static int ReadUchar(CallingScript L) => ReadOne<byte>(L);
    /// <summary>As ReadFMT("h").</summary>
    public static int ReadShort(CallingScript L) => ReadOne<short>(L);
    /// <summary>As ReadFMT("H").</summary>
    public static int ReadUshort(CallingScript L) => ReadOne<ushort>(L);
    /// <summary>As ReadFMT("i").</summary>
    public static int ReadInt(CallingScript L) => ReadOne<int>(L);
    /// <summary>As ReadFMT("I").</summary>
    public static int ReadUint(CallingScript L) => ReadOne<uint>(L);
    /// <summary>As ReadFMT("l").</summary>
    public static int ReadLong(CallingScript L) => ReadOne<long>(L);
    /// <summary>As ReadFMT("L").</summary>
    public static int ReadUlong(CallingScript L) => ReadOne<ulong>(L);
    /// <summary>As ReadFMT("f").</summary>
    public static int ReadFloat(CallingScript L) => ReadOne<float>(L);
    /// <summary>As ReadFMT("d").</summary>
    public static int ReadDouble(CallingScript L) => ReadOne<double>(L);
    /// <summary>The argument is the field's length in bytes.</summary>
    public static int ReadString(CallingScript L) => PushText(L, LuaArg.Int(L, 1));

    /// <summary>Saves a file that the server sent, and returns its name within the folder of <see cref="SetFileSavePath"/>.</summary>
    public static int ReadFileHelp(CallingScript L)
    {
        string folder = Locations.Full(g_cur_savefile_path);
        string stem = $"file_{(long)(Time.Now * 1_000_000f)}", name = $"{stem}.{g_cur_savefile_format}";
        for (int i = 1; File.Exists(Path.Combine(folder, name)); i++) name = $"{stem}_{i}.{g_cur_savefile_format}";
        byte[] content = TakeBytes(Take<int>()).ToArray();
        FileHelperEx.WriteFile(content, Path.Combine(folder, name), false);
        LuaStack.Push(L, name);
        return 1;
    }

    /// <summary>A folder below the writable one, or a full path.</summary>
    public static void SetFileSavePath(string path) =>
        Directory.CreateDirectory(g_cur_savefile_path = Locations.Full(path));

    /// <summary>The extension of saved files without its dot, such as "png". Any folder in it is dropped.</summary>
    public static void SetFileSaveFormate(string extension) => g_cur_savefile_format = Path.GetFileName(extension);

    static int ReadOne<T>(nint L) where T : unmanaged
    {
        LuaStack.Push(L, Take<T>());
        return 1;
    }

    /// <summary>The string ends at the first zero byte; the whole field is consumed.</summary>
    static int PushText(nint L, int length)
    {
        var field = TakeBytes(length);
        int end = field.IndexOf((byte)0);
        LuaNative.PushBytes(L, end < 0 ? field : field[..end]);
        return 1;
    }

    static T Take<T>() where T : unmanaged => MemoryMarshal.Read<T>(TakeBytes(Unsafe.SizeOf<T>()));

    static ReadOnlySpan<byte> TakeBytes(int length)
    {
        var bytes = g_read_msg.AsSpan(g_read_msg_length, length);
        g_read_msg_length += length;
        return bytes;
    }
}
