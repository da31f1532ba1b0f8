using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// A skeleton: one line per bone, with its name and its rest position in model space, and its child bones indented below it. Meshes are
/// skinned to it, objects get its bones as children, and clips animate them by name.
/// </summary>
sealed class SkeletonRecipe
{
    readonly record struct Bone(string Name, string Path, int Parent, Vector3 Position, Quaternion Rotation);

    /// <summary>Added to a vertex's distance from a bone. A larger value blends the skin weights over a wider area.</summary>
    const float Softness = 0.02f;
    const int MaxBonesPerVertex = 4;

    readonly List<Bone> bones = [];

    public SkeletonRecipe(SourceLine recipe, Palette palette)
    {
        foreach (var line in recipe.Children) Add(line, -1, palette);
        if (bones.Count == 0) throw recipe.Error("the skeleton has no bones");
    }

    void Add(SourceLine line, int parent, Palette palette)
    {
        if (Find(line.Key) >= 0) throw line.Error($"there is a bone '{line.Key}' already");
        var words = new ArgumentReader(line, palette);
        var position = words.Triple("its place");
        bool isTurned = words.Option("turn");
        if (isTurned && line.Children.Count > 0) throw line.Error("only a bone that carries no others can be turned at rest");
        var rotation = isTurned ? Angles.FromEuler(words.Triple("the angles")) : Quaternion.Identity;
        words.End();
        bones.Add(new(line.Key, parent < 0 ? line.Key : $"{bones[parent].Path}/{line.Key}", parent, position, rotation));
        int own = bones.Count - 1;
        foreach (var child in line.Children) Add(child, own, palette);
    }

    /// <summary>-1 when there is no such bone.</summary>
    public int Find(string name) => bones.FindIndex(bone => bone.Name == name);
    public int Count => bones.Count;
    public string NameOf(int bone) => bones[bone].Name;
    /// <summary>-1 for a root bone.</summary>
    public int ParentOf(int bone) => bones[bone].Parent;
    public string PathOf(int bone) => bones[bone].Path;
    /// <summary>The rest position relative to the parent bone.</summary>
    public Vector3 LocalPositionOf(int bone) => bones[bone].Position - (bones[bone].Parent < 0 ? Vector3.Zero : bones[bones[bone].Parent].Position);
    /// <summary>The rest position in model space.</summary>
    public Vector3 ModelPositionOf(int bone) => bones[bone].Position;
    public Quaternion RotationOf(int bone) => bones[bone].Rotation;
    public Matrix4x4[] BindPoses =>
        [.. bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(bone.Rotation)))];

    /// <summary>The bone at the mirrored position across x = 0, or the bone itself when there is none.</summary>
    public int MirrorOf(int bone)
    {
        var position = bones[bone].Position;
        int other = position.X == 0 ? -1 : bones.FindIndex(other => other.Position == position with { X = -position.X });
        return other < 0 ? bone : other;
    }

    /// <summary>Reads one or more consecutive bone names.</summary>
    public List<int> Take(ArgumentReader words)
    {
        var taken = new List<int>();
        while (bones.FindIndex(bone => words.Option(bone.Name)) is >= 0 and var bone) taken.Add(bone);
        return taken.Count > 0 ? taken : throw words.Error($"there is no bone '{words.Text("a bone to follow")}': {string.Join(", ", bones.Select(static bone => bone.Name))}");
    }

    /// <summary>Creates the bones as children of an object.</summary>
    public void Build(GameObject root)
    {
        var made = new Transform[bones.Count];
        for (int i = 0; i < made.Length; i++)
        {
            made[i] = new GameObject(bones[i].Name, bones[i].Parent < 0 ? root.Transform : made[bones[i].Parent]).Transform;
            made[i].LocalPosition = LocalPositionOf(i);
            made[i].LocalRotation = RotationOf(i);
        }
    }

    /// <summary>Assigns the object's bones to those of its skinned renderers and 2D skeletal animations that have none.</summary>
    public void Connect(GameObject root)
    {
        foreach (var skin in root.GetAllInChildren<SkinnedMeshRenderer>(includeInactive: true))
            if (skin.Bones.Length == 0) skin.Bones = Bones(root);
        foreach (var flat in root.GetAllInChildren<SkeletonAnimation>(includeInactive: true))
            if (flat.Bones.Length == 0) flat.Bones = Bones(root);
    }

    public Transform?[] Bones(GameObject root) => [.. bones.Select(bone => root.Transform.Find(bone.Path))];

    /// <summary>The bone indices and skin weights of a vertex; nearer bones weigh more. Null for <paramref name="among"/> allows all bones.</summary>
    public (Vector4 Bones, Vector4 Weights) WeightsAt(Vector3 position, IReadOnlyList<int>? among)
    {
        var nearest = (among ?? [.. Enumerable.Range(0, bones.Count)]).Select(bone => (bone, Weight: MathF.Pow(DistanceTo(bone, position) + Softness, -4)))
            .OrderByDescending(static one => one.Weight).Take(MaxBonesPerVertex).ToArray();
        float sum = nearest.Sum(static one => one.Weight);
        var indices = Vector4.Zero;
        var weights = Vector4.Zero;
        for (int i = 0; i < nearest.Length; i++)
        {
            indices[i] = nearest[i].bone;
            weights[i] = nearest[i].Weight / sum;
        }
        return (indices, weights);
    }

    /// <summary>A bone is the line segments to its children. A leaf bone extends the segment from its parent.</summary>
    float DistanceTo(int bone, Vector3 position)
    {
        var from = bones[bone].Position;
        float nearest = float.MaxValue;
        for (int i = 0; i < bones.Count; i++)
            if (bones[i].Parent == bone) nearest = Math.Min(nearest, Distance(position, from, bones[i].Position));
        return nearest < float.MaxValue ? nearest : Distance(position, from, from + LocalPositionOf(bone));
    }

    static float Distance(Vector3 position, Vector3 from, Vector3 to)
    {
        var along = to - from;
        float part = along.LengthSquared() > 0 ? Math.Clamp(Vector3.Dot(position - from, along) / along.LengthSquared(), 0, 1) : 0;
        return Vector3.Distance(from + along * part, position);
    }
}
