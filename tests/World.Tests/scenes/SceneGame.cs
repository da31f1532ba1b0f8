using System.Text.Json.Nodes;
using Actor.Tests;
using Client.Core;
using Client.Net;
using Client.Res;
using Client.Start;
using Client.Update;
using Client.World;
using EbonEngine;
using TestServer;

namespace World.Tests;

/// <summary>The running client on the small maps and scenes of the folder "content", and the steps that their tests share.</summary>
static class SceneGame
{
    public static Scene2DLoadManager Maps => Scene2DLoadManager.Instance;

    /// <summary>The scenes that still have objects, by the names of their root objects.</summary>
    public static string[] Standing =>
        [.. GameObject.FindAll<Transform>(includeInactive: true).Where(static place => place.Parent is null).Select(static place => place.GameObject.Name)
            .Where(static name => ((string[])["field", "cave", "arena", "hall", "cellar"]).Any(name.StartsWith))
            .Select(static name => name.Replace("(Clone)", "").Trim()).Order()];

    /// <summary>The names of the open bundles of scenes.</summary>
    public static string[] OpenBundles =>
        [.. LiveObjects.All().OfType<AssetBundle>().Select(static bundle => bundle.Name).Where(static name => name.Contains("map/"))];

    public static void Play(Action<ModelGame> job, bool openGl = false) => ModelGame.Play(job, openGl, "tests/World.Tests/content");

    public static void Go(this ModelGame game, string scene)
    {
        game.Run($"go('{scene}')");
        game.StepUntil("not scenes.IsSceneSwitching");
        Assert.Equal([scene], game.Heard);
    }

    /// <summary>Steps frames until no bundle of a scene is open or loading and no tile is being decoded.</summary>
    public static void Settle(this ModelGame game)
    {
        game.StepUntil(static () => Maps.Tiles.IsIdle
            && !BatchManager.instance.Loaders.Any(static loader => loader.url.Contains("map/")));
    }

    /// <summary>The end of an update in the running game.</summary>
    public static void ReloadAfterUpdate(this ModelGame game)
    {
        UpdateControllerEx.Instance.bHasUpdate = yClientProxy.IsReConnect = true;
        game.Run("reloaded = false function ReConnectSuccess() reloaded = true end");
        yClientProxy.StartCoroutineFunc(yClientProxy.Reload());
        game.StepUntil("reloaded");
    }

    public static MeshRenderer Tile(string name) => Maps.Map!.Tiles!.Find(name)!.GameObject.Get<MeshRenderer>()!;
    public static MeshRenderer Mask(string name) => Maps.Map!.Object.Transform.Find("mask/" + name)!.GameObject.Get<MeshRenderer>()!;

    /// <summary>The name of the image that a renderer shows; null for none.</summary>
    public static string? Shows(this Renderer renderer) =>
        renderer.Enabled ? renderer.SharedMaterial.OrNull()?.Properties.GetTexture("_MainTex")?.Name : null;

    public static int Logged(this ModelGame game, string text) => game.LogLines.Count(line => line.Contains(text));

    /// <summary>Puts a bundle with these assets in the place of a packed one.</summary>
    public static void Replace(string bundle, params EngineObject[] assets) => File.WriteAllBytes(ModelGame.FileOf(bundle), PackedGame.Bundle(bundle, assets));

    /// <summary>Makes the package an incomplete one, whose copies of these bundles are older than the server's.</summary>
    public static void Offer(this WebServer server, params string[] bundles)
    {
        string listFile = Path.Combine(Application.Folders.Package, "version/remote/android_remote_file.json");
        var list = JsonNode.Parse(File.ReadAllText(listFile))!;
        foreach (string bundle in bundles)
        {
            string path = PackedGame.PathOf(bundle);
            list[path]!["version"] = list[path]!["version"]!.GetValue<int>() + 1;
            server.Put(path, File.ReadAllBytes(ModelGame.FileOf(bundle)));
        }
        File.WriteAllText(listFile, list.ToJsonString());
        WWWDownloader2.retryPauseMilliseconds = 1;
        ClientInfo.resRoot = ClientInfo.resRootBak = server.Url;
        ClientInfo.IsFullPackage = false;
        ResService.Instance.ReloadRemoteVersionJson();
        ResService.Instance.remainFileList = [.. bundles.Select(PackedGame.PathOf)];
    }

    public static string[] Asked(this WebServer server) =>
        [.. server.Requests.Select(static request => Path.GetFileNameWithoutExtension(request.Path)).Distinct().Order()];
}
