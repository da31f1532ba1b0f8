/*
 * Builds a release from sources, changes them, packs an update and plays the client against a web
 * server that offers the packer's output. The order matters: Release makes the installed package,
 * Pack the update, UpdateOffer.Make the server's offer, and only then can a play find it. The
 * writable folder outlives a play, so a second play in the same test shows what the first has
 * stored. The runs report text, which the tests compare.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Client.Core;
using Client.Script;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>Updates end to end: from the packer through the test server to a running game.</summary>
public sealed class UpdateTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_player_starts_with_what_has_been_packed_since_the_release()
    {
        game.Release();
        game.Change("package.txt", "version 1", "version 2\nsince released.json");
        game.Change("scripts/places/ferry.lua", "lanterns.begin(48)", "lanterns.begin(7)");
        game.Change("bundles/map/scene/ferry_prefab.bundle", "object Sky", "object Heaven");
        game.Pack();
        // Only the changed bundle, the scripts and the version file are fetched besides the check
        // itself. Files that are the same in both releases must not appear.
        Assert.Equal(["/assetbundle/android/map/scene/ferry_prefab.ebon3d", "/config",
            "/scriptspak/android/game.pak", "/version/version.txt", "7 lanterns, Heaven, version 2"],
            game.Play(Update));
        // The second play only asks for the version, yet shows the same scene, so it runs from the
        // files stored by the first.
        Assert.Equal(["/config", "7 lanterns, Heaven, version 2"], game.Play(Update));
    }

    /// <summary>Starts the client beside a server that has the update.</summary>
    static void Update(GameRun run)
    {
        string package = Application.Folders.Package, update = Path.Combine(package, "../output/update");
        using var server = new WebServer(update);
        UpdateOffer.Make(server, update);
        PlayedGame.AskForUpdates(server.Url, package);
        run.StepUntil(static () => GameObject.Find("Ferry") != null, "the scripts start");
        run.Stage.Step(3);
        // Downloads may overlap and come in any order, so the paths are sorted and repeats dropped
        // before they are compared.
        foreach (string path in server.Requests.Select(static request => request.Path).Distinct().Order()) run.Report(path);
        run.Report($"{Player.Lanterns()} lanterns, "
            + $"{GameObject.Find("Ferry")!.Transform.Children[1].GameObject.Name}, version {ClientInfo.localResVersion}");
    }

    /// <summary>
    /// The cases add a key, change it and remove it.
    /// </summary>
    [Theory, InlineData(null, "one"), InlineData("one", "two"), InlineData("one", null)]
    public void A_release_may_add_change_or_remove_the_key_of_the_scripts(string? before, string? now)
    {
        game.UseMinimalScripts();
        WriteKey("version 1", before);
        game.Release();
        WriteKey("version 2\nsince released.json", now);
        // The scripts must change too, so that the update brings an archive packed with the new
        // key, or without one.
        game.Change("scripts/main.lua", "print 'main'", "print 'new'");
        game.Pack();
        using var server = new WebServer(game.Update);
        UpdateOffer.Make(server, game.Update);
        game.AskForUpdates(server.Url);
        Assert.Equal(["version 2"], game.Play(WaitForStart));
        // The second play starts with the stored scripts, so key and archive must also fit
        // together after a restart.
        Assert.Equal(["version 2"], game.Play(WaitForStart));

        void WriteKey(string package, string? key)
        {
            // Without a key the line is left out, but the seed file is still written, so its mere
            // presence must not make the game use it.
            game.Write("package.txt", key is null ? package : package + "\nkey scriptspak/seed.txt");
            game.Write("files/scriptspak/seed.txt", key ?? "not used");
        }
    }

    [Fact]
    public void An_update_that_is_killed_anywhere_resumes_at_the_next_start()
    {
        const int Files = 300, Kills = 4;
        for (int i = 0; i < Files; i++) game.Write($"files/misc/many/{i}.txt", "old " + i);
        game.UseMinimalScripts();
        game.Release();
        game.Change("package.txt", "version 1", "version 2\nsince released.json");
        // The number at the end makes each file unique, so content stored under the wrong name is
        // noticed.
        for (int i = 0; i < Files; i++) game.Write($"files/misc/many/{i}.txt", new string('n', 2000) + i);
        game.Pack();
        // The delay of 12 ms stretches the download, so the kills fall in the middle of it.
        using var server = new WebServer(game.Update) { Misbehave = static request =>
            request.Path.Contains("many") ? new() { Delay = TimeSpan.FromMilliseconds(12) } : null };
        UpdateOffer.Make(server, game.Update);
        game.AskForUpdates(server.Url);

        // The fixed seed gives the same thresholds in each run of the test.
        var random = new Random(12);
        for (int i = 0; i < Kills; i++)
        {
            // The thresholds start at 0, 75, 150 and 225, plus 0 to 39. The highest possible is
            // 264 of 300, so each kill comes before the update is complete.
            int arrived = i * Files / Kills + random.Next(40);
            game.Kill(run => DieWith(run, arrived), after: TimeSpan.FromMinutes(2));
        }
        Assert.Equal(["version 2"], game.Play(WaitForStart));
        for (int i = 0; i < Files; i++) Assert.Equal(new string('n', 2000) + i, File.ReadAllText($"{game.Writable}/misc/many/{i}.txt"));
        // Each file has changed and must be fetched at least once, which gives 300. Ten repeats
        // are allowed for each of the 4 kills, so 340 is the limit.
        int fetched = server.Requests.Count(static request => request.Path.Contains("many"));
        Assert.InRange(fetched, Files, Files + Kills * 10); // files that were in flight are downloaded again
    }

    /// <summary>The process ends as soon as so many files have come, whatever it is doing.</summary>
    static void DieWith(GameRun run, int files)
    {
        string folder = Application.Folders.Writable + "/misc/many";
        // A thread of its own can strike in the middle of a frame or a write. It counts the files
        // in the folder, including those of earlier runs, so the number is a total; with 0 it
        // kills at once.
        new Thread(() =>
        {
            while (files > 0 && (!Directory.Exists(folder) || Directory.GetFiles(folder).Length < files)) Thread.Sleep(1);
            // Kill ends the process without running finally blocks or Dispose, so nothing gets a
            // chance to save its state.
            Process.GetCurrentProcess().Kill();
        }) { IsBackground = true }.Start();
        WaitForStart(run);
    }

    /// <summary>As the page about packages tells authors to cut it.</summary>
    [Fact]
    public void A_mini_package_that_play_has_completed_gets_every_changed_file_of_the_next_release()
    {
        const string Later = "assetbundle/android/later/sign.ebon3d", Remaining = "version/remote/android_remain_file.json";
        game.UseMinimalScripts();
        game.Write("package.txt", "version 1\nlevel 0");
        game.Write("bundles/later/sign.bundle", "texture sign\n  size 8 8");
        game.Release();
        using var server = new WebServer(game.Update);
        UpdateOffer.Make(server, game.Update);
        game.AskForUpdates(server.Url);
        // Cutting takes three steps that must agree: the file leaves the package, its entry leaves
        // the package's list, and its path enters the list of remaining files, both here and on
        // the server.
        File.Delete(Path.Combine(game.Package, Later));
        string list = Path.Combine(game.Package, "pack/rawpack/local_res.json");
        var packaged = JsonNode.Parse(File.ReadAllText(list))!.AsObject();
        packaged.Remove("/" + Later);
        File.WriteAllText(list, packaged.ToJsonString());
        WriteRemaining(game.Package);
        WriteRemaining(game.Update);
        Assert.Equal(["version 1", "complete"], game.Play(Complete));

        game.Write("package.txt", "version 2\nlevel 0"); // without "since", so that everything counts as changed
        // The larger texture changes the bytes, so the comparison at the end can tell the new file
        // from the one that play fetched before.
        game.Write("bundles/later/sign.bundle", "texture sign\n  size 16 16");
        game.Pack();
        // The list is written again after packing, so that the new output names the file as
        // remaining too.
        WriteRemaining(game.Update);
        Assert.Equal(["version 2"], game.Play(WaitForStart));
        Assert.Equal(File.ReadAllBytes(Path.Combine(game.Update, Later)), File.ReadAllBytes(Path.Combine(game.Writable, Later)));

        static void WriteRemaining(string folder) => File.WriteAllText(Path.Combine(folder, Remaining), $"[\"/{Later}\"]");
    }

    static void Complete(GameRun run)
    {
        // The scripts must be running before Lua is asked for TerrainHelper.
        WaitForStart(run);
        LuaScriptMgr.Instance.DoString("TerrainHelper.Instance:StartDownloadResSilence(2)");
        run.StepUntil(static () => ClientInfo.IsFullPackage, "the package is complete");
        run.Report("complete");
    }

    static void WaitForStart(GameRun run)
    {
        bool starts = false;
        // The handler is attached before the first step, so the message cannot be missed, and the
        // flag stays set when other messages follow.
        Log.Received += (text, _, _) => starts |= text == "OnCreateUiManager";
        run.StepUntil(() => starts, "the game starts");
        run.Report($"version {ClientInfo.localResVersion}");
    }
}
