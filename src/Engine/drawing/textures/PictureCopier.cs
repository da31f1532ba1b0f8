using System.Numerics;

namespace EbonEngine;

/// <summary>Draws one picture over another, as image effects do. The camera that draws at the time is put back in its place.</summary>
sealed class PictureCopier
{
    static readonly PropertyId
        mainTextureId = "_MainTex", viewId = "_View", projectionId = "_Projection", viewProjectionId = "_ViewProjection", screenId = "_ScreenSize";

    readonly PropertySet source = new();
    Mesh? quad;
    Material? plain;

    public void Copy(Texture texture, RenderTexture? target, Rect area, Material? material = null, int pass = -1)
    {
        quad ??= Mesh.CreateQuad();
        plain ??= new Material(Shader.Find("Copy"));
        var globals = Shader.Globals;
        var (view, projection, viewProjection, screen) =
            (globals.GetMatrix(viewId), globals.GetMatrix(projectionId), globals.GetMatrix(viewProjectionId), globals.GetVector(screenId));

        // The quad is one unit wide and the picture runs from -1 to 1.
        SetGlobals(Matrix4x4.Identity, Matrix4x4.CreateScale(2, 2, 1), Matrix4x4.CreateScale(2, 2, 1), new(area.Width, area.Height, 1 / area.Width, 1 / area.Height));
        Engine.Current.Device.SetTarget(target, area);
        source.Set(mainTextureId, texture);
        Drawing.DrawMesh(quad, Matrix4x4.Identity, material ?? plain, 0, pass, source);
        source.Clear();
        SetGlobals(view, projection, viewProjection, screen);

        void SetGlobals(in Matrix4x4 view, in Matrix4x4 projection, in Matrix4x4 viewProjection, Vector4 screen)
        {
            globals.Set(viewId, view);
            globals.Set(projectionId, projection);
            globals.Set(viewProjectionId, viewProjection);
            globals.Set(screenId, screen);
        }
    }
}
