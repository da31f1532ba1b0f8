/*
 * Takes bundles through the loader batches from each place they can come from: the package, the
 * app's expansion file and a download. A test lays out its files through PackedGame, queues
 * bundles with Load or a batch of its own, then steps frames until a loader's isDone is set and
 * looks at what was opened. Packing and enciphering come before Load, as the loaders read the
 * files from disk. The cipher and expansion switches are static, so Dispose resets them for the
 * next test.
 */
using Client.Core;
using Client.Res;
using EbonEngine;
using TestServer;

namespace Res.Tests;

public sealed class BundleLoaderTests : IDisposable
{
    readonly PackedGame game = new();

    public void Dispose()
    {
        TextEncrypt.Enabled = CommonConst.OpenOBB = false;
        game.Dispose();
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_UI_layout_opens_synchronously_and_other_bundles_later(bool enciphered)
    {
        game.Pack("a", "b");
        if (enciphered)
        {
            TextEncrypt.Enabled = true;
            TextEncrypt.Key = 77;
            foreach (string name in (string[])["a", "b"]) DataEncrypt.EncryptFile(game.Client.Package + PackedGame.PathOf(name));
        }
        // A loader with the layout priority is done when Load returns, before any frame is
        // stepped, while "b" at high priority is still waiting.
        var layout = game.Load(null, false, AssetPRI.DownloadPRI_Layout, "a").dependentLoaderQueue[0];
        var other = game.Load(null, false, AssetPRI.DownloadPRI_High, "b").dependentLoaderQueue[0];
        Assert.Equal((true, false), (layout.isDone, other.isDone));
        game.StepUntil(() => other.isDone);
        Assert.Equal(("a", "b"), (((TextAsset)layout.Load("a")!).Text, ((TextAsset)other.LoadAll()![0]).Text));
    }

    [Fact]
    public void A_bundle_opens_out_of_the_apps_expansion_file()
    {
        game.Pack("a", "b");
        CommonConst.OpenOBB = true;
        game.Client.Expansion = game.Client.Writable + "/expansion";
        Directory.CreateDirectory(game.Client.Expansion);
        // Moving the folder leaves no bundle in the package, so both must come from the expansion
        // folder.
        Directory.Move(game.Client.Package + "/assetbundle", game.Client.Expansion + "/assetbundle");
        var layout = game.Load(null, false, AssetPRI.DownloadPRI_Layout, "a");
        var other = game.Load(null, false, "b");
        game.StepUntil(() => other.dependentLoaderQueue[0].isDone);
        Assert.True(layout.CheckBatchValid() && other.CheckBatchValid());
    }

    [Fact]
    public void A_stale_bundle_is_downloaded_first_without_blocking_others()
    {
        game.Online.Pack(PackedGame.PathOf("a"), PackedGame.Bundle("old"));
        game.Online.Offer(PackedGame.PathOf("a"), PackedGame.Bundle("new"));
        game.Online.Offer(PackedGame.PathOf("b"), PackedGame.Bundle("b"));
        game.Pack("local", "local2");
        var localsLoaded = new ManualResetEventSlim();
        // The server holds back its answers until the local bundles are open; the time limit keeps
        // a failed test from blocking it for good.
        game.Online.Misbehave = _ =>
        {
            localsLoaded.Wait(TimeSpan.FromMinutes(5));
            return null;
        };
        // With a limit of one, a download that occupied the slot while it waits would keep the
        // local bundles from opening.
        CommonConst.MaxConcurrentWWWCnt = 1;

        var missing = new List<string>();
        var batch = new WWWLoaderBatch("test", null, missing.Add, immediateCallBack: false);
        foreach (string name in (string[])["a", "b"])
            game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf(name), AssetPRI.DownloadPRI_Common);
        batch.CmpInsertElementToBatch();
        var local = game.Load(null, false, "local", "local2");
        Assert.Equal([PackedGame.PathOf("a")], missing);
        game.StepUntil(() => local.dependentLoaderQueue.All(static loader => loader.isDone));
        Assert.DoesNotContain(batch.dependentLoaderQueue, static loader => loader.isDone);
        localsLoaded.Set();
        game.StepUntil(() => batch.dependentLoaderQueue.All(static loader => loader.isDone));
        // The asset has the name given to the offered bundle, so finding it shows that the
        // download was opened and not the packed "old" copy.
        Assert.NotNull(batch.dependentLoaderQueue[0].Load("new"));
    }

    /// <summary>The cases give the file's state where a download of version 1 was recorded, and the copy that is used instead.</summary>
    [Theory]
    [InlineData(null, true, false, "packed"), InlineData("damaged", true, false, "packed")]
    [InlineData(null, false, true, "offered"), InlineData("damaged", false, true, "offered"), InlineData(null, true, true, "offered")]
    public void A_missing_or_corrupt_download_falls_back_to_the_package_or_is_downloaded_again(string? found, bool packed, bool offered, string used)
    {
        string path = PackedGame.PathOf("a");
        if (packed) game.Online.Pack(path, PackedGame.Bundle("packed"));
        if (offered) game.Online.Offer(path, PackedGame.Bundle("offered"));
        game.Open();
        // Records a download without writing a file, so with found null the record points at
        // nothing; otherwise damaged content is put in its place. If a copy is both packed and
        // offered, "offered" must win.
        game.Online.Service.UpdateRes(path, 2, "");
        if (found is not null) Installation.Put(game.Client.Writable, path[1..], found);

        var loader = game.Load(null, false, "a").dependentLoaderQueue[0];
        game.StepUntil(() => loader.isDone);
        Assert.Equal(used, loader.assetBundle?.Name);
    }
}
