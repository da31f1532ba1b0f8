using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>One frame of a <see cref="SkelvoClip"/>.</summary>
public sealed partial class SkelvoFrame
{
    /// <summary>The skinning matrix of each bone: from the bind pose to this frame's pose.</summary>
    [Stored] public Matrix4x4[] matrices = [];
    /// <summary>
    /// The root motion since the previous frame: this rotates the object's forward axis to its direction, and the next field is its
    /// length.
    /// </summary>
    [Stored] public Quaternion rootMotionDeltaPositionQ = Quaternion.Identity;
    [Stored] public float rootMotionDeltaPositionL;
    [Stored] public Quaternion rootMotionDeltaRotation = Quaternion.Identity;

    Matrix4x4? rootMotionInv;

    /// <summary>In the object's own space.</summary>
    public Vector3 RootMotionStep => Vector3.Transform(Vector3.UnitZ, rootMotionDeltaPositionQ) * rootMotionDeltaPositionL;

    public Matrix4x4 RootMotionInv(int rootBoneIndex) => rootMotionInv ??= SkelvoUtil.Inverse(matrices[rootBoneIndex]);
}
