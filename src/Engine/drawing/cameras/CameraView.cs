/*
 * Carries a camera's matrices, position and screen size to the shaders, with the global uniforms
 * as the only store. A pass builds a value with Of and assigns it to Current before drawing; a
 * nested render reads Current first and assigns it back afterwards.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>The global shader uniforms that describe the rendering camera.</summary>
readonly record struct CameraView(Matrix4x4 View, Matrix4x4 Projection, Vector4 Position, Vector4 Screen)
{
    static readonly PropertyId
        viewId = "_View", projectionId = "_Projection", viewProjectionId = "_ViewProjection", positionId = "_CameraPosition", screenId = "_ScreenSize";

    /// <summary>The active view. Code that changes it temporarily must restore it.</summary>
    public static CameraView Current
    {
        get
        {
            var globals = Shader.Globals;
            return new(globals.GetMatrix(viewId), globals.GetMatrix(projectionId), globals.GetVector(positionId), globals.GetVector(screenId));
        }
        set
        {
            var globals = Shader.Globals;
            globals.Set(viewId, value.View);
            globals.Set(projectionId, value.Projection);
            // Vectors are rows, so the view stands left and applies first. Derived here, the
            // product always matches both matrices.
            globals.Set(viewProjectionId, value.View * value.Projection);
            globals.Set(positionId, value.Position);
            globals.Set(screenId, value.Screen);
        }
    }

    /// <summary>
    /// The area needs non-zero sides, as SizeOf divides by them: a width of 1280 gives 0.00078.
    /// </summary>
    public static CameraView Of(Camera camera, Rect area) =>
        new(camera.View, camera.Projection, new(camera.Transform.Position, 1), SizeOf(area));

    /// <summary>(width, height, 1 / width, 1 / height), in pixels.</summary>
    public static Vector4 SizeOf(Rect area) => new(area.Width, area.Height, 1 / area.Width, 1 / area.Height);
}
