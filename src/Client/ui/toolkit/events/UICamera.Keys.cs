using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Keyboard and controller input, which goes to the selected object. It never reaches the scene, nor what a window covers.
partial class UICamera
{
    const float FirstRepeat = 0.5f, NextRepeat = 0.15f, AxisDeadZone = 0.25f;

    static readonly KeyCode[] messages = [KeyCode.Tab, KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.LeftArrow, KeyCode.RightArrow];

    /// <summary>The event that is being sent comes from a key, so it has no place on its object.</summary>
    internal static bool isFromKey => currentTouch == controller;

    /// <summary>
    /// A text field or an open list has the keys. In the frame in which a key leaves it, that is still so: Escape does not close the window too.
    /// </summary>
    internal static bool keysAreTaken => mKeysWereTaken || inputHasFocus || UIPopupList.isOpen;
    static bool mKeysWereTaken;

    /// <summary>When a held direction repeats next.</summary>
    static float mNextEvent;
    static KeyCode heldDirection;

    void ProcessKeys()
    {
        currentTouch = controller;
        try
        {
            Submit();
            if (CancelsNow(cancelKey0)) SendKey(cancelKey0);
            if (CancelsNow(cancelKey1)) SendKey(cancelKey1);
            if (useKeyboard && GetAnyKeyDown())
                foreach (var key in messages)
                    if (GetKeyDown(key)) SendKey(key);
            Navigate();
        }
        finally { currentTouch = null; }

        bool CancelsNow(KeyCode key) => IsInUse(key) && GetKeyDown(key);
    }

    /// <summary>Whether the selected object reacts to keys: a text field reads them by itself.</summary>
    static bool HasKeys => UIPopupList.isOpen || !keysAreTaken;

    bool IsInUse(KeyCode key) => key != KeyCode.None && (key >= KeyCode.JoystickButton0 ? useController : useKeyboard);

    /// <summary>The submit keys press and release the selected object. A text field handles Return itself.</summary>
    void Submit()
    {
        bool held = Is(GetKey, submitKey0) || Is(GetKey, submitKey1), released = Is(GetKeyUp, submitKey0) || Is(GetKeyUp, submitKey1);
        if (controller.pressStarted)
        {
            bool isCutOff = controller.HasLostObject || Input.WasCutOff || !held && !released;
            if (isCutOff) CutOff(controller);
            else if (released) ProcessTouch(pressed: false, released: true);
        }

        bool pressed = Is(GetKeyDown, submitKey0) || Is(GetKeyDown, submitKey1);
        if (pressed && !controller.pressStarted && HasKeys && selectedObject is { } target && PutControllerOn(target))
            ProcessTouch(pressed: true, released: !held);

        bool Is(Func<KeyCode, bool> state, KeyCode key) => IsInUse(key) && state(key);
    }

    /// <summary>False when a pointer could not press the object in the middle of its collider, because something covers it.</summary>
    static bool PutControllerOn(GameObject target)
    {
        var area = target.Get<Collider>()?.Bounds ?? PentoMath.CalculateAbsoluteWidgetBounds(target.Transform);
        if (MiddleOf(area, target) is not { } middle) return false;
        MoveTo(controller, middle, begins: true);
        FindObjectUnder(controller);
        if (controller.current.OrNull()?.Transform.IsChildOf(target.Transform) != true) return false;
        controller.current = target;
        controller.pressedCam = currentCamera;
        return true;
    }

    static void SendKey(KeyCode key)
    {
        if (selectedObject is not { } target) return;
        Listeners.Notify(onKey, target, key);
        Notify(target, "OnKey", key);
    }

    /// <summary>Sends one step when a direction is pressed, and repeats it while it is held.</summary>
    void Navigate()
    {
        var direction = FindDirection();
        bool begins = direction != heldDirection || GetKeyDown(direction);
        heldDirection = direction;
        if (selectedObject is not { } target || !HasKeys) return;
        if (direction != KeyCode.None && (begins || RealTime.time > mNextEvent))
        {
            mNextEvent = RealTime.time + (begins ? FirstRepeat : NextRepeat);
            Listeners.Notify(onNavigate, target, direction);
            Notify(target, "OnNavigate", direction);
        }

        var pan = new Vector2(Axis(horizontalPanAxisName), Axis(verticalPanAxisName));
        if (pan == Vector2.Zero || selectedObject is not { } panned) return;
        Listeners.Notify(onPan, panned, pan);
        Notify(panned, "OnPan", pan);
    }

    /// <summary>The axes also follow the letters with which a player walks, so they count only for a controller.</summary>
    KeyCode FindDirection()
    {
        foreach (var key in messages.AsSpan(1))   // the arrows
            if (useKeyboard && (GetKey(key) || GetKeyDown(key))) return key;
        if (!useController) return KeyCode.None;
        float across = Axis(horizontalAxisName), up = Axis(verticalAxisName);
        return MathF.Abs(across) > MathF.Abs(up)
            ? across > AxisDeadZone ? KeyCode.RightArrow : across < -AxisDeadZone ? KeyCode.LeftArrow : KeyCode.None
            : up > AxisDeadZone ? KeyCode.UpArrow : up < -AxisDeadZone ? KeyCode.DownArrow : KeyCode.None;
    }

    static float Axis(string? name) => string.IsNullOrEmpty(name) ? 0 : GetAxis(name);
}
