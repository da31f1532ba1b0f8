using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// Draws many instances of the tiny mesh that owns it as one large mesh. Drivers have a cost per instance, so the CPU transforms the positions;
/// the other attributes stay on the GPU between frames. bench/DrawingBench watches it.
/// </summary>
sealed unsafe class GlCpuBatch(GL gl)
{
    /// <summary>Instancing is faster for larger meshes, and a few instances do not justify the memory.</summary>
    const int MaxVertices = 16, MinInstances = 16;

    readonly uint vertexArray = gl.GenVertexArray();
    readonly GlRing positions = new(gl, BufferTargetARB.ArrayBuffer);
    /// <summary>By vertex stream. The positions are in the ring, so their place holds the index buffer.</summary>
    readonly uint[] buffers = new uint[Mesh.StreamCount];
    int capacity;
    (int Streams, int Triangles) version;

    public static bool Suits(in DrawCall call) =>
        call.Count >= MinInstances && !call.HasDetails && call.Shader.Passes[call.Pass].TransformsPositionsOnly
        && call.Mesh is { VertexCount: <= MaxVertices, SubMeshCount: 1, IsOnlyOnDevice: false };

    public void Draw(Mesh mesh, ReadOnlySpan<Matrix4x4> matrices)
    {
        gl.BindVertexArray(vertexArray);
        var wanted = (mesh.StreamsVersion, mesh.TrianglesVersion);
        if (capacity < matrices.Length || version != wanted) Repeat(mesh, (int)BitOperations.RoundUpToPowerOf2((uint)matrices.Length));
        version = wanted;

        var vertices = MemoryMarshal.Cast<byte, Vector3>(mesh.Streams[(int)VertexStream.Position].Used);
        var output = (Vector3*)positions.Reserve(matrices.Length * vertices.Length * sizeof(Vector3), out int start);
        foreach (ref readonly var matrix in matrices)
            foreach (var vertex in vertices) *output++ = Vector3.Transform(vertex, matrix);
        positions.Finish();
        gl.VertexAttribPointer((uint)VertexStream.Position, 3, VertexAttribPointerType.Float, false, (uint)sizeof(Vector3), (void*)start);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(mesh.IndexCount(0) * matrices.Length), DrawElementsType.UnsignedInt, null);
    }

    /// <summary>Fills the buffers of the indices and of all attributes but position, repeated for each instance.</summary>
    void Repeat(Mesh mesh, int instances)
    {
        capacity = instances;
        gl.EnableVertexAttribArray((uint)VertexStream.Position);
        for (int i = 1; i < Mesh.StreamCount; i++)
        {
            ref var stream = ref mesh.Streams[i];
            if (stream.Count < mesh.VertexCount)
            {
                gl.DisableVertexAttribArray((uint)i);
                continue;
            }
            Fill(ref buffers[i], BufferTargetARB.ArrayBuffer, stream.Bytes.AsSpan(0, mesh.VertexCount * stream.Stride), instances);
            GlMesh.Describe(gl, i, stream, 0);
            gl.EnableVertexAttribArray((uint)i);
        }

        var triangles = mesh.IndicesOf(0);
        int[] repeated = new int[triangles.Length * instances];
        for (int i = 0; i < repeated.Length; i++) repeated[i] = triangles[i % triangles.Length] + i / triangles.Length * mesh.VertexCount;
        Fill(ref buffers[0], BufferTargetARB.ElementArrayBuffer, MemoryMarshal.AsBytes(repeated.AsSpan()), 1);
    }

    void Fill(ref uint buffer, BufferTargetARB target, ReadOnlySpan<byte> bytes, int instances)
    {
        if (buffer == 0) buffer = gl.GenBuffer();
        byte[] repeated = new byte[bytes.Length * instances];
        for (int i = 0; i < instances; i++) bytes.CopyTo(repeated.AsSpan(i * bytes.Length));
        gl.BindBuffer(target, buffer);
        gl.BufferData(target, (ReadOnlySpan<byte>)repeated, BufferUsageARB.StaticDraw);
    }

    public void Delete()
    {
        gl.DeleteVertexArray(vertexArray);
        gl.DeleteBuffer(positions.Handle);
        foreach (uint buffer in buffers)
            if (buffer != 0) gl.DeleteBuffer(buffer);
    }
}
