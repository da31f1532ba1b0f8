/*
 * Checks how asset bundles are shared, ordered, retried and closed, by loading batches through a
 * PackedGame and stepping its frames. A batch lists the loaders of its bundles in
 * dependentLoaderQueue, and batches that want the same open bundle share one loader. Hear makes
 * batches that note their callback in a list and then release themselves, while a batch loaded
 * with a null callback holds its bundles until the test clears it. Tests wait for a load with
 * StepUntil and count single frames after that.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Res.Tests;

public sealed class BatchTests : IDisposable
{
    readonly PackedGame game = new();
    readonly List<string> heard = [];

    public void Dispose() => game.Dispose();

    /// <summary>Loads bundles in a batch that records its bundles' names when it has finished, and is then released.</summary>
    WWWLoaderBatch Hear(bool immediate, params string[] names) => Hear(immediate, AssetPRI.DownloadPRI_Common, names);

    /// <summary>
    /// The names are noted before the batch is cleared, so a bundle that no other batch holds may
    /// close soon after it was heard.
    /// </summary>
    WWWLoaderBatch Hear(bool immediate, AssetPRI priority, params string[] names) => game.Load(batch =>
    {
        heard.Add(string.Join(' ', names));
        batch.ClearBatch();
    }, immediate, priority, names);

    /// <summary>
    /// A failed loader is done as well, so both flags are needed.
    /// </summary>
    static bool IsOpen(WWWLoaderBatch batch) => batch.dependentLoaderQueue.All(static loader => loader is { isDone: true, loadedSuccess: true });

    [Fact]
    public void A_shared_bundle_opens_once_and_closes_three_frames_after_its_last_release()
    {
        game.Pack("a", "b");
        var first = game.Load(null, false, "a", "b");
        var second = game.Load(null, false, "a");
        game.StepUntil(() => IsOpen(first) && IsOpen(second));
        var loader = second.dependentLoaderQueue[0];
        Assert.Same(loader, first.dependentLoaderQueue[0]);
        Assert.Equal(2, loader.WWWLoaderRefCount);
        var bundle = loader.assetBundle!;
        var text = (TextAsset)loader.Load("a")!;

        first.ClearBatch();
        game.Batches.TryReleaseBatchImmediate(first);   // the second still has it
        game.Step(10);
        Assert.True(bundle != null);
        second.ClearBatch();
        // Two frames are too few and the third closes the bundle. The same variable then equals
        // null, because the engine's == treats a destroyed object so, while the text loaded from
        // it lives on.
        game.Step(2);
        Assert.True(bundle != null);
        game.Step();
        Assert.True(bundle == null);
        Assert.True(text != null);
        Assert.Equal("a", text!.Text);
    }

    [Fact]
    public void Waiting_bundles_open_by_priority_and_then_in_request_order()
    {
        game.Pack("a", "b", "c", "d", "e");
        CommonConst.MaxConcurrentWWWCnt = 1;
        CommonConst.MaxOneFrameCompleteWWWCount = 0;   // one in each frame
        foreach (var (name, priority) in new[] { ("a", AssetPRI.DownloadPRI_Low), ("b", AssetPRI.DownloadPRI_Max), ("c", AssetPRI.DownloadPRI_Common),
            ("d", AssetPRI.DownloadPRI_Necessary), ("e", AssetPRI.DownloadPRI_Common) })
            Hear(true, priority, name);
        game.StepUntil(() => heard.Count == 5);
        // The single slot goes to a, before the others are there to compete, despite its low
        // priority. Then follow Necessary, both Common ones as requested, and Max, which ranks
        // last here.
        Assert.Equal(["a", "d", "c", "e", "b"], heard);
    }

    [Fact]
    public void Queued_batches_call_back_one_per_frame_and_immediate_ones_on_completion()
    {
        game.Pack("a", "b");
        // Keeps the bundle open, so that the batches below wait for their turn to call back and
        // not for a load.
        var open = game.Load(null, false, "a");
        game.StepUntil(() => IsOpen(open));
        game.Step();
        for (int i = 0; i < 3; i++) Hear(false, "a");
        Assert.Empty(heard);
        for (int i = 1; i <= 3; i++)
        {
            game.Step();
            Assert.Equal(i, heard.Count);
        }
        Hear(true, "a");
        Assert.Equal(4, heard.Count);

        Hear(false, "b");
        Hear(true, "a", "b");
        game.StepUntil(() => heard.Count == 6);
        // The immediate batch was requested last but calls back on completion, while b still has
        // to wait for the queue.
        Assert.Equal(["a b", "b"], heard[^2..]);
    }

    [Fact]
    public void After_a_resume_immediate_batches_are_queued()
    {
        game.Pack("a");
        Assert.True(IsOpen(game.Load(null, true, AssetPRI.DownloadPRI_Layout, "a")));

        game.Client.Stage.Window.SetVisible(false);
        game.Client.Stage.Step();
        game.Client.Stage.Window.SetVisible(true);
        game.Client.Stage.Step();
        Hear(true, "a");
        Assert.Empty(heard);
        game.Step();
        Assert.Single(heard);
        // One more frame ends the effect of the resume, and the next immediate batch calls back
        // inside its request again.
        game.Step();
        Hear(true, "a");
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_released_batch_never_calls_back_whatever_its_bundles_were_doing()
    {
        game.Online.Offer(PackedGame.PathOf("stale"), PackedGame.Bundle("stale"));
        game.Pack("a", "b");
        CommonConst.MaxConcurrentWWWCnt = 1;
        var open = game.Load(null, true, "a");
        game.StepUntil(() => IsOpen(open));
        // Three cases at once: a is open, b has yet to load from the package, and stale is offered
        // online.
        WWWLoaderBatch[] released = [Hear(false, "a"), Hear(false, "b"), Hear(false, "stale")];
        foreach (var batch in released) batch.ClearBatch();
        game.StepUntil(() => game.Batches.Loaders.Count == 1);   // all but the open one have loaded and closed
        game.Step(5);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_batch_with_a_missing_bundle_completes_as_invalid()
    {
        game.Pack("a");
        WWWLoaderBatch? completed = null;
        // Its exception must not keep the next batch, which waits for the same bundle, from
        // completing.
        game.Load(_ => throw new InvalidOperationException("a caller's mistake"), false, "missing");
        game.Load(batch => completed = batch, false, "missing", "a");
        game.StepUntil(() => completed is not null);
        Assert.False(completed!.CheckBatchValid());
        Assert.Contains($"Batch Invalid:Batch name = missing a, one res in batch = {PackedGame.PathOf("missing")}", game.Client.LogLines);
        Assert.Equal([false, true], completed.dependentLoaderQueue.Select(static loader => loader.loadedSuccess));
        Assert.Null(completed.dependentLoaderQueue[0].Load("a"));
    }

    [Fact]
    public void A_callback_may_release_the_others_and_close_the_bundle_that_they_wait_for()
    {
        game.Pack("a", "b");
        // Assigned first because Restart reads the variable and is used in the expression that
        // fills it.
        WWWLoaderBatch[] all = [];
        all = [game.Load(_ => Restart(), true, "a"), Hear(true, "a"), Hear(true, "a")];
        game.StepUntil(() => heard.Count > 0);
        game.Step(5);
        // The one entry is from the batch that Restart requested; the two released ones would have
        // added more.
        Assert.Equal(["a"], heard);

        void Restart()
        {
            foreach (var batch in all) game.Batches.TryReleaseBatchImmediate(batch);
            Hear(true, "a"); // a new load
        }
    }

    [Fact]
    public void A_failed_bundle_is_retried_on_the_next_request()
    {
        game.Pack("a");
        string file = game.Client.Package + PackedGame.PathOf("a");
        File.Move(file, file + ".away");
        var failed = game.Load(null, false, "a");
        // Waits for isDone alone, since IsOpen stays false for a failed load.
        game.StepUntil(() => failed.dependentLoaderQueue[0].isDone);
        File.Move(file + ".away", file);
        var next = game.Load(null, false, "a");
        game.StepUntil(() => next.dependentLoaderQueue[0].isDone);
        Assert.Equal((false, true), (IsOpen(failed), IsOpen(next)));
        // Released after the retry: this must not close the bundle that the new loader opened
        // under the same name.
        failed.ClearBatch();
        game.Step(10);
        Assert.True(next.dependentLoaderQueue[0].assetBundle != null);
        Assert.Equal(next.dependentLoaderQueue, game.Batches.Loaders);
    }

    [Theory, InlineData(false, 2), InlineData(true, 10)]
    public void Bundles_close_two_per_frame_or_all_at_once_during_a_scene_change(bool isLoadingScene, int closed)
    {
        string[] names = [.. Enumerable.Range(0, 10).Select(static i => $"b{i}")];
        game.Pack(names);
        var batch = game.Load(null, false, names);
        game.StepUntil(() => IsOpen(batch));
        AssetBundle[] bundles = [.. batch.dependentLoaderQueue.Select(static loader => loader.assetBundle!)];
        SceneLoading.InProgress = isLoadingScene;
        batch.ClearBatch();
        // Stops at the first frame in which a bundle closes, so the count below is what that one
        // frame closed.
        game.StepUntil(() => bundles.Any(static bundle => bundle == null));
        Assert.Equal(closed, bundles.Count(static bundle => bundle == null));
    }

    [Fact]
    public void Open_bundles_add_no_allocations_to_an_idle_frame()
    {
        string[] names = [.. Enumerable.Range(0, 100).Select(static i => $"b{i}")];
        game.Pack(names);
        Hear(true, names);
        var kept = game.Load(null, true, names);
        game.StepUntil(() => heard.Count == 1 && IsOpen(kept));
        game.Step(10);
        long before = GC.GetAllocatedBytesForCurrentThread();
        // Called directly, so that allocations elsewhere in a full step are not counted.
        for (int i = 0; i < 100; i++) game.Batches.OnLateUpdate();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.All(kept.dependentLoaderQueue, static loader => Assert.True(loader.assetBundle != null));
    }
}
