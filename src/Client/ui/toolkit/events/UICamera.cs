using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// The event system: a component of every camera whose objects take input. Each frame, the frontmost one reads touches, mouse and keys,
/// raycasts for each pointer, and sends events as named messages to the target and through static delegates to global listeners.
/// </summary>
public partial class UICamera : ScriptBehaviour
{
    /// <summary>What a raycast picks: the nearest collider in the world, or the frontmost widget.</summary>
    public enum EventType { World_3D, UI_3D, World_2D, UI_2D }
    public enum ControlScheme { Mouse, Touch, Controller }
    /// <summary>Whether the release of a pointer is a click.</summary>
    public enum ClickNotification { None, Always, BasedOnDelta }

    [Stored] public EventType eventType = EventType.UI_3D;
    /// <summary>World events go to the collider's object even if it belongs to a rigid body.</summary>
    [Stored] public bool eventsGoToColliders;
    /// <summary>The mask of the layers whose objects take touches; -1 for all.</summary>
    [Stored] public int eventReceiverMask = -1;
    /// <summary>Logs what each pointer presses.</summary>
    [Stored] public bool debug;
    /// <summary>When off, the left button acts as a finger.</summary>
    [Stored] public bool useMouse = true;
    [Stored] public bool useTouch = true, allowMultiTouch = true, useKeyboard = true;
    [Stored] public bool useController;
    /// <summary>A tooltip stays while the mouse moves over its object.</summary>
    [Stored] public bool stickyTooltip = true;
    /// <summary>Seconds until a tooltip, or until a press is a long one.</summary>
    [Stored] public float tooltipDelay = 1;
    /// <summary>A long press shows the tooltip of the object.</summary>
    [Stored] public bool longPressTooltip;
    /// <summary>
    /// A pointer that has moved by more pixels than the drag threshold drags; beyond the click threshold its release is no click. The mouse's
    /// thresholds grow with the display's scale.
    /// </summary>
    [Stored] public float mouseDragThreshold = 4, mouseClickThreshold = 10, touchDragThreshold = 40, touchClickThreshold = 40;
    /// <summary>The ray length; 0 or less uses the distance between the camera's clip planes.</summary>
    [Stored] public float rangeDistance = -1;
    [Stored] public string horizontalAxisName = "Horizontal", verticalAxisName = "Vertical";
    [Stored] public string? horizontalPanAxisName, verticalPanAxisName;
    [Stored] public string scrollAxisName = "Mouse ScrollWheel";
    /// <summary>Scripts may set it; it has no effect.</summary>
    [Stored] public bool commandClick = true;
    /// <summary>The screen area in which this camera raycasts: left, bottom, right and top, in pixels.</summary>
    [Stored] public Vector4 raycastRect = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);
    /// <summary>Press and release the object that was pressed last. 0 turns one off.</summary>
    [Stored] public KeyCode submitKey0 = KeyCode.Return, submitKey1 = KeyCode.JoystickButton0;
    /// <summary>Sent to the selected object, and close an open popup list. 0 turns one off.</summary>
    [Stored] public KeyCode cancelKey0 = KeyCode.Escape, cancelKey1 = KeyCode.JoystickButton1;
    /// <summary>Casts the rays instead of this object's own camera.</summary>
    [Stored] public Camera? inputCamera;
    Camera? mCam;

    /// <summary>The widget that shows this camera's render texture. Pointers reach the camera's objects when nothing covers that widget.</summary>
    [HideFromLua] public UIWidget? shownOn;

    /// <summary>The enabled event cameras, from the highest depth to the lowest.</summary>
    public static readonly BetterList<UICamera> list = new();

    /// <summary>Called with the position of each pressed pointer before its raycast.</summary>
    public static LuaFunction? TouchCallback;

    // The input sources, which tests and tools may replace.
    /// <summary>
    /// What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
    /// </summary>
    public static Func<KeyCode, bool> GetKeyDown = Input.GetKeyDown, GetKeyUp = Input.GetKeyUp, GetKey = Input.GetKey;
    /// <inheritdoc cref="GetKeyDown"/>
    public static Func<string, float> GetAxis = Input.GetAxis;
    /// <inheritdoc cref="GetKeyDown"/>
    public static Func<bool> GetAnyKeyDown = static () => Input.AnyKeyDown;

    /// <summary>Called when the window has another size.</summary>
    public static Action? onScreenResize;
    /// <summary>For the client itself: a script that sets <see cref="onScreenResize"/> replaces all its listeners.</summary>
    internal static event Action? ScreenResized;
    /// <summary>Called in each frame, after the touches and the mouse and before the keys.</summary>
    public static Action? onCustomInput;
    /// <summary>Called when <see cref="currentScheme"/> has changed.</summary>
    public static Action? onSchemeChange;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public static bool showDrawCall;

    /// <summary>The event camera that is processing input.</summary>
    public static UICamera? current;
    /// <summary>The camera whose ray hit the current pointer's object.</summary>
    public static Camera? currentCamera;

    static int mWidth, mHeight;

    /// <summary>The event camera that processes input for all.</summary>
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

    /// <summary>The first event camera that renders this layer.</summary>
    public static UICamera? FindCameraForLayer(int layer)
    {
        for (int i = 0; i < list.size; i++)
            if (list[i].cachedCamera is { } camera && (camera.LayerMask & 1 << layer) != 0) return list[i];
        return null;
    }
    /// <summary>The object of the event camera with the highest depth.</summary>
    public static GameObject? FirstUICameraObject() => list.size > 0 ? list[0].GameObject : null;

    protected override void OnCreated()
    {
        if (list.size == 0) ForgetPointers();
        (mWidth, mHeight) = (Screen.Width, Screen.Height);
        mousePlace = Input.MousePosition;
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
        ExpireFilter();
        if (!PentoTools.GetActive(mHover)) hoveredObject = null;
        ProcessPointers();
        if (useMouse) ProcessMouse();
        Listeners.Notify(onCustomInput);
        if ((useKeyboard || useController) && !disableController) ProcessKeys();
        else if (controller.pressStarted) CutOff(controller);
        if (useMouse && hoveredObject is { } hovered)
        {
            if (GetAxis(scrollAxisName) is not 0 and var scroll) NotifyScroll(hovered, scroll);
            ShowTooltipIfDue(hovered);
        }
        if (mTooltip is not null && !PentoTools.GetActive(mTooltip)) HideTooltip();
    }

    protected override void OnLateUpdate() => mKeysWereTaken = inputHasFocus || UIPopupList.isOpen;

    /// <summary>The panels' update begins with it: all roots are scaled by then, and nothing is drawn yet.</summary>
    internal static void FollowScreenSize()
    {
        if (eventHandler is null || mWidth == Screen.Width && mHeight == Screen.Height) return;
        (mWidth, mHeight) = (Screen.Width, Screen.Height);
        UIRoot.Broadcast("UpdateAnchors");
        Listeners.Notify(onScreenResize);
        Listeners.Notify(ScreenResized);
        // Again, for those that are anchored to what a listener has moved.
        UIRoot.Broadcast("UpdateAnchors");
    }
}
