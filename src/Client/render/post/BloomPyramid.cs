using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// The bloom of <see cref="HDRHelper"/> and <see cref="LutMapping"/>: the bright parts of the image are halved in size
/// level by level and summed on the way back up. It is recorded into a command buffer and allocates nothing.
/// </summary>
/// <param name="Threshold">In gamma space.</param>
/// <param name="Diffusion">Each step adds a level; more than 10 counts as 10.</param>
/// <param name="AnamorphicRatio">From -1, which starts at the full width, to 1, which starts at the full height.</param>
readonly record struct BloomPyramid(float Intensity, float Threshold, float SoftKnee, float Diffusion, float AnamorphicRatio, Color Tint)
{
    public const string ShaderName = "J/ScreenEffect/Bloom";
    public const int k_MaxPyramidSize = 16;
    public const float NoLimit = 1000;

    const int PrefilterPass = 0, DownsamplePass = 1, UpsamplePass = 2;
    static readonly PropertyId ThresholdId = "_Threshold", SampleScaleId = "_SampleScale", BloomTexId = "_BloomTex", LimitId = "_Limit";
    static readonly PropertyId SettingsId = "_Bloom_Settings", ColorId = "_Bloom_Color";

    readonly record struct Level(PropertyId down, PropertyId up);

    static readonly Level[] m_Pyramid = [.. Enumerable.Range(0, k_MaxPyramidSize).Select(static i => new Level($"_BloomMipDown{i}", $"_BloomMipUp{i}"))];

    /// <summary>Records the passes and leaves the result in the global "_BloomTex" until the camera has finished.</summary>
    /// <param name="bloom">A material of <see cref="ShaderName"/>.</param>
    /// <param name="composite">The material that adds the bloom to the image afterwards.</param>
    /// <param name="limit">The most light that a level holds.</param>
    public void Record(CommandBuffer commands, CommandTarget source, Rect cameraArea, TextureFormat format, Material bloom, Material composite,
        float limit = NoLimit)
    {
        float ratio = Math.Clamp(AnamorphicRatio, -1, 1);
        int width = Math.Max((int)(cameraArea.Width / (2 - Math.Max(-ratio, 0))), 1);
        int height = Math.Max((int)(cameraArea.Height / (2 - Math.Max(ratio, 0))), 1);
        float exactLevels = MathF.Log2(Math.Max(width, height)) + Math.Min(Diffusion, 10) - 10;
        int levels = Math.Clamp((int)MathF.Floor(exactLevels), 1, k_MaxPyramidSize);
        float sampleScale = exactLevels + 0.5f - MathF.Floor(exactLevels);

        float threshold = GammaToLinear(Threshold);
        float knee = threshold * SoftKnee + 0.00001f;
        bloom.Set(ThresholdId, new Vector4(threshold, threshold - knee, 2 * knee, 0.25f / knee));
        bloom.Set(SampleScaleId, sampleScale);
        bloom.Set(LimitId, limit);
        composite.Set(SettingsId, new Vector4(sampleScale, float.Exp2(Intensity / 10) - 1, 0, levels));
        composite.Set(ColorId, Tint);

        var last = source;
        for (int i = 0; i < levels; i++)
        {
            commands.Borrow(m_Pyramid[i].down, width, height, format: format);
            // Nothing is summed into the smallest level.
            if (i < levels - 1) commands.Borrow(m_Pyramid[i].up, width, height, format: format);
            FullscreenTriangle.Draw(commands, last, m_Pyramid[i].down, bloom, i == 0 ? PrefilterPass : DownsamplePass);
            last = m_Pyramid[i].down;
            width = Math.Max(width / 2, 1);
            height = Math.Max(height / 2, 1);
        }
        for (int i = levels - 2; i >= 0; i--)
        {
            commands.SetGlobal(BloomTexId, m_Pyramid[i].down);
            FullscreenTriangle.Draw(commands, last, m_Pyramid[i].up, bloom, UpsamplePass);
            commands.Return(last.Borrowed);
            commands.Return(m_Pyramid[i].down);
            last = m_Pyramid[i].up;
        }
        commands.SetGlobal(BloomTexId, last);
    }

    /// <summary>For a frame without a pyramid: a global keyword may still switch the material's bloom on.</summary>
    public static void Skip(Material composite) => composite.Set(SettingsId, Vector4.Zero);

    static float GammaToLinear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
}
