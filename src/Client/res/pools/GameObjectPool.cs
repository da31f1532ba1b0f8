using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Inactive scene objects that wait to be used again, by the name of their template. What nobody asks for goes in small
/// steps. The pool destroys nothing itself: whatever it lets go is handed to its owner.
/// </summary>
/// <param name="releaser">Gets each object that leaves the pool for good.</param>
/// <param name="maxCacheCount">Objects at which the next one makes every key give up a third of its own.</param>
sealed partial class GameObjectPool(GameObjectPool.ReleaseCacheHandle releaser, int maxCacheCount)
{
    public delegate void ReleaseCacheHandle(GameObject released);

    readonly Dictionary<string, CachedObjectInfo> pool = [];
    /// <summary>In the order in which they were first cached.</summary>
    readonly List<string> poolKeyArray = [];
    /// <summary>Objects per pass, for keys whose owner has set it.</summary>
    readonly Dictionary<string, int> shrinkSpeed = [];
    readonly List<CachedObjectInfo> due = [];
    /// <summary>On their way to the owner, who hears of them when the pool is in order again: he may use it at once.</summary>
    readonly Queue<GameObject> leaving = new();

    float mLastUpdateTime = Time.RealNow;
    /// <summary>The last pass had more to release than one frame may.</summary>
    bool mImmediateCheck;

    public bool IsContainCacheInfo(string key) => pool.ContainsKey(key);
    public int GetCacheCountByKey(string key) => pool.TryGetValue(key, out var cache) ? cache.Count : 0;
    public IReadOnlyList<string> GetPoolKeyList() => poolKeyArray;

    /// <summary>False for an object that this key holds already; the caller keeps what is refused.</summary>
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
            foreach (var trimmed in pool.Values) trimmed.Shrink(trimmed.Count / 3, leaving);
        cache.Add(value);
        Release();
        return true;
    }

    /// <summary>Takes out the object that has waited longest, so that all get their turn.</summary>
    public GameObject? TryHitCache(string? key) => key is not null && pool.TryGetValue(key, out var cache) ? cache.Take() : null;

    /// <summary>Lets idle model objects learn a split clip that was loaded after they were cached.</summary>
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
        cache.Release(leaving);
    }

    void Release()
    {
        while (leaving.TryDequeue(out var gone)) releaser(gone);
    }
}
