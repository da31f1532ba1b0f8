using EbonEngine;

namespace Client.Render;

/// <summary>The parameters of <see cref="BloomChain"/>. Every component that draws it stores them under these names.</summary>
partial struct BloomSettings(int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations)
{
    /// <summary>Blurs at a quarter or at half of the source's size.</summary>
    public enum Resolution { Low, High }
    /// <summary>The compact blur takes fewer samples.</summary>
    public enum BlurType { Standard, Compact }

    [Stored] public float threshold = threshold, intensity = intensity, blurSize = blurSize;
    [Stored] public Resolution resolution = (Resolution)resolution;
    [Stored] public int blurIterations = iterations;
    [Stored] public BlurType blurType = (BlurType)blurType;

    public static BloomSettings Default => new(resolution: 0, blurType: 0, threshold: 0.25f, intensity: 0.75f, blurSize: 1, iterations: 1);
}
