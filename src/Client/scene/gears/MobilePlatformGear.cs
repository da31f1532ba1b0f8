using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>The trigger on a child of a lift that notices the main role and carries it along.</summary>
public sealed partial class MobilePlatformGear : MainRoleTrigger
{
    public MobilePlatform? platform;

    protected override void OnStart()
    {
        ID = 0;
        gearType = "MobilePlatformGear";
        platform = Transform.Parent?.Get<MobilePlatform>();
        triggleEnable = true;
    }

    private protected override bool IsWatching => triggleEnable;

    private protected override void OnEntered()
    {
        MobilePlatform.Report(ID, MobilePlatform.LiftState.Boarded);
        platform.OrNull()?.OnPassengerEnter();
    }

    private protected override void OnLeft() => platform.OrNull()?.OnPassengerExit();

    protected override void OnTriggerStay(GameObject other)
    {
        if (triggleEnable && MainRoleOf(other) is not null) platform.OrNull()?.OnPassengerStay();
    }

    /// <summary>Call before the platform moves by this distance.</summary>
    public void OnPlatformMove(Vector3 distance)
    {
        CheckWhoLeft();
        foreach (var rider in avatars) rider.Model?.Placement.MoveWith(Transform, distance);
    }
}
