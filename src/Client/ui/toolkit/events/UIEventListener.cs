using System.Numerics;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Forwards the events of one UI object, which needs an enabled collider. Each function gets the object. A second argument is true or false
/// for hover, press, select and tooltip, 0.1 for a notch of the wheel with scroll, the movement in screen pixels with drag, the dropped
/// object with drop, and a KeyCode with key. A pinch of two fingers counts as scrolling.
/// </summary>
public partial class UIEventListener : ScriptBehaviour
{
    const int ClicksToHideDebug = 10;

    /// <summary>User data.</summary>
    [HideFromLua] public object? parameter;

    [HideFromLua] public Action<GameObject>? onSubmit, onClick, onDoubleClick, onDragStart, onDragOver, onDragOut, onDragEnd;
    [HideFromLua] public Action<GameObject, bool>? onHover, onPress, onSelect, onTooltip;
    [HideFromLua] public Action<GameObject, float>? onScroll;
    [HideFromLua] public Action<GameObject, Vector2>? onDrag;
    [HideFromLua] public Action<GameObject, GameObject?>? onDrop;
    [HideFromLua] public Action<GameObject, KeyCode>? onKey;

    /// <summary>Return in a text field.</summary>
    public LuaFunction? on_submit;
    public LuaFunction? on_doubleClick, on_press, on_select, on_scroll, on_dragStart, on_dragOver, on_dragOut, on_dragEnd, on_tooltip;
    /// <summary>
    /// Called at the object under the pointer when something else is dropped. An item that follows the pointer is in the way itself: move a
    /// copy without a collider instead, or use a UIDragDropItem.
    /// </summary>
    public LuaFunction? on_drop;
    /// <summary>A press longer than <see cref="UICamera.tooltipDelay"/> is no click, except for UIButton.BindClickEvent.</summary>
    public LuaFunction? on_click;
    /// <summary>With the mouse, true comes again after each press.</summary>
    public LuaFunction? on_hover;
    /// <summary>The movement that begins the drag is left out.</summary>
    public LuaFunction? on_drag;
    /// <summary>Only for Tab, the arrow keys and <see cref="UICamera.cancelKey0"/>, while the object is selected.</summary>
    public LuaFunction? on_key;
    /// <summary>Called after ten clicks with three fingers down.</summary>
    public LuaFunction? on_hideDebug;

    /// <summary>The positions of the two fingers of a pinch; null until each has moved.</summary>
    readonly Vector2?[] posArray = new Vector2?[2];
    /// <summary>The previous distance between the fingers; -1 while there is no pinch.</summary>
    float preDis = -1;
    int hideDebugCall;

    /// <summary>The object's listener, which is added if there is none.</summary>
    public static UIEventListener Get(GameObject go) => go.GetOrAdd<UIEventListener>();

    /// <summary>The window size in screen pixels; <see cref="WindowSize"/> is the same in UI units.</summary>
    public static Vector2 RealSize => PentoTools.screenSize;
    public static Vector2 WindowSize
    {
        get
        {
            var screen = PentoTools.screenSize;
            var root = UIRoot.list.Count > 0 ? UIRoot.list[0].camera.OrNull()?.GameObject.GetInParents<UIRoot>() : null;
            return root is null ? screen : screen * root.GetPixelSizeAdjustment((int)screen.Y);
        }
    }
    /// <summary>Converts screen pixels to UI units, both from the lower left corner.</summary>
    public static Vector2 ConvertPosition(Vector2 screenPos) => screenPos * (WindowSize / RealSize);

    /// <summary>Removes all listeners, for pooled objects. That also ends a slider on the object.</summary>
    public void Clear()
    {
        LuaScriptMgr.SafeRelease(ref on_submit);
        LuaScriptMgr.SafeRelease(ref on_click);
        LuaScriptMgr.SafeRelease(ref on_doubleClick);
        LuaScriptMgr.SafeRelease(ref on_hover);
        LuaScriptMgr.SafeRelease(ref on_press);
        LuaScriptMgr.SafeRelease(ref on_select);
        LuaScriptMgr.SafeRelease(ref on_scroll);
        LuaScriptMgr.SafeRelease(ref on_dragStart);
        LuaScriptMgr.SafeRelease(ref on_drag);
        LuaScriptMgr.SafeRelease(ref on_dragOver);
        LuaScriptMgr.SafeRelease(ref on_dragOut);
        LuaScriptMgr.SafeRelease(ref on_dragEnd);
        LuaScriptMgr.SafeRelease(ref on_drop);
        LuaScriptMgr.SafeRelease(ref on_key);
        LuaScriptMgr.SafeRelease(ref on_tooltip);
        LuaScriptMgr.SafeRelease(ref on_hideDebug);
        onSubmit = onClick = onDoubleClick = onDragStart = onDragOver = onDragOut = onDragEnd = null;
        onHover = onPress = onSelect = onTooltip = null;
        onScroll = null;
        onDrag = null;
        onDrop = null;
        onKey = null;
    }

    protected override void OnDestroyed() => Clear();

    bool CanBeTouched => UICamera.HasCollider(GameObject);

    void OnSubmit() => Forward(onSubmit, on_submit);
    void OnDoubleClick() => Forward(onDoubleClick, on_doubleClick);
    void OnHover(bool isOver) => Forward(onHover, on_hover, isOver);
    void OnSelect(bool selected) => Forward(onSelect, on_select, selected);
    void OnScroll(float delta) => Forward(onScroll, on_scroll, delta);
    void OnDragStart() => Forward(onDragStart, on_dragStart);
    void OnDragOver() => Forward(onDragOver, on_dragOver);
    void OnDragOut() => Forward(onDragOut, on_dragOut);
    void OnDragEnd() => Forward(onDragEnd, on_dragEnd);
    void OnDrop(GameObject? go) => Forward(onDrop, on_drop, go);
    void OnKey(KeyCode key) => Forward(onKey, on_key, key);
    void OnTooltip(bool show) => Forward(onTooltip, on_tooltip, show);

    void OnClick()
    {
        if (!CanBeTouched) return;
        CountHiddenGesture();
        Forward(onClick, on_click);
        if (UIHelper.is_open_hook) LuaScriptMgr.Instance.CallLuaFunction("HookOnClickHelp", GameObject);
    }

    void CountHiddenGesture()
    {
        int fingers = UICamera.touchCount;
        if (fingers == 1) hideDebugCall = 0;
        if (fingers != 3 || ++hideDebugCall < ClicksToHideDebug || on_hideDebug == null) return;
        hideDebugCall = 0;
        on_hideDebug!.Call();
    }

    void OnPress(bool isPressed)
    {
        // The finger that is being released is still counted.
        if (!isPressed && UICamera.touchCount <= 2) EndPinch();
        Forward(onPress, on_press, isPressed);
    }

    void OnDrag(Vector2 delta)
    {
        if (IsPinch()) Pinch(UICamera.currentTouchID);
        else Forward(onDrag, on_drag, delta);
    }

    bool IsPinch() => UICamera.currentTouchID is 0 or 1 && UICamera.touchCount == 2
        && UICamera.GetTouch(0)?.dragged.OrNull() is { } first && UICamera.GetTouch(1)?.dragged.OrNull() is { } second
        && (Receiver(first) == Receiver(second) || GetsDragsOf(first) && GetsDragsOf(second));

    /// <summary>What gets the drags of an object: a marker may forward them to its map.</summary>
    static GameObject Receiver(GameObject dragged) =>
        dragged.Get<UIForwardEvents>() is { onDrag: true } marker ? marker.target.OrNull() ?? dragged : dragged;

    /// <summary>Whether the object forwards its drags here. It may forward them to others too.</summary>
    bool GetsDragsOf(GameObject dragged)
    {
        foreach (var component in dragged.Components)
            if (component is UIForwardEvents { onDrag: true } marker && marker.target == GameObject) return true;
        return dragged == GameObject;
    }

    /// <summary>A pinch is sent as scrolling; spreading the fingers is positive.</summary>
    void Pinch(int finger)
    {
        posArray[finger] = ConvertPosition(UICamera.lastEventPosition);
        if (posArray is not [{ } first, { } second]) return;
        float distance = Vector2.Distance(first, second);
        if (preDis > 0) OnScroll((distance - preDis) * 0.01f);
        preDis = distance;
    }

    void EndPinch()
    {
        Array.Clear(posArray);
        preDis = -1;
    }

    // An exception in the native listener does not keep the script from being called.

    void Forward(Action<GameObject>? native, LuaFunction? script)
    {
        if (!CanBeTouched) return;
        Listeners.Notify(native, GameObject);
        script?.Call(GameObject);
    }

    void Forward<T>(Action<GameObject, T>? native, LuaFunction? script, T value)
    {
        if (!CanBeTouched) return;
        Listeners.Notify(native, GameObject, value);
        script?.Call(GameObject, value);
    }
}
