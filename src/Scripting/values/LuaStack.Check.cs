using System.Diagnostics;
using System.Numerics;
using System.Text;
using EbonEngine;

namespace Scripting;

/// <summary>
/// Type checks and readers for types known only at run time. Readers throw on a mismatch, which the calling wrap turns into a Lua
/// error.
/// </summary>
public static unsafe partial class LuaStack
{
    /// <summary>
    /// Whether the value fits a parameter of that type. Nil fits only null and the general object type; a number fits
    /// every primitive type, bool included, and no enumeration.
    /// </summary>
    public static bool CheckType(nint L, Type? type, int position)
    {
        if (type == typeof(object)) return true;
        return LuaNative.TypeAt(L, position) switch
        {
            LuaType.Nil => type == null,
            LuaType.Boolean => type == typeof(bool),
            LuaType.Number => type is { IsPrimitive: true },
            LuaType.String => type == typeof(string),
            LuaType.Table => CheckTableType(L, type, position),
            LuaType.Function => type == typeof(LuaFunction),
            LuaType.Userdata => CheckUserData(L, type, position),
            _ => false,
        };
    }

    public static bool CheckTableType(nint L, Type? type, int position)
    {
        if (type == null) return false;
        if (type.IsArray || type == typeof(LuaTable)) return true;
        return type == typeof(Vector3) && IsClass(L, position, "Vector3"u8)
            || type == typeof(Vector2) && IsClass(L, position, "Vector2"u8)
            || type == typeof(Vector4) && IsClass(L, position, "Vector4"u8)
            || type == typeof(Quaternion) && IsClass(L, position, "Quaternion"u8)
            || type == typeof(Color) && IsClass(L, position, "Color"u8)
            || type == typeof(Ray) && IsClass(L, position, "Ray"u8);
    }

    public static bool CheckUserData(nint L, Type? type, int position) =>
        type != null && type.IsInstanceOfType(ObjectTable.ReadExisting(L, position));

    public static bool CheckTypes(nint L, int first, params ReadOnlySpan<Type?> types)
    {
        for (int i = 0; i < types.Length; i++)
            if (!CheckType(L, types[i], first + i)) return false;
        return true;
    }

    public static bool CheckParamsType(nint L, Type type, int first, int count)
    {
        if (type == typeof(object)) return true;
        for (int i = 0; i < count; i++)
            if (!CheckType(L, type, first + i)) return false;
        return true;
    }

    /// <summary>Nil, or an object that no longer exists.</summary>
    internal static bool IsNull(nint L, int position) => IsNull(L, position, LuaNative.TypeAt(L, position));
    internal static bool IsNull(nint L, int position, LuaType type) =>
        type == LuaType.Nil || type == LuaType.Userdata && ObjectTable.IsMissing(L, position);

    /// <summary>An object of that class; null for nil and for a destroyed object.</summary>
    public static object? GetObject(nint L, int position, Type type)
    {
        if (IsNull(L, position)) return null;
        object? value = ObjectTable.Read(L, position);
        if (type.IsInstanceOfType(value)) return value;
        throw new LuaArgumentException(position, $"{LuaTypes.NameOf(type)} expected, got {(value == null ? "nil" : LuaTypes.NameOf(value.GetType()))}");
    }

    /// <summary>The receiver of a method call, whatever its class.</summary>
    public static object GetReceiver(nint L, int position, string typeName) =>
        ObjectTable.ReadExisting(L, position)
            ?? throw new LuaArgumentException(position, $"{typeName} expected, got nil");

    public static Type GetTypeObject(nint L, int position) => ObjectTable.Read(L, position) as Type
        ?? throw new LuaArgumentException(position, $"Type expected, got {DescribeAt(L, position)}");

    /// <summary>
    /// Converts a value to a string: booleans as "True" and "False", numbers in general format, native objects with ToString,
    /// anything else with the global "tostring". Nil gives null.
    /// </summary>
    public static string? GetLuaString(nint L, int position)
    {
        switch (LuaNative.TypeAt(L, position))
        {
            case LuaType.Nil or LuaType.None: return null;
            case LuaType.Boolean: return LuaNative.ToBoolean(L, position) ? "True" : "False";
            case LuaType.Number: return LuaNative.ToNumber(L, position).ToString(System.Globalization.CultureInfo.InvariantCulture);
            case LuaType.String: return GetText(L, position);
            case LuaType.Userdata:
                return ObjectTable.ReadExisting(L, position)?.ToString() ?? throw new LuaArgumentException(position, "string expected, got nil");
            default: return LuaState.Current.ToText(L, position);
        }
    }

    /// <summary>Converts a range of values to strings. Throws on nil.</summary>
    public static string[] GetParamsString(nint L, int first, int count)
    {
        string[] texts = new string[count];
        for (int i = 0; i < count; i++)
            texts[i] = GetLuaString(L, first + i) ?? throw new LuaArgumentException(first + i, "string expected, got nil");
        return texts;
    }

    /// <summary>Reads a range of objects whose type is exactly <typeparamref name="T"/>.</summary>
    public static T[] GetParamsObject<T>(nint L, int first, int count)
    {
        var objects = new T[count];
        for (int i = 0; i < count; i++)
            objects[i] = ObjectTable.Read(L, first + i) is T value && value.GetType() == typeof(T)
                ? value
                : throw new LuaArgumentException(first + i, $"{LuaTypes.NameOf(typeof(T))} expected, got nil");
        return objects;
    }

    /// <summary>The raw bytes of a Lua string; null for nil.</summary>
    public static LuaStringBuffer? GetStringBuffer(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Nil => null,
        LuaType.String => new LuaStringBuffer(LuaNative.ToBytes(L, position).ToArray()),
        _ => throw LuaError.Expected(L, position, "string"),
    };

    /// <summary>
    /// "Class.Method" of the nearest wrap on the native call stack, after skipping that many frames; empty if there is none.
    /// </summary>
    public static string NameOfWrap(int skip = 0)
    {
        foreach (var frame in new StackTrace(skip + 1, false).GetFrames())
            if (frame.GetMethod() is { DeclaringType.Name: var type } method && type.EndsWith("Wrap", StringComparison.Ordinal))
                return $"{type[..^4]}.{method.Name}";
        return "";
    }

    /// <summary>A stack dump for debugging, one line per value.</summary>
    public static string Describe(nint L)
    {
        var text = new StringBuilder();
        for (int i = 1, top = LuaNative.GetTop(L); i <= top; i++)
            text.Append(LuaNative.TypeAt(L, i) switch
            {
                LuaType.Boolean => LuaNative.ToBoolean(L, i) ? "True" : "False",
                LuaType.Number or LuaType.String => GetText(L, i),
                var other => other.ToString().ToLowerInvariant(),
            }).Append('\n');
        return text.ToString();
    }
}
