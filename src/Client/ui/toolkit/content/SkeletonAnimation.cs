using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A 2D skeletal animation. The mesh follows its bones, whatever moves them, such as an <see cref="Animation"/> on the same object. It is
/// skinned on the CPU, because panels clip by the mesh's vertex positions.
/// </summary>
public partial class SkeletonAnimation : SkeletonRenderer
{
    /// <summary>The mesh in its bind pose, with bone weights.</summary>
    [Stored] Mesh? restMesh;
    /// <summary>In the order of the mesh's bind poses.</summary>
    [Stored] Transform?[] bones = [];

    readonly Mesh shown = new() { Name = "Pose" };
    Matrix4x4[] skinMatrices = [];
    Mesh? builtFrom;

    public Mesh? RestMesh { get => restMesh.OrNull(); set => restMesh = value; }
    public Transform?[] Bones { get => bones; set => bones = value ?? []; }

    protected override void OnLateUpdate()
    {
        if (RestMesh is { } mesh)
        {
            if (!ReferenceEquals(builtFrom, mesh)) Build(mesh);
            if (MoveBones(mesh)) shown.TakePose(mesh, skinMatrices);
        }
        base.OnLateUpdate();
    }

    void Build(Mesh mesh)
    {
        builtFrom = mesh;
        skinMatrices = new Matrix4x4[mesh.BindPoses.Length];
        shown.Combine([.. Enumerable.Range(0, mesh.SubMeshCount).Select(part => new MeshPart(mesh, part))], merge: false);
        ShowPose(shown, PoseMaterials);
    }

    /// <summary>True when a bone has moved relative to the skeleton's root.</summary>
    bool MoveBones(Mesh mesh)
    {
        bool moves = false;
        var back = Transform.WorldToLocal;
        for (int i = 0; i < skinMatrices.Length; i++)
        {
            var bone = i < bones.Length ? bones[i].OrNull() ?? Transform : Transform;
            var place = mesh.BindPoses[i] * bone.LocalToWorld * back;
            moves |= place != skinMatrices[i];
            skinMatrices[i] = place;
        }
        return moves;
    }
}
