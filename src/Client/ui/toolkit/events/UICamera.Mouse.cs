using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The mouse while none of its buttons is held. Each button is a pointer of its own.
partial class UICamera
{
    /// <summary>The square of the shortest movement, in pixels.</summary>
    const float MinSquaredWay = 0.001f;

    /// <summary>Where the mouse was in the last frame.</summary>
    static Vector2 mousePlace;

    static MouseOrTouch[] NewMouse() => [NewButton(0), NewButton(1), NewButton(2)];
    static MouseOrTouch NewButton(int button) => new() { key = KeyCode.Mouse0 + button, number = -1 - button, touchBegan = false };

    void ProcessMouse()
    {
        var position = Input.MousePosition;
        var way = position - mousePlace;
        bool moved = way.LengthSquared() > MinSquaredWay;
        mousePlace = position;
        bool isMovedByFinger = mUsingTouchEvents;
        mUsingTouchEvents = activeTouches.Count > 0;
        if (isMovedByFinger) return;
        if (moved)
        {
            Listeners.Notify(onMouseMove, way);
            mTooltipTime = RealTime.time + tooltipDelay;
            if (!stickyTooltip) HideTooltip();
        }
        foreach (var button in mMouse)
            if (button.pressStarted) return;
        if (moved || GetAxis(scrollAxisName) != 0) currentKey = KeyCode.Mouse0;
        bool rests = currentScheme == ControlScheme.Controller && mMouse[0].pos == position;   // elsewhere a finger has been lifted
        if (rests || currentScheme == ControlScheme.Mouse) Hover(position, moved);
    }

    static void Hover(Vector2 position, bool moved)
    {
        currentTouch = mMouse[0];
        currentTouchID = -1;
        foreach (var button in mMouse)
        {
            MoveTo(button, position, begins: !moved);   // without a movement, the delta is zero
            if (button == currentTouch) FindObjectUnder(button);
            else button.current = currentTouch.current;
        }
        if (currentScheme == ControlScheme.Mouse) hoveredObject = currentTouch.current;
        currentTouch = null;
        currentTouchID = NoTouch;
    }
}
