using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;
using Scripting.Markers;

namespace Client.Net;

public partial class Protocal
{
    /// <summary>Values that the running format has used.</summary>
    static int m_write_index;

    /// <summary>
    /// Appends the values as the format's fields: Protocal.WriteFMT("is32", 7, "Ann"). Returns the position reached in the format. Integer
    /// fields truncate the fraction; a non-number is written as 0. Text with more bytes than its field leaves the field empty. For a file,
    /// give its name in the writable folder.
    /// </summary>
    [OneResult]
    public static int WriteFMT(CallingScript L) => Write(L, converts: false);

    /// <summary>As <see cref="WriteFMT"/>, but strict: numbers are rounded, and one that doesn't fit its field is an error. A 64-bit number that
    /// Lua cannot hold is given as a text.</summary>
    [OneResult]
    public static int WriteFmt(CallingScript L) => Write(L, converts: true);

    static int Write(nint L, bool converts)
    {
        int at = 0;
        m_write_index = 0;
        try
        {
            var format = LuaNative.ToBytes(L, 1);
            Record(ref m_write_align_fmt, format);
            int last = LuaIs.Count(L);
            for (int value = 2; at < format.Length && value <= last; at++, value++, m_write_index++)
            {
                char letter = (char)format[at];
                if (letter == 's')
                {
                    if (at + 1 == format.Length) throw new FormatException("the format ends where a text's length belongs");
                    if (TextLength(format, ref at) is not { } length)
                    {
                        JLog.LogMistake(MalformedText);
                        at = 0;
                        break;
                    }
                    WriteString(Text(L, value), length);
                }
                else if (!(converts ? WriteConverted(L, letter, value) : WriteTruncated(L, letter, value))) break;
            }
        }
        // WriteFMT passes a wrong argument on to the calling script, as a Lua error.
        catch (Exception e) when (converts || e is not LuaArgumentException)
        {
            JLog.LogError("Protocal {2}  " + (converts ? "WriteFmt" : "WriteFMT") + " error : {0} \n lua {1}",
                e, LuaScriptMgr.Instance.Traceback(), g_write_msg_type);
        }
        LuaStack.Push(L, at);
        return 1;
    }

    /// <summary>
    /// False for a letter that names no field. An integer is limited to the range of its field; for c, C, h and H to that of an int, whose
    /// low bits are written.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool WriteTruncated(nint L, char letter, int value)
    {
        double number = LuaStack.GetNumber(L, value);
        switch (letter)
        {
            case 'c' or 'C': WriteChar((sbyte)(int)number); break;
            case 'h' or 'H': WriteShort((short)(int)number); break;
            case 'i': WriteInt((int)number); break;
            case 'I': WriteUint((uint)number); break;
            case 'l': WriteLong((long)number); break;
            case 'L': WriteUlong((ulong)number); break;
            case 'f': WriteFloat((float)number); break;
            case 'd': WriteDouble(number); break;
            case 'F': WriteFileHelp(LuaStack.GetText(L, value) ?? "", mustExist: false); break;
            default: return false;
        }
        return true;
    }

    static bool WriteConverted(nint L, char letter, int value)
    {
        switch (letter)
        {
            case 'c': WriteChar(Integer<sbyte>(L, value)); break;
            case 'C': WriteUchar(Integer<byte>(L, value)); break;
            case 'h': WriteShort(Integer<short>(L, value)); break;
            case 'H': WriteUshort(Integer<ushort>(L, value)); break;
            case 'i': WriteInt(Integer<int>(L, value)); break;
            case 'I': WriteUint(Integer<uint>(L, value)); break;
            case 'l': WriteLong(Integer<long>(L, value)); break;
            case 'L': WriteUlong(Integer<ulong>(L, value)); break;
            case 'f': WriteFloat((float)Real(L, value)); break;
            case 'd': WriteDouble(Real(L, value)); break;
            case 'F': WriteFileHelp(LuaStack.GetLuaString(L, value) ?? "", mustExist: true); break;
            default: return false;
        }
        return true;
    }

    /// <summary>Rounds half to even. Strings are parsed exactly, since a Lua number cannot hold every 64-bit integer.</summary>
    static T Integer<T>(nint L, int value) where T : struct, IBinaryInteger<T> => LuaNative.TypeAt(L, value) == LuaType.String
        ? T.Parse(LuaStack.GetText(L, value)!, NumberStyles.Integer, CultureInfo.InvariantCulture)
        : T.CreateChecked(Math.Round(Real(L, value)));

    static double Real(nint L, int value) => LuaNative.TypeAt(L, value) switch
    {
        LuaType.Nil => 0,
        LuaType.Boolean => LuaNative.ToBoolean(L, value) ? 1 : 0,
        LuaType.Number => LuaNative.ToNumber(L, value),
        LuaType.String => double.Parse(LuaStack.GetText(L, value)!, CultureInfo.InvariantCulture),
        var other => throw new InvalidCastException($"value {value - 1} is no number but a {other.ToString().ToLowerInvariant()}"),
    };

    /// <summary>The bytes of a string; empty for nil. Throws for any other type.</summary>
    static ReadOnlySpan<byte> Text(nint L, int value)
    {
        var bytes = LuaNative.ToBytes(L, value);
        return !bytes.IsEmpty || LuaNative.TypeAt(L, value) is LuaType.String ? bytes : LuaScriptMgr.GetStringBuffer(L, value)?.buffer;
    }

    // One field each, as scripts call them: the value is the argument at the current write index.
    /// <summary>
    /// Kept for older scripts: use <see cref="WriteFMT"/>. It skips as many arguments as the last WriteFMT has written values, and one
    /// more.
    /// </summary>
    public static int WriteChar(CallingScript L) => WriteOne(L, 'c');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteUchar(CallingScript L) => WriteOne(L, 'C');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteShort(CallingScript L) => WriteOne(L, 'h');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteUshort(CallingScript L) => WriteOne(L, 'H');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteInt(CallingScript L) => WriteOne(L, 'i');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteUint(CallingScript L) => WriteOne(L, 'I');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteLong(CallingScript L) => WriteOne(L, 'l');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteUlong(CallingScript L) => WriteOne(L, 'L');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteFloat(CallingScript L) => WriteOne(L, 'f');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteDouble(CallingScript L) => WriteOne(L, 'd');
    /// <inheritdoc cref="WriteChar(CallingScript)"/>
    public static int WriteFileHelp(CallingScript L) => WriteOne(L, 'F');
    /// <summary>As <see cref="WriteChar(CallingScript)"/>, but the first argument is the field's length.</summary>
    public static int WriteString(CallingScript L)
    {
        WriteString(Text(L, m_write_index + 2), LuaArg.Int(L, 1));
        return 0;
    }

    static int WriteOne(nint L, char letter)
    {
        WriteTruncated(L, letter, m_write_index + 2);
        return 0;
    }

    // The same for native callers. A field that doesn't fit into the message throws and writes nothing.
    internal static void WriteChar(sbyte value) => Put(value);
    internal static void WriteUchar(byte value) => Put(value);
    internal static void WriteShort(short value) => Put(value);
    internal static void WriteUshort(ushort value) => Put(value);
    internal static void WriteInt(int value) => Put(value);
    internal static void WriteUint(uint value) => Put(value);
    internal static void WriteLong(long value) => Put(value);
    internal static void WriteUlong(ulong value) => Put(value);
    internal static void WriteFloat(float value) => Put(value);
    internal static void WriteDouble(double value) => Put(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void Put<T>(T value) where T : unmanaged
    {
        int start = g_cur_write_length;
        MemoryMarshal.Write(g_write_msg.AsSpan(start, Unsafe.SizeOf<T>()), value);
        g_cur_write_length = start + Unsafe.SizeOf<T>();
    }

    internal static bool WriteString(string text, int length) => WriteString(Encoding.UTF8.GetBytes(text), length);

    /// <summary>False when the text is longer than the field, which then stays empty.</summary>
    internal static bool WriteString(ReadOnlySpan<byte> text, int length)
    {
        var field = g_write_msg.AsSpan(g_cur_write_length, length);
        bool fits = text.Length <= length;
        if (fits) text.CopyTo(field);
        field[(fits ? text.Length : 0)..].Clear();
        g_cur_write_length += length;
        return fits;
    }

    /// <summary>A file of the writable folder. An empty name writes nothing.</summary>
    internal static void WriteFileHelp(string name, bool mustExist = true)
    {
        if (name.Length == 0) return;
        string file = Paths.Below(Locations.WritableFolder, name) ?? throw new IOException($"{name} is no file of the writable folder");
        byte[] content = mustExist || File.Exists(file) ? File.ReadAllBytes(file) : [];
        var field = g_write_msg.AsSpan(g_cur_write_length, 4 + content.Length);
        content.CopyTo(field[4..]);
        WriteInt(content.Length);
        g_cur_write_length += content.Length;
    }
}
