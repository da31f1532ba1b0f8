/*
 * Draws bloom over a camera's picture through BloomChain, using settings that are stored with the
 * component and can be changed through its properties or SetArg. OnCreated finds the shader,
 * OnStart switches the component off if that is unusable, and OnImageEffect draws with a material
 * made on first use. OnDisabled destroys that material.
 */
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// The bloom that scene content places on its cameras. It is no <see cref="ImageEffectBase"/>, so it survives
/// <see cref="ImageEffectManager.clearEffect"/>.
/// </summary>
public sealed partial class SceneBloomOptimized : ScriptBehaviour
{
    [Stored, Inline] BloomSettings settings = BloomSettings.Default;

    public Shader? shader;
    Material? m_Material;

    /// <summary>
    /// OrNull turns a destroyed material into null, so the first draw after a disable builds a new
    /// one instead of using the dead object that the field still holds.
    /// </summary>
    Material material => m_Material.OrNull() ?? (m_Material = new Material(shader));

    public float threshold { get => settings.threshold; set => settings.threshold = value; }
    public float intensity { get => settings.intensity; set => settings.intensity = value; }
    public float blurSize { get => settings.blurSize; set => settings.blurSize = value; }
    public int resolution { get => (int)settings.resolution; set => settings.resolution = (BloomSettings.Resolution)value; }
    public int blurIterations { get => settings.blurIterations; set => settings.blurIterations = value; }
    public int blurType { get => (int)settings.blurType; set => settings.blurType = (BloomSettings.BlurType)value; }

    /// <summary>All fields in one call, as for <see cref="ImageEffectManager.BloomEffect"/>.</summary>
    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations) =>
        settings = new(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);

    protected override void OnCreated() => shader = ResCommon.FindShader(BloomChain.ShaderName);

    protected override void OnStart()
    {
        if (shader.IsUsable()) return;
        Enabled = false;
        // A null shader has no name to log, so the component then goes off silently.
        if (shader != null) JLog.LogWarning(EffectShaders.NotSupported, shader.Name);
    }

    protected override void OnDisabled() => DestroyNow(m_Material);

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (shader.IsUsable())
        {
            BloomChain.Draw(material, source, destination, settings);
            return;
        }
        // It was enabled again after its start check had failed.
        Drawing.Copy(source, destination);
        // Switching off follows the copy, so this frame's picture still reaches the destination.
        Enabled = false;
    }
}
