using System.Numerics;
using EbonEngine;

namespace Scripting;

public static unsafe partial class LuaStack
{
    /// <summary>
    /// Whether the value fits a parameter of that type; nil fits only null and the general object type. A number fits
    /// every primitive type.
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
        type != null && !ObjectTable.IsReleased(L, position) && ObjectTable.Read(L, position) is { } value && type.IsInstanceOfType(value);
}
