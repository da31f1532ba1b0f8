using System.Numerics;
using System.Runtime.Intrinsics;

namespace EbonEngine;

/// <summary>The six planes of a view frustum, stored component-wise so that a box is tested against all of them with SIMD.</summary>
readonly struct Frustum
{
    readonly Vector256<float> x, y, z, distance, sizeX, sizeY, sizeZ;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = viewProjection;
        x = Planes(m.M11, m.M12, m.M13, m.M14);
        y = Planes(m.M21, m.M22, m.M23, m.M24);
        z = Planes(m.M31, m.M32, m.M33, m.M34);
        distance = Planes(m.M41, m.M42, m.M43, m.M44);
        (sizeX, sizeY, sizeZ) = (Vector256.Abs(x) * 0.5f, Vector256.Abs(y) * 0.5f, Vector256.Abs(z) * 0.5f);

        // Clip space is -w to w on all three axes. The two spare lanes repeat planes.
        static Vector256<float> Planes(float x, float y, float z, float w) => Vector256.Create(w + x, w - x, w + y, w - y, w + z, w - z, w + z, w - z);
    }

    /// <summary>A flat box that lies exactly in a plane counts as visible.</summary>
    public bool Sees(in Bounds box)
    {
        var reach = x * box.Center.X + y * box.Center.Y + z * box.Center.Z + distance
            + sizeX * box.Size.X + sizeY * box.Size.Y + sizeZ * box.Size.Z;
        return Vector256.GreaterThanOrEqualAll(reach, Vector256<float>.Zero);
    }
}
