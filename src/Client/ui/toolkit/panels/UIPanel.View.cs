using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>The panel's rectangle: its clip region, or the whole screen if it has none.</summary>
partial class UIPanel
{
    /// <summary>A panel's anchors position its clip region, not its object.</summary>
    public override bool canBeAnchored => false;
    public float width => GetViewSize().X;
    public float height => GetViewSize().Y;

    /// <summary>In the panel's units.</summary>
    public Vector2 GetViewSize() => mClipping == UIDrawCall.Clipping.None ? GetWindowSize() : new(mClipRange.Z, mClipRange.W);

    /// <summary>The size of the screen in the panel's units.</summary>
    public Vector2 GetWindowSize()
    {
        var size = PentoTools.screenSize;
        return root is { } above ? size * above.GetPixelSizeAdjustment((int)MathF.Round(size.Y)) : size;
    }

    public override Vector3[] localCorners
    {
        get
        {
            if (mClipping == UIDrawCall.Clipping.None && anchorCamera is { } camera)
                return [.. PentoTools.GetWorldCorners(camera, cameraRayDistance, cachedTransform)];
            var region = finalClipRegion;
            float left = region.X - region.Z / 2, bottom = region.Y - region.W / 2, right = left + region.Z, top = bottom + region.W;
            return [new(left, bottom, 0), new(left, top, 0), new(right, top, 0), new(right, bottom, 0)];
        }
    }

    /// <inheritdoc cref="UIRect.GetSides"/>
    public override Vector3[] GetSides(Transform? relativeTo)
    {
        if (mClipping == UIDrawCall.Clipping.None) return anchorOffset ? MovedSides(relativeTo) : base.GetSides(relativeTo);
        var corners = worldCorners;
        Vector3 a = corners[0], b = corners[1], c = corners[2], d = corners[3];
        mSides[0] = (a + b) / 2;
        mSides[1] = (b + c) / 2;
        mSides[2] = (c + d) / 2;
        mSides[3] = (d + a) / 2;
        if (relativeTo != null)
            foreach (ref var side in mSides.AsSpan()) side = relativeTo.ToLocalPoint(side);
        return mSides;
    }

    /// <summary>The sides of the view, offset by the panel's position.</summary>
    Vector3[] MovedSides(Transform? relativeTo)
    {
        var sides = base.GetSides(null);
        foreach (ref var side in sides.AsSpan())
        {
            side += cachedTransform.Position;
            if (relativeTo != null) side = relativeTo.ToLocalPoint(side);
        }
        return sides;
    }

    /// <summary>Moves the panel's object and resizes the clip region to this rectangle.</summary>
    /// <param name="x">The left side, in the parent's space.</param>
    /// <param name="y">The lower side.</param>
    public override void SetRect(float x, float y, float width, float height)
    {
        // An even size keeps both edges on whole pixels.
        int w = (int)MathF.Floor(width + 0.5f) / 2 * 2, h = (int)MathF.Floor(height + 0.5f) / 2 * 2;
        var scrolled = mClipping == UIDrawCall.Clipping.None ? Vector2.Zero : mClipOffset;
        var place = new Vector2(MathF.Floor(x + w / 2 + 0.5f), MathF.Floor(y + h / 2 + 0.5f)) - scrolled;
        cachedTransform.LocalPosition = new(place, cachedTransform.LocalPosition.Z);
        baseClipRegion = new(0, 0, Math.Max(w, SmallestSize.X), Math.Max(h, SmallestSize.Y));
        HoldAnchors(x, y, x + w, y + h);
    }

    Vector2 SmallestSize => Vector2.Max(new(2), mClipSoftness);

    protected override void OnAnchor()
    {
        if (mClipping == UIDrawCall.Clipping.None) return;
        // Anchors are resolved in the parent's space.
        var place = cachedTransform.LocalPosition;
        var origin = new Vector2(place.X, place.Y) + mClipOffset;
        var size = GetViewSize();
        float left = origin.X + mClipRange.X - size.X / 2, bottom = origin.Y + mClipRange.Y - size.Y / 2, right = left + size.X, top = bottom + size.Y;
        FindSides(ref left, ref bottom, ref right, ref top);
        baseClipRegion = new((left + right) / 2 - origin.X, (bottom + top) / 2 - origin.Y,
            Math.Max(right - left, SmallestSize.X), Math.Max(top - bottom, SmallestSize.Y));
    }

    /// <summary>The offset that moves content with these corners into the clip region, or makes it cover the region if it is larger.</summary>
    public virtual Vector3 CalculateConstrainOffset(Vector2 min, Vector2 max)
    {
        var region = finalClipRegion;
        Vector2 centre = new(region.X, region.Y), half = new Vector2(region.Z, region.W) / 2;
        if (softBorderPadding && mClipping == UIDrawCall.Clipping.SoftClip) half -= mClipSoftness;
        return new(PentoMath.ConstrainRect(min, max, centre - half, centre + half), 0);
    }

    /// <summary>Moves the target so that its bounds, in panel space, lie in the clip region. False when they already do.</summary>
    /// <param name="immediate">False moves it with a spring.</param>
    public bool ConstrainTargetToBounds(Transform target, ref Bounds targetBounds, bool immediate)
    {
        var offset = CalculateConstrainOffset(new(targetBounds.Min.X, targetBounds.Min.Y), new(targetBounds.Max.X, targetBounds.Max.Y));
        if (offset.LengthSquared() == 0) return false;
        if (immediate)
        {
            target.LocalPosition += offset;
            targetBounds.Center += offset;
            if (target.GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
        }
        else
        {
            var spring = SpringPosition.Begin(target.GameObject, target.LocalPosition + offset, 13);
            spring.ignoreTimeScale = true;
            spring.worldSpace = false;
        }
        return true;
    }

    /// <summary>Moves the target so that its widgets lie in the clip region. False when they already do.</summary>
    /// <param name="immediate">False moves it with a spring.</param>
    public bool ConstrainTargetToBounds(Transform target, bool immediate)
    {
        var bounds = PentoMath.CalculateRelativeWidgetBounds(cachedTransform, target);
        return ConstrainTargetToBounds(target, ref bounds, immediate);
    }
}
