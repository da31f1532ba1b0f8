using Client.Core;
using EbonEngine;

namespace Client.World;

/// <summary>Decoded tiles by key. A hidden tile stays for a while, since the player often turns back.</summary>
sealed class TileCache
{
    readonly Dictionary<string, TileResCache> SceneResCache = [];
    float lastCacheTime;
    /// <summary>The last pass stopped at its limit, so the next frame runs another.</summary>
    bool immediateCheck;

    public int Count => SceneResCache.Count;

    public TileResCache? Find(string key) => SceneResCache.GetValueOrDefault(key);

    /// <summary>An entry that has a material stays as it is.</summary>
    public TileResCache AddTileResCache(string key, Material mat)
    {
        if (Find(key) is { material: not null } entry) return entry;
        Remove(key);
        return SceneResCache[key] = TileResCache.Create(mat);
    }

    /// <summary>For a change of the scene: starts the expiry timer of every tile in use. One that stays on screen is not released.</summary>
    public void ResetTileCache()
    {
        foreach (var entry in SceneResCache.Values)
            if (entry.releaseTime <= 0) entry.StartAgeing();
    }

    /// <summary>Runs in every frame and allocates nothing. Releases a few aged tiles at most.</summary>
    public void TryClearTileResCache()
    {
        float now = Time.RealNow;
        if (CheckLessMinCacheCount()) return;
        if (!immediateCheck && !CheckExceedCacheLimt() && now - lastCacheTime <= CommonConst.SceneTileResCheckTime) return;
        immediateCheck = false;
        lastCacheTime = now;
        float ageLimit = GetCacheTime();
        int released = 0;
        foreach (var (key, entry) in SceneResCache)
        {
            if (!entry.IsOlderThan(ageLimit, now)) continue;
            Remove(key);
            immediateCheck = ++released >= CommonConst.SceneTileReleaseNumPerFrame;
            if (immediateCheck) break;
        }
    }

    bool CheckLessMinCacheCount() => Count <= CommonConst.SceneTileResMinCacheCnt;
    bool CheckExceedCacheLimt() => Count >= CommonConst.SceneTileResMaxCacheCnt;
    float GetCacheTime() => CheckExceedCacheLimt() ? CommonConst.SceneTileResCacheTimeWhenCacheCntReachMax : CommonConst.SceneTileResCacheTime;

    /// <summary>For when the files may have changed.</summary>
    public void Outdate()
    {
        foreach (var entry in SceneResCache.Values) entry.IsOutdated = true;
    }

    public void Remove(string key)
    {
        if (SceneResCache.Remove(key, out var entry)) entry.Release();
    }
}
