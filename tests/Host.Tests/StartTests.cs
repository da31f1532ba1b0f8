using Client.Core;
using Client.Start;
using EbonEngine;

namespace Host.Tests;

/// <summary>The client's start-up and shutdown, with a game that only prints which callbacks are called.</summary>
public sealed class StartTests(StartTests.QuietGame quiet) : IClassFixture<StartTests.QuietGame>
{
    public sealed class QuietGame : IDisposable
    {
        internal PlayedGame Game { get; } = new();

        public QuietGame()
        {
            Game.KeepQuiet();
            Game.Pack();
        }

        public void Dispose() => Game.Dispose();
    }

    string[] Play(Action<GameRun> job) => quiet.Game.Play(job);

    [Fact]
    public void The_client_comes_up_in_its_steps_and_a_quiet_frame_leaves_nothing_behind()
    {
        string[] told = Play(Live);
        Assert.Equal(
        [
            "2 [keypath] yClientProxy_FirstInit_end", "3 [keypath] yClientProxy_Init_end", "6 main", "8 [keypath] yClientProxy_Reload_end",
            "2 later: start", "2 later: OnCreateUiManager", "0 bytes, 0 handles", "Stop", "Stop",
        ], told);
    }

    static void Live(GameRun run)
    {
        string[] road = ["[keypath] yClientProxy_FirstInit_end", "[keypath] yClientProxy_Init_end", "main", "[keypath] yClientProxy_Reload_end"];
        int shaders = 0;
        bool allShaders = false;
        // A bad update may have left anything there.
        File.WriteAllText(Application.Folders.Writable + "/engineinfo.json", "{");
        Log.Received += (text, _, _) =>
        {
            if (Array.Find(road, text.StartsWith) is { } step) run.Tell($"{Time.Frame} {step}");
            if (text.StartsWith("LoadIndependentShaderComplete")) shaders = Time.Frame;
            allShaders |= text.StartsWith("Load All ShaderEx complete");
            if (text is "start" or "OnCreateUiManager") run.Tell($"{Time.Frame - shaders} later: {text}");
            if (text is "Stop") run.Tell(text);
        };
        run.StepUntil(() => allShaders, "the shaders load, one by one");
        run.Stage.Step(200);

        int handles = Handles();
        long before = GC.GetAllocatedBytesForCurrentThread();
        run.Stage.Step(2000);
        run.Tell($"{GC.GetAllocatedBytesForCurrentThread() - before} bytes, {Handles() - handles} handles");

        // The host may quit the game before the process exits.
        yClientProxy.instance!.OnQuitGame("");
        run.Stage.Step(10);
    }

    static int Handles() => Directory.GetFiles("/proc/self/fd").Length;

    [Fact]
    public void Scripts_start_once_even_if_the_update_was_restarted_before_and_are_told_of_every_later_one() =>
        Assert.Equal(["main", "start", "OnCreateUiManager", "reload", "ReConnectSuccess", "Stop"], Play(Reconnect));

    static void Reconnect(GameRun run)
    {
        bool shaders = false, started = false;
        Log.Received += (text, _, _) =>
        {
            shaders |= text.StartsWith("LoadIndependentShaderComplete");
            started |= text == "OnCreateUiManager";
            if (text is "main" or "start" or "OnCreateUiManager" or "reload" or "ReConnectSuccess" or "Stop") run.Tell(text);
        };
        // The second update's reload finishes when the shaders have loaded and the scripts are about to start.
        run.Stage.Step(8);
        yClientProxy.IsReConnect = true;
        var again = yClientProxy.Reload();
        for (int step = 0; step < 4; step++) again.MoveNext();
        run.StepUntil(() => shaders, "the shaders load");
        again.MoveNext();
        run.StepUntil(() => started, "the scripts start");
        run.Stage.Step(50);

        yClientProxy.StartCoroutineFunc(yClientProxy.Reload());
        run.Stage.Step(50);
    }

    [Fact]
    public void A_client_that_cannot_start_says_why_once_and_ends() =>
        Assert.Equal(["DirectoryNotFoundException: no archives", "busy Loading...", "The game could not start: no archives [Close]", "True"], Play(Fail));

    static void Fail(GameRun run)
    {
        run.Host.Activity.Answer("getPakFiles", string[] (string _) => throw new DirectoryNotFoundException("no archives"));
        foreach (string error in run.Stage.ErrorsOf(() => run.Stage.Step(10))) run.Tell(error.Split('\n')[0].Split(": ", 2)[1]);
        foreach (string shown in run.Host.Shown) run.Tell(shown);
        run.Tell(run.Stage.Window.Closed);
    }
}
