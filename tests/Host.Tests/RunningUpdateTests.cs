/*
 * Plays a small packed game whose script asks for an update while it runs, and compares the lines
 * reported along the way. MakeVersions releases version 1 and packs version 2; Start then runs the
 * installed game beside a web server that offers either nothing new or version 2. A job triggers
 * the update with ReStartResourceUpdate, steps the game until the loading view or the window
 * closes, and reports what it finds. Prints of the script join the same list through ReportPrints,
 * so the expected arrays also fix the order of events.
 */
using Client.Core;
using Client.GameUI;
using Client.Res;
using Client.Script;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>Updates that a script starts while the game runs.</summary>
public sealed class RunningUpdateTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Releases a game, and packs its next version.</summary>
    void MakeVersions(string main, string? reload = null)
    {
        // Removes all of the sample's sources, so the two versions consist of what is written
        // here.
        game.Remove("");
        game.Write("package.txt", "version 1");
        game.Write("scripts/main.lua", main);
        game.Write("scripts/notes.lua", "return { version = 1 }");
        game.Write("bundles/sign.bundle", "texture sign\n  size 8 8");
        game.Write("bundles/sound/bell.bundle", "sound bell\n  tone 400 1");
        if (reload is not null) game.Write("scripts/reload.lua", reload);
        // Release must come between the versions: it moves the packed version 1 aside as the
        // installed package and puts its file list into the sources as released.json, which the
        // next package.txt refers to.
        game.Release();
        game.Write("package.txt", "version 2\nsince released.json");
        game.Write("scripts/notes.lua", "return { version = 2 }");
        game.Write("bundles/sign.bundle", "texture sign\n  size 16 16");
        game.Write("bundles/sound/bell.bundle", "sound bell\n  tone 400 2");
        // The installed package stays at version 1. This packing fills the output folder, from
        // which the server offers the update.
        game.Pack();
    }

    /// <summary>
    /// The count lives in the table of the notes module. It goes on rising only while that table is
    /// kept and start is not called again, so it tells a resumed game from a restarted one.
    /// </summary>
    const string Counting = """
        function start()
          print 'start'
          require 'notes'.steps = 0
        end
        function update() require 'notes'.steps = require 'notes'.steps + 1 end
        function Stop() print 'Stop' end
        """;

    [Fact]
    public void The_game_goes_on_where_it_was_unless_something_is_new_and_then_the_program_starts_again()
    {
        MakeVersions(Counting);
        Assert.Equal(["start", "goes on", "start again", "Stop"], game.Play(UpdateTwice));
        // Play keeps the writable folder, so this run begins with whatever the first one stored
        // there, and its server offers version 2 from the beginning.
        Assert.Equal(["start", "scripts 2", "Stop"], game.Play(LookAtNotes));
    }

    static void UpdateTwice(GameRun run)
    {
        using var server = Start(run);
        long steps = Convert.ToInt64(Lua("return require 'notes'.steps"));
        // Game time stands still here, so the view has to open and close without it.
        Lua("EbonEngine.Time.Scale = 0 PlatformSDK.Instance:ReStartResourceUpdate()");
        run.StepUntil(static () => !IsViewOpen, "the view closes");
        // Gives the script's update function some steps to raise the count after the view has
        // closed.
        run.Stage.Step(10);
        run.Report(Convert.ToInt64(Lua("return require 'notes'.steps")) > steps ? "goes on" : "stands still");

        // Names version 2, but with update_after_login set. The update is expected to be passed
        // over, and a second start would show up as an extra line in the result.
        server.Answer("/config", WebReply.Configuration("{}", "MobileTable = { remote_version = 2, update_after_login = 1, force_update = 2 }"));
        Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
        run.StepUntil(static () => !IsViewOpen, "the update is skipped");
        OfferUpdate(server);
        Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
        run.StepUntil(() => run.Stage.Window.Closed, "the program ends");
        // The view still covers the game when the window closes, so the old scripts were not
        // resumed in between.
        Assert.True(IsViewOpen);
        run.Host.Activity.Dispose();
        // Read after the activity has been disposed; the test expects "start again" as the last
        // thing shown.
        run.Report(run.Host.Shown[^1]);
    }

    [Fact]
    public void A_game_in_which_nothing_is_new_hears_that_the_update_has_ended_and_what_it_waits_for_comes()
    {
        MakeVersions(Counting + """

            function ReConnectSuccess() print 'nothing new' end
            """);
        Assert.Equal(["start", "nothing new", "the mask is over", "Stop"], game.Play(UpdateBehindMask));
    }

    static void UpdateBehindMask(GameRun run)
    {
        using var server = Start(run);
        // Registered before the update begins, so neither line can be missed. Start already
        // reports its own lines, and naming one of them here would report it twice.
        ReportPrints(run, "nothing new", "the mask is over");
        Lua("""
            mask = UIFocusToCirclePanel.BeginFocus()
            mask:Init(1, 200, 100, Vector2.New(0, 0), 1, Color.New(0, 0, 0, 1), 0, function() print 'the mask is over' end)
            PlatformSDK.Instance:ReStartResourceUpdate()
            """);
        run.StepUntil(static () => IsViewOpen, "the view opens");
        // While the view is open the mask must not be found. It is looked up again after the view
        // has closed, so it must come back rather than be lost.
        Assert.Null(GameObject.Find("UI Root/FocusToCirclePanel"));
        run.StepUntil(static () => !IsViewOpen, "the view closes");
        // Player.Wait counts 32 steps to a second, so this is about 1.25 seconds for the mask to
        // finish and call back.
        run.Stage.Step(40);
        Assert.NotNull(GameObject.Find("UI Root/FocusToCirclePanel"));
    }

    [Fact]
    public void Nothing_behind_the_loading_view_can_be_pressed_or_typed_into()
    {
        game.Remove("");
        game.Write("scripts/main.lua", """
            function start() GameUIManager.instance:OpenWindow('hello', 1, 60, {}, {}) end
            function OnNetRecv() end
            """);
        game.Write("bundles/gui/UI/hello.bundle", "window hello 640 320\n  button anew key size 200 80 at 0 80\n  field typed key size 200 80 at 0 -80");
        game.Pack();
        // An x typed or a button pressed behind the view would add "x " or "anew " to these texts.
        // Only the a, the button and the b from between the updates may appear.
        Assert.Equal(["a ", "a anew ", "a anew b "], game.Play(PlayBehindView));
    }

    static void PlayBehindView(GameRun run)
    {
        using var server = Start(run);
        using var answers = new ManualResetEventSlim();
        // Holds back each answer until the event is set, so the view stays open for as long as
        // PlayOn needs. The event starts unset.
        server.Misbehave = _ =>
        {
            answers.Wait();
            return null;
        };
        var player = new Player(run, "hello");
        // A submitted field appends its text to done and empties itself, so one string records
        // both clicks and typing in their order.
        Lua("""
            done = ''
            Util.GetChild(GameUIManager.instance.GameObject, 'anew', false):Get('UIButton'):BindClickEvent(function() done = done .. 'anew ' end)
            local field = Util.GetChild(GameUIManager.instance.GameObject, 'typed', false):Get('UIInput')
            UIEventListener.Get(field.GameObject).on_submit = function()
              done, field.value = done .. field.value .. ' ', ''
            end
            """);
        player.Press("hello/typed");
        player.Type("a");
        player.Press("hello/typed");
        PlayOn(); // the field has the focus
        player.Press("hello/anew");
        PlayOn(); // the button was pressed last
        player.Press("hello/typed");
        player.Type("b");

        // The touch begins on the button before the update and ends after it was asked for. The
        // release must not count as a click, so the last report stays "a anew b ".
        var pressed = GameUIManager.instance!.camera!.WorldToScreen(Player.Part("hello/anew").Transform.Position);
        run.Stage.Window.TouchDown(pressed.X, pressed.Y);
        player.Wait(0.1);
        Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
        run.Stage.Window.TouchUp();
        player.Wait(1);
        run.Report(Lua("return done"));

        void PlayOn()
        {
            // Closes the gate again, since the previous round left it open.
            answers.Reset();
            Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
            run.Stage.Step();
            player.Type("x");
            player.Hit(KeyCode.Return);
            player.Press("hello/anew");
            player.Press("hello/typed");
            player.Type("x");
            // Reported while the answers are still held back, so input that got through to the
            // game would already show.
            run.Report(Lua("return done"));
            answers.Set();
            run.StepUntil(static () => !IsViewOpen, "the view closes");
        }
    }

    static void LookAtNotes(GameRun run)
    {
        // The update is offered before the scripts start, unlike in the other jobs.
        using var server = Start(run, hasUpdate: true);
        run.Report("scripts " + Lua("return require 'notes'.version"));
    }

    [Fact]
    public void A_game_with_a_reload_script_keeps_its_window_and_loads_the_new_files()
    {
        // The reload script loads main again but does not call start, so "start" appears once.
        // ReConnectSuccess reports the version that the new scripts see.
        MakeVersions(Counting + """

            function ReConnectSuccess() print('again ' .. require 'notes'.version) end
            """, "require 'main'");
        Assert.Equal(["start", "a sign of 8, a bell of 1 s", "again 2", "a sign of 16, a bell of 2 s", "Stop"], game.Play(UpdateInPlace));
    }

    static void UpdateInPlace(GameRun run)
    {
        using var server = Start(run);
        ReportFiles(run);
        OfferUpdate(server);
        Lua("EbonEngine.Time.Scale = 0 PlatformSDK.Instance:ReStartResourceUpdate()");
        // Waits for the new scripts to have their update function called, so the second report
        // looks at the files after the exchange.
        run.StepUntil(static () => LuaScriptMgr.Instance.CallsUpdate, "the scripts are exchanged");
        ReportFiles(run);
        run.StepUntil(static () => !IsViewOpen, "the view gives way to a game without a window");
    }

    static void ReportFiles(GameRun run)
    {
        // Channel 0 is stopped first, so that the clip awaited below is the one asked for here and
        // not the bell of an earlier report.
        Lua("soundManager.GetInstance():StopSound(0) soundManager.GetInstance():PlaySound('bell', false, 1, 0)");
        var channel = GameObject.Find("NormalSound")!.Get<AudioSource>()!;
        run.StepUntil(() => channel.Clip is not null, "the bell rings");
        run.Report($"a sign of {SyncResLoader.LoadTextureFromBundle("sign.ebon3d")!.Width}, a bell of {channel.Clip!.Length:0} s");
    }

    [Fact]
    public void New_scripts_without_an_update_function_end_with_a_dialog()
    {
        // This reload script does not load main, so the new scripts define no update function.
        MakeVersions(Counting, "update = nil");
        Assert.Equal(["start", "The game could not start: Lua function update not exists [Close]", "Stop"], game.Play(UpdateToNothing));
    }

    static void UpdateToNothing(GameRun run)
    {
        using var server = Start(run);
        OfferUpdate(server);
        // The error is expected here and must not fail the run before the dialog can be read.
        // Errors during Start still do.
        run.Stage.ErrorsFail = false;
        Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
        run.StepUntil(() => run.Stage.Window.Closed, "the program ends");
        run.Report(run.Host.Shown[^1]);
    }

    /// <summary>Starts the game beside a server.</summary>
    static WebServer Start(GameRun run, bool hasUpdate = false)
    {
        var server = new WebServer(NextVersion);
        if (hasUpdate) OfferUpdate(server);
        else server.Answer("/config", WebReply.Configuration("""{"status": 0}""", $"MobileTable = {{ remote_version = 1, res_root = '{server.Url}' }}"));
        // The lines are appended to the package's platform.lua, so in a second run the later
        // assignments win and the client asks the new server.
        PlayedGame.AskForUpdates(server.Url, Application.Folders.Package);
        // Must come before the first step, or the print of start would be missed.
        ReportPrints(run, "start", "again 2", "Stop");
        // The script manager may not exist during the first steps, hence the test for null.
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        run.Stage.Step(10);
        return server;
    }

    /// <summary>
    /// From the released package, folder/released, this leads to folder/output/update, the same
    /// folder as PlayedGame.Update.
    /// </summary>
    static string NextVersion => Path.Combine(Application.Folders.Package, "../output/update");
    static void OfferUpdate(WebServer server) => UpdateOffer.Make(server, NextVersion);

    /// <summary>
    /// A print counts only if it equals one of the lines exactly. Each call adds a further handler.
    /// </summary>
    static void ReportPrints(GameRun run, params string[] lines) => Log.Received += (text, _, _) => { if (lines.Contains(text)) run.Report(text); };
    /// <summary>
    /// Gives the script's first return value, or null if it returns none.
    /// </summary>
    static object? Lua(string script) => LuaScriptMgr.Instance.DoString(script)?.FirstOrDefault();
    static bool IsViewOpen => GameObject.Find("LoadingView(Clone)") != null;
}
