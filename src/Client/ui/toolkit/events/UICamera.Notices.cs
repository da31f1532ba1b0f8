using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// How objects are told: each message goes to the object, and to the one handler that hears all.
partial class UICamera
{
    /// <summary>Handlers may cause further notices, so deep and no deeper.</summary>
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

    /// <summary>Hears every message too, and is under the pointer where nothing else is.</summary>
    public static GameObject? genericEventHandler { get => mGenericHandler.OrNull(); set => mGenericHandler = value; }

    /// <summary>Receives what hits nothing, before the generic handler.</summary>
    public static GameObject? fallThrough;

    public static void Notify(GameObject? go, string funcName, object? obj)
    {
        if (mNotifying >= MaxNested) return;
        bool isRowOfOpenList = currentScheme == ControlScheme.Controller && UIPopupList.isOpen && go != null && UIPopupList.current!.source == go;
        if (isRowOfOpenList) go = UIPopupList.current!.GameObject;
        if (!PentoTools.GetActive(go)) return;
        mNotifying++;
        try
        {
            go!.Send(funcName, obj);
            if (genericEventHandler is { } handler && handler != go) handler.Send(funcName, obj);
        }
        finally { mNotifying--; }
    }

    static readonly object yes = true, no = false;
    static void Notify(GameObject? go, string funcName) => Notify(go, funcName, null);
    static void Notify(GameObject? go, string funcName, bool state) => Notify(go, funcName, state ? yes : no);

    static void NotifyScroll(GameObject go, float scroll)
    {
        Listeners.Tell(onScroll, go, scroll);
        Notify(go, "OnScroll", scroll);
    }
}
