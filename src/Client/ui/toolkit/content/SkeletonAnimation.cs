using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A two-dimensional skeleton that moves: whatever turns its bones, such as the clips of an <see cref="Animation"/> on the
/// same object, its mesh follows. The corners are worked out here, since panels clip by where a mesh has them.
/// </summary>
public partial class SkeletonAnimation : SkeletonRenderer
{
    /// <summary>The mesh at rest, whose corners name their bones.</summary>
    [Stored] Mesh? restMesh;
    /// <summary>In the order of the mesh's bind poses.</summary>
    [Stored] Transform?[] bones = [];

    readonly Mesh shown = new() { Name = "Pose" };
    Matrix4x4[] places = [];
    Mesh? taken;

    public Mesh? RestMesh { get => restMesh.OrNull(); set => restMesh = value; }
    public Transform?[] Bones { get => bones; set => bones = value ?? []; }

    protected override void OnLateUpdate()
    {
        if (RestMesh is { } mesh)
        {
            if (!ReferenceEquals(taken, mesh)) Take(mesh);
            if (MoveBones(mesh)) shown.TakePose(mesh, places);
        }
        base.OnLateUpdate();
    }

    void Take(Mesh mesh)
    {
        taken = mesh;
        places = new Matrix4x4[mesh.BindPoses.Length];
        shown.Combine([.. Enumerable.Range(0, mesh.SubMeshCount).Select(part => new MeshPart(mesh, part))], merge: false);
        ShowPose(shown, PoseMaterials);
    }

    /// <summary>True when a bone has moved within the skeleton.</summary>
    bool MoveBones(Mesh mesh)
    {
        bool moves = false;
        var back = Transform.WorldToLocal;
        for (int i = 0; i < places.Length; i++)
        {
            var bone = i < bones.Length ? bones[i].OrNull() ?? Transform : Transform;
            var place = mesh.BindPoses[i] * bone.LocalToWorld * back;
            moves |= place != places[i];
            places[i] = place;
        }
        return moves;
    }
}
