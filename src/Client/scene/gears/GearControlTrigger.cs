/*
 * Holds two stored values and a flag that starts cleared; its control methods have empty bodies,
 * so calling one changes no gear.
 */
using EbonEngine;

namespace Client.World;

/// <summary>A gear type that scene content may name. It does nothing.</summary>
public sealed partial class GearControlTrigger : GearParent
{
    [Stored] public int clientEventID;
    [Stored] public bool isTriggerRepeat;

    public bool hasTrigger { get; set; }

    protected override void OnStart()
    {
        hasTrigger = false;
        ID = 0;
        // Differs from the class name, so a comparison with gearType must use this string.
        gearType = "GearEventTrigger";
    }

    public void SetGearControl() { }
    public void SetGearControlEnable(uint gearID) { }
    public void SetGearControlDisable(uint gearID) { }
    public void SetGearControlStateOne(uint gearID) { }
    public void SetGearControlStateTwo(uint gearID) { }
}
