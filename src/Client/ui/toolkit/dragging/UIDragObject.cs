using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Drags an object, perhaps a whole window by its title, and keeps it within a panel.</summary>
public sealed partial class UIDragObject : ScriptBehaviour
{
    public enum DragEffect { None, Momentum, MomentumAndSpring }

    [Stored] public Transform? target;
    /// <summary>The panel that the object stays in; without it, the one that the object belongs to.</summary>
    [Stored] public UIPanel? panelRegion;
    /// <summary>The way that one notch of the wheel moves the object.</summary>
    [Stored] public Vector3 scrollMomentum;
    [Stored] public bool restrictWithinPanel;
    /// <summary>The part of the object that has to stay inside; without it, all its widgets.</summary>
    [Stored] public UIRect? contentRect;
    [Stored] public DragEffect dragEffect = DragEffect.MomentumAndSpring;
    [Stored] public float momentumAmount = 35;
    /// <summary>How far each axis follows the finger.</summary>
    [Stored] public Vector3 scale = new(1, 1, 0);
    [Stored] public float scrollWheelFactor;

    DragPlane mPlane;
    Bounds mBounds;
    Vector3 mMomentum, mScroll;
    Grip? grip;

    public Vector3 dragMovement { get => scale; set => scale = value; }

    bool Restricts => restrictWithinPanel && FindPanel();

    public bool FindPanel()
    {
        if (panelRegion == null) panelRegion = target.OrNull()?.GameObject.GetInParents<UIPanel>();
        return panelRegion is { clipping: not UIDrawCall.Clipping.None };
    }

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

    /// <summary>Brings the object back into its panel. True when it had to.</summary>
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
        else if (!pressed && grip?.ID == UICamera.currentTouchID) LetGo();
    }

    void LetGo()
    {
        grip = null;
        if (dragEffect == DragEffect.MomentumAndSpring && Constrain(false)) CancelMovement();
    }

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

    public void Move(Vector3 worldDelta)
    {
        target!.Position += worldDelta;
        if (panelRegion != null && panelRegion.GameObject.Get<UIScrollView>() is { } view) view.UpdateScrollbars(true);
    }

    protected override void OnLateUpdate()
    {
        if (target == null) return;
        if (grip is { IsLost: true }) LetGo();
        float delta = RealTime.deltaTime;
        mMomentum -= mScroll;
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

    /// <summary>Ends the momentum, on a whole pixel.</summary>
    public void CancelMovement()
    {
        if (target != null) target.LocalPosition = PentoTools.Round(target.LocalPosition);
        mMomentum = mScroll = Vector3.Zero;
    }

    public void CancelSpring()
    {
        if (target.OrNull()?.GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
    }

    void OnScroll(float delta) { if (Running) mScroll -= scrollMomentum * (delta * scrollWheelFactor); }
}
