using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Text as quads, four corners each: lower left, upper left, upper right, lower right.
public static partial class PentoText
{
    const float subLowered = 0.4f, supRaised = 0.05f, slant = 0.1f;
    /// <summary>The offsets of the four copies that fake bold when the shader does not.</summary>
    static readonly Vector2[] mBoldOffset = [new(-0.25f, 0), new(0.25f, 0), new(0, -0.25f), new(0, 0.25f)];

    /// <summary>The colours of the current character at its lower and upper corners.</summary>
    static Color32 s_c0, s_c1;
    /// <summary>Markup changed the alpha of the text that was printed last.</summary>
    internal static bool printedAlphaCode { get; private set; }

    /// <summary>The caller's vertex streams. Those for the SDF shader may be null.</summary>
    readonly ref struct Quads(
        BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols, BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals)
    {
        public void Reserve(int quads)
        {
            Room(verts, quads * 4);
            Room(uvs, quads * 4);
            Room(cols, quads * 4);
            if (uv2s is not null) Room(uv2s, quads * 4);
            if (uv3s is not null) Room(uv3s, quads * 4);
            if (normals is not null) Room(normals, quads * 4);
        }

        /// <summary>Free elements after the end of the list, which grows if it has to.</summary>
        static Span<T> Room<T>(BetterList<T> list, int count)
        {
            if (list.buffer is null || list.buffer.Length - list.size < count) list.AllocateMoreWithSize(list.size + count);
            return list.buffer.AsSpan(list.size, count);
        }

        static void Add<T>(BetterList<T> list, T first, T second, T third, T fourth)
        {
            var corners = Room(list, 4);
            corners[0] = first;
            corners[1] = second;
            corners[2] = third;
            corners[3] = fourth;
            list.size += 4;
        }

        /// <param name="shear">The italic shear: upper corners move right by this much, lower ones left.</param>
        public void Add(Vector2 lowerLeft, Vector2 upperRight, float shear = 0)
        {
            Add(verts, new(lowerLeft.X - shear, lowerLeft.Y, 0), new(lowerLeft.X + shear, upperRight.Y, 0),
                new(upperRight.X + shear, upperRight.Y, 0), new(upperRight.X - shear, lowerLeft.Y, 0));
            Add(uvs, glyph.u0, glyph.u1, glyph.u2, glyph.u3);
            Add(cols, s_c0, s_c1, s_c1, s_c0);
            if (uv2s is not null) Add(uv2s, glyph.uv0, glyph.uv1, glyph.uv2, glyph.uv3);
            if (uv3s is not null)
            {
                var effect = new Vector4(effectColor.R, effectColor.G, effectColor.B, effectArgs.W);
                Add(uv3s, effect, effect, effect, effect);
            }
            if (normals is not null)
            {
                var shadow = effectArgs.AsVector3();
                Add(normals, shadow, shadow, shadow, shadow);
            }
        }
    }

    public static void Print(string text, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols) =>
        Print(text, verts, uvs, cols, null, null, null);

    /// <summary>Adds a quad for each visible character. Hot: changing labels print in every frame.</summary>
    public static void Print(string text, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals)
    {
        if (string.IsNullOrEmpty(text)) return;
        Prepare(text);
        var quads = new Quads(verts, uvs, cols, uv2s, uv3s, normals);
        quads.Reserve(text.Length);
        mColors.Clear();
        mColors.Add(Color.White);
        mAlpha = 1;
        printedAlphaCode = false;
        var markup = default(Markup);
        var color = tint;
        var pen = Vector2.Zero;
        int lineStart = verts.size, prev = 0;

        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == '\n')
            {
                StartLine(verts);
                continue;
            }
            if (text[i] < ' ') continue;
            if (encoding && ParseSymbol(text, ref i, mColors, premultiply, ref markup))
            {
                color = CurrentColor(markup);
                i--;
                continue;
            }
            isPrintingBoldChar = markup.IsBold;

            if (useSymbols && GetSymbol(text, i, text.Length) is { } symbol)
            {
                float advance = symbol.advance * fontScale;
                if (!MakeRoom(advance, verts)) break;
                PlaceSymbol(symbol, color);
                quads.Add(pen + glyph.v0, pen + glyph.v1);
                pen.X += advance + finalSpacingX;
                i += symbol.length - 1;
                prev = 0;
                continue;
            }

            int ch = CodePointAt(text, i);
            if (GetGlyph(ch, prev) is null) continue;
            if (markup.Sub != 0) ShiftScript(markup.Sub);
            float width = glyph.advance;
            if (!MakeRoom(width, verts)) break;
            prev = ch;
            if (!IsSpace(ch))
            {
                MapToFontArea();
                SetColors(color);
                float shear = markup.IsItalic ? (glyph.v1.Y - glyph.v0.Y) * slant : 0;
                if (!isPrintingBoldChar || bitmapFont != null && boldUseShader) quads.Add(pen + glyph.v0, pen + glyph.v1, shear);
                else foreach (var offset in mBoldOffset) quads.Add(pen + glyph.v0 + offset, pen + glyph.v1 + offset, shear);
            }
            if (markup.Underline) AddLine('_', width, color, quads);
            if (markup.Strike) AddLine('-', width, color, quads);
            if (width != 0) pen.X += finalSpacingX + width;
        }
        Align(verts, lineStart, pen.X - finalSpacingX);
        mColors.Clear();
        isPrintingBoldChar = false;

        void StartLine(BetterListVector3 verts)
        {
            Align(verts, lineStart, pen.X - finalSpacingX);
            pen = new(0, pen.Y - finalLineHeight);
            lineStart = verts.size;
            prev = 0;
        }

        // Wraps if necessary. False for a glyph wider than a whole line, which ends the text.
        bool MakeRoom(float width, BetterListVector3 verts)
        {
            if (!OverflowsLine(pen.X, width)) return true;
            if (pen.X == 0) return false;
            StartLine(verts);
            return true;
        }

        // An underline or strikethrough over one advance, stretched from the middle of the font's own dash glyph.
        void AddLine(char dash, float length, Color color, Quads quads)
        {
            if (GetGlyph(dash, 0) is null) return;
            MapToFontArea();
            SetColors(color);
            float middle = (glyph.u0.X + glyph.u2.X) / 2;
            glyph.u0.X = glyph.u1.X = glyph.u2.X = glyph.u3.X = middle;
            quads.Add(new(pen.X, pen.Y + glyph.v0.Y), new(pen.X + length + finalSpacingX, pen.Y + glyph.v1.Y));
        }
    }

    static Color CurrentColor(in Markup markup)
    {
        var top = mColors[mColors.size - 1];
        float codeAlpha = markup.IgnoresColor ? mAlpha : top.A * mAlpha;
        printedAlphaCode |= codeAlpha != 1;
        bool hasColorCode = mColors.size > 1;
        var color = addsTint && hasColorCode ? new Color(MathF.Min(1, top.R + tint.R), MathF.Min(1, top.G + tint.G), MathF.Min(1, top.B + tint.B))
            : markup.IgnoresColor ? top : top * tint;
        return color with { A = tint.A * codeAlpha };
    }

    static void PlaceSymbol(BMSymbol symbol, Color color)
    {
        glyph.v0 = new Vector2(symbol.offsetX, -symbol.offsetY - symbol.height) * fontScale;
        glyph.v1 = new Vector2(symbol.offsetX + symbol.width, -symbol.offsetY) * fontScale;
        SetGlyphUVs(new(symbol.uvRect.X, symbol.uvRect.Y), new(symbol.uvRect.Right, symbol.uvRect.Top));
        ClearSdfParameters();
        s_c0 = s_c1 = symbolStyle == SymbolStyle.Colored ? color : Color.White with { A = color.A };
    }

    static void ShiftScript(int sub)
    {
        glyph.v0 *= scriptScale;
        glyph.v1 *= scriptScale;
        glyph.advance *= scriptScale;
        float up = fontScale * fontSize * (sub == 1 ? -subLowered : supRaised);
        glyph.v0.Y += up;
        glyph.v1.Y += up;
    }

    /// <summary>
    /// Converts a bitmap glyph's pixel coordinates to UVs in the font's region of the texture. The channel and the bold flag are encoded as
    /// whole numbers added to U, which a repeating texture ignores.
    /// </summary>
    static void MapToFontArea()
    {
        if (bitmapFont == null || bitmapFont.isUsingSDF) return;
        var area = bitmapFont.uvRect;
        var pixel = area.Size / new Vector2(bitmapFont.texWidth, bitmapFont.texHeight);
        int marks = glyph.fontChannel * 10 + (boldUseShader && isPrintingBoldChar ? 5 : 0);
        SetGlyphUVs(Mapped(glyph.u0), Mapped(glyph.u2));

        Vector2 Mapped(Vector2 place) => new(area.X + place.X * pixel.X + marks, area.Top - place.Y * pixel.Y);
    }

    static void SetColors(Color color)
    {
        if (glyph.channel is not (0 or 15))
        {
            // A packed font has one glyph in each colour channel; the vertex colour tells the shader which to read.
            var packed = color * 0.49f;
            switch (glyph.channel)
            {
                case 1: packed.B += 0.51f; break;
                case 2: packed.G += 0.51f; break;
                case 4: packed.R += 0.51f; break;
                case 8: packed.A += 0.51f; break;
            }
            s_c0 = s_c1 = packed;
        }
        else if (gradient)
        {
            float line = finalSize * fontScale * pixelDensity;
            Color bottom = color * gradientBottom, top = color * gradientTop;
            s_c0 = Color.Lerp(bottom, top, 1 + glyph.v0.Y / line);
            s_c1 = Color.Lerp(bottom, top, 1 + glyph.v1.Y / line);
        }
        else s_c0 = s_c1 = color;
    }

    /// <summary>Aligns a finished line.</summary>
    /// <param name="elements">Vertices per character.</param>
    public static void Align(BetterListVector3 verts, int indexOffset, float printedWidth, int elements = 4)
    {
        float gap = rectWidth - printedWidth;
        switch (alignment)
        {
            case Alignment.Right: Move(gap); break;
            case Alignment.Center:
                // A half-pixel correction keeps glyphs on whole pixels.
                bool isGapOdd = ((int)MathF.Round(gap) & 1) == 1, isRectOdd = (rectWidth & 1) == 1;
                Move(gap * 0.5f + (isGapOdd != isRectOdd ? fontScale * 0.5f : 0));
                break;
            case Alignment.Justified when printedWidth >= rectWidth * 0.65f && gap >= 2: Spread(gap); break;
        }

        void Move(float by)
        {
            for (int i = indexOffset; i < verts.size; i++) verts.buffer![i].X += by;
        }

        // Justifies: the first character stays, the last ends at the edge, and the others are spread between them.
        void Spread(float gap)
        {
            var corners = verts.buffer.AsSpan(indexOffset, verts.size - indexOffset);
            if (corners.Length <= elements) return;
            float last = corners[^elements].X;
            for (int i = 0; i < corners.Length; i += elements)
            {
                float left = corners[i].X, by = MathF.Round(left + gap * left / last) - left;
                foreach (ref var corner in corners.Slice(i, elements)) corner.X += by;
            }
        }
    }
}
