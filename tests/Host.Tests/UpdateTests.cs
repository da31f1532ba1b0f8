using Client.Core;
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
        Assert.Equal(["/assetbundle/android/map/scene/ferry_prefab.ebon3d", "/config",
            "/scriptspak/android/game.pak", "/version/version.txt", "7 lanterns, Heaven, version 2"],
            game.Play(Update));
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
        foreach (string path in server.Requests.Select(static request => request.Path).Distinct().Order()) run.Report(path);
        run.Report($"{Player.Lanterns()} lanterns, "
            + $"{GameObject.Find("Ferry")!.Transform.Children[1].GameObject.Name}, version {ClientInfo.localResVersion}");
    }

    [Fact]
    public void An_update_that_is_killed_anywhere_resumes_at_the_next_start()
    {
        const int Files = 300, Kills = 6;
        for (int i = 0; i < Files; i++) game.Write($"files/misc/many/{i}.txt", "old " + i);
        game.UseMinimalScripts();
        game.Release();
        game.Change("package.txt", "version 1", "version 2\nsince released.json");
        for (int i = 0; i < Files; i++) game.Write($"files/misc/many/{i}.txt", new string('n', 2000) + i);
        game.Pack();
        using var server = new WebServer(game.Update) { Misbehave = static request =>
            request.Path.Contains("many") ? new() { Delay = TimeSpan.FromMilliseconds(12) } : null };
        UpdateOffer.Make(server, game.Update);
        game.AskForUpdates(server.Url);

        var random = new Random(12);
        for (int i = 0; i < Kills; i++) game.Kill(WaitForStart, TimeSpan.FromMilliseconds(random.Next(600, 1300)));
        Assert.Equal(["version 2"], game.Play(WaitForStart));
        for (int i = 0; i < Files; i++) Assert.Equal(new string('n', 2000) + i, File.ReadAllText($"{game.Writable}/misc/many/{i}.txt"));
        int fetched = server.Requests.Count(static request => request.Path.Contains("many"));
        Assert.InRange(fetched, Files, Files + Kills * 10); // files that were in flight are downloaded again
    }

    static void WaitForStart(GameRun run)
    {
        bool starts = false;
        Log.Received += (text, _, _) => starts |= text == "OnCreateUiManager";
        run.StepUntil(() => starts, "the game starts");
        run.Report($"version {ClientInfo.localResVersion}");
    }
}
