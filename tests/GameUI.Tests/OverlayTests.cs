/*
 * Checks what lies over or follows the game's picture: fades, the focus that narrows to a circle,
 * and followers that keep a mark at a target's place on the screen. Each test starts an effect,
 * steps the game by frames of 1/32 second and looks at the cover, its material or the mark's
 * position. Script callbacks append their names to a Lua table, which the tests read through
 * WindowGame.Heard. Reading it must also empty it, since a later check expects nothing after a
 * name was read.
 */
using System.Numerics;
using Client.Core;
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace GameUI.Tests;

public sealed class OverlayTests : IDisposable
{
    readonly WindowGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>A script function that records its name when it is called.</summary>
    static LuaFunction Recorder(string name)
    {
        WindowGame.Run($"function {name}() heard[#heard + 1] = '{name}' end");
        return LuaScriptMgr.Instance.GetLuaFunction(name);
    }

    /// <summary>
    /// The cover is recognised by its layer alone. Null means that nothing covers the screen.
    /// </summary>
    static UITexture? Cover => GameObject.FindAll<UITexture>().Find(static texture => texture.Get<UIWidget>()!.GameObject.Layer == CommonConst.UIUpLayer);

    [Theory]
    [InlineData(UIFadeInOutPanel.FADEMODE.FADE_INOUT, 0f, 2f, new[] { 0, 0.707f, 1, 0.707f })]
    [InlineData(UIFadeInOutPanel.FADEMODE.FADE_OUT, 0f, 2f, new[] { 1, 0.75f, 0.5f, 0.25f })]
    [InlineData(UIFadeInOutPanel.FADEMODE.FADE_IN, 0.5f, 1.5f, new[] { 1, 0f, 1, 1 })]
    public void The_opacity_of_a_fade_follows_its_progress(UIFadeInOutPanel.FADEMODE mode, float stays, float fades, float[] eachHalfSecond)
    {
        UIFadeInOutPanel.BeginFade().Init(stays, fades, Color.Black, mode, Recorder("finished"));
        game.Step();
        // Sixteen frames are half a second. The first case follows a sine over its 2 seconds, with
        // 0.707 at a quarter and 1 in the middle, and the second falls evenly by 0.25.
        foreach (float opacity in eachHalfSecond)
        {
            Assert.Equal(opacity, Cover!.alpha, tolerance: 0.1f);
            game.Step(16);
        }
        // All three cases last 2 seconds in total, so the callback is due just after these 65
        // frames. The cover and its panel must then be gone too.
        Assert.Equal("", WindowGame.Heard);
        game.Step(2);
        Assert.Equal("finished", WindowGame.Heard);
        Assert.Null(Cover);
        Assert.Null(GameObject.Find("UIFadeInOutPanel"));
    }

    [Theory]
    [InlineData(1 / 10.0, "UIFadeInOutPanel.BeginFade()")]
    [InlineData(1 / 60.0, "UIFadeInOutPanel.BeginFade()")]
    [InlineData(1 / 200.0, "UIFadeInOutPanel.BeginFade()")]
    [InlineData(1 / 60.0, "panel")]
    public void The_screen_stays_covered_when_the_end_of_a_fade_begins_the_next_one(double delta, string next)
    {
        // The callback of the first fade starts the second, either on a panel from a new BeginFade
        // or on the same one.
        WindowGame.Run($"""
            local fade_in, fade_out = 0, 1
            local panel = UIFadeInOutPanel.BeginFade()
            local function fade(on, mode, after) on:Init(0.5, Color.New(0, 0, 0, 1), mode, after) end
            fade(panel, fade_in, function() fade({next}, fade_out, function() end) end)
            """);
        var opacities = new List<byte>();
        for (double passed = 0; passed < 1.5; passed += delta)
        {
            game.Ui.Stage.Step(1, delta);
            // Anything but exactly one draw counts as 0, so a frame without a cover, or with two,
            // shows up as a gap.
            byte opacity = game.Ui.Stage.Draws is [var cover] ? cover.Mesh.GetStream<Color32>(VertexStream.Color)[0].A : (byte)0;
            if (opacities.Count > 0 || opacity == 255) opacities.Add(opacity);
        }
        Assert.Contains(opacities, static opacity => opacity is > 0 and < 255);
        // Recording starts at full opacity and may only fall from there. A gap between the fades
        // would give 0 followed by a higher value.
        Assert.Equal(opacities.OrderDescending(), opacities);
    }

    [Fact]
    public void A_fade_calls_back_at_half_time_and_not_at_all_when_it_is_destroyed()
    {
        var fade = UIFadeInOutPanel.BeginFade();
        // The callback for the end comes before the one for half time. Half of 2 seconds is 32
        // frames, so "half" is due just after them.
        fade.Init(2, Color.Black, Recorder("finished"), Recorder("half"));
        game.Step(32);
        Assert.Equal("", WindowGame.Heard);
        game.Step(2);
        Assert.Equal("half", WindowGame.Heard);
        fade.Destroy();
        // Only 30 frames were left, so "finished" would have been heard by now.
        game.Step(60);
        Assert.Equal("", WindowGame.Heard);
        Assert.Null(Cover);
    }

    [Fact]
    public void A_fade_can_begin_anew_in_its_middle()
    {
        var fade = UIFadeInOutPanel.BeginFade();
        fade.Init(1, 2, Color.Black, UIFadeInOutPanel.FADEMODE.FADE_OUT, Recorder("first"));
        game.Step(32);
        // The first fade would last 3 seconds and is replaced after one. The new one counts from
        // zero: a second later it is at its middle and opaque, and at its end only "second" may be
        // heard.
        fade.Init(2, Color.Black, Recorder("second"));
        game.Step(32);
        Assert.Equal(1, Cover!.alpha, tolerance: 0.1f);
        game.Step(34);
        Assert.Equal("second", WindowGame.Heard);
        Assert.Null(Cover);
    }

    /// <summary>
    /// Comparisons such as less or greater are false for NaN, so a plain check for elapsed time
    /// would never end that fade. All three must still call back and uncover the screen within
    /// three frames.
    /// </summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(-1f)]
    [InlineData(float.NaN)]
    public void A_fade_without_a_usable_time_does_not_keep_the_screen_covered(float duration)
    {
        UIFadeInOutPanel.BeginFade().Init(duration, Color.Black, Recorder("finished"));
        game.Step(3);
        Assert.Equal("finished", WindowGame.Heard);
        Assert.Null(Cover);
    }

    [Fact]
    public void A_cover_fills_the_screen_also_when_its_size_changes()
    {
        // The fade lasts 9 seconds, so it cannot end during the test.
        UIFadeInOutPanel.BeginFade().Init(9, Color.Black, null);
        foreach (var (width, height) in ((int, int)[])[(1280, 720), (500, 900)])
        {
            Screen.SetResolution(width, height);
            game.Step(4);
            var corners = Cover!.worldCorners.Select(game.Windows.camera!.WorldToScreen).ToArray();
            // Corner 0 must be at the origin of the screen and corner 2 at the opposite end.
            Assert.Equal(0, Vector2.Distance(new(corners[0].X, corners[0].Y), Vector2.Zero), tolerance: 1);
            Assert.Equal(0, Vector2.Distance(new(corners[2].X, corners[2].Y), new(width, height)), tolerance: 1);
        }
    }

    [Theory]
    [InlineData(0f, true)]
    [InlineData(0.5f, false)]
    public void A_focus_narrows_then_sharpens_and_stays_until_it_is_closed_unless_it_has_a_delay(float delay, bool stays)
    {
        var focus = UIFocusToCirclePanel.BeginFocus();
        // The radius changes by 100 pixels and the edge width by 95.
        focus.Init(1.95f, 200, 100, new(300, 200), 0.7f, Color.Black, delay, Recorder("finished"));
        game.Step();
        var material = Cover!.drawCall!.dynamicMaterial!;
        Assert.Equal(200, material.GetFloat("_Radius"), tolerance: 5);
        game.Step(3);
        Assert.Equal(new Vector4(300, 200, 0, 0), material.GetVector("_Center"));
        Assert.Equal(0.7f, material.GetFloat("_Alpha"));
        // The 195 pixels in 1.95 seconds make 100 a second, first for the radius and then for the
        // edge. After 18 frames, 0.56 seconds, the radius is near 144 and the edge still has its
        // full 100.
        game.Step(14);
        Assert.Equal(150, material.GetFloat("_Radius"), tolerance: 10);
        Assert.Equal(100, material.GetFloat("_BlurRadius"));
        // After 68 frames, 2.1 seconds, both changes are complete, but the delay of 0.5 lasts
        // until 2.45, so the cover is there in either case.
        game.Step(50);
        Assert.Equal((100, 5), (material.GetFloat("_Radius"), material.GetFloat("_BlurRadius")));
        Assert.NotNull(Cover);
        game.Step(60);
        Assert.Equal("finished", WindowGame.Heard);
        Assert.Equal(stays, Cover is not null);
        // With a delay of 0 the callback comes too, but the mask waits for Close.
        if (stays) focus.Close();
        game.Step();
        Assert.Null(Cover);
    }

    [Fact]
    public void A_focus_can_go_on_to_the_next_circle_when_it_closes()
    {
        WindowGame.Run("""
            local focus = UIFocusToCirclePanel.BeginFocus()
            local function show(x, after) focus:Init(0.2, 200, 100, Vector2.New(x, 200), 0.7, Color.New(0, 0, 0, 1), 0.2, after) end
            show(100, function() show(300, function() end) end)
            """);
        // Each circle takes 0.2 seconds and a delay of 0.2, about 13 frames. After 20 frames the
        // second one is shown, so closing the first must not remove what its callback has just
        // begun.
        game.Step(20);
        Assert.Equal(300, Cover!.drawCall!.dynamicMaterial!.GetVector("_Center").X);
        game.Step(20);
        Assert.Null(Cover);
    }

    [Fact]
    public void A_focus_destroyed_by_a_scene_change_removes_its_mask()
    {
        UIFocusToCirclePanel.BeginFocus().Init(1, 200, 100, default, 1, Color.Black, 0, null);
        game.Step(2);
        EngineObject.DestroyNow(GameObject.Find("UIFocusToCirclePanel"));
        // No frame is stepped after the destruction, so the mask must vanish at once.
        Assert.Null(Cover);
    }

    [Fact]
    public void A_follower_tracks_the_screen_position_of_its_target_and_is_destroyed_after_it()
    {
        var eye = new GameObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        var thing = new GameObject("thing").Transform;
        thing.Position = new(1, 2, 10);
        var mark = new GameObject("mark", game.Windows.Transform);
        UIFollowTarget.Create(mark.Transform, thing);
        mark.Get<UIFollowTarget>()!.delayTime = 0.5f;

        for (int step = 0; step < 3; step++)
        {
            // The camera moves and the target stands still, so the mark has to be placed anew
            // although its target has not changed.
            eye.Transform.Position = new(step, 0, 0);
            game.Step(2);
            var seen = eye.WorldToScreen(thing.Position);
            var shown = game.Windows.camera!.WorldToScreen(mark.Transform.Position);
            Assert.Equal((seen.X, seen.Y), (shown.X, shown.Y), (a, b) => Math.Abs(a.X - b.X) < 0.5f && Math.Abs(a.Y - b.Y) < 0.5f);
        }

        // The first place is the camera's own position and the second lies behind it. Neither has
        // a usable screen position, so the mark is put far away at a Z of -100000.
        foreach (var outOfSight in (Vector3[])[eye.Transform.Position, new(1, 2, -10)])
        {
            thing.Position = outOfSight;
            game.Step(2);
            Assert.Equal(-100000, mark.Transform.Position.Z, tolerance: 1);
        }

        EngineObject.DestroyNow(thing.GameObject);
        // The delay of 0.5 seconds is 16 frames: the mark still exists after 10 and is gone after
        // 20.
        game.Step(10);
        Assert.True(mark != null);
        game.Step(10);
        // The variable still holds its reference, so the engine's own comparison is needed here,
        // which treats a destroyed object as null.
        Assert.True(mark == null);
    }

    [Fact]
    public void Each_follower_uses_its_own_camera()
    {
        var thing = new GameObject("thing").Transform;
        thing.Position = new(1, 2, 10);
        var eyes = new Camera[2];
        var marks = new GameObject[2];
        for (int i = 0; i < 2; i++)
        {
            eyes[i] = new GameObject("eye").Add<Camera>();
            eyes[i].Transform.Position = new(i, 0, 0);
            marks[i] = new GameObject("mark", game.Windows.Transform);
            UIFollowTarget.Create(marks[i].Transform, thing);
            // The cameras carry no tag and are one unit apart. Each mark gets its own before the
            // first frame, and a shared camera would put both marks at the same X.
            marks[i].Get<UIFollowTarget>()!.gameCamera = eyes[i];
        }
        game.Step(2);
        for (int i = 0; i < 2; i++)
            Assert.Equal(eyes[i].WorldToScreen(thing.Position).X, game.Windows.camera!.WorldToScreen(marks[i].Transform.Position).X, 0.5f);
    }

    [Fact]
    public void A_follower_is_at_its_target_after_the_window_has_changed_its_size()
    {
        var eye = new GameObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        var thing = new GameObject("thing").Transform;
        thing.Position = new(1, 2, 10);
        var mark = new GameObject("mark", game.Windows.Transform);
        mark.Add<UIFollowTarget>();
        game.Step(2);
        // One that has begun without a target.
        UIFollowTarget.Create(mark.Transform, thing);
        // The sizes change both the scale and the aspect ratio, each of which affects the way from
        // the target to the mark.
        foreach (var (width, height) in (ValueTuple<int, int>[])[(1280, 720), (640, 360), (900, 1200)])
        {
            game.Ui.Stage.Window.Resize(width, height);
            game.Step(4);
            var seen = eye.WorldToScreen(thing.Position);
            var shown = game.Windows.camera!.WorldToScreen(mark.Transform.Position);
            Assert.Equal(seen.X, shown.X, 0.5f);
            Assert.Equal(seen.Y, shown.Y, 0.5f);
        }
    }

    [Fact]
    public void A_follower_outlives_a_second_target_as_long_as_the_first()
    {
        var mark = new GameObject("mark", game.Windows.Transform);
        // Each loss is followed by 10 frames, 0.31 seconds. Two of them exceed the delay of 0.5,
        // so the mark survives the second loss only if a new target resets the time.
        for (int i = 0; i < 2; i++)
        {
            var thing = new GameObject("thing");
            UIFollowTarget.Create(mark.Transform, thing.Transform);
            mark.Get<UIFollowTarget>()!.delayTime = 0.5f;
            game.Step(20);
            EngineObject.DestroyNow(thing);
            game.Step(10);
            Assert.True(mark != null);
        }
        game.Step(10);
        Assert.True(mark == null);
    }

    [Fact]
    public void A_follower_expires_when_its_target_was_destroyed_before_the_first_frame()
    {
        var (mark, thing) = (new GameObject("mark", game.Windows.Transform), new GameObject("thing"));
        UIFollowTarget.Create(mark.Transform, thing.Transform);
        EngineObject.DestroyNow(thing);
        // No delay is set here, and the follower has never seen its target alive in a frame, yet
        // it must still notice the loss.
        game.Step(5);
        Assert.True(mark == null);
    }

    [Fact]
    public void Widgets_follow_without_a_follower_component()
    {
        _ = new GameObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        var thing = new GameObject("thing").Transform;
        thing.Position = new(1, 2, 10);
        var widget = UITexture.Create(game.Windows.GameObject);
        // In this mode the widget takes the target's position in the world, not its place on the
        // screen.
        UIFollowTarget.Create(widget.Transform, thing, threeDMode: true);
        game.Step(2);
        Assert.Null(widget.Get<UIFollowTarget>());
        Assert.Equal(0, Vector3.Distance(thing.Position, widget.Transform.Position), tolerance: 0.01f);
    }

    /// <summary>
    /// An orthographic camera projects points behind it to ordinary screen positions, so X and Y
    /// cannot tell that the target is out of sight. Its depth has to decide.
    /// </summary>
    [Theory]
    [InlineData(10, 0)]
    [InlineData(-10, -100000)]
    public void A_target_behind_an_orthographic_camera_is_out_of_sight(float targetZ, float followerZ)
    {
        new GameObject("eye") { Tag = "MainCamera" }.Add<Camera>().Orthographic = true;
        var thing = new GameObject("thing").Transform;
        thing.Position = new(1, 2, targetZ);
        var mark = new GameObject("mark", game.Windows.Transform);
        UIFollowTarget.Create(mark.Transform, thing);
        game.Step(2);
        Assert.Equal(followerZ, mark.Transform.Position.Z, tolerance: 1);
    }
}
