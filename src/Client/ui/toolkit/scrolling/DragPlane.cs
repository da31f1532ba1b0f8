using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Projects a dragging pointer onto a plane through the pressed point, to get its movement in world space.</summary>
struct DragPlane
{
    Vector3 through, normal, last;

    /// <summary>The plane through the current touch's hit point, parallel to the object that will move.</summary>
    public static DragPlane Under(Transform moved) => new()
    {
        through = UICamera.lastWorldPosition,
        last = UICamera.lastWorldPosition,
        normal = moved.ToWorldDirection(-Vector3.UnitZ),
    };

    /// <summary>The pointer's movement in world space since the last call; null when its ray misses the plane.</summary>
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
