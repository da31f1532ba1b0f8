/*
 * Starts the headless client, lets a Lua script create 200 running characters, and times one step
 * of the stage. The baseline takes the same route, then swaps the models for bare clones and turns
 * scripts off, so the difference is the cost of the client's own code. Both setups end in Settle,
 * which refuses to measure a scene that is drawn differently.
 */
using BenchmarkDotNet.Attributes;
using Client.Actor;
using Client.Core;
using Client.Script;
using EbonEngine;

namespace Bench;

/// <summary>
/// A frame of the whole client with 200 running characters created by a script, against the engine alone with 200 plain clones of the
/// same model. Target: at most 1.5 times as long, and no allocation.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class CrowdBenchmark
{
    const int Characters = 200;

    HeadlessClient client = null!;

    [GlobalSetup(Target = nameof(Models))]
    public void SetUpModels()
    {
        StartClient();
        // The local is declared before the assignment so that the callback captures it, which also
        // means that the callback must come after create has returned. Each phase is i / 200, so
        // the characters do not run in step.
        Run($$"""
            require 'models'
            arrived = 0
            for i = 1, {{Characters}} do
              local model
              model = create('hero', function() model:SetAnimation('run', LOOP, 0, i / {{Characters}}) arrived = arrived + 1 end, i)
              model:SetPosition(i % 20 - 10, 0, -20 - i / 20)
            end
            """);
        StepUntil($"arrived == {Characters}");
        Settle();
    }

    [GlobalSetup(Target = nameof(PlainClones))]
    public void SetUpClones()
    {
        SetUpModels();
        for (int id = 1; id <= Characters; id++)
        {
            var model = ModelDataManager.Instance.GetModelData(id)!;
            // The clone has to be taken before the model it copies is destroyed.
            var clone = model.GetInstanceObj()!.Clone();
            clone.Get<Animator>()!.Play("run", 0, id / (float)Characters);
            model.Destroy(false);
        }
        foreach (var script in GameObject.FindAll<ScriptBehaviour>()) script.Enabled = false;
        Settle();
    }

    [Benchmark(Baseline = true)]
    public void PlainClones() => client.Stage.Step();

    [Benchmark]
    public void Models() => client.Stage.Step();

    [GlobalCleanup]
    public void CleanUp() => client.Dispose();

    void StartClient()
    {
        client = new HeadlessClient(PackedGame.Pack("tests/Actor.Tests/content", "out/bench/crowd"));
        StepUntil("started");
    }

    void Settle()
    {
        client.Stage.Step(500);   // the shaders load in the background meanwhile
        int[] batches = [.. client.Stage.Draws.Select(static draw => draw.Places.Length)];
        // Exactly two draws of 200 places each pass, so a missing character or a split batch stops
        // the run.
        if (batches is not [Characters, Characters])
            throw new InvalidOperationException($"One draw call for each of two materials was expected: {string.Join(' ', batches)}");
    }

    void StepUntil(string condition)
    {
        // The null test comes first because no script can run before the manager exists. An unset
        // global gives nil rather than true, so the wait goes on.
        while (LuaScriptMgr.GetInstance(0) is null || Run("return " + condition) is not [true])
        {
            client.Stage.Step();
            Thread.Sleep(1);
        }
    }

    static object?[]? Run(string script) => LuaScriptMgr.Instance.DoString(script);
}
