using System.Numerics;
using System.Runtime.CompilerServices;

namespace EbonEngine;

/// <summary>
/// A bounding volume hierarchy over a mesh's triangles, shared by all colliders of the mesh. A worker thread builds it, because a
/// large ground takes hundreds of milliseconds.
/// </summary>
sealed class TriangleTree
{
    const int LeafSize = 4;

    /// <param name="Version">Of the mesh's contents.</param>
    sealed record Building((int, int) Version, Task<TriangleTree> Tree);

    static readonly ConditionalWeakTable<Mesh, Building> trees = [];

    /// <summary>Completes when every tree that has been begun is built.</summary>
    public static Task Unfinished { get; private set; } = Task.CompletedTask;

    /// <summary>A leaf has triangles. An inner node has two children, the first of which directly follows it in the list.</summary>
    record struct Node(Vector3 Min, Vector3 Max, int Start, int Count, int SecondHalf);

    readonly List<Node> nodes = [];
    readonly Vector3[] corners;

    /// <summary>Begins to build the tree of the mesh's present contents, so that the first ray need not wait for it.</summary>
    public static void Prepare(Mesh mesh)
    {
        if (!mesh.IsOnlyOnDevice && mesh.Drawable) _ = TreeOf(mesh);
    }

    public static TriangleTree For(Mesh mesh) => TreeOf(mesh).GetAwaiter().GetResult();

    static Task<TriangleTree> TreeOf(Mesh mesh)
    {
        var version = (mesh.Streams[(int)VertexStream.Position].Version, mesh.TrianglesVersion);
        if (trees.TryGetValue(mesh, out var known) && known.Version == version) return known.Tree;
        if (mesh.IsOnlyOnDevice) Log.Error($"{mesh}: rays miss it, because its contents were handed over to the graphics device.");
        var tree = mesh.IsOnlyOnDevice || !mesh.Drawable ? Task.FromResult(new TriangleTree([], [])) : BuildInBackground(mesh);
        trees.AddOrUpdate(mesh, new(version, tree));
        return tree;
    }

    /// <summary>Copies the contents first, since the mesh may change meanwhile.</summary>
    static Task<TriangleTree> BuildInBackground(Mesh mesh)
    {
        var positions = mesh.GetStream<Vector3>(VertexStream.Position).ToArray();
        int[] indices = new int[Enumerable.Range(0, mesh.SubMeshCount).Sum(mesh.IndexCount)];
        int next = 0;
        for (int subMesh = 0; subMesh < mesh.SubMeshCount; next += mesh.IndexCount(subMesh++)) mesh.IndicesOf(subMesh).CopyTo(indices.AsSpan(next));
        var tree = Task.Run(() => new TriangleTree(positions, indices));
        Unfinished = Task.WhenAll(Unfinished, tree);
        return tree;
    }

    TriangleTree(Vector3[] positions, int[] indices)
    {
        corners = Array.ConvertAll(indices, index => positions[index]);
        int[] order = new int[corners.Length / 3];
        var centers = new Vector3[order.Length];
        for (int i = 0; i < order.Length; i++)
        {
            order[i] = i;
            centers[i] = corners[i * 3] + corners[i * 3 + 1] + corners[i * 3 + 2];
        }
        if (order.Length > 0) Divide(order, centers, 0, order.Length);

        var sorted = new Vector3[corners.Length];
        for (int i = 0; i < order.Length; i++) corners.AsSpan(order[i] * 3, 3).CopyTo(sorted.AsSpan(i * 3));
        corners = sorted;
    }

    /// <summary>Splits at the median along the longest axis and returns the node's index.</summary>
    int Divide(int[] order, Vector3[] centers, int start, int count)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (int triangle in order.AsSpan(start, count))
            for (int i = triangle * 3; i < triangle * 3 + 3; i++)
                (min, max) = (Vector3.Min(min, corners[i]), Vector3.Max(max, corners[i]));

        int at = nodes.Count;
        nodes.Add(new Node(min, max, start, count, 0));
        if (count <= LeafSize) return at;

        var size = max - min;
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        order.AsSpan(start, count).Sort((a, b) => centers[a][axis].CompareTo(centers[b][axis]));
        Divide(order, centers, start, count / 2);
        nodes[at] = new Node(min, max, 0, 0, Divide(order, centers, start + count / 2, count - count / 2));
        return at;
    }

    /// <summary>Finds the nearest triangle.</summary>
    public bool Hit(Vector3 origin, Vector3 direction, out float distance)
    {
        distance = float.PositiveInfinity;
        if (nodes.Count == 0) return false;
        var inverse = RayMath.Inverse(direction);
        Span<int> waiting = stackalloc int[64]; // far more than the depth of a balanced tree
        int waitingCount = 1;
        waiting[0] = 0;
        while (waitingCount > 0)
        {
            int at = waiting[--waitingCount];
            var node = nodes[at];
            if (!RayMath.HitsBox(origin, inverse, node.Min, node.Max, out float entry) || entry > distance) continue;
            if (node.Count == 0)
            {
                waiting[waitingCount++] = node.SecondHalf;
                waiting[waitingCount++] = at + 1;
                continue;
            }
            for (int i = node.Start * 3; i < (node.Start + node.Count) * 3; i += 3)
                if (RayMath.HitsTriangle(origin, direction, corners[i], corners[i + 1], corners[i + 2], out float found) && found < distance)
                    distance = found;
        }
        return !float.IsInfinity(distance);
    }
}
