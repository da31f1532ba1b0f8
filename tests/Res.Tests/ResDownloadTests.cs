/*
 * Runs the download service against a test server and checks who is answered, in which order, and
 * what ends up on disk. A test offers files, opens the game so that the service learns of them,
 * may set `Misbehave` to delay or spoil replies, and then asks for files and runs until the
 * answers are in. `Answers` holds the callbacks of `Ask`, while `Asked` and `Begun` show the order
 * of the downloads. Callbacks wait for `Update`, which lets a test hold a finished download back.
 * A newly offered version takes effect after another `Open`.
 */
using Client.Core;
using Client.Net;
using Client.Res;
using Client.Start;
using Client.Toolbox;
using EbonEngine;
using TestServer;
using static Client.Res.AssetPRI;
using static Client.Net.DownloadResult;

namespace Res.Tests;

public sealed class ResDownloadTests : IDisposable
{
    readonly OnlineGame game = new();
    public void Dispose() => game.Dispose();

    [Fact]
    public void A_batch_file_is_answered_although_no_update_has_started_the_downloads()
    {
        game.Offer("/a", "aa");
        game.Open();
        DownloadResult? result = null;
        // The request brings its own version and checksum, and no start or resume comes before it,
        // so the request itself has to set the downloads going.
        game.Service.CreateNewLoadQuest(new() { Path = "/a", version = 2, md5 = Util.MD5Buffer("aa"u8.ToArray()), Callback = done => result = done.Result });
        game.Run(() => result is not null, "the answer");
        Assert.Equal(SUCCESS, result);
    }

    [Fact]
    public void A_rollback_also_deletes_the_downloads_that_were_moved()
    {
        const string Video = "/assetbundle/android/videos/intro.ebon3d";
        game.Open();
        game.Service.UpdateResData(Video, 3, "md5", [1]);
        // Asking for the playable video moves the downloaded bundle's content to another file, so
        // a rollback that deletes only the recorded path would miss it.
        string playable = Util.GetPlayableVideo("intro");
        game.Service.UpdateRes("/" + LogicModule.Folder + LogicModule.DownloadedName, 3, "md5");
        // The record names the downloaded file, but the content lies under the staged name, as
        // after a move.
        Installation.Put(Locations.WritableFolder, LogicModule.Folder + LogicModule.StagedName, "staged");
        string[] moved = [playable, Locations.Writable(LogicModule.Folder + LogicModule.StagedName)];
        Assert.All(moved, static file => Assert.True(File.Exists(file)));

        // Both records have version 3, which is above 2, so their files have to go wherever they
        // lie now.
        Assert.True(game.Service.RollBack(2));
        Assert.DoesNotContain(moved, File.Exists);
    }

    [Fact]
    public void Files_download_by_priority_and_requests_for_one_file_share_a_download()
    {
        foreach (char name in "abcde") game.Offer($"/{name}", $"{name}{name}");
        game.Open();
        int others = 0;
        // One delegate is kept in a variable because a repeated callback is recognised by being
        // equal; two separate lambdas would count as two callbacks.
        DownloadFileCompleteCallback other = _ => others++;
        game.Ask("a", DownloadPRI_Common);
        game.Ask("/b", DownloadPRI_Superlative);
        game.Ask("/c", DownloadPRI_Common);
        game.Ask("/d", DownloadPRI_Bottom);
        game.Ask("/e", DownloadPRI_Bottom);     // the background download is not running
        game.Ask("/d", DownloadPRI_High);       // no longer in the background
        game.Ask("/a", DownloadPRI_Superlative); // keeps its queue position; a duplicate callback runs once
        game.Service.CreateNewLoadQuest("/a", DownloadPRI_Low, other);
        // A doubled slash names the same file, so this joins the request above.
        game.Service.CreateNewLoadQuest("//a", DownloadPRI_Low, other);
        // Six of these requests share the callback of `Ask`, but /a and /d were each asked for
        // twice and /e stays in the background, which leaves four answers.
        game.Run(() => game.Answers.Count == 4, "the last answer");
        // /b goes first by priority, then /d, which was raised to High. /a stays among the Common
        // ones despite its later Superlative request, and precedes /c because it was asked for
        // earlier.
        Assert.Equal(["/b", "/d", "/a", "/c"], game.Begun);
        Assert.Equal(1, others);
        Assert.Equal(["/a", "/b", "/c", "/d"], game.Answers.Select(answer => answer.Path).Order());
        Assert.All(game.Answers, answer => Assert.Equal(SUCCESS, answer.Result));
        Assert.Equal(("aa", false), (File.ReadAllText(Util.GetWritablePath("a")), game.Service.CheckIsNeedUpdate("/a")));
    }

    /// <summary>Six requests are in flight at a time and may change places.</summary>
    [Fact]
    public void A_window_and_then_its_icons_overtake_all_that_waits_for_a_thread()
    {
        string[] figures = [.. Enumerable.Range(0, 30).Select(static i => $"/{i}")], icons = [.. Enumerable.Range(0, 12).Select(static i => $"/gui/Icon/{i}")];
        const string Sky = "/2dmap/Background/sky", Update = "/update", Preload = "/gui/Icon/later", Window = "/gui/UI/shop";
        string[] all = [.. figures, .. icons, Sky, Update, Preload, Window];
        foreach (string path in all) game.Offer(path, "x");
        game.Open();
        using var answers = new ManualResetEventSlim();
        // The server holds its replies until the event is set, so the order of requests depends on
        // the queue and not on the speed of single downloads.
        game.Misbehave = _ => answers.Wait(20_000) ? null : new Trouble { Status = 500 };
        foreach (string path in figures) game.Ask(path, DownloadPRI_Common);
        Send(figures.Length);
        game.Ask(Sky, DownloadPRI_High);
        // This request has no callback that reaches `Answers`, so the wait below expects one
        // answer fewer than there are files and looks for this path at the server instead.
        game.Service.CreateNewLoadQuest(new() { Path = Update, priority = (int)DownloadPRI_High, version = 2 });
        foreach (string path in icons) game.Ask(path, DownloadPRI_Superlative);
        game.Ask(Preload, DownloadPRI_Low);
        // Twelve icons and the three other files make 15 updates, so they are handed on before the
        // window is asked for.
        Send(icons.Length + 3);
        game.Ask(Window, DownloadPRI_Layout);
        Send(1);
        answers.Set();
        game.Run(() => game.Answers.Count == all.Length - 1 && PlaceOf(Update) >= 0, "the last answer");
        // Six figures occupy the threads, so the window is due at index 6 and the icons at 7 to
        // 18. The bounds 11 and 24 leave room for requests that change places.
        Assert.InRange(PlaceOf(Window), 0, 11);
        Assert.All(icons, path => Assert.InRange(PlaceOf(path), 0, 24));
        // These three must not overtake the figures: none may come before index 30.
        Assert.All([Sky, Update, Preload], path => Assert.InRange(PlaceOf(path), 30, 50));

        void Send(int files)
        {
            for (; files > 0; files--) game.Service.Update(0);
        }

        // The server sees paths with its own prefix; the result is -1 as long as the file has not
        // been requested.
        int PlaceOf(string path) => Array.IndexOf(game.Asked, "/res" + path);
    }

    [Fact]
    public void A_failing_download_is_tried_four_times_and_calls_back_once()
    {
        game.Offer("/a", "a");
        game.Open();
        game.Misbehave = _ => new Trouble { Status = 503 };
        game.Ask("/a", DownloadPRI_High);
        game.Run(() => game.Answers.Count > 0, "the answer");
        // The first attempt goes to the main server and the three others to the backup.
        Assert.Equal(["/res/a", "/backup/a", "/backup/a", "/backup/a"], game.Asked);
        Assert.Equal([("/a", FAILED)], game.Answers);

        // Now the main server sends one byte too many and the backup replies properly. The earlier
        // failure must not count against this new request.
        game.Misbehave = path => path.StartsWith("/res") ? new Trouble { ExtraBytes = 1 } : null;
        game.Ask("/a", DownloadPRI_High);
        game.Run(() => game.Answers.Count > 1, "the second answer");
        Assert.Equal(("/a", SUCCESS), game.Answers.Last());
    }

    /// <summary>
    /// The rows leave the folder by a slash, from within a subfolder, by a backslash and by a bare
    /// parent segment; one contains a null character, which no file name may have.
    /// </summary>
    [Theory]
    [InlineData("/../outside"), InlineData("a/../../outside"), InlineData(@"/..\outside"), InlineData("/a\0b"), InlineData("/..")]
    public void A_path_that_escapes_the_writable_folder_is_not_downloaded(string path)
    {
        game.Offer(path, "x");
        game.Open();
        game.Ask(path, DownloadPRI_High);
        game.Run(() => game.Answers.Count > 0, "the answer");
        Assert.Equal(FAILED, game.Answers.Single().Result);
        // The path is refused before anything is sent, and storing content directly under it is
        // refused as well.
        Assert.Empty(game.Server.Requests);
        Assert.False(game.Service.UpdateResData(path, 2, "", [1]));
        Assert.False(File.Exists(Path.Combine(game.Client.Writable, "../outside")));
    }

    [Fact]
    public void An_update_interrupts_the_games_loads_and_new_requests_restart_the_threads()
    {
        foreach (string path in (string[])["/a", "/b", "/c", "/update"]) game.Offer(path, path);
        game.Open();
        // Only the first request hangs, for a minute; the later ones take 100 ms. The stop below
        // therefore meets /a in flight.
        game.Misbehave = _ => new Trouble { Delay = TimeSpan.FromMilliseconds(game.Asked.Length == 1 ? 60_000 : 100) };
        game.Ask("/a", DownloadPRI_High);
        game.Run(() => game.Server.Requests.Count == 1, "the first request");
        game.Ask("/b", DownloadPRI_Common);
        bool isUpdateTold = false;
        // This request belongs to an update and not to the game's loads, so the stop drops it for
        // good and its callback must stay silent.
        game.Service.CreateNewLoadQuest(new() { Path = "/update", priority = 1, Callback = _ => isUpdateTold = true });
        game.Ask("/c", DownloadPRI_VeryLow);
        game.Service.StopDownloadOrWriteFile();
        game.Ask("/a", DownloadPRI_High); // perhaps still under way
        game.Ask("/c", DownloadPRI_High);
        game.Run(() => game.Answers.Count == 2, "the answers during the update");
        // Only the requests made after the stop are answered during the update. They are sorted
        // because parallel downloads may finish in either order.
        Assert.Equal([("/a", SUCCESS), ("/c", SUCCESS)], game.Answers.Order());

        game.Offer("/b", "new", version: 3);
        game.Open();
        game.Service.ResumeDownloads();
        // The requests for /a and /b from before the stop were kept and are answered now, /b with
        // the version that the update brought.
        game.Run(() => game.Answers.Count == 4, "the answers after the update");
        Assert.Equal([("/a", SUCCESS), ("/b", SUCCESS)], game.Answers.Skip(2).Order());
        Assert.Equal("new", File.ReadAllText(Util.GetWritablePath("/b")));
        // One request was interrupted and one ran during the update; the late answer for /a needs
        // no third, because the file is already current.
        Assert.Equal(2, game.Asked.Count(static path => path.EndsWith("/a")));
        Assert.False(isUpdateTold);
    }

    [Fact]
    public void A_load_that_joined_a_background_download_survives_every_update()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        game.Offer("/a", "a");
        game.Open();
        game.Misbehave = _ => new Trouble { Delay = TimeSpan.FromMilliseconds(100) };
        game.Service.StartDownLoadResSilence(0); // there is always one thread
        game.Service.CreateNewLoadQuest("/a", DownloadPRI_Bottom, null);
        game.Run(() => game.Server.Requests.Count == 1, "the background download");
        game.Ask("/a", DownloadPRI_High);
        // A second round shows that the joined request is kept again after it has already been
        // carried over one stop.
        for (int update = 0; update < 2; update++)
        {
            game.Service.StopDownloadOrWriteFile();
            game.Service.ResumeDownloads();
        }
        game.Run(() => game.Answers.Count == 1, "the answer");
        Assert.Equal([("/a", SUCCESS)], game.Answers);
    }

    [Fact]
    public void The_background_download_does_not_give_a_file_up_when_a_server_that_lags_behind_sends_the_old_one_twice()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        game.Offer("/a", "a");
        game.Open();
        // The first three replies are one byte too long, so only the fourth request can succeed,
        // which is the last attempt an ordinary download gets.
        game.Misbehave = _ => game.Asked.Length <= 3 ? new Trouble { ExtraBytes = 1 } : null;
        game.Service.StartDownLoadResSilence(1);
        game.Ask("/a", DownloadPRI_Bottom);
        game.Run(() => game.Answers.Count == 1, "the answer");
        Assert.Equal([("/a", SUCCESS)], game.Answers);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_download_in_flight_at_a_stop_does_not_satisfy_a_request_for_a_newer_version(bool isStored)
    {
        game.Offer("/a", "old");
        game.Open();
        game.Misbehave = _ => new Trouble { Delay = TimeSpan.FromMilliseconds(100) };
        game.Service.CreateNewLoadQuest("/a", DownloadPRI_Necessary, null);
        game.Run(() => game.Server.Requests.Count == 1, "the first request");
        // In this case the old version is already on disk when the stop comes, but its response is
        // still undelivered, because nothing calls `Update` while the test spins.
        if (isStored) Assert.True(SpinWait.SpinUntil(() => game.Service.GetLocalResVersion("/a") == 2, 60_000));
        game.Service.StopDownloadOrWriteFile();
        game.Offer("/a", "new", version: 3);
        game.Open();
        game.Ask("/a", DownloadPRI_Necessary);
        game.Run(() => game.Answers.Count > 0, "the answer");
        // The content is compared too, since a success reported for the old download would look
        // the same.
        Assert.Equal((SUCCESS, "new"), (game.Answers.Single().Result, File.ReadAllText(Util.GetWritablePath("/a"))));
    }

    [Fact]
    public void A_callback_may_stop_the_downloads_without_losing_a_file()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        foreach (string path in (string[])["/a", "/b"]) game.Offer(path, path);
        game.Open();
        game.Service.StartDownLoadResSilence(1);
        // The stop runs inside the delivery of a response, while the response for /b may still be
        // waiting behind it.
        game.Service.CreateNewLoadQuest("/a", DownloadPRI_High, _ => game.Service.StopDownloadOrWriteFile());
        game.Ask("/b", DownloadPRI_VeryLow);
        game.Service.Update(0);
        // Waits without calling `Update` until both responses are queued, so that the next call
        // meets the stopping callback with /b not yet delivered.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            JLog.Log("both are under way"); // flushes the log lines of other threads
            return game.Client.LogLines.Count(static line => line.Contains("Response Enqueue")) == 2;
        }, 60_000));
        game.Service.Update(0);
        game.Ask("/b", DownloadPRI_High);
        game.Run(() => game.Answers.Count > 0, "the answer");
        // /b was asked for twice, before and after the stop, with the same callback, so one answer
        // is right.
        Assert.Equal([("/b", SUCCESS)], game.Answers);
    }

    [Fact]
    public void A_database_is_always_downloaded_to_the_data_database_path()
    {
        game.Offer("/pack/some.jwdb", "no database");
        game.Open();
        game.Ask("/pack/some.jwdb", DownloadPRI_Necessary);
        game.Run(() => game.Answers.Count > 0, "the answer");
        // The extension decides the destination: the content is no database at all and still lands
        // there instead of under its own path.
        Assert.Equal("no database", File.ReadAllText(DataDatabase.FilePath));
        Assert.False(File.Exists(Util.GetWritablePath("/pack/some.jwdb")));
    }

    [Fact]
    public void The_background_download_completes_the_package_even_after_an_update_has_stopped_it()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false; // the client does not start; it only hosts coroutines
        CommonConst.BackGDownloadCntPerF = 1;
        for (int i = 0; i < 30; i++)
        {
            game.Offer($"/{i}", $"{i}");
            if (i % 3 == 0) game.Pack($"/{i}", $"{i}");
        }
        game.Open();
        // Ten of the 30 files are packaged and the first fifteen are recorded here, which leaves
        // ten to fetch: 16, 17, 19, 20, 22, 23, 25, 26, 28 and 29.
        for (int i = 0; i < 15; i++) game.Service.UpdateRes($"/{i}", 2, ""); // already downloaded
        // The listed files have to come first, in the order of the list, and the null entry must
        // do no harm.
        Installation.Put(game.Client.Package, "misc/android/res_priority.json", """["/29", "/28", null]""");

        game.Service.StartDownLoadResSilence(2);
        RunWithEngine(() => game.Server.Requests.Count >= 3);
        Assert.Equal(["/29", "/28"], game.Begun.Take(2));
        game.Service.StopDownloadOrWriteFile();
        Assert.False(ClientInfo.IsFullPackage);

        game.Service.ResumeDownloads();
        // Resuming is enough: the background download is not started a second time.
        RunWithEngine(() => ClientInfo.IsFullPackage);
        Assert.DoesNotContain(Enumerable.Range(0, 30), i => game.Service.CheckIsNeedUpdate($"/{i}"));
        CommonConst.BackGDownloadCntPerF = 10;

        // The background work runs in coroutines, which advance only when the stage steps, so each
        // poll also steps a frame.
        void RunWithEngine(Func<bool> until) => game.Run(() =>
        {
            game.Client.Stage.Step();
            return until();
        }, "the background's work");
    }

    [Fact]
    public void A_package_without_missing_files_is_marked_full()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        for (int i = 0; i < 25; i++) game.Offer($"/{i}", "");
        game.Open();
        game.Service.ReloadRemainFileJson();
        // Records files 0 to 23, so the first check still finds one of the 25 missing.
        for (int i = 0; i < 24; i++) game.Service.UpdateRes($"/{i}", 2, "");
        game.Service.CheckRemainFileComplete();
        // The check spreads over frames, so a few must pass before its result can be judged.
        game.Client.Stage.Step(5);
        Assert.False(ClientInfo.IsFullPackage);
        game.Service.UpdateRes("/24", 2, "");
        game.Service.CheckRemainFileComplete();
        game.Client.Stage.Step(5);
        Assert.True(ClientInfo.IsFullPackage);
    }

    [Theory]
    [InlineData("remote", "{\"/a\": {\"version\": 2"), InlineData("remote", ""), InlineData("remain", "[\"/a\""), InlineData("remain", "")]
    public void An_unreadable_list_does_not_mark_the_package_full(string list, string content)
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        game.Offer("/a", "a");
        game.Open();
        // Replaces the list after the game has opened, so both lists must be loaded again to take
        // effect.
        string file = Installation.Put(game.Client.Package, $"version/remote/android_{list}_file.json", content);
        game.Service.ReloadRemoteVersionJson();
        game.Service.ReloadRemainFileJson();
        game.Service.CheckRemainFileComplete();
        game.Service.StartDownLoadResSilence(1);
        game.Service.Start();
        for (int i = 0; i < 10; i++)
        {
            game.Client.Stage.Step();
            game.Service.Update(0);
        }
        Assert.False(ClientInfo.IsFullPackage);
    }

    [Fact]
    public void Thousands_of_requests_each_call_back_once_through_failures_and_restarts()
    {
        const int files = 400, requests = 4000;
        // The length grows with the number, from 0 to 3990 bytes, so file 0 tests an empty
        // download.
        for (int i = 0; i < files; i++) game.Offer($"/{i}", new string('x', i * 10));
        game.Open();
        var random = new Random(5);
        // The low four bits of the path's hash give about one file in 16 a lasting 404 and one in
        // 16 a wrong length, whereas the others fail only now and then. String hashes change with
        // each process, so different files are hit in each run.
        game.Misbehave = path => (path.GetHashCode() & 15, Random.Shared.Next(8)) switch
        {
            (0, _) => new Trouble { Status = 404 },
            (1, _) => new Trouble { ExtraBytes = 3 },
            (_, 0) => new Trouble { CutAfter = 5 },
            (_, 1) => new Trouble { Delay = TimeSpan.FromMilliseconds(5) },
            _ => null,
        };
        int[] answers = new int[requests];
        for (int i = 0; i < requests; i++)
        {
            // A copy per turn is needed: the callbacks run later, and all of them would see the
            // final value of the loop variable.
            int request = i;
            game.Service.CreateNewLoadQuest($"/{random.Next(files)}", (AssetPRI)random.Next(1, 6), _ => answers[request]++);
            if (random.Next(3) == 0) game.Service.Update(0);
            if (random.Next(200) == 0) game.Service.StopDownloadThread();
            if (random.Next(400) == 0) game.Service.StopDownloadOrWriteFile();
            if (random.Next(200) == 0) game.Service.Start();
            if (random.Next(200) == 0) game.Service.ResumeDownloads();
            if (random.Next(500) == 0) game.Service.Reset();
        }
        game.Service.ResumeDownloads();
        // A failed download counts as an answer too, because the callback ignores the result;
        // otherwise the files that fail for good would keep this waiting.
        game.Run(() => !answers.Contains(0), "an answer");
        Assert.All(answers, count => Assert.Equal(1, count));
    }
}
