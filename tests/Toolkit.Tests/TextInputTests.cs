/*
 * Drives UIInput through a simulated TouchScreen and checks what the field stores, what its label
 * shows and which events it raises. The constructor builds one field at the origin, and some tests
 * add a second with Field. Input is queued on screen.Window through helpers such as Type, Press
 * and Select, and takes effect when screen.Stage.Step runs frames, so assertions follow a step
 * unless the test calls the field directly. The keyboard hooks on UIInput are static and outlive a
 * test, which is why Dispose puts them back.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class TextInputTests : IDisposable
{
    readonly TouchScreen screen = new();
    readonly UIInput input;

    public TextInputTests() => input = Field("field", 0, 0);

    /// <summary>
    /// The two static hooks are reset before the screen goes, or the keyboard test would leave its
    /// fake keyboard installed for whichever test runs next.
    /// </summary>
    public void Dispose()
    {
        UIInput.openKeyboard = null;
        UIInput.akeyboardtype = 1;
        screen.Dispose();
    }

    /// <summary>
    /// The label gets its text before UIInput is added and a frame is run. The field thus takes
    /// "Your name" as its placeholder and not as its value, which stays "" until something is
    /// entered.
    /// </summary>
    UIInput Field(string name, float x, float y, GameObject? parent = null)
    {
        var area = screen.Area(name, x, y, 200, 40, parent: parent);
        var label = PentoTools.AddChild<UILabel>(area.GameObject);
        label.text = "Your name";
        label.maxLineCount = 1;
        label.width = 200;
        label.height = 40;
        var field = area.GameObject.Add<UIInput>();
        field.label = label;
        screen.Stage.Step();
        return field;
    }

    void Type(string text)
    {
        screen.Window.Type(text);
        screen.Stage.Step();
    }

    /// <summary>
    /// The modifier goes down before the key and up after the frame, so the field sees both in the
    /// same step. A test that needs a modifier over several presses holds it through screen.Window
    /// itself and leaves out the second argument.
    /// </summary>
    void Press(KeyCode key, KeyCode with = KeyCode.None)
    {
        if (with != KeyCode.None) screen.Window.KeyDown(with);
        screen.Window.Press(key);
        screen.Stage.Step();
        if (with != KeyCode.None) screen.Window.KeyUp(with);
    }

    void Select()
    {
        screen.Tap(0, 0);
        screen.Stage.Step(2);
    }

    [Fact]
    public void A_touched_field_takes_what_is_typed_until_something_else_is_touched()
    {
        Assert.Equal(("", "Your name"), (input.value, input.label!.text));
        // Nothing has the focus yet, so this x must not turn up in the value checked below.
        Type("x");
        Select();
        Assert.True(UICamera.inputHasFocus && Input.ImeEnabled);
        Type("Anna");
        // Backspace arrives as a character in the typed text: "Anna" loses two letters and gains
        // one, which gives "Ane".
        Type("\b\be");
        Assert.Equal(("Ane", "Ane"), (input.value, input.label.text));

        screen.Tap(300, 300);
        Type("x");
        Assert.Equal("Ane", input.value);
        Assert.False(UICamera.inputHasFocus || Input.ImeEnabled);
    }

    [Fact]
    public void What_is_typed_in_the_frame_of_a_touch_elsewhere_is_kept()
    {
        Select();
        Type("Ann");
        // The letter and the touch are queued without a step between them, so one frame handles
        // both. The field has to take the letter before it gives up the focus, or "Anna" would end
        // as "Ann".
        screen.Window.Type("a");
        screen.Window.TouchDown(300, 300);
        screen.Stage.Step();
        Assert.Equal(("Anna", false), (input.value, input.isSelected));
    }

    [Fact]
    public void The_IME_composition_is_shown_at_the_caret_but_not_inserted()
    {
        Select();
        Type("ab");
        // Puts the caret between a and b, so that the composition "ni" shows as "anib" while the
        // value stays "ab".
        Press(KeyCode.LeftArrow);
        screen.Window.Compose("ni");
        screen.Stage.Step();
        Assert.Equal(("ab", "anib"), (input.value, input.label!.text));
        screen.Window.Compose("");
        Type("你");
        Assert.Equal(("a你b", "a你b"), (input.value, input.label.text));

        // Selects all three characters. The label then shows the composition in place of the
        // selection, but the value keeps the selected text because nothing has been committed.
        input.selectionStart = 0;
        input.selectionEnd = 3;
        screen.Window.Compose("hao");
        screen.Stage.Step();
        Assert.Equal(("a你b", "hao"), (input.value, input.label.text));
    }

    [Fact]
    public void An_IME_composition_ends_when_its_field_loses_the_focus()
    {
        var other = Field("other", 0, 100);
        Select();
        screen.Window.Compose("ni");
        screen.Stage.Step();
        // The focus moves while "ni" is still being composed. Both values are empty, so both
        // labels must show their placeholder, with no trace of the composition in the old field or
        // the new one.
        screen.Tap(0, 100);
        screen.Stage.Step(2);
        Assert.Equal(("Your name", "Your name"), (input.label!.text, other.label!.text));
    }

    [Fact]
    public void A_copy_of_a_selected_field_has_no_caret_until_it_is_selected()
    {
        input.label!.bitmapFont = TextWall.Squares();
        Select();
        Type("hello");
        // The original has the focus at this point, so its caret objects are cloned along with it.
        // The copy's textures must have no draw call until the copy itself is selected.
        var copy = input.GameObject.Clone(input.Transform.Parent).Get<UIInput>()!;
        screen.Stage.Step(2);
        Assert.DoesNotContain(copy.GameObject.GetAllInChildren<UITexture>(), static overlay => overlay.drawCall is not null);

        copy.isSelected = true;
        screen.Stage.Step(3);
        // Corners 0 and 2 lie diagonally opposite, so their X difference is the caret's width.
        var corners = copy.caret!.geometry.verts;
        Assert.Equal(2, corners[2].X - corners[0].X);
    }

    /// <summary>
    /// With the value "hello" the cloned label holds "hello" in the active colour, so the copy
    /// cannot read its placeholder from there and must get it from the original. A label text set
    /// before the copy's first frame takes precedence over that, even when there is a value.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("", "Your town")]
    [InlineData("hello", "")]
    [InlineData("hello", "Your town")]
    public void A_copy_shows_its_own_placeholder_or_else_that_of_its_original(string value, string placeholder)
    {
        input.activeTextColor = Color.Red;
        input.value = value;
        var copy = input.GameObject.Clone(input.Transform.Parent).Get<UIInput>()!;
        if (placeholder.Length > 0) copy.label!.text = placeholder;
        screen.Stage.Step(2);
        Assert.Equal(value, copy.value);
        // Emptying the value brings the placeholder into view. The colour is compared too, since
        // the red of activeTextColor must not stay on it.
        copy.value = "";
        Assert.Equal((placeholder.Length > 0 ? placeholder : "Your name", Color.White), (copy.label!.text, copy.label.color));
    }

    [Fact]
    public void Keys_move_the_caret_select_copy_and_delete()
    {
        Select();
        Type("hello");
        Press(KeyCode.LeftArrow, with: KeyCode.LeftShift);
        // The caret went from 5 to 3 with its anchor still at 5, which selects "lo".
        Press(KeyCode.LeftArrow, with: KeyCode.LeftShift);
        Assert.Equal("lo", input.GetSelection());
        screen.Window.KeyDown(KeyCode.LeftControl);
        Press(KeyCode.C);
        Assert.Equal(("hello", "lo"), (input.value, PentoTools.clipboard));
        // Cleared so that the pastes below can get "lo" from nowhere but the cut.
        PentoTools.clipboard = "";
        Press(KeyCode.X);
        Assert.Equal("hel", input.value);
        Press(KeyCode.V);
        Press(KeyCode.V);
        screen.Window.KeyUp(KeyCode.LeftControl);
        Assert.Equal("hellolo", input.value);
        // Home and one step right put the caret at 1, so Delete removes the e after it: "hellolo"
        // becomes "hllolo".
        Press(KeyCode.Home);
        Press(KeyCode.RightArrow);
        Press(KeyCode.Delete);
        Assert.Equal("hllolo", input.value);
    }

    [Fact]
    public void The_highlight_is_drawn_only_while_something_is_selected()
    {
        input.label!.bitmapFont = TextWall.Squares();
        Select();
        Type("hello");
        Press(KeyCode.LeftArrow, with: KeyCode.LeftShift);
        screen.Stage.Step();
        var highlight = input.label.Transform.Find("Input Highlight")!.GameObject.Get<UITexture>()!;
        Assert.NotNull(highlight.drawCall);
        // An arrow without Shift collapses the selection, and the highlight must lose its draw
        // call. The last part selects again to show that the same widget comes back.
        Press(KeyCode.LeftArrow);
        screen.Stage.Step();
        Assert.Null(highlight.drawCall);
        Press(KeyCode.LeftArrow, with: KeyCode.LeftShift);
        screen.Stage.Step();
        Assert.NotNull(highlight.drawCall);
    }

    [Fact]
    public void The_highlight_is_drawn_between_the_background_and_the_letters()
    {
        var label = input.label!;
        label.bitmapFont = TextWall.Squares();
        label.depth = 1;
        var background = PentoTools.AddChild<UITexture>(input.GameObject);
        background.mainTexture = Texture.White;
        Select();
        Type("hello");
        Press(KeyCode.A, with: KeyCode.LeftControl);
        screen.Stage.Step();

        var highlight = label.Transform.Find("Input Highlight")!.GameObject.Get<UITexture>()!;
        UIWidget[] backToFront = [background, highlight, label, input.caret!];
        // Widgets in different draw calls are ordered by render queue, and those that share one by
        // where their mesh starts in it. Sorting must leave the expected list as it is.
        Assert.Equal(backToFront, backToFront.OrderBy(static widget => widget.drawCall!.renderQueue).ThenBy(static widget => widget.meshStart));
        Assert.NotSame(highlight.drawCall, label.drawCall);
    }

    [Fact]
    public void A_script_can_type_and_delete_without_the_focus()
    {
        // The backspaces act on the text as it grows: the first removes the second emoji, the next
        // the c. An emoji is two chars in a string and has to go as a whole, here and in
        // DoBackspace.
        input.Insert("ab😀c😀\b\b");
        Assert.Equal("ab😀", input.value);
        input.DoBackspace();
        input.DoBackspace();
        Assert.Equal(("a", "a"), (input.value, input.label!.text));
    }

    [Fact]
    public void A_limited_field_keeps_what_was_there()
    {
        Select();
        Type("abc");
        // The limit leaves room for two more characters, so "wx" goes in at the caret, "yz" is
        // dropped and "abc" is not pushed out. The caret ends after what was really inserted, at
        // 2.
        input.characterLimit = 5;
        input.selectionStart = 0;
        input.selectionEnd = 0;
        input.Insert("wxyz");
        Assert.Equal(("wxabc", 2), (input.value, input.cursorPosition));

        // There is room for half an emoji.
        input.value = "abcd😀";
        Assert.Equal("abcd", input.value);
        input.Insert("😀");
        Assert.Equal("abcd", input.value);
        // One char is still free, which is too little for the emoji but enough for a plain letter.
        input.Insert("e");
        Assert.Equal("abcde", input.value);
    }

    /// <summary>
    /// Characters are judged by what was kept before them, not one by one. A minus counts at the
    /// start alone, a Float keeps its first point, and a Name gets its capitals corrected, its
    /// double space reduced and its second apostrophe dropped. Username turns capitals into small
    /// letters instead of refusing them.
    /// </summary>
    [Theory]
    [InlineData(UIInput.Validation.Integer, "--1-2.3a", "-123")]
    [InlineData(UIInput.Validation.Float, "-1.2.-3", "-1.23")]
    [InlineData(UIInput.Validation.Alphanumeric, "a_B 1", "aB1")]
    [InlineData(UIInput.Validation.Username, "An_Na1", "anna1")]
    [InlineData(UIInput.Validation.Name, "joHN  o'Neil o'b", "John O'Neil Ob")]
    [InlineData(UIInput.Validation.Filename, "a/b:c*d\"\\;<>^`|", "abcd")]
    public void A_field_takes_only_what_is_valid(UIInput.Validation validation, string typed, string kept)
    {
        input.validation = validation;
        Select();
        Type(typed);
        Assert.Equal(kept, input.value);
    }

    [Fact]
    public void A_long_pasted_text_is_not_copied_for_each_of_its_characters()
    {
        input.validation = UIInput.Validation.Float;
        Select();
        string digits = new('1', 20_000);
        // The counter covers this thread alone, so tests running in parallel don't disturb it.
        // Copying a text of 20,000 chars, about 40 KB, for each of the 20,000 points would take
        // some 800 MB, far above the 20 MB allowed.
        long before = GC.GetAllocatedBytesForCurrentThread();
        input.Insert(digits + new string('.', 20_000));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 20_000_000);
        Assert.Equal(digits + ".", input.value);

        // The backspace removes the point, so after the 2 a new one is valid again and the second
        // is refused. Validation must therefore follow the edited text, not the text from before
        // the call.
        input.Insert("\b2..");
        Assert.Equal(digits + "2.", input.value);
    }

    [Fact]
    public void Changes_and_the_return_key_raise_their_events()
    {
        var heard = new List<string>();
        // UIInput.current is set while the handlers run, which is how a handler without arguments
        // finds its field. It must be null again afterwards.
        EventDelegate.Add(input.onChange, () => heard.Add($"{UIInput.current!.value}"));
        EventDelegate.Add(input.onSubmit, () => heard.Add("submitted"));
        input.onReturnKey = UIInput.OnReturnKey.Submit;
        screen.Scripts.Run("function changed(...) hear('changed', ...) end function submitted(go) hear('submitted', go.Name) end");
        input.onChangeCallBack = screen.Function("changed");
        UIEventListener.Get(input.GameObject).on_submit = screen.Function("submitted");
        Select();
        Type("a");
        // The line break submits and is not inserted, so the change to "ab" is heard before the
        // submission. Assigning value from code raises the change event as well.
        Type("b\n");
        input.value = "c";
        Assert.Equal(["a", "ab", "submitted", "c"], heard);
        Assert.Null(UIInput.current);
        Assert.Equal(["changed", "changed", "submitted,field", "changed"], screen.Scripts.Heard);
    }

    [Fact]
    public void Passwords_are_masked_and_never_saved()
    {
        input.inputType = UIInput.InputType.Password;
        input.savedAs = "secret";
        input.value = "abc";
        Assert.Equal("xxx", input.label!.text);
        // Saving directly and saving through Submit are separate ways into the preferences, and a
        // password must get through neither.
        input.SaveValue();
        input.Submit();
        Assert.False(Preferences.Has("secret"));

        input.inputType = UIInput.InputType.Standard;
        input.savedAs = "name";
        input.Submit();
        Assert.Equal("abc", Preferences.GetText("name"));
    }

    [Fact]
    public void An_on_screen_keyboard_moves_the_field_above_itself_and_back()
    {
        // A root 1280 high on this screen of 720: a keyboard of 281.25 pixels covers 500 units.
        screen.Panel.Get<UIRoot>()!.manualHeight = 1280;
        var window = PentoTools.AddChild(screen.Panel.GameObject);
        var field = Field("low", 0, -280, window);
        var other = Field("high", 0, 100, window);
        field.BindInputMoveObj(window);
        other.BindInputMoveObj(window);
        var keyboard = new Keyboard();
        UIInput.openKeyboard = (text, secret, type) => keyboard.Open(text);
        UIInput.akeyboardtype = 0;
        screen.Stage.Step(3);

        field.isSelected = true;
        screen.Stage.Step(2);
        // A height that is no number must be ignored without an exception, and the window stays
        // where it is.
        field.OnKeyboardChangeHeight("nonsense");
        Assert.Equal(0, window.Transform.LocalPosition.Y);
        // 281.25 × 1280 / 720 is 500 units, so the keyboard's upper edge lies at -640 + 500 =
        // -140. Raising the window by 180 brings the field from -280 to -100, which is 40 above
        // that edge.
        field.OnKeyboardChangeHeight("281.25");
        screen.Stage.Step(10);
        Assert.Equal(180, window.Transform.LocalPosition.Y, 0.5);

        other.isSelected = true;
        screen.Stage.Step(2);
        other.OnKeyboardChangeHeight("281.25");
        screen.Stage.Step(10);
        keyboard.text = "typed";
        screen.Stage.Step();
        Assert.Equal("typed", other.value);
        // Text has to travel both ways. If the inserted "!" did not reach the keyboard, the "?"
        // appended there would give "typed?" in the field.
        other.Insert("!");
        keyboard.text += "?";
        screen.Stage.Step();
        Assert.Equal("typed!?", other.value);
        // Closing the keyboard must both lower the window again and deselect the field.
        keyboard.active = false;
        screen.Stage.Step(10);
        Assert.Equal(0, window.Transform.LocalPosition.Y, 0.5);
        Assert.False(other.isSelected);
    }

    [Fact]
    public void Destroyed_fields_are_skipped_when_all_are_refreshed()
    {
        var other = Field("other", 0, 100);
        // With both labels blanked, a refresh shows by the placeholder coming back. The destroyed
        // field's label is still there and must stay blank.
        input.label!.text = other.label!.text = "";
        EngineObject.DestroyNow(input);
        UIInput.UpdateAllInput();
        Assert.Equal(("", "Your name"), (input.label.text, other.label.text));
    }

    sealed class Keyboard : IScreenKeyboard
    {
        public bool active { get; set; }
        public string text { get; set; } = "";
        public bool done { get; set; }
        public bool wasCanceled => false;
        public int akeyboardheight => 0;

        /// <summary>
        /// Returns this same instance for whichever field opens it, so the test can play the user
        /// through one object. Opening replaces the text left by the field before.
        /// </summary>
        public Keyboard Open(string text)
        {
            active = true;
            this.text = text;
            return this;
        }
    }

    [Theory]
    [InlineData("component")]
    [InlineData("object")]
    [InlineData("tapped while disabled")]
    public void A_disabled_field_takes_no_keys_and_when_it_is_enabled_again_the_next_tap(string disabled)
    {
        Select();
        if (disabled == "object") input.GameObject.Active = false;
        else input.Enabled = false;
        // The tap falls on a disabled field and must not be remembered: enabling it below must not
        // give it the focus.
        if (disabled == "tapped while disabled") Select();
        Assert.False(UICamera.inputHasFocus);
        input.GameObject.Active = true;
        input.Enabled = true;
        Assert.False(UICamera.inputHasFocus);
        Select();
        Type("Anna");
        Assert.Equal("Anna", input.value);
    }
}
