using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>A gear type that scene content may name. It never moves.</summary>
public sealed partial class AutoGateDoor : GearParent
{
    [Stored] public Space coordinate;
    [Stored] public Vector3 doorOpened, doorClosed;
    [Stored] public int closeDelayTime;
    public uint closingID;

    protected override void OnStart()
    {
        closingID = uint.MaxValue;
        gearType = "AutoGateDoor";
    }

    public void Open() { }
    public void Close() { }
    public void MoveDoor(Vector3 target, Space coordinate) { }
}
