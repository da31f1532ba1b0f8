using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>Fans one child of an effect out around the vertical axis, one copy per frame. The copies stay when the effect is pooled.</summary>
public sealed partial class EffectNWayMotion : ScriptBehaviour
{
    const string TemplateSuffix = "TemplateGO";

    [Stored] public int DirectionWay = 8;
    [Stored] public Transform? WayChild;
    /// <summary>Spreads the copies over <see cref="SpreadAngle"/> degrees instead of the full circle.</summary>
    [Stored] public bool UseSpreadDirection;
    [Stored] public int SpreadAngle = 120;

    readonly Dictionary<string, GameObject> m_FxTemplateMap = [];
    /// <summary>The rotations of the copies that are still to come.</summary>
    readonly Queue<Quaternion> m_ChildEffectInfo = new();
    Transform? m_EffectRootTransform;
    string wayChildNameInTemplate = "";
    bool m_IsCreated;

    protected override void OnEnabled()
    {
        if (!m_IsCreated) CreateWayMotion();
    }

    public void CreateWayMotion()
    {
        // A child that carried this component would copy itself without end.
        if (WayChild == null || Transform.IsChildOf(WayChild))
        {
            Log.Info("WayChild is Null!");
            return;
        }
        if (WayChild.Name.Length == 0) WayChild.Name = "WayRoot";
        wayChildNameInTemplate = WayChild.Name + TemplateSuffix;
        m_EffectRootTransform = WayChild.Parent;
        m_IsCreated = true;
        AddToTemplatePool(WayChild.GameObject);
        float heading = WayChild.LocalEulerAngles.Y;
        foreach (float turn in Turns()) m_ChildEffectInfo.Enqueue(Angles.FromEuler(new(0, heading + turn, 0)));
    }

    /// <summary>
    /// Degrees from the child's own heading. Steps are whole degrees. The child itself is one way of a full circle, but not of a spread.
    /// </summary>
    IEnumerable<float> Turns()
    {
        int ways = DirectionWay;
        if (ways < 1) return [];
        if (!UseSpreadDirection) return Enumerable.Range(1, ways - 1).Select(i => (float)(360 / ways * i));
        int step = SpreadAngle / ways;
        float centring = ways % 2 == 0 ? step / 2f : 0;
        return Enumerable.Range(0, ways).Select(i => centring + step * (i - ways / 2));
    }

    /// <summary>False without an object, and when it has a template already.</summary>
    public bool AddToTemplatePool(GameObject? go)
    {
        if (go == null || m_FxTemplateMap.ContainsKey(go.Name + TemplateSuffix)) return false;
        string name = go.Name + TemplateSuffix;
        if (Transform.Find(name)?.GameObject is { } template) template.Active = false;
        else
        {
            template = go.Clone(Transform);
            template.Name = name;
            template.Active = false;
            GameObject.GetInParents<EffectBody>()?.Adopt(template);
        }
        m_FxTemplateMap.Add(name, template);
        return true;
    }

    public GameObject? CloneFromTemplate(string name)
    {
        var copy = m_FxTemplateMap.GetValueOrDefault(name).OrNull()?.Clone();
        copy?.Name = name;
        return copy;
    }

    /// <summary>Puts an object beside the child.</summary>
    public bool RecoverGameObject(Transform? transform, Vector3 localPosition, Quaternion localRotation)
    {
        if (transform == null) return false;
        transform.SetParent(m_EffectRootTransform, keepWorld: false);
        transform.LocalPosition = localPosition;
        transform.LocalRotation = localRotation;
        return true;
    }

    protected override void OnUpdate()
    {
        if (!m_ChildEffectInfo.TryDequeue(out var rotation) || WayChild == null || CloneFromTemplate(wayChildNameInTemplate) is not { } copy) return;
        RecoverGameObject(copy.Transform, WayChild.LocalPosition, rotation);
        Hierarchy.SetLayer(copy, WayChild.GameObject.Layer);
        copy.Active = true;
        copy.GetInParents<EffectBody>()?.Adopt(copy);
    }
}
