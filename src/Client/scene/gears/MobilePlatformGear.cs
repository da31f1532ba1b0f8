using System.Numerics;
using Client.Actor;
using EbonEngine;

namespace Client.World;

/// <summary>The trigger on a child of a lift that notices the main role and carries it along.</summary>
public sealed partial class MobilePlatformGear : GearParent
{
    /// <summary>A model on board, with the object by which it touches the trigger.</summary>
    readonly record struct Passenger(ModelData Model, GameObject Body)
    {
        /// <summary>No exit is reported for a destroyed object, and models and their objects are pooled.</summary>
        public bool IsGone => Body == null || !ReferenceEquals(MainRoleOf(Body), Model);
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

    public void OnPlatformMove(Vector3 distance)
    {
        foreach (var passenger in avatars)
            if (!passenger.IsGone) passenger.Model.SetPositionByDistance(distance);
    }

    protected override void OnTriggerEnter(GameObject other)
    {
        if (!triggleEnable || MainRoleOf(other) is not { } model) return;
        // A model that has changed its object stays on board.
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
        for (int i = avatars.Count - 1; i >= 0; i--)
            if (ReferenceEquals(avatars[i].Body, other)) Alight(i);
    }

    /// <summary>A body that was destroyed in the last frame has had this frame's triggers to be replaced in.</summary>
    protected override void OnUpdate()
    {
        for (int i = avatars.Count - 1; i >= 0; i--)
            if (avatars[i].Body == null) Alight(i);
    }

    /// <summary>A disabled trigger hears of no exit. A rider who is still there when it returns enters again.</summary>
    protected override void OnDisabled()
    {
        for (int i = avatars.Count - 1; i >= 0; i--) Alight(i);
    }

    void Alight(int index)
    {
        avatars.RemoveAt(index);
        platform.OrNull()?.OnPassengerExit();
    }
}
