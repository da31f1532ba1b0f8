using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>The triangles that all meshes of quads share, on the device.</summary>
sealed class GlQuads(GL gl)
{
    int room;

    public uint Handle { get; } = gl.GenBuffer();

    /// <summary>Binds them to the mesh that is bound now.</summary>
    public void Bind(int count)
    {
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Handle);
        if (count <= room) return;
        int[] triangles = QuadTriangles.For(count);
        room = triangles.Length / QuadTriangles.Indices;
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, (ReadOnlySpan<int>)triangles, BufferUsageARB.StaticDraw);
    }
}
