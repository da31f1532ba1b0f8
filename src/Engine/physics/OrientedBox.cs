/*
 * Tests two box colliders for overlap from a snapshot of their world matrices, taken on
 * construction, so a box that moves afterwards needs a new instance.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>A box collider in world space: its centre, axes and half-extents.</summary>
readonly struct OrientedBox
{
    readonly Vector3 center, x, y, z, extentX, extentY, extentZ;

    public OrientedBox(BoxCollider box)
    {
        var matrix = box.Transform.LocalToWorld;
        center = Vector3.Transform(box.Center, matrix);
        (x, y, z) = (new(matrix.M11, matrix.M12, matrix.M13), new(matrix.M21, matrix.M22, matrix.M23), new(matrix.M31, matrix.M32, matrix.M33));
        // A negative size only flips the extents, which ProjectedRadius cancels with Abs.
        var half = box.Size / 2;
        (extentX, extentY, extentZ) = (x * half.X, y * half.Y, z * half.Z);
    }

    /// <summary>The separating axis test, over the face normals of both boxes and the cross products of their edges.</summary>
    public bool Overlaps(in OrientedBox other)
    {
        var offset = other.center - center;
        ReadOnlySpan<Vector3> own = [x, y, z], others = [other.x, other.y, other.z];
        for (int i = 0; i < 3; i++)
        {
            // Crossing two axes gives the face normal even if scaling has skewed the box and its
            // axes are no longer perpendicular.
            if (Separates(Vector3.Cross(own[i], own[(i + 1) % 3]), offset, other)) return false;
            if (Separates(Vector3.Cross(others[i], others[(i + 1) % 3]), offset, other)) return false;
            foreach (var edge in others)
                if (Separates(Vector3.Cross(own[i], edge), offset, other)) return false;
        }
        return true;
    }

    /// <summary>
    /// Both sides grow with the axis length, so it needn't be normalized. Parallel edges give a
    /// zero axis: 0 &gt; 0 is false, so it separates nothing. Touching boxes overlap.
    /// </summary>
    bool Separates(Vector3 axis, Vector3 offset, in OrientedBox other) =>
        MathF.Abs(Vector3.Dot(offset, axis)) > ProjectedRadius(axis) + other.ProjectedRadius(axis);

    float ProjectedRadius(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(extentX, axis)) + MathF.Abs(Vector3.Dot(extentY, axis)) + MathF.Abs(Vector3.Dot(extentZ, axis));
}
