using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Drives three shader values of an effect's first material along curves, from the moment its object is enabled or the effect is played. All
/// parts of the effect that have this material change together. Outside of an effect, all users of the material do.
/// </summary>
public sealed partial class EffectControlParameters : ScriptBehaviour
{
    static readonly PropertyId QiangDuId = "_QiangDu", HeatTimeId = "_HeatTime", HeatForceId = "_HeatForce";

    /// <summary>Value over seconds. The first is the effect's intensity.</summary>
    [Stored] public Curve? QiangDu, HeatTime, HeatForce;

    EffectBody? effect;
    Renderer? m_Renderer;
    /// <summary>Looked up each time, because a window replaces it with a copy.</summary>
    Material? m_Material => Array.Find(m_Renderer.OrNull()?.SharedMaterials ?? [], static material => material != null);
    /// <summary>Seconds on the curves; null before the first frame.</summary>
    float? m_TimeKey;

    protected override void OnStart()
    {
        effect = GameObject.GetInParents<EffectBody>();
        m_Renderer = GameObject.GetAllInChildren<Renderer>()
            .FirstOrDefault(static renderer => renderer.SharedMaterials.Any(static material => material != null));
    }

    protected override void OnEnabled() => m_TimeKey = null;

    /// <summary>Its first update comes a frame after the effect is first drawn, which would flash at the material's own values.</summary>
    /// <param name="seconds">Null begins with the next frame.</param>
    internal void PlayFrom(float? seconds)
    {
        m_TimeKey = seconds;
        if (m_Renderer is null) OnStart();
        Drive(seconds ?? 0);
    }

    protected override void OnUpdate()
    {
        m_TimeKey = m_TimeKey + Time.Delta ?? 0;
        Drive(m_TimeKey.Value);
    }

    void Drive(float seconds)
    {
        Drive(QiangDuId, QiangDu, seconds);
        Drive(HeatTimeId, HeatTime, seconds);
        Drive(HeatForceId, HeatForce, seconds);
    }

    void Drive(PropertyId property, Curve? curve, float seconds)
    {
        if (curve is not { Length: > 0 } || m_Material is not { } material) return;
        float value = curve.Evaluate(seconds);
        if (effect.OrNull()?.User is not { } user)
        {
            material.Set(property, value);
            return;
        }
        foreach (var renderer in user.Renderers)
            if (renderer != null && Array.IndexOf(renderer.SharedMaterials, material) >= 0) (renderer.Overrides ??= new()).Set(property, value);
    }
}
