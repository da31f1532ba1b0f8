using Client.Core;
using EbonEngine;
using Google.Protobuf;

namespace Client.World;

/// <summary>The map files and component lists of recently visited 2D maps, so that a return needs neither bundle.</summary>
sealed class SceneConfigCache
{
    /// <summary>The text asset of a component bundle.</summary>
    public const string ComponentAsset = "component_info";

    readonly Dictionary<string, SceneConfigData> maps = [];
    float lastSceneConfigCheckTime;
    /// <summary>An update has come since. The present map may still need what was read for it.</summary>
    bool isOutdated;

    public int Count => maps.Count;

    /// <param name="configInfo">Null forgets the map file.</param>
    public void AddSceneObstacleConfigToCache(string sceneName, byte[]? configInfo) => EntryOf(sceneName).obstacleInfo = configInfo;
    public void AddSceneComponentConfigToCache(string sceneName, List<PrefabTransformInfoProto> configInfo) => EntryOf(sceneName).componentInfo = configInfo;

    /// <summary>Parses a component list and stores it. A damaged one is logged and returns false.</summary>
    public bool TryAddComponentList(string sceneName, byte[] bytes)
    {
        try
        {
            AddSceneComponentConfigToCache(sceneName, PrefabTransformInfoProto.ReadList(bytes));
            return true;
        }
        catch (InvalidProtocolBufferException e)
        {
            JLog.LogError("The component list of scene {0} is damaged: {1}", sceneName, e.Message);
            return false;
        }
    }

    public byte[]? GetSceneObstacleConfigFromCache(string? sceneName) => Use(sceneName)?.obstacleInfo;
    public List<PrefabTransformInfoProto>? GetSceneComponentConfigFromCache(string? sceneName) => Use(sceneName)?.componentInfo;

    /// <summary>Evicts maps that have not been used for a long time, unless the cache is small or was checked recently.</summary>
    public void TryClearSceneConfigCache()
    {
        float now = Time.RealNow;
        if (now - lastSceneConfigCheckTime < CommonConst.SceneConfigCheckTime || maps.Count < CommonConst.SceneConfigMinCachecCnt) return;
        lastSceneConfigCheckTime = now;
        foreach (var (name, config) in maps)
            if (now - config.lastUsedTime >= CommonConst.SceneConfigCacheTime) maps.Remove(name);
    }

    /// <summary>For when the files may have changed: the next scene change reads them again.</summary>
    public void Outdate() => isOutdated = true;

    public void ForgetOutdated()
    {
        if (isOutdated) maps.Clear();
        isOutdated = false;
    }

    SceneConfigData EntryOf(string sceneName) => maps.GetValueOrDefault(sceneName) ?? (maps[sceneName] = new());

    SceneConfigData? Use(string? sceneName)
    {
        var config = sceneName is null ? null : maps.GetValueOrDefault(sceneName);
        config?.RefreshLastUseTime();
        return config;
    }
}
