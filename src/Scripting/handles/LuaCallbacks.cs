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

    /// <summary>Whether both were created from the same Lua function.</summary>
    public static bool HaveSameOrigin(Delegate? a, Delegate? b)
    {
        if (a is null || b is null || Origin(a) is not { Reference: > 0 } first || Origin(b) is not { Reference: > 0 } second) return false;
        if (first.State != second.State || !first.State.IsOpen) return false;
        nint L = first.State.L;
        first.PushTo(L);
        second.PushTo(L);
        bool same = LuaNative.RawEqual(L, -1, -2);
        LuaNative.Pop(L, 2);
        return same;
    }
}
