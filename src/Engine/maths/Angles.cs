using System.Numerics;

namespace EbonEngine;

/// <summary>Degrees to rotations and back: about z, then x, then y.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;
    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Each angle in 0 to 360; looking straight up or down, the turn about z is 0.</summary>
    public static Vector3 ToEuler(this Quaternion q)
    {
        float sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        bool upright = MathF.Abs(sinX) < 0.99999f;
        float x = MathF.Asin(sinX);
        float y = upright
            ? MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y))
            : MathF.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
        float z = upright ? MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z)) : 0;
        return new(Degrees(x), Degrees(y), Degrees(z));
    }

    static float Degrees(float radians)
    {
        float degrees = radians / ToRadians;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
