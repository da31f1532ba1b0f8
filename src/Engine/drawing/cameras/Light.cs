using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A directional light along its object's +z. Shaders receive the brightest enabled one; of equally bright ones, the one that was the first to
/// be enabled, also after it was off for a while.
/// </summary>
public sealed partial class Light : Behaviour
{
    static readonly PropertyId directionId = "_SunDirection", colorId = "_LightColor";

    [Stored] public Color Color = Color.White;
    /// <summary>Scales the colour.</summary>
    [Stored] public float Intensity = 1;

    static int lastRank;
    /// <summary>The place in the order in which the lights were enabled for the first time.</summary>
    int rank;

    internal override void Join()
    {
        if (rank == 0) rank = ++lastRank;
        Engine.Current.Cameras.Lights.Add(this);
    }
    internal override void Leave() => Engine.Current.Cameras.Lights.Remove(this);

    /// <summary>Without any light, only the ambient light remains.</summary>
    internal static void SetGlobals(List<Light> lights)
    {
        Light? strongest = null;
        foreach (var light in lights)
            if (strongest is null || light.Intensity > strongest.Intensity
                || light.Intensity == strongest.Intensity && light.rank < strongest.rank) strongest = light;
        var direction = strongest is null ? -Vector3.UnitY : strongest.Transform.Forward;
        var color = strongest?.Color ?? Color.Black;
        Shader.Globals.Set(directionId, new Vector4(direction, 0));
        Shader.Globals.Set(colorId, new Vector4(color.R, color.G, color.B, 1) * (strongest?.Intensity ?? 0));
    }
}
