/*
 * Plays mouse and finger input into a hidden window and compares the events that the widgets raise
 * with the expected ones. A test places named areas on the shared TouchScreen, feeds its window
 * and lets Step run frames; inputs fed between two steps share one frame. The events are kept as
 * notes such as "gem clicked", from which Take picks those that contain one of the given words.
 * Stage coordinates start in the middle of the window, so window coordinates are 640 and 360
 * larger.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>Presses that overlap, share a frame or are cut off.</summary>
public sealed class PointerTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so the notes and areas of one
    /// case don't reach the next; Dispose closes the screen after each.
    /// </summary>
    readonly TouchScreen screen = new();
    HiddenWindow Window => screen.Window;

    public void Dispose() => screen.Dispose();

    void Step(int frames = 1, double seconds = 0.02) => screen.Stage.Step(frames, seconds);

    /// <summary>
    /// Moves before it presses, because the button event carries no position of its own. It runs no
    /// frame, so a caller can put several presses into one.
    /// </summary>
    void MouseDown(float x, float y = 0, int button = 0)
    {
        Window.MouseMove(x + 640, y + 360);
        Window.MouseDown(button);
    }

    void ClickAt(float x, int button = 0)
    {
        MouseDown(x, 0, button);
        Window.MouseUp(button);
    }

    /// <summary>A gem that can be dragged, and a shelf for it.</summary>
    UIWidget AddGem()
    {
        var gem = screen.Area("gem", -200, 0, depth: 1);
        gem.GameObject.Add<UIDragDropItem>();
        screen.Area("shelf", 200, 0).GameObject.Add<UIDragDropContainer>();
        Step(2);
        return gem;
    }

    /// <summary>A mouse and two fingers press, drag and drop at random on four things, while the window loses the focus now and then.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(60)]
    [InlineData(200)]
    public void However_presses_fall_into_frames_each_ends_once_and_clicks_what_it_began_on(int framesPerSecond)
    {
        const int things = 4, seconds = 120;
        // Puts the things 200 apart around the middle: 0 to 3 stand at -300, -100, 100 and 300.
        static int PlaceOf(int thing) => thing * 200 - 300;
        for (int i = 0; i < things; i++) screen.Area($"{i}", PlaceOf(i), 0);
        // The seed is the frame rate, so a failing case can be repeated with the same input.
        var random = new Random(framesPerSecond);
        var events = new List<(double Time, Action Act)>();
        var expected = new List<string>();
        var unfocused = new List<(double Begin, double End)>();
        // The gaps in focus must be known before the presses are planned, because Plan looks them
        // up to tell which presses are refused or cut.
        for (double time = 2; time < seconds; time += random.NextDouble() * 6)
        {
            // The tuple is built from left to right: Begin takes the old time, then the loop
            // variable itself moves on by up to half a second to End. Gaps therefore can't
            // overlap.
            unfocused.Add((time, time += random.NextDouble() / 2));
            events.Add((unfocused[^1].Begin, () => Window.SetFocus(false)));
            events.Add((unfocused[^1].End, () => Window.SetFocus(true)));
        }
        // Pointer 0 is the mouse, 1 and 2 are fingers. A pointer waits at least 0.01 s after its
        // release before it presses again, so it never overlaps itself, while the three overlap
        // each other freely.
        for (int pointer = 0; pointer < 3; pointer++)
            for (double time = 0.1, end; time < seconds; time = end + 0.01 + random.NextDouble() / 5)
            {
                end = time + 0.01 + random.NextDouble() / 2;
                Plan(pointer, random.Next(2), random.Next(things), random.Next(things), time, end);
            }

        int next = 0;
        events.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        // The last press begins before 120 s and lasts at most 0.51 s, so the two extra seconds
        // let everything end before the checks.
        for (double now = 0, frame; now < seconds + 2; now += frame)
        {
            // About one frame in a hundred lasts 1.5 s, long enough to swallow several whole
            // presses at any of the frame rates.
            frame = random.Next(100) == 0 ? 1.5 : 1.0 / framesPerSecond;
            // Acts out all that falls into the coming frame before the one step that handles it;
            // next carries on over the frames, so each event is played once.
            for (; next < events.Count && events[next].Time < now + frame; next++) events[next].Act();
            Step(1, frame);
        }
        // Compares how often each note occurs, not the order, since the planned presses are listed
        // pointer by pointer. A double click ends in "clicked" too and has to be left out.
        Assert.Equal(Count(expected), Count(screen.Heard.Where(static note => note.Contains(" gets ") || note.EndsWith(" clicked") && !note.Contains("double"))));
        // Each beginning needs its end. Only a hover may be left open, as the mouse can still rest
        // on a thing when the time is up.
        foreach (var (begin, over) in new[] { ("pressed", "released"), ("drag starts", "drag ends"), ("dragged over", "dragged out"), ("hovered", "left") })
            for (int i = 0; i < things; i++)
                Assert.InRange(screen.Heard.Count(note => note == $"{i} {begin}") - screen.Heard.Count(note => note == $"{i} {over}"), 0, begin == "hovered" ? 1 : 0);
        Assert.Equal((0, 0), (UICamera.touchCount, UICamera.dragCount));

        void Plan(int pointer, int button, int from, int to, double begin, double end)
        {
            // A press that begins while the window has no focus is not played at all, and nothing
            // is expected of it.
            if (unfocused.Exists(gap => begin >= gap.Begin && begin <= gap.End)) return;
            events.Add((begin, () => { if (pointer == 0) MouseDown(PlaceOf(from), 0, button); else screen.TouchDown(PlaceOf(from), 0, pointer); }));
            // The move comes at a random moment of the press and ends one pixel beside the middle
            // of its target. With from equal to to the pointer thus still moves a little, and that
            // must stay a click.
            events.Add((begin + (end - begin) * random.NextDouble(), () => { if (pointer == 0) Window.MouseMove(PlaceOf(to) + 641, 360); else screen.TouchMove(PlaceOf(to) + 1, 0, pointer); }));
            events.Add((end, () => { if (pointer == 0) Window.MouseUp(button); else Window.TouchUp(pointer); }));
            // Losing the focus between press and release cancels the press, so neither a click nor
            // a drop is expected. A gap that began earlier was dealt with above.
            bool isCut = unfocused.Exists(gap => gap.Begin > begin && gap.Begin < end);
            if (!isCut) expected.Add(from == to ? $"{from} clicked" : $"{to} gets {from}");
        }

        static IEnumerable<string> Count(IEnumerable<string> notes) => notes.CountBy(static note => note).Select(static pair => $"{pair.Key}: {pair.Value}").Order();
    }

    [Fact]
    public void Two_clicks_in_one_frame_are_two_clicks_and_drag_nothing()
    {
        var gem = AddGem();
        var home = gem.Transform.Parent;
        ClickAt(-200);
        ClickAt(200);
        ClickAt(-200, button: 1);
        Step();
        // The pointer jumps 400 pixels between the clicks, but with no button held. Asking for
        // "drag" and "gets" as well proves that the jump is not taken for a drag.
        Assert.Equal(["gem clicked", "shelf clicked", "gem clicked"], screen.Take("click", "drag", "gets"));
        Assert.Same(home, gem.Transform.Parent);
    }

    [Fact]
    public void A_second_click_in_a_frame_is_on_the_window_that_the_first_one_has_opened()
    {
        var window = screen.Area("window", 0, 0, 600, 600, depth: 9).GameObject;
        window.Active = false;
        UIEventListener.Get(screen.Area("button", 0, 0).GameObject).onClick += _ => window.Active = true;
        Step(2);
        ClickAt(0);
        // Both clicks are waiting when the frame runs. The first must be carried out before the
        // second looks for its target, or the button below the window would be clicked twice.
        ClickAt(0);
        Step();
        Assert.Equal(["button clicked", "window clicked"], screen.Take("click"));
    }

    [Fact]
    public void A_tap_in_a_windows_first_frame_does_not_press_a_button_that_belongs_to_a_corner()
    {
        var window = PentoTools.AddChild(screen.Panel.GameObject);
        window.Active = false;
        var anchor = screen.Area("button", 0, 0, parent: window).GameObject.Add<UIAnchor>();
        anchor.side = UIAnchor.Side.BottomLeft;
        // The window is 1280 by 720, so the anchored button belongs at -640 + 50 = -590 and -360 +
        // 50 = -310. It was created in the middle, where the first tap must find nothing.
        anchor.pixelOffset = new(50, 50);
        Step(2);
        window.Active = true;
        screen.Tap(0, 0);
        Assert.Empty(screen.Take("clicked"));
        screen.Tap(-590, -310);
        Assert.Equal(["button clicked"], screen.Take("clicked"));
    }

    public static TheoryData<string> Cuts => new("focus", "focus within a frame", "minimised", "hidden", "destroyed");

    [Theory, MemberData(nameof(Cuts))]
    public void A_press_that_is_cut_off_is_released_but_neither_clicked_nor_dropped(string cut)
    {
        var gem = AddGem();
        var home = gem.Transform.Parent;
        // Each cut is tried with mouse and finger, and with a way of 0, which stays on the gem as
        // a click would, and of 400, which ends on the shelf as a drop would.
        foreach (bool withMouse in (bool[])[true, false])
            foreach (int way in (int[])[0, 400])
            {
                // The variable keeps the object that the last round destroyed and is never set to
                // null, so this test relies on the engine's comparison to tell that the gem is
                // gone.
                if (gem == null) gem = AddGem();
                if (withMouse) MouseDown(-200); else screen.TouchDown(-200, 0);
                Step();
                for (int x = 0; x <= way; x += 50)
                {
                    if (withMouse) Window.MouseMove(x + 440, 360); else screen.TouchMove(x - 200, 0);
                    Step();
                }
                // Throws away the notes of the press and the drag, so that only what the cut and
                // the late release cause is compared below.
                screen.Take();
                if (cut == "hidden") gem.GameObject.Active = false;
                else if (cut == "destroyed") EngineObject.DestroyNow(gem.GameObject);
                else if (cut == "minimised") Window.SetVisible(false);
                else Window.SetFocus(false);
                // Without these frames the focus is lost and regained before the toolkit sees a
                // frame, and the press must be cut all the same.
                if (cut != "focus within a frame") Step(2);
                Window.SetFocus(true);
                Window.SetVisible(true);
                if (withMouse) Window.MouseUp(); else Window.TouchUp();
                Step(3);
                // Exactly one release is due, from the cut or from the late button up, but not
                // from both. A destroyed gem has nobody left to hear it.
                Assert.Equal(cut == "destroyed" ? [] : ["gem released"], screen.Take("released", "clicked", "gets"));
                if (cut == "destroyed") continue;
                gem.GameObject.Active = true;
                Assert.Same(home, gem.Transform.Parent);
                gem.Transform.LocalPosition = new(-200, 0, 0);
                Step(2);
            }
    }

    [Fact]
    public void Without_a_mouse_its_left_button_is_a_finger()
    {
        screen.Camera.useMouse = false;
        var gem = AddGem();
        screen.MouseTo(-190, 0);
        ClickAt(-200);
        Step(2);
        MouseDown(-200);
        for (int x = 0; x <= 400; x += 50)
        {
            // The step comes before the move, so the last move, to the middle of the shelf, shares
            // its frame with the release.
            Step();
            Window.MouseMove(x + 440, 360);
        }
        Assert.Equal(1, UICamera.touchCount);
        Window.MouseUp();
        Step(2);
        // The mouse passed over the gem, yet no "hovered" is in the list, because a finger does
        // not hover.
        Assert.Equal(["gem clicked", "shelf gets gem"], screen.Take("click", "gets", "hovered"));
        Assert.Equal("shelf", gem.Transform.Parent!.Name);
        Assert.Equal(0, UICamera.touchCount);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(100)]
    public void What_is_pressed_can_be_dropped_on_something_that_it_overlaps_also_after_a_long_press(int frames)
    {
        screen.Area("shelf", 40, 0, 40, 40);
        screen.Area("gem", 0, 0);
        screen.Stage.Step(2);
        screen.TouchDown(-40, 0);
        screen.Stage.Step(frames);
        // The shelf reaches from 20 to 60. The finger went down at -40, beside it, and is let go
        // at 30, where the gem still lies too; the drop must win over a click.
        screen.TouchMove(30, 0);
        screen.Stage.Step(2);
        screen.Window.TouchUp();
        screen.Stage.Step();
        Assert.Equal(["shelf gets gem"], screen.Take("clicked", "gets"));
    }

    [Fact]
    public void An_item_lets_touches_through_exactly_while_it_is_dragged()
    {
        var item = AddGem().Get<UIDragDropItem>()!;
        screen.Area("under", -200, 0);
        screen.Area("part", 40, 0, 20, 20, depth: 2, parent: item.GameObject);
        item.StartDragging();
        screen.Tap(-200, 0);
        // This spot is on the small part, a child 40 to the right of the gem at -200. It must let
        // the tap through like its parent, hence "under clicked" twice.
        screen.Tap(-160, 0);
        item.StopDragging(null);
        screen.Tap(-200, 0);
        MouseDown(-200);
        Step();
        Window.MouseMove(460, 360);
        Step();
        // Only the drag component is destroyed, in the middle of a drag. The gem has to catch
        // touches again, which the last tap shows.
        EngineObject.DestroyNow(item);
        Window.MouseUp();
        Step(2);
        screen.Tap(-200, 0);
        Assert.Equal(["under clicked", "under clicked", "gem clicked", "gem clicked"], screen.Take("under clicked", "part clicked", "gem clicked"));
    }

    [Fact]
    public void A_quick_click_counts_however_long_its_frame_takes()
    {
        screen.Area("button", 0, 0);
        MouseDown(0);
        Step();
        Window.MouseUp();
        Step(1, seconds: 3);
        Assert.Equal(["button clicked"], screen.Take("clicked"));
    }

    [Fact]
    public void After_a_tap_the_wheel_works_at_once()
    {
        screen.Area("list", 0, 0);
        screen.Tap(0, 0);
        Step(5);
        Window.Scroll(1);
        Step();
        Assert.Equal(["list scrolled 0.10"], screen.Take("scrolled"));
    }

    [Fact]
    public void Quick_clicks_on_two_things_are_no_double_click()
    {
        screen.Area("one", 0, 0);
        screen.Area("two", 110, 0);
        // 40 is on the first thing and 70 on the second. The clicks are close in place and time,
        // but only the last two hit the same thing; mouse and finger give one double click each.
        foreach (int x in (int[])[40, 70, 70]) { ClickAt(x); Step(2); }
        foreach (int x in (int[])[40, 70, 70]) screen.Tap(x, 0);
        Assert.Equal(["two double clicked", "two double clicked"], screen.Take("double"));
    }

    [Fact]
    public void A_listener_hears_the_beginning_and_the_end_of_an_items_drag()
    {
        AddGem();
        MouseDown(-200);
        for (int x = 0; x < 400; x += 50)
        {
            Step();
            Window.MouseMove(x + 440, 360);
        }
        Window.MouseUp();
        Step(2);
        Assert.Equal(["gem drag starts", "gem drag ends", "gem released", "shelf gets gem"], screen.Take("drag starts", "drag ends", "released", "gets"));
    }

    [Fact]
    public void What_is_hidden_under_the_mouse_is_left_and_explained_no_more()
    {
        var button = screen.Area("button", 0, 0).GameObject;
        screen.MouseTo(0, 0);
        Step(1, seconds: 1.1);
        button.Active = false;
        // The order matters: the explanation goes before the hover ends. No frame runs after the
        // button is shown again, so no new hover is heard.
        Step();
        button.Active = true;
        Assert.Equal(["button hovered", "button explained", "button explained no more", "button left"], screen.Take("hovered", "explained", "left"));
    }
}
