using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Size and position. The pivot is the point of the rectangle that lies at the object's origin.</summary>
partial class UIWidget
{
    /// <summary>The result of the last call of <see cref="localCorners"/>, <see cref="UIRect.worldCorners"/> or <see cref="GetSides"/>.</summary>
    readonly Vector3[] mCorners = new Vector3[4];

    public virtual int minWidth => 2;
    public virtual int minHeight => 2;

    /// <summary>In UI units. Only its layout can make a nine-sliced sprite smaller than its borders, not a script.</summary>
    public virtual int width { get => mWidth; set => SetDimensions(value, mHeight); }
    /// <inheritdoc cref="width"/>
    public virtual int height { get => mHeight; set => SetDimensions(mWidth, value); }

    bool KeepsAspect => keepAspectRatio != AspectRatioSource.Free && aspectRatio != 0;
    /// <summary>Halves go to the even number. The sizes in <see cref="SetRect"/> and <see cref="OnAnchor"/> round them up instead.</summary>
    static int Nearest(float value) => (int)MathF.Round(value);

    /// <summary>Texts and images get even sizes, so that they lie on whole pixels when they are centred.</summary>
    protected static int Even(float size) => Even(Nearest(size));
    protected static int Even(int size) => size + (size & 1);

    internal void SetDimensions(int w, int h)
    {
        (w, h) = InProportion(w, h);
        // A layout's size may be smaller than the minimum: a side that is not changed keeps it.
        if (w != mWidth) w = Math.Max(w, minWidth);
        if (h != mHeight) h = Math.Max(h, minHeight);
        if (w == mWidth && h == mHeight) return;
        Resize(w, h);
        MarkAsChanged();
    }

    /// <summary>The nearest size that the aspect ratio allows.</summary>
    (int Width, int Height) InProportion(int w, int h)
    {
        if (KeepsAspect && keepAspectRatio == AspectRatioSource.BasedOnWidth) h = Nearest(w / aspectRatio);
        else if (KeepsAspect) w = Nearest(h * aspectRatio);
        return (w, h);
    }

    void Resize(int w, int h)
    {
        (mWidth, mHeight) = (w, h);
        if (autoResizeBoxCollider) ResizeCollider();
        RaiseChanged();
    }

    void RaiseChanged() => Listeners.Notify(onChange, this, static (listener, _) => listener());

    /// <summary>0 to 1 from the lower left.</summary>
    public Vector2 pivotOffset => PentoMath.GetPivotOffset(mPivot);

    /// <summary>Changes the pivot and leaves the object where it is, so that the rectangle moves.</summary>
    public Pivot rawPivot
    {
        get => mPivot;
        set
        {
            if (mPivot == value) return;
            mPivot = value;
            if (autoResizeBoxCollider) ResizeCollider();
            MarkAsChanged();
        }
    }

    /// <summary>Changes the pivot and leaves the rectangle where it is, so that the object moves.</summary>
    public Pivot pivot
    {
        get => mPivot;
        set
        {
            if (mPivot == value) return;
            var before = localCorners[0];
            rawPivot = value;
            var move = before - localCorners[0];
            cachedTransform.LocalPosition += Vector3.Transform(move * cachedTransform.LocalScale, cachedTransform.LocalRotation);
        }
    }

    /// <summary>The part of the rectangle that is drawn: left, bottom, right, top, each 0 to 1.</summary>
    public Vector4 drawRegion
    {
        get => mDrawRegion;
        set
        {
            if (mDrawRegion == value) return;
            mDrawRegion = value;
            if (autoResizeBoxCollider) ResizeCollider();
            MarkAsChanged();
        }
    }

    /// <summary>Left, bottom, right and top of what is drawn, in local space.</summary>
    public virtual Vector4 drawingDimensions
    {
        get
        {
            var offset = pivotOffset;
            var (left, bottom) = (-offset.X * mWidth, -offset.Y * mHeight);
            return new(left + mDrawRegion.X * mWidth, bottom + mDrawRegion.Y * mHeight, left + mDrawRegion.Z * mWidth, bottom + mDrawRegion.W * mHeight);
        }
    }

    public override Vector3[] localCorners
    {
        get
        {
            var offset = pivotOffset;
            float left = -offset.X * mWidth, bottom = -offset.Y * mHeight, right = left + mWidth, top = bottom + mHeight;
            mCorners[0] = new(left, bottom, 0);
            mCorners[1] = new(left, top, 0);
            mCorners[2] = new(right, top, 0);
            mCorners[3] = new(right, bottom, 0);
            return mCorners;
        }
    }

    public virtual Vector2 localSize => new(mWidth, mHeight);
    public Vector3 localCenter => new((0.5f - pivotOffset.X) * mWidth, (0.5f - pivotOffset.Y) * mHeight, 0);
    public Vector3 worldCenter => cachedTransform.ToWorldPoint(localCenter);
    /// <summary>The size, with 1 for a dimension of 0.</summary>
    internal Vector2 relativeSize => new(mWidth > 0 ? mWidth : 1, mHeight > 0 ? mHeight : 1);

    /// <inheritdoc cref="UIRect.GetSides"/>
    public override Vector3[] GetSides(Transform? relativeTo)
    {
        var center = localCenter;
        var (x, y) = (mWidth / 2f, mHeight / 2f);
        mCorners[0] = center with { X = center.X - x };
        mCorners[1] = center with { Y = center.Y + y };
        mCorners[2] = center with { X = center.X + x };
        mCorners[3] = center with { Y = center.Y - y };
        foreach (ref var side in mCorners.AsSpan())
        {
            side = cachedTransform.ToWorldPoint(side);
            if (relativeTo != null) side = relativeTo.ToLocalPoint(side);
        }
        return mCorners;
    }

    /// <summary>Places and resizes it, in whole units. Anchored sides keep their targets and adjust their offsets.</summary>
    /// <param name="x">The left side, in the parent's space.</param>
    /// <param name="y">The lower side.</param>
    public override void SetRect(float x, float y, float width, float height)
    {
        var (w, h) = ((int)MathF.Floor(width + 0.5f), (int)MathF.Floor(height + 0.5f));
        var offset = pivotOffset;
        var place = cachedTransform.LocalPosition;
        cachedTransform.LocalPosition = new(MathF.Floor(x + offset.X * w + 0.5f), MathF.Floor(y + offset.Y * h + 0.5f), place.Z);
        SetDimensions(w, h);
        HoldAnchors(x, y, x + w, y + h);
    }

    protected override void OnAnchor()
    {
        var place = cachedTransform.LocalPosition;
        var offset = pivotOffset;
        float left = place.X - offset.X * mWidth, bottom = place.Y - offset.Y * mHeight, right = left + mWidth, top = bottom + mHeight;
        IsInFront = FindSides(ref left, ref bottom, ref right, ref top) || !hideIfOffScreen;

        var to = new Vector3(MathF.Round(float.Lerp(left, right, offset.X)), MathF.Round(float.Lerp(bottom, top, offset.Y)), place.Z);
        var (w, h) = InProportion((int)MathF.Floor(right - left + 0.5f), (int)MathF.Floor(top - bottom + 0.5f));
        (w, h) = (Math.Max(w, minWidth), Math.Max(h, minHeight));
        if (Vector3.DistanceSquared(place, to) > 0.001f)
        {
            cachedTransform.LocalPosition = to;
            if (IsInFront) mChanged = true;
        }
        if (w == mWidth && h == mHeight) return;
        Resize(w, h);
        if (IsInFront) mChanged = true;
    }

    /// <summary>
    /// Snaps to whole pixels. A picture that is not tiled or nine-sliced also takes its own size, and a label may grow:
    /// see <see cref="UILabel.MakePixelPerfect"/>.
    /// </summary>
    public virtual void MakePixelPerfect()
    {
        var place = cachedTransform.LocalPosition;
        var scale = cachedTransform.LocalScale;
        cachedTransform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z));
        cachedTransform.LocalScale = new(MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), 1);
    }

    internal void ResizeCollider() => PentoTools.UpdateWidgetCollider(GameObject, false);

    /// <summary>The widget's bounds in world space or in the given transform's.</summary>
    internal Bounds CalculateBounds(Transform? relativeTo = null)
    {
        var corners = worldCorners;
        if (relativeTo != null)
            foreach (ref var corner in corners.AsSpan()) corner = relativeTo.ToLocalPoint(corner);
        return Bounds.Of(corners);
    }

    /// <summary>
    /// Gives it a depth above all other widgets of the panel, so that it covers its own children too. <see cref="PentoTools.BringForward"/>
    /// takes them along. If it is already on top it keeps its depth, since the depth range is limited. Does nothing in the frame in which the
    /// widget was made.
    /// </summary>
    public void BringtoFront()
    {
        if (panel == null) return;
        int highest = int.MinValue;
        foreach (var widget in panel.widgets)
            if (!ReferenceEquals(widget, this)) highest = Math.Max(highest, widget.depth);
        if (depth > highest) return;
        if (highest == MaximumDepth) LowerTopmost();
        depth = highest + 1;
    }

    /// <summary>Makes room at the highest depth: the other widgets there move down by one, and so do those below them up to the first gap.</summary>
    void LowerTopmost()
    {
        var others = panel!.widgets.Where(widget => widget != this).ToList();
        int gap = MaximumDepth;
        while (others.Exists(widget => widget.depth == gap)) gap--;
        var places = others.FindAll(widget => widget.depth > gap).ConvertAll(static widget => (Widget: widget, Depth: widget.depth - 1));
        foreach (var (widget, lower) in places) widget.depth = lower;
    }
}
