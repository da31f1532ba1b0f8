/*
 * Checks how key presses select, move and click widgets by sending input to the hidden window of a
 * TouchScreen. A test lays out widgets with screen.Area, sends keys, mouse moves or taps, and
 * steps the stage so that the toolkit handles them. It then reads widget values, the static state
 * of UICamera or the events from screen.Take. Take also empties the log, so the order of its calls
 * decides which events an assertion sees. xUnit makes a new instance for each test case, so each
 * has its own screen, which Dispose ends.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>What each key does to the selected widget.</summary>
public sealed class KeyTests : IDisposable
{
    readonly TouchScreen screen = new();
    HiddenWindow Window => screen.Window;

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Holds the key for one step: the step between down and up shows the toolkit a held key, the
    /// step after them its release. Tests that need a longer or broken press call KeyDown and KeyUp
    /// themselves.
    /// </summary>
    void Press(KeyCode key)
    {
        Window.KeyDown(key);
        screen.Stage.Step();
        Window.KeyUp(key);
        screen.Stage.Step();
    }

    /// <summary>
    /// One widget is both background and foreground. The track is 200 wide and centred on x = 0, so
    /// a click there stands for the value 0.5.
    /// </summary>
    UISlider AddSlider(int y)
    {
        var track = screen.Area("track", 0, y, 200, 20);
        var slider = track.GameObject.Add<UISlider>();
        slider.backgroundWidget = slider.foregroundWidget = track;
        return slider;
    }

    [Fact]
    public void Only_the_arrow_keys_move_the_slider_that_was_clicked_last()
    {
        UISlider other = AddSlider(100), last = AddSlider(0);
        screen.Stage.Step(2);
        // The slider at y = 0 is clicked second, so the keys must move that one.
        foreach (int y in (int[])[100, 0])
        {
            screen.MouseTo(0, y);
            screen.Click();
        }
        // The pointer now rests on the other track, a quarter along it, so keys that followed the
        // pointer would change other.value.
        screen.MouseTo(-50, 100);
        foreach (var key in (KeyCode[])[KeyCode.Return, KeyCode.A, KeyCode.D, KeyCode.W])
        {
            Press(key);
            Assert.Equal(0.5f, last.value);
        }
        // One arrow press is worth 0.125, so two give 0.5 + 0.25 = 0.75. The second goes through
        // Window.Press with a single step after it and must count too.
        Press(KeyCode.RightArrow);
        Window.Press(KeyCode.RightArrow);
        screen.Stage.Step();
        Assert.Equal((0.5f, 0.75f), (other.value, last.value));
        Press(KeyCode.LeftArrow);
        Assert.Equal((0.5f, 0.625f), (other.value, last.value));
    }

    /// <summary>
    /// The key goes down after a tap on a text field, a plain area or nothing, and is still down
    /// when the slider is tapped. Only a press that begins after that moves the slider, to 0.5 +
    /// 0.125 = 0.625.
    /// </summary>
    [Theory]
    [InlineData("field")]
    [InlineData("scene")]
    [InlineData("nothing")]
    public void A_held_arrow_key_does_not_move_the_slider_that_is_clicked_next(string owner)
    {
        var slider = AddSlider(0);
        if (owner != "nothing") screen.Area(owner, 0, 200);
        if (owner == "field") GameObject.Find("field")!.Add<UIInput>();
        screen.Stage.Step(2);
        screen.Tap(0, 200);
        Window.KeyDown(KeyCode.RightArrow);
        screen.Stage.Step(2);
        screen.Tap(0, 0);
        // Sixty steps give a repeat of the held key time to show itself.
        screen.Stage.Step(60);
        Assert.Equal(0.5f, slider.value);
        Window.KeyUp(KeyCode.RightArrow);
        Press(KeyCode.RightArrow);
        Assert.Equal(0.625f, slider.value);
    }

    [Fact]
    public void A_held_arrow_key_stays_with_the_row_for_which_it_was_pressed()
    {
        GameObject first = AddButton("first", -200), last = AddButton("last", 200);
        AddButton("middle", 0);
        screen.Tap(-200, 0);
        Press(KeyCode.Tab);
        Window.KeyDown(KeyCode.RightArrow);
        screen.Stage.Step();
        Assert.Same(last, UICamera.selectedObject);
        // The selection changes by code while the key is still down. A repeat that started from
        // the present selection would move on from first.
        UICamera.selectedObject = first;
        screen.Stage.Step(60);
        Assert.Same(first, UICamera.selectedObject);
    }

    [Fact]
    public void An_arrow_key_highlights_the_button_that_return_presses_wherever_the_mouse_rests()
    {
        AddButton("first", -200);
        var second = AddButton("second", 0);
        screen.MouseTo(-200, 0);
        screen.Click();
        // The mouse still rests on first, yet both the selection and the hover must go to second.
        Press(KeyCode.RightArrow);
        Assert.Same(second, UICamera.selectedObject);
        Assert.Same(second, UICamera.hoveredObject);
        // One unit of movement is enough to give the hover back to the mouse.
        screen.MouseTo(-199, 0);
        Assert.Equal("first", UICamera.hoveredObject!.Name);
    }

    [Fact]
    public void A_window_that_a_key_opens_under_the_resting_mouse_counts_as_under_it()
    {
        AddButton("first", -200);
        AddButton("second", 0);
        var window = screen.Area("window", 200, 0).GameObject;
        window.Active = false;
        screen.Tap(-200, 0);
        // The mouse waits where the window will be, but the window is inactive until Tab has been
        // handled.
        screen.MouseTo(200, 0);
        Press(KeyCode.Tab);
        window.Active = true;
        screen.Stage.Step();
        // The two answers differ here: isOverUI goes by the resting mouse, while hoveredObject
        // stays with the button that the key reached.
        Assert.True(UICamera.isOverUI);
        Assert.Equal("second", UICamera.hoveredObject!.Name);
    }

    /// <summary>
    /// The finger was lifted over first. If its last position still counted as a pointer after the
    /// key, isOverUI would be true.
    /// </summary>
    [Fact]
    public void After_a_key_no_pointer_is_where_a_finger_was_lifted()
    {
        AddButton("first", -200);
        AddButton("second", 0);
        screen.Tap(-200, 0);
        Press(KeyCode.RightArrow);
        screen.Stage.Step();
        Assert.False(UICamera.isOverUI);
    }

    /// <summary>
    /// The buttons share y = 0, so x alone gives their order in the row. UIKeyNavigation lets Tab
    /// and the arrow keys go from one to the next.
    /// </summary>
    GameObject AddButton(string name, int x)
    {
        var button = screen.Area(name, x, 0).GameObject;
        button.Add<UIKeyNavigation>();
        return button;
    }

    [Fact]
    public void Return_presses_the_selected_widget_unless_a_window_covers_it()
    {
        var button = screen.Area("button", 0, 0).GameObject;
        screen.Area("other", 200, 0);
        // At 600 by 600 units and depth 5 the window covers both areas once it is active.
        var window = screen.Area("window", 0, 0, 600, 600, depth: 5).GameObject;
        window.Active = false;
        screen.Tap(200, 0);
        UICamera.selectedObject = button;
        // Drops the events of the tap, which would otherwise precede those of the key.
        screen.Take();
        Press(KeyCode.Return);
        window.Active = true;
        Press(KeyCode.Return);
        // Two presses of Return leave one set of events, because the second is made while the
        // window covers the button.
        Assert.Equal(["button pressed", "button released", "button clicked"], screen.Take("pressed", "released", "clicked"));
    }

    [Fact]
    public void Return_switches_a_check_box_whose_caption_is_beside_it()
    {
        var box = screen.Area("box", 0, 0, 40, 40);
        var toggle = box.GameObject.Add<UIToggle>();
        var caption = PentoTools.AddChild<UIWidget>(box.GameObject);
        // The box reaches from x = -20 to 20 and the caption from 30 to 330. The middle of both
        // together is x = 155, outside the box, and Return must switch the toggle all the same.
        caption.SetDimensions(300, 40);
        caption.Transform.LocalPosition = new(180, 0, 0);
        screen.Stage.Step(2);
        screen.Tap(0, 0);
        Assert.True(toggle.value);
        Press(KeyCode.Return);
        Assert.False(toggle.value);
    }

    [Fact]
    public void Each_press_of_return_ends_once_and_one_that_is_cut_off_does_not_click()
    {
        screen.Area("button", 0, 0);
        screen.Tap(0, 0);
        screen.Take();
        Window.KeyDown(KeyCode.Return);
        screen.Stage.Step();
        // Release and new press fall between two steps, so the toolkit must end the first press
        // before it begins the second, and not see one long press.
        Window.KeyUp(KeyCode.Return);
        Window.KeyDown(KeyCode.Return);
        screen.Stage.Step();
        // Losing the focus ends the second press without a click, and the KeyUp that comes later
        // must not add another release.
        Window.SetFocus(false);
        Window.SetFocus(true);
        Window.KeyUp(KeyCode.Return);
        screen.Stage.Step(2);
        Assert.Equal(["button pressed", "button released", "button clicked", "button pressed", "button released"],
            screen.Take("pressed", "released", " clicked"));
    }

    [Fact]
    public void Escape_leaves_a_text_field_and_only_the_next_one_closes_its_window()
    {
        var field = screen.Area("field", 0, 0).GameObject.Add<UIInput>();
        screen.Area("close", 200, 0).GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Escape;
        screen.Stage.Step(2);
        field.isSelected = true;
        screen.Stage.Step(2);
        // The first Escape is used up by the field, so the binding on close reports nothing.
        Press(KeyCode.Escape);
        Assert.False(field.isSelected);
        Assert.Empty(screen.Take("pressed", "clicked"));
        // The focus goes while Escape is down, so this press ends in a release without a click.
        // The complete press below does click.
        Window.KeyDown(KeyCode.Escape);
        screen.Stage.Step();
        Window.SetFocus(false);
        screen.Stage.Step();
        Assert.Equal(["close pressed", "close released"], screen.Take("pressed", "released", "clicked"));
        Press(KeyCode.Escape);
        Assert.Equal(["close pressed", "close released", "close clicked"], screen.Take("pressed", "released", "clicked"));
    }

    [Fact]
    public void A_control_that_starts_selected_gets_the_keys_but_not_those_of_a_text_field()
    {
        var field = screen.Area("field", 200, 0);
        field.GameObject.Add<UIInput>();
        var button = screen.Area("button", 0, 0).GameObject;
        var keys = button.Add<UIKeyNavigation>();
        keys.startsSelected = true;
        screen.Stage.Step(2);
        Press(KeyCode.Return);
        Assert.Equal(["button clicked"], screen.Take("clicked"));

        screen.Tap(200, 0);
        // Enabling the component again must not repeat the initial selection, because the text
        // field has the selection by now.
        keys.Enabled = false;
        keys.Enabled = true;
        Assert.Same(field.GameObject, UICamera.selectedObject);
    }
}
