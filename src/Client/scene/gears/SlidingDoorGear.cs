namespace Client.World;

/// <summary>The trigger that holds a door open while the main role is in it. The door is the first at or below its parent.</summary>
public sealed partial class SlidingDoorGear : MainRoleTrigger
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

    private protected override void OnEntered()
    {
        if (door == null || !triggleEnable) return;
        door.MoveOpen();
        autoProcess = false;
    }

    private protected override void OnLeft()
    {
        if (door == null) return;
        door.MoveClose();
        autoProcess = true;
    }
}
