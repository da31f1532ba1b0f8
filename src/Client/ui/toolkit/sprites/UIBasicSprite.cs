using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A widget that shows a region of a texture: simple, nine-sliced, tiled or partly filled.</summary>
public abstract partial class UIBasicSprite : UIWidget
{
    /// <summary>
    /// Simple stretches the picture. Sliced stretches only what is inside its border, and Tiled repeats it. Filled shows the part that
    /// <see cref="fillAmount"/> gives. MirroredSimple shows the sprite on the left half and its mirror image on the right. Advanced treats
    /// each of the nine slices as its own type says.
    /// </summary>
    public enum Type { Simple, Sliced, Tiled, Filled, Advanced, MirroredSimple }
    /// <summary>The way in which Filled grows: along a side, or around a corner, the middle of a side or the centre.</summary>
    public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }
    /// <summary>How an advanced sprite draws its centre or a side. A corner is invisible when both sides next to it are.</summary>
    public enum AdvancedType { Invisible, Sliced, Tiled }
    public enum Flip { Nothing, Horizontally, Vertically, Both }

    [Stored] Type mType;
    [Stored] FillDirection mFillDirection = FillDirection.Radial360;
    [Stored] float mFillAmount = 1;
    [Stored] bool mInvert;
    [Stored] Flip mFlip;
    /// <summary>How this part is drawn with the type Advanced. Call <see cref="UIWidget.MarkAsChanged"/> after a change.</summary>
    [Stored] public AdvancedType centerType = AdvancedType.Sliced, leftType = AdvancedType.Sliced, rightType = AdvancedType.Sliced,
        bottomType = AdvancedType.Sliced, topType = AdvancedType.Sliced;

    /// <summary>The group of windows that waits for the widget's request; -1 for none.</summary>
    int groupIndex = -1;

    public virtual Type type { get => mType; set => Change(ref mType, value); }
    public Flip flip { get => mFlip; set => Change(ref mFlip, value); }
    public FillDirection fillDirection { get => mFillDirection; set => Change(ref mFillDirection, value); }
    /// <summary>The part that is shown with the type Filled, from 0 to 1.</summary>
    public float fillAmount { get => mFillAmount; set => Change(ref mFillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); }
    /// <summary>Fills in the opposite direction.</summary>
    public bool invert { get => mInvert; set => Change(ref mInvert, value); }

    public bool hasBorder => border != Vector4.Zero;
    public virtual bool premultipliedAlpha => false;
    /// <summary>Premultiplied colours change with the alpha, so they need a refill.</summary>
    internal override bool hasOwnAlphas => premultipliedAlpha;
    /// <summary>UI units per texel.</summary>
    public virtual float pixelSize => 1;

    public override int minWidth => KeepsBorders ? Math.Max(Even((border.X + border.Z) * pixelSize), base.minWidth) : base.minWidth;
    public override int minHeight => KeepsBorders ? Math.Max(Even((border.Y + border.W) * pixelSize), base.minHeight) : base.minHeight;

    protected bool KeepsBorders => type is Type.Sliced or Type.Advanced;
    bool FlipsHorizontally => mFlip is Flip.Horizontally or Flip.Both;
    bool FlipsVertically => mFlip is Flip.Vertically or Flip.Both;

    /// <summary>
    /// Its widget's size is even, so an odd-sized image gets one pixel of padding at its far end. A one-pixel image is a flat colour and gets
    /// none.
    /// </summary>
    protected static int OddPadding(int side) => side > 1 ? side & 1 : 0;

    /// <summary>That padding for an image of this size, in widget units.</summary>
    protected Vector4 OddPaddingInUnits(Vector2 image)
    {
        if (type is not (Type.Simple or Type.Filled)) return default;
        var (x, y) = ((int)image.X, (int)image.Y);
        return new(0, 0, OddPadding(x) * mWidth / (float)Even(x), OddPadding(y) * mHeight / (float)Even(y));
    }

    /// <summary>
    /// The widget's rectangle without the sprite's padding (left, bottom, right and top, before flipping), reduced to the draw region. The
    /// region never cuts into the border.
    /// </summary>
    protected Vector4 CutDimensions(Vector4 padding, Vector2 borders)
    {
        padding = Flipped(padding);
        var offset = pivotOffset;
        float left = -offset.X * mWidth + padding.X, bottom = -offset.Y * mHeight + padding.Y;
        float right = (1 - offset.X) * mWidth - padding.Z, top = (1 - offset.Y) * mHeight - padding.W;
        return new(
            float.Lerp(left, right - borders.X, mDrawRegion.X), float.Lerp(bottom, top - borders.Y, mDrawRegion.Y),
            float.Lerp(left + borders.X, right, mDrawRegion.Z), float.Lerp(bottom + borders.Y, top, mDrawRegion.W));
    }

    /// <summary>
    /// A group of windows waits for this widget's request. It is answered exactly once: when the widget has its picture, when there is none to
    /// be had, or at the latest when the widget asks for another one or is destroyed.
    /// </summary>
    internal void AnswerTo(int group)
    {
        Answer();
        groupIndex = group;
    }

    /// <summary>Ends the widget's request.</summary>
    internal void Answer()
    {
        int waiting = groupIndex;
        groupIndex = -1;
        if (waiting >= 0) ResCommon.instance.checkWindowOpen?.Invoke(waiting);
    }

    protected Color32 drawingColor
    {
        get
        {
            var shown = color with { A = finalAlpha };
            // Hot (PanelBenchmark): most widgets are opaque, and their shader's name need not be searched.
            return shown.A != 1 && premultipliedAlpha ? PentoTools.ApplyPMA(shown) : shown;
        }
    }
}
