using System.Numerics;
using Client.Actor;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A gear whose trigger notices the main role. He enters by touching the trigger and is inside until he has moved out of it: one who is
/// hidden, mounts or changes clothes stays, while one who is destroyed, or goes while the gear is hidden, has left.
/// </summary>
public abstract partial class MainRoleTrigger : GearParent
{
    /// <summary>Units that a role may drift without touching the trigger. It covers the rounding while a lift carries him.</summary>
    const float Drift = 0.1f;

    /// <param name="Place">His position relative to the trigger when he last touched it.</param>
    private protected readonly record struct Visitor(int ModelId, Vector3 Place)
    {
        /// <summary>Null when it has been destroyed; models are pooled, their ids are not.</summary>
        public ModelData? Model => ModelDataManager.Instance.GetModelData(ModelId);
    }

    /// <summary>Those who are inside.</summary>
    private protected readonly List<Visitor> avatars = [];

    private protected abstract void OnEntered();
    private protected abstract void OnLeft();
    /// <summary>When false, nobody enters or leaves.</summary>
    private protected virtual bool IsWatching => true;

    protected override void OnTriggerEnter(GameObject other)
    {
        CheckWhoLeft(); // the one who enters may replace him
        if (!IsWatching || MainRoleOf(other) is not { } role || avatars.Exists(visitor => visitor.Model == role)) return;
        avatars.Add(new(role.GetId(), PlaceOf(role)));
        OnEntered();
    }

    protected override void OnTriggerExit(GameObject other) => CheckWhoLeft();
    /// <summary>No exit is reported for a destroyed object, nor to a disabled gear.</summary>
    protected override void OnUpdate() => CheckWhoLeft();

    private protected void CheckWhoLeft()
    {
        if (!IsWatching) return;
        for (int i = avatars.Count - 1; i >= 0; i--)
        {
            if (IsInside(i)) continue;
            avatars.RemoveAt(i);
            OnLeft();
        }
    }

    bool IsInside(int index)
    {
        if (avatars[index].Model is not { } role) return false;
        var now = PlaceOf(role);
        bool touches = Touches(role.GetInstance().InstanceObject) || Touches(role.GetRootObj());
        if (touches) avatars[index] = avatars[index] with { Place = now };
        return touches || Vector3.Distance(now, avatars[index].Place) < Drift;
    }

    /// <summary>Hidden colliders count too.</summary>
    bool Touches(GameObject? body)
    {
        if (body?.Get<BoxCollider>() is not { } box) return false;
        foreach (var component in GameObject.Components)
            if (component is BoxCollider own && own.Overlaps(box)) return true;
        return false;
    }

    Vector3 PlaceOf(ModelData role) => role.Placement.ShownPosition - Transform.Position;
}
