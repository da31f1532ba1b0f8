namespace Client.World;

/// <summary>A gear type that scene content may name. It finds the gates at and below its parent, and does nothing to them.</summary>
public sealed partial class AutoGateGear : GearParent
{
    public AutoGateDoor[] doors = [];

    protected override void OnStart()
    {
        gearType = "AutoGateGear";
        doors = [.. Transform.Parent?.GameObject.GetAllInChildren<AutoGateDoor>() ?? []];
        triggleEnable = true;
    }
}
