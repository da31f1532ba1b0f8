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
    public enum Resolution { Low, High }
    public enum BlurType { Standard, Compact }

    [Stored] public float threshold = 0.25f, intensity = 0.75f, blurSize = 1;
    [Stored] public Resolution resolution;
    [Stored] public int blurIterations = 1;
    [Stored] public BlurType blurType;

    public Shader? shader;
    Material? m_Material;

    Material material => m_Material.OrNull() ?? (m_Material = new Material(shader));

    BloomSettings Settings => new(resolution == Resolution.High, blurType == BlurType.Compact, threshold, intensity, blurSize, blurIterations);

    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations)
    {
        resolution = (Resolution)_resolution;
        blurType = (BlurType)_blurType;
        threshold = _threshold;
        intensity = _intensity;
        blurSize = _blurSize;
        blurIterations = _iterations;
    }

    protected override void OnCreated() => shader = ResCommon.FindShader(BloomChain.ShaderName);

    protected override void OnStart()
    {
        if (shader.IsUsable()) return;
        Enabled = false;
        if (shader != null) JLog.LogWarning(EffectShaders.NotSupported, shader.Name);
    }

    protected override void OnDisabled() => DestroyNow(m_Material);

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (shader.IsUsable())
        {
            BloomChain.Draw(material, source, destination, Settings);
            return;
        }
        // It was enabled again after its start check had failed.
        Drawing.Copy(source, destination);
        Enabled = false;
    }
}
