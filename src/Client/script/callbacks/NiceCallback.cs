using Scripting;

namespace Client.Script;

/// <summary>A callback that is either a Lua function or a native delegate. Nothing here uses it: it is kept for older games.</summary>
public sealed class NiceCallback : IDisposable
{
    readonly LuaFunction? luaFn;
    readonly NativeFunction? csFn;

    public NiceCallback(LuaFunction function) => luaFn = function;
    public NiceCallback(NativeFunction function) => csFn = function;

    public void Call()
    {
        if (luaFn != null) luaFn.Call();
        else csFn?.Call();
    }

    public void Call<T1>(T1 a1)
    {
        if (luaFn != null) luaFn.Call(a1);
        else csFn?.Call(a1);
    }

    public void Call<T1, T2>(T1 a1, T2 a2)
    {
        if (luaFn != null) luaFn.Call(a1, a2);
        else csFn?.Call(a1, a2);
    }

    public void Call<T1, T2, T3>(T1 a1, T2 a2, T3 a3)
    {
        if (luaFn != null) luaFn.Call(a1, a2, a3);
        else csFn?.Call(a1, a2, a3);
    }

    public void Call<T1, T2, T3, T4>(T1 a1, T2 a2, T3 a3, T4 a4)
    {
        if (luaFn != null) luaFn.Call(a1, a2, a3, a4);
        else csFn?.Call(a1, a2, a3, a4);
    }

    /// <summary>Releases this callback's reference to the Lua function.</summary>
    public void Dispose() => luaFn?.Dispose();
}
