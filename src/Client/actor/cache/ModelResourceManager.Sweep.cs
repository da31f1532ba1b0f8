using Client.Core;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

// Releases unreferenced assets. A sweep lists the expired entries once, and the following frames release one each.
partial class ModelResourceManager
{
    /// <summary>Seconds of game time between two sweeps.</summary>
    const float mCheckIntervalTime = 5;
    /// <summary>A cache time so low that every entry is kept only for the minimum cache time.</summary>
    const float ShortestCacheTime = -1000;

    readonly Queue<(ResKey Key, ResValue Entry)> expired = new();
    float mCurDeltaTime;
    /// <summary>More entries may have expired, so the next frame does not wait for the interval.</summary>
    bool mImmediateCheck;

    protected override void OnUpdate()
    {
        mCurDeltaTime += Time.Delta;
        if (mImmediateCheck || mCurDeltaTime >= mCheckIntervalTime) Sweep(CommonConst.ModelResCacheTime);
    }

    /// <summary>Call it at a scene change or when memory is low: sweeps release no mesh holders, except those from before an update.</summary>
    public void ReleaseAllIdleMeshHolder()
    {
        foreach (var (key, entry) in mResMap)
        {
            if (key.resType != ObjectType || !IsIdleFor(entry, CommonConst.ModelResCacheTime + entry.extraCacheTime)) continue;
            mResMap.Remove(key);
            entry.Release();
        }
    }

    public void SubCacheTimeAfterChangeScene()
    {
        foreach (var entry in mResMap.Values)
            if (entry.refCount <= 0) entry.lastUseTime -= CommonConst.ModelResSubTimeAfterChangeScene;
    }

    /// <summary>Immediately releases what has been idle for the minimum cache time; a mesh holder only after its full cache time.</summary>
    public void ImmediateReleaseAllUnUsedCache()
    {
        ReleaseAllIdleMeshHolder();
        expired.Clear();
        Sweep(ShortestCacheTime);
    }

    /// <summary>With a cache time of 0 or less, one sweep releases everything that has expired.</summary>
    void Sweep(float cacheTime)
    {
        mCurDeltaTime = 0;
        mImmediateCheck = false;
        if (expired.Count == 0) ListExpired(cacheTime);
        while (!mImmediateCheck && expired.TryDequeue(out var next))
        {
            // It may have been referenced again since it was listed.
            if (!HasExpired(next.Entry, cacheTime) || !Remove(next.Key, next.Entry)) continue;
            Release(next.Key, next.Entry);
            mImmediateCheck = cacheTime > 0;
        }
    }

    void ListExpired(float cacheTime)
    {
        foreach (var (key, entry) in mResMap)
            if (key.resType != ObjectType && HasExpired(entry, cacheTime)) expired.Enqueue((key, entry));
        foreach (var (key, entry) in outdated)
            if (HasExpired(entry, cacheTime)) expired.Enqueue((key, entry));
    }

    /// <summary>False for an entry that has left the cache already, and may have been reused for another asset.</summary>
    bool Remove(ResKey key, ResValue entry)
    {
        if (mResMap.GetValueOrDefault(key) != entry) return outdated.Remove((key, entry));
        mResMap.Remove(key);
        if (entry.obj is Material material && !mMaterialTexturePropertyInfo.Remove(key.resName))
            JLog.LogError("{0} not Sub texture Ref Count ", material.Name);
        return true;
    }

    static bool HasExpired(ResValue entry, float cacheTime) =>
        IsIdleFor(entry, Math.Max(cacheTime + entry.extraCacheTime, CommonConst.ModelLeastResCacheTime));

    static bool IsIdleFor(ResValue entry, float seconds) => entry.refCount <= 0 && Time.RealNow - entry.lastUseTime >= seconds;

    void Release(ResKey key, ResValue entry)
    {
        if (entry.obj is Material material)
            foreach (var texture in Textures.Forget(material)) SubResRefCount(texture);
        // A mesh holder is shared with templates, and is unloaded when nothing uses it.
        if (key.resType != ObjectType) DestroyNow(entry.obj);
        foreach (var asset in entry.objs ?? []) DestroyNow(asset);
        entry.Release();
    }
}
