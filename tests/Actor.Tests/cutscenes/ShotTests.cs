/*
 * Compares pictures, sprite positions and camera state between the game's own camera and a story's
 * shot. The usual pattern is to load a story, move "eye" to the place of "shot", record what is
 * seen, send "eye" home, play the story and expect the same result. Stopping the director must
 * then bring the game's own view back. The script globals "eye", "shot" and "director" carry state
 * between the helpers, so LoadShot has to run before any script that uses them. Tests that compare
 * pixels run with OpenGL; the others read matrices, draws and positions.
 */
using System.Numerics;
using Client.Actor;
using Client.Fx;
using Client.Render;
using Client.Res;
using EbonEngine;

namespace Actor.Tests;

/// <summary>During a shot the player looks through the game's camera, which shows the view of the story's. In the scripts these are "eye" and "shot".</summary>
public sealed class ShotTests
{
    /// <summary>
    /// Copies place, rotation and field of view only. Anything else in which the two cameras
    /// differ, such as the background or viewport, remains the game camera's own.
    /// </summary>
    const string GoToShot = "eye.Transform.Position, eye.Transform.Rotation, eye.FieldOfView = shot.Transform.Position, shot.Transform.Rotation, shot.FieldOfView";
    /// <summary>
    /// Has to be run before a story plays if the test is to prove anything: with "eye" still at the
    /// shot's place, both views would be alike even if the shot had no effect.
    /// </summary>
    const string GoHome = "eye.Transform.Position, eye.Transform.Rotation, eye.FieldOfView = Vector3.New(0, 1, -4), Quaternion.identity, 60";

    /// <summary>
    /// Clears "shot" before loading, so that the wait ends only with the camera of the newly loaded
    /// story and not with one left from an earlier call.
    /// </summary>
    static void LoadShot(ModelGame game)
    {
        game.Run("""
            require 'stories'
            eye, shot = EbonEngine.Camera.Main, nil
            director:LoadCinema('shot', function(root) shot = root.Transform:Find('Eye').GameObject:Get('Camera') end)
            """);
        game.StepUntil("shot");
    }

    /// <summary>A hero on a mirror, whom a sprite follows. A lightning bolt hangs on the game's camera and makes heat haze, and another camera draws the sky.</summary>
    static void SetScene(ModelGame game)
    {
        game.OpenPortraits().SetPosition(0, 0, 0);
        var floor = new GameObject("Floor") { Layer = Layers.Find("Terrain") };
        floor.Add<MeshFilter>().Mesh = Mesh.CreatePlane();
        floor.Add<MeshRenderer>().SharedMaterial = new(ShaderManager.Instance.FindShader("J/Scene/MirrorFloor"));
        floor.Add<JReflection>();
        // As a child of the game's camera the bolt has a fixed place in the view, so in a shot it
        // has to appear relative to the shot's camera for the pictures to match.
        var bolt = new GameObject("Bolt", game.Camera.Transform) { Layer = Layers.Find("AirWall") };
        bolt.Transform.LocalPosition = new(-1, 0.6f, 3);
        bolt.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
        bolt.Add<MeshRenderer>().SharedMaterial = new(ShaderManager.Instance.FindShader("J/Particles/Additive"));
        // The sky camera has a lower depth and so draws first, and its empty layer mask leaves
        // only its background colour. The game's camera then clears depth alone, which keeps that
        // colour visible behind the scene.
        var sky = new GameObject("Sky").Add<Camera>();
        sky.Depth = game.Camera.Depth - 1;
        sky.Background = new(0.3f, 0.5f, 0.9f);
        sky.LayerMask = 0;
        game.Camera.Clear = ClearMode.Depth;
        game.Run("UIFollowTarget.Create(left.Transform, m:GetTransform())");
    }

    /// <summary>Time stands still, and the window's pixels are followed by where the sprite is.</summary>
    static (Color32[] Picture, Vector3 Sprite) Look(ModelGame game, string script, string? saveAs = null)
    {
        game.Run(script);
        // Two frames with a time step of zero let the script's changes reach the screen without
        // moving any animation or effect, so two looks at one moment can be compared.
        game.Step(2, 0);
        return (game.Screenshot(0, saveAs), game.Eval<Vector3>("left.Transform.Position"));
    }

    static void Same((Color32[] Picture, Vector3 Sprite) expected, (Color32[] Picture, Vector3 Sprite) actual, string what)
    {
        // A fog's depths are half floats, and a few may be rounded the other way.
        int differing = expected.Picture.Zip(actual.Picture).Count(static pair =>
            Math.Abs(pair.First.R - pair.Second.R) + Math.Abs(pair.First.G - pair.Second.G) + Math.Abs(pair.First.B - pair.Second.B) > 3);
        // A pixel counts as different when its red, green and blue differ by more than 3 in sum,
        // and fewer than 100 such pixels are tolerated. For example, (10, 10, 10) against (11, 11,
        // 11) still passes, but against (12, 12, 10) it does not. The sprite's position has no
        // such tolerance.
        Assert.True(differing < 100, $"{what}: {differing} pixels differ");
        Assert.Equal(expected.Sprite, actual.Sprite);
    }

    [Fact]
    public void A_shot_looks_like_the_games_own_view_from_the_same_place() => ModelGame.Play(static game =>
    {
        SetScene(game);
        // Holds the preceding picture. Each script in the list has to change the image, since an
        // effect that could not be seen would make the comparison with the shot worthless. The
        // empty array makes the first comparison pass.
        var plain = Array.Empty<Color32>();
        // The scripts add up: none is undone before the next, so the later rounds also check that
        // the effects work together in a shot.
        foreach (string opened in (string[])
        [
            "",
            "CharacterPlaneShadow.CreatePlaneShadow():OpenPlaneShadow(true, Color.New(0, 0, 0, 0.6), Vector4.New(1, -1, 0, 0), bit.bnot(256), m)",
            "eye.Samples = 4",
            "ImageEffectManager.BloomEffect(true, 1, 0, 0.2, 1, 1, 2)",
            "ImageEffectManager.GetMainCameraGameObject():Add('HDRHelper').OpenVignette = true",
            "ImageEffectManager.ScreenWaveEffect(true, 1, Vector2.New(0.5, 0.5), 60, -30, 1, 0.3)",
            "ImageEffectManager.MaskScreenDistortionEffect(true, 0, 0.3, 0, 1000, false, '', 1, 1)",
            "ImageEffectManager.GrayScreenEffect(true)",
        ])
        {
            LoadShot(game);
            game.Run(opened);
            // Gives the effect three frames of running time to develop before Look makes time
            // stand still.
            game.Step(3);
            var expected = Look(game, GoToShot, Picture("own"));
            Assert.NotEqual(plain, expected.Picture);
            plain = expected.Picture;
            // Recorded from the home position, so that it can be compared with what is seen once
            // the story has stopped.
            var home = Look(game, GoHome);
            Same(expected, Look(game, "director:Play()", Picture("shot")), $"With {opened}");
            Same(home, Look(game, "director:Stop()"), $"After the story, with {opened}");
        }

        // The leading space of Capture and the trailing one of Drop keep the pieces apart when
        // they are joined to other script text. Each backdrop is destroyed before the next
        // picture, because it would otherwise cover the scene.
        const string Capture = " backdrop = BlurScreen.GrepSceneWithoutBlur(1)", Drop = "EbonEngine.GameObject.DestroyNow(backdrop.GameObject) ";
        LoadShot(game);
        var behindWindow = Look(game, GoToShot + Capture);
        game.Run(Drop + GoHome);
        Same(behindWindow, Look(game, "director:Play()" + Capture), "A window's backdrop");

        // The same screen point hits one model during the shot and none after it, which shows that
        // touches are resolved with the view that the player sees.
        const string TouchedHead = "#ModelDataManager.GetInstance():GetHitEntitysByScreenPos(222, 262, 0, {})";
        Assert.Equal(1, game.Eval<int>(TouchedHead));
        game.Run("director:Stop()" + Drop);
        Assert.Equal(0, game.Eval<int>(TouchedHead));

        LoadShot(game);
        ImageEffectManager.RainLightEffect(1, 3, 4);
        // Three frames bring the flash to a visible stage. It stays at that stage for both
        // pictures, because Look advances by no time.
        game.Step(3);
        var flash = Look(game, GoToShot);
        game.Run(GoHome);
        Same(flash, Look(game, "director:Play()"), "A lightning's flash");
    }, openGl: true);

    [Fact]
    public void Effects_on_the_storys_camera_work_like_ones_that_the_game_opens_last() => ModelGame.Play(static game =>
    {
        SetScene(game);
        game.Run("ImageEffectManager.BloomEffect(true, 1, 0, 0.2, 1, 1, 2)");
        // Each entry returns the components it added, so that they can be destroyed again. The
        // last one gives its type name to the failure message.
        foreach (var add in (Func<GameObject, Behaviour[]>[])
        [
            static camera => [camera.Add<GrayScreenEffect>()],
            static camera => [camera.Add<HDRHelper>()],
            static camera => [camera.Add<DepthHelper>(), AddFog(camera)],
            static camera => [AddWave(camera)],
        ])
        {
            LoadShot(game);
            var plain = Look(game, GoToShot);
            // The effect is first put on the game's own camera, at the shot's place, to obtain the
            // picture that the same effect on the story's camera must give.
            var added = add(game.Camera.GameObject);
            var expected = Look(game, "");
            Assert.NotEqual(plain.Picture, expected.Picture);
            foreach (var effect in added) EngineObject.DestroyNow(effect);
            // Proves that the effect left nothing behind. Otherwise the comparison during the shot
            // could pass thanks to remains on the game's camera.
            Same(plain, Look(game, ""), "Without the effect");
            game.Run(GoHome);
            // This time the effect goes on the story's camera, while the bloom opened before the
            // loop stays on the game's. The order of the two must come out as if the effect had
            // been added to the game's camera last.
            add(game.Eval<Camera>("shot").GameObject);
            Same(expected, Look(game, "director:Play()"), added[^1].GetType().Name);
            game.Run("director:Stop()");
        }

        static DepthFog AddFog(GameObject camera)
        {
            var fog = camera.Add<DepthFog>();
            fog.color = Color.White;
            fog.fogEnd = 0.01f;
            // Called by hand after the fields are set, so that it works with the new colour and
            // end distance.
            fog.OnValidate();
            return fog;
        }

        static ScreenWaveEffect AddWave(GameObject camera)
        {
            var wave = camera.Add<ScreenWaveEffect>();
            // These are the values that the first test passes to
            // ImageEffectManager.ScreenWaveEffect, here given directly to the component.
            wave.Init(1, 0.5f, 0.5f, 60, -30, 1, 0.3f);
            return wave;
        }
    }, openGl: true);

    [Fact]
    public void What_a_script_writes_to_its_camera_during_a_shot_counts_afterwards() => ModelGame.Play(static game =>
    {
        new GameObject("Crane").Transform.Position = new(1, 2, 3);
        // Keeps the game camera's starting state for Reset. It is disabled so that it does not
        // take part in drawing.
        var untouched = new GameObject("Untouched").Add<Camera>();
        untouched.Enabled = false;
        untouched.CopyFrom(game.Camera);
        // The scripts cover plain writes, writes computed from the current value, relative moves,
        // a new parent, a value written and put back, and a copy through another camera. A
        // computed write such as "FieldOfView + 5" must start from the game camera's own value and
        // not from the shot's.
        foreach (string write in (string[])
        [
            "eye.FieldOfView, eye.Far, eye.LayerMask = 30, 77, 5",
            "eye.FieldOfView = 50",
            "eye.Orthographic, eye.OrthographicSize, eye.Near = true, 3, 1",
            "eye.Transform.Position = Vector3.New(3, 2.2, -2.4)",
            "eye.Transform.Position = Vector3.New(9, 1, 0) eye.Transform:LookAt(Vector3.zero)",
            "eye.Transform:Translate(Vector3.New(0, 0, 2)) eye.Transform:Rotate(Vector3.New(0, 30, 0))",
            "eye.Transform:SetParent(EbonEngine.GameObject.Find('Crane').Transform, true) eye.Transform.LocalPosition = Vector3.one",
            "eye.Background, eye.Viewport, eye.Aspect = Color.red, Vector4.New(0, 0, 0.5, 1), 2",
            "eye.Enabled = false",
            "eye.Enabled = false eye.Enabled = true",
            "eye.Transform.Position = eye.Transform.Position + Vector3.one",
            "eye.Transform.EulerAngles = eye.Transform.EulerAngles + Vector3.New(0, 20, 0)",
            "eye.Transform.Position = Vector3.zero - eye.Transform.Forward * 5",
            "eye.FieldOfView, eye.Far, eye.Aspect = eye.FieldOfView + 5, eye.Far / 2, eye.Aspect * 2",
            "local place = eye.Transform.Position eye.Transform.Position = Vector3.one eye.Transform.Position = place",
            "local torch = EbonEngine.GameObject.Create('Torch') torch.Transform:SetParent(eye.Transform) eye.Far = torch.Transform.LocalPosition.z + 9",
            "local kept = EbonEngine.GameObject.Create('Kept'):Add('Camera') kept.Enabled = false kept:CopyFrom(eye) eye:CopyFrom(kept)",
        ])
        {
            LoadShot(game);
            string before = Describe(game.Camera);
            game.Run(write);
            // The expected state comes from running the script without a shot. Reset then returns
            // to the start, which the next assertion verifies, so the second run begins from the
            // same state.
            string expected = Describe(game.Camera);
            Reset();
            Assert.Equal(before, Describe(game.Camera));

            game.Run("director:Play()");
            string shot = View(game.Camera);
            game.Run(write);
            game.Step();
            // During the shot the script's write must not show: view, projection, pixel area and
            // running state stay the shot's, even if the script disables the camera. Camera.Main
            // must remain the game's camera.
            Assert.Equal((shot, game.Camera), (View(game.Camera), Camera.Main));
            game.Run("director:Stop()");
            // After the stop the written values count, exactly as they did without a shot.
            Assert.Equal(expected, Describe(game.Camera));
            Reset();
        }

        // Multiplying view by projection gives one value that changes with the place, the rotation
        // and the lens.
        static string View(Camera camera) => $"{camera.Running} {camera.View * camera.Projection} {camera.PixelArea}";
        // Place and direction are rounded to three decimals, so that they are not compared to the
        // last bit.
        static string Describe(Camera camera) =>
            $"{View(camera)} {camera.Transform.Position:F3} {camera.Transform.Forward:F3} {camera.Background} {camera.LayerMask}";

        // One script hangs the camera on the crane and two of them disable it, so the parent and
        // the enabled state are undone separately from what CopyFrom restores.
        void Reset()
        {
            game.Camera.Transform.SetParent(null);
            game.Camera.CopyFrom(untouched);
            game.Camera.Enabled = true;
        }
    });

    /// <summary>A model's callback comes after all updates, as those of windows do.</summary>
    [Fact]
    public void A_callback_that_moves_the_camera_from_where_it_is_does_not_lose_it_to_a_shot() => ModelGame.Play(static game =>
    {
        game.Run("require 'models'");
        LoadShot(game);
        // The callback adds (1, 1, 1) to the position that it reads. Because it runs during the
        // shot, it must read the script's (7, 8, 9) and not the shot's place; the camera is then
        // at (8, 9, 10) after the stop.
        game.Run("""
            eye.Transform.Position = Vector3.New(7, 8, 9)
            director:Play()
            create('hero', function() eye.Transform.Position, moved = eye.Transform.Position + Vector3.one, true end)
            """);
        game.StepUntil("moved");
        game.Run("director:Stop()");
        Assert.Equal(new(8, 9, 10), game.Camera.Transform.Position);
    });

    [Fact]
    public void A_wide_shot_shows_what_is_too_far_for_the_games_own_view() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "slime");
        LoadShot(game);
        // Puts both cameras at z = -60 with the same view, so that a difference in what is drawn
        // can only come from how far each one sees. Even a far distance of 999 does not bring the
        // slime into the game's own view at this quality level.
        game.Run($"HardWareQuality.SetPlayerQualityLevel(0) eye.Far = 999 shot.Transform.Position = Vector3.New(0, 1, -60) shot.Transform.Rotation = Quaternion.identity {GoToShot}");
        game.Step();
        Assert.DoesNotContain(game.Draws, static draw => draw.Mesh.VertexCount > 0);
        game.Run("director:Play()");
        game.Step();
        Assert.Contains(game.Draws, static draw => draw.Mesh.VertexCount > 0);
    });

    [Fact]
    public void A_shot_is_seen_through_a_disabled_camera_between_black_bars_until_its_own_camera_is_gone() => ModelGame.Play(static game =>
    {
        SetScene(game);
        LoadShot(game);
        // The picture to return to is taken with "right" fully transparent, and it stays so for
        // the rest of the test, so that it does not lie over the bars.
        var home = Look(game, "right.alpha = 0 " + GoHome);
        // The game's camera is disabled before the story plays, and the shot must be drawn all the
        // same.
        game.Run("eye.Enabled = false shot.Viewport = Vector4.New(0.25, 0.25, 0.5, 0.5) director:Play()");
        // The viewport starts at a quarter of the window and covers half of it, so the picture
        // spans one to three quarters in both directions and the rest is bars.
        const int Left = ModelGame.Width / 4, Bottom = ModelGame.Height / 4, Top = 3 * Bottom;
        var black = new Color32(0, 0, 0, 255);
        foreach (var (i, pixel) in game.Screenshot(0, Picture("bars")).Index())
        {
            // Pixels are stored row by row, so dividing the index by the width gives the row, and
            // the remainder gives the column.
            var (y, x) = Math.DivRem(i, ModelGame.Width);
            // Outside the viewport each pixel has to be black. Inside, only the row at Top - 1 is
            // checked for not being black, since the scene itself may contain black.
            if (x is < Left or >= 3 * Left || y is < Bottom or >= Top) Assert.Equal(black, pixel);
            else if (y == Top - 1) Assert.NotEqual(black, pixel);
        }

        // The director is not stopped here. Destroying the shot's camera must by itself return the
        // screen to the game's camera.
        game.Run("eye.Enabled = true EbonEngine.GameObject.DestroyNow(shot.GameObject)");
        Same(home, Look(game, ""), "Without the shot's camera");
    }, openGl: true);

    [Fact]
    public void A_shots_own_background_covers_a_sky_with_a_camera_of_its_own() => ModelGame.Play(static game =>
    {
        SetScene(game);
        LoadShot(game);
        game.Run("shot.Background = Color.red director:Play()");
        // The sky's camera paints a blue of its own behind the game's view, so a red pixel shows
        // that the shot's background was painted over it.
        Assert.Equal(new Color32(255, 0, 0, 255), game.Screenshot(0, Picture("background"))[^1]);
    }, openGl: true);

    [Fact]
    public void A_name_is_at_its_figure_in_the_frame_of_a_cut_too_even_if_another_name_appears_then() => ModelGame.Play(static game =>
    {
        game.Arrive("hero", "hero");
        game.Run("""
            require 'stories' loadCrossing()
            buoy = EbonEngine.GameObject.Create('Buoy').Transform
            function newName()
              local name = EbonEngine.GameObject.Create('Name').Transform
              UIFollowTarget.Create(name, buoy)
              return name
            end
            name = newName()
            """);
        game.StepUntil("story");
        game.Run("director:Play()");
        var places = new HashSet<Vector3>();
        // In each frame another name is created, and then the position of the first one is read
        // twice, with a frame of no duration in between. Had the name lagged one frame behind a
        // cut, it would move in that second frame and the two readings would differ.
        for (int frame = 0; frame < 64; frame++)
        {
            game.Run("newName()");
            game.Step();
            var place = game.Eval<Vector3>("name.Position");
            game.Step(1, 0);
            Assert.Equal(game.Eval<Vector3>("name.Position"), place);
            places.Add(place);
        }
        // The buoy stands still, so the name moves only when the view changes: the wide shot, the
        // close one, and the game's own view after the end make three places.
        Assert.Equal(3, places.Count);
    });

    [Fact]
    public void A_name_over_what_hangs_on_the_camera_stays_over_it_during_a_shot() => ModelGame.Play(static game =>
    {
        LoadShot(game);
        // The held object is a child of the game's camera, at (1, 1, 5) relative to it. Its place
        // on the screen therefore depends on the lens and not on where the camera stands.
        game.Run("""
            local held = EbonEngine.GameObject.Create('Held').Transform
            held:SetParent(eye.Transform, false)
            held.LocalPosition = Vector3.New(1, 1, 5)
            name = EbonEngine.GameObject.Create('Name').Transform
            UIFollowTarget.Create(name, held)
            """ + GoToShot);
        game.Step(2);
        var place = game.Eval<Vector3>("name.Position");
        game.Run(GoHome);
        game.Step(2);
        Assert.NotEqual(place, game.Eval<Vector3>("name.Position"));   // its field of view is another
        game.Run("director:Play()");
        game.Step(2);
        // The shot's field of view must apply to the held object too, so the name returns to where
        // it was when "eye" had the shot's values.
        ModelSteps.Near(place, game.Eval<Vector3>("name.Position"));
    });

    [Fact]
    public void A_figure_on_the_camera_is_touched_where_it_is_seen_during_a_shot_and_its_effects_are_there_too() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "hero");
        LoadShot(game);
        // The model hangs on the camera 5 in front of it. Its animation is paused, so that its
        // pose is the same in both samples. The aura arrives later and reports through "says",
        // which is what the next wait listens for.
        game.Run("""
            local body = m:GetTransform()
            body:SetParent(eye.Transform, false)
            body.LocalPosition = Vector3.New(0, -1, 5)
            m:PauseAnimation() m:OpenWeaponTrail()
            local info, FollowNoRotation = AttachFxBuildInfo.New(), 5
            info.PSName, info.FxType, info.SucCallBack = 'spark', 1, says 'aura'
            info.StickMode:Set(FollowNoRotation, '', Vector3.zero)
            aura = m:AttachFx(info)
            """);
        game.StepUntilHeard();
        // The chain runs from the camera's own child to the model, so both of its ends have to
        // move along with the shot.
        var bolt = new GameObject("Bolt", game.Camera.Transform).Add<ChainLightingFx>();
        bolt.GameObject.Add<LineRenderer>();
        bolt.SetChainTarget(default, game.Eval<Transform>("m:GetTransform()"), default);
        var expected = Seen();
        game.Run("director:Play()");
        foreach (var (place, before) in Seen().Zip(expected)) ModelSteps.Near(before, place);

        // Returns both ends of the lightning, the first point of the weapon trail and the aura's
        // place, after twenty frames for the effects to settle. It also checks that a touch at
        // (240, 160) hits one model, so this holds both before and during the shot.
        Vector3[] Seen()
        {
            game.Step(20);
            Assert.Equal(1, game.Eval<int>("#ModelDataManager.GetInstance():GetHitEntitysByScreenPos(240, 160, 0, {})"));
            var line = bolt.Get<LineRenderer>()!;
            var trail = Assert.Single(game.Draws, static draw => draw.Mesh.Name == "WeaponTrail").Mesh.GetStream<Vector3>(VertexStream.Position);
            Vector3[] places = [line.GetPoint(0), line.GetPoint(line.PointCount - 1), trail[0], game.Eval<Vector3>("aura:GetGameobject().Transform.Position")];
            // World positions differ between the two samples, because the shot is taken from
            // another place. Expressed in view space, they have to agree.
            return Array.ConvertAll(places, place => Vector3.Transform(place, game.Camera.View));
        }
    });

    [Fact]
    public void Of_two_stories_the_later_shot_is_seen_and_then_the_earlier_one_again() => ModelGame.Play(static game =>
    {
        LoadShot(game);
        // Keeps the first director and its camera under other names, because LoadShot uses
        // "director" and overwrites "shot".
        game.Run("first, firstShot = director, shot director = OlvistaMgr.New()");
        LoadShot(game);
        // Each pair is a script and the camera that has to be shown after it. The second story
        // covers the first; stopping it uncovers the first again, and "nil" stands for no shot at
        // all.
        foreach (var (script, seen) in ((string, string)[])
            [("first:Play()", "firstShot"), ("director:Play()", "shot"), ("director:Stop()", "firstShot"), ("first:Stop()", "nil")])
        {
            game.Run(script);
            Assert.Equal(game.Eval<Camera?>(seen), game.Camera.Shot);
        }
    });

    /// <summary>
    /// CreateDirectory also succeeds if the folder exists, so each test can call this without
    /// preparation. A picture of the same name is given the same path in each run.
    /// </summary>
    static string Picture(string name) =>
        Path.Combine(Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "screenshots")).FullName, $"shot-{name}.png");
}
