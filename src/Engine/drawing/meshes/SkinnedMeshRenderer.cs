using System.Numerics;

namespace EbonEngine;

/// <summary>Draws a mesh deformed by bones. Any transform can be a bone; usually an <see cref="Animator"/> moves them.</summary>
public sealed partial class SkinnedMeshRenderer : Renderer
{
    [Stored] Mesh? mesh;
    [Stored] Transform?[] bones = [];
    [Stored] Transform? rootBone;
    [Stored] Bounds localBounds;
    /// <summary>The maximum bone influences per vertex: 1, 2 or 4; 0 uses all that the mesh has.</summary>
    [Stored] public int Quality;
    /// <summary>Computes the bounds from the current bone positions instead of <see cref="LocalBounds"/>.</summary>
    [Stored] public bool UpdateWhenOffscreen;

    /// <summary>The frame and the value of Transform.Moves when the bones were last uploaded.</summary>
    int sentFrame = -1, sentMoves;

    public Mesh? SharedMesh
    {
        get => mesh.OrNull();
        set
        {
            mesh = value;
            sentFrame = -1;
        }
    }

    /// <summary>
    /// In the order of the mesh's <see cref="EbonEngine.Mesh.BindPoses"/>. A missing bone falls back to this object's transform.
    /// </summary>
    public Transform?[] Bones
    {
        get => bones;
        set
        {
            bones = value ?? [];
            sentFrame = -1;
        }
    }

    /// <summary>The bone that the bounds move with; null uses this object.</summary>
    public Transform? RootBone { get => rootBone.OrNull(); set => rootBone = value; }

    /// <summary>The bounds in the root bone's space. The default is the mesh's bounds with a margin.</summary>
    public Bounds LocalBounds
    {
        get => localBounds.Size != Vector3.Zero || SharedMesh is not { } own ? localBounds : PaddedBounds(own);
        set => localBounds = value;
    }

    Bounds PaddedBounds(Mesh own)
    {
        var box = own.Bounds with { Size = own.Bounds.Size * 1.25f };
        if (RootBone is not { } root) return box;
        int index = Array.IndexOf(bones, root);
        // A root that is not a skinning bone has no bind pose, so the bounds stay with the object.
        return box.Transform((uint)index < own.BindPoses.Length ? own.BindPoses[index] : Transform.World * root.WorldToLocal);
    }

    public override Bounds Bounds => UpdateWhenOffscreen && HasBones ? AroundBones() : LocalBounds.Transform((RootBone ?? Transform).World);

    internal override Mesh? Mesh => mesh;
    bool HasBones => mesh is { BindPoses.Length: > 0, BonesPerVertex: > 0 };

    internal override int BonesPerVertex => !HasBones ? 0 : Quality is 1 or 2 ? Math.Min(Quality, mesh!.BonesPerVertex) : mesh!.BonesPerVertex;

    /// <summary>Uploads the skinning matrices, once per frame unless a transform moves between cameras.</summary>
    internal override void Face(Camera camera)
    {
        ClipPlayer.CatchUpAbove(Transform);   // the bones of a model that was out of sight may not be posed yet
        if (!HasBones || sentFrame == Time.Frame && sentMoves == Transform.Moves) return;
        sentFrame = Time.Frame;
        sentMoves = Transform.Moves;
        var poses = mesh!.BindPoses;
        var matrices = Engine.Current.Bones.Add(poses.Length, out FirstBone);
        for (int i = 0; i < matrices.Length; i++) matrices[i] = poses[i] * BoneAt(i).World;
    }

    Transform BoneAt(int index) => index < bones.Length && bones[index] is { } bone ? bone : Transform;

    /// <summary>The box around the bone positions, padded by how far the mesh extends beyond its bones in the bind pose.</summary>
    Bounds AroundBones()
    {
        ClipPlayer.CatchUpAbove(Transform);
        var poses = mesh!.BindPoses;
        Vector3 min = BoneAt(0).World.Translation, max = min, restMin = new(float.MaxValue), restMax = new(float.MinValue);
        for (int i = 0; i < poses.Length; i++)
        {
            var position = BoneAt(i).World.Translation;
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
            Matrix4x4.Invert(poses[i], out var rest);
            (restMin, restMax) = (Vector3.Min(restMin, rest.Translation), Vector3.Max(restMax, rest.Translation));
        }
        var beyond = Vector3.Max(restMin - mesh.Bounds.Min, mesh.Bounds.Max - restMax);
        float reach = Math.Max(0, Math.Max(beyond.X, Math.Max(beyond.Y, beyond.Z))) * Transform.LossyScale.Length() / MathF.Sqrt(3);
        return EbonEngine.Bounds.Between(min - new Vector3(reach), max + new Vector3(reach));
    }

    internal override void Join()
    {
        base.Join();
        GameObject.GetInParents<ClipPlayer>()?.ForgetRenderers();
    }
}
