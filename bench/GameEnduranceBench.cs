using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Script;
using EbonEngine;
using Host;
using Scripting;

namespace Bench;

/// <summary>
/// 20,000 frames of the whole client with the sample game, which ./play has packed, and a player who sets lantern after
/// lantern afloat and lets the hours pass. It throws when memory, handles or objects grow.
/// </summary>
[SimpleJob(BenchmarkDotNet.Engines.RunStrategy.Monitoring, launchCount: 1, warmupCount: 0, iterationCount: 1)]
public class GameEnduranceBench
{
    readonly record struct Holding(long Kilobytes, int LuaKilobytes, int LuaObjects, int SceneObjects, int Handles, int Threads);

    [Benchmark]
    public void Frames()
    {
        string root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "EbonClient.slnx"))) root = Path.GetDirectoryName(root)!;
        using var stage = new Stage();
        using var host = new HostActivity(new HostSettings(), new NoDesktop());
        HostBridge.Activity = host;
        Application.Folders = Application.Folders with { Package = Path.Combine(root, "out/sample/package") };
        Directory.CreateDirectory(Application.Folders.Writable);
        FirstScene.Build();

        while (GameObject.Find("Ferry") == null)
        {
            stage.Step();
            Thread.Sleep(1);
        }
        Play(4000);   // by then as many lanterns are afloat as the river carries
        var before = Measure();
        Play(20_000);
        var after = Measure();
        Console.WriteLine($"{before}\n{after}");
        if (after.Kilobytes > before.Kilobytes + 500 || after.LuaKilobytes > before.LuaKilobytes + 100 || after.LuaObjects > before.LuaObjects + 10
            || after.SceneObjects > before.SceneObjects || after.Handles > before.Handles + 2 || after.Threads > before.Threads + 2)
            throw new InvalidOperationException($"{before} has become {after}");

        void Play(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                if (frame % 40 == 0) stage.Window.Tap(300 + frame % 700, 90);
                if (frame % 1000 == 0) stage.Window.Press(KeyCode.Space);
                stage.Step();
            }
        }
    }

    static Holding Measure()
    {
        for (int pass = 0; pass < 3; pass++)
        {
            LuaScriptMgr.Instance.LuaGC();
            LuaState.Current.Collect();
        }
        return new(GC.GetTotalMemory(forceFullCollection: true) >> 10, LuaScriptMgr.Instance.LuaGCCount(), LuaState.Current.Objects.UsedCount,
            GameObject.FindAll<Transform>().Count, Directory.GetFiles("/proc/self/fd").Length, Directory.GetDirectories("/proc/self/task").Length);
    }

    sealed class NoDesktop : IDesktop
    {
        public int Ask(string title, string text, params string[] buttons) => 0;
        public void PickPicture(Action<string?> picked) => picked(null);
        public void OpenLink(Uri address) { }
        public void Notify(string title, string text) { }
        public void ShowBusy(string? text) { }
        public void StartAgain() { }
    }
}
