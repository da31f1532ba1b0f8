using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The reference rectangle of <see cref="UIAnchor"/> and <see cref="UIStretch"/>: a widget, a panel's clip region, the bounds of an
/// object's widgets, or a camera's viewport.
/// </summary>
/// <param name="Space">The space of the area's coordinates; null for the camera's screen pixels.</param>
readonly record struct Surroundings(Rect Area, Transform? Space, Camera? Camera)
{
    public static Surroundings? Of(GameObject? container, Camera? camera)
    {
        if (container == null) return camera == null ? null : new(camera.PixelArea, null, camera);
        if (container.Get<UIRect>() is { } rect)
        {
            var corners = rect.localCorners;
            return new(Rect.Between(corners[0].AsVector2(), corners[2].AsVector2()), container.Transform, null);
        }
        var bounds = PentoMath.CalculateRelativeWidgetBounds(container.Transform, false);
        return new(Rect.Between(bounds.Min.AsVector2(), bounds.Max.AsVector2()), container.Transform, null);
    }

    /// <summary>Converts a point of the area to a local position for the target, keeping its Z.</summary>
    public Vector3 PlaceFor(Transform target, Vector2 point)
    {
        var world = Space != null ? Space.ToWorldPoint(new(point, 0))
            : Camera!.ScreenToWorld(new(point, Camera.WorldToScreen(target.Position).Z));
        var local = target.Parent is { } parent ? parent.ToLocalPoint(world) : world;
        return new(local.AsVector2(), target.LocalPosition.Z);
    }
}
