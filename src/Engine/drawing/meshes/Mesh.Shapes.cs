/*
 * Creates quad, plane, cube and sphere meshes from flat or curved grids. Each method makes a
 * ShapeBuilder, adds one or more grids through functions from grid coordinates to position and
 * normal, and calls Build. The front of a grid is the side that the cross product of up and right
 * points to, so the order of these two axes decides where a face looks.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>The built-in primitives.</summary>
partial class Mesh
{
    /// <summary>A unit square in the xy plane, facing -z.</summary>
    public static Mesh CreateQuad() => Grid("Quad", 1, Vector3.UnitX, Vector3.UnitY);

    /// <summary>Ten by ten units in the xz plane, facing up.</summary>
    public static Mesh CreatePlane() => Grid("Plane", 10, Vector3.UnitX * 10, Vector3.UnitZ * 10);

    /// <summary>One unit wide.</summary>
    public static Mesh CreateCube()
    {
        var shape = new ShapeBuilder();
        // One pair of axes for each face: X and Y give the normal -z. Faces share no vertices,
        // which keeps the edges sharp.
        foreach (var (right, up) in new[]
        {
            (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitZ, Vector3.UnitY),
            (-Vector3.UnitZ, Vector3.UnitY), (Vector3.UnitX, Vector3.UnitZ), (Vector3.UnitX, -Vector3.UnitZ),
        })
            shape.AddGrid(1, 1, at => Vector3.Cross(up, right) / 2 + right * (at.X - 0.5f) + up * (at.Y - 0.5f), _ => Vector3.Cross(up, right));
        return shape.Build("Cube");
    }

    /// <summary>One unit in diameter.</summary>
    public static Mesh CreateSphere()
    {
        var shape = new ShapeBuilder();
        // The first and last columns coincide but have the u coordinates 0 and 1, so a texture
        // closes without a seam of squeezed texels.
        shape.AddGrid(32, 16, at => Direction(at) / 2, Direction);
        return shape.Build("Sphere");

        static Vector3 Direction(Vector2 at)
        {
            // Row 0 is the south pole and the last row the north pole. The minus sign below makes
            // the columns run so that the triangles face outwards.
            float around = at.X * MathF.Tau, down = (1 - at.Y) * MathF.PI;
            return new(MathF.Sin(down) * MathF.Sin(-around), MathF.Cos(down), MathF.Sin(down) * MathF.Cos(around));
        }
    }

    static Mesh Grid(string name, int cells, Vector3 right, Vector3 up)
    {
        var shape = new ShapeBuilder();
        // Normalized because the axes carry the size: 10 by 10 for the plane.
        shape.AddGrid(cells, cells, at => right * (at.X - 0.5f) + up * (at.Y - 0.5f), _ => Vector3.Normalize(Vector3.Cross(up, right)));
        return shape.Build(name);
    }

    /// <summary>Builds shapes from parametric grids whose coordinates run from (0, 0) to (1, 1).</summary>
    sealed class ShapeBuilder
    {
        readonly List<Vector3> positions = [], normals = [];
        readonly List<Vector2> uvs = [];
        readonly List<int> triangles = [];

        public void AddGrid(int columns, int rows, Func<Vector2, Vector3> position, Func<Vector2, Vector3> normal)
        {
            // Indices start after the vertices of earlier grids, so several grids can form one
            // mesh.
            int first = positions.Count;
            for (int y = 0; y <= rows; y++)
                for (int x = 0; x <= columns; x++)
                {
                    var at = new Vector2((float)x / columns, (float)y / rows);
                    positions.Add(position(at));
                    normals.Add(normal(at));
                    uvs.Add(at);
                    // The last column and row only close the cells before them and begin none.
                    if (x == columns || y == rows) continue;
                    // A row has columns + 1 vertices. In a single cell corner is 0 and above is 2,
                    // giving the triangles 0, 2, 3 and 3, 1, 0.
                    int corner = first + y * (columns + 1) + x, above = corner + columns + 1;
                    triangles.AddRange([corner, above, above + 1, above + 1, corner + 1, corner]);
                }
        }

        public Mesh Build(string name)
        {
            var mesh = new Mesh { Name = name };
            mesh.SetStream(VertexStream.Position, positions.ToArray());
            mesh.SetStream(VertexStream.Normal, normals.ToArray());
            mesh.SetStream(VertexStream.Uv0, uvs.ToArray());
            mesh.SetTriangles(triangles.ToArray());
            return mesh;
        }
    }
}
