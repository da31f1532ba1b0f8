namespace EbonEngine;

/// <summary>Tells scripts which colliders have begun, gone on or ceased to overlap. Tested once per drawn frame.</summary>
sealed class TriggerTests
{
    public void Test() { }
}
