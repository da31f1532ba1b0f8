/*
 * Adds gear components by name to a bare object, steps the stage, and checks the reported gearType
 * and that the holder stays put.
 */
using Client.World;
using EbonEngine;

namespace World.Tests;

/// <summary>Gear kinds that scene content may contain although they do nothing.</summary>
[TestClass(DisableParallelization = true)]
public sealed class InertGearTests
{
    /// <summary>
    /// The second text is what gearType must hold; in the last two rows it differs from the
    /// component's name, so keep the spelling.
    /// </summary>
    [Theory]
    [InlineData("AutoGateDoor", "AutoGateDoor")]
    [InlineData("AutoGateGear", "AutoGateGear")]
    [InlineData("GearControlTrigger", "GearEventTrigger")]
    [InlineData("MobilePlatformBaseOnTime", "MobliPlatformBaseOnTime")]
    public void An_inert_gear_starts_on_a_bare_object_and_stays_in_place(string component, string gearType)
    {
        using var client = new Installation();
        var holder = new GameObject("gear");
        // A position off the origin also exposes a reset to zero.
        holder.Transform.Position = System.Numerics.Vector3.One;
        var gear = (GearParent)Client.Core.EbonInterfaceAdapter.AddChildComp(component, holder)!;
        client.Stage.Step(5, delta: 1);
        Assert.Equal(gearType, gear.gearType);
        Assert.Equal(System.Numerics.Vector3.One, holder.Transform.Position);
    }
}
