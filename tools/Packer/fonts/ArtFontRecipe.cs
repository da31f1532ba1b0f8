/*
 * Turns the child lines of a font recipe into a bitmap font: a template object with the glyph
 * table, a material and one texture. Build collects a glyph bitmap for each character through
 * Picture or Draw, and Paint then packs them and fills the table and the texture together. The
 * bitmaps stay alive in the shared glyph list until Paint has copied them, and Build disposes of
 * them afterwards.
 */
using Client.Toolkit;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// Builds a bitmap font, such as one for damage numbers. Each child line names characters and the image or font file that they come
/// from.
/// </summary>
sealed class ArtFontRecipe(BuildGraph graph, Palette palette)
{
    const int Gap = 1, SheetWidth = 512;

    /// <param name="Left">Pixels from the pen position to the glyph's image; <paramref name="Top"/> counts from the top of the line.</param>
    readonly record struct Glyph(char Character, SKBitmap Picture, int Left, int Top, int Advance);

    public (string, EngineObject)[] Build(string name, SourceLine recipe, int size)
    {
        var letters = new List<Glyph>();
        foreach (var line in recipe.Children)
        {
            var words = new ArgumentReader(line, palette);
            switch (line.Key)
            {
                case "picture": letters.Add(Picture(words, size)); break;
                case "draw": letters.AddRange(Draw(words, size)); break;
                default: throw line.Error($"a font of painted characters has no '{line.Key}': picture, draw");
            }
            words.End();
        }
        // Paint takes the maximum width of the glyphs, which throws on an empty list.
        if (letters.Count == 0) throw recipe.Error("the font has no characters");
        // The table is looked up by character, so a second glyph would overwrite the first one's
        // entry and both images would be drawn at the same place.
        if (letters.GroupBy(static letter => letter.Character).FirstOrDefault(static same => same.Count() > 1) is { } twice)
            throw recipe.Error($"'{twice.Key}' is there twice");

        // A font "hit" gives the assets hit_bitmap, hit_bitmap_m and hit_bitmap_t.
        string asset = name + "_bitmap";
        var target = GameObject.NewTemplate(asset);
        var font = target.Add<UIFont>();
        var sheet = Paint(letters, font.bmFont);
        sheet.Name = asset + "_t";
        font.material = new Material(Engine.Current.Shaders.FindBuiltIn("Unlit/Transparent Colored")) { Name = asset + "_m", MainTexture = sheet };
        font.bmFont.charSize = size;
        foreach (var letter in letters) letter.Picture.Dispose();
        return [(asset, target), (asset + "_m", font.material), (sheet.Name, sheet)];
    }

    /// <summary>A glyph from an image file, centred vertically in the line. Its advance is its width.</summary>
    Glyph Picture(ArgumentReader words, int size)
    {
        string character = words.Text("the character");
        // Length counts UTF-16 units, so a character that needs a surrogate pair is rejected too.
        if (character.Length != 1) throw words.Error("each picture shows one character");
        var picture = SKBitmap.Decode(words.WholeImageFile(graph)) ?? throw words.Error("the file is no picture");
        // With size 40, a picture 30 high starts at 5; one 50 high starts at -5 and sticks out
        // equally above and below.
        return new(character[0], picture, 0, (size - picture.Height) / 2, picture.Width);
    }

    /// <summary>Glyphs rendered from a font file, with a colour or a vertical gradient and an optional outline.</summary>
    IEnumerable<Glyph> Draw(ArgumentReader words, int size)
    {
        string characters = words.Text("the characters");
        using var face = SKTypeface.FromData(SKData.CreateCopy(words.File(graph))) ?? throw words.Error("the file is not a font");
        using var font = new SKFont(face, size) { Hinting = SKFontHinting.None, Subpixel = true };
        using var fill = new SKPaint { IsAntialias = true };
        using var edge = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round };
        var upper = PictureRecipe.ToSkia(words.Color("the colour"));
        var lower = words.Option("to") ? PictureRecipe.ToSkia(words.Color("the lower colour")) : upper;
        if (words.Option("line"))
        {
            // The stroke is centred on the outline and the fill later covers its inner half, so a
            // width of 2 needs a stroke of 4 to show 2 pixels outside.
            edge.StrokeWidth = 2 * words.Number("the width");
            edge.Color = PictureRecipe.ToSkia(words.Color("the colour of the line"));
        }

        var letters = new List<Glyph>();
        // The baseline is where labels put it: a bracket is centred vertically in the line.
        font.MeasureText(")", out var bracket);
        // Top is negative above the baseline. For size 40 and a bracket from -30 to 8, the
        // baseline is at 31 and the bracket spans 1 to 39.
        float baseLine = (size - bracket.Top - bracket.Bottom) / 2;
        // The gradient runs from the top of the line to the baseline in glyph coordinates, so it
        // sits at the same height in each character. Clamping gives descenders the lower colour.
        fill.Shader = SKShader.CreateLinearGradient(new(0, -baseLine), new(0, 0), [upper, lower], SKShaderTileMode.Clamp);
        foreach (char character in characters)
        {
            ushort glyph = font.GetGlyph(character);
            // Glyph 0 is the font's placeholder for a missing character.
            if (glyph == 0) throw words.Error($"the font has no '{character}'");
            using var outline = font.GetGlyphPath(glyph) ?? new SKPath();
            var box = outline.Bounds;
            // Makes room for the half of the stroke that lies outside the outline.
            box.Inflate(edge.StrokeWidth / 2, edge.StrokeWidth / 2);
            var area = SKRectI.Ceiling(box, outwards: true);
            // A space has empty bounds, but a bitmap needs at least one pixel.
            var picture = new SKBitmap(Math.Max(1, area.Width), Math.Max(1, area.Height));
            using var canvas = new SKCanvas(picture);
            canvas.Translate(-area.Left, -area.Top);
            if (edge.StrokeWidth > 0) canvas.DrawPath(outline, edge);
            canvas.DrawPath(outline, fill);
            letters.Add(new(character, picture, area.Left, (int)MathF.Round(baseLine) + area.Top,
                (int)MathF.Round(font.GetGlyphWidths([glyph])[0] + edge.StrokeWidth / 2)));
        }
        return letters;
    }

    /// <summary>Packs all glyphs into one texture, row by row, and records them in the font's table.</summary>
    static Texture Paint(List<Glyph> letters, BMFont table)
    {
        int x = Gap, y = Gap, row = 0, width = Math.Max(SheetWidth, letters.Max(static letter => letter.Picture.Width) + 2 * Gap);
        // Tallest first, so that the glyphs in a row have similar heights and little space is
        // lost.
        foreach (var (character, picture, left, top, advance) in letters.OrderByDescending(static letter => letter.Picture.Height))
        {
            // At x = 500 in a sheet 512 wide, a glyph of 12 needs 513 and moves to the next row.
            // The sheet is at least as wide as the widest glyph with both gaps, so a glyph at the
            // start of a row fits.
            if (x + picture.Width + Gap > width)
            {
                (x, y) = (Gap, y + row + Gap);
                row = 0;
            }
            var glyph = table.GetGlyph(character, createIfMissing: true)!;
            glyph.x = x;
            glyph.y = y;
            glyph.width = picture.Width;
            glyph.height = picture.Height;
            glyph.offsetX = left;
            glyph.offsetY = top;
            glyph.advance = advance;
            x += picture.Width + Gap;
            row = Math.Max(row, picture.Height);
        }
        (table.texWidth, table.texHeight) = (width, y + row + Gap);

        // The height is known only after the last row, so drawing needs a second pass, which reads
        // the positions back from the table.
        using var sheet = new SKBitmap(table.texWidth, table.texHeight);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear();
        foreach (var letter in letters)
            if (table.GetGlyph(letter.Character) is { } glyph) canvas.DrawBitmap(letter.Picture, glyph.x, glyph.y, SKSamplingOptions.Default);
        using var file = sheet.Encode(SKEncodedImageFormat.Png, 0);
        var image = Image.Decode(file.Span, "the characters");
        AtlasPacker.BleedColors(image);
        var texture = new Texture(image.Width, image.Height);
        texture.SetPixels(image.Pixels);
        return texture;
    }
}
