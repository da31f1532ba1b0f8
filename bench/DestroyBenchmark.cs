using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>Destroys the children of one parent one by one: last to first, which shifts no siblings, and first to last.</summary>
[ShortRunJob]
public class DestroyBenchmark
{
    Stage stage = null!;
    GameObject[] rows = [];

    [Params(3_000, 100_000)]
    public int Rows { get; set; }

    [IterationSetup]
    public void Build()
    {
        stage = new Stage();
        var list = new GameObject("List").Transform;
        var mesh = Mesh.CreateQuad();
        rows = new GameObject[Rows];
        for (int i = 0; i < Rows; i++)
        {
            rows[i] = new GameObject("Row", list);
            rows[i].Add<MeshFilter>().Mesh = mesh;
            rows[i].Add<MeshRenderer>();
        }
    }

    [Benchmark(Baseline = true)]
    public void FromTheEnd() { for (int i = rows.Length - 1; i >= 0; i--) EngineObject.DestroyNow(rows[i]); }

    [Benchmark]
    public void FromTheBeginning() { foreach (var row in rows) EngineObject.DestroyNow(row); }

    [IterationCleanup]
    public void CleanUp() => stage.Dispose();
}
