/*
 * Measures one scrolling frame for two kinds of list that share a panel and a stage. Setup builds
 * both and scrolls each through many frames, so that measuring starts on lists already in use.
 * Both benchmarks take their target from the same row counter, and Step turns the move into a
 * finished frame.
 */
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace Bench;

/// <summary>
/// A frame in which a list scrolls by one row. 10,000 rows may cost at most 0.1 ms more than 100, for iterating over the cells, and
/// neither may allocate.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class ListBenchmark
{
    Stage stage = null!;
    UIScrollViewContent clippedList = null!;
    UIScrollViewSystem renderTextureList = null!;
    int row;

    [Params(100, 10000)]
    public int Rows;

    [GlobalSetup]
    public void Setup()
    {
        stage = new Stage();
        GameLayers.SetNames();
        var panel = PentoTools.CreateUI(false).GameObject;
        stage.Step(2);
        clippedList = UIScrollViewContent.CreateScrollView(panel, new(300, 400), new(300, 40),
            Rows, UIScrollView.Movement.Vertical, MakeRow(panel), null, "", false, false)!;
        renderTextureList = UIScrollViewSystem.Create(panel, new(300, 400), new(300, 40),
            Rows, UIScrollViewSystem.Movement.Vertical, MakeRow(panel), null, "", 1);
        renderTextureList.justFrameCount = 0;
        // Rows consecutive targets are more than the Rows - 10 different ones, so each list has
        // visited its whole range before anything is measured.
        for (int i = 0; i < Rows; i++) RenderTextureList();
        for (int i = 0; i < Rows; i++) ClippedList();
    }

    static GameObject MakeRow(GameObject panel)
    {
        var row = PentoTools.AddChild<UITexture>(panel);
        row.mainTexture = new Texture(4, 4);
        return row.GameObject;
    }

    [Benchmark]
    public void ClippedList()
    {
        // With 100 rows the target runs from 0 to 89 and wraps to 0, so at least ten rows of
        // height 40 remain to fill the view of 400. Rows must be greater than 10.
        clippedList.MoveTo(row++ % (Rows - 10), false);
        Step();
    }

    [Benchmark]
    public void RenderTextureList()
    {
        renderTextureList.MoveTo(row++ % (Rows - 10), true);
        Step();
    }

    void Step()
    {
        UIScrollViewSystem.UpdateAllScrollView();
        stage.Step();
    }

    [GlobalCleanup]
    public void Cleanup() => stage.Dispose();
}
