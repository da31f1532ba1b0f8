using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Event dispatch: each message goes to its target and to the generic handler.
partial class UICamera
{
    /// <summary>The recursion limit for handlers that cause further events.</summary>
    const int MaxNested = 11;

    public static Action<GameObject>? onClick, onDoubleClick, onDragStart, onDragEnd;
    public static Action<GameObject, bool>? onHover, onPress, onSelect, onTooltip;
    public static Action<GameObject, float>? onScroll;
    public static Action<GameObject, Vector2>? onDrag, onPan;
    public static Action<GameObject, GameObject?>? onDragOver, onDragOut, onDrop;
    public static Action<GameObject, KeyCode>? onKey, onNavigate;
    public static Action<Vector2>? onMouseMove;

    static int mNotifying;
    static GameObject? mGenericHandler;

    /// <summary>Receives every message too, and is the target when the ray hits nothing.</summary>
    public static GameObject? genericEventHandler { get => mGenericHandler.OrNull(); set => mGenericHandler = value; }

    /// <summary>The target when the ray hits nothing. It takes precedence over the generic handler.</summary>
    public static GameObject? fallThrough;

    public static void Notify(GameObject? go, string funcName, object? obj)
    {
        if (mNotifying >= MaxNested) return;
        bool isRowOfOpenList = currentScheme == ControlScheme.Controller && UIPopupList.isOpen && go != null && UIPopupList.current!.source == go;
        if (isRowOfOpenList) go = UIPopupList.current!.GameObject;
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
