using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Moves the object on hover and on press, by units from its place. To move it meanwhile, move its parent.</summary>
public sealed partial class UIButtonOffset() : ButtonMotion(hover: default, pressed: new(2, -2, 0))
{
    [Stored] Vector3 mPos;

    private protected override void TakeRest(Transform target) => mPos = target.LocalPosition;
    private protected override UITweener? Begin(GameObject target, float seconds, Vector3? change) =>
        TweenPosition.Begin(target, seconds, mPos + (change ?? Vector3.Zero));

    // The button looks released while the pointer is dragged off it.
    void OnDragOver() => Refresh(true, true);
    void OnDragOut() => Refresh(false, false);
}
