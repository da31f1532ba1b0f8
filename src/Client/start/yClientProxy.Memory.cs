using Client.Actor;
using Client.Core;
using Client.Fx;
using Client.GameUI;
using Client.Script;
using EbonEngine;

namespace Client.Start;

// Unloads unreferenced assets at long intervals, if any were released, and sooner when memory is low.
public sealed partial class yClientProxy
{
    /// <summary>Seconds between checks for unused assets. Read once: later changes by scripts have no effect.</summary>
    static readonly double mGCDelayTime = CommonConst.AutoHandleUnLoadUnusedAssetTime;

    /// <summary>When low memory last cleared the caches, in seconds since the start. 0 at first, so it clears none in the first minutes.</summary>
    internal static float mLastLowMemoryTime;

    /// <summary>Marks that there are assets to unload.</summary>
    public static void UnloadUnusedAssets(int weight) => UnusedAssets.Mark(weight);
    public static void SetGCWeightThreshold(int threshold) => UnusedAssets.Threshold = threshold;

    /// <summary>Once per frame.</summary>
    internal static void CheckUnloadUnusedAssets()
    {
        float passed = Time.RealNow - UnusedAssets.mLastGcTime;
        if (passed < mGCDelayTime) return;
        UnusedAssets.mLastGcTime = Time.RealNow;
        if (!UnusedAssets.Marked) return;
        JLog.LogWarning("KeyPath: yClientProxy update do UnloadUnusedAssets and GC, mNeedUnloadUnusedAssetsWeight = {0}, deltaTime = {1} s",
            UnusedAssets.Weight, passed);
        DoUnloadUnusedAssets(false);
    }

    public static void DoUnloadUnusedAssets(bool OnlyDoGcCollect)
    {
        UnusedAssets.ClearMark();
        if (OnlyDoGcCollect) DoGCCollect();
        else UnusedAssets.Unload();
    }

    public static void DoGCCollect() => UnusedAssets.CollectGarbage();

    void OnLowMemory()
    {
        int heap = (int)Ebon3DHelper.getNativeHeapAllocateSize();
        if (!CommonConst.HandleLowMemoryWarning)
        {
            JLog.Log("KeyPath: low memory, but scripts have switched its handling off. Current Memory : " + heap);
            return;
        }
        bool handle = Time.RealNow - mLastLowMemoryTime >= CommonConst.HandleLowMemoryWarningInterval;
        JLog.LogWarning("KeyPath: low memory, assets are unloaded and garbage is collected. Current Memory ={0}, handle={1} ", heap, handle);
        JLog.LogWarning("KeyPath: low memory, assets are unloaded and garbage is collected. Current VirtualSize  Memory : "
            + Ebon3DHelper.getNativeVirtualSize());
        if (handle)
        {
            mLastLowMemoryTime = Time.RealNow;
            ImmediateClearCache();
            DoUnloadUnusedAssets(false);
        }
        LuaScriptMgr.Instance.LuaGC();
    }

    /// <summary>Clears the caches. Each call also halves their retention times, down to a minimum.</summary>
    public static void ImmediateClearCache()
    {
        PoolManager.Instance.ClearAllCache(false);
        FxManager.Instance.ReleaseAllCacheEffectTexture();
        UIResourceManager.instance.TryUnloadUIResouce(true);
        TemplateFactoryManager.GetInstance().ImmediateReleaseAllUnUsedFactory();
        ModelResourceManager.instance.ImmediateReleaseAllUnUsedCache();
        CommonConst.TemplateFactoryCacheTime = Math.Max(CommonConst.TemplateFactoryCacheTime / 2, 15);
        CommonConst.ModelResCacheTime = Math.Max(CommonConst.ModelResCacheTime / 2, 15);
        var quality = HardWareQuality.GetQualityInfo();
        quality.mWornTime = Math.Max(quality.mWornTime / 2, 60);
        CommonConst.SceneTileResMaxCacheCnt = Math.Min(CommonConst.SceneTileResMaxCacheCnt, 40);
        CommonConst.SceneTileResMinCacheCnt = Math.Min(CommonConst.SceneTileResMaxCacheCnt, 20);   // even if it was lower
    }
}
