/*
 * Checks how long a BundleRequest keeps its bundles open and when it calls back. A request is
 * filled with Add, set going with Start and completed by the stepped frames, while the static Load
 * does this for one path and hands the callback a loader, or null on failure. Without Keep the
 * bundles close soon after the callback; with it they stay open until Dispose.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Res.Tests;

public sealed class BundleRequestTests : IDisposable
{
    readonly PackedGame game = new();

    public BundleRequestTests() => game.Pack("a", "b");

    public void Dispose() => game.Dispose();

    static BundleRequest Request(params string[] names)
    {
        var request = new BundleRequest("test", AssetPRI.DownloadPRI_Common);
        foreach (string name in names) request.Add(PackedGame.PathOf(name));
        return request;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_bundle_closes_soon_after_its_callback_has_returned_or_thrown(bool throws)
    {
        AssetBundle? bundle = null;
        BundleRequest.Load("test", PackedGame.PathOf("a"), AssetPRI.DownloadPRI_Common, loader =>
        {
            bundle = loader!.assetBundle;
            if (throws) throw new InvalidOperationException("the user's own fault");
        });
        // The pattern "is not null" looks at the reference alone, whereas == and != also treat a
        // closed bundle as null, so the same variable can pass here and equal null later.
        game.StepUntil(() => bundle is not null);
        Assert.True(bundle != null);
        game.Step(10);
        Assert.True(bundle == null);
    }

    [Fact]
    public void Kept_bundles_stay_open_until_the_request_is_disposed()
    {
        var request = Request("a", "b");
        AssetBundle[] bundles = [];
        request.Start(() => bundles = [.. request.Keep().Loaders.Select(loader => loader.assetBundle!)]);
        game.StepUntil(() => bundles.Length == 2);
        game.Step(20);
        Assert.All(bundles, static bundle => Assert.True(bundle != null));
        request.Dispose();
        // Disposing twice must be allowed.
        request.Dispose();
        game.Step(20);
        Assert.All(bundles, static bundle => Assert.True(bundle == null));
    }

    [Fact]
    public void A_failed_bundle_is_told_once_and_leaves_nothing_open()
    {
        var told = new List<bool>();
        var request = Request("a", "missing");
        // Three failures are awaited: a request with one missing bundle of two, a missing path and
        // a null path. Each adds one false, and the twenty further frames would reveal a repeated
        // call.
        request.Start(() => told.Add(request.IsValid()));
        BundleRequest.Load("test", PackedGame.PathOf("missing"), AssetPRI.DownloadPRI_Common, loader => told.Add(loader is not null));
        BundleRequest.Load("test", null, AssetPRI.DownloadPRI_Common, loader => told.Add(loader is not null));
        game.StepUntil(() => told.Count == 3);
        game.Step(20);
        Assert.Equal([false, false, false], told);
        Assert.Empty(game.Batches.Loaders);
        Assert.DoesNotContain(LiveObjects.All(), static one => one is AssetBundle);
    }

    [Fact]
    public void A_request_disposed_while_it_loads_never_calls_back_and_disturbs_no_other()
    {
        int late = 0, delivered = 0;
        for (int i = 0; i < 20; i++)
        {
            bool disposed = false;
            var request = Request("a");
            request.Start(() => late += disposed ? 1 : 0);
            Load("a");
            // Stepping 0 to 3 frames in turn disposes the request at different stages of loading.
            // A callback before Dispose adds 0 to late; the other two requests add 1 each in 20
            // rounds, hence 40.
            game.Step(i % 4);
            request.Dispose();
            disposed = true;
            Load("a", "b");
        }
        game.StepUntil(() => delivered == 40);
        game.Step(20);
        Assert.Equal((0, 40), (late, delivered));

        void Load(params string[] names)
        {
            var other = Request(names);
            other.Start(() => delivered += other.IsValid() ? 1 : 0);
        }
    }

    [Fact]
    public void Without_bundles_the_callback_runs_inside_the_call()
    {
        var request = Request();
        bool valid = false;
        // An empty request counts as valid, and no frame is stepped before the check.
        request.Start(() => valid = request.IsValid());
        Assert.True(valid);
    }
}
