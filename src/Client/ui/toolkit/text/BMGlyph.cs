using EbonEngine;

namespace Client.Toolkit;

/// <summary>A glyph of a bitmap font, in texels. The offsets are from the pen position to its top left corner, y down.</summary>
public partial class BMGlyph
{
    /// <summary>The character's code point.</summary>
    [Stored] public int index;
    [Stored] public int x, y, width, height, offsetX, offsetY, advance;
    /// <summary>A bit mask of the colour channels that hold the glyph; 0 and 15 mean all.</summary>
    [Stored] public int channel;
    /// <summary>The shader gets it with the UVs.</summary>
    [Stored] public int fontChannel;
    /// <summary>A flat list of pairs: previous character, kerning amount.</summary>
    [Stored] public List<int>? kerning;

    /// <summary>0 for a pair without kerning.</summary>
    public int GetKerning(int previousChar)
    {
        if (previousChar == 0 || kerning is null) return 0;
        for (int i = 0; i + 1 < kerning.Count; i += 2)
            if (kerning[i] == previousChar) return kerning[i + 1];
        return 0;
    }

    /// <param name="previousChar">The code point of the character before this one.</param>
    /// <param name="amount">Moves this one to the right, in texels.</param>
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

    /// <summary>Crops the glyph to a region of the texture, keeping the rest in position.</summary>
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
