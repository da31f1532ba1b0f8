using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Measures glyph advances. Characters that the SDF font lacks are split off and fall back to the dynamic font of the same name, not to
// dynamicFontName.
partial class UIRichText
{
    /// <summary>The advance of each character. A surrogate pair has it at its first index.</summary>
    public List<float> textSizeList = [];
    /// <summary>Drawn with the SDF font, which has all of its characters.</summary>
    public bool useBitmap;
    /// <summary>Split off from the node before it, only because of the font.</summary>
    public bool continuesStyle;

    /// <summary>Adds this node to the label, split into runs by font. Text whose fonts are missing is dropped.</summary>
    public void CalculateTextWidth()
    {
        if (bitmapFontName.Length == 0)
        {
            AddDynamic();
            return;
        }
        // If only one of the two fonts has been chosen, it is used for both.
        string usual = UILabel.DefaultFontName;
        if (dynamicFontName == usual) dynamicFontName = bitmapFontName;
        if (bitmapFontName == usual) bitmapFontName = dynamicFontName;
        var font = UILabel.GetSDFFont(bitmapFontName, false);
        if (font == null || UILabel.GetDynamicFont(dynamicFontName) == null) return;

        var widths = MeasureWith(font);
        for (int start = 0, end; start < text.Length; start = end)
        {
            bool hasGlyphs = widths[start] > 0;
            end = start + 1;
            while (end < text.Length && (IsLowSurrogateAt(end) || widths[end] > 0 == hasGlyphs)) end++;
            var part = end - start == text.Length ? this : Clone(start, end);
            part.continuesStyle = start > 0;
            if (hasGlyphs) part.AddBitmap(widths.GetRange(start, end - start));
            else part.AddIntercepted();
        }
    }

    /// <summary>0 for each character that the font lacks.</summary>
    List<float> MeasureWith(UIFont font)
    {
        var layout = new PentoText { bitmapFont = font, fontScale = (float)fontSize / font.defaultSize };
        var widths = new List<float>(text.Length);
        for (int i = 0; i < text.Length; i++) widths.Add(IsLowSurrogateAt(i) ? 0 : layout.GetGlyphWidth(CodePointAt(i), 0));
        return widths;
    }

    void AddBitmap(List<float> widths)
    {
        useBitmap = true;
        depth++;   // above dynamic text of the same explicit depth; without one, -1 becomes 0, which means the same
        Add(widths);
    }

    void AddIntercepted()
    {
        if (UIHelper.openInterceptChar) JLog.Log("[key path] InterceptChar {0}", text);
        dynamicFontName = bitmapFontName;
        bitmapFontName = "";
        AddDynamic();
    }

    void AddDynamic()
    {
        useBitmap = false;
        var font = UILabel.GetDynamicFont(dynamicFontName);
        font?.RequestCharacters(text, fontSize, fontStyle);
        var widths = new List<float>(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            CharacterInfo character = default;
            if (!IsLowSurrogateAt(i)) font?.TryGetCharacter(CodePointAt(i), fontSize, fontStyle, out character);
            widths.Add(character.Advance);
        }
        Add(widths);
    }

    void Add(List<float> widths)
    {
        textSizeList = widths;
        float sum = 0;
        foreach (float character in widths) sum += character;
        width = (int)MathF.Round(sum);
        richLabel.AddNewTextNode(this);
    }

    UIRichText Clone(int start, int end)
    {
        var clone = (UIRichText)MemberwiseClone();
        clone.text = text[start..end];
        return clone;
    }

    bool IsLowSurrogateAt(int at) => at > 0 && char.IsLowSurrogate(text[at]) && char.IsHighSurrogate(text[at - 1]);
    int CodePointAt(int at) => at + 1 < text.Length && IsLowSurrogateAt(at + 1) ? char.ConvertToUtf32(text[at], text[at + 1]) : text[at];
}
