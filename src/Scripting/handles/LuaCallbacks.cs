using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Delegates created from Lua functions. Pushing such a delegate gives Lua the original function.</summary>
public static class LuaCallbacks
{
    static readonly ConditionalWeakTable<Delegate, LuaFunction> origins = [];

    internal static T Make<T>(LuaFunction function, Func<LuaFunction, T> make) where T : Delegate
    {
        var callback = make(function);
        origins.AddOrUpdate(callback, function);
        return callback;
    }

    internal static LuaFunction? Origin(Delegate callback) => origins.TryGetValue(callback, out var function) ? function : null;

    /// <summary>Identifies the Lua function from which the delegate was created; 0 for other delegates.</summary>
    public static unsafe nint FunctionOf(Delegate? callback)
    {
        if (callback is null || Origin(callback) is not { State.IsOpen: true } function) return 0;
        nint L = function.State.L;
        function.PushTo(L);
        nint id = (nint)LuaNative.ToPointer(L, -1);
        LuaNative.Pop(L);
        return id;
    }
}
