using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// A pool of inactive scene objects, keyed by template name. Unused objects are evicted gradually. The pool destroys nothing
/// itself: it passes evicted objects to its owner.
/// </summary>
/// <param name="releaser">Called for each evicted object.</param>
/// <param name="maxCacheCount">At this many objects, adding another evicts a third of every key's objects.</param>
sealed partial class GameObjectPool(GameObjectPool.ReleaseCacheHandle releaser, int maxCacheCount)
{
    public delegate void ReleaseCacheHandle(GameObject released);

    readonly Dictionary<string, CachedObjectInfo> pool = [];
    /// <summary>In the order in which they were first cached.</summary>
    readonly List<string> poolKeyArray = [];
    /// <summary>Evictions per pass, for keys that have a custom rate.</summary>
    readonly Dictionary<string, int> shrinkSpeed = [];
    readonly List<CachedObjectInfo> due = [];
    /// <summary>Evicted objects. The releaser gets them only when the pool is consistent again, since it may call back in.</summary>
    readonly Queue<GameObject> evicted = new();

    float mLastUpdateTime = Time.RealNow;
    /// <summary>The last pass reached the per-frame limit, so the next runs without delay.</summary>
    bool mImmediateCheck;

    public bool IsContainCacheInfo(string key) => pool.ContainsKey(key);
    public int GetCacheCountByKey(string key) => pool.TryGetValue(key, out var cache) ? cache.Count : 0;
    public IReadOnlyList<string> GetPoolKeyList() => poolKeyArray;

    /// <summary>Returns false if the key already holds the object. The caller still owns a rejected object.</summary>
    public bool AddCache(string? key, GameObject? value)
    {
        if (string.IsNullOrEmpty(key) || value == null) return false;
        if (!pool.TryGetValue(key, out var cache))
        {
            cache = CachedObjectInfo.Rent(key);
            pool.Add(key, cache);
            poolKeyArray.Add(key);
        }
        if (cache.Contains(value)) return false;
        if (TotalCount >= maxCacheCount)
            foreach (var trimmed in pool.Values) trimmed.Shrink(trimmed.Count / 3, evicted);
        cache.Add(value);
        Release();
        return true;
    }

    /// <summary>Removes and returns the key's oldest object.</summary>
    public GameObject? TryHitCache(string? key) => key is not null && pool.TryGetValue(key, out var cache) ? cache.Take() : null;

    /// <summary>Binds a newly loaded split clip to the key's idle model objects.</summary>
    public void AddAnimClipToAllPoolGameobject(string key, AnimationClip clip)
    {
        if (!pool.TryGetValue(key, out var cache)) return;
        foreach (var idle in cache.Objects) SplitClips.Bind(idle, clip);
    }

    public void ClearCacheByKey(string key)
    {
        if (pool.TryGetValue(key, out var cache)) Drop(cache);
        Release();
    }

    public void ClearAllCache()
    {
        while (poolKeyArray.Count > 0) Drop(pool[poolKeyArray[^1]]);
        Release();
    }

    int TotalCount
    {
        get
        {
            int total = 0;
            foreach (var cache in pool.Values) total += cache.Count;
            return total;
        }
    }

    void Drop(CachedObjectInfo cache)
    {
        pool.Remove(cache.Key);
        poolKeyArray.Remove(cache.Key);
        cache.Release(evicted);
    }

    void Release()
    {
        while (evicted.TryDequeue(out var evictedObject)) releaser(evictedObject);
    }
}
