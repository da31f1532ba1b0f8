using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EbonEngine;

public enum VertexStream { Position, Normal, Tangent, Color, Uv0, Uv1, Uv2, Uv3, BoneWeights, BoneIndices }

/// <summary>
/// Vertex streams and triangles. Streams reach the shader unchanged, since many callers store other data in normals and tangents.
/// Front faces wind clockwise. Changes are uploaded before the next draw, and only the changed stream or range is sent. Scripts
/// begin with a shape such as <see cref="CreateQuad"/> and change it.
/// </summary>
public sealed partial class Mesh : EngineObject
{
    internal const int StreamCount = 10;

    /// <summary>One tightly packed vertex attribute. <see cref="Floats"/> is 0 for 32-bit colours.</summary>
    internal struct Stream
    {
        public byte[]? Bytes;
        public int Count, Stride, Floats;
        /// <summary>The version counts changes; the range covers the elements changed since the last upload.</summary>
        public int Version, ChangedFirst, ChangedEnd;
        public readonly ReadOnlySpan<byte> Used => Bytes.AsSpan(0, Count * Stride);
        /// <summary>An element as a shader reads it: missing components default to (0, 0, 0, 1).</summary>
        public readonly Vector4 this[int index]
        {
            get
            {
                var bytes = Bytes.AsSpan(index * Stride, Stride);
                if (Floats == 0) return new Vector4(bytes[0], bytes[1], bytes[2], bytes[3]) / 255;
                var value = Vector4.UnitW;
                bytes.CopyTo(MemoryMarshal.AsBytes(new Span<Vector4>(ref value)));
                return value;
            }
        }
        public readonly ReadOnlySpan<byte> Changed => Bytes.AsSpan(ChangedFirst * Stride, (ChangedEnd - ChangedFirst) * Stride);

        public void Mark(int first, int end)
        {
            (ChangedFirst, ChangedEnd) = ChangedEnd == 0 ? (first, end) : (Math.Min(first, ChangedFirst), Math.Max(end, ChangedEnd));
            Version++;
        }
    }

    internal readonly Stream[] Streams = new Stream[StreamCount];
    int[][] subMeshes = [[]];
    int[] subMeshSizes = [0];
    uint[] highestIndices = [0];
    Bounds bounds;
    bool boundsKnown = true;

    internal IDisposable? DeviceCopy;
    /// <summary>Incremented when any stream changes.</summary>
    internal int StreamsVersion { get; private set; }
    internal int TrianglesVersion { get; private set; }
    /// <summary>The copy in memory has been dropped.</summary>
    internal bool IsOnlyOnDevice { get; private set; }

    /// <summary>
    /// For each bone, the matrix from mesh space to bone space. A vertex refers to up to four bones in
    /// <see cref="VertexStream.BoneIndices"/>, with weights that sum to 1.
    /// </summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>The number of components in the bone index stream.</summary>
    internal int BonesPerVertex => Streams[(int)VertexStream.BoneIndices] is { Count: > 0, Floats: var number } ? number : 0;

    public int VertexCount => Streams[0].Count;
    public int SubMeshCount => subMeshes.Length;

    /// <summary>In mesh space; computed from the positions unless it has been set.</summary>
    public Bounds Bounds
    {
        get
        {
            if (!boundsKnown) RecalculateBounds();
            return bounds;
        }
        set
        {
            bounds = value;
            boundsKnown = true;
            BoundsVersion++;
        }
    }
    internal int BoundsVersion { get; private set; }

    /// <summary>
    /// Elements are one to four floats or a <see cref="Color32"/>. The position stream defines the vertex count, which may exceed
    /// what the triangles use; other streams may be longer.
    /// </summary>
    public void SetStream<T>(VertexStream stream, ReadOnlySpan<T> values) where T : unmanaged => values.CopyTo(FillStream<T>(stream, values.Length));
    public void SetStream<T>(VertexStream stream, T[] values) where T : unmanaged => SetStream(stream, (ReadOnlySpan<T>)values);

    /// <summary>Resizes a stream and returns its memory, which must be filled right away. The old contents are kept.</summary>
    public Span<T> FillStream<T>(VertexStream stream, int count) where T : unmanaged
    {
        ThrowIfDropped();
        int stride = Unsafe.SizeOf<T>(), floats = typeof(T) == typeof(Color32) ? 0 : stride / 4;
        if (stride % 4 != 0 || floats > 4 || stream == VertexStream.Position && floats != 3)
            throw new ArgumentException($"{typeof(T).Name} is not the element type of the stream {stream}.");

        return MemoryMarshal.Cast<byte, T>(ResizeStream(stream, count, stride, floats));
    }

    Span<byte> ResizeStream(VertexStream stream, int count, int stride, int floats)
    {
        ref var target = ref Streams[(int)stream];
        int length = count * stride;
        // Allocate exactly at first, since most streams are set once; double when one grows.
        if (target.Bytes is null) target.Bytes = new byte[length];
        else if (target.Bytes.Length < length) Array.Resize(ref target.Bytes, Math.Max(length, target.Bytes.Length * 2));
        target.Count = count;
        target.Stride = stride;
        target.Floats = floats;
        MarkChanged(stream, 0, count);
        return target.Bytes.AsSpan(0, length);
    }

    /// <summary>Replaces a range of a stream. Only that range is uploaded.</summary>
    public void ChangeStream<T>(VertexStream stream, int first, ReadOnlySpan<T> values) where T : unmanaged
    {
        ThrowIfDropped();
        ref var target = ref Streams[(int)stream];
        if (target.Stride != Unsafe.SizeOf<T>() || first < 0 || first + values.Length > target.Count)
            throw new ArgumentException($"{Name}: {values.Length} elements from {first} on lie outside the stream {stream}.");
        if (values.IsEmpty) return;
        values.CopyTo(MemoryMarshal.Cast<byte, T>(target.Bytes.AsSpan())[first..]);
        MarkChanged(stream, first, first + values.Length);
    }

    void MarkChanged(VertexStream stream, int first, int end)
    {
        Streams[(int)stream].Mark(first, end);
        StreamsVersion++;
        if (stream != VertexStream.Position) return;
        boundsKnown = false;
        BoundsVersion++;
    }

    /// <summary>Empty when the stream is unset. The elements must have the type they were set with.</summary>
    public ReadOnlySpan<T> GetStream<T>(VertexStream stream) where T : unmanaged
    {
        ThrowIfDropped();
        return MemoryMarshal.Cast<byte, T>(Streams[(int)stream].Used);
    }

    /// <summary>The positions. Reading gives a copy: to move a vertex, assign them all.</summary>
    public Vector3[] Vertices { get => GetStream<Vector3>(VertexStream.Position).ToArray(); set => SetStream(VertexStream.Position, value); }
    /// <summary>Three vertex numbers, from 0, for each triangle of the first sub-mesh. Reading gives a copy.</summary>
    public int[] Triangles { get => GetTriangles(0).ToArray(); set => SetTriangles(value); }

    /// <param name="indices">Three vertex numbers, from 0, for each triangle: clockwise as seen from its front.</param>
    /// <param name="subMesh">From 0. One that does not exist yet is added.</param>
    public void SetTriangles(ReadOnlySpan<int> indices, int subMesh = 0)
    {
        ThrowIfDropped();
        if (indices.Length % 3 != 0) throw new ArgumentException($"{Name}: {indices.Length} indices make no whole triangles.");
        if (subMesh >= subMeshes.Length) SetSubMeshCount(subMesh + 1);
        if (subMeshes[subMesh].Length < indices.Length || IsQuads) subMeshes[subMesh] = new int[indices.Length];
        indices.CopyTo(subMeshes[subMesh]);
        subMeshSizes[subMesh] = indices.Length;
        IsQuads = false;
        highestIndices[subMesh] = HighestOf(indices);
        TrianglesVersion++;
    }

    /// <summary>
    /// Treats every four vertices as a clockwise quad. All quad meshes share one index buffer, so changing the count in every frame
    /// is free.
    /// </summary>
    /// <param name="count">The number of quads.</param>
    public void SetQuads(int count)
    {
        ThrowIfDropped();
        if (IsQuads && subMeshSizes[0] == count * QuadTriangles.Indices) return;
        if (!IsQuads)
        {
            subMeshes = new int[1][];
            subMeshSizes = new int[1];
            highestIndices = new uint[1];
            IsQuads = true;
        }
        subMeshes[0] = QuadTriangles.For(count);
        subMeshSizes[0] = count * QuadTriangles.Indices;
        highestIndices[0] = (uint)Math.Max(0, count * 4 - 1);
        TrianglesVersion++;
    }

    /// <summary>The mesh uses the shared indices of <see cref="QuadTriangles"/>.</summary>
    internal bool IsQuads { get; private set; }

    /// <param name="subMesh">From 0.</param>
    public ReadOnlySpan<int> GetTriangles(int subMesh) { ThrowIfDropped(); return IndicesOf(subMesh); }

    /// <summary>Each sub-mesh is drawn with the renderer's material of the same number. New ones are empty.</summary>
    public void SetSubMeshCount(int count)
    {
        ThrowIfDropped();
        if (IsQuads)
        {
            subMeshes = [subMeshes[0][..subMeshSizes[0]]];
            subMeshSizes = [subMeshSizes[0]];
            IsQuads = false;
        }
        int before = subMeshes.Length;
        Array.Resize(ref subMeshes, count);
        Array.Resize(ref subMeshSizes, count);
        Array.Resize(ref highestIndices, count);
        for (int i = before; i < count; i++) subMeshes[i] = [];
        TrianglesVersion++;
    }

    /// <summary>Empties all streams and triangles but keeps their memory for reuse.</summary>
    public void Clear()
    {
        ThrowIfDropped();
        foreach (ref var stream in Streams.AsSpan()) stream.Count = stream.ChangedFirst = stream.ChangedEnd = 0;
        if (!IsQuads) SetSubMeshCount(1);   // which would replace the shared indices of quads by a copy
        subMeshSizes[0] = 0;
        highestIndices[0] = 0;
        bounds = default;
        boundsKnown = true;
        StreamsVersion++;
        BoundsVersion++;
    }

    /// <summary>Only needed after <see cref="Bounds"/> has been set: they are then those of the vertices again.</summary>
    public void RecalculateBounds()
    {
        ThrowIfDropped();
        Bounds = Bounds.Of(GetStream<Vector3>(VertexStream.Position));
    }

    /// <summary>Averages the normals of the adjacent triangles, weighted by area.</summary>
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

    /// <summary>Uploads now. With <paramref name="dropStreams"/> the CPU copy is freed, and the mesh can no longer be read or changed.</summary>
    public void Apply(bool dropStreams = false)
    {
        if (IsOnlyOnDevice) return;
        Engine.Current.Device.Upload(this);
        if (!dropStreams) return;
        _ = Bounds;   // computes them while there are positions
        IsOnlyOnDevice = true;
        foreach (ref var stream in Streams.AsSpan()) stream.Bytes = null;
        for (int i = 0; i < subMeshes.Length; i++) subMeshes[i] = [];
    }

    internal ReadOnlySpan<int> IndicesOf(int subMesh) => subMeshes[subMesh].AsSpan(0, subMeshSizes[subMesh]);
    internal int IndexCount(int subMesh) => (uint)subMesh < subMeshSizes.Length ? subMeshSizes[subMesh] : 0;

    /// <summary>False if an index is out of range: such a mesh never reaches the GPU.</summary>
    internal bool Drawable
    {
        get
        {
            int count = VertexCount;
            foreach (uint highest in highestIndices)
                if (highest >= count) return false;
            return SubMeshCount > 0;
        }
    }

    internal override void End() => DeviceCopy?.Dispose();

    static uint HighestOf(ReadOnlySpan<int> indices)
    {
        uint highest = 0;
        foreach (int index in indices) highest = Math.Max(highest, (uint)index);
        return highest;
    }

    void ThrowIfDropped()
    {
        if (IsOnlyOnDevice) throw new InvalidOperationException($"{Name}: its contents have been handed over to the graphics device.");
    }
}
