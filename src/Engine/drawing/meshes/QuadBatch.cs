using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>What the corners of a quad have, clockwise.</summary>
record struct Corners<T>(T LowerLeft, T UpperLeft, T UpperRight, T LowerRight) where T : unmanaged;

/// <summary>
/// One mesh into which all the quads of a picture are written, one behind the other. It keeps its memory, so the next
/// picture allocates nothing.
/// </summary>
sealed class QuadBatch
{
    public readonly ref struct Room(Span<Corners<Vector3>> places, Span<Corners<Vector2>> uvs, Span<Corners<Color32>> colors)
    {
        public readonly Span<Corners<Vector3>> Places = places;
        public readonly Span<Corners<Vector2>> Uvs = uvs;
        public readonly Span<Corners<Color32>> Colors = colors;
    }

    public Mesh Mesh { get; } = new() { Name = "Quads" };
    public int Count { get; private set; }

    public void Clear() => Count = 0;

    /// <summary>Room for so many quads, or fewer: <see cref="Keep"/> tells how many there were.</summary>
    public Room Take(int most) => new(Fill<Vector3>(VertexStream.Position, most), Fill<Vector2>(VertexStream.Uv0, most), Fill<Color32>(VertexStream.Color, most));

    public void Keep(int written) => Count += written;

    /// <summary>After the last quad. The device then gets as much as there is.</summary>
    public void Finish()
    {
        if (Count == 0 && Mesh.VertexCount == 0) return;
        Take(0);
        Mesh.SetQuads(Count);
    }

    Span<Corners<T>> Fill<T>(VertexStream stream, int more) where T : unmanaged =>
        MemoryMarshal.Cast<T, Corners<T>>(Mesh.FillStream<T>(stream, (Count + more) * 4))[Count..];
}
