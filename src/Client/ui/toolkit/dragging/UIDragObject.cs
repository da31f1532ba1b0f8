using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Drags an object, such as a window by its title bar, and can keep it within a panel.</summary>
public sealed partial class UIDragObject : ScriptBehaviour
{
    public enum DragEffect { None, Momentum, MomentumAndSpring }

    /// <summary>The object that moves, such as the window. Without one nothing does.</summary>
    [Stored] public Transform? target;
    /// <summary>The panel that constrains the target; defaults to the target's own.</summary>
    [Stored] public UIPanel? panelRegion;
    /// <summary>The direction in which the mouse wheel moves the target, times <see cref="scrollWheelFactor"/>.</summary>
    [Stored] public Vector3 scrollMomentum;
    /// <summary>Keeps the target within <see cref="panelRegion"/>, if that has a clip region; the panel of a window has none.</summary>
    [Stored] public bool restrictWithinPanel;
    /// <summary>The rectangle that must stay inside the panel; defaults to the bounds of the target's widgets.</summary>
    [Stored] public UIRect? contentRect;
    [Stored] public DragEffect dragEffect = DragEffect.MomentumAndSpring;
    /// <summary>The higher, the further it goes on after a flick.</summary>
    [Stored] public float momentumAmount = 35;
    /// <summary>Scales the drag movement per axis.</summary>
    [Stored] public Vector3 scale = new(1, 1, 0);
    /// <summary>0 ignores the mouse wheel.</summary>
    [Stored] public float scrollWheelFactor;

    DragPlane mPlane;
    Bounds mBounds;
    Vector3 mMomentum, mScroll;
    Grip? grip;

    /// <summary>As <see cref="scale"/>.</summary>
    public Vector3 dragMovement { get => scale; set => scale = value; }

    bool Restricts => restrictWithinPanel && FindPanel();

    /// <summary>Looks for <see cref="panelRegion"/> if it is not set. False when there is none that has a clip region.</summary>
    public bool FindPanel()
    {
        if (panelRegion == null) panelRegion = target.OrNull()?.GameObject.GetInParents<UIPanel>();
        return panelRegion is { clipping: not UIDrawCall.Clipping.None };
    }

    /// <summary>Measures the target again. Needs a <see cref="panelRegion"/>.</summary>
    public void UpdateBounds()
    {
        if (contentRect == null)
        {
            mBounds = PentoMath.CalculateRelativeWidgetBounds(panelRegion!.Transform, target);
            return;
        }
        var corners = contentRect.worldCorners;
        mBounds = Bounds.Of([panelRegion!.Transform.ToLocalPoint(corners[0]), panelRegion.Transform.ToLocalPoint(corners[1]),
            panelRegion.Transform.ToLocalPoint(corners[2]), panelRegion.Transform.ToLocalPoint(corners[3])]);
    }

    /// <summary>Moves the target back into its panel. True when it was outside.</summary>
    bool Constrain(bool immediate)
    {
        if (!Restricts) return false;
        UpdateBounds();
        return panelRegion!.ConstrainTargetToBounds(target!, ref mBounds, immediate);
    }

    void OnPress(bool pressed)
    {
        if (!Running || target == null) return;
        if (pressed && grip is null)
        {
            grip = Grip.OfCurrentTouch();
            CancelMovement();
            CancelSpring();
            mPlane = DragPlane.Under(target);
        }
        else if (!pressed && grip?.ID == UICamera.currentTouchID) EndGrip();
    }

    void EndGrip()
    {
        grip = null;
        if (dragEffect == DragEffect.MomentumAndSpring && Constrain(false)) CancelMovement();
    }

    // The movement that starts a drag usually gets no OnDrag of its own. OnDrag does not use the delta.
    void OnDragStart() => OnDrag(default);

    void OnDrag(Vector2 delta)
    {
        if (grip?.ID != UICamera.currentTouchID || !Running || target == null || UICamera.currentTouch is not { } touch) return;
        touch.clickNotification = UICamera.ClickNotification.BasedOnDelta;
        if (mPlane.Follow(touch.pos) is not { } offset) return;
        offset = target.ToWorldDirection(target.ToLocalDirection(offset) * scale);
        if (dragEffect != DragEffect.None) mMomentum = Vector3.Lerp(mMomentum, mMomentum + offset * (0.01f * momentumAmount), 0.67f);
        Move(offset);
        if (dragEffect != DragEffect.MomentumAndSpring && Constrain(true)) CancelMovement();
    }

    /// <summary>Moves the target by a vector in the world.</summary>
    public void Move(Vector3 worldDelta)
    {
        target!.Position += worldDelta;
        if (panelRegion != null && panelRegion.GameObject.Get<UIScrollView>() is { } view) view.UpdateScrollbars(true);
    }

    protected override void OnLateUpdate()
    {
        if (target == null) return;
        if (grip is { IsLost: true }) EndGrip();
        float delta = RealTime.deltaTime;
        mMomentum -= mScroll * PentoMath.PushWeight(20, delta);
        mScroll = PentoMath.SpringLerp(mScroll, Vector3.Zero, 20, delta);
        if (mMomentum.Length() < 0.0001f)
        {
            mScroll = Vector3.Zero;
            return;
        }
        var offset = PentoMath.SpringDampen(ref mMomentum, 9, delta);
        if (grip is not null) return;
        Move(offset);
        if (Constrain(dragEffect == DragEffect.None)) CancelMovement();
    }

    /// <summary>Stops the momentum and snaps to a whole pixel. Call it before a tween moves the target, or the tween ends beside its goal.</summary>
    public void CancelMovement()
    {
        if (target != null) target.LocalPosition = PentoTools.Round(target.LocalPosition);
        mMomentum = mScroll = Vector3.Zero;
    }

    /// <summary>Stops the target if it is springing back into its panel.</summary>
    public void CancelSpring()
    {
        if (target.OrNull()?.GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
    }

    void OnScroll(float delta) { if (Running) mScroll -= scrollMomentum * (delta * scrollWheelFactor); }
}
