using Client.Core;
using EbonEngine;

namespace Client.GameUI;

// Who shows what. A scene object counts for one resource at a time: for the first it asked for, until it lets go of it.
public sealed partial class UIResourceManager
{
    static float cacheTime = 60;

    /// <summary>Where each object counts.</summary>
    readonly Dictionary<GameObject, RemoveResInfo> ResObjRefMap = new(1100);
    /// <summary>An atlas and a bundle of icons may have the same name.</summary>
    readonly Dictionary<(ResourceType, string), RemoveResInfo> RemoveResInfoMap = new(100);

    public static float MinResCacheTime = 60, MaxResCacheTime = 180;
    /// <summary>Seconds for which a bundle of icons is kept. Its icons stay as long as they are shown.</summary>
    public static float IconCacheTime = 5;
    public static float DynamicCacheTime = 5;
    /// <summary>Kept for scripts.</summary>
    public static int ForceUnloadCnt = 5;

    /// <summary>Seconds for which an atlas or an icon stays when nothing shows it.</summary>
    public static float ResCacheTime
    {
        get => cacheTime;
        set
        {
            cacheTime = Math.Min(Math.Max(value, MinResCacheTime), MaxResCacheTime);
            JLog.Log("Set Atlas Cache Time={0}", cacheTime);
        }
    }

    internal static float GetResCacheTime(ResourceType type) => type switch
    {
        ResourceType.Type_Icon => IconCacheTime,
        ResourceType.Type_DynamicAtlas => DynamicCacheTime,
        _ => ResCacheTime,
    };

    /// <summary>A time that is missing is that of the key before it.</summary>
    internal static void ReadSettings()
    {
        float time = 0;
        MinResCacheTime = Read("EngineModule.atlas_min_cache");
        MaxResCacheTime = Read("EngineModule.atlas_max_cache");
        ResCacheTime = MinResCacheTime;
        IconCacheTime = Read("EngineModule.icon_cache");

        float Read(string key)
        {
            if (ClientInfo.HasConfig(key)) ClientInfo.ReadConfigFloat(key, ref time);
            return time;
        }
    }

    /// <summary>Without an object nobody is counted, but the resource is known from now on, and given back when nobody comes.</summary>
    internal void AddResRefMap(GameObject? obj, string name, ResourceType sType)
    {
        if (obj is not null && ResObjRefMap.ContainsKey(obj)) return;
        if (!RemoveResInfoMap.TryGetValue((sType, name), out var record))
            RemoveResInfoMap.Add((sType, name), record = new(name, sType) { time = Time.RealNow });
        if (obj == null) return;
        ResObjRefMap.Add(obj, record);
        record.count++;
        record.time = float.MaxValue;
    }

    /// <summary>The object lets go of whatever it counts for; the name plays no part.</summary>
    internal void ReduceResRefCount(GameObject? obj, string name)
    {
        if (obj is null || !ResObjRefMap.Remove(obj, out var record) || record.count == 0) return;
        record.count--;
        if (record.count == 0) record.time = Time.RealNow;
    }

    internal Dictionary<GameObject, string> GetResObjRefMap() => ResObjRefMap.ToDictionary(static pair => pair.Key, static pair => pair.Value.name);
}
