using System.Numerics;

namespace EbonEngine;

/// <summary>The channels of a transform that a track animates; the others are left alone.</summary>
[Flags]
public enum BoneParts : byte { Position = 1, Rotation = 2, Scale = 4, All = Position | Rotation | Scale }

/// <summary>A bone's local position, rotation and scale. All are stored as four floats, for SIMD.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    Vector4 position = new(position, 0), scale = new(scale, 0);
    Quaternion rotation = rotation;

    public BonePose(Vector3 position, Quaternion rotation) : this(position, rotation, Vector3.One) { }

    public readonly Vector3 Position => position.AsVector3();
    public readonly Quaternion Rotation => rotation;
    public readonly Vector3 Scale => scale.AsVector3();

    /// <summary>Interpolates linearly; the rotation takes the shortest path.</summary>
    internal static void Lerp(in BonePose from, in BonePose to, float weight, out BonePose mixed)
    {
        mixed.position = from.position + (to.position - from.position) * weight;
        mixed.scale = from.scale + (to.scale - from.scale) * weight;
        Vector4 a = from.rotation.AsVector4(), b = to.rotation.AsVector4();
        if (Vector4.Dot(a, b) < 0) b = -b;
        mixed.rotation = Vector4.Normalize(a + (b - a) * weight).AsQuaternion();
    }

    /// <summary>Copies the selected channels from another pose.</summary>
    internal void CopyFrom(in BonePose other, BoneParts parts)
    {
        if ((parts & BoneParts.Position) != 0) position = other.position;
        if ((parts & BoneParts.Rotation) != 0) rotation = other.rotation;
        if ((parts & BoneParts.Scale) != 0) scale = other.scale;
    }
}
