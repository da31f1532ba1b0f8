using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// Coloured lines of one pixel's width in world space, for debug views. <see cref="Draw"/> draws them at once for the
/// current camera, so it belongs in <c>OnAfterRender</c>. Filling the batch again after <see cref="Clear"/> allocates nothing.
/// </summary>
public sealed class LineBatch
{
    const int CircleSegments = 16;

    readonly List<Vector3> ends = [];
    readonly List<Color32> colors = [];
    readonly Mesh mesh = new() { Name = "Lines" };
    Material? overlay;

    public int Count => ends.Count / 2;

    public void Clear()
    {
        ends.Clear();
        colors.Clear();
    }

    public void Add(Vector3 from, Vector3 to, Color color)
    {
        ends.Add(from);
        ends.Add(to);
        colors.Add(color);
        colors.Add(color);
    }

    /// <summary>The twelve edges of an axis-aligned box.</summary>
    public void AddBox(Vector3 center, Vector3 size, Color color)
    {
        for (int corner = 0; corner < 8; corner++)
            for (int axis = 1; axis < 8; axis *= 2)
                if ((corner & axis) == 0) Add(Corner(corner), Corner(corner | axis), color);

        Vector3 Corner(int bits) => center + size * (new Vector3(bits & 1, bits >> 1 & 1, bits >> 2) - new Vector3(0.5f));
    }

    /// <summary>A circle around each axis.</summary>
    public void AddSphere(Vector3 center, float radius, Color color)
    {
        AddCircle(center, Vector3.UnitX * radius, Vector3.UnitY * radius, color);
        AddCircle(center, Vector3.UnitY * radius, Vector3.UnitZ * radius, color);
        AddCircle(center, Vector3.UnitZ * radius, Vector3.UnitX * radius, color);
    }

    void AddCircle(Vector3 center, Vector3 right, Vector3 up, Color color)
    {
        for (int i = 0; i < CircleSegments; i++) Add(Point(i), Point(i + 1), color);

        Vector3 Point(int index)
        {
            var (sin, cos) = MathF.SinCos(index * MathF.Tau / CircleSegments);
            return center + right * cos + up * sin;
        }
    }

    /// <param name="material">Null draws the lines in their own colours, in front of everything.</param>
    public void Draw(Material? material = null)
    {
        if (Count == 0) return;
        mesh.SetStream(VertexStream.Position, CollectionsMarshal.AsSpan(ends));
        mesh.SetStream(VertexStream.Color, CollectionsMarshal.AsSpan(colors));
        Drawing.DrawLines(mesh, material.OrNull() ?? (overlay ??= new(Shader.Find("Overlay"))));
    }
}
