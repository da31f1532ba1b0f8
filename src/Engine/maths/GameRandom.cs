namespace EbonEngine;

/// <summary>Random numbers for everything that is drawn, from <see cref="Engine.Random"/>. Main thread only.</summary>
public static class GameRandom
{
    public static Random Source => Engine.Current.Random;

    public static float Between(float least, float most) => float.Lerp(least, most, Source.NextSingle());
}
