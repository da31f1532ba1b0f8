namespace EbonEngine;

/// <summary>What a particle's life does to it, read off the curves once, so that each particle only looks it up.</summary>
sealed class LifeTable
{
    public struct Moment
    {
        /// <summary>Times what it began with.</summary>
        public float Size;
        /// <summary>How much of the way it has gone that it would go at an even speed.</summary>
        public float Way;
        public Color32 Color;
    }

    public const int Steps = 256;

    /// <summary>One for each step, the end of life, and a copy of it for those who look one step ahead.</summary>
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
