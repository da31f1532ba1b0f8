using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Offsets the object on hover and on press.</summary>
public sealed partial class UIButtonOffset : ButtonMotion
{
    /// <summary>Defaults to this object.</summary>
    [Stored] public Transform? tweenTarget;
    [Stored] public Vector3 hover, pressed = new(2, -2, 0);
    [Stored] public float duration = 0.2f;

    [Stored] Vector3 mPos;

    private protected override UITweener? Motion => tweenTarget.OrNull()?.Get<TweenPosition>();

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

    protected override void Rest() => (Motion as TweenPosition)?.value = mPos;

    // The button looks released while the pointer is dragged off it.
    void OnDragOver() => Refresh(true, true);
    void OnDragOut() => Refresh(false, false);
}
