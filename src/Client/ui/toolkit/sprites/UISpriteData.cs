using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// One sprite's rectangle in an atlas, in pixels from the top left. The border is for nine-slicing; the padding is the transparent margin
/// that was trimmed when it was packed.
/// </summary>
public sealed partial class UISpriteData
{
    [Stored] public string name = "Sprite";
    [Stored] public int x, y, width, height;
    /// <summary>What a tiled sprite without a border repeats, from the upper left of its rectangle. All of it if the size is 0.</summary>
    [Stored] public int offsetX, offsetY, originWidth, originHeight;
    [Stored] public int borderLeft, borderRight, borderTop, borderBottom;
    [Stored] public int paddingLeft, paddingRight, paddingTop, paddingBottom;

    public bool hasBorder => (borderLeft | borderRight | borderTop | borderBottom) != 0;
    public bool hasPadding => (paddingLeft | paddingRight | paddingTop | paddingBottom) != 0;

    public void SetRect(int x, int y, int width, int height)
    {
        this.x = x;
        this.y = y;
        this.width = width;
        this.height = height;
    }

    public void SetPadding(int left, int bottom, int right, int top) =>
        (paddingLeft, paddingBottom, paddingRight, paddingTop) = (left, bottom, right, top);

    public void SetBorder(int left, int bottom, int right, int top) =>
        (borderLeft, borderBottom, borderRight, borderTop) = (left, bottom, right, top);

    public void CopyFrom(UISpriteData sd) => CopyFields(sd);

    public void CopyBorderFrom(UISpriteData sd) => SetBorder(sd.borderLeft, sd.borderBottom, sd.borderRight, sd.borderTop);
}
