/*
 * Runs the client against an update server that has one thing wrong with it and compares what the
 * run reports. A test first arranges files, lists and server replies on `game`, then calls Start,
 * which plays a job and returns its reports joined by "; ". The static methods that take a GameRun
 * are such jobs: they drive the client step by step, some changing client state after the first
 * step, and most finish with RunToEnd. The writable folder outlives a Start, so a second Start in
 * the same test continues from what the first one left behind.
 */
using System.IO.Compression;
using Client.Core;
using Client.Net;
using Client.Res;
using Client.Toolkit;
using Client.Update;
using EbonEngine;
using TestServer;
using static Host.Tests.UpdatedGame;

namespace Host.Tests;

/// <summary>Updates that fail: which error the player sees, and how the update goes on afterwards.</summary>
public sealed class UpdateTroubleTests(Releases releases) : IClassFixture<Releases>, IDisposable
{
    /// <summary>
    /// xUnit creates an instance of this class for each test case, so folder and server are new
    /// every time, while the packed releases are built once and shared through the class fixture.
    /// </summary>
    readonly UpdatedGame game = new(releases);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Error is the number in parentheses at the end of the loading view's status text. Arrange
    /// runs before the client starts.
    /// </summary>
    static readonly Dictionary<string, (int Error, Action<UpdatedGame> Arrange)> faults = new()
    {
        ["no configuration"] = (20, static game => game.Server.Answer("/config", WebReply.NotFound)),
        ["status 1"] = (20, static game => game.Status = 1),
        ["status 2"] = (24, static game => game.Status = 2),
        ["a reply that calls the system"] = (20, static game => game.Lua = "os.remove('x') MobileTable = { remote_version = 2 }"),
        ["a reply without a version"] = (20, static game => game.Lua = "MobileTable = {}"),
        ["a reply that inflates to 20 MB"] = (20, ReplyInflated),
        ["more than the disk holds"] = (61, static game =>
        {
            // 50,000 files of 2,147,483,647 bytes come to about 107 TB, a sum that would overflow
            // 32 bits. No content is put on the server: error 61 instead of the 22 of a missing
            // file shows that space is checked before anything is fetched.
            for (int i = 0; i < 50_000; i++) game.Files[$"/{i}.bin"] = new(int.MaxValue, 2, "");
        }),
        ["a missing file"] = (22, static game => game.Files["/gone.txt"] = Describe(Bytes("new"))),
        ["a file with another digest"] = (71, static game =>
        {
            // Offer lists the digest of "new" and also stores that content, so the Put has to
            // follow it. Both texts have three bytes, which leaves the digest as the only
            // difference.
            game.Offer("/misc/new.txt", "new");
            game.Server.Put("/misc/new.txt", Bytes("old"));
        }),
        ["a file outside the writable folder"] = (22, static game =>
        {
            game.Offer("/../evil.txt", "new");
            game.Server.Put("/evil.txt", Bytes("new")); // as web requests shorten its path
        }),
        ["an entry with another digest"] = (40, static game => game.OfferArchive(("misc/new.txt", "old"))),
        ["an entry outside the writable folder"] = (40, static game => game.OfferArchive(("../evil.txt", "new"), ("misc/new.txt", "new"))),
        ["an archive that is no archive"] = (40, static game =>
        {
            // Turns on archive mode, then replaces the archive and its list entry together. Size
            // and digest therefore match, and the failure comes from unpacking.
            game.OfferArchive();
            game.Offer("/pack/2.zip", "no archive");
        }),
        ["an archive with an unreadable remote list"] = (40, static game =>
        {
            // OfferArchive has already set a valid remote list, so the broken one must come
            // second. Its digest is described correctly, which lets it pass verification and fail
            // in parsing.
            game.OfferArchive(("misc/new.txt", "new"));
            game.OfferRemoteList("{ \"/misc");
        }),
        ["an archive without a remote list"] = (40, static game =>
        {
            // OfferArchive fills RemoteListEntry, so it can only be cleared afterwards.
            game.OfferArchive(("misc/new.txt", "new"));
            game.RemoteListEntry = null;
        }),
    };

    /// <summary>
    /// Only the names are theory data; the test looks up the delegates, which cannot be serialized
    /// as test arguments, by name.
    /// </summary>
    public static TheoryData<string> Faults => [.. faults.Keys];

    [Theory, MemberData(nameof(Faults))]
    public void A_fault_of_the_server_ends_in_its_error(string fault)
    {
        faults[fault].Arrange(game);
        Assert.Equal($"error {faults[fault].Error}", game.Start());
        // This is the place beside the writable folder that the two "outside" faults aim at.
        Assert.False(File.Exists(game.Writable + "/../evil.txt"));
    }

    /// <summary>
    /// Builds a reply that starts with a well-formed configuration, so that only the 20 MB of zeros
    /// behind it set it apart. Compressed, they travel as a small body. The packer must be disposed
    /// before ToArray, because GZipStream writes its last block and trailer on closing.
    /// </summary>
    static void ReplyInflated(UpdatedGame game)
    {
        var packed = new MemoryStream();
        using (var packer = new GZipStream(packed, CompressionLevel.Fastest))
        {
            packer.Write(WebReply.Configuration("{}", "MobileTable = { remote_version = 1 }").Body);
            packer.Write(new byte[20_000_000]);
        }
        game.Server.Answer("/config", new WebReply(200, packed.ToArray()) { Headers = { ["Content-Encoding"] = "gzip" } });
    }

    [Fact]
    public void An_archive_without_a_version_replaces_an_older_one_of_its_name()
    {
        Installation.Put(game.Writable, "pack/2.zip", "of an earlier release");
        game.OfferArchive(("misc/new.txt", "new"));
        // Version 0 is not greater than the installed version 1, so Reply would leave the entry
        // out unless ListsEverything is set.
        game.Files["/pack/2.zip"] = game.Files["/pack/2.zip"] with { version = 0 };
        game.ListsEverything = true;
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.Equal("new", File.ReadAllText(game.Writable + "/misc/new.txt"));
    }

    /// <summary>
    /// Four starts share one installation. Version 2 downloads "two", version 3 finds the digest
    /// unchanged, version 4 downloads "four", and the repeated version 4 finds nothing new: two
    /// requests in all.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_file_without_a_version_is_replaced_when_its_digest_has_changed(bool isFull)
    {
        if (!isFull) File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.ListsEverything = true;
        foreach (var (version, text) in ((int, string)[])[(2, "two"), (3, "two"), (4, "four"), (4, "four")])
        {
            game.Version = version;
            game.OfferRemoteList("{}");
            game.OfferForLater("/misc/later.txt", "later", 1);
            game.Offer("/misc/new.txt", text);
            game.Files["/misc/new.txt"] = game.Files["/misc/new.txt"] with { version = 0 };
            Assert.Equal($"version {version}, scripts 1", game.Start());
            Assert.Equal(text, File.ReadAllText(game.Writable + "/misc/new.txt"));
        }
        Assert.Equal(2, game.RequestsFor("/misc/new.txt"));
        // A full package reports the version it has reached. With level 0 the client goes on
        // reporting 0, although it has been updated.
        Assert.Equal(isFull ? "4" : "0", game.Server.Requests.Last(static request => request.Path == "/config").Query["local_res_version"]);
    }

    [Fact]
    public void Files_that_an_archive_lacks_are_downloaded_one_by_one()
    {
        game.OfferArchive(("misc/new.txt", "new"));
        // Put without Offer: the configuration reply does not mention this file, so the client can
        // learn of it only from the remote list.
        game.Server.Put("/misc/more.txt", Bytes("more"));
        // As some servers write it: with a byte order mark, and numbers in quotes.
        string listed = string.Join(", ", ((string[])["new", "more"]).Select(static text =>
            $$""" "/misc/{{text}}.txt": { "size": "{{text.Length}}", "version": "2", "md5": "{{Describe(Bytes(text)).md5}}" }"""));
        game.OfferRemoteList($"\uFEFF{{{listed}}}");
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.Equal("more", File.ReadAllText(game.Writable + "/misc/more.txt"));
        Assert.Equal((0, 1), (game.RequestsFor("/misc/new.txt"), game.RequestsFor("/misc/more.txt")));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_file_of_an_earlier_release_that_nobody_has_does_not_stop_an_update_from_archives(bool isFull)
    {
        if (!isFull) File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferArchive(("misc/new.txt", "new"));
        game.OfferForLater("/misc/later.txt", "later", version: 1);
        // Joins two JSON objects into one by cutting the closing brace of the first and the
        // opening brace of the second. It is offered after OfferForLater, which sets a remote list
        // of its own. Nothing puts /misc/old.txt on the server.
        string both = ListOf("/misc/new.txt", "new")[..^1] + "," + ListOf("/misc/old.txt", "old", version: 1)[1..];
        game.OfferRemoteList(both);
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.Equal("version 2, scripts 1", game.Start());
    }

    [Fact]
    public void A_file_of_an_earlier_release_that_a_small_package_and_the_archives_lack_comes_during_play()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferArchive(("misc/new.txt", "new"));
        game.OfferForLater("/misc/later.txt", "later", version: 1);
        game.Server.Put("/misc/old.txt", Bytes("old"));
        game.OfferRemoteList(ListOf("/misc/new.txt", "new")[..^1] + "," + ListOf("/misc/old.txt", "old", version: 1)[1..]);
        // RunToEnd returns once the game has started, so the wait after it covers a download made
        // during play.
        game.Start(static run =>
        {
            RunToEnd(run);
            run.StepUntil(static () => File.Exists(Locations.Writable("misc/old.txt")), "the old file arrives");
        });
    }

    [Theory, InlineData(1), InlineData(-1)]
    public void A_file_that_arrives_damaged_or_cut_three_times_does_not_stop_an_update(int extraBytes)
    {
        game.OfferScripts(2);
        // One byte too many or too few spoils the script archive until it has been requested more
        // than three times; after that it arrives intact.
        game.Server.Misbehave = request => request.Path == GamePak && game.RequestsFor(GamePak) <= 3 ? new() { ExtraBytes = extraBytes } : null;
        Assert.Equal("version 2, scripts 2", game.Start());
    }

    [Fact]
    public void An_update_waits_for_files_of_the_lowest_priority()
    {
        game.OfferScripts(2);
        // "scripts 2" in the result proves that the archive was in use when the game started, not
        // merely fetched later.
        game.Files[GamePak] = game.Files[GamePak] with { priority = 7 };
        Assert.Equal("version 2, scripts 2", game.Start());
    }

    [Fact]
    public void A_single_address_that_is_down_for_a_moment_is_asked_again()
    {
        int requests = 0;
        // Counts requests of every path, so the first three are refused whatever they ask for.
        game.Server.Misbehave = _ => ++requests <= 3 ? new() { Refuse = true } : null;
        Assert.Equal("version 2, scripts 1", game.Start(WithOneAddress));
    }

    static void WithOneAddress(GameRun run)
    {
        run.Stage.Step();
        ClientInfo.ConfigUrl2 = null;
        RunToEnd(run);
    }

    [Fact]
    public void An_endless_reply_holds_no_worker_after_the_error()
    {
        // At 400 bytes every 100 ms, this reply would take 2,500 pieces, or about 250 seconds.
        game.Server.Put("/config", new byte[1_000_000]);
        game.Server.Misbehave = static request => request.Path == "/config" ? new() { Pause = TimeSpan.FromMilliseconds(100), Piece = 400 } : null;
        Assert.Equal("error 20; answered", game.Start(RequestAfterTheEnd));
    }

    static void RequestAfterTheEnd(GameRun run)
    {
        run.Stage.Step();
        // With a single worker, the later request can be answered only if that worker has let go
        // of the endless reply. The limit therefore has to be set before the update runs.
        HttpAccessor.threadNum = 1;
        RunToEnd(run);
        bool isAnswered = false;
        HttpAccessor.Instance.StartRequestGetEx(ClientInfo.ConfigUrl + "/other", _ => isAnswered = true, 0, 0, null, null);
        run.StepUntil(() => isAnswered, "another request is answered");
        run.Report("answered");
    }

    [Fact]
    public void The_remote_list_is_verified_even_when_digests_are_switched_off()
    {
        game.OfferArchive(("misc/new.lua", "good"));
        game.OfferRemoteList(ListOf("/misc/new.lua", "good"));
        // Archive and remote list are swapped for a pair that agree with each other and are as
        // long as the announced ones. Only the digest of the list in the configuration reply gives
        // the exchange away, hence error 71.
        game.Server.Put("/pack/2.zip", Zip(("misc/new.lua", "evil")));
        game.Server.Put(RemoteList, Bytes(ListOf("/misc/new.lua", "evil")));
        Assert.Equal("error 71", game.Start(WithoutDigests));
        Assert.False(File.Exists(game.Writable + "/misc/new.lua"));
    }

    static void WithoutDigests(GameRun run)
    {
        run.Stage.Step();
        ResService.Instance.BCheckMd5 = false;
        RunToEnd(run);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_file_that_cannot_be_recorded_fails_the_update(bool isArchived)
    {
        if (isArchived) game.OfferArchive(("misc/new.txt", "new"));
        else game.Offer("/misc/new.txt", "new");
        Assert.Equal(isArchived ? "error 40" : "error 22", game.Start(WithFullDatabase));
    }

    /// <summary>
    /// Makes recording fail as if the database were full. The trigger is stored in the database
    /// file, so it still acts after this connection is closed, and it rejects only rows whose
    /// version is above 0.
    /// </summary>
    static void WithFullDatabase(GameRun run)
    {
        run.Stage.Step();
        SQLTools.OpenOrCreateDB(out var database, "pack/rawpack/update_res.jwdb", allowDeleteDB: false);
        SQLTools.ExecuteQuery(database, "CREATE TRIGGER no_room BEFORE INSERT ON update_file_info WHEN NEW.version > 0 BEGIN SELECT RAISE(FAIL, 'full'); END");
        SQLTools.CloseDB(database);
        RunToEnd(run);
    }

    [Fact]
    public void The_button_of_the_loading_view_starts_the_update_again()
    {
        game.OfferScripts(2);
        // Fails once more than the three damaged downloads that an update outlasts, so the first
        // run ends in error 22 and the restarted one gets the archive.
        game.Server.Misbehave = request => request.Path == GamePak && game.RequestsFor(GamePak) <= 4 ? new() { Status = 404 } : null;
        Assert.Equal("error 22; version 2, scripts 2", game.Start(PressAfterTheError));
    }

    static void PressAfterTheError(GameRun run)
    {
        RunToEnd(run);
        Press(run, "Yes");
        // RunToEnd takes one step before it reads the status text. By then the press must have
        // removed the old error, or it would be reported a second time.
        RunToEnd(run);
    }

    [Fact]
    public void Nothing_is_downloaded_before_the_player_agrees()
    {
        game.OfferScripts(2);
        // With this setting the client asks before it downloads.
        File.AppendAllText(game.Package + "/platform/platform.lua", "\nPlatformTable.common.nowifi_download_tips = 1");
        Assert.Equal("cancelled: True", game.Start(Decline));
        Assert.Equal(0, game.RequestsFor(GamePak));
        Assert.Equal("cancelled: True; version 2, scripts 2", game.Start(DeclineThenAgree));
    }

    [Fact]
    public void The_question_before_a_download_names_its_size()
    {
        Assert.Equal("version 2, scripts 1", game.Start());
        game.Version = 3;
        // 3 << 20 is 3,145,728 bytes. The expected "3.0 MB" thus counts in units of 1,048,576; in
        // millions it would read 3.1.
        game.Offer("/misc/large.bin", new byte[3 << 20]);
        File.AppendAllText(game.Package + "/platform/platform.lua", "\nPlatformTable.common.nowifi_download_tips = 1");
        Assert.Equal("3.0 MB", game.Start(ReadQuestion));
    }

    static void ReadQuestion(GameRun run)
    {
        run.StepUntil(static () => LoadingViewTests.Find("No")?.ActiveInHierarchy == true, "the player is asked");
        run.Stage.Step();
        run.Report(LoadingViewTests.Text("Details"));
    }

    [Fact]
    public void The_bar_shows_how_much_of_a_download_has_come()
    {
        game.Offer("/misc/first.bin", new byte[3 << 20]);
        game.Offer("/misc/second.bin", new byte[1 << 20]);
        // Holds back the second file for a minute, so the bar rests at three of four megabytes
        // while it is read.
        game.Server.Misbehave = static request => request.Path == "/misc/second.bin" ? new() { Delay = TimeSpan.FromMinutes(1) } : null;
        Assert.Equal("55 %", game.Start(ReadBar)); // 10 % for the check, and three quarters of 60 %
    }

    static void ReadBar(GameRun run)
    {
        run.StepUntil(static () => DownloadManager.Instance.ShowDownSize >= 3, "the first file comes");
        // Gives the bar a hundred steps to catch up with the downloaded size.
        run.Stage.Step(100);
        run.Report(LoadingViewTests.Bar());
    }

    static void Decline(GameRun run)
    {
        Press(run, "No");
        run.Stage.Step(10);
        run.Report($"cancelled: {UpdateControllerEx.Instance.IsUpdateError()}");
    }

    static void DeclineThenAgree(GameRun run)
    {
        Decline(run);
        Press(run, "Yes"); // now the restart button
        // The restarted update asks its question again, and this press agrees to it.
        Press(run, "Yes");
        RunToEnd(run);
    }

    /// <summary>
    /// Waits until the button is active and then calls its click handler directly, without
    /// simulating a pointer. A button without a listener or handler makes the job throw.
    /// </summary>
    static void Press(GameRun run, string name)
    {
        run.StepUntil(() => LoadingViewTests.Find(name)?.ActiveInHierarchy == true, $"the button {name} appears");
        var button = LoadingViewTests.Find(name)!;
        button.Get<UIEventListener>()!.on_click!.Call(button);
    }
}
