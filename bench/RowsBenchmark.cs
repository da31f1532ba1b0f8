using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Bench;

/// <summary>Shows every row of a panel and changes each in one frame. Ten times the rows must cost about ten times the time, not a hundred.</summary>
[ShortRunJob, MemoryDiagnoser]
public class RowsBenchmark
{
    Stage stage = null!;
    List<UITexture> few = null!, many = null!;

    [GlobalSetup]
    public void Setup()
    {
        stage = new Stage();
        GameLayers.SetNames();
        var root = PentoTools.CreateUI(false).GameObject;
        few = Rows(1000);
        many = Rows(10_000);
        stage.Step(2);

        List<UITexture> Rows(int count) =>
            [.. PanelBenchmark.Fill(root, count).Transform.Parent!.Children.Select(static row => row.GameObject.Get<UITexture>()!)];
    }

    [Benchmark(Baseline = true)] public void Rows1000() => ShowAndChange(few);
    [Benchmark] public void Rows10000() => ShowAndChange(many);

    void ShowAndChange(List<UITexture> rows)
    {
        foreach (var row in rows) row.Enabled = false;
        foreach (var row in rows)
        {
            row.Enabled = true;
            row.MarkAsChanged();
        }
        stage.Step();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();
}
