/*
 * Follows the client from its first frame to its end, mostly with minimal scripts that print the
 * name of each callback. A job listens to Log.Received or reads host.Shown, steps the stage until
 * a condition holds, and reports strings for the test to compare. Most tests share one packed game
 * through the MinimalGame fixture and differ only in their writable folder. A test that needs a
 * damaged or different package copies the shared one or builds its own PlayedGame, so that the
 * shared package stays unchanged.
 */
using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Start;
using Client.Update;
using EbonEngine;

namespace Host.Tests;

/// <summary>The client's start-up and shutdown, with a game that only prints which callbacks are called.</summary>
public sealed class StartTests(StartTests.MinimalGame minimal) : IClassFixture<StartTests.MinimalGame>
{
    /// <summary>
    /// xUnit makes one instance for the whole class, so the game is packed only once. Tests must
    /// treat Package as read-only.
    /// </summary>
    public sealed class MinimalGame : IDisposable
    {
        readonly PlayedGame game = new();

        public MinimalGame()
        {
            game.UseMinimalScripts();
            game.Pack();
        }

        internal string[] Play(Action<GameRun> job) => Play(job, Package);
        internal string[] Play(Action<GameRun> job, string package) => GameRun.Play(job, package, NewFolder());

        internal string Package => game.Package;

        /// <summary>The tests that share this game run in parallel, so each run gets a writable folder of its own.</summary>
        internal string NewFolder() => Path.Combine(game.Writable, Guid.NewGuid().ToString("N"));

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

    /// <summary>
    /// Reports frame numbers up to the reload as they are, and later callbacks by their distance
    /// from the loading of the shaders' bundle, since the frame in which that ends is not fixed.
    /// The expected list ends with two Stops: one from OnQuitGame, one from the end of the run.
    /// </summary>
    static void Live(GameRun run)
    {
        string[] steps = ["[keypath] yClientProxy_FirstInit_end", "[keypath] yClientProxy_Init_end", "main", "[keypath] yClientProxy_Reload_end"];
        int shaders = 0;
        // A bad update may have left anything there.
        File.WriteAllText(Application.Folders.Writable + "/engineinfo.json", "{");
        // Attached before the first step, or the earliest lines would be missed.
        Log.Received += (text, _, _) =>
        {
            // Looks for the step with which the line begins, so anything after it is ignored:
            // "main" logged in frame 6 becomes "6 main".
            if (Array.Find(steps, text.StartsWith) is { } step) run.Report($"{Time.Frame} {step}");
            if (text is "start" or "OnCreateUiManager") run.Report($"{Time.Frame - shaders} later: {text}");
            if (text is "Stop") run.Report(text);
        };
        run.Stage.Step();
        ShaderManager.bundleLoaded += () => shaders = Time.Frame;
        run.StepUntil(() => shaders > 0, "the shaders' bundle loads");
        run.Stage.Step(1000); // the shaders load one by one

        // Counted before the measurement of memory begins, because listing the handles allocates
        // an array itself.
        int handles = Handles();
        long before = GC.GetAllocatedBytesForCurrentThread();
        run.Stage.Step(2000);
        // The bytes are read first, so the second listing of handles is not charged to the 2000
        // idle frames.
        run.Report($"{GC.GetAllocatedBytesForCurrentThread() - before} bytes, {Handles() - handles} handles");

        // The host may quit the game before the process exits.
        yClientProxy.instance!.OnQuitGame("");
        run.Stage.Step(10);
    }

    /// <summary>
    /// Linux lists the open descriptors of the process here. The one used for the listing is in
    /// both counts and so drops out of the difference.
    /// </summary>
    static int Handles() => Directory.GetFiles("/proc/self/fd").Length;

    [Fact]
    public void An_update_that_is_restarted_at_any_time_starts_the_scripts_once_and_reloads_them_once() =>
        Assert.Equal(["main", "start", "OnCreateUiManager", "reload", "ReConnectSuccess", "Stop"], Play(RestartOften));

    /// <summary>
    /// Interrupts the update at many moments, and yet each callback may be reported only once.
    /// </summary>
    static void RestartOften(GameRun run)
    {
        int reloads = 0;
        bool started = false;
        Log.Received += (text, _, _) =>
        {
            started |= text == "OnCreateUiManager";
            if (text is "main" or "start" or "OnCreateUiManager" or "reload" or "ReConnectSuccess" or "Stop") run.Report(text);
        };
        run.Stage.Step();
        UpdateControllerEx.startReload += () => reloads++;
        // Each restart causes another reload, which is then cut off a frame later than the one
        // before: with frames at 3, the fourth reload runs for three frames. The scripts must not
        // have started by then.
        for (int frames = 0; frames < 8; frames++)
        {
            run.StepUntil(() => reloads > frames, "a reload begins");
            run.Stage.Step(frames);
            RestartUpdate();
        }
        // A change of this time shows that loading has got as far as the shaders, a later stage
        // than the loop above reaches by counting frames.
        float lastLoad = ShaderManager.StartLoadShaderTime;
        run.StepUntil(() => ShaderManager.StartLoadShaderTime > lastLoad, "the shaders are loading");
        RestartUpdate();
        run.StepUntil(() => started, "the scripts start");
        run.Stage.Step(50);

        // The same with running scripts: four reloads begin within a few frames of each other, but
        // only the last is left to finish, so "reload" and "ReConnectSuccess" are expected once.
        for (int frames = 0; frames < 4; frames++)
        {
            int before = reloads;
            RestartUpdate();
            run.StepUntil(() => reloads > before, "a reload begins");
            run.Stage.Step(frames);
        }
        run.Stage.Step(50);
    }

    static void RestartUpdate() => PlatformSDK.Instance.ReStartResourceUpdate();

    [Fact]
    public void Settings_that_wait_for_the_autosave_survive_the_end_of_the_game()
    {
        string folder = minimal.NewFolder();
        // Both runs get the same folder, the only link between them.
        GameRun.Play(QueueSettings, minimal.Package, folder);
        Assert.Equal(["7"], GameRun.Play(ReadSettings, minimal.Package, folder));
    }

    static void QueueSettings(GameRun run)
    {
        run.StepUntil(static () => yClientProxy.mLoadMainLua, "the scripts load");
        // The cookie is only queued here and the job ends at once, so the value 7 can reach the
        // disk only if the shutdown writes what is waiting.
        LuaScriptMgr.Instance.DoString("""
            local settings = CookieManagerSpace.CookieManager.GetInstance()
            Cookies.game = { level = 7 }
            settings:WriteAutoCookie("game", "game", nil)
            """);
    }

    static void ReadSettings(GameRun run)
    {
        run.StepUntil(static () => yClientProxy.mLoadMainLua, "the scripts load");
        LuaScriptMgr.Instance.DoString("CookieManagerSpace.CookieManager.GetInstance():CreateCookie('game', nil)");
        run.Report(LuaScriptMgr.Instance.GetLuaTable("Cookies.game")!["level"]);
    }

    [Fact]
    public void A_first_start_in_review_mode_knows_the_version_and_level_of_its_package()
    {
        string package = minimal.NewFolder();
        // Works on a copy, because tests that run at the same time use the shared package.
        TestFolders.Copy(minimal.Package, package);
        // Appended at the end, where the table already exists, so the line sets one field and
        // leaves the rest.
        File.AppendAllText(Path.Combine(package, "platform/platform.lua"), "\nPlatformTable.common.is_ios_shenhe = 1");
        Assert.Equal(["1 40 True"], minimal.Play(ReportVersion, package));
    }

    static void ReportVersion(GameRun run)
    {
        run.StepUntil(static () => yClientProxy.mLoadMainLua, "the scripts load");
        run.Report($"{ClientInfo.localResVersion} {ClientInfo.ResLevel} {ClientInfo.IsFullPackage}");
    }

    [Fact]
    public void A_client_that_cannot_start_says_why_once_and_ends() =>
        Assert.Equal(["DirectoryNotFoundException: no archives", "busy Loading...", "The game could not start: no archives [Close]", "True"], Play(Fail));

    static void Fail(GameRun run)
    {
        // Replaces the host's answer before the first step, so the start fails when it asks for
        // the archives.
        run.Host.Activity.Answer("getPakFiles", string[] (string _) => throw new DirectoryNotFoundException("no archives"));
        // Takes an error's first line and drops what stands before the first ": "; the limit of
        // two parts keeps any later colon. Ten frames are run, yet one error is expected, so the
        // failure must not repeat.
        foreach (string error in run.Stage.ErrorsOf(() => run.Stage.Step(10))) run.Report(error.Split('\n')[0].Split(": ", 2)[1]);
        foreach (string shown in run.Host.Shown) run.Report(shown);
        run.Report(run.Stage.Window.Closed);
    }

    [Theory]
    [InlineData("scriptspak/android/game.pak", null, "scriptspak/android/: there is no script archive")]
    [InlineData("scriptspak/android/game.pak", "ADFS", "scriptspak/android/game.pak: the file is shorter than its header")]
    [InlineData("scriptspak/seed.txt", null, "scriptspak/android/game.pak: the file has a damaged index, or another key")]
    [InlineData("scriptspak/engineconfig.lua", "ConfigTable = {", "scriptspak/engineconfig.lua: there is no table ConfigTable")]
    [InlineData("pack/rawpack/local_res.json", null, "scriptspak/android/game.pak: the package's list of files does not have it")]
    [InlineData("platform/platform.lua", null, "platform/platform.lua: the package has no such file")]
    [InlineData("platform/platform.lua", "PlatformTable = ", "platform/platform.lua: there is no table PlatformTable.common")]
    [InlineData("assetbundle/android/shader/shaderEX.ebon3d", null, "assetbundle/android/shader/shaderEX.ebon3d: the file is missing or damaged")]
    [InlineData("assetbundle/android/shader/shaderEX.ebon3d", "EBON", "assetbundle/android/shader/shaderEX.ebon3d: the file is missing or damaged")]
    public void A_damaged_package_is_named_as_the_cause(string file, string? content, string cause)
    {
        // With null as content the file is deleted, otherwise overwritten. The cause may name
        // another file than the damaged one: without seed.txt or local_res.json, the message is
        // about game.pak.
        string package = minimal.NewFolder();
        TestFolders.Copy(minimal.Package, package);
        if (content is null) File.Delete(Path.Combine(package, file));
        else File.WriteAllText(Path.Combine(package, file), content);
        // Compares only the beginning, as more text may follow the cause.
        Assert.StartsWith("The game could not start: " + cause, Assert.Single(minimal.Play(UntilItFails, package)));
    }

    [Theory]
    [InlineData("function start() later.part = 1 end\nmissing.part = 1\nfunction update() end", "function traceback(text) return text end")]
    [InlineData("print 'main'\nmissing.part = 1\nfunction start() end", null)]
    public void The_first_script_error_is_named_as_the_cause(string main, string? global)
    {
        using var game = new PlayedGame();
        game.UseMinimalScripts();
        if (global is not null) game.Write("scripts/core/global.lua", global);
        game.Write("scripts/main.lua", main);
        game.Pack();
        Assert.StartsWith("The game could not start: [string \"main.lua\"]:2: attempt to index global 'missing' (a nil value)", Assert.Single(game.Play(UntilItFails)));
    }

    [Theory]
    [InlineData("function OnCreateUiManager() end", "scripts/main.lua defines no function start")]
    [InlineData("function start() start = nil end")]
    public void Only_a_game_that_never_had_a_function_start_is_told_so(string main, params string[] told)
    {
        // The second script has a start function that removes itself when called. It did exist, so
        // nothing may be reported, and told is empty.
        using var game = new PlayedGame();
        game.UseMinimalScripts();
        game.Write("scripts/main.lua", main);
        game.Pack();
        Assert.Equal(told, game.Play(ReportMissingStart));
    }

    static void ReportMissingStart(GameRun run)
    {
        // Keeps only the first line, so a stack trace after the message does not matter.
        Log.Received += (text, _, _) => { if (text.Contains("no function start")) run.Report(text.Split('\n')[0]); };
        run.StepUntil(static () => yClientProxy.IsReConnect, "the scripts start");
    }

    static void UntilItFails(GameRun run)
    {
        // Errors are expected here and must not fail the run itself.
        run.Stage.ErrorsFail = false;
        run.StepUntil(() => run.Stage.Window.Closed, "the game ends");
        // Leaves out other notices, such as the busy sign seen in Fail, so that callers can expect
        // a single string.
        foreach (string shown in run.Host.Shown.Where(static shown => shown.StartsWith("The game"))) run.Report(shown);
    }
}
