using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Delegates made from Lua functions. Lua reads the function back where native code holds the delegate.</summary>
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
