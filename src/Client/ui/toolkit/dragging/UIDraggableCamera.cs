using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Lets the player drag the orthographic camera on the same object over content larger than its view. What the player touches for that
/// needs a <see cref="UIDragCamera"/>.
/// </summary>
[Requires<Camera>]
public sealed partial class UIDraggableCamera : ScriptBehaviour
{
    /// <summary>The content whose bounds limit the camera. Null for none.</summary>
    [Stored] public Transform? rootForBounds;
    /// <summary>Scales the movement per axis. Outside of the UIRoot, it is in world units per screen pixel.</summary>
    [Stored] public Vector2 scale = Vector2.One;
    /// <summary>0, as at first, ignores the mouse wheel.</summary>
    [Stored] public float scrollWheelFactor;
    [Stored] public UIDragObject.DragEffect dragEffect = UIDragObject.DragEffect.MomentumAndSpring;
    /// <summary>The first <see cref="Drag"/> after a press, which contains the drag threshold, moves nothing.</summary>
    [Stored] public bool smoothDragStart = true;
    /// <summary>The higher, the further it goes on after a flick.</summary>
    [Stored] public float momentumAmount = 35;

    Camera mCam = null!;
    UIRoot? mRoot;
    Bounds mBounds;
    Vector2 mMomentum;
    float mScroll;
    /// <summary>The camera is held from the first of these presses to the last release.</summary>
    readonly List<Grip> grips = [];
    bool mDragStarted;

    /// <summary>Set it to zero before you move the camera yourself.</summary>
    public Vector2 currentMomentum { get => mMomentum; set => mMomentum = value; }

    protected override void OnCreated() => mCam = GameObject.Get<Camera>()!;
    protected override void OnStart() => mRoot = GameObject.GetInParents<UIRoot>();

    /// <summary>
    /// How far the view extends beyond the content, in world units: subtract it from the camera's position. The content is measured when
    /// the player presses it. Before that the result means nothing.
    /// </summary>
    public Vector3 CalculateConstrainOffset()
    {
        if (rootForBounds == null || rootForBounds.Children.Count == 0) return Vector3.Zero;
        Vector3 low = mCam.ViewportToWorld(Vector3.Zero), high = mCam.ViewportToWorld(new(1, 1, 0));
        return new(PentoMath.ConstrainRect(mBounds.Min.AsVector2(), mBounds.Max.AsVector2(), low.AsVector2(), high.AsVector2()), 0);
    }

    /// <summary>
    /// Moves the camera back over the content, which is measured when the player presses it: do not call it before. True when it was
    /// outside.
    /// </summary>
    /// <param name="immediate">False moves it with a spring.</param>
    public bool ConstrainToBounds(bool immediate)
    {
        var offset = CalculateConstrainOffset();
        if (offset == Vector3.Zero) return false;
        if (immediate)
        {
            Transform.Position -= offset;
            return true;
        }
        var spring = SpringPosition.Begin(GameObject, Transform.Position - offset, 13);
        spring.ignoreTimeScale = spring.worldSpace = true;
        return true;
    }

    /// <summary>Called by <see cref="UIDragCamera"/>.</summary>
    public void Press(bool isPressed)
    {
        bool comesFromTouch = UICamera.currentTouch is not null;
        // A script's call outside of any touch ends all grips, and the grip that it makes ends with the next call.
        grips.RemoveAll(grip => !comesFromTouch || grip.Touch is null || grip.ID == UICamera.currentTouchID);
        bool isHeldByOther = grips.Count > 0;
        if (isPressed && !isHeldByOther) mDragStarted = false;
        if (isPressed) grips.Add(Grip.OfCurrentTouch());
        if (isHeldByOther) return;
        if (isPressed)
        {
            mBounds = PentoMath.CalculateAbsoluteWidgetBounds(rootForBounds);
            mMomentum = Vector2.Zero;
            mScroll = 0;
            if (GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
        }
        else if (dragEffect == UIDragObject.DragEffect.MomentumAndSpring) ConstrainToBounds(false);
    }

    /// <summary>Called by <see cref="UIDragCamera"/>.</summary>
    /// <param name="delta">Screen pixels.</param>
    public void Drag(Vector2 delta)
    {
        // Skip the first delta, which contains the whole distance up to the drag threshold.
        if (smoothDragStart && !mDragStarted)
        {
            mDragStarted = true;
            return;
        }
        if (UICamera.currentTouch is { } touch) touch.clickNotification = UICamera.ClickNotification.BasedOnDelta;
        if (mRoot != null) delta *= mRoot.pixelSizeAdjustment;
        var offset = delta * -scale;
        Transform.LocalPosition += new Vector3(offset, 0);
        mMomentum = Vector2.Lerp(mMomentum, mMomentum + offset * (0.01f * momentumAmount), 0.67f);
        if (dragEffect != UIDragObject.DragEffect.MomentumAndSpring && ConstrainToBounds(true)) mMomentum = Vector2.Zero;
    }

    /// <summary>
    /// Called by <see cref="UIDragCamera"/>. Moves the camera along <see cref="scale"/>, which is sideways and up at once until one of its
    /// axes is 0.
    /// </summary>
    /// <param name="delta">0.1 for a notch of the mouse wheel.</param>
    public void Scroll(float delta)
    {
        if (!Running) return;
        if (MathF.Sign(mScroll) != MathF.Sign(delta)) mScroll = 0;
        mScroll += delta * scrollWheelFactor;
    }

    protected override void OnUpdate()
    {
        float delta = RealTime.deltaTime;
        bool hasLostGrip = grips.RemoveAll(static grip => grip.IsLost) > 0;
        if (hasLostGrip && grips.Count == 0) Press(false);
        if (grips.Count > 0)
        {
            mScroll = 0;
            PentoMath.SpringDampen(ref mMomentum, 9, delta);
            return;
        }
        mMomentum += scale * (mScroll * 20 * PentoMath.PushWeight(20, delta));
        mScroll = PentoMath.SpringLerp(mScroll, 0, 20, delta);
        if (mMomentum.Length() <= 0.01f)
        {
            mScroll = 0;
            return;
        }
        Transform.LocalPosition += new Vector3(PentoMath.SpringDampen(ref mMomentum, 9, delta), 0);
        mBounds = PentoMath.CalculateAbsoluteWidgetBounds(rootForBounds);
        if (ConstrainToBounds(dragEffect == UIDragObject.DragEffect.None)) return;
        if (GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
    }
}
