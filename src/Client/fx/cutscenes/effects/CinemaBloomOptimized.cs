using Client.Render;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>A bloom that runs until it is disabled.</summary>
sealed partial class CinemaBloomOptimized : CinemaImageEffect
{
    [Stored] public float threshold = 0.25f, intensity = 0.75f, blurSize = 1;
    [Stored] public BloomOptimized.Resolution resolution;
    [Stored] public int blurIterations = 1;
    [Stored] public BloomOptimized.BlurType blurType;

    protected override string ShaderName => BloomChain.ShaderName;

    BloomSettings Settings =>
        new(resolution == BloomOptimized.Resolution.High, blurType == BloomOptimized.BlurType.Compact, threshold, intensity, blurSize, blurIterations);

    public void SetArg(int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations)
    {
        this.resolution = (BloomOptimized.Resolution)resolution;
        this.blurType = (BloomOptimized.BlurType)blurType;
        this.threshold = threshold;
        this.intensity = intensity;
        this.blurSize = blurSize;
        blurIterations = iterations;
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (!PassesThrough(source, destination)) BloomChain.Draw(material, source, destination, Settings);
    }
}
