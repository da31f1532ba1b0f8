using System.Numerics;

namespace EbonEngine;

public enum Space { World, Own }

/// <summary>
/// Position, rotation and scale in a left-handed world: y up, forward +z, Euler angles in degrees about z, then x, then y.
/// </summary>
/// <remarks>
/// World matrices are computed lazily. All descendants of a stale transform are stale, so repeated moves mark each of them only once.
/// While an object is lent another one's <see cref="Place"/>, it is read as if it were there.
/// </remarks>
public sealed partial class Transform : Component
{
    [Stored] Vector3 localPosition, localScale = Vector3.One;
    [Stored] Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 localToWorld, worldToLocal;
    bool stale = true;
    int version, inverseVersion, seenVersion;

    internal Transform() { }

    /// <summary>A global counter, incremented whenever an up-to-date transform becomes stale.</summary>
    internal static int Moves { get; private set; }

    public Vector3 LocalPosition { get => localPosition; set { if (localPosition != value) { localPosition = value; MarkStale(); } } }
    /// <summary>Of length 1: any other distorts the object.</summary>
    public Quaternion LocalRotation { get => localRotation; set { if (localRotation != value) { localRotation = value; MarkStale(); } } }
    public Vector3 LocalScale { get => localScale; set { if (localScale != value) { localScale = value; MarkStale(); } } }
    /// <summary>Read back in 0 to 360, but x never between 90 and 270: turn a wheel with <see cref="Rotate(Vector3, Space)"/>.</summary>
    public Vector3 LocalEulerAngles { get => localRotation.ToEuler(); set => LocalRotation = Angles.FromEuler(value); }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocalPoint(value);
    }
    /// <summary>Of length 1: any other distorts the object.</summary>
    public Quaternion Rotation
    {
        get => Place?.Rotation ?? OwnRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Conjugate(Parent.Rotation) * value;
    }
    /// <summary>Read back like <see cref="LocalEulerAngles"/>.</summary>
    public Vector3 EulerAngles { get => Rotation.ToEuler(); set => Rotation = Angles.FromEuler(value); }
    /// <summary>The world scale along the object's own axes. Approximate if the hierarchy has shear.</summary>
    public Vector3 LossyScale => ScaleOf(LocalToWorld, Rotation);

    public Matrix4x4 LocalToWorld => World;
    /// <summary><see cref="LocalToWorld"/> without a copy, for skinning.</summary>
    internal ref readonly Matrix4x4 World
    {
        get
        {
            if (stale) Update();
            return ref localToWorld;
        }
    }
    /// <summary>An axis with zero scale maps every point to 0.</summary>
    public Matrix4x4 WorldToLocal
    {
        get
        {
            Update();
            if (inverseVersion == version) return worldToLocal;
            inverseVersion = version;
            if (Place is not null)
            {
                Matrix4x4.Invert(localToWorld, out worldToLocal);
                return worldToLocal;
            }
            worldToLocal = Matrix4x4.CreateTranslation(-localPosition) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(localRotation))
                * Matrix4x4.CreateScale(Inverse(localScale.X), Inverse(localScale.Y), Inverse(localScale.Z));
            if (Parent is not null) worldToLocal = Parent.WorldToLocal * worldToLocal;
            return worldToLocal;

            static float Inverse(float scale) => scale == 0 ? 0 : 1 / scale;
        }
    }

    /// <summary>Changes whenever the object or an ancestor has moved.</summary>
    public int Version { get { Update(); return version; } }
    /// <summary>Set by any move of the object or an ancestor. Set it to false once you have seen it.</summary>
    public bool HasChanged { get => Version != seenVersion; set => seenVersion = value ? 0 : Version; }

    /// <summary>Sets the animated channels of the local transform.</summary>
    internal void ApplyPose(in BonePose pose, BoneParts parts)
    {
        bool moves = false;
        if ((parts & BoneParts.Position) != 0 && localPosition != pose.Position)
        {
            localPosition = pose.Position;
            moves = true;
        }
        if ((parts & BoneParts.Rotation) != 0 && localRotation != pose.Rotation)
        {
            localRotation = pose.Rotation;
            moves = true;
        }
        if ((parts & BoneParts.Scale) != 0 && localScale != pose.Scale)
        {
            localScale = pose.Scale;
            moves = true;
        }
        if (moves) MarkStale();
    }

    void MarkStale()
    {
        if (stale) return;
        stale = true;
        Moves++;
        for (var child = firstLinked; child is not null; child = child.nextLinked)
            if (!child.stale) child.MarkStale();
        borrower?.MarkStale();
    }

    void Update()
    {
        if (!stale) return;
        localToWorld = Place is { } place ? Matrix(place.Position, place.Rotation) : OwnWorld;
        stale = false;
        version++;
    }

    /// <summary>With the object's own scale.</summary>
    Matrix4x4 Matrix(Vector3 position, Quaternion rotation)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(rotation);
        matrix.X *= localScale.X;
        matrix.Y *= localScale.Y;
        matrix.Z *= localScale.Z;
        matrix.Translation = position;
        return matrix;
    }

    static Vector3 ScaleOf(in Matrix4x4 matrix, Quaternion rotation) => new(
        Vector3.Dot(new(matrix.M11, matrix.M12, matrix.M13), Vector3.Transform(Vector3.UnitX, rotation)),
        Vector3.Dot(new(matrix.M21, matrix.M22, matrix.M23), Vector3.Transform(Vector3.UnitY, rotation)),
        Vector3.Dot(new(matrix.M31, matrix.M32, matrix.M33), Vector3.Transform(Vector3.UnitZ, rotation)));
}
