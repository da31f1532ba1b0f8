/*
 * Checks what scripts can do to a scene's backgrounds, its minimap ground and its battle image,
 * and that images, materials and callbacks are let go afterwards. The tests issue script commands
 * through `terrain` and `effects`, call Settle or step frames so that loads and timed changes can
 * proceed, and then read the materials. Script variables assigned without `local` stay available
 * to later Run and Eval calls, which is how MaterialOf finds an object by its variable. OpenArena
 * returns the battle tile's shared material, which is cached across scene changes, so several
 * tests leave the scene and return to check that it was restored. Tests with `openGl: true` judge
 * rendered pixels instead.
 */
using System.Numerics;
using Actor.Tests;
using EbonEngine;
using TestServer;
using static World.Tests.SceneGame;

namespace World.Tests;

/// <summary>Backgrounds, the minimap ground and the changes of a battle scene.</summary>
public class MapEffectTests
{
    /// <summary>
    /// Evaluates a script variable and returns the shared material, so that what the tests read is
    /// the very object the game changes.
    /// </summary>
    static Material MaterialOf(ModelGame game, string variable) => game.Eval<GameObject>(variable).Get<MeshRenderer>()!.SharedMaterial!;

    /// <summary>
    /// Loads the first tile unsplit, so that one material carries the whole image. A second call
    /// after a visit to another scene returns the same material, which tests check with
    /// Assert.Same.
    /// </summary>
    static Material OpenArena(ModelGame game)
    {
        game.Go("arena");
        game.Run("terrain:SetISplitImage(false) terrain:LoadTerrainTile(0, 0) terrain:LoadComponentAsync()");
        game.Settle();
        return Tile("0_0").SharedMaterial!;
    }

    [Fact]
    public void Each_background_shows_the_image_that_it_was_given_last() => Play(static game =>
    {
        // Brings the sea's bundle in first, and this mask goes on showing the sea until the end of
        // the test.
        game.Run("terrain:SetBackgroundImage(terrain:CreateMapMask('warm'), 'sea')");
        game.StepUntil(static () => Maps.Backgrounds.GetBackgroundMaterialByName("warm")!.MainTexture!.Name == "sea");

        // The sea's bundle is already open, so it arrives before the sky's.
        game.Run("""
            a, b = terrain:CreateBackgroundObj('a', false), terrain:CreateDynamicBackgroundObj('b')
            terrain:SetBackgroundImage(a, 'sky')
            terrain:SetDynamicBackgroundImage(b, 'sky')
            terrain:SetBackgroundImage(a, 'sea')
            """);
        game.Settle();
        // `a` was given the sky and then the sea. The sky arrives later than the sea, and this
        // late arrival must not replace the newer choice.
        var (a, b) = (MaterialOf(game, "a"), MaterialOf(game, "b"));
        var (sea, sky) = (a.MainTexture!, b.MainTexture!);
        Assert.Equal(("sea", "sky"), (sea.Name, sky.Name));

        // The missing image must not block the request for the sea that follows it.
        game.Run("terrain:SetBackgroundImage(a, 'sky') terrain:SetDynamicBackgroundImage(b, 'missing') terrain:SetDynamicBackgroundImage(b, 'sea')");
        game.Settle();
        Assert.Equal(("sky", "sea"), (a.MainTexture!.Name, b.MainTexture!.Name));
        // `b` was the last to show the old sky texture, so that texture is destroyed, and the sky
        // that `a` shows now was loaded afresh. The sea survives because the mask has shown it all
        // along.
        Assert.True(sky == null && sea != null, "an image is unloaded when the last background that shows it has another");
    });

    [Fact]
    public void Images_whose_names_leave_their_folder_are_refused_once() => Play(static game =>
    {
        // Both paths would lead back to files that exist once the dots are resolved, so it is the
        // form of the name that gets them refused and not a missing file.
        game.Run("""
            terrain:SetBackgroundImage(terrain:CreateBackgroundObj('sky', false), '../Background/sky')
            terrain:CreateMinimapGround(8, 8, '2dmap/../2dmap/field/field_minimap.ebon3d', 'field', nil)
            """);
        // Each round adds 12 seconds, more than the 11 that bring back a failed download elsewhere
        // in these tests. The log counts must still be one refusal for each request, so a refused
        // name is not tried again.
        for (int i = 0; i < 3; i++)
        {
            game.Settle();
            game.Step(2, delta: 6);
        }
        Assert.Equal((2, 1), (game.Logged("is refused"), game.Logged("The background image ../Background/sky cannot be loaded.")));
    });

    [Fact]
    public void Backgrounds_are_found_by_name_until_they_are_destroyed_in_any_way() => Play(static game =>
    {
        // `twin` shares its name with `still` but was created later. The loop also uses a name
        // that nobody has, which must be ignored without an error.
        game.Run("""
            still, moving, twin = terrain:CreateBackgroundObj('still', false), terrain:CreateBackgroundObj('moving', true), terrain:CreateMapMask('still')
            for _, name in ipairs { 'still', 'moving', 'unknown' } do
              terrain:SetBackgroundAlpha(name, 0.5)
              terrain:SetBackgroundSpeed(name, 2, 3)
            end
            """);
        var (still, moving) = (MaterialOf(game, "still"), MaterialOf(game, "moving"));
        // The name leads to the first object, so the twin keeps its alpha of 1. `still` was
        // created with false and ignores the speed, while `moving` takes the 3.
        Assert.Equal((0.5f, 0, 3, 1),
            (still.GetFloat("_alpha"), still.GetFloat("_ySpeed"), moving.GetFloat("_ySpeed"), MaterialOf(game, "twin").GetFloat("_alpha")));

        // Removing the twin must not take the shared name away from `still`: the wave effect finds
        // it by that name straight afterwards.
        game.Run("terrain:RemoveBackgroundObj(twin) effects:OpenScene2DWaveEffect('still', 2, 3, 0.1, 0.9)");
        Assert.Equal(("J/Scene/ScenefloorWaterFlow", "commonWater_normal"), (still.Shader.Name, still.GetTexture("_Normal")!.Name));
        Assert.Equal(new Vector4(2, 3, 1, 1), still.GetVector("_TexAtlasTiling"));
        // The alpha is changed while the wave shader is in use and must carry over when the
        // ordinary shader returns.
        game.Run("terrain:SetBackgroundAlpha('still', 0.75) effects:ResetSceneBackGroundNormalEffect('still')");
        Assert.Equal(("J/Scene/SpriteOrder3", 0.75f), (still.Shader.Name, still.GetFloat("_alpha")));

        // Removes the object while its image is still loading, so the image arrives for an object
        // that no longer exists.
        game.Run("terrain:SetBackgroundImage(moving, 'sky') terrain:RemoveBackgroundObj(moving)");
        Assert.Null(Maps.Backgrounds.GetBackgroundMaterialByName("moving"));
        game.Go("cave");
        game.Settle();
        Assert.True(still == null && moving == null);
        // The message names the cave because the sky arrives after the scene has changed.
        Assert.Equal(1, game.Logged("The background gameObject is null ! backgroundName = sky, currentSceneId = cave"));
        // The name was in use in the previous scene. It must now lead to the new object and not to
        // the destroyed one.
        game.Run("still = terrain:CreateBackgroundObj('still', false) terrain:SetBackgroundAlpha('still', 0.25)");
        Assert.Equal(0.25f, MaterialOf(game, "still").GetFloat("_alpha"));
    });

    [Fact]
    public void The_minimap_ground_shows_the_whole_map_and_frees_it_with_its_object() => Play(static game =>
    {
        // Three cases: a path with a leading slash, an empty image name, and a bundle that does
        // not exist.
        game.Run("""
            ground = terrain:CreateMinimapGround(160, 80, '/2dmap/field/field_minimap.ebon3d', 'field', hearing('whole'))
            terrain:CreateMinimapGround(1, 1, '2dmap/field/field_minimap.ebon3d', '', hearing('no name'))
            terrain:CreateMinimapGround(1, 1, '2dmap/nowhere.ebon3d', 'field', hearing('missing'))
            """);
        var ground = game.Eval<GameObject>("ground");
        game.StepUntil(() => ground.Get<MeshRenderer>()?.Shows() == "field");
        game.Settle();
        // The missing bundle does not call back, yet the next check shows that its callback is no
        // longer held.
        Assert.Equal(["whole", "no name"], game.Heard);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
        // The mesh lies flat in the XZ plane and has the size that was passed, with no height.
        Assert.Equal(new Vector3(160, 0, 80), ground.Get<MeshRenderer>()!.Bounds.Size);

        // The references are taken before the object is destroyed, since afterwards there would be
        // nothing left to read them from.
        var (material, mesh) = (MaterialOf(game, "ground"), ground.Get<MeshFilter>()!.Mesh);
        var image = material.MainTexture;
        EngineObject.DestroyNow(ground);
        Assert.True(image == null && mesh == null && material == null);
    });

    [Fact]
    public void Images_that_could_not_be_downloaded_come_when_the_server_answers_again() => Play(static game =>
    {
        // Each request fails until Misbehave is cleared, so the images are still owed when the
        // test changes its mind about two of the backgrounds.
        using var server = new WebServer { Misbehave = static _ => new() { Status = 500 } };
        server.Offer("2dmap/Background/sky_bg", "2dmap/field/field_minimap");
        game.Run("""
            a, b, c = terrain:CreateBackgroundObj('a', false), terrain:CreateBackgroundObj('b', false), terrain:CreateBackgroundObj('c', false)
            for _, background in ipairs { a, b, c } do terrain:SetBackgroundImage(background, 'sky') end
            ground = terrain:CreateMinimapGround(160, 80, '2dmap/field/field_minimap.ebon3d', 'field', hearing('ground'))
            """);
        // The minimap's callback is released when the download fails. It is not called then, nor
        // when the image comes after all, as the empty list at the end shows.
        game.StepUntil("held_callbacks() == ''");
        game.Settle();
        // While the sky is outstanding, one background gets another image and one is removed. The
        // sky's late arrival must respect both.
        game.Run("terrain:SetBackgroundImage(b, 'sea') terrain:RemoveBackgroundObj(c)");
        game.Settle();
        // Confirms that the download really failed, as otherwise the recovery below would prove
        // nothing.
        Assert.NotEqual("sky", MaterialOf(game, "a").MainTexture?.Name);

        server.Misbehave = null;
        // One frame of 11 seconds makes the next attempt due without stepping through the wait.
        game.Step(1, delta: 11);
        game.StepUntil(() => MaterialOf(game, "a").MainTexture?.Name == "sky" && game.Eval<GameObject>("ground").Get<MeshRenderer>()?.Shows() == "field");
        game.Settle();
        Assert.Equal("sea", MaterialOf(game, "b").MainTexture!.Name);
        Assert.Empty(game.Heard);
    });

    [Fact]
    public void An_object_shown_for_a_time_fades_out_and_is_ready_for_the_next_time() => Play(static game =>
    {
        // The object starts inactive, so showing it has to activate it first.
        game.Run("sign = terrain:CreateMapMask('sign') sign.Active = false terrain:ObjShowForSeconds(sign, 1)");
        var sign = game.Eval<GameObject>("sign");
        // One second is 30 frames. Ten frames into the fade the alpha is near one half, so the
        // fade takes about 20 frames and is over after some 50.
        game.Step(29 + 10);
        Assert.InRange(MaterialOf(game, "sign").GetFloat("_Alpha"), 0.44f, 0.56f);
        Assert.True(sign.Active);
        game.Step(12);
        // The alpha is back at 1 although the object is hidden. Without that the next showing
        // would begin transparent.
        Assert.Equal((false, 1), (sign.Active, MaterialOf(game, "sign").GetFloat("_Alpha")));
    });

    [Fact]
    public void An_object_shown_again_stays_for_its_new_time_and_its_background_still_follows_the_scripts() => Play(static game =>
    {
        // Shown again while it waits, and while it fades.
        foreach (int frames in (int[])[20, 35])
        {
            // Both objects are shown for one second, but the sign alone is shown again. The clouds
            // serve as the comparison that disappears on time.
            game.Run("""
                sign, clouds = terrain:CreateMapMask('sign'), terrain:CreateDynamicBackgroundObj('clouds')
                terrain:ObjShowForSeconds(sign, 1)
                terrain:ObjShowForSeconds(clouds, 1)
                """);
            var sign = game.Eval<GameObject>("sign");
            game.Step(frames);
            game.Run("terrain:ObjShowForSeconds(sign, 2)");
            // The new time is 60 frames, so after 55 the sign must be fully opaque. The first
            // showing, had it gone on, would have hidden it by now, 75 or 90 frames after it
            // began.
            game.Step(55);
            Assert.Equal((true, 1, false), (sign.Active, MaterialOf(game, "sign").GetFloat("_Alpha"), game.Eval<GameObject>("clouds").Active));
            // 85 frames after the second call, the 60 of waiting and about 20 of fading are over.
            game.Step(30);
            Assert.False(sign.Active);

            // `_alpha`, which scripts set by name, and `_Alpha`, which the fade uses, are two
            // different properties. The fade must leave the first one, and the scrolling speed,
            // under the control of the scripts.
            game.Run("terrain:SetBackgroundAlpha('sign', 0.5) terrain:SetBackgroundSpeed('clouds', 2, 3)");
            Assert.Equal((0.5f, 2), (MaterialOf(game, "sign").GetFloat("_alpha"), MaterialOf(game, "clouds").GetFloat("_xSpeed")));
            // Frees both names, so the second round creates its objects under the same conditions.
            game.Run("terrain:RemoveBackgroundObj(sign) terrain:RemoveDynamicBackgroundObj(clouds)");
        }
    });

    [Fact]
    public void The_battle_image_changes_over_time_and_only_the_newest_callback_is_called() => Play(static game =>
    {
        var image = OpenArena(game);
        // The water on the tile has a material of its own. Its colour is set here so that the test
        // can watch its alpha follow that of the image.
        var water = game.Eval<Material>("effects:GetSceneComponentMaterial()");
        water.Set("_WaterColor", new Color(0, 0, 1, 1));
        Assert.Equal("SceneBattleMesh", Tile("0_0").GameObject.Get<MeshFilter>()!.Mesh!.Name);

        game.Run("effects:BeginScene2DChangeAlpha(0, 1, hearing('first')) effects:BeginScene2DChangeIntensity(3, 1, hearing('bright'))");
        game.Step(15);
        // Halfway through one second: alpha from 1 to 0 is at 0.5, and intensity from 1 to 3 is at
        // 2.
        Assert.Equal([0.5, 0.5, 2], Values());
        // Replaces the running alpha change, whose callback `first` is then not called. The new
        // one starts from the present 0.5, so 15 frames later it is at 0.75. Its own callback
        // begins a further change from within the update, with a duration of zero.
        game.Run("effects:BeginScene2DChangeAlpha(1, 1, hearing('second', function() effects:BeginScene2DChangeAlpha(0.2, 0, hearing('third')) end))");
        game.Step(15);
        Assert.Equal([0.75, 0.75, 3], Values());
        game.Step(18);
        // The intensity was started 15 frames before the second alpha change, so it finishes
        // first. `third` follows because its change takes no time.
        Assert.Equal(["bright", "second", "third"], game.Heard);
        Assert.Equal([0.2, 0.2, 3], Values());

        game.Run("effects:BeginScene2DChangeColor(1, 0, 0, 1, 0, nil)");
        game.Step();
        Assert.Equal(new Color(1, 0, 0), image.Color);

        // The cached image has been restored when the next battle begins.
        game.Run("effects:BeginScene2DChangeAlpha(1, 100, hearing('never'))");
        // Leaves the arena while a change of 100 seconds is under way. The cellar is then used to
        // call the effects without a battle tile, which must do no harm.
        game.Go("cellar");
        game.Run("effects:BeginScene2DChangeAlpha(0, 0, hearing('no tile')) effects:SetBattleSceneScale(2, 2, 2) effects:SetSceneComponentVisible(false)");
        Assert.Same(image, OpenArena(game));
        // The same cached material comes back white and with intensity 1, so nothing of the red
        // tint or the unfinished change remains. The next check shows that the interrupted
        // callbacks were released too.
        Assert.Equal((Color.White, 1), (image.Color, image.GetFloat("_intensity")));
        Assert.Equal("", game.Eval<string>("held_callbacks()"));

        // The alpha of the image, the alpha of the water and the intensity, rounded because they
        // add up from many small frame steps.
        double[] Values() =>
            [.. new[] { image.Color.A, water.GetColor("_WaterColor").A, image.GetFloat("_intensity") }.Select(static value => Math.Round(value, 3))];
    });

    [Fact]
    public void A_shadow_on_the_battle_image_is_as_deep_when_the_image_darkens() => Play(static game =>
    {
        OpenArena(game);
        // Hides the water so that the brightness measured below comes from the image alone.
        game.Run("effects:SetSceneComponentVisible(false)");
        var camera = game.Camera;
        // Looks straight down on the middle of the tile from above, with a view small enough to be
        // filled by it. The projector sits on the camera and so covers what the camera sees.
        camera.Transform.Position = Tile("0_0").Bounds.Center with { Y = 100 };
        camera.Transform.EulerAngles = new(90, 0, 0);
        camera.Orthographic = true;
        camera.OrthographicSize = 2;
        var shadow = camera.GameObject.Add<Projector>();
        shadow.Far = 500;
        shadow.Material = new(Shader.Find("J/ModelEffect/ProjectorMultiply"));
        shadow.Material.Set("_ShadowTex", Texture.White);
        // The unshaded picture at full alpha is the measure for the ones that follow.
        double whole = Brightness(false);
        foreach (double alpha in (double[])[1, 0.5])
        {
            game.Run($"effects:BeginScene2DChangeAlpha({alpha}, 0, nil)");
            game.Step(2);
            double lit = Brightness(false);
            // Two ratios are kept apart. The image darkens with its alpha, and the shadow halves
            // whatever is left, so at alpha 0.5 a shaded picture has a quarter of the full
            // brightness.
            Assert.Equal(alpha, lit / whole, 0.02);
            Assert.Equal(0.5, Brightness(true) / lit, 0.02);
        }

        // Sums the colour channels of the whole picture, with the projector switched on or off for
        // that one screenshot.
        double Brightness(bool isShaded)
        {
            shadow.Enabled = isShaded;
            return game.Screenshot().Sum(static pixel => pixel.R + pixel.G + pixel.B);
        }
    }, openGl: true);

    [Fact]
    public void A_change_whose_material_is_destroyed_ends_and_calls_back() => Play(static game =>
    {
        var image = OpenArena(game);
        // Puts the ripple shader on the image first, so the material is destroyed with both a
        // ripple and a change at work on it.
        game.Run("effects:OpenScene2DRippleEffect(0.5, 0.5, 1, 0.1, 1, 0.1, 0.01, 0.001)");
        Assert.Equal("J/Scene/RippleEffect", image.Shader.Name);
        game.Run("effects:BeginScene2DChangeIntensity(2, 100, hearing('lost'))");
        EngineObject.DestroyNow(image);
        game.Step();
        // The change had 100 seconds to run, but with its material gone it ends in the next frame
        // and still calls back, so a script that waits for it is not left hanging.
        Assert.Equal(["lost"], game.Heard);
    });

    /// <summary>Each word begins or ends the rain ("+rain", "-rain"), a ripple or a change of the image's colour.</summary>
    [Theory]
    [InlineData("+rain +ripple -rain -ripple", "wet ripple ripple dry")]
    [InlineData("+rain +ripple -ripple -rain", "wet ripple wet dry")]
    [InlineData("+ripple +rain -ripple -rain", "ripple ripple wet dry")]
    [InlineData("+ripple +rain -rain -ripple", "ripple ripple ripple dry")]
    [InlineData("+rain +tint -rain", "wet tinted tinted")]
    [InlineData("+ripple +tint -ripple +rain", "ripple ripple tinted tinted")]
    public void Rain_ripples_and_changes_of_a_battle_image_leave_each_other_alone(string steps, string looks) => Play(game =>
    {
        // In the cases above each step has one word for the look after it. With "+ripple +rain
        // -ripple -rain", the ripple stays on top when the rain starts, the wet shader appears
        // once the ripple ends, and the image is dry at last. A tint stays once it shows, whether
        // the rain ends or begins after it.
        var image = OpenArena(game);
        int queue = image.Queue;
        string seen = "";
        foreach (string step in steps.Split(' ')) seen += After(step) + " ";
        Assert.Equal(looks, seen.Trim());
        // A tint is meant to last, so just the other cases must find the image dry after a visit
        // to another scene and able to get wet again.
        if (steps.Contains("tint")) return;

        game.Go("cellar");
        Assert.Same(image, OpenArena(game));
        Assert.Equal(("dry", "wet", "dry"), (Look(), After("+rain"), After("-rain")));

        // Performs one step, gives the shaders two frames to settle and reports the look. The rain
        // is awaited because its bundle has to load.
        string After(string step)
        {
            switch (step)
            {
                case "+rain":
                    game.Run("RainManager.GetInstance():OpenRain 'weather/rain.ebon3d'");
                    game.StepUntil(static () => GameObject.Find("RainGroup") is not null);
                    break;
                case "-rain": game.Run("RainManager.ForceCloseRain()"); break;
                case "+ripple": game.Run("effects:OpenScene2DRippleEffect(0.5, 0.5, 1, 0.1, 1, 0, 0.0001, 0)"); break;
                // A ripple is ended by opening another whose values make it die away within the
                // two frames below.
                case "-ripple": game.Run("effects:OpenScene2DRippleEffect(0.5, 0.5, 1, 0.1, 1, 9, 9, 0)"); break;
                case "+tint": game.Run("effects:BeginScene2DChangeColor(1, 0, 0, 1, 0, nil)"); break;
            }
            game.Step(2);
            return Look();
        }

        // Reduces the shaders to a word. An unexpected shader is returned by its full name, so
        // that the failing comparison shows it. Except with a tint, the draw queue must stay as it
        // was, or the image would change its place among the layers.
        string Look()
        {
            if (!steps.Contains("tint")) Assert.Equal(queue, image.Queue);
            return image.Shader.Name switch
            {
                "J/Scene/SpriteOrder2" or "J/Scene/SpriteAlphaOrder5" => "dry",
                "J/Scene/ScenefloorWaterFlow" or "J/Scene/ScenefloorWaterFlowAlpha" => "wet",
                "J/Scene/SceneSpriteOrder5ForBattle" => "tinted",
                "J/Scene/RippleEffect" => "ripple",
                var other => other,
            };
        }
    });

    [Fact]
    public void A_dynamic_background_scrolls_down_by_its_speed_and_repeats() => Play(static game =>
    {
        game.Camera.Orthographic = true;
        game.Camera.OrthographicSize = 10;
        game.Camera.Transform.Position = new(0, 100, 0);
        game.Camera.Transform.EulerAngles = new(90, 0, 0);
        game.Run("clouds = terrain:CreateDynamicBackgroundObj('clouds') terrain:SetDynamicBackgroundImage(clouds, 'clouds')");
        game.Settle();
        game.Run("terrain:SetDynamicBackgroundSpeed('clouds', 0, 0.25)");

        // The quad is as high as the view, and its image is a gradient from top to bottom.
        int[] before = Column(game.Screenshot()), after = Column(game.Screenshot(delta: 0.2));
        // A speed of 0.25 for 0.2 seconds moves the image by 0.05 of its height, which is one
        // twentieth of the rows.
        const int Rows = ModelGame.Height / 20;
        // Guards the next check: a blank or evenly coloured picture would look the same after any
        // movement.
        Assert.True(before.Max() - before.Min() > 200);
        // What was `Rows` further along must now be at `row`, with the remainder joining the end
        // of the image to its start. Up to 12 rows may differ, which leaves room for the seam
        // where the gradient jumps.
        Assert.InRange(Enumerable.Range(0, ModelGame.Height).Count(row => Math.Abs(after[row] - before[(row + Rows) % ModelGame.Height]) > 3), 0, 12);

        // The red channel down the middle column is enough, as the image varies from top to
        // bottom.
        static int[] Column(Color32[] image) =>
            [.. Enumerable.Range(0, ModelGame.Height).Select(row => (int)image[row * ModelGame.Width + ModelGame.Width / 2].R)];
    }, openGl: true);

    [Fact]
    public void The_layers_of_a_2D_map_are_drawn_in_their_order() => Play(static game =>
    {
        game.Go("cave");
        game.Camera.Orthographic = true;
        game.Camera.OrthographicSize = 8;
        game.Camera.Transform.Position = new(24, 100, -24);
        game.Camera.Transform.EulerAngles = new(90, 0, 0);
        // `put` returns its object, so it can be wrapped around a creation inside another call.
        // Seen from above, the height decides which layer covers which.
        game.Run("""
            function put(object, height) object.Transform.Position = Vector3.New(24, height, -24) return object end
            terrain:LoadTerrainTile(0, 0, 1, 1, nil)
            terrain:SetBackgroundImage(put(terrain:CreateBackgroundObj('sky', false), CommonConst.BackGroundHeight_1), 'sky')
            """);
        game.Settle();
        // The rock belongs to the tile and hides the backgrounds. Through the hole one sees the
        // topmost background, at this point the sky.
        AssertShows(hole: 0x4080ff, rock: 0x404080);
        game.Run("terrain:SetDynamicBackgroundImage(put(terrain:CreateDynamicBackgroundObj('sea'), CommonConst.BackGroundHeight_2), 'sea')");
        game.Settle();
        // The sea lies above the sky and below the tile, so the colour changes in the hole alone.
        AssertShows(hole: 0x206060, rock: 0x404080);
        game.Run("cover = put(terrain:CreateMapMask('cover'), CommonConst.WaterHeight) terrain:SetBackgroundAlpha('cover', 0.5)");
        // The half transparent cover lies above everything and halves both colours: 0x206060
        // becomes 0x103030 and 0x404080 becomes 0x202040.
        AssertShows(hole: 0x103030, rock: 0x202040);
        game.Run("terrain:RemoveBackgroundObj(cover) effects:OpenScene2DWaveEffect('sea', 1, 1, 0, 2)");
        game.Step();
        // The wave effect doubles the sea from 0x206060 to 0x40c0c0, and the sea must stay below
        // the rock with its new shader.
        AssertShows(hole: 0x40c0c0, rock: 0x404080);

        // Any of these shaders may be on a tile in play. Swapping them must change neither the
        // colours nor the order of the layers.
        foreach (string shader in (string[])["ScenefloorWaterFlowAlpha", "SceneSpriteOrder5ForBattle", "SpriteAlphaOrder6"])
        {
            Tile("1_1").SharedMaterial!.Shader = Shader.Find("J/Scene/" + shader)!;
            AssertShows(hole: 0x40c0c0, rock: 0x404080);
        }

        void AssertShows(int hole, int rock)
        {
            var pixels = game.Screenshot();
            // Two sample points in the middle column: the centre of the view lies over the hole,
            // and a tenth of the height lies over the rock.
            foreach (var (row, expected) in new[] { (ModelGame.Height / 2, hole), (ModelGame.Height / 10, rock) })
            {
                var seen = pixels[row * ModelGame.Width + ModelGame.Width / 2];
                // Splits the expected colour into its channels and adds up the differences. A
                // total below 8 allows for rounding in the blending.
                int off = Math.Abs(seen.R - (expected >> 16)) + Math.Abs(seen.G - (expected >> 8 & 255)) + Math.Abs(seen.B - (expected & 255));
                Assert.True(off < 8, $"{expected:x6} is expected, not {seen.R:x2}{seen.G:x2}{seen.B:x2}");
            }
        }
    }, openGl: true);
}
