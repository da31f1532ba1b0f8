using System.Numerics;

namespace EbonEngine;

/// <summary>A directional light along its object's +z. Shaders receive the brightest enabled one.</summary>
public sealed partial class Light : Behaviour
{
    static readonly PropertyId directionId = "_SunDirection", colorId = "_LightColor";

    [Stored] public Color Color = Color.White;
    /// <summary>Scales the colour.</summary>
    [Stored] public float Intensity = 1;

    internal override void Join() => Engine.Current.Cameras.Lights.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Lights.Remove(this);

    /// <summary>Without any light, only the ambient light remains.</summary>
    internal static void SetGlobals(List<Light> lights)
    {
        Light? strongest = null;
        foreach (var light in lights)
            if (strongest is null || light.Intensity > strongest.Intensity) strongest = light;
        var direction = strongest is null ? -Vector3.UnitY : strongest.Transform.Forward;
        var color = strongest?.Color ?? Color.Black;
        Shader.Globals.Set(directionId, new Vector4(direction, 0));
        Shader.Globals.Set(colorId, new Vector4(color.R, color.G, color.B, 1) * (strongest?.Intensity ?? 0));
    }
}
