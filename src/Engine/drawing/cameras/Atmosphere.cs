namespace EbonEngine;

/// <summary>
/// The fog and ambient light of a scene. They are applied to <see cref="RenderSettings"/> while the component is enabled and
/// reset when it is disabled, so no scene inherits them from the previous one.
/// </summary>
public sealed partial class Atmosphere : Behaviour
{
    [Stored] public Color AmbientSky = RenderSettings.DefaultSky, AmbientGround = RenderSettings.DefaultGround;
    [Stored] public Color FogColor;
    /// <summary>Distances from the camera. There is no fog unless the end lies beyond the start.</summary>
    [Stored] public float FogStart, FogEnd;

    protected override void OnEnabled()
    {
        RenderSettings.AmbientSky = AmbientSky;
        RenderSettings.AmbientGround = AmbientGround;
        RenderSettings.FogColor = FogColor;
        RenderSettings.FogStart = FogStart;
        RenderSettings.FogEnd = FogEnd;
    }

    protected override void OnDisabled() => RenderSettings.Reset(Shader.Globals);
}
