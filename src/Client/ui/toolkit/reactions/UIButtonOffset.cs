using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Moves a little while the mouse is over the object, and again by another way while it is pressed.</summary>
public sealed partial class UIButtonOffset : ButtonMotion
{
    /// <summary>Without it, the object itself.</summary>
    [Stored] public Transform? tweenTarget;
    [Stored] public Vector3 hover, pressed = new(2, -2, 0);
    [Stored] public float duration = 0.2f;

    Vector3 mPos;

    protected override void Begin()
    {
        if (tweenTarget == null) tweenTarget = Transform;
        mPos = tweenTarget.LocalPosition;
    }

    protected override void Show(bool pressed, bool hovered)
    {
        var way = pressed ? this.pressed : hovered ? hover : Vector3.Zero;
        if (TweenPosition.Begin(tweenTarget.OrNull()?.GameObject, duration, mPos + way) is { } tween) tween.method = TweenType.Sine_EaseInOut;
    }

    protected override void Rest()
    {
        if (tweenTarget.OrNull()?.GameObject.Get<TweenPosition>() is not { } tween) return;
        tween.Enabled = false;
        tween.value = mPos;
    }

    // A finger that slides off the button no longer presses it, until it comes back.
    void OnDragOver() => Refresh(true, true);
    void OnDragOut() => Refresh(false, false);
}
