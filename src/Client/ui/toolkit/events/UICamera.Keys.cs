using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Keyboard and controller input, which goes to the selected object.
partial class UICamera
{
    const float FirstRepeat = 0.5f, NextRepeat = 0.15f, AxisDeadZone = 0.25f;

    static readonly KeyCode[] messages = [KeyCode.Tab, KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.LeftArrow, KeyCode.RightArrow];

    /// <summary>When a held direction repeats next.</summary>
    static float mNextEvent;
    static KeyCode heldDirection;

    void ProcessKeys()
    {
        currentTouch = controller;
        try
        {
            if (selectedObject is not null || controller.pressStarted) Submit();
            if (selectedObject is null) return;
            if (CancelsNow(cancelKey0)) SendKey(cancelKey0);
            if (CancelsNow(cancelKey1)) SendKey(cancelKey1);
            if (useKeyboard && GetAnyKeyDown())
                foreach (var key in messages)
                    if (GetKeyDown(key)) SendKey(key);
            if (!inputHasFocus) Navigate();   // in a text field, the axis keys type letters
        }
        finally { currentTouch = null; }

        bool CancelsNow(KeyCode key) => IsInUse(key) && GetKeyDown(key);
    }

    bool IsInUse(KeyCode key) => key != KeyCode.None && (key >= KeyCode.JoystickButton0 ? useController : useKeyboard);

    /// <summary>The submit keys press and release the selected object. A text field handles Return itself.</summary>
    void Submit()
    {
        bool pressed = !inputHasFocus && (Is(GetKeyDown, submitKey0) || Is(GetKeyDown, submitKey1));
        bool held = Is(GetKey, submitKey0) || Is(GetKey, submitKey1);
        if (!pressed && (!controller.pressStarted || held)) return;
        controller.current = selectedObject;
        ProcessTouch(pressed, !held);

        bool Is(Func<KeyCode, bool> state, KeyCode key) => IsInUse(key) && state(key);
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
        float across = Axis(horizontalAxisName), up = Axis(verticalAxisName);
        var direction = MathF.Abs(across) > MathF.Abs(up)
            ? across > AxisDeadZone ? KeyCode.RightArrow : across < -AxisDeadZone ? KeyCode.LeftArrow : KeyCode.None
            : up > AxisDeadZone ? KeyCode.UpArrow : up < -AxisDeadZone ? KeyCode.DownArrow : KeyCode.None;
        bool changed = direction != heldDirection;
        heldDirection = direction;
        if (direction != KeyCode.None && (changed || RealTime.time > mNextEvent))
        {
            mNextEvent = RealTime.time + (changed ? FirstRepeat : NextRepeat);
            if (selectedObject is { } target)
            {
                Listeners.Notify(onNavigate, target, direction);
                Notify(target, "OnNavigate", direction);
            }
        }

        var pan = new Vector2(Axis(horizontalPanAxisName), Axis(verticalPanAxisName));
        if (pan == Vector2.Zero || selectedObject is not { } panned) return;
        Listeners.Notify(onPan, panned, pan);
        Notify(panned, "OnPan", pan);
    }

    static float Axis(string? name) => string.IsNullOrEmpty(name) ? 0 : GetAxis(name);
}
