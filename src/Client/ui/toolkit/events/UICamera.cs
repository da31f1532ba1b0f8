using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Stands on every camera whose objects can be touched. In each frame the first of them reads fingers, mouse and keys,
/// finds the object under each pointer, and tells it what happens: by a named message, and through delegates that
/// hear of all objects.
/// </summary>
public partial class UICamera : ScriptBehaviour
{
    /// <summary>What the camera's pointers look for: the nearest collider in the world, or the widget drawn on top.</summary>
    public enum EventType { World_3D, UI_3D, World_2D, UI_2D }
    public enum ControlScheme { Mouse, Touch, Controller }
    /// <summary>Whether the release of a pointer is a click.</summary>
    public enum ClickNotification { None, Always, BasedOnDelta }

    [Stored] public EventType eventType = EventType.UI_3D;
    /// <summary>In the world, events go to the object of the collider even if it is part of a rigid body.</summary>
    [Stored] public bool eventsGoToColliders;
    [Stored] public int eventReceiverMask = -1;
    /// <summary>Logs what each pointer presses.</summary>
    [Stored] public bool debug;
    [Stored] public bool useMouse = true, useTouch = true, allowMultiTouch = true, useKeyboard = true;
    [Stored] public bool useController;
    /// <summary>A tooltip stays while the mouse moves over its object.</summary>
    [Stored] public bool stickyTooltip = true;
    [Stored] public float tooltipDelay = 1;
    [Stored] public bool longPressTooltip;
    [Stored] public float mouseDragThreshold = 4, mouseClickThreshold = 10, touchDragThreshold = 40, touchClickThreshold = 40;
    /// <summary>Length of the rays; that of the camera's view when it is not above 0.</summary>
    [Stored] public float rangeDistance = -1;
    [Stored] public string horizontalAxisName = "Horizontal", verticalAxisName = "Vertical";
    [Stored] public string? horizontalPanAxisName, verticalPanAxisName;
    [Stored] public string scrollAxisName = "Mouse ScrollWheel";
    /// <summary>For desktops whose mouse has one button only.</summary>
    [Stored] public bool commandClick = true;
    /// <summary>The part of the screen in which the camera takes part: left, bottom, right and top, in pixels.</summary>
    [Stored] public Vector4 raycastRect = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);
    [Stored] public KeyCode submitKey0 = KeyCode.Return, submitKey1 = KeyCode.JoystickButton0;
    [Stored] public KeyCode cancelKey0 = KeyCode.Escape, cancelKey1 = KeyCode.JoystickButton1;
    /// <summary>Casts the rays in place of the object's own camera.</summary>
    [Stored] public Camera? inputCamera;
    Camera? mCam;

    /// <summary>
    /// The widget that shows what this camera draws into a texture. Pointers reach the picture's objects when nothing of the
    /// screen lies above that widget.
    /// </summary>
    [HideFromLua] public UIWidget? shownOn;

    /// <summary>Those that are enabled, the one that draws last first.</summary>
    public static readonly BetterList<UICamera> list = new();

    /// <summary>Is given the place of each pointer before anybody looks what is there.</summary>
    public static LuaFunction? TouchCallback;

    // Where input comes from; tests and tools put their own here.
    public static Func<KeyCode, bool> GetKeyDown = Input.GetKeyDown, GetKeyUp = Input.GetKeyUp, GetKey = Input.GetKey;
    public static Func<string, float> GetAxis = Input.GetAxis;
    public static Func<bool> GetAnyKeyDown = static () => Input.AnyKeyDown;

    public static Action? onScreenResize;
    public static Action? onCustomInput;
    public static Action? onSchemeChange;
    public static bool showDrawCall;

    /// <summary>The camera whose input is being handled, and the one that has seen the present pointer's object.</summary>
    public static UICamera? current;
    public static Camera? currentCamera;

    static int mWidth, mHeight;

    /// <summary>The one that reads the input for all.</summary>
    public static UICamera? eventHandler
    {
        get
        {
            for (int i = 0; i < list.size; i++)
                if (list[i] is { Running: true } camera) return camera;
            return null;
        }
    }
    public bool handlesEvents => ReferenceEquals(eventHandler, this);
    public Camera? cachedCamera => mCam == null ? mCam = Get<Camera>() : mCam;
    public static Camera? mainCamera => eventHandler?.cachedCamera;

    /// <summary>The one that draws objects of that layer.</summary>
    public static UICamera? FindCameraForLayer(int layer)
    {
        for (int i = 0; i < list.size; i++)
            if (list[i].cachedCamera is { } camera && (camera.LayerMask & 1 << layer) != 0) return list[i];
        return null;
    }
    public static GameObject? FirstUICameraObject() => list.size > 0 ? list[0].GameObject : null;

    protected override void OnCreated()
    {
        if (list.size == 0) ForgetPointers();
        (mWidth, mHeight) = (Screen.Width, Screen.Height);
        PlaceMouse(Input.MousePosition);
    }

    protected override void OnEnabled()
    {
        list.Add(this);
        list.Sort(static (a, b) => (b.cachedCamera?.Depth ?? 0).CompareTo(a.cachedCamera?.Depth ?? 0));
    }

    protected override void OnDisabled() => list.Remove(this);

    protected override void OnStart()
    {
        if (cachedCamera is { } camera) camera.EventMask = eventType is EventType.UI_3D or EventType.UI_2D ? 0 : eventReceiverMask;
    }

    protected override void OnUpdate()
    {
        if (!handlesEvents) return;
        using var scope = CurrentScope.Enter(ref current, this);
        try { ReadInput(); }
        finally
        {
            currentTouch = null;
            currentTouchID = NoTouch;
        }
    }

    void ReadInput()
    {
        UnlockInTime();
        if (useTouch) ProcessTouches();
        else if (useMouse) ProcessMouse();
        Listeners.Tell(onCustomInput);
        if ((useKeyboard || useController) && !disableController) ProcessKeys();
        if (useMouse && hoveredObject is { } hovered)
        {
            if (GetAxis(scrollAxisName) is not 0 and var scroll) NotifyScroll(hovered, scroll);
            ShowTooltipInTime(hovered);
        }
        if (mTooltip is not null && !PentoTools.GetActive(mTooltip)) HideTooltip();
    }

    protected override void OnLateUpdate()
    {
        if (!handlesEvents || mWidth == Screen.Width && mHeight == Screen.Height) return;
        (mWidth, mHeight) = (Screen.Width, Screen.Height);
        UIRoot.Broadcast("UpdateAnchors");
        Listeners.Tell(onScreenResize);
    }
}
