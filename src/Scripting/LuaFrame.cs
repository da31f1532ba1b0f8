using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>
/// Reads and pushes a wrap's values directly in the Lua stack's memory, to avoid a native call for each. The memory layout is
/// detected once, by pushing known values and searching for them. If that fails, <see cref="Known"/> is false and everything goes
/// through <see cref="LuaNative"/>. Measured by the wrap benchmark.
/// </summary>
static unsafe class LuaFrame
{
    /// <summary>Values are NaN-boxed in 8 bytes: a double, or a type tag above a 47-bit pointer.</summary>
    const ulong MaxDoubleBits = 0xFFF8_0000_0000_0000;
    const int TagShift = 47;
    const long PointerBits = (1L << TagShift) - 1;

    public static readonly bool Known;
    /// <summary>Word offsets in the Lua state of the pointers to the frame's base, the stack top and the stack limit.</summary>
    static readonly int first, top, end;
    /// <summary>Byte offsets from an object's header.</summary>
    static readonly int userdataSize, userdataMemory, stringLength, stringBytes;
    static readonly long falseValue, trueValue, userdataTag, tableTag, stringTag;

    static LuaFrame()
    {
        nint L = LuaNative.luaL_newstate();
        var state = new ReadOnlySpan<long>((void*)L, 16);
        long[] before = state.ToArray();
        LuaNative.PushNumber(L, 1234.5);
        for (int i = 0; i < state.Length; i++)
            if (state[i] == before[i] + 8) top = i;
        first = state.IndexOf(state[top] - 8);
        if (top > 0 && first > 0)
        {
            const int size = 0x3A7;
            LuaNative.PushBoolean(L, false);
            LuaNative.PushBoolean(L, true);
            LuaNative.PushNumber(L, double.NegativeInfinity);
            byte* memory = (byte*)LuaNative.lua_newuserdata(L, size);
            LuaNative.NewTable(L);
            LuaNative.PushBytes(L, new byte[size]);
            long[] values = new ReadOnlySpan<long>((void*)state[first], 7).ToArray();
            falseValue = values[1];
            trueValue = values[2];
            userdataTag = values[4] >> TagShift;
            tableTag = values[5] >> TagShift;
            stringTag = values[6] >> TagShift;
            (userdataSize, userdataMemory) = FindContent(values[4], memory, size);
            fixed (byte* bytes = LuaNative.ToBytes(L, -1)) (stringLength, stringBytes) = FindContent(values[6], bytes, size);
            end = FindEnd(L, state);
            Known = userdataSize > 0 && stringLength > 0 && end > 0 && falseValue != trueValue
                && tableTag != userdataTag && stringTag != tableTag && stringTag != userdataTag
                && values[0] == BitConverter.DoubleToInt64Bits(1234.5) && values[3] == BitConverter.DoubleToInt64Bits(double.NegativeInfinity)
                && Math.Min((ulong)falseValue, (ulong)trueValue) > MaxDoubleBits && userdataTag < 0 && tableTag < 0 && stringTag < 0;
        }
        LuaNative.lua_close(L);

        // The offsets of an object's length field and of its content. The length's is not positive if it was not found.
        static (int Length, int Content) FindContent(long value, byte* content, int length)
        {
            byte* header = (byte*)(value & PointerBits);
            long offset = content - header;
            return offset is < 16 or > 128 ? default : (new ReadOnlySpan<int>(header, (int)offset / 4).IndexOf(length) * 4, (int)offset);
        }

        // Pushes until the stack is reallocated. The limit is the word that changes then and pointed one slot above the top.
        static int FindEnd(nint L, ReadOnlySpan<long> state)
        {
            for (int pushed = 0; pushed < 1000; pushed++)
            {
                long[] before = state.ToArray();
                LuaNative.PushNumber(L, pushed);
                for (int i = 0; i < state.Length; i++)
                    if (i != top && state[i] != before[i] && before[i] == before[top] + 8) return i;
            }
            return 0;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int Count(nint L) =>
        Known ? (int)((((long*)L)[top] - ((long*)L)[first]) >> 3) : LuaNative.GetTop(L);

    /// <summary>The raw value of an argument that exists; positions count from 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool TryGet(nint L, int position, out long value)
    {
        if (!Known || (uint)(position - 1) >= (uint)Count(L)) { value = 0; return false; }
        value = ((long*)((long*)L)[first])[position - 1];
        return true;
    }

    /// <summary>False if the argument is not stored as a double; the caller then falls back to <see cref="LuaNative"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Number(nint L, int position, out double number)
    {
        bool found = TryGet(L, position, out long value) && (ulong)value <= MaxDoubleBits;
        number = BitConverter.Int64BitsToDouble(value);
        return found;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Boolean(nint L, int position, out bool flag)
    {
        bool found = TryGet(L, position, out long value);
        flag = value == trueValue;
        return found && (flag || value == falseValue);
    }

    /// <summary>False if the argument is no string or cannot be read directly; the caller then falls back to <see cref="LuaNative"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Bytes(nint L, int position, out ReadOnlySpan<byte> bytes)
    {
        bool found = TryGet(L, position, out long value) && value >> TagShift == stringTag;
        byte* header = (byte*)(value & PointerBits);
        bytes = found ? new(header + stringBytes, *(int*)(header + stringLength)) : default;
        return found;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool IsTable(nint L, int position) =>
        TryGet(L, position, out long value) ? value >> TagShift == tableTag : LuaNative.TypeAt(L, position) == LuaType.Table;

    /// <summary>The memory of a userdata of exactly that size; null for anything else.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void* Userdata(nint L, int position, int size)
    {
        if (TryGet(L, position, out long value))
        {
            if (value >> TagShift != userdataTag) return null;
            byte* header = (byte*)(value & PointerBits);
            return *(int*)(header + userdataSize) == size ? header + userdataMemory : null;
        }
        void* memory = LuaNative.ToUserdata(L, position);
        return memory != null && LuaNative.RawSize(L, position) == size ? memory : null;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, double number)
    {
        if (double.IsNaN(number) || !TryPush(L, BitConverter.DoubleToInt64Bits(number))) LuaNative.PushNumber(L, number);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, bool flag)
    {
        if (!TryPush(L, flag ? trueValue : falseValue)) LuaNative.PushBoolean(L, flag);
    }

    /// <summary>False when the stack must grow first.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool TryPush(nint L, long value)
    {
        if (!Known) return false;
        ref long next = ref ((long*)L)[top];
        if (next + 8 >= ((long*)L)[end]) return false;
        *(long*)next = value;
        next += 8;
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Pop(nint L)
    {
        if (Known) ((long*)L)[top] -= 8;
        else LuaNative.Pop(L);
    }

    /// <summary>
    /// A Lua value that native code pushes often. The registry keeps it alive, and Lua's collector never moves objects, so its
    /// raw bits can be cached.
    /// </summary>
    public readonly struct Constant
    {
        readonly int reference;
        readonly long value;

        /// <summary>Pops the value on top of the stack.</summary>
        public Constant(nint L)
        {
            TryGet(L, Count(L), out value);
            reference = LuaNative.Reference(L);
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Push(nint L)
        {
            if (!TryPush(L, value)) LuaNative.PushReference(L, reference);
        }
    }
}
