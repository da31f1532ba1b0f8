using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Mouse input. Each button is a pointer; the left one also stands for the mouse while none is held.
partial class UICamera
{
    /// <summary>The square of the shortest movement, in pixels.</summary>
    const float Moved = 0.001f;

    static MouseOrTouch[] NewMouse() => [new() { key = KeyCode.Mouse0 }, new() { key = KeyCode.Mouse1 }, new() { key = KeyCode.Mouse2 }];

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
            pressed |= GoesDown(i, left);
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
        bool hovers = !held && !pressed && currentScheme == ControlScheme.Mouse;
        if (held || pressed) Raycast(pointer);
        else if (hovers) FindObjectUnder(pointer);
        mMouse[1].current = mMouse[2].current = pointer.current;
        if (hovers) hoveredObject = pointer.current;

        var seenBy = currentCamera;
        for (int i = 0; i < mMouse.Length; i++)
        {
            currentCamera = seenBy;
            ProcessButton(i, GoesDown(i, left), IsHeld(i, left));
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

    static bool GoesDown(int button, EbonEngine.Touch? left) =>
        button == 0 && left is { } touch ? touch.Phase == TouchPhase.Began : Input.GetMouseButtonDown(button);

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
}
