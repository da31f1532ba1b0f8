using System.Numerics;

namespace EbonEngine;

/// <summary>A mesh that follows bones: objects anywhere, usually moved by the clips of an <see cref="Animator"/>.</summary>
public sealed partial class SkinnedMeshRenderer : Renderer
{
    [Stored] Mesh? mesh;
    [Stored] Transform?[] bones = [];
    [Stored] Transform? rootBone;
    [Stored] Bounds localBounds;
    /// <summary>At most so many bones move each vertex: 1, 2 or 4, and 0 for as many as the mesh has.</summary>
    [Stored] public int Quality;
    /// <summary>The box around the figure follows its bones, wherever these go.</summary>
    [Stored] public bool UpdateWhenOffscreen;

    /// <summary>When the bones went to the device last.</summary>
    int sentFrame = -1, sentMoves;

    public Mesh? SharedMesh
    {
        get => mesh.OrNull();
        set => (mesh, sentFrame) = (value, -1);
    }

    /// <summary>In the order of the mesh's <see cref="EbonEngine.Mesh.BindPoses"/>. What is missing stays with the object itself.</summary>
    public Transform?[] Bones
    {
        get => bones;
        set => (bones, sentFrame) = (value ?? [], -1);
    }

    /// <summary>The bone that the figure's box goes with; without it the object itself.</summary>
    public Transform? RootBone { get => rootBone.OrNull(); set => rootBone = value; }

    /// <summary>The box as seen from the root bone. Unless it has been set, it leaves some room around the mesh at rest.</summary>
    public Bounds LocalBounds
    {
        get => localBounds.Size != Vector3.Zero || SharedMesh is not { } own ? localBounds : RoomAround(own);
        set => localBounds = value;
    }

    Bounds RoomAround(Mesh own)
    {
        var box = own.Bounds with { Size = own.Bounds.Size * 1.25f };
        if (RootBone is not { } root) return box;
        int index = Array.IndexOf(bones, root);
        // A root that moves no vertices has no bind pose: the box then stays with the object.
        return box.Transform((uint)index < own.BindPoses.Length ? own.BindPoses[index] : Transform.World * root.WorldToLocal);
    }

    public override Bounds Bounds => UpdateWhenOffscreen && HasBones ? AroundBones() : LocalBounds.Transform((RootBone ?? Transform).World);

    internal override Mesh? Mesh => mesh;
    bool HasBones => mesh is { BindPoses.Length: > 0, BonesPerVertex: > 0 };

    internal override int BonesPerVertex => !HasBones ? 0 : Quality is 1 or 2 ? Math.Min(Quality, mesh!.BonesPerVertex) : mesh!.BonesPerVertex;

    /// <summary>Sends the bones where they stand now, once for all cameras unless something has moved in between.</summary>
    internal override void Face(Camera camera)
    {
        ClipPlayer.CatchUpAbove(Transform);
        if (!HasBones || sentFrame == Time.Frame && sentMoves == Transform.Moves) return;
        (sentFrame, sentMoves) = (Time.Frame, Transform.Moves);
        var poses = mesh!.BindPoses;
        var places = Engine.Current.Bones.Add(poses.Length, out FirstBone);
        for (int i = 0; i < places.Length; i++) places[i] = poses[i] * BoneAt(i).World;
    }

    Transform BoneAt(int index) => index < bones.Length && bones[index] is { } bone ? bone : Transform;

    /// <summary>The bones' own places, and around them as much as the mesh at rest reaches beyond its bones.</summary>
    Bounds AroundBones()
    {
        ClipPlayer.CatchUpAbove(Transform);
        var poses = mesh!.BindPoses;
        Vector3 min = BoneAt(0).World.Translation, max = min, restMin = new(float.MaxValue), restMax = new(float.MinValue);
        for (int i = 0; i < poses.Length; i++)
        {
            var place = BoneAt(i).World.Translation;
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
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
