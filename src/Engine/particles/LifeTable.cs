namespace EbonEngine;

/// <summary>The over-lifetime curves sampled into a lookup table, so that no curve is evaluated per particle.</summary>
sealed class LifeTable
{
    public struct Moment
    {
        /// <summary>A multiplier of the start size.</summary>
        public float Size;
        /// <summary>The integral of the speed curve: the distance travelled, relative to a whole lifetime at the start speed.</summary>
        public float Way;
        public Color32 Color;
    }

    public const int Steps = 256;

    /// <summary>One per step, one for the end of life, and a copy of that so that interpolation can read one ahead.</summary>
    public readonly Moment[] Moments = new Moment[Steps + 2];
    public readonly float LargestSize, FarthestWay;

    public LifeTable(Curve? size, Curve? speed, ColorKey[] colors)
    {
        double way = 0;
        for (int i = 0; i <= Steps; i++)
        {
            float part = (float)i / Steps;
            Moments[i] = new() { Size = ValueOf(size, part), Way = (float)way, Color = ColorAt(colors, part) };
            way += ValueOf(speed, part + 0.5f / Steps) / Steps;
            LargestSize = Math.Max(LargestSize, Moments[i].Size);
            FarthestWay = Math.Max(FarthestWay, Math.Abs(Moments[i].Way));
        }
        Moments[^1] = Moments[^2];
    }

    static float ValueOf(Curve? curve, float part) => curve is { Length: > 0 } ? curve.Evaluate(part) : 1;

    static Color ColorAt(ColorKey[] keys, float part)
    {
        if (keys.Length == 0) return Color.White;
        int next = Array.FindIndex(keys, key => key.Part > part);
        if (next < 0) return keys[^1].Color;
        if (next == 0) return keys[0].Color;
        var (before, after) = (keys[next - 1], keys[next]);
        return Color.Lerp(before.Color, after.Color, (part - before.Part) / (after.Part - before.Part));
    }
}
