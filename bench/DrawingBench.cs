using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 10,000 quads of one material that all move in each frame, against a plain loop over arrays that does the least there
/// is to do: move them and write down where they stand.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class DrawingBench
{
    const int Count = 10_000;

    readonly Vector3[] positions = new Vector3[Count];
    readonly Matrix4x4[] places = new Matrix4x4[Count];
    readonly Transform[] quads = new Transform[Count];
    Stage stage = null!;
    float shift;

    [GlobalSetup]
    public void Setup()
    {
        stage = new Stage();
        var camera = new GameObject("Camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far) = (true, 60, -1, 100);
        var (mesh, material) = (Mesh.CreateQuad(), new Material(Shader.Find("Sprite")));
        for (int i = 0; i < Count; i++)
        {
            var quad = new GameObject("Quad");
            (quads[i], positions[i]) = (quad.Transform, new(i % 100 - 50, i / 100 - 50, i * 0.001f));
            quad.Add<MeshFilter>().Mesh = mesh;
            quad.Add<MeshRenderer>().SharedMaterial = material;
        }
        Move();
        stage.Step(2);
        if (stage.Draws.Count != 1) throw new InvalidOperationException($"{stage.Draws.Count} draw calls, not one.");
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        shift = -shift + 0.01f;
        for (int i = 0; i < Count; i++)
        {
            positions[i].X += shift;
            places[i] = Matrix4x4.CreateTranslation(positions[i]);
        }
    }

    [Benchmark]
    public void MovingQuads()
    {
        Move();
        stage.Step();
    }

    [Benchmark]
    public void StandingQuads() => stage.Step();

    [GlobalCleanup]
    public void CleanUp() => stage.Dispose();

    void Move()
    {
        shift = -shift + 0.01f;
        for (int i = 0; i < Count; i++)
        {
            positions[i].X += shift;
            quads[i].LocalPosition = positions[i];
        }
    }
}
