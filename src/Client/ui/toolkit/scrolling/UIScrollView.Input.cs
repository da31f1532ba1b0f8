using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// What fingers, wheel and controller do to the content.
partial class UIScrollView
{
    const int NoTouch = -10;

    DragPlane mPlane;
    bool mPressed, mDragStarted;
    int mDragID = NoTouch;
    Vector2 mDragStartOffset;

    public void Press(bool pressed)
    {
        if (UICamera.currentScheme == UICamera.ControlScheme.Controller) return;
        if (smoothDragStart && pressed)
        {
            mDragStarted = false;
            mDragStartOffset = Vector2.Zero;
        }
        if (!Running) return;
        if (!pressed && mDragID == UICamera.currentTouchID) mDragID = NoTouch;
        InvalidateBounds();
        mShouldMove = shouldMove;
        // Content that has come to fit under the finger is let go of all the same.
        bool endsPress = mPressed && !pressed;
        if (!mShouldMove && !endsPress) return;

        mPressed = pressed;
        if (pressed) Hold(); else LetGo();
        onPressCallback?.Invoke(pressed);
    }

    /// <summary>A finger has landed: whatever moved stops where it is.</summary>
    void Hold()
    {
        // The finger wanted the list to stop, not the row that happened to pass by.
        bool isRolling = Transform.ToLocalVector(mMomentum).Length() > 1;
        if (isRolling && UICamera.currentTouch is { } touch) touch.clickNotification = UICamera.ClickNotification.None;
        mMomentum = Vector3.Zero;
        mScroll = 0;
        DisableSpring();
        mPlane = DragPlane.Under(Transform);

        // Text is sharp only on whole pixels.
        if (mPanel != null) mPanel.clipOffset = new(MathF.Round(mPanel.clipOffset.X), MathF.Round(mPanel.clipOffset.Y));
        var place = Transform.LocalPosition;
        Transform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), place.Z);

        if (smoothDragStart) return;
        mDragStarted = true;
        mDragStartOffset = Vector2.Zero;
        onDragStarted?.Invoke();
    }

    void LetGo()
    {
        if (KeepsWithinPanel) RestrictWithinBounds(dragEffect == DragEffect.None);
        if (mDragStarted) onDragFinished?.Invoke();
        if (!mShouldMove) onStoppedMoving?.Invoke();
    }

    public void Drag(Vector2 delta)
    {
        if (UICamera.currentScheme == UICamera.ControlScheme.Controller) return;
        onDragCallback?.Invoke(delta);
        if (!Running || !mShouldMove || UICamera.currentTouch is not { } touch) return;

        if (mDragID == NoTouch) mDragID = UICamera.currentTouchID;
        touch.clickNotification = UICamera.ClickNotification.BasedOnDelta;
        bool begins = smoothDragStart && !mDragStarted;
        if (begins)
        {
            mDragStarted = true;
            mDragStartOffset = touch.totalDelta;
            onDragStarted?.Invoke();
        }

        var finger = touch.pos - mDragStartOffset;
        // The content starts from here, but with the speed of the finger: a short flick has no more than a few frames.
        if (begins) mPlane.Follow(finger - delta);
        if (mPlane.Follow(finger) is not { } offset) return;
        if (offset != Vector3.Zero) offset = Transform.ToWorldDirection(Permitted(Transform.ToLocalDirection(offset)));

        mMomentum = dragEffect == DragEffect.None ? Vector3.Zero
            : Vector3.Lerp(mMomentum, mMomentum + offset * (0.01f * momentumAmount), 0.67f);
        if (!begins) Follow(offset);
        if (KeepsWithinPanel && dragEffect != DragEffect.MomentumAndSpring) RestrictWithinBounds(true);
    }

    /// <summary>Beyond an end the content resists.</summary>
    void Follow(Vector3 offset)
    {
        if (iOSDragEmulation && dragEffect == DragEffect.MomentumAndSpring && mPanel != null)
        {
            ReadBounds();
            if (mPanel.CalculateConstrainOffset(boundsMin.AsVector2(), boundsMax.AsVector2()).Length() > 1)
            {
                offset *= 0.5f;
                mMomentum *= 0.5f;
            }
        }
        MoveAbsolute(offset);
    }

    /// <summary>The mouse wheel. Turning it back cancels what is still to come.</summary>
    public void Scroll(float delta)
    {
        if (!Running || scrollWheelFactor == 0) return;
        DisableSpring();
        mShouldMove |= shouldMove;
        if (mScroll < 0 != delta < 0) mScroll = 0;
        mScroll += delta * scrollWheelFactor;
    }

    /// <summary>The stick of a controller.</summary>
    public void OnPan(Vector2 delta)
    {
        if (horizontalScrollBar != null) horizontalScrollBar.OnPan(delta);
        if (verticalScrollBar != null) verticalScrollBar.OnPan(delta);
        if (horizontalScrollBar != null || verticalScrollBar != null) return;
        if (canMoveHorizontally) Scroll(delta.X); else if (canMoveVertically) Scroll(delta.Y);
    }
}
