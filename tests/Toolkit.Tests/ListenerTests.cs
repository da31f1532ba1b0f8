/*
 * Checks how touches and notifications reach event listeners, forwarding components and Lua
 * callbacks. TouchScreen supplies the areas, simulated fingers and a script host; tests either
 * call UICamera.Notify directly or press, move and lift fingers with a frame stepped in between.
 * Results are read from two places: Take gives the notes of the areas, and Scripts.Heard gives
 * what Lua passed to its hear function. Scripts must be bound before Lua code looks up engine
 * objects. The click hook is static state, so Dispose turns it off before the screen goes.
 */
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class ListenerTests : IDisposable
{
    readonly TouchScreen screen = new();
    public void Dispose()
    {
        // The flag is static and would outlive this test, so later taps in other tests would call
        // a Lua hook that their scripts do not define.
        UIHelper.is_open_hook = false;
        screen.Dispose();
    }

    [Fact]
    public void An_object_without_an_enabled_collider_forwards_no_events()
    {
        var button = screen.Area("button", 0, 0).GameObject;
        // Only the collider is disabled; the object and its listener stay in place, so the missing
        // notes must come from the collider check.
        button.Get<BoxCollider>()!.Enabled = false;
        foreach (string name in (string[])["OnClick", "OnDoubleClick"]) UICamera.Notify(button, name, null);
        UICamera.Notify(button, "OnPress", true);
        Assert.Equal([], screen.Take());
    }

    [Fact]
    public void Scripts_get_each_event_with_its_value_until_the_listener_is_cleared()
    {
        screen.BindScripts();
        var button = screen.Area("button", 0, 0).GameObject;
        // The loop covers the events whose value is nil, a boolean or a number, which hear can
        // print as it is. Drag and drop pass a vector and an object, so they get handlers of their
        // own that take out the coordinates and the name.
        screen.Scripts.Run("""
            local listener = UIEventListener.Get(EbonEngine.GameObject.Find('UI Root/button'))
            for name in ('submit click doubleClick dragStart dragOver dragOut dragEnd hover press select tooltip scroll key'):gmatch('%a+') do
                listener['on_' .. name] = function(go, value) hear(name, go.Name, value) end
            end
            listener.on_drag = function(go, delta) hear('drag', go.Name, delta.x, delta.y) end
            listener.on_drop = function(go, dropped) hear('drop', go.Name, dropped.Name) end
            """);
        Notify();
        Assert.Equal(
        [
            "submit,button,nil", "click,button,nil", "doubleClick,button,nil", "dragStart,button,nil", "dragOver,button,nil", "dragOut,button,nil",
            "dragEnd,button,nil", "hover,button,true", "press,button,true", "select,button,true", "tooltip,button,true", "scroll,button,0.5",
            "drag,button,3,4", "drop,button,UI Root", "key,button,27",
        ], screen.Scripts.Heard);
        // Clear has to remove the Lua handlers and the area's own note-taking alike, since both
        // lists must be empty after the second round. The Take that follows throws away the notes
        // of the first round.
        UIEventListener.Get(button).Clear();
        screen.Take();
        Notify();
        Assert.Equal([], [.. screen.Scripts.Heard, .. screen.Take()]);

        // Sends one event of each kind with the type of value it carries. The Escape key arrives
        // in Lua as the number 27, and the panel's object as "UI Root".
        void Notify()
        {
            foreach (string name in (string[])["Submit", "Click", "DoubleClick", "DragStart", "DragOver", "DragOut", "DragEnd"])
                UICamera.Notify(button, "On" + name, null);
            foreach (string name in (string[])["Hover", "Press", "Select", "Tooltip"]) UICamera.Notify(button, "On" + name, true);
            UICamera.Notify(button, "OnScroll", 0.5f);
            UICamera.Notify(button, "OnDrag", new System.Numerics.Vector2(3, 4));
            UICamera.Notify(button, "OnDrop", screen.Panel.GameObject);
            UICamera.Notify(button, "OnKey", KeyCode.Escape);
        }
    }

    [Fact]
    public void Ten_clicks_with_three_fingers_call_the_debug_callback()
    {
        screen.Area("button", 0, 0, 400, 400);
        var listener = UIEventListener.Get(screen.Panel.Transform.Find("button")!.GameObject);
        screen.Scripts.Run("function hidden(...) hear('hidden', ...) end");
        listener.on_hideDebug = screen.Function("hidden");
        // Nine taps are one short of the callback. The single-finger tap then resets the count;
        // otherwise the first tap of the next nine would be the tenth and the list below would not
        // be empty.
        Tap(fingers: 3, times: 9);
        Tap(fingers: 1, times: 1);
        Tap(fingers: 3, times: 9);
        // Taps with two or four fingers neither count nor reset: the nine before them still stand,
        // so one more three-finger tap makes ten.
        foreach (int others in (int[])[2, 4]) Tap(others, times: 1);
        Assert.Equal([], screen.Scripts.Heard);
        Tap(fingers: 3, times: 1);
        Assert.Equal(["hidden"], screen.Scripts.Heard);

        // One finger taps while the others are held.
        void Tap(int fingers, int times)
        {
            // Fingers 1 to fingers - 1 are held at x = 20, 40 and so on, inside the button, whose
            // edges are 200 from the centre. With one finger the loop does nothing and finger 7
            // taps alone.
            for (int finger = 1; finger < fingers; finger++) screen.TouchDown(finger * 20, 100, finger);
            screen.Stage.Step();
            for (int i = 0; i < times; i++)
            {
                screen.TouchDown(0, 0, 7);
                screen.Stage.Step();
                screen.Window.TouchUp(7);
                screen.Stage.Step();
            }
            EndWithoutClick(fingers);
        }

        void EndWithoutClick(int fingers)
        {
            // Moves the held fingers off the button before they lift, so that their release is not
            // taken for another click and does not disturb the count.
            for (int finger = 1; finger < fingers; finger++) screen.TouchMove(300, 300, finger);
            screen.Stage.Step();
            for (int finger = 1; finger < fingers; finger++) screen.Window.TouchUp(finger);
            screen.Stage.Step(2);
        }
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_pinch_is_sent_as_scrolling(bool isOnMarkers, bool pressesAreForwardedApart)
    {
        var map = screen.Area("map", 0, 0, 600, 600).GameObject;
        // The condition includes the flag, so without markers the loop does not run at all.
        // Otherwise markers appear at x = -50 and 50, right under the two starting touches and
        // above the map.
        for (int x = -50; isOnMarkers && x <= 50; x += 100)
        {
            var marker = screen.Area("marker", x, 0, 40, 40, depth: 1).GameObject;
            // Either one component forwards both presses and drags, or two components on the same
            // marker share the work. The map must see the same pinch in both cases.
            UIForwardEvents first = marker.Add<UIForwardEvents>(), last = pressesAreForwardedApart ? marker.Add<UIForwardEvents>() : first;
            first.target = last.target = map;
            first.onPress = last.onDrag = true;
        }
        // The second round repeats the gesture with the same finger numbers, so anything left over
        // from the first pinch would change its notes.
        for (int pinch = 0; pinch < 2; pinch++)
        {
            screen.TouchDown(-50, 0, 1);
            screen.TouchDown(50, 0, 2);
            screen.Stage.Step();
            // Both fingers move by the same amount in opposite directions, so the gap is twice the
            // value: 200, 300, 400 and then 300 pixels.
            foreach (int way in (int[])[100, 150, 200, 150])
            {
                screen.TouchMove(-way, 0, 1);
                screen.TouchMove(way, 0, 2);
                screen.Stage.Step();
            }
            Assert.Equal(["map scrolled 0.50", "map scrolled 0.50", "map scrolled -0.50", "map scrolled -0.50"],
                screen.Take("0").Where(static note => note.StartsWith("map")));

            // With one finger lifted the other goes back to plain dragging: from 150 to 160 is a
            // drag of 10, and no scroll note may appear beside it.
            screen.Window.TouchUp(1);
            screen.Stage.Step();
            screen.TouchMove(160, 0, 2);
            screen.Stage.Step();
            Assert.Equal(["map dragged 10 0"], screen.Take("scrolled", "map dragged 1"));
            screen.Window.TouchUp(2);
            screen.Stage.Step();
        }
    }

    [Fact]
    public void Two_fingers_drag_two_pieces_over_one_board()
    {
        screen.Area("board", 0, 0, 600, 600);
        // Forwarding is switched on without a target. The piece must still receive its own drags,
        // and the board beneath must not get them.
        screen.Area("king", -100, 0, depth: 1).GameObject.Add<UIForwardEvents>().onDrag = true;   // to nothing
        screen.Area("queen", 100, 0, depth: 1).GameObject.Add<UIForwardEvents>().onDrag = true;
        screen.TouchDown(-100, 0, 1);
        screen.TouchDown(100, 0, 2);
        for (int way = 0; way <= 200; way += 100)
        {
            screen.TouchMove(-100, way, 1);
            screen.TouchMove(100, way, 2);
            screen.Stage.Step();
        }
        // The notes are sorted because the order in which the two fingers are handled does not
        // matter here. A drag that leaked to the board would add a third note.
        Assert.Equal(["king dragged 0 100", "queen dragged 0 100"], screen.Take("dragged 0").Order());
    }

    [Fact]
    public void The_script_click_hook_is_called_while_it_is_enabled()
    {
        screen.Area("button", 0, 0);
        screen.Scripts.Run("function HookOnClickHelp(go) hear('help', go.Name) end");
        // Tapped before the flag is set, although the Lua function already exists; the single
        // entry below can therefore only come from the second tap.
        screen.Tap(0, 0);
        UIHelper.is_open_hook = true;
        screen.Tap(0, 0);
        Assert.Equal(["help,button"], screen.Scripts.Heard);
    }
}
