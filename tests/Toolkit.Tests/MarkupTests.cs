/*
 * Checks the text markup reader of PentoText: which bracketed codes count as symbols, how they
 * change the colour stack and the style flags, and how colours are written as hex digits.
 * ParseSymbol works on one symbol at a time and moves an index past it, with its state passed in
 * by reference, whereas StripSymbols handles a whole string.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class MarkupTests
{
    /// <summary>
    /// Known codes vanish and anything else in brackets stays, including a wrong number of digits,
    /// a stray space or a capital letter as in [B]. An address that is not closed swallows the rest
    /// of the text.
    /// </summary>
    [Theory]
    [InlineData("[b]bold[/b]", "bold")]
    [InlineData("x[sup]2[/sup] H[sub]2[/sub]O", "x2 H2O")]
    [InlineData("[ff8800]warm[-] [ff880080]faint[-] [7f]half", "warm faint half")]
    [InlineData("[url=shop 12]shop[/url]!", "shop!")]
    [InlineData("[url=never closed", "")]
    [InlineData("[u][s][i][c]all[/c][/i][/s][/u]", "all")]
    [InlineData("[fg] [ffff] [12345] [] [x] [b [/sub ] [B]", "[fg] [ffff] [12345] [] [x] [b [/sub ] [B]")]
    [InlineData("a[", "a[")]
    public void Markup_is_distinguished_from_text(string text, string read) => Assert.Equal(read, PentoText.StripSymbols(text));

    [Fact]
    public void Colours_are_pushed_and_popped()
    {
        var colors = new BetterList<Color>();
        colors.Add(new(1, 1, 1, 0.5f));
        var (sub, bold, italic, underline, strike, ignore) = (0, false, false, false, false, false);
        void Read(string code)
        {
            int index = 0;
            Assert.True(PentoText.ParseSymbol(code, ref index, colors, false, ref sub, ref bold, ref italic, ref underline, ref strike, ref ignore));
            // The index must land just behind the closing bracket, or the caller would print part
            // of the code or skip text.
            Assert.Equal(code.Length, index);
        }

        // Six digits give no alpha, so the 0.5 of the colour below is kept; eight digits bring
        // their own, here 00.
        Read("[FF0000]");
        Assert.Equal(new(1, 0, 0, 0.5f), colors[colors.size - 1]);
        Read("[0000ff00]");
        Assert.Equal(new(0, 0, 1, 0), colors[colors.size - 1]);
        Read("[-]");
        Assert.Equal(new(1, 0, 0, 0.5f), colors[colors.size - 1]);
        Read("[-]");
        // Two colours were pushed and this is the third pop. It has no effect, since the base
        // colour has to stay on the stack.
        Read("[-]");
        Assert.Equal(new(1, 1, 1, 0.5f), Assert.Single(colors));
        Read("[sup]");
        Assert.Equal(2, sub);
        // The closing code of a subscript ends a superscript too.
        Read("[/sub]");
        Assert.Equal(0, sub);
    }

    [Fact]
    public void Colours_survive_encoding_and_parsing()
    {
        var color = new Color(1, 0.2f, 0, 0.4f);
        // 0.2 of 255 is 51, hex 33, and 0.4 is 102, hex 66, so these values survive the round trip
        // exactly.
        Assert.Equal("FF3300", PentoText.EncodeColor(color));
        Assert.Equal("FF330066", PentoText.EncodeColor32(color));
        // The offset of 1 skips the opening bracket.
        Assert.Equal(color, PentoText.ParseColor32("[FF330066]", 1));
        Assert.Equal("[c][FF3300]hot[-][/c]", PentoText.EncodeColor("hot", color));
    }
}
