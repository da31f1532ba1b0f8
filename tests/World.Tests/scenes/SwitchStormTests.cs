/*
 * Stress-tests scene switching with a long seeded sequence of overlapping switches, while bundle
 * files are missing, cut short, corrupted or served slowly. The outer loop picks a victim scene,
 * disturbs one of its bundles, plays six rounds and then repairs the bundle. Each round fires
 * several changes, waits for the last one to end and checks what stands in the world. The rounds
 * share two counters and a list of weak references to the textures and materials they saw. At the
 * end the test returns to its starting scene, lets the caches expire and compares the world with a
 * snapshot taken at the start.
 */
using Actor.Tests;
using Client.Core;
using EbonEngine;
using TestServer;
using static World.Tests.SceneGame;

namespace World.Tests;

public class SwitchStormTests
{
    static readonly string[] scenes = ["field", "cave", "arena", "hall", "cellar"];

    /// <summary>What a game does once it has arrived, or in the middle of a switch.</summary>
    static readonly string[] activities =
    [
        "terrain:LoadTerrainTile(0, 0, 1, 1, hearing('tiles'))", "terrain:LoadTerrainTile(0, 0)",
        "terrain:UnloadTerrainTile(0, 0)", "terrain:LoadComponentAsync()", "terrain:loadingEnd()",
        "RainManager.GetInstance():OpenRain('weather/rain.ebon3d')", "RainManager.GetInstance():CloseRain()",
        "SnowManager.GetInstance():CreateSnowCamera(60, 1, 100, 10, 45, 0, 0) SnowManager.GetInstance():OpenSnow('weather/snow.ebon3d')",
        "terrain:SetBackgroundImage(terrain:CreateBackgroundObj('sky' .. math.random(1e9), true), 'sky')",
        "effects:BeginScene2DChangeAlpha(0.5, 0.2, hearing('fade'))",
        "effects:OpenScene2DRippleEffect(0.5, 0.5, 1, 0.1, 1, 0.3, 0.01, 0.001)",
    ];

    [Fact]
    public void Thousands_of_random_switches_against_slow_missing_and_damaged_files_all_end_correctly_and_leak_nothing() => Play(static game =>
    {
        // The seed repeats the same choices in each run. The server draws its delays of 0 to 14 ms
        // from Random.Shared instead, because a plain Random must not be used by several threads
        // at once.
        var random = new Random(28);
        using var server = new WebServer { Misbehave = static _ => new() { Delay = TimeSpan.FromMilliseconds(Random.Shared.Next(15)) } };
        // Without a minimum count and with a short lifetime, the caches let go of unused tiles and
        // configurations, which the empty-cache check at the end depends on.
        CommonConst.SceneTileResMinCacheCnt = CommonConst.SceneConfigMinCachecCnt = 0;
        CommonConst.SceneConfigCacheTime = CommonConst.SceneConfigCheckTime = CommonConst.SceneTileResCacheTime = 1;
        var seen = new List<WeakReference<EngineObject>>();
        int switches = 0, failures = 0;
        // Both weather managers are fetched before the snapshot, so that whatever they create on
        // first use does not count as a leak later.
        game.Run("RainManager.GetInstance() SnowManager.GetInstance() change('cellar') heard = {}");
        game.Go("cellar");
        string objects = Objects();

        // The engine logs a damaged scene as an error.
        Assert.All(game.ErrorsOf(() =>
        {
            // The count is tested only between victims: six rounds of up to seven changes may
            // start at 1999, so a run can end as high as 2041.
            while (switches < 2000)
            {
                string victim = Pick(scenes);
                var repair = Disturb(Pick(BundlesOf(victim)));
                for (int round = 0; round < 6; round++) Round(victim);
                game.Settle();
                // Only arrivals have to be settled by now; callbacks of other kinds are checked at
                // the end, when none may be held.
                Assert.DoesNotContain("arrival", game.Eval<string>("held_callbacks()"));
                repair();
            }
        }), static error => Assert.Contains(".ebon3d", error));
        // The lower bound proves that the damage really reached the game, the upper one that
        // failing stays the exception.
        Assert.InRange(failures, 10, 200);
        Assert.DoesNotContain(game.LogLines, static line => line.Contains("Exception") && !line.Contains("Download") && !line.Contains("WebPDecode"));

        game.Go("cellar");
        game.Settle();
        game.Step(20, delta: 1);
        Assert.Empty(OpenBundles);
        Assert.Equal(0, Maps.Tiles.Cache.Count);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
        Assert.True(objects == Objects(), $"{objects}\nhave become\n{Objects()}");
        GC.Collect();
        // With too few recorded assets the next check would prove nothing.
        Assert.True(seen.Count > 100);
        // Weak references do not keep the assets alive themselves. A collected one gives null, and
        // OfType drops nulls, so a name is left only for an asset that still exists.
        Assert.Empty(seen.Select(static weak => weak.TryGetTarget(out var asset) ? asset.OrNull()?.ToString() : null).OfType<string>());

        // Up to seven changes of both kinds, each replacing the previous one; the last, a switch, is allowed to end.
        void Round(string victim)
        {
            string scene = "";
            for (int left = random.Next(1, 8); left > 0; left--, switches++)
            {
                string way = left > 1 && random.Next(4) == 0 ? "change" : "go";
                game.Run($"heard = {{}} {way}('{scene = Pick(scenes)}')");
                for (int frames = left == 1 ? 0 : random.Next(5); frames > 0; frames--) Busy();
            }
            game.StepUntil("not scenes.IsSceneSwitching");
            // The table was replaced just before the last change, so a late arrival of a replaced
            // change shows up as an extra name: after field, cave, hall only hall may be here.
            // Intersect drops what the activities report, such as tiles or fade.
            Assert.Equal([scene], game.Heard.Intersect(scenes));

            bool is2D = scene is not ("hall" or "cellar");
            // A state of 200 counts as a failed round, accepted only for the scene whose bundle is
            // disturbed. Whatever does stand must still belong to that scene and not to an earlier
            // one.
            if (game.Eval<string>(is2D ? "states(1, 2, 3, 4, 5, 6, 7, 8, 9)" : "states(1, 10, 11, 8, 9)").Contains("200"))
            {
                Assert.Equal(victim, scene);
                Assert.All(Standing, name => Assert.StartsWith(scene, name));
                failures++;
            }
            else
            {
                Assert.Equal(is2D ? [scene] : [scene + "_floor", scene + "_prefab"], Standing);
                if (is2D) Assert.Equal(scene switch { "field" => 1, "cave" => 2, _ => 0 }, game.Eval<int>("map:GetAreaNoOfPosition(1, 1)"));
            }
            Assert.Null(GameObject.Find("RainCamera"));
            Assert.DoesNotContain(GameObject.FindAll<MeshRenderer>(), static renderer => renderer.SharedMaterial?.Shader.Name.Contains("WaterFlow") == true);

            for (int frames = random.Next(12); frames > 0; frames--) Busy();
            foreach (var renderer in Maps.Map?.Object.GetAllInChildren<MeshRenderer>() ?? [])
            {
                if (renderer.Shows() is not { } image) continue;
                // Tile 0_0 of the cave must show cave_0_0, so a tile of an earlier scene that
                // finishes late is caught here.
                Assert.Equal($"{scene}_{renderer.GameObject.Name}", image);
                seen.Add(new(renderer.SharedMaterial!));
                seen.Add(new(renderer.SharedMaterial!.MainTexture!));
            }
            seen.AddRange(RenderSettings.LightMaps.OfType<Texture>().Select(static texture => new WeakReference<EngineObject>(texture)));
        }

        void Busy()
        {
            game.Run(Pick(activities));
            Thread.Sleep(random.Next(2));
            game.Step();
        }

        // Returns the action that undoes it.
        Action Disturb(string bundle)
        {
            string file = ModelGame.FileOf(bundle);
            // The damaged bytes are a separate copy, so the whole ones stay intact for the repair.
            // Only the last 12 bytes differ, which keeps the length right, unlike in the halved
            // file.
            byte[] whole = File.ReadAllBytes(file), damaged = [.. whole];
            damaged.AsSpan(damaged.Length - 12).Fill(0xA5);
            switch (random.Next(4))
            {
                case 0: File.Delete(file); break;
                case 1: File.WriteAllBytes(file, whole[..(whole.Length / 2)]); break;
                case 2: File.WriteAllBytes(file, damaged); break;
                default: server.Offer(bundle); break;
            }
            // The same steps undo each of the four cases, so the caller need not know which one
            // was drawn.
            return () =>
            {
                File.WriteAllBytes(file, whole);
                Client.Res.ResService.Instance.ForgetDownload(PackedGame.PathOf(bundle));
                ClientInfo.IsFullPackage = true;
            };
        }

        T Pick<T>(T[] all) => all[random.Next(all.Length)];
    });

    /// <summary>
    /// For field this gives 2dmap/field, 2dmap/fieldData, 2dmap/fieldComponent and
    /// 2dmap/field/field_0_0, so 0_0 is the only tile that gets disturbed.
    /// </summary>
    static string[] BundlesOf(string scene) => scene is "hall" or "cellar" ? [$"map/scene/{scene}", $"map/scene/{scene}_prefab"]
        : [$"2dmap/{scene}", $"2dmap/{scene}Data", $"2dmap/{scene}Component", $"2dmap/{scene}/{scene}_0_0"];

    /// <summary>How many objects there are below each root, without the pools of bundle loaders, widgets and draw calls, which fill up over time.</summary>
    static string Objects() => string.Join(' ', GameObject.FindAll<Transform>(includeInactive: true)
        .CountBy(static place => place.Root.GameObject.Name).Where(static root => root.Key is not ("BatchManager" or "UI Root" or "DC Manager"))
        .Select(static root => root.ToString()).Order());
}
