/*
 * Replays timed input against widgets and checks that the result does not depend on how events
 * fall into frames. A test sets isMouse, builds its areas, steps the stage, queues events with At
 * or Swipe, and then calls Play, which delivers them between frames. Down, Move and Up turn the
 * same gesture into touch or mouse input.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>
/// Quick gestures of a tenth of a second, at 60 frames a second and at 10, where a whole gesture can fall between two frames. Each begins at
/// several times within a frame.
/// </summary>
public sealed class GestureTests : IDisposable
{
    readonly TouchScreen screen = new();
    /// <summary>
    /// Must be filled in order of time: Play walks the list from the front and stops at the first
    /// event that is not yet due, so a late one holds back those behind it.
    /// </summary>
    readonly List<(double Time, Action Event)> events = [];
    /// <summary>
    /// Read when an event is delivered, not when it is queued, so it must keep its value until Play
    /// has ended.
    /// </summary>
    bool isMouse;

    public void Dispose() => screen.Dispose();

    /// <summary>At 60 frames a second, where one beginning will do, and at 10 with several; with a finger and with the mouse.</summary>
    public static TheoryData<int, double, bool> Frames => new(
        from begin in (double[])[0, 0.001, 0.03, 0.06, 0.09]
        from withMouse in (bool[])[false, true]
        select (begin == 0 ? 60 : 10, begin, withMouse));

    /// <summary>
    /// Times count from the start of the gesture; Play adds its begin to each.
    /// </summary>
    void At(double time, Action happens) => events.Add((time, happens));

    /// <summary>Moves a finger at the rate of a touch screen.</summary>
    void Swipe(float fromX, float fromY, float toX, float toY)
    {
        const int steps = 8;
        At(0, () => Down(fromX, fromY));
        for (int i = 1; i <= steps; i++)
        {
            // Runs from 1/8 to 1, so the last move, at 0.08 s, is exactly at the target. The
            // release follows 0.005 s later, often within the same frame.
            float part = i / (float)steps;
            At(i * 0.01, () => Move(float.Lerp(fromX, toX, part), float.Lerp(fromY, toY, part)));
        }
        At(0.085, Up);
    }

    void Down(float x, float y)
    {
        if (!isMouse)
        {
            screen.TouchDown(x, y);
            return;
        }
        // A mouse press carries no position here, so the pointer has to be moved there first.
        Move(x, y);
        screen.Window.MouseDown();
    }

    void Move(float x, float y)
    {
        // Tests count from the middle of the screen, while the window's mouse position is shifted
        // by half of 1280 x 720: (0, 0) becomes (640, 360).
        if (isMouse) screen.Window.MouseMove(x + 640, y + 360);
        else screen.TouchMove(x, y);
    }

    void Up()
    {
        if (isMouse) screen.Window.MouseUp();
        else screen.Window.TouchUp();
    }

    /// <summary>What happens between two frames reaches the game together.</summary>
    void Play(int framesPerSecond, double begin, double seconds = 1)
    {
        double frame = 1.0 / framesPerSecond;
        int next = 0;
        for (double now = frame; now < seconds; now += frame)
        {
            // Delivers what is due before this frame and then steps once. At 10 frames a second, a
            // swipe with begin 0.001 lasts until 0.086 and falls wholly before the first step at
            // 0.1; with 0.06 it ends at 0.145 and is split over two.
            for (; next < events.Count && events[next].Time + begin < now; next++) events[next].Event();
            screen.Stage.Step(1, frame);
        }
        // Lets a test queue a second gesture with times from 0 again. Events not reached within
        // the given seconds are dropped.
        events.Clear();
    }

    [Theory, MemberData(nameof(Frames))]
    public void A_slider_is_where_the_finger_has_left_it(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        var track = screen.Area("track", 0, 0, 200, 20);
        var slider = track.GameObject.Add<UISlider>();
        slider.backgroundWidget = slider.foregroundWidget = track;
        screen.Stage.Step(2);
        Swipe(-50, 0, 50, 0);
        Play(framesPerSecond, begin);
        // The track spans -100 to 100 and the finger leaves at 50: (50 + 100) / 200 = 0.75.
        Assert.Equal(0.75f, slider.value, 0.01);
    }

    [Theory, MemberData(nameof(Frames))]
    public void A_flicked_list_coasts(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        var panel = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, 200, 300);
        var view = panel.GameObject.Add<UIScrollView>();
        view.movement = UIScrollView.Movement.Vertical;
        // Centred at -850 and 2000 high, the rows reach up to 150, which is the upper edge of the
        // 300 high clip region, so the list starts at its top.
        screen.Area("rows", 0, -850, 200, 2000, parent: panel.GameObject).GameObject.Add<UIDragScrollView>();
        screen.Stage.Step(2);
        Swipe(0, -100, 0, 50);
        Play(framesPerSecond, begin, seconds: 3);
        // The finger itself moves 150 units; whatever lies above that is coasting. The 3 seconds
        // of play give it time to run.
        Assert.InRange(panel.Transform.LocalPosition.Y, 150, 300);
    }

    [Theory, MemberData(nameof(Frames))]
    public void An_item_lands_where_it_is_dropped(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        PentoTools.AddChild<UIDragDropRoot>(screen.Panel.GameObject);
        var item = screen.Area("item", -200, 0, depth: 1);
        item.GameObject.Add<UIDragDropItem>();
        var bag = screen.Area("bag", 200, 0, 200, 200);
        bag.GameObject.Add<UIDragDropContainer>();
        screen.Stage.Step(2);
        Swipe(-200, 0, 200, 0);
        Play(framesPerSecond, begin);
        // The last move onto the bag and the release can share a frame, so the drop must go by the
        // final position.
        Assert.Same(bag.Transform, item.Transform.Parent);
    }

    [Theory, MemberData(nameof(Frames))]
    public void What_is_dragged_over_an_object_also_leaves_it(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        screen.Area("item", -200, 0);
        screen.Area("bag", 200, 0);
        screen.Stage.Step(2);
        Swipe(-200, 0, 200, 0);
        Play(framesPerSecond, begin);
        // Even when the finger arrives and lifts between two frames, both reports must come, once
        // each and in this order.
        Assert.Equal(["bag dragged over", "bag dragged out"], screen.Take("bag dragged"));
    }

    [Theory, MemberData(nameof(Frames))]
    public void An_object_is_where_the_finger_has_left_it(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        var map = screen.Area("map", 0, 0, 300, 300);
        var drag = map.GameObject.Add<UIDragObject>();
        drag.target = map.Transform;
        // Without an effect nothing moves the map after the release, so it ends at the finger's
        // own path: (100 - -100, 50 - 0).
        drag.dragEffect = UIDragObject.DragEffect.None;
        screen.Stage.Step(2);
        Swipe(-100, 0, 100, 50);
        Play(framesPerSecond, begin);
        Assert.Equal(new Vector3(200, 50, 0), Vector3.Round(map.Transform.LocalPosition));
    }

    [Theory, MemberData(nameof(Frames))]
    public void Quick_shortcuts_work_in_a_text_field(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        var area = screen.Area("field", 0, 0, 200, 40);
        var field = area.GameObject.Add<UIInput>();
        field.label = PentoTools.AddChild<UILabel>(area.GameObject);
        screen.Stage.Step(2);
        At(0, () => Down(0, 0));
        At(0.05, Up);
        At(0.4, () => screen.Window.Type("hello"));
        At(0.6, () => screen.Window.KeyDown(KeyCode.LeftControl));
        // With begin 0.001 at 10 frames a second, Ctrl and A are both pressed and released before
        // the frame at 0.7. The field must still select everything, though neither key is down by
        // then.
        At(0.65, () => screen.Window.KeyDown(KeyCode.A));
        At(0.68, () => screen.Window.KeyUp(KeyCode.A));
        At(0.69, () => screen.Window.KeyUp(KeyCode.LeftControl));
        Play(framesPerSecond, begin);
        Assert.Equal("hello", field.GetSelection());

        // A letter typed right after a shortcut is no shortcut.
        At(0, () => screen.Window.KeyDown(KeyCode.LeftControl));
        // Collapses the selection to its end; otherwise the typed "a" would replace "hello"
        // instead of following it.
        At(0.2, () => field.selectionStart = field.selectionEnd);
        At(0.41, () => screen.Window.KeyUp(KeyCode.LeftControl));
        At(0.42, () => screen.Window.KeyDown(KeyCode.A));
        At(0.42, () => screen.Window.Type("a"));
        At(0.45, () => screen.Window.KeyUp(KeyCode.A));
        Play(framesPerSecond, begin);
        Assert.Equal("helloa", field.value);

        At(0, () => screen.Window.KeyDown(KeyCode.LeftControl));
        // With Ctrl held, the backspace must remove all of "helloa" and not just its last letter,
        // even if Ctrl is up again when the frame runs.
        At(0.2, () => screen.Window.Type("\b"));
        At(0.21, () => screen.Window.KeyUp(KeyCode.LeftControl));
        Play(framesPerSecond, begin);
        Assert.Equal("", field.value);
    }

    [Theory, MemberData(nameof(Frames))]
    public void Quick_taps_are_clicks_and_a_double_click(int framesPerSecond, double begin, bool withMouse)
    {
        isMouse = withMouse;
        screen.Area("button", 0, 0);
        screen.Stage.Step(2);
        for (int tap = 0; tap < 2; tap++)
        {
            At(tap * 0.12, () => Down(0, 0));
            At(tap * 0.12 + 0.05, Up);
        }
        Play(framesPerSecond, begin);
        // The filter "clicked" also lets "double clicked" through. The second tap must report its
        // plain click before the double click.
        Assert.Equal(["button clicked", "button clicked", "button double clicked"], screen.Take("clicked"));
    }
}
