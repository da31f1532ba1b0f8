using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Touch, mouse wheel and controller input.
partial class UIScrollView
{
    const int NoTouch = -10;

    DragPlane mPlane;
    /// <summary>A grip holds the content. Stays false when the content fits and must not move.</summary>
    bool mPressed;
    /// <summary>The press has become a drag. Reset by the next press.</summary>
    bool mDragStarted;
    /// <summary>The press has stopped the content on its way.</summary>
    bool hasStopped;
    /// <summary>The content moves because of the mouse wheel, not a flick: a press is meant for what it hits.</summary>
    bool isScrolled;
    /// <summary>The pointer that the content follows: the first one in <see cref="grips"/> that has moved.</summary>
    int mDragID = NoTouch;
    /// <summary>The pointer whose last position <see cref="mPlane"/> holds.</summary>
    int planeID = NoTouch;
    /// <summary>The content is held from the first of these presses to the last release.</summary>
    readonly List<Grip> grips = [];

    /// <summary>Called by <see cref="UIDragScrollView"/> when an item is pressed or released. A press stops the content.</summary>
    public void Press(bool pressed) => Press(pressed, null);

    /// <param name="item">The component that forwards the press; null for a script, whose release ends all grips.</param>
    internal void Press(bool pressed, Behaviour? item)
    {
        if (UICamera.currentScheme == UICamera.ControlScheme.Controller || !Running) return;
        bool wasHolding = DropGrip(UICamera.currentTouchID);
        if (pressed)
        {
            // A press that a script has made outside of any touch may never be released.
            grips.RemoveAll(static grip => grip.Touch is null);
            grips.Add(Grip.OfCurrentTouch(item));
            if (grips.Count == 1 || !mPressed) SetPressed(true);
            else if (isDragging) UICamera.currentTouch?.CancelClick();
        }
        else if (item is null || wasHolding && grips.Count == 0)
        {
            grips.Clear();
            SetPressed(false);
        }
    }

    bool DropGrip(int id)
    {
        if (mDragID == id) mDragID = NoTouch;
        for (int i = 0; i < grips.Count; i++)
        {
            if (grips[i].ID != id) continue;
            grips.RemoveAt(i);
            return true;
        }
        return false;
    }

    void DropLostGrips()
    {
        for (int i = grips.Count - 1; i >= 0; i--)
            if (grips[i].IsLost) DropGrip(grips[i].ID);
        if (mPressed && grips.Count == 0) SetPressed(false);
    }

    void SetPressed(bool pressed)
    {
        mDragID = NoTouch;
        if (pressed) mDragStarted = false;
        InvalidateBounds();
        mShouldMove = shouldMove;
        // A release is processed even if the content has shrunk to fit since the press.
        bool endsPress = mPressed && !pressed;
        if (!mShouldMove && !endsPress) return;
        mPressed = pressed;
        if (pressed) Hold(); else EndGrip();
        onPressCallback?.Invoke(pressed);
    }

    /// <summary>A press stops all movement.</summary>
    void Hold()
    {
        // A press that stops a moving list must not click the row under it.
        var spring = GameObject.Get<SpringPanel>();
        bool isMoving = Transform.ToLocalVector(mMomentum).Length() > 1 || spring is { IsMoving: true };
        if (isMoving && !isScrolled) UICamera.currentTouch?.CancelClick();
        hasStopped = mMomentum != Vector3.Zero || mScroll != 0 || spring is { Enabled: true };
        mMomentum = Vector3.Zero;
        mScroll = 0;
        DisableSpring();
        mPlane = DragPlane.Under(Transform);
        planeID = UICamera.currentTouchID;

        // Text is sharp only on whole pixels.
        if (mPanel != null) mPanel.clipOffset = new(MathF.Round(mPanel.clipOffset.X), MathF.Round(mPanel.clipOffset.Y));
        var place = Transform.LocalPosition;
        Transform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), place.Z);

        if (smoothDragStart) return;
        mDragStarted = true;
        onDragStarted?.Invoke();
    }

    void EndGrip()
    {
        // A centred row at an end of the list leaves room beyond it.
        bool isCentred = centerOnChild is { Running: true };
        if (KeepsWithinPanel && !isCentred) RestrictMovableAxes(dragEffect == DragEffect.None);
        if (mDragStarted)
        {
            onDragFinished?.Invoke();
            DragFinished?.Invoke();
        }
        else if (isCentred) centerOnChild!.Resume(hasStopped);
        if (!mShouldMove) onStoppedMoving?.Invoke();
    }

    /// <summary>
    /// Called by <see cref="UIDragScrollView"/> when an item is dragged. Scripts move the content with <see cref="MoveRelative"/>.
    /// </summary>
    public void Drag(Vector2 delta)
    {
        if (UICamera.currentScheme == UICamera.ControlScheme.Controller) return;
        onDragCallback?.Invoke(delta);
        if (!Running || !mShouldMove || !mPressed || UICamera.currentTouch is not { } touch) return;

        if (mDragID == NoTouch) mDragID = UICamera.currentTouchID;
        if (mDragID != UICamera.currentTouchID) return;
        isScrolled = false;
        if (!touch.isClickCancelled) touch.clickNotification = UICamera.ClickNotification.BasedOnDelta;
        bool begins = smoothDragStart && !mDragStarted;
        if (begins)
        {
            mDragStarted = true;
            onDragStarted?.Invoke();
        }

        // The content starts moving from here, but this delta counts towards the momentum: a short flick lasts only a few frames.
        if (begins || planeID != mDragID) mPlane.Follow(touch.pos - delta);
        planeID = mDragID;
        if (mPlane.Follow(touch.pos) is not { } offset) return;
        if (offset != Vector3.Zero) offset = Transform.ToWorldDirection(FilterByAxes(Transform.ToLocalDirection(offset)));

        mMomentum = dragEffect == DragEffect.None ? Vector3.Zero
            : Vector3.Lerp(mMomentum, mMomentum + offset * (0.01f * momentumAmount), 0.67f);
        if (!begins) Follow(offset);
        if (KeepsWithinPanel && dragEffect != DragEffect.MomentumAndSpring) RestrictMovableAxes(true);
    }

    /// <summary>Moves the content, at half speed while it is beyond an end.</summary>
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

    /// <summary>Scrolls as the mouse wheel does. Reversing the direction cancels the remaining scroll.</summary>
    /// <param name="delta">0.1 for a notch.</param>
    public void Scroll(float delta)
    {
        if (!Running || scrollWheelFactor == 0 || !float.IsFinite(delta)) return;
        DisableSpring();
        if (!mShouldMove) isScrolled = mShouldMove = shouldMove;   // a flick that the wheel pushes on stays a flick
        if (!mShouldMove) return;
        float push = delta * scrollWheelFactor;
        if (mScroll < 0 != push < 0) mScroll = 0;
        mScroll += push;
    }

    /// <summary>
    /// Controller stick input: moves the scroll bars. Without them it does as <see cref="Scroll"/>, with x if the content moves sideways,
    /// otherwise with y.
    /// </summary>
    public void OnPan(Vector2 delta)
    {
        if (horizontalScrollBar != null) horizontalScrollBar.OnPan(delta);
        if (verticalScrollBar != null) verticalScrollBar.OnPan(delta);
        if (horizontalScrollBar != null || verticalScrollBar != null) return;
        if (canMoveHorizontally) Scroll(delta.X); else if (canMoveVertically) Scroll(delta.Y);
    }
}
