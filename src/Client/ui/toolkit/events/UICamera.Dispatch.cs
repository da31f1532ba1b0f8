using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Event dispatch: each message goes to its target and to the generic handler.
partial class UICamera
{
    /// <summary>The recursion limit for handlers that cause further events.</summary>
    const int MaxNested = 11;

    /// <summary>
    /// Called for each such event of the UI, whatever object it belongs to. For one object, use <see cref="UIEventListener"/>.
    /// </summary>
    public static Action<GameObject>? onClick, onDoubleClick, onDragStart, onDragEnd;
    /// <summary>Called for each such event of the UI, with the object and whether it begins.</summary>
    public static Action<GameObject, bool>? onHover, onPress, onSelect, onTooltip;
    /// <summary>Called with the object under the mouse, and 0.1 for a notch of the wheel; below 0 for scrolling down.</summary>
    public static Action<GameObject, float>? onScroll;
    /// <summary>Called with the dragged or selected object and the movement, for a drag in screen pixels.</summary>
    public static Action<GameObject, Vector2>? onDrag, onPan;
    /// <summary>Called with the object under the pointer and the dragged one.</summary>
    public static Action<GameObject, GameObject?>? onDragOver, onDragOut, onDrop;
    /// <summary>Called with the selected object.</summary>
    public static Action<GameObject, KeyCode>? onKey, onNavigate;
    /// <summary>Called with the movement in screen pixels.</summary>
    public static Action<Vector2>? onMouseMove;

    static int mNotifying;
    static GameObject? mGenericHandler;

    /// <summary>Receives every message too, and is the target when the ray hits nothing.</summary>
    public static GameObject? genericEventHandler { get => mGenericHandler.OrNull(); set => mGenericHandler = value; }

    /// <summary>
    /// The target when the ray hits nothing. It takes precedence over the generic handler. A <see cref="UIEventListener"/> on it needs a
    /// collider too, of any size.
    /// </summary>
    public static GameObject? fallThrough;

    /// <summary>
    /// Sends an event to the components of an object, such as "OnClick" with null or "OnPress" with true. The click function of a
    /// <see cref="UIButton"/> follows "OnPress" with true and then with false, not "OnClick".
    /// </summary>
    public static void Notify(GameObject? go, string funcName, object? obj)
    {
        if (mNotifying >= MaxNested) return;
        bool hasOpenedList = currentScheme == ControlScheme.Controller && UIPopupList.isOpen && go != null && UIPopupList.current!.source == go;
        if (hasOpenedList) go = UIPopupList.current!.GameObject;
        // What has begun on an object also ends there after it was hidden.
        bool ends = obj is false || funcName is "OnDragEnd" or "OnDragOut";
        if (go == null || !ends && !go.ActiveInHierarchy) return;
        mNotifying++;
        try
        {
            go.Send(funcName, obj);
            if (genericEventHandler is { } handler && handler != go) handler.Send(funcName, obj);
        }
        finally { mNotifying--; }
    }

    static readonly object yes = true, no = false;
    static void Notify(GameObject? go, string funcName) => Notify(go, funcName, null);
    static void Notify(GameObject? go, string funcName, bool state) => Notify(go, funcName, state ? yes : no);

    static void NotifyScroll(GameObject go, float scroll)
    {
        Listeners.Notify(onScroll, go, scroll);
        Notify(go, "OnScroll", scroll);
    }
}
