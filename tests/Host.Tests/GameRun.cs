using System.Diagnostics;
using System.Runtime.CompilerServices;
using Client.Platform;
using EbonEngine;

namespace Host.Tests;

/// <summary>One run of the whole client with a game package, on a stage. Each run is a child process.</summary>
sealed class GameRun : IDisposable
{
    const string Mark = "report: ";

    internal TestHost Host { get; } = new();
    public Stage Stage => Host.Stage;

    sealed record Settings(string Package, string Writable);

    /// <summary>Runs the job in a child process and returns the lines that it reported.</summary>
    public static string[] Play(Action<GameRun> job, string package, string writable) =>
        [.. ChildProcess.Run(job, new Settings(package, writable)).Where(static line => line.StartsWith(Mark)).Select(static line => line[Mark.Length..])];

    /// <summary>Runs the job in a child process and kills it after this time.</summary>
    public static void Kill(Action<GameRun> job, string package, string writable, TimeSpan after) =>
        ChildProcess.RunAtMost(after, job, new Settings(package, writable));

    GameRun(string package, string writable)
    {
        Application.Folders = Application.Folders with { Package = package, Writable = Directory.CreateDirectory(writable).FullName };
        FirstScene.Build();
    }

    public void Dispose() => Host.Dispose();

    public void Report(object? what) => Console.Out.WriteLine(Mark + what);

    /// <summary>Steps frames until the condition holds, giving worker threads time to finish.</summary>
    public void StepUntil(Func<bool> happened, string what)
    {
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > 60) throw new TimeoutException($"it does not happen that {what}");
            Stage.Step();
        }
    }

    [ModuleInitializer]
    internal static void RunJob() => ChildProcess.RunRequestedJob<GameRun, Settings>(static (job, settings) =>
    {
        using var run = new GameRun(settings.Package, settings.Writable);
        job(run);
    });
}
