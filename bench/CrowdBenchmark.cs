using BenchmarkDotNet.Attributes;
using Client.Actor;
using Client.Core;
using Client.Script;
using EbonEngine;
using Host;
using Packer;

namespace Bench;

/// <summary>
/// A frame of the whole client with 200 running characters created by a script, against the engine alone with 200 plain clones of the
/// same model. Target: at most 1.5 times as long, and no allocation.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class CrowdBenchmark
{
    const int Characters = 200;

    Stage stage = null!;
    HostActivity host = null!;

    [GlobalSetup(Target = nameof(Models))]
    public void SetUpModels()
    {
        StartClient();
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

    [GlobalSetup(Target = nameof(BareFigures))]
    public void SetUpFigures()
    {
        SetUpModels();
        for (int id = 1; id <= Characters; id++)
        {
            var model = ModelDataManager.Instance.GetModelData(id)!;
            var figure = model.GetInstanceObj()!.Clone();
            figure.Get<Animator>()!.Play("run", 0, id / (float)Characters);
            model.Destroy(false);
        }
        foreach (var script in GameObject.FindAll<ScriptBehaviour>()) script.Enabled = false;
        Settle();
    }

    [Benchmark(Baseline = true)]
    public void BareFigures() => stage.Step();

    [Benchmark]
    public void Models() => stage.Step();

    [GlobalCleanup]
    public void CleanUp()
    {
        stage.Dispose();
        host.Dispose();
    }

    void StartClient()
    {
        string root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "EbonClient.slnx"))) root = Path.GetDirectoryName(root)!;
        string packed = Path.Combine(root, "out/crowd");
        new Package(new Workshop(Path.Combine(root, "tests/Actor.Tests/content"), packed, typeof(Package).Module.ModuleVersionId.ToString())).Make(static _ => { });

        stage = new Stage();
        HostBridge.Activity = host = new HostActivity(new HostSettings(), new NoDesktop());
        Application.Folders = Application.Folders with { Package = Path.Combine(packed, "package") };
        Directory.CreateDirectory(Application.Folders.Writable);
        FirstScene.Build();
        StepUntil("started");
    }

    void Settle()
    {
        stage.Step(500);   // the shaders load in the background meanwhile
        int[] batches = [.. stage.Draws.Select(static draw => draw.Places.Length)];
        if (batches is not [Characters, Characters]) throw new InvalidOperationException($"One draw call for each of two materials was expected: {string.Join(' ', batches)}");
    }

    void StepUntil(string condition)
    {
        while (LuaScriptMgr.GetInstance(0) is null || Run("return " + condition) is not [true])
        {
            stage.Step();
            Thread.Sleep(1);
        }
    }

    static object?[]? Run(string script) => LuaScriptMgr.Instance.DoString(script);
}
