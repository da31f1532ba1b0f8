using Client.Core;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Base of the full-screen effects on a camera: one shader, a material that lives from its first use until the
/// component is disabled, and a start check that disables an effect which the device cannot run.
/// </summary>
public abstract partial class ImageEffectBase : ScriptBehaviour
{
    [Stored] public Shader? shader;
    Material? m_Material;
    bool started;

    internal Material material => m_Material.OrNull() ?? (m_Material = new Material(shader));

    /// <summary>Subclasses set <see cref="shader"/> before they call this.</summary>
    protected override void OnStart()
    {
        started = true;
        if (!HardWareQuality.SupportImageEffects() || shader == null) Enabled = false;
        else if (!shader.Supported)
        {
            Enabled = false;
            JLog.LogWarningOrError(EffectShaders.NotSupported, shader.Name);
        }
    }

    protected override void OnDisabled()
    {
        DestroyNow(m_Material);
        m_Material = null;
    }

    /// <summary>
    /// Without a usable shader, copies the image unchanged and returns true. That happens when a camera renders before
    /// the effect's start, or when an effect that failed its start check is opened again.
    /// </summary>
    private protected bool PassesThrough(RenderTexture source, RenderTexture? destination)
    {
        if (shader.IsUsable()) return false;
        Drawing.Copy(source, destination);
        if (started) Enabled = false;
        return true;
    }
}
