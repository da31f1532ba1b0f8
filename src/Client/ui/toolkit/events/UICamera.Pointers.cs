using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The pointers: the fingers on the screen, the mouse buttons and the controller.
partial class UICamera
{
    const int NoTouch = -100;

    /// <summary>When both are set, they replace the engine's touch input. Not for scripts, which cannot make a <see cref="Touch"/>.</summary>
    public static Func<int>? GetInputTouchCount;
    /// <inheritdoc cref="GetInputTouchCount"/>
    public static Func<int, Touch>? GetInputTouch;

    /// <summary>The finger ID; -1 to -3 for the left, right and middle mouse button; -100 while no pointer is being processed.</summary>
    public static int currentTouchID = NoTouch;
    /// <summary>The pointer whose events are being sent.</summary>
    public static MouseOrTouch? currentTouch;

    /// <summary>The left, right and middle mouse button.</summary>
    static MouseOrTouch[] mMouse = NewMouse();
    public static MouseOrTouch controller { get; private set; } = new() { number = NoTouch };
    /// <summary>The fingers on the screen.</summary>
    public static readonly List<MouseOrTouch> activeTouches = [];
    /// <summary>Their IDs, at the same indices.</summary>
    static readonly List<int> mTouchIDs = [];
    /// <summary>A finger has touched the screen since the last frame.</summary>
    static bool mUsingTouchEvents;
    static Vector2 mLastPos;

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static MouseOrTouch GetMouse(int button) => mMouse[button];
    /// <summary>Null for a finger that is not on the screen.</summary>
    /// <param name="id">The finger, from 0 on, or -1 to -3 for the left, right and middle mouse button.</param>
    public static MouseOrTouch? GetTouch(int id) => GetTouch(id, false);
    /// <inheritdoc cref="GetTouch(int)"/>
    public static MouseOrTouch? GetTouch(int id, bool createIfMissing)
    {
        if (id is < 0 and >= -3) return mMouse[-1 - id];
        int at = mTouchIDs.IndexOf(id);
        if (at >= 0) return activeTouches[at];
        if (!createIfMissing) return null;
        var touch = new MouseOrTouch { pressTime = RealTime.time };
        activeTouches.Add(touch);
        mTouchIDs.Add(id);
        return touch;
    }
    /// <summary>The finger counts as lifted, without further events. Mouse buttons cannot be removed.</summary>
    public static void RemoveTouch(int id)
    {
        int at = mTouchIDs.IndexOf(id);
        if (at < 0) return;
        activeTouches.RemoveAt(at);
        mTouchIDs.RemoveAt(at);
    }

    /// <summary>The mouse buttons and the fingers on the screen.</summary>
    static int PointerCount => mMouse.Length + activeTouches.Count;
    static MouseOrTouch PointerAt(int index) => index < mMouse.Length ? mMouse[index] : activeTouches[index - mMouse.Length];

    /// <summary>The number of fingers on the screen plus held mouse buttons.</summary>
    public static int touchCount => CountInputSources();
    /// <inheritdoc cref="touchCount"/>
    public static int CountInputSources()
    {
        int count = activeTouches.Count;
        foreach (var button in mMouse)
            if (button.pressStarted) count++;
        return count;
    }

    /// <summary>The number of pointers that are dragging.</summary>
    public static int dragCount
    {
        get
        {
            int count = 0;
            for (int i = 0; i < PointerCount; i++)
                if (PointerAt(i).dragStarted) count++;
            return count;
        }
    }

    /// <summary>Whether any pointer is pressing the object.</summary>
    public static bool IsPressed(GameObject? go) => IsPressed(go, except: null);
    internal static bool IsPressed(GameObject? go, MouseOrTouch? except)
    {
        for (int i = 0; i < PointerCount; i++)
            if (PointerAt(i) is var touch && touch != except && touch.pressed == go) return true;
        return controller != except && controller.pressed == go;
    }

    /// <summary>Whether any pointer is pressing the object or a child of it.</summary>
    internal static bool IsPressedWithin(Transform parent)
    {
        for (int i = 0; i < PointerCount; i++)
            if (PointerAt(i).pressed.OrNull()?.Transform.IsChildOf(parent) == true) return true;
        return controller.pressed.OrNull()?.Transform.IsChildOf(parent) == true;
    }

    /// <summary>The pointer that drags the object.</summary>
    internal static MouseOrTouch? FindDrag(GameObject go)
    {
        for (int i = 0; i < PointerCount; i++)
            if (PointerAt(i) is { dragStarted: true } touch && touch.dragged == go) return touch;
        return null;
    }

    /// <summary>For an object that is about to be covered, or to show something else: no pointer that is pressing it or a child of it clicks.</summary>
    internal static void CancelClicksOn(Transform reused)
    {
        for (int i = 0; i < PointerCount; i++)
            if (PointerAt(i) is var touch && touch.pressed.OrNull()?.Transform.IsChildOf(reused) == true) touch.CancelClick();
    }

    /// <summary>The screen position of the last pointer, or with a controller that of the hovered object.</summary>
    public static Vector2 lastEventPosition
    {
        get
        {
            bool isOnObject = currentScheme == ControlScheme.Controller && hoveredObject is not null;
            return isOnObject ? MiddleOf(PentoMath.CalculateAbsoluteWidgetBounds(hoveredObject!.Transform), hoveredObject) ?? mLastPos : mLastPos;
        }
    }
    /// <summary>On the screen.</summary>
    static Vector2? MiddleOf(Bounds area, GameObject go) => PentoTools.FindCameraForLayer(go.Layer)?.WorldToScreen(area.Center).AsVector2();

    /// <summary>The position of the last pointer, in screen pixels from the lower left corner.</summary>
    public static Vector2 lastTouchPosition { get => mLastPos; set => mLastPos = value; }

    /// <summary>
    /// Whether a UI object is under the pointer. A script's update does not yet see it in the frame in which a finger touches: there, ask
    /// UICamera.Raycast(EbonEngine.Input.MousePosition). Both are always true once InputEventManager.GetInstance() has been called, because its
    /// invisible widget covers the screen: then use the manager's callbacks, which get only what no window takes.
    /// </summary>
    public static bool isOverUI
    {
        get
        {
            if (currentTouch is not null) return IsUI(currentTouch.current);
            foreach (var touch in activeTouches)
                if (IsUI(touch.pressed)) return true;
            return IsUI(mMouse[0].current) || IsUI(controller.pressed);
        }
    }
    static bool IsUI(GameObject? go) => go != null && go != fallThrough && go.GetInParents<UIRoot>() is not null;

    /// <summary>All presses and releases in the order in which they happened, then the pointers that are still held.</summary>
    void ProcessPointers()
    {
        var replacement = GetInputTouchCount is null ? null : GetInputTouch;
        for (int i = 0; i < Input.PointerEvents.Length; i++)
        {
            var (number, isDown, position, tapCount) = Input.PointerEvents[i];
            bool isFinger = GetID(number) >= 0;
            if (isFinger ? useTouch && replacement is null : useMouse) Process(number, position, isDown, !isDown, tapCount);
        }
        for (int i = 0; useTouch && replacement is not null && i < GetInputTouchCount!(); i++)
        {
            var touch = replacement(i);
            if (touch.phase == TouchPhase.Cancelled) continue;
            Process(touch.fingerId, touch.position, touch.phase == TouchPhase.Began, touch.phase == TouchPhase.Ended, touch.tapCount);
        }

        // An event's receiver may remove any of the pointers.
        for (int i = PointerCount - 1; i >= 0; i = Math.Min(i, PointerCount) - 1)
        {
            var touch = PointerAt(i);
            bool isFinger = i >= mMouse.Length;
            if ((isFinger || touch.pressStarted) && touch.frame != Time.Frame) Follow(touch, isReplaced: isFinger && replacement is not null);
        }
        currentTouch = null;
        currentTouchID = NoTouch;
    }

    void Process(int number, Vector2 position, bool pressed, bool released, int tapCount = 0)
    {
        int id = GetID(number);
        if (released && GetTouch(id) is null) return;   // it went down before this UI was there, or was cut off
        var touch = GetTouch(id, true)!;
        if (touch.touchBegan) touch.number = number;
        else if (touch.number != number) return;   // without multi-touch, only the first finger counts

        pressed |= touch.touchBegan;
        if (pressed && touch.pressStarted) CutOff(touch);
        touch.touchBegan = false;
        touch.frame = Time.Frame;
        currentTouch = touch;
        currentTouchID = id;
        currentKey = touch.key;
        MoveTo(touch, position, begins: pressed);
        Raycast(touch);
        // A held pointer keeps the camera with which it was pressed.
        if (pressed) touch.pressedCam = currentCamera;
        else if (touch.pressed != null) currentCamera = touch.pressedCam;
        if (tapCount > 1) touch.clickTime = RealTime.time;   // each touch is a new pointer, which does not know of the click before
        ProcessTouch(pressed, released);
        if (released) RemoveTouch(id);
        mUsingTouchEvents |= id >= 0;
    }

    /// <summary>Without <see cref="useMouse"/>, the left button acts as a finger.</summary>
    int GetID(int number)
    {
        bool isFinger = number >= 0 || number == -1 && !useMouse;
        return !isFinger ? number : allowMultiTouch ? Math.Max(number, 0) : 1;   // scripts know the only finger as 1, not 0
    }

    /// <summary>Processes a pointer that has neither gone down nor up in this frame. If it is gone, its press was cut off.</summary>
    /// <param name="isReplaced">Its source reports each finger in every frame, and has not reported this one.</param>
    void Follow(MouseOrTouch touch, bool isReplaced)
    {
        if (!isReplaced && Input.FindPointer(touch.number) is { } position)
        {
            Process(touch.number, position, pressed: false, released: false);
            return;
        }
        CutOff(touch);
        RemoveTouch(GetID(touch.number));
    }

    static void MoveTo(MouseOrTouch touch, Vector2 position, bool begins)
    {
        touch.lastPos = touch.pos;
        touch.delta = begins || touch.ignoreDelta > 0 ? Vector2.Zero : position - touch.pos;
        if (touch.ignoreDelta > 0) touch.ignoreDelta--;
        touch.pos = position;
    }

    /// <summary>Resets all pointer state, so that a new UI inherits nothing from an earlier one.</summary>
    static void ForgetPointers()
    {
        activeTouches.Clear();
        mTouchIDs.Clear();
        mMouse = NewMouse();
        controller = new() { number = NoTouch };
        mClicked = null;
        mKeysWereTaken = false;
        mCurrentKey = KeyCode.Mouse0;
        mHover = mSelected = mTooltip = null;
        mInputFocus = mUsingTouchEvents = isDragging = false;
        mTooltipTime = 0;
    }
}
