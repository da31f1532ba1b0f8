/*
 * Drives a UIButton on a simulated screen with fingers, a mouse and keys, and checks which
 * callbacks it reports, in what order, and at which scale it ends. The constructor builds one
 * button, 100 by 100 and centred on the touch origin, and binds script functions that note their
 * own calls. Down, Up and the stage's Step then move input and time forward, and Heard returns the
 * notes. Reading Heard also empties it, so an assertion covers what happened since the previous
 * read. Frame counts matter as much as input, because a springing button clicks some frames after
 * its release.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class ButtonTests : IDisposable
{
    /// <summary>
    /// A power of two is exact in binary, so repeated steps add up without rounding: 64 frames are
    /// one second, 8 frames are 0.125 s.
    /// </summary>
    const double Frame = 1 / 64.0;

    readonly TouchScreen screen = new();
    readonly UIButton button;

    public ButtonTests()
    {
        // ResCommon is static and outlives a test. It must be cleared before the button is
        // created, or a pool set elsewhere could supply that button.
        ResCommon.mInstance = null;
        // Notes join their arguments with a comma, so a click on "ok" is noted as "any,ok" and
        // then "click". Nothing here binds OverallOnClickCall; it is reached by its global name,
        // while the other four are bound below.
        screen.Scripts.Run("""
            function click(go) hear('click') end
            function press(go) hear('press') end
            function release(go) hear('release') end
            function sound(go) hear('sound') end
            function OverallOnClickCall(go) hear('any', go.Name) end
            """);
        button = UIButton.Create("ok", screen.Panel.GameObject, "", "", "", 100, 100, true)!;
        button.BindClickEvent(screen.Function("click"));
        button.BindPressEvent(screen.Function("press"));
        button.BindReleaseEvent(screen.Function("release"));
        button.BindPlaySoundEvent(screen.Function("sound"));
        screen.Stage.Step(2, Frame);
    }

    public void Dispose()
    {
        screen.Dispose();
        // Drops the getButtonFromPool hook that the pooled case installs on the shared instance.
        ResCommon.mInstance = null;
    }

    /// <summary>
    /// Puts the first finger down at x, counted from the button's centre, and runs one frame so
    /// that the press has been handled on return. That frame counts in the timings: Down followed
    /// by Step(8) makes nine frames of shrinking.
    /// </summary>
    void Down(float x = 0)
    {
        screen.TouchDown(x, 0);
        screen.Stage.Step(1, Frame);
    }

    /// <summary>
    /// Lifts the first finger where it was last moved to and runs one frame. A springing button has
    /// noted "release" by then, but not yet its click.
    /// </summary>
    void Up()
    {
        screen.Window.TouchUp();
        screen.Stage.Step(1, Frame);
    }

    /// <summary>
    /// Returns the notes since the last read and clears them. Read it once per check and keep the
    /// result if it is needed twice; a bare read discards old notes.
    /// </summary>
    string[] Heard => screen.Scripts.Heard;

    [Fact]
    public void A_button_shrinks_springs_back_and_clicks_when_it_is_at_rest()
    {
        Down();
        screen.Stage.Step(8, Frame);
        Assert.True(Vector3.Distance(new(0.9f, 0.9f, 1), button.Transform.LocalScale) < 0.001f);
        Assert.Equal(["sound", "press"], Heard);

        // The release starts a spring that overshoots full size before it settles. The loop
        // samples the scale before each step and keeps the peak, which has to lie between 1.05 and
        // 1.1.
        Up();
        float widest = 0;
        for (int i = 0; i < 11; i++)
        {
            widest = Math.Max(widest, button.Transform.LocalScale.X);
            screen.Stage.Step(1, Frame);
        }
        // Twelve frames after the release the click is still pending. It arrives within the next
        // four, once the scale is back at exactly one.
        Assert.Equal(["release"], Heard);
        Assert.InRange(widest, 1.05f, 1.1f);
        screen.Stage.Step(4, Frame);
        Assert.Equal(["any,ok", "click"], Heard);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    [Fact]
    public void Quick_taps_are_all_delivered()
    {
        for (int i = 0; i < 3; i++) { Down(); Up(); }
        // A new press delivers the click still pending from the tap before it. Taps two and three
        // therefore flush clicks one and two, and the third waits for the spring to end.
        Assert.Equal(2, Heard.Count(note => note == "click"));
        screen.Stage.Step(20, Frame);
        Assert.Equal(["any,ok", "click"], Heard);
    }

    /// <summary>
    /// With no spring to wait for, the click is noted ahead of the release, within the same Up.
    /// Clearing isReaponseClose also keeps the "any" note away; a test that calls DisableScale
    /// alone still hears it.
    /// </summary>
    [Fact]
    public void Without_its_spring_a_button_clicks_at_once()
    {
        button.DisableScale();
        button.isReaponseClose = false;
        Down();
        Up();
        Assert.Equal(["sound", "press", "click", "release"], Heard);
    }

    /// <summary>
    /// At 45 the finger is still on the button, whose half width is 50, so it is the distance
    /// travelled that rules the click out. Coming back to 20 before lifting does not restore it.
    /// </summary>
    [Fact]
    public void A_drag_is_no_click()
    {
        Down();
        screen.TouchMove(45, 0);
        screen.Stage.Step(1, Frame);
        screen.TouchMove(20, 0);
        screen.Stage.Step(1, Frame);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release"], Heard);
    }

    /// <summary>
    /// The distance a mouse may move grows with the DPI: 16 pixels at 192 equal 8 at 96 and click,
    /// while 24 at 192 equal 12 at 96 and do not.
    /// </summary>
    [Theory]
    [InlineData(96, 8, true), InlineData(96, 12, false)]
    [InlineData(192, 16, true), InlineData(192, 24, false)]
    public void A_click_may_move_the_mouse_as_far_on_a_sharp_screen_as_on_any_other(int dpi, int pixels, bool clicks)
    {
        screen.Window.SetDpi(dpi);
        screen.MouseTo(0, 0);
        screen.Window.MouseDown();
        screen.Stage.Step(1, Frame);
        screen.MouseTo(pixels, 0);
        screen.Window.MouseUp();
        screen.Stage.Step(20, Frame);
        Assert.Equal(clicks, Heard.Contains("click"));
    }

    [Fact]
    public void A_finger_that_slowly_leaves_a_held_button_does_not_click_it()
    {
        Down(40);
        // Holds for 70 frames, about 1.1 s, before moving. The finger then creeps 2 units per
        // frame from 40 to 78, passing the edge at 50, so no single step is large and the place of
        // release has to decide.
        screen.Stage.Step(70, Frame);
        for (int x = 40; x < 80; x += 2)
        {
            screen.TouchMove(x, 0);
            screen.Stage.Step(1, Frame);
        }
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release"], Heard);
    }

    /// <summary>
    /// A shrunken button must go on accepting the area it had when it was pressed. At scale 0.9 a
    /// half width of 50 becomes 45 and one of 150 becomes 135, yet a release at 49 or 149 still
    /// clicks.
    /// </summary>
    [Theory]
    [InlineData(100)]
    [InlineData(300)]
    public void The_edge_of_a_button_that_has_shrunk_under_the_finger_still_clicks(int touchArea)
    {
        // Keeps the collider at the size given on the next line; the 300 case needs a touch area
        // wider than the 100 wide sprite.
        button.sprite!.autoResizeBoxCollider = false;
        button.Get<BoxCollider>()!.Size = new(touchArea, 100, 0);
        UIEventListener.Get(button.GameObject).onClick += _ => screen.Scripts.Run("hear('listener')");
        int edge = touchArea / 2;
        Down(edge - 2);
        screen.Stage.Step(8, Frame);
        // For the 100 wide area this point, 43, lies inside the shrunken half width of 45; for the
        // 300 wide one, 143 already lies outside 135. The next move ends outside the shrunken area
        // in both cases.
        screen.TouchMove(edge - 7, 5);
        screen.Stage.Step(1, Frame);
        screen.TouchMove(edge - 1, 5);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release", "listener", "any,ok", "click"], Heard);
    }

    /// <summary>
    /// Neighbours at -80 and 80 reach 30 units into the middle button's edge zone, from 30 to 50 on
    /// the right. The finger lands at 53, on the neighbour alone, and jitters to 45, where both lie
    /// under it. The click belongs to the button that was pressed.
    /// </summary>
    [Theory]
    [InlineData(-80)]
    [InlineData(80)]
    public void A_button_that_overlaps_its_neighbours_clicks_under_a_jittering_finger(int place)
    {
        UIButton[] buttons = [button, .. ((int[])[-80, 80]).Select(x =>
        {
            var neighbour = UIButton.Create("neighbour", screen.Panel.GameObject, "", "", "", 100, 100, true)!;
            neighbour.Transform.LocalPosition = new(x, 0, 0);
            return neighbour;
        })];
        // Equal depths leave no front button in the overlap, so depth cannot settle which one the
        // finger is on.
        foreach (var each in buttons) each.depth = 1;
        screen.Stage.Step(2, Frame);
        var clicked = buttons.Single(each => each.Transform.LocalPosition.X == place);
        clicked.BindClickEvent(screen.Function("click"));
        int edge = 50 * Math.Sign(place);
        Down(edge + Math.Sign(place) * 3);
        screen.TouchMove(edge - Math.Sign(place) * 5, 0);
        Up();
        screen.Stage.Step(20, Frame);
        // The neighbour has just its click bound, whereas the middle button would note "sound" and
        // "press". Their absence shows that the middle one was never pressed.
        Assert.Equal(["any,neighbour", "click"], Heard);
    }

    [Fact]
    public void A_bound_key_clicks_a_button_only_while_that_is_enabled()
    {
        button.GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Space;
        button.isEnabled = false;
        screen.Window.Press(KeyCode.Space);
        screen.Stage.Step(20, Frame);
        // Also empties the notes, so the click found below can come just from the second key
        // press.
        Assert.Empty(Heard);
        button.isEnabled = true;
        screen.Window.Press(KeyCode.Space);
        screen.Stage.Step(20, Frame);
        Assert.Contains("click", Heard);
    }

    /// <summary>
    /// The press callback changes the button while the finger is still down. Losing its enabled
    /// state or its alpha in the middle of a press must not cost the click that the press began.
    /// </summary>
    [Theory]
    [InlineData("go:Get('UIButton').isEnabled = false")]
    [InlineData("TweenAlpha.Begin(go, 0, 0)")]
    public void A_button_that_its_press_callback_disables_or_fades_out_still_clicks_under_a_jittering_finger(string change)
    {
        screen.BindScripts();
        screen.Scripts.Run($"function press(go) {change} end");
        // Running the script assigned a new function to the global name press, so the button is
        // bound again to get that one. It notes nothing, which is why the assertion looks for the
        // click alone.
        button.BindPressEvent(screen.Function("press"));
        Down();
        screen.TouchMove(5, 5);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Contains("click", Heard);
    }

    /// <summary>
    /// A faded button still has to judge where the finger is. With inside = 5 the release is at 45,
    /// within the half width of 50, and clicks; with -5 it is at 55 and does not.
    /// </summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(-5, false)]
    public void A_button_that_its_press_callback_fades_out_clicks_only_while_the_finger_is_on_it(int inside, bool clicks)
    {
        screen.BindScripts();
        screen.Scripts.Run("function press(go) TweenAlpha.Begin(go, 0, 0) end");
        button.BindPressEvent(screen.Function("press"));
        Down(47);   // a longer way would be a drag
        screen.TouchMove(50 - inside, 5);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(clicks, Heard.Contains("click"));
    }

    /// <summary>
    /// The shrinking comes from UIButtonScale here, not from the button's own spring. At 0.8 the
    /// half width falls from 50 to 40, so the release at 43 is outside the visible button but
    /// inside the area that was pressed.
    /// </summary>
    [Fact]
    public void The_edge_of_a_button_that_another_component_shrinks_still_clicks()
    {
        button.DisableScale();
        button.GameObject.Add<UIButtonScale>().pressed = new(0.8f);
        screen.Stage.Step(2, Frame);
        Down(48);
        screen.Stage.Step(20, Frame);
        Assert.Equal(0.8f, button.Transform.LocalScale.X, 0.001f);
        screen.TouchMove(43, 5);
        screen.Stage.Step(1, Frame);
        Up();
        // No frames are run after Up, because DisableScale has removed the spring the click would
        // wait for.
        Assert.Contains("click", Heard);
    }

    /// <summary>
    /// The area spans 200 to 400 and hands its presses on to "ok", either by a script listener or
    /// by UIForwardEvents. The object under the finger is then the area, so a release at 320
    /// clicks, while one at 0 does not, although the button itself lies there.
    /// </summary>
    [Theory]
    [InlineData("UIEventListener.Get(area).on_press = function(_, down) ok:Send('OnPress', down) end")]
    [InlineData("local forward = area:Add('UIForwardEvents') forward.target = ok forward.onPress = true")]
    public void A_button_that_gets_its_presses_from_another_object_clicks_when_they_end_there(string passOn)
    {
        screen.BindScripts();
        screen.Area("area", 300, 0, 200, 200);
        screen.Stage.Step(2, Frame);
        // The locals and passOn run as one chunk, so the inline snippets can use area and ok
        // directly.
        screen.Scripts.Run($"local area, ok = EbonEngine.GameObject.Find('area'), EbonEngine.GameObject.Find('ok') {passOn}");
        foreach (int end in (int[])[320, 0])
        {
            Down(300);
            screen.Stage.Step(8, Frame);
            screen.TouchMove(end, 0);
            Up();
            screen.Stage.Step(20, Frame);
            Assert.Equal(["sound", "press", "release", .. end == 0 ? (string[])[] : ["any,ok", "click"]], Heard);
        }
    }

    /// <summary>
    /// A second finger, mouse button 1 and the Return key go down and up while the first finger
    /// holds. None of them may add a press, end the one in progress or click; the release and the
    /// click follow the first finger.
    /// </summary>
    [Fact]
    public void Only_the_first_of_several_pointers_on_a_button_clicks_and_not_before_it_is_released()
    {
        Down();
        screen.TouchDown(20, 0, finger: 1);
        screen.Window.MouseMove(640, 360);
        screen.Window.MouseDown(1);
        screen.Window.KeyDown(KeyCode.Return);
        screen.Stage.Step(2, Frame);
        screen.Window.MouseUp(1);
        screen.Window.KeyUp(KeyCode.Return);
        screen.Window.TouchUp(1);
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press"], Heard);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["release", "any,ok", "click"], Heard);
    }

    /// <summary>
    /// The first finger leaves first, and the press lives on in the second. Twenty frames between
    /// them would be enough for a spring to finish and click, so that case would expose a button
    /// that had let go too early.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(20)]
    public void Two_fingers_on_a_button_are_one_press_until_the_last_one_is_lifted(int framesBetween)
    {
        Down();
        screen.TouchDown(20, 0, finger: 1);
        screen.Stage.Step(2, Frame);
        screen.Window.TouchUp();
        screen.Stage.Step(framesBetween, Frame);
        Assert.Equal(["sound", "press"], Heard);
        screen.Window.TouchUp(finger: 1);
        screen.Stage.Step(20, Frame);
        Assert.Equal(["release", "any,ok", "click"], Heard);
    }

    [Fact]
    public void A_finger_that_a_key_joins_clicks_once_and_so_does_a_key_that_a_finger_joins()
    {
        button.GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Space;
        foreach (bool keyFirst in (bool[])[true, false])
        {
            if (keyFirst) screen.Window.KeyDown(KeyCode.Space);
            Down();
            if (!keyFirst) screen.Window.KeyDown(KeyCode.Space);
            screen.Stage.Step(2, Frame);
            // Releases the pointer that joined last first: for keyFirst the finger goes up and
            // then the key, otherwise the key and then the finger. Both releases together must
            // give one click.
            foreach (bool isKey in (bool[])[!keyFirst, keyFirst])
            {
                if (isKey) screen.Window.KeyUp(KeyCode.Space);
                else Up();
                screen.Stage.Step(20, Frame);
            }
            Assert.Equal(1, Heard.Count(static note => note == "click"));
        }
    }

    /// <summary>
    /// The 500 by 500 area at depth 50 appears over the button during the press, so the finger ends
    /// on the window. The release is still reported, to close the press, but no click follows.
    /// </summary>
    [Fact]
    public void A_held_button_that_a_window_has_covered_does_not_click()
    {
        Down();
        screen.Area("window", 0, 0, 500, 500, depth: 50);
        screen.TouchMove(10, 0);
        screen.Stage.Step(2, Frame);
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release"], Heard);
    }

    /// <summary>
    /// Losing the window focus ends the key press without a KeyUp. That counts as a release, not as
    /// a click.
    /// </summary>
    [Fact]
    public void A_bound_key_that_is_cut_off_does_not_click()
    {
        button.GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Space;
        screen.Window.KeyDown(KeyCode.Space);
        screen.Stage.Step(2, Frame);
        screen.Window.SetFocus(false);
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release"], Heard);
    }

    [Fact]
    public void A_click_that_destroys_the_button_ends_its_press()
    {
        // Without the spring the click runs inside Up, before the release. Once close has
        // destroyed the button, no "release" can follow, which the expected list confirms.
        button.DisableScale();
        screen.Scripts.Run("function close(go) hear('close') go:DestroyNow() end");
        button.BindClickEvent(screen.Function("close"));
        Down();
        Up();
        Assert.Equal(["sound", "press", "any,ok", "close"], Heard);
        // The field still holds its reference, so this relies on the engine's own equality, which
        // treats a destroyed object as null. Assert.Null would compare the reference and fail.
        Assert.True(button == null);
    }

    [Fact]
    public void A_disabled_button_gets_no_events_and_a_hidden_one_keeps_no_pending_click()
    {
        Down();
        Up();
        // Hides the button while the click of the tap above is still pending. A later press
        // normally delivers such a click, so the Down after reactivation has to note "sound" and
        // "press" alone.
        button.GameObject.Active = false;
        screen.Stage.Step(2, Frame);
        button.GameObject.Active = true;
        Assert.Equal(["sound", "press", "release"], Heard);
        Down();
        Assert.Equal(["sound", "press"], Heard);
        Up();
        screen.Stage.Step(20, Frame);
        // Throws away the notes of the second tap so that the disabled part starts from nothing.
        _ = Heard;

        button.isEnabled = false;
        Assert.False(button.Get<BoxCollider>()!.Enabled);
        Down();
        Up();
        Assert.Equal([], Heard);
    }

    /// <summary>
    /// A requested size of 0 by 0 gives a 100 by 100 button. Setting the button's depth moves the
    /// sprite to that value and the label to one more, 10 and 11 here, so that the text stays in
    /// front.
    /// </summary>
    [Fact]
    public void The_label_depth_is_one_above_its_button()
    {
        var named = UIButton.Create("named", screen.Panel.GameObject, "", "", "Go", 0, 0, false)!;
        Assert.Equal((100, 100, "Go"), (named.sprite!.width, named.sprite.height, named.label!.text));
        named.depth = 10;
        Assert.Equal((10, 11), (named.sprite.depth, named.label.depth));
    }

    /// <summary>
    /// Both ways of reusing a button must keep the text one depth in front of it: taking one from
    /// the pool through Create, and cloning one and setting its depth afterwards.
    /// </summary>
    [Theory]
    [InlineData("pooled")]
    [InlineData("copied")]
    public void A_text_is_drawn_in_front_of_a_button_whose_depth_was_set_first(string origin)
    {
        var ready = UIButton.Create(screen.Panel.GameObject)!;
        ready.label!.text = "";
        if (origin == "pooled") ResCommon.instance.getButtonFromPool = () => ready;
        else ready = ready.GameObject.Clone(screen.Panel.Transform).Get<UIButton>()!;
        var made = origin == "pooled" ? UIButton.Create("buy", screen.Panel.GameObject, "", "", "", 100, 100, true)! : ready;
        if (origin == "copied") made.depth = 20;
        Assert.Equal(made.depth + 1, made.GameObject.GetInChildren<UILabel>()!.depth);
    }

    /// <summary>
    /// A script's tween takes the scale over from the button. The spring must not pull it back to
    /// one on release, yet the click must still arrive.
    /// </summary>
    [Fact]
    public void A_scripts_tween_during_a_press_ends_where_the_script_wants()
    {
        Down();
        screen.Stage.Step(2, Frame);
        TweenScale.Begin(button.GameObject, 0.2f, new(1.5f));
        screen.Stage.Step(2, Frame);
        Up();
        screen.Stage.Step(40, Frame);
        Assert.Equal(new Vector3(1.5f), button.Transform.LocalScale);
        Assert.Contains("click", Heard);
    }

    /// <summary>
    /// Running or waiting script tweens must not hold back a click or spoil the final size. The
    /// times turn into whole frames: 0.3 s gives 19, which is inside the one second delay, and 2 s
    /// gives 128, after that tween has ended. Two arrivals mean one each from AddOnFinished and
    /// onFinishedCallBack.
    /// </summary>
    [Theory]
    [InlineData("local t = TweenScale.Begin(go, 0.5, big) t.style = 2 t:AddOnFinished(arrive)", 0.3, 0)]
    [InlineData("local t = TweenScale.Begin(go, 0.1, big) t.delay = 1 t:AddOnFinished(arrive) t.onFinishedCallBack = arrive", 2, 2)]
    [InlineData("local t = TweenScale.Begin(go, 0.1, big) t.delay = 1 t:AddOnFinished(arrive) t.onFinishedCallBack = arrive", 0.3, 2)]
    public void A_button_that_a_script_has_animated_clicks_like_any_other(string animate, double secondsBefore, int arrivals)
    {
        screen.BindScripts();
        screen.Scripts.Run($"local go, big = EbonEngine.GameObject.Find('UI Root/ok'), Vector3.New(1.2, 1.2, 1) function arrive() hear('arrived') end {animate}");
        screen.Stage.Step((int)(secondsBefore / Frame), Frame);
        // Collects the notes across reads, because the totals below run over both taps while each
        // read of Heard empties it.
        List<string> heard = [.. Heard];
        for (int tap = 0; tap < 2; tap++)
        {
            Down();
            screen.Stage.Step(10, Frame);
            Up();
            screen.Stage.Step(20, Frame);
            heard.AddRange(Heard);
            // In the third case the first check comes 51 frames, about 0.8 s, after the tween was
            // begun, before its delay is over. Both arrivals are expected by then, so the tap must
            // bring the waiting tween to its end, and the second tap must not report it again.
            Assert.Equal((tap + 1, arrivals), (heard.Count(static note => note == "click"), heard.Count(static note => note == "arrived")));
        }
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    /// <summary>
    /// The click callback starts its own scale tween with an end handler that notes the scale. The
    /// note "2" after each tap shows that the handler runs once, at the tween's target, and not
    /// early because of the button's own animation.
    /// </summary>
    [Fact]
    public void An_animation_that_each_click_begins_reports_its_own_end()
    {
        screen.BindScripts();
        screen.Scripts.Run("function click(go) TweenScale.Begin(go, 0.2, Vector3.New(2, 2, 1)):SetOnFinished(function() hear(go.Transform.LocalScale.x) end) end");
        button.BindClickEvent(screen.Function("click"));
        for (int tap = 0; tap < 2; tap++)
        {
            Down();
            Up();
            screen.Stage.Step(40, Frame);
            Assert.Equal(["sound", "press", "release", "any,ok", "2"], Heard);
        }
    }

    /// <summary>
    /// The button sits inside the window whose tweens it plays with includeChildren, so its own
    /// scale animation is within reach of that search. The click must hide the window without
    /// replaying that animation or changing the button's size.
    /// </summary>
    [Theory]
    [InlineData(0)]   // the window has no tween of its own
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    public void A_button_that_plays_the_tweens_of_its_window_clicks_and_keeps_its_size(float seconds)
    {
        var window = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject).GameObject;
        button.Transform.SetParent(window.Transform, keepWorld: false);
        if (seconds > 0)
        {
            window.Add<TweenAlpha>().from = 0;
            window.Get<TweenAlpha>()!.duration = seconds;
        }
        var play = button.GameObject.Add<UIPlayTween>();
        play.tweenTarget = window;
        play.includeChildren = true;
        play.playDirection = AnimationOrTween.Direction.Reverse;
        play.disableWhenFinished = AnimationOrTween.DisableCondition.DisableAfterReverse;
        screen.Stage.Step(40, Frame);
        Down();
        screen.Stage.Step(10, Frame);
        Up();
        screen.Stage.Step(40, Frame);
        Assert.Contains("click", Heard);
        Assert.False(window.Active);

        window.Active = true;
        // Play(false) runs against the Reverse direction set above, thus forward: the window stays
        // active and ends at full alpha.
        play.Play(false);
        screen.Stage.Step(40, Frame);
        Assert.Equal((true, 1, Vector3.One), (window.Active, window.Get<UIPanel>()!.alpha, button.Transform.LocalScale));
    }

    /// <summary>
    /// The button is hidden either while it is held, so that the finger lifts unseen, or during the
    /// spring after release. Both must drop the pending click and restore the size on return. The
    /// third case also plays the button's tweens straight away, which must not revive the
    /// interrupted one.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(false, true)]
    public void A_button_hidden_before_it_is_at_rest_returns_at_full_size_without_a_click(bool released, bool playsTweens = false)
    {
        Down();
        screen.Stage.Step(8, Frame);
        if (released) Up();
        button.GameObject.Active = false;
        if (!released) Up();
        screen.Stage.Step(20, Frame);
        button.GameObject.Active = true;
        if (playsTweens) button.GameObject.Add<UIPlayTween>().Play(true);
        else Assert.Equal(Vector3.One, button.Transform.LocalScale);
        screen.Stage.Step(20, Frame);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
        Assert.DoesNotContain("click", Heard);
    }

    /// <summary>
    /// The finger travels 95 units in 19 frames. The hold delay of 0.05 s is a little over three
    /// frames, so it passes during the movement.
    /// </summary>
    [Theory]
    [InlineData(UIDragDropItem.Restriction.None)]
    [InlineData(UIDragDropItem.Restriction.PressAndHold)]
    public void Dragging_a_copy_off_a_button_does_not_click_it(UIDragDropItem.Restriction restriction)
    {
        var item = button.GameObject.Add<UIDragDropItem>();
        item.cloneOnDrag = true;
        item.restriction = restriction;
        item.pressAndHoldDelay = 0.05f;
        Down();
        for (int i = 1; i < 20; i++)
        {
            screen.TouchMove(i * 5, 0);
            screen.Stage.Step(1, Frame);
        }
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(["sound", "press", "release"], Heard);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    /// <summary>
    /// The clone is taken in the middle of an animation, five frames into the shrinking or one
    /// frame into the spring. It must not inherit the press and has to reach full size even while
    /// the original is still held.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_copy_of_a_pressed_button_is_at_rest(bool released)
    {
        Down();
        screen.Stage.Step(4, Frame);
        if (released) Up();
        var copy = button.GameObject.Clone(screen.Panel.Transform);
        screen.Stage.Step(20, Frame);
        Assert.Equal(Vector3.One, copy.Transform.LocalScale);
    }

    /// <summary>
    /// The second Down delivers the first tap's pending click, and that click removes or disables
    /// the button. The press that triggered it must then find no button, which leaves one press and
    /// one click.
    /// </summary>
    [Theory]
    [InlineData("go.Active = false")]
    [InlineData("go.Transform.Parent.GameObject.Active = false")]
    [InlineData("go:Get('UIButton').isEnabled = false")]
    public void A_second_tap_on_a_button_that_its_click_takes_away_is_none(string takeAway)
    {
        screen.BindScripts();
        var page = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject).GameObject;
        // Gives the button a parent of its own, so that the script can hide the parent without
        // hiding the whole panel.
        button.Transform.SetParent(page.Transform, keepWorld: false);
        screen.Scripts.Run($"function click(go) hear('click') {takeAway} end");
        button.BindClickEvent(screen.Function("click"));
        screen.Stage.Step(2, Frame);
        Down();
        Up();
        Down();
        Up();
        screen.Stage.Step(20, Frame);
        page.Active = button.GameObject.Active = true;
        screen.Stage.Step(20, Frame);
        Assert.Equal(["press", "click"], Heard.Where(static note => note is "press" or "click"));
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    /// <summary>
    /// DisableScale comes while the button is at 0.9. With the animation gone, the release still
    /// has to bring the scale back to one, also when a second finger taps in between or a key holds
    /// the button.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_button_whose_animation_is_switched_off_while_it_is_held_returns_to_full_size(bool pressedAgain, bool isHeldByKey)
    {
        button.GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Space;
        if (isHeldByKey) screen.Window.KeyDown(KeyCode.Space);
        else Down();
        screen.Stage.Step(8, Frame);
        button.DisableScale();
        if (pressedAgain)
        {
            screen.TouchDown(10, 0, finger: 1);
            screen.Stage.Step(1, Frame);
            screen.Window.TouchUp(finger: 1);
        }
        if (isHeldByKey) screen.Window.KeyUp(KeyCode.Space);
        else Up();
        screen.Stage.Step(20, Frame);
        Assert.Contains("click", Heard);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    /// <summary>
    /// Positions are absolute, so the totals are 300 in one jump, 200 in steps of 5, and 20 in
    /// steps of 5. A single step of 5 cannot tell the last two apart; the whole distance from the
    /// press does.
    /// </summary>
    [Theory]
    [InlineData(1, 300, false)]
    [InlineData(40, 5, false)]
    [InlineData(4, 5, true)]
    public void A_finger_that_moves_away_does_not_click_and_one_that_jitters_does(int moves, float pixels, bool clicks)
    {
        Down();
        for (int i = 1; i <= moves; i++)
        {
            screen.TouchMove(i * pixels, 0);
            screen.Stage.Step(1, Frame);
        }
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Equal(clicks, Heard.Contains("click"));
    }

    /// <summary>
    /// The first tap on a list that moves, by momentum or by a spring, serves to stop it. The
    /// second finds the list at rest and clicks.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_press_that_stops_a_moving_list_does_not_click_the_button_under_it(bool springs)
    {
        var view = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject).GameObject.Add<UIScrollView>();
        button.GameObject.Add<UIDragScrollView>().scrollView = view;
        screen.Stage.Step(2, Frame);
        if (springs) SpringPanel.Begin(view.GameObject, new(30, 0, 0), 10);
        else view.currentMomentum = new(0.1f, 0, 0);
        Down();
        Up();
        screen.Stage.Step(20, Frame);
        Assert.DoesNotContain("click", Heard);

        Down();
        Up();
        screen.Stage.Step(20, Frame);
        Assert.Contains("click", Heard);
    }
}
