using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using EbonEngine;

namespace Scripting;

public static unsafe partial class LuaStack
{
    /// <summary>0 for a value that is neither a number nor a numeric string.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static double GetNumber(nint L, int position) =>
        LuaFrame.Number(L, position, out double number) ? number : LuaNative.ToNumber(L, position);

    /// <summary>The text of a string or number, decoded from UTF-8; null for anything else.</summary>
    public static string? GetText(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.String => Encoding.UTF8.GetString(LuaNative.ToBytes(L, position)),
        LuaType.Number => FormatNumber(LuaNative.ToNumber(L, position)),
        _ => null,
    };

    /// <summary>As Lua writes numbers: up to 14 significant digits.</summary>
    internal static string FormatNumber(double value)
    {
        if (value == Math.Floor(value) && Math.Abs(value) < 1e14) return ((long)value).ToString(CultureInfo.InvariantCulture);
        if (!double.IsFinite(value)) return double.IsNaN(value) ? "nan" : value > 0 ? "inf" : "-inf";
        string text = value.ToString("G14", CultureInfo.InvariantCulture);
        return text.Replace('E', 'e');
    }

    internal static bool IsNumeric(nint L, int position)
    {
        if (LuaNative.TypeAt(L, position) == LuaType.Number) return true;
        // Lua does the conversion, but returns 0 on failure too, so the string is validated here.
        string text = Encoding.UTF8.GetString(LuaNative.ToBytes(L, position)).Trim();
        if (text.StartsWith("0x", StringComparison.OrdinalIgnoreCase)) return text.Length > 2 && text[2..].All(char.IsAsciiHexDigit);
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out _);
    }

    /// <summary>
    /// Reads a value of any type: numbers as double, vectors as their structs, functions and tables as handles that the caller
    /// owns, native objects as themselves.
    /// </summary>
    public static object? GetValue(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Boolean => LuaNative.ToBoolean(L, position),
        LuaType.Number => LuaNative.ToNumber(L, position),
        LuaType.String => GetText(L, position),
        LuaType.Function => LuaFunction.At(L, position),
        LuaType.Table => GetVectorOrNull(L, position) ?? LuaTable.At(L, position),
        LuaType.Userdata => ObjectTable.ReadExisting(L, position),
        LuaType.Pointer => (nint)LuaNative.ToUserdata(L, position),
        _ => null,
    };

    /// <summary>The value as a <typeparamref name="T"/>, or the default if it cannot be converted.</summary>
    public static T? Get<T>(nint L, int position) => TryGet<T>(L, position, out var value) ? value : default;

    /// <summary>False if the value cannot be converted to <typeparamref name="T"/>. Nil converts to every reference type.</summary>
    public static bool TryGet<T>(nint L, int position, out T? value)
    {
        value = default;
        var kind = LuaNative.TypeAt(L, position);
        if (typeof(T) == typeof(bool))
        {
            if (kind != LuaType.Boolean) return false;
            value = (T)(object)LuaNative.ToBoolean(L, position);
            return true;
        }
        if (typeof(T).IsPrimitive || typeof(T).IsEnum)
        {
            if (typeof(T) == typeof(nint) && kind == LuaType.Pointer) { value = (T)(object)(nint)LuaNative.ToUserdata(L, position); return true; }
            if (kind != LuaType.Number && !(kind == LuaType.String && IsNumeric(L, position))) return false;
            double number = LuaNative.ToNumber(L, position);
            if (typeof(T) == typeof(double)) value = (T)(object)number;
            else if (typeof(T) == typeof(float)) value = (T)(object)(float)number;
            else if (typeof(T) == typeof(ulong) && number >= 0) value = (T)(object)(ulong)number;
            else
            {
                // Reinterpreting the low bytes of the long gives every smaller integer type and enum.
                long whole = (long)number;
                value = Unsafe.As<long, T>(ref whole);
            }
            return true;
        }
        if (typeof(T) == typeof(Vector3)) { if (!Vector3At(L, position, out var v)) return false; value = (T)(object)v; return true; }
        if (typeof(T) == typeof(Vector2)) { if (!Vector2At(L, position, out var v)) return false; value = (T)(object)v; return true; }
        if (typeof(T) == typeof(Vector4)) { if (!Vector4At(L, position, out var v)) return false; value = (T)(object)v; return true; }
        if (typeof(T) == typeof(Quaternion)) { if (!QuaternionAt(L, position, out var v)) return false; value = (T)(object)v; return true; }
        if (typeof(T) == typeof(Color)) { if (!ColorAt(L, position, out var v)) return false; value = (T)(object)v; return true; }
        if (typeof(T) == typeof(Ray)) { if (!RayAt(L, position, out var v)) return false; value = (T)(object)v; return true; }
        // The result of a callback that checks something. Null means that the script has raised an error, so nil gives false or 0.
        if (typeof(T) == typeof(bool?)) { TryGet(L, position, out bool answer); value = (T)(object)answer; return true; }
        if (typeof(T) == typeof(char?)) { TryGet(L, position, out char answer); value = (T)(object)answer; return true; }
        if (kind is LuaType.Nil or LuaType.None) return !typeof(T).IsValueType;
        if (typeof(T) == typeof(string) && GetText(L, position) is { } text) { value = (T)(object)text; return true; }
        if (typeof(T) == typeof(byte[]) && kind == LuaType.String) { value = (T)(object)LuaNative.ToBytes(L, position).ToArray(); return true; }
        if (typeof(T) == typeof(LuaStringBuffer) && kind == LuaType.String)
        {
            value = (T)(object)new LuaStringBuffer(LuaNative.ToBytes(L, position).ToArray());
            return true;
        }
        if (GetValue(L, position) is not T found) return !typeof(T).IsValueType && IsNull(L, position);
        value = found;
        return true;
    }

    /// <summary>Whether the value is the table of a native class, such as "ModelData".</summary>
    internal static bool IsNativeClass(nint L, int position)
    {
        if (LuaNative.TypeAt(L, position) != LuaType.Table) return false;
        Push(L, "GetClassType");
        LuaNative.RawGet(L, position);
        bool found = LuaNative.TypeAt(L, -1) == LuaType.Function;
        LuaNative.Pop(L);
        return found;
    }

    /// <summary>Follows "nil" in messages about a destroyed object.</summary>
    internal const string Destroyed = ": the object was destroyed";

    internal static string DescribeAt(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.None => "no value",
        LuaType.Nil => "nil",
        LuaType.Pointer => "userdata",
        LuaType.Userdata when ObjectTable.IsMissing(L, position) => "nil" + Destroyed,
        LuaType.Userdata when ObjectTable.Read(L, position) is { } found => LuaTypes.NameOf(found.GetType()),
        LuaType.Table when GetVectorOrNull(L, position) is { } vector => vector.GetType().Name,
        var other => other.ToString().ToLowerInvariant(),
    };
}
