using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Touch and mouse input.
partial class UICamera
{
    const int NoTouch = -100;
    const float Moved = 0.001f;

    /// <summary>When both are set, they replace the engine's touch input.</summary>
    public static Func<int>? GetInputTouchCount;
    public static Func<int, Touch>? GetInputTouch;

    /// <summary>The finger ID; -1 to -3 for the left, right and middle mouse button; -100 while no pointer is being processed.</summary>
    public static int currentTouchID = NoTouch;
    /// <summary>The pointer whose events are being sent.</summary>
    public static MouseOrTouch? currentTouch;

    static readonly MouseOrTouch[] mMouse = [new() { key = KeyCode.Mouse0 }, new() { key = KeyCode.Mouse1 }, new() { key = KeyCode.Mouse2 }];
    public static MouseOrTouch controller { get; private set; } = new();
    public static readonly List<MouseOrTouch> activeTouches = [];
    static readonly List<int> mTouchIDs = [];
    static bool mUsingTouchEvents;
    static Vector2 mLastPos;

    public static MouseOrTouch GetMouse(int button) => mMouse[button];
    public static MouseOrTouch? GetTouch(int id) => GetTouch(id, false);
    public static MouseOrTouch? GetTouch(int id, bool createIfMissing)
    {
        if (id is < 0 and >= -3) return mMouse[-id - 1];
        int at = mTouchIDs.IndexOf(id);
        if (at >= 0) return activeTouches[at];
        if (!createIfMissing) return null;
        var touch = new MouseOrTouch { pressTime = RealTime.time };
        activeTouches.Add(touch);
        mTouchIDs.Add(id);
        return touch;
    }
    public static void RemoveTouch(int id)
    {
        int at = mTouchIDs.IndexOf(id);
        if (at < 0) return;
        activeTouches.RemoveAt(at);
        mTouchIDs.RemoveAt(at);
    }

    /// <summary>The number of fingers on the screen plus held mouse buttons.</summary>
    public static int touchCount => CountInputSources();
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
            foreach (var touch in activeTouches)
                if (touch.dragStarted) count++;
            foreach (var button in mMouse)
                if (button.dragStarted) count++;
            return count;
        }
    }

    /// <summary>Whether any pointer is pressing the object.</summary>
    public static bool IsPressed(GameObject go)
    {
        foreach (var touch in activeTouches)
            if (touch.pressed == go) return true;
        foreach (var button in mMouse)
            if (button.pressed == go) return true;
        return controller.pressed == go;
    }

    /// <summary>The screen position of the last pointer, or with a controller that of the hovered object.</summary>
    public static Vector2 lastEventPosition
    {
        get
        {
            if (currentScheme != ControlScheme.Controller || hoveredObject is not { } chosen) return mLastPos;
            if (PentoTools.FindCameraForLayer(chosen.Layer) is not { } camera) return mLastPos;
            var middle = camera.WorldToScreen(PentoMath.CalculateAbsoluteWidgetBounds(chosen.Transform).Center);
            return new(middle.X, middle.Y);
        }
    }
    public static Vector2 lastTouchPosition { get => mLastPos; set => mLastPos = value; }

    /// <summary>Whether a UI object is under the pointer.</summary>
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

    void ProcessTouches()
    {
        bool replaced = GetInputTouchCount is not null && GetInputTouch is not null, touched = false;
        int count = replaced ? GetInputTouchCount!() : Input.TouchCount;
        for (int i = 0; i < count && (allowMultiTouch || !touched); i++)
        {
            if (replaced)
            {
                var made = GetInputTouch!(i);
                ProcessFinger(made.fingerId, made.phase, made.position, made.tapCount);
            }
            else
            {
                var touch = Input.GetTouch(i);
                if (touch.IsMouse && useMouse) continue;   // the mouse is processed separately
                ProcessFinger(touch.FingerId, touch.Phase, touch.Position, touch.TapCount);
            }
            touched = true;
        }
        ReleaseLostFingers();

        if (touched)
        {
            mUsingTouchEvents = true;
            PlaceMouse(Input.MousePosition);   // the engine moves the mouse with the first finger
        }
        else if (mUsingTouchEvents) mUsingTouchEvents = false;
        else if (useMouse) ProcessMouse();
    }

    void ProcessFinger(int finger, TouchPhase phase, Vector2 position, int tapCount)
    {
        currentTouchID = allowMultiTouch ? finger : 1;
        var touch = currentTouch = GetTouch(currentTouchID, true)!;
        bool pressed = phase == TouchPhase.Began || touch.touchBegan;
        bool released = phase is TouchPhase.Ended or TouchPhase.Cancelled;
        touch.touchBegan = false;
        touch.frame = Time.Frame;
        MoveTo(touch, position, begins: pressed);
        currentKey = KeyCode.None;
        Raycast(touch);
        ChooseCamera(touch, pressed);
        if (tapCount > 1) touch.clickTime = RealTime.time;
        ProcessTouch(pressed, released);
        if (released) RemoveTouch(currentTouchID);
        currentTouch = null;
        currentTouchID = NoTouch;
    }

    /// <summary>Releases touches that vanished without an end phase, as when a video takes over the input, so that nothing stays pressed.</summary>
    void ReleaseLostFingers()
    {
        for (int i = activeTouches.Count - 1; i >= 0; i = Math.Min(i, activeTouches.Count) - 1)
        {
            var touch = activeTouches[i];
            if (touch.frame == Time.Frame) continue;
            currentTouchID = mTouchIDs[i];
            currentTouch = touch;
            touch.CancelClick();
            ProcessTouch(false, true);
            RemoveTouch(currentTouchID);
            currentTouch = null;
            currentTouchID = NoTouch;
        }
    }

    static void MoveTo(MouseOrTouch touch, Vector2 position, bool begins)
    {
        touch.lastPos = touch.pos;
        touch.delta = begins || touch.ignoreDelta > 0 ? Vector2.Zero : position - touch.pos;
        if (touch.ignoreDelta > 0) touch.ignoreDelta--;
        touch.pos = position;
    }

    /// <summary>A held pointer keeps the camera with which it was pressed.</summary>
    static void ChooseCamera(MouseOrTouch touch, bool pressed)
    {
        if (pressed) touch.pressedCam = currentCamera;
        else if (touch.pressed != null) currentCamera = touch.pressedCam;
    }

    /// <summary>Resets all pointer state, so that a new UI inherits nothing from an earlier one.</summary>
    static void ForgetPointers()
    {
        activeTouches.Clear();
        mTouchIDs.Clear();
        for (int i = 0; i < mMouse.Length; i++) mMouse[i] = new() { key = KeyCode.Mouse0 + i };
        controller = new();
        mCurrentKey = KeyCode.Mouse0;
        mHover = mSelected = mTooltip = null;
        mInputFocus = mUsingTouchEvents = isDragging = false;
        mTooltipTime = 0;
    }

    /// <summary>Sets the mouse position without producing movement.</summary>
    static void PlaceMouse(Vector2 position)
    {
        foreach (var button in mMouse)
        {
            button.pos = position;
            button.lastPos = position;
            button.delta = Vector2.Zero;
        }
    }

    /// <summary>
    /// The left button as a touch, which begins where the button went down, however far the mouse has moved since the last frame. Null while
    /// the button is up.
    /// </summary>
    static EbonEngine.Touch? LeftButton()
    {
        for (int i = Input.TouchCount - 1; i >= 0; i--)
            if (Input.GetTouch(i) is { IsMouse: true } touch) return touch;
        return null;
    }

    static bool IsHeld(int button, EbonEngine.Touch? left) =>
        button == 0 && left is { } touch ? touch.Phase < TouchPhase.Ended : Input.GetMouseButton(button);

    static bool IsPressed(int button, EbonEngine.Touch? left) =>
        button == 0 && left is { } touch ? touch.Phase == TouchPhase.Began : Input.GetMouseButtonDown(button);

    void ProcessMouse()
    {
        var pointer = mMouse[0];
        var left = LeftButton();
        var position = left?.Position ?? Input.MousePosition;
        bool moved = Vector2.DistanceSquared(position, pointer.pos) > Moved;
        bool held = false, pressed = false;
        for (int i = 0; i < mMouse.Length; i++)
        {
            held |= IsHeld(i, left);
            pressed |= IsPressed(i, left);
        }
        if (moved || pressed) currentKey = KeyCode.Mouse0;

        foreach (var button in mMouse) MoveTo(button, position, begins: !moved);
        currentTouch = pointer;
        currentTouchID = -1;
        if (moved)
        {
            Listeners.Notify(onMouseMove, pointer.delta);
            mTooltipTime = RealTime.time + tooltipDelay;
            if (!stickyTooltip) HideTooltip();
        }
        if (held || pressed) Raycast(pointer);
        else if (currentScheme == ControlScheme.Mouse) FindObjectUnder(pointer);
        mMouse[1].current = mMouse[2].current = pointer.current;
        if (!held && !pressed && currentScheme == ControlScheme.Mouse) hoveredObject = pointer.current;

        var seenBy = currentCamera;
        for (int i = 0; i < mMouse.Length; i++)
        {
            currentCamera = seenBy;
            ProcessButton(i, IsPressed(i, left), IsHeld(i, left));
        }
        currentTouch = null;
        currentTouchID = NoTouch;
    }

    /// <summary>A press and its release can fall into one frame, and so can a release and the next press.</summary>
    void ProcessButton(int i, bool pressed, bool held)
    {
        var button = currentTouch = mMouse[i];
        currentTouchID = -1 - i;
        bool wasHeld = button.pressStarted, released = wasHeld && (pressed || !held);
        if (!pressed && !wasHeld) return;

        currentKey = button.key;
        ChooseCamera(button, pressed: false);
        if (wasHeld) ProcessTouch(false, released);
        if (!pressed) return;
        ChooseCamera(button, pressed: true);
        ProcessTouch(true, !held);
    }
}
