using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Placement in a left-handed world: y up, forward +z, degrees; Euler angles turn about z, then x, then y.
/// A stale transform has only stale descendants, so a move marks each of them once, however often it is repeated.
/// </summary>
public sealed partial class Transform : Component
{
    readonly List<Transform> children = [];
    [Stored] Vector3 localPosition, localScale = Vector3.One;
    [Stored] Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 localToWorld;
    bool stale = true;
    int version, seenVersion;

    public Transform? Parent { get; private set; }
    public IReadOnlyList<Transform> Children => children;

    public Vector3 LocalPosition { get => localPosition; set { localPosition = value; MarkStale(); } }
    public Quaternion LocalRotation { get => localRotation; set { localRotation = value; MarkStale(); } }
    public Vector3 LocalScale { get => localScale; set { localScale = value; MarkStale(); } }

    public Matrix4x4 LocalToWorld { get { Update(); return localToWorld; } }
    /// <summary>Differs from an earlier reading when the object or an ancestor has moved since.</summary>
    public int Version { get { Update(); return version; } }
    /// <summary>Set by any move, cleared by the reader.</summary>
    public bool HasChanged { get => Version != seenVersion; set => seenVersion = value ? 0 : Version; }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocalPoint(value);
    }
    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }
    public Vector3 LossyScale => Parent is null ? localScale : Parent.LossyScale * localScale;
    /// <summary>Read back in 0 to 360.</summary>
    public Vector3 EulerAngles { get => Rotation.ToEuler(); set => Rotation = Angles.FromEuler(value); }
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);
    public Vector3 ToLocalPoint(Vector3 world) =>
        Matrix4x4.Invert(LocalToWorld, out var inverse) ? Vector3.Transform(world, inverse) : Vector3.Zero;

    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new ArgumentException($"{Name} cannot be placed below itself.");

        var (position, rotation, scale) = (Position, Rotation, LossyScale);
        LeaveSiblings();
        Parent = parent;
        Siblings.Add(this);
        MarkStale();
        if (keepWorld)
            (Position, Rotation, LocalScale) = (position, rotation, parent is null ? scale : scale / parent.LossyScale);
        GameObject.RefreshActive();
    }

    List<Transform> Siblings => Parent?.children ?? Engine.Current.Roots;

    /// <summary>Searched from the end: most objects that move on were made last.</summary>
    void LeaveSiblings() => Siblings.RemoveAt(Siblings.LastIndexOf(this));

    internal override void End() => LeaveSiblings();

    void MarkStale()
    {
        if (stale) return;
        stale = true;
        foreach (var child in children) child.MarkStale();
    }

    void Update()
    {
        if (!stale) return;
        localToWorld = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
        localToWorld.Translation = localPosition;
        if (Parent is not null) localToWorld *= Parent.LocalToWorld;
        stale = false;
        version++;
    }
}

