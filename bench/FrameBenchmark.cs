/*
 * Separates the cost of a frame into parts: an empty stage, 10,000 objects whose script has no
 * update, and 10,000 that add the frame time to a number. The baseline does that addition on plain
 * objects in an array. Each benchmark has one setup that creates the stage, and End disposes it.
 */
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>One frame with 10,000 scene objects, against a loop over an array that does the same work.</summary>
[ShortRunJob, MemoryDiagnoser]
public partial class FrameBenchmark
{
    const int Count = 10_000;

    partial class Turning : ScriptBehaviour
    {
        public float Angle;
        protected override void OnUpdate() => Angle += Time.Delta;
    }

    partial class Idle : ScriptBehaviour;

    sealed class Plain
    {
        public float Angle;
        public void Update(float delta) => Angle += delta;
    }

    readonly Plain[] plain = [.. Enumerable.Range(0, Count).Select(_ => new Plain())];
    Stage stage = null!;

    [GlobalSetup(Targets = [nameof(PlainLoop), nameof(EmptyFrame)])]
    public void Nothing() => stage = new Stage();

    [GlobalSetup(Target = nameof(FrameOfUpdates))]
    public void Updating() => Fill<Turning>();

    [GlobalSetup(Target = nameof(FrameOfIdleObjects))]
    public void Idling() => Fill<Idle>();

    void Fill<T>() where T : ScriptBehaviour, new()
    {
        stage = new Stage();
        for (int i = 0; i < Count; i++) new GameObject().Add<T>();
        // These steps take the objects through their first frames, so the measurement covers
        // running them and not starting them.
        stage.Step(3);
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        // Time.Delta is read anew for each object, as Turning does, to keep the work equal.
        foreach (var one in plain) one.Update(Time.Delta);
    }

    [Benchmark] public void FrameOfUpdates() => stage.Step();
    [Benchmark] public void FrameOfIdleObjects() => stage.Step();
    [Benchmark] public void EmptyFrame() => stage.Step();
}
