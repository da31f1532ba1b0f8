using Client.Actor;
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Start;
using EbonEngine;

namespace Actor.Tests;

public class ModelEnduranceTests
{
    [Fact]
    public void Ten_thousand_operations_against_slow_and_damaged_files_and_scene_switches_leave_nothing_behind() => ModelGame.Play(game =>
    {
        game.Run("CommonConst.OpenAnimationInstance = true CommonConst.MaxConcurrentWWWCnt = 1 require 'crowd' math.randomseed(7)");
        JLog.alertWindow = null; // errors are expected, and their box would count in the census
        // A first model and a first round load what is kept permanently, such as the ground shadow's template.
        game.Run("first = create('hero', function() crowd.use_shared_assets(first) end)");
        game.StepUntilHeard(2);
        AwaitLoaders(game);
        game.Run("first:Destroy() first = nil");
        Play(game, trouble: null, () => game.Eval<bool>("crowd.calls >= 600"));
        string[] before = Census(game);
        using var trouble = new FileTrouble();
        game.Run("crowd.operations, crowd.calls = 0, 0");
        Play(game, trouble, () => game.Eval<bool>("crowd.operations >= 10000 and crowd.calls >= 1000 and crowd.switches >= 8")
            && trouble.DownloadsAskedFor >= 3);
        Assert.Equal("", string.Join('\n', Census(game).Except(before)));
        Assert.Equal("", string.Join('\n', game.LogLines.Where(IsUnexpected)));
    });

    /// <summary>
    /// A damaged file is expected, and so are an animation that a model lacks and a queued download that reaches a later server, which
    /// lacks its file.
    /// </summary>
    static bool IsUnexpected(string line) =>
        line.Contains("traceback") && !line.StartsWith("Load resource async failed") && !line.Contains("cannot play the animation")
        || line.Contains("Exception") && !line.Contains("InvalidDataException") && !line.Contains("error 404");

    /// <summary>A model whose material file is damaged has no material at all, which is no fault.</summary>
    static bool ShowsDestroyedMaterial(Renderer renderer) => renderer.SharedMaterial is { } material && !EngineObject.Exists(material);

    /// <param name="hasCoveredEnough">Ends the round. A fixed number of frames would cover less when the workers are slow.</param>
    static void Play(ModelGame game, FileTrouble? trouble, Func<bool> hasCoveredEnough)
    {
        game.Run("function everyFrame() for i = 1, 4 do crowd.act() end end");
        for (int frame = 1; !hasCoveredEnough(); frame++)
        {
            Assert.True(frame < 100_000, "The crowd makes no progress.");
            game.Step();
            Assert.Empty(game.Heard);
            Assert.Equal(0, game.Eval<int>("crowd.lost()"));
            Assert.DoesNotContain(game.Run("return crowd.renderers()").Cast<Renderer>(), ShowsDestroyedMaterial);
            if (frame % 90 == 0) game.Run("crowd.travel()");
            if (frame % 40 != 0) continue;
            if (frame % 80 == 0) game.Run("crowd.disperse()");
            yClientProxy.ImmediateClearCache();
            trouble?.End();
            trouble?.Begin();
        }
        trouble?.End();
        game.Run("everyFrame = nil");
        // Each census is taken in the 3D scene.
        game.StepUntil("crowd.rests_in_the_barn()");
        game.Run("crowd.disperse()");
    }

    /// <summary>Removes or truncates a model file, or turns some into downloads that are held back.</summary>
    sealed class FileTrouble : IDisposable
    {
        readonly Random random = new(3);
        readonly string[] bundles;
        readonly List<Spawning.SlowServer> servers = [];
        Action? end;

        public FileTrouble()
        {
            string root = Path.GetDirectoryName(ModelGame.FileOf("any"))!;
            bundles = [.. Directory.GetFiles(Path.Combine(root, "model"), "*.ebon3d", SearchOption.AllDirectories)
                .Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null)).Order(StringComparer.Ordinal)];
        }

        public int DownloadsAskedFor => servers.Sum(static server => server.RequestCount);

        public void Begin()
        {
            string bundle = bundles[random.Next(bundles.Length)], file = ModelGame.FileOf(bundle);
            byte[] bytes = File.ReadAllBytes(file);
            end = () => File.WriteAllBytes(file, bytes);
            switch (random.Next(3))
            {
                case 0: File.Delete(file); break;
                case 1: File.WriteAllBytes(file, bytes[..(bytes.Length / 2)]); break;
                default:
                    servers.Add(new(random.GetItems(bundles, 4)));
                    end = servers[^1].Release;
                    break;
            }
        }

        public void End()
        {
            end?.Invoke();
            end = null;
        }

        public void Dispose() => servers.ForEach(static server => server.Dispose());
    }

    /// <summary>Waits for the loads in progress, also for those that they request.</summary>
    static void AwaitLoaders(ModelGame game)
    {
        int before;
        do
        {
            before = References();
            game.StepUntil(static () => Loaders().All(static loader => loader.isDone || loader.WWWLoaderRefCount == 0));
            game.Step(30);
        } while (References() != before);

        static IEnumerable<WWWLoader> Loaders() => BatchManager.instance.Loaders;
        static int References() => Loaders().Sum(static loader => loader.WWWLoaderRefCount);
    }

    /// <summary>What exists once loads have ended and all caches have expired.</summary>
    static string[] Census(ModelGame game)
    {
        // 216 seconds: a main role's mesh holder outlasts its template by more than two minutes.
        for (int round = 0; round < 12; round++)
        {
            AwaitLoaders(game);
            game.Step(60, delta: 0.3);
            Thread.Sleep(30);
            yClientProxy.ImmediateClearCache();
        }
        TemplateFactoryManager.GetInstance().ClearInstancePoolByKey(ObjectSpawn.CircleShadowResPath);
        game.Step(10);
        game.Run("jit.flush() collectgarbage() collectgarbage() held = 0 for _ in pairs(crowd.callbacks) do held = held + 1 end");
        Assert.Equal((0, 0, 0), (game.Eval<int>("held"), ModelDataManager.Instance.GetModelDataCount(), ModelDataManager.Instance.LinkCount));
        game.Step(40);
        GC.Collect();
        var kinds = LiveObjects.All().Where(static live => live is not Component).CountBy(static live => live.ToString());
        return [.. kinds.Select(static kind => $"{kind.Key}: {kind.Value}"), $"script handles: {LuaScriptMgr.Instance.GetObjCnt()}"];
    }

    [Fact]
    public void Two_hundred_turning_characters_allocate_nothing_and_share_their_draw_calls() => ModelGame.Play(game =>
    {
        game.WithModels().Run("""
            all = {}
            for i = 1, 200 do
              all[i] = create('hero', function() all[i]:SetAnimation('run', LOOP, 0, i / 200) hear(i) end, i)
              all[i]:SetPosition(i % 20 - 10, 0, -20 - i / 20)
            end
            """);
        game.StepUntilHeard(200);
        game.Run("""
            all[1]:OpenWeaponTrail() all[2]:FlashHighLightOn(Color.red, Color.green, 1)
            local turn = 0
            function everyFrame()
              turn = (turn + 7) % 360
              for i = 1, 200 do all[i]:SmoothDir(turn) end
            end
            """);
        game.StepUntil(() => game.Logged("Load All ShaderEx complete") > 0);
        game.Step(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        game.Step(50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // One for each of the look's two materials.
        Assert.Equal([200, 200], game.Draws.Where(static draw => draw.Material.Shader.Name == "J/Character/Lit").Select(static draw => draw.Places.Length));
    });
}
