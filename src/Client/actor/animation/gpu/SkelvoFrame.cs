using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>One frame of a <see cref="SkelvoClip"/>.</summary>
public sealed partial class SkelvoFrame
{
    /// <summary>For each bone, from the mesh at rest to the mesh in this frame.</summary>
    [Stored] public Matrix4x4[] matrices = [];
    [Stored] public Quaternion rootMotionDeltaPositionQ = Quaternion.Identity;
    [Stored] public float rootMotionDeltaPositionL;
    [Stored] public Quaternion rootMotionDeltaRotation = Quaternion.Identity;

    Matrix4x4? rootMotionInv;

    public Matrix4x4 RootMotionInv(int rootBoneIndex) => rootMotionInv ??= SkelvoUtil.Inverse(matrices[rootBoneIndex]);
}
