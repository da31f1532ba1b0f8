using System.Numerics;

namespace EbonEngine;

/// <summary>Draws a texture over a whole target with a full-screen quad, and restores the camera's view afterwards.</summary>
sealed class Blitter
{
    static readonly PropertyId mainTextureId = "_MainTex";

    readonly PropertySet source = new();
    Mesh? quad;
    Material? plain;

    public void Copy(Texture texture, in DrawTarget target, Material? material = null, int pass = -1)
    {
        quad ??= Mesh.CreateQuad();
        plain ??= new Material(Shader.Find("Copy"));
        var before = CameraView.Current;
        // The quad is one unit wide; clip space runs from -1 to 1.
        CameraView.Current = new(Matrix4x4.Identity, Matrix4x4.CreateScale(2, 2, 1), before.Position, CameraView.SizeOf(target.Area));
        Engine.Current.Device.SetTarget(target);
        source.Set(mainTextureId, texture);
        Drawing.DrawMesh(quad, Matrix4x4.Identity, material ?? plain, 0, pass, source);
        source.Clear();
        CameraView.Current = before;
    }
}
