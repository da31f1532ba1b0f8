using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Rotates the object on hover and on press, by Euler angles in degrees. To rotate it meanwhile, rotate its parent.</summary>
public sealed partial class UIButtonRotation() : ButtonMotion(hover: default, pressed: default)
{
    [Stored] Quaternion mRot;

    private protected override void TakeRest(Transform target) => mRot = target.LocalRotation;
    private protected override UITweener? Begin(GameObject target, float seconds, Vector3? change)
    {
        var tween = TweenRotation.Begin(target, seconds, mRot * Angles.FromEuler(change ?? Vector3.Zero));
        tween?.quaternionLerp = true;
        return tween;
    }
}
