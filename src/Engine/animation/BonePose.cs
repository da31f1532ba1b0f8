using System.Numerics;

namespace EbonEngine;

/// <summary>What a clip decides of an object's placement; the rest stays as it is.</summary>
[Flags]
public enum BoneParts : byte { Position = 1, Rotation = 2, Scale = 4, All = Position | Rotation | Scale }

/// <summary>Where an object stands below its parent. Four numbers each, since poses are worked out by the thousand.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    Vector4 position = new(position, 0), scale = new(scale, 0);
    Quaternion rotation = rotation;

    public BonePose(Vector3 position, Quaternion rotation) : this(position, rotation, Vector3.One) { }

    public readonly Vector3 Position => position.AsVector3();
    public readonly Quaternion Rotation => rotation;
    public readonly Vector3 Scale => scale.AsVector3();

    /// <summary>Turns the shorter way.</summary>
    internal static void Mix(in BonePose from, in BonePose to, float share, out BonePose mixed)
    {
        mixed.position = from.position + (to.position - from.position) * share;
        mixed.scale = from.scale + (to.scale - from.scale) * share;
        Vector4 a = from.rotation.AsVector4(), b = to.rotation.AsVector4();
        if (Vector4.Dot(a, b) < 0) b = -b;
        mixed.rotation = Vector4.Normalize(a + (b - a) * share).AsQuaternion();
    }

    /// <summary>Takes over some parts of another pose.</summary>
    internal void Take(in BonePose other, BoneParts parts)
    {
        if ((parts & BoneParts.Position) != 0) position = other.position;
        if ((parts & BoneParts.Rotation) != 0) rotation = other.rotation;
        if ((parts & BoneParts.Scale) != 0) scale = other.scale;
    }
}
