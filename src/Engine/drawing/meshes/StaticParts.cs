namespace EbonEngine;

/// <summary>A renderer's range of sub-meshes in a combined mesh, which is in the space of the root transform.</summary>
sealed record StaticPart(Mesh Mesh, int FirstSubMesh, int SubMeshCount, Transform Root, Bounds Bounds, Mesh Source);

/// <summary>
/// Static batching: combines the meshes of objects that no longer move, so that adjacent renderers with one material are one draw
/// call. Each renderer can still be disabled alone, and leaves the batch if it gets another mesh.
/// </summary>
public static class StaticParts
{
    /// <summary>Combines the active mesh renderers below an object, except those that are unreadable or already combined.</summary>
    /// <param name="moves">Selects renderers to exclude because they will move.</param>
    public static void Combine(GameObject root, Predicate<MeshRenderer>? moves = null)
    {
        var parts = root.GetAllInChildren<MeshRenderer>();
        if (moves is not null) parts.RemoveAll(moves);
        parts.RemoveAll(static renderer => renderer.Part is not null || renderer.Mesh.OrNull() is not { Drawable: true, Dropped: false });
        if (parts.Count < 2) return;
        // Only adjacent sub-meshes can share a draw call, so group by material.
        parts = [.. parts.OrderBy(static renderer => renderer.SharedMaterial.OrNull()?.InstanceId ?? 0).ThenBy(static renderer => renderer.InstanceId)];

        var whole = new Mesh { Name = root.Name + " (Combined)" };
        var subMeshes = new List<MeshPart>();
        foreach (var renderer in parts)
        {
            var mesh = renderer.Mesh!;
            var matrix = renderer.Transform.LocalToWorld * root.Transform.WorldToLocal;
            renderer.Part = new(whole, subMeshes.Count, mesh.SubMeshCount, root.Transform, mesh.Bounds.Transform(matrix), mesh);
            // Bake the light map's scale and offset into the UVs, since one draw call has only one.
            for (int i = 0; i < mesh.SubMeshCount; i++) subMeshes.Add(new(mesh, i) { Place = matrix, LightMapPlace = renderer.LightMapPlace });
        }
        whole.Combine([.. subMeshes], merge: false);
    }
}
