using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Momentum and content bounds.
partial class UIScrollView
{
    Vector3 mMomentum;
    float mScroll;
    bool mShouldMove;

    Bounds mBounds;
    bool mCalculatedBounds;
    Vector3 boundsMin, boundsMax;

    /// <summary>In world units per frame at 60 frames per second.</summary>
    public Vector3 currentMomentum
    {
        get => mMomentum;
        set
        {
            mMomentum = value;
            mShouldMove = true;
        }
    }

    /// <summary>Ends what a flick or the mouse wheel has begun.</summary>
    internal void StopMomentum()
    {
        mMomentum = Vector3.Zero;
        mScroll = 0;
    }

    /// <summary>The bounds of all content widgets, in the scroll view's local space.</summary>
    public virtual Bounds bounds
    {
        get
        {
            if (mCalculatedBounds) return mBounds;
            // The rows of a hidden page may not have their places yet.
            mCalculatedBounds = GameObject.ActiveInHierarchy;
            return mBounds = mCalculatedBounds ? PentoMath.CalculateRelativeWidgetBounds(Transform, false) : default;
        }
    }

    /// <summary>
    /// Call it when the content has changed its size, so that it is measured again. If it has become shorter,
    /// <see cref="RestrictWithinBounds(bool)"/> then brings back what is left.
    /// </summary>
    public void InvalidateBounds() => mCalculatedBounds = false;

    void ReadBounds()
    {
        if (simpleBounds != null) simpleBounds(ref boundsMin, ref boundsMax);
        else (boundsMin, boundsMax) = (bounds.Min, bounds.Max);
    }

    public virtual bool shouldMoveHorizontally => mPanel != null && MathF.Round(bounds.Size.X + Softness.X * 2 - mPanel.width) > 0;
    public virtual bool shouldMoveVertically => mPanel != null && MathF.Round(bounds.Size.Y + Softness.Y * 2 - mPanel.height) > 0;

    Vector2 Softness => mPanel is { clipping: UIDrawCall.Clipping.SoftClip } soft ? soft.clipSoftness : Vector2.Zero;
    bool KeepsWithinPanel => restrictWithinPanel && mPanel is { clipping: not UIDrawCall.Clipping.None };

    protected virtual bool shouldMove
    {
        get
        {
            if (!disableDragIfFits || mPanel == null) return true;
            var clip = mPanel.finalClipRegion;
            float halfWidth = (clip.Z == 0 ? Screen.Width : clip.Z) / 2, halfHeight = (clip.W == 0 ? Screen.Height : clip.W) / 2;
            return canMoveHorizontally && (bounds.Min.X < clip.X - halfWidth || bounds.Max.X > clip.X + halfWidth)
                || canMoveVertically && (bounds.Min.Y < clip.Y - halfHeight || bounds.Max.Y > clip.Y + halfHeight);
        }
    }

    /// <summary>Moves the content by a vector in the world, also beyond its ends.</summary>
    public void MoveAbsolute(Vector3 absolute) => MoveRelative(Transform.ToLocalPoint(absolute) - Transform.ToLocalPoint(Vector3.Zero));

    /// <summary>
    /// Moves the content by a vector in units, also beyond its ends: <see cref="RestrictWithinBounds(bool)"/> brings it back.
    /// </summary>
    public virtual void MoveRelative(Vector3 relative)
    {
        if (!float.IsFinite(relative.LengthSquared())) return;
        Transform.LocalPosition += relative;
        if (mPanel != null) mPanel.clipOffset -= relative.AsVector2();
        UpdateScrollbars(false);
    }

    /// <summary>Stops content that is springing to a place.</summary>
    public void DisableSpring()
    {
        if (GameObject.Get<SpringPanel>() is { } spring) spring.Enabled = false;
    }

    /// <inheritdoc cref="RestrictWithinBounds(bool, bool, bool)"/>
    public bool RestrictWithinBounds(bool instant) => RestrictWithinBounds(instant, true, true);

    internal bool RestrictMovableAxes(bool instant) => RestrictWithinBounds(instant, canMoveHorizontally, canMoveVertically);

    /// <summary>Moves overscrolled content back, with a spring or immediately. True when it was out of bounds.</summary>
    public bool RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
    {
        if (mPanel == null) return false;
        ReadBounds();
        var constraint = mPanel.CalculateConstrainOffset(boundsMin.AsVector2(), boundsMax.AsVector2());
        if (!horizontal) constraint.X = 0;
        if (!vertical) constraint.Y = 0;
        if (constraint.LengthSquared() <= 0.1f) return false;

        if (!instant && dragEffect == DragEffect.MomentumAndSpring)
        {
            var place = Transform.LocalPosition + constraint;
            place = new(MathF.Round(place.X), MathF.Round(place.Y), place.Z);
            var spring = SpringPanel.Begin(mPanel.GameObject, place, 8);
            spring.target = place - spring.offset;   // the place contains it already
        }
        else
        {
            MoveRelative(constraint);
            if (MathF.Abs(constraint.X) > 0.01f) mMomentum.X = 0;
            if (MathF.Abs(constraint.Y) > 0.01f) mMomentum.Y = 0;
            if (MathF.Abs(constraint.Z) > 0.01f) mMomentum.Z = 0;
            mScroll = 0;
        }
        return true;
    }

    protected override void OnLateUpdate()
    {
        float delta = RealTime.deltaTime;
        DropLostGrips();
        FadeScrollbars(delta);
        if (!mShouldMove) return;
        if (mPressed)
        {
            mScroll = 0;
            PentoMath.SpringDampen(ref mMomentum, 9, delta);
        }
        else if (mMomentum.Length() > 0.0001f || mScroll != 0) ApplyMomentum(delta);
        else StopMoving();
    }

    void ApplyMomentum(float delta)
    {
        float push = mScroll * 0.05f * PentoMath.PushWeight(20, delta);
        mMomentum -= Transform.ToWorldDirection(FilterByAxes(new(push, push, 0)));
        mScroll = PentoMath.SpringLerp(mScroll, 0, 20, delta);
        if (MathF.Abs(mScroll) < 0.0001f) mScroll = 0;   // exponential decay never reaches 0
        MoveAbsolute(PentoMath.SpringDampen(ref mMomentum, dampenStrength, delta));
        if (KeepsWithinPanel)
        {
            if (centerOnChild is not { Running: true }) RestrictMovableAxes(false);
            else if (centerOnChild.nextPageThreshold == 0)
            {
                // The wheel adds momentum for a while, so the resting position is known only after it stops.
                if (mScroll == 0) centerOnChild.Recenter();
            }
            else
            {
                StopMomentum();
                centerOnChild.Resume(hasStopped: true);
            }
        }
        onMomentumMove?.Invoke();
    }

    void StopMoving()
    {
        StopMomentum();
        if (GameObject.Get<SpringPanel>() is { Enabled: true }) return;
        mShouldMove = isScrolled = false;
        onStoppedMoving?.Invoke();
    }
}
