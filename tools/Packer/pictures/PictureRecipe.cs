using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// Paints a picture by a recipe: "size", then one shape a line, each over those before. Places count in pixels from
/// the top left.
/// </summary>
sealed class PictureRecipe(Workshop workshop, Palette palette)
{
    public Image Paint(SourceLine recipe) => Paint(recipe.Children, recipe.File) ?? throw recipe.Error("the picture lacks a size");

    /// <summary>Paints a source file whose top lines are the recipe.</summary>
    public Image PaintFile(string source) =>
        Paint(SourceLine.Parse(workshop.ReadText(source), source), source) ?? throw new SourceError(source, 1, "the picture lacks a size");

    /// <summary>Null for a recipe without lines.</summary>
    Image? Paint(IEnumerable<SourceLine> lines, string file)
    {
        SKSurface? surface = null;
        try
        {
            foreach (var line in lines)
            {
                var words = new Words(line, palette);
                if (line.Key == "size")
                {
                    if (surface is not null) throw line.Error("the size has been given already");
                    surface = SKSurface.Create(new SKImageInfo(
                        words.Whole("the width", 1, 4096), words.Whole("the height", 1, 4096), SKColorType.Rgba8888, SKAlphaType.Premul));
                }
                else Draw(surface?.Canvas ?? throw line.Error("'size' must come first"), line, words);
                words.End();
            }
            if (surface is null) return null;
            using var snapshot = surface.Snapshot();
            using var data = snapshot.Encode(SKEncodedImageFormat.Png, 0);
            return Image.Decode(data.Span, file);
        }
        finally { surface?.Dispose(); }
    }

    void Draw(SKCanvas canvas, SourceLine line, Words words)
    {
        var area = canvas.DeviceClipBounds;
        switch (line.Key)
        {
            case "fill": Shape(canvas, words, Rectangle(SKRect.Create(area.Width, area.Height), 0)); break;
            case "circle":
                var (center, radius) = (words.Pair("the centre"), words.Number("the radius"));
                using (var circle = new SKPathBuilder())
                {
                    circle.AddCircle(center.X, center.Y, radius);
                    Shape(canvas, words, circle.Detach());
                }
                break;
            case "box":
                var (corner, size) = (words.Pair("the corner"), words.Pair("the size"));
                float round = words.Option("round") ? words.Number("the radius") : 0;
                Shape(canvas, words, Rectangle(SKRect.Create(corner.X, corner.Y, size.X, size.Y), round));
                break;
            case "path":
                Shape(canvas, words, SKPath.ParseSvgPathData(words.Text("its steps")) ?? throw line.Error("the steps make no path"));
                break;
            case "noise": Noise(canvas, area, words); break;
            case "picture": Picture(canvas, words); break;
            default: throw line.Error($"there is no shape '{line.Key}': fill, circle, box, path, noise, picture");
        }
    }

    /// <summary>Fills a shape with a colour, or with a run of colours from top to bottom, or draws its outline.</summary>
    static void Shape(SKCanvas canvas, Words words, SKPath shape)
    {
        using (shape)
        {
            var color = ToSkia(words.Color("the colour"));
            using var paint = new SKPaint { IsAntialias = true, Color = color };
            while (true)
            {
                if (words.Option("to"))
                {
                    var box = shape.Bounds;
                    paint.Shader = SKShader.CreateLinearGradient(
                        new(box.Left, box.Top), new(box.Left, box.Bottom), [color, ToSkia(words.Color("the lower colour"))], SKShaderTileMode.Clamp);
                }
                else if (words.Option("soft")) paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, words.Number("the softness"));
                else if (words.Option("line"))
                {
                    (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, words.Number("the width"));
                    (paint.StrokeCap, paint.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
                }
                else break;
            }
            canvas.DrawPath(shape, paint);
        }
    }

    /// <summary>Clouds that cover the picture without a seam.</summary>
    static void Noise(SKCanvas canvas, SKRectI area, Words words)
    {
        var color = ToSkia(words.Color("the colour"));
        int grains = words.Whole("the number of grains", 1, 256);
        float seed = words.Option("seed") ? words.Number("the seed") : 0;
        var frequency = new SKPoint((float)grains / area.Width, (float)grains / area.Height);
        using var clouds = SKShader.CreatePerlinNoiseFractalNoise(frequency.X, frequency.Y, 4, seed, new SKSizeI(area.Width, area.Height));
        // The noise's red becomes how much of the colour is seen.
        using var filter = SKColorFilter.CreateColorMatrix(
            [0, 0, 0, 0, color.Red / 255f, 0, 0, 0, 0, color.Green / 255f, 0, 0, 0, 0, color.Blue / 255f, color.Alpha / 255f * 2, 0, 0, 0, -color.Alpha / 255f * 0.5f]);
        using var paint = new SKPaint { Shader = clouds, ColorFilter = filter };
        canvas.DrawPaint(paint);
    }

    void Picture(SKCanvas canvas, Words words)
    {
        using var image = SKImage.FromEncodedData(words.File(workshop)) ?? throw words.Error("the file is no picture");
        var corner = words.Pair("the corner");
        canvas.DrawImage(image, corner.X, corner.Y, SKSamplingOptions.Default);
    }

    static SKPath Rectangle(SKRect box, float round)
    {
        using var path = new SKPathBuilder();
        path.AddRoundRect(new SKRoundRect(box, round));
        return path.Detach();
    }

    internal static SKColor ToSkia(Color32 color) => new(color.R, color.G, color.B, color.A);
}
