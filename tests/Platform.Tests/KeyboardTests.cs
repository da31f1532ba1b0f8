/*
 * Checks the two on-screen keyboards, JAndroidKeyboard, which follows the window's typing, and
 * JKeyboard, which keeps its state in the host, and how text fields come to open one. Scripts
 * supplies the stage, its window and a host activity. Tests set the window's keyboard state first,
 * then type or step a frame, and read the result from the keyboard's properties. For the covered
 * area, Phone replaces the host activity and reports a window of known size.
 */
using Client.Core;
using Client.Platform;
using Client.Start;
using Client.Toolkit;
using EbonEngine;

namespace Platform.Tests;

public sealed class KeyboardTests : IDisposable
{
    readonly Scripts scripts = new();

    public void Dispose()
    {
        // The hook is static, so a bound keyboard would otherwise carry over into tests that run
        // later in the same process.
        UIInput.openKeyboard = null;
        scripts.Dispose();
    }

    static JAndroidKeyboard Open(string text) => JAndroidKeyboard.Open(text, 0, false, false, false, false, "", 1);

    [Fact]
    public void Text_fields_open_the_on_screen_keyboard_if_the_system_has_one()
    {
        ClientHooks.BindKeyboard();
        Assert.Null(UIInput.openKeyboard);
        scripts.Host.Stage.Window.HasSoftKeyboard = true;
        ClientHooks.BindKeyboard();
        Assert.Equal("a", UIInput.openKeyboard!("a", false, 1).text);
        // Selecting the field only requests the keyboard. It opens during the frames that follow,
        // which is why the log is read after two steps.
        new GameObject("field").Add<UIInput>().isSelected = true;
        scripts.Host.Stage.Step(2);
        Assert.Contains("open android keyboard type=1", scripts.Log);
    }

    [Theory, InlineData("b\nc", true, false), InlineData("b", false, true)]
    public void The_keyboard_text_follows_typing_until_it_is_confirmed_or_dismissed(string typed, bool done, bool cancelled)
    {
        var keyboard = Open("a");
        keyboard.active = true;
        Assert.True(keyboard.active);
        // Typing is taken up by the next step. For "b\nc" the b is appended, the line break
        // confirms and the c is dropped, leaving "ab". In the other case Escape ends the input,
        // yet the b typed before it stays.
        scripts.Host.Stage.Window.Type(typed);
        if (cancelled) scripts.Host.Stage.Window.Press(KeyCode.Escape);
        scripts.Host.Stage.Step();
        Assert.Equal(("ab", false, done, cancelled), (keyboard.text, keyboard.active, keyboard.done, keyboard.wasCanceled));
        // A keyboard that has ended cannot be activated again.
        keyboard.active = true;
        Assert.False(keyboard.active);
    }

    /// <summary>
    /// With the keyboard shown and a visible frame from 60 to 1200, 1140 of the 1920 rows are
    /// visible, so the height is 1920 - 1140 = 780 and the area starts at 1200. A frame that
    /// reaches the bottom at 1920 means no keyboard, so the 60 rows above it don't count. A hidden
    /// keyboard gives zeros whatever the frame says.
    /// </summary>
    [Theory]
    [InlineData(false, 1200, 60, 0, 0, 0, 0)]
    [InlineData(true, 1200, 60, 1200, 1080, 780, 960)]
    [InlineData(true, 1920, 60, 0, 0, 0, 0)]
    public void The_keyboard_area_is_the_part_of_the_view_that_is_not_visible(bool visible, int bottom, int top, int y, int width, int height, int told)
    {
        scripts.Host.Stage.Window.SoftKeyboardShown = visible;
        HostBridge.Activity = new Phone(top, bottom);
        var keyboard = Open("");
        Assert.Equal(new Rect(0, y, width, height), keyboard.GetKeyboardRect());
        Assert.Equal(told, keyboard.akeyboardheight);
    }

    [Fact]
    public void The_keyboard_area_is_empty_if_the_host_cannot_report_it()
    {
        scripts.Host.Stage.Window.SoftKeyboardShown = true;
        // Without a window the measurement fails. The failure is logged and the height falls back
        // to 0 instead of an exception reaching the caller.
        scripts.Host.Activity.Answer("getWindow", () => (object?)null);
        Assert.Equal(0, Open("").akeyboardheight);
        Assert.Contains(scripts.Log, static line => line.StartsWith("get android keyboard rect error "));
    }

    [Fact]
    public void The_host_keyboard_keeps_its_state_in_the_host()
    {
        var keyboard = JKeyboard.Open("a", 0, true, true, false, true, "b", 2);
        keyboard.text += "c";
        Assert.Equal(("ac", true, 0), (keyboard.text, keyboard.active, keyboard.akeyboardheight));
        Assert.Equal("ac", HostBridge.Call<string>("hostkeyboardGetText"));
        keyboard.active = false;
        Assert.Equal((false, false), (keyboard.active, keyboard.wasCanceled));
    }

    /// <summary>A fake 1080 x 1920 window, with its view and visible area.</summary>
    sealed class Phone(int top, int bottom) : IHostActivity
    {
        /// <summary>
        /// One object plays the activity, the window, its view and, through Create, the rectangle
        /// to be filled in. The call for the visible frame therefore has nothing to copy: the
        /// fields below already hold the answer. Unlisted names throw.
        /// </summary>
        public object? Call(string method, params object?[] arguments) => method switch
        {
            "getWindow" or "getDecorView" => this,
            "getWindowVisibleDisplayFrame" => null,
            "getWidth" => 1080,
            "getHeight" or "getBottom" => 1920,
            "getTop" => 0,
            _ => throw new MissingMethodException(method),
        };

        public object? Get(string field) =>
            field switch { "left" => 0, "top" => top, "right" => 1080, "bottom" => bottom, _ => throw new MissingFieldException(field) };
        public IHostObject Create(string className, params object?[] arguments) => this;
        public void TakeMessages(List<HostMessage> messages) { }
    }
}
