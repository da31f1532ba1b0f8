using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>
/// The arguments of a running wrap, read where they lie on the Lua stack instead of through a native call each. Where
/// things lie is learned once, by putting known values on a stack and looking for them; if anything is not found as
/// expected, <see cref="Known"/> is false and everything goes through <see cref="LuaNative"/>. Watched by the wrap benchmark.
/// </summary>
static unsafe class LuaFrame
{
    /// <summary>Values are 8 bytes: a double, or something above every double, with a tag above the 47 bits of a pointer.</summary>
    const ulong HighestDouble = 0xFFF8_0000_0000_0000;
    const int TagShift = 47;
    const long PointerBits = (1L << TagShift) - 1;

    public static readonly bool Known;
    static readonly int baseOffset, topOffset, userdataSizeOffset, userdataHeader;
    static readonly long falseValue, trueValue, userdataTag;

    static LuaFrame()
    {
        nint L = LuaNative.luaL_newstate();
        var state = (long*)L;
        Span<long> before = new long[16];
        new Span<long>(state, 16).CopyTo(before);
        LuaNative.PushNumber(L, 1234.5);
        // The stack's end is the word that moved by one value, its start the word that lies all values below.
        for (int i = 0; i < 16; i++)
            if (state[i] == before[i] + 8) topOffset = i;
        for (int i = 0; i < 16; i++)
            if (topOffset > 0 && state[i] == state[topOffset] - 8) baseOffset = i;

        if (topOffset > 0 && baseOffset > 0)
        {
            LuaNative.PushBoolean(L, false);
            LuaNative.PushBoolean(L, true);
            LuaNative.PushNumber(L, double.NegativeInfinity);
            const int size = 0x3A7;
            var payload = (byte*)LuaNative.lua_newuserdata(L, size);
            var values = (long*)state[baseOffset];
            falseValue = values[1];
            trueValue = values[2];
            userdataTag = values[4] >> TagShift;
            var header = (byte*)(values[4] & PointerBits);
            userdataHeader = (int)(payload - header);
            for (int i = 0; i + 4 <= userdataHeader; i += 4)
                if (*(int*)(header + i) == size) userdataSizeOffset = i;
            Known = *(double*)values == 1234.5 && values[3] == BitConverter.DoubleToInt64Bits(double.NegativeInfinity)
                && userdataHeader is > 0 and < 128 && userdataSizeOffset > 0
                && falseValue != trueValue && (ulong)falseValue > HighestDouble && (ulong)trueValue > HighestDouble && userdataTag < 0;
        }
        LuaNative.lua_close(L);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int Count(nint L) =>
        Known ? (int)((((long*)L)[topOffset] - ((long*)L)[baseOffset]) >> 3) : LuaNative.GetTop(L);

    /// <summary>The raw value of an argument that exists; positions count from 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool TryGet(nint L, int position, out long value)
    {
        if (!Known || (uint)(position - 1) >= (uint)Count(L)) { value = 0; return false; }
        value = ((long*)((long*)L)[baseOffset])[position - 1];
        return true;
    }

    /// <summary>False when the argument is no number, or not stored as a double: <see cref="LuaNative"/> then has the answer.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Number(nint L, int position, out double number)
    {
        bool found = TryGet(L, position, out long value) && (ulong)value <= HighestDouble;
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

    /// <summary>The memory of a userdata of exactly that size; null for anything else.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void* Userdata(nint L, int position, int size)
    {
        if (TryGet(L, position, out long value))
        {
            if (value >> TagShift != userdataTag) return null;
            var header = (byte*)(value & PointerBits);
            return *(int*)(header + userdataSizeOffset) == size ? header + userdataHeader : null;
        }
        void* memory = LuaNative.ToUserdata(L, position);
        return memory != null && LuaNative.RawSize(L, position) == size ? memory : null;
    }

    /// <summary>
    /// Puts a number on the stack, when the running function is within the room that every call starts with.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, double number)
    {
        if (Count(L) < LuaNative.GuaranteedSlots && Known && !double.IsNaN(number)) PushRaw(L, BitConverter.DoubleToInt64Bits(number));
        else LuaNative.PushNumber(L, number);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push(nint L, bool flag)
    {
        if (Count(L) < LuaNative.GuaranteedSlots && Known) PushRaw(L, flag ? trueValue : falseValue);
        else LuaNative.PushBoolean(L, flag);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void PushRaw(nint L, long value)
    {
        ref long top = ref ((long*)L)[topOffset];
        *(long*)top = value;
        top += 8;
    }
}
