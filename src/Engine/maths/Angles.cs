using System.Numerics;

namespace EbonEngine;

/// <summary>Rotation helpers, in degrees. Euler angles rotate about z, then x, then y.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Each angle is in [0, 360). In gimbal lock (looking straight up or down) the z angle is 0.</summary>
    public static Vector3 ToEuler(this Quaternion rotation)
    {
        Vector3 right = Vector3.Transform(Vector3.UnitX, rotation), forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float level = MathF.Sqrt(forward.X * forward.X + forward.Z * forward.Z);
        float x = MathF.Atan2(-forward.Y, level);
        return level < 1e-6f
            ? new(Degrees(x), Degrees(MathF.Atan2(-right.Z, right.X)), 0)
            : new(Degrees(x), Degrees(MathF.Atan2(forward.X, forward.Z)), Degrees(MathF.Atan2(right.Y, Vector3.Transform(Vector3.UnitY, rotation).Y)));
    }

    public static Quaternion About(Vector3 axis, float degrees) =>
        axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * ToRadians);

    /// <summary>The rotation that points +z along the direction, with +y as close to the up vector as possible.</summary>
    public static Quaternion Looking(Vector3 forward, Vector3 up)
    {
        if (forward == Vector3.Zero) return Quaternion.Identity;
        forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f) return Between(Vector3.UnitZ, forward);
        right = Vector3.Normalize(right);
        var straightUp = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, straightUp.X, straightUp.Y, straightUp.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }
    public static Quaternion Looking(Vector3 forward) => Looking(forward, Vector3.UnitY);

    /// <summary>The shortest rotation from one direction to the other.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        if (from == Vector3.Zero || to == Vector3.Zero) return Quaternion.Identity;
        from = Vector3.Normalize(from);
        to = Vector3.Normalize(to);
        float cosine = Vector3.Dot(from, to);
        if (cosine < -0.999999f)
            return About(Vector3.Cross(from, MathF.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY), 180);
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
    }

    static float Degrees(float radians)
    {
        float degrees = radians / ToRadians;
        if (degrees < 0) degrees += 360;
        return degrees < 360 ? degrees : 0; // a tiny negative angle rounds to 360
    }
}
