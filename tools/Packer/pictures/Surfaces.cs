/*
 * Copies a Skia surface into an engine image one row at a time, converting to straight alpha on
 * the way.
 */
using EbonEngine;
using SkiaSharp;

namespace Packer;

static class Surfaces
{
    /// <summary>Copies the pixels. The engine's images begin with the bottom row.</summary>
    public static unsafe Image ToImage(this SKSurface surface)
    {
        using var pixels = surface.PeekPixels();
        var image = new Image(pixels.Width, pixels.Height);
        int rowBytes = image.Width * 4;
        var row = new SKImageInfo(image.Width, 1, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        // Rows are read singly so that their order can be reversed: with a height of 4, y = 0 goes
        // to row 3.
        fixed (byte* bytes = image.Pixels)
            for (int y = 0; y < image.Height; y++)
                pixels.ReadPixels(row, (nint)(bytes + (image.Height - 1 - y) * rowBytes), rowBytes, 0, y);
        return image;
    }
}
