/*
 * Builds one template of 300 linked widgets and writes that same template to a bundle, so both
 * benchmarks produce the same content by different routes. The clone route also pays for one step
 * of the stage and for destroying the copy at once, which keeps windows from piling up between
 * calls.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>A window of 300 widgets: cloned from its template, and read from its bundle.</summary>
[ShortRunJob, MemoryDiagnoser]
public partial class CloneBenchmark
{
    public partial class Widget : ScriptBehaviour
    {
        [Stored] int width = 100, height = 100, depth;
        [Stored] Color color = Color.White;
        [Stored] string text = "text", atlas = "atlas";
        [Stored] internal Widget? Next;
        [Stored] List<Vector2> corners = [Vector2.Zero, Vector2.One];

        protected override void OnCreated() => depth += width + height + text.Length + atlas.Length + corners.Count + (int)color.A;
    }

    Stage stage = null!;
    GameObject template = null!;
    byte[] bundle = null!;

    [GlobalSetup]
    public void Build()
    {
        stage = new Stage();
        template = GameObject.NewTemplate("window");
        Widget? last = null;
        for (int i = 0; i < 300; i++)
        {
            // Every tenth widget hangs from the template and the others from the widget before,
            // which makes 30 chains of ten: widget 23 is under 22, but 20 is under the root. Index
            // 0 takes the root branch, so last is set wherever it is used as a parent.
            var widget = new GameObject($"widget{i}", i % 10 == 0 ? template.Transform : last!.Transform).Add<Widget>();
            widget.Next = last;
            last = widget;
        }
        var writer = new BundleWriter("window");
        writer.Add("window", template);
        bundle = writer.ToArray();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark]
    public void CloneStartAndDestroy()
    {
        var window = template.Clone();
        stage.Step();
        EngineObject.DestroyNow(window);
    }

    [Benchmark]
    public object Read()
    {
        var open = AssetBundle.Open(bundle, "window.ebon3d");
        var read = open.Main!;
        open.Close(keepLoaded: true);
        return read;
    }
}
