using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Scales the object on hover and on press.</summary>
public sealed partial class UIButtonScale : ButtonMotion
{
    /// <summary>Defaults to this object.</summary>
    [Stored] public Transform? tweenTarget;
    [Stored] public Vector3 hover = new(1.1f), pressed = new(1.05f);
    [Stored] public float duration = 0.2f;

    [Stored] Vector3 mScale;

    private protected override UITweener? Motion => tweenTarget.OrNull()?.Get<TweenScale>();

    protected override void Begin()
    {
        if (tweenTarget == null) tweenTarget = Transform;
        mScale = tweenTarget.LocalScale;
    }

    protected override void Show(bool pressed, bool hovered)
    {
        var factor = pressed ? this.pressed : hovered ? hover : Vector3.One;
        if (TweenScale.Begin(tweenTarget.OrNull()?.GameObject, duration, mScale * factor) is { } tween) tween.method = TweenType.Sine_EaseInOut;
    }

    protected override void Rest() => (Motion as TweenScale)?.value = mScale;
}
