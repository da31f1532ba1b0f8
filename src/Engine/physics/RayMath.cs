using System.Numerics;
using System.Runtime.CompilerServices;

namespace EbonEngine;

static class RayMath
{
    /// <summary>
    /// The reciprocal direction for <see cref="HitsBox"/>. A zero component gives a huge number instead of infinity, whose
    /// product with 0 would be NaN.
    /// </summary>
    public static Vector3 Inverse(Vector3 direction)
    {
        return new(Of(direction.X), Of(direction.Y), Of(direction.Z));
        static float Of(float part) => MathF.Abs(part) > 1e-30f ? 1 / part : 1e30f;
    }

    /// <summary>The slab test. The distance is to the entry point, negative if the origin is inside. A flat box can be hit.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool HitsBox(Vector3 origin, Vector3 inverse, Vector3 min, Vector3 max, out float distance)
    {
        Vector3 a = (min - origin) * inverse, b = (max - origin) * inverse;
        Vector3 near = Vector3.Min(a, b), far = Vector3.Max(a, b);
        distance = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        float end = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
        return distance <= end && end >= 0;
    }

    public static bool HitsTriangle(Vector3 origin, Vector3 direction, Vector3 a, Vector3 b, Vector3 c, out float distance)
    {
        distance = 0;
        Vector3 ab = b - a, ac = c - a, across = Vector3.Cross(direction, ac);
        float area = Vector3.Dot(ab, across);
        if (area == 0) return false;
        var from = origin - a;
        float u = Vector3.Dot(from, across) / area;
        if (!(u >= 0 && u <= 1)) return false;
        var side = Vector3.Cross(from, ab);
        float v = Vector3.Dot(direction, side) / area;
        if (!(v >= 0 && u + v <= 1)) return false;
        distance = Vector3.Dot(ac, side) / area;
        return distance >= 0;
    }
}
