using System.Numerics;

namespace EbonEngine;

/// <summary>One sub-mesh of a mesh that goes into another one.</summary>
public readonly record struct MeshPart(Mesh Mesh, int SubMesh = 0);

partial class Mesh
{
    /// <summary>
    /// Becomes the sum of other meshes' parts, which stay where they are. The bones of the first part come first, then
    /// those of the next; a further sub-mesh of the same mesh shares the bones and the vertices of the one before it.
    /// </summary>
    /// <param name="merge">All triangles go into one sub-mesh; otherwise each part has one of its own.</param>
    public void Combine(ReadOnlySpan<MeshPart> parts, bool merge)
    {
        var sources = new List<(Mesh Mesh, int FirstVertex, int FirstBone)>();
        var triangles = new List<int[]>();
        int vertices = 0, bones = 0;
        for (int i = 0; i < parts.Length; i++)
        {
            var (mesh, subMesh) = parts[i];
            bool goesOn = i > 0 && ReferenceEquals(parts[i - 1].Mesh, mesh) && subMesh > parts[i - 1].SubMesh;
            if (!goesOn)
            {
                sources.Add((mesh, vertices, bones));
                vertices += mesh.VertexCount;
                bones += mesh.BindPoses.Length;
            }
            int first = sources[^1].FirstVertex;
            int[] corners = mesh.GetTriangles(subMesh).ToArray();
            foreach (ref int corner in corners.AsSpan()) corner += first;
            triangles.Add(corners);
        }

        Clear();
        for (var stream = VertexStream.Position; stream <= VertexStream.BoneIndices; stream++) Join(stream, sources, vertices);
        BindPoses = [.. sources.SelectMany(static source => source.Mesh.BindPoses)];
        if (merge) triangles = [[.. triangles.SelectMany(static corners => corners)]];
        SetSubMeshCount(triangles.Count);
        for (int i = 0; i < triangles.Count; i++) SetTriangles(triangles[i], i);
    }

    /// <summary>As wide as the widest of the sources has the stream. Those that lack it get what the device would give them.</summary>
    void Join(VertexStream stream, List<(Mesh Mesh, int FirstVertex, int FirstBone)> sources, int vertices)
    {
        int widest = -1;
        bool isBones = stream is VertexStream.BoneWeights or VertexStream.BoneIndices, isColors = true;
        foreach (var (mesh, _, _) in sources)
        {
            ref readonly var source = ref mesh.Streams[(int)stream];
            if (source.Count < mesh.VertexCount || source.Count == 0) continue;
            widest = Math.Max(widest, source.Floats == 0 ? 4 : source.Floats);
            isColors &= source.Floats == 0;
        }
        if (widest < 0) return;

        var values = new Vector4[vertices];
        foreach (var (mesh, firstVertex, firstBone) in sources)
        {
            ref readonly var source = ref mesh.Streams[(int)stream];
            bool has = source.Count >= mesh.VertexCount;
            for (int i = 0; i < mesh.VertexCount; i++)
            {
                var value = has ? source[i] : stream is VertexStream.Color ? Vector4.One : stream is VertexStream.BoneWeights ? Vector4.UnitX : Vector4.Zero;
                if (isBones && has && source.Floats < 4) value.W = 0;
                if (stream == VertexStream.BoneIndices) value += new Vector4(firstBone);
                values[firstVertex + i] = value;
            }
        }
        if (isColors) SetStream(stream, Array.ConvertAll(values, static v => (Color32)new Color(v.X, v.Y, v.Z, v.W)));
        else if (widest == 1) SetStream(stream, Array.ConvertAll(values, static v => v.X));
        else if (widest == 2) SetStream(stream, Array.ConvertAll(values, static v => new Vector2(v.X, v.Y)));
        else if (widest == 3) SetStream(stream, Array.ConvertAll(values, static v => v.AsVector3()));
        else SetStream(stream, values);
    }
}
