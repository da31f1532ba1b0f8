using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>Renders an image from a recipe: "size", then one shape per line, drawn in order. Coordinates are pixels from the top left.</summary>
sealed class PictureRecipe(BuildGraph graph, Palette palette)
{
    public Image Paint(SourceLine recipe) => Paint(recipe.Children) ?? throw recipe.Error("the picture lacks a size");

    /// <summary>Renders a source file whose top-level lines are the recipe.</summary>
    public Image PaintFile(string source)
    {
        var lines = SourceLine.Parse(graph.ReadText(source), source);
        var image = Paint(lines) ?? throw new SourceError(source, 1, "the picture lacks a size");
        foreach (var line in lines) line.CheckRead();
        if (source.StartsWith("files/resources/", StringComparison.Ordinal)) AtlasPacker.BleedColors(image);
        return image;
    }

    /// <summary>Null for a recipe without lines.</summary>
    Image? Paint(IEnumerable<SourceLine> lines)
    {
        SKSurface? surface = null;
        try
        {
            foreach (var line in lines)
            {
                var words = new ArgumentReader(line, palette);
                if (line.Key == "size")
                {
                    if (surface is not null) throw line.Error("the size has been given already");
                    surface = SKSurface.Create(new SKImageInfo(
                        words.Integer("the width", 1, 4096), words.Integer("the height", 1, 4096), SKColorType.Rgba8888, SKAlphaType.Premul));
                }
                else Draw(surface?.Canvas ?? throw line.Error("'size' must come first"), line, words);
                words.End();
            }
            return surface?.ToImage();
        }
        finally { surface?.Dispose(); }
    }

    void Draw(SKCanvas canvas, SourceLine line, ArgumentReader words)
    {
        var area = canvas.DeviceClipBounds;
        switch (line.Key)
        {
            case "noise":
                using (var clouds = NoisePaint(words, area.Size, seamless: true)) canvas.DrawPaint(clouds);
                break;
            case "specks": Patterns.Specks(canvas, area, words); break;
            case "stones": Patterns.Stones(canvas, area, words); break;
            case "picture": Picture(canvas, words); break;
            default: Shape(canvas, line, words); break;
        }
    }

    /// <summary>Fills a shape with a colour or a vertical gradient, or strokes its outline.</summary>
    static void Shape(SKCanvas canvas, SourceLine line, ArgumentReader words)
    {
        using var shape = ShapePaint.Outline(line.Key, words, canvas.DeviceClipBounds)
            ?? throw line.Error($"there is no shape '{line.Key}': fill, circle, box, path, noise, specks, stones, picture");
        using var paint = new SKPaint { IsAntialias = true, Color = ToSkia(words.Color("the colour")) };
        while (ShapePaint.TakeOption(words, paint, shape)) { }
        canvas.DrawPath(shape, paint);
    }

    /// <summary>
    /// Fractal noise with the given number of periods across the area. Seamless noise tiles with the area; otherwise it is isotropic.
    /// </summary>
    internal static SKPaint NoisePaint(ArgumentReader words, SKSize area, bool seamless)
    {
        var color = ToSkia(words.Color("the colour"));
        int grains = words.Integer("the number of grains", 1, 256);
        float seed = words.Option("seed") ? words.Number("the seed") : 0;
        using var clouds = seamless
            ? SKShader.CreatePerlinNoiseFractalNoise(grains / area.Width, grains / area.Height, 4, seed, area.ToSizeI())
            : SKShader.CreatePerlinNoiseFractalNoise(grains / area.Width, grains / area.Width, 4, seed);
        // The noise's red channel becomes the colour's alpha.
        using var filter = SKColorFilter.CreateColorMatrix(
        [
            0, 0, 0, 0, color.Red / 255f,
            0, 0, 0, 0, color.Green / 255f,
            0, 0, 0, 0, color.Blue / 255f,
            color.Alpha / 255f * 2, 0, 0, 0, -color.Alpha / 255f * 0.5f,
        ]);
        return new SKPaint { Shader = clouds, ColorFilter = filter };
    }

    void Picture(SKCanvas canvas, ArgumentReader words)
    {
        using var image = SKImage.FromEncodedData(words.WholeImageFile(graph)) ?? throw words.Error("the file is no picture");
        var corner = words.Pair("the corner");
        canvas.DrawImage(image, corner.X, corner.Y, SKSamplingOptions.Default);
    }

    internal static SKColor ToSkia(Color32 color) => new(color.R, color.G, color.B, color.A);
}
