/*
 * Pushes one C# value onto a Lua stack, leaving exactly one new slot. Push picks a route from the
 * static type: value types go to PushStruct, which tests for the exact type, and references go to
 * PushObject, which looks at the run-time type. Structs that PushStruct does not know, nullables
 * included, are boxed and continue through PushObject to PushBoxed. Whatever has no Lua form ends
 * in the active ObjectTable, so a new type with a Lua form needs a case in both the static and the
 * boxed route.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using EbonEngine;

namespace Scripting;

/// <summary>Marshals values between C# and a Lua stack by their C# types. Primitives and vectors are never boxed.</summary>
public static unsafe partial class LuaStack
{
    /// <summary>
    /// Numbers, enums, strings, vectors, colours and rays become Lua values, and shader properties their names. Null and destroyed engine
    /// objects become nil, and everything else a userdata.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Push<T>(nint L, T value)
    {
        // The JIT compiles separate code for each value type, so this test and the chain in
        // PushStruct cost nothing at run time.
        if (typeof(T).IsValueType) PushStruct(L, value);
        else PushObject(L, value);
    }

    public static void PushNil(nint L) => LuaNative.PushNil(L);
    /// <summary>A Lua string of exactly these bytes.</summary>
    public static void PushBytes(nint L, ReadOnlySpan<byte> bytes) => LuaNative.PushBytes(L, bytes);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void PushStruct<T>(nint L, T value)
    {
        // In each instantiation the JIT keeps only the matching branch and removes the cast
        // through object, which the compiler needs but which would otherwise box. The tests are
        // exact: an enum based on int does not match int and reaches the IsEnum branch.
        if (typeof(T) == typeof(bool)) LuaFrame.Push(L, (bool)(object)value!);
        else if (typeof(T) == typeof(int)) LuaFrame.Push(L, (int)(object)value!);
        else if (typeof(T) == typeof(float)) LuaFrame.Push(L, (float)(object)value!);
        else if (typeof(T) == typeof(double)) LuaFrame.Push(L, (double)(object)value!);
        else if (typeof(T) == typeof(uint)) LuaFrame.Push(L, (uint)(object)value!);
        else if (typeof(T) == typeof(long)) LuaFrame.Push(L, (long)(object)value!);
        else if (typeof(T) == typeof(ulong)) LuaFrame.Push(L, (ulong)(object)value!);
        else if (typeof(T) == typeof(short)) LuaFrame.Push(L, (short)(object)value!);
        else if (typeof(T) == typeof(ushort)) LuaFrame.Push(L, (ushort)(object)value!);
        else if (typeof(T) == typeof(byte)) LuaFrame.Push(L, (byte)(object)value!);
        else if (typeof(T) == typeof(sbyte)) LuaFrame.Push(L, (sbyte)(object)value!);
        else if (typeof(T) == typeof(char)) LuaFrame.Push(L, (char)(object)value!);
        else if (typeof(T) == typeof(nint)) LuaNative.PushPointer(L, (void*)(nint)(object)value!);
        else if (typeof(T) == typeof(Vector3)) PushVector3(L, (Vector3)(object)value!);
        else if (typeof(T) == typeof(Vector2)) PushVector2(L, (Vector2)(object)value!);
        else if (typeof(T) == typeof(Vector4)) PushVector4(L, (Vector4)(object)value!);
        else if (typeof(T) == typeof(Quaternion)) PushQuaternion(L, (Quaternion)(object)value!);
        else if (typeof(T) == typeof(Color)) PushColor(L, (Color)(object)value!);
        else if (typeof(T) == typeof(Ray)) PushRay(L, (Ray)(object)value!);
        else if (typeof(T).IsEnum) LuaFrame.Push(L, EnumNumber(value));
        else PushObject(L, value);   // a Nullable<T> may be null
    }

    /// <summary>
    /// Reads the enum's bits as its underlying type without boxing. Size alone is not enough: the
    /// byte 0xFF is -1 in an enum based on sbyte but 255 in one based on byte.
    /// </summary>
    static double EnumNumber<T>(T value) => Unsafe.SizeOf<T>() switch
    {
        1 => typeof(T).GetEnumUnderlyingType() == typeof(sbyte) ? Unsafe.As<T, sbyte>(ref value) : Unsafe.As<T, byte>(ref value),
        2 => typeof(T).GetEnumUnderlyingType() == typeof(short) ? Unsafe.As<T, short>(ref value) : Unsafe.As<T, ushort>(ref value),
        4 => typeof(T).GetEnumUnderlyingType() == typeof(int) ? Unsafe.As<T, int>(ref value) : Unsafe.As<T, uint>(ref value),
        _ => typeof(T).GetEnumUnderlyingType() == typeof(long) ? Unsafe.As<T, long>(ref value) : Unsafe.As<T, ulong>(ref value),
    };

    /// <summary>Pushes a value by its run-time type.</summary>
    public static void PushObject(nint L, object? value)
    {
        switch (value)
        {
            case null: LuaNative.PushNil(L); break;
            // The pattern has already matched a real reference, so the comparison with null below
            // can only succeed through the type's own == operator. This case must stay ahead of
            // the default, which would hand a destroyed object to the table.
            case EngineObject engineObject:
                if (engineObject == null) LuaNative.PushNil(L);   // it has been destroyed
                else ObjectTable.Active.Push(L, value);
                break;
            case string text: PushText(L, text); break;
            case LuaHandle handle: handle.PushTo(L); break;
            case LuaStringBuffer { buffer: var bytes }:
                if (bytes == null) LuaNative.PushNil(L);
                else LuaNative.PushBytes(L, bytes);
                break;
            // A delegate made from a Lua function goes back as that function, so the script does
            // not get a wrapped object. Other delegates fail the condition and reach the default.
            case Delegate callback when LuaCallbacks.Origin(callback) is { } function: function.PushTo(L); break;
            case ValueType: PushBoxed(L, value); break;
            default: ObjectTable.Active.Push(L, value); break;
        }
    }

    /// <summary>
    /// Reached with a box that is not null. An int? holding 5 arrives as a plain boxed int and
    /// becomes the number 5.
    /// </summary>
    static void PushBoxed(nint L, object value)
    {
        switch (value)
        {
            case bool flag: LuaNative.PushBoolean(L, flag); break;
            // Char refuses a direct conversion to double, so the value goes through long: 'A'
            // gives 65.
            case Enum or char: LuaNative.PushNumber(L, Convert.ToDouble(Convert.ToInt64(value))); break;
            case IConvertible number and not DateTime: LuaNative.PushNumber(L, number.ToDouble(null)); break;
            case Vector3 v: PushVector3(L, v); break;
            case Vector2 v: PushVector2(L, v); break;
            case Vector4 v: PushVector4(L, v); break;
            case Quaternion q: PushQuaternion(L, q); break;
            case Color c: PushColor(L, c); break;
            case Ray r: PushRay(L, r); break;
            case PropertyId property: PushText(L, property.Name); break;
            default: ObjectTable.Active.Push(L, value); break;
        }
    }

    static void PushText(nint L, string text)
    {
        const int onStack = 512;
        // One UTF-16 unit takes at most 3 bytes in UTF-8, so 512 / 3 = 170 units need at most 510
        // bytes and always fit the buffer. Raising the limit without the buffer would make
        // GetBytes throw.
        if (text.Length <= onStack / 3)
        {
            byte* bytes = stackalloc byte[onStack];
            LuaNative.PushBytes(L, new(bytes, Encoding.UTF8.GetBytes(text, new Span<byte>(bytes, onStack))));
        }
        else LuaNative.PushBytes(L, Encoding.UTF8.GetBytes(text));
    }
}
