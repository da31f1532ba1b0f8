namespace EbonEngine;

/// <summary>Where particles spawn, and their initial direction.</summary>
public enum EmitterShape
{
    /// <summary>On a disc, moving forward within the cone's angle.</summary>
    Cone,
    /// <summary>Inside a sphere, moving outwards.</summary>
    Sphere,
    /// <summary>Inside a box, moving forward.</summary>
    Box,
}

/// <summary>A number of particles emitted at once, at a time in seconds after the start of each cycle.</summary>
public record struct Burst(float Time, int Count);

/// <summary>A gradient key: a colour at a fraction of the lifetime, from 0 to 1.</summary>
public record struct ColorKey(float Part, Color Color);

/// <summary>A range from which each particle gets a random value.</summary>
public record struct Spread(float Min, float Max)
{
    public static implicit operator Spread(float value) => new(value, value);

    internal readonly float Pick(ref ParticleRandom random) => Min + (Max - Min) * random.Next();
    internal readonly float MaxAbs => Math.Max(Math.Abs(Min), Math.Abs(Max));
    /// <summary>The range scaled to a new maximum.</summary>
    internal readonly Spread WithMax(float max) => Max == 0 || !float.IsFinite(Max) ? new(max, max) : new(Min * max / Max, max);
}

/// <summary>Each particle gets a random colour between the two.</summary>
public record struct ColorSpread(Color From, Color To)
{
    public static implicit operator ColorSpread(Color color) => new(color, color);
}
