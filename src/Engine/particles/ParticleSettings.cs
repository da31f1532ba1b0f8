namespace EbonEngine;

/// <summary>Where particles begin, and the way they take from there.</summary>
public enum EmitterShape
{
    /// <summary>On a disc, forward and up to an angle aside.</summary>
    Cone,
    /// <summary>In a ball, away from its middle.</summary>
    Sphere,
    /// <summary>In a box, forward.</summary>
    Box,
}

/// <summary>So many particles at once, at a time in seconds after each beginning.</summary>
public record struct Burst(float Time, int Count);

/// <summary>A colour at a part of a life, from 0 to 1.</summary>
public record struct ColorKey(float Part, Color Color);

/// <summary>Two numbers between which each particle gets its own.</summary>
public record struct Spread(float Least, float Most)
{
    public static implicit operator Spread(float value) => new(value, value);

    internal readonly float Take(ref Dice dice) => Least + (Most - Least) * dice.Next();
    internal readonly float Farthest => Math.Max(Math.Abs(Least), Math.Abs(Most));
    /// <summary>In the same proportion, up to another number.</summary>
    internal readonly Spread UpTo(float most) => Most == 0 || !float.IsFinite(Most) ? new(most, most) : new(Least * most / Most, most);
}

/// <summary>Two colours between which each particle gets its own.</summary>
public record struct ColorSpread(Color From, Color To)
{
    public static implicit operator ColorSpread(Color color) => new(color, color);
}
