using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Script;

/// <summary>
/// Forwards a scene object's lifecycle, visibility and trigger events to Lua functions:
/// object:Add("BehaviourHelper"):RigisterUpdateCall(f). Functions run in registration order, once per registration, and are disposed of
/// with the component. Those for triggers get the other object, all others are called without arguments.
/// </summary>
public sealed partial class BehaviourHelper : ScriptBehaviour
{
    public delegate void gameObjectDelegate(GameObject target);

    Action? OnBecameVisibleCall, OnBecameInvisibleCall, OnUpdateCall, OnStartCall, OnDestroyCall;

    /// <summary>
    /// As <see cref="RigisterBecameVisibleCall"/> and <see cref="RigisterBecameInVisibleCall"/>, but with the object as the argument. While
    /// the smoothness level is low, it counts as invisible.
    /// </summary>
    public gameObjectDelegate? OnBecameVisibleDelete, OnBecameInvisibleDelete;

    gameObjectDelegate? OnTriggerEnterCall, OnTriggerStayCall, OnTriggerExitCall;
    readonly List<LuaFunction> luaCallBackList = [];
    bool IsVisible;

    /// <summary>Called once, in the component's first frame.</summary>
    public void RigisterStartCall(LuaFunction? callBack) => Register(ref OnStartCall, callBack);
    /// <summary>Called in each frame in which the object is active.</summary>
    public void RigisterUpdateCall(LuaFunction? callBack) => Register(ref OnUpdateCall, callBack);
    /// <summary>Called when the component or its object is destroyed.</summary>
    public void RigisterOnDestroy(LuaFunction? callBack) => Register(ref OnDestroyCall, callBack);
    /// <summary>Called when the first camera begins to see the object, which needs a renderer of its own.</summary>
    public void RigisterBecameVisibleCall(LuaFunction? callBack) => Register(ref OnBecameVisibleCall, callBack);
    /// <summary>Called when no camera sees the object any more, also because it was switched off.</summary>
    public void RigisterBecameInVisibleCall(LuaFunction? callBack) => Register(ref OnBecameInvisibleCall, callBack);

    /// <summary>
    /// Called when the object's box collider begins to touch that of another object. At least one of the two needs IsTrigger = true.
    /// </summary>
    public void RigisterTriggerEnter(LuaFunction? callBack) => Register(ref OnTriggerEnterCall, callBack);
    /// <summary>As <see cref="RigisterTriggerEnter"/>, in each further frame in which they touch.</summary>
    public void RigisterTriggerStay(LuaFunction? callBack) => Register(ref OnTriggerStayCall, callBack);
    /// <summary>
    /// As <see cref="RigisterTriggerEnter"/>, when they no longer touch or the other object is switched off. Not called when the other object is
    /// destroyed, or when this one or its helper is switched off.
    /// </summary>
    public void RigisterTriggerExit(LuaFunction? callBack) => Register(ref OnTriggerExitCall, callBack);

    protected override void OnStart() => OnStartCall?.Invoke();
    protected override void OnUpdate() => OnUpdateCall?.Invoke();
    protected override void OnTriggerEnter(GameObject other) => OnTriggerEnterCall?.Invoke(other);
    protected override void OnTriggerStay(GameObject other) => OnTriggerStayCall?.Invoke(other);
    protected override void OnTriggerExit(GameObject other) => OnTriggerExitCall?.Invoke(other);

    protected override void OnDestroyed()
    {
        OnDestroyCall?.Invoke();
        foreach (var callBack in luaCallBackList) callBack.Dispose();
        luaCallBackList.Clear();
    }

    protected override void OnVisible(bool visible)
    {
        if (visible == IsVisible) return;
        (visible ? OnBecameVisibleCall : OnBecameInvisibleCall)?.Invoke();
        bool shown = visible && SmoothModule.Instance.GetSmoothLevel() != (int)SmoothModule.SmoothLevel.SLow;
        (shown ? OnBecameVisibleDelete : OnBecameInvisibleDelete)?.Invoke(GameObject);
        IsVisible = visible;
    }

    void Register(ref Action? list, LuaFunction? callBack)
    {
        if (callBack == null) return;
        list += callBack.Call;
        luaCallBackList.Add(callBack);
    }

    void Register(ref gameObjectDelegate? list, LuaFunction? callBack)
    {
        if (callBack == null) return;
        list += callBack.Call;
        luaCallBackList.Add(callBack);
    }
}
