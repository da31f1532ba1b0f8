using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>The shader property "_intensity", which all blinks write.</summary>
static class Intensity
{
    public const float Neutral = 1;

    /// <summary>The curve of a timed blink.</summary>
    /// <param name="seconds">Since its start.</param>
    public static float At(float seconds, float from, float to) => float.Lerp(from, to, Math.Clamp(MathF.Sin(seconds), 0, 1));

    public static bool HasIntensity(this Material? material) => material != null && material.Has(ShaderManager.IntensityId);

    public static void SetIntensity(this Material?[] materials, float intensity)
    {
        foreach (var material in materials) material.OrNull()?.Set(ShaderManager.IntensityId, intensity);
    }
}
