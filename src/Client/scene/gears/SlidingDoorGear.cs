using EbonEngine;

namespace Client.World;

/// <summary>The trigger that holds a door open while the main role is in it. The door is the first at or below its parent.</summary>
public sealed partial class SlidingDoorGear : GearParent
{
    public SlidingDoor? door;

    public bool autoProcess { get; set; }

    public void MoveDoorBegin() => autoProcess = false;

    protected override void OnStart()
    {
        ID = 0;
        autoProcess = triggleEnable = true;
        gearType = "SlidingDoorGear";
        door = Transform.Parent?.GameObject.GetInChildren<SlidingDoor>();
    }

    protected override void OnTriggerEnter(GameObject other)
    {
        if (door == null || !triggleEnable || MainRoleOf(other) is null) return;
        door.MoveOpen();
        autoProcess = false;
    }

    protected override void OnTriggerExit(GameObject other)
    {
        if (door == null || MainRoleOf(other) is null) return;
        door.MoveClose();
        autoProcess = true;
    }
}
