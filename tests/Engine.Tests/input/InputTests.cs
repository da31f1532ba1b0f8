/*
 * Tests how raw window events become the per-frame state in Input. A test queues events on the
 * Stage's hidden window, and nothing shows in Input until stage.Step runs a frame. Next combines
 * that step with reading the one touch there is. Most state is tied to a frame, so the number of
 * steps between event and assertion matters. xUnit makes a new instance, and so a new Stage, for
 * each test case.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class InputTests : IDisposable
{
    readonly Stage stage = new();
    HiddenWindow Window => stage.Window;
    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Runs one frame and returns its touch. It fails if there are none or several, so a call also
    /// asserts that no second touch has appeared.
    /// </summary>
    Touch Next()
    {
        stage.Step();
        return Assert.Single(Input.Touches.ToArray());
    }

    [Fact]
    public void A_touch_begins_where_the_finger_came_down_and_is_reported_every_frame_until_it_ends()
    {
        Window.TouchDown(10, 20);
        Window.TouchMove(30, 40);
        // Down and move arrive before the same frame but are spread over two: the first shows the
        // touch at (10, 20), the next moves it to (30, 40). Merging them would lose the place
        // where the finger came down.
        Assert.Equal(new Touch(0, TouchPhase.Began, new(10, 20), 1), Next());
        Assert.Equal(new Touch(0, TouchPhase.Moved, new(30, 40), 1), Next());
        Assert.Equal(TouchPhase.Stationary, Next().Phase);
        Window.TouchUp();
        Assert.Equal(TouchPhase.Ended, Next().Phase);
        // The ended touch stays listed for its last frame and is gone in the one after.
        stage.Step();
        Assert.Equal(0, Input.TouchCount);
    }

    [Fact]
    public void A_tap_within_one_frame_is_still_seen_to_begin_and_to_end()
    {
        Window.Tap(5, 5);
        Assert.Equal(TouchPhase.Began, Next().Phase);
        Assert.Equal(TouchPhase.Ended, Next().Phase);
    }

    [Fact]
    public void Quick_taps_at_one_place_are_counted_and_slow_or_distant_ones_are_not()
    {
        // Returns the tap count seen in the frame where the touch begins. The two steps after it
        // let the touch end and then leave the list, as Next in the following call accepts a
        // single touch only.
        int Tap(float x, int framesBefore)
        {
            stage.Step(framesBefore);
            Window.Tap(x, 100);
            int taps = Next().TapCount;
            stage.Step(2);
            return taps;
        }
        // The calls run from left to right and build on each other. Taps 5 apart count up to 3,
        // the jump to 400 starts again at 1, and the last one is near enough but comes 30 frames
        // later, so it is 1 too.
        Assert.Equal([1, 2, 3, 1, 1], [Tap(100, 1), Tap(105, 1), Tap(100, 1), Tap(400, 1), Tap(400, 30)]);
    }

    [Fact]
    public void Fingers_keep_their_ids_while_others_come_and_go()
    {
        Window.TouchDown(0, 0, finger: 70);
        Window.TouchDown(50, 0, finger: 71);
        stage.Step();
        Window.TouchUp(finger: 70);
        stage.Step(2);
        // Ids are the lowest free numbers, not the system's finger numbers: 70 got 0 and 71 got 1.
        // With 70 gone, id 1 sits at index 0, so an index must not be taken for an id.
        Assert.Equal(1, Input.GetTouch(0).FingerId);
        Window.TouchDown(90, 0, finger: 72);
        stage.Step();
        // Finger 72 takes over the free id 0 but is listed after the older touch.
        Assert.Equal([1, 0], Input.Touches.ToArray().Select(touch => touch.FingerId));
    }

    [Fact]
    public void The_mouse_is_a_finger_while_its_left_button_is_held()
    {
        Window.MouseMove(7, 8);
        Window.MouseDown(button: 1);
        stage.Step();
        // Button 1 is reported as a button and makes no touch.
        Assert.Equal((0, new Vector2(7, 8), true), (Input.TouchCount, Input.MousePosition, Input.GetMouseButtonDown(1)));

        Window.MouseDown();
        // MouseDown carries no position here, so the touch begins where the last move left the
        // pointer.
        Assert.Equal(new Vector2(7, 8), Next().Position);
        Assert.True(Input.GetMouseButtonDown(0));
        Window.MouseMove(9, 9);
        Assert.Equal((TouchPhase.Moved, new Vector2(9, 9)), (Next().Phase, Input.MousePosition));
        Window.MouseMove(9, 9);   // the system reports the position with each button
        Window.MouseDown(button: 1);
        // A move to the same place is no movement, and the other button adds no second touch.
        Assert.Equal(TouchPhase.Stationary, Next().Phase);
        Window.MouseUp();
        Assert.Equal(TouchPhase.Ended, Next().Phase);
        Assert.True(Input.GetMouseButtonUp(0));
    }

    [Fact]
    public void Keys_are_found_by_the_codes_that_scripts_use()
    {
        Window.KeyDown((KeyCode)13);
        // Down and up fall into one frame, and both GetKeyDown and GetKeyUp must report them
        // there.
        Window.Press((KeyCode)331);
        stage.Step();
        Assert.True(Input.GetKeyDown(KeyCode.Return) && Input.GetKey(KeyCode.Return) && Input.AnyKeyDown);
        Assert.True(Input.GetKeyDown(KeyCode.JoystickButton1) && Input.GetKeyUp(KeyCode.JoystickButton1));
        stage.Step();
        Assert.True(Input.GetKey(KeyCode.Return) && Input.AnyKey);
        // A code far outside the known keys reads as not pressed instead of throwing.
        Assert.False(Input.GetKeyDown(KeyCode.Return) || Input.AnyKeyDown || Input.GetKey((KeyCode)100000));
        Window.KeyUp(KeyCode.Return);
        stage.Step();
        Assert.True(Input.GetKeyUp(KeyCode.Return));
        Assert.False(Input.GetKey(KeyCode.Return) || Input.AnyKey);
        stage.Step();
        Assert.False(Input.GetKeyUp(KeyCode.Return));
    }

    [Fact]
    public void Axes_follow_arrows_letters_and_the_wheel()
    {
        foreach (var (axis, less, more) in ((string, KeyCode, KeyCode)[])[("Horizontal", KeyCode.LeftArrow, KeyCode.RightArrow),
            ("Horizontal", KeyCode.A, KeyCode.D), ("Vertical", KeyCode.DownArrow, KeyCode.UpArrow), ("Vertical", KeyCode.S, KeyCode.W)])
        {
            Window.KeyDown(less);
            stage.Step();
            Assert.Equal(-1, Input.GetAxis(axis));
            // Release and opposite press reach the same frame, so the axis goes from -1 straight
            // to 1 without a frame at 0.
            Window.KeyUp(less);
            Window.KeyDown(more);
            stage.Step();
            Assert.Equal(1, Input.GetAxis(axis));
            Window.KeyUp(more);
        }
        Window.Scroll(2);
        stage.Step();
        // The wheel axis is a tenth of the scrolled amount, 2 giving 0.2, and lasts one frame. An
        // unknown axis name yields 0.
        Assert.Equal([0, 0, 0.2f, 0], new[] { "Horizontal", "Vertical", "Mouse ScrollWheel", "none" }.Select(Input.GetAxis));
        stage.Step();
        Assert.Equal(0, Input.GetAxis("Mouse ScrollWheel"));
    }

    [Fact]
    public void Typed_text_lasts_one_frame_and_composed_text_until_it_changes()
    {
        Window.Type("ni");
        Window.Compose("你");
        stage.Step();
        Assert.Equal(("ni", "你"), (Input.Typed, Input.Composition));
        stage.Step();
        Assert.Equal(("", "你"), (Input.Typed, Input.Composition));
    }

    [Fact]
    public void Losing_focus_releases_all_keys_and_touches()
    {
        Window.TouchDown(1, 1);
        Window.TouchDown(50, 1, finger: 5);
        Window.KeyDown(KeyCode.W);
        Window.KeyDown(KeyCode.A);
        stage.Step();
        Window.SetFocus(false);
        stage.Step();
        // The touches are cancelled rather than ended, so a script can tell a lost touch from a
        // lifted finger.
        Assert.Equal([TouchPhase.Cancelled, TouchPhase.Cancelled], Input.Touches.ToArray().Select(static touch => touch.Phase));
        Assert.False(Input.AnyKey);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void What_goes_up_while_the_game_stands_still_is_reported_in_its_next_frame_as_cut_off(bool isVideo)
    {
        Window.KeyDown(KeyCode.W);
        Window.KeyDown(KeyCode.A);
        Window.KeyUp(KeyCode.A);
        stage.Step();
        var video = isVideo ? new FullScreenVideo("none") : null;
        // With a video the window stays visible and the video alone halts the game. Without one,
        // hiding the window does. The step below must not use up the release of W.
        Window.SetVisible(isVideo);
        Window.KeyUp(KeyCode.W);
        Window.Press(KeyCode.Escape);
        stage.Step();
        video?.End();
        Window.SetVisible(true);
        stage.Step();
        // Only W was held when the game stopped. The release of A was already reported in the
        // first frame, and Escape went down and up entirely during the stop, so neither shows up
        // now.
        Assert.Equal([KeyCode.W], ((KeyCode[])[KeyCode.W, KeyCode.A, KeyCode.Escape]).Where(Input.GetKeyUp));
        Assert.True(Input.WasCutOff);
        stage.Step();
        Assert.False(Input.GetKeyUp(KeyCode.W) || Input.WasCutOff);
    }

    [Fact]
    public void A_soft_keyboard_takes_text_until_it_is_confirmed_or_cancelled()
    {
        var first = SoftKeyboard.Open("a");
        // The backspace must remove the whole emoji, which is two chars in a string. Removing one
        // would leave half a surrogate pair between b and c.
        Window.Type("b😀\bc");
        stage.Step();
        Assert.Equal((true, "abc", false), (first.Active, first.Text, first.Done));
        // The line break confirms the text and is not part of it; the d after it comes too late.
        Window.Type("\nd");
        stage.Step();
        Assert.Equal((false, "abc", true, false), (first.Active, first.Text, first.Done, first.Cancelled));

        var second = SoftKeyboard.Open("");
        Window.Press(KeyCode.Escape);
        stage.Step();
        Assert.Equal((false, false, true), (second.Active, second.Done, second.Cancelled));
        // A finished keyboard cannot be activated again, and the attempt must not switch the IME
        // on either.
        second.Active = true;
        Assert.False(second.Active || Input.ImeEnabled);
    }

    [Fact]
    public void Frames_without_input_allocate_nothing()
    {
        Window.TouchDown(1, 1);
        // The first hundred frames let one-time allocations happen before the measurement. The
        // finger stays down, so the measured frames still have a touch to report.
        stage.Step(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
