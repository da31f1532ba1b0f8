using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Press, release and click handling.
partial class UIButton
{
    internal const float PressSeconds = 0.1f, ReleaseSeconds = 0.2f;
    const float DragPixels = 10;

    internal static readonly Vector3 from = Vector3.One, to = new(0.9f, 0.9f, 1);

    /// <summary>The release animation: from the pressed scale, with overshoot, back to rest.</summary>
    internal static readonly Curve animationCurve = new(
        new CurveKey(0, 0, -1.606284f, -1.606284f), new CurveKey(0.4998975f, -0.9955795f, -1.960803f, -1.960803f),
        new CurveKey(0.5030023f, -0.9954962f, 3.801933f, 3.801933f), new CurveKey(1, 1, 4.453877f, 4.453877f));

    TweenScale? mTweenScale;
    [Stored] bool mEnableScale = true;
    /// <summary>The current press can still become a click.</summary>
    bool mPressed;
    /// <summary>The click of this press has fired.</summary>
    bool mExcute;
    /// <summary>A click is pending; the next press fires it at once.</summary>
    bool multiClick;

    public TweenScale? tweenScale => mTweenScale == null ? mTweenScale = Get<TweenScale>() : mTweenScale;

    public void EnableScale() => SetScale(true);
    public void DisableScale() => SetScale(false);
    void SetScale(bool on) { if (tweenScale is not null) mEnableScale = on; }

    TweenScale? Spring => mEnableScale ? tweenScale : null;

    void OnPress(bool isPressed)
    {
        if (!isPressed) EndPress();
        else if (Enabled) BeginPress();
    }

    void BeginPress()
    {
        if (multiClick && !Click()) return;
        if (tweenScale is { } tween) tween.onfinishedCallBack = null;
        mPressed = true;
        mExcute = false;
        multiClick = true;
        if (Spring is { } spring)
        {
            spring.from = from;
            spring.to = to;
            spring.duration = PressSeconds;
            spring.method = TweenType.Linear;
            spring.PlayForward();
        }
        (onPlaySound ?? onPlayDefaultSound)?.Call(GameObject);
        onPress?.Call(GameObject);
    }

    void EndPress()
    {
        if (UICamera.currentTouch is { isClickCancelled: true }) CancelClick();
        var spring = Spring;
        if (mPressed && spring is not null) spring.onfinishedCallBack = ClickAtRest;
        else if (mPressed && !mExcute)
        {
            mExcute = true;
            if (!Click()) return;
            multiClick = false;
        }
        mPressed = false;
        if (spring is not null)
        {
            spring.duration = ReleaseSeconds;
            spring.method = TweenType.None;
            spring.animationCurve = animationCurve;
            spring.PlayReverse();
        }
        onRelease?.Call(GameObject);
    }

    void ClickAtRest(bool forward)
    {
        if (forward || mExcute) return;
        mExcute = true;
        if (!Click()) return;
        multiClick = false;
        if (tweenScale is { } tween) tween.onfinishedCallBack = null;
    }

    /// <summary>The move that starts a drag is not sent as <see cref="OnDrag"/>.</summary>
    void OnDragStart() => OnDrag(UICamera.currentTouch?.delta ?? Vector2.Zero);

    /// <summary>Small moves are finger jitter and do not cancel the click.</summary>
    void OnDrag(Vector2 delta)
    {
        if (delta.LengthSquared() > DragPixels * DragPixels) CancelClick();
    }

    void CancelClick() => mPressed = multiClick = false;

    /// <summary>A button that is hidden and shown again is at rest and has no pending click.</summary>
    protected override void OnDisabled()
    {
        if (GameObject.ActiveInHierarchy) return;
        CancelClick();
        if (mTweenScale == null) return;
        if (mTweenScale.onfinishedCallBack == ClickAtRest) mTweenScale.onfinishedCallBack = null;
        bool isPressTween = mTweenScale.from == from && mTweenScale.to == to;
        bool isAtRest = !mTweenScale.Enabled && mTweenScale.tweenFactor == 0;
        if (!isPressTween || isAtRest) return;
        mTweenScale.Enabled = false;
        mTweenScale.tweenFactor = 0;
        mTweenScale.value = from;
    }
}
