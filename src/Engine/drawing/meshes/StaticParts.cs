using System.Numerics;

namespace EbonEngine;

/// <summary>A renderer's share of a combined mesh, which stands where the root of the combination stands.</summary>
sealed record StaticPart(Mesh Mesh, int FirstSubMesh, int SubMeshCount, Transform Root, Bounds Bounds, Mesh Source);

/// <summary>
/// Puts things that will not move any more into one mesh, so that neighbours of one material are one draw whatever their
/// shapes. Each renderer stays what it was: it can be hidden alone, and one that gets another mesh is drawn by itself.
/// </summary>
public static class StaticParts
{
    /// <summary>Takes all active mesh renderers below an object. What cannot be read, or is combined already, is left out.</summary>
    public static void Combine(GameObject root)
    {
        var parts = root.GetAllInChildren<MeshRenderer>();
        parts.RemoveAll(static renderer => renderer.Part is not null || renderer.Mesh.OrNull() is not { Drawable: true, Dropped: false });
        if (parts.Count < 2) return;
        // Only neighbours in the mesh can be drawn at once.
        parts = [.. parts.OrderBy(static renderer => renderer.SharedMaterial.OrNull()?.InstanceId ?? 0).ThenBy(static renderer => renderer.InstanceId)];

        var whole = new Mesh { Name = root.Name + " (Combined)" };
        for (var stream = VertexStream.Position; stream <= VertexStream.Uv3; stream++) CopyStream(parts, whole, stream, root.Transform);
        whole.SetSubMeshCount(parts.Sum(static renderer => renderer.Mesh!.SubMeshCount));
        int vertices = 0, subMesh = 0;
        foreach (var renderer in parts)
        {
            var mesh = renderer.Mesh!;
            var place = PlaceIn(root.Transform, renderer);
            var part = new StaticPart(whole, subMesh, mesh.SubMeshCount, root.Transform, mesh.Bounds.Transform(place), mesh);
            for (int i = 0; i < mesh.SubMeshCount; i++)
            {
                int[] corners = mesh.GetTriangles(i).ToArray();
                foreach (ref int corner in corners.AsSpan()) corner += vertices;
                bool isMirrored = place.GetDeterminant() < 0;
                if (isMirrored) Array.Reverse(corners);   // or it would show its back sides
                whole.SetTriangles(corners, subMesh++);
            }
            vertices += mesh.VertexCount;
            renderer.Part = part;
        }
    }

    static Matrix4x4 PlaceIn(Transform root, MeshRenderer renderer) => renderer.Transform.LocalToWorld * root.WorldToLocal;

    /// <summary>As wide as the widest of the parts has it. Parts that lack the stream get what the device would give them.</summary>
    static void CopyStream(List<MeshRenderer> parts, Mesh whole, VertexStream stream, Transform root)
    {
        var sources = parts.ConvertAll(renderer => renderer.Mesh!.Streams[(int)stream]);
        if (!sources.Exists(static source => source.Count > 0)) return;
        var values = new List<Vector4>();
        for (int i = 0; i < parts.Count; i++)
        {
            var (source, place) = (sources[i], PlaceIn(root, parts[i]));
            Matrix4x4.Invert(place, out var back);
            var missing = stream == VertexStream.Color ? Vector4.One : Vector4.UnitW;
            int count = parts[i].Mesh!.VertexCount;
            for (int vertex = 0; vertex < count; vertex++)
            {
                var value = source.Count < count ? missing : source[vertex];
                var direction = new Vector3(value.X, value.Y, value.Z);
                values.Add(stream switch
                {
                    VertexStream.Position => Vector4.Transform(direction, place),
                    VertexStream.Normal => new(Unit(Vector3.TransformNormal(direction, Matrix4x4.Transpose(back))), 0),
                    VertexStream.Tangent => new(Unit(Vector3.TransformNormal(direction, place)), value.W),
                    VertexStream.Uv1 => OnLightMap(value, parts[i].LightMapPlace),
                    _ => value,
                });
            }
        }
        int floats = stream is VertexStream.Position or VertexStream.Normal ? 3 : sources.Max(static source => source.Count == 0 ? 0 : source.Floats == 0 ? 4 : source.Floats);
        if (floats <= 2) whole.SetStream(stream, values.ConvertAll(static v => new Vector2(v.X, v.Y)).ToArray());
        else if (floats == 3) whole.SetStream(stream, values.ConvertAll(static v => new Vector3(v.X, v.Y, v.Z)).ToArray());
        else whole.SetStream(stream, values.ToArray());
    }

    static Vector3 Unit(Vector3 direction) => direction.LengthSquared() > 0 ? Vector3.Normalize(direction) : direction;

    /// <summary>Parts are drawn at once only if the light map's place is the same for all: it is worked into the mesh.</summary>
    static Vector4 OnLightMap(Vector4 uv, Vector4 place) => uv with { X = uv.X * place.X + place.Z, Y = uv.Y * place.Y + place.W };
}
