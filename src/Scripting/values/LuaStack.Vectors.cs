/*
 * Converts the six vector-like structs to Lua tables and back. KeepVectorNames must run first,
 * since all other paths use the keys and method tables it stores in static fields, which belong to
 * the one open state. Pushing builds a table of exact size, fills it and attaches the method table
 * as its metatable. Reading goes by fields alone: the At methods accept any table with the needed
 * numbers, whatever its class. Where the class matters, IsClass asks the table for its name, and
 * GetVectorOrNull combines both tests.
 */
using System.Numerics;
using EbonEngine;

namespace Scripting;

/// <summary>
/// Vectors, quaternions, colours and rays are Lua tables with named fields and the methods of vectors.lua. The field names are
/// kept in the registry as Lua strings, so no string is hashed per call.
/// </summary>
public static unsafe partial class LuaStack
{
    static LuaFrame.Constant x, y, z, w, r, g, b, a, origin, direction, classKey;
    static LuaFrame.Constant vector2, vector3, vector4, quaternion, color, ray;

    /// <summary>
    /// Runs while the state opens, and again for a later state, which replaces every reference. The
    /// parameter is the stack position of the table from vectors.lua; it must be absolute, because
    /// Class pushes a name before it indexes that table.
    /// </summary>
    internal static void KeepVectorNames(nint L, int classes)
    {
        x = Key("x"u8); y = Key("y"u8); z = Key("z"u8); w = Key("w"u8);
        r = Key("r"u8); g = Key("g"u8); b = Key("b"u8); a = Key("a"u8);
        origin = Key("origin"u8); direction = Key("direction"u8); classKey = Key("class"u8);
        vector2 = Class("Vector2"u8); vector3 = Class("Vector3"u8); vector4 = Class("Vector4"u8);
        quaternion = Class("Quaternion"u8); color = Class("Color"u8); ray = Class("Ray"u8);

        LuaFrame.Constant Key(ReadOnlySpan<byte> name) { LuaNative.PushBytes(L, name); return new(L); }
        LuaFrame.Constant Class(ReadOnlySpan<byte> name) { LuaNative.PushBytes(L, name); LuaNative.RawGet(L, classes); return new(L); }
    }

    static void PushVector2(nint L, Vector2 v)
    {
        // The last argument must equal the number of fields set below, because SetField relies on
        // that room.
        LuaNative.NewTable(L, 0, 2);
        SetField(L, x, v.X); SetField(L, y, v.Y);
        SetClass(L, vector2);
    }

    static void PushVector3(nint L, Vector3 v)
    {
        LuaNative.NewTable(L, 0, 3);
        SetField(L, x, v.X); SetField(L, y, v.Y); SetField(L, z, v.Z);
        SetClass(L, vector3);
    }

    static void PushVector4(nint L, Vector4 v)
    {
        LuaNative.NewTable(L, 0, 4);
        SetField(L, x, v.X); SetField(L, y, v.Y); SetField(L, z, v.Z); SetField(L, w, v.W);
        SetClass(L, vector4);
    }

    static void PushQuaternion(nint L, Quaternion q)
    {
        LuaNative.NewTable(L, 0, 4);
        SetField(L, x, q.X); SetField(L, y, q.Y); SetField(L, z, q.Z); SetField(L, w, q.W);
        SetClass(L, quaternion);
    }

    static void PushColor(nint L, Color c)
    {
        LuaNative.NewTable(L, 0, 4);
        SetField(L, r, c.R); SetField(L, g, c.G); SetField(L, b, c.B); SetField(L, a, c.A);
        SetClass(L, color);
    }

    static void PushRay(nint L, Ray value)
    {
        LuaNative.NewTable(L, 0, 2);
        // The value is a table, not a number, so this uses RawSet instead of SetField. PushVector3
        // leaves one table on top, which puts the key at -2 and the ray at -3.
        origin.Push(L); PushVector3(L, value.Origin); LuaNative.RawSet(L, -3);
        direction.Push(L); PushVector3(L, value.Direction); LuaNative.RawSet(L, -3);
        SetClass(L, ray);
    }

    /// <summary>Only for a field that <c>NewTable</c> has made room for: the table must not grow here.</summary>
    static void SetField(nint L, in LuaFrame.Constant key, double value)
    {
        // With key and value pushed, the table lies at -3. Both are consumed, so the table is on
        // top again for the next field.
        key.Push(L);
        LuaFrame.Push(L, value);
        LuaNative.FillField(L, -3);
    }

    static void SetClass(nint L, in LuaFrame.Constant methods)
    {
        methods.Push(L);
        LuaNative.FillMetatable(L, -2);
    }

    static bool Vector2At(nint L, int position, out Vector2 v)
    {
        // The single & makes both reads run, so both out variables are assigned even when x is
        // missing.
        bool found = Field(L, position, x, out float vx) & Field(L, position, y, out float vy);
        v = new(vx, vy);
        return found;
    }

    static bool Vector3At(nint L, int position, out Vector3 v)
    {
        bool found = Field(L, position, x, out float vx) & Field(L, position, y, out float vy);
        // The result for z is ignored on purpose: {x=1, y=2} reads as (1, 2, 0), which lets a
        // Vector2 table serve as a Vector3.
        Field(L, position, z, out float vz);
        v = new(vx, vy, vz);
        return found;
    }

    static bool Vector4At(nint L, int position, out Vector4 v)
    {
        bool found = Field(L, position, x, out float vx) & Field(L, position, y, out float vy);
        Field(L, position, z, out float vz);
        Field(L, position, w, out float vw);
        v = new(vx, vy, vz, vw);
        return found;
    }

    static bool QuaternionAt(nint L, int position, out Quaternion q)
    {
        // Unlike Vector4At, all four components are required, so a Vector3 table is refused.
        bool found = Field(L, position, x, out float qx) & Field(L, position, y, out float qy)
            & Field(L, position, z, out float qz) & Field(L, position, w, out float qw);
        q = new(qx, qy, qz, qw);
        return found;
    }

    static bool ColorAt(nint L, int position, out Color c)
    {
        bool found = Field(L, position, r, out float red) & Field(L, position, g, out float green) & Field(L, position, b, out float blue);
        // A missing alpha means opaque. Field would leave 0 there, so its result decides, not its
        // value.
        c = new(red, green, blue, Field(L, position, a, out float alpha) ? alpha : 1);
        return found;
    }

    static bool RayAt(nint L, int position, out Ray value)
    {
        value = default;
        if (LuaNative.TypeAt(L, position) != LuaType.Table) return false;
        // The pushes below shift relative positions, so a negative one is made absolute first:
        // with a top of 5, -1 becomes 5.
        int top = LuaNative.GetTop(L), table = position > 0 ? position : top + 1 + position;
        origin.Push(L); LuaNative.RawGet(L, table);
        direction.Push(L); LuaNative.RawGet(L, table);
        bool found = Vector3At(L, top + 1, out var from) & Vector3At(L, top + 2, out var along);
        // Removes both parts whether or not they were readable.
        LuaNative.SetTop(L, top);
        value = new(from, along);
        return found;
    }

    /// <summary>A missing component is 0; the readers above decide which ones a value must have.</summary>
    static bool Field(nint L, int position, in LuaFrame.Constant key, out float value)
    {
        value = 0;
        if (!LuaFrame.IsTable(L, position)) return false;
        key.Push(L);
        // The key just pushed moves a relative position down by one, so -1 becomes -2. The read is
        // raw: a component supplied by a metamethod does not count.
        LuaNative.RawGet(L, position > 0 ? position : position - 1);
        bool found = LuaFrame.Number(L, LuaFrame.Count(L), out double number);
        if (!found && LuaNative.TypeAt(L, -1) == LuaType.Number)   // LuaFrame cannot read every number
        {
            found = true;
            number = LuaNative.ToNumber(L, -1);
        }
        if (found) value = (float)number;
        LuaFrame.Pop(L);
        return found;
    }

    /// <summary>Whether the table's field "class", metamethods included, gives that name.</summary>
    internal static bool IsClass(nint L, int position, ReadOnlySpan<byte> name)
    {
        if (LuaNative.TypeAt(L, position) != LuaType.Table) return false;
        int top = LuaNative.GetTop(L);
        // The table is copied before anything else is pushed, so a relative position still holds.
        LuaNative.PushValue(L, position);
        classKey.Push(L);
        // Index may run script code; when it fails, the answer is false.
        bool found = LuaState.Current.Index(L) && LuaNative.ToBytes(L, -1).SequenceEqual(name);
        LuaNative.SetTop(L, top);
        return found;
    }

    static object? GetVectorOrNull(nint L, int position)
    {
        // A table without a metatable is not treated as a vector. {x=1, y=2} written in a script
        // therefore stays a LuaTable in GetValue, and the six class lookups are skipped.
        if (!LuaNative.GetMetatable(L, position)) return null;
        LuaNative.Pop(L);
        // The class is tested before the fields because the readers are lenient: a Quaternion
        // table would also pass Vector3At and lose its w.
        if (IsClass(L, position, "Vector3"u8) && Vector3At(L, position, out var v3)) return v3;
        if (IsClass(L, position, "Vector2"u8) && Vector2At(L, position, out var v2)) return v2;
        if (IsClass(L, position, "Vector4"u8) && Vector4At(L, position, out var v4)) return v4;
        if (IsClass(L, position, "Quaternion"u8) && QuaternionAt(L, position, out var q)) return q;
        if (IsClass(L, position, "Color"u8) && ColorAt(L, position, out var c)) return c;
        return IsClass(L, position, "Ray"u8) && RayAt(L, position, out var found) ? found : null;
    }

    /// <summary>
    /// These getters check fields, not the class, so a plain {x=1, y=2} is accepted here although
    /// CheckTableType refuses it for the same type.
    /// </summary>
    internal static Vector2 GetVector2(nint L, int position) => Vector2At(L, position, out var v) ? v : throw LuaError.Expected(L, position, "Vector2");
    internal static Vector3 GetVector3(nint L, int position) => Vector3At(L, position, out var v) ? v : throw LuaError.Expected(L, position, "Vector3");
    internal static Vector4 GetVector4(nint L, int position) => Vector4At(L, position, out var v) ? v : throw LuaError.Expected(L, position, "Vector4");
    internal static Quaternion GetQuaternion(nint L, int position) =>
        QuaternionAt(L, position, out var q) ? q : throw LuaError.Expected(L, position, "Quaternion");
    internal static Color GetColor(nint L, int position) => ColorAt(L, position, out var c) ? c : throw LuaError.Expected(L, position, "Color");
    internal static Ray GetRay(nint L, int position) => RayAt(L, position, out var found) ? found : throw LuaError.Expected(L, position, "Ray");
}
