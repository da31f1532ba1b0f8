/*
 * Records the last command of each door, as the doors report it, and uses these records to settle
 * the collisions that their triggers pass to DoorCollide.
 */
namespace Client.World;

public enum SlidingDoorState { MovingOpen, MovingClose }

/// <summary>Keeps the doors below it from running through each other: an opening door that meets a closing one turns back.</summary>
public sealed partial class SlidingDoorGroupGear : GearParent
{
    public SlidingDoor[] doors = [];

    public Dictionary<SlidingDoor, SlidingDoorState> doorStates { get; set; } = [];

    protected override void OnStart()
    {
        gearType = "SlidingDoorGroupGear";
        doors = [.. GameObject.GetAllInChildren<SlidingDoor>()];
        // Equal starting states mean that two doors touching before any command are left alone.
        doorStates = doors.ToDictionary(static door => door, static _ => SlidingDoorState.MovingClose);
        triggleEnable = true;
    }

    /// <summary>
    /// The state outlasts the movement, so a fully open door also turns back when a closing one
    /// meets it.
    /// </summary>
    public void SetDoorOpen(SlidingDoor door) => doorStates[door] = SlidingDoorState.MovingOpen;
    public void SetDoorClose(SlidingDoor door) => doorStates[door] = SlidingDoorState.MovingClose;

    public void DoorCollide(SlidingDoor door1, SlidingDoor door2)
    {
        if (!doorStates.TryGetValue(door1, out var state1) || !doorStates.TryGetValue(door2, out var state2) || state1 == state2) return;
        var opening = state1 == SlidingDoorState.MovingOpen ? door1 : door2;
        opening.MoveClose();
        // MoveClose returns before reporting if the door has no motor; this records the state
        // regardless.
        SetDoorClose(opening);
    }
}
