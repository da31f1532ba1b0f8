/*
 * Checks the pool of reusable game objects against a clock that the tests move by hand. Each test
 * builds a pool whose release callback notes the name of an evicted object in `released`, and
 * fills it under string keys. `Pass` then lets time go by on the stage before it calls the pool's
 * `Update`, so eviction shows as growth of that list, and its order as the order of names.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Res.Tests;

public sealed class GameObjectPoolTests : IDisposable
{
    readonly Installation client = new();
    readonly List<string> released = [];
    readonly HardWareQuality.QualityInfo quality = HardWareQuality.GetQualityInfo();

    public void Dispose() => client.Dispose();

    GameObjectPool Pool(int most = 1000) => new(gone => released.Add(gone.Name), most);

    static void Fill(GameObjectPool pool, string key, int count)
    {
        // Names count up in order of insertion, tree1 being the oldest of its key, so a test can
        // tell by name which object left first.
        for (int i = 1; i <= count; i++) Assert.True(pool.AddCache(key, new GameObject(key + i)));
    }

    /// <summary>The number of objects that the next pass evicts, long after their last use.</summary>
    int Pass(GameObjectPool pool, float later)
    {
        int before = released.Count;
        client.Stage.Wait(later);
        pool.Update();
        return released.Count - before;
    }

    [Fact]
    public void Objects_are_reused_first_in_first_out()
    {
        var pool = Pool();
        var first = new GameObject("tree0");
        Assert.True(pool.AddCache("tree", first));
        Assert.False(pool.AddCache("tree", first));
        Assert.False(pool.AddCache("", first));
        Assert.False(pool.AddCache("tree", null));
        Fill(pool, "tree", 2);
        Assert.Equal(3, pool.GetCacheCountByKey("tree"));
        // The oldest object dies while it is cached: the next hit has to skip it, and it is not
        // handed to the releaser either.
        EngineObject.DestroyNow(first);
        Assert.Equal(["tree1", "tree2", null], Enumerable.Range(0, 3).Select(_ => pool.TryHitCache("tree")?.Name));
        Assert.Null(pool.TryHitCache("stone"));
        Assert.Empty(released);
    }

    /// <summary>
    /// The rows fix the quota: 10 objects over 3 passes lose 3 (10 / 3 rounded down), 100 over 2
    /// would lose 50 but lose only 4, and 10 over 20 still lose 1.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 1), InlineData(7, 0, 2), InlineData(9, 0, 3), InlineData(12, 0, 4), InlineData(30, 0, 4)]
    [InlineData(10, 3, 3), InlineData(10, -1, 1), InlineData(10, 20, 1), InlineData(100, 2, 4)]
    public void An_unused_key_evicts_a_few_objects_per_pass(int cached, int passes, int gone)
    {
        var pool = Pool();
        Fill(pool, "tree", cached);
        pool.CalShrinkSpeed("tree", passes);
        Assert.Equal(0, Pass(pool, quality.mWornTime - 1));
        Assert.Equal(gone, Pass(pool, quality.mUpdateFrequency));
        Assert.Equal("tree1", released[0]);
    }

    [Fact]
    public void A_pass_that_reaches_the_frame_limit_continues_next_frame_until_all_keys_are_empty()
    {
        var pool = Pool();
        Fill(pool, "tree", 6);
        Fill(pool, "stone", 4);
        Fill(pool, "used", 1);
        pool.CalShrinkSpeed("tree", 2);
        pool.CalShrinkSpeed("stone", 2);
        client.Stage.Wait(quality.mWornTime);
        // Taking the object renews the key's last use after the wait, so the key outlasts the
        // passes although it is empty.
        pool.TryHitCache("used");
        Assert.Equal([5, 5, 0], Enumerable.Range(0, 3).Select(_ => Pass(pool, 0)));
        Assert.Equal(["used"], pool.GetPoolKeyList());
    }

    [Fact]
    public void The_releaser_may_use_the_pool_during_eviction()
    {
        GameObjectPool pool = null!;
        pool = new(gone =>
        {
            released.Add(gone.Name);
            // Released objects return under new keys until 20 releases are noted; this bound lets
            // the loop below end.
            if (released.Count < 20) pool.AddCache("again" + released.Count, gone);
            if (released.Count == 5) pool.ClearAllCache();
        }, maxCacheCount: 6);
        Fill(pool, "tree", 10);
        pool.ClearCacheByKey("tree");
        while (pool.GetPoolKeyList().Count > 0) Pass(pool, quality.mWornTime);
        Assert.Empty(pool.GetPoolKeyList());
        Assert.Equal(10, released.Distinct().Count());
    }

    [Fact]
    public void A_full_pool_evicts_a_third_of_every_key_and_clearing_evicts_everything()
    {
        var pool = Pool(most: 9);
        Fill(pool, "tree", 6);
        Fill(pool, "stone", 3);
        Assert.Empty(released);
        // The tenth object exceeds the limit of 9: a third of six trees is 2, of three stones 1.
        Fill(pool, "flower", 1);
        Assert.Equal(["tree1", "tree2", "stone1"], released);
        pool.ClearCacheByKey("stone");
        Assert.False(pool.IsContainCacheInfo("stone"));
        pool.ClearAllCache();
        Assert.Equal(10, released.Count);
        Assert.Empty(pool.GetPoolKeyList());
    }
}
