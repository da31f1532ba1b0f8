using System.Runtime.InteropServices;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// A serialisable callback: a component's method by name, with parameter values. At run time it may also wrap a plain delegate or a script
/// function. Controls keep lists of these for their events. The class has no name in Lua: scripts call its static functions on any element
/// of such a list, as in <c>tween.onFinished[0].Add(bar.onChange, update)</c>.
/// </summary>
public partial class EventDelegate
{
    public delegate void Callback();

    [Stored] Component? mTarget;
    [Stored] string? mMethodName;
    [Stored] Parameter[]? mParameters;
    /// <summary>Removed from its list after it has run.</summary>
    [Stored] public bool oneShot;
    Callback? mCachedCallback;
    /// <summary>The argument buffer, refilled for each call.</summary>
    object?[] mArgs = [];

    public EventDelegate() { }
    public EventDelegate(Callback call) => Set(call);
    public EventDelegate(Component target, string methodName) => Set(target, methodName);

    /// <summary>A delegate that is bound to a component becomes invalid when the component is destroyed.</summary>
    public Component? target { get => mCachedCallback?.Target as Component ?? mTarget; set => Set(value, mMethodName); }
    public string? methodName { get => IsMethod ? mCachedCallback?.Method.Name ?? mMethodName : null; set => Set(mTarget, value); }
    public Parameter[]? parameters { get => mParameters; set => mParameters = value; }

    /// <summary>Calls a component's method, as opposed to a free delegate.</summary>
    bool IsMethod => mCachedCallback is null || mCachedCallback.Target is Component;

    public bool isValid => IsMethod ? target != null && (mCachedCallback is not null || !string.IsNullOrEmpty(mMethodName)) : mCachedCallback is not null;
    public bool isEnabled => isValid && target is not Behaviour { Enabled: false };

    /// <summary>Calls this function from now on, instead of what was set before.</summary>
    public void Set(Callback? call)
    {
        Clear();
        mCachedCallback = call;
    }

    /// <summary>Calls this method of the component from now on, instead of what was set before.</summary>
    public void Set(Component? target, string? methodName)
    {
        Clear();
        mTarget = target;
        mMethodName = methodName;
    }

    /// <summary>False when nothing ran: the target is destroyed or has no such method.</summary>
    public bool Execute()
    {
        if (!isValid) return false;
        if (mCachedCallback is { } callback)
        {
            callback();
            return true;
        }
        int count = mParameters?.Length ?? 0;
        if (mArgs.Length != count) mArgs = new object?[count];
        for (int i = 0; i < count; i++) mArgs[i] = mParameters![i].value;
        return mTarget!.CallByName(mMethodName!, mArgs);
    }

    /// <summary>Calls nothing any more, and stays in its lists.</summary>
    public void Clear()
    {
        mTarget = null;
        mMethodName = null;
        mParameters = null;
        mCachedCallback = null;
        oneShot = false;
    }

    public override bool Equals(object? obj) => obj switch
    {
        null => !isValid,
        Callback call => mCachedCallback is not null ? mCachedCallback == call : call.Target is Component target && IsMethodOf(target, call.Method.Name),
        EventDelegate { mCachedCallback: { } call } => Equals(call),
        EventDelegate other => IsMethodOf(other.mTarget, other.mMethodName),
        _ => false,
    };

    bool IsMethodOf(Component? other, string? name) => IsMethod && ReferenceEquals(target, other) && methodName == name;

    /// <summary>Constant, because the target may change while the delegate is in a collection.</summary>
    public override int GetHashCode() => s_Hash;
    static readonly int s_Hash = nameof(EventDelegate).GetHashCode(StringComparison.Ordinal);

    public override string? ToString() => !IsMethod ? "[delegate]" : target is { } owner ? $"{owner.GetType().Name}/{methodName}" : null;

    /// <summary>Runs all delegates, which may change the list. An exception is logged and does not stop the others.</summary>
    public static void Execute(List<EventDelegate>? list)
    {
        for (int i = 0; i < list?.Count;)
        {
            var running = list[i];
            var waiting = CollectionsMarshal.AsSpan(list)[(i + 1)..].ToArray();
            try { running?.Execute(); }
            catch (Exception e) { Log.Exception(e, running!.target); }

            int at = running is null ? i : IndexOf(list, running, i);
            if (at < 0) i = FirstOf(waiting, list) ?? i + 1;   // what it has put in its own place waits for the next event
            else if (running is { oneShot: true }) list.RemoveAt(i = at);
            else i = at + 1;
        }
    }

    /// <summary>By identity. The expected index is tried first, since a list may hold the same delegate twice.</summary>
    static int IndexOf(List<EventDelegate> list, EventDelegate wanted, int expected)
    {
        if (expected < list.Count && ReferenceEquals(list[expected], wanted)) return expected;
        for (int i = list.Count - 1; i >= 0; i--)
            if (ReferenceEquals(list[i], wanted)) return i;
        return -1;
    }

    /// <summary>The index of the first waiting delegate that is still in the list.</summary>
    static int? FirstOf(EventDelegate[] waiting, List<EventDelegate> list)
    {
        foreach (var next in waiting)
            if (IndexOf(list, next, 0) is >= 0 and var at) return at;
        return null;
    }

    /// <summary>Whether any callback of the list can be called.</summary>
    public static bool IsValid(List<EventDelegate>? list) => list?.Exists(static del => del is { isValid: true }) == true;

    /// <summary>Replaces all callbacks of the list with this one.</summary>
    public static EventDelegate? Set(List<EventDelegate>? list, Callback callback)
    {
        if (list is null) return null;
        var del = new EventDelegate(callback);
        list.Clear();
        list.Add(del);
        return del;
    }

    /// <summary>Replaces all callbacks of the list with this one.</summary>
    public static void Set(List<EventDelegate>? list, EventDelegate del)
    {
        if (list is null) return;
        list.Clear();
        list.Add(del);
    }

    /// <summary>A callback that is in the list already is not added again.</summary>
    public static EventDelegate? Add(List<EventDelegate>? list, Callback callback) => Add(list, callback, false);
    /// <summary>A callback that is in the list already is not added again.</summary>
    /// <param name="oneShot">Removes it from the list after it has run.</param>
    public static EventDelegate? Add(List<EventDelegate>? list, Callback callback, bool oneShot) => Add(list, new EventDelegate(callback), oneShot);
    /// <summary>Adds a copy, unless an equal one is in the list already.</summary>
    public static void Add(List<EventDelegate>? list, EventDelegate ev) => Add(list, ev, ev.oneShot);

    /// <summary>Adds a copy, unless an equal one is in the list already, and returns the one in the list.</summary>
    /// <param name="oneShot">Removes it from the list after it has run.</param>
    public static EventDelegate? Add(List<EventDelegate>? list, EventDelegate ev, bool oneShot)
    {
        if (list is null)
        {
            JLog.LogMistake("Attempting to add a callback to a list that's null");
            return null;
        }
        nint function = LuaCallbacks.FunctionOf(ev.mCachedCallback);
        if (function == 0 && list.Find(ev.Equals) is { } present) return present;
        int at = IndexOfScript(list, function);
        var added = new EventDelegate
        {
            mTarget = ev.mTarget, mMethodName = ev.mMethodName, mCachedCallback = ev.mCachedCallback,
            mParameters = ev.mParameters?.ToArray(), oneShot = oneShot && (at < 0 || list[at].oneShot),
        };
        // A script's function is replaced: the new one stays if the script then removes the old one, or if the old one runs only once.
        // In place of a permanent one, it is permanent too.
        if (at >= 0) list[at] = added; else list.Add(added);
        return added;
    }

    /// <returns>False if it was not in the list.</returns>
    public static bool Remove(List<EventDelegate>? list, Callback callback) =>
        RemoveFirst(list, IndexOfScript(list, LuaCallbacks.FunctionOf(callback)) is >= 0 and var at ? list![at] : callback);
    /// <returns>False if it was not in the list.</returns>
    public static bool Remove(List<EventDelegate>? list, EventDelegate ev) => RemoveFirst(list, ev);

    static bool RemoveFirst(List<EventDelegate>? list, object wanted)
    {
        int at = list?.FindIndex(del => del is not null && del.Equals(wanted)) ?? -1;
        if (at >= 0) list!.RemoveAt(at);
        return at >= 0;
    }

    /// <param name="function">From <see cref="LuaCallbacks.FunctionOf"/>.</param>
    static int IndexOfScript(List<EventDelegate>? list, nint function) =>
        function == 0 ? -1 : list?.FindIndex(del => LuaCallbacks.FunctionOf(del?.mCachedCallback) == function) ?? -1;

    /// <summary>For old scripts; others pass their function itself. The result can be passed on, but a script cannot call it.</summary>
    public static Callback FromLuaFunction(LuaFunction lf) => () =>
    {
        if (UIHelper.callLuaFunction is { } call) call(lf, []);
        else lf.Call();
    };

    /// <summary>An argument: a constant, or a component's field or property, read at call time.</summary>
    public partial class Parameter
    {
        [Stored] public EngineObject? obj;
        [Stored] public string? field;
        object? mValue;

        public Parameter() { }
        public Parameter(object? val) => mValue = val;
        public Parameter(EngineObject obj, string field)
        {
            this.obj = obj;
            this.field = field;
        }

        /// <summary>The object itself if no field is named.</summary>
        public object? value
        {
            get
            {
                if (mValue is not null) return mValue;
                if (string.IsNullOrEmpty(@field)) return obj.OrNull();
                return obj.OrNull() is Component owner && owner.ReadByName(@field, out object? found) ? found : null;
            }
            set => mValue = value;
        }
    }
}
