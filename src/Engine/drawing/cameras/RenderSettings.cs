using System.Numerics;

namespace EbonEngine;

/// <summary>Scene-wide lighting and fog settings. Most are global shader properties.</summary>
public static class RenderSettings
{
    static readonly PropertyId skyId = "_AmbientSky", groundId = "_AmbientGround", fogColorId = "_FogColor", fogRangeId = "_FogRange";
    internal static readonly Color DefaultSky = new(0.50f, 0.54f, 0.62f), DefaultGround = new(0.36f, 0.32f, 0.30f);

    /// <summary>The ambient light on surfaces that face up; those that face down get <see cref="AmbientGround"/>.</summary>
    public static Color AmbientSky { get => Shader.Globals.GetColor(skyId); set => Shader.Globals.Set(skyId, value); }
    public static Color AmbientGround { get => Shader.Globals.GetColor(groundId); set => Shader.Globals.Set(groundId, value); }

    public static Color FogColor { get => Shader.Globals.GetColor(fogColorId); set => Shader.Globals.Set(fogColorId, value); }

    /// <summary>Linear fog between two distances from the camera. It is off unless the end lies beyond the start.</summary>
    public static float FogStart { get => FogRange.X; set => FogRange = FogRange with { X = value }; }
    public static float FogEnd { get => FogRange.Y; set => FogRange = FogRange with { Y = value }; }
    static Vector4 FogRange { get => Shader.Globals.GetVector(fogRangeId); set => Shader.Globals.Set(fogRangeId, value); }

    /// <summary>The light maps that <see cref="Renderer.LightMapIndex"/> refers to. Replace the array as a whole.</summary>
    public static Texture?[] LightMaps { get => Engine.Current.LightMaps; set => Engine.Current.LightMaps = value ?? []; }

    internal static void Reset(PropertySet globals)
    {
        globals.Set(skyId, DefaultSky);
        globals.Set(groundId, DefaultGround);
        globals.Set(fogRangeId, Vector4.Zero);
    }
}
