using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>The clip region, and culling widgets against it.</summary>
partial class UIPanel
{
    [Stored] Texture? mClipTexture;
    [Stored] UIDrawCall.Clipping mClipping;
    /// <summary>Centre and size, in the panel's space.</summary>
    [Stored] Vector4 mClipRange = new(0, 0, 300, 200);
    [Stored] Vector2 mClipSoftness = new(4, 4);
    /// <summary>The scroll offset of the clip region.</summary>
    [Stored] Vector2 mClipOffset;

    /// <summary>Called when the clip region has moved or changed its size.</summary>
    public OnClippingMoved? onClipMove;
    /// <summary>For the client itself: a script that sets <see cref="onClipMove"/> replaces all its listeners.</summary>
    internal event OnClippingMoved? ClipMoved;

    /// <summary>Every widget must be culled again: a clip region, the alpha or the way of culling has changed.</summary>
    bool mResized;
    int mMatrixFrame = -1;
    Vector2 mMin, mMax;
    /// <summary>Centre and half size, as the draw calls pass them to their shaders.</summary>
    internal Vector4 drawCallClipRange;

    /// <summary>Set it together with <see cref="baseClipRegion"/>.</summary>
    public UIDrawCall.Clipping clipping
    {
        get => mClipping;
        set
        {
            if (mClipping == value) return;
            mClipping = value;
            InvalidateClipping();
        }
    }

    public bool hasClipping => mClipping is UIDrawCall.Clipping.SoftClip or UIDrawCall.Clipping.TextureMask;
    public bool hasCumulativeClipping => clipCount != 0;
    internal bool clipsChildren => hasCumulativeClipping;

    /// <summary>The number of regions that clip the widgets: the panel's own and those of its parents.</summary>
    public int clipCount
    {
        get
        {
            int count = 0;
            for (var panel = this; panel is not null; panel = panel.parentPanel)
                if (panel.hasClipping) count++;
            return count;
        }
    }

    /// <summary>The centre and the size: x, y, width, height, in the panel's space.</summary>
    public Vector4 baseClipRegion
    {
        get => mClipRange;
        set
        {
            var change = Vector4.Abs(mClipRange - value);
            if (Math.Max(Math.Max(change.X, change.Y), Math.Max(change.Z, change.W)) <= 0.001f) return;
            mClipRange = value;
            InvalidateClipping();
            Get<UIScrollView>()?.UpdatePosition();
            RaiseClipMove();
        }
    }

    /// <summary>Moves the clip region, as scrolling does.</summary>
    public Vector2 clipOffset
    {
        get => mClipOffset;
        set
        {
            if (Math.Abs(mClipOffset.X - value.X) <= 0.001f && Math.Abs(mClipOffset.Y - value.Y) <= 0.001f) return;
            mClipOffset = value;
            InvalidateClipping();
            RaiseClipMove();
        }
    }

    void RaiseClipMove()
    {
        Listeners.Notify(onClipMove, this, static (listener, panel) => listener(panel));
        Listeners.Notify(ClipMoved, this, static (listener, panel) => listener(panel));
    }

    /// <summary>The width in units over which SoftClip fades the edges, for the sides and for top and bottom.</summary>
    public Vector2 clipSoftness
    {
        get => mClipSoftness;
        set
        {
            if (mClipSoftness == value) return;
            mClipSoftness = value;
            InvalidateClipping();
        }
    }

    /// <summary>The mask for <see cref="UIDrawCall.Clipping.TextureMask"/>.</summary>
    public Texture? clipTexture
    {
        get => mClipTexture.OrNull();
        set
        {
            if (ReferenceEquals(mClipTexture, value)) return;
            mClipTexture = value;
            Invalidate(false);
            InvalidateClipping();
        }
    }

    /// <summary>Centre and size including the scroll offset; the whole view if <see cref="clipping"/> is None.</summary>
    public Vector4 finalClipRegion
    {
        get
        {
            var size = GetViewSize();
            return mClipping == UIDrawCall.Clipping.None ? new(0, 0, size.X, size.Y)
                : new(mClipRange.X + mClipOffset.X, mClipRange.Y + mClipOffset.Y, size.X, size.Y);
        }
    }

    /// <summary>Includes the child panels, which the region clips too.</summary>
    void InvalidateClipping()
    {
        mResized = true;
        mMatrixFrame = -1;
        foreach (var panel in list)
            if (ReferenceEquals(panel.mParentPanel, this)) panel.InvalidateClipping();
    }

    /// <summary>Computes the corners of the clip region, once per frame unless it changes.</summary>
    void UpdateTransformMatrix()
    {
        if (mMatrixFrame == currentFrame) return;
        mMatrixFrame = currentFrame;
        var half = GetViewSize() / 2;
        var centre = new Vector2(mClipRange.X, mClipRange.Y) + mClipOffset;
        (mMin, mMax) = (centre - half, centre + half);
    }

    /// <summary>Whether the rectangle with these world corners overlaps the clip region.</summary>
    public bool IsVisible(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        UpdateTransformMatrix();
        var toPanel = cachedTransform.WorldToLocal;
        a = Vector3.Transform(a, toPanel);
        b = Vector3.Transform(b, toPanel);
        c = Vector3.Transform(c, toPanel);
        d = Vector3.Transform(d, toPanel);
        Vector3 min = Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d)), max = Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d));
        return max.X >= mMin.X && max.Y >= mMin.Y && min.X <= mMax.X && min.Y <= mMax.Y;
    }

    /// <summary>Skips the test when nothing can cull the widget.</summary>
    internal bool IsInView(UIWidget w, bool clips) => !clips && !w.hideIfOffScreen && !w.ignorCaculateVisible || IsVisible(w);

    /// <summary>Whether the widget overlaps the clip regions of this panel and of all its parents.</summary>
    public bool IsVisible(UIWidget w)
    {
        if (w.ignorCaculateVisible) return w.visibleByPanel;
        bool visible = true;
        var corners = w.worldCorners;
        for (var panel = this; panel is not null && visible; panel = panel.parentPanel)
            if (panel.hasClipping || w.hideIfOffScreen)
                visible = panel.IsVisible(corners[0], corners[1], corners[2], corners[3]);
        w.onVisibleChange?.Invoke(visible);
        return visible;
    }

    /// <summary>Whether the widget is in this panel, which need not clip, or in a clipped panel inside it.</summary>
    public bool Affects(UIWidget? w)
    {
        if (w == null) return false;
        for (var panel = w.panel.OrNull(); panel is not null; panel = panel.parentPanel)
        {
            if (ReferenceEquals(panel, this)) return true;
            if (!panel.hasCumulativeClipping) return false;
        }
        return false;
    }
}
