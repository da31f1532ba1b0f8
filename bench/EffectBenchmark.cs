using System.Numerics;
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Fx;
using EbonEngine;

namespace Bench;

/// <summary>
/// A frame of 60 looping effects through the manager, against the same particle systems on plain objects. Target: at most 1.2 times as
/// long, and no allocation.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class EffectBenchmark
{
    const int Effects = 60;
    const float Step = 1 / 60f;

    Stage stage = null!;

    /// <summary>A stage with a camera, and the effect manager with one template, "fire", which has one particle system.</summary>
    internal static Stage OpenStage(out GameObject template)
    {
        var stage = new Stage();
        GameLayers.SetNames();
        CommonConst.initLayers();
        FxManager.DestroyInstance();
        CSceneFxManager.DestroyInstance();
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -30);
        template = new GameObject("fire") { Active = false };
        var system = template.Add<ParticleSystem>();
        system.SharedMaterial = new Material(Shader.Find("Additive"));
        system.EmissionRate = 30;
        system.SizeOverLife = Curve.Through((0, 1), (1, 0));
        FxManager.Instance.Templates.Add(template, EffectDecodeLevel.end, "");
        return stage;
    }

    internal static void Play(Vector3 position) =>
        CSceneFxManager.Instance.CreateSceneFx()!.Create(new() { fxName = "fire", fxType = SceneFxType.PlayLoop, spawnPos = position, forceCreate = true });

    static Vector3 Place(int i) => new(i % 10 - 5, i / 10 - 3, 0);

    [GlobalSetup(Target = nameof(BareObjects))]
    public void SetupBare()
    {
        stage = OpenStage(out var template);
        for (int i = 0; i < Effects; i++)
        {
            var fire = template.Clone();
            fire.Transform.Position = Place(i);
            fire.Active = true;
        }
        WarmUp();
    }

    [GlobalSetup(Target = nameof(ThroughManager))]
    public void SetupManaged()
    {
        stage = OpenStage(out _);
        for (int i = 0; i < Effects; i++) Play(Place(i));
        WarmUp();
    }

    void WarmUp()
    {
        for (int i = 0; i < 120; i++) ThroughManager();
        if (stage.Draws is not [{ Call.QuadCount: > Effects * 28 }]) throw new InvalidOperationException("Not all effects are drawn.");
    }

    [Benchmark(Baseline = true)]
    public void BareObjects() => stage.Step(1, Step);

    [Benchmark]
    public void ThroughManager()
    {
        FxManager.Instance.OnUpdate(Step);
        PoolManager.Instance.OnUpdate();
        stage.Step(1, Step);
    }

    [GlobalCleanup]
    public void CleanUp() => stage.Dispose();
}

/// <summary>Creates a burst of effects, plays them for a step and destroys them. Target: 2,000 cost about ten times as much as 200.</summary>
[Config(typeof(GameGcConfig)), MemoryDiagnoser]
public class EffectCreationBenchmark
{
    Stage stage = null!;

    [Params(200, 2000)]
    public int Count { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        stage = EffectBenchmark.OpenStage(out _);
        FxManager.Instance.Templates.Weights["fire"] = FxWeight.DontDestroyOnLoad;
    }

    [Benchmark]
    public void Burst()
    {
        var manager = FxManager.Instance;
        for (int i = 0; i < Count; i++) EffectBenchmark.Play(Vector3.Zero);
        manager.OnUpdate(0);
        if (manager.GetTotalActiveParticleSystemCount() != Count) throw new InvalidOperationException("Not all effects play.");
        // Not through Destroy, which needs a script host to release its handle.
        foreach (var fx in manager.GetSceneFxList().ToArray()) fx.DestroyPlayOnceFx();
        manager.ClearAllCache(false);
        stage.Step();
    }

    [GlobalCleanup]
    public void CleanUp() => stage.Dispose();
}
