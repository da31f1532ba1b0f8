using EbonEngine;

namespace Client.Toolkit;

/// <summary>Calls delegates that anybody may have joined: a listener that fails is logged and silences no other.</summary>
static class Listeners
{
    /// <summary>For a step in which callbacks run.</summary>
    public static void Guard<T>(T target, Action<T> step) where T : EngineObject
    {
        try { step(target); } catch (Exception e) { Log.Exception(e, target); }
    }

    /// <summary>For callbacks whose types scripts name.</summary>
    public static void Tell<TListener, T>(TListener? listeners, T owner, Action<TListener, T> call) where TListener : Delegate where T : EngineObject
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { call(listener, owner); } catch (Exception e) { Log.Exception(e, owner); }
    }

    public static void Tell(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(); } catch (Exception e) { Log.Exception(e); }
    }

    public static void Tell<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(value); } catch (Exception e) { Log.Exception(e, value as EngineObject); }
    }

    public static void Tell<T, TValue>(Action<T, TValue>? listeners, T target, TValue value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(target, value); } catch (Exception e) { Log.Exception(e, target as EngineObject); }
    }
}
