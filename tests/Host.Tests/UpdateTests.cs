using System.Text.Json;
using Client.Core;
using Client.Net;
using Client.Res;
using Client.Script;
using Client.Update;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>An update's whole way: from the packer by way of the test server to a game that runs.</summary>
public sealed class UpdateTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_running_game_takes_over_what_has_been_packed_since_its_release()
    {
        game.Release();
        game.Change("package.txt", "version 1", "version 2\nsince released.json");
        game.Change("scripts/game.lua", "lanterns.begin(48)", "lanterns.begin(7)");
        game.Change("bundles/map/scene/ferry_prefab.bundle", "object Sky", "object Heaven");
        game.Pack();
        Assert.Equal([
            "48 lanterns, Sky", "/assetbundle/android/map/scene/ferry_prefab.ebon3d", "/scriptspak/android/game.pak", "/version/version.txt",
            "7 lanterns, Heaven",
        ], game.Play(Update));
    }

    static void Update(GameRun run)
    {
        run.StepUntil(static () => GameObject.Find("Ferry") != null, "the scripts start");
        run.Tell(Seen());

        string update = Path.Combine(Application.Folders.Package, "../output/update");
        using var server = new WebServer(update);
        UpdateOffer.Make(server, update);
        using var client = new HttpClient();
        string reply = client.GetStringAsync(server.Url + "/config?os_type=android&local_res_version=1").Result;
        LuaScriptMgr.Instance.DoString(HTTPParser.ParseVantrelLua(reply));
        using (var offer = LuaScriptMgr.Instance.GetLuaTable("MobileTable")!)
            (ClientInfo.resRoot, ClientInfo.remoteResVersion) = ((string)offer["res_root"]!, Convert.ToInt32(offer["remote_version"]));

        ResService.Instance.Start();
        int left = 0;
        foreach (var file in JsonDocument.Parse(HTTPParser.ParseVantrelJson(reply)).RootElement.GetProperty("diff_file_list").GetProperty("list").EnumerateObject())
        {
            run.Tell(file.Name);
            left++;
            ResService.Instance.CreateNewLoadQuest(new DownResInfo
            {
                Path = file.Name, OutputPath = Util.GetWritablePath(file.Name), size = file.Value.GetProperty("size").GetInt32(),
                version = file.Value.GetProperty("version").GetInt32(), md5 = file.Value.GetProperty("md5").GetString()!,
                Callback = done => left -= done.Result == DownloadResult.SUCCESS ? 1 : 0,
            });
        }
        run.StepUntil(() => left == 0, "every file arrives");

        yClientProxy.IsReConnect = true;
        yClientProxy.StartCoroutineFunc(yClientProxy.Reload());
        run.StepUntil(static () => GameObject.Find("Ferry/Heaven") != null, "the place is built anew");
        run.Stage.Step(3);
        run.Tell(Seen());
    }

    static string Seen() =>
        $"{GameObject.FindAll<BoxCollider>().Count(static box => box.GameObject.Name == "Lantern(Clone)")} lanterns, {GameObject.Find("Ferry")!.Transform.Children[1].GameObject.Name}";
}
