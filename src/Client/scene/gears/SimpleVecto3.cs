using System.Numerics;

namespace Client.World;

/// <summary>The saved form of a vector.</summary>
public record struct SimpleVecto3(double x, double y, double z)
{
    public readonly Vector3 ToVector3() => new((float)x, (float)y, (float)z);
}
