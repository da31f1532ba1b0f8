using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>The shader property "_intensity", which all blinks write.</summary>
static class Intensity
{
    public const float Neutral = 1;

    public static bool HasIntensity(this IBlinkModel model) => model.MaterialHasProperty(ShaderManager.IntensityId.Number);
    public static bool HasIntensity(this Material? material) => material != null && material.Has(ShaderManager.IntensityId);

    public static void SetIntensity(this IBlinkModel model, float intensity)
    {
        model.GetRenderPropertyBlock().Set(ShaderManager.IntensityId, intensity);
        model.SetRenderPropertyBlock();
    }

    public static void SetIntensity(this Material?[] materials, float intensity)
    {
        foreach (var material in materials) material.OrNull()?.Set(ShaderManager.IntensityId, intensity);
    }
}
