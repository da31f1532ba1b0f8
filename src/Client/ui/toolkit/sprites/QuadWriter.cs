using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Appends quads of one colour to a widget's vertex lists. Positions and UVs are given as left, bottom, right and top, or as corners: lower
/// left, upper left, upper right, lower right.
/// </summary>
readonly ref struct QuadWriter(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols, Color32 color)
{
    public void Reserve(int vertices)
    {
        verts.AllocateMoreWithSize(verts.size + vertices);
        uvs.AllocateMoreWithSize(uvs.size + vertices);
        cols.AllocateMoreWithSize(cols.size + vertices);
    }

    public void Add(Vector4 place, Vector4 uv)
    {
        Corner(place.X, place.Y, uv.X, uv.Y);
        Corner(place.X, place.W, uv.X, uv.W);
        Corner(place.Z, place.W, uv.Z, uv.W);
        Corner(place.Z, place.Y, uv.Z, uv.Y);
    }

    public void Add(ReadOnlySpan<Vector2> corners, ReadOnlySpan<Vector2> uv)
    {
        for (int i = 0; i < 4; i++) Corner(corners[i].X, corners[i].Y, uv[i].X, uv[i].Y);
    }

    public void Add(ReadOnlySpan<Vector3> corners, Vector4 uv)
    {
        Add(Vector4.Zero, uv);
        corners.CopyTo(verts.Used[^4..]);
    }

    /// <summary>Tiles an area from its lower left corner, cropping the last row and column. Stops at the vertex limit of a draw call.</summary>
    public void Tile(Vector4 area, Vector2 tile, Vector4 uv)
    {
        const float Sliver = 0.001f;   // a remainder this small is a rounding error, not a tile
        float count = MathF.Ceiling((area.Z - area.X) / tile.X) * MathF.Ceiling((area.W - area.Y) / tile.Y);
        Reserve((int)Math.Clamp(count * 4, 0, UIDrawCall.MaxVertices));
        for (float y = area.Y; y < area.W - Sliver && verts.size <= UIDrawCall.MaxVertices; y += tile.Y)
        {
            var (top, topUv) = Cut(y, area.W, tile.Y, uv.Y, uv.W);
            for (float x = area.X; x < area.Z - Sliver && verts.size <= UIDrawCall.MaxVertices; x += tile.X)
            {
                var (right, rightUv) = Cut(x, area.Z, tile.X, uv.X, uv.Z);
                Add(new Vector4(x, y, right, top), new Vector4(uv.X, uv.Y, rightUv, topUv));
            }
        }

        static (float End, float Uv) Cut(float from, float edge, float length, float uvFrom, float uvTo) =>
            from + length <= edge ? (from + length, uvTo) : (edge, float.Lerp(uvFrom, uvTo, (edge - from) / length));
    }

    void Corner(float x, float y, float u, float v)
    {
        verts.Add(new Vector3(x, y, 0));
        uvs.Add(new Vector2(u, v));
        cols.Add(color);
    }
}
