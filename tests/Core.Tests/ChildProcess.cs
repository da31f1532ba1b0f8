using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Core.Tests;

/// <summary>
/// Runs this test program as a child process that repeats one job until it is killed. The job reports each completed step, so the
/// test knows what must have survived.
/// </summary>
static class ChildProcess
{
    const string JobVariable = "CLIENT_TESTS_JOB", FolderVariable = "CLIENT_TESTS_FOLDER";

    /// <summary>Starts the job, kills it the given time after its first report, and returns the last report.</summary>
    public static int KillDuring(Action<string, Action<int>> job, string folder, int milliseconds)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
        start.Environment[JobVariable] = $"{job.Method.DeclaringType!.FullName}:{job.Method.Name}";
        start.Environment[FolderVariable] = folder;
        using var process = Process.Start(start)!;
        int last = Read() ?? throw new InvalidOperationException("the job ended before its first report");
        using var killer = new Timer(_ => process.Kill(), null, milliseconds, Timeout.Infinite);
        while (Read() is { } step) last = step;
        process.WaitForExit();
        return last;

        // The output also has the client's log lines. A last line without a newline is incomplete.
        int? Read()
        {
            while (process.StandardOutput.ReadLine() is { } line)
                if (line is ['>', .., '.'] && int.TryParse(line[1..^1], out int step)) return step;
            return null;
        }
    }

    [ModuleInitializer]
    internal static void RunJob()
    {
        if (Environment.GetEnvironmentVariable(JobVariable) is not { } name) return;
        string[] parts = name.Split(':');
        var method = Type.GetType(parts[0])!.GetMethod(parts[1], (System.Reflection.BindingFlags)(-1) & ~System.Reflection.BindingFlags.DeclaredOnly)!;
        var output = Console.Out;
        Action<int> report = step => { output.WriteLine($">{step}."); output.Flush(); };
        method.CreateDelegate<Action<string, Action<int>>>()(Environment.GetEnvironmentVariable(FolderVariable)!, report);
        Environment.Exit(0);
    }
}
