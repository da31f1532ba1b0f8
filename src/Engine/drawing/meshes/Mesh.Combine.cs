using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>One sub-mesh as input to <see cref="Mesh.Combine"/>.</summary>
public readonly record struct MeshPart(Mesh Mesh, int SubMesh = 0)
{
    /// <summary>If set, it is baked into positions, normals and tangents. Not for skinned meshes.</summary>
    public Matrix4x4? Place { get; init; }
    /// <summary>If set, this scale (x, y) and offset (z, w) are baked into the light map UVs.</summary>
    public Vector4? LightMapPlace { get; init; }
}

partial class Mesh
{
    /// <summary>A source mesh and the offsets of its vertices and bones in the combined mesh.</summary>
    readonly record struct Source(MeshPart Part, int FirstVertex, int FirstBone);

    /// <summary>
    /// Replaces this mesh with the combination of the parts, which are not changed. Bones are concatenated in the order of the
    /// parts. Consecutive sub-meshes of one mesh with the same transform share their vertices and bones.
    /// </summary>
    /// <param name="merge">Puts all triangles into one sub-mesh; otherwise each part gets its own.</param>
    public void Combine(ReadOnlySpan<MeshPart> parts, bool merge) =>
        Combine(parts, merge ? [parts.Length] : [.. Enumerable.Repeat(1, parts.Length)]);

    /// <param name="sizes">The number of consecutive parts whose triangles each sub-mesh gets.</param>
    public void Combine(ReadOnlySpan<MeshPart> parts, ReadOnlySpan<int> sizes)
    {
        var sources = new List<Source>();
        int[] firstVertices = new int[parts.Length];
        int vertices = 0, bones = 0;
        for (int i = 0; i < parts.Length; i++)
        {
            var part = parts[i];
            // The same or a lower sub-mesh begins another copy of the mesh, with bones of its own.
            bool sharesVertices = i > 0 && part.SubMesh > parts[i - 1].SubMesh && part == parts[i - 1] with { SubMesh = part.SubMesh };
            if (!sharesVertices)
            {
                sources.Add(new(part, vertices, bones));
                vertices += part.Mesh.VertexCount;
                bones += part.Mesh.BindPoses.Length;
            }
            firstVertices[i] = sources[^1].FirstVertex;
        }

        int[][] triangles = new int[sizes.Length][];
        int next = 0;
        for (int i = 0; i < sizes.Length; i++)
        {
            triangles[i] = JoinTriangles(parts.Slice(next, sizes[i]), firstVertices.AsSpan(next));
            next += sizes[i];
        }

        Clear();
        for (var stream = VertexStream.Position; stream <= VertexStream.BoneIndices && vertices > 0; stream++)
            if (!TryCopy(stream, sources, vertices)) Convert(stream, sources, vertices);
        BindPoses = [.. sources.SelectMany(static source => source.Part.Mesh.BindPoses)];
        SetSubMeshCount(triangles.Length);
        for (int i = 0; i < triangles.Length; i++) SetTriangles(triangles[i], i);
    }

    static int[] JoinTriangles(ReadOnlySpan<MeshPart> parts, ReadOnlySpan<int> firstVertices)
    {
        int length = 0;
        foreach (var part in parts) length += part.Mesh.GetTriangles(part.SubMesh).Length;
        int[] joined = new int[length];
        var target = joined.AsSpan();
        for (int part = 0; part < parts.Length; part++)
        {
            var corners = parts[part].Mesh.GetTriangles(parts[part].SubMesh);
            for (int i = 0; i < corners.Length; i++) target[i] = corners[i] + firstVertices[part];
            bool isMirrored = parts[part].Place?.GetDeterminant() < 0;
            if (isMirrored) // restore the winding order
                for (int i = 0; i < corners.Length; i += 3) (target[i], target[i + 1]) = (target[i + 1], target[i]);
            target = target[corners.Length..];
        }
        return joined;
    }

    /// <summary>Concatenates a stream whose elements are used as they are, which is much faster. False when some have to be converted.</summary>
    bool TryCopy(VertexStream stream, List<Source> sources, int vertices)
    {
        ref readonly var first = ref sources[0].Part.Mesh.Streams[(int)stream];
        foreach (var (part, _, _) in sources)
        {
            ref readonly var source = ref part.Mesh.Streams[(int)stream];
            if (source.Count < part.Mesh.VertexCount || source.Count == 0 || source.Floats != first.Floats) return false;
            if (part.Place is not null || part.LightMapPlace is not null) return false;
        }
        int stride = first.Stride;
        var target = ResizeStream(stream, vertices, stride, first.Floats);
        foreach (var (part, firstVertex, firstBone) in sources)
        {
            var own = target.Slice(firstVertex * stride, part.Mesh.VertexCount * stride);
            part.Mesh.Streams[(int)stream].Used[..own.Length].CopyTo(own);
            if (stream != VertexStream.BoneIndices || firstBone == 0) continue;
            foreach (ref float bone in MemoryMarshal.Cast<byte, float>(own)) bone += firstBone;
        }
        return true;
    }

    /// <summary>Concatenates one stream, using the widest element type among the sources.</summary>
    void Convert(VertexStream stream, List<Source> sources, int vertices)
    {
        int widest = -1;
        bool isColors = true;
        foreach (var (part, _, _) in sources)
        {
            ref readonly var source = ref part.Mesh.Streams[(int)stream];
            if (source.Count < part.Mesh.VertexCount || source.Count == 0) continue;
            widest = Math.Max(widest, source.Floats == 0 ? 4 : source.Floats);
            isColors &= source.Floats == 0;
        }
        if (widest < 0) return;

        var values = new Vector4[vertices];
        foreach (var source in sources)
        {
            var own = values.AsSpan(source.FirstVertex, source.Part.Mesh.VertexCount);
            source.Part.Mesh.ReadStream(stream, own);
            Adapt(stream, own, source);
        }
        if (isColors) SetStream(stream, Array.ConvertAll(values, static v => (Color32)new Color(v.X, v.Y, v.Z, v.W)));
        else if (widest == 1) SetStream(stream, Array.ConvertAll(values, static v => v.X));
        else if (widest == 2) SetStream(stream, Array.ConvertAll(values, static v => new Vector2(v.X, v.Y)));
        else if (widest == 3) SetStream(stream, Array.ConvertAll(values, static v => v.AsVector3()));
        else SetStream(stream, values);
    }

    /// <summary>A missing stream gives the GPU's default values; a vertex without weights follows the first bone.</summary>
    void ReadStream(VertexStream stream, Span<Vector4> values)
    {
        ref readonly var source = ref Streams[(int)stream];
        if (source.Count < values.Length)
        {
            values.Fill(stream switch
            {
                VertexStream.Color => Vector4.One,
                VertexStream.BoneWeights => Vector4.UnitX,
                VertexStream.BoneIndices => Vector4.Zero,
                _ => Vector4.UnitW,
            });
            return;
        }
        bool lacksFourthBone = stream is VertexStream.BoneWeights or VertexStream.BoneIndices && source.Floats < 4;
        for (int i = 0; i < values.Length; i++) values[i] = lacksFourthBone ? source[i] with { W = 0 } : source[i];
    }

    /// <summary>Applies a source's transform, light map offset and bone offset to its values.</summary>
    static void Adapt(VertexStream stream, Span<Vector4> values, in Source source)
    {
        switch (stream)
        {
            case VertexStream.BoneIndices:
                foreach (ref var bones in values) bones += new Vector4(source.FirstBone);
                break;
            case VertexStream.Uv1 when source.Part.LightMapPlace is { } area:
                foreach (ref var uv in values) uv = uv with { X = uv.X * area.X + area.Z, Y = uv.Y * area.Y + area.W };
                break;
            case VertexStream.Position when source.Part.Place is { } matrix:
                foreach (ref var position in values) position = Vector4.Transform(position.AsVector3(), matrix);
                break;
            case VertexStream.Tangent when source.Part.Place is { } matrix:
                Turn(values, matrix);
                break;
            case VertexStream.Normal when source.Part.Place is { } matrix && Matrix4x4.Invert(matrix, out var back):
                Turn(values, Matrix4x4.Transpose(back)); // the inverse transpose, for non-uniform scales
                break;
        }
    }

    static void Turn(Span<Vector4> directions, in Matrix4x4 matrix)
    {
        foreach (ref var direction in directions)
        {
            var turned = Vector3.TransformNormal(direction.AsVector3(), matrix);
            direction = new(turned.LengthSquared() > 0 ? Vector3.Normalize(turned) : turned, direction.W);
        }
    }
}
