/*
 * Compares a call to the logger with a bare write of a line of similar length, and also times the
 * lookup of a packaged path. Open points the engine's folders and the log at one temporary
 * directory, and Close releases the files before it deletes that directory.
 */
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Toolbox;
using EbonEngine;
using Microsoft.Win32.SafeHandles;

namespace Bench;

/// <summary>The cost of a log line for the calling thread, against the single file write that every line needs.</summary>
[SimpleJob(invocationCount: 20_000, iterationCount: 15), MemoryDiagnoser]
public class LogBenchmark
{
    const string Line = "HandlePath ret /assetbundle/android/gui/Atlas/common.ebon3d";

    readonly string folder = Directory.CreateTempSubdirectory("bench").FullName;
    /// <summary>
    /// Encoded once, so that OneWrite measures the write alone. The line takes 101 bytes, so 20,000
    /// invocations add 2,020,000 bytes to the file.
    /// </summary>
    readonly byte[] bytes = [.. System.Text.Encoding.UTF8.GetBytes($"[2024-03-09 12:00:00.000] Engine (Info): {Line}\n")];
    SafeFileHandle file = null!;
    long end;
    Stage stage = null!;

    [GlobalSetup]
    public void Open()
    {
        Console.SetOut(TextWriter.Null);
        stage = new Stage();
        Application.Folders = new Folders(folder, folder, folder, folder);
        Util.Initpath();
        file = File.OpenHandle(folder + "/bare", FileMode.Create, FileAccess.Write);
        JLog.files = new LogFiles(folder, DateTime.Now);
        Util.GetReadOnlyPath(Line);
    }

    [GlobalCleanup]
    public void Close()
    {
        file.Dispose();
        JLog.QuitGame();
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Benchmark(Baseline = true)]
    public void OneWrite()
    {
        // RandomAccess keeps no file position, so end carries the offset from one call to the next
        // and makes each write an append.
        RandomAccess.Write(file, bytes, end);
        end += bytes.Length;
    }

    [Benchmark]
    public void OneLine() => JLog.Log(Line);

    [Benchmark]
    public string LookUpOfOnePackagedFile() => Util.GetReadOnlyPath("/assetbundle/android/gui/Atlas/common.ebon3d");
}
