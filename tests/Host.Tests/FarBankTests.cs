/*
 * Plays the sample game as a player would and checks its places, travel, mount, weather, quality
 * settings and memory. Each test hands a static job to Play, which packs the game and runs the job
 * in it; changes to the sources must therefore come before Play. A job drives the game through a
 * Player, by touches and button presses, or calls the scripts directly through Lua. Since travel
 * and loading take many steps, jobs wait with Until, Await or Arrive before they look at the
 * result.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Actor;
using Client.Render;
using Client.Res;
using Client.Script;
using Client.Start;
using Client.Toolkit;
using Client.World;
using EbonEngine;
using static Host.Tests.Player;

namespace Host.Tests;

/// <summary>Plays the sample's crossing, its landing and its town.</summary>
public sealed class FarBankTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no case sees another's
    /// changed files.
    /// </summary>
    readonly PlayedGame game = new();

    /// <summary>
    /// The script's server address becomes nil here, before Play packs the sources.
    /// </summary>
    public FarBankTests() => game.Change("files/platform/platform.lua", "\"127.0.0.1:7100\"", "nil");

    public void Dispose() => game.Dispose();

    void Play(Action<GameRun> job)
    {
        game.Pack();
        game.Play(job);
    }

    [Fact]
    public void The_player_crosses_with_the_ferryman_walks_to_the_town_and_returns_to_the_boat() => Play(ThereAndBack);

    static void ThereAndBack(GameRun run)
    {
        var player = new Player(run);
        var boat = GameObject.Find("Boat")!.Transform;
        var mooring = boat.Position;
        player.Press("hud/cross");
        player.Await("voyage");
        player.Hit(KeyCode.B);
        // The key pressed during the voyage must not open a page.
        Assert.Equal(false, Lua("return require('windows.window').has_page() == true"));
        player.Until(static () => Read("voyage/speech").Contains("mist"), "the ferryman speaks of the town");
        Assert.InRange(Vector3.Distance(mooring, boat.Position), 3, 12);
        // SingleOrDefault throws on a second match, so together with NotNull this demands exactly
        // one character model among the boat's parts.
        Assert.NotNull(boat.GameObject.GetAllInChildren<Transform>().SingleOrDefault(static part =>
            ModelDataManager.Instance.GetModelDataByObject(part.GameObject) is not null));

        Arrive(player, "landing");
        Assert.Single(RenderSettings.LightMaps);
        Walk(new(16, 3, -5), "town");
        // The landing has one light map and the town none, so this also proves that the landing's
        // map was dropped on leaving.
        Assert.Empty(RenderSettings.LightMaps);
        // The image is loaded separately from the place, so arrival alone does not guarantee it.
        player.Until(static () => ((UITexture)Part("bank/town").Get<UIWidget>()!).mainTexture?.Width > 100, "the minimap has its image");

        // The map has 56 rows, so row 55 is the last one, at its lower edge, where the way leads
        // back to the landing.
        TouchMinimap(player, new(40, 55));
        Arrive(player, "landing");
        Walk(GameObject.Find("Boat")!.Transform.Position + Vector3.UnitY, "ferry");
        Assert.Equal(48, Lanterns());
        player.Listen();
        player.Touch(800, 60);
        Assert.Equal("1 / 3", Read("hud/count"));

        // Touches a point in the world and expects the journey to begin only after a walk, not at
        // the touch itself.
        void Walk(Vector3 to, string place)
        {
            Touch(player, to);
            Assert.Equal(false, Lua("return require('travel').is_under_way()")); // the way takes him some seconds
            Arrive(player, place);
        }
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void One_touch_leads_through_the_gate_up_the_lift_or_over_the_water_and_never_through_a_wall(bool rides) => Play(rides ? TourRiding : TourOnFoot);

    static void TourOnFoot(GameRun run) => Tour(new(run), rides: false);
    static void TourRiding(GameRun run) => Tour(new(run), rides: true);

    /// <summary>
    /// Sends the hero to five map cells with one touch each and checks his path at every poll, not
    /// just at its end. Map cells count downwards while world Z falls, so cell (x, y) lies at world
    /// (x, height, -y).
    /// </summary>
    static void Tour(Player player, bool rides)
    {
        Go(player, "town");
        if (rides)
        {
            player.Press("bank/ride");
            player.Until(static () => Lua("return require('people.player').walker.is_seated") is true, "he sits on the deer");
        }
        var leaf = GameObject.Find("Leaf")!.Transform;
        var lift = GameObject.FindAll<MobilePlatform>().Single();
        // These three gather over the whole tour: it does not matter on which of the five ways the
        // gate, the lift or the water is met.
        bool opened = false;
        bool rode = false;
        bool flew = false;
        foreach (var goal in (Vector2[])[new(11.5f, 27.5f), new(40.5f, 9.5f), new(68.5f, 27.5f), new(46.5f, 12.2f), new(40.5f, 38.5f)])
        {
            TouchMinimap(player, goal);
            var last = Hero.GetPosition();
            player.Until(() =>
            {
                var at = Hero.GetPosition();
                // A jump of more than half a unit between two polls fails, so he cannot be carried
                // to the goal by a teleport.
                Assert.InRange(Vector3.Distance(last, at), 0, 0.5f);
                // The casts cut off fractions: a hero at X 18.4 and Z -9.7 stands in cell (18, 9).
                // A blocked cell counts as a wall only at height 0 with the lift at rest, because
                // flying and the moving lift do cross blocked cells.
                Assert.False(Client.PathFinding.MapInstance.Instance.IsBlock((int)at.X, (int)-at.Z, use_original: true)
                    && at.Y == 0 && !lift.isMoving, $"he stands in a wall at {at}");
                opened |= leaf.Position.X > 18;
                rode |= lift.isMoving;
                flew |= at.Y > 0.8f;
                last = at;
                // He must be within 0.7 of a cell and the lift must stand still, so the next touch
                // never falls into a lift ride.
                return Vector2.Distance(new(at.X, -at.Z), goal) < 0.7f && !lift.isMoving;
            }, $"he comes to {goal}");
            player.Wait(1);
        }
        Assert.Equal((true, true, true), (opened, rode, flew));
        // The leaf passed 18 when the gate opened; being back at exactly 15 shows that it has
        // closed again.
        Assert.Equal(15, leaf.Position.X);
    }

    [Fact]
    public void The_mount_follows_through_the_gate_but_not_into_the_boat() => Play(RideThroughTheGate);

    static void RideThroughTheGate(GameRun run)
    {
        var player = new Player(run);
        Go(player, "landing");
        player.Press("bank/ride");
        player.Until(Rides, "he sits on the deer");
        Go(player, "town");
        player.Until(Rides, "he sits on it in the town");
        Go(player, "ferry");
        // The ride has to end at the ferry and must not resume on its own at the landing.
        Go(player, "landing");
        // Gives a mount that wrongly follows the time to appear before its absence is checked.
        player.Wait(1);
        Assert.False(Rides());

        static bool Rides() => Lua("return require('people.player').walker.is_seated") is true;
    }

    [Fact]
    public void A_place_that_cannot_be_loaded_leaves_the_player_at_the_ferry() => Play(DamagedLanding);

    static void DamagedLanding(GameRun run)
    {
        var player = new Player(run);
        // The bundle is spoiled while the game already runs, but before the landing is first asked
        // for.
        File.WriteAllText(Path.Combine(Application.Folders.Package, "assetbundle/android/map/scene/landing.ebon3d"), "damaged");
        Client.Core.JLog.alertWindow = static (_, _, _) => { };
        // Asks for the landing but waits for the ferry to be the place shown once travel is over.
        run.Stage.ErrorsOf(() => Go(player, "landing", arrival: "ferry"));
        // The lanterns show that the ferry's scene is really there, beyond its name in the travel
        // script.
        Assert.Equal(48, Lanterns());
    }

    [Fact]
    public void A_damaged_cutscene_lets_the_player_land_and_a_damaged_hat_lets_him_wear_others() => Play(DamagedBundles);

    static void DamagedBundles(GameRun run)
    {
        var player = new Player(run);
        foreach (string bundle in new[] { "story/crossing", "model/characters/hat_straw" })
            File.WriteAllText(Path.Combine(Application.Folders.Package, $"assetbundle/android/{bundle}.ebon3d"), "damaged");
        Client.Core.JLog.alertWindow = static (_, _, _) => { };
        run.Stage.ErrorsOf(() =>
        {
            player.Press("hud/cross");
            Arrive(player, "landing");
            // The vertex count of the hero's model stands for what he wears: it is taken before
            // the changes, and a different count later means another hat is on.
            int topknot = PeopleTests.Vertices(Hero);
            Lua("require('rules.saved').outfit = '211'");
            player.Wait(1);
            Lua("require('rules.saved').outfit = '311'");
            player.Until(() => PeopleTests.Vertices(Hero) != topknot, "he wears the next hat");

            // A change that is slow, but succeeds, while the next one has been refused.
            Lua("""
                local outfit, asked = require 'people.outfit', {}
                figure = { model = { ChangeElement = function(_, _, done) asked[#asked + 1] = done end } }
                function wear(worn) outfit.update(figure, worn) return #asked end
                function arrive() asked[1]() end
                wear '211'
                """);
            // The functions are Lua globals because each Lua call runs a chunk of its own;
            // `outfit` and `asked` live on as their upvalues. The first request stays unanswered
            // during this wait.
            player.Wait(5.1);
            // '211' was request 1. After the wait '311' is asked for as request 2, although 1 is
            // still open.
            Assert.Equal(2.0, Lua("return wear '311'"));
            // Now request 1 succeeds late and puts '211' on the figure, so '311' has to be asked
            // for once more, as request 3.
            Assert.Equal(3.0, Lua("arrive() return wear '311'"));
        });
    }

    [Fact]
    public void The_player_can_walk_and_travel_on_while_the_screen_still_dissolves() => Play(Hurry);

    static void Hurry(GameRun run)
    {
        var player = new Player(run);
        Lua("require('travel').go 'town'");
        // Taps at every step, since the walker may not exist yet or may not accept the first
        // touches. The nil check in the script covers that time.
        run.StepUntil(() =>
        {
            run.Stage.Window.Tap(640, 420);
            return Lua("local hero = require('people.player').walker return hero ~= nil and hero:is_walking()") is true;
        }, "he walks");
        // Proves that the walk began during the transition; without this the test could pass after
        // the dissolve had ended.
        Assert.Equal(true, Lua("return require('travel').is_under_way()"));
        Lua("require('windows.bank').acts.cross()");
        player.Await("hud");
        player.Press("hud/cross"); // as the second half of a double click on "Ferry"
        Arrive(player, "ferry");
        // The late press must not have started a voyage once the ferry is reached.
        Assert.False(IsOpen("voyage"));
    }

    [Fact]
    public void The_weather_changes_and_ends_when_the_town_is_left() => Play(Weather);

    static void Weather(GameRun run)
    {
        var player = new Player(run);
        Go(player, "town");
        player.Press("bank/weather");
        player.Until(Thunders, "it thunders");
        // Right after the thunder only the rain's camera may exist, and the button already names
        // the rain.
        Assert.Equal(("Rain", true, false), Sky());
        player.Press("bank/weather");
        player.Until(static () => Sky() == ("Snow", false, true), "it snows");

        Go(player, "landing");
        // The `??` yields whichever object is found first, so the assertion holds only if both are
        // gone.
        Assert.Null(GameObject.Find("SnowCamera") ?? GameObject.Find("zeph_flower"));
        Go(player, "town");
        // The chosen weather outlives the visit: its objects go with the town, yet coming back
        // brings the snow without another press.
        player.Until(static () => Sky() == ("Snow", false, true), "it still snows");

        static (string, bool, bool) Sky() => (Read("bank/weather"), GameObject.Find("RainCamera") != null, GameObject.Find("SnowCamera") != null);
    }

    [Fact]
    public void A_very_wide_window_shows_nothing_beyond_the_towns_edges() => Play(WideTown);

    static void WideTown(GameRun run)
    {
        run.Stage.Window.Resize(3400, 500);
        var player = new Player(run);
        Go(player, "town");
        // The town measures 80 by 56 cells, so these two lie close to opposite corners, where a
        // camera centred on the hero would look past the edge.
        foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(2, 1), (78, 55)])
        {
            Lua($"require('people.player').walker:put({x}, {y})");
            player.Wait(0.1);
            foreach (var corner in (Vector3[])[Vector3.Zero, new(3400, 500, 0)])
            {
                // The origin of a screen corner's ray is taken as the world point seen there; both
                // corners must stay within 0 to 80 and 0 to 56, give or take 0.01.
                var seen = Camera.Main!.ScreenToRay(corner).Origin;
                Assert.InRange(seen.X, -0.01f, 80.01f);
                Assert.InRange(-seen.Z, -0.01f, 56.01f);
            }
        }
    }

    [Fact]
    public void The_quality_switches_shadows_reflection_bloom_and_multisampling() => Play(Qualities);

    static void Qualities(GameRun run)
    {
        var player = new Player(run);
        Go(player, "landing");
        player.Press("bank/choices");
        player.Await("choices");
        // The order matters: high must switch on everything low lacks, and medium must then switch
        // bloom and multisampling off again. The values are shadow, reflection, bloom and samples.
        Assert.Equal((false, false, false, 1), With("low"));
        Assert.Equal((true, true, true, 4), With("high"));
        Assert.Equal((true, true, false, 1), With("medium"));

        (bool, bool, bool, int) With(string quality)
        {
            player.Press("choices/" + quality);
            var camera = Camera.Main!;
            return (CharacterPlaneShadow.GetPlaneShadowCamera() is not null, GameObject.FindAll<JReflection>().Exists(static mirror => mirror.Enabled),
                camera.GameObject.GetAllInChildren<ImageEffectBase>().Any(static effect => effect.Enabled), camera.Samples);
        }
    }

    [Fact]
    public void A_hundred_crossings_leak_no_objects_textures_bundles_or_script_handles() => Play(Crossings);

    static void Crossings(GameRun run)
    {
        var player = new Player(run);
        Lua("require('rules.saved').heard = 99");
        // What is loaded once and kept must be there before the first census, including what only a long stay in the rain loads.
        Cross(3);
        Go(player, "town");
        player.Press("bank/weather");
        player.Until(Thunders, "it thunders");
        Go(player, "ferry");

        // Each round crosses the water twice, out and back, so the 50 rounds between the two
        // censuses make a hundred crossings.
        var before = Census();
        Cross(50);
        // Only growth is reported. A kind that is missing from the first census counts as 0 there,
        // so a new kind is listed even with a single object.
        string[] grown = [.. Census().Where(kind => kind.Value > before.GetValueOrDefault(kind.Key))
            .Select(kind => $"{kind.Key}: {kind.Value}, not {before.GetValueOrDefault(kind.Key)}")];
        Assert.True(grown.Length == 0, string.Join('\n', grown));

        // Round trips, with the cutscene skipped at varying times and the town in varying weather.
        void Cross(int rounds)
        {
            for (int round = 0; round < rounds; round++)
            {
                Lua("require('windows.hud').acts.cross()");
                Arrive(player, "ferry");
                // The waits run through 0, 0.3, 0.6 and 0.9, so the touch that skips the cutscene
                // meets it at different stages.
                player.Wait(round % 4 * 0.3);
                player.Touch(640, 360);
                Arrive(player, "landing");
                Go(player, "town");
                Lua("require('windows.bank').acts.weather()");
                player.Wait(round % 2 * 0.3);
                Go(player, "ferry");
            }
        }

        // Waits for the caches to expire. The number of lanterns is random, so they are removed first.
        Dictionary<string, int> Census()
        {
            RemoveLanterns();
            // At least 15 rounds of 20 let the caches expire; more follow while shadows are still
            // pooled.
            for (int round = 0; round < 15 || HasPooledShadows(); round++)
            {
                // Ends the test with a failure, instead of an endless loop, if the pool never
                // empties.
                Assert.InRange(round, 0, 60);
                player.Wait(20);
                yClientProxy.ImmediateClearCache();
                // Lua frees an object with a finalizer only in the cycle after the one that
                // finalized it, so one collection would leave such handles counted.
                Lua("collectgarbage() collectgarbage()");
            }
            player.Wait(2);
            // Comes last, after caches and scripts have let go of their references, so that
            // unreferenced objects are not counted as live.
            GC.Collect();
            var kinds = LiveObjects.All().Where(static live => live is not Component).CountBy(static live => live.ToString());
            return new(kinds) { ["script handles"] = LuaScriptMgr.Instance.GetObjCnt() };
        }

        // These two list objects, so they need stack frames of their own. A list left in the census's frame would keep
        // unreferenced templates, such as the ferry's, alive through its garbage collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static void RemoveLanterns()
        {
            // Starting again with 0 keeps new lanterns from appearing while the census waits; the
            // clones still in the scene are destroyed below.
            Lua("local lanterns = require 'world.lanterns' lanterns.clear() lanterns.begin(0)");
            foreach (var lantern in GameObject.FindAll<BoxCollider>().Where(static box => box.GameObject.Name == "Lantern(Clone)"))
                EngineObject.DestroyNow(lantern.GameObject);
        }

        // The pool releases the crowd's ground shadows a few at a time, so the wait depends on how many there were.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static bool HasPooledShadows() => LiveObjects.GameObjects().Exists(static live => live.Name.StartsWith("circleShadow_"));
    }

    static bool Thunders() => GameObject.FindAll<AudioSource>().Exists(static source => source.Clip?.Name == "thunder");

    /// <summary>
    /// Looked up anew at each use, because the walker and its model can change with a journey or an
    /// outfit.
    /// </summary>
    internal static ModelData Hero => (ModelData)Lua("return require('people.player').walker.model")!;

    /// <summary>
    /// Runs a script and returns its first value, or null for nil or no value; a script error fails
    /// the test. Numbers arrive as doubles, and callers compare with `is true` so that null counts
    /// as not yet.
    /// </summary>
    internal static object? Lua(string script)
    {
        object?[]? results = LuaScriptMgr.Instance.DoString(script, out string? error);
        Assert.Null(error);
        return results?.FirstOrDefault();
    }

    /// <summary>
    /// Travels by script, without walking. `arrival` names the place expected in the end when it
    /// differs from the one asked for.
    /// </summary>
    internal static void Go(Player player, string place, string? arrival = null)
    {
        Lua($"require('travel').go '{place}'");
        Arrive(player, arrival ?? place);
    }

    /// <summary>
    /// Both conditions are needed: the name alone may already match while the journey is still
    /// under way.
    /// </summary>
    static void Arrive(Player player, string place) =>
        player.Until(() =>
            Lua($"local travel = require 'travel' return not travel.is_under_way() and travel.place.name == '{place}'") is true, $"the {place} is shown");

    internal static void Touch(Player player, Vector3 thing)
    {
        var point = Camera.Main!.WorldToScreen(thing);
        player.Touch(point.X, point.Y);
    }

    static void TouchMinimap(Player player, Vector2 cell)
    {
        var map = Part("bank/town").Get<UIWidget>()!;
        // Turns a cell into an offset from the widget's centre, with Y flipped because rows count
        // downwards. Cell (40, 55) gives 0 across and 0.5 - 55/56, about -0.48 of the height, just
        // above the lower edge.
        var world = map.Transform.ToWorldPoint(new((cell.X / 80 - 0.5f) * map.width, (0.5f - cell.Y / 56) * map.height, 0));
        // The minimap belongs to the interface, so its point is projected by that camera and not
        // by the main one, as Touch does for things in the world.
        var point = Client.GameUI.GameUIManager.instance!.camera!.WorldToScreen(world);
        player.Touch(point.X, point.Y);
    }
}
