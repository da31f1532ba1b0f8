using EbonEngine;

namespace Client.Toolkit;

/// <summary>The glyphs of a bitmap font, as the font's bundle stores them.</summary>
public partial class BMFont
{
    const char thinSpace = '\u2009';

    [Stored] int mSize = 16, mBase, mWidth, mHeight;
    [Stored] string mSpriteName = "";
    [Stored] List<BMGlyph> mSaved = [];
    readonly Dictionary<int, BMGlyph> mDict = [];

    /// <summary>The font's native size in pixels.</summary>
    public int charSize { get => mSize; set => mSize = value; }
    public int baseOffset { get => mBase; set => mBase = value; }
    public int texWidth { get => mWidth; set => mWidth = value; }
    public int texHeight { get => mHeight; set => mHeight = value; }
    /// <summary>The sprite in the font's atlas that contains the glyphs.</summary>
    public string spriteName { get => mSpriteName; set => mSpriteName = value; }
    public bool isValid => mSaved.Count > 0;
    public int glyphCount => mSaved.Count;

    /// <summary>Null for a character that the font lacks.</summary>
    /// <param name="index">The character's code point.</param>
    public BMGlyph? GetGlyph(int index) => GetGlyph(index, false);

    /// <param name="index">The character's code point.</param>
    /// <param name="createIfMissing">Adds an empty glyph for a character that the font lacks.</param>
    public BMGlyph? GetGlyph(int index, bool createIfMissing)
    {
        if (mDict.Count == 0)
            foreach (var known in mSaved) mDict.TryAdd(known.index, known);
        if (mDict.TryGetValue(index, out var glyph) || !createIfMissing) return glyph;
        glyph = new BMGlyph { index = index };
        mSaved.Add(glyph);
        mDict.Add(index, glyph);
        return glyph;
    }

    /// <summary>The thin space is derived from the space.</summary>
    public bool ExistChar(char ch) => GetGlyph(ch == thinSpace ? ' ' : ch) is not null;

    /// <summary>Removes all glyphs.</summary>
    public void Clear()
    {
        mDict.Clear();
        mSaved.Clear();
    }

    /// <summary>Crops all glyphs to a region of the texture, keeping the rest in position.</summary>
    public void Trim(int xMin, int yMin, int xMax, int yMax)
    {
        foreach (var glyph in mSaved) glyph.Trim(xMin, yMin, xMax, yMax);
    }
}
