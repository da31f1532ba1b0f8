/*
 * Checks inputs, text lists and a typewriter effect on labels with real fonts, where wrapping and
 * the choice of font matter. A label takes its font by its text: with "žluť" in it bitmapFont is
 * null, with plain English it is not. A change of text can therefore change the widths for which
 * lines were broken. The tests set texts and values, let the stage step where an update is needed,
 * and compare what the label then holds.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>Inputs and text lists whose labels have real fonts.</summary>
public sealed class TextControlTests : IDisposable
{
    readonly TextWall wall = new();
    public void Dispose() => wall.Dispose();

    [Theory]
    [InlineData("[00]")]
    [InlineData("[url=")]
    [InlineData("[url=shop]a")]
    [InlineData("[ff000000][00ff00]a")]
    [InlineData("[b][i][u][s][c][sub]a")]
    public void Codes_left_open_in_a_paragraph_do_not_reach_the_next(string open)
    {
        var (expected, actual) = (Chat("a", "next"), Chat(open, "next"));
        // "next" has four letters of four corners, hence the last 4 quads and 16 colours. A style
        // or colour left open by the first paragraph would show in them, and an open link in the
        // URL.
        Assert.Equal(wall.QuadsOf(expected)[^4..], wall.QuadsOf(actual)[^4..]);
        Assert.Equal(expected.geometry.cols.Used[^16..], actual.geometry.cols.Used[^16..]);
        Assert.Null(actual.GetUrlAtCharacterIndex(actual.processedText.IndexOf("next", StringComparison.Ordinal)));

        UILabel Chat(params string[] paragraphs)
        {
            var label = wall.Label("");
            label.overflowMethod = UILabel.Overflow.ClampContent;
            label.SetDimensions(300, 200);
            label.color = Color.Green;
            var list = label.GameObject.Add<UITextList>();
            wall.Stage.Step();
            foreach (string paragraph in paragraphs) list.Add(paragraph + "        ");
            return label;
        }
    }

    [Theory]
    [InlineData(16, "", "sells a sword")]   // an empty label has the dynamic font
    [InlineData(22, "hello", "žluť")]
    public void The_lines_of_a_chat_fit_in_the_font_that_shows_them(int size, string first, string last)
    {
        for (int width = 180; width < 240; width++)
        {
            var label = wall.Label("", size);
            label.overflowMethod = UILabel.Overflow.ClampContent;
            label.SetDimensions(width, 300);
            var list = label.GameObject.Add<UITextList>();
            wall.Stage.Step();
            if (first.Length > 0) list.Add(first);
            list.Add("the quick brown fox jumps over lazy dogs and sells an iron sword for two hundred gold");
            list.Add(last);
            wall.Stage.Step();
            // The list has broken the lines itself. If it had measured them with another font, the
            // label would break them again and processedText would differ from text.
            Assert.Equal(label.text, label.processedText);
        }
    }

    [Fact]
    public void The_lines_of_a_chat_in_several_languages_fit_wherever_it_is_scrolled()
    {
        string[] words = "the quick brown fox jumps over lazy dogs and sells an iron sword for two hundred gold".Split(' ');
        for (int width = 200; width < 320; width += 10)
        {
            var label = wall.Label("", 18);
            label.overflowMethod = UILabel.Overflow.ClampContent;
            label.SetDimensions(width, 150);
            var list = label.GameObject.Add<UITextList>();
            list.style = UITextList.Style.Chat;
            // Paragraph 0 has the words 0 to 6, paragraph 7 the words 1 to 15. Every fifth one
            // ends in "žluť", so scrolling brings it in and out of view and the font of the label
            // can change with it.
            for (int i = 0; i < 60; i++) list.Add(string.Join(' ', words[(i % 6)..(i * 7 % 10 + 7)]) + (i % 5 == 0 ? " žluť" : ""));
            for (float place = 1; place >= 0; place -= 0.01f)
            {
                list.scrollValue = place;
                wall.Stage.Step();
                Assert.Equal(label.text, label.processedText);
            }
        }
    }

    [Fact]
    public void A_text_is_typed_in_the_font_that_it_has_at_its_end()
    {
        var label = wall.Label("brown žluť");
        var writer = label.GameObject.Add<TypewriterEffect>();
        wall.Stage.Step(10);
        // The writer is still typing, yet the font is already the one that the whole text needs.
        Assert.True(writer.isActive && label.bitmapFont is null);
        label.text = "brown fox";
        Assert.NotNull(label.bitmapFont);   // a script may measure the new text at once
        wall.Stage.Step(10);
        Assert.True(writer.isActive && label.bitmapFont is not null);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void An_input_shows_a_value_that_was_set_before_its_label_unchanged(int framesWithoutLabel)
    {
        var input = PentoTools.AddChild(wall.Panel).Add<UIInput>();
        // The value holds a backslash followed by n. In a placeholder these two characters become
        // a line break, but in a value they must stay as they are.
        input.value = @"C:\new";
        for (int i = 0; i < framesWithoutLabel; i++) wall.Stage.Step();
        input.label = wall.Label("Folder");
        wall.Stage.Step(2);
        Assert.Equal(@"C:\new", input.label.text);
        Assert.Equal((@"C:\new", "Folder"), (input.value, input.defaultText));
    }

    [Fact]
    public void A_placeholder_that_a_script_has_hidden_gets_its_line_breaks_and_stays_hidden()
    {
        var input = PentoTools.AddChild(wall.Panel).Add<UIInput>();
        input.label = wall.Label(@"Your\nname");
        input.label.alpha = 0;
        wall.Stage.Step();
        UIInput.UpdateAllInput();
        Assert.Equal(("Your\nname", 0f), (input.label.text, input.label.alpha));
    }

    [Fact]
    public void A_placeholder_that_has_faded_in_is_there_again_when_the_field_is_emptied()
    {
        var input = PentoTools.AddChild(wall.Panel).Add<UIInput>();
        input.label = wall.Label("Your name");
        input.label.alpha = 0;
        TweenAlpha.Begin(input.label.GameObject, 0.2f, 1);
        wall.Stage.Step(60);
        // The alpha began at 0 and the tween has brought it to 1. Emptying the field must restore
        // the alpha that the placeholder had last, not the one from the start.
        input.value = "Ann";
        input.value = "";
        Assert.Equal(("Your name", 1f), (input.label.text, input.label.alpha));
    }

    [Fact]
    public void A_password_is_masked_with_stars_also_after_a_placeholder_in_the_dynamic_font()
    {
        var input = PentoTools.AddChild(wall.Panel).Add<UIInput>();
        input.label = wall.Label("密码");
        input.inputType = UIInput.InputType.Password;
        wall.Stage.Step();
        input.value = "a";
        Assert.Equal("*", input.label.text);
    }
}
