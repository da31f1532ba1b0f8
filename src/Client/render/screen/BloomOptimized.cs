/*
 * Holds the bloom settings and hands them to BloomChain for each image that PassesThrough does not
 * claim. It starts with the unmasked shader. The SetArg overload with a mask moves the material to
 * the masked one.
 */
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>The bloom that the manager, cutscenes and UI avatars put on a camera.</summary>
public sealed partial class BloomOptimized : ImageEffectBase
{
    [Stored, Inline] internal BloomSettings settings = BloomSettings.Default;

    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations) =>
        settings = new(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);

    /// <summary>Blooms only where the mask is bright, until the component is disabled.</summary>
    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations, Texture? maskRT)
    {
        SetArg(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);
        var masked = ShaderManager.Instance.FindShader(BloomChain.MaskedShaderName);
        if (!masked.IsUsable())
        {
            // The new settings are already stored here; only the mask and its shader are not
            // applied.
            Enabled = false;
            return;
        }
        // Changes the material but not the shader field, so a later SetArg without a mask leaves
        // this shader in place.
        material.Shader = masked;
        material.Set(BloomChain.BloomMaskId, maskRT);
    }

    protected override void OnCreated() => shader = ShaderManager.Instance.FindShader(BloomChain.ShaderName);

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (!PassesThrough(source, destination)) BloomChain.Draw(material, source, destination, settings);
    }
}
