using EbonEngine;

namespace Client.World;

/// <summary>A gear that a record adds to an object of the scene, with its saved values.</summary>
public struct AttachedScriptInfo(string name)
{
    /// <summary>The allowed gear types. Records are data, so they must not name arbitrary classes.</summary>
    static readonly Dictionary<string, Type> gearKinds = new[]
    {
        typeof(GearParent), typeof(TreadAboveGear), typeof(GearControlTrigger),
        typeof(MobilePlatform), typeof(MobilePlatformBaseOnAvatar), typeof(MobilePlatformBaseOnTime), typeof(MobilePlatformDoor), typeof(MobilePlatformGear),
        typeof(SlidingDoor), typeof(SlidingDoorGear), typeof(SlidingDoorGroupGear), typeof(AutoGateDoor), typeof(AutoGateGear),
    }.ToDictionary(static kind => kind.Name);

    /// <summary>The gear's class.</summary>
    public string scriptName = name;
    /// <summary>The object's path below the scene root.</summary>
    public string GameObjectPathName = "";
    public Dictionary<string, double> floatProp = [];
    public Dictionary<string, int> intProp = [];
    public Dictionary<string, bool> boolProp = [];
    public Dictionary<string, SimpleVecto3> vector3Prop = [];

    /// <summary>Throws when the name is not a gear type.</summary>
    internal readonly void AttachTo(GameObject target)
    {
        if (!gearKinds.TryGetValue(scriptName, out var kind)) throw new InvalidDataException($"there is no kind of gear called '{scriptName}'");
        var gear = (GearParent)target.Add(kind)!;
        foreach (var (prop, value) in floatProp) gear.SetFloatPropValue(prop, (float)value);
        foreach (var (prop, value) in intProp) gear.SetIntPropValue(prop, value);
        foreach (var (prop, value) in boolProp) gear.SetBoolPropValue(prop, value);
        foreach (var (prop, value) in vector3Prop) gear.SetVector3PropValue(prop, value.ToVector3());
    }
}
