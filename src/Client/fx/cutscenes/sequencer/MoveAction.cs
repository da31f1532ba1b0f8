using System.Numerics;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Moves the actor in a straight line to a position in its parent's space.</summary>
sealed partial class MoveAction : TimelineAction
{
    [Stored] public Vector3 to;
    Vector3 from;

    protected override void Begin(Transform target) => from = target.LocalPosition;
    protected override void Apply(Transform target, float progress) => target.LocalPosition = Vector3.Lerp(from, to, progress);
}
