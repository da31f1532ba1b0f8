using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Where an atlas has one picture, in pixels of its texture counted from the top left. The border stays as it is when the
/// picture is stretched; the padding is transparent room that was cut off around it.
/// </summary>
public sealed partial class UISpriteData
{
    [Stored] public string name = "Sprite";
    [Stored] public int x, y, width, height;
    [Stored] public int offsetX, offsetY, originWidth, originHeight;
    [Stored] public int borderLeft, borderRight, borderTop, borderBottom;
    [Stored] public int paddingLeft, paddingRight, paddingTop, paddingBottom;

    public bool hasBorder => (borderLeft | borderRight | borderTop | borderBottom) != 0;
    public bool hasPadding => (paddingLeft | paddingRight | paddingTop | paddingBottom) != 0;

    public void SetRect(int x, int y, int width, int height) => (this.x, this.y, this.width, this.height) = (x, y, width, height);

    public void SetPadding(int left, int bottom, int right, int top) =>
        (paddingLeft, paddingBottom, paddingRight, paddingTop) = (left, bottom, right, top);

    public void SetBorder(int left, int bottom, int right, int top) =>
        (borderLeft, borderBottom, borderRight, borderTop) = (left, bottom, right, top);

    public void CopyFrom(UISpriteData sd) => CopyFields(sd);

    public void CopyBorderFrom(UISpriteData sd) => SetBorder(sd.borderLeft, sd.borderBottom, sd.borderRight, sd.borderTop);
}
