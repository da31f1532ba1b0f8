/*
 * Follows bundles whose download fails and the later requests that FailedDownloads makes for them.
 * Ask notes the outcome in answers and, on failure, leaves a closure with TryRequestLater that
 * asks again. Time is driven by hand: Await and AwaitNone let seconds pass on the stage and then
 * step frames of zero length, so pauses run by game time while real network and disk work takes as
 * long as it needs. Await empties answers, so a test can check several rounds in turn.
 */
using Client.Core;
using Client.Res;
using EbonEngine;
using TestServer;

namespace Res.Tests;

/// <summary>Bundles that cannot be downloaded when the game asks for them.</summary>
public sealed class FailedDownloadTests : IDisposable
{
    readonly PackedGame game = new();
    /// <summary>The name of each bundle that has come, and "no NAME" for each that has not.</summary>
    readonly List<string> answers = [];

    public void Dispose() => game.Dispose();

    static FailedDownloads Failed => ResService.Instance.FailedDownloads;

    void Offer(params string[] names)
    {
        foreach (string name in names) game.Online.Offer(PackedGame.PathOf(name), PackedGame.Bundle(name));
        game.Open();
    }

    /// <summary>
    /// The closure asks by name alone, so after a second failure the wish is held under the name
    /// and without a condition, whatever thing and isWanted were at first.
    /// </summary>
    void Ask(string name, object? thing = null, Func<bool>? isWanted = null) =>
        BundleRequest.Load(name, PackedGame.PathOf(name), AssetPRI.DownloadPRI_Common, loader =>
        {
            answers.Add(loader is null ? "no " + name : name);
            if (loader is null) Failed.TryRequestLater(thing ?? name, PackedGame.PathOf(name), () => Ask(name), isWanted);
        });

    /// <summary>A frame in which no time passes.</summary>
    void Step()
    {
        game.Client.Stage.Step(1, delta: 0);
        ResService.Instance.Update(0);
        game.Batches.OnLateUpdate();
    }

    /// <summary>Lets the time pass, and then none until so many bundles have answered.</summary>
    string[] Await(int count, double seconds = 5)
    {
        game.Client.Stage.Wait(seconds);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Step();
            return answers.Count >= count;
        }, 60_000), "the answers do not come");
        string[] heard = [.. answers.Order()];
        answers.Clear();
        return heard;
    }

    /// <summary>
    /// Compares the end of the path, so requests to the main root and to the backup both count.
    /// </summary>
    int RequestsFor(string name) => game.Online.Asked.Count(path => path.EndsWith(PackedGame.PathOf(name)));
    int Begun => game.Client.LogLines.Count(static line => line.Contains("Request Enqueue"));
    /// <summary>
    /// Downloads begun less those completed, both counted from the log, so changing these log texts
    /// upsets the tests.
    /// </summary>
    int InFlight => Begun - game.Client.LogLines.Count(static line => line.StartsWith("HttpDownloadComplete"));

    /// <summary>Lets five seconds pass, and then no time until no download is left.</summary>
    void AwaitNone()
    {
        game.Client.Stage.Wait(5);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // Both figures are taken before the three frames, so the wait ends when nothing was in
            // flight and those frames began nothing new.
            int begun = Begun, inFlight = InFlight;
            for (int frame = 0; frame < 3; frame++) Step();   // a retry begins in the next frame
            return inFlight == 0 && Begun == begun;
        }, 60_000), "the downloads do not end");
    }

    [Fact]
    public void A_file_that_arrives_at_the_moment_of_its_request_is_opened()
    {
        string[] names = [.. Enumerable.Range(0, 400).Select(static number => "b" + number)];
        Offer(names);
        foreach (string name in names) ResService.Instance.UpdateResData(PackedGame.PathOf(name), 0, "", PackedGame.Bundle(name));
        foreach (string name in names)
        {
            // The barrier releases the thread and Ask together, so the record changes at about the
            // moment the loader looks at it. The content is already stored, and 400 rounds give
            // different interleavings a chance to occur.
            using var begin = new Barrier(2);
            var download = new Thread(() =>
            {
                begin.SignalAndWait();
                ResService.Instance.UpdateRes(PackedGame.PathOf(name), int.MaxValue, "");
            });
            download.Start();
            begin.SignalAndWait();
            Ask(name);
            download.Join();
            Assert.Equal([name], Await(1));
        }
    }

    [Fact]
    public void What_is_still_wanted_is_requested_once_more_when_it_has_been_downloaded()
    {
        Offer("a", "b", "brought", "closed", "destroyed", "unwanted");
        game.Online.Misbehave = static _ => new Trouble { Status = 503 };
        var figure = new GameObject("figure");
        bool isWanted = true;
        Ask("a");
        Ask("b", thing: "a place");
        Ask("brought");
        Ask("closed");
        Ask("destroyed", figure);
        Ask("unwanted", isWanted: () => isWanted);
        Assert.Equal(["no a", "no b", "no brought", "no closed", "no destroyed", "no unwanted"], Await(6));

        // A thing waits for one file, so this replaces its wish for "b" by one for "a". Together
        // with the wish of "a" itself that makes two answers "a" and none for "b".
        Failed.TryRequestLater("a place", PackedGame.PathOf("a"), () => Ask("a"));
        // Stored without asking the server, so the waiting request is served from disk and the
        // count of requests stays the same.
        ResService.Instance.UpdateResData(PackedGame.PathOf("brought"), 2, "", PackedGame.Bundle("brought"));
        Failed.Forget("closed");
        EngineObject.DestroyNow(figure);
        isWanted = false;
        string[] others = ["b", "brought", "closed", "destroyed", "unwanted"];
        int requests = others.Sum(RequestsFor);
        game.Online.Misbehave = null;
        Assert.Equal(["a", "a", "brought"], Await(3));
        game.Client.Stage.Wait(5);
        Step();
        game.StepUntil(() => game.Batches.Loaders.Count == 0);
        Assert.Empty(answers);
        Assert.Equal(requests, others.Sum(RequestsFor));
    }

    /// <summary>
    /// Here attempts is the number of requests in each later round, and lastTimes gives the seconds
    /// of the rounds that follow the one at 315.
    /// </summary>
    [Theory]
    [InlineData("no file", 4, 615, 915), InlineData("damage", 4, 615, 915), InlineData("no room on the disk", 4, 615, 915)]
    [InlineData("another file", 2, 635)]
    public void A_file_that_fails_although_the_connection_works_is_downloaded_again_after_growing_pauses(string trouble, int attempts, params int[] lastTimes)
    {
        Offer("a");
        string file = PackedGame.PathOf("a");
        byte[] next = PackedGame.Bundle("a", new TextAsset("next", "next"u8.ToArray()));
        if (trouble == "no room on the disk") Directory.CreateDirectory(Locations.Writable(file));   // where the file would be written
        else
            foreach (string root in (string[])["/res", "/backup"])
                game.Online.Server.Answer(root + file, _ => trouble switch
                {
                    "no file" => WebReply.NotFound,
                    "damage" => new WebReply(200, [.. next, (byte)RequestsFor("a")]),   // another one each time
                    _ => new WebReply(200, next),
                });
        Ask("a");
        Assert.Equal(["no a"], Await(1));

        List<int> times = [];
        for (int seconds = 5, requests = RequestsFor("a"); seconds <= 1000; seconds += 5)
        {
            AwaitNone();
            if (RequestsFor("a") == requests) continue;
            times.Add(seconds);
            Assert.Equal(requests += attempts, RequestsFor("a"));
        }
        // The pauses double: 10, 20, 40, 80 and 160 seconds lead from 5 to 315. Three cases then
        // go on every 300 seconds, to 615 and 915, while "another file" waits 320, to 635, and has
        // no further round up to 1000.
        Assert.Equal([5, 15, 35, 75, 155, 315, .. lastTimes], times);
        Ask("a");
        Assert.Equal(["no a"], Await(1, seconds: 0));   // what the game itself requests does not wait

        if (trouble == "no room on the disk") Directory.Delete(Locations.Writable(file));
        // Downloads are stopped before the new version is opened and resumed after it. The waiting
        // request is then answered within 5 seconds, although the last pause was 300 or more.
        ResService.Instance.StopDownloadOrWriteFile();
        game.Online.Offer(file, next, version: 3);
        game.Online.Open();
        ResService.Instance.ResumeDownloads();
        Assert.Equal(["a"], Await(1));
    }

    [Fact]
    public void What_the_server_lacks_is_requested_a_few_files_at_a_time_and_all_that_is_there_again_comes_soon_after_the_first()
    {
        string[] names = [.. Enumerable.Range(0, 20).Select(static number => "b" + number).Order()];
        Offer(names);
        using var answers404 = new ManualResetEventSlim(true);
        game.Online.Misbehave = _ =>
        {
            answers404.Wait();
            return new Trouble { Status = 404 };
        };
        foreach (string name in names) Ask(name);
        Assert.Equal(names.Select(static name => "no " + name), Await(names.Length));
        // From here the server holds its answers back, so requests stay in flight: 100 seconds
        // pass, yet 3 of the 20 files are requested.
        answers404.Reset();
        for (int i = 0; i < 20; i++)
        {
            game.Client.Stage.Wait(5);
            Step();
        }
        Assert.Equal(3, InFlight);

        answers404.Set();
        for (int i = 0; i < 100; i++) AwaitNone();
        // Six names stay missing, the last one is asked for by the game itself, and the 13 between
        // must follow by themselves.
        string[] missing = names[..6], others = names[6..^1];
        game.Online.Misbehave = path => missing.Any(name => path.EndsWith(PackedGame.PathOf(name))) ? new Trouble { Status = 404 } : null;
        // Drops the waiting request, so that the name is answered once.
        Failed.Forget(names[^1]);
        Ask(names[^1]);
        Assert.Equal([names[^1]], Await(1, seconds: 0));
        // Once one download has worked, 15 seconds suffice for the 13 others, although failures
        // have gone on for some 500 seconds.
        for (int i = 0; i < 3; i++) AwaitNone();
        Assert.Equal(others, Await(others.Length, seconds: 0));
    }

    [Fact]
    public void A_login_page_in_place_of_a_file_does_not_mean_that_the_server_lacks_it()
    {
        Offer("a");
        string path = "/res" + PackedGame.PathOf("a"), backup = "/backup" + PackedGame.PathOf("a");
        foreach (string address in (string[])[path, backup]) game.Online.Server.Answer(address, new WebReply(200, "<html>please log in</html>"u8.ToArray(), "text/html"));
        Ask("a");
        Assert.Equal(["no a"], Await(1));
        for (int i = 0; i < 4; i++) AwaitNone();
        // 20 seconds have passed since the failure. With growing pauses, which put rounds at 5, 15
        // and 35, nothing would come in the 5 seconds that Await adds.
        game.Online.Server.Put(path, PackedGame.Bundle("a"));
        Assert.Equal(["a"], Await(1));
    }

    [Fact]
    public void A_damaged_bundle_and_one_that_nobody_lists_are_not_requested_again()
    {
        byte[] damaged = PackedGame.Bundle("a");
        // Flips one bit. The same bytes are packed and offered as version 1, so the server has
        // nothing better than the package.
        damaged[9] ^= 0x40;
        game.Online.Pack(PackedGame.PathOf("a"), damaged);
        game.Online.Offer(PackedGame.PathOf("a"), damaged, version: 1);
        Offer("b");
        game.Online.Misbehave = static _ => new Trouble { Status = 503 };
        Ask("a");
        Ask("b");
        Assert.Equal(["no a", "no b"], Await(2));
        // An unlisted path is turned down with false, and its closure does not run.
        Assert.False(Failed.TryRequestLater("an icon", PackedGame.PathOf("unlisted"), () => answers.Add("unlisted")));
        game.Online.Misbehave = null;
        Assert.Equal(["b"], Await(1));
    }

    [Fact]
    public void A_download_that_does_not_open_is_downloaded_twice_and_then_only_after_an_update()
    {
        byte[] damaged = PackedGame.Bundle("a");
        damaged[9] ^= 0x40;
        // The damaged bytes are themselves what is offered, so the download succeeds and the
        // failure comes at opening.
        game.Online.Offer(PackedGame.PathOf("a"), damaged);
        Offer("b");
        for (int i = 0; i < 3; i++)
        {
            Ask("a");
            Assert.Equal(["no a"], Await(1));
        }
        // Three requests by the game lead to two downloads; stopping and resuming allows one more,
        // which makes 3.
        Assert.Equal(2, RequestsFor("a"));

        ResService.Instance.StopDownloadOrWriteFile();
        ResService.Instance.ResumeDownloads();
        Ask("a");
        Assert.Equal(["no a"], Await(1));
        Assert.Equal(3, RequestsFor("a"));
    }
}
