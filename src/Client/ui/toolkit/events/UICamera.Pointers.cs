using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The pointers, and the input of fingers.
partial class UICamera
{
    const int NoTouch = -100;

    /// <summary>When both are set, they replace the engine's touch input.</summary>
    public static Func<int>? GetInputTouchCount;
    public static Func<int, Touch>? GetInputTouch;

    /// <summary>The finger ID; -1 to -3 for the left, right and middle mouse button; -100 while no pointer is being processed.</summary>
    public static int currentTouchID = NoTouch;
    /// <summary>The pointer whose events are being sent.</summary>
    public static MouseOrTouch? currentTouch;

    /// <summary>The left, right and middle mouse button.</summary>
    static MouseOrTouch[] mMouse = NewMouse();
    public static MouseOrTouch controller { get; private set; } = new();
    /// <summary>The fingers on the screen, and their IDs at the same indices.</summary>
    public static readonly List<MouseOrTouch> activeTouches = [];
    static readonly List<int> mTouchIDs = [];
    /// <summary>A finger was on the screen in the last frame.</summary>
    static bool mUsingTouchEvents;
    static Vector2 mLastPos;

    public static MouseOrTouch GetMouse(int button) => mMouse[button];
    public static MouseOrTouch? GetTouch(int id) => GetTouch(id, false);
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
    public static bool IsPressed(GameObject? go)
    {
        foreach (var touch in activeTouches)
            if (touch.pressed == go) return true;
        foreach (var button in mMouse)
            if (button.pressed == go) return true;
        return controller.pressed == go;
    }

    /// <summary>The pointer that drags the object.</summary>
    internal static MouseOrTouch? FindDrag(GameObject go)
    {
        foreach (var touch in activeTouches)
            if (touch.dragStarted && touch.dragged == go) return touch;
        foreach (var button in mMouse)
            if (button.dragStarted && button.dragged == go) return button;
        return null;
    }

    /// <summary>For a pooled object that is about to show something else: no pointer that is pressing it or a child of it clicks.</summary>
    internal static void CancelClicksOn(Transform reused)
    {
        foreach (var touch in activeTouches)
            if (touch.pressed.OrNull()?.Transform.IsChildOf(reused) == true) touch.CancelClick();
        foreach (var button in mMouse)
            if (button.pressed.OrNull()?.Transform.IsChildOf(reused) == true) button.CancelClick();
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
        mMouse = NewMouse();
        controller = new();
        mCurrentKey = KeyCode.Mouse0;
        mHover = mSelected = mTooltip = null;
        mInputFocus = mUsingTouchEvents = isDragging = false;
        mTooltipTime = 0;
    }
}
