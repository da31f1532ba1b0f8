/*
 * Loads thousands of random batches of bundles while the download service is stopped, started and
 * resumed at random moments. `Prepare` lets a bundle's number modulo nine decide how it fares, and
 * `Ask` builds one batch, counts its completion in `answers` and sometimes cancels it. The test
 * then steps the game until each batch is answered or cancelled and the loaders are gone.
 */
using Client.Core;
using Client.Res;
using EbonEngine;
using TestServer;

namespace Res.Tests;

/// <summary>A stress test: every kind of bundle load failure at once, in random order.</summary>
public sealed class LoadingStormTests : IDisposable
{
    const int Bundles = 300, Batches = 3000;

    readonly PackedGame game = new();
    /// <summary>
    /// The fixed seed repeats the test's own choices; the server's troubles come from
    /// `Random.Shared` and differ between runs.
    /// </summary>
    readonly Random random = new(8);
    /// <summary>
    /// A completion adds 1, or 100 if a loader was not done yet, so the final comparison with 1
    /// catches repeated and premature callbacks alike.
    /// </summary>
    readonly int[] answers = new int[Batches];
    readonly HashSet<int> cancelled = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Thousands_of_batches_each_complete_once_and_leak_nothing()
    {
        Prepare();
        for (int i = 0; i < Batches; i++)
        {
            Ask(i);
            if (random.Next(3) == 0) game.Step();
            if (random.Next(300) == 0) game.Online.Service.StopDownloadThread();
            if (random.Next(300) == 0) game.Online.Service.StopDownloadOrWriteFile();
            if (random.Next(300) == 0) game.Online.Service.Start();
            if (random.Next(150) == 0) game.Online.Service.ResumeDownloads();
        }
        // The loop may end just after a random stop, and the waits below need running downloads.
        game.Online.Service.ResumeDownloads();
        game.StepUntil(() => Enumerable.Range(0, Batches).All(i => answers[i] > 0 || cancelled.Contains(i)));
        game.StepUntil(() => LoadersInUse == 0);
        Assert.DoesNotContain(LiveObjects.All(), static one => one is AssetBundle);
        Assert.All(Enumerable.Range(0, Batches), i => Assert.Equal(cancelled.Contains(i) ? 0 : 1, answers[i]));
        Assert.Equal((0, 0), (game.Batches.wwwDownloadingAssetCnt, game.Batches.LayoutLoadingAssetCnt));
    }

    int LoadersInUse => game.Batches.Loaders.Count;

    /// <summary>
    /// Nine kinds of bundle: packaged, corrupt, stale, new, missing, downloaded, deleted, corrupted after download, unavailable.
    /// </summary>
    void Prepare()
    {
        byte[] damaged = PackedGame.Bundle("damaged");
        damaged[9] ^= 0x40;
        for (int i = 0; i < Bundles; i++)
        {
            string path = PackedGame.PathOf($"{i}");
            byte[] bundle = PackedGame.Bundle($"{i}");
            int kind = i % 9;
            if (kind is 0 or 1 or 2) game.Online.Pack(path, kind == 1 ? damaged : bundle);
            // Kind 4 meets neither condition, so it exists nowhere.
            if (kind is 2 or 3 or > 4) game.Online.Offer(path, bundle);
        }
        game.Open();
        for (int i = 0; i < Bundles; i++)
        {
            if (i % 9 is 5 or 7) game.Online.Service.UpdateResData(PackedGame.PathOf($"{i}"), 2, "", i % 9 == 5 ? PackedGame.Bundle($"{i}") : damaged);
            // This records version 2 without storing any content, as if the file had been deleted
            // after its download.
            if (i % 9 == 6) game.Online.Service.UpdateRes(PackedGame.PathOf($"{i}"), 2, "");
        }
        // Kind 8 gets a 404 each time; any other request fails, breaks off or lags in 3 of 8
        // cases, so a retry can succeed.
        game.Online.Misbehave = path => (int.Parse(Path.GetFileNameWithoutExtension(path)) % 9, Random.Shared.Next(8)) switch
        {
            (8, _) => new Trouble { Status = 404 },
            (_, 0) => new Trouble { Status = 503 },
            (_, 1) => new Trouble { CutAfter = 5 },
            (_, 2) => new Trouble { Delay = TimeSpan.FromMilliseconds(20) },
            _ => null,
        };
    }

    void Ask(int number)
    {
        WWWLoaderBatch batch = null!;
        batch = new($"{number}", () =>
        {
            bool isComplete = batch.dependentLoaderQueue.All(static loader => loader.isDone);
            answers[number] += isComplete ? 1 : 100;
            batch.ClearBatch();
            // Thrown after the batch is counted and cleared, so only the caller's exception is
            // left to disturb the other batches.
            if (number % 50 == 0) throw new InvalidOperationException("a caller's mistake");
        }, null, immediateCallBack: random.Next(4) > 0);
        // Adds one to four loaders, since the count from 0 to 3 runs down to zero inclusive; a
        // bundle may occur twice.
        for (int i = random.Next(4); i >= 0; i--)
            game.Batches.AddDependentLoaderToBatch(batch, PackedGame.PathOf($"{random.Next(Bundles)}"), (AssetPRI)random.Next(9));
        batch.CmpInsertElementToBatch();
        // An immediate callback may already have run inside the insertion; such a batch must not
        // be noted as cancelled, because cancelled ones are expected to have no answer.
        if (answers[number] > 0 || random.Next(10) > 0) return;
        cancelled.Add(number);
        batch.ClearBatch();
    }
}
