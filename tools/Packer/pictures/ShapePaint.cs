using SkiaSharp;

namespace Packer;

/// <summary>Parses the 2D shapes of image recipes and map grounds, and the options that follow a shape's colour.</summary>
static class ShapePaint
{
    /// <summary>Reads "fill", "circle", "box" or "path". Null for a line of another kind.</summary>
    /// <param name="whole">What "fill" covers.</param>
    public static SKPath? Outline(string kind, ArgumentReader words, SKRect whole)
    {
        using var path = new SKPathBuilder();
        switch (kind)
        {
            case "fill":
                path.AddRoundRect(new SKRoundRect(whole, 0));
                break;
            case "circle":
                var center = words.Pair("the centre");
                path.AddCircle(center.X, center.Y, words.Number("the radius"));
                break;
            case "box":
                var box = Box(words);
                path.AddRoundRect(new SKRoundRect(box, words.Option("round") ? words.Number("the radius") : 0));
                break;
            case "path": return SKPath.ParseSvgPathData(words.Text("its steps")) ?? throw words.Error("the steps make no path; they are SVG path data in quotes");
            default: return null;
        }
        return path.Detach();
    }

    /// <summary>Reads a corner and a size.</summary>
    public static SKRect Box(ArgumentReader words)
    {
        var corner = words.Pair("the corner");
        var size = words.Pair("the size");
        return SKRect.Create(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>Reads the next option if it is a gradient ("to"), a blur ("soft") or a stroke ("line").</summary>
    public static bool TakeOption(ArgumentReader words, SKPaint paint, SKPath shape)
    {
        if (words.Option("to"))
        {
            var box = shape.Bounds;
            paint.Shader = SKShader.CreateLinearGradient(
                new(box.Left, box.Top), new(box.Left, box.Bottom),
                [paint.Color, PictureRecipe.ToSkia(words.Color("the lower colour"))], SKShaderTileMode.Clamp);
            paint.Color = paint.Color.WithAlpha(255);   // the paint's alpha would multiply the whole gradient
        }
        else if (words.Option("soft")) paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, words.Number("the softness"));
        else if (words.Option("line"))
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = words.Number("the width");
            paint.StrokeCap = SKStrokeCap.Round;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }
        else return false;
        return true;
    }
}
