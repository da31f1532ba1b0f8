using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A slider whose bar has a size: it shows how much of a longer content is visible, and which part.</summary>
public partial class UIScrollBar : UISlider
{
    [Stored] protected float mSize = 1;
    [Stored] float mScroll;
    [Stored] Direction mDir = Direction.Upgraded;

    /// <summary>The part of the content that is visible, from 0 to 1.</summary>
    public float barSize
    {
        get => mSize;
        set
        {
            value = Clamp01(value);
            if (mSize == value) return;
            mSize = value;
            if (!PentoTools.GetActive(this)) return;
            if (current == null && onChange is not null) RaiseEvent();
            ForceUpdate();
        }
    }

    protected override void Upgrade()
    {
        if (mDir == Direction.Upgraded) return;
        mValue = mScroll;
        mFill = mDir == Direction.Horizontal
            ? mInverted ? FillDirection.RightToLeft : FillDirection.LeftToRight
            : mInverted ? FillDirection.BottomToTop : FillDirection.TopToBottom;
        mDir = Direction.Upgraded;
    }

    /// <summary>The value that centres the bar on this position. Beyond 0 to 1 where it would leave the track.</summary>
    protected override float LocalToValue(Vector2 localPos)
    {
        if (backgroundWidget is not { } track) return base.LocalToValue(localPos);
        var (low, high) = ExtentOf(track);
        float length = high - low, way = length * (1 - mSize);
        if (way <= 0) return value;
        float part = ((isHorizontal ? localPos.X : localPos.Y) - low - length * mSize / 2) / way;
        return isInverted ? 1 - part : part;
    }

    private protected override int Look => HashCode.Combine(base.Look, mSize);

    private protected override void DrawValue()
    {
        if (foregroundWidget is not { } bar)
        {
            base.DrawValue();
            return;
        }
        float part = isInverted ? 1 - value : value, from = part * (1 - mSize);
        Draw(bar, from, from + mSize);
        if (thumb != null) PlaceThumb(bar, from + mSize / 2);
    }
}
