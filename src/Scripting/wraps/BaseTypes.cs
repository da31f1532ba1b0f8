using System.Collections;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Scripting;

/// <summary>The classes that every other one stands on, registered when the state opens.</summary>
static unsafe class BaseTypes
{
    public static void Register(nint L)
    {
        LuaRegister.OpenModule(L, null);
        LuaRegister.OpenModule(L, "System");
        Add(typeof(object), null, "Object");
        Add(typeof(string), typeof(object), "String");
        Add(typeof(Type), typeof(object), "Type");
        Add(typeof(Delegate), typeof(object), "Delegate");
        Add(typeof(Enum), typeof(object), "Enum");
        Add(typeof(IEnumerator), typeof(object), "IEnumerator");
        Add(typeof(Array), typeof(object), "Array");
        Add(typeof(IList), typeof(object), "IList");
        LuaRegister.CloseModule(L);
        LuaRegister.OpenModule(L, "EbonEngine");
        Add(typeof(EngineObject), typeof(object), "EngineObject");
        LuaRegister.CloseModule(L);
        LuaRegister.CloseModule(L);

        void Add(Type type, Type? baseType, string name)
        {
            LuaRegister.BeginClass(L, type, baseType, name);
            LuaRegister.Function(L, "__eq", &LuaWrap.Equal);
            LuaRegister.Function(L, "__tostring", &LuaWrap.Text);
            LuaRegister.EndClass(L);
        }
    }
}

/// <summary>Wraps that every class shares.</summary>
public static class LuaWrap
{
    /// <summary>For "__eq": whether both arguments are the same object.</summary>
    [UnmanagedCallersOnly]
    public static int Equal(nint L)
    {
        LuaStack.Push(L, ReferenceEquals(ObjectTable.Read(L, 1), ObjectTable.Read(L, 2)));
        return 1;
    }

    /// <summary>For "__tostring": the object's text, nil when there is no object.</summary>
    [UnmanagedCallersOnly]
    public static int Text(nint L)
    {
        try
        {
            LuaStack.Push(L, ObjectTable.Read(L, 1)?.ToString());
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "ToString"); }
    }
}
