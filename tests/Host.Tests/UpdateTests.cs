using System.Text.RegularExpressions;
using Client.Core;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>An update's whole way: from the packer by way of the test server to a game that runs.</summary>
public sealed class UpdateTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_player_starts_with_what_has_been_packed_since_the_release()
    {
        game.Release();
        game.Change("package.txt", "version 1", "version 2\nsince released.json");
        game.Change("scripts/game.lua", "lanterns.begin(48)", "lanterns.begin(7)");
        game.Change("bundles/map/scene/ferry_prefab.bundle", "object Sky", "object Heaven");
        game.Pack();
        Assert.Equal(["/assetbundle/android/map/scene/ferry_prefab.ebon3d", "/config", "/scriptspak/android/game.pak", "/version/version.txt", "7 lanterns, Heaven, version 2"],
            game.Play(Update));
        Assert.Equal(["/config", "7 lanterns, Heaven, version 2"], game.Play(Update));
    }

    /// <summary>Starts the client beside a server that has the update.</summary>
    static void Update(GameRun run)
    {
        string package = Application.Folders.Package, update = Path.Combine(package, "../output/update"), settings = Path.Combine(package, "platform/platform.lua");
        using var server = new WebServer(update);
        UpdateOffer.Make(server, update);
        File.WriteAllText(settings, Regex.Replace(File.ReadAllText(settings), "skip_update = 1|config_url = \"[^\"]*\"", $"config_url = \"{server.Url}/config\""));
        run.StepUntil(static () => GameObject.Find("Ferry") != null, "the scripts start");
        run.Stage.Step(3);
        foreach (string path in server.Requests.Select(static request => request.Path).Distinct().Order()) run.Tell(path);
        run.Tell($"{GameObject.FindAll<BoxCollider>().Count(static box => box.GameObject.Name == "Lantern(Clone)")} lanterns, "
            + $"{GameObject.Find("Ferry")!.Transform.Children[1].GameObject.Name}, version {ClientInfo.localResVersion}");
    }
}
