using System.Numerics;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Stays on the root of an effect object through all its uses. It records the object's initial state, and notifies the instance when
/// the object is activated or deactivated, whichever ancestor caused it. It gets no per-frame calls.
/// </summary>
sealed partial class EffectBody : Behaviour
{
    /// <summary>The root first.</summary>
    readonly List<PartSnapshot> snapshots = [];

    /// <summary>The instance that uses the object; null while it is pooled.</summary>
    internal ParticleInstance? User { get; set; }
    /// <summary>The root's local scale in the template; its rotation likewise.</summary>
    internal Vector3 OriginScale => snapshots[0].Scale;
    internal Quaternion OriginRotation => snapshots[0].Rotation;

    /// <summary>The first call for an object takes its snapshot.</summary>
    internal static EffectBody Of(GameObject effect)
    {
        var body = effect.GetOrAdd<EffectBody>();
        if (body.snapshots.Count == 0) body.Remember(effect);
        return body;
    }

    /// <summary>Makes an object that the effect has created below its root a permanent part of it.</summary>
    internal void Adopt(GameObject part)
    {
        if (snapshots.Count == 0) return;
        Remember(part);
        User?.OnPartsAdded();
    }

    /// <summary>
    /// Deactivates the object and undoes what its last user did. False when that is impossible, because parts were removed or moved or
    /// other objects are attached to it: it must not be pooled then.
    /// </summary>
    internal bool TryReset()
    {
        GameObject.Active = false;
        if (!HasOriginalParts()) return false;
        for (int i = 0; i < snapshots.Count; i++) snapshots[i].Restore(withActivity: i > 0);
        return true;
    }

    bool HasOriginalParts()
    {
        int children = 0;
        for (int i = 0; i < snapshots.Count; i++)
        {
            if (!snapshots[i].IsIntact || i > 0 && !snapshots[i].HasSameParent) return false;
            children += snapshots[i].ChildCount;
        }
        return children == snapshots.Count - 1;
    }

    void Remember(GameObject part)
    {
        snapshots.Add(new(part));
        foreach (var child in part.Transform.Children) Remember(child.GameObject);
    }

    protected override void OnEnabled() => User?.UpdateBudget();
    protected override void OnDisabled() => User?.UpdateBudget();
}
