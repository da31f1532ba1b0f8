/*
 * Checks Font, which rasterises characters on request into a shared atlas texture. Tests request
 * characters, look them up by character, size and style, and read their pixels back through the
 * texture coordinates. The later ones fill the atlas until it has to grow, be cleared, drop to a
 * lower resolution or turn characters away. TextureRebuilt tells users of a font that coordinates
 * they hold are out of date, so they have to look them up again.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class FontTests : IDisposable
{
    /// <summary>
    /// The tests need this font on the machine; without it no test of the class can run.
    /// </summary>
    static readonly byte[] file = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");

    readonly Stage stage = new();
    readonly Font font = new("semibold", file);

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Fails the test if the character is missing, so calling it is also an assertion.
    /// </summary>
    CharacterInfo Get(int character, int size = 32, FontStyle style = FontStyle.Normal)
    {
        Assert.True(font.TryGetCharacter(character, size, style, out var info));
        return info;
    }

    /// <summary>The pixels that a character's texture coordinates enclose, from the bottom row up.</summary>
    byte[] PixelsOf(CharacterInfo info)
    {
        var texture = font.Material.MainTexture!;
        // Texture coordinates are fractions of the texture's size. Rounding removes the float
        // error, which a plain cast could turn into a whole pixel.
        int x = (int)MathF.Round(info.UvBottomLeft.X * texture.Width), y = (int)MathF.Round(info.UvBottomLeft.Y * texture.Height);
        int right = (int)MathF.Round(info.UvTopRight.X * texture.Width), top = (int)MathF.Round(info.UvTopRight.Y * texture.Height);
        var found = new List<byte>();
        // The texture has one byte per pixel and its rows run from the bottom up, so a row starts
        // at row times width.
        for (int row = y; row < top; row++) found.AddRange(texture.GetPixels().Slice(row * texture.Width + x, right - x));
        return [.. found];
    }

    [Fact]
    public void A_character_that_the_font_lacks_has_no_middle()
    {
        Assert.InRange(font.Middle('A')!.Value, 0.3f, 0.4f);
        Assert.Null(font.Middle('\uE123'));
        // The font has a space, but with nothing drawn there is no middle either.
        Assert.Null(font.Middle(' '));
    }

    [Fact]
    public void Requested_characters_have_UVs_metrics_and_pixels()
    {
        // The last character takes two UTF-16 units, which have to be joined to one code point.
        font.RequestCharacters("L中 \U00010400", 32);
        var letter = Get('L');
        Assert.InRange(letter.Top, 20, 28);
        Assert.InRange(letter.Bottom, -1, 0);
        Assert.InRange(letter.Advance, letter.Right - 1, 24);
        Assert.InRange(Get('中').Advance, 31, 33);
        Assert.Equal((0, 0), (Get(' ').Right, Get(' ').Top));
        Assert.InRange(Get(' ').Advance, 5, 16);
        Assert.InRange(Get(0x10400).Advance, 16, 40); // outside the basic multilingual plane, like emoji

        // The L is upright: its lowest row has more coverage than its highest.
        byte[] pixels = PixelsOf(letter);
        int width = (int)(letter.Right - letter.Left);
        Assert.Equal(width * (int)(letter.Top - letter.Bottom), pixels.Length);
        // Compares the second row from the bottom with the second from the top. The foot of the L
        // spans the width and the stem only a part, hence the factor of two; a glyph stored upside
        // down would fail.
        Assert.True(pixels.Skip(width).Take(width).Sum(b => b) > 2 * pixels.TakeLast(2 * width).Take(width).Sum(b => b));
    }

    [Fact]
    public void Asking_again_for_known_characters_allocates_nothing()
    {
        // The first request may allocate. The loop then repeats it with all characters known, and
        // counts only what this thread allocates.
        font.RequestCharacters("天地玄黄 abc", 24);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++)
        {
            font.RequestCharacters("天地玄黄 abc", 24);
            font.TryGetCharacter('天', 24, FontStyle.Normal, out _);
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Unrequested_and_missing_characters_are_not_found()
    {
        // The font lacks the first odd character, and the second is half of a surrogate pair.
        // Neither may disturb the request for 'a'.
        font.RequestCharacters("a\uE001\uD801", 32);
        Get('a', 32);
        // Size and style are part of the key, so 'a' at 32 says nothing about 33 or bold.
        Assert.False(font.TryGetCharacter('a', 33, FontStyle.Normal, out _));
        Assert.False(font.TryGetCharacter('a', 32, FontStyle.Bold, out _));
        Assert.False(font.TryGetCharacter('\uE001', 32, FontStyle.Normal, out _));
        Assert.False(font.TryGetCharacter('\uD801', 32, FontStyle.Normal, out _));
    }

    [Fact]
    public void A_growing_atlas_raises_one_event_and_keeps_every_character()
    {
        var told = new List<Font>();
        Font.TextureRebuilt += told.Add;
        // These start at 1000, outside the 400 requested later, so they survive the growth without
        // being asked for again.
        string early = Han(30, from: 1000);
        font.RequestCharacters(early, 32);
        byte[][] before = [.. early.Select(character => PixelsOf(Get(character)))];
        Assert.Empty(told);

        font.RequestCharacters(Han(400), 32);
        // One request for 400 characters raises the event once, however much the atlas has to
        // grow.
        Assert.Equal([font], told);
        Assert.Equal(before, early.Select(character => PixelsOf(Get(character))));
    }

    [Fact]
    public void A_full_atlas_is_cleared_and_refilled_with_the_characters_in_use()
    {
        // One label shows a text all the time; others come and go until no texture could hold them all.
        Font.TextureRebuilt += f => f.RequestCharacters("一直", 200);
        font.RequestCharacters("一直", 200);
        byte[] before = PixelsOf(Get('直', 200));
        for (int i = 0; i < 6; i++)
        {
            string text = Han(100, from: i * 100);
            font.RequestCharacters(text, 200);
            // The batch that caused the clearing must itself be complete afterwards.
            Assert.All(text, character => Get(character, 200));
            Assert.Equal(before, PixelsOf(Get('直', 200)));
        }
    }

    [Fact]
    public void More_than_a_texture_holds_is_rasterised_at_a_lower_resolution_with_the_same_metrics()
    {
        font.RequestCharacters("一", 400);
        var sharp = Get('一', 400);
        int rebuilds = 0;
        Font.TextureRebuilt += rebuilt =>
        {
            // The handler's own requests can trigger another rebuild. The limit turns an endless
            // chain into a failure.
            Assert.True(++rebuilds < 10);
            foreach (char character in Han(600))
            {
                stage.Wait(0.1);   // a slow machine
                rebuilt.RequestCharacters(character.ToString(), 400);
            }
        };
        // Characters are requested one by one, so the atlas fills up midway and the handler has to
        // bring back the whole set.
        foreach (char character in Han(600)) font.RequestCharacters(character.ToString(), 400);

        Assert.All(Han(600), character => Get(character, 400));
        var coarse = Get('一', 400);
        Assert.Equal(sharp.Advance, coarse.Advance);
        // A coarser bitmap moves the edges a little: 8 is 2 percent of the size of 400. The
        // advance must not change at all.
        foreach (var (expected, edge) in ((float, float)[])[(sharp.Left, coarse.Left), (sharp.Right, coarse.Right), (sharp.Top, coarse.Top), (sharp.Bottom, coarse.Bottom)])
            Assert.Equal(expected, edge, tolerance: 8);
        // A fully covered pixel shows that the glyph was really drawn and is not an empty place
        // with valid metrics.
        Assert.Contains(PixelsOf(Get('一', 400)), coverage => coverage == 255);
    }

    [Fact]
    public void A_character_that_found_no_room_is_there_when_it_is_requested_later()
    {
        const int size = 32;
        string late = Han(20, from: 19000);
        // The late characters come last in the string, so they are the ones left without room.
        font.RequestCharacters(Han(19000) + late, size);
        Assert.False(font.TryGetCharacter(late[0], size, FontStyle.Normal, out _));

        // While there is no room, it is not rasterised again.
        long before = GC.GetAllocatedBytesForCurrentThread();
        font.RequestCharacters(late, size);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Nobody asks for the other 19,000 meanwhile. After the wait and a frame, the same request
        // has to find room.
        stage.Wait(6);
        stage.Step();
        font.RequestCharacters(late, size);
        Assert.All(late, character => Get(character, size));
    }

    [Fact]
    public void An_invalid_font_file_is_an_error_that_names_it() =>
        Assert.Contains("semibold", Assert.Throws<InvalidDataException>(() => new Font("semibold", "no font"u8)).Message);

    /// <summary>
    /// Consecutive code points from U+4E00 on, so ranges that do not overlap share no character.
    /// Each fits into one char for the offsets used here.
    /// </summary>
    static string Han(int count, int from = 0) => string.Concat(Enumerable.Range('一' + from, count).Select(code => (char)code));
}
