using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>Records the drawing commands for the ground of a 2D map, in cell units, and marks the zones of its shapes.</summary>
/// <param name="pixels">Pixels per cell.</param>
sealed class MapGround(SKSize size, int pixels, MapGrid grid, BuildGraph graph, Palette palette) : IDisposable
{
    readonly SKPictureRecorder recorder = new();
    readonly Dictionary<string, SKShader> patterns = [];
    SKCanvas? canvas;

    SKRect Whole => SKRect.Create(size);
    SKCanvas Canvas => canvas ??= recorder.BeginRecording(Whole);

    /// <summary>Defines a tiling image that shapes can be filled with. It is drawn unscaled.</summary>
    public void AddPattern(SourceLine line, ArgumentReader words)
    {
        string name = words.Text("a name");
        using var image = MapSprite.ReadPicture(line, words, graph, palette);
        var shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat,
            new SKSamplingOptions(SKFilterMode.Linear), SKMatrix.CreateScale(1f / pixels, 1f / pixels));
        if (!patterns.TryAdd(name, shader)) throw line.Error($"there is a pattern '{name}' already");
    }

    public void Paint(SourceLine ground)
    {
        foreach (var line in ground.Children)
        {
            var words = new ArgumentReader(line, palette);
            if (line.Key == "picture") PaintPicture(words);
            else if (line.Key == "noise") PaintNoise(words);
            else PaintShape(line, words);
            words.End();
        }
    }

    /// <summary>Ends the recording. The result is in cell units.</summary>
    public SKPicture Finish()
    {
        _ = Canvas;   // begins the recording if nothing has been drawn
        return recorder.EndRecording();
    }

    public void Dispose() => recorder.Dispose();

    void PaintShape(SourceLine line, ArgumentReader words)
    {
        using var shape = ShapePaint.Outline(line.Key, words, Whole)
            ?? throw line.Error($"the ground has no '{line.Key}': fill, circle, box, path, noise, picture");
        using var paint = new SKPaint { IsAntialias = true };
        if (words.Option(patterns) is { } pattern) paint.Shader = pattern;
        else paint.Color = words.Option("none") ? SKColors.Transparent : PictureRecipe.ToSkia(words.Color("the colour or pattern"));

        var marks = new MapGrid.Marks();
        float roughness = 0;
        while (words.More)
            if (words.Option("rough")) roughness = words.Number("the depth");
            else if (words.Option("erase")) paint.BlendMode = SKBlendMode.DstOut;
            else if (!ShapePaint.TakeOption(words, paint, shape) && !marks.Take(words)) words.End();   // throws, since a word is left
        grid.Mark(shape, paint, marks);

        using var covered = paint.GetFillPath(shape, resScale: pixels) ?? new SKPath();
        paint.Style = SKPaintStyle.Fill;
        if (roughness > 0)
            paint.PathEffect = SKPathEffect.CreateCompose(SKPathEffect.CreateCorner(roughness * 2), SKPathEffect.CreateDiscrete(roughness * 3, roughness));
        // Apply the path effect now: applied while drawing, it would depend on each tile's clip and leave seams.
        using var outline = paint.GetFillPath(covered, resScale: pixels) ?? new SKPath();
        paint.PathEffect = null;
        Canvas.DrawPath(outline, paint);
    }

    /// <summary>Draws an image unscaled, at the map's top left corner unless a cell is given.</summary>
    void PaintPicture(ArgumentReader words)
    {
        using var image = SKImage.FromEncodedData(words.WholeImageFile(graph)) ?? throw words.Error("the file is no picture");
        var corner = words.More ? words.Pair("the corner") : default;
        Canvas.DrawImage(image, SKRect.Create(corner.X, corner.Y, (float)image.Width / pixels, (float)image.Height / pixels), SKSamplingOptions.Default);
    }

    /// <summary>Tints everything drawn so far with noise, to hide the repetition of patterns.</summary>
    void PaintNoise(ArgumentReader words)
    {
        using var paint = PictureRecipe.NoisePaint(words, size, seamless: false);
        paint.BlendMode = SKBlendMode.SrcATop;
        Canvas.DrawRect(Whole, paint);
    }
}
