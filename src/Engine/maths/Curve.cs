namespace EbonEngine;

/// <summary>A keyframe of a <see cref="Curve"/>, with its incoming and outgoing tangents.</summary>
/// <param name="InSlope">How steeply the curve arrives, in value per unit of time; 0 is flat.</param>
/// <param name="OutSlope">How steeply it leaves.</param>
public record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>A cubic Hermite curve over time. It is constant before the first key and after the last.</summary>
public sealed partial class Curve
{
    [Stored] CurveKey[] keys = [];

    public Curve() { }
    /// <summary>The keys may come in any order.</summary>
    public Curve(params CurveKey[] keys) => Keys = keys;

    /// <summary>A curve through points sorted by time, with monotone tangents that never overshoot.</summary>
    public static Curve Through(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            float before = i > 0 ? Slope(points[i - 1], points[i]) : 0, after = i + 1 < keys.Length ? Slope(points[i], points[i + 1]) : 0;
            float slope = i == 0 ? after : i + 1 == keys.Length ? before : before * after <= 0 ? 0 : 2 * before * after / (before + after);
            keys[i] = new(points[i].Time, points[i].Value, slope, slope);
        }
        return new(keys);

        static float Slope((float Time, float Value) a, (float Time, float Value) b) => b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;
    }

    /// <summary>Sorted by time. A copy, and so is each key: change them in Keys:ToTable(), and assign that table.</summary>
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
