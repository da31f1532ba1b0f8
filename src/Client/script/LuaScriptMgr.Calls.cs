using Client.Core;
using Scripting;

namespace Client.Script;

// Calls functions and gets tables by name or dotted path. Calling a missing function only logs a warning.
public sealed partial class LuaScriptMgr
{
    public void CallLuaFunction(string name) => Find(name)?.Call();
    public void CallLuaFunction<T1>(string name, T1 a1) => Find(name)?.Call(a1);
    public void CallLuaFunction<T1, T2>(string name, T1 a1, T2 a2) => Find(name)?.Call(a1, a2);
    public void CallLuaFunction<T1, T2, T3>(string name, T1 a1, T2 a2, T3 a3) => Find(name)?.Call(a1, a2, a3);
    public void CallLuaFunction<T1, T2, T3, T4>(string name, T1 a1, T2 a2, T3 a3, T4 a4) => Find(name)?.Call(a1, a2, a3, a4);
    public void CallLuaFunction<T1, T2, T3, T4, T5>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) => Find(name)?.Call(a1, a2, a3, a4, a5);
    public void CallLuaFunction<T1, T2, T3, T4, T5, T6>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) => Find(name)?.Call(a1, a2, a3, a4, a5, a6);
    public void CallLuaFunction<T1, T2, T3, T4, T5, T6, T7>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) =>
        Find(name)?.Call(a1, a2, a3, a4, a5, a6, a7);
    public void CallLuaFunction<T1, T2, T3, T4, T5, T6, T7, T8>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) =>
        Find(name)?.Call(a1, a2, a3, a4, a5, a6, a7, a8);

    /// <summary>
    /// Returns the first result, or the default of <typeparamref name="R"/> if the function is missing, fails or returns another
    /// type.
    /// </summary>
    public R? InvokeLuaFunction<R>(string name) => Find(name) is { } f ? f.Invoke<R>() : default;
    public R? InvokeLuaFunction<T1, R>(string name, T1 a1) => Find(name) is { } f ? f.Invoke<T1, R>(a1) : default;
    public R? InvokeLuaFunction<T1, T2, R>(string name, T1 a1, T2 a2) => Find(name) is { } f ? f.Invoke<T1, T2, R>(a1, a2) : default;
    public R? InvokeLuaFunction<T1, T2, T3, R>(string name, T1 a1, T2 a2, T3 a3) => Find(name) is { } f ? f.Invoke<T1, T2, T3, R>(a1, a2, a3) : default;
    public R? InvokeLuaFunction<T1, T2, T3, T4, R>(string name, T1 a1, T2 a2, T3 a3, T4 a4) =>
        Find(name) is { } f ? f.Invoke<T1, T2, T3, T4, R>(a1, a2, a3, a4) : default;
    public R? InvokeLuaFunction<T1, T2, T3, T4, T5, R>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) =>
        Find(name) is { } f ? f.Invoke<T1, T2, T3, T4, T5, R>(a1, a2, a3, a4, a5) : default;
    public R? InvokeLuaFunction<T1, T2, T3, T4, T5, T6, R>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        Find(name) is { } f ? f.Invoke<T1, T2, T3, T4, T5, T6, R>(a1, a2, a3, a4, a5, a6) : default;
    public R? InvokeLuaFunction<T1, T2, T3, T4, T5, T6, T7, R>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) =>
        Find(name) is { } f ? f.Invoke<T1, T2, T3, T4, T5, T6, T7, R>(a1, a2, a3, a4, a5, a6, a7) : default;
    public R? InvokeLuaFunction<T1, T2, T3, T4, T5, T6, T7, T8, R>(string name, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) =>
        Find(name) is { } f ? f.Invoke<T1, T2, T3, T4, T5, T6, T7, T8, R>(a1, a2, a3, a4, a5, a6, a7, a8) : default;

    /// <summary>All results; null when the function is missing or fails.</summary>
    public object?[]? LazyCallLuaFunction(string name, params object?[] args) => Find(name)?.LazyCall(args);

    /// <summary>The state caches one handle per name; call Retain to keep it. Throws if the function is missing.</summary>
    public LuaFunction GetLuaFunction(string name) =>
        lua.Function(name) ?? throw new InvalidOperationException($"Lua function {name} not exists");

    public int GetLuaReference(string name) => GetLuaFunction(name).Reference;

    /// <summary>The state owns the handle, as for functions. Null if the table is missing.</summary>
    public LuaTable? GetLuaTable(string name, bool beLogMiss = false)
    {
        var table = lua.Table(name);
        if (table is null && beLogMiss) Debugger.LogWarning("Lua table {0} not exists", name);
        return table;
    }

    public bool PushGlobalIndexToLua(string? name, bool value)
    {
        if (string.IsNullOrEmpty(name)) return false;
        lua.SetGlobal(name, value);
        return true;
    }

    /// <summary>Does nothing: Lua's garbage collector frees tables.</summary>
    public void ClearTable(string tableName) { }

    LuaFunction? Find(string name)
    {
        var function = lua.Function(name);
        if (function is null) Debugger.LogWarning("Lua function {0} not exists", name);
        return function;
    }
}
