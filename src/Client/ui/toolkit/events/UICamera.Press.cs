using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Press, drag, release and click handling.
partial class UICamera
{
    const float DoubleClickSeconds = 0.35f;

    /// <summary>What was clicked last: a second click there is a double click.</summary>
    static GameObject? mClicked;

    /// <summary>A pointer is dragging.</summary>
    public static bool isDragging;

    /// <summary>Always true: events keep going to the pressed object.</summary>
    public static bool stickyPress => true;

    /// <summary>
    /// Processes <see cref="currentTouch"/> for one frame, in which it may have been pressed, released, both or neither. Call
    /// Raycast(touch) before a press, which finds its object.
    /// </summary>
    public void ProcessTouch(bool pressed, bool released)
    {
        var touch = currentTouch!;
        if (!pressed && touch.HasLostObject) CutOff(touch);
        if (pressed) mTooltipTime = RealTime.time + tooltipDelay;
        else StayWithPressed(touch);

        if (PassesFilter(touch.current))
        {
            if (pressed) Press(touch);
            else if (touch.pressed != null) Hold(touch, released);
        }
        if (released) Release(touch);
        if (!touch.dragStarted) touch.last = touch.current;
    }

    /// <summary>The mouse's thresholds grow with the display's scale. Those of fingers are in pixels on every screen.</summary>
    internal static float ThresholdScale => currentScheme == ControlScheme.Mouse ? Math.Max(1, Screen.Dpi / 96) : 1;
    float DragThreshold => currentScheme == ControlScheme.Mouse ? mouseDragThreshold * ThresholdScale : touchDragThreshold;
    float ClickThreshold => currentScheme == ControlScheme.Mouse ? mouseClickThreshold * ThresholdScale : touchClickThreshold;

    bool IsWithinClickThreshold(MouseOrTouch touch) => (touch.totalDelta + touch.delta).LengthSquared() <= ClickThreshold * ClickThreshold;

    /// <summary>A stationary pointer stays on its pressed object, even when a list scrolls away under it.</summary>
    void StayWithPressed(MouseOrTouch touch)
    {
        // The mouse's threshold for fingers too: within their own, larger one they may have left the object.
        float shake = mouseDragThreshold * ThresholdScale;
        bool rests = !touch.dragStarted && (touch.totalDelta + touch.delta).LengthSquared() <= shake * shake;
        if (rests && PentoTools.GetActive(touch.pressed)) touch.current = touch.pressed;
    }

    void Press(MouseOrTouch touch)
    {
        if (debug) JLog.Log("{0} is pressed at {1}", touch.current == null ? "Nothing" : PentoTools.GetHierarchy(touch.current), touch.pos);
        HideTooltip();
        touch.pressStarted = true;
        touch.pressTime = RealTime.time;
        touch.pressed = touch.dragged = touch.last = touch.current;
        touch.clickNotification = ClickNotification.BasedOnDelta;
        touch.isClickCancelled = false;
        touch.totalDelta = Vector2.Zero;
        touch.dragStarted = false;
        if (touch.pressed.OrNull() is { } target)
        {
            Listeners.Notify(onPress, target, true);
            Notify(target, "OnPress", true);
        }
        // Not by setting the property, which would cancel the click of this press.
        if (selectedObject != touch.pressed) Select(touch.pressed, touch);
    }

    /// <summary>The pointer is held, or was until now: starts or continues a drag, or fires a long press.</summary>
    void Hold(MouseOrTouch touch, bool released)
    {
        bool moved = touch.delta != Vector2.Zero, elsewhere = touch.current != touch.last;
        touch.totalDelta += touch.delta;
        float way = touch.totalDelta.LengthSquared();

        if (touch.dragStarted) Drag(touch, moved, elsewhere);
        else if (elsewhere || way > DragThreshold * DragThreshold)
        {
            StartDrag(touch);
            // A whole flick can fall between two frames: no later one will tell of its movement.
            if (released) Drag(touch, moved, elsewhere: false);
        }

        if (touch.clickNotification == ClickNotification.BasedOnDelta && way > ClickThreshold * ClickThreshold) touch.CancelClick();

        bool stays = !released && !touch.dragStarted && touch.current == touch.pressed && touch.clickNotification != ClickNotification.None;
        if (stays && RealTime.time - touch.pressTime > tooltipDelay) LongPress(touch);
    }

    static void StartDrag(MouseOrTouch touch)
    {
        touch.dragStarted = isDragging = true;
        if (touch.dragged.OrNull() is { } dragged)
        {
            Listeners.Notify(onDragStart, dragged);
            Notify(dragged, "OnDragStart");
            bool isHandedOver = touch.dragged != dragged;
            if (isHandedOver) Notify(dragged, "OnDragEnd");
        }
        DragOver(touch);
    }

    static void Drag(MouseOrTouch touch, bool moved, bool elsewhere)
    {
        isDragging = true;
        if (moved && touch.dragged.OrNull() is { } dragged)
        {
            Listeners.Notify(onDrag, dragged, touch.delta);
            Notify(dragged, "OnDrag", touch.delta);
        }
        if (!elsewhere) return;
        DragOut(touch);
        DragOver(touch);
    }

    static void DragOver(MouseOrTouch touch)
    {
        touch.last = touch.current;
        if (touch.current.OrNull() is not { } over) return;
        Listeners.Notify(onDragOver, over, touch.dragged);
        Notify(over, "OnDragOver", touch.dragged);
    }

    static void DragOut(MouseOrTouch touch)
    {
        if (touch.last.OrNull() is not { } left) return;
        Listeners.Notify(onDragOut, left, touch.dragged);
        Notify(left, "OnDragOut", touch.dragged);
    }

    void LongPress(MouseOrTouch touch)
    {
        mTooltipTime = 0;
        touch.clickNotification = ClickNotification.None;
        if (longPressTooltip && !IsCarried(touch.pressed!.Transform)) ShowTooltip(touch.pressed);
        Notify(touch.pressed, "OnLongPress");
    }

    /// <summary>
    /// Ends a press that the player has not ended: the window has lost the focus, or the object is hidden. It is released, but neither clicked
    /// nor dropped.
    /// </summary>
    void CutOff(MouseOrTouch touch)
    {
        currentTouch = touch;
        currentTouchID = GetID(touch.number);
        touch.CancelClick();
        touch.current = null;
        Release(touch);
    }

    void Release(MouseOrTouch touch)
    {
        // A gesture that scrolled the list of an item has not carried the item anywhere.
        bool canDrop = touch.dragged.OrNull()?.Get<UIDragDropItem>() is not { Enabled: true, isCarried: false };
        if (touch.dragStarted)
        {
            DragOut(touch);
            if (touch.dragged.OrNull() is { } dragged)
            {
                Listeners.Notify(onDragEnd, dragged);
                Notify(dragged, "OnDragEnd");
            }
        }
        if (touch.pressed.OrNull() is { } pressed)
        {
            Listeners.Notify(onPress, pressed, false);
            Notify(pressed, "OnPress", false);
            bool isMouseOver = currentTouchID is < 0 and > NoTouch && touch.current == pressed && HasCollider(pressed);
            if (isMouseOver && hoveredObject == pressed) Hover(pressed, true);
            else if (isMouseOver) hoveredObject = pressed;

            if (touch.current == pressed) Click(touch, pressed);
            else if (touch.dragStarted && canDrop && touch.current.OrNull() is { } target)
            {
                Listeners.Notify(onDrop, target, touch.dragged);
                Notify(target, "OnDrop", touch.dragged);
            }
        }
        touch.pressStarted = touch.dragStarted = isDragging = false;
        touch.pressed = touch.dragged = null;
    }

    static void Click(MouseOrTouch touch, GameObject target)
    {
        if (touch.clickNotification == ClickNotification.None || target == null) return;
        float now = RealTime.time;
        bool again = target == mClicked && now - touch.clickTime is >= 0 and < DoubleClickSeconds;
        touch.clickTime = now;
        mClicked = target;
        Listeners.Notify(onClick, target);
        Notify(target, "OnClick");
        if (!again) return;
        Listeners.Notify(onDoubleClick, target);
        Notify(target, "OnDoubleClick");
    }
}
