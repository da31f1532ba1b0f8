/*
 * Drives a scroll view by touch, mouse wheel, scroll bar and script, and checks where its content
 * ends up. The constructor builds a clipped panel with rows that pass their input on to the view,
 * and logs the view's callbacks in a list whose order the tests compare. Input takes effect when
 * the stage steps, so the helpers for touches advance one frame after each action, and longer
 * steps let momentum and springs run out. Positions are pixels from the middle of the screen with
 * y upwards. Scrolling moves the panel itself while its clip offset moves the opposite way, so the
 * panel's local y tells how far the list is scrolled.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>A list of 20 rows, each 40 high, in a viewport of 200 x 300 in the middle of the screen.</summary>
public sealed class ScrollViewTests : IDisposable
{
    /// <summary>
    /// The content is 20 * 40 = 800 high, so the list scrolls from 0 to 800 - 300 = 500.
    /// </summary>
    const int Rows = 20, RowHeight = 40, WindowHeight = 300;

    readonly TouchScreen screen = new();
    readonly UIPanel panel;
    readonly UIScrollView view;
    readonly List<string> heard = [];

    public ScrollViewTests()
    {
        panel = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        panel.depth = 1;
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, 200, WindowHeight);
        panel.clipSoftness = Vector2.Zero;
        view = panel.GameObject.Add<UIScrollView>();
        view.movement = UIScrollView.Movement.Vertical;
        for (int i = 0; i < Rows; i++)
        {
            // Row i has its centre at 130 - 40 * i: row 0 touches the viewport's top edge at 150,
            // row 1 lies at 90 and row 5 at -70. Many tests choose their touch positions by this.
            var row = screen.Area($"row {i}", 0, (WindowHeight - RowHeight) / 2 - i * RowHeight, 200, RowHeight, parent: panel.GameObject);
            row.GameObject.Add<UIDragScrollView>();
        }
        view.onPressCallback = press => heard.Add(press ? "pressed" : "released");
        view.onDragStarted = () => heard.Add("drag starts");
        view.onDragFinished = () => heard.Add("drag ends");
        view.onStoppedMoving = () => heard.Add("stopped");
        // Lets the panel and the view start up before a test touches them.
        screen.Stage.Step(2);
    }

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Grows as the content moves up to show later rows; negative values mean that a gap is open
    /// above row 0.
    /// </summary>
    float Scrolled => panel.Transform.LocalPosition.Y;

    void Move(float y)
    {
        screen.TouchMove(0, y);
        screen.Stage.Step();
    }

    void Land(float y)
    {
        screen.TouchDown(0, y);
        screen.Stage.Step();
    }

    void Lift()
    {
        screen.Window.TouchUp();
        screen.Stage.Step();
    }

    /// <summary>Drags up by 100 pixels fast enough to leave momentum.</summary>
    void Flick()
    {
        // The finger goes from -100 to 0 in steps of 20 per frame and lifts without a pause, so
        // that the speed of the last frames is still there at the release.
        Land(-100);
        for (int y = -100; y <= 0; y += 20) Move(y);
        Lift();
    }

    [Fact]
    public void Content_follows_the_finger_from_where_the_drag_begins_and_the_viewport_stays()
    {
        Land(-100);
        // 45 pixels from the touch are too few for a drag. At 55 the drag begins, but that
        // distance is not made up for: the list counts from -45, so -25 gives 20 and 5 gives 50.
        Move(-55);
        Assert.Equal(0, Scrolled);
        Move(-45);
        Assert.Equal(0, Scrolled);
        Move(-25);
        Assert.Equal(20, Scrolled, 0.01f);
        Move(5);
        Assert.Equal(50, Scrolled, 0.01f);
        Assert.Equal(-50, panel.clipOffset.Y, 0.01f);
        // Corner 0 is at the bottom. Dividing by the world scale gives pixels, and -150 is half
        // the window's height, so the viewport has not moved with the content.
        Assert.Equal(-150, panel.worldCorners[0].Y / panel.Transform.LossyScale.Y, 0.01f);
        Lift();
        // Just the first four notes are compared, since the list may still report that it stopped.
        Assert.Equal(["pressed", "drag starts", "drag ends", "released"], heard.Take(4));
        Assert.DoesNotContain(screen.Take("clicked"), note => note.Length > 0);
    }

    [Fact]
    public void A_horizontal_list_follows_the_finger_sideways_as_its_bar_shows_and_springs_back()
    {
        const int width = 200;
        // Lays the rows side by side, which makes the content 20 * 200 = 4000 wide and leaves 3800
        // to scroll. The view has to be reset afterwards to take in the new layout and direction.
        for (int i = 0; i < Rows; i++) panel.Transform.Find($"row {i}")!.LocalPosition = new(i * width, 0, 0);
        view.movement = UIScrollView.Movement.Horizontal;
        var bar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        view.horizontalScrollBar = bar;
        view.ResetPosition();
        screen.TouchDown(90, 0);
        screen.Stage.Step();
        // The drag begins at 35, so ending at -25 scrolls by 60. The change of y to 30 must have
        // no effect on a horizontal list.
        foreach (var (x, y) in ((int, int)[])[(45, 0), (35, 0), (5, 30), (-25, 30)]) Drag(x, y);
        Assert.Equal(0, Vector3.Distance(new(-60, 0, 0), panel.Transform.LocalPosition), 0.01f);
        Assert.Equal(0, Vector2.Distance(new(60, 0), panel.clipOffset), 0.01f);
        // 60 of 3800 pixels are scrolled, and the window shows one twentieth of the content.
        Assert.Equal(0, Vector2.Distance(new(60f / (width * (Rows - 1)), 1f / Rows), new(bar.value, bar.barSize)), 0.0001f);

        for (int x = 0; x <= 90; x += 10) Drag(x, 30);
        // From -25 to 90 the finger travels 115 pixels, which would take the list from -60 to 55.
        // It has to stay short of that, because it resists once it is past its start.
        Assert.InRange(panel.Transform.LocalPosition.X, 20, 50);
        Lift();
        screen.Stage.Step(100);
        Assert.Equal(Vector3.Zero, panel.Transform.LocalPosition);

        void Drag(float x, float y)
        {
            screen.TouchMove(x, y);
            screen.Stage.Step();
        }
    }

    [Fact]
    public void After_a_flick_the_list_coasts_and_comes_to_rest()
    {
        Flick();
        float atRelease = Scrolled;
        screen.Stage.Step(10);
        float soon = Scrolled;
        Assert.True(soon > atRelease + 20, $"{soon} after {atRelease}");
        screen.Stage.Step(100);
        Assert.True(Scrolled > soon);
        Assert.Equal("stopped", heard[^1]);
        float rest = Scrolled;
        screen.Stage.Step(10);
        Assert.Equal(rest, Scrolled);
        // Resting must be reported once, not in each frame in which the list stands still.
        Assert.Single(heard, "stopped");
    }

    [Theory]
    [InlineData("filled anew", 0)]
    [InlineData("scrolled by a script", Rows * RowHeight - WindowHeight)]
    [InlineData("scrolled by its bar", Rows * RowHeight - WindowHeight)]
    public void A_list_that_is_moved_while_it_coasts_stays_there(string how, int place)
    {
        view.verticalScrollBar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        // Switching the view off and on makes it start again with the bar in place; the last case
        // needs the bar's changes to reach the list.
        view.Enabled = false;
        view.Enabled = true;
        Flick();
        if (how == "filled anew") view.ResetPosition();
        else if (how == "scrolled by a script") view.SetDragAmount(0, 1, false);
        else view.verticalScrollBar.value = 1;
        // One frame shows that the move took effect, and the hundred after it that no momentum
        // from the flick carries the list away from there.
        screen.Stage.Step();
        Assert.Equal(place, Scrolled, 0.01f);
        screen.Stage.Step(100);
        Assert.Equal(place, Scrolled, 0.01f);
    }

    [Fact]
    public void A_list_coasts_on_while_a_script_keeps_its_own_bar_in_step()
    {
        // The callback runs within the coasting and sets the place that the list already has, as a
        // fraction of the 500 pixels. Unlike a move from outside, this must not end the momentum.
        view.onMomentumMove = () => view.SetDragAmount(0, Scrolled / (Rows * RowHeight - WindowHeight), false);
        Flick();
        float atRelease = Scrolled;
        screen.Stage.Step(100);
        Assert.InRange(Scrolled, atRelease + 20, float.MaxValue);
    }

    [Fact]
    public void The_wheel_takes_a_list_from_its_end_although_a_new_line_shows_that_again()
    {
        view.SetDragAmount(0, 1, false);
        view.scrollWheelFactor = 1;
        view.Scroll(0.1f);
        screen.Stage.Step(2);
        // Puts the list back at its end while the wheel's motion is still under way. That motion
        // has to survive, so the list must afterwards leave the end by at least 10 pixels.
        view.SetDragAmount(0, 1, false);
        float end = Scrolled;
        screen.Stage.Step(100);
        Assert.InRange(Scrolled, 0, end - 10);
    }

    [Fact]
    public void A_press_on_a_moving_list_stops_it_without_a_jump()
    {
        Flick();
        screen.Stage.Step(3);
        float before = Scrolled;
        Land(60);
        // Stopping may round the position to a whole pixel, hence the tolerance of about half a
        // pixel.
        Assert.InRange(Scrolled - before, -0.51f, 0.51f);   // to a whole pixel
        float held = Scrolled;
        screen.Stage.Step(5);
        Assert.Equal(held, Scrolled);
        // One pixel is far too little for a drag, so the list must stay, and after the release it
        // must not resume its old momentum.
        Move(61);
        Assert.Equal(held, Scrolled);
        Lift();
        screen.Stage.Step(20);
        Assert.Equal(held, Scrolled);
        Assert.Empty(screen.Take("clicked"));   // the press only stopped the list

        // The same touch on the resting list does click, which shows that the missing click above
        // came from the motion.
        Land(60);
        Lift();
        Assert.Single(screen.Take("clicked"));
    }

    [Fact]
    public void Beyond_its_end_a_list_resists_and_springs_back()
    {
        Land(100);
        for (int y = 50; y >= -50; y -= 10) Move(y);
        // The finger pulls by up to 100 pixels beyond the start, but the list gives way by 70 at
        // most.
        Assert.InRange(Scrolled, -70, -40);
        Lift();
        // The release must not make the list jump; the way back to 0 takes the following frames.
        Assert.InRange(Scrolled, -70, -20);
        screen.Stage.Step(100);
        Assert.Equal(0, Scrolled);
        Assert.Equal(0, panel.clipOffset.Y);
    }

    [Theory]
    [InlineData(0.3f, false)]
    [InlineData(0.4f, true)]
    public void An_invisible_gap_is_not_corrected(float gap, bool mended)
    {
        // Moving down opens a gap above row 0. At 0.3 pixels it is left as it is and the method
        // returns false; at 0.4 it returns true and, as the argument asks for no instant move, a
        // spring of strength 8 closes it over the next frames.
        view.MoveRelative(new(0, -gap, 0));
        Assert.Equal(mended, view.RestrictWithinBounds(false));
        screen.Stage.Step(60);
        Assert.Equal(mended ? 0 : -gap, Scrolled, 0.0001f);
        if (mended) Assert.Equal(8, panel.Get<SpringPanel>()!.strength);
    }

    [Theory]
    [InlineData(UIScrollView.DragEffect.None)]
    [InlineData(UIScrollView.DragEffect.Momentum)]
    public void Without_a_spring_the_end_holds_at_once(UIScrollView.DragEffect effect)
    {
        view.dragEffect = effect;
        Land(100);
        for (int y = 50; y >= -50; y -= 10) Move(y);
        // Without the spring effect the list does not give way at all, neither under the finger
        // nor at the release.
        Assert.Equal(0, Scrolled, 0.01f);
        Lift();
        Assert.Equal(0, Scrolled, 0.01f);
        // Sets a momentum that points beyond the start, to check that coasting is stopped at the
        // end just as dragging is.
        view.currentMomentum = new(0, -0.1f, 0);
        screen.Stage.Step();
        Assert.Equal(0, Scrolled, 0.01f);
    }

    [Fact]
    public void Content_that_fits_can_be_left_alone()
    {
        // Five rows of 40 are 200 high and fit into the window of 300.
        for (int i = 5; i < Rows; i++) panel.Transform.Find($"row {i}")!.GameObject.Active = false;
        view.disableDragIfFits = true;
        var drags = new List<Vector2>();
        view.onDragCallback = drags.Add;
        Land(100);
        Move(50);
        Move(40);
        Lift();
        // While the content fits, the view reports not even the press, yet the drag callback still
        // receives the movement.
        Assert.Empty(heard);
        Assert.NotEmpty(drags);
        Assert.Equal(0, Scrolled);

        view.disableDragIfFits = false;
        Land(100);
        Move(50);
        Move(40);
        Move(30);
        Assert.NotEqual(0, Scrolled);
    }

    [Fact]
    public void The_wheel_saves_nothing_up_while_the_content_fits()
    {
        view.disableDragIfFits = true;
        view.scrollWheelFactor = 1;
        screen.MouseTo(0, 0);
        Turn(-5, rows: 5);
        Assert.Equal(0, Scrolled);
        Turn(-1, Rows);
        // One notch moves the list by 40 to 50 pixels. Had the five notches turned over the short
        // list been kept, it would go several times as far.
        Assert.InRange(Scrolled, 40, 50);

        void Turn(int notches, int rows)
        {
            for (int i = 5; i < Rows; i++) panel.Transform.Find($"row {i}")!.GameObject.Active = i < rows;
            // The view keeps the measured bounds of its content, so it must be told when rows
            // appear or vanish.
            view.InvalidateBounds();
            screen.Window.Scroll(notches);
            screen.Stage.Step(60);
        }
    }

    [Fact]
    public void A_list_that_shrinks_to_fit_during_a_drag_still_handles_the_release()
    {
        view.disableDragIfFits = true;
        Land(100);
        Move(50);
        Move(40);
        for (int i = 5; i < Rows; i++) panel.Transform.Find($"row {i}")!.GameObject.Active = false;
        view.InvalidateBounds();
        // Applies the new bounds at once, in the middle of the drag. The view now ignores new
        // drags, but must still finish this one, or isDragging would stay set and the release
        // would go unreported.
        view.RestrictWithinBounds(true);
        Lift();
        Assert.Equal(["pressed", "drag starts", "drag ends", "stopped", "released"], heard);
        Assert.False(view.isDragging);
    }

    [Fact]
    public void The_wheel_scrolls_the_list()
    {
        screen.MouseTo(0, 0);
        screen.Window.Scroll(-3);
        screen.Stage.Step(60);
        Assert.True(Scrolled > 10, $"{Scrolled}");
        Assert.Equal("stopped", heard[^1]);
    }

    [Fact]
    public void A_quick_turn_of_the_wheel_moves_the_list_as_far_in_the_other_direction_with_a_negative_factor()
    {
        screen.MouseTo(0, 0);
        // With the factor's sign reversed the list must go equally far the other way, to within a
        // pixel.
        Assert.Equal(Turn(1), -Turn(-1), tolerance: 1);

        float Turn(float factor)
        {
            view.scrollWheelFactor = factor;
            // Starts halfway, at 250, so that there is room in both directions and neither end
            // cuts the movement short.
            view.SetDragAmount(0, 0.5f, false);
            screen.Stage.Step(2);
            float before = Scrolled;
            for (int notch = 0; notch < 2; notch++)
            {
                // The second notch comes one frame after the first, while the list still moves
                // from it.
                screen.Window.Scroll(-1);
                screen.Stage.Step();
            }
            screen.Stage.Step(100);
            return Scrolled - before;
        }
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(3)]   // beyond the end, from where it springs back
    public void A_click_counts_also_while_the_list_still_moves_from_the_mouse_wheel(int notches)
    {
        view.scrollWheelFactor = 1;
        screen.MouseTo(0, 0);
        screen.Window.Scroll(notches);
        // After 8 frames the list is still in motion. In contrast to a list that coasts from a
        // flick, a press here must count as a click, and so must a second one right after it.
        screen.Stage.Step(8);
        for (int i = 0; i < 2; i++)
        {
            screen.Click();
            Assert.NotEmpty(screen.Take("clicked"));
        }
    }

    [Theory]
    [InlineData("coasts, wheel")]
    [InlineData("wheel, rests, coasts")]
    public void A_press_that_stops_a_coasting_list_does_not_click_whenever_the_mouse_wheel_was_turned(string steps)
    {
        screen.MouseTo(0, 0);
        // Plays the steps in order: resting takes 100 frames, the others one, so that the click
        // meets a list in motion. A turn of the wheel shortly before or long ago must not make a
        // coasting list accept the click.
        foreach (string step in steps.Split(", "))
        {
            if (step == "coasts") view.currentMomentum = new(0, 0.1f, 0);
            else if (step == "wheel") screen.Window.Scroll(-1);
            screen.Stage.Step(step == "rests" ? 100 : 1);
        }
        screen.Click();
        Assert.Empty(screen.Take("clicked"));
    }

    /// <summary>
    /// All the rows give a bar of 300 / 800 = 0.375 at the start. Three rows are 120 high and fit,
    /// which makes the bar full and puts its value at 1.
    /// </summary>
    [Theory]
    [InlineData(Rows, 0, (float)WindowHeight / (Rows * RowHeight))]
    [InlineData(3, 1, 1)]
    public void The_scroll_bar_of_a_new_list_shows_the_rows_that_it_has_and_is_at_the_end_of_a_short_one(int rows, float value, float size)
    {
        foreach (var row in panel.Transform.Children.Skip(rows)) row.GameObject.Active = false;
        var bar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        view.verticalScrollBar = bar;
        // The copy is the new list: it starts with its bar and rows already in place, unlike the
        // view from the constructor, which got the bar later.
        view.GameObject.Clone(screen.Panel.GameObject.Transform);
        screen.Stage.Step();
        Assert.Equal((value, size), (bar.value, bar.barSize));
    }

    [Fact]
    public void A_scroll_bar_shows_and_moves_the_content()
    {
        var bar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        bar.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        const int middle = 20;
        // Raises the viewport's centre by 20 pixels, so that its top lies at 170 and the list's
        // start at 20 instead of 0. This shows whether the bar takes the centre into account.
        panel.baseClipRegion = new(0, middle, 200, WindowHeight);
        view.verticalScrollBar = bar;
        view.Enabled = false;
        view.Enabled = true;
        view.ResetPosition();
        Assert.Equal(0, bar.value, 0.001f);
        Assert.Equal((float)WindowHeight / (Rows * RowHeight), bar.barSize, 0.001f);

        bar.value = 1;
        // The end is 500 + 20 = 520. The clip region has then moved down by as much, so the sum in
        // the next check is again the centre of 20.
        Assert.Equal(Rows * RowHeight - WindowHeight + middle, Scrolled, 0.01f);
        Assert.Equal(middle, panel.finalClipRegion.Y + Scrolled, 0.01f);
        view.MoveRelative(new(0, -250, 0));
        // 520 - 250 = 270, which is 250 past the start of 20 and so half of the 500.
        Assert.Equal(0.5f, bar.value, 0.001f);
    }

    [Fact]
    public void A_spring_ends_at_its_target_plus_offset_and_calls_back()
    {
        var spring = panel.GameObject.Add<SpringPanel>();
        spring.offset = new(0, 5, 0);
        SpringPanel? told = null;
        var ends = new List<float>();
        spring.onFinished = () =>
        {
            told = SpringPanel.current;
            ends.Add(Scrolled);
        };
        // Begin uses the spring that is already on the object, so its offset and callback apply,
        // and it ends at 100 + 5.
        SpringPanel.Begin(panel.GameObject, new(0, 100, 0), 10);
        screen.Stage.Step(100);
        Assert.Equal(105, Scrolled);
        Assert.Equal([105], ends);
        Assert.Same(spring, told);
        // The current spring is set for the duration of the callback, where it was recorded, and
        // is cleared afterwards.
        Assert.Null(SpringPanel.current);
        Assert.False(spring.Enabled);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_flick_and_a_slow_drag_end_with_an_item_in_the_middle(bool scriptListensToo)
    {
        var center = panel.GameObject.Add<UICenterOnChild>();
        screen.Stage.Step(100);
        // The constructor's handler was set before the centring component existed. This one
        // replaces it afterwards, which would drop anything the component had added to that field,
        // and centring must work all the same.
        if (scriptListensToo) view.onDragFinished = static () => { };
        Flick();
        CheckMiddle();
        Land(0);
        Move(60);
        Move(75);
        Move(90);
        // Holding the finger still for 100 frames takes away the speed, so here the release has no
        // momentum to choose a row by.
        screen.Stage.Step(100);
        Lift();
        CheckMiddle();

        void CheckMiddle()
        {
            screen.Stage.Step(200);
            var middle = center.centeredObject!.Transform.Position;
            Assert.Equal(0, middle.Y / panel.Transform.LossyScale.Y, 0.6f);
            Assert.NotEqual("row 0", center.centeredObject.Name);
        }
    }

    [Theory]
    [InlineData("tap", "row 0")]
    [InlineData("choose in the first frame", "row 5")]
    [InlineData("choose while hidden", "row 5")]
    [InlineData("choose after a drag", "row 5")]
    [InlineData("choose while it rolls", "row 5")]
    public void A_centred_row_stays_in_the_middle(string action, string expected)
    {
        // Centring may go past the usual limits: row 0 has its centre at 130, so the panel must
        // rest at -130, where a plain list would spring back to 0. The tap checks that a touch
        // does not trigger that return.
        var center = panel.GameObject.Add<UICenterOnChild>();
        if (action.EndsWith("frame")) center.CenterOn(panel.Transform.Find("row 5"));
        screen.Stage.Step(100);
        if (action == "tap")
        {
            center.CenterOn(panel.Transform.Find("row 0"));
            screen.Stage.Step(100);
            screen.Tap(0, 0);
        }
        else if (action.EndsWith("hidden"))
        {
            screen.Panel.GameObject.Active = false;
            // The choice is made while the list is inactive and has to be carried out once it is
            // shown again.
            center.CenterOn(panel.Transform.Find("row 5"));
            screen.Panel.GameObject.Active = true;
        }
        else if (action.EndsWith("rolls"))
        {
            view.scrollWheelFactor = 1;
            screen.MouseTo(0, 0);
            screen.Window.Scroll(-3);
            screen.Stage.Step(2);
            // The wheel's motion is still under way here, and the chosen row must win over it.
            center.CenterOn(panel.Transform.Find("row 5"));
        }
        else if (action.EndsWith("drag"))
        {
            // The handler chooses a row at the very moment at which the component picks one for
            // the end of the drag; the script's choice has to prevail.
            view.onDragFinished = () => center.CenterOn(panel.Transform.Find("row 5"));
            Land(0);
            Move(60);
            Move(100);
            screen.Stage.Step(100);
            Lift();
        }
        screen.Stage.Step(200);
        Assert.Equal(expected, center.centeredObject!.Name);
        Assert.Equal(0, center.centeredObject.Transform.Position.Y / panel.Transform.LossyScale.Y, 0.6f);
    }

    [Fact]
    public void A_tap_reports_the_row_that_it_centres_and_no_other()
    {
        var center = panel.GameObject.Add<UICenterOnChild>();
        center.CenterOn(panel.Transform.Find("row 5"));
        screen.Stage.Step(100);
        center.onCenter = row => heard.Add(row.Name);
        center.onFinished = () => heard.Add("arrived");
        heard.Clear();
        screen.Tap(0, 0);
        screen.Stage.Step(100);
        // Row 5 is already in the middle, so the tap must report neither a new choice nor an
        // arrival.
        Assert.DoesNotContain(heard, static note => note is "row 5" or "arrived");

        panel.Transform.Find("row 7")!.GameObject.Add<UICenterOnClick>();
        // 80 pixels below the middle is two rows below row 5, which is row 7. The second tap
        // interrupts the movement, which must then go on to row 7 and report it and its arrival
        // once each.
        screen.Tap(0, -80);
        screen.Stage.Step(7);
        screen.Tap(0, 0);   // stops it before it arrives
        screen.Stage.Step(100);
        Assert.Equal(["row 7", "arrived"], heard.Where(static note => note.StartsWith("row") || note == "arrived"));

        panel.Transform.Find("row 8")!.GameObject.Add<UICenterOnClick>();
        panel.Transform.Find("row 9")!.GameObject.Add<UICenterOnClick>();
        // With row 7 in the middle this hits row 8. Ten frames later the list has almost arrived,
        // so the same place now holds row 9, and that tap must count although the list is not
        // quite at rest.
        screen.Tap(0, -RowHeight);
        screen.Stage.Step(10);   // the list looks still
        screen.Tap(0, -RowHeight);
        screen.Stage.Step(100);
        Assert.Equal("row 9", center.centeredObject!.Name);
    }

    [Fact]
    public void A_tap_centres_the_nearest_row_after_a_script_has_moved_the_list_or_hidden_the_centred_one()
    {
        var center = panel.GameObject.Add<UICenterOnChild>();
        center.CenterOn(panel.Transform.Find("row 5"));
        screen.Stage.Step(100);
        // Row 5 goes up to 50 and row 6 to 10, so row 6 is nearest to the middle. The tap at -35
        // lands on row 7, which shows that the nearest row is chosen and not the one touched.
        view.MoveRelative(new(0, 50, 0));
        TapAndExpect("row 6");
        // Row 6 is now at 15 and row 7 at -25, so row 6 is taken again.
        view.MoveRelative(new(0, 15, 0));
        TapAndExpect("row 6");
        // With row 6 hidden, row 7 at -35 is nearer than row 5 at 45.
        center.centeredObject!.Active = false;
        view.MoveRelative(new(0, 5, 0));
        TapAndExpect("row 7");

        void TapAndExpect(string row)
        {
            screen.Tap(0, -35);
            screen.Stage.Step(100);
            Assert.Equal(row, center.centeredObject!.Name);
            Assert.Equal(0, center.centeredObject.Transform.Position.Y / panel.Transform.LossyScale.Y, 0.6f);
        }
    }

    [Fact]
    public void A_swipe_that_is_too_short_to_drag_the_list_turns_a_page_if_it_exceeds_the_pages_threshold()
    {
        var center = panel.GameObject.Add<UICenterOnChild>();
        center.nextPageThreshold = 20;
        center.CenterOn(panel.Transform.Find("row 5"));
        screen.Stage.Step(100);
        // Both distances are too short to begin a drag. 15 is also below the threshold of 20 and
        // returns to row 5; 30 exceeds it and turns to the next row.
        foreach (int way in (int[])[15, 30])
        {
            Land(0);
            Move(way);
            Lift();
            screen.Stage.Step(100);
            Assert.Equal(way < 20 ? "row 5" : "row 6", center.centeredObject!.Name);
        }
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    [InlineData(200)]
    public void The_mouse_wheel_leaves_no_list_of_pages_between_two_of_them(int framesPerSecond)
    {
        var center = panel.GameObject.Add<UICenterOnChild>();
        center.nextPageThreshold = 20;
        screen.Stage.Step(100);
        screen.MouseTo(0, 0);
        screen.Window.Scroll(-1);
        // Two seconds pass at any frame rate, so the result must not depend on how long a frame
        // is.
        screen.Stage.Step(2 * framesPerSecond, 1.0 / framesPerSecond);
        // A row's own place and the scrolled distance cancel out when the row is in the middle.
        Assert.Equal(0, center.centeredObject!.Transform.LocalPosition.Y + Scrolled, 0.1f);
    }

    [Fact]
    public void A_page_that_is_scrolled_before_it_is_first_shown_keeps_its_viewport()
    {
        var page = PentoTools.AddChild(screen.Panel.GameObject);
        page.Active = false;
        var list = PentoTools.AddChild<UIPanel>(page);
        list.clipping = UIDrawCall.Clipping.SoftClip;
        // The move happens before the panel has ever been active. Starting up later must not reset
        // the clip offset, or the viewport would shift along with the content.
        list.GameObject.Add<UIScrollView>().MoveRelative(new(0, 50, 0));
        page.Active = true;
        screen.Stage.Step(2);
        Assert.Equal((new Vector3(0, 50, 0), new Vector2(0, -50)), (list.Transform.LocalPosition, list.clipOffset));
    }

    [Theory]
    [InlineData(UIDrawCall.Clipping.SoftClip, 300)]
    [InlineData(UIDrawCall.Clipping.None, 100)]   // without a clip region there is only the object to place
    public void A_scrolled_list_that_is_placed_anew_shows_its_rows_there(UIDrawCall.Clipping clipping, float y)
    {
        panel.clipping = clipping;
        view.MoveRelative(new(0, 200, 0));
        // The rectangle is given by its lower left corner, so its centre is 100 + 200 / 2 = 200
        // and -50 + 300 / 2 = 100. With clipping, the 200 pixels scrolled are added to y, giving
        // 300, so that the viewport lies in the rectangle and the same rows show.
        panel.SetRect(100, -50, 200, WindowHeight);
        Assert.Equal((new Vector3(200, y, 0), new Vector2(0, -200)), (panel.Transform.LocalPosition, panel.clipOffset));
    }

    [Fact]
    public void A_list_that_is_resized_while_hidden_keeps_its_place_and_can_be_scrolled()
    {
        view.verticalScrollBar = PentoTools.AddChild<UIScrollBar>(screen.Panel.GameObject);
        view.MoveRelative(new(0, 200, 0));
        screen.Panel.GameObject.Active = false;
        panel.baseClipRegion = new(0, 0, 200, WindowHeight - 20);
        screen.Panel.GameObject.Active = true;
        screen.Stage.Step(2);
        Assert.Equal(200, Scrolled);
        view.MoveRelative(new(0, 100, 0));
        // At 300 the list is well within its range, so there is nothing to correct. A true here
        // would mean that the bounds were not measured properly after the resize.
        Assert.False(view.RestrictWithinBounds(true));
    }

    [Theory]
    [InlineData("destroy the row")]
    [InlineData("hide the row")]
    [InlineData("disable its component")]
    [InlineData("hide and show the list")]
    public void A_pulled_list_springs_back_when_it_loses_the_finger(string interruption)
    {
        // Row 1 has its centre at 90, so it receives the touch and is the one that the cases below
        // take away. In the first three the finger stays down, so the view has to end the drag
        // without a release from the row.
        Land(90);
        for (int y = 50; y >= -50; y -= 10) Move(y);
        var row = panel.Transform.Find("row 1")!.GameObject;
        switch (interruption)
        {
            case "destroy the row": EngineObject.DestroyNow(row); break;
            case "hide the row": row.Active = false; break;
            case "disable its component": row.Get<UIDragScrollView>()!.Enabled = false; break;
            default:
                panel.GameObject.Active = false;
                Lift();
                panel.GameObject.Active = true;
                break;
        }
        screen.Stage.Step(2);
        // Losing the finger must not make the list jump; it springs back over the next frames and
        // reports a single release.
        Assert.InRange(Scrolled, -70, -20);
        screen.Stage.Step(100);
        Assert.False(view.isDragging);
        Assert.Equal(0, Scrolled);
        Assert.Single(heard, "released");
    }

    [Fact]
    public void A_row_that_is_hidden_and_shown_within_a_frame_keeps_dragging()
    {
        Land(-100);
        for (int y = -50; y <= 0; y += 10) Move(y);
        // Copies the children first, so that switching them does not disturb the loop. No frame
        // passes between hiding and showing, so the drag must go on as if nothing had happened.
        foreach (var row in panel.Transform.Children.ToArray())
        {
            row.GameObject.Active = false;
            row.GameObject.Active = true;
        }
        float before = Scrolled;
        Move(10);
        Move(20);
        Assert.Equal(before + 20, Scrolled, 0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_two_fingers_the_list_follows_the_one_that_drags_and_then_the_other(bool smoothDragStart)
    {
        view.smoothDragStart = smoothDragStart;
        Land(-100);
        for (int y = -50; y <= -20; y += 10) Move(y);
        float before = Scrolled;
        screen.TouchDown(0, 60, finger: 1);
        screen.Stage.Step();
        // The second finger goes 50 pixels and more, enough for a drag of its own, but the first
        // still holds the list.
        foreach (int y in (int[])[110, 120, 130]) MoveSecond(y);
        Assert.Equal(before, Scrolled, 0.01f);
        Move(-19);
        Assert.Equal(before + 1, Scrolled, 0.01f);

        Lift();
        // With the first finger gone the second takes over from where it is: 130 to 135 adds 5 to
        // the 1 from before, without making up for its earlier path.
        MoveSecond(135);
        Assert.Equal(before + 6, Scrolled, 0.01f);
        screen.Window.TouchUp(1);
        screen.Stage.Step();
        // The stable sort merely brings the press to the front, so its place among the notes is
        // left open. A second press would push the start of the drag out of its place and fail the
        // check.
        Assert.Equal(["pressed", "drag starts", "drag ends", "released"], heard.OrderBy(static note => note != "pressed").Take(4));

        void MoveSecond(float y)
        {
            screen.TouchMove(0, y, finger: 1);
            screen.Stage.Step();
        }
    }

    [Fact]
    public void A_NaN_position_moves_nothing()
    {
        view.SetDragAmount(0, float.NaN, false);
        view.MoveRelative(new(0, float.NaN, 0));
        view.Scroll(float.NaN);
        SpringPanel.Begin(panel.GameObject, new(0, float.NaN, 0), 10);
        screen.Stage.Step(3);
        Assert.Equal((0, 0), (Scrolled, panel.clipOffset.Y));
        // A NaN kept in the momentum or the position would spoil each later sum, so an ordinary
        // turn must still move the list.
        view.Scroll(-1);
        screen.Stage.Step(3);
        Assert.True(Scrolled > 1, $"{Scrolled}");
    }

    [Fact]
    public void Asked_by_a_script_a_vertical_list_returns_on_both_axes()
    {
        view.MoveRelative(new(30, -30, 0));
        // The view is vertical, yet the call brings back x as well as y, and at once, as no frame
        // passes before the check.
        view.RestrictWithinBounds(true);
        Assert.Equal(0, panel.Transform.LocalPosition.Length(), 0.01f);
    }
}
