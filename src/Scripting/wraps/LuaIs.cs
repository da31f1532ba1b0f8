using System.Numerics;
using EbonEngine;

namespace Scripting;

/// <summary>
/// Argument type tests, which wraps use to choose between overloads. Nil matches a parameter of type object and, if no overload fits
/// otherwise, a nullable reference (<see cref="Nil"/>). Enums are tested as <see cref="Number"/>.
/// </summary>
public static class LuaIs
{
    public static int Count(nint L) => LuaFrame.Count(L);

    public static bool Nil(nint L, int position) =>
        LuaNative.TypeAt(L, position) is var type && (type == LuaType.None || LuaStack.IsNull(L, position, type));
    public static bool Bool(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.Boolean;
    public static bool Number(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.Number;
    public static bool String(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.String || ObjectTable.Read(L, position) is string;
    /// <summary>For every delegate type and for function handles.</summary>
    public static bool Function<T>(nint L, int position) where T : class => LuaNative.TypeAt(L, position) == LuaType.Function || Object<T>(L, position);
    public static bool Table(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.Table;
    /// <summary>For arrays and lists: a Lua table or the native one.</summary>
    public static bool Array<T>(nint L, int position) where T : class => Table(L, position) || Object<T>(L, position);
    public static bool Bytes(nint L, int position) => LuaNative.TypeAt(L, position) == LuaType.String || Array<byte[]>(L, position);

    /// <summary>An object of that class that still exists.</summary>
    public static bool Object<T>(nint L, int position) where T : class =>
        ObjectTable.Read(L, position) is T found && !(found is EngineObject ended && ended == null);
    public static bool Value<T>(nint L, int position) where T : struct => ObjectTable.Read(L, position) is T;

    public static bool Vector2(nint L, int position) => LuaStack.IsClass(L, position, "Vector2"u8);
    public static bool Vector3(nint L, int position) => LuaStack.IsClass(L, position, "Vector3"u8);
    public static bool Vector4(nint L, int position) => LuaStack.IsClass(L, position, "Vector4"u8);
    public static bool Quaternion(nint L, int position) => LuaStack.IsClass(L, position, "Quaternion"u8);
    public static bool Color(nint L, int position) => LuaStack.IsClass(L, position, "Color"u8);
    public static bool Ray(nint L, int position) => LuaStack.IsClass(L, position, "Ray"u8);

    /// <summary>Whether all arguments from that position on fit a parameter array of <typeparamref name="T"/>.</summary>
    public static bool Rest<T>(nint L, int position)
    {
        if (typeof(T) == typeof(object)) return true;
        for (int top = LuaNative.GetTop(L); position <= top; position++)
            if (!LuaStack.CheckType(L, typeof(T), position)) return false;
        return true;
    }
}
