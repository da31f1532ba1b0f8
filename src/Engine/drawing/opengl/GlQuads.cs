using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>The index buffer shared by all quad meshes.</summary>
sealed class GlQuads(GL gl)
{
    int capacity;

    public uint Handle { get; } = gl.GenBuffer();

    /// <summary>Attaches it to the bound vertex array and grows it to hold this many quads.</summary>
    public void Bind(int count)
    {
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Handle);
        if (count <= capacity) return;
        int[] triangles = QuadTriangles.For(count);
        capacity = triangles.Length / QuadTriangles.Indices;
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, (ReadOnlySpan<int>)triangles, BufferUsageARB.StaticDraw);
    }
}
