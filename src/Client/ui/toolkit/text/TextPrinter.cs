using System.Numerics;
using EbonEngine;
using static Client.Toolkit.PentoText;

namespace Client.Toolkit;

/// <summary>
/// Prints one text: a quad for each visible character, four corners each: lower left, upper left, upper right, lower right.
/// Hot: changing labels print in every frame.
/// </summary>
ref struct TextPrinter
{
    const float subLowered = 0.4f, supRaised = 0.05f, slant = 0.1f;
    /// <summary>The offsets of the four copies that fake bold when the shader does not.</summary>
    static readonly Vector2[] mBoldOffset = [new(-0.25f, 0), new(0.25f, 0), new(0, -0.25f), new(0, 0.25f)];
    /// <summary>The colour stack of the markup; the base colour is at the bottom.</summary>
    static readonly BetterList<Color> mColors = new();

    readonly ref readonly PentoText layout;
    // The caller's vertex streams. Those for the SDF shader may be null.
    readonly BetterListVector3 verts;
    readonly BetterListVector2 uvs;
    readonly BetterListColor32 cols;
    readonly BetterListVector2? uv2s;
    readonly BetterListVector4? uv3s;
    readonly BetterListVector3? normals;
    readonly float baseline;

    Markup markup;
    Color color;
    /// <summary>The colours of the current character at its lower and upper corners.</summary>
    Color32 s_c0, s_c1;
    Vector2 pen;
    TextLine line;
    /// <summary>The current character is in the window.</summary>
    bool isShown;
    /// <summary>The character before the current one on its line; 0 for none.</summary>
    int prev;

    /// <summary>Markup has changed the alpha of some of the text.</summary>
    public bool HasAlphaCode { get; private set; }

    public TextPrinter(in PentoText layout, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals)
    {
        this.layout = ref layout;
        this.verts = verts;
        this.uvs = uvs;
        this.cols = cols;
        this.uv2s = uv2s;
        this.uv3s = uv3s;
        this.normals = normals;
        baseline = layout.FindBaseline();
        color = layout.tint;
        line = NewLine();
    }

    readonly TextLine NewLine() => new(verts, layout.alignment == Alignment.Justified);

    public void Print(string text)
    {
        layout.Prepare(text);
        Reserve(text.Length);
        mColors.Clear();
        mColors.Add(Color.White);
        bool hasSymbols = layout.useSymbols;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == '\n')
            {
                StartLine();
                continue;
            }
            if (text[i] < ' ') continue;
            if (layout.encoding && ParseSymbol(text, ref i, mColors, layout.premultiply, ref markup))
            {
                color = CurrentColor();
                i--;
                continue;
            }
            bool hasRoom;
            if (hasSymbols && layout.GetSymbol(text, i, text.Length) is { } symbol)
            {
                hasRoom = PrintSymbol(symbol);
                i += symbol.length - 1;
            }
            else hasRoom = PrintCharacter(CodePointAt(text, i));
            if (!hasRoom) break;
        }
        EndLine();
        mColors.Clear();
    }

    /// <summary>False for a symbol wider than a whole line, which ends the text.</summary>
    bool PrintSymbol(BMSymbol symbol)
    {
        float advance = symbol.advance * layout.fontScale;
        if (!MakeRoom(advance)) return false;
        line.Begin(pen.X, isVisible: true);
        PlaceSymbol(symbol);
        AddQuad(pen + glyph.v0, pen + glyph.v1);
        pen.X += advance + layout.finalSpacingX;
        prev = 0;
        return true;
    }

    /// <summary>False for a character wider than a whole line, which ends the text.</summary>
    bool PrintCharacter(int ch)
    {
        bool isBold = layout.IsBold(markup);
        if (layout.GetGlyph(ch, prev, isBold, baseline) is null) return true;
        if (markup.Sub != 0) ShiftScript();
        float width = glyph.advance;
        if (!MakeRoom(width)) return false;
        bool isSpace = IsSpace(ch);
        line.Begin(pen.X, isVisible: !isSpace);
        prev = ch;
        if (!isSpace)
        {
            MapToFontArea(isBold);
            SetColors();
            float shear = layout.IsItalic(markup) ? (glyph.v1.Y - glyph.v0.Y) * slant : 0;
            if (!isBold || layout.bitmapFont != null && layout.boldUseShader) AddQuad(pen + glyph.v0, pen + glyph.v1, shear);
            else foreach (var offset in mBoldOffset) AddQuad(pen + glyph.v0 + offset, pen + glyph.v1 + offset, shear);
        }
        if (markup.Underline || markup.Strike) line.BeginDashes(pen.X);
        if (markup.Underline) AddDash('_', width, isBold);
        if (markup.Strike) AddDash('-', width, isBold);
        if (width != 0) pen.X += layout.finalSpacingX + width;
        return true;
    }

    void StartLine()
    {
        EndLine();
        pen = new(0, pen.Y - layout.finalLineHeight);
        line = NewLine();
        prev = 0;
    }

    readonly void EndLine() => layout.Align(line, pen.X - layout.finalSpacingX);

    /// <summary>Starts a new line if the character does not fit. False if it is wider than a whole line.</summary>
    bool MakeRoom(float width)
    {
        if (layout.OverflowsLine(pen.X, width))
        {
            if (pen.X == 0) return false;
            StartLine();
        }
        isShown = layout.IsInWindow(pen.X, pen.Y, width);
        return true;
    }

    /// <summary>An underline or strikethrough over one advance, stretched from the middle of the font's own dash glyph.</summary>
    void AddDash(char dash, float length, bool isBold)
    {
        if (layout.GetGlyph(dash, 0, isBold, baseline) is null) return;
        MapToFontArea(isBold);
        SetColors();
        float middle = (glyph.u0.X + glyph.u2.X) / 2;
        glyph.u0.X = glyph.u1.X = glyph.u2.X = glyph.u3.X = middle;
        AddQuad(new(pen.X, pen.Y + glyph.v0.Y), new(pen.X + length + layout.finalSpacingX, pen.Y + glyph.v1.Y));
    }

    Color CurrentColor()
    {
        var top = mColors[mColors.size - 1];
        var tint = layout.tint;
        float alpha = markup.Alpha ?? 1, codeAlpha = markup.IgnoresColor ? alpha : top.A * alpha;
        HasAlphaCode |= codeAlpha != 1;
        bool hasColorCode = mColors.size > 1;
        var shown = layout.addsTint && hasColorCode ? new Color(MathF.Min(1, top.R + tint.R), MathF.Min(1, top.G + tint.G), MathF.Min(1, top.B + tint.B))
            : markup.IgnoresColor ? top : top * tint;
        return shown with { A = tint.A * codeAlpha };
    }

    void PlaceSymbol(BMSymbol symbol)
    {
        glyph.v0 = new Vector2(symbol.offsetX, -symbol.offsetY - symbol.height) * layout.fontScale;
        glyph.v1 = new Vector2(symbol.offsetX + symbol.width, -symbol.offsetY) * layout.fontScale;
        SetGlyphUVs(new(symbol.uvRect.X, symbol.uvRect.Y), new(symbol.uvRect.Right, symbol.uvRect.Top));
        ClearSdfParameters();
        s_c0 = s_c1 = layout.symbolStyle == SymbolStyle.Colored ? color : Color.White with { A = color.A };
    }

    readonly void ShiftScript()
    {
        glyph.v0 *= scriptScale;
        glyph.v1 *= scriptScale;
        glyph.advance *= scriptScale;
        float up = layout.fontScale * layout.fontSize * (markup.Sub == 1 ? -subLowered : supRaised);
        glyph.v0.Y += up;
        glyph.v1.Y += up;
    }

    /// <summary>
    /// Converts a bitmap glyph's pixel coordinates to UVs in the font's region of the texture. The channel and the bold flag are encoded as
    /// whole numbers added to U, which a repeating texture ignores.
    /// </summary>
    readonly void MapToFontArea(bool isBold)
    {
        if (layout.bitmapFont is not { isUsingSDF: false } font) return;
        var area = font.uvRect;
        var pixel = area.Size / new Vector2(font.texWidth, font.texHeight);
        int marks = glyph.fontChannel * 10 + (layout.boldUseShader && isBold ? 5 : 0);
        SetGlyphUVs(Mapped(glyph.u0), Mapped(glyph.u2));

        Vector2 Mapped(Vector2 place) => new(area.X + place.X * pixel.X + marks, area.Top - place.Y * pixel.Y);
    }

    void SetColors()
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
        else if (layout.gradient)
        {
            float height = layout.finalSize * layout.fontScale * layout.pixelDensity;
            Color bottom = color * layout.gradientBottom, top = color * layout.gradientTop;
            s_c0 = Color.Lerp(bottom, top, 1 + glyph.v0.Y / height);
            s_c1 = Color.Lerp(bottom, top, 1 + glyph.v1.Y / height);
        }
        else s_c0 = s_c1 = color;
    }

    readonly void Reserve(int quads)
    {
        Room(verts, quads * 4);
        Room(uvs, quads * 4);
        Room(cols, quads * 4);
        if (uv2s is not null) Room(uv2s, quads * 4);
        if (uv3s is not null) Room(uv3s, quads * 4);
        if (normals is not null) Room(normals, quads * 4);
    }

    /// <param name="shear">The italic shear: upper corners move right by this much, lower ones left.</param>
    readonly void AddQuad(Vector2 lowerLeft, Vector2 upperRight, float shear = 0)
    {
        if (!isShown) return;
        Add(verts, new(lowerLeft.X - shear, lowerLeft.Y, 0), new(lowerLeft.X + shear, upperRight.Y, 0),
            new(upperRight.X + shear, upperRight.Y, 0), new(upperRight.X - shear, lowerLeft.Y, 0));
        Add(uvs, glyph.u0, glyph.u1, glyph.u2, glyph.u3);
        Add(cols, s_c0, s_c1, s_c1, s_c0);
        if (uv2s is not null) Add(uv2s, glyph.uv0, glyph.uv1, glyph.uv2, glyph.uv3);
        if (uv3s is not null)
        {
            var effect = new Vector4(layout.effectColor.R, layout.effectColor.G, layout.effectColor.B, layout.effectArgs.W);
            Add(uv3s, effect, effect, effect, effect);
        }
        if (normals is not null)
        {
            var shadow = layout.effectArgs.AsVector3();
            Add(normals, shadow, shadow, shadow, shadow);
        }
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

    /// <summary>Free elements after the end of the list. If it has to grow, it does by half at least: a letter can have many copies.</summary>
    internal static Span<T> Room<T>(BetterList<T> list, int count)
    {
        if (list.buffer is null || list.buffer.Length - list.size < count)
            list.AllocateMoreWithSize(Math.Max(list.size + count, list.size + list.size / 2));
        return list.buffer.AsSpan(list.size, count);
    }
}
