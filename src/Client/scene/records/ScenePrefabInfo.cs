using System.Numerics;

namespace Client.World;

/// <summary>The record of one object that is loaded into a scene, and of the gears to attach once it has loaded.</summary>
public sealed class ScenePrefabInfo
{
    /// <summary>The name of the bundle and of the object in it.</summary>
    public string prefabName = "";
    /// <summary>Its key among the loaded objects and in the area of interest.</summary>
    public int hashkey;
    /// <summary>The bundle's folder. Records of the type "gear" are loaded at once, others when a watcher comes near.</summary>
    public string prefabType = "";
    public double prefabPosition_x, prefabPosition_y, prefabPosition_z;
    public double prefabRotation_w = 1, prefabRotation_x, prefabRotation_y, prefabRotation_z;
    public double prefabScale_x = 1, prefabScale_y = 1, prefabScale_z = 1;
    public Dictionary<string, AttachedScriptInfo>? attachedScript;

    public Vector3 Position => new((float)prefabPosition_x, (float)prefabPosition_y, (float)prefabPosition_z);
    public Quaternion Rotation => new((float)prefabRotation_x, (float)prefabRotation_y, (float)prefabRotation_z, (float)prefabRotation_w);
    public Vector3 Scale => new((float)prefabScale_x, (float)prefabScale_y, (float)prefabScale_z);
}
