using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>A mesh on the device: its streams one after the other in one buffer, its triangles in another.</summary>
sealed unsafe class GlMesh : GlResource
{
    /// <summary>The first of the four columns that say where a copy stands.</summary>
    const uint PlaceLocation = 10;

    readonly GL gl;
    readonly uint vertexArray;
    readonly GlRing vertices, triangles;
    int streamsVersion = -1, trianglesVersion = -1, trianglesStart;

    public GlMesh(GL gl, DeletionQueue deletions) : base(deletions)
    {
        this.gl = gl;
        vertexArray = gl.GenVertexArray();
        gl.BindVertexArray(vertexArray);
        (vertices, triangles) = (new(gl, BufferTargetARB.ArrayBuffer), new(gl, BufferTargetARB.ElementArrayBuffer));
        for (uint column = 0; column < 4; column++)
        {
            gl.EnableVertexAttribArray(PlaceLocation + column);
            gl.VertexAttribDivisor(PlaceLocation + column, 1);
        }
    }

    /// <summary>Makes the mesh the one to draw, after uploading what has changed.</summary>
    public void Bind(Mesh mesh)
    {
        gl.BindVertexArray(vertexArray);
        if (mesh.Dropped) return;
        if (streamsVersion != mesh.StreamsVersion) UploadStreams(mesh);
        if (trianglesVersion != mesh.TrianglesVersion) UploadTriangles(mesh);
    }

    public void Draw(Mesh mesh, int subMesh, uint places, int placesStart, int count)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, places);
        for (uint column = 0; column < 4; column++)
            gl.VertexAttribPointer(PlaceLocation + column, 4, VertexAttribPointerType.Float, false, 64, (void*)(placesStart + 16 * column));

        int first = 0;
        for (int i = 0; i < subMesh; i++) first += mesh.IndexCount(i);
        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)mesh.IndexCount(subMesh), DrawElementsType.UnsignedInt,
            (void*)(trianglesStart + first * sizeof(int)), (uint)count);
    }

    void UploadStreams(Mesh mesh)
    {
        streamsVersion = mesh.StreamsVersion;
        int size = 0;
        foreach (ref var stream in mesh.Streams.AsSpan())
            if (IsWhole(mesh, stream)) size += stream.Used.Length;
        byte* room = vertices.Reserve(size, out int start);
        int at = 0;
        foreach (ref var stream in mesh.Streams.AsSpan())
        {
            if (!IsWhole(mesh, stream)) continue;
            stream.Used.CopyTo(new Span<byte>(room + at, size - at));
            at += stream.Used.Length;
        }
        vertices.Finish();

        for (int i = 0; i < Mesh.StreamCount; i++)
        {
            ref var stream = ref mesh.Streams[i];
            if (!IsWhole(mesh, stream))
            {
                if (stream.Count > 0) Log.Error($"{mesh}: {stream.Count} of {mesh.VertexCount} vertices have a value in the stream {(VertexStream)i}, which is left out.");
                gl.DisableVertexAttribArray((uint)i);
                continue;
            }
            gl.EnableVertexAttribArray((uint)i);
            if (stream.Floats == 0) gl.VertexAttribPointer((uint)i, 4, VertexAttribPointerType.UnsignedByte, true, (uint)stream.Stride, (void*)start);
            else gl.VertexAttribPointer((uint)i, stream.Floats, VertexAttribPointerType.Float, false, (uint)stream.Stride, (void*)start);
            start += stream.Used.Length;
        }
    }

    static bool IsWhole(Mesh mesh, in Mesh.Stream stream) => stream.Count >= mesh.VertexCount && stream.Count > 0;

    void UploadTriangles(Mesh mesh)
    {
        trianglesVersion = mesh.TrianglesVersion;
        int size = 0;
        for (int i = 0; i < mesh.SubMeshCount; i++) size += mesh.IndexCount(i) * sizeof(int);
        if (size == 0) return;
        byte* room = triangles.Reserve(size, out trianglesStart);
        int at = 0;
        for (int i = 0; i < mesh.SubMeshCount; i++)
        {
            var bytes = MemoryMarshal.AsBytes(mesh.IndicesOf(i));
            bytes.CopyTo(new Span<byte>(room + at, size - at));
            at += bytes.Length;
        }
        triangles.Finish();
    }

    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(vertexArray);
        gl.DeleteBuffer(vertices.Handle);
        gl.DeleteBuffer(triangles.Handle);
    }
}
