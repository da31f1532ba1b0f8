/*
 * Exercises rain, snow, lightning and flowers by driving a running game through script commands
 * and checking its objects, materials, camera and rendered pixels. Each test hands a lambda to
 * Play, and most call TakeOver before doing anything else. StartRain and Settle advance frames
 * until the weather managers or the bundle loaders reach a wanted state, because opening weather
 * loads a bundle and takes effect some frames later. The managers are singletons that live across
 * the rounds of a test, so tests that loop close the rain before they open it again. Tests ending
 * in `openGl: true` compare screenshots, the others read object state.
 */
using System.Numerics;
using Actor.Tests;
using Client.Res;
using Client.Start;
using Client.World;
using EbonEngine;
using TestServer;
using static Client.World.WeatherManager;
using static World.Tests.Meadow;

namespace World.Tests;

public class WeatherTests
{
    /// <summary>
    /// Complete script statements, so a test can put settings or a second opening beside them in
    /// one Run call and have both execute before the next frame.
    /// </summary>
    const string OpenRain = "rain:OpenRain 'weather/rain.ebon3d'", OpenSnow = "snow:OpenSnow 'weather/snow.ebon3d'";

    /// <summary>
    /// Read through the singleton at each access, so a StepUntil condition that uses it sees the
    /// state of the current frame.
    /// </summary>
    static RunState Rain => RainManager.GetInstance().m_state;
    static RunState Snow => SnowManager.GetInstance().m_state;

    /// <summary>
    /// The settings run in the same script as the opening and before it, so they are in place when
    /// the rain begins. The method returns once the bundle has loaded and the manager has reached
    /// Update. The settings may be any statements: one test passes OpenRain itself to open twice.
    /// </summary>
    static void StartRain(ModelGame game, string settings = "")
    {
        game.Run($"{settings} {OpenRain}");
        game.StepUntil(() => Rain == RunState.Update);
    }

    /// <summary>Steps until a requested bundle would have been delivered.</summary>
    static void Settle(ModelGame game)
    {
        // With no loader present, All is true at once and just the five extra frames pass. Those
        // frames give the code that waits for a finished loader time to react.
        game.StepUntil(() => BatchManager.instance.Loaders.All(static loader => loader.isDone));
        game.Step(5);
    }

    /// <summary>
    /// Names the meshes below a group in the order the search returns them, so the expected arrays
    /// depend on that order too.
    /// </summary>
    static string[] MeshesOf(Transform group) => [.. group.GameObject.GetAllInChildren<MeshFilter>().Select(static filter => filter.Mesh!.Name)];

    [Fact]
    public void Rain_falls_in_groups_follows_the_camera_and_leaves_nothing_behind() => Play(static game =>
    {
        game.TakeOver();
        // Taken before the rain exists, so that the counts after its release show whether a
        // renderer or camera was left over.
        int objects = GameObject.FindAll<Renderer>(true).Count, cameras = Camera.All.Count;
        StartRain(game, "rain:SetWindArg(false, 0, 6, 15, 5)");
        var groups = All("RainGroup");
        // The three groups are stacked 15 units apart, which makes a falling column with a period
        // of 45. The positions checked below follow from that period.
        Assert.Equal([new(-3000, 0, 24), new(-3000, 15, 24), new(-3000, 30, 24)], groups.Select(static group => group.Position));
        Assert.Equal([["rain_LQ0", "rain_LQ3"], ["rain_LQ1", "rain_LQ4"], ["rain_LQ2", "rain_LQ5"]], groups.Select(MeshesOf));
        Assert.False(All("splash_root")[0].GameObject.Active);

        game.Camera.Transform.Position += new Vector3(7, 5, -2);
        game.Step(4, delta: 0.1);   // 16 units down
        // The rain camera takes over the movement in X and Z (7 and -2) but not the 5 units in Y.
        Assert.Equal(new(-2993, 0, -2), All("RainCamera")[0].Position);
        // Four frames of 0.1 seconds lower the group by 16, from 0 to -16. That is below -15, so
        // it is put back on top by one period: -16 + 45 = 29. X and Z moved with the camera, 24 -
        // 2 = 22.
        Assert.True(Vector3.Distance(new(-2993, 29, 22), groups[0].Position) < 0.01f, $"{groups[0].Position}");
        Assert.True(All("splash_root")[0].GameObject.Active);
        Assert.Equal(game.Camera.Transform.Position with { Y = 0 }, All("splash")[0].Position);
        game.Camera.Transform.Position += Vector3.UnitX;
        game.Step(4, delta: 0.1);
        // After 32 units in all, the second group has gone from 15 to -17 and wrapped to 28, while
        // the third wrap is still to come.
        Assert.True(Vector3.Distance(new(-2992, 28, 22), groups[1].Position) < 0.01f, $"{groups[1].Position}");
        EngineObject[] made = [.. ((string[])["rain", "splash", "light"]).Select(static name => All(name)[0].Get<Renderer>()!.SharedMaterial!),
            All("light")[0].Get<MeshFilter>()!.Mesh!];

        // The table holds its values weakly, so once the rain has dropped both functions nothing
        // else keeps them alive and a collection empties it.
        game.Run("""
            sounds = setmetatable({ function() return 'gust' end, function() return 'thunder' end }, { __mode = 'v' })
            rain:RegisterWindSoundFunc(sounds[1]) rain:RegisterLightSoundFunc(sounds[2])
            """);
        // Opens again in the same script that closes. The rain must go on ending: it is in Release
        // three frames later and reaches None instead of starting anew.
        game.Run($"rain:CloseRain() {OpenRain}");
        game.Step(3);
        Assert.Equal(RunState.Release, Rain);
        game.Step(45);
        Settle(game);
        Assert.Equal(RunState.None, Rain);
        Assert.Equal(objects, GameObject.FindAll<Renderer>(true).Count);
        Assert.Equal(cameras, Camera.All.Count);
        // The references in the array are still set, so the comparison is true through the
        // engine's own equality, which treats a destroyed object as null.
        Assert.All(made, static asset => Assert.True(asset == null));
        // `collectgarbage()` returns 0, which counts as true in Lua, so the expression goes on to
        // test whether the weak table is empty.
        Assert.True(game.Eval<bool>("collectgarbage() and next(sounds) == nil"));
        // The spelling must match the text that is logged, letter for letter.
        Assert.Contains(game.LogLines, static line => line.Contains("ColseRain"));

        // Nothing of it has reached the ground yet.
        StartRain(game);
        game.Step();
        Assert.False(All("splash_root")[0].GameObject.Active);

        // A minute in which the program stood still.
        game.Step(1, delta: 60);
        // At 40 units a second this frame is worth 2400 units, over 53 periods of 45. Adding one
        // period would leave a group far below, so the wrap has to cope with many at once and land
        // between -15 and 30.
        Assert.All(All("RainGroup"), static group => Assert.InRange(group.Position.Y, -15, 30));
    });

    [Fact]
    public void Weather_that_is_ended_while_its_bundle_loads_never_begins_and_opening_twice_starts_it_once() => Play(static game =>
    {
        game.TakeOver();
        // Three ways to end the rain: the ordinary close, the forced close and the clearing at a
        // scene change.
        Action[] endings = [() => game.Run("rain:CloseRain()"), () => game.Run("RainManager.ForceCloseRain()"), RainManager.GetInstance().ChangeSceneToClear];
        foreach (var end in endings)
        {
            // No frame passes between the opening and the ending, so the bundle request is still
            // pending when the rain is ended. Settle then lets the bundle arrive, which must not
            // start anything.
            game.Run(OpenRain);
            end();
            Settle(game);
            Assert.Equal(RunState.None, Rain);
            Assert.Empty(All("light"));
        }
        // Passing OpenRain as the settings sends the opening twice in one script. A double start
        // would show as six groups and two bolts.
        StartRain(game, OpenRain);
        Settle(game);
        Assert.Equal(3, All("RainGroup").Length);
        Assert.Single(All("light"));

        game.Run("RainManager.ForceCloseRain()");
        game.ErrorsOf(() =>
        {
            // A bundle that does not exist must bring the state back to None, or the StartRain
            // that follows could not begin.
            game.Run("rain:OpenRain 'weather/none.ebon3d'");
            Settle(game);
        });
        Assert.Equal(RunState.None, Rain);
        StartRain(game);
        // Destroys the rain's camera behind the manager's back. One frame later the groups must be
        // gone as well.
        EngineObject.DestroyNow(All("RainCamera")[0].GameObject);
        game.Step();
        Assert.Empty(All("RainGroup"));
    });

    [Fact]
    public void Weather_that_could_not_be_downloaded_comes_later_unless_it_was_closed() => Play(static game =>
    {
        game.TakeOver();
        // The server answers each request with an error until Misbehave is cleared, so both
        // downloads fail at first while the rain and the snow are still wanted.
        using var server = new WebServer { Misbehave = static _ => new() { Status = 500 } };
        server.Offer("weather/rain", "weather/snow");
        game.Run($"snow:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0) {OpenRain} {OpenSnow}");
        Settle(game);
        // Closing the snow between the failure and the recovery must cancel its later attempt,
        // whereas the rain stays wanted.
        game.Run("snow:CloseSnow()");
        game.Step();
        // Snow without a camera ends by itself, as another test shows. With a new camera in place,
        // a final None can be put down to the close and not to a missing camera.
        game.Run("snow:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0)");
        server.Misbehave = null;
        // One long frame lets the waiting time before the next attempt run out without stepping
        // through hundreds of frames.
        game.Step(1, delta: 11);
        game.StepUntil(() => Rain == RunState.Update);
        // Gives the snow a second chance to come back before the test concludes that it stays
        // away.
        game.Step(1, delta: 11);
        Settle(game);
        Assert.Equal((RunState.Update, RunState.None), (Rain, Snow));
    });

    [Fact]
    public void A_gust_sounds_tilts_the_rain_and_dies_down_and_a_sound_callback_may_end_the_rain() => Play(static game =>
    {
        game.TakeOver();
        StartRain(game, "rain:SetWindArg(true, 0, 40, 2, 1) rain:SetRainArg(1, 80) rain:RegisterWindSoundFunc(function() hear 'gust' end)");
        float Tilt() => All("RainGroup")[0].EulerAngles.Z;
        // A default frame lasts a thirtieth of a second, so 57 frames are 1.9 seconds, just short
        // of the 2 passed to SetWindArg. No gust may be heard yet.
        game.Step(57);
        Assert.Empty(game.Heard);
        game.Step(48);
        Assert.Equal(["gust"], game.Heard);
        // The angle is the arctangent of wind over fall speed: 40 / 80 = 0.5, which gives 26.565
        // degrees.
        Assert.Equal(26.565f, Tilt(), 0.01f);
        game.Step(185);
        Assert.Equal(0, Tilt());

        // The callback closes the rain from inside the manager's own update. The rest of that
        // update must bear losing its objects, and the 100 frames must bring one sound, no group
        // and no effect on the camera.
        foreach (string kind in (string[])["Wind", "Light"])
        {
            game.Run("RainManager.ForceCloseRain()");
            StartRain(game, $"rain:SetLightScreenArg(true, 3, 2, 1) rain:Register{kind}SoundFunc(function() hear '{kind}' RainManager.ForceCloseRain() end)");
            game.Step(100);
            Assert.Equal([kind], game.Heard);
            Assert.Empty(All("RainGroup"));
            Assert.Null(game.Camera.Get<RainLightScreenEffect>());
        }
    });

    [Fact]
    public void The_floor_gets_wet_in_every_rain_and_dry_after_it() => Play(static game =>
    {
        game.TakeOver();
        string[] dry = ["J/Scene/SpriteOrder2", "J/Scene/SpriteAlphaOrder5", "J/Scene/SpriteOrder3"];
        // Matches `dry` by index. The last shader is the same in both lists, so a material with
        // that shader must come through the rain unchanged.
        string[] wet = ["J/Scene/ScenefloorWaterFlow", "J/Scene/ScenefloorWaterFlowAlpha", "J/Scene/SpriteOrder3"];
        Material[] tiles = [.. dry.Select(static name => new Material(ShaderManager.Instance.FindShader(name)))];
        // Each material is registered under the name of its dry shader, which is also the name
        // used to remove it at the end.
        foreach (var tile in tiles) RainManager.GetInstance().AddTileMapMat(tile.Shader.Name, tile);
        void Expect(string[] shaders) => Assert.Equal(shaders, tiles.Select(static tile => tile.Shader.Name));

        // The second round proves that the materials can get wet again after the first rain has
        // restored them, and that both ways of closing dry them.
        foreach (string end in (string[])["RainManager.ForceCloseRain()", "rain:CloseRain()"])
        {
            StartRain(game, "rain:SetLightScreenArg(false, 20, 2, 1)");
            game.Step(250);
            Expect(wet);
            // 0.075 is half of the 0.15 that the test passes to SetFloorWaterStrengthArg below,
            // while the colour intensity equals the 0.9 passed there.
            Assert.Equal(0.075f, tiles[0].GetFloat("_UVStrength"), 0.001f);
            Assert.Equal(0.9f, tiles[0].GetFloat("_ColorIntensity"));
            Assert.Equal("water_normal", tiles[0].GetTexture("_Normal")!.Name);
            // Switching the wet floor off takes effect within the call, since no frame passes
            // before the check. Switching it on is given one frame.
            game.Run("rain:SetFloorWaterStrengthArg(false, 0.15, 0.9)");
            Expect(dry);
            game.Run("rain:SetFloorWaterStrengthArg(true, 0.15, 0.9)");
            game.Step();
            Expect(wet);
            game.Run(end);
            // The ordinary close needs some frames to reach None, so the shaders are compared
            // after that.
            game.StepUntil(() => Rain == RunState.None);
            Expect(dry);
        }
        StartRain(game);
        game.Step();
        // Removing a material while it rains must give it back its dry shader, because the end of
        // the rain no longer reaches it.
        RainManager.GetInstance().RemoveTileMapMat(dry[0]);
        Assert.Equal(dry[0], tiles[0].Shader.Name);
    });

    [Fact]
    public void Lightning_flashes_and_shows_its_bolt_in_every_rain() => Play(static game =>
    {
        game.TakeOver();
        // A flash comes in a shorter and a longer form, and the checks below accept either. Four
        // rounds also show that lightning works again after each forced close.
        for (int rain = 0; rain < 4; rain++)
        {
            StartRain(game, "rain:SetLightScreenArg(true, 2, 3, 1) rain:RegisterLightSoundFunc(function() hear 'thunder' end)");
            var bolt = All("light")[0].Get<MeshRenderer>()!;
            game.StepUntil("#heard > 0");
            Assert.Equal(["thunder"], game.Heard);

            var flash = game.Camera.Get<RainLightScreenEffect>()!;
            var frames = new List<(float Brightness, bool Bolt)>();
            // Records each frame before stepping on, in steps of 5 milliseconds, until the effect
            // switches itself off. Were it not enabled when the thunder is heard, the list would
            // be empty and Max would throw.
            for (; flash.Enabled; game.Step(delta: 0.005)) frames.Add((flash.intensity, bolt.Enabled));
            // Separates the two forms: about 0.66 seconds make 128 to 136 frames and about one
            // second makes 195 to 202, so 170 lies between them.
            bool triple = frames.Count > 170;
            Assert.InRange(frames.Count, triple ? 195 : 128, triple ? 202 : 136);
            Assert.Equal(4, frames.Max(static frame => frame.Brightness), 0.05f);
            // Where the brightest frame lies within the flash: halfway in the longer form and at
            // 65 percent in the shorter one. With 132 frames that is about frame 86, give or take
            // four.
            Assert.Equal(triple ? 0.5 : 0.65, (double)frames.IndexOf(frames.MaxBy(static frame => frame.Brightness)) / frames.Count, 0.03);
            // The bolt is still hidden at the start of the flash, visible near its end, and hidden
            // again when the effect is off.
            Assert.True(frames[^5].Bolt && !frames[5].Bolt && !bolt.Enabled);
            // A depth outside the clip planes would keep the bolt from being drawn.
            Assert.InRange(bolt.Transform.LocalPosition.Z, game.Camera.Near, game.Camera.Far);
            Assert.Equal("light", bolt.SharedMaterial!.MainTexture!.Name);
            Assert.Contains(bolt.SharedMaterial.MainTextureOffset.X, (float[])[0, 0.25f, 0.5f]);
            // The effect must leave things ready for the next flash: its intensity back at 1, the
            // camera without a render target and no borrowed texture outstanding.
            Assert.Equal(1, flash.intensity);
            Assert.Null(game.Camera.Target);
            Assert.Equal(0, RenderTexture.BorrowedCount);
            game.Run("RainManager.ForceCloseRain()");
        }
    });

    [Fact]
    public void Snow_needs_a_camera_each_time_and_ends_even_in_a_wind_that_holds_it_up() => Play(static game =>
    {
        game.TakeOver();
        // No snow camera has been created, so the snow gets as far as Load and gives up in the
        // next frame.
        game.Run(OpenSnow);
        game.StepUntil(() => Snow == RunState.Load);
        game.Step();
        Assert.Equal(RunState.None, Snow);

        game.Run($"snow:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0) snow:SetWindArg(true, 12, 3, 100) {OpenSnow}");
        game.StepUntil(() => Snow == RunState.Update);
        game.Step(21, delta: 0.1);
        Assert.True(Vector3.Distance(new(-4000, 14, 35), All("SnowGroup")[0].Position) < 0.01f);
        Assert.Equal([0, 0, 0, 1], All("groundSnow").Select(static piece => piece.Position.Y));

        game.Step(90);
        game.Run("snow:CloseSnow()");
        // Three frames are far too few for flakes to fall out of sight, so the end cannot wait for
        // them to land.
        game.Step(3);
        Assert.Equal(RunState.None, Snow);
        Assert.Empty(All("SnowCamera"));
    });

    [Fact]
    public void Plane_shadows_that_open_in_the_rain_are_drawn_before_it() => Play(static game =>
    {
        game.TakeOver();
        StartRain(game);
        game.Run("CharacterPlaneShadow.CreatePlaneShadow():OpenPlaneShadow(true, Color.black, Vector4.New(0, -1, 0, 0), -1, nil)");
        game.Step();
        string[] drawn = [.. game.Draws.Select(static draw => draw.Call.Shader.Name)];
        // Requires the last shadow draw to come before the first rain draw. If either shader is
        // missing, its index is -1 and the range check fails, so an empty picture cannot pass.
        Assert.InRange(Array.LastIndexOf(drawn, "J/ModelEffect/ScenePlaneShadow"), 0, Array.IndexOf(drawn, "J/Scene/Rain"));
    });

    [Fact]
    public void Flowers_bend_by_cell_and_straighten_again() => Play(static game =>
    {
        game.TakeOver();
        // The halves are chosen to pin down how a position becomes a cell. X and the negated Z are
        // rounded, with halves going to the even number: (10.5, -3.5) gives cell (10, 4) and
        // (11.5, -2.5) gives (12, 2).
        game.Run("grass:CreateGrass(Vector3.New(10.5, 0, -3.5)) grass:CreateGrass(Vector3.New(11.5, 0, -2.5))");
        Mesh[] meshes = [.. All("zeph_flower").Select(static flower => flower.Get<MeshFilter>()!.Mesh!)];
        // The bend is stored in the second UV set of the flower's fourth vertex, where 1 means
        // upright.
        float Bend(int flower) => meshes[flower].GetStream<Vector2>(VertexStream.Uv2)[3].X - 1;
        Assert.Single(All("zeph_flower").Select(static flower => flower.Get<Renderer>()!.SharedMaterial!.MainTexture!.Width).Distinct(), 1024);

        // The first force hits flower 0. The second goes to cell (11, 3), which plain rounding up
        // or down might give for flower 1, so that flower must stay at 0.
        game.Run("grass:AddForce(10, 4, 1) grass:AddForce(11, 3, 1)");
        // The bend grows by about 0.4 in each of three frames and then starts to fall back.
        foreach (float bend in (float[])[0.39f, 0.79f, 1.19f, 1.15f])
        {
            game.Step();
            Assert.Equal(bend, Bend(0), 0.001f);
            Assert.Equal(0, Bend(1));
        }
        game.Run("grass:AddForce(12, 2, 5)");
        game.Step(40);
        // Forty frames later the first flower is practically upright, while the second, pushed
        // five times as hard, is still bent.
        Assert.InRange(Bend(0), -0.04f, 0);
        Assert.True(Bend(1) > 1);

        // The second call finds no flowers and must leave the one empty root as it is.
        game.Run("grass:ChangeNewScene() grass:ChangeNewScene()");
        Assert.Empty(Assert.Single(All("flower_root")).Children);
        Assert.All(meshes, static mesh => Assert.True(mesh == null));
    });

    [Fact]
    public void A_pushed_flower_moves_on_the_screen_and_comes_back_while_its_neighbour_stands_still() => Play(static game =>
    {
        game.TakeOver();
        game.Camera.Transform.Position = new(0, 12, -6);
        game.Camera.Transform.LookAt(new(0, 4, 0));
        game.Run("grass:CreateGrass(Vector3.New(-4, 4, 0)) grass:CreateGrass(Vector3.New(4, 4, 0))");
        var upright = game.Screenshot();
        // The remainder of a pixel's index by the width is its column. Each call renders a new
        // picture and compares it with the upright one.
        int[] ChangedColumns() =>
            [.. game.Screenshot().Index().Where(pixel => pixel.Item != upright[pixel.Index]).Select(static pixel => pixel.Index % ModelGame.Width)];

        game.Run("grass:AddForce(-4, 0, 2)");
        game.Step(4);
        // Two frames, because the swing passes through the upright position at a random time.
        int[] changed = [.. ChangedColumns(), .. ChangedColumns()];
        Assert.NotEmpty(changed);
        // The pushed flower stands on the left, so a change in the right half would mean that its
        // neighbour moved. The check for an empty array comes first because Max throws on one.
        Assert.InRange(changed.Max(), 0, ModelGame.Width / 2);
        game.Step(60);
        Assert.Empty(ChangedColumns());
    }, openGl: true);

    [Fact]
    public void Quitting_removes_the_flowers_and_their_root_also_when_it_comes_twice() => Play(static game =>
    {
        // Works without TakeOver, on the flowers that the game itself has planted by now.
        Mesh[] meshes = [.. All("zeph_flower").Select(static flower => flower.Get<MeshFilter>()!.Mesh!)];
        Assert.NotEmpty(meshes);
        for (int call = 0; call < 2; call++)
        {
            yClientProxy.instance!.OnQuitGame("");
            game.Step(2);
            Assert.Empty(All("flower_root"));
            Assert.All(meshes, static mesh => Assert.True(mesh == null));
        }
    });

    [Fact]
    public void Flowers_rain_lightning_and_snow_show_on_the_screen() => Play(static game =>
    {
        game.TakeOver();
        game.Camera.Transform.Position = new(0, 20, -20);
        game.Run("require('meadow').lights:SetBackLight(Vector3.zero, Color.New(0.1, 0.1, 0.1), 1)");
        var bare = game.Screenshot();
        // The share of pixels whose blue is more than 12 levels above the bare picture. The margin
        // ignores small differences, and the dim light set above leaves room to get brighter.
        double Brighter(Color32[] image) => (double)image.Zip(bare).Count(static pixel => pixel.First.B > pixel.Second.B + 12) / image.Length;

        game.Run("require('meadow').plant(true)");
        Assert.InRange(Brighter(game.Screenshot()), 0.02, 0.3);
        game.Run("grass:ChangeNewScene()");

        StartRain(game, "rain:SetSplashArg(false, 0) rain:SetLightScreenArg(true, 1, 2, 1)");
        game.Step(20);
        Assert.InRange(Brighter(game.Screenshot()), 0.01, 0.3);
        // Until the effect is on the camera, the comparison with null is false and stepping
        // continues. The screenshot uses a tiny delta so that the flash has hardly moved on when
        // it is taken.
        game.StepUntil(() => game.Camera.Get<RainLightScreenEffect>()?.intensity > 2.3f);
        Assert.InRange(Brighter(game.Screenshot(delta: 0.001)), 0.8, 1);
        game.Run("RainManager.ForceCloseRain()");
        game.Step(32);
        // Exactly zero: after the forced close no pixel may stay brighter than the bare scene.
        Assert.Equal(0, Brighter(game.Screenshot()));

        game.Run($"snow:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0) {OpenSnow}");
        game.StepUntil(() => Snow == RunState.Update);
        Assert.InRange(Brighter(game.Screenshot()), 0.005, 0.3);
    }, openGl: true);

    [Fact]
    public void It_rains_and_snows_in_the_shots_of_a_story_too() => Play(static game =>
    {
        game.TakeOver();
        // `show` reports the camera's name after the cinema has loaded and begun to play, which is
        // what Shot waits for.
        game.Run("""
            require('meadow').lights:SetBackLight(Vector3.zero, Color.New(0.1, 0.1, 0.1), 1)
            director = OlvistaMgr.New()
            function show(camera)
              director:Stop()
              director:LoadCinema('clearing', function(root)
                director:SetCinemaShot('Cutscene/shot1', camera)
                director:Play()
                hear(camera)
              end)
            end
            """);
        Dictionary<string, Color32[]> bare = [];
        // Each camera needs its own bare picture. High comes last, so its shot is still playing
        // when the rain starts.
        foreach (string camera in (string[])["Wide", "High"]) bare[camera] = Shot(camera);
        double Brighter(string camera, Color32[] image) =>
            (double)image.Zip(bare[camera]).Count(static pixel => pixel.First.B > pixel.Second.B + 12) / image.Length;

        // It begins to rain in the shot; the next shot begins in the rain.
        StartRain(game, "rain:SetLightScreenArg(false, 1, 2, 1)");
        game.Step(20);
        Assert.InRange(Brighter("High", game.Screenshot()), 0.01, 0.4);
        var eye = All("RainCamera")[0];
        var place = eye.Position;
        Assert.InRange(Brighter("Wide", Shot("Wide")), 0.01, 0.4);
        // Cutting to another shot must not move the rain's own camera, or the rain would jump at
        // the cut.
        Assert.Equal(place, eye.Position);
        game.Run("RainManager.ForceCloseRain()");
        Assert.Equal(0, Brighter("Wide", game.Screenshot()));

        game.Run($"snow:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0) {OpenSnow}");
        game.StepUntil(() => Snow == RunState.Update);
        Assert.InRange(Brighter("Wide", game.Screenshot()), 0.005, 0.4);
        game.Run("director:Stop()");
        game.Step();
        Assert.Equal(1, All("SnowCamera")[0].Get<Camera>()!.Depth, 0.01f);

        // Starts the shot, waits for its callback and takes the picture. The exact list also
        // proves that the callback came once and for this camera.
        Color32[] Shot(string camera)
        {
            game.Run($"show('{camera}')");
            game.StepUntil("#heard > 0");
            Assert.Equal([camera], game.Heard);
            return game.Screenshot();
        }
    }, openGl: true);
}
