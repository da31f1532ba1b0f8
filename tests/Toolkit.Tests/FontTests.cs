/*
 * Checks bitmap fonts: redirection to a replacement, the derived thin space, kerning, and symbols
 * that stand for character sequences. Fonts come from TextWall.Squares, and drawing is judged by
 * the quads that the wall returns for a label.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class FontTests : IDisposable
{
    readonly TextWall wall = new();
    public void Dispose() => wall.Dispose();

    [Fact]
    public void A_font_redirects_to_its_replacement()
    {
        var (first, second, last) = (TextWall.Squares("a"), TextWall.Squares("b"), TextWall.Squares("c"));
        first.replacement = second;
        second.replacement = last;
        Assert.Same(last.bmFont, first.bmFont);
        first.defaultSize = 30;
        // The size set on first passes through second and lands on last. The other value is last's
        // charSize reached from second, 30 - 10 = 20.
        Assert.Equal((20, 30), (second.replacement!.bmFont.charSize - 10, last.defaultSize));

        // This would close the circle first, second, last, first, and following it would not end,
        // so the assignment must leave null.
        last.replacement = first;
        Assert.Null(last.replacement);
        Assert.True(UIFont.CheckIfRelated(first, last));
    }

    [Fact]
    public void Labels_draw_with_the_font_that_replaces_theirs()
    {
        var label = wall.Label("ab");
        label.useArtFont = true;
        label.bitmapFont = TextWall.Squares("ab");
        Assert.Equal(2, wall.QuadsOf(label).Length);
        label.bitmapFont.replacement = TextWall.Squares("a");
        Assert.Single(wall.QuadsOf(label));
    }

    [Fact]
    public void The_thin_space_is_half_a_space()
    {
        var font = TextWall.Squares(" a");
        var table = font.bmFont;
        Assert.True(table.ExistChar('\u2009'));
        // The thin space depends on the font having an ordinary space: " a" has both, "a" has
        // neither.
        Assert.False(TextWall.Squares("a").bmFont.ExistChar('\u2009'));
        Assert.Null(table.GetGlyph('b'));

        var text = new PentoText { bitmapFont = font, fontSize = 20 };
        Assert.Equal((10, 5), (text.GetGlyphWidth(' ', 'a'), text.GetGlyphWidth('\u2009', 'a')));
        foreach (var art in (UIFont?[])[font, null])
            Assert.Equal((Gap(art, " ") - Gap(art, "")) / 2, Gap(art, "\u2009") - Gap(art, ""), 0.01f);

        var space = table.GetGlyph(' ')!;
        space.SetKerning('a', -2);
        space.SetKerning('b', 1);
        space.SetKerning('a', -3);
        // Setting a pair again replaces its value, so 'a' has -3 and not -5; pairs that were not
        // set give 0.
        Assert.Equal((-3, 1, 0, 0), (space.GetKerning('a'), space.GetKerning('b'), space.GetKerning('c'), space.GetKerning(0)));

        // Measures between the left edges of the two letters. Blanks must draw no quad, or
        // quads[1] would not be the second "a".
        float Gap(UIFont? art, string between)
        {
            var label = wall.Label($"a{between}a", 20);
            label.useArtFont = art is not null;
            if (art is not null) label.bitmapFont = art;
            var quads = wall.QuadsOf(label);
            return quads[1].X - quads[0].X;
        }
    }

    [Fact]
    public void The_first_matching_symbol_replaces_its_sequence()
    {
        var font = TextWall.Squares("ab:)");
        font.atlas = wall.Sprites.Atlas(SpriteWall.SpriteData("smile", 0, 0, 16, 16, padding: 2), SpriteWall.SpriteData("laugh", 16, 0, 32, 16));
        font.AddSymbol(":)", "smile");
        font.AddSymbol(":))", "laugh");
        font.AddSymbol("a", "missing");
        // ":))" fits here too, but ":)" was added earlier and wins. At index 0 the symbol "a"
        // gives nothing, as the atlas has no sprite "missing".
        Assert.Equal("smile", font.MatchSymbol("a:))", 1, 4)!.spriteName);
        Assert.Null(font.MatchSymbol("a:))", 0, 4));
        Assert.Null(font.MatchSymbol("a:", 1, 2));

        var label = wall.Label("a:)b", 20);
        label.useArtFont = true;
        label.bitmapFont = font;
        var quads = wall.QuadsOf(label);
        Assert.Equal(3, quads.Length);
        // The sprite is 16 wide, from 12 to 28. Its padding of 2 on either side makes the symbol
        // fill 10 to 30, where "b" begins.
        Assert.Equal((12, 28, 30), (quads[1].X, quads[1].Z, quads[2].X));
    }
}
