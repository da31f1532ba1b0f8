using EbonEngine;

namespace Client.World;

/// <summary>The cached configuration of one 2D map. Either part may be absent.</summary>
sealed class SceneConfigData
{
    /// <summary>The map file, not yet parsed.</summary>
    public byte[]? obstacleInfo;
    public List<PrefabTransformInfoProto>? componentInfo;

    /// <summary>Seconds since the start.</summary>
    public float lastUsedTime { get; private set; } = Time.RealNow;

    public void RefreshLastUseTime() => lastUsedTime = Time.RealNow;
}
