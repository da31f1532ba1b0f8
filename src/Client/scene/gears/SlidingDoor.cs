using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A door that slides open and shut. Its line on the path-finding map opens as soon as the door begins to open, and is
/// blocked again only when it has closed.
/// </summary>
public sealed partial class SlidingDoor : GearParent
{
    /// <summary>The world position of the open door.</summary>
    [Stored] public Vector3 target;
    /// <summary>The ends of its line; x and y are map points.</summary>
    [Stored] public Vector3 door_start_pos, door_end_pos;
    /// <summary>Units per second when it opens and when it closes; at least 1.</summary>
    [Stored] public float goSpeed = 2, comeSpeed = 1.5f;
    public SlidingDoorGroupGear? group;

    public Vector3 originalPosition { get; set; }
    public WexoSimpleMotor? motor { get; set; }
    /// <summary>The last command was to close.</summary>
    public bool close_gear_flag { get; set; }

    protected override void Init()
    {
        RegisterVector3PropFun(nameof(target), SetTarget);
        RegisterVector3PropFun(nameof(door_end_pos), SetEndPos);
        RegisterVector3PropFun(nameof(door_start_pos), SetStartPos);
    }

    public override List<string> GetNeedSaveVector3Prop() => [nameof(target), nameof(door_end_pos), nameof(door_start_pos)];

    public void SetTarget(Vector3 position) => target = position;
    public void SetEndPos(Vector3 point) => door_end_pos = point;
    public void SetStartPos(Vector3 point) => door_start_pos = point;

    protected override void OnStart()
    {
        gearType = "SlidingDoor";
        originalPosition = Transform.Position;
        group = GameObject.GetInParents<SlidingDoorGroupGear>();
        motor = GameObject.Add<WexoSimpleMotor>();
        motor.onMoveEnd = OnMoveEndCallBack;
        ID = 0;
        triggleEnable = true;
        close_gear_flag = false;
        goSpeed = Math.Max(goSpeed, 1);
        comeSpeed = Math.Max(comeSpeed, 1);
        BlockLine(true);
    }

    public void MoveOpen()
    {
        if (motor == null) return;
        BlockLine(false);
        close_gear_flag = false;
        motor.SetSpeed(goSpeed);
        motor.SetMoveTarget(target);
        group.OrNull()?.SetDoorOpen(this);
    }

    public void MoveClose()
    {
        if (motor == null) return;
        close_gear_flag = true;
        motor.SetSpeed(comeSpeed);
        motor.SetMoveTarget(originalPosition);
        group.OrNull()?.SetDoorClose(this);
    }

    public void OnMoveEndCallBack()
    {
        if (close_gear_flag) BlockLine(true);
    }

    protected override void OnTriggerEnter(GameObject other)
    {
        if (other.Get<SlidingDoor>() is { } door) group.OrNull()?.DoorCollide(this, door);
    }

    void BlockLine(bool blocked) => SetMapLine(door_start_pos.AsVector2(), door_end_pos.AsVector2(), blocked);
}
