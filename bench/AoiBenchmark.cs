using BenchmarkDotNet.Attributes;
using Client.World;

namespace Bench;

/// <summary>
/// One frame of the area of interest among 5,000 markers on 2,000 x 2,000 units. Each moving watcher crosses the move threshold in
/// every frame, which a running character does about once a second.
/// </summary>
[MemoryDiagnoser]
public class AoiBenchmark
{
    const int Markers = 5000, Side = 2000;
    const float Stride = 11;

    readonly Aoi aoi = new();
    int[] ids = [];
    (float X, float Y)[] positions = [];

    [Params(1, 200)] public int Watchers;

    [GlobalSetup]
    public void Populate()
    {
        var random = new Random(1);
        for (int i = 0; i < Markers; i++) aoi.AddEntity(false, (int)AoiType.NPC, i, random.Next(Side), random.Next(Side));
        positions = [.. Enumerable.Range(0, Watchers).Select(_ => ((float)random.Next(Side), (float)random.Next(Side)))];
        ids = [.. positions.Select((position, i) => aoi.AddEntity(true, (int)AoiType.MainRole, i, position.X, position.Y))];
        aoi.SetEnable(true);
        aoi.OnUpdate();
    }

    [Benchmark] public void NobodyMoves() => Frame(0);
    [Benchmark] public void OneWatcherMoves() => Frame(1);
    [Benchmark] public void AllWatchersMove() => Frame(Watchers);

    void Frame(int moving)
    {
        for (int i = 0; i < moving; i++)
        {
            positions[i].X = (positions[i].X + Stride) % Side;
            aoi.EntityUpdate(ids[i], positions[i].X, positions[i].Y);
        }
        aoi.OnUpdate();
    }
}
