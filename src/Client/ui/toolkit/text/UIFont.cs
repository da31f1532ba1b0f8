using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A font for labels: a bitmap font in an atlas or in its own texture, a dynamic font, or an SDF font. It may redirect to a replacement.
/// <see cref="UILabel.bitmapFont"/> gives that of a label.
/// </summary>
public sealed partial class UIFont : ScriptBehaviour
{
    [Stored] Material? mMat;
    [Stored] Rect mUVRect = new(0, 0, 1, 1);
    [Stored] BMFont mFont = new();
    [Stored] UIAtlas? mAtlas;
    [Stored] UIFont? mReplacement;
    [Stored] List<BMSymbol> mSymbols = [];
    [Stored] Font? mDynamicFont;
    [Stored] int mDynamicFontSize = 16;
    [Stored] FontStyle mDynamicFontStyle;
    /// <summary>The atlas sprite that contains the glyphs, looked up on demand.</summary>
    UISpriteData? mSprite;
    // Cached flags; -1 until first queried.
    int mPMA = -1, mPacked = -1;

    /// <summary>Scripts may set it; it has no effect.</summary>
    public float currentLabelLossyScale;
    /// <summary>Applies the SDF font's kerning pairs.</summary>
    [Stored] public bool enableKerning;
    [Stored] public SdfFont? sdfFontAsset;

    /// <summary>The font at the end of the chain of replacements.</summary>
    internal UIFont Final
    {
        get
        {
            var font = this;
            while (font.mReplacement != null) font = font.mReplacement;
            return font;
        }
    }

    /// <summary>The font that this one redirects to. A value that would form a cycle is replaced by null.</summary>
    public UIFont? replacement
    {
        get => mReplacement.OrNull();
        set
        {
            if (value != null && value.References(this)) value = null;
            if (mReplacement == value) return;
            // Notify the labels of both the old and the new chain of replacements.
            MarkAsChanged();
            mReplacement = value;
            MarkAsChanged();
        }
    }

    public BMFont bmFont { get => Final.mFont; set => Final.mFont = value; }
    public int texWidth => Final.mFont.texWidth;
    public int texHeight => Final.mFont.texHeight;
    public List<BMSymbol> symbols => Final.mSymbols;
    public bool hasSymbols => Final.mSymbols.Count > 0;
    public bool isUsingSDF => Final.sdfFontAsset != null;
    public bool isValid => Final is var font && (font.mDynamicFont != null || font.sdfFontAsset != null || font.mFont.isValid);

    public UIAtlas? atlas
    {
        get => Final.mAtlas.OrNull();
        set
        {
            var font = Final;
            if (font.mAtlas == value) return;
            font.mAtlas = value;
            font.mPMA = -1;
            font.mSprite = null;
            if (value != null) font.mMat = value.spriteMaterial;
            font.TakeAreaFromSprite();
            font.MarkAsChanged();
        }
    }

    public Material? material
    {
        get
        {
            var font = Final;
            if (font.mAtlas != null) return font.mAtlas.spriteMaterial;
            return font.mMat.OrNull() ?? font.mDynamicFont.OrNull()?.Material;
        }
        set
        {
            var font = Final;
            if (font.mMat == value) return;
            font.mMat = value;
            font.mPMA = font.mPacked = -1;
            font.MarkAsChanged();
        }
    }

    public Texture? texture => material.OwnTexture();

    public bool premultipliedAlphaShader
    {
        get
        {
            var font = Final;
            if (font.mAtlas != null) return font.mAtlas.premultipliedAlpha;
            if (font.mPMA < 0) font.mPMA = font.material.IsPremultiplied() ? 1 : 0;
            return font.mPMA == 1;
        }
    }

    /// <summary>A packed font has a different glyph in each of the texture's four channels.</summary>
    public bool packedFontShader
    {
        get
        {
            var font = Final;
            if (font.mAtlas != null) return false;
            if (font.mPacked < 0) font.mPacked = font.material is { } drawn && drawn.Shader.Name.Contains("Packed", StringComparison.Ordinal) ? 1 : 0;
            return font.mPacked == 1;
        }
    }

    public UISpriteData? sprite
    {
        get
        {
            var font = Final;
            return font.mSprite ??= font.mAtlas.OrNull()?.GetSprite(font.mFont.spriteName);
        }
    }

    /// <summary>The UV rectangle to which the glyph coordinates refer.</summary>
    public Rect uvRect
    {
        get => Final.mUVRect;
        set
        {
            var font = Final;
            if (font.mUVRect == value) return;
            font.mUVRect = value;
            font.MarkAsChanged();
        }
    }

    public string spriteName
    {
        get => Final.mFont.spriteName;
        set
        {
            var font = Final;
            if (font.mFont.spriteName == value) return;
            font.mFont.spriteName = value;
            font.mSprite = null;
            font.TakeAreaFromSprite();
            font.MarkAsChanged();
        }
    }

    /// <summary>The font's native size.</summary>
    public int defaultSize
    {
        get => Final is { isDynamic: true } font ? font.mDynamicFontSize : Final.mFont.charSize;
        set
        {
            if (Final is { isDynamic: true } font) font.mDynamicFontSize = value;
            else Final.mFont.charSize = value;
        }
    }

    public bool isDynamic => Final.mDynamicFont != null;

    public Font? dynamicFont
    {
        get => Final.mDynamicFont.OrNull();
        set
        {
            var font = Final;
            if (font.mDynamicFont == value) return;
            font.mDynamicFont = value;
            font.MarkAsChanged();
        }
    }

    public FontStyle dynamicFontStyle
    {
        get => Final.mDynamicFontStyle;
        set
        {
            var font = Final;
            if (font.mDynamicFontStyle == value) return;
            font.mDynamicFontStyle = value;
            font.MarkAsChanged();
        }
    }

    /// <summary>True when the other font is this one or in its chain of replacements.</summary>
    public bool References(UIFont? font) => font != null && (font == this || mReplacement != null && mReplacement.References(font));

    /// <summary>Whether one of the two is the other or one of its replacements.</summary>
    public static bool CheckIfRelated(UIFont? a, UIFont? b) => a != null && b != null && (a.References(b) || b.References(a));

    /// <summary>Refreshes every label that uses this font.</summary>
    public void MarkAsChanged()
    {
        mSprite = null;
        foreach (var label in GameObject.FindAll<UILabel>())
        {
            if (!label.Enabled || !CheckIfRelated(this, label.bitmapFont)) continue;
            var font = label.bitmapFont;
            label.bitmapFont = null;
            label.bitmapFont = font;
        }
        foreach (var symbol in mSymbols) symbol.MarkAsChanged();
    }

    /// <param name="sequence">The characters that a sprite replaces.</param>
    public BMSymbol? GetSymbol(string sequence, bool createIfMissing)
    {
        var found = symbols.Find(symbol => symbol.sequence == sequence);
        if (found is not null || !createIfMissing) return found;
        found = new BMSymbol { sequence = sequence };
        symbols.Add(found);
        return found;
    }

    /// <summary>The first symbol in list order that matches the text at this offset and has its sprite in the font's atlas.</summary>
    /// <param name="offset">0 is the first character.</param>
    /// <param name="textLength">That of the whole text.</param>
    public BMSymbol? MatchSymbol(string text, int offset, int textLength)
    {
        var font = Final;
        foreach (var symbol in font.mSymbols)
        {
            int length = symbol.length;
            if (length == 0 || length > textLength - offset) continue;
            if (text.AsSpan(offset, length).SequenceEqual(symbol.sequence) && symbol.Validate(font.mAtlas)) return symbol;
        }
        return null;
    }

    /// <summary>
    /// Draws a sprite of the font's atlas in place of these characters. Fonts of the packer have no atlas: for sprites in a text, use a
    /// UIRichlabel.
    /// </summary>
    /// <param name="sequence">Such as ":)".</param>
    public void AddSymbol(string sequence, string spriteName)
    {
        GetSymbol(sequence, true)!.spriteName = spriteName;
        Final.MarkAsChanged();
    }

    public void RemoveSymbol(string sequence)
    {
        if (GetSymbol(sequence, false) is { } symbol) symbols.Remove(symbol);
        Final.MarkAsChanged();
    }

    public void RenameSymbol(string before, string after)
    {
        if (GetSymbol(before, false) is { } symbol) symbol.sequence = after;
        Final.MarkAsChanged();
    }

    /// <summary>Whether the font's glyphs or one of its symbols are in this sprite.</summary>
    public bool UsesSprite(string name) =>
        !string.IsNullOrEmpty(name) && (name == spriteName || symbols.Exists(symbol => symbol.spriteName == name));

    /// <summary>The UV rectangle includes the padding that the atlas has trimmed, because glyph coordinates do.</summary>
    void TakeAreaFromSprite()
    {
        if (sprite is not { } area || texture is not { } image) return;
        float left = area.x - area.paddingLeft, width = area.width + area.paddingLeft + area.paddingRight;
        float below = image.Height - area.y - area.height - area.paddingBottom, height = area.height + area.paddingTop + area.paddingBottom;
        mUVRect = new(left / image.Width, below / image.Height, width / image.Width, height / image.Height);
        if (area.hasPadding) Trim();
    }

    /// <summary>Crops glyphs that reach into the trimmed padding.</summary>
    void Trim()
    {
        if (sprite is { } area) mFont.Trim(area.paddingLeft, area.paddingTop, area.paddingLeft + area.width, area.paddingTop + area.height);
    }
}
