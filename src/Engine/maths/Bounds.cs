using System.Numerics;

namespace EbonEngine;

/// <summary>An axis-aligned bounding box.</summary>
/// <param name="Size">The whole width, height and depth.</param>
public record struct Bounds(Vector3 Center, Vector3 Size)
{
    /// <summary>Half the size.</summary>
    public readonly Vector3 Extents => Size / 2;
    public readonly Vector3 Min => Center - Size / 2;
    public readonly Vector3 Max => Center + Size / 2;

    /// <param name="min">The corner with the lowest x, y and z.</param>
    /// <param name="max">The opposite corner.</param>
    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    /// <summary>The smallest box around the points.</summary>
    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty) return default;
        var (min, max) = (points[0], points[0]);
        foreach (var point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return Between(min, max);
    }

    /// <summary>The smallest box around both.</summary>
    public readonly Bounds Union(Bounds other) => Between(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>True also on the surface.</summary>
    public readonly bool Contains(Vector3 point) => point == Vector3.Clamp(point, Min, Max);

    /// <summary>The smallest axis-aligned box that contains this one after the transform.</summary>
    public readonly Bounds Transform(in Matrix4x4 matrix)
    {
        var size = Vector3.Abs(new(matrix.M11, matrix.M12, matrix.M13)) * Size.X
            + Vector3.Abs(new(matrix.M21, matrix.M22, matrix.M23)) * Size.Y
            + Vector3.Abs(new(matrix.M31, matrix.M32, matrix.M33)) * Size.Z;
        return new(Vector3.Transform(Center, matrix), size);
    }
}
