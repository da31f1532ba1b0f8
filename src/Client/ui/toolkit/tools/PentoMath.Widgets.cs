using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Bounds, pivots, moving and resizing of widgets.
public static partial class PentoMath
{
    /// <summary>The pivot's normalised position: (0, 0) is the lower left, (1, 1) the upper right.</summary>
    public static Vector2 GetPivotOffset(UIWidget.Pivot pv) => new((int)pv % 3 * 0.5f, 1 - (int)pv / 3 * 0.5f);

    /// <summary>The nearest pivot.</summary>
    public static UIWidget.Pivot GetPivot(Vector2 offset) => (UIWidget.Pivot)(Third(offset.X) + 3 * Third(1 - offset.Y));
    static int Third(float part) => part < 0.25f ? 0 : part < 0.75f ? 1 : 2;

    /// <summary>The bounds of the widgets on the transform and its descendants, in its local space.</summary>
    public static Bounds CalculateRelativeWidgetBounds(Transform? trans) => CalculateRelativeWidgetBounds(trans, trans, false);
    /// <inheritdoc cref="CalculateRelativeWidgetBounds(Transform)"/>
    public static Bounds CalculateRelativeWidgetBounds(Transform? trans, bool considerInactive) => CalculateRelativeWidgetBounds(trans, trans, considerInactive);
    /// <summary>The bounds of the widgets on <paramref name="content"/> and its descendants, in another transform's space.</summary>
    public static Bounds CalculateRelativeWidgetBounds(Transform? relativeTo, Transform? content, bool considerInactive = false)
    {
        if (relativeTo == null || content == null) return default;
        var box = new Box(relativeTo.WorldToLocal);
        Include(content, considerInactive, ref box);
        return box.Bounds;
    }

    /// <summary>The bounds of the widgets on the transform and its descendants, in the world.</summary>
    public static Bounds CalculateAbsoluteWidgetBounds(Transform? trans)
    {
        if (trans == null) return default;
        var box = new Box(Matrix4x4.Identity);
        Include(trans, considerInactive: false, ref box);
        return box.Any ? box.Bounds : new(trans.Position, Vector3.Zero);
    }

    static void Include(Transform at, bool considerInactive, ref Box box)
    {
        if (!considerInactive && !at.GameObject.Active) return;
        if (at.Get<UIWidget>() is { } widget && (considerInactive || widget.Enabled))
            foreach (var corner in widget.worldCorners) box.Add(corner);
        foreach (var child in at.Children) Include(child, considerInactive, ref box);
    }

    /// <summary>Accumulates the bounds of points transformed by a matrix.</summary>
    struct Box(Matrix4x4 view)
    {
        Vector3 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);

        public readonly bool Any => min.X <= max.X;
        public readonly Bounds Bounds => Any ? Bounds.Between(min, max) : default;

        public void Add(Vector3 point)
        {
            point = Vector3.Transform(point, view);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }
    }

    /// <summary>The distance in pixels from a screen point to the rectangle's nearest edge; 0 inside.</summary>
    /// <param name="worldPoints">The rectangle's corners in order.</param>
    public static float DistanceToRectangle(Vector3[] worldPoints, Vector2 mousePos, Camera cam)
    {
        var corners = new Vector2[4];
        for (int i = 0; i < 4; i++) corners[i] = cam.WorldToScreen(worldPoints[i]).AsVector2();
        return DistanceToRectangle(corners, mousePos);
    }

    /// <summary>The distance from a point to the rectangle's nearest edge; 0 inside.</summary>
    /// <param name="screenPoints">The rectangle's corners in order.</param>
    public static float DistanceToRectangle(Vector2[] screenPoints, Vector2 mousePos)
    {
        bool inside = false;
        float nearest = float.PositiveInfinity;
        for (int i = 0, last = 3; i < 4; last = i++)
        {
            Vector2 a = screenPoints[last], b = screenPoints[i], edge = b - a;
            if (a.Y > mousePos.Y != b.Y > mousePos.Y && mousePos.X < edge.X * (mousePos.Y - a.Y) / edge.Y + a.X) inside = !inside;
            float along = edge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(mousePos - a, edge) / edge.LengthSquared(), 0, 1);
            nearest = Math.Min(nearest, Vector2.Distance(mousePos, a + edge * along));
        }
        return inside ? 0 : nearest;
    }

    /// <inheritdoc cref="MoveRect"/>
    public static void MoveWidget(UIRect w, float x, float y) => MoveRect(w, x, y);

    /// <summary>Moves a rect to the right and upwards, by whole units, and adjusts its anchor offsets to match.</summary>
    public static void MoveRect(UIRect rect, float x, float y)
    {
        int dx = (int)MathF.Floor(x + 0.5f), dy = (int)MathF.Floor(y + 0.5f);
        rect.cachedTransform.LocalPosition += new Vector3(dx, dy, 0);
        int anchors = 0;
        Shift(rect.leftAnchor, dx);
        Shift(rect.rightAnchor, dx);
        Shift(rect.bottomAnchor, dy);
        Shift(rect.topAnchor, dy);
        if (anchors > 0) rect.UpdateAnchors();

        void Shift(UIRect.AnchorPoint? anchor, int distance)
        {
            if (anchor?.target.OrNull() is null) return;
            anchor.absolute += distance;
            anchors++;
        }
    }

    /// <summary>
    /// Resizes by dragging the side or corner that the pivot names; the opposite sides stay. With the centre it grows in all directions.
    /// </summary>
    /// <param name="x">Units by which it is dragged to the right.</param>
    /// <param name="y">Units by which it is dragged upwards.</param>
    public static void ResizeWidget(UIWidget w, UIWidget.Pivot pivot, float x, float y, int minWidth, int minHeight) =>
        ResizeWidget(w, pivot, x, y, minWidth, minHeight, 100000, 100000);

    /// <inheritdoc cref="ResizeWidget(UIWidget, UIWidget.Pivot, float, float, int, int)"/>
    public static void ResizeWidget(UIWidget w, UIWidget.Pivot pivot, float x, float y, int minWidth, int minHeight, int maxWidth, int maxHeight)
    {
        var at = GetPivotOffset(pivot);
        if (pivot == UIWidget.Pivot.Center) AdjustWidget(w, -x, -y, x, y, minWidth, minHeight, maxWidth, maxHeight);
        else AdjustWidget(w, at.X == 0 ? x : 0, at.Y == 0 ? y : 0, at.X == 1 ? x : 0, at.Y == 1 ? y : 0, minWidth, minHeight, maxWidth, maxHeight);
    }

    /// <inheritdoc cref="AdjustWidget(UIWidget, float, float, float, float, int, int, int, int)"/>
    public static void AdjustWidget(UIWidget w, float left, float bottom, float right, float top) =>
        AdjustWidget(w, left, bottom, right, top, 2, 2, 100000, 100000);
    /// <inheritdoc cref="AdjustWidget(UIWidget, float, float, float, float, int, int, int, int)"/>
    public static void AdjustWidget(UIWidget w, float left, float bottom, float right, float top, int minWidth, int minHeight) =>
        AdjustWidget(w, left, bottom, right, top, minWidth, minHeight, 100000, 100000);

    /// <summary>Moves each side of a widget by this many units, to the right or upwards, within the size limits.</summary>
    public static void AdjustWidget(UIWidget w, float left, float bottom, float right, float top, int minWidth, int minHeight, int maxWidth, int maxHeight)
    {
        var place = w.cachedTransform;
        var (width, moveX) = Stretch(w.width, left, right, minWidth, maxWidth, w.pivotOffset.X);
        var (height, moveY) = Stretch(w.height, bottom, top, minHeight, maxHeight, w.pivotOffset.Y);
        place.LocalPosition += Vector3.Transform(new Vector3(moveX, moveY, 0), place.LocalRotation);
        (w.width, w.height) = (width, height);
        if (w.isAnchored) w.ResetAnchors();

        // The dragged side stops when the size reaches its limit.
        static (int Size, float Move) Stretch(int size, float low, float high, int min, int max, float pivot)
        {
            int wanted = (int)MathF.Round(size + high - low), allowed = Math.Clamp(wanted, min, Math.Max(min, max));
            if (low != 0) low = high == 0 ? size - allowed : low + (wanted - allowed) / 2f;
            high = allowed - size + low;
            return (allowed, low * (1 - pivot) + high * pivot);
        }
    }

    /// <summary>The camera that draws a UI object. A new one still has layer 0, and gets that of its panel when it is drawn.</summary>
    static Camera? CameraOf(Transform ui)
    {
        var panel = ui.GameObject.Layer == 0 ? PentoTools.FindInParents<UIPanel>(ui) : null;
        return PentoTools.FindCameraForLayer((panel?.GameObject ?? ui.GameObject).Layer);
    }

    /// <summary>Converts a screen position to the transform's local space.</summary>
    /// <param name="pos">In pixels from the lower left corner.</param>
    /// <param name="relativeTo">A UI object.</param>
    public static Vector2 ScreenToPixels(Vector2 pos, Transform relativeTo)
    {
        if (CameraOf(relativeTo) is not { } camera)
        {
            Core.JLog.LogMistake("No camera found for layer {0}", relativeTo.GameObject.Layer);
            return pos;
        }
        return relativeTo.ToLocalPoint(camera.ScreenToWorld(new(pos, 0))).AsVector2();
    }
    /// <summary>Converts a screen position to the space of the transform's parent.</summary>
    /// <param name="pos">In pixels from the lower left corner.</param>
    /// <param name="relativeTo">A UI object.</param>
    public static Vector2 ScreenToParentPixels(Vector2 pos, Transform relativeTo) => ScreenToPixels(pos, relativeTo.Parent ?? relativeTo);

    /// <summary>
    /// The LocalPosition that puts a UI object where the camera of the scene sees a world position. Set its z to 0, or the widget is
    /// not drawn for an object more than 10 units away. <see cref="OverlayPosition(Transform, Vector3, Camera)"/> moves the UI object there itself.
    /// </summary>
    /// <param name="relativeTo">The UI object.</param>
    public static Vector3 WorldToLocalPoint(Vector3 worldPos, Camera worldCam, Camera uiCam, Transform? relativeTo)
    {
        worldPos = uiCam.ViewportToWorld(worldCam.WorldToViewport(worldPos));
        return relativeTo?.Parent is { } parent ? parent.ToLocalPoint(worldPos) : worldPos;
    }

    /// <summary>
    /// Moves a UI object to where another camera sees a world position. One behind the camera gives a place too: check that the z of
    /// Camera.WorldToScreen is above 0.
    /// </summary>
    /// <param name="worldCam">The camera of the scene.</param>
    /// <param name="myCam">The camera of the UI.</param>
    public static void OverlayPosition(Transform trans, Vector3 worldPos, Camera worldCam, Camera myCam)
    {
        var seen = worldCam.WorldToViewport(worldPos);
        float ahead = myCam.WorldToViewport(trans.Position).Z;
        var place = myCam.ViewportToWorld(new(seen.X, seen.Y, ahead));
        bool isSeen = float.IsFinite(place.LengthSquared());   // not for a position in the camera's own plane
        if (isSeen) trans.Position = place;
    }
    /// <inheritdoc cref="OverlayPosition(Transform, Vector3, Camera, Camera)"/>
    /// <param name="worldCam">The camera of the scene.</param>
    public static void OverlayPosition(Transform trans, Vector3 worldPos, Camera worldCam)
    {
        if (CameraOf(trans) is { } own) OverlayPosition(trans, worldPos, worldCam, own);
    }
    /// <summary>Moves a UI object to where the target's camera sees the target.</summary>
    public static void OverlayPosition(Transform trans, Transform target)
    {
        if (CameraOf(target) is { } camera) OverlayPosition(trans, target.Position, camera);
    }
}
