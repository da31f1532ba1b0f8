/*
 * Scatters colliders over a square of 500 by 500 and times moving them, casting a ray among them,
 * and a whole frame with triggers. The two setups differ only in how many of the objects are
 * triggers, and Move is shared by the benchmarks in which everything moves.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>5,000 box colliders: raycasts while they are static and while all move, and frames with 100 triggers among them.</summary>
[ShortRunJob, MemoryDiagnoser]
public partial class PhysicsBenchmark
{
    partial class Gear : ScriptBehaviour
    {
        int met;
        protected override void OnTriggerEnter(GameObject other) => met++;
    }

    /// <summary>
    /// The fixed seed gives the same layout in each run and for both setups.
    /// </summary>
    readonly Random random = new(1);
    readonly List<Transform> placed = [];
    Stage stage = null!;

    [GlobalSetup(Targets = [nameof(MoveAll), nameof(Ray), nameof(RayWhileAllMove)])]
    public void Rays() => Fill(triggers: 0);
    [GlobalSetup(Target = nameof(FrameWithTriggersWhileAllMove))]
    public void Triggers() => Fill(triggers: 100);

    void Fill(int triggers)
    {
        stage = new Stage();
        for (int i = 0; i < 5000; i++)
        {
            var target = new GameObject();
            target.Transform.Position = new((float)random.NextDouble() * 500, 0, (float)random.NextDouble() * 500);
            target.Add<BoxCollider>().IsTrigger = i < triggers;
            if (i < triggers) target.Add<Gear>();
            placed.Add(target.Transform);
        }
        stage.Step(2);
    }

    void Move()
    {
        foreach (var one in placed) one.LocalPosition += new Vector3(0.01f, 0, 0);
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    /// <summary>
    /// The cost of the moves alone, to be subtracted from the benchmarks that call Move first.
    /// </summary>
    [Benchmark(Baseline = true)]
    public void MoveAll() => Move();

    /// <summary>
    /// The ray descends from height 10 and meets the plane of the boxes at (350, 0, 350), inside
    /// the field.
    /// </summary>
    [Benchmark]
    public bool Ray() => Physics.Raycast(new(new(250, 10, 250), new(1, -0.1f, 1)), out _);

    [Benchmark]
    public bool RayWhileAllMove()
    {
        Move();
        return Ray();
    }

    [Benchmark]
    public void FrameWithTriggersWhileAllMove()
    {
        Move();
        stage.Step();
    }
}
