using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>Threshold, downsample, blur and combine: the passes of every bloom that uses <see cref="ShaderName"/> or its masked form.</summary>
static class BloomChain
{
    public const string ShaderName = "J/ScreenEffect/FastBloom", MaskedShaderName = "J/ScreenEffect/FastBloomMask";
    public static readonly PropertyId ParameterId = "_Parameter", BloomId = "_Bloom", BloomMaskId = "_BloomMask";

    // Each blur has a vertical pass and, after it, a horizontal one.
    const int CombinePass = 0, DownsamplePass = 1, StandardBlurPass = 2, CompactBlurPass = 4;

    public static void Draw(Material material, RenderTexture source, RenderTexture? destination, in BloomSettings settings)
    {
        int divider = settings.HighResolution ? 2 : 4;
        int width = Math.Max(source.Width / divider, 1), height = Math.Max(source.Height / divider, 1);
        var parameter = new Vector4(settings.BlurSize * (settings.HighResolution ? 1 : 0.5f), 0, settings.Threshold, settings.Intensity);
        using var targets = TemporaryTargets.Begin();

        var bloom = targets.Borrow(width, height, source.Format);
        source.Filter = FilterMode.Bilinear;
        material.Set(ParameterId, parameter);
        Drawing.Copy(source, bloom, material, DownsamplePass);

        int blurPass = settings.CompactBlur ? CompactBlurPass : StandardBlurPass;
        for (int i = 0; i < settings.Iterations; i++)
        {
            var between = targets.Borrow(width, height, source.Format);
            material.Set(ParameterId, parameter with { X = parameter.X + i });
            Drawing.Copy(bloom, between, material, blurPass);
            Drawing.Copy(between, bloom, material, blurPass + 1);
            targets.Return(between);
        }
        material.Set(BloomId, bloom);
        Drawing.Copy(source, destination, material, CombinePass);
    }
}
