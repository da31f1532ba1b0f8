/*
 * Starts the same game several times against one test server, changing the offer, the package or
 * the stored files between starts, and compares the text that each start reports. A test that
 * needs more than a plain start passes a method taking a GameRun. Nearly all of these run the
 * start to its end first, then drive the client's singletons and add their own text to the report.
 * Where the server and the running game must meet at a certain moment, the server's Misbehave
 * handler writes asked.txt into the writable folder and the run steps until that file exists.
 */
using System.Security.Cryptography;
using Client.Core;
using Client.Net;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Update;
using EbonEngine;
using TestServer;
using static Host.Tests.UpdatedGame;

namespace Host.Tests;

/// <summary>Recovery from the files that earlier runs have left: the stored version must match the files in use.</summary>
public sealed class UpdateRecoveryTests(Releases releases) : IClassFixture<Releases>, IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so offers, versions and misbehaviour set in
    /// one case do not reach the next. Only the releases fixture is shared.
    /// </summary>
    readonly UpdatedGame game = new(releases);

    public void Dispose() => game.Dispose();

    [Theory, InlineData(false), InlineData(true)]
    public void Downloaded_scripts_that_are_damaged_or_gone_are_fetched_again(bool areGone)
    {
        game.OfferScripts(2);
        game.Offer("/misc/new.txt", "new");
        game.Start();
        // An archive of zero bytes still exists, so a check for existence alone would accept it.
        // The two cases cover both a missing and an unusable file.
        if (areGone) File.Delete(game.Writable + GamePak);
        else File.WriteAllBytes(game.Writable + GamePak, []);
        Assert.Equal("version 2, scripts 2", game.Start());
        // The scripts are requested once by each start, but the intact file only by the first: a
        // repair must not repeat the whole update.
        Assert.Equal((2, 1), (game.RequestsFor(GamePak), game.RequestsFor("/misc/new.txt")));
    }

    [Fact]
    public void A_file_that_the_game_found_damaged_is_fetched_at_the_next_start()
    {
        // The first start downloads the file and then forgets it, the second fetches it again, and
        // the third shows that the repair lasts: the count stays at 2 instead of reaching 3.
        game.Offer("/misc/new.txt", "new");
        game.Start(FindDamage);
        game.Start();
        game.Start();
        Assert.Equal(2, game.RequestsFor("/misc/new.txt"));
        // The last request belongs to the third start, and it must name version 2 again, the
        // version of the repaired files.
        Assert.Equal("2", game.Server.Requests[^1].Query["local_res_version"]);
    }

    static void FindDamage(GameRun run)
    {
        RunToEnd(run);
        // This comes after RunToEnd, so the update has already finished with the file and only the
        // next start can fetch it again.
        ResService.Instance.ForgetDownload("/misc/new.txt");
    }

    /// <summary>
    /// When true, version 3 is completely installed before the rollback. When false, its large file
    /// breaks off after 80,000 of 100,000 bytes, so the rollback also has to deal with an
    /// unfinished update.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_rolled_back_version_leaves_none_of_its_files(bool wasComplete)
    {
        game.OfferScripts(2);
        game.Start();
        game.OfferScripts(3);
        game.Offer("/misc/third.txt", "3");
        game.Offer("/misc/large.bin", new byte[100_000]);
        if (!wasComplete) CutOff("/misc/large.bin");
        Assert.Equal(wasComplete ? "version 3, scripts 3" : "error 22", game.Start());

        // Clearing the offer withdraws the two files that only version 3 had. Offering scripts 2
        // then puts the server back at version 2.
        game.Files.Clear();
        game.OfferScripts(2);
        Assert.Equal("version 2, scripts 2", game.Start());
        // GetFiles throws if the folder is gone, so this expects the folder to remain but to hold
        // neither finished files nor the part of the large one.
        Assert.Empty(Directory.GetFiles(game.Writable + "/misc"));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_package_that_became_full_during_play_fetches_a_lost_file_again(bool isRolledBack)
    {
        const string Later = "/misc/later.txt";
        // Level 0 marks the package as a small one, whose remaining files come during play. Once
        // they are all there, the game reports level 40.
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater(Later, "first", version: 1);
        if (isRolledBack)
        {
            game.Version = 3;
            game.OfferForLater(Later, "third", version: 3);
        }
        // The first play completes the package, at version 2 with the text "first", or at version
        // 3 with "third" where a rollback is to follow.
        Assert.Equal($"version {game.Version}, scripts 1; level 40", game.Start(DownloadTheRest));

        if (isRolledBack)
        {
            // The server returns to version 2, where the file has the text of release 1. The
            // stored "third" must therefore be replaced although the package was already full.
            game.Version = 2;
            game.OfferForLater(Later, "first", version: 1);
        }
        else
        {
            File.Delete(game.Writable + Later);
            // The level stays at 40 while the file is missing, so the level alone does not show
            // that the files are there. This start only looks; the next one has to fetch the file.
            Assert.EndsWith("level 40, missing", game.Start(LookForLaterFile));
        }
        Assert.Equal("version 2, scripts 1; level 40", game.Start(DownloadTheRest));
        Assert.Equal("first", File.ReadAllText(game.Writable + Later));
    }

    static void DownloadTheRest(GameRun run)
    {
        RunToEnd(run);
        // The download is requested through Lua, the way that game scripts reach it, so the
        // binding is tested too.
        LuaScriptMgr.Instance.DoString("TerrainHelper.Instance:StartDownloadResSilence(2)");
        // IsFullPackage can still be set from an earlier run, as when a file was lost after level
        // 40. Without the check for the file, the wait could end before the file is back.
        run.StepUntil(static () => ClientInfo.IsFullPackage && File.Exists(Locations.Writable("misc/later.txt")), "the package is full");
        run.Report($"level {ClientInfo.ResLevel}");
    }

    /// <summary>
    /// The package has version 5 and the server starts at 2. It then moves forward to 3, still
    /// behind the package, or back to 1. The last case moves forward after an archive has been
    /// installed.
    /// </summary>
    [Theory, InlineData(3, false), InlineData(1, false), InlineData(3, true)]
    public void A_small_package_that_is_newer_than_the_server_gets_its_files_when_the_server_moves(int version, bool hadArchives)
    {
        InstallVersion5();
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        if (hadArchives) game.OfferArchive(("misc/new.txt", "new"));
        game.OfferForLater("/misc/later.txt", "second", version: 2);
        // The version follows the server while the scripts stay those of the package: a small
        // package needs the server's release to find its remaining files.
        Assert.Equal("version 2, scripts 5", game.Start());
        game.Version = version;
        game.WithdrawArchive();
        game.OfferForLater("/misc/later.txt", "other", version);
        Assert.Equal($"version {version}, scripts 5; level 40", game.Start(DownloadTheRest));
        Assert.Equal("other", File.ReadAllText(game.Writable + "/misc/later.txt"));
    }

    /// <summary>
    /// The package has the same version in both runs, below or above the server's 4, or is replaced
    /// by version 3, which is newer than before but still behind the server.
    /// </summary>
    [Theory, InlineData("1", "1"), InlineData("5", "5"), InlineData("1", "3")]
    public void A_small_package_that_is_repaired_or_replaced_keeps_the_servers_lists(string before, string now)
    {
        game.Version = 4;
        File.WriteAllText(game.Package + "/version/version.txt", before);
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.Offer("/misc/new.txt", "new");
        game.OfferForLater("/misc/later.txt", "later", version: 4);
        // FindDamage makes the first run forget a file, so the second has something to repair.
        Assert.Equal("version 4, scripts 1", game.Start(FindDamage));
        File.WriteAllText(game.Package + "/version/version.txt", now);
        // Both lists are now refused, so the second run can reach level 40 only with the lists
        // that the first one stored.
        game.Server.Misbehave = static request => request.Path is RemoteList or RemainList ? new() { Status = 404 } : null;
        Assert.Equal("version 4, scripts 1; level 40", game.Start(DownloadTheRest));
        Assert.Equal(2, game.RequestsFor("/misc/new.txt"));
    }

    /// <summary>
    /// Each case empties one list: the remote list where the package is older than the server, the
    /// remain list where it is newer.
    /// </summary>
    [Theory, InlineData(false, RemoteList), InlineData(true, RemainList)]
    public void A_small_package_whose_downloaded_list_is_damaged_still_gets_its_files(bool isNewerThanServer, string list)
    {
        if (isNewerThanServer) InstallVersion5();
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "later", version: 1);
        // The text is kept for the comparison below because the scripts differ between the cases:
        // 1 for the usual package and 5 for the newer one.
        string started = game.Start();
        Assert.StartsWith("version 2, scripts ", started);
        File.WriteAllBytes(game.Writable + list, []);
        Assert.Equal(started + "; level 40", game.Start(DownloadTheRest));
    }

    [Fact]
    public void Lists_that_came_with_archives_which_did_not_arrive_do_not_count_as_damaged()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "second", version: 2);
        Assert.Equal("version 2, scripts 1", game.Start());
        game.Version = 3;
        game.OfferArchive(("misc/new.txt", "new"));
        game.OfferForLater("/misc/later.txt", "third", version: 3);
        // The archive fails only after 300 ms, which gives the lists of version 3 time to arrive.
        // They then lie beside files that are still those of version 2.
        game.Server.Misbehave = static request => request.Path == "/pack/2.zip" ? new() { Delay = TimeSpan.FromMilliseconds(300), Status = 404 } : null;
        Assert.Equal("error 22", game.Start());
        Assert.Equal("error 22", game.Start());
        // Even the second failed start must tell the server 2, the version whose files are
        // complete. Lists that are ahead of the files must not make the game disown that version.
        Assert.Equal("2", game.Server.Requests.Last(static request => request.Path == "/config").Query["real_local_res_version"]);
    }

    void InstallVersion5()
    {
        game.InstallVersion5();
        // The new package must be pointed at the test server. Tests that call game.InstallVersion5
        // directly leave this out and expect the game to stay at version 5.
        PlayedGame.AskForUpdates(game.Server.Url, game.Package);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Lists_that_came_with_an_archive_end_with_their_release(bool isRolledBack)
    {
        string[] lists = [game.Writable + RemoteList, game.Writable + RemainList];
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "later", version: 1);
        game.OfferArchive(("misc/new.txt", "new"));
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.All(lists, static list => Assert.True(File.Exists(list)));

        game.Files.Clear();
        // Version 1 is that of the package itself, so after this rollback nothing from the server
        // is needed. The other case replaces the package by a newer one.
        if (isRolledBack) game.Version = 1;
        else
        {
            game.InstallVersion5();
            // The level is written after the installation, so that the installation cannot
            // overwrite it.
            File.WriteAllText(game.Package + "/version/level.txt", "0");
        }
        Assert.Equal(isRolledBack ? "version 1, scripts 1" : "version 5, scripts 5", game.Start());
        Assert.All(lists, static list => Assert.False(File.Exists(list)));
    }

    [Fact]
    public void A_small_package_whose_archives_hold_nothing_new_has_no_update()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferArchive(("misc/new.txt", "new"));
        game.OfferForLater("/misc/later.txt", "later", version: 1);
        // The list describes the same content that the archive brings. Once the archive is
        // unpacked, comparing with the list finds no difference.
        game.OfferRemoteList(ListOf("/misc/new.txt", "new"));
        Assert.Equal("version 2, scripts 1; has update: False", game.Start(LookForUpdateAgain));
        Assert.Equal("new", File.ReadAllText(game.Writable + "/misc/new.txt"));
    }

    static void LookForUpdateAgain(GameRun run)
    {
        RunToEnd(run);
        // The start has installed version 2 already, so this second check in the running game must
        // end without an update.
        PlatformSDK.Instance.ReStartResourceUpdate();
        run.StepUntil(static () => UpdateControllerEx.Instance.isUpdateFinish, "the update ends");
        run.Report($"has update: {UpdateControllerEx.Instance.bHasUpdate}");
    }

    [Fact]
    public void An_update_of_the_running_game_resumes_what_a_scene_waits_for_and_the_background_download()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "first", version: 1);
        // "SUCCESS, first" comes from the callback of the scene's batch, and "level 40" from the
        // background download. Both were begun before the update and have to survive it.
        Assert.Equal("version 2, scripts 1; SUCCESS, first; level 40", game.Start(UpdateDuringDownloads));
    }

    /// <summary>
    /// The update is skipped once by the server's reply and once by a setting in the package's
    /// platform.lua.
    /// </summary>
    [Theory]
    [InlineData("update_after_login = 1, force_update = 2", ""), InlineData("", "PlatformTable.common.skip_update = 1")]
    public void A_skipped_update_of_the_running_game_resumes_the_background_download(string reply, string platform)
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "first", version: 1);
        Assert.Equal("version 2, scripts 1", game.Start());
        // Both settings are made after the first start, which would otherwise skip its own update
        // and not reach version 2.
        game.Settings = reply;
        File.AppendAllText(game.Package + "/platform/platform.lua", "\n" + platform);
        Assert.Equal("version 2, scripts 1; level 40", game.Start(SkipUpdateDuringDownload));
    }

    [Fact]
    public void A_skipped_update_leaves_the_packaged_files_in_use_that_an_interrupted_one_would_have_replaced()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/scriptspak/engineconfig.lua", "newer", version: 2);
        // The file is listed but not served, so the update fails with error 22 after the remote
        // list has been stored.
        game.Files["/gone.txt"] = Describe(Bytes("new"));
        Assert.Equal("error 22", game.Start());
        Assert.True(File.Exists(game.Writable + RemoteList));
        game.Settings = "update_after_login = 1, force_update = 2";
        // The list left behind names a newer engineconfig.lua, but the skipped update keeps the
        // game at version 1. The packaged file must therefore count as current.
        Assert.Equal("version 1, scripts 1; outdated: False", game.Start(LookForPackagedFile));
    }

    static void LookForPackagedFile(GameRun run)
    {
        RunToEnd(run);
        run.Report($"outdated: {ResService.Instance.CheckIsNeedUpdate("/scriptspak/engineconfig.lua")}");
    }

    static void SkipUpdateDuringDownload(GameRun run)
    {
        RunToEnd(run);
        // The background download has to be under way before the update begins, since the test is
        // about resuming it. Nothing starts it a second time.
        ResService.Instance.StartDownLoadResSilence(2);
        PlatformSDK.Instance.ReStartResourceUpdate();
        run.StepUntil(static () => ClientInfo.IsFullPackage, "the package is full");
        run.Report($"level {ClientInfo.ResLevel}");
    }

    [Fact]
    public void A_background_download_that_a_script_begins_during_an_update_gets_the_files_of_the_new_release()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "first", version: 1);
        Assert.Equal("version 2, scripts 1", game.Start());
        // Counting begins after the first start. In the second start, request 1 for /config is the
        // start's own check and request 2 is that of the update begun during play.
        int checks = 0;
        game.Server.Misbehave = request =>
        {
            // Only requests for /config raise the counter, because the left side decides first for
            // the others.
            if (request.Path != "/config" || ++checks < 2) return null;
            game.Version = 3;
            game.OfferForLater("/misc/later.txt", "third", version: 3);
            // The file tells the run that the server has been asked. The reply is held back for
            // 500 ms, so the script's download begins while the update still waits for it.
            File.WriteAllText(game.Writable + "/asked.txt", "");
            return new() { Delay = TimeSpan.FromMilliseconds(500) };
        };
        Assert.Equal("version 2, scripts 1; version 3", game.Start(DownloadDuringUpdate));
        Assert.Equal("third", File.ReadAllText(game.Writable + "/misc/later.txt"));
    }

    static void DownloadDuringUpdate(GameRun run)
    {
        RunToEnd(run);
        PlatformSDK.Instance.ReStartResourceUpdate();
        run.StepUntil(static () => File.Exists(Locations.Writable("asked.txt")), "the server is asked");
        ResService.Instance.StartDownLoadResSilence(2);
        // Both conditions are needed: the version is reported next and must be that of the
        // finished update, 3.
        run.StepUntil(static () => ClientInfo.IsFullPackage && UpdateControllerEx.Instance.isUpdateFinish, "the package is full");
        run.Report($"version {ClientInfo.localResVersion}");
    }

    static void UpdateDuringDownloads(GameRun run)
    {
        RunToEnd(run);
        ResService.Instance.StartDownLoadResSilence(2);
        // The callback reads the file as well as the result, so a success reported before the file
        // is in place would show in the text.
        DownloadManager.Instance.AddBatchDownload(["/misc/later.txt"], 5,
            (result, _) => run.Report($"{result}, {FileHelperEx.ReadAllText("misc/later.txt")}"), FileType.NormalFile);
        PlatformSDK.Instance.ReStartResourceUpdate();
        run.StepUntil(static () => ClientInfo.IsFullPackage, "the package is full");
        run.Report($"level {ClientInfo.ResLevel}");
    }

    [Fact]
    public void A_scene_that_requests_its_files_during_an_update_does_not_hold_it_up()
    {
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.OfferForLater("/misc/later.txt", "first", version: 1);
        int checks = 0;
        game.Server.Misbehave = request =>
        {
            // The new file is offered only at the second check, that of the update during play.
            // Offered earlier, it would arrive with the start and leave that update nothing to
            // download.
            if (request.Path == "/config" && ++checks == 2) game.Offer("/misc/new.txt", "new");
            // This request shows that the update is downloading. The delay of 500 ms below keeps
            // it busy while the scene asks again.
            if (request.Path == "/misc/new.txt") File.WriteAllText(game.Writable + "/asked.txt", "");
            return request.Path.StartsWith("/misc/") ? new() { Delay = TimeSpan.FromMilliseconds(500) } : null;
        };
        Assert.Equal("version 2, scripts 1; updated; SUCCESS", game.Start(RetryDuringUpdate));
    }

    static void RetryDuringUpdate(GameRun run)
    {
        RunToEnd(run);
        DownloadResult? last = null;
        // The scene asks once before the update and once in the middle of it. Neither request may
        // keep the update from finishing.
        Download();
        BeginUpdateFromVersion1();
        run.StepUntil(static () => File.Exists(Locations.Writable("asked.txt")), "the update downloads a file");
        Download();
        AwaitUpdate(run);
        run.StepUntil(() => last == DownloadResult.SUCCESS, "the scene gets its files");
        run.Report(last);

        void Download() => DownloadManager.Instance.AddBatchDownload(["/misc/later.txt"], 5, (result, _) =>
        {
            last = result;
            // Like a scene that insists on its files, it asks again after each failure, so a
            // refusal during the update leads to new requests until one succeeds.
            if (result != DownloadResult.SUCCESS) Download();
        }, FileType.NormalFile);
    }

    [Fact]
    public void An_update_of_the_running_game_knows_the_packaged_files_of_a_list_without_versions()
    {
        game.OfferArchive(("misc/new.txt", "new"));
        // The list is that of the package with version 0 in place of 1. The update must recognise
        // the packaged files although the list gives no usable version for them.
        game.OfferRemoteList(File.ReadAllText(game.Package + "/pack/rawpack/local_res.json").Replace("\"version\": 1", "\"version\": 0"));
        Assert.Equal("version 2, scripts 1; updated", game.Start(UpdateAgain));
    }

    static void UpdateAgain(GameRun run)
    {
        RunToEnd(run);
        BeginUpdateFromVersion1();
        AwaitUpdate(run);
    }

    static void BeginUpdateFromVersion1()
    {
        // The game is told that it has version 1, so the server's version 2 looks new and the
        // update runs in full instead of ending at the version check.
        ResService.Instance.SetGlobalVersion(1);
        PlatformSDK.Instance.ReStartResourceUpdate();
    }

    static void AwaitUpdate(GameRun run)
    {
        // Call this only after an update has been begun, since it waits for the flag that marks
        // the end of one.
        run.StepUntil(static () => UpdateControllerEx.Instance.isUpdateFinish, "the update ends");
        run.Report("updated");
    }

    static void LookForLaterFile(GameRun run)
    {
        RunToEnd(run);
        // It asks the resource service without starting a download, so the run reports the state
        // as the start left it.
        string state = ResService.Instance.GetResLoadInfo("/misc/later.txt").Exist() ? "found" : "missing";
        run.Report($"level {ClientInfo.ResLevel}, {state}");
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_newer_program_replaces_what_the_older_one_has_downloaded(bool isFull)
    {
        const string Config = "/scriptspak/engineconfig.lua", Half = "/misc/large.bin", Extra = "/misc/extra.txt";
        game.OfferScripts(3);
        // The appended Lua comment changes the content but not the meaning, so the game runs with
        // either file and the test can tell them apart.
        game.Offer(Config, File.ReadAllText(game.Package + Config) + "-- version 3");
        game.Offer(Extra, "only on the server");
        Assert.Equal("version 3, scripts 3", game.Start());
        game.Version = 4;
        game.Offer(Half, new byte[100_000]);
        // Version 4 stops partway, so the older program leaves complete files of version 3 and a
        // part of version 4.
        CutOff(Half);
        Assert.Equal("error 22", game.Start());

        game.InstallVersion5();
        if (!isFull) File.WriteAllText(game.Package + "/version/level.txt", "0");
        Assert.Equal("version 5, scripts 5", game.Start());
        // Downloaded scripts and configuration would take the place of the newer ones in the
        // package, so they must go whether the package is full or small.
        Assert.False(File.Exists(game.Writable + GamePak) || File.Exists(game.Writable + Config));
        // A full package empties the folder. A small one must keep at least one file there, as not
        // all that was downloaded is in its package.
        Assert.Equal(isFull, Directory.GetFiles(game.Writable + "/misc").Length == 0);
    }

    [Fact]
    public void Scripts_that_cannot_be_copied_to_the_writable_folder_are_read_from_the_package()
    {
        // A file occupies the name of the folder, so the folder cannot be created and the copy
        // fails on any system.
        Installation.Put(game.Writable, "scriptspak_source", "a file, so that no copy can be made");
        Assert.Equal("version 2, scripts 1", game.Start());
    }

    [Fact]
    public void A_server_that_is_behind_the_package_leaves_the_version_of_the_package()
    {
        // This package is not marked with level 0, so it keeps its own version 5, whereas a small
        // package of version 5 takes the server's 2.
        File.WriteAllText(game.Package + "/version/version.txt", "5");
        Assert.Equal("version 5, scripts 1", game.Start());
    }

    [Fact]
    public void An_interrupted_update_resumes_and_the_reply_overrules_the_resume_file()
    {
        for (int i = 0; i < 220; i++) game.Offer($"/misc/{i}.txt", "new");
        game.Offer("/misc/corrected.txt", "new");
        // The list describes "bad" but the server sends "new", so the check of the content fails.
        // The withdrawn file is listed but not served at all.
        game.Files["/misc/corrected.txt"] = Describe(Bytes("bad"));
        game.Files["/misc/withdrawn.txt"] = Describe(Bytes("new"));
        // The delay of 200 ms lets the other files arrive first, so the interrupted update has
        // finished work to resume from.
        game.Server.Misbehave = static request =>
            request.Path is "/misc/corrected.txt" or "/misc/withdrawn.txt" ? new() { Delay = TimeSpan.FromMilliseconds(200) } : null;
        Assert.StartsWith("error", game.Start());
        string resumeFile = File.ReadAllText($"{game.Writable}/{DownloadManager.ResumeFile}");
        Assert.Contains("/misc/corrected.txt", resumeFile);
        // Finished files are not in the resume file. The slash keeps the search from matching
        // names such as /misc/10.txt.
        Assert.DoesNotContain("/misc/0.txt", resumeFile);

        game.Files.Remove("/misc/withdrawn.txt");
        // The first path is in the resume file, the second is new to the server's list, and the
        // third had arrived but has changed since. In each case the new reply decides.
        string[] changed = ["/misc/corrected.txt", "/misc/added.txt", "/misc/1.txt"];
        foreach (string path in changed) game.Offer(path, "two");
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.All(changed, path => Assert.Equal("two", File.ReadAllText(game.Writable + path)));
        Assert.Equal(1, game.RequestsFor("/misc/0.txt"));
    }

    [Fact]
    public void An_update_takes_fewer_frames_than_it_has_files()
    {
        for (int i = 0; i < 300; i++) game.Offer($"/misc/{i}.txt", new byte[100]);
        // The report is a bare number because CountSlowFrames does not call RunToEnd. At one file
        // per frame, 300 files would need at least 300 frames and miss the limit of 200.
        Assert.InRange(int.Parse(game.Start(CountSlowFrames)), 1, 200);
    }

    static void CountSlowFrames(GameRun run)
    {
        // Counting starts once the size is known, so the frames of the start and the version check
        // are left out.
        run.StepUntil(static () => DownloadManager.Instance.TotalDownSize > 0, "the download begins");
        int frames = 0;
        // The limit ends the loop after 1000 frames, about 33 seconds, if the update hangs; the
        // count then fails the range check.
        for (; frames < 1000 && !UpdateControllerEx.Instance.isUpdateFinish; frames++)
        {
            run.Stage.Step();
            Thread.Sleep(33);
        }
        run.Report(frames);
    }

    [Fact]
    public void A_resumed_update_needs_disk_space_only_for_what_is_missing()
    {
        game.Offer("/misc/small.bin", new byte[40_000]);
        game.Offer("/misc/large.bin", new byte[100_000]);
        CutOff("/misc/large.bin");
        Assert.Equal("error 22", game.Start());
        game.Server.Misbehave = null;
        // Of 140,000 bytes, 40,000 and 80,000 have arrived, so 20,000 are missing. 10,000 free
        // bytes are too few, but 45,000 suffice although the large file alone has 100,000.
        Assert.Equal("error 61", game.Start(With10KilobytesFree));
        Assert.Equal("version 2, scripts 1", game.Start(With45KilobytesFree));
    }

    static void With10KilobytesFree(GameRun run) => RunWithFreeSpace(run, 10_000);
    static void With45KilobytesFree(GameRun run) => RunWithFreeSpace(run, 45_000);

    static void RunWithFreeSpace(GameRun run, long bytes)
    {
        // The replacement must be in place before the run, because the update asks for the free
        // space during the start.
        HostBridge.Activity = new SmallDisk(HostBridge.Activity!, bytes);
        RunToEnd(run);
    }

    sealed class SmallDisk(IHostActivity host, long free) : IHostActivity
    {
        /// <summary>
        /// Only the question for free space is answered here, under exactly this spelling; other
        /// calls go on to the real host. The value is boxed as a long.
        /// </summary>
        public object? Call(string method, params object?[] arguments) => method == "getSDCardAvailaleSize" ? free : host.Call(method, arguments);
        public object? Get(string field) => host.Get(field);
        public IHostObject Create(string className, params object?[] arguments) => host.Create(className, arguments);
        public void TakeMessages(List<HostMessage> messages) => host.TakeMessages(messages);
    }

    /// <summary>The connection breaks after 80,000 bytes, when the other files have arrived.</summary>
    void CutOff(string path) => game.Server.Misbehave = request =>
        request.Path == path ? new Trouble { Delay = TimeSpan.FromMilliseconds(300), Pause = TimeSpan.FromMilliseconds(5), CutAfter = 80_000 } : null;

    [Fact]
    public void A_complete_archive_is_not_downloaded_again()
    {
        game.OfferArchive(("misc/new.txt", "new"));
        // The archive arrives while the list fails after 100 ms, so the update breaks off with a
        // complete archive on disk.
        game.Server.Misbehave = static request => request.Path == RemoteList ? new() { Status = 404, Delay = TimeSpan.FromMilliseconds(100) } : null;
        Assert.Equal("error 22", game.Start());
        game.Server.Misbehave = null;
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.Equal("new", File.ReadAllText(game.Writable + "/misc/new.txt"));
        // One request over both starts: the second start unpacks the archive that the first one
        // kept.
        Assert.Equal(1, game.RequestsFor("/pack/2.zip"));
    }

    /// <summary>
    /// Staging needs both conditions, so each of the last two cases lacks exactly one.
    /// </summary>
    [Theory]
    [InlineData(true, 1, true), InlineData(false, 1, false), InlineData(true, 0, false)]
    public void A_logic_module_is_staged_when_it_is_signed_and_the_server_allows_it(bool isSigned, int isAllowed, bool isStaged)
    {
        using ECDsa publisher = ECDsa.Create(ECCurve.NamedCurves.nistP256), stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        // The package holds only the publisher's public key. The unsigned case carries a
        // well-formed signature by a stranger, so it tests whose signature it is, not merely that
        // there is one.
        Installation.Put(game.Package, LogicModule.Folder + LogicModule.KeyName, publisher.ExportSubjectPublicKeyInfoPem());
        game.Offer("/" + LogicModule.Folder + LogicModule.DownloadedName,
            LogicModule.Sign(LogicModule.Encode(Bytes("module")), isSigned ? publisher : stranger));
        game.Settings = $"open_dllupdate = {isAllowed}";
        // A module that is refused does not fail the update: the version becomes 2 in each case.
        Assert.Equal("version 2, scripts 1", game.Start());
        Assert.Equal(isStaged, File.Exists($"{game.Writable}/{LogicModule.Folder}{LogicModule.StagedName}"));
        Assert.Equal(isStaged, File.Exists(game.Writable + "/dll_status.txt"));
    }
}
