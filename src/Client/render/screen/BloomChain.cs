/*
 * Shrinks the source into a borrowed texture, blurs that there and combines it with the full-size
 * source into the destination. Callers supply the material, whose shader decides whether a mask
 * applies. Draw leaves its last parameter and bloom texture set in that material, and the source
 * on bilinear filtering.
 */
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
        bool highResolution = settings.resolution == BloomSettings.Resolution.High;
        int divider = highResolution ? 2 : 4;
        int width = Math.Max(source.Width / divider, 1), height = Math.Max(source.Height / divider, 1);
        // X times the divider is the same at both resolutions: a blurSize of 1 gives 1 * 2 for
        // High and 0.5 * 4 for Low.
        var parameter = new Vector4(settings.blurSize * (highResolution ? 1 : 0.5f), 0, settings.threshold, settings.intensity);
        using var targets = TemporaryTargets.Begin();

        var bloom = targets.Borrow(width, height, source.Format);
        source.Filter = FilterMode.Bilinear;
        material.Set(ParameterId, parameter);
        Drawing.Copy(source, bloom, material, DownsamplePass);

        int blurPass = settings.blurType == BloomSettings.BlurType.Compact ? CompactBlurPass : StandardBlurPass;
        for (int i = 0; i < settings.blurIterations; i++)
        {
            var between = targets.Borrow(width, height, source.Format);
            // Widens by 1 each round: 0.5, 1.5, 2.5 for Low with a blurSize of 1. Without
            // iterations the downsampled image is combined unblurred.
            material.Set(ParameterId, parameter with { X = parameter.X + i });
            Drawing.Copy(bloom, between, material, blurPass);
            // Writes back into bloom, so the result is there after any number of rounds.
            Drawing.Copy(between, bloom, material, blurPass + 1);
            targets.Return(between);
        }
        material.Set(BloomId, bloom);
        Drawing.Copy(source, destination, material, CombinePass);
    }
}
