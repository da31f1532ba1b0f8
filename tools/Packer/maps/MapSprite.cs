using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// The image of a prop on a 2D map. Rectangles are relative to its foot point. The image is rendered lazily, since most runs of the
/// packer rebuild no tile.
/// </summary>
/// <param name="Bounds">The image's rectangle, in pixels.</param>
/// <param name="Footprint">The ground that it blocks, in cells; empty for a prop that can be walked over.</param>
sealed record MapSprite(SKRectI Bounds, Lazy<SKImage> Picture, SKRect Footprint)
{
    /// <summary>Whether it occludes the characters behind it.</summary>
    public bool Occludes { get; init; } = true;
    /// <summary>False for a mask shape over something that is already in the ground image.</summary>
    public bool IsPainted { get; init; } = true;
    /// <summary>The cast shadow: an alpha image that is stretched over the rectangle.</summary>
    public (SKRect Bounds, Lazy<SKImage> Image)? Shadow { get; init; }

    /// <summary>Reads a line's image: "from FILE", or the shapes below the line.</summary>
    public static SKImage ReadPicture(SourceLine line, ArgumentReader words, BuildGraph graph, Palette palette)
    {
        byte[] file = words.Option("from") ? words.WholeImageFile(graph) : new PictureRecipe(graph, palette).Paint(line).EncodePng();
        return SKImage.FromEncodedData(file) ?? throw line.Error("the file is no picture");
    }

    /// <summary>Makes a mask-only sprite from an outline and a foot point, both in cells.</summary>
    public static MapSprite OfOutline(SKPath outline, SKPoint foot, int pixels)
    {
        outline.Transform(SKMatrix.CreateTranslation(-foot.X, -foot.Y).PostConcat(SKMatrix.CreateScale(pixels, pixels)));
        var bounds = SKRectI.Ceiling(outline.TightBounds, outwards: true);
        return new(bounds, new(() =>
        {
            using var surface = SKSurface.Create(new SKImageInfo(bounds.Width, bounds.Height));
            using var paint = new SKPaint { IsAntialias = true };
            surface.Canvas.Translate(-bounds.Left, -bounds.Top);
            surface.Canvas.DrawPath(outline, paint);
            return surface.Snapshot();
        }), SKRect.Empty) { IsPainted = false };
    }
}

/// <summary>A sprite on the map. Its foot point is in pixels from the top left.</summary>
readonly record struct PlacedSprite(MapSprite Sprite, SKPointI Foot)
{
    public SKRectI Bounds => SKRectI.Create(Sprite.Bounds.Location + new SKSizeI(Foot), Sprite.Bounds.Size);
}
