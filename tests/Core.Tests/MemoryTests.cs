/*
 * Checks when yClientProxy unloads unused assets, on a low-memory signal or at a periodic check,
 * by stepping the stage's clock and counting log lines. The timers and cache settings are static,
 * so the constructor zeroes the timers and Dispose restores the settings; otherwise one test would
 * influence the next.
 */
using Client.Core;
using Client.Script;
using Client.Start;
using EbonEngine;

namespace Core.Tests;

public sealed class MemoryTests : IDisposable
{
    readonly Installation client = new();

    public MemoryTests()
    {
        // Disabled, so the client does not start. Its coroutines and the low-memory handler still run.
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        UnusedAssets.mLastGcTime = 0;
        yClientProxy.mLastLowMemoryTime = 0;
    }

    public void Dispose()
    {
        CommonConst.TemplateFactoryCacheTime = 60;
        CommonConst.ModelResCacheTime = 60;
        CommonConst.HandleLowMemoryWarning = true;
        CommonConst.SceneTileResMaxCacheCnt = 50;
        CommonConst.SceneTileResMinCacheCnt = 25;
        HardWareQuality.mLowQuality = new();
        client.Dispose();
        LuaScriptMgr.Instance.Destroy();
    }

    void SignalLowMemory()
    {
        // The handler's work is finished only by stepping the stage, so a signal alone would not
        // show in the log.
        client.Stage.Window.RunLowOnMemory();
        client.Stage.Step();
    }

    int Unloads => client.LogLines.Count(line => line == "KeyPath: Do UnloadUnusedAssets!");

    [Fact]
    public void Low_memory_unloads_assets_and_shortens_the_lifetimes_of_caches_at_most_once_in_its_interval()
    {
        CommonConst.TemplateFactoryCacheTime = 20;
        client.Stage.Step(delta: 100);
        // Too early: only about 100 has passed since the zeroed timers. The signal at about 400
        // unloads, and the one 10 later is ignored again.
        SignalLowMemory();
        Assert.Equal(0, Unloads);

        client.Stage.Step(delta: 300);
        SignalLowMemory();
        client.Stage.Step(delta: 10);
        SignalLowMemory();
        Assert.Equal(1, Unloads);
        // The 60 is halved to 30, but the 20 becomes 15 and not 10.
        Assert.Equal((15, 30, 90), (CommonConst.TemplateFactoryCacheTime, CommonConst.ModelResCacheTime, HardWareQuality.GetQualityInfo().mWornTime));
        Assert.Equal((40, 20), (CommonConst.SceneTileResMaxCacheCnt, CommonConst.SceneTileResMinCacheCnt));

        // Enough time passes again, so only this switch can hold back the second unloading.
        CommonConst.HandleLowMemoryWarning = false;
        client.Stage.Step(delta: 300);
        SignalLowMemory();
        Assert.Equal(1, Unloads);
    }

    [Fact]
    public void Marked_assets_are_unloaded_at_the_next_periodic_check()
    {
        yClientProxy.UnloadUnusedAssets(1);
        client.Stage.Step(delta: 2999);
        yClientProxy.CheckUnloadUnusedAssets();
        Assert.Equal(0, Unloads);
        client.Stage.Step(delta: 2);
        yClientProxy.CheckUnloadUnusedAssets();
        Assert.Equal(1, Unloads);
        client.Stage.Step(); // the unloading ends
        // The unloading used up the mark, so another full interval without a new mark does
        // nothing.
        client.Stage.Step(delta: 3001);
        yClientProxy.CheckUnloadUnusedAssets();
        Assert.Equal(1, Unloads);
    }
}
