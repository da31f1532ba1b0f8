/*
 * Plays a person at a text field that is smaller than its text, and checks what is on the screen
 * instead of how the field computes it. Select sizes and selects the field, Type and Press send
 * input through the window, and all three let frames pass. Letters builds a font in which the
 * texture position of a glyph tells its character, so that Visible can read the drawn text back
 * from the label; Bars reads the caret and the highlight. CheckView compares them with the value
 * and the selection, and needs texts in which no letter occurs twice.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>Text fields whose text is longer than they are. What a player sees is read from the quads of the label, its caret and its highlight.</summary>
public sealed class TextFieldTests : IDisposable
{
    /// <summary>
    /// No character occurs twice, and the position in latin + chinese + " " is also the number of
    /// the glyph in the texture. Letters and Visible must therefore join the strings in the same
    /// order.
    /// </summary>
    const string latin = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.,!?";
    const string emoji = "😀";
    const int lineHeight = 20, cellWidth = 32;
    static readonly string chinese = new([.. Enumerable.Range('一', 60).Select(static code => (char)code)]);

    readonly TouchScreen screen = new();
    readonly UIInput field;
    readonly UILabel label;

    public TextFieldTests()
    {
        var area = screen.Area("field", 0, 0, 400, 200);
        label = PentoTools.AddChild<UILabel>(area.GameObject);
        label.bitmapFont = Letters();
        label.fontSize = lineHeight;
        label.overflowMethod = UILabel.Overflow.ClampContent;
        label.keepCharactorLine = true;
        field = area.GameObject.Add<UIInput>();
        field.label = label;
        field.onReturnKey = UIInput.OnReturnKey.NewLine;
    }

    public void Dispose() => screen.Dispose();

    /// <summary>Latin letters 7 to 12 wide, some with kerning, and Chinese ones of 20. Each has its own place in the texture.</summary>
    static UIFont Letters()
    {
        var font = new GameObject("letters").Add<UIFont>();
        font.material = new Material(Shader.Find("Sprite"));
        font.bmFont.charSize = lineHeight;
        string all = latin + chinese + " ";
        (font.bmFont.texWidth, font.bmFont.texHeight) = (all.Length * cellWidth, lineHeight);
        for (int i = 0; i < all.Length; i++)
        {
            var glyph = font.bmFont.GetGlyph(all[i], createIfMissing: true)!;
            glyph.x = i * cellWidth;
            // Widths differ from letter to letter: 'a' has 7, 'f' 12 and 'g' 7 again. With the
            // kerning below, which alternates between 1 and -1, a caret placed by an average width
            // or by a plain sum would miss its letter.
            glyph.advance = glyph.width = i < latin.Length ? 7 + i % 6 : all[i] == ' ' ? 6 : 20;
            glyph.height = lineHeight;
            if (i is > 0 and < 60) glyph.SetKerning(all[i - 1], i % 2 == 0 ? 1 : -1);
        }
        return font;
    }

    void Select(int width, int lines)
    {
        // Frames pass before and after selecting, so that the field is selected at its new size
        // and has drawn its caret when the test goes on.
        label.SetDimensions(width, lines * lineHeight);
        label.maxLineCount = lines;
        screen.Stage.Step(2);
        field.isSelected = true;
        screen.Stage.Step(2);
    }

    void Press(KeyCode key, params KeyCode[] with)
    {
        foreach (var held in with) screen.Window.KeyDown(held);
        screen.Window.Press(key);
        // For Backspace the character "\b" is sent besides the key. NewWord deletes with this
        // character alone.
        if (key == KeyCode.Backspace) screen.Window.Type("\b");
        screen.Stage.Step();
        foreach (var held in with) screen.Window.KeyUp(held);
        screen.Stage.Step();
    }

    void Type(string text)
    {
        screen.Window.Type(text);
        screen.Stage.Step();
    }

    readonly record struct Letter(char Character, Rect Place)
    {
        /// <summary>
        /// Only the height counts: the middle of the caret must lie between the bottom and the top
        /// of the letter, which means the same line.
        /// </summary>
        public bool IsBeside(Rect caret) => Place.Y < caret.Center.Y && Place.Top > caret.Center.Y;
    }

    static Rect PlaceOf(BetterListVector3 corners, int quad) => Rect.Between(corners[quad * 4].AsVector2(), corners[quad * 4 + 2].AsVector2());

    Letter[] Visible()
    {
        const string blank = " ";
        string all = latin + chinese + blank;
        var (places, uvs) = (label.geometry.verts, label.geometry.uvs);
        // Glyph i begins at i * 32 in a texture all.Length * 32 wide, so u times all.Length is i
        // again, and rounding removes the float error. For 'c' it is 2.
        return [.. Enumerable.Range(0, places.size / 4).Select(i => new Letter(all[(int)MathF.Round(uvs[i * 4].X * all.Length)], PlaceOf(places, i)))];
    }

    Rect[] Bars(string name)
    {
        var overlay = label.Transform.Find(name)!.GameObject.Get<UITexture>()!;
        return [.. Enumerable.Range(0, overlay.geometry.verts.size / 4).Select(i => PlaceOf(overlay.geometry.verts, i))];
    }

    /// <summary>The caret is in the field and between the characters that the value has there, and exactly the selection is highlighted.</summary>
    void CheckView(string after)
    {
        var area = Rect.Between(label.localCorners[0].AsVector2(), label.localCorners[2].AsVector2());
        bool IsInside(Rect part) => part.X >= area.X - 2 && part.Right <= area.Right + 2 && part.Y >= area.Y - 1 && part.Top <= area.Top + 1;
        var (text, at) = (field.value, field.cursorPosition);
        string state = $"after {after}: '{text.Insert(at, "|")}'";
        Assert.True(at == text.Length || !char.IsLowSurrogate(text[at]), $"half a character {state}");
        // The font has no emoji: they are neither drawn nor take up room.
        at = text[..at].Replace(emoji, "").Length;
        // The caret position had to be converted first, while the text still had its emoji: after
        // "a😀" it is 3, as an emoji takes two chars, and becomes 1.
        text = text.Replace(emoji, "");
        if (text.Length == 0) return;

        var bars = Bars("Input Caret");
        Assert.True(bars.Length == 1 && IsInside(bars[0]), $"no caret {state}");
        var (caret, letters) = (bars[0], Visible());
        Assert.All(letters, letter => Assert.True(IsInside(letter.Place), $"{letter} outside {state}"));
        // Blanks and line breaks are not drawn, so they are taken out of the value. The drawn
        // letters must then be one unbroken piece of it.
        Assert.Contains(new string([.. letters.Select(static letter => letter.Character)]), text.Replace(" ", "").Replace("\n", ""));

        var line = letters.Where(letter => letter.IsBeside(caret)).ToArray();
        char[] left = [.. line.Where(letter => MathF.Abs(letter.Place.Right - caret.Center.X) < 3).Select(static letter => letter.Character)];
        char[] right = [.. line.Where(letter => MathF.Abs(letter.Place.X - caret.Center.X) < 3).Select(static letter => letter.Character)];
        // A letter that is only partly in the field is not drawn.
        const int widest = 22;
        bool IsDrawn(int index) => index >= 0 && index < text.Length && !char.IsWhiteSpace(text[index]);
        // Nothing before the caret is accepted only if no drawable character precedes it, if it is
        // so near the edge that a letter might not fit, or if it begins a line of a multi-line
        // label, where the preceding letter is on the line above. The other side mirrors this. The
        // 22 exceeds the widest glyph with the largest spacing, 20 + 1.5. On a line without
        // letters both flags are true.
        bool beginsLine = line.All(letter => letter.Place.Center.X > caret.X), endsLine = line.All(letter => letter.Place.Center.X < caret.X);
        if (left.Length > 0) Assert.True(left[0] == text[at - 1], $"'{left[0]}' before the caret {state}");
        else Assert.True(!IsDrawn(at - 1) || caret.X < area.X + widest || beginsLine && label.multiLine, $"nothing before the caret {state}");
        if (right.Length > 0) Assert.True(right[0] == text[at], $"'{right[0]}' behind the caret {state}");
        else Assert.True(!IsDrawn(at) || caret.Right > area.Right - widest || endsLine && label.multiLine, $"nothing behind the caret {state}");

        var marked = Bars("Input Highlight");
        Assert.All(marked, bar => Assert.True(IsInside(bar), $"highlight outside {state}"));
        string selected = field.GetSelection();
        // Since no letter occurs twice, Contains is enough to tell whether this very letter is
        // selected. It must be highlighted exactly then.
        Assert.All(letters, letter => Assert.True(
            selected.Contains(letter.Character) == marked.Any(bar => bar.Contains(letter.Place.Center)), $"{letter} of '{selected}' {state}"));
    }

    public static TheoryData<int, int, string, UIWidget.Pivot, UILabel.Overflow, float> Fields => new(
        from alphabet in (string[])[latin, chinese, latin + chinese]
        from lines in (int[])[1, 3]
        from width in (int[])[50, 130, 301]
        from look in ((UIWidget.Pivot, UILabel.Overflow, float)[])[(UIWidget.Pivot.TopLeft, UILabel.Overflow.ClampContent, 0),
            (UIWidget.Pivot.Center, UILabel.Overflow.ClampContent, 1.5f), (UIWidget.Pivot.TopRight, UILabel.Overflow.ResizeHeight, -1)]
        select (width, lines, alphabet, look.Item1, look.Item2, look.Item3));

    [Fact]
    public void A_key_with_which_a_script_leaves_the_field_types_nothing_also_after_keys_in_a_menu()
    {
        Select(400, 1);
        Type("hello");
        UICamera.currentScheme = UICamera.ControlScheme.Controller;
        // The handler takes the selection away during the step that brings the character, so the
        // line break must not reach the value. It is static and has to be removed, or it would run
        // in later steps too.
        UICamera.onCustomInput = () => field.isSelected = false;
        Type("\n");
        UICamera.onCustomInput = null;
        Assert.Equal("hello", field.value);
    }

    [Theory, MemberData(nameof(Fields))]
    public void The_caret_and_the_text_beside_it_are_always_visible(int width, int lines, string alphabet, UIWidget.Pivot pivot, UILabel.Overflow overflow, float spacing)
    {
        label.overflowMethod = overflow;
        label.pivot = pivot;
        label.useFloatSpacing = true;
        label.floatSpacingX = spacing;
        Select(width, lines);
        // The seed depends only on the row, so a failure can be repeated as long as the order of
        // the random calls stays the same.
        var random = new Random(width + lines);
        KeyCode[] keys = [KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.Home, KeyCode.End, KeyCode.Delete, KeyCode.Backspace];
        KeyCode[][] modifiers = [[], [], [], [KeyCode.LeftShift], [KeyCode.LeftControl], [KeyCode.LeftShift, KeyCode.LeftControl]];
        for (int step = 0; step < 400; step++)
        {
            string done;
            // Four of ten steps type, one changes the width or taps, and five press a key. The
            // guard draws its number only for a 4, and when it fails the plain case 4, the touch,
            // is taken.
            switch (random.Next(10))
            {
                case < 4:
                    done = NewWord();
                    Type(done);
                    break;
                case 4 when random.Next(3) == 0:
                    done = "another width";
                    label.width = width + random.Next(40);
                    screen.Stage.Step(2);
                    break;
                case 4:
                    var (x, y) = (random.Next(-width / 2, width / 2), random.Next(-lines * 10, lines * 10));
                    done = $"a touch at {x}, {y}";
                    screen.Tap(x, y);
                    break;
                default:
                    var (key, with) = (keys[random.Next(keys.Length)], modifiers[random.Next(modifiers.Length)]);
                    // Without modifiers this text begins with a blank, so the checks for " Home"
                    // and " End" below apply to the bare keys only.
                    done = $"{string.Join("+", with)} {key}";
                    Press(key, with);
                    break;
            }
            CheckView(done);
            if (done == " Home") Assert.True(CaretIs(static (caret, letter) => caret.X < letter.Center.X), $"not at the beginning: '{field.value}'");
            if (done == " End") Assert.True(CaretIs(static (caret, letter) => caret.X > letter.Center.X), $"not at the end: '{field.value}'");
        }

        bool CaretIs(Func<Rect, Rect, bool> beside) =>
            field.value.Length == 0 || Visible().Where(letter => letter.IsBeside(Bars("Input Caret")[0])).All(letter => beside(Bars("Input Caret")[0], letter.Place));

        // No character twice, so that each can be found again.
        string NewWord()
        {
            // Fewer than five unused characters lead to a deletion, which can free some again and
            // keeps the argument of random.Next positive. The start is at most Length - 5 and the
            // word at most 4 long, so Substring stays inside.
            string free = string.Concat(alphabet.Except(field.value));
            if (free.Length < 5) return "\b";
            string word = free.Substring(random.Next(free.Length - 4), random.Next(1, 5));
            // With a single line a 3 falls through to the plain word, so no line break is typed
            // there.
            return random.Next(9) switch { < 3 => word + " ", 3 when lines > 1 => word + "\n", 4 => word + emoji, _ => word };
        }
    }

    // "|" is the caret. With "[" or "]" at the other end, the text between them is selected.
    [Theory]
    [InlineData("one two thre|e", KeyCode.Home, "|one two three")]
    [InlineData("o|ne two three", KeyCode.End, "one two three|")]
    [InlineData("one two thre|e", KeyCode.Home, "|one two thre]e", KeyCode.LeftShift)]
    [InlineData("o|ne two three", KeyCode.End, "o[ne two three|", KeyCode.LeftShift)]
    [InlineData("ab\ncd e|f\ngh", KeyCode.Home, "ab\n|cd ef\ngh")]
    [InlineData("ab\n|cd ef\ngh", KeyCode.Home, "ab\n|cd ef\ngh")]
    [InlineData("ab\nc|d ef\ngh", KeyCode.End, "ab\ncd ef|\ngh")]
    [InlineData("ab\ncd ef|\ngh", KeyCode.End, "ab\ncd ef|\ngh")]
    [InlineData("ab\ncd e|f\ngh", KeyCode.Home, "|ab\ncd ef\ngh", KeyCode.LeftControl)]
    [InlineData("ab\ncd e|f\ngh", KeyCode.End, "ab\ncd e[f\ngh|", KeyCode.LeftControl, KeyCode.LeftShift)]
    [InlineData("one two, three|", KeyCode.LeftArrow, "one two, |three", KeyCode.LeftControl)]
    [InlineData("one two, |three", KeyCode.LeftArrow, "one |two, ]three", KeyCode.LeftControl, KeyCode.LeftShift)]
    [InlineData("one t|wo, three", KeyCode.RightArrow, "one two, |three", KeyCode.LeftControl)]
    [InlineData("one two, |three", KeyCode.Backspace, "one |three", KeyCode.LeftControl)]
    [InlineData("one t|wo, three", KeyCode.Delete, "one t|three", KeyCode.LeftControl)]
    [InlineData("one [two|, three", KeyCode.Backspace, "one |, three", KeyCode.LeftControl)]
    public void Keys_move_and_delete_by_lines_and_words(string before, KeyCode key, string after, params KeyCode[] with)
    {
        Select(60, before.Contains('\n') ? 3 : 1);
        // For example, "one [two|, three" gives the value "one two, three", selectionEnd 7 and
        // selectionStart 4. The "[" is removed before the caret is looked up, since it would shift
        // it by one. Without a "[" the start equals the end and nothing is selected.
        field.value = string.Concat(before.Split('|', '[', ']'));
        field.selectionEnd = before.Replace("[", "").IndexOf('|');
        field.selectionStart = before.IndexOf('[') is >= 0 and var other ? other : field.selectionEnd;
        Press(key, with);
        string text = field.value.Insert(field.selectionEnd, "|");
        if (field.selectionStart < field.selectionEnd) text = text.Insert(field.selectionStart, "[");
        // One more, because "|" was inserted before it: with the end at 4 and the start at 9, "]"
        // goes to 10.
        if (field.selectionStart > field.selectionEnd) text = text.Insert(field.selectionStart + 1, "]");
        Assert.Equal(after, text);
    }

    [Fact]
    public void The_caret_moves_up_from_a_character_typed_at_the_end_of_a_full_line()
    {
        // Three letters of 20 fill a line of 60. End goes from 1 to 3, the tenth letter begins the
        // second line, and the caret is at 4, behind one letter. Up keeps that column and gives 1.
        Select(60, 3);
        Type(chinese[..9]);
        field.cursorPosition = field.selectionStart = 1;
        Press(KeyCode.End);
        Type(chinese[9..10]);   // begins the next line
        Press(KeyCode.UpArrow);
        Assert.Equal(1, field.cursorPosition);
    }

    [Fact]
    public void Up_goes_from_the_end_of_the_first_line_to_the_beginning_of_the_text()
    {
        Select(100, lines: 3);
        Type(latin);
        Press(KeyCode.Home, KeyCode.LeftControl);
        Press(KeyCode.End);
        Press(KeyCode.End);   // stays on the first line
        Press(KeyCode.UpArrow);
        Assert.Equal(0, field.cursorPosition);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 0.5f)]
    [InlineData(3, 0)]
    public void A_touch_puts_the_caret_where_the_finger_is_and_scrolls_nothing(int lines, float spacing)
    {
        label.useFloatSpacing = true;
        label.floatSpacingX = spacing;
        field.Transform.LocalPosition = new(200, 50, 0);
        Select(130, lines);
        Type(latin);
        var before = Visible();
        foreach (var letter in before)
        {
            foreach (int beside in (int[])[-1, 1])
            {
                // Places are local to the label, so the position of the field, 200 and 50, is
                // added. A point one unit to either side of the left edge is nearest to the gap
                // before the letter, hence the expected index is that of the letter.
                screen.Tap(200 + letter.Place.X + beside, 50 + letter.Place.Center.Y);
                Assert.Equal(latin.IndexOf(letter.Character), field.cursorPosition);
            }
        }
        Assert.Equal(before, Visible());
    }

    static readonly Dictionary<string, Action<UILabel>> changes = new()
    {
        ["font size"] = static label => label.fontSize = 14,
        ["spacing"] = static label => label.spacingX = 2,
        ["pivot"] = static label => label.pivot = UIWidget.Pivot.TopLeft,
        ["alignment"] = static label => label.alignment = PentoText.Alignment.Right,
        ["overflow"] = static label => label.overflowMethod = UILabel.Overflow.ResizeFreely,
        ["size"] = static label => label.SetDimensions(90, lineHeight),
    };
    public static TheoryData<string> Changes => new(changes.Keys);

    [Theory, MemberData(nameof(Changes))]
    public void The_caret_stays_beside_its_character_when_a_script_changes_the_label(string setting)
    {
        Select(130, lines: 1);
        Type(setting == "alignment" ? "abc" : latin);   // only a text that does not fill the field has room
        // The caret moves before the last letter, so that it has a neighbour on both sides.
        Press(KeyCode.LeftArrow);
        changes[setting](label);
        screen.Stage.Step(2);
        CheckView(setting);
    }

    [Theory]
    [InlineData(1, 120, 0)]
    [InlineData(1, -120, 0)]
    [InlineData(3, 0, -80)]
    [InlineData(3, 0, 80)]
    public void A_selection_dragged_past_the_edge_grows_and_the_text_scrolls_with_it(int lines, float x, float y)
    {
        Select(130, lines);
        Type(latin + chinese);
        field.cursorPosition = 60;
        screen.Stage.Step();
        // The fourth letter shown on a single line, the tenth on three lines. Pressing 1 unit
        // behind its left edge puts the caret before it.
        var pressed = Visible()[lines * 3];
        screen.TouchDown(pressed.Place.X + 1, pressed.Place.Center.Y);
        screen.Stage.Step();
        int start = field.cursorPosition;
        screen.TouchMove(x, y);
        for (int i = 0; i < 500; i++)
        {
            screen.Stage.Step();
            CheckView($"{i} frames past the edge");
        }
        // y grows upwards, so dragging right (120) or down (-80) leads to the end of the value,
        // and left or up to 0. The points lie outside the field, which reaches 65 sideways and,
        // with three lines, 30 up and down.
        bool isForward = x > 0 || y < 0;
        Assert.Equal((start, isForward ? field.value.Length : 0), (field.selectionStart, field.selectionEnd));
    }
}
