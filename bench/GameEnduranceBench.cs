using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.GameUI;
using Client.Script;
using Client.Toolbox;
using EbonEngine;
using Scripting;

namespace Bench;

/// <summary>
/// A soak test: 20,000 frames of the sample game. A scripted player launches lanterns, changes the time of
/// day, and opens, uses and closes each window. Throws if memory, handles or object counts grow.
/// </summary>
[SimpleJob(BenchmarkDotNet.Engines.RunStrategy.Monitoring, launchCount: 1, warmupCount: 0, iterationCount: 1)]
public class GameEnduranceBench
{
    const int FramesPerRound = 500, FramesPerStep = 20;

    readonly record struct Usage(long Kilobytes, int LuaKilobytes, int LuaObjects, int SceneObjects, int Handles, int Threads);

    [Benchmark]
    public void Frames()
    {
        using var client = new HeadlessClient(PackedGame.Sample());
        var stage = client.Stage;
        JLog.alertWindow = static (_, text, _) => Log.Error(text);   // makes the stage fail on a client error

        while (GameObject.Find("Ferry") == null)
        {
            stage.Step();
            Thread.Sleep(1);
        }
        Play(150);   // warm-up: fills the chat and grows the pooled draw call meshes to the largest window
        var before = Measure();
        Play(20_000 / FramesPerRound);
        var after = Measure();
        Console.WriteLine($"{before}\n{after}");
        if (after.Kilobytes > before.Kilobytes + 500 || after.LuaKilobytes > before.LuaKilobytes + 100 || after.LuaObjects > before.LuaObjects + 10
            || after.SceneObjects > before.SceneObjects || after.Handles > before.Handles + 2 || after.Threads > before.Threads + 2)
            throw new InvalidOperationException($"{before} has become {after}");

        void Play(int rounds)
        {
            var window = stage.Window;
            Action[] steps =
            [
                () => window.Press(KeyCode.Escape), () => window.Press(KeyCode.Space),
                () => window.Tap(400, 60), () => window.Tap(400, 75), () => window.Tap(600, 60), () => window.Tap(600, 75), () => window.Tap(800, 60),
                () => Open("bag"), () => { window.MouseMove(400, 300); window.Scroll(-30); }, () => window.Tap(400, 300),
                () => Open("chat"), () => window.Type("one :)\n"), () => window.Type("two <3\n"), () => window.Type("three\n"), () => window.Type("four\n"),
                () => Open("choices"), () => Press("choices", "anew"), () => Press("dialog", "yes"),
            ];
            for (int round = 0; round < rounds; round++)
            {
                foreach (var step in steps)
                {
                    step();
                    Step(FramesPerStep);
                }
                Step(FramesPerRound - steps.Length * FramesPerStep);   // time for the story to restart
            }

            void Open(string name)
            {
                window.Press(KeyCode.Escape);
                Step(1);
                Press("hud", name);
            }

            void Press(string layout, string name)
            {
                var manager = GameUIManager.instance!;
                var button = Util.GetChild(manager.Transform.Find(layout)?.GameObject, name, false)
                    ?? throw new InvalidOperationException($"{layout} is not open");
                var point = manager.camera!.WorldToScreen(button.Transform.Position);
                window.TouchDown(point.X, point.Y);
                Step(3);
                window.TouchUp();
                Step(10);
            }
        }

        // Waits while worker threads decode a window's textures.
        void Step(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                stage.Step();
                if (GameUIManager.instance!.IsBusy) Thread.Sleep(5);
            }
        }
    }

    static Usage Measure()
    {
        for (int pass = 0; pass < 3; pass++)
        {
            LuaScriptMgr.Instance.LuaGC();
            LuaState.Current.Collect();
        }
        // The number of lanterns is random, so they are not counted. Each is two scene objects and two script handles.
        int ofLanterns = 2 * GameObject.FindAll<BoxCollider>(includeInactive: true).Count(static box => box.GameObject.Name == "Lantern(Clone)");
        return new(GC.GetTotalMemory(forceFullCollection: true) >> 10, LuaScriptMgr.Instance.LuaGCCount(), LuaState.Current.Objects.UsedCount - ofLanterns,
            GameObject.FindAll<Transform>().Count - ofLanterns, Directory.GetFiles("/proc/self/fd").Length, Directory.GetDirectories("/proc/self/task").Length);
    }
}
