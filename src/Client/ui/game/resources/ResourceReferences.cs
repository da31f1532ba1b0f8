using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// Reference counts of UI resources. A scene object holds at most one reference: to the first resource it asked for, until
/// it releases that.
/// </summary>
sealed class ResourceReferences
{
    readonly Dictionary<GameObject, RemoveResInfo> ResObjRefMap = new(1100);
    /// <summary>Keyed by type as well: an atlas and an icon bundle may have the same name.</summary>
    readonly Dictionary<(ResourceType, string), RemoveResInfo> RemoveResInfoMap = new(100);

    /// <summary>Without an object nothing is counted, but the resource gets a record and expires unless it is referenced in time.</summary>
    public void AddResRefMap(GameObject? obj, string name, ResourceType sType)
    {
        if (obj is not null && ResObjRefMap.ContainsKey(obj)) return;
        if (!RemoveResInfoMap.TryGetValue((sType, name), out var record))
            RemoveResInfoMap.Add((sType, name), record = new(name, sType) { time = Time.RealNow });
        if (obj == null) return;
        ResObjRefMap.Add(obj, record);
        record.count++;
        record.time = float.MaxValue;
    }

    /// <summary>Drops the object's reference; the name is not used.</summary>
    public void ReduceResRefCount(GameObject? obj, string name)
    {
        if (obj is null || !ResObjRefMap.Remove(obj, out var record) || record.count == 0) return;
        record.count--;
        if (record.count == 0) record.time = Time.RealNow;
    }

    public Dictionary<GameObject, string> GetResObjRefMap() => ResObjRefMap.ToDictionary(static pair => pair.Key, static pair => pair.Value.name);

    /// <summary>Lets a forced <see cref="TakeExpired"/> take every record.</summary>
    public void ResetCounts()
    {
        foreach (var record in RemoveResInfoMap.Values) record.count = 0;
    }

    /// <summary>Moves the records that have been unreferenced for their cache time to a list: icons, then atlases, then dynamic bundles.</summary>
    /// <param name="force">Ignores the cache times.</param>
    public void TakeExpired(List<RemoveResInfo> expired, Func<ResourceType, float> cacheTime, bool force)
    {
        // An object that was never active does not report its destruction.
        foreach (var target in ResObjRefMap.Keys)
            if (target == null) ReduceResRefCount(target, "");

        float now = Time.RealNow;
        foreach (var (key, record) in RemoveResInfoMap)
        {
            bool isCached = !force && now - record.time < cacheTime(record.resourceType);
            if (record.count != 0 || isCached) continue;
            RemoveResInfoMap.Remove(key);
            expired.Add(record);
        }
        expired.Sort(static (a, b) => ReleaseOrder(a.resourceType) - ReleaseOrder(b.resourceType));
    }

    static int ReleaseOrder(ResourceType type) => type switch
    {
        ResourceType.Type_Atlas => 1,
        ResourceType.Type_DynamicAtlas => 2,
        _ => 0,
    };
}
