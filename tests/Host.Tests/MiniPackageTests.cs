/*
 * Plays the sample with three groups of bundles left out of its package, so that they must come
 * from a local web server while the game runs. Each job first makes a Line, which starts that
 * server and points the game at it, and then steps the game until Open and IsComplete show that
 * everything has arrived. Setting Line.Trouble during a run makes bundle downloads fail, slow down
 * or work again. Script errors are collected by the Line and checked at the end of some jobs,
 * since stage errors do not fail these runs.
 */
using Client.Actor;
using Client.Core;
using Client.GameUI;
using Client.Net;
using Client.Platform;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>Plays the sample with a package that lacks its windows, sounds and figures, on a line that fails from time to time.</summary>
public sealed class MiniPackageTests : IDisposable
{
    static readonly Trouble broken = new() { Status = 503 };
    readonly PlayedGame game = new();

    /// <summary>
    /// xUnit makes a new instance for each test, so each has its own package. The script is changed
    /// before packing, and the bundles are left out of the packed result.
    /// </summary>
    public MiniPackageTests()
    {
        game.Change("files/platform/platform.lua", "\"127.0.0.1:7100\"", "nil");
        game.Pack();
        game.LeaveOut("gui", "sound", "model");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Nothing_is_missing_after_a_quarter_of_a_minute_without_the_server_at_the_start_and_on_a_journey() => game.Play(FailTwice);

    static void FailTwice(GameRun run)
    {
        using var server = new Line(run) { Trouble = broken };
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        Wait(run, 15);
        // The scripts run, but no window can be visible yet because the gui bundles are still
        // refused.
        Assert.Equal("", Open);
        server.Trouble = null;
        run.StepUntil(static () => Open == "hud,story" && IsComplete, "the ferry has its buttons, its music and the ferryman's words");

        server.Trouble = broken;
        Lua("require('travel').go 'town'");
        Wait(run, 15);
        // The journey itself must end while the bundles are missing: the place is already the town
        // and nothing is under way.
        Assert.Equal("town,false", Lua("local travel = require 'travel' return travel.place.name .. ',' .. tostring(travel.is_under_way())"));
        server.Trouble = null;
        run.StepUntil(static () => Open == "bank,signs" && IsComplete, "the town has its buttons and its people");
        // IsComplete also holds for an empty list of figures, so their presence is checked
        // separately.
        Assert.NotEmpty(Figures);
        Assert.Empty(server.ScriptErrors);
    }

    [Fact]
    public void An_update_check_that_finds_nothing_leaves_nothing_out() => game.Play(CheckWhileLoading);

    static void CheckWhileLoading(GameRun run)
    {
        // The delay keeps each bundle on its way long enough for the update check to start in the
        // middle of a download.
        using var server = new Line(run) { Trouble = new() { Delay = TimeSpan.FromMilliseconds(300) } };
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        // Once the server has seen the request, the restart below is sure to come after the
        // download was asked for. The same is done for the hero further down.
        run.StepUntil(() => server.IsAskedFor("hud"), "the first window is on its way");
        Lua("PlatformSDK.GetInstance():ReStartResourceUpdate()");
        run.StepUntil(static () => Open == "hud,story" && IsComplete, "the ferry has its buttons, its music and the ferryman's words");
        Lua("require('travel').go 'town'");
        run.StepUntil(() => server.IsAskedFor("hero"), "the hero is on his way");
        Lua("PlatformSDK.GetInstance():ReStartResourceUpdate()");
        run.StepUntil(static () => Open == "bank,signs" && IsComplete, "the town has its buttons and its people");
        Assert.Empty(server.ScriptErrors);
    }

    [Fact]
    public void A_game_whose_update_is_skipped_gets_what_its_package_lacks() => game.Play(SkipUpdate);

    static void SkipUpdate(GameRun run)
    {
        using var server = new Line(run);
        // Must come before the first wait, so that the game meets this configuration when it
        // starts.
        server.SkipUpdates();
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        run.StepUntil(static () => Open == "hud,story" && IsComplete, "the ferry has its buttons, its music and the ferryman's words");
    }

    [Fact]
    public void Clothes_chosen_while_the_players_figure_is_missing_are_those_that_it_wears() => game.Play(DressStandIn);

    static void DressStandIn(GameRun run)
    {
        using var server = new Line(run) { Trouble = broken, Troubled = "/hero" };
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        Lua("require('travel').go 'town'");
        run.StepUntil(static () => Player is { } player && player.IsUsingDummy() && Open == "bank,signs", "a stand-in walks in the town");
        Lua("require('rules.saved').outfit = '211'");
        // A second passes with the server still failing, so the new outfit is chosen and handled
        // while there is no real figure to dress.
        Wait(run, 1);
        server.Trouble = null;
        run.StepUntil(static () => Lua("local self = require('people.player').walker return self.worn .. ',' .. self.busy_until") is "211,0",
            "the player has his new hat");
        var twin = (ModelData)Lua("return ModelDataManager.GetInstance():CreateModelData(0, 1, nil, require('people.outfit').look '211')")!;
        run.StepUntil(() => twin.GetInstanceObj() is not null, "another figure has the same clothes");
        Assert.Equal(PeopleTests.Vertices(twin), PeopleTests.Vertices(Player!));
    }

    [Fact]
    public void A_passenger_whose_figure_comes_during_the_crossing_sits_in_the_boat() => game.Play(BoardAsStandIn);

    static void BoardAsStandIn(GameRun run)
    {
        using var server = new Line(run) { Trouble = broken, Troubled = "/hero" };
        run.StepUntil(static () => LuaScriptMgr.GetInstance(0)?.CallsUpdate == true, "the scripts start");
        run.StepUntil(static () => Open == "hud,story", "the ferry has its windows");
        Lua("require('places.crossing').begin()");
        run.StepUntil(static () => Passenger is { } passenger && passenger.IsUsingDummy(), "a stand-in is in the boat");
        server.Trouble = null;
        run.StepUntil(static () => Figures.TrueForAll(static figure => !figure.IsUsingDummy()), "the player's figure has come");
        run.Stage.Step();
        Assert.NotNull(Passenger);
        Assert.Empty(server.ScriptErrors);
    }

    /// <summary>The update server, as the game reaches it.</summary>
    sealed class Line : IDisposable
    {
        readonly WebServer server;
        readonly List<string> errors = [];

        public Line(GameRun run)
        {
            // Failed downloads are repeated after a millisecond, so the waits do not depend on
            // long pauses.
            WWWDownloader2.retryPauseMilliseconds = 1;
            string files = Path.Combine(Application.Folders.Package, "../update");
            server = new WebServer(files)
            {
                Misbehave = request => request.Path.StartsWith("/assetbundle") && request.Path.Contains(Troubled) ? Trouble : null,
            };
            UpdateOffer.Make(server, files);
            PlayedGame.AskForUpdates(server.Url, Application.Folders.Package);
            // Failed downloads are expected here and must not end the run. Alerts are kept in a
            // list instead.
            run.Stage.ErrorsFail = false;
            JLog.alertWindow = (_, text, _) => errors.Add(text);
        }

        /// <summary>With the download of bundles.</summary>
        public volatile Trouble? Trouble;
        /// <summary>A part of their paths.</summary>
        public string Troubled = "";
        /// <summary>
        /// Lua puts the script and line before a message, as in "main.lua:12:", which tells script
        /// errors from those about downloads.
        /// </summary>
        public IEnumerable<string> ScriptErrors => errors.Where(static text => text.Contains(".lua:"));

        /// <summary>As for a client that must be replaced after the login.</summary>
        public void SkipUpdates() => server.Answer("/config", WebReply.Configuration("{}",
            $"MobileTable = {{ remote_version = 1, res_root = '{server.Url}', update_after_login = 1, force_update = 2 }}"));

        /// <summary>
        /// Matches the start of a path segment, so "hero" is also found in "/hero_x".
        /// </summary>
        public bool IsAskedFor(string bundle) => server.Requests.Any(request => request.Path.Contains($"/{bundle}"));
        public void Dispose() => server.Dispose();
    }

    /// <summary>Lets time pass, and gives the worker threads some.</summary>
    static void Wait(GameRun run, int seconds)
    {
        // Fifteen seconds are 480 frames of game time but only about half a second or more of real
        // time, which the sleeps leave to the downloads.
        for (int frame = 0; frame < seconds * 32; frame++)
        {
            Thread.Sleep(1);
            run.Stage.Step();
        }
    }

    static object? Lua(string script) => LuaScriptMgr.Instance.DoString(script)?.FirstOrDefault();

    /// <summary>The windows that the player sees, by name.</summary>
    static string Open => string.Join(',', GameUIManager.instance!.Transform.Children.Where(static child => child.GameObject.Get<GameUIPanelBase>() is not null
        && child.GameObject.Get<UIPanel>() is { alpha: 1 }).Select(static child => child.GameObject.Name).Order());

    /// <summary>
    /// Null while nobody sits in the boat; a figure counts only if its direct parent is named Boat.
    /// </summary>
    static ModelData? Passenger => Figures.Find(static figure => figure.GetTransform()?.Parent?.Name == "Boat");

    /// <summary>
    /// Null while the script has no walker or the walker has no model.
    /// </summary>
    static ModelData? Player => Lua("local player = require 'people.player' return player.walker and player.walker.model") as ModelData;

    /// <summary>
    /// Asks for each number from 0 to 1999 and drops the empty ones; a figure with a higher number
    /// would be missed.
    /// </summary>
    static List<ModelData> Figures => [.. Enumerable.Range(0, 2000).Select(ModelDataManager.Instance.GetModelData).OfType<ModelData>()];

    /// <summary>All that is shown has its pictures, fonts and looks, and the music plays.</summary>
    static bool IsComplete => GameObject.FindAll<UISprite>().TrueForAll(static sprite => sprite.AtlasName.Length == 0 || sprite.atlas is not null)
        && GameObject.FindAll<UITexture>().TrueForAll(static icon => icon.TextureName.Length == 0 || icon.mainTexture is not null)
        && GameObject.FindAll<UILabel>().TrueForAll(static label => label.isValid)
        && Figures.TrueForAll(static figure => figure.GetInstanceObj() is not null)
        && GameObject.Find("BackgroundMusic")!.Get<AudioSource>() is { Playing: true, Clip.Name: "evening" };
}
