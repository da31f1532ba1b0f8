using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// Packs images into rows of one atlas and records their rectangles. Transparent margins are trimmed. Around each image is a pixel of its
/// margin or, if it has none or is a rectangle, its extruded edge, so that filtering never samples a neighbour.
/// </summary>
static class AtlasPacker
{
    /// <summary>Pixels of margin or extruded edge around each image.</summary>
    const int Edge = 1;

    /// <summary>Null when the images do not fit into a square of the largest side.</summary>
    public static Image? Pack(List<(UISpriteData Record, Image Picture)> sprites, int largestSide)
    {
        foreach (var (record, picture) in sprites)
            if (!record.hasBorder) Trim(record, picture);

        var highestFirst = sprites.OrderByDescending(static sprite => sprite.Record.height).ToList();
        (int Width, int Height)? best = null;
        for (int width = 16; width <= largestSide; width *= 2)
            if (PlaceInRows(highestFirst, width) is var height && height <= largestSide
                && (best is null || width * height < best.Value.Width * best.Value.Height))
                best = (width, height);
        if (best is not { } size) return null;

        PlaceInRows(highestFirst, size.Width);   // again: the records have the places of the last width tried
        var sheet = new Image(size.Width, size.Height);
        foreach (var (record, picture) in sprites)
        {
            BleedColors(picture);
            Copy(picture, record, sheet);
        }
        return sheet;
    }

    /// <summary>Returns the total height, rounded up to a multiple of 4; int.MaxValue when an image is too wide.</summary>
    static int PlaceInRows(List<(UISpriteData Record, Image Picture)> sprites, int width)
    {
        int x = 0, y = 0, rowHeight = 0;
        foreach (var (record, _) in sprites)
        {
            int w = record.width + 2 * Edge, h = record.height + 2 * Edge;
            if (w > width) return int.MaxValue;
            if (x + w > width)
            {
                (x, y) = (0, y + rowHeight);
                rowHeight = 0;
            }
            (record.x, record.y) = (x + Edge, y + Edge);
            x += w;
            rowHeight = Math.Max(rowHeight, h);
        }
        return Math.Max(4, (y + rowHeight + 3) / 4 * 4);
    }

    /// <summary>Trims transparent rows and columns at the edges, and records them as padding.</summary>
    static void Trim(UISpriteData record, Image picture)
    {
        int left = picture.Width, top = picture.Height, right = 0, bottom = 0;
        for (int y = 0; y < picture.Height; y++)
            for (int x = 0; x < picture.Width; x++)
            {
                if (PixelAt(picture, x, y)[3] == 0) continue;
                (left, right) = (Math.Min(left, x), Math.Max(right, x + 1));
                (top, bottom) = (Math.Min(top, y), Math.Max(bottom, y + 1));
            }
        if (right == 0) return;   // a fully transparent image keeps its size
        record.SetPadding(left, picture.Height - bottom, picture.Width - right, top);
        record.SetRect(0, 0, right - left, bottom - top);
        record.keepsEdge = !IsRectangle(record, picture);
    }

    /// <summary>
    /// Its outermost pixels are about equally opaque. A rectangle has sharp edges however far it is enlarged, for instance as a bar or a line.
    /// </summary>
    static bool IsRectangle(UISpriteData record, Image picture)
    {
        int left = record.paddingLeft, top = record.paddingTop, right = left + record.width - 1, bottom = top + record.height - 1;
        int least = 255, most = 0;
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++)
            {
                if (x > left && x < right && y > top && y < bottom) continue;
                int alpha = PixelAt(picture, x, y)[3];
                least = Math.Min(least, alpha);
                most = Math.Max(most, alpha);
            }
        return most <= 2 * least;
    }

    static void Copy(Image picture, UISpriteData record, Image sheet)
    {
        var (left, right) = record.keepsEdge ? (0, picture.Width) : (record.paddingLeft, record.paddingLeft + record.width);
        var (top, bottom) = record.keepsEdge ? (0, picture.Height) : (record.paddingTop, record.paddingTop + record.height);
        for (int y = -Edge; y < record.height + Edge; y++)
            for (int x = -Edge; x < record.width + Edge; x++)
            {
                int fromX = Math.Clamp(record.paddingLeft + x, left, right - 1), fromY = Math.Clamp(record.paddingTop + y, top, bottom - 1);
                PixelAt(picture, fromX, fromY).CopyTo(PixelAt(sheet, record.x + x, record.y + y));
            }
    }

    /// <summary>
    /// Bleeds colour into the transparent pixels beside visible ones; filtered edges would darken otherwise. They get an alpha of 1,
    /// because encoders discard the colour of fully transparent pixels. One whose alpha is below 4 is as good as transparent: a painter has
    /// rounded its colour to almost nothing or full brightness.
    /// </summary>
    public static void BleedColors(Image sheet)
    {
        var before = new Image(sheet.Width, sheet.Height);
        sheet.Pixels.CopyTo(before.Pixels, 0);
        for (int y = 0; y < sheet.Height; y++)
            for (int x = 0; x < sheet.Width; x++)
            {
                if (PixelAt(before, x, y)[3] >= 4) continue;
                int red = 0, green = 0, blue = 0, weight = 0;
                for (int nearY = Math.Max(0, y - 1); nearY <= Math.Min(sheet.Height - 1, y + 1); nearY++)
                    for (int nearX = Math.Max(0, x - 1); nearX <= Math.Min(sheet.Width - 1, x + 1); nearX++)
                    {
                        var near = PixelAt(before, nearX, nearY);
                        red = red + near[0] * near[3];
                        green = green + near[1] * near[3];
                        blue = blue + near[2] * near[3];
                        weight = weight + near[3];
                    }
                if (weight == 0) continue;
                var pixel = PixelAt(sheet, x, y);
                pixel[0] = (byte)(red / weight);
                pixel[1] = (byte)(green / weight);
                pixel[2] = (byte)(blue / weight);
                pixel[3] = Math.Max(pixel[3], (byte)1);
            }
    }

    /// <summary>The RGBA bytes of a pixel, with the origin at the top left.</summary>
    static Span<byte> PixelAt(Image image, int x, int y) => image.Pixels.AsSpan(((image.Height - 1 - y) * image.Width + x) * 4, 4);
}
