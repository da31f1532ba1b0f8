namespace EbonEngine;

/// <summary>The over-lifetime curves sampled into a lookup table, so that no curve is evaluated per particle.</summary>
sealed class LifetimeTable
{
    public struct Sample
    {
        /// <summary>A multiplier of the start size.</summary>
        public float Size;
        /// <summary>The integral of the speed curve: the distance travelled, relative to a whole lifetime at the start speed.</summary>
        public float Travel;
        public Color32 Color;
    }

    public const int Steps = 256;

    /// <summary>One per step, one for the end of life, and a copy of that so that interpolation can read one ahead.</summary>
    public readonly Sample[] Samples = new Sample[Steps + 2];
    public readonly float MaxSize, MaxTravel;

    public LifetimeTable(Curve? size, Curve? speed, ColorKey[] colors)
    {
        double travel = 0;
        for (int i = 0; i <= Steps; i++)
        {
            float part = (float)i / Steps;
            Samples[i] = new() { Size = ValueOf(size, part), Travel = (float)travel, Color = ColorAt(colors, part) };
            travel += ValueOf(speed, part + 0.5f / Steps) / Steps;
            MaxSize = Math.Max(MaxSize, Samples[i].Size);
            MaxTravel = Math.Max(MaxTravel, Math.Abs(Samples[i].Travel));
        }
        Samples[^1] = Samples[^2];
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
