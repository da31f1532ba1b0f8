/*
 * Decides whether two arbitrarily rotated and scaled boxes overlap: the constructor reduces a
 * collider to a centre, three axes and three half-extent vectors, and Overlaps projects both boxes
 * on candidate directions until one separates them.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>A box collider in world space: its centre, axes and half-extents.</summary>
readonly struct PlacedBox
{
    readonly Vector3 middle, x, y, z, reachX, reachY, reachZ;

    public PlacedBox(BoxCollider box)
    {
        var place = box.Transform.LocalToWorld;
        middle = Vector3.Transform(box.Center, place);
        (x, y, z) = (new(place.M11, place.M12, place.M13), new(place.M21, place.M22, place.M23), new(place.M31, place.M32, place.M33));
        // The axes keep the matrix's scale, so size 2 under scale 3 gives a reach of length 3.
        var half = box.Size / 2;
        (reachX, reachY, reachZ) = (x * half.X, y * half.Y, z * half.Z);
    }

    /// <summary>The separating axis test, over the face normals of both boxes and the cross products of their edges.</summary>
    public bool Overlaps(in PlacedBox other)
    {
        var apart = other.middle - middle;
        ReadOnlySpan<Vector3> own = [x, y, z], others = [other.x, other.y, other.z];
        for (int i = 0; i < 3; i++)
        {
            if (IsBetween(Vector3.Cross(own[i], own[(i + 1) % 3]), apart, other)) return false;
            if (IsBetween(Vector3.Cross(others[i], others[(i + 1) % 3]), apart, other)) return false;
            foreach (var edge in others)
                if (IsBetween(Vector3.Cross(own[i], edge), apart, other)) return false;
        }
        return true;
    }

    /// <summary>
    /// The direction needs no normalising, as its length scales both sides alike. Parallel edges
    /// give a zero cross product, and 0 &gt; 0 separates nothing. Boxes that just touch overlap.
    /// </summary>
    bool IsBetween(Vector3 across, Vector3 apart, in PlacedBox other) =>
        MathF.Abs(Vector3.Dot(apart, across)) > Reach(across) + other.Reach(across);

    float Reach(Vector3 across) =>
        MathF.Abs(Vector3.Dot(reachX, across)) + MathF.Abs(Vector3.Dot(reachY, across)) + MathF.Abs(Vector3.Dot(reachZ, across));
}
