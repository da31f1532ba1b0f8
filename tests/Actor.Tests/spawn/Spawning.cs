using Client.Actor;
using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;
using TestServer;

namespace Actor.Tests;

/// <summary>What the tests of spawns, templates and the asset cache share.</summary>
static class Spawning
{
    public const string Hero = "model/characters/hero_";

    /// <summary>What the loaders log for the files that these tests remove or damage. Any other error fails a test.</summary>
    static readonly string[] MissingFileErrors = ["Batch Invalid", "does not open", "Load resource async failed"];

    /// <summary>
    /// Gives the scripts "spawn(name, look)", which keeps the model in the global of that name and records "name,ready" or
    /// "name,dummy", and "change(name, parts)", which records "name,changed".
    /// </summary>
    public static void UseSpawning(this ModelGame game)
    {
        game.WatchClientLog(MissingFileErrors);
        game.Run("""
            kinds = { hero = 1, slime = 3, chest = 5, lantern = 5, guard = 2, horse = 8, wing = 10 }
            function spawn(name, kind, info, useDummy)
              local model = ModelDataManager.GetInstance():CreateModelData(7, kinds[kind] or kind,
                function() hear(name, "ready") end, info or looks[kind](), useDummy or false, function() hear(name, "dummy") end)
              model:SetPosition(0, 0, 0)
              _G[name] = model
              return model
            end
            function change(name, parts, bone, anim)
              _G[name]:ChangeElement(look(parts, bone, anim), function() hear(name, "changed") end)
            end
            """);
    }

    /// <summary>Steps until the scripts have recorded that many events, and a little longer to catch unexpected ones.</summary>
    public static void Expect(this ModelGame game, params string[] notes)
    {
        game.StepUntil($"#heard >= {notes.Length}");
        game.Step(8);
        Assert.Equal(notes, game.Heard);
    }

    /// <summary>Steps until all that was asked for has loaded or failed, and its users know.</summary>
    public static void AwaitLoads(this ModelGame game)
    {
        game.Step(3);
        game.StepUntil(static () => BatchManager.instance.Loaders.All(static loader => loader.isDone), "all loads end");
        game.Step(5);
    }

    public static GameObject ObjectOf(this ModelGame game, string model) => game.Eval<GameObject>($"{model}:GetInstanceObj()");
    public static SkinnedMeshRenderer SkinOf(this ModelGame game, string model) => game.ObjectOf(model).Get<SkinnedMeshRenderer>()!;
    public static string[] MaterialsOf(this ModelGame game, string model) => [.. game.SkinOf(model).SharedMaterials.Select(static material => material!.Name)];
    public static int CountLogged(this ModelGame game, string text) => game.LogLines.Count(line => line.Contains(text));

    /// <summary>Null while the material has only its shader's default.</summary>
    public static string? TextureOf(Material? material) => material!.Properties.GetTexture("_MainTex").OrNull()?.Name;

    public static string[] CachedNames(ModelResourceManager.ResCacheType type) =>
        [.. ModelResourceManager.instance.GetResMap().Keys.Where(key => key.resType == type).Select(static key => Path.GetFileNameWithoutExtension(key.resName)).Order()];

    /// <summary>The path by which the cache knows an asset of the hero, such as "hero_body".</summary>
    public static string HeroPath(string name) => $"model/characters/{name}.ebon3d";

    /// <summary>Lets time pass in frames of one second.</summary>
    public static void Wait(this ModelGame game, int seconds) => game.Step(seconds, 1);

    /// <summary>Replaces a bundle of the package by one with these assets.</summary>
    public static void Replace(string bundle, params EngineObject[] assets) => File.WriteAllBytes(ModelGame.FileOf(bundle), PackedGame.Bundle(bundle, assets));

    public static TextAsset Text(string name, string text) => new(name, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>A server with newer versions of bundles, which it holds back until the test releases them.</summary>
    public sealed class SlowServer : IDisposable
    {
        readonly WebServer server = new();
        readonly ManualResetEventSlim released = new();

        public SlowServer(params string[] bundles)
        {
            var listed = new Dictionary<string, ResService.ResInfo>();
            foreach (string bundle in bundles)
            {
                string path = Locations.Bundle(bundle + ".ebon3d");
                byte[] content = File.ReadAllBytes(ModelGame.FileOf(bundle));
                server.Put("/res" + path, content);
                listed[path] =
                    new() { version = int.MaxValue, size = content.Length, md5 = Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(content)) };
            }
            server.Misbehave = _ =>
            {
                released.Wait();
                return Fails ? new() { Status = 500 } : null;
            };
            WWWDownloader2.retryPauseMilliseconds = 1;
            ClientInfo.resRoot = ClientInfo.resRootBak = server.Url + "/res";
            ClientInfo.IsFullPackage = false;
            Installation.Put(Application.Folders.Package, "version/remote/android_remote_file.json", JsonHelper.ToJson(listed));
            ResService.Instance.ReloadRemoteVersionJson();
        }

        /// <summary>Every request is refused.</summary>
        public volatile bool Fails;
        public int RequestCount => server.Requests.Count;

        public void Release() => released.Set();

        public void Dispose()
        {
            Release();
            server.Dispose();
        }
    }
}
