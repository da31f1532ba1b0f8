namespace Client.World;

/// <summary>Random numbers for what only has to look irregular.</summary>
static class Chance
{
    public static float Between(float least, float most) => float.Lerp(least, most, Random.Shared.NextSingle());
}
