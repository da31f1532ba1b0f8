using System.Numerics;
using System.Runtime.CompilerServices;
using EbonEngine;

namespace Scripting;

/// <summary>
/// Reads and checks a wrap's arguments. A mismatch throws, and the wrap's catch block turns that into a Lua error. Reading
/// primitives allocates nothing. Nil reads as null for reference types.
/// </summary>
public static unsafe class LuaArg
{
    /// <summary>The receiver counts as an argument.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Count(nint L, int expected)
    {
        if (LuaFrame.Count(L) != expected) ThrowCount(L, expected, expected);
    }

    /// <summary>For methods with optional parameters or, without a maximum, a parameter array.</summary>
    public static void CountFrom(nint L, int least, int most = int.MaxValue)
    {
        int count = LuaFrame.Count(L);
        if (count < least || count > most) ThrowCount(L, least, most);
    }

    static void ThrowCount(nint L, int least, int most) =>
        throw new LuaCallException($"no overload for method '{{0}}' takes '{LuaNative.GetTop(L)}' arguments") { ArgumentCounts = (least, most) };

    /// <summary>The object that a method was called on.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Self<T>(nint L) where T : class
    {
        if (ObjectTable.Read(L, 1) is T self && !(self is EngineObject ended && ended == null)) return self;
        throw LuaError.Expected(L, 1, LuaTypes.NameOf(typeof(T)));
    }

    /// <summary>The object whose field or property is accessed. The error for a missing object names the member.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Self<T>(nint L, string variable) where T : class
    {
        if (ObjectTable.Read(L, 1) is T self && !(self is EngineObject ended && ended == null)) return self;
        throw NoOwner(L, variable);
    }

    /// <summary>The value inside a struct's userdata, so that methods and setters change what the script holds.</summary>
    public static ref T SelfValue<T>(nint L) where T : struct
    {
        if (ObjectTable.Read(L, 1) is T) return ref Unsafe.Unbox<T>(ObjectTable.Read(L, 1)!);
        throw LuaError.Expected(L, 1, LuaTypes.NameOf(typeof(T)));
    }

    public static ref T SelfValue<T>(nint L, string variable) where T : struct
    {
        if (ObjectTable.Read(L, 1) is T) return ref Unsafe.Unbox<T>(ObjectTable.Read(L, 1)!);
        throw NoOwner(L, variable);
    }

    static Exception NoOwner(nint L, string variable)
    {
        string cause = LuaStack.IsNativeClass(L, 1) ? ": it belongs to an object, not to the class" : ObjectTable.IsMissing(L, 1) ? LuaStack.Destroyed : "";
        return new LuaCallException($"attempt to index {variable} on a nil value{cause}");
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Bool(nint L, int position)
    {
        if (LuaFrame.Boolean(L, position, out bool flag)) return flag;
        return OtherBool(L, position);
    }

    static bool OtherBool(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.Boolean
        ? LuaNative.ToBoolean(L, position)
        : throw LuaError.Expected(L, position, "boolean");

    /// <summary>A number or a numeric string.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static double Double(nint L, int position)
    {
        if (LuaFrame.Number(L, position, out double number)) return number;
        return OtherNumber(L, position);
    }

    static double OtherNumber(nint L, int position) =>
        LuaStack.IsNumeric(L, position) ? LuaNative.ToNumber(L, position) : throw LuaError.Expected(L, position, "number");

    public static float Float(nint L, int position) => (float)Double(L, position);
    /// <summary>Integers are truncated and keep their low bits: 4294967295 is the int -1.</summary>
    public static int Int(nint L, int position) => (int)Long(L, position);
    public static uint UInt(nint L, int position) => (uint)Long(L, position);
    public static short Short(nint L, int position) => (short)Long(L, position);
    public static ushort UShort(nint L, int position) => (ushort)Long(L, position);
    public static sbyte SByte(nint L, int position) => (sbyte)Long(L, position);
    public static byte Byte(nint L, int position) => (byte)Long(L, position);
    public static char Char(nint L, int position) => (char)Long(L, position);
    public static long Long(nint L, int position) => (long)Double(L, position);
    public static ulong ULong(nint L, int position) =>
        Double(L, position) is var value && value < 0 ? (ulong)(long)value : (ulong)value;

    /// <summary>Enumerations come as numbers.</summary>
    public static T Enum<T>(nint L, int position) where T : struct, Enum
    {
        if (LuaNative.TypeAt(L, position) == LuaType.Userdata && ObjectTable.Read(L, position) is T boxed) return boxed;
        long value = Long(L, position);
        return Unsafe.As<long, T>(ref value);
    }

    /// <summary>A string, or a number converted to one.</summary>
    public static string? String(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.String => LuaStack.GetText(L, position),
        LuaType.Nil => null,
        LuaType.Number => LuaStack.GetText(L, position),
        LuaType.Userdata when ObjectTable.Read(L, position) is string text => text,
        _ => throw LuaError.Expected(L, position, "string"),
    };

    /// <summary>A light userdata from native code, such as a Lua state.</summary>
    public static unsafe nint Pointer(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.Pointer
        ? (nint)LuaNative.ToUserdata(L, position) : throw LuaError.Expected(L, position, "lightuserdata");

    /// <summary>The bytes of a Lua string, or a byte array that came from native code.</summary>
    public static byte[]? Bytes(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.String => LuaNative.ToBytes(L, position).ToArray(),
        LuaType.Nil => null,
        _ => Array<byte>(L, position),
    };

    /// <summary>For a variable that is never null.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T NotNil<T>(nint L, int position, T? value) where T : class =>
        value ?? throw LuaError.Expected(L, position, LuaTypes.NameOf(typeof(T)));

    /// <summary>A native object of that class; null for nil and for a destroyed object.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T? Object<T>(nint L, int position) where T : class
    {
        if (ObjectTable.Read(L, position) is T found) return found is EngineObject ended && ended == null ? null : found;
        return LuaStack.IsNull(L, position) ? null : throw LuaError.Expected(L, position, LuaTypes.NameOf(typeof(T)));
    }

    /// <summary>A struct that has no Lua form of its own, such as a rectangle or a matrix.</summary>
    public static T Value<T>(nint L, int position) where T : struct =>
        ObjectTable.Read(L, position) is T value ? value : throw LuaError.Expected(L, position, LuaTypes.NameOf(typeof(T)));

    /// <summary>Anything, for parameters of type object: numbers as double, functions and tables as handles.</summary>
    public static object? Any(nint L, int position) => LuaStack.GetValue(L, position);

    public static Vector2 Vector2(nint L, int position) => LuaStack.GetVector2(L, position);
    public static Vector3 Vector3(nint L, int position) => LuaStack.GetVector3(L, position);
    public static Vector4 Vector4(nint L, int position) => LuaStack.GetVector4(L, position);
    public static Quaternion Quaternion(nint L, int position) => LuaStack.GetQuaternion(L, position);
    public static Color Color(nint L, int position) => LuaStack.GetColor(L, position);
    public static Ray Ray(nint L, int position) => LuaStack.GetRay(L, position);

    public static Type? Type(nint L, int position) => Object<Type>(L, position);

    /// <summary>A handle that the called method owns and disposes.</summary>
    public static LuaFunction? Function(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Function => LuaFunction.At(L, position),
        LuaType.Nil => null,
        _ => throw LuaError.Expected(L, position, "function"),
    };

    public static LuaTable? Table(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Table => LuaTable.At(L, position),
        LuaType.Nil => null,
        _ => throw LuaError.Expected(L, position, "table"),
    };

    /// <summary>
    /// A delegate: a Lua function is wrapped with <paramref name="make"/>, and a native delegate is returned as it is.
    /// <c>LuaArg.Callback&lt;ClickHandler&gt;(L, 2, static f =&gt; go =&gt; f.Call(go))</c>
    /// </summary>
    public static T? Callback<T>(nint L, int position, Func<LuaFunction, T> make) where T : Delegate =>
        LuaNative.TypeAt(L, position) == LuaType.Function
            ? LuaCallbacks.Make(LuaFunction.At(L, position), make)
            : Object<T>(L, position);

    /// <summary>An array from native code, or the sequence of a Lua table, converted.</summary>
    public static T[]? Array<T>(nint L, int position) => LuaArrays.Read<T>(L, position);
    /// <summary>An array of arrays; a table of tables is converted row by row.</summary>
    public static T[][]? Rows<T>(nint L, int position) => LuaArrays.ReadRows<T>(L, position);
    public static List<T>? List<T>(nint L, int position) => LuaArrays.ReadList<T>(L, position);

    /// <summary>The remaining arguments, for a parameter array. A single native array is passed as it is.</summary>
    public static T[] Rest<T>(nint L, int position) => LuaArrays.ReadRest<T>(L, position);

    /// <summary>Any other type, by its C# type.</summary>
    public static T? Get<T>(nint L, int position) =>
        LuaStack.TryGet<T>(L, position, out var value) ? value : throw LuaError.Expected(L, position, LuaTypes.NameOf(typeof(T)));
}
