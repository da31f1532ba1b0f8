using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 10,000 quads of one material that all move in each frame, against a plain loop over arrays that does the least there
/// is to do: move them and write down where they stand. With a screen it also draws them through OpenGL.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class DrawingBench
{
    const int Count = 10_000;

    readonly Vector3[] positions = new Vector3[Count];
    readonly Matrix4x4[] places = new Matrix4x4[Count];
    readonly Transform[] quads = new Transform[Count];
    EbonEngine.Engine engine = null!;
    float shift;

    [ParamsSource(nameof(Devices))]
    public string Device { get; set; } = "";

    public static IEnumerable<string> Devices =>
        Environment.GetEnvironmentVariable("DISPLAY") is null ? ["recording"] : ["recording", "OpenGL"];

    [GlobalSetup]
    public void Setup()
    {
        engine = Device == "OpenGL" ? OpenWindow() : new(new HiddenWindow(1280, 720), new RecordingDevice(), () => 0);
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
        for (int i = 0; i < 2; i++) engine.Step();
        if (engine.Device is RecordingDevice { LastFrame: { Count: not 1 } draws }) throw new InvalidOperationException($"{draws.Count} draw calls, not one.");
    }

    static EbonEngine.Engine OpenWindow()
    {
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
            places[i] = Matrix4x4.CreateTranslation(positions[i]);
        }
    }

    [Benchmark]
    public void MovingQuads()
    {
        Move();
        engine.Step();
    }

    [Benchmark]
    public void StandingQuads() => engine.Step();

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
