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
    Vector3[] corners = [], rest = [];
    Vector4[] weights = [], numbers = [];
    Mesh? read;

    public Mesh? RestMesh { get => restMesh.OrNull(); set => restMesh = value; }
    public Transform?[] Bones { get => bones; set => bones = value ?? []; }

    protected override void OnLateUpdate()
    {
        if (RestMesh is { } mesh && (TakeMesh(mesh) | MoveBones(mesh))) Pose();
        base.OnLateUpdate();
    }

    /// <summary>True when it is another one than before.</summary>
    bool TakeMesh(Mesh mesh)
    {
        if (ReferenceEquals(read, mesh)) return false;
        read = mesh;
        shown.Combine([.. Enumerable.Range(0, mesh.SubMeshCount).Select(part => new MeshPart(mesh, part))], merge: false);
        (rest, corners, places) = (shown.Vertices, shown.Vertices, new Matrix4x4[mesh.BindPoses.Length]);
        weights = shown.GetStream<Vector4>(VertexStream.BoneWeights).ToArray();
        numbers = shown.GetStream<Vector4>(VertexStream.BoneIndices).ToArray();
        ShowPose(shown, Get<MeshRenderer>()!.SharedMaterials);
        return true;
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

    void Pose()
    {
        if (weights.Length < rest.Length || numbers.Length < rest.Length) return;
        for (int i = 0; i < rest.Length; i++)
        {
            var corner = Vector3.Zero;
            for (int j = 0; j < 4 && weights[i][j] > 0; j++)
                if ((int)numbers[i][j] is >= 0 and var bone && bone < places.Length) corner += Vector3.Transform(rest[i], places[bone]) * weights[i][j];
            corners[i] = corner;
        }
        shown.SetStream(VertexStream.Position, corners);
    }
}
