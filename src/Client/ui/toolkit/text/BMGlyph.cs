using EbonEngine;

namespace Client.Toolkit;

/// <summary>A character of a bitmap font, in pixels of the font's texture; the offsets lead from the pen to its top left, y down.</summary>
public partial class BMGlyph
{
    /// <summary>The character's code point.</summary>
    [Stored] public int index;
    [Stored] public int x, y, width, height, offsetX, offsetY, advance, channel, fontChannel;
    /// <summary>Pairs of a previous character and how much closer or farther this one stands behind it.</summary>
    [Stored] public List<int>? kerning;

    /// <summary>0 for a pair without kerning.</summary>
    public int GetKerning(int previousChar)
    {
        if (previousChar == 0 || kerning is null) return 0;
        for (int i = 0; i + 1 < kerning.Count; i += 2)
            if (kerning[i] == previousChar) return kerning[i + 1];
        return 0;
    }

    public void SetKerning(int previousChar, int amount)
    {
        kerning ??= [];
        for (int i = 0; i + 1 < kerning.Count; i += 2)
            if (kerning[i] == previousChar)
            {
                kerning[i + 1] = amount;
                return;
            }
        kerning.Add(previousChar);
        kerning.Add(amount);
    }

    /// <summary>Cuts off what lies outside of an area of the texture. What is left stays where it was.</summary>
    public void Trim(int xMin, int yMin, int xMax, int yMax)
    {
        int left = Math.Max(0, xMin - x), top = Math.Max(0, yMin - y);
        int right = Math.Max(0, x + width - xMax), bottom = Math.Max(0, y + height - yMax);
        x += left;
        offsetX += left;
        width -= left + right;
        y += top;
        offsetY += top;
        height -= top + bottom;
    }
}
