/*
 * Adds bloom to a camera's image by handing the stored settings to BloomChain, which also names
 * the shader to use.
 */
using Client.Render;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>A bloom that runs until it is disabled.</summary>
sealed partial class CinemaBloomOptimized : CinemaImageEffect
{
    [Stored, Inline] internal BloomSettings settings = BloomSettings.Default;

    protected override string ShaderName => BloomChain.ShaderName;

    /// <summary>
    /// Replaces the settings as a whole; the next OnImageEffect call reads them, so they can change
    /// while the bloom runs.
    /// </summary>
    public void SetArg(int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations) =>
        settings = new(resolution, blurType, threshold, intensity, blurSize, iterations);

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        // BloomChain draws only when PassesThrough returns false.
        if (!PassesThrough(source, destination)) BloomChain.Draw(material, source, destination, settings);
    }
}
