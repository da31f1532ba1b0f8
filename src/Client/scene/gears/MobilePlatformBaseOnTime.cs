using EbonEngine;

namespace Client.World;

/// <summary>A kind of lift that scene content may name. Nothing starts its trips, so it stays where it is.</summary>
public sealed partial class MobilePlatformBaseOnTime : MobilePlatform
{
    [Stored] public int waitTime;
    public uint defaultWaitTime;

    protected override void OnStart()
    {
        gearType = "MobliPlatformBaseOnTime";
        Assemble();
        defaultWaitTime = (uint)waitTime;
    }

    public override void WaitForPassenger() => PlaceDoors();
}
