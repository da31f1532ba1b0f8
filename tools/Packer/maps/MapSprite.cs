using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// The look of something that stands on a 2D map. Rectangles count from its foot. Its pixels are made when a tile first needs
/// them, since most runs of the packer make no tile.
/// </summary>
/// <param name="Bounds">Of the picture, in pixels.</param>
/// <param name="Footprint">The ground that it takes up, in cells; empty for something that is walked over.</param>
sealed record MapSprite(SKRectI Bounds, Lazy<SKImage> Picture, SKRect Footprint)
{
    /// <summary>Figures behind it are hidden.</summary>
    public bool Hides { get; init; } = true;
    /// <summary>False for a mere outline of something that is part of the ground's picture.</summary>
    public bool IsPainted { get; init; } = true;
    /// <summary>What it throws on the ground, as an alpha image to be stretched over the rectangle.</summary>
    public (SKRect Bounds, Lazy<SKImage> Image)? Shadow { get; init; }

    /// <summary>A line's picture: "from FILE", or the shapes below it.</summary>
    public static SKImage ReadPicture(SourceLine line, Words words, Workshop workshop, Palette palette)
    {
        byte[] file = words.Option("from") ? words.File(workshop) : new PictureRecipe(workshop, palette).Paint(line).EncodePng();
        return SKImage.FromEncodedData(file) ?? throw line.Error("the file is no picture");
    }

    /// <summary>An outline in cells as a sprite with its foot at the given place.</summary>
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

/// <summary>A sprite at its place on the map: its foot, in pixels from the top left.</summary>
readonly record struct PlacedSprite(MapSprite Sprite, SKPointI Foot)
{
    public SKRectI Bounds => SKRectI.Create(Sprite.Bounds.Location + new SKSizeI(Foot), Sprite.Bounds.Size);
}
