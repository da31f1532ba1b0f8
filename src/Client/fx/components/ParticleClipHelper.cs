using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Clips the particles and meshes below a soft-clipped panel as the panel clips its widgets: <c>panel.GameObject:Add("ParticleClipHelper")</c>.
/// </summary>
public sealed partial class ParticleClipHelper : ScriptBehaviour
{
    static readonly PropertyId areaId = "_Area";

    /// <summary>Seconds between two updates. It is read once, in the first frame.</summary>
    [Stored] public float m_clipInterval = 0.05f;

    readonly List<Renderer> renderers = [];
    /// <summary>Null for a shader that has no clipped variant: the lookup warns, and is made only once.</summary>
    readonly Dictionary<Shader, Shader?> variants = [];
    UIPanel? m_Panel;

    protected override void OnStart()
    {
        m_Panel = Get<UIPanel>();
        if (m_Panel is null)
        {
            Log.Error("ParticleClipHelper Can't find the right UIPanel");
            return;
        }
        if (m_Panel.clipping != UIDrawCall.Clipping.SoftClip) Log.Error("ParticleClipHelper Panel's clip type should be softClip");
        Repeat(m_clipInterval, Clip);
    }

    /// <summary>Offset in x and y, scale in z and w: they map world x and y to -1..1 across the panel.</summary>
    public Vector4 CalcClipArea()
    {
        if (m_Panel == null) return Vector4.Zero;
        var corners = m_Panel.worldCorners;
        var half = (corners[2] - corners[0]) / 2;
        var centre = corners[0] + half;
        return new(-centre.X / half.X, -centre.Y / half.Y, 1 / half.X, 1 / half.Y);
    }

    /// <summary>Clips what is below the panel now. The component does so at its interval.</summary>
    public void Clip()
    {
        var area = CalcClipArea();
        GameObject.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            if (renderer is not (ParticleSystem or MeshRenderer) || renderer.Material is not { } material) continue;
            if (ClippedVariant(material.Shader) is { } clipped) material.Shader = clipped;
            material.Set(areaId, area);
        }
        renderers.Clear();
    }

    /// <summary>For "J/Particles/Additive" that is "J/Particles/AdditiveClip 1".</summary>
    Shader? ClippedVariant(Shader shader)
    {
        if (shader.Name.Contains("Clip", StringComparison.Ordinal)) return null;
        if (!variants.TryGetValue(shader, out var variant)) variants.Add(shader, variant = ResCommon.instance.findShader?.Invoke(shader.Name + "Clip 1"));
        return variant;
    }
}
