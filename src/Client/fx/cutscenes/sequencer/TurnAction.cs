using System.Numerics;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Turns the actor the short way round to a rotation in its parent's space.</summary>
sealed partial class TurnAction : TimelineAction
{
    [Stored] public Quaternion to = Quaternion.Identity;
    Quaternion from;

    protected override void Begin(Transform target) => from = target.LocalRotation;
    protected override void Apply(Transform target, float progress) => target.LocalRotation = Quaternion.Slerp(from, to, progress);
}
