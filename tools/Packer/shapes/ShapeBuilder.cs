using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>Builds a mesh from parametric grids and polygons. Seen from its front, a grid runs from (0, 0) at the bottom left to (1, 1).</summary>
sealed class ShapeBuilder
{
    readonly List<Vector3> positions = [], normals = [];
    readonly List<Vector2> uvs = [];
    readonly List<Color32> colors = [];
    readonly List<int> triangles = [];
    readonly List<Vector4> bones = [], weights = [];
    /// <summary>The offset of each sub-mesh in the index list.</summary>
    readonly SortedSet<int> subMeshStarts = [0];
    SkeletonRecipe? skeleton;

    /// <summary>The triangles that follow belong to the next sub-mesh.</summary>
    public void BeginSubMesh() => subMeshStarts.Add(triangles.Count);

    public void AddGrid(int columns, int rows, Func<Vector2, Vector3> position)
    {
        int first = positions.Count;
        for (int y = 0; y <= rows; y++)
            for (int x = 0; x <= columns; x++)
            {
                var at = new Vector2((float)x / columns, (float)y / rows);
                AddVertex(position(at), at);
                if (x == columns || y == rows) continue;
                int corner = first + y * (columns + 1) + x, above = corner + columns + 1;
                AddTriangle(corner, above, above + 1);
                AddTriangle(above + 1, corner + 1, corner);
            }
    }

    /// <summary>Triangulates a flat polygon by ear clipping. Its vertices are clockwise as seen from the front.</summary>
    public void AddFace(ReadOnlySpan<Vector2> outline, Func<Vector2, Vector3> position)
    {
        int first = positions.Count;
        foreach (var corner in outline) AddVertex(position(corner), corner);
        var left = Enumerable.Range(0, outline.Length).ToList();
        while (left.Count > 2)
        {
            int ear = FindEar(outline, left);
            if (ear < 0) return;   // a self-intersecting outline is left with a hole
            int before = left[(ear + left.Count - 1) % left.Count];
            int after = left[(ear + 1) % left.Count];
            AddTriangle(first + before, first + left[ear], first + after);
            left.RemoveAt(ear);
        }
    }

    /// <summary>Appends a transformed copy of a mesh, with its normals, colours and UVs.</summary>
    public void AddMesh(Mesh mesh, Matrix4x4 transform)
    {
        var placed = new Mesh();
        placed.Combine([.. Enumerable.Range(0, mesh.SubMeshCount).Select(subMesh => new MeshPart(mesh, subMesh) { Place = transform })], merge: true);
        foreach (int corner in placed.Triangles) triangles.Add(positions.Count + corner);
        positions.AddRange(placed.Vertices);
        normals.AddRange(placed.GetStream<Vector3>(VertexStream.Normal));
        colors.AddRange(placed.GetStream<Color32>(VertexStream.Color));
        uvs.AddRange(placed.GetStream<Vector2>(VertexStream.Uv0));
    }

    void FlipWinding(int firstIndex)
    {
        for (int i = firstIndex; i < triangles.Count; i += 3) (triangles[i], triangles[i + 1]) = (triangles[i + 1], triangles[i]);
    }

    /// <summary>Transforms, displaces and colours all vertices from the given one on, and computes their flat or smooth normals.</summary>
    public void FinishPrimitive(int firstVertex, int firstIndex, Matrix4x4 transform, Surface surface)
    {
        if (surface.Flat) Split(firstVertex, firstIndex);
        for (int i = firstVertex; i < positions.Count; i++) positions[i] = surface.Displace(Vector3.Transform(positions[i], transform));
        if (transform.GetDeterminant() < 0) FlipWinding(firstIndex);

        // Coincident vertices share their normal, so that a grid closed into a ring has no seam.
        var sums = new Dictionary<Vector3, Vector3>();
        for (int i = firstIndex; i < triangles.Count; i += 3)
        {
            var (a, b, c) = (positions[triangles[i]], positions[triangles[i + 1]], positions[triangles[i + 2]]);
            var direction = Vector3.Cross(b - a, c - a);
            foreach (int corner in triangles[i..(i + 3)])
                if (surface.Flat) normals[corner] = direction;
                else sums[Rounded(corner)] = sums.GetValueOrDefault(Rounded(corner)) + direction;
        }
        for (int i = firstVertex; i < positions.Count; i++)
        {
            var direction = surface.Flat ? normals[i] : sums.GetValueOrDefault(Rounded(i));
            normals[i] = direction.LengthSquared() > 0 ? Vector3.Normalize(direction) : Vector3.UnitY;
        }
        Paint(firstVertex, surface);

        Vector3 Rounded(int corner) => Vector3.Round(positions[corner] * 4096);
    }

    void Paint(int firstVertex, Surface surface)
    {
        var heights = positions[firstVertex..].ConvertAll(static position => position.Y);
        if (heights.Count == 0) return;
        float lowest = heights.Min(), span = Math.Max(heights.Max() - lowest, 1e-6f);
        // With flat shading, a triangle's three vertices are consecutive.
        for (int i = 0; i < heights.Count; i++)
            colors.Add(surface.ColorAt((heights[i] - lowest) / span, surface.Flat ? (firstVertex + i - i % 3) / 3 : firstVertex + i));
    }

    /// <summary>Skins all vertices from the given one on to the nearest of these bones; null allows all bones.</summary>
    public void Skin(int firstVertex, SkeletonRecipe skeleton, List<int>? among)
    {
        this.skeleton = skeleton;
        for (int i = firstVertex; i < positions.Count; i++)
        {
            var (indices, shares) = skeleton.WeightsAt(positions[i], among);
            bones.Add(indices);
            weights.Add(shares);
        }
    }

    public int VertexCount => positions.Count;
    public int IndexCount => triangles.Count;

    public Mesh Build(string name)
    {
        var mesh = new Mesh { Name = name };
        mesh.SetStream(VertexStream.Position, positions.ToArray());
        mesh.SetStream(VertexStream.Normal, normals.ToArray());
        mesh.SetStream(VertexStream.Color, colors.ToArray());
        mesh.SetStream(VertexStream.Uv0, uvs.ToArray());
        int[] limits = [.. subMeshStarts.Where(start => start < triangles.Count), triangles.Count];
        for (int i = 1; i < limits.Length; i++) mesh.SetTriangles(triangles[limits[i - 1]..limits[i]].ToArray(), i - 1);
        if (skeleton is null) return mesh;
        mesh.SetStream(VertexStream.BoneIndices, bones.ToArray());
        mesh.SetStream(VertexStream.BoneWeights, weights.ToArray());
        mesh.BindPoses = skeleton.BindPoses;
        return mesh;
    }

    void AddVertex(Vector3 position, Vector2 uv)
    {
        positions.Add(position);
        normals.Add(default);
        uvs.Add(uv);
    }

    void AddTriangle(int a, int b, int c) => triangles.AddRange([a, b, c]);

    /// <summary>Gives every triangle its own vertices.</summary>
    void Split(int firstVertex, int firstIndex)
    {
        var oldPositions = positions[firstVertex..];
        var oldUvs = uvs[firstVertex..];
        positions.RemoveRange(firstVertex, oldPositions.Count);
        normals.RemoveRange(firstVertex, oldPositions.Count);
        uvs.RemoveRange(firstVertex, oldPositions.Count);
        for (int i = firstIndex; i < triangles.Count; i++)
        {
            AddVertex(oldPositions[triangles[i] - firstVertex], oldUvs[triangles[i] - firstVertex]);
            triangles[i] = positions.Count - 1;
        }
    }

    static int FindEar(ReadOnlySpan<Vector2> outline, List<int> left)
    {
        for (int i = 0; i < left.Count; i++)
        {
            var (a, b, c) = (outline[left[(i + left.Count - 1) % left.Count]], outline[left[i]], outline[left[(i + 1) % left.Count]]);
            if (Turn(a, b, c) > 0) continue;
            bool free = true;
            foreach (int other in left)
            {
                var p = outline[other];
                if (p != a && p != b && p != c && Turn(a, b, p) <= 0 && Turn(b, c, p) <= 0 && Turn(c, a, p) <= 0) free = false;
            }
            if (free) return i;
        }
        return -1;
    }

    /// <summary>Positive when the path from a through b to c turns left.</summary>
    static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
