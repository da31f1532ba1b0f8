using System.Numerics;
using System.Runtime.InteropServices;
using Client.Core;
using Client.GameUI;
using Client.PathFinding;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// Passes touches on the scene to scripts and tells them where a screen point lands on the terrain. The touches are caught
/// by an invisible widget below all others, so it gets whatever no window takes. Positions are screen pixels.
/// </summary>
public sealed class InputEventManager : Singleton<InputEventManager>
{
    const int DispatcherDepth = -999;

    static UIWidget? SceneEventDispatcher;

    readonly Dictionary<KeyCode, LuaFunction?> keyBindPress = [], keyBindUp = [], keyBindDown = [];
    bool m_isCanReach, asksToLeave;

    /// <summary>Gets the position.</summary>
    public LuaFunction? onClick { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the position.</summary>
    public LuaFunction? onPress { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the position.</summary>
    public LuaFunction? onRelease { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the position.</summary>
    public LuaFunction? onDragStart { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the position and the distance since the last call.</summary>
    public LuaFunction? onDrag { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the position.</summary>
    public LuaFunction? onDragEnd { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Gets the turn of the wheel or the change of a pinch, which begins when both fingers have moved.</summary>
    public LuaFunction? onScroll { get; set => LuaScriptMgr.Replace(ref field, value); }
    /// <summary>Never called.</summary>
    public LuaFunction? onSlide { get; set => LuaScriptMgr.Replace(ref field, value); }

    /// <summary>Also creates the catching widget when there is none.</summary>
    public static new InputEventManager GetInstance()
    {
        if (SceneEventDispatcher == null && GameUIManager.instance.OrNull()?.uiRoot.OrNull() is { } root) CreateDispatcher(root);
        return Instance;
    }

    static void CreateDispatcher(GameObject root)
    {
        SceneEventDispatcher = PentoTools.AddChild<UIWidget>(root);
        SceneEventDispatcher.Name = "SceneEventDispatcher";
        SceneEventDispatcher.depth = DispatcherDepth;
        CoverScreen(SceneEventDispatcher);
        PentoTools.AddWidgetCollider(SceneEventDispatcher.GameObject);

        var listener = UIEventListener.Get(SceneEventDispatcher.GameObject);
        listener.onClick = static _ => Touched(Instance.onClick);
        listener.onPress = static (_, pressed) => Touched(pressed ? Instance.onPress : Instance.onRelease);
        listener.onDragStart = static _ => Instance.onDragStart?.Call(TouchPosition);
        listener.onDrag = static (_, delta) => Instance.onDrag?.Call(TouchPosition, delta);
        listener.onDragEnd = static _ => Instance.onDragEnd?.Call(TouchPosition);
        listener.onScroll = static (_, delta) => Instance.onScroll?.Call(delta);
    }

    /// <summary>Sizes the widget to twice the screen's pixel size, or to the UI's own size if that is larger.</summary>
    static void CoverScreen(UIWidget widget)
    {
        var size = Vector2.Max(new(Screen.Width * 2, Screen.Height * 2), UIEventListener.WindowSize + new Vector2(2));
        widget.width = (int)size.X;
        widget.height = (int)size.Y;
    }

    /// <summary>The widget is selected after a click, and a key would press it.</summary>
    static void Touched(LuaFunction? callback) { if (!UICamera.isFromKey) callback?.Call(TouchPosition); }

    static Vector2 TouchPosition => UICamera.currentTouch?.pos ?? UICamera.lastTouchPosition;

    /// <summary>
    /// The client calls this in each frame. The back key asks the host for its exit dialog, unless a text field or an open list had the key
    /// when it went down.
    /// </summary>
    public void OnUpdate(float deltaTime)
    {
        if (SceneEventDispatcher != null) CoverScreen(SceneEventDispatcher);
        if (Input.GetKeyDown(KeyCode.Escape)) asksToLeave = !UICamera.keysAreTaken;
        if (Input.GetKeyUp(KeyCode.Escape) && asksToLeave && !Input.WasCutOff) HostBridge.Call("exitDialog");
    }

    /// <summary>The place of the mouse pointer, pressed or not, or of the last touch, from the lower left.</summary>
    public Vector2 getTouchPos() => TouchPosition;
    public Vector3 GetAcceleration() => Input.Acceleration;

    /// <summary>Whether the last <see cref="GetHitTerrianPos"/> hit the terrain. Always false after <see cref="GetNearnestAvailablePos"/>.</summary>
    public bool IsCanReach() => m_isCanReach;

    /// <summary>
    /// The point of the ground under a screen point, in the world; zero when there is none. The ground has a collider and is on the layer
    /// "Terrain" (12). A 2D map has no such ground.
    /// </summary>
    public Vector3 GetHitTerrianPos(Vector3 screenPoint)
    {
        if (Camera.Main is not { } camera) return Vector3.Zero;
        m_isCanReach = Physics.Raycast(camera.ScreenToRay(screenPoint), out var hit, float.PositiveInfinity, TerrainMask);
        return m_isCanReach ? hit.Point : Vector3.Zero;
    }

    /// <summary>
    /// The first walkable terrain point on the line from a screen point back to a world position and beyond it; zero when there is none. The
    /// screen point itself is not tried. It needs ground as <see cref="GetHitTerrianPos"/> does, and the scene's grid.
    /// </summary>
    /// <param name="source">In the world, such as the player's place.</param>
    /// <param name="target">In screen pixels.</param>
    public Vector3 GetNearnestAvailablePos(Vector3 source, Vector3 target)
    {
        const int Samples = 201;
        const float StepShare = 0.05f, RayLength = 3000;

        m_isCanReach = false;   // stays false even when a point is found
        try
        {
            var camera = Camera.Main ?? throw new InvalidOperationException("there is no main camera");
            var step = (target - camera.WorldToScreen(source)) with { Z = 0 } * StepShare;
            var sample = target;
            for (int i = 0; i < Samples; i++)
            {
                sample -= step;
                if (Physics.Raycast(camera.ScreenToRay(sample), out var hit, RayLength, TerrainMask) && IsWalkable(hit.Point)) return hit.Point;
            }
        }
        catch (Exception e) { JLog.Log("GetHitTerrianPos outside error : {0}", e.Message); }
        return Vector3.Zero;
    }

    static int TerrainMask => 1 << CommonConst.TerrainLayer;
    static bool IsWalkable(Vector3 point) => !MapInstance.GetInstance().IsBlock(new Vector2(point.X, -point.Z), use_original: false);

    /// <summary>The function is never called: ask <see cref="Input.GetKeyDown"/> and its like in "update".</summary>
    public void RegisterKeyPressBind(KeyCode key, LuaFunction? function) => Bind(keyBindPress, key, function);
    /// <summary>The function is never called: ask <see cref="Input.GetKeyDown"/> and its like in "update".</summary>
    public void RegisterKeyUpBind(KeyCode key, LuaFunction? function) => Bind(keyBindUp, key, function);
    /// <summary>The function is never called: ask <see cref="Input.GetKeyDown"/> and its like in "update".</summary>
    public void RegisterKeyDownBind(KeyCode key, LuaFunction? function) => Bind(keyBindDown, key, function);

    static void Bind(Dictionary<KeyCode, LuaFunction?> binds, KeyCode key, LuaFunction? function) =>
        LuaScriptMgr.Replace(ref CollectionsMarshal.GetValueRefOrAddDefault(binds, key, out _), function);

    /// <summary>For developers: logs how many native objects of each type the scripts hold.</summary>
    internal void PrintObjectLog()
    {
        var scripts = LuaScriptMgr.Instance;
        scripts.CallLuaFunction("PrintLuaGloabTable");
        var table = scripts.lua.Objects;
        var held = Enumerable.Range(0, table.SlotCount).Where(slot => !table.IsDestroyed(slot)).Select(slot => table[slot]).OfType<object>().ToList();

        JLog.Log("Null object cnt  {0}", table.MissingCount);
        JLog.Log("PrintountObjectsTypeCount_begin");
        JLog.Log("obj count :  {0}", held.Count);
        foreach (var (type, count) in held.CountBy(static value => value.GetType().Name)) JLog.Log("objectsTypeCount {0} : {1}", type, count);
        JLog.Log("PrintountObjectsTypeCount_end");
    }
}
