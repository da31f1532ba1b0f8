namespace EbonEngine;

/// <summary>A point of a <see cref="Curve"/>, with the slopes at which the curve comes in and goes out.</summary>
public record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>A value over time that runs smoothly through its keys. Before the first and after the last it holds their values.</summary>
public sealed partial class Curve
{
    [Stored] CurveKey[] keys = [];

    public Curve() { }
    public Curve(params CurveKey[] keys) => Keys = keys;

    /// <summary>In the order of their times.</summary>
    public CurveKey[] Keys { get => [.. keys]; set => keys = [.. value.OrderBy(static key => key.Time)]; }
    public int Length => keys.Length;

    public void Add(CurveKey key) => Keys = [.. keys, key];

    /// <summary>0 without any key.</summary>
    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0;
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys[0].Value;
        if (next == keys.Length) return keys[^1].Value;

        CurveKey a = keys[next - 1], b = keys[next];
        float length = b.Time - a.Time, t = (time - a.Time) / length, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutSlope
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.InSlope;
    }
}
