using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

partial class UIRect
{
    public enum AnchorType { None, Unified, Advanced }

    /// <summary>When the anchors are applied: each time the object is enabled, in each frame, or once.</summary>
    public enum AnchorUpdate { OnEnable, OnUpdate, OnStart }

    /// <summary>Only scripts use it.</summary>
    public static bool autoClearAnchor;

    /// <summary>
    /// With None, anchors are applied only by <see cref="UpdateAnchors"/>. Unified anchors every side without a target to the parent rect.
    /// </summary>
    [Stored] public AnchorType anchorType;
    [Stored] public AnchorPoint leftAnchor = new(), rightAnchor = new(1), bottomAnchor = new(), topAnchor = new(1);
    /// <summary>
    /// Enabling an anchored rect changes <see cref="AnchorUpdate.OnUpdate"/> to <see cref="AnchorUpdate.OnEnable"/>, so OnUpdate must be
    /// set afterwards.
    /// </summary>
    [Stored] public AnchorUpdate updateAnchors;

    /// <summary>A shared result buffer for <see cref="GetSides"/>, valid until the next call.</summary>
    protected static readonly Vector3[] mSides = new Vector3[4];

    protected bool mAnchorsCached;
    /// <summary>The anchors are due, whatever <see cref="updateAnchors"/> says.</summary>
    bool mUpdateAnchors = true;
    int mUpdateFrame = -1;
    Camera? mCam;

    /// <summary>The camera that renders the rect.</summary>
    public Camera? anchorCamera
    {
        get
        {
            if (!mAnchorsCached) ResetAnchors();
            return mCam.OrNull();
        }
    }

    /// <summary>
    /// The rect's distance from its camera, along the view direction. Halfway between the clip planes if the camera is orthographic or the
    /// rect's plane is not ahead of it.
    /// </summary>
    internal float cameraRayDistance
    {
        get
        {
            if (anchorCamera?.Viewpoint is not { } camera) return 0;
            if (!camera.Orthographic)
            {
                var ahead = camera.Transform.Forward;
                var facing = cachedTransform.Forward;
                float slope = Vector3.Dot(ahead, facing);
                if (slope != 0 && Vector3.Dot(cachedTransform.Position - camera.Transform.Position, facing) / slope is > 0 and var distance) return distance;
            }
            return (camera.Near + camera.Far) / 2;
        }
    }

    public virtual bool isAnchoredHorizontally => leftAnchor?.target != null || rightAnchor?.target != null;
    public virtual bool isAnchoredVertically => bottomAnchor?.target != null || topAnchor?.target != null;
    public bool isFullyAnchored => leftAnchor?.target != null && rightAnchor?.target != null && topAnchor?.target != null && bottomAnchor?.target != null;
    public virtual bool canBeAnchored => true;
    public bool isAnchored => canBeAnchored && HasTargets;
    bool HasTargets => leftAnchor?.target != null || rightAnchor?.target != null || bottomAnchor?.target != null || topAnchor?.target != null;

    /// <summary>
    /// The midpoints of the left, top, right and bottom side, in world space or in the given transform's. The next call may reuse the array.
    /// </summary>
    public virtual Vector3[] GetSides(Transform? relativeTo)
    {
        if (anchorCamera is { } camera) return PentoTools.GetSides(camera, cameraRayDistance, relativeTo);
        Array.Fill(mSides, relativeTo == null ? cachedTransform.Position : relativeTo.ToLocalPoint(cachedTransform.Position));
        return mSides;
    }

    /// <summary>
    /// Ties all four sides to a widget, a panel or another object, with the offsets that they have: at first the rect becomes as large as
    /// the target. It is applied now and each time the object is enabled; <see cref="updateAnchors"/> changes that. Null unties them.
    /// </summary>
    /// <param name="target">A panel that does not clip, as that of a window, counts as the whole screen.</param>
    public void SetAnchor(Transform? target)
    {
        CheckAnchor();
        leftAnchor.target = rightAnchor.target = topAnchor.target = bottomAnchor.target = target;
        // Setting a target turns anchoring on.
        if (target != null && anchorType == AnchorType.None) anchorType = AnchorType.Advanced;
        ResetAnchors();
        UpdateAnchors();
    }

    /// <inheritdoc cref="SetAnchor(Transform)"/>
    public void SetAnchor(GameObject? target) => SetAnchor(target.OrNull()?.Transform);

    /// <summary>
    /// Ties each side to the same side of the target. It is applied now and each time the object is enabled; <see cref="updateAnchors"/>
    /// changes that.
    /// </summary>
    /// <param name="target">A panel that does not clip, as that of a window, counts as the whole screen.</param>
    /// <param name="left">The offset in units from the target's left side, to the right; likewise for the others.</param>
    /// <param name="bottom">Upwards.</param>
    /// <param name="right">To the right, so -10 lies inside the target.</param>
    /// <param name="top">Upwards, so -10 lies inside the target.</param>
    public void SetAnchor(GameObject? target, int left, int bottom, int right, int top)
    {
        CheckAnchor();
        leftAnchor.relative = 0;
        leftAnchor.absolute = left;
        bottomAnchor.relative = 0;
        bottomAnchor.absolute = bottom;
        rightAnchor.relative = 1;
        rightAnchor.absolute = right;
        topAnchor.relative = 1;
        topAnchor.absolute = top;
        SetAnchor(target);
    }

    /// <summary>Looks up the targets' rects and cameras and the rect's own camera again.</summary>
    public void ResetAnchors()
    {
        CheckAnchor();
        mAnchorsCached = true;
        Find(leftAnchor);
        Find(bottomAnchor);
        Find(rightAnchor);
        Find(topAnchor);
        mCam = PentoTools.FindCameraForLayer(cachedGameObject.Layer);

        static void Find(AnchorPoint anchor)
        {
            var target = anchor.target.OrNull();
            anchor.rect = target?.GameObject.Get<UIRect>();
            anchor.targetCam = target is null || anchor.rect is not null ? null : PentoTools.FindCameraForLayer(target.GameObject.Layer);
        }
    }

    /// <summary>Looks up the targets again and applies the anchors.</summary>
    public void ResetAndUpdateAnchors()
    {
        ResetAnchors();
        UpdateAnchors();
    }

    /// <summary>Applies the anchors now.</summary>
    public void UpdateAnchors()
    {
        if (!HasTargets) return;
        mUpdateFrame = -1;
        mUpdateAnchors = true;
        UpdateAnchorsInternal(Time.Frame);
    }

    internal void UpdateRectAnchors(int frame)
    {
        if (!mAnchorsCached) ResetAnchors();
        if (mUpdateFrame == frame || anchorType == AnchorType.None) return;
        if (mUpdateAnchors || updateAnchors == AnchorUpdate.OnUpdate) UpdateAnchorsInternal(frame);
    }

    /// <summary>Updates the targets first.</summary>
    void UpdateAnchorsInternal(int frame)
    {
        mUpdateFrame = frame;
        mUpdateAnchors = false;
        if (!mAnchorsCached) ResetAnchors();
        UpdateTarget(leftAnchor.rect, frame);
        UpdateTarget(bottomAnchor.rect, frame);
        UpdateTarget(rightAnchor.rect, frame);
        UpdateTarget(topAnchor.rect, frame);
        if (anchorType != AnchorType.None || HasTargets) OnAnchor();

        static void UpdateTarget(UIRect? target, int frame)
        {
            if (target != null && target.mUpdateFrame != frame) target.UpdateAnchorsInternal(frame);
        }
    }

    /// <summary>Positions the anchored sides.</summary>
    protected abstract void OnAnchor();

    /// <summary>Resolves the four anchors in the parent's space. A side without a target keeps the value passed in.</summary>
    /// <returns>False when the rect is anchored to a point behind the camera.</returns>
    protected bool FindSides(ref float left, ref float bottom, ref float right, ref float top)
    {
        CheckAnchor();
        var above = cachedTransform.Parent;
        if (leftAnchor.target != null && ReferenceEquals(leftAnchor.target, rightAnchor.target)
            && ReferenceEquals(leftAnchor.target, bottomAnchor.target) && ReferenceEquals(leftAnchor.target, topAnchor.target)
            && leftAnchor.GetSides(above) is null)
        {
            var place = GetLocalPos(leftAnchor, above);
            left = place.X + leftAnchor.absolute;
            bottom = place.Y + bottomAnchor.absolute;
            right = place.X + rightAnchor.absolute;
            top = place.Y + topAnchor.absolute;
            return place.Z >= 0;
        }
        left = Side(leftAnchor, above, left, vertical: false);
        right = Side(rightAnchor, above, right, vertical: false);
        bottom = Side(bottomAnchor, above, bottom, vertical: true);
        top = Side(topAnchor, above, top, vertical: true);
        return true;
    }

    float Side(AnchorPoint anchor, Transform? above, float present, bool vertical) =>
        anchor.target == null ? present : anchor.absolute + OriginOf(anchor, above, vertical);

    /// <summary>The coordinate to which an anchor's offset is added, in the given space.</summary>
    float OriginOf(AnchorPoint anchor, Transform? above, bool vertical)
    {
        if (anchor.GetSides(above) is { } sides)
            return vertical ? float.Lerp(sides[3].Y, sides[1].Y, anchor.relative) : float.Lerp(sides[0].X, sides[2].X, anchor.relative);
        var place = GetLocalPos(anchor, above);
        return vertical ? place.Y : place.X;
    }

    /// <summary>Projects an anchor's target through its own camera and the rect's, into the given space.</summary>
    protected Vector3 GetLocalPos(AnchorPoint anchor, Transform? above)
    {
        if (anchorCamera is not { } own || anchor.targetCam == null || anchor.target == null) return cachedTransform.LocalPosition;
        var seen = anchor.targetCam.WorldToViewport(anchor.target.Position);
        var view = anchor.targetCam.Viewpoint.Viewport;
        var place = own.ViewportToWorld(new(seen.X * view.Z + view.X, seen.Y * view.W + view.Y, seen.Z));
        if (above != null) place = above.ToLocalPoint(place);
        return new(MathF.Floor(place.X + 0.5f), MathF.Floor(place.Y + 0.5f), place.Z);
    }

    /// <summary>Adjusts the anchor offsets so that the sides stay at these coordinates in the parent's space.</summary>
    protected void HoldAnchors(float left, float bottom, float right, float top)
    {
        if (!HasTargets) return;
        if (!mAnchorsCached) ResetAnchors();
        Hold(leftAnchor, left, vertical: false);
        Hold(rightAnchor, right, vertical: false);
        Hold(bottomAnchor, bottom, vertical: true);
        Hold(topAnchor, top, vertical: true);

        void Hold(AnchorPoint anchor, float coordinate, bool vertical)
        {
            if (anchor.target != null) anchor.absolute = (int)MathF.Floor(coordinate - OriginOf(anchor, cachedTransform.Parent, vertical) + 0.5f);
        }
    }

    internal void CheckAnchor()
    {
        leftAnchor ??= new();
        rightAnchor ??= new(1);
        bottomAnchor ??= new();
        topAnchor ??= new(1);
    }

    internal void ClearAnchor()
    {
        leftAnchor = rightAnchor = bottomAnchor = topAnchor = null!;
        mCam = null;
    }

    /// <summary>Anchors are applied once each time the rect is enabled.</summary>
    void AllowAnchoring()
    {
        mUpdateFrame = -1;
        if (updateAnchors == AnchorUpdate.OnUpdate && isAnchored) updateAnchors = AnchorUpdate.OnEnable;
        if (updateAnchors != AnchorUpdate.OnEnable) return;
        mAnchorsCached = false;
        mUpdateAnchors = true;
    }

    void AnchorToParent()
    {
        if (anchorType != AnchorType.Unified) return;
        CheckAnchor();
        if (parent?.cachedTransform is not { } above) return;
        leftAnchor.target = leftAnchor.target.OrNull() ?? above;
        rightAnchor.target = rightAnchor.target.OrNull() ?? above;
        bottomAnchor.target = bottomAnchor.target.OrNull() ?? above;
        topAnchor.target = topAnchor.target.OrNull() ?? above;
        mAnchorsCached = false;
    }
}
