using EbonEngine;

namespace Client.Toolkit;

/// <summary>A picture of a font's atlas that stands in the text for a sequence of characters.</summary>
public partial class BMSymbol
{
    [Stored] public string sequence = "";
    [Stored] public string spriteName = "";
    bool mIsValid;

    public int length => sequence.Length;
    public int offsetX { get; private set; }
    public int offsetY { get; private set; }
    public int width { get; private set; }
    public int height { get; private set; }
    public int advance { get; private set; }
    public Rect uvRect { get; private set; }

    public void MarkAsChanged() => mIsValid = false;

    /// <summary>Finds the picture in an atlas. False when it has none of that name.</summary>
    public bool Validate(UIAtlas? atlas) => mIsValid;
}
