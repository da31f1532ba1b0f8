/*
 * These tests cover the tweens and springs that move, fade, resize and colour objects, from the
 * bare easing curves to tweens played by a button. A test starts a tween, usually through a static
 * Begin, steps the stage by frames of a chosen length, and compares the state with the time that
 * has passed. Callbacks write into a list of the test class, while notes from scripts and input go
 * into separate lists of the screen. Frame lengths are chosen so that an end falls between two
 * checks, and the number of frames matters as much as their sum.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class TweenTests : IDisposable
{
    readonly TouchScreen screen = new();
    readonly List<string> heard = [];

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// The object hangs below the panel but is no widget, so it suits tweens that need just a
    /// transform.
    /// </summary>
    GameObject AddObject(string name = "moved") => new(name, screen.Panel.Transform);

    [Fact]
    public void Every_easing_leads_from_the_beginning_to_the_end()
    {
        foreach (var type in Enum.GetValues<TweenType>())
        {
            // The tolerance is needed because the exponential curves miss their ends slightly:
            // Expo_EaseInOut begins at 0.00048828125 and not at 0.
            Assert.InRange(Tween.tweenTo(0, type), -0.002f, 0.002f);
            Assert.InRange(Tween.tweenTo(1, type), 0.998f, 1.002f);
        }
    }

    /// <summary>
    /// None and TWEEN_EASING_MAX share the curve of a half cosine: (1 - cos(π / 4)) / 2 = 0.1464466
    /// at a quarter of the time. Bounce_EaseOut is checked at 0.5 and 0.8, which fall into
    /// different bounces.
    /// </summary>
    [Theory]
    [InlineData(TweenType.None, 0.25f, 0.1464466f)]
    [InlineData(TweenType.TWEEN_EASING_MAX, 0.25f, 0.1464466f)]
    [InlineData(TweenType.Linear, 0.25f, 0.25f)]
    [InlineData(TweenType.Sine_EaseIn, 0.5f, 0.2928932f)]
    [InlineData(TweenType.Sine_EaseOut, 0.5f, 0.7071068f)]
    [InlineData(TweenType.Quad_EaseIn, 0.5f, 0.25f)]
    [InlineData(TweenType.Quad_EaseOut, 0.5f, 0.75f)]
    [InlineData(TweenType.Quad_EaseInOut, 0.25f, 0.125f)]
    [InlineData(TweenType.Cubic_EaseIn, 0.5f, 0.125f)]
    [InlineData(TweenType.Cubic_EaseOut, 0.5f, 0.875f)]
    [InlineData(TweenType.Cubic_EaseInOut, 0.25f, 0.0625f)]
    [InlineData(TweenType.Quart_EaseIn, 0.5f, 0.0625f)]
    [InlineData(TweenType.Quart_EaseOut, 0.5f, 0.9375f)]
    [InlineData(TweenType.Quart_EaseInOut, 0.25f, 0.03125f)]
    [InlineData(TweenType.Quint_EaseIn, 0.5f, 0.03125f)]
    [InlineData(TweenType.Quint_EaseOut, 0.5f, 0.96875f)]
    [InlineData(TweenType.Quint_EaseInOut, 0.75f, 0.984375f)]
    [InlineData(TweenType.Expo_EaseIn, 0.9f, 0.499f)]
    [InlineData(TweenType.Expo_EaseOut, 0.5f, 0.96875f)]
    [InlineData(TweenType.Expo_EaseInOut, 0, 0.00048828125f)]
    [InlineData(TweenType.Circ_EaseIn, 0.5f, 0.1339746f)]
    [InlineData(TweenType.Circ_EaseOut, 0.5f, 0.8660254f)]
    [InlineData(TweenType.Circ_EaseInOut, 0.25f, 0.0669873f)]
    [InlineData(TweenType.Elastic_EaseIn, 0.85f, -0.3535534f)]
    [InlineData(TweenType.Elastic_EaseOut, 0.15f, 1.3535534f)]
    [InlineData(TweenType.Elastic_EaseInOut, 0.25f, -0.0078125f)]
    [InlineData(TweenType.Back_EaseIn, 0.5f, -0.0876975f)]
    [InlineData(TweenType.Back_EaseOut, 0.5f, 1.0876975f)]
    [InlineData(TweenType.Back_EaseInOut, 0.25f, -0.0996818f)]
    [InlineData(TweenType.Bounce_EaseIn, 0.5f, 0.234375f)]
    [InlineData(TweenType.Bounce_EaseOut, 0.5f, 0.765625f)]
    [InlineData(TweenType.Bounce_EaseOut, 0.8f, 0.94f)]
    [InlineData(TweenType.Bounce_EaseInOut, 0.25f, 0.1171875f)]
    public void Easings_have_their_known_values(TweenType type, float time, float value)
    {
        Assert.Equal(value, Tween.tweenTo(time, type), 0.0001f);
        // These curves are symmetrical about their middle, so one listed value checks both halves:
        // Quad_EaseInOut gives 0.125 at 0.25 and must give 0.875 at 0.75.
        if (type.ToString().EndsWith("InOut")) Assert.Equal(1 - value, Tween.tweenTo(1 - time, type), 0.0001f);
    }

    [Fact]
    public void A_tween_moves_its_object_and_then_runs_each_callback_once()
    {
        screen.Scripts.Run("function finished() hear('script') end");
        var receiver = AddObject("receiver").Add<Receiver>();
        var tween = TweenPosition.Begin(AddObject(), 1, new(100, 0, 0))!;
        tween.method = TweenType.Linear;
        // The script's note goes into the scripts' own list, so its order among the other
        // callbacks is not checked here.
        tween.onFinishedCallBack = screen.Function("finished");
        tween.onfinishedDelegate = () => heard.Add($"delegate at {tween.Transform.LocalPosition.X}");
        tween.AddOnFinished(() => heard.Add("list"));
        tween.eventReceiver = receiver.GameObject;
        // The receiver's method is found by this name, and it is given the tween as its argument.
        tween.callWhenFinished = "OnArrival";
        tween.onfinishedCallBack = forward => heard.Add($"forward {forward}");

        screen.Stage.Step(2, 0.25);
        // Two frames of 0.25 seconds are half of the duration, and the linear curve makes that
        // half of the way.
        Assert.Equal(50, tween.Transform.LocalPosition.X, 0.01f);
        Assert.Empty(heard);
        screen.Stage.Step(2, 0.4);
        // The time has run to 1.3 seconds, but the position stops at the target, and it is already
        // there when the delegate runs.
        Assert.Equal(100, tween.Transform.LocalPosition.X);
        Assert.Equal(["script"], screen.Scripts.Heard);
        Assert.Equal(["delegate at 100", "list", "forward True"], heard);
        Assert.Equal([tween], receiver.Arrived);
        Assert.False(tween.Enabled);

        heard.Clear();
        // The listeners stay registered after the first end, so the way back calls them again, now
        // with false for the direction.
        tween.PlayReverse();
        screen.Stage.Step(4, 0.3);
        Assert.Equal(0, tween.Transform.LocalPosition.X);
        Assert.Equal(["delegate at 0", "list", "forward False"], heard);
    }

    [Fact]
    public void Ping_pong_reverses_at_the_ends()
    {
        var tween = TweenPosition.Begin(AddObject(), 1, new(100, 0, 0))!;
        tween.method = TweenType.Linear;
        tween.style = UITweener.Style.PingPong;
        screen.Stage.Step(2, 0.625);
        // 1.25 seconds have passed: one whole way forward and a quarter of the way back, 1 - 0.25
        // = 0.75.
        Assert.Equal(0.75f, tween.tweenFactor, 0.0001f);
        Assert.Equal(AnimationOrTween.Direction.Reverse, tween.direction);
        screen.Stage.Step(1, 0.25);
        Assert.Equal(50, tween.Transform.LocalPosition.X, 0.01f);
        screen.Stage.Step(1, 0.75);
        // From 0.5 the factor would fall to 0.5 - 0.75 = -0.25, which is reflected at the start to
        // 0.25 and turns the direction forward.
        Assert.Equal(25, tween.Transform.LocalPosition.X, 0.01f);
        Assert.Equal(AnimationOrTween.Direction.Forward, tween.direction);
    }

    [Fact]
    public void A_loop_begins_anew_at_its_end()
    {
        var tween = TweenPosition.Begin(AddObject(), 1, new(100, 0, 0))!;
        tween.method = TweenType.Linear;
        tween.style = UITweener.Style.Loop;
        tween.AddOnFinished(() => heard.Add("finished"));
        screen.Stage.Step(9, 0.25);
        // Nine frames make 2.25 seconds, and two whole rounds drop out, which leaves a quarter of
        // the way. Passing an end does not count as finishing.
        Assert.Equal((25, true), (MathF.Round(tween.Transform.LocalPosition.X), tween.Enabled));
        Assert.Empty(heard);
    }

    /// <summary>
    /// Half a second of real time gives 0.5 if the speed is ignored, nothing at a speed of 0, and
    /// 0.5 * 0.5 = 0.25 at half speed.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 0.5f)]
    [InlineData(false, 0, 0)]
    [InlineData(false, 0.5f, 0.25f)]
    public void A_tween_follows_the_games_speed_if_it_is_told_to(bool ignoresSpeed, float speed, float factor)
    {
        var tween = TweenPosition.Begin(AddObject(), 1, new(100, 0, 0))!;
        tween.ignoreTimeScale = ignoresSpeed;
        Time.Scale = speed;
        screen.Stage.Step(2, 0.25);
        Assert.Equal(factor, tween.tweenFactor, 0.0001f);
    }

    [Fact]
    public void A_tween_of_zero_duration_finishes_at_once_without_callbacks()
    {
        var moved = AddObject();
        TweenPosition.Begin(moved, 1, Vector3.Zero)!.AddOnFinished(() => heard.Add("finished"));
        // Begin takes over the running tween together with its listener. With no duration the
        // target is set within the call, before any frame, and the listener stays silent.
        var tween = TweenPosition.Begin(moved, 0, new(7, 0, 0))!;
        Assert.Equal(7, moved.Transform.LocalPosition.X);
        screen.Stage.Step();
        Assert.Empty(heard);

        // Restarted with Play, it ends in the first frame after its delay.
        tween.delay = 0.3f;
        tween.from = new(3, 0, 0);
        tween.Play();
        screen.Stage.Step(1, 0.25);
        // A frame of 0.25 seconds is still within the delay of 0.3.
        Assert.Empty(heard);
        screen.Stage.Step(2, 0.25);
        Assert.Equal(["finished"], heard);
    }

    [Fact]
    public void Begin_reuses_only_tweens_without_a_group()
    {
        var moved = AddObject();
        // A group marks a tween that belongs to someone else, so Begin has to add its own beside
        // it and must find that one again on the next call.
        moved.Add<TweenScale>().tweenGroup = 2;
        var own = TweenScale.Begin(moved, 1, new(2));
        Assert.Equal(2, moved.GetAllInChildren<TweenScale>().Count);
        Assert.Same(own, TweenScale.Begin(moved, 1, new(3)));
        // Without an object there is nothing to add a tween to, and the result is null.
        Assert.Null(TweenScale.Begin(null, 1, new(3)));
    }

    [Fact]
    public void A_tween_that_throws_or_stops_another_does_not_keep_others_from_ticking_exactly_once()
    {
        var first = TweenPosition.Begin(AddObject("first"), 1, new(100, 0, 0))!;
        var stopped = TweenPosition.Begin(AddObject("stopped"), 1, new(100, 0, 0))!;
        // Its duration of 0.1 ends within the first frame of 0.25, so its callback runs while the
        // other tweens are being ticked.
        var failing = TweenPosition.Begin(AddObject("failing"), 0.1f, new(100, 0, 0))!;
        var last = TweenPosition.Begin(AddObject("last"), 1, new(100, 0, 0))!;
        last.method = TweenType.Linear;
        failing.onfinishedDelegate = () =>
        {
            // The tween that is stopped has already ticked in this frame, which is why it stays at
            // 0.25 below.
            stopped.Enabled = false;
            throw new InvalidOperationException("A listener fails");
        };
        // The exception is reported once and does not leave the step. The tween behind the failing
        // one still ticks, and its 0.25 shows that it ticked neither twice nor never.
        Assert.Single(screen.Stage.ErrorsOf(() => screen.Stage.Step(1, 0.25)));
        Assert.Equal(0.25f, first.tweenFactor, 0.0001f);
        Assert.Equal(0.25f, last.tweenFactor, 0.0001f);
        screen.Stage.Step(1, 0.25);
        Assert.Equal(0.5f, last.tweenFactor, 0.0001f);
        Assert.Equal(0.25f, stopped.tweenFactor, 0.0001f);
    }

    [Fact]
    public void Scripts_that_restart_a_tween_in_its_callback_are_called_at_each_end()
    {
        var tween = TweenScale.Begin(AddObject(), 0.1f, new(2))!;
        int played = 0;
        tween.onfinishedDelegate = () =>
        {
            // The first end restarts the tween in reverse and the second one forward; the third
            // leaves it finished. A restart inside the callback must not be undone when the tween
            // switches itself off at its end.
            if (++played < 3) tween.Play(played % 2 == 0);
        };
        screen.Stage.Step(10, 0.25);
        Assert.Equal(3, played);
    }

    [Fact]
    public void A_slow_fade_from_silence_is_heard_unless_the_game_has_stopped_the_sound()
    {
        var speaker = AddObject().Add<AudioSource>();
        // The clip lasts one second, shorter than the fade, so the speaker has to loop to be still
        // playing at the end.
        speaker.Clip = new AudioClip("sea", WaveFile.Encode(new short[8000], 8000));
        speaker.Clip.Load();
        // The clip loads in the background, and the test waits for it because a voice can be heard
        // only once its sound is there.
        Assert.True(SpinWait.SpinUntil(() => speaker.Clip.LoadState == AudioLoadState.Loaded, 60_000));
        speaker.Loop = true;
        speaker.Volume = 0;
        speaker.Play();
        Assert.Equal([1], HeardAfterFadeTo(1));
        // At volume 0 no voice is heard any more, yet the next fade must bring the sound back
        // without another Play.
        Assert.Empty(HeardAfterFadeTo(0));
        Assert.Equal([1], HeardAfterFadeTo(1));

        // After Stop the silence is the game's own wish, so a fade up must not start the speaker
        // again.
        speaker.Stop();
        Assert.Empty(HeardAfterFadeTo(0));
        Assert.Empty(HeardAfterFadeTo(1));

        Assert.Empty(HeardAfterFadeTo(0));
        speaker.Play();
        Assert.Equal([1], HeardAfterFadeTo(1));
        Assert.Empty(HeardAfterFadeTo(0));
        // The speaker is stopped while a fade already keeps it silent. The fade up has to tell
        // this from a silence that came from the volume alone.
        speaker.Stop();
        Assert.Empty(HeardAfterFadeTo(1));

        IEnumerable<float> HeardAfterFadeTo(float volume)
        {
            TweenVolume.Begin(speaker.GameObject, 2, volume);
            // 130 frames of a sixtieth are about 2.17 seconds, a little more than the fade of 2.
            screen.Stage.Step(130, 1 / 60.0);
            return screen.Stage.Sound.Heard.Select(static voice => voice.Volume);
        }
    }

    [Fact]
    public void A_blinking_sprite_gets_its_colour_back()
    {
        var sprite = PentoTools.AddChild<UISprite>(screen.Panel.GameObject);
        sprite.color = Color.Red;
        var tween = TweenBlink.Begin(sprite.GameObject, 1, Color.Blue)!;
        screen.Stage.Step(1, 0.5);
        // Halfway through, the colour must have left red; otherwise the check below would pass
        // without any blinking.
        Assert.NotEqual(Color.Red, sprite.color);
        // Switching the tween off in the middle gives back the colour from before and clears the
        // blink flag.
        tween.Enabled = false;
        Assert.Equal((Color.Red, false), (sprite.color, sprite.Blink));
    }

    [Fact]
    public void A_tween_to_a_value_that_is_no_number_changes_nothing()
    {
        var widget = screen.Area("widget", 0, 0);
        TweenAlpha.Begin(widget.GameObject, 0.2f, float.NaN);
        screen.Stage.Step(2, 0.2);
        Assert.Equal(1, widget.alpha);
        // A valid tween afterwards shows that the NaN has not stayed behind in the alpha or in the
        // reused tween.
        TweenAlpha.Begin(widget.GameObject, 0.2f, 0.5f);
        screen.Stage.Step(3, 0.2);
        Assert.Equal(0.5f, widget.alpha);

        SpringPosition.Begin(widget.GameObject, new(0, float.NaN, 0), 10);
        screen.Stage.Step();
        // The same holds for the spring: a NaN that had reached the position would spoil each
        // later step.
        SpringPosition.Begin(widget.GameObject, new(5, 0, 0), 10);
        screen.Stage.Step(200);
        Assert.Equal(new(5, 0, 0), widget.Transform.LocalPosition);
    }

    [Fact]
    public void A_bar_that_is_to_become_smaller_than_nothing_becomes_as_small_as_it_can()
    {
        var bar = screen.Area("bar", 0, 0);
        TweenWidth.Begin(bar, 0.2f, -10);
        // The height has no duration and is set at once, whereas the width gets there over frames.
        // Both stop at the smallest size, 2.
        TweenHeight.Begin(bar, 0, -10);
        screen.Stage.Step(3, 0.2);
        Assert.Equal((2, 2), (bar.width, bar.height));
    }

    [Fact]
    public void An_object_plays_its_tweens_when_it_is_clicked_and_hides_them_afterwards()
    {
        var window = AddObject("window");
        UITweener[] tweens = [window.Add<TweenAlpha>(), window.Add<TweenPosition>()];
        tweens[0].duration = 0.5f;
        // New tweens are enabled and would play by themselves, so they are switched off until the
        // click.
        foreach (var tween in tweens) tween.Enabled = false;
        var button = screen.Area("button", 0, 0).GameObject.Add<UIPlayTween>();
        button.tweenTarget = window;
        button.disableWhenFinished = AnimationOrTween.DisableCondition.DisableAfterForward;
        EventDelegate.Add(button.onFinished, () => heard.Add("finished"));
        screen.Tap(0, 0);
        Assert.All(tweens, static tween => Assert.True(tween.Enabled));
        screen.Stage.Step(3, 0.25);
        // The fade of 0.5 seconds is over by now, but the position tween with its default duration
        // is not. The button reports once, after the last of them, and then hides the window.
        Assert.Empty(heard);
        screen.Stage.Step(2, 0.25);
        Assert.Equal(["finished"], heard);
        Assert.False(window.Active);
    }

    [Fact]
    public void A_window_closes_although_one_of_its_pages_is_hidden_and_the_page_plays_when_it_is_shown()
    {
        var window = AddObject("window");
        var page = new GameObject("page", window.Transform);
        foreach (var part in (GameObject[])[window, page])
        {
            part.Add<TweenPosition>().to = new(100, 0, 0);
            part.Get<TweenPosition>()!.Enabled = false;
        }
        // The page's tween gets no frames while it is hidden, so the button must not wait for it
        // before closing the window.
        page.Active = false;
        var play = AddObject("button").Add<UIPlayTween>();
        play.tweenTarget = window;
        play.includeChildren = true;
        play.disableWhenFinished = AnimationOrTween.DisableCondition.DisableAfterForward;
        play.Play();
        screen.Stage.Step(8, 0.25);
        Assert.False(window.Active);
        // Playing has also armed the page's tween, which starts to move once the page is active.
        window.Active = page.Active = true;
        screen.Stage.Step(8, 0.25);
        Assert.Equal(100, page.Transform.LocalPosition.X);
    }

    [Fact]
    public void A_drawer_that_was_closed_in_reverse_opens_from_its_start_again()
    {
        var drawer = AddObject().Add<TweenPosition>();
        drawer.to = new(100, 0, 0);
        for (int round = 0; round < 2; round++)
        {
            // In the second round the tween comes from a reversed run, so this call has to lead to
            // the start of the forward way and not to its end.
            drawer.ResetToBeginning();
            drawer.PlayForward();
            Assert.Equal(0, drawer.value.X);
            screen.Stage.Step(3, 0.25);
            // The range is wide because just being on the way matters here, not the exact point on
            // the curve.
            Assert.InRange(drawer.value.X, 20, 80);
            screen.Stage.Step(3, 0.25);
            Assert.Equal(100, drawer.value.X);
            drawer.PlayReverse();
            screen.Stage.Step(6, 0.25);
            Assert.Equal(0, drawer.value.X);
        }
    }

    [Fact]
    public void A_fade_changes_the_material_that_an_object_has_now()
    {
        var renderer = AddObject().Add<MeshRenderer>();
        for (int round = 0; round < 2; round++)
        {
            // The second round swaps the material while Begin finds the tweens of the first, which
            // must not go on colouring the old one.
            renderer.SharedMaterial = new Material(Shader.Find("Unlit/Transparent Colored"));
            TweenColor.Begin(renderer.GameObject, 0, Color.Red);
            // The order matters: the colour sets all four channels, and the alpha then replaces
            // only the last.
            TweenAlpha.Begin(renderer.GameObject, 0, 0.5f);
            Assert.Equal(Color.Red with { A = 0.5f }, renderer.SharedMaterial!.Color);
        }
    }

    [Fact]
    public void A_row_that_grows_arranges_the_table_in_which_it_is_now()
    {
        var row = screen.Area("row", 0, 0);
        foreach (string name in (string[])["first", "second"])
        {
            var table = AddObject(name).Add<UITable>();
            // The new table settles before the listener is attached, so its first arrangement is
            // not recorded.
            screen.Stage.Step(2);
            table.onReposition = () => heard.Add(name);
            row.Transform.SetParent(table.Transform, keepWorld: false);
            // In the second round the tween on the row is reused, and it has to look for the table
            // above the row anew.
            TweenHeight.Begin(row, 0.1f, 200)!.updateTable = true;
            screen.Stage.Step(2, 0.2);
        }
        // A table may be arranged in several frames while the row grows, so repetitions are
        // ignored; what counts is that the second table comes last.
        Assert.Equal(["first", "second"], heard.Distinct());
        Assert.Equal("second", heard[^1]);
    }

    /// <summary>Far from the origin, the last steps are below float precision.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4_000_000)]
    public void Springs_arrive_also_far_from_the_origin(int place)
    {
        var moved = AddObject();
        var list = screen.Panel.GameObject;
        // Both are set by local position, so the object, which hangs below the panel, is not
        // disturbed by the panel's own movement.
        moved.Transform.LocalPosition = list.Transform.LocalPosition = new(place, 0, 0);
        SpringPosition.Begin(moved, new(place + 5, 0, 0), 10).onFinished = () => heard.Add("object");
        SpringPanel.Begin(list, new(place + 5, 0, 0), 10).onFinished = () => heard.Add("panel");
        // Near 4,000,000 neighbouring floats lie 0.25 apart, so a step below half of that is
        // rounded away. The springs have to recognise this and jump to the target, or they would
        // never finish.
        screen.Stage.Step(200);
        Assert.Equal(["object", "panel"], heard.Order());
        Assert.Equal((place + 5, place + 5), (moved.Transform.LocalPosition.X, list.Transform.LocalPosition.X));
    }
}

sealed partial class Receiver : ScriptBehaviour
{
    public readonly List<UITweener> Arrived = [];
    /// <summary>
    /// No code here calls this directly: the tween finds it through the text in callWhenFinished,
    /// so the two names have to match.
    /// </summary>
    void OnArrival(UITweener tween) => Arrived.Add(tween);
}
