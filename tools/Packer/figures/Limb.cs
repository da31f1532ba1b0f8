using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>
/// Two-bone inverse kinematics, baked into a clip: rotates the two bones above a foot or hand so that it reaches its goal whatever the
/// body does. The middle joint bends in the same direction as at rest. If the goal is too far away, the straight limb points at it.
/// </summary>
sealed class Limb
{
    readonly SkeletonRecipe skeleton;
    readonly SourceLine line;
    readonly int top, middle, end;
    readonly Vector3 upper, lower, hinge;
    readonly Func<float, BonePose> goal;

    /// <param name="goal">By normalized time: the end bone's offset from its rest position, and its rotation, both in model space.</param>
    public Limb(SkeletonRecipe skeleton, int end, SourceLine line, Func<float, BonePose> goal)
    {
        this.skeleton = skeleton;
        this.line = line;
        this.end = end;
        this.goal = goal;
        middle = skeleton.ParentOf(end);
        top = middle < 0 ? -1 : skeleton.ParentOf(middle);
        if (top < 0) throw line.Error($"'{line.Key}' needs two bones above it to reach or step");
        upper = skeleton.LocalPositionOf(middle);
        lower = skeleton.LocalPositionOf(end);
        hinge = Vector3.Cross(upper, lower);
        if (hinge.LengthSquared() < 1e-10f) throw line.Error($"'{skeleton.NameOf(middle)}' must be a little bent at rest, to show which way it bends");
        hinge = Vector3.Normalize(hinge);
    }

    /// <param name="poses">The poses of the other bones, by normalized time.</param>
    public BoneTrack[] Tracks(int frames, IReadOnlyDictionary<int, Func<float, BonePose>> poses)
    {
        foreach (int bone in (int[])[top, middle])
            if (poses.ContainsKey(bone)) throw line.Error($"'{skeleton.NameOf(bone)}' is turned by the limb, and cannot have a movement of its own");
        return
        [
            Track(top, frames, at => Solve(at, poses).Top),
            Track(middle, frames, at => Solve(at, poses).Middle),
            Track(end, frames, at => Solve(at, poses).End),
        ];
    }

    BoneTrack Track(int bone, int frames, Func<float, Quaternion> rotation) =>
        BoneTrack.Of(skeleton.PathOf(bone), BoneParts.Rotation, frames, at => new(skeleton.LocalPositionOf(bone), rotation(at), Vector3.One));

    (Quaternion Top, Quaternion Middle, Quaternion End) Solve(float at, IReadOnlyDictionary<int, Func<float, BonePose>> poses)
    {
        var wanted = goal(at);
        var (bodyPosition, bodyRotation) = InModelSpace(skeleton.ParentOf(top), at, poses);
        var toGoal = Vector3.Transform(skeleton.ModelPositionOf(end) + wanted.Position - bodyPosition,
            Quaternion.Conjugate(bodyRotation)) - skeleton.LocalPositionOf(top);

        var bend = Quaternion.CreateFromAxisAngle(hinge, BendFor(toGoal) - BendFor(upper + lower));
        var swing = Angles.Between(upper + Vector3.Transform(lower, bend), toGoal);
        return (swing, bend, Quaternion.Conjugate(bodyRotation * swing * bend) * wanted.Rotation * skeleton.RotationOf(end));
    }

    /// <summary>The bend of the middle joint, in radians, at which the limb spans this vector.</summary>
    float BendFor(Vector3 span) =>
        MathF.Acos(Math.Clamp((span.LengthSquared() - upper.LengthSquared() - lower.LengthSquared()) / (2 * upper.Length() * lower.Length()), -1, 1));

    (Vector3 Position, Quaternion Rotation) InModelSpace(int bone, float at, IReadOnlyDictionary<int, Func<float, BonePose>> poses)
    {
        if (bone < 0) return (Vector3.Zero, Quaternion.Identity);
        var (position, rotation) = InModelSpace(skeleton.ParentOf(bone), at, poses);
        var own = poses.TryGetValue(bone, out var pose) ? pose(at) : new(skeleton.LocalPositionOf(bone), Quaternion.Identity, Vector3.One);
        return (position + Vector3.Transform(own.Position, rotation), rotation * own.Rotation);
    }
}
