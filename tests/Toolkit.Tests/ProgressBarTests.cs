/*
 * Checks how bars, sliders and scroll bars turn a value into a drawn part and a touched spot back
 * into a value. Make builds a track of 20 in height around the middle of the stage, with a fill of
 * the same size, and puts the wanted kind of bar on it. Tests then set the value and read the
 * fill, or touch the track and read the value after a step.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class ProgressBarTests : IDisposable
{
    readonly TouchScreen screen = new();
    public void Dispose() => screen.Dispose();

    T Make<T>(int width = 200, bool hasThumb = false) where T : UIProgressBar, new()
    {
        var track = screen.Area("track", 0, 0, width, 20);
        var fill = PentoTools.AddChild<UIWidget>(track.GameObject);
        (fill.width, fill.height) = (width, 20);
        var bar = track.GameObject.Add<T>();
        bar.backgroundWidget = track;
        bar.foregroundWidget = fill;
        // The thumb is a child of the track and lies above it, so a touch on both goes to the
        // thumb.
        if (hasThumb) bar.thumb = screen.Area("thumb", 0, 0, 40, 40, depth: 1, parent: track.GameObject).Transform;
        screen.Stage.Step();
        return bar;
    }

    [Fact]
    public void A_stepped_bar_raises_its_event_per_step_and_calls_scripts_for_every_value()
    {
        var bar = Make<UIProgressBar>();
        int changes = 0;
        // Adds 100 if the event comes while current is not this bar, so a single sum checks both
        // the number of calls and current.
        EventDelegate.Add(bar.onChange, () => changes += UIProgressBar.current == bar ? 1 : 100);
        screen.Scripts.Run("function changed(value) hear(string.format('%.2f', value)) end");
        bar.OnValueChange(screen.Function("changed"));
        bar.numberOfSteps = 5;
        // Five steps allow 0, 0.25, 0.5, 0.75 and 1. Both 0.6 and 0.55 become 0.5, so the event
        // comes once, but the script hears both values unrounded. Setting 0.55 again reaches
        // neither.
        bar.value = 0.6f;
        Assert.Equal(0.5f, bar.value);
        bar.value = 0.55f;
        bar.value = 0.55f;
        Assert.Equal(1, changes);
        Assert.Equal(["0.60", "0.55"], screen.Scripts.Heard);
        Assert.Null(UIProgressBar.current);
        bar.value = float.NaN;   // as from 0 / 0
        Assert.Equal(0, bar.value);
    }

    [Theory]
    [InlineData(UIProgressBar.FillDirection.LeftToRight, 0, 0, 0.25f, 1)]
    [InlineData(UIProgressBar.FillDirection.RightToLeft, 0.75f, 0, 1, 1)]
    [InlineData(UIProgressBar.FillDirection.BottomToTop, 0, 0, 1, 0.25f)]
    [InlineData(UIProgressBar.FillDirection.TopToBottom, 0, 0.75f, 1, 1)]
    public void A_bar_draws_the_part_that_is_filled(UIProgressBar.FillDirection direction, float left, float bottom, float right, float top)
    {
        var bar = Make<UIProgressBar>();
        bar.fillDirection = direction;
        bar.value = 0.25f;
        Assert.Equal(new(left, bottom, right, top), bar.foregroundWidget!.drawRegion);
        bar.value = 0;
        Assert.False(bar.foregroundWidget.Enabled);
        bar.value = 0.5f;
        Assert.True(bar.foregroundWidget.Enabled);

        var gauge = PentoTools.AddChild<UISprite>(bar.GameObject);
        gauge.type = UIBasicSprite.Type.Filled;
        gauge.fillDirection = UIBasicSprite.FillDirection.Vertical;
        bar.foregroundWidget = gauge;
        bar.value = 0.25f;
        // A filled sprite is given an amount instead of a region. It is inverted for the two
        // directions that start at the far end, where left or bottom is 0.75.
        Assert.Equal((0.25f, left + bottom > 0), (gauge.fillAmount, gauge.invert));
        Assert.Equal(right - left < 1, gauge.fillDirection == UIBasicSprite.FillDirection.Horizontal);
    }

    [Fact]
    public void A_slider_follows_the_finger()
    {
        var slider = Make<UISlider>();
        slider.Transform.LocalPosition = new(100, 30, 0);
        screen.Stage.Step();
        // The track reaches from 0 to 200, so 50 is a quarter of the way and 150 three quarters.
        screen.TouchDown(50, 30);
        screen.Stage.Step();
        Assert.Equal(0.25f, slider.value, 0.01);
        screen.TouchMove(120, 30);
        screen.Stage.Step();
        screen.TouchMove(150, 30);
        screen.Stage.Step();
        Assert.Equal(0.75f, slider.value, 0.01);
        // While the slider is disabled, neither the rest of this drag nor a new tap may change the
        // value.
        slider.Enabled = false;
        screen.TouchMove(120, 30);
        screen.Stage.Step();
        screen.Window.TouchUp();
        screen.Stage.Step();
        screen.Tap(50, 30);
        Assert.Equal(0.75f, slider.value, 0.01);

        slider.Enabled = true;
        slider.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        // The height runs from 20 to 40 and y points up, so 35 is 5 below the top, and 5 / 20 =
        // 0.25.
        screen.Tap(100, 35);
        Assert.Equal(0.25f, slider.value, 0.01);
    }

    [Fact]
    public void The_thumb_of_a_slider_is_dragged_without_a_jump()
    {
        var slider = Make<UISlider>(hasThumb: true);
        slider.value = 0.5f;
        screen.Stage.Step(2);
        // The finger takes the thumb 15 beside its middle and keeps that distance: going from 15
        // to 65 moves the thumb from 0 to 50, which is (50 + 100) / 200 = 0.75.
        screen.TouchDown(15, 0);
        screen.Stage.Step();
        Assert.Equal(0.5f, slider.value);
        foreach (int x in (int[])[40, 65])
        {
            screen.TouchMove(x, 0);
            screen.Stage.Step();
        }
        Assert.Equal((0.75f, 50), (MathF.Round(slider.value, 3), MathF.Round(slider.thumb!.LocalPosition.X)));
    }

    [Fact]
    public void A_scroll_bar_of_half_the_track_moves_through_the_other_half()
    {
        var bar = Make<UIScrollBar>();
        bar.barSize = 0.5f;
        bar.value = 0.5f;
        // The handle starts at value * (1 - size) = 0.25 and is 0.5 long.
        Assert.Equal(new(0.25f, 0, 0.75f, 1), bar.foregroundWidget!.drawRegion);
        // The tap is at 0.75 of the track and becomes the middle of the handle. It then starts at
        // 0.5, the end of its free way, so the value is 1.
        screen.Tap(50, 0);
        Assert.Equal(1, bar.value, 0.01);
        bar.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        screen.Tap(0, 5);
        Assert.Equal(0, bar.value, 0.01);
        bar.barSize = 3;
        Assert.Equal(1, bar.barSize);
    }

    [Fact]
    public void A_scroll_bar_whose_list_was_short_at_first_can_be_pressed_and_dragged()
    {
        var bar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        bar.backgroundWidget = screen.Area("track", 0, 0, 200, 20, parent: bar.GameObject);
        bar.foregroundWidget = screen.Area("handle", 0, 0, 200, 20, depth: 1, parent: bar.GameObject);
        bar.barSize = 0.5f;
        bar.value = 0;
        // The bar goes through a frame invisible, and must take touches again as soon as its alpha
        // is back.
        bar.alpha = 0;
        screen.Stage.Step();
        bar.alpha = 1;
        screen.Tap(50, 0);
        Assert.Equal(1, bar.value, 0.01);

        screen.TouchDown(95, 0);
        screen.Stage.Step();
        // The handle can move 100 of the 200, so 50 to the left takes the value from 1 to 0.5.
        // Centring it on the finger would give 0.95 instead.
        screen.TouchMove(45, 0);
        screen.Stage.Step();
        Assert.Equal(0.5f, bar.value, 0.01);
    }
}
