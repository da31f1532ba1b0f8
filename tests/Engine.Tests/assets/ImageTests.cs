/*
 * Tests Image against PNG and JPEG data made in memory: what a round trip keeps, how a photo is
 * turned, and how unreadable data is reported. Pixels are four bytes each, red, green, blue and
 * alpha, and their first row is the bottom one. SkiaSharp serves as an independent reader that
 * counts rows from the top, which would expose an image that is upside down in both encoder and
 * decoder.
 */
using EbonEngine;
using SkiaSharp;

namespace Engine.Tests;

public class ImageTests
{
    /// <summary>Red, green and white below, half-transparent blue, yellow and black above.</summary>
    static Image TwoRows()
    {
        var image = new Image(3, 2);
        ((byte[])[255, 0, 0, 255, 0, 255, 0, 255, 255, 255, 255, 255, 0, 0, 255, 128, 255, 255, 0, 255, 0, 0, 0, 255]).CopyTo(image.Pixels, 0);
        return image;
    }

    [Fact]
    public void Png_keeps_every_pixel_with_the_first_row_at_the_bottom()
    {
        var image = TwoRows();
        byte[] png = image.EncodePng();
        // Blue is the fourth pixel in memory, the start of the upper row, and so the top left one
        // for Skia.
        Assert.Equal(new SKColor(0, 0, 255, 128), SKBitmap.Decode(png).GetPixel(0, 0)); // counts from the top
        var read = Image.Decode(png, "x");
        Assert.Equal((3, 2), (read.Width, read.Height));
        Assert.Equal(image.Pixels, read.Pixels);

        using var stage = new Stage();
        // The texture starts with another size and without alpha. The alpha of 128 survives only
        // if CopyTo changes the format as well as the size.
        var texture = new Texture(2, 2, TextureFormat.Rgb24);
        read.CopyTo(texture);
        Assert.Equal((3, 2), (texture.Width, texture.Height));
        Assert.Equal(image.Pixels, texture.GetPixels().ToArray());
    }

    [Fact]
    public void Jpeg_approximates_the_colours_and_drops_alpha()
    {
        var image = new Image(16, 16);
        for (int i = 0; i < image.Pixels.Length; i += 4)
        {
            image.Pixels[i] = 200;
            image.Pixels[i + 1] = 100;
            image.Pixels[i + 3] = 10;
        }
        var read = Image.Decode(image.EncodeJpeg(), "x");
        Assert.InRange(read.Pixels[0], 195, 205);
        Assert.InRange(read.Pixels[1], 95, 105);
        Assert.Equal(255, read.Pixels[3]);
    }

    /// <summary>The stored image is 32 x 16, with a red corner at the start of its first row.</summary>
    [Theory]
    [InlineData(1, 32, "top left"), InlineData(2, 32, "top right"), InlineData(3, 32, "bottom right"), InlineData(4, 32, "bottom left")]
    [InlineData(5, 16, "top left"), InlineData(6, 16, "top right"), InlineData(7, 16, "bottom right"), InlineData(8, 16, "bottom left")]
    public void A_photo_is_rotated_by_its_EXIF_orientation(byte note, int width, string corner)
    {
        var stored = new Image(32, 16);
        // Rows 8 to 15 are the upper half in memory, so the red block of 8 x 8 pixels is at the
        // top left of the stored picture.
        for (int y = 8; y < 16; y++)
            for (int x = 0; x < 8; x++) stored.Pixels[(y * 32 + x) * 4] = 255;
        byte[] jpeg = stored.EncodeJpeg(100);
        // An EXIF segment with one big-endian entry, tag 0x0112, whose value is the orientation.
        // The length of 34 counts its own two bytes and the 32 after them.
        byte[] header = [0xFF, 0xE1, 0, 34, .. "Exif\0\0MM\0*"u8, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, note, 0, 0, 0, 0, 0, 0];

        // The segment has to follow the two bytes that start a JPEG file.
        var photo = Image.Decode([.. jpeg[..2], .. header, .. jpeg[2..]], "photo");
        Assert.Equal((width, 48 - width), (photo.Width, photo.Height));
        // Samples the third pixel inwards from both edges, well inside the red block. Row 2 is
        // near the bottom.
        int column = corner.EndsWith("left") ? 2 : photo.Width - 3, row = corner.StartsWith("bottom") ? 2 : photo.Height - 3;
        Assert.InRange(photo.Pixels[(row * photo.Width + column) * 4], 200, 255);
    }

    [Fact]
    public void An_invalid_or_truncated_image_is_an_error_that_names_it()
    {
        var noise = new Image(32, 32);
        // Noise hardly compresses, so half of the file ends within the pixel data. The fixed seed
        // gives the same bytes in each run.
        new Random(1).NextBytes(noise.Pixels);
        byte[] whole = noise.EncodePng();
        foreach (byte[] damaged in (byte[][])[[], [1, 2, 3], whole[..20], whole[..(whole.Length / 2)], Huge(whole)])
            Assert.Contains("avatar.png", Assert.Throws<InvalidDataException>(() => Image.Decode(damaged, "avatar.png")).Message);

        // The width is in the 4 bytes at offset 16, and the header's CRC at offset 29.
        static byte[] Huge(byte[] png)
        {
            byte[] huge = [.. png];
            // The width becomes 0x7f000020, over two thousand million pixels, while the CRC still
            // belongs to the width of 32.
            huge[16] = 0x7f;
            return huge;
        }
    }
}
