namespace EbonEngine;

/// <summary>
/// The fog and the ambient light of a scene. They are in <see cref="RenderSettings"/> while it runs, and the defaults return when
/// it stops, so no scene inherits the weather of the one before.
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
