using System.Numerics;
using System.Text;

namespace EbonEngine;

/// <summary>Builds SDF fonts from a font file. Meant for the packer: a character takes about a millisecond.</summary>
public static class SdfFontMaker
{
    const int InitialSide = 256, MaxSide = 4096, LastLatin = 0x24F;

    /// <param name="padding">The spread of the distance field in pixels, which limits outlines and shadows.</param>
    /// <param name="outlineWidth">The usual outline width in pixels; such outlines leave no specks between close strokes.</param>
    /// <returns>The font. Its material and the material's main texture must go into the same bundle.</returns>
    public static SdfFont Make(string name, FontFace face, string text, int pointSize, int padding, float outlineWidth = 0)
    {
        int[] codePoints = [.. text.EnumerateRunes().Select(static rune => rune.Value).Where(face.Has).Append(' ').Distinct().Order()];
        var atlas = new GlyphAtlas(name, InitialSide, MaxSide);
        var placed = new List<SdfCharacter>();
        foreach (int codePoint in codePoints)
        {
            var outline = face.Outline(codePoint, pointSize, out float advance);
            var (left, bottom, width, height) = BoxOf(outline);
            int x = 0, y = 0;
            if (width > 0)
            {
                var corner = new Vector2(left - padding, bottom - padding);
                for (int i = 0; i < outline.Length; i++) outline[i] = new(outline[i].From - corner, outline[i].To - corner);
                var (outerWidth, outerHeight) = (width + 2 * padding, height + 2 * padding);
                byte[] field = DistanceField.Compute(outline, padding, outlineWidth, outerWidth, outerHeight);
                while (!atlas.TryAdd(outerWidth, outerHeight, field, out x, out y))
                    if (!atlas.Grow()) throw new ArgumentException($"{name}: {codePoints.Length} characters of {pointSize} pixels fit on no texture.");
            }
            placed.Add(new SdfCharacter(codePoint, x + padding, y + padding, width, height, left, bottom + height, advance, Scale: 1, Channel: 1));
        }

        // Y is stored from the top, so it can be converted only once the atlas has its final height.
        var texture = atlas.Texture;
        SdfCharacter[] characters = [.. placed.Select(character => character with { Y = texture.Height - character.Y - character.Height })];
        var material = new Material(Engine.Current.Shaders.FindBuiltIn("Distance Text")) { Name = name, MainTexture = texture };
        material.Set("_GradientScale", padding);
        material.Set("_TextureWidth", texture.Width);
        material.Set("_TextureHeight", texture.Height);
        var metrics = new SdfFace(pointSize, Scale: 1, padding, texture.Width, texture.Height);
        return new SdfFont(metrics, characters, Kerning(face, codePoints, pointSize), material) { Name = name };
    }

    /// <summary>The bounds of an outline, rounded outwards to whole pixels.</summary>
    static (int Left, int Bottom, int Width, int Height) BoxOf(LineSegment[] outline)
    {
        if (outline.Length == 0) return default;
        var (low, high) = (outline[0].From, outline[0].From);
        foreach (var (from, _) in outline) (low, high) = (Vector2.Min(low, from), Vector2.Max(high, from));
        var (left, bottom) = ((int)MathF.Floor(low.X), (int)MathF.Floor(low.Y));
        return (left, bottom, (int)MathF.Ceiling(high.X) - left, (int)MathF.Ceiling(high.Y) - bottom);
    }

    static SdfKerning[] Kerning(FontFace face, int[] codePoints, int pointSize)
    {
        int[] latin = [.. codePoints.Where(static codePoint => codePoint is > ' ' and <= LastLatin)];
        return [.. from left in latin
                   from right in latin
                   let offset = face.Kerning(left, right, pointSize)
                   where offset != 0
                   select new SdfKerning(left, right, offset)];
    }
}
