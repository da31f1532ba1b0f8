using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Finding cameras, and the sides and corners of their views.
public static partial class PentoTools
{
    static readonly Vector2[] middles = [new(0, 0.5f), new(0.5f, 1), new(1, 0.5f), new(0.5f, 0)];
    static readonly Vector2[] corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
    /// <summary>Valid until the next call.</summary>
    static readonly Vector3[] mSides = new Vector3[4];

    /// <summary>The event camera that renders this layer, else the first camera that does.</summary>
    public static Camera? FindCameraForLayer(int layer)
    {
        if (UICamera.FindCameraForLayer(layer)?.cachedCamera is { } camera) return camera;
        if (Camera.Main is { } main && Draws(main, layer)) return main;
        var all = Camera.All;
        for (int i = 0; i < all.Count; i++)
            if (Draws(all[i], layer)) return all[i];
        return null;
    }

    static bool Draws(Camera camera, int layer) => (camera.LayerMask & 1 << layer) != 0;

    /// <summary>The point of an object's plane that is seen at a screen position, in the object's local space.</summary>
    internal static Vector2? PlaceOn(Transform plane, Camera camera, Vector2 screenPos)
    {
        var ray = camera.ScreenToRay(new(screenPos, 0));
        var normal = plane.ToWorldDirection(Vector3.UnitZ);
        float facing = Vector3.Dot(ray.Direction, normal);
        if (facing == 0) return null;
        return plane.ToLocalPoint(ray.At(Vector3.Dot(plane.Position - ray.Origin, normal) / facing)).AsVector2();
    }

    /// <summary>
    /// The midpoints of the view's left, top, right and bottom edge, halfway between the clip planes. The next call reuses the array.
    /// </summary>
    /// <param name="relativeTo">Gives the points in its space; null gives them in the world.</param>
    public static Vector3[] GetSides(Camera cam, Transform? relativeTo = null) => GetSides(cam, (cam.Near + cam.Far) / 2, relativeTo);
    /// <summary>The midpoints of the view's left, top, right and bottom edge. The next call reuses the array.</summary>
    /// <param name="depth">Units from the camera.</param>
    /// <param name="relativeTo">Gives the points in its space; null gives them in the world.</param>
    public static Vector3[] GetSides(Camera cam, float depth, Transform? relativeTo = null) => Places(cam, middles, depth, relativeTo);

    /// <summary>
    /// The view's corners, halfway between the clip planes: lower left, upper left, upper right and lower right. The next call reuses the array.
    /// </summary>
    /// <param name="relativeTo">Gives the points in its space; null gives them in the world.</param>
    public static Vector3[] GetWorldCorners(Camera cam, Transform? relativeTo = null) => GetWorldCorners(cam, (cam.Near + cam.Far) / 2, relativeTo);
    /// <summary>The view's corners: lower left, upper left, upper right and lower right. The next call reuses the array.</summary>
    /// <param name="depth">Units from the camera.</param>
    /// <param name="relativeTo">Gives the points in its space; null gives them in the world.</param>
    public static Vector3[] GetWorldCorners(Camera cam, float depth, Transform? relativeTo = null) => Places(cam, corners, depth, relativeTo);

    static Vector3[] Places(Camera cam, Vector2[] points, float depth, Transform? relativeTo)
    {
        for (int i = 0; i < 4; i++)
        {
            var place = cam.ViewportToWorld(new(points[i], depth));
            mSides[i] = relativeTo == null ? place : relativeTo.ToLocalPoint(place);
        }
        return mSides;
    }
}
