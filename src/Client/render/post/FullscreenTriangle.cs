using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>One triangle that covers the screen in clip space, so that full-screen passes have no diagonal seam.</summary>
static class FullscreenTriangle
{
    static Mesh? s_FullscreenTriangle;

    public static Mesh Mesh => s_FullscreenTriangle.OrNull() ?? (s_FullscreenTriangle = new Mesh
    {
        Name = "Fullscreen Triangle",
        Vertices = [new(-1, -1, 0), new(-1, 3, 0), new(3, -1, 0)],
        Triangles = [0, 1, 2],
    });

    /// <summary>Records one pass that finds the source in the global "_MainTex". Its shader must not declare that as a property.</summary>
    public static void Draw(CommandBuffer commands, CommandTarget source, CommandTarget target, Material material, int pass)
    {
        commands.SetGlobal(ShaderManager.MainTexId, source);
        commands.SetTarget(target);
        commands.DrawMesh(Mesh, Matrix4x4.Identity, material, pass: pass);
    }
}
