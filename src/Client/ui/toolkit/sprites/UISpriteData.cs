using System.Numerics;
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
    /// <summary>For scripts only: the client does not read it.</summary>
    [Stored] public int offsetX, offsetY, originWidth, originHeight;
    [Stored] public int borderLeft, borderRight, borderTop, borderBottom;
    [Stored] public int paddingLeft, paddingRight, paddingTop, paddingBottom;
    /// <summary>In the atlas, the innermost pixels of the padding still surround the sprite, so that its edge fades out.</summary>
    [Stored] internal bool keepsEdge;

    public bool hasBorder => (borderLeft | borderRight | borderTop | borderBottom) != 0;
    public bool hasPadding => (paddingLeft | paddingRight | paddingTop | paddingBottom) != 0;

    /// <summary>
    /// How far the fading edge reaches beyond the sprite to the left, bottom, right and top, as fractions of its size: half a pixel where there is
    /// padding.
    /// </summary>
    internal Vector4 edge => keepsEdge
        ? Vector4.Min(new(0.5f), new(paddingLeft, paddingBottom, paddingRight, paddingTop)) / Vector4.Max(Vector4.One, new(width, height, width, height))
        : default;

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
