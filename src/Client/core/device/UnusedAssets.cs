using EbonEngine;

namespace Client.Core;

/// <summary>
/// Unloading unreferenced assets is costly, so code that releases assets only marks it here as needed. The main component
/// acts on the mark.
/// </summary>
static class UnusedAssets
{
    public static bool Marked { get; private set; }
    /// <summary>The total weight of the marks so far. It is only logged: nothing compares it with <see cref="Threshold"/>.</summary>
    public static int Weight { get; private set; }
    public static int Threshold { get; set; } = 100000;
    /// <summary>When the mark was last cleared or checked, in seconds since start-up. Garbage collection alone does not count.</summary>
    public static float mLastGcTime;

    /// <summary>Ignored while a scene loads: the load ends with its own unloading.</summary>
    public static void Mark(int weight)
    {
        if (SceneLoading.InProgress) return;
        Marked = true;
        Weight += weight;
    }

    public static void ClearMark()
    {
        Marked = false;
        Weight = 0;
        mLastGcTime = Time.RealNow;
    }

    /// <summary>Unloads now, and collects garbage in the next frame.</summary>
    public static void Unload()
    {
        ClearMark();
        Routines.Start(IUnloadUnusedAssets());
    }

    public static void CollectGarbage()
    {
        GC.Collect();
        JLog.Log("KeyPath: YclientProxy do gc.collect !");
    }

    static IEnumerator<Wait?> IUnloadUnusedAssets()
    {
        JLog.Log("KeyPath: Do UnloadUnusedAssets!");
        AssetBundle.CollectUnused();
        yield return null;
        GC.Collect();
        ClearMark();
    }
}
