/*
 * Times lookups in the resource service with 20,000 known files, and the loading of the list that
 * names them. Setup writes that list as JSON, lets the service read it, and records every second
 * file as locally present. The lookups step through the files with a shared counter.
 */
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Res;
using Client.Toolbox;
using EbonEngine;

namespace Bench;

/// <summary>The cost of looking up where one of 20,000 files is stored and whether it is stale.</summary>
[ShortRunJob, MemoryDiagnoser]
public class ResourceBenchmark
{
    const int Count = 20_000;

    Stage stage = null!;
    int next;

    [GlobalSetup]
    public void Setup()
    {
        Console.SetOut(TextWriter.Null);
        stage = new Stage();
        Directory.CreateDirectory(Application.Folders.Writable);
        Util.Initpath();
        JLog.files = new LogFiles(Application.Folders.Writable, DateTime.Now);
        var list = Enumerable.Range(0, Count).ToDictionary(PathOf, _ => new ResService.ResInfo { version = 3 });
        FileHelperEx.WriteAllText("version/remote/android_remote_file.json", JsonHelper.ToJson(list));
        ResService.Instance.Reset();
        ResService.Instance.ReloadRemoteVersionJson();
        // Even numbers get the listed version 3 and odd ones get no record, so consecutive lookups
        // alternate between the two cases.
        for (int i = 0; i < Count; i += 2) ResService.Instance.UpdateRes(PathOf(i), 3, "");
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        ResService.Instance.OnDestroy();
        JLog.QuitGame();
        stage.Dispose();
    }

    [Benchmark]
    public LocalResourceStatus Status() => ResService.Instance.GetLocalResourceStatus(PathOf(next++ % Count));

    [Benchmark]
    public bool IsStale() => ResService.Instance.CheckIsNeedUpdate(PathOf(next++ % Count));

    /// <summary>
    /// Reads the whole list of 20,000 entries again on each call.
    /// </summary>
    [Benchmark]
    public void LoadRemoteList() => ResService.Instance.ReloadRemoteVersionJson();

    /// <summary>
    /// Used for the list's keys and for the lookups, so the two always agree. Building the string
    /// is part of the measured time and memory.
    /// </summary>
    static string PathOf(int i) => $"/assetbundle/android/model/player/{i}.ebon3d";
}
