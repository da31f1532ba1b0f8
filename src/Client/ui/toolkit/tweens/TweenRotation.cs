using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens the rotation relative to the parent by interpolating its angles in degrees, which allows full turns.</summary>
public sealed partial class TweenRotation : UITweener
{
    [Stored] public Vector3 from, to;
    /// <summary>Turns the shortest way instead.</summary>
    [Stored] public bool quaternionLerp;

    public Quaternion value { get => Transform.LocalRotation; set => Transform.LocalRotation = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = quaternionLerp
        ? Quaternion.Slerp(Angles.FromEuler(from), Angles.FromEuler(to), factor)
        : Angles.FromEuler(from * (1 - factor) + to * factor);

    /// <summary>
    /// Turns the object from its present rotation to this one, and adds the component where there is none. It may take the long way: set
    /// <see cref="quaternionLerp"/> on the result for the short one. Callbacks stay from the last time. With a duration of 0 the object is
    /// turned at once, without a callback.
    /// </summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="rotation">Relative to the parent, such as <c>Quaternion.Euler(0, 0, 90)</c>.</param>
    public static TweenRotation? Begin(GameObject? target, float duration, Quaternion rotation)
    {
        if (Begin<TweenRotation>(target, duration) is not { } tween) return null;
        tween.from = tween.value.ToEuler();
        tween.to = rotation.ToEuler();
        tween.FinishIfInstant();
        return tween;
    }

    /// <summary>Sets <see cref="from"/> to the present rotation.</summary>
    public override void SetStartToCurrentValue() => from = value.ToEuler();
    /// <summary>Sets <see cref="to"/> to the present rotation.</summary>
    public override void SetEndToCurrentValue() => to = value.ToEuler();
    /// <summary>Turns the object as <see cref="from"/> says, and leaves the tween running.</summary>
    public void SetCurrentValueToStart() => value = Angles.FromEuler(from);
    /// <summary>Turns the object as <see cref="to"/> says, and leaves the tween running.</summary>
    public void SetCurrentValueToEnd() => value = Angles.FromEuler(to);
}
