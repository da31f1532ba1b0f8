using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens the rotation by interpolating Euler angles, which allows full turns.</summary>
public sealed partial class TweenRotation : UITweener
{
    [Stored] public Vector3 from, to;
    /// <summary>Interpolates quaternions instead, which takes the shortest path.</summary>
    [Stored] public bool quaternionLerp;

    public Quaternion value { get => Transform.LocalRotation; set => Transform.LocalRotation = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = quaternionLerp
        ? Quaternion.Slerp(Angles.FromEuler(from), Angles.FromEuler(to), factor)
        : Angles.FromEuler(from * (1 - factor) + to * factor);

    public static TweenRotation? Begin(GameObject? target, float duration, Quaternion rotation)
    {
        if (Begin<TweenRotation>(target, duration) is not { } tween) return null;
        tween.from = tween.value.ToEuler();
        tween.to = rotation.ToEuler();
        tween.FinishIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value.ToEuler();
    public override void SetEndToCurrentValue() => to = value.ToEuler();
    public void SetCurrentValueToStart() => value = Angles.FromEuler(from);
    public void SetCurrentValueToEnd() => value = Angles.FromEuler(to);
}
