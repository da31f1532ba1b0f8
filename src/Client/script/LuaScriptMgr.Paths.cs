using Client.Core;
using Scripting;

namespace Client.Script;

// Pushes values by dotted path, without metamethods. A failed lookup leaves the stack unchanged.
public sealed unsafe partial class LuaScriptMgr
{
    /// <summary>A native function and its name in a Lua library.</summary>
    public readonly record struct LuaMethod(string name, nint func);

    public static bool PushLuaTable(nint L, string fullPath)
    {
        int top = LuaNative.GetTop(L);
        string[] parts = fullPath.Split('.');
        LuaNative.PushValue(L, LuaNative.GlobalsIndex);
        for (int i = 0; i < parts.Length; i++)
        {
            PushField(L, parts[i]);
            if (LuaNative.TypeAt(L, -1) == LuaType.Table) continue;
            LuaNative.SetTop(L, top);
            Debugger.LuaLog(Error, $"Push lua table {(i == 0 ? parts[0] : fullPath)} failed");
            return false;
        }
        return true;
    }

    public static bool PushLuaFunction(nint L, string fullPath)
    {
        int top = LuaNative.GetTop(L), dot = fullPath.LastIndexOf('.');
        if (dot <= 0) LuaNative.PushValue(L, LuaNative.GlobalsIndex);
        else if (!PushLuaTable(L, fullPath[..dot])) return false;
        PushField(L, dot <= 0 ? fullPath : fullPath[(dot + 1)..]);
        if (LuaNative.TypeAt(L, -1) == LuaType.Function) return true;
        LuaNative.SetTop(L, top);
        return false;
    }

    public bool IsFuncExists(string name)
    {
        int top = LuaNative.GetTop(lua.L);
        bool exists = PushLuaFunction(lua.L, name);
        LuaNative.SetTop(lua.L, top);
        return exists;
    }

    // Nothing in the client uses the public members below: they are kept for older games.

    /// <summary>Pushes the table at the path, creating any missing tables along it.</summary>
    public static void CreateTable(nint L, string fullPath)
    {
        LuaNative.PushValue(L, LuaNative.GlobalsIndex);
        foreach (string part in fullPath.Split('.'))
        {
            LuaStack.Push(L, part);
            LuaNative.PushValue(L, -1);
            LuaNative.RawGet(L, -3);
            if (LuaNative.TypeAt(L, -1) == LuaType.Nil)
            {
                LuaNative.Pop(L);
                LuaNative.NewTable(L);
                LuaNative.PushValue(L, -2);
                LuaNative.PushValue(L, -2);
                LuaNative.RawSet(L, -5);
            }
            // Replace the parent table with the child.
            LuaNative.Replace(L, -3);
            LuaNative.Pop(L);
        }
    }

    /// <summary>Adds native functions to the table at a path, and empties the stack.</summary>
    public static void RegisterLib(nint L, string libName, params ReadOnlySpan<LuaMethod> regs)
    {
        string[] parts = libName.Split('.');
        foreach (string part in parts) LuaRegister.OpenModule(L, part);
        foreach (var (name, func) in regs) LuaRegister.Function(L, name, (delegate* unmanaged<nint, int>)func);
        foreach (string _ in parts) LuaRegister.CloseModule(L);
        LuaNative.SetTop(L, 0);
    }

    /// <summary>The number of entries of the table at a stack position.</summary>
    public int count_table(int idx)
    {
        nint L = lua.L;
        int count = 0, table = idx is > 0 or <= LuaNative.RegistryIndex ? idx : LuaNative.GetTop(L) + 1 + idx;
        for (LuaNative.PushNil(L); LuaNative.Next(L, table); LuaNative.Pop(L)) count++;
        return count;
    }

    public int registerindex_count => count_table(LuaNative.RegistryIndex);

    /// <summary>A new registry reference to the metatable of a class.</summary>
    public int GetTypeMetaRef(Type type)
    {
        LuaRegister.PushMetatable(lua.L, type);
        return LuaNative.Reference(lua.L);
    }

    static void PushField(nint L, string name)
    {
        LuaStack.Push(L, name);
        LuaNative.RawGet(L, -2);
        LuaNative.Remove(L, -2);
    }
}
