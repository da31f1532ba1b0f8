/*
 * Checks PentoText, which wraps, aligns, measures and prints text as quads, against positions
 * worked out by hand. A test sets the layout's fields, usually its size through Region, and then
 * calls a method that reads them, so the settings must come before the call. Print returns four
 * corners per quad, in the order Corners builds them. X grows to the right from 0, and Y falls
 * from 0 at the top, so the second line spans -20 to -40.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>Each character advances 10, and lines are 20 high.</summary>
public sealed class TextLayoutTests : IDisposable
{
    readonly TextWall wall = new();

    PentoText layout;

    public TextLayoutTests() => layout = new() { bitmapFont = TextWall.Squares(), fontSize = 20, encoding = true };

    public void Dispose() => wall.Dispose();

    /// <summary>
    /// Gives the rect and the region the same size, so the limits for wrapping and the edges for
    /// alignment agree.
    /// </summary>
    void Region(int width, int height)
    {
        (layout.rectWidth, layout.rectHeight) = (width, height);
        (layout.regionWidth, layout.regionHeight) = (width, height);
    }

    /// <summary>
    /// "one two" is exactly 70 wide and fits into 70, while 79 still has no room for an eighth
    /// character. A word longer than the line is cut, Chinese characters allow a break beside them,
    /// and colour codes take no width. The result is false once text is left over, and the lines
    /// that did fit are still returned. An empty text gives a single space.
    /// </summary>
    [Theory]
    [InlineData("one two three", 70, 100, "one two\nthree", true)]
    [InlineData("one two three", 79, 100, "one two\nthree", true)]
    [InlineData("one two three", 70, 20, "one two", false)]
    [InlineData("abcdef gh", 40, 100, "abcd\nef\ngh", true)]
    [InlineData("abcdef gh", 40, 40, "abcd\nef", false)]
    [InlineData("ab中文cdef", 40, 100, "ab中文\ncdef", true)]
    [InlineData("中abcdef", 40, 100, "中abc\ndef", true)]
    [InlineData("a\nb\nc", 100, 40, "a\nb", false)]
    [InlineData("[ff0000]one[-] two", 30, 100, "[ff0000]one[-]\ntwo", true)]
    [InlineData("one", 5, 100, "", false)]
    [InlineData("one", 0, 100, "", false)]
    [InlineData("one", 100, 15, "", false)]
    [InlineData("", 100, 100, " ", true)]
    public void Text_is_wrapped_into_lines(string text, int width, int height, string lines, bool fits)
    {
        Region(width, height);
        Assert.Equal(fits, layout.WrapText(text, out string wrapped, false));
        Assert.Equal(lines, wrapped);
    }

    [Fact]
    public void Lines_can_keep_the_number_of_characters_and_their_colours()
    {
        Region(40, 1000);
        layout.WrapText("one two 中文中文中文", out string wrapped, keepCharCount: true, wrapLineColors: false);
        Assert.Equal("one two 中文中文中文", wrapped);   // the printer breaks between two letters by itself
        // Spaces are exchanged for line breaks, so the length stays the same. "threefour" is too
        // wide for 40 but stays whole, since a break inside it would add a character.
        layout.WrapText("one two threefour", out wrapped, keepCharCount: true, wrapLineColors: false);
        Assert.Equal("one\ntwo\nthreefour", wrapped);

        // Colours still open at a break are closed there and opened again on the next line,
        // outermost first, so that each line can stand by itself.
        layout.WrapText("[00ff00]one two[-] six", out wrapped, keepCharCount: false, wrapLineColors: true);
        Assert.Equal("[00ff00]one[-]\n[00ff00]two[-]\nsix", wrapped);
        layout.WrapText("[00ff00]one [ff0000]two[-] six[-]", out wrapped, keepCharCount: false, wrapLineColors: true);
        Assert.Equal("[00ff00]one[-]\n[00ff00][ff0000]two[-][-]\n[00ff00]six[-]", wrapped);
    }

    /// <summary>
    /// "abc" is 30 wide, which leaves 70 of the 100 free: nothing, half or all of it goes to the
    /// left.
    /// </summary>
    [Theory]
    [InlineData(PentoText.Alignment.Left, 0)]
    [InlineData(PentoText.Alignment.Center, 35)]
    [InlineData(PentoText.Alignment.Right, 70)]
    public void Each_line_is_aligned_by_itself(PentoText.Alignment alignment, float left)
    {
        Region(100, 100);
        layout.alignment = alignment;
        var verts = Print("abc\nabcdef");
        // Nine letters give nine quads; the line break has none.
        Assert.Equal(9 * 4, verts.size);
        Assert.Equal(Corners(left, -20, left + 8, 0), verts.ToArray()[..4]);
        Assert.Equal(new Vector3(left + 28, 0, 0), verts[2 * 4 + 2]);
        // The d starts the second line, which is 60 wide and leaves 40 free. That is 4/7 of the
        // first line's 70, so centred it starts at 20 and right-aligned at 40.
        Assert.Equal(new Vector3(left * 4 / 7, -40, 0), verts[3 * 4]);
    }

    [Fact]
    public void Justified_lines_reach_from_edge_to_edge_if_they_are_long_enough()
    {
        Region(100, 100);
        layout.alignment = PentoText.Alignment.Justified;
        var verts = Print("abcdefg\nabc");
        Assert.Equal(0, verts[0].X);
        Assert.Equal(98, verts[6 * 4 + 2].X);   // the glyph is 8 pixels wide within its advance of 10
        // "abc" fills too little of the line to be spread, so its c stays at 20. In the first line
        // the 30 left over are shared by six gaps.
        Assert.Equal(20, verts[(7 + 2) * 4].X);
    }

    /// <summary>
    /// Two letters take 20 of 26, so the b moves from 10 to 16. In "ab " the space keeps its width
    /// of 10 but gets no share, and the remaining 6 all go before the b. Bold draws a letter
    /// several times, the first a quarter pixel to the left.
    /// </summary>
    [Theory]
    [InlineData("[u]a[/u]", 11, 0, 0)]      // a single letter has no room to spread
    [InlineData("[b]a[/b]", 13, -0.25f, 0)]
    [InlineData("[u]ab[/u]", 26, 0, 16)]
    [InlineData("[b]ab[/b]", 26, -0.25f, 15.75f)]
    [InlineData("ab ", 36, 0, 16)]
    public void All_quads_of_a_justified_letter_move_together(string text, int width, float first, float last)
    {
        layout.bitmapFont = TextWall.Squares("ab _");
        layout.alignment = PentoText.Alignment.Justified;
        Region(width, 100);
        var verts = Print(text);
        float[] lefts = [.. Enumerable.Range(0, verts.size / 4).Select(quad => verts[quad * 4].X)];
        Assert.Equal((first, last), (lefts[0], lefts[lefts.Length / 2]));
        // The second half of the quads belongs to the last letter. The tolerance allows for the
        // quarter-pixel offsets of bold but not for a copy or underline left behind by the
        // spreading.
        Assert.All(lefts[(lefts.Length / 2)..], left => Assert.Equal(MathF.Round(last), left, 0.3f));

        // Positions for hit tests agree with what is printed.
        var (cells, indices) = (new BetterListVector3(), new BetterList<int>());
        layout.PrintExactCharacterPositions(text, cells, indices);
        // A character has two entries in cells, hence the factor of 2 below. Spaces are not
        // counted, so that the trailing one in "ab " is passed over.
        int lastLetter = indices.ToArray().Count(index => text[index] != ' ') - 1;
        Assert.Equal(MathF.Round(last), cells[lastLetter * 2].X);
    }

    [Theory]
    [InlineData("u")]
    [InlineData("s")]
    public void The_underline_of_a_justified_line_has_no_gaps(string code)
    {
        const string text = "ab a abb";
        layout.bitmapFont = TextWall.Squares("ab _-");
        layout.alignment = PentoText.Alignment.Justified;
        // The text is 80 wide, so 33 pixels go to seven gaps. That does not divide evenly, and
        // rounding the pieces separately would leave holes between them.
        Region(113, 100);
        var verts = Print($"[{code}]{text}[/{code}]");
        int quad = 0;
        float end = 0;
        foreach (char character in text)
        {
            // A letter has its own quad before that of its line, but a space has the line alone.
            if (character != ' ') quad++;
            Assert.Equal(end, verts[quad * 4].X);
            end = verts[quad * 4 + 2].X;
            quad++;
        }
        Assert.Equal((verts.size, 113), (quad * 4, end));
    }

    [Fact]
    public void A_character_wider_than_the_line_ends_the_text()
    {
        // The a is 10 wide in a region of 5. The b would fit now, but printing must stop at the a
        // and not skip it.
        layout.bitmapFont!.bmFont.GetGlyph('b')!.advance = 4;
        Region(5, 100);
        Assert.Equal(0, Print("abc").size);
    }

    [Fact]
    public void Styles_change_the_quads()
    {
        layout.bitmapFont = TextWall.Squares("a_-");
        Assert.Equal((2 * 4, 2 * 4), (Print("[u]a[/u]").size, Print("[s]a[/s]").size));
        // Bold is made of four shifted copies, unless the shader thickens the letter and one quad
        // is enough.
        Assert.Equal(4 * 4, Print("[b]a[/b]").size);
        layout.boldUseShader = true;
        Assert.Equal(4, Print("[b]a[/b]").size);
        var leaning = Print("[i]a[/i]");
        // Italic moves the lower corners 2 to the left and the upper ones 2 to the right.
        Assert.Equal([-2f, 2, 10, 6], leaning.ToArray().Select(static corner => corner.X));
        Assert.Equal(15, Print("[sup]a[/sup]")[2].Y - Print("[sup]a[/sup]")[0].Y);
        Assert.Equal((-14, -23), (Print("[sup]a[/sup]")[0].Y, Print("[sub]a[/sub]")[0].Y));
    }

    [Fact]
    public void Text_is_measured_as_it_is_printed()
    {
        layout.spacingX = 2;
        Region(1000, 1000);
        // Five letters of 10 with four gaps of 2 make 58, as the gap after the last one is not
        // counted. Three lines make 60.
        Assert.Equal(new Vector2(58, 60), layout.CalculatePrintedSize("a\nabcde\n[b]ab[/b]"));
        foreach (string text in (string[])["abcde", "[b]abcde[/b]"])
        {
            Assert.Equal(58, layout.CalculatePrintedSize(text).X);
            // A glyph is 2 pixels narrower than its advance.
            Assert.Equal(56, Print(text).ToArray().Max(static corner => corner.X), 0.3f);
        }
        Region(40, 1000);
        // With the spacing, three letters need 34 and four would need 46, so the first three must
        // be skipped for the end to fit into 40.
        Assert.Equal(3, layout.CalculateOffsetToFit("abcdef"));
        Assert.Equal("def", layout.GetEndOfLineThatFits("abcdef"));
    }

    /// <summary>
    /// Three letters with a spacing of 4 take 3 × 14 less the last gap, which is 38. With -2 they
    /// take 3 × 8 = 24.
    /// </summary>
    [Theory]
    [InlineData(4, 38)]
    [InlineData(0, 30)]
    [InlineData(-2, 24)]
    public void Wrapping_measuring_and_printing_break_lines_at_the_same_character(int spacing, int widthOfThree)
    {
        layout.spacingX = spacing;
        Region(widthOfThree, 1000);
        layout.WrapText("中文中文中文", out string wrapped, false);
        Assert.Equal("中文中\n文中文", wrapped);
        Assert.Equal(40, layout.CalculatePrintedSize("中文中文中文").Y);
        Assert.Equal(40, layout.CalculatePrintedSize(wrapped).Y);
        // The text is printed without breaks in it, so the printer has to start the second line
        // with the fourth character by itself.
        Assert.Equal(new Vector3(0, -40, 0), Print("中文中文中文")[3 * 4]);
    }

    [Fact]
    public void Positions_map_back_to_their_characters()
    {
        const string text = "ab[b]c[/b]\nd";
        var (verts, indices) = (new BetterListVector3(), new BetterList<int>());
        layout.PrintExactCharacterPositions(text, verts, indices);
        // Indices count the style codes: c is the third letter but stands at 5 in the string, and
        // d at 11. An exact search outside all characters gives -1.
        Assert.Equal(5, PentoText.GetExactCharacterIndex(verts, indices, new(25, -10)));
        Assert.Equal(11, PentoText.GetExactCharacterIndex(verts, indices, new(5, -30)));
        Assert.Equal(-1, PentoText.GetExactCharacterIndex(verts, indices, new(50, -30)));

        verts.Clear();
        indices.Clear();
        layout.PrintApproximateCharacterPositions(text, verts, indices);
        // The approximate search takes the nearest position between characters. Far below the text
        // that is its end, 12, and an X of 8 is closer to 10 than to 0, which gives 1.
        Assert.Equal(12, PentoText.GetApproximateCharacterIndex(verts, indices, new(500, -500)));
        Assert.Equal(1, PentoText.GetApproximateCharacterIndex(verts, indices, new(8, 100)));
    }

    [Fact]
    public void A_selection_has_one_quad_per_line_and_the_caret_is_at_its_end()
    {
        var (caret, highlight) = (new BetterListVector3(), new BetterListVector3());
        layout.PrintCaretAndSelection("abc\ndef", 1, 6, caret, highlight);
        // Characters 1 to 5 are b, c, the line break, d and e. The quads cover full advances, so
        // the first ends at 30 and not at 28, where the glyph does. The caret is 2 wide around X =
        // 20, in front of the f.
        Assert.Equal([.. Corners(10, -20, 30, 0), .. Corners(0, -40, 20, -20)], highlight.ToArray());
        Assert.Equal(Corners(19, -40, 21, -20), caret.ToArray());
    }

    static Vector3[] Corners(float left, float bottom, float right, float top) =>
        [new(left, bottom, 0), new(left, top, 0), new(right, top, 0), new(right, bottom, 0)];

    /// <summary>
    /// Fills new lists on every call, so results of several calls can be compared side by side. The
    /// other two lists are not looked at.
    /// </summary>
    BetterListVector3 Print(string text)
    {
        var verts = new BetterListVector3();
        layout.Print(text, verts, new(), new());
        return verts;
    }
}
