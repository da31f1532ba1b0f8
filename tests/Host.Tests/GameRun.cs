using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Client.Platform;
using EbonEngine;

namespace Host.Tests;

/// <summary>One run of the whole client with a game package, on a stage. Each run is a child process.</summary>
sealed class GameRun : IDisposable
{
    const string JobVariable = "HOST_TESTS_JOB", PackageVariable = "HOST_TESTS_PACKAGE", WritableVariable = "HOST_TESTS_WRITABLE";
    const string Mark = "told: ";

    internal TestHost Host { get; } = new();
    public Stage Stage => Host.Stage;

    /// <summary>Runs the job in a process of its own and gives what it told.</summary>
    public static string[] Play(Action<GameRun> job, string package, string writable)
    {
        using var process = Start(job, package, writable);
        var errors = process.StandardError.ReadToEndAsync();
        var lines = process.StandardOutput.ReadToEndAsync();
        if (!process.WaitForExit(TimeSpan.FromMinutes(3))) process.Kill();   // a job that hangs fails
        process.WaitForExit();
        string output = lines.Result;
        Assert.True(process.ExitCode == 0, output + errors.Result);
        return [.. output.Split('\n').Where(static line => line.StartsWith(Mark)).Select(static line => line[Mark.Length..])];
    }

    /// <summary>Runs the job in a process of its own and kills it there after some time.</summary>
    public static void Kill(Action<GameRun> job, string package, string writable, TimeSpan after)
    {
        using var process = Start(job, package, writable);
        process.OutputDataReceived += static (_, _) => { };
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        if (!process.WaitForExit(after)) process.Kill();
        process.WaitForExit();
    }

    static Process Start(Action<GameRun> job, string package, string writable)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment[JobVariable] = $"{job.Method.DeclaringType!.FullName}:{job.Method.Name}";
        start.Environment[PackageVariable] = package;
        start.Environment[WritableVariable] = writable;
        return Process.Start(start)!;
    }

    GameRun(string package, string writable)
    {
        Application.Folders = Application.Folders with { Package = package, Writable = Directory.CreateDirectory(writable).FullName };
        FirstScene.Build();
    }

    public void Dispose() => Host.Dispose();

    public void Tell(object? what) => Console.Out.WriteLine(Mark + what);

    /// <summary>Steps frames until the condition holds, giving worker threads time to finish.</summary>
    public void StepUntil(Func<bool> happened, string what)
    {
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > 30) throw new TimeoutException($"it does not happen that {what}");
            Stage.Step();
        }
    }

    [ModuleInitializer]
    internal static void RunJob()
    {
        if (Environment.GetEnvironmentVariable(JobVariable) is not { } name) return;
        int code = 1;
        try
        {
            string[] parts = name.Split(':');
            var job = Type.GetType(parts[0])!.GetMethod(parts[1], BindingFlags.Static | BindingFlags.NonPublic)!.CreateDelegate<Action<GameRun>>();
            using (var run = new GameRun(Environment.GetEnvironmentVariable(PackageVariable)!, Environment.GetEnvironmentVariable(WritableVariable)!)) job(run);
            code = 0;
        }
        catch (Exception e) { Console.Error.WriteLine(e); }
        Environment.Exit(code);
    }
}
