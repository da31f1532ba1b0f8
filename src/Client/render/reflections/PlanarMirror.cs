using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// The geometry of a flat mirror, for every camera that renders one: floors, lakes and the UI avatars. The mirror plane
/// lies <paramref name="Offset"/> world units from <paramref name="Position"/> along the unit <paramref name="Normal"/>.
/// Matrices are the engine's: they transform row vectors, and clip space runs from -w to w in depth.
/// </summary>
readonly record struct PlanarMirror(Vector3 Position, Vector3 Normal, float Offset)
{
    /// <summary>The points v with dot(xyz, v) + w = 0.</summary>
    public Vector4 Plane => new(Normal, -Vector3.Dot(Normal, Position) - Offset);

    /// <summary>
    /// Gives the mirror camera the mirrored view and position of the viewer. Its image has the opposite winding, so it is
    /// rendered with inverted culling or with a shader that does not cull.
    /// </summary>
    /// <param name="clip">Also gives it the viewer's projection, with everything behind the mirror clipped away.</param>
    public void Aim(Camera mirrorCamera, Camera viewer, bool clip = true)
    {
        var reflection = CalculateReflectionMatrix(Plane);
        mirrorCamera.OwnView = reflection * viewer.View;
        mirrorCamera.DistancesFrom = viewer;
        mirrorCamera.Transform.Position = Vector3.Transform(viewer.Transform.Position, reflection);
        if (clip) mirrorCamera.OwnProjection = CalculateObliqueMatrix(viewer.Projection, CameraSpacePlane(mirrorCamera));
    }

    public static Matrix4x4 CalculateReflectionMatrix(Vector4 plane) => Matrix4x4.CreateReflection(new Plane(plane));

    /// <summary>The mirror plane in a camera's view space.</summary>
    /// <param name="sideSign">1 keeps what lies on the normal's side, -1 the other side.</param>
    public Vector4 CameraSpacePlane(Camera cam, float sideSign = 1)
    {
        var view = cam.View;
        var point = Vector3.Transform(Position + Normal * Offset, view);
        var normal = Vector3.Normalize(Vector3.TransformNormal(Normal, view)) * sideSign;
        return new(normal, -Vector3.Dot(point, normal));
    }

    /// <summary>The projection with its near plane replaced by a plane in view space.</summary>
    public static Matrix4x4 CalculateObliqueMatrix(Matrix4x4 projection, Vector4 clipPlane)
    {
        if (!Matrix4x4.Invert(projection, out var inverse)) return projection;
        var farCorner = Vector4.Transform(new Vector4(Sign(clipPlane.X), Sign(clipPlane.Y), 1, 1), inverse);
        float distance = Vector4.Dot(clipPlane, farCorner);
        if (distance == 0) return projection;

        var scaled = clipPlane * (2 / distance);
        projection.M13 = scaled.X - projection.M14;
        projection.M23 = scaled.Y - projection.M24;
        projection.M33 = scaled.Z - projection.M34;
        projection.M43 = scaled.W - projection.M44;
        return projection;

        // Math.Sign throws for NaN.
        static float Sign(float value) => value > 0 ? 1 : value < 0 ? -1 : 0;
    }
}
