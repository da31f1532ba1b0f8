using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Bench;

/// <summary>
/// A frame with 5,000 widgets in 20 panels: all rebuilt, one moved, and idle. Target: the idle frame takes at most a tenth of the full
/// rebuild and allocates nothing.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class PanelBenchmark
{
    const int Panels = 20, Widgets = 250;

    Stage stage = null!;
    UITexture moving = null!;

    [GlobalSetup]
    public void Setup()
    {
        stage = new Stage();
        GameLayers.SetNames();
        var root = PentoTools.CreateUI(false);
        for (int i = 0; i < Panels; i++) moving = Fill(root.GameObject, Widgets);
        stage.Step(5);
        if (stage.Draws.Count != Panels * 4) throw new InvalidOperationException($"{stage.Draws.Count} draw calls, not {Panels * 4}.");
    }

    /// <summary>Adds a panel whose widgets use four textures in consecutive runs. Returns the last widget.</summary>
    internal static UITexture Fill(GameObject parent, int count)
    {
        var panel = PentoTools.AddChild<UIPanel>(parent);
        Texture[] textures = [new(4, 4), new(4, 4), new(4, 4), new(4, 4)];
        UITexture last = null!;
        for (int i = 0; i < count; i++)
        {
            last = PentoTools.AddChild<UITexture>(panel.GameObject);
            last.mainTexture = textures[i * 4 / count];
            last.depth = i * 4 / count;
            (last.width, last.height) = (20, 20);
            last.Transform.LocalPosition = new(i % 50 * 20 - 500, i / 50 % 30 * 20 - 300, 0);
        }
        return last;
    }

    [Benchmark(Baseline = true)]
    public void AllRebuilt()
    {
        foreach (var panel in UIPanel.list) panel.SetDirty();
        stage.Step();
    }

    [Benchmark]
    public void OneMoved()
    {
        moving.Transform.LocalPosition += new System.Numerics.Vector3(moving.Transform.LocalPosition.X > 0 ? -1 : 1, 0, 0);
        stage.Step();
    }

    [Benchmark]
    public void AllIdle() => stage.Step();

    [GlobalCleanup]
    public void End() => stage.Dispose();
}

/// <summary>
/// Opens, renders and closes a window, with the game's pooled vertex buffers and its 64 MB young generation. Target: ten times the
/// widgets take about ten times the memory and at most 15 times the time. With the default young generation, a garbage collection would
/// run while the large window is open and copy it.
/// </summary>
[Config(typeof(GameGcConfig)), MemoryDiagnoser]
public class WindowBenchmark
{
    Stage stage = null!;
    GameObject root = null!, small = null!, large = null!;

    [GlobalSetup]
    public void Setup()
    {
        stage = new Stage();
        GameLayers.SetNames();
        BetterListVector3.UsePool = BetterListVector2.UsePool = BetterListColor32.UsePool = BetterList<int>.UsePool = true;
        root = PentoTools.CreateUI(false).GameObject;
        small = Template(300);
        large = Template(3000);
    }

    static GameObject Template(int widgets)
    {
        var template = GameObject.NewTemplate();
        PanelBenchmark.Fill(template, widgets);
        return template;
    }

    [Benchmark(Baseline = true)] public void Widgets300() => OpenAndClose(small);
    [Benchmark] public void Widgets3000() => OpenAndClose(large);

    void OpenAndClose(GameObject template)
    {
        var window = PentoTools.AddChild(root, template.Transform.Children[0].GameObject);
        window.Active = true;
        stage.Step(3);
        if (stage.Draws.Count != 4) throw new InvalidOperationException($"{stage.Draws.Count} draw calls, not 4.");
        EngineObject.DestroyNow(window);
        stage.Step();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();
}
