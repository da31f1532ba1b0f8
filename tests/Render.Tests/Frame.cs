/*
 * Reads the pixels of a render texture, or of the window when the target is null, through a
 * texture of the same size. Of keeps them as an array, and the indexer, Difference and Expect work
 * on that array, so later drawing does not change a frame.
 */
using EbonEngine;

namespace Render.Tests;

/// <summary>The pixels of the window or of a render texture, counted from the lower left.</summary>
sealed record Frame(int Width, int Height, byte[] Pixels)
{
    public static Frame Of(RenderTexture? target)
    {
        var copy = new Texture(target?.Width ?? Screen.Width, target?.Height ?? Screen.Height);
        copy.ReadFrom(target);
        return new(copy.Width, copy.Height, copy.GetPixels().ToArray());
    }

    /// <summary>
    /// Rows are Width pixels long: in a frame 128 wide, (3, 2) is pixel 2 * 128 + 3 = 259.
    /// </summary>
    public Color32 this[int x, int y] => TextureFormat.Rgba32.Read(Pixels, y * Width + x) with { A = 255 };

    /// <summary>The largest difference of any colour channel.</summary>
    public int Difference(Frame other)
    {
        Assert.Equal((Width, Height), (other.Width, other.Height));
        int largest = 0;
        // Every fourth byte is alpha, which is left out.
        for (int i = 0; i < Pixels.Length; i++)
            if (i % 4 != 3) largest = Math.Max(largest, Math.Abs(Pixels[i] - other.Pixels[i]));
        return largest;
    }

    public void Expect(int x, int y, int red, int green, int blue, int tolerance = 2)
    {
        var color = this[x, y];
        bool close = Math.Abs(color.R - red) <= tolerance && Math.Abs(color.G - green) <= tolerance && Math.Abs(color.B - blue) <= tolerance;
        Assert.True(close, $"Pixel ({x}, {y}) is {color}, not ({red}, {green}, {blue}).");
    }
}
