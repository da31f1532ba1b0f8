/*
 * Tests how UICamera turns touches, mouse and keys into events on the right objects. TouchScreen
 * provides areas that note what they hear as short sentences such as "button clicked". A test
 * sends input, steps the stage so that UICamera handles it, and calls Take, which returns the
 * notes with the given words and starts afresh. Tap, Click and MouseTo run their own frames, while
 * calls on Window just queue input until the next step. Several hooks of UICamera are static and
 * are reset after each test.
 */
using System.Numerics;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class EventCameraTests : IDisposable
{
    readonly TouchScreen screen = new();

    /// <summary>
    /// These hooks are static and would stay for the next test, where a leftover filter could veto
    /// its presses.
    /// </summary>
    public void Dispose()
    {
        UICamera.fallThrough = UICamera.genericEventHandler = null;
        UICamera.onPress = null;
        UICamera.GetInputTouchCount = null;
        UICamera.GetInputTouch = null;
        UICamera.filter = null;
        screen.Dispose();
    }

    [Theory]
    [InlineData(5)]
    [InlineData(0)]   // as the panel below it, which was there before
    public void A_touch_reaches_what_is_drawn_on_top(int panelDepth)
    {
        var window = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        window.depth = panelDepth;
        // Its widget depth of 50 is above those in the window, but the depth of the panel counts
        // first. Between panels of equal depth the later one is on top.
        screen.Area("below", 0, 0, 300, 300, depth: 50);
        screen.Area("window", 0, 0, 200, 200, depth: 1, parent: window.GameObject);
        screen.Area("button", 0, 0, depth: 2, parent: window.GameObject);
        screen.Stage.Step();

        screen.Tap(0, 0);
        // The areas reach 50, 100 and 150 pixels from the middle, so 80 misses the button and 140
        // misses the window too.
        screen.Tap(80, 0);
        screen.Tap(140, 0);
        Assert.Equal(["button clicked", "window clicked", "below clicked"], screen.Take("clicked"));
    }

    [Fact]
    public void Of_two_cards_of_one_depth_the_one_on_top_is_clicked_and_each_can_be_dropped_on_the_other()
    {
        // One look for both cards puts them into one batch, so their order inside the draw call
        // has to decide which is on top.
        var look = new Material(ResCommon.instance.findShader!("Unlit/Transparent Colored"));
        UIWidget left = AddCard("left", -20), right = AddCard("right", 20);
        screen.Stage.Step(2);
        screen.Tap(0, 0);
        // Starts where only the left card lies and ends where the right one covers it. Ten pixels
        // are too few for a drag, so the click stays with the card that was pressed.
        Pull(from: -35, to: -25);
        Pull(from: -60, to: 0);
        // The right card lies on top at the place of the drop, yet the left one gets it: a dragged
        // card doesn't cover its own target.
        Pull(from: 60, to: 0);
        Assert.Equal(["right clicked", "left clicked", "right gets left", "left gets right"], screen.Take("clicked", "gets"));

        // Going to depth 1 and back files the card behind its equals, so it is drawn last and
        // takes the tap.
        left.depth = 1;
        left.depth = 0;   // drawn after its equals now
        screen.Stage.Step(2);
        screen.Tap(0, 0);
        Assert.Equal(["left clicked"], screen.Take("clicked"));

        // The text has a collider and listens as well, but at the same depth it must not take the
        // click from the card it belongs to.
        AddCard("text of left", 0, left.GameObject);
        screen.Stage.Step(30);
        screen.Tap(0, 0);
        Assert.Equal(["left clicked"], screen.Take("clicked"));

        UIWidget AddCard(string name, int x, GameObject? parent = null)
        {
            var card = PentoTools.AddChild<Tile>(parent ?? screen.Panel.GameObject);
            card.Name = name;
            card.Look = look;
            card.Transform.LocalPosition = new(x, 0, 0);
            PentoTools.AddWidgetCollider(card.GameObject);
            screen.Listen(card.GameObject);
            return card;
        }

        void Pull(int from, int to)
        {
            screen.TouchDown(from, 0);
            screen.Stage.Step();
            screen.TouchMove(to, 0);
            screen.Stage.Step(2);
            screen.Window.TouchUp();
            screen.Stage.Step();
        }
    }

    [Fact]
    public void Clipped_and_transparent_widgets_and_those_of_a_disabled_panel_let_touches_through()
    {
        var outer = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        outer.depth = 1;
        outer.clipping = UIDrawCall.Clipping.SoftClip;
        // The outer region limits x to 50 on each side and the inner one y. Both apply to the
        // list, so a tap at 80 on either axis goes through to the ground.
        outer.baseClipRegion = new(0, 0, 100, 400);
        var inner = PentoTools.AddChild<UIPanel>(outer.GameObject);
        inner.depth = 2;
        inner.clipping = UIDrawCall.Clipping.SoftClip;
        inner.baseClipRegion = new(0, 0, 400, 100);
        screen.Area("ground", 0, 0, 600, 600);
        var list = screen.Area("list", 0, 0, 400, 400, parent: inner.GameObject);
        screen.Stage.Step();

        screen.Tap(0, 0);
        screen.Tap(80, 0);
        screen.Tap(0, 80);
        Assert.Equal(["list clicked", "ground clicked", "ground clicked"], screen.Take("clicked"));

        list.alpha = 0;
        screen.Stage.Step(2);
        screen.Tap(0, 0);
        Assert.Equal(["ground clicked"], screen.Take("clicked"));

        list.alpha = 1;
        // With the inner panel disabled its list takes no touches and the ground is clicked. With
        // the outer one disabled the list still belongs to an enabled panel and is clicked.
        foreach (var disabled in (UIPanel[])[inner, outer])
        {
            disabled.Enabled = false;
            screen.Stage.Step(60);   // no double click
            screen.Tap(0, 0);
            disabled.Enabled = true;
        }
        Assert.Equal(["ground clicked", "list clicked"], screen.Take("clicked"));
    }

    [Theory]
    [InlineData(39, true)]
    [InlineData(41, false)]
    public void A_finger_that_strays_too_far_does_not_click(int pixels, bool clicks)
    {
        screen.Area("button", 0, 0, 200, 200);
        screen.TouchDown(0, 0);
        screen.Stage.Step();
        // The factors 0.6 and 0.8 make the distance exactly the given number of pixels. For 41 the
        // finger moves 24.6 and 32.8, so the distance counts against the limit of 40 and not a
        // single axis. It stays on the button in both cases.
        screen.TouchMove(pixels * 0.6f, pixels * 0.8f);
        screen.Stage.Step();
        screen.Window.TouchUp();
        screen.Stage.Step();
        Assert.Equal(clicks ? ["button clicked"] : [], screen.Take("clicked"));
    }

    [Fact]
    public void Drag_events_go_to_the_dragged_object_and_to_the_one_under_it()
    {
        screen.Area("card", 0, 0);
        screen.Area("deck", 200, 0);
        screen.TouchDown(0, 0);
        screen.Stage.Step();
        // A move of 45 passes the limit and starts the drag, but is not reported as a distance.
        // The next event therefore says 200 - 45 = 155 and 30.
        screen.TouchMove(45, 0);
        screen.Stage.Step();
        screen.TouchMove(200, 30);
        screen.Stage.Step();
        screen.Window.TouchUp();
        screen.Stage.Step();
        Assert.Equal(
        [
            "card pressed", "card selected", "card drag starts", "card dragged over", "card dragged 155 30", "card dragged out", "deck dragged over",
            "deck dragged out", "card drag ends", "card released", "deck gets card",
        ], screen.Take());
    }

    [Fact]
    public void A_stationary_finger_keeps_pressing_a_button_that_shrinks_and_an_item_that_scrolls_away()
    {
        screen.Area("ground", 0, 0, 600, 600, depth: -1);
        var button = screen.Area("button", 0, 0);
        screen.TouchDown(49, 0);
        screen.Stage.Step();
        // The button now reaches 45 pixels from its middle and the finger is at 49. As the finger
        // itself hasn't moved, the press must neither be lost nor become a drag.
        button.Transform.LocalScale = new(0.9f, 0.9f, 1);
        screen.Stage.Step();
        button.Transform.LocalPosition = new(0, 200, 0);
        screen.Stage.Step();
        screen.Window.TouchUp();
        screen.Stage.Step();
        Assert.Equal(["button clicked"], screen.Take("click", "drag"));
    }

    [Fact]
    public void Two_quick_clicks_are_two_clicks_and_a_double_click()
    {
        screen.Area("button", 0, 0);
        screen.MouseTo(0, 0);
        screen.Click();
        // The second click comes soon enough for a double click, which is reported in addition to
        // the ordinary one. After half a second the next click counts alone.
        screen.Stage.Step(delta: 0.25);
        screen.Click();
        Assert.Equal(["button clicked", "button clicked", "button double clicked"], screen.Take("clicked"));
        screen.Stage.Step(delta: 0.5);
        screen.Click();
        Assert.Equal(["button clicked"], screen.Take("clicked"));
    }

    [Fact]
    public void No_click_is_lost_between_two_frames()
    {
        screen.Area("button", 0, 0);
        screen.MouseTo(0, 0);
        // Press and release arrive before a single step, and later a release and a new press do.
        // Looking at the state of the button once per frame would miss such clicks.
        screen.Window.MouseDown();
        screen.Window.MouseUp();
        screen.Stage.Step(delta: 0.5);
        screen.Window.MouseDown();
        screen.Stage.Step(delta: 0.5);
        screen.Window.MouseUp();
        screen.Window.MouseDown();
        screen.Stage.Step(delta: 0.5);
        screen.Window.MouseUp();
        screen.Stage.Step();
        Assert.Equal(3, screen.Take("button clicked").Length);
    }

    [Fact]
    public void The_mouse_hovers_scrolls_and_shows_tooltips_and_a_finger_does_not()
    {
        screen.Area("button", 0, 0);
        screen.TouchDown(0, 0);
        // The finger rests for 3.3 seconds, longer than the mouse needs for a tooltip below.
        screen.Stage.Step(3, 1.1);
        screen.Window.TouchUp();
        screen.Stage.Step(3);
        Assert.Equal([], screen.Take("hovered", "explained"));

        screen.MouseTo(10, 0);
        screen.Window.Scroll(2);
        screen.Stage.Step();
        screen.Stage.Step(delta: 1.1);
        screen.MouseTo(300, 0);
        // Two notches of the wheel arrive as 0.20, so one counts as 0.1. The tooltip goes before
        // the hover ends.
        Assert.Equal(["button hovered", "button scrolled 0.20", "button explained", "button explained no more", "button left"],
            screen.Take("hovered", "left", "scroll", "explained"));
    }

    [Fact]
    public void The_mouse_also_leaves_a_button_that_it_pressed_before_it_hovered()
    {
        screen.Area("button", 0, 0);
        // Moves the mouse without running a frame, so the press arrives before the button has had
        // a chance to be hovered. The hover must still be reported once and end once.
        screen.Window.MouseMove(640, 360);
        screen.Window.MouseDown();
        screen.Stage.Step();
        screen.Window.MouseUp();
        screen.Window.MouseDown();
        screen.Stage.Step();
        screen.Window.MouseMove(1000, 360);
        screen.Window.MouseUp();
        screen.Stage.Step();
        Assert.Equal(["button hovered", "button left"], screen.Take("hovered", "left"));
    }

    [Fact]
    public void Each_finger_presses_its_own_button()
    {
        screen.Area("one", -200, 0);
        screen.Area("two", 200, 0);
        screen.TouchDown(-200, 0, finger: 1);
        screen.TouchDown(200, 0, finger: 2);
        screen.Stage.Step();
        Assert.Equal(2, UICamera.touchCount);
        // The fingers lift in the reverse order, so each release has to be matched by its finger
        // number.
        screen.Window.TouchUp(2);
        screen.Stage.Step();
        screen.Window.TouchUp(1);
        screen.Stage.Step();
        Assert.Equal(["two clicked", "one clicked"], screen.Take("clicked"));
        Assert.Equal(0, UICamera.touchCount);
    }

    [Fact]
    public void A_touch_that_vanishes_is_released_without_a_click()
    {
        screen.Area("button", 0, 0);
        int fingers = 1;
        UICamera.GetInputTouchCount = () => fingers;
        // The touch has no beginning and later no end: it is stationary when first seen and then
        // missing from the count. UICamera must treat the first as a press and the second as a
        // release that is no click.
        UICamera.GetInputTouch = _ => new() { fingerId = 3, phase = TouchPhase.Stationary, position = new(640, 360), tapCount = 1 };
        screen.Stage.Step();
        fingers = 0;
        screen.Stage.Step();
        Assert.Equal(["button pressed", "button released"], screen.Take("pressed", "released", "clicked"));
        Assert.Equal(0, UICamera.touchCount);
    }

    [Fact]
    public void Outside_the_cameras_area_a_touch_falls_through()
    {
        screen.Area("button", 0, 0);
        var ground = new GameObject("ground");
        ground.Add<BoxCollider>();
        screen.Listen(ground);
        UICamera.fallThrough = ground;
        // The numbers are the edges left, low, right and high in pixels, and the tap is at (640,
        // 360). Four areas leave it out on one side each. The last ends at 640, so the edge itself
        // still belongs to the area.
        foreach (var area in (Vector4[])[new(0, 0, 600, 720), new(680, 0, 1280, 720), new(0, 0, 1280, 320), new(0, 400, 1280, 720), new(0, 0, 640, 720)])
        {
            screen.Camera.raycastRect = area;
            screen.Tap(0, 0);
            // Leaves enough time between the taps that they don't form double clicks.
            screen.Stage.Step(delta: 0.5);
        }
        Assert.Equal([.. Enumerable.Repeat("ground clicked", 4), "button clicked"], screen.Take("clicked"));
    }

    [Fact]
    public void A_render_texture_of_another_camera_takes_touches_where_nothing_covers_it()
    {
        var picture = screen.Area("picture", 0, 0, 200, 200, depth: 5);
        // Without a collider the picture can't be hit itself. Touches reach the item through
        // shownOn.
        EngineObject.DestroyNow(picture.Get<BoxCollider>());
        screen.Area("window", 0, 0, 400, 400, depth: 1);
        screen.Area("above", -50, 0, 50, 50, depth: 9);
        var far = new GameObject("far") { Layer = screen.Panel.GameObject.Layer };
        far.Transform.Position = new(50, 0, 0);
        screen.Area("item", 0, 0, parent: far).Transform.Position = new(50, 0, 0);
        var eye = new GameObject("eye");
        eye.Transform.Position = new(50, 0, 0);
        var camera = eye.Add<Camera>();
        camera.Depth = -10;
        camera.Orthographic = true;
        // Half of the window's height of 720, so one unit in front of this camera is one pixel.
        // The item thus reaches 50 pixels from the middle of the picture.
        camera.OrthographicSize = 360;
        camera.Near = -1;
        camera.Far = 1;
        var inside = eye.Add<UICamera>();
        // Covers the same 200 x 200 pixels as the picture, around the middle of the window at
        // (640, 360).
        inside.raycastRect = new(540, 260, 740, 460);
        inside.shownOn = picture;
        screen.Stage.Step(2);

        screen.Tap(20, 0);
        screen.Tap(-50, 0);
        // Inside the picture but beyond the item, so the touch goes on to the window behind it. At
        // 150 it is outside the picture altogether.
        screen.Tap(20, 90);
        screen.Tap(150, 0);
        Assert.Equal(["item clicked", "above clicked", "window clicked", "window clicked"], screen.Take("clicked"));
    }

    [Fact]
    public void A_handler_that_throws_does_not_stop_the_others()
    {
        var button = screen.Area("button", 0, 0).GameObject;
        var listener = UIEventListener.Get(button);
        // The failing handler runs first. An ordinary call of a combined delegate would stop
        // there, so UICamera has to call the handlers one by one.
        listener.onClick = (Action<GameObject>)(_ => throw new InvalidOperationException("native")) + listener.onClick;
        var scriptErrors = new List<string>();
        LuaScriptMgr.Instance.lua.OnError = scriptErrors.Add;
        screen.Scripts.Run("function fails() assert(false, 'script') end function clicked(go) hear(go.Name) end");
        listener.on_press = screen.Function("fails");
        listener.on_click = screen.Function("clicked");
        UICamera.onPress = (_, _) => throw new InvalidOperationException("all");
        UICamera.onPress += (go, _) => screen.Heard.Add($"{go.Name} touched");

        string[] errors = screen.Stage.ErrorsOf(() => screen.Tap(0, 0));
        // Two errors come from onPress, which runs for the press and the release, and one from
        // onClick. The script's on_press fails twice as well, but reports to the script's own
        // error handler.
        Assert.Equal(3, errors.Length);
        Assert.Equal(["button touched", "button touched", "button clicked"], screen.Take("touched", "clicked"));
        Assert.Equal(["button"], screen.Scripts.Heard);
        Assert.Equal(2, scriptErrors.Count);
    }

    [Fact]
    public void Nested_events_stop_at_a_depth_of_eleven()
    {
        int depth = 0;
        var button = screen.Area("button", 0, 0).GameObject;
        // The handler notifies its own object again, which without a limit would go on until the
        // stack overflows. The first call counts among the eleven.
        UIEventListener.Get(button).onSelect += (_, _) => { depth++; UICamera.Notify(button, "OnSelect", true); };
        UICamera.Notify(button, "OnSelect", true);
        Assert.Equal(11, depth);
    }

    [Fact]
    public void A_filter_vetoes_presses_for_three_seconds()
    {
        screen.Area("button", 0, 0);
        screen.Scripts.Run("BaseUIPanel = { __filter_ref = 1 } function never(go) hear(go and go.Name) return false end");
        UICamera.filter = screen.Function("never");
        screen.Tap(0, 0);
        Assert.Equal([], screen.Take("pressed", "clicked"));
        // The filter is asked twice for one tap, and neither the press nor the click gets through.
        Assert.Equal(["button", "button"], screen.Scripts.Heard);
        screen.Stage.Step(delta: 2.9);
        screen.Tap(0, 0);
        Assert.Equal([], screen.Take("pressed", "clicked"));

        // Together with the 2.9 seconds before, this completes the three seconds. The filter is
        // then dropped and the counter in the script table goes back to 0, though the filter would
        // still answer false.
        screen.Stage.Step(delta: 0.1);
        screen.Tap(0, 0);
        Assert.Equal(["button clicked"], screen.Take("clicked"));
        Assert.Equal(0.0, LuaScriptMgr.Instance.DoString("return BaseUIPanel.__filter_ref")![0]);
    }

    [Fact]
    public void A_filter_that_returns_nothing_lets_presses_through_and_is_logged_once()
    {
        screen.Area("button", 0, 0);
        screen.Scripts.Run("function nothing() end");
        UICamera.filter = screen.Function("nothing");
        screen.Tap(0, 0);
        Assert.Equal(["button clicked"], screen.Take("clicked"));
        // The filter is asked more than once during a tap, so a single line shows that the
        // complaint isn't repeated.
        Assert.Single(screen.Scripts.Log, line => line.Contains("event filter"));
    }

    [Fact]
    public void Keys_act_on_what_is_selected()
    {
        var button = screen.Area("button", 0, 0).GameObject;
        screen.Area("other", 200, 0);
        screen.Tap(200, 0);
        UICamera.selectedObject = button;
        // Discards what the tap and the change of selection caused, so that the list below holds
        // the effects of the keys alone.
        screen.Take();
        screen.Window.Press(KeyCode.Escape);
        screen.Stage.Step(2);
        screen.Window.Press(KeyCode.Return);
        screen.Stage.Step();
        // Escape arrives as a key event. Return acts as a press, release and click instead and
        // sends no key event.
        Assert.Equal(["button key Escape", "button pressed", "button released", "button clicked"], screen.Take("pressed", "released", "clicked", "key"));
    }

    [Fact]
    public void A_press_by_the_return_key_is_released_even_after_deselection()
    {
        screen.Area("button", 0, 0);
        screen.Tap(0, 0);
        screen.Take();
        screen.Window.KeyDown(KeyCode.Return);
        screen.Stage.Step();
        // Taps an empty place, which takes the selection from the button while Return is down. The
        // release must go to the object that was pressed and not to the current selection.
        screen.Tap(300, 300);
        screen.Window.KeyUp(KeyCode.Return);
        screen.Stage.Step();
        Assert.Equal(["button pressed", "button released", "button clicked"], screen.Take("pressed", "released", "clicked"));
    }

    /// <summary>A stationary mouse allocates nothing, and neither does a finger held on a button.</summary>
    [Fact]
    public void Waiting_for_input_allocates_nothing()
    {
        for (int i = 0; i < 50; i++) screen.Area("area", i * 10 - 250, 0);
        screen.MouseTo(0, 0);
        // Lets the first frames pass before measuring, because they may still allocate.
        screen.Stage.Step(50);
        Wait();
        screen.TouchDown(0, 0);
        screen.Stage.Step(100);   // until the long press is over
        Wait();
        // Shows that the finger was really held during the second measurement.
        Assert.Equal(1, UICamera.touchCount);

        void Wait()
        {
            // Counts the bytes allocated by this thread, which also runs the step. Other threads
            // don't disturb the result.
            long before = GC.GetAllocatedBytesForCurrentThread();
            screen.Stage.Step(50);
            Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        }
    }
}
