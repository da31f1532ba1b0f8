using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Conversions between world, viewport (0 to 1) and screen space (pixels); the last two start at the lower left. Z is the
/// distance in front of the camera, negative behind it. They also work on a disabled camera.
/// </summary>
partial class Camera
{
    /// <summary>
    /// (0, 0) is the lower left of the camera's picture and (1, 1) its upper right; z is how far the point lies in front of the
    /// camera, negative behind it.
    /// </summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var viewPoint = Vector3.Transform(point, View);
        var clip = Vector4.Transform(viewPoint, Projection);
        return new(clip.X / clip.W / 2 + 0.5f, clip.Y / clip.W / 2 + 0.5f, viewPoint.Z);
    }

    /// <param name="point">
    /// x and y from 0 to 1, from the lower left of the camera's picture; z is the distance in front of the camera.
    /// </param>
    public Vector3 ViewportToWorld(Vector3 point)
    {
        var (near, far) = NearAndFarAt(point);
        return ToWorld(Vector3.Lerp(near, far, (point.Z - near.Z) / (far.Z - near.Z)));
    }

    /// <summary>Keeps z.</summary>
    public Vector3 ViewportToScreen(Vector3 point)
    {
        var area = PixelArea;
        return new(area.X + point.X * area.Width, area.Y + point.Y * area.Height, point.Z);
    }

    /// <summary>Keeps z.</summary>
    public Vector3 ScreenToViewport(Vector3 point)
    {
        var area = PixelArea;
        return new((point.X - area.X) / area.Width, (point.Y - area.Y) / area.Height, point.Z);
    }

    /// <summary>In pixels from the lower left; z is how far the point lies in front of the camera, negative behind it.</summary>
    public Vector3 WorldToScreen(Vector3 point) => ViewportToScreen(WorldToViewport(point));
    /// <param name="point">
    /// x and y in pixels from the lower left; z is the distance in front of the camera, so 0 gives the camera's own plane.
    /// </param>
    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(ScreenToViewport(point));

    /// <summary>Starts on the near plane.</summary>
    /// <param name="point">From 0 to 1, from the lower left; z is ignored.</param>
    public Ray ViewportToRay(Vector3 point)
    {
        var (near, far) = NearAndFarAt(point);
        var origin = ToWorld(near);
        return new(origin, Vector3.Normalize(ToWorld(far) - origin));
    }

    /// <summary>Starts on the near plane.</summary>
    /// <param name="point">Pixels from the lower left, such as <see cref="Input.MousePosition"/>; z is ignored.</param>
    public Ray ScreenToRay(Vector3 point) => ViewportToRay(ScreenToViewport(point));

    /// <summary>Where the ray through a viewport point meets the near and far planes, in view space.</summary>
    (Vector3 Near, Vector3 Far) NearAndFarAt(Vector3 point)
    {
        Matrix4x4.Invert(Projection, out var inverse);
        return (Unproject(-1), Unproject(1));

        Vector3 Unproject(float depth)
        {
            var homogeneous = Vector4.Transform(new Vector4(point.X * 2 - 1, point.Y * 2 - 1, depth, 1), inverse);
            return new Vector3(homogeneous.X, homogeneous.Y, homogeneous.Z) / homogeneous.W;
        }
    }

    Vector3 ToWorld(Vector3 viewPoint)
    {
        Matrix4x4.Invert(View, out var inverse);
        return Vector3.Transform(viewPoint, inverse);
    }
}
