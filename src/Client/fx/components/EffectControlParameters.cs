using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Drives three shader values of an effect's first material along curves, from the moment its object is enabled. The material
/// is the shared one, so all its users change together.
/// </summary>
public sealed partial class EffectControlParameters : ScriptBehaviour
{
    static readonly PropertyId QiangDuId = "_QiangDu", HeatTimeId = "_HeatTime", HeatForceId = "_HeatForce";

    /// <summary>Value over seconds. The first is the effect's intensity.</summary>
    [Stored] public Curve? QiangDu, HeatTime, HeatForce;

    Renderer? m_Renderer;
    /// <summary>Looked up each time, because a window replaces it with a copy.</summary>
    Material? m_Material => Array.Find(m_Renderer.OrNull()?.SharedMaterials ?? [], static material => material != null);
    /// <summary>Seconds on the curves; null before the first frame.</summary>
    float? m_TimeKey;

    protected override void OnStart() => m_Renderer = GameObject.GetAllInChildren<Renderer>()
        .FirstOrDefault(static renderer => renderer.SharedMaterials.Any(static material => material != null));

    protected override void OnEnabled() => m_TimeKey = null;

    protected override void OnUpdate()
    {
        m_TimeKey = m_TimeKey + Time.Delta ?? 0;
        Drive(QiangDuId, QiangDu);
        Drive(HeatTimeId, HeatTime);
        Drive(HeatForceId, HeatForce);
    }

    void Drive(PropertyId property, Curve? curve)
    {
        if (curve is { Length: > 0 }) m_Material?.Set(property, curve.Evaluate(m_TimeKey!.Value));
    }
}
