/*
 * Mirrors a Mesh in OpenGL buffers and issues its instanced draws. Bind compares the mesh's
 * versions with those last uploaded, sending changed vertex streams through Update and changed
 * indices through UploadTriangles. UseMatrices and, where needed, UseDetails then point the
 * per-instance attributes into the caller's buffer, and Draw turns sub-meshes or quads into an
 * index range that begins at the offset UploadTriangles stored. These calls act on the bound
 * vertex array, so Bind has to come first. DrawCpuBatch bypasses that sequence and uses a vertex
 * array of its own.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>A mesh on the GPU. Each stream has its own buffer, so that it can be updated alone.</summary>
sealed unsafe class GlMesh : GlResource
{
    /// <summary>The first of the four attribute locations of the instance matrix.</summary>
    public const uint MatrixLocation = 10;
    const uint LightMapLocation = 14, BoneLocation = 15;

    /// <summary>
    /// What the GPU holds of one mesh stream. Start and Length are the bytes of its last full write
    /// in Buffer; Version is the last one examined, even if that stream was too short to upload.
    /// </summary>
    struct Stream
    {
        public GlRing? Buffer;
        public int Version, Start, Length;
        public bool IsEnabled;
    }

    readonly GL gl;
    readonly uint vertexArray;
    readonly GlQuads quads;
    readonly Stream[] streams = new Stream[Mesh.StreamCount];
    GlRing? triangles;
    GlCpuBatch? cpuBatch;
    /// <summary>
    /// The versions start at -1 so that the first Bind uploads a mesh whose versions count from 0.
    /// The start is a byte offset into the index buffer.
    /// </summary>
    int streamsVersion = -1, trianglesVersion = -1, trianglesStart;

    public GlMesh(GL gl, DeletionQueue deletions, GlQuads quads) : base(deletions)
    {
        this.gl = gl;
        this.quads = quads;
        vertexArray = gl.GenVertexArray();
        gl.BindVertexArray(vertexArray);
        // A matrix attribute takes one location per column, here 10 to 13. Divisor 1 advances them
        // once per instance instead of once per vertex.
        for (uint column = 0; column < 4; column++)
        {
            gl.EnableVertexAttribArray(MatrixLocation + column);
            gl.VertexAttribDivisor(MatrixLocation + column, 1);
        }
    }

    /// <summary>Uploads what has changed and binds the vertex array.</summary>
    public void Bind(Mesh mesh)
    {
        gl.BindVertexArray(vertexArray);
        if (mesh.IsOnlyOnDevice) return;
        if (streamsVersion != mesh.StreamsVersion)
        {
            streamsVersion = mesh.StreamsVersion;
            // Visits even unchanged streams, because a new vertex count can make one too short or
            // long enough again.
            for (int i = 0; i < streams.Length; i++) Update(mesh, i);
        }
        if (trianglesVersion != mesh.TrianglesVersion) UploadTriangles(mesh);
    }

    /// <summary>Draws through <see cref="GlCpuBatch"/>; replaces binding, setting the instance attributes and drawing.</summary>
    public void DrawCpuBatch(Mesh mesh, ReadOnlySpan<Matrix4x4> matrices) => (cpuBatch ??= new(gl)).Draw(mesh, matrices);

    /// <summary>Points the instance matrix attributes into a buffer.</summary>
    public void UseMatrices(uint buffer, int start)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        // A matrix is 64 bytes, 16 for each vector, so location 12 reads from start + 32. Each
        // pointer also records the buffer bound above.
        for (uint column = 0; column < 4; column++)
            gl.VertexAttribPointer(MatrixLocation + column, 4, VertexAttribPointerType.Float, false, 64, (void*)(start + 16 * column));
    }

    /// <summary>Points the <see cref="DrawDetail"/> attributes into a buffer.</summary>
    public void UseDetails(uint buffer, int start)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.VertexAttribPointer(LightMapLocation, 4, VertexAttribPointerType.Float, false, (uint)sizeof(DrawDetail), (void*)start);
        gl.VertexAttribPointer(BoneLocation, 2, VertexAttribPointerType.Float, false, (uint)sizeof(DrawDetail), (void*)(start + 16));
        foreach (uint location in (ReadOnlySpan<uint>)[LightMapLocation, BoneLocation])
        {
            gl.EnableVertexAttribArray(location);
            gl.VertexAttribDivisor(location, 1);
        }
    }

    /// <summary>Disables those attributes again, since the buffer may be orphaned before the next draw.</summary>
    public void ForgetDetails()
    {
        gl.DisableVertexAttribArray(LightMapLocation);
        gl.DisableVertexAttribArray(BoneLocation);
    }

    public void Draw(in DrawCall call)
    {
        if (call.IsLines)
        {
            gl.DrawArraysInstanced(PrimitiveType.Lines, 0, (uint)call.Mesh.VertexCount, (uint)call.Count);
            return;
        }
        // With sub-meshes of 6, 12 and 3 indices, SubMesh 1 and MoreSubMeshes 1 give first = 6 and
        // count = 15. This needs the sub-meshes to lie next to each other in the index buffer.
        int first = 0, count = 0;
        for (int i = 0; i < call.SubMesh; i++) first += call.Mesh.IndexCount(i);
        for (int i = 0; i <= call.MoreSubMeshes; i++) count += call.Mesh.IndexCount(call.SubMesh + i);
        // A quad range replaces the sub-mesh range computed above.
        if (call.QuadCount > 0)
        {
            first = call.FirstQuad * QuadTriangles.Indices;
            count = call.QuadCount * QuadTriangles.Indices;
        }
        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt,
            (void*)(trianglesStart + first * sizeof(int)), (uint)call.Count);
    }

    /// <summary>Uploads one stream if it has changed. A stream shorter than the vertex count is disabled.</summary>
    void Update(Mesh mesh, int index)
    {
        ref var source = ref mesh.Streams[index];
        ref var copy = ref streams[index];
        bool whole = source.Count > 0 && source.Count >= mesh.VertexCount;
        bool changed = copy.Version != source.Version;
        if (!whole)
        {
            if (source.Count > 0 && changed)
                Log.Error($"{mesh}: {source.Count} of {mesh.VertexCount} vertices have a value in the stream {(VertexStream)index}, which is left out.");
            if (copy.IsEnabled) gl.DisableVertexAttribArray((uint)index);
            copy.IsEnabled = false;
            copy.Version = source.Version;
            return;
        }
        // An unchanged stream that is disabled goes on: it has become whole because the vertex
        // count fell.
        if (copy.IsEnabled && !changed) return;

        int length = source.Count * source.Stride;
        // Patches in place only if the size is the same and less than half has changed. Of 1200
        // bytes, 480 changed bytes are patched, but 600 cause a full write, which goes to a fresh
        // range instead of synchronizing with earlier draws.
        bool partly = copy.IsEnabled && copy.Length == length && source.Changed.Length * 2 < length;
        if (partly) copy.Buffer!.Change(copy.Start + source.ChangedFirst * source.Stride, source.Changed);
        else
        {
            copy.Buffer ??= new(gl, BufferTargetARB.ArrayBuffer);
            copy.Start = copy.Buffer.Write(source.Used);
            copy.Length = length;
            // The write may have moved the data, so the pointer is set again; it relies on the
            // buffer that Write left bound.
            Describe(gl, index, source, copy.Start);
            if (!copy.IsEnabled) gl.EnableVertexAttribArray((uint)index);
        }
        copy.IsEnabled = true;
        copy.Version = source.Version;
        source.ChangedFirst = source.ChangedEnd = 0;
    }

    /// <summary>Sets the attribute pointer of a stream, for the bound vertex array and buffer.</summary>
    public static void Describe(GL gl, int index, in Mesh.Stream stream, int start)
    {
        // Zero floats means four normalized bytes, so that the shader reads 255 as 1.
        if (stream.Floats == 0) gl.VertexAttribPointer((uint)index, 4, VertexAttribPointerType.UnsignedByte, true, (uint)stream.Stride, (void*)start);
        else gl.VertexAttribPointer((uint)index, stream.Floats, VertexAttribPointerType.Float, false, (uint)stream.Stride, (void*)start);
    }

    /// <summary>
    /// The index buffer binding belongs to the vertex array, so binding either buffer here also
    /// attaches it for later draws.
    /// </summary>
    void UploadTriangles(Mesh mesh)
    {
        trianglesVersion = mesh.TrianglesVersion;
        if (mesh.IsQuads)
        {
            trianglesStart = 0;
            quads.Bind(mesh.IndexCount(0) / QuadTriangles.Indices);
            return;
        }
        int size = 0;
        for (int i = 0; i < mesh.SubMeshCount; i++) size += mesh.IndexCount(i) * sizeof(int);
        // OpenGL cannot map an empty range. The version is already stored, so the next Bind does
        // not try again.
        if (size == 0) return;
        triangles ??= new(gl, BufferTargetARB.ElementArrayBuffer);
        byte* mapped = triangles.Reserve(size, out trianglesStart);
        int at = 0;
        // Packs the sub-meshes in order without gaps, as the sums in Draw expect.
        for (int i = 0; i < mesh.SubMeshCount; i++)
        {
            var bytes = MemoryMarshal.AsBytes(mesh.IndicesOf(i));
            bytes.CopyTo(new Span<byte>(mapped + at, size - at));
            at += bytes.Length;
        }
        triangles.Finish();
    }

    /// <summary>
    /// Runs from the deletion queue, not from Dispose. The quad index buffer stays, since other
    /// meshes share it.
    /// </summary>
    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(vertexArray);
        cpuBatch?.Delete();
        foreach (var stream in streams)
            if (stream.Buffer is not null) gl.DeleteBuffer(stream.Buffer.Handle);
        if (triangles is not null) gl.DeleteBuffer(triangles.Handle);
    }
}
