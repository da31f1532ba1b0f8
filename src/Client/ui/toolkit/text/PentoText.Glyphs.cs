using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Glyph geometry and advances for each kind of font.
public partial struct PentoText
{
    /// <summary>Half as wide as a space, from which it is derived.</summary>
    const char thinSpace = '\u2009';
    const float perspectiveScale = 0.1f;

    /// <summary>The shared instance that <see cref="GetGlyph"/> fills.</summary>
    public static readonly GlyphInfo glyph = new();

    public static bool IsSpace(int ch) => ch is ' ' or (>= 0x2009 and <= 0x200B);

    /// <summary>The bitmap font's image symbol at this index.</summary>
    public readonly BMSymbol? GetSymbol(string text, int index, int textLength) => bitmapFont.OrNull()?.MatchSymbol(text, index, textLength);

    /// <summary>A surrogate pair counts at its first half; the second has no glyph.</summary>
    internal static int CodePointAt(string text, int index) =>
        char.IsHighSurrogate(text[index]) && index + 1 < text.Length && char.IsLowSurrogate(text[index + 1])
            ? char.ConvertToUtf32(text[index], text[index + 1]) : text[index];

    /// <summary>The advance; 0 for a character that the font lacks.</summary>
    /// <param name="prev">The character before it on the line; 0 for none.</param>
    public readonly float GetGlyphWidth(int ch, int prev) => GetUnscaledWidth(ch, prev, isBold: false) * fontScale;

    readonly float GetUnscaledWidth(int ch, int prev, bool isBold)
    {
        if (bitmapFont != null) return bitmapFont.isUsingSDF ? GetSdfWidth(bitmapFont, ch, prev, isBold) : GetBitmapWidth(bitmapFont, ch, prev);
        return dynamicFont != null && dynamicFont.TryGetCharacter(ch, finalSize, fontStyle, out var info) ? info.Advance * pixelDensity : 0;
    }

    /// <summary>With no character before it, a thin space is as wide as a whole one here, unlike in <see cref="GetBitmapGlyph"/>.</summary>
    static float GetBitmapWidth(UIFont font, int ch, int prev)
    {
        if (font.bmFont.GetGlyph(WithoutThinSpace(ch)) is not { } found) return 0;
        return prev == 0 ? found.advance : (ch == thinSpace ? found.advance >> 1 : found.advance) + found.GetKerning(prev);
    }

    /// <summary>Rounds kerning up, unlike <see cref="GetSdfGlyph"/>: a text may be narrower than measured.</summary>
    readonly float GetSdfWidth(UIFont font, int ch, int prev, bool isBold)
    {
        if (!font.sdfFontAsset!.TryGetCharacter(WithoutThinSpace(ch), out SdfCharacter found)) return 0;
        float width = AdvanceOf(found, ch, isBold);
        if (prev != 0 && font.enableKerning) width += MathF.Ceiling(font.sdfFontAsset.GetKerning(prev, ch));
        return width;
    }

    readonly float AdvanceOf(in SdfCharacter character, int ch, bool isBold)
    {
        float advance = character.XAdvance * UILabelSDFExt.advanceCorrection;
        if (ch is ' ' or thinSpace) advance *= UILabelSDFExt.sdfSpaceMultiplier;
        if (isBold && boldUseShader || effectStyle != UILabel.Effect.None) advance *= UILabelSDFExt.effect_advance;
        return ch == thinSpace ? advance / 2 : advance;
    }

    static int WithoutThinSpace(int ch) => ch == thinSpace ? ' ' : ch;

    /// <summary>Null for a character that the font lacks.</summary>
    /// <param name="baseline">See <see cref="FindBaseline"/>.</param>
    internal readonly GlyphInfo? GetGlyph(int ch, int prev, bool isBold, float baseline)
    {
        if (bitmapFont != null) return bitmapFont.isUsingSDF ? GetSdfGlyph(bitmapFont, ch, prev, isBold) : GetBitmapGlyph(bitmapFont, ch, prev);
        return dynamicFont == null ? null : GetDynamicGlyph(dynamicFont, ch, baseline);
    }

    readonly GlyphInfo? GetDynamicGlyph(Font font, int ch, float baseline)
    {
        if (!font.TryGetCharacter(ch, finalSize, fontStyle, out var info)) return null;
        glyph.v0 = new(MathF.Round(info.Left), MathF.Round(info.Bottom - baseline));
        glyph.v1 = new(MathF.Round(info.Right), MathF.Round(info.Top - baseline));
        glyph.u0 = info.UvBottomLeft;
        glyph.u1 = info.UvTopLeft;
        glyph.u2 = info.UvTopRight;
        glyph.u3 = info.UvBottomRight;
        glyph.advance = info.Advance;
        glyph.channel = glyph.fontChannel = 0;
        ClearSdfParameters();
        Scale(fontScale * pixelDensity);
        return glyph;
    }

    readonly GlyphInfo? GetBitmapGlyph(UIFont font, int ch, int prev)
    {
        if (font.bmFont.GetGlyph(WithoutThinSpace(ch)) is not { } found) return null;
        int kerning = prev == 0 ? 0 : found.GetKerning(prev);
        glyph.v0 = new(found.offsetX + kerning, -found.offsetY - found.height);
        glyph.v1 = new(glyph.v0.X + found.width, -found.offsetY);
        SetGlyphUVs(new(found.x, found.y + found.height), new(found.x + found.width, found.y));
        glyph.advance = (ch == thinSpace ? found.advance >> 1 : found.advance) + kerning;
        glyph.channel = found.channel;
        glyph.fontChannel = found.fontChannel;
        ClearSdfParameters();
        Scale(fontScale);
        return glyph;
    }

    readonly GlyphInfo? GetSdfGlyph(UIFont font, int ch, int prev, bool isBold)
    {
        var asset = font.sdfFontAsset!;
        if (!asset.TryGetCharacter(WithoutThinSpace(ch), out SdfCharacter found)) return null;
        var face = asset.Face;
        float kerning = prev != 0 && font.enableKerning ? asset.GetKerning(prev, ch) : 0;
        // Padding for outline and shadow, which the font texture has around each glyph too.
        float around = curSDFMat == null || found.Width == 0 ? 0 : 1 + UILabel.GetStylePadding(face, isBold && boldUseShader, effectStyle);
        float scale = SdfScale(face), down = BaseLine(scale);
        // Kerning offsets the glyph as well as the advance.
        glyph.v0.X = scale * (found.XOffset - around) * found.Scale + kerning;
        glyph.v1.Y = scale * (found.YOffset + around) * found.Scale;
        glyph.v1.X = glyph.v0.X + scale * (found.Width + 2 * around) * found.Scale;
        glyph.v0.Y = glyph.v1.Y - scale * (found.Height + 2 * around) * found.Scale - down;
        glyph.v1.Y -= down;

        var atlas = new Vector2(face.AtlasWidth, face.AtlasHeight);
        var upperLeft = new Vector2(found.X - around, found.Y - around) / atlas;
        var lowerRight = new Vector2(found.X + found.Width + around, found.Y + found.Height + around) / atlas;
        SetGlyphUVs(new(upperLeft.X, 1 - lowerRight.Y), new(lowerRight.X, 1 - upperLeft.Y));

        float size = scale * MathF.Max(lblFontSize, 16) * UILabelSDFExt.uv2ScaleCorrection;
        // For the shader, a negative size means bold. The effect colour's stream has no alpha, so the channel's fraction carries (1 - alpha) / 2.
        float clear = effectStyle == UILabel.Effect.None ? 0 : (1 - Math.Clamp(effectColor.A, 0.01f, 1)) / 2;
        glyph.uv0 = glyph.uv1 = glyph.uv2 = glyph.uv3 = new(found.Channel - 1 + clear, isBold ? -size : size);
        glyph.advance = kerning + AdvanceOf(found, ch, isBold);
        glyph.channel = 15;   // all
        glyph.fontChannel = found.Channel - 1;
        Scale(fontScale);
        return glyph;
    }

    readonly float SdfScale(in SdfFace face) =>
        (uiCamera?.cachedCamera is { Orthographic: false } ? perspectiveScale : 1) * fontSize / face.PointSize * face.Scale;

    /// <summary>The distance from the top of the line to an SDF font's baseline.</summary>
    /// <remarks>The square is intended: packages set the correction as a factor of this sum.</remarks>
    static float BaseLine(float scale) => (scale + scale * scale) * UILabelSDFExt.baselineCorrection;

    /// <summary>The offset that puts the current SDF font's baseline on a whole pixel.</summary>
    internal readonly float BaseLineShift()
    {
        if (bitmapFont.OrNull()?.sdfFontAsset.OrNull() is not { } asset) return 0;
        float baseLine = BaseLine(SdfScale(asset.Face)) * fontScale;
        return baseLine - MathF.Round(baseLine);
    }

    internal static void SetGlyphUVs(Vector2 lowerLeft, Vector2 upperRight)
    {
        glyph.u0 = lowerLeft;
        glyph.u2 = upperRight;
        glyph.u1 = new(lowerLeft.X, upperRight.Y);
        glyph.u3 = new(upperRight.X, lowerLeft.Y);
    }

    internal static void ClearSdfParameters() => glyph.uv0 = glyph.uv1 = glyph.uv2 = glyph.uv3 = default;

    static void Scale(float factor)
    {
        if (factor == 1) return;
        glyph.v0 *= factor;
        glyph.v1 *= factor;
        glyph.advance *= factor;
    }
}
