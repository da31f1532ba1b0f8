using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

public enum VertexStream { Position, Normal, Tangent, Color, Uv0, Uv1, Uv2, Uv3, BoneWeights, BoneIndices }

/// <summary>
/// Vertex streams and triangles. Streams are carried to the shader as they are: many callers put other things than
/// normals and tangents there. A change reaches the device before the next draw. Front sides wind clockwise.
/// </summary>
public sealed partial class Mesh : EngineObject
{
    internal const int StreamCount = 10;

    /// <summary>One stream's elements in a row. <see cref="Floats"/> is 0 for colours of four bytes.</summary>
    internal struct Stream
    {
        public byte[]? Bytes;
        public int Count, Stride, Floats;
        public readonly ReadOnlySpan<byte> Used => Bytes.AsSpan(0, Count * Stride);
    }

    internal readonly Stream[] Streams = new Stream[StreamCount];
    int[][] subMeshes = [[]];
    int[] subMeshSizes = [0];
    uint highestIndex;
    Bounds bounds;
    bool boundsKnown = true;

    internal IDisposable? DeviceCopy;
    internal int StreamsVersion { get; private set; }
    internal int TrianglesVersion { get; private set; }
    internal bool Dropped { get; private set; }

    public int VertexCount => Streams[0].Count;
    public int SubMeshCount => subMeshes.Length;

    /// <summary>In the mesh's own space; computed from all positions unless it has been set.</summary>
    public Bounds Bounds
    {
        get
        {
            if (!boundsKnown) RecalculateBounds();
            return bounds;
        }
        set => (bounds, boundsKnown, BoundsVersion) = (value, true, BoundsVersion + 1);
    }
    internal int BoundsVersion { get; private set; }

    /// <summary>
    /// Elements are vectors of two to four floats, colours, or colours of four bytes. The positions tell the vertex
    /// count; it may exceed what the triangles use.
    /// </summary>
    public void SetStream<T>(VertexStream stream, ReadOnlySpan<T> values) where T : unmanaged
    {
        RefuseDropped();
        int stride = Marshal.SizeOf<T>(), floats = typeof(T) == typeof(Color32) ? 0 : stride / 4;
        if (stride % 4 != 0 || floats > 4 || stream == VertexStream.Position && floats != 3)
            throw new ArgumentException($"{typeof(T).Name} is no element of the stream {stream}.");

        ref var target = ref Streams[(int)stream];
        var bytes = MemoryMarshal.AsBytes(values);
        if (target.Bytes is null || target.Bytes.Length < bytes.Length) target.Bytes = new byte[bytes.Length];
        bytes.CopyTo(target.Bytes);
        (target.Count, target.Stride, target.Floats) = (values.Length, stride, floats);
        StreamsVersion++;
        if (stream != VertexStream.Position) return;
        boundsKnown = false;
        BoundsVersion++;
    }

    public void SetStream<T>(VertexStream stream, T[] values) where T : unmanaged => SetStream(stream, (ReadOnlySpan<T>)values);

    /// <summary>Empty when the stream is unset. The elements must have the type they were set with.</summary>
    public ReadOnlySpan<T> GetStream<T>(VertexStream stream) where T : unmanaged
    {
        RefuseDropped();
        return MemoryMarshal.Cast<byte, T>(Streams[(int)stream].Used);
    }

    public Vector3[] Vertices { get => GetStream<Vector3>(VertexStream.Position).ToArray(); set => SetStream(VertexStream.Position, value); }
    public int[] Triangles { get => GetTriangles(0).ToArray(); set => SetTriangles(value); }

    public void SetTriangles(ReadOnlySpan<int> indices, int subMesh = 0)
    {
        RefuseDropped();
        if (indices.Length % 3 != 0) throw new ArgumentException($"{Name}: {indices.Length} indices make no whole triangles.");
        if (subMesh >= subMeshes.Length) SetSubMeshCount(subMesh + 1);
        if (subMeshes[subMesh].Length < indices.Length) subMeshes[subMesh] = new int[indices.Length];
        indices.CopyTo(subMeshes[subMesh]);
        subMeshSizes[subMesh] = indices.Length;
        FindHighestIndex();
        TrianglesVersion++;
    }

    public ReadOnlySpan<int> GetTriangles(int subMesh) { RefuseDropped(); return IndicesOf(subMesh); }

    public void SetSubMeshCount(int count)
    {
        RefuseDropped();
        int before = subMeshes.Length;
        Array.Resize(ref subMeshes, count);
        Array.Resize(ref subMeshSizes, count);
        for (int i = before; i < count; i++) subMeshes[i] = [];
        FindHighestIndex();
        TrianglesVersion++;
    }

    /// <summary>Forgets all streams and triangles, and keeps their memory for the next ones.</summary>
    public void Clear()
    {
        RefuseDropped();
        foreach (ref var stream in Streams.AsSpan()) stream.Count = 0;
        SetSubMeshCount(1);
        subMeshSizes[0] = 0;
        highestIndex = 0;
        (bounds, boundsKnown) = (default, true);
        StreamsVersion++;
        BoundsVersion++;
    }

    public void RecalculateBounds()
    {
        RefuseDropped();
        Bounds = Bounds.Of(GetStream<Vector3>(VertexStream.Position));
    }

    /// <summary>The mean of the adjoining triangles' directions, weighted by their areas.</summary>
    public void RecalculateNormals()
    {
        var positions = GetStream<Vector3>(VertexStream.Position);
        var normals = new Vector3[positions.Length];
        for (int subMesh = 0; subMesh < SubMeshCount; subMesh++)
        {
            var indices = IndicesOf(subMesh);
            for (int i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
                var direction = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
                normals[a] += direction;
                normals[b] += direction;
                normals[c] += direction;
            }
        }
        foreach (ref var normal in normals.AsSpan())
            normal = normal.LengthSquared() > 0 ? Vector3.Normalize(normal) : Vector3.UnitY;
        SetStream(VertexStream.Normal, normals);
    }

    /// <summary>Uploads now; with <paramref name="dropStreams"/> only the device keeps the contents and they can no longer be read or changed.</summary>
    public void Apply(bool dropStreams = false)
    {
        if (Dropped) return;
        Engine.Current.Device.Upload(this);
        if (!dropStreams) return;
        _ = Bounds;
        Dropped = true;
        foreach (ref var stream in Streams.AsSpan()) stream.Bytes = null;
        for (int i = 0; i < subMeshes.Length; i++) subMeshes[i] = [];
    }

    internal ReadOnlySpan<int> IndicesOf(int subMesh) => subMeshes[subMesh].AsSpan(0, subMeshSizes[subMesh]);
    internal int IndexCount(int subMesh) => subMeshSizes[subMesh];

    /// <summary>What reaches beyond the vertices is never handed to the device.</summary>
    internal bool Drawable => SubMeshCount > 0 && highestIndex < VertexCount;

    internal override void End() => DeviceCopy?.Dispose();

    void FindHighestIndex()
    {
        highestIndex = 0;
        for (int subMesh = 0; subMesh < subMeshes.Length; subMesh++)
            foreach (int index in IndicesOf(subMesh))
                highestIndex = Math.Max(highestIndex, (uint)index);
    }

    void RefuseDropped()
    {
        if (Dropped) throw new InvalidOperationException($"{Name}: its contents have been handed over to the graphics device.");
    }
}
