using SkiaSharp;

namespace Packer;

/// <summary>The settings of a map source. They apply to the whole map, wherever their lines are.</summary>
sealed class MapSettings
{
    public static readonly string[] Keys = ["size", "battle", "pixels", "tile", "quality", "tilt", "cover"];

    /// <summary>The client refuses images with more pixels than a square of this side.</summary>
    public const int LargestImage = 1024;
    static readonly SKSize battleSize = new(35.5625f, 20);

    /// <summary>In cells, which are world units.</summary>
    public SKSize Size { get; }
    /// <summary>In cells. A battle scene is one tile.</summary>
    public SKSize TileSize { get; } = new(16, 16);
    /// <summary>Pixels per cell, along one side.</summary>
    public int Pixels { get; } = 32;
    /// <summary>The WebP quality of the tiles; null is lossless.</summary>
    public int? Quality { get; }
    /// <summary>The tilt that the game gives its characters, in degrees.</summary>
    public float Tilt { get; } = 60;
    /// <summary>The opacity of masks, from 0.3 to 1.</summary>
    public float Cover { get; } = 0.8f;

    public MapSettings(string source, IEnumerable<SourceLine> lines, Palette palette)
    {
        foreach (var line in lines.Where(static line => Keys.Contains(line.Key)))
        {
            var words = new ArgumentReader(line, palette);
            switch (line.Key)
            {
                case "size": Size = new(words.Integer("the width", 1, 2048), words.Integer("the height", 1, 2048)); break;
                case "battle": Size = TileSize = battleSize; break;
                case "pixels": Pixels = words.Integer("the pixels of a cell", 1, 256); break;
                case "tile": TileSize = Square(words.Integer("the size of a tile", 1, 256)); break;
                case "quality": Quality = words.Integer("the quality", 1, 100); break;
                case "tilt": Tilt = words.Integer("the tilt", 20, 80); break;
                case "cover":
                    Cover = words.Number("the part");
                    if (Cover is < 0.3f or > 1) throw line.Error("the opacity must be between 0.3 and 1");
                    break;
            }
            words.End();
        }
        if (Size.IsEmpty) throw new SourceError(source, 1, "the map lacks a 'size', or the line 'battle'");
        if ((long)TilePixels.Width * TilePixels.Height > LargestImage * LargestImage)
            throw new SourceError(source, 0,
                $"a tile of {TilePixels.Width} by {TilePixels.Height} pixels is more than the client decodes: {LargestImage} by {LargestImage}");
    }

    static SKSize Square(int side) => new(side, side);

    public SKSizeI TilePixels => new((int)MathF.Round(TileSize.Width * Pixels), (int)MathF.Round(TileSize.Height * Pixels));
    public int Columns => (int)MathF.Ceiling(Size.Width / TileSize.Width);
    public int Rows => (int)MathF.Ceiling(Size.Height / TileSize.Height);

    /// <summary>The tile's rectangle on the map, in pixels.</summary>
    public SKRectI AreaOf(int column, int row) => SKRectI.Create(new(column * TilePixels.Width, row * TilePixels.Height), TilePixels);
}
