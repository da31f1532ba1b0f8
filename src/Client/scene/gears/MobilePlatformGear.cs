using System.Numerics;
using Client.Actor;
using EbonEngine;

namespace Client.World;

/// <summary>
/// The trigger on a child of a lift that notices the main role and carries it along. A rider that is hidden or changes its object has
/// no collider for a while; it stays on board as long as it is inside the trigger's box.
/// </summary>
public sealed partial class MobilePlatformGear : GearParent
{
    /// <summary>How far a rider's feet may be below the box, in the box's units: it need not reach down to the floor.</summary>
    const float FloorMargin = 1;

    /// <param name="Body">The object by which the model touches the trigger; null while none does.</param>
    readonly record struct Passenger(ModelData Model, GameObject? Body)
    {
        /// <summary>No exit is reported for a destroyed object, and models and their objects are pooled.</summary>
        public bool IsTouching => Body != null && ReferenceEquals(MainRoleOf(Body), Model);
        public bool IsInScene => ReferenceEquals(ModelDataManager.Instance.GetModelData(Model.GetId()), Model) && Model.IsMainRole();
    }

    public MobilePlatform? platform;
    readonly List<Passenger> avatars = [];

    protected override void OnStart()
    {
        ID = 0;
        gearType = "MobilePlatformGear";
        platform = Transform.Parent?.Get<MobilePlatform>();
        triggleEnable = true;
    }

    /// <summary>The platform has moved by this distance already.</summary>
    public void OnPlatformMove(Vector3 distance)
    {
        foreach (var passenger in avatars)
            if (IsOnBoard(passenger, distance)) passenger.Model.SetPositionByDistance(distance);
    }

    protected override void OnTriggerEnter(GameObject other)
    {
        if (!triggleEnable || MainRoleOf(other) is not { } model) return;
        for (int i = 0; i < avatars.Count; i++)
        {
            if (!ReferenceEquals(avatars[i].Model, model)) continue;
            avatars[i] = new(model, other);
            return;
        }
        avatars.Add(new(model, other));
        MobilePlatform.Report(ID, MobilePlatform.LiftState.Boarded);
        platform.OrNull()?.OnPassengerEnter();
    }

    protected override void OnTriggerStay(GameObject other)
    {
        if (triggleEnable && MainRoleOf(other) is not null) platform.OrNull()?.OnPassengerStay();
    }

    protected override void OnTriggerExit(GameObject other)
    {
        if (!triggleEnable) return;
        for (int i = 0; i < avatars.Count; i++)
            if (ReferenceEquals(avatars[i].Body, other)) avatars[i] = avatars[i] with { Body = null };
    }

    protected override void OnUpdate()
    {
        for (int i = avatars.Count - 1; i >= 0; i--)
            if (!IsOnBoard(avatars[i], Vector3.Zero)) RemovePassenger(i);
    }

    /// <summary>A disabled trigger gets no exit event. A rider who is still inside when it is enabled again enters again.</summary>
    protected override void OnDisabled()
    {
        for (int i = avatars.Count - 1; i >= 0; i--) RemovePassenger(i);
    }

    /// <param name="lag">How far the platform has moved since the passenger was last carried.</param>
    bool IsOnBoard(Passenger passenger, Vector3 lag) => passenger.IsTouching || passenger.IsInScene && IsInBox(passenger.Model.GetPosition() + lag);

    bool IsInBox(Vector3 feet)
    {
        if (Get<BoxCollider>() is not { } box) return false;
        var offset = Transform.ToLocalPoint(feet) - box.Center;
        var half = box.Size / 2;
        return Math.Abs(offset.X) <= half.X && Math.Abs(offset.Z) <= half.Z && offset.Y <= half.Y && offset.Y >= -half.Y - FloorMargin;
    }

    void RemovePassenger(int index)
    {
        avatars.RemoveAt(index);
        platform.OrNull()?.OnPassengerExit();
    }
}
