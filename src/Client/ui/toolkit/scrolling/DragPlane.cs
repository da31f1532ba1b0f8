using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Where a dragging finger lies in the world: on the plane through the point that it pressed, facing the viewer.</summary>
struct DragPlane
{
    Vector3 through, normal, last;

    /// <summary>The plane of what the current touch has hit, turned like the object that will move.</summary>
    public static DragPlane Under(Transform moved) => new()
    {
        through = UICamera.lastWorldPosition,
        last = UICamera.lastWorldPosition,
        normal = moved.ToWorldDirection(-Vector3.UnitZ),
    };

    /// <summary>How far the finger has moved in the world since the last call; none while the camera can't see the plane.</summary>
    public Vector3? Follow(Vector2 finger)
    {
        if (UICamera.currentCamera.OrNull() is not { } camera) return null;
        var ray = camera.ScreenToRay(new(finger, 0));
        float approach = Vector3.Dot(ray.Direction, normal);
        if (MathF.Abs(approach) < 1e-6f) return null;
        float distance = Vector3.Dot(through - ray.Origin, normal) / approach;
        if (distance < 0) return null;
        var point = ray.At(distance);
        var offset = point - last;
        last = point;
        return offset;
    }
}
