/*
 * Checks that a bundle asked for with layout priority is loaded before the call returns, while one
 * with high priority needs later frames, with plain and with enciphered files.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Tests.Res;

public sealed class BundleLoaderTests : IDisposable
{
    readonly PackedGame game = new();

    public void Dispose()
    {
        // The switch is static and would otherwise stay on for later tests.
        TextEncrypt.Enabled = false;
        game.Dispose();
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_window_s_layout_is_open_within_the_call_and_anything_else_later(bool enciphered)
    {
        game.Pack("a", "b");
        if (enciphered)
        {
            (TextEncrypt.Enabled, TextEncrypt.Key) = (true, 77);
            // The packed files are enciphered in place, before the batch asks for them.
            foreach (string name in (string[])["a", "b"]) DataEncrypt.EncryptFile(game.Client.Package + PackedGame.PathOf(name));
        }
        var batch = game.Batches.CreateBatchLoader(null, null, false);
        var layout = game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf("a"), null, null, AssetPRI.DownloadPRI_Layout, false)!;
        var other = game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf("b"), null, null, AssetPRI.DownloadPRI_High, false)!;
        // No frame has been stepped since the requests.
        Assert.Equal((true, false), (layout.isDone, other.isDone));
        game.StepUntil(() => other.isDone);
        Assert.Equal(("a", "b"), (((TextAsset)layout.Load("a")!).Text, ((TextAsset)other.LoadAll()![0]).Text));
    }
}
