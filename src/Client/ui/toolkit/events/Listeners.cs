using EbonEngine;

namespace Client.Toolkit;

/// <summary>Invokes multicast delegates so that an exception in one listener is logged and does not stop the others.</summary>
static class Listeners
{
    /// <summary>Runs a step that invokes callbacks, and logs its exception.</summary>
    public static void Guard<T>(T target, Action<T> step) where T : EngineObject
    {
        try { step(target); } catch (Exception e) { Log.Exception(e, target); }
    }

    /// <summary>For custom delegate types.</summary>
    public static void Notify<TListener, T>(TListener? listeners, T owner, Action<TListener, T> call) where TListener : Delegate where T : EngineObject
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { call(listener, owner); } catch (Exception e) { Log.Exception(e, owner); }
    }

    public static void Notify(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(); } catch (Exception e) { Log.Exception(e); }
    }

    public static void Notify<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(value); } catch (Exception e) { Log.Exception(e, value as EngineObject); }
    }

    public static void Notify<T, TValue>(Action<T, TValue>? listeners, T target, TValue value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(target, value); } catch (Exception e) { Log.Exception(e, target as EngineObject); }
    }
}
