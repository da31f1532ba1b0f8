using System.Numerics;
using SkiaSharp;

namespace EbonEngine;

[Flags]
public enum FontStyle { Normal = 0, Bold = 1, Italic = 2 }

/// <summary>Rasterises and measures the glyphs of a TrueType or OpenType file. A collection uses its first face.</summary>
public sealed class FontFace : IDisposable
{
    readonly SKTypeface typeface;
    readonly SKFont font;
    /// <summary>The rasteriser emboldens light text and thins dark text; mid-grey gives the true coverage.</summary>
    readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.Gray };

    /// <summary>Throws <see cref="InvalidDataException"/>, naming the font, if the file is not a valid font.</summary>
    public FontFace(ReadOnlySpan<byte> file, string name)
    {
        using var data = SKData.CreateCopy(file);
        typeface = SKTypeface.FromData(data) ?? throw new InvalidDataException($"{name} is not a readable font.");
        font = new SKFont(typeface) { Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight };
    }

    public void Dispose()
    {
        paint.Dispose();
        font.Dispose();
        typeface.Dispose();
    }

    /// <summary>The file that the face was read from.</summary>
    public byte[] File
    {
        get
        {
            using var stream = typeface.OpenStream();
            byte[] bytes = new byte[stream.Length];
            stream.Read(bytes, bytes.Length);
            return bytes;
        }
    }

    public bool Has(int codePoint) => font.GetGlyph(codePoint) != 0;

    /// <summary>The distance between baselines, in pixels.</summary>
    public float LineHeight(int size)
    {
        font.Size = size;
        return font.Spacing;
    }

    /// <summary>The offset in pixels of the second character when it follows the first; negative moves it closer.</summary>
    public float Kerning(int first, int second, int size)
    {
        int[] offsets = typeface.GetKerningPairAdjustments([font.GetGlyph(first), font.GetGlyph(second)]);
        return offsets.Length == 0 ? 0 : (float)offsets[0] * size / typeface.UnitsPerEm;
    }

    /// <summary>A glyph's unhinted contours, flattened to line segments, in pixels from the pen position on the baseline (y up).</summary>
    public LineSegment[] Outline(int codePoint, int size, out float advance)
    {
        using var exact = new SKFont(typeface, size) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        ushort glyph = exact.GetGlyph(codePoint);
        advance = exact.GetGlyphWidths([glyph])[0];
        using var path = exact.GetGlyphPath(glyph);
        var segments = new List<LineSegment>();
        if (path is null) return [];
        // Merge overlapping strokes into one shape.
        using var body = path.Simplify() ?? new SKPath(path);
        using var steps = body.CreateRawIterator();
        Span<SKPoint> points = stackalloc SKPoint[4];
        Vector2 start = default, pen = default;
        for (var step = steps.Next(points); step != SKPathVerb.Done; step = steps.Next(points))
            switch (step)
            {
                case SKPathVerb.Move: start = pen = ToVector(points[0]); break;
                case SKPathVerb.Line: Add(ToVector(points[1])); break;
                case SKPathVerb.Quad or SKPathVerb.Conic: AddCurve(pen, ToVector(points[1]), ToVector(points[1]), ToVector(points[2]), isCubic: false); break;
                case SKPathVerb.Cubic: AddCurve(pen, ToVector(points[1]), ToVector(points[2]), ToVector(points[3]), isCubic: true); break;
                case SKPathVerb.Close: Add(start); break;
            }
        return [.. segments];

        static Vector2 ToVector(SKPoint point) => new(point.X, -point.Y);

        void Add(Vector2 next)
        {
            if (next != pen) segments.Add(new(pen, next));
            pen = next;
        }

        void AddCurve(Vector2 from, Vector2 first, Vector2 second, Vector2 to, bool isCubic)
        {
            const float piece = 0.5f;
            int pieces = Math.Clamp((int)MathF.Ceiling((Vector2.Distance(from, first) + Vector2.Distance(second, to)) / piece), 4, 64);
            for (int i = 1; i < pieces; i++)
            {
                float t = (float)i / pieces, rest = 1 - t;
                Add(isCubic ? rest * rest * rest * from + 3 * rest * rest * t * first + 3 * rest * t * t * second + t * t * t * to
                    : rest * rest * from + 2 * rest * t * first + t * t * to);
            }
            Add(to);
        }
    }

    /// <summary>
    /// The height of the middle of a character's outline above the baseline, as a fraction of the font size. Null for a character without one.
    /// </summary>
    public float? Middle(int codePoint)
    {
        if (!Has(codePoint)) return null;
        const int size = 1000;
        var outline = Outline(codePoint, size, out _);
        return outline.Length == 0 ? null : (outline.Max(static piece => piece.From.Y) + outline.Min(static piece => piece.From.Y)) / 2 / size;
    }

    /// <summary>Rasterises one glyph. Whitespace has an advance and no pixels.</summary>
    public GlyphImage Draw(int codePoint, int size, FontStyle style = FontStyle.Normal)
    {
        font.Size = size;
        font.Embolden = style.HasFlag(FontStyle.Bold);
        font.SkewX = style.HasFlag(FontStyle.Italic) ? -0.25f : 0;
        string text = char.ConvertFromUtf32(codePoint);
        float advance = font.MeasureText(text, out var box, paint);
        var area = SKRectI.Ceiling(box, outwards: true);
        if (area.IsEmpty) return new GlyphImage(0, 0, 0, 0, advance, []);

        byte[] pixels = new byte[area.Width * area.Height];
        unsafe
        {
            fixed (byte* target = pixels)
            {
                var info = new SKImageInfo(area.Width, area.Height, SKColorType.Alpha8);
                using var surface = SKSurface.Create(info, (nint)target, area.Width);
                surface.Canvas.Scale(1, -1, 0, area.Height / 2f);   // the first row is the bottom one
                surface.Canvas.DrawText(text, -area.Left, -area.Top, SKTextAlign.Left, font, paint);
            }
        }
        return new GlyphImage(area.Left, -area.Bottom, area.Width, area.Height, advance, pixels);
    }
}

/// <summary>A rasterised glyph: its box from the pen position on the baseline (y up) and its coverage per pixel, bottom row first.</summary>
public readonly record struct GlyphImage(int Left, int Bottom, int Width, int Height, float Advance, byte[] Coverage);
