using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Rotates the object on hover and on press.</summary>
public sealed partial class UIButtonRotation : ButtonMotion
{
    /// <summary>Defaults to this object.</summary>
    [Stored] public Transform? tweenTarget;
    /// <summary>Euler angles in degrees.</summary>
    [Stored] public Vector3 hover, pressed;
    [Stored] public float duration = 0.2f;

    [Stored] Quaternion mRot;

    private protected override UITweener? Motion => tweenTarget.OrNull()?.Get<TweenRotation>();

    protected override void Begin()
    {
        if (tweenTarget == null) tweenTarget = Transform;
        mRot = tweenTarget.LocalRotation;
    }

    protected override void Show(bool pressed, bool hovered)
    {
        var turn = Angles.FromEuler(pressed ? this.pressed : hovered ? hover : Vector3.Zero);
        if (TweenRotation.Begin(tweenTarget.OrNull()?.GameObject, duration, mRot * turn) is not { } tween) return;
        tween.method = TweenType.Sine_EaseInOut;
        tween.quaternionLerp = true;
    }

    protected override void Rest() => (Motion as TweenRotation)?.value = mRot;
}
