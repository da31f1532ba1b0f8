/*
 * Compares three ways to handle 10,000 quads: a bare array loop, one scene object for each quad,
 * and one mesh rewritten by hand. Setup builds both scenes but leaves the single-mesh one
 * inactive, and SetupBatch swaps them for the sprite batch alone. Positions are shared state that
 * the moving benchmarks advance, while StaticQuads steps the engine without touching them, so its
 * gap to MovingQuads is the price of motion.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 10,000 quads of one material that all move in each frame, against a plain loop over arrays that only moves them and writes their
/// matrices. With a display it also renders through OpenGL. There the baseline is a hand-written sprite batch without scene objects.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class DrawingBench
{
    const int Count = 10_000;

    readonly Vector3[] positions = new Vector3[Count];
    readonly Matrix4x4[] matrices = new Matrix4x4[Count];
    readonly Transform[] quads = new Transform[Count];
    readonly Mesh batch = new() { Name = "Batch" };
    EbonEngine.Engine engine = null!;
    GameObject scene = null!, sheet = null!;
    float shift;

    [ParamsSource(nameof(Devices))]
    public string Device { get; set; } = "";

    /// <summary>
    /// Without the DISPLAY variable only the recording device is measured, so the benchmark also
    /// runs on a machine without a screen.
    /// </summary>
    public static IEnumerable<string> Devices =>
        Environment.GetEnvironmentVariable("DISPLAY") is null ? ["recording"] : ["recording", "OpenGL"];

    [GlobalSetup]
    public void Setup()
    {
        engine = Device == "OpenGL" ? OpenWindow() : new(new HiddenWindow(1280, 720), new RecordingDevice(), () => 0);
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = 60;
        camera.Near = -1;
        camera.Far = 100;
        var mesh = Mesh.CreateQuad();
        var material = new Material(Shader.Find("Sprite"));
        sheet = new GameObject("Batch") { Active = false };
        sheet.Add<MeshFilter>().Mesh = batch;
        sheet.Add<MeshRenderer>().SharedMaterial = material;
        scene = new GameObject("Quads");
        for (int i = 0; i < Count; i++)
        {
            var quad = new GameObject("Quad", scene.Transform);
            quads[i] = quad.Transform;
            // A grid of 100 by 100 in which each quad has its own depth: quad 250 is at (0, -48,
            // 0.25).
            positions[i] = new(i % 100 - 50, i / 100 - 50, i * 0.001f);
            quad.Add<MeshFilter>().Mesh = mesh;
            quad.Add<MeshRenderer>().SharedMaterial = material;
        }
        Move();
        for (int i = 0; i < 2; i++) engine.Step();
        // Checks that the shared mesh and material really give one draw call. Under OpenGL the
        // pattern does not match, so nothing is checked there.
        if (engine.Device is RecordingDevice { LastFrame: { Count: not 1 } draws }) throw new InvalidOperationException($"{draws.Count} draw calls, not one.");
    }

    static EbonEngine.Engine OpenWindow()
    {
        // Vertical sync is off, or a step could wait for the display and hide its real cost. The
        // window comes first because the device gets its graphics functions from it.
        var window = new SdlWindow("Benchmark", 1280, 720) { VsyncCount = 0 };
        return new(window, new OpenGlDevice(window.GetGraphicsFunction), () => 0);
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        shift = -shift + 0.01f;
        for (int i = 0; i < Count; i++)
        {
            positions[i].X += shift;
            matrices[i] = Matrix4x4.CreateTranslation(positions[i]);
        }
    }

    [Benchmark]
    public void MovingQuads()
    {
        Move();
        engine.Step();
    }

    [GlobalSetup(Target = nameof(SpriteBatch))]
    public void SetupBatch()
    {
        Setup();
        // Only one of the two scenes may be active, or the step would also pay for the other.
        scene.Active = false;
        sheet.Active = true;
    }

    /// <summary>One loop writes the vertices of all quads into one mesh.</summary>
    [Benchmark]
    public void SpriteBatch()
    {
        shift = -shift + 0.01f;
        var vertices = batch.FillStream<Vector3>(VertexStream.Position, Count * 4);
        var uvs = batch.FillStream<Vector2>(VertexStream.Uv0, Count * 4);
        var colors = batch.FillStream<Color32>(VertexStream.Color, Count * 4);
        // Each quad owns four vertices, so quad 3 fills 12 to 15. Corners run from the lower left
        // through the upper left and upper right to the lower right, and the UVs must keep that
        // order.
        for (int i = 0, vertex = 0; i < Count; i++, vertex += 4)
        {
            positions[i].X += shift;
            var at = positions[i];
            vertices[vertex] = new(at.X - 0.5f, at.Y - 0.5f, at.Z);
            vertices[vertex + 1] = new(at.X - 0.5f, at.Y + 0.5f, at.Z);
            vertices[vertex + 2] = new(at.X + 0.5f, at.Y + 0.5f, at.Z);
            vertices[vertex + 3] = new(at.X + 0.5f, at.Y - 0.5f, at.Z);
            uvs[vertex] = Vector2.Zero;
            uvs[vertex + 1] = Vector2.UnitY;
            uvs[vertex + 2] = Vector2.One;
            uvs[vertex + 3] = Vector2.UnitX;
            colors.Slice(vertex, 4).Fill(new(255, 255, 255));
        }
        batch.SetQuads(Count);
        // Set by hand instead of being derived from the 40,000 vertices, so the box has to enclose
        // the whole grid.
        batch.Bounds = new(Vector3.Zero, new(200));
        engine.Step();
    }

    [Benchmark]
    public void StaticQuads() => engine.Step();

    [GlobalCleanup]
    public void CleanUp() => engine.Dispose();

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
