using Client.Core;
using EbonEngine;

namespace Client.Res;

// Evicts the objects of long-unused keys, a few per pass.
sealed partial class GameObjectPool
{
    /// <summary>
    /// Sets the eviction rate so that the key's current objects are gone in about <paramref name="objectCount"/> passes.
    /// </summary>
    public void CalShrinkSpeed(string key, int objectCount)
    {
        if (objectCount != 0 && pool.TryGetValue(key, out var cache))
            shrinkSpeed[key] = Math.Max(1, Math.Min(cache.Count / objectCount, CommonConst.MaxGameObjectReleaseOneFrame));
    }

    /// <summary>Call every frame; a pass runs only at the quality level's interval.</summary>
    public void Update()
    {
        var quality = HardWareQuality.GetQualityInfo();
        float now = Time.RealNow;
        if (!mImmediateCheck && now - mLastUpdateTime < quality.mUpdateFrequency) return;
        mImmediateCheck = false;
        mLastUpdateTime = now;

        due.Clear();
        foreach (string key in poolKeyArray)
            if (now - pool[key].LastUseTime >= quality.mWornTime) due.Add(pool[key]);

        int released = 0;
        foreach (var cache in due)
        {
            int count = ReleaseCount(cache);
            cache.Shrink(count, evicted);
            if (cache.Count == 0) Drop(cache);
            released += count;
            if (released < CommonConst.MaxGameObjectReleaseOneFrame) continue;
            mImmediateCheck = true;
            break;
        }
        Release();
    }

    int ReleaseCount(CachedObjectInfo cache) =>
        shrinkSpeed.TryGetValue(cache.Key, out int set) && set > 0 ? set
        : cache.Count - 3 < 2 ? 1
        : Math.Min(CommonConst.MaxGameObjectReleaseOneFrame, (cache.Count - 3) / 2);
}
