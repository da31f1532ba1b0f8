using Client.Core;
using Client.Res;
using EbonEngine;

namespace Res.Tests;

public sealed class BatchTests : IDisposable
{
    readonly PackedGame game = new();
    readonly List<string> heard = [];

    public void Dispose() => game.Dispose();

    /// <summary>Records a finished batch's name and releases it.</summary>
    void Hear(WWWLoaderBatch batch)
    {
        heard.Add(batch.GetBatchName());
        batch.BatchRefCount--;
    }

    [Fact]
    public void A_shared_bundle_opens_once_and_closes_three_frames_after_its_last_release()
    {
        game.Pack("a", "b");
        var first = game.Load(static _ => { }, false, "a", "b");
        var second = game.Load(static _ => { }, false, "a");
        game.StepUntil(() => first.DetectIsBatchLoadCompleted() && second.DetectIsBatchLoadCompleted());
        var loader = second.dependentLoaderQueue[0];
        Assert.Same(loader, first.FindDependentLoaderInQueue("assetbundle/android//a.ebon3d"));
        Assert.Equal(2, loader.WWWLoaderRefCount);
        var bundle = loader.assetBundle!;
        var text = (TextAsset)loader.Load("a")!;

        first.BatchRefCount--;
        game.Step(10);
        Assert.True(bundle != null);
        second.BatchRefCount--;
        game.Step(3);
        Assert.True(bundle != null);
        game.Step();
        Assert.True(bundle == null);
        Assert.Equal("a", text.Text);
    }

    [Fact]
    public void Waiting_bundles_open_by_priority_and_then_in_request_order()
    {
        game.Pack("a", "b", "c", "d", "e");
        CommonConst.MaxConcurrentWWWCnt = 1;
        var batch = game.Batches.CreateBatchLoader(Hear, null, false);
        foreach (var (name, priority) in new[] { ("a", AssetPRI.DownloadPRI_Low), ("b", AssetPRI.DownloadPRI_Max), ("c", AssetPRI.DownloadPRI_Common),
            ("d", AssetPRI.DownloadPRI_Necessary), ("e", AssetPRI.DownloadPRI_Common) })
            game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf(name), null, loader => heard.Add(Path.GetFileName(loader.url)[..1]),
                priority, false);
        batch.CmpInsertElementToBatch();
        game.StepUntil(() => heard.Count == 6);
        Assert.Equal(["a", "d", "c", "e", "b", ""], heard);
    }

    [Fact]
    public void Queued_batches_call_back_one_per_frame_and_immediate_ones_on_completion()
    {
        game.Pack("a");
        game.Load(null, false, "a");
        game.StepUntil(() => game.Batches.CreateBatchLoader(null, null, false) is var batch
            && game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf("a"), null, null, 0, false)!.isDone);
        for (int i = 0; i < 3; i++) game.Load(Hear, false, "a");
        Assert.Empty(heard);
        for (int i = 1; i <= 3; i++)
        {
            game.Step();
            Assert.Equal(i, heard.Count);
        }
        game.Load(Hear, true, "a");
        Assert.Equal(4, heard.Count);
    }

    [Fact]
    public void After_a_resume_immediate_batches_are_queued()
    {
        game.Pack("a");
        var layout = game.Batches.CreateBatchLoader(null, null, false);
        Assert.True(game.Batches.AddDependentLoaderToBatch(layout, PackedGame.PathOf("a"), null, null, AssetPRI.DownloadPRI_Layout, false)!.isDone);

        game.Client.Stage.Window.SetVisible(false);
        game.Client.Stage.Step();
        game.Client.Stage.Window.SetVisible(true);
        game.Client.Stage.Step();
        game.Load(Hear, true, "a");
        Assert.Empty(heard);
        game.Step();
        Assert.Single(heard);
        game.Step();
        game.Load(Hear, true, "a");
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_cancelled_batch_never_calls_back_even_after_it_is_recycled()
    {
        game.Online.Offer(PackedGame.PathOf("stale"), PackedGame.Bundle("stale"));
        game.Pack("a", "b");
        CommonConst.MaxConcurrentWWWCnt = 1;
        var open = game.Load(null, true, "a");
        game.StepUntil(open.IsBatchQueueCompleted);
        string[] names = ["a", "b", "stale"];
        WWWLoaderBatch[] cancelled = [.. names.Select(name => game.Load(_ => heard.Add(name), false, name))];
        foreach (var batch in cancelled) WWWLoaderBatch.ClearBatch(batch);
        for (int i = 0; i < 3; i++) game.Batches.OnLateUpdate();

        WWWLoaderBatch[] next = [.. Enumerable.Range(0, 8).Select(_ =>
            game.Batches.CreateBatchLoader(_ => heard.Add("done"), (_, url) => heard.Add(url), true))];
        Assert.All(cancelled, batch => Assert.Contains(batch, next));
        game.StepUntil(() => game.Online.Server.Requests.Count > 0);
        game.Step(20);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_batch_with_a_missing_bundle_completes_as_invalid()
    {
        game.Pack("a");
        bool? valid = null;
        int left = 0;
        game.Load(_ => throw new InvalidOperationException("a caller's mistake"), false, "missing", "a");
        game.Load(batch =>
        {
            valid = WWWLoaderBatch.CheckBatchValid(batch);
            left = batch.BatchRefCount;
            Assert.Equal("error", batch.dependentLoaderQueue[0].error);
            Assert.Null(batch.dependentLoaderQueue[0].Load("a"));
        }, false, "missing");
        game.StepUntil(() => valid is not null);
        Assert.Equal((false, 0), (valid!.Value, left));
        Assert.Contains("Batch Invalid:Batch name = missing ", game.Client.LogLines);
        Assert.False(WWWLoaderBatch.CheckBatchValid(null));
    }

    [Fact]
    public void A_callback_that_recycles_the_loader_leaves_no_stale_callbacks()
    {
        game.Pack("a", "b");
        var second = Load("a", loader => heard.Add("second " + loader.url));
        WWWLoaderBatch first = null!;
        first = Load("a", _ =>
        {
            heard.Add("first");
            foreach (var batch in (WWWLoaderBatch[])[first, second])
            {
                WWWLoaderBatch.ClearBatch(batch);
                game.Batches.TryReleaseBatchImmediate(batch);
            }
            Load("b", loader => heard.Add(loader.assetBundle!.Name));
        });
        Load("a", loader => heard.Add("third " + loader.url)).BatchRefCount--;
        game.Batches.OnLateUpdate(); // the third is recycled while the bundle opens
        game.StepUntil(() => heard.Contains("b"));
        game.Step(5);
        Assert.Equal(["second " + PackedGame.PathOf("a"), "first", "b"], heard);

        WWWLoaderBatch Load(string name, WWWLoader.LoadCompleteCallBackUpLayer listener)
        {
            var batch = game.Batches.CreateBatchLoader(null, null, false);
            game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf(name), null, listener, AssetPRI.DownloadPRI_Common, false);
            batch.CmpInsertElementToBatch();
            return batch;
        }
    }

    [Fact]
    public void A_failed_bundle_is_retried_on_the_next_request()
    {
        game.Pack("a");
        string file = game.Client.Package + PackedGame.PathOf("a");
        File.Move(file, file + ".away");
        var failed = game.Load(null, false, "a");
        game.StepUntil(failed.IsBatchQueueCompleted);
        File.Move(file + ".away", file);
        var next = game.Load(null, false, "a");
        game.StepUntil(next.IsBatchQueueCompleted);
        Assert.Equal((true, false), (failed.isErrorLoaderExist, next.isErrorLoaderExist));
    }

    [Theory, InlineData(false, 2), InlineData(true, 10)]
    public void Bundles_close_two_per_frame_or_all_at_once_during_a_scene_change(bool isLoadingScene, int closed)
    {
        string[] names = [.. Enumerable.Range(0, 10).Select(static i => $"b{i}")];
        game.Pack(names);
        var batch = game.Load(null, false, names);
        game.StepUntil(batch.IsBatchQueueCompleted);
        AssetBundle[] bundles = [.. batch.dependentLoaderQueue.Select(static loader => loader.assetBundle!)];
        SceneLoading.InProgress = isLoadingScene;
        batch.BatchRefCount--;
        game.StepUntil(() => bundles.Any(static bundle => bundle == null));
        Assert.Equal(closed, bundles.Count(static bundle => bundle == null));
    }

    [Fact]
    public void Open_bundles_add_no_cost_to_an_idle_frame()
    {
        string[] names = [.. Enumerable.Range(0, 100).Select(static i => $"b{i}")];
        game.Pack(names);
        game.Load(Hear, true, names);
        var kept = game.Load(null, true, names);
        game.StepUntil(() => heard.Count == 1 && kept.IsBatchQueueCompleted());
        game.Step(10);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) game.Batches.OnLateUpdate();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.All(kept.dependentLoaderQueue, static loader => Assert.True(loader.assetBundle != null));
    }
}
