using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Scales the object on hover and on press: 1.1 makes it a tenth larger. To scale it meanwhile, scale its parent.</summary>
public sealed partial class UIButtonScale() : ButtonMotion(hover: new(1.1f), pressed: new(1.05f))
{
    [Stored] Vector3 mScale;

    private protected override void TakeRest(Transform target) => mScale = target.LocalScale;
    private protected override UITweener? Begin(GameObject target, float seconds, Vector3? change) =>
        TweenScale.Begin(target, seconds, mScale * (change ?? Vector3.One));
}
