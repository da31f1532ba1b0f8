using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>One vertex attribute for the four corners of a quad, clockwise.</summary>
record struct Corners<T>(T LowerLeft, T UpperLeft, T UpperRight, T LowerRight) where T : unmanaged;

/// <summary>One mesh that collects all dynamic quads of a render. It keeps its memory, so the next render allocates nothing.</summary>
sealed class QuadBatch
{
    public readonly ref struct Reservation(Span<Corners<Vector3>> positions, Span<Corners<Vector2>> uvs, Span<Corners<Color32>> colors)
    {
        public readonly Span<Corners<Vector3>> Positions = positions;
        public readonly Span<Corners<Vector2>> Uvs = uvs;
        public readonly Span<Corners<Color32>> Colors = colors;
    }

    public Mesh Mesh { get; } = new() { Name = "Quads" };
    public int Count { get; private set; }

    public void Clear() => Count = 0;

    /// <summary>Reserves space for up to this many quads; pass the number written to <see cref="Commit"/>.</summary>
    public Reservation Reserve(int maxCount) =>
        new(Fill<Vector3>(VertexStream.Position, maxCount), Fill<Vector2>(VertexStream.Uv0, maxCount), Fill<Color32>(VertexStream.Color, maxCount));

    public void Commit(int written) => Count += written;

    /// <summary>Call after the last quad. Trims the mesh to what was written.</summary>
    public void Finish()
    {
        if (Count == 0 && Mesh.VertexCount == 0) return;
        Reserve(0);
        Mesh.SetQuads(Count);
    }

    Span<Corners<T>> Fill<T>(VertexStream stream, int more) where T : unmanaged =>
        MemoryMarshal.Cast<T, Corners<T>>(Mesh.FillStream<T>(stream, (Count + more) * 4))[Count..];
}
