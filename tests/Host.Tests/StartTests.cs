using Client.Core;
using Client.Start;
using EbonEngine;

namespace Host.Tests;

/// <summary>The client's start-up and shutdown, with a game that only prints which callbacks are called.</summary>
public sealed class StartTests(StartTests.MinimalGame minimal) : IClassFixture<StartTests.MinimalGame>
{
    public sealed class MinimalGame : IDisposable
    {
        readonly PlayedGame game = new();

        public MinimalGame()
        {
            game.UseMinimalScripts();
            game.Pack();
        }

        /// <summary>Each run gets a writable folder of its own, because the tests that share this game run in parallel.</summary>
        internal string[] Play(Action<GameRun> job) => GameRun.Play(job, game.Package, Path.Combine(game.Writable, Guid.NewGuid().ToString("N")));

        public void Dispose() => game.Dispose();
    }

    string[] Play(Action<GameRun> job) => minimal.Play(job);

    [Fact]
    public void The_client_starts_in_order_and_an_idle_frame_allocates_nothing()
    {
        string[] reported = Play(Live);
        Assert.Equal(
        [
            "2 [keypath] yClientProxy_FirstInit_end", "3 [keypath] yClientProxy_Init_end", "6 main", "8 [keypath] yClientProxy_Reload_end",
            "2 later: start", "2 later: OnCreateUiManager", "0 bytes, 0 handles", "Stop", "Stop",
        ], reported);
    }

    static void Live(GameRun run)
    {
        string[] steps = ["[keypath] yClientProxy_FirstInit_end", "[keypath] yClientProxy_Init_end", "main", "[keypath] yClientProxy_Reload_end"];
        int shaders = 0;
        bool allShaders = false;
        // A bad update may have left anything there.
        File.WriteAllText(Application.Folders.Writable + "/engineinfo.json", "{");
        Log.Received += (text, _, _) =>
        {
            if (Array.Find(steps, text.StartsWith) is { } step) run.Report($"{Time.Frame} {step}");
            if (text.StartsWith("LoadIndependentShaderComplete")) shaders = Time.Frame;
            allShaders |= text.StartsWith("Load All ShaderEx complete");
            if (text is "start" or "OnCreateUiManager") run.Report($"{Time.Frame - shaders} later: {text}");
            if (text is "Stop") run.Report(text);
        };
        run.StepUntil(() => allShaders, "the shaders load, one by one");
        run.Stage.Step(200);

        int handles = Handles();
        long before = GC.GetAllocatedBytesForCurrentThread();
        run.Stage.Step(2000);
        run.Report($"{GC.GetAllocatedBytesForCurrentThread() - before} bytes, {Handles() - handles} handles");

        // The host may quit the game before the process exits.
        yClientProxy.instance!.OnQuitGame("");
        run.Stage.Step(10);
    }

    static int Handles() => Directory.GetFiles("/proc/self/fd").Length;

    [Fact]
    public void Scripts_start_once_even_after_a_restarted_update_and_are_notified_of_later_updates() =>
        Assert.Equal(["main", "start", "OnCreateUiManager", "reload", "ReConnectSuccess", "Stop"], Play(Reconnect));

    static void Reconnect(GameRun run)
    {
        bool shaders = false, started = false;
        Log.Received += (text, _, _) =>
        {
            shaders |= text.StartsWith("LoadIndependentShaderComplete");
            started |= text == "OnCreateUiManager";
            if (text is "main" or "start" or "OnCreateUiManager" or "reload" or "ReConnectSuccess" or "Stop") run.Report(text);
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
        foreach (string error in run.Stage.ErrorsOf(() => run.Stage.Step(10))) run.Report(error.Split('\n')[0].Split(": ", 2)[1]);
        foreach (string shown in run.Host.Shown) run.Report(shown);
        run.Report(run.Stage.Window.Closed);
    }
}
