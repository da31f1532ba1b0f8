using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Delegates created from Lua functions. Pushing such a delegate gives Lua the original function.</summary>
static class LuaCallbacks
{
    static readonly ConditionalWeakTable<Delegate, LuaFunction> origins = [];

    public static T Make<T>(LuaFunction function, Func<LuaFunction, T> make) where T : Delegate
    {
        var callback = make(function);
        origins.AddOrUpdate(callback, function);
        return callback;
    }

    public static LuaFunction? Origin(Delegate callback) => origins.TryGetValue(callback, out var function) ? function : null;
}
