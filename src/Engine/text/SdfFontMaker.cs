using System.Text;

namespace EbonEngine;

/// <summary>Makes distance fonts from outlines. Meant for the packer: a character takes about a millisecond.</summary>
public static class SdfFontMaker
{
    /// <summary>Characters are drawn so many times larger than they are kept.</summary>
    const int Detail = 8;
    const int FirstSide = 256, LongestSide = 4096, LastLatin = 0x24F;

    /// <param name="padding">How far the distances reach, in pixels: room for outlines and shadows.</param>
    /// <returns>The font; its material and the material's main texture go into the same bundle.</returns>
    public static SdfFont Make(string name, FontFace face, string text, int pointSize, int padding)
    {
        int[] codePoints = [.. text.EnumerateRunes().Select(static rune => rune.Value).Where(face.Has).Append(' ').Distinct().Order()];
        var atlas = new GlyphAtlas(name, FirstSide, LongestSide);
        var placed = new List<SdfCharacter>();
        foreach (int codePoint in codePoints)
        {
            var large = face.Draw(codePoint, pointSize * Detail);
            var (left, bottom) = ((int)MathF.Floor((float)large.Left / Detail), (int)MathF.Floor((float)large.Bottom / Detail));
            var shift = (X: large.Left - left * Detail, Y: large.Bottom - bottom * Detail);
            var (width, height) = ((shift.X + large.Width + Detail - 1) / Detail, (shift.Y + large.Height + Detail - 1) / Detail);
            int x = 0, y = 0;
            if (large.Width > 0)
            {
                var (outerWidth, outerHeight) = (width + 2 * padding, height + 2 * padding);
                byte[] field = DistanceField.Compute(large, Detail, padding, shift, outerWidth, outerHeight);
                while (!atlas.TryAdd(outerWidth, outerHeight, field, out x, out y))
                    if (!atlas.Grow()) throw new ArgumentException($"{name}: {codePoints.Length} characters of {pointSize} pixels fit on no texture.");
            }
            placed.Add(new SdfCharacter(codePoint, x + padding, y + padding, width, height, left, bottom + height, large.Advance / Detail, 1, 1));
        }

        // Only now is it known how high the atlas has become, from whose top the places count.
        var texture = atlas.Texture;
        SdfCharacter[] characters = [.. placed.Select(character => character with { Y = texture.Height - character.Y - character.Height })];
        var material = new Material(Shader.Find("Distance Text")) { Name = name, MainTexture = texture };
        material.Set("_GradientScale", padding);
        material.Set("_TextureWidth", texture.Width);
        material.Set("_TextureHeight", texture.Height);
        return new SdfFont(new SdfFace(pointSize, 1, padding, texture.Width, texture.Height), characters, Kerning(face, codePoints, pointSize), material) { Name = name };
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
