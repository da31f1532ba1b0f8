using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;

namespace Bench;

/// <summary>A short run with the young-generation size that the game starts with, for benchmarks that allocate in bursts.</summary>
sealed class GameGcConfig : ManualConfig
{
    public GameGcConfig() => AddJob(Job.ShortRun.WithEnvironmentVariable("DOTNET_GCgen0size", "4000000"));
}
