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
    /// <param name="moves">Tells which renderers will move after all, and must be left out.</param>
    public static void Combine(GameObject root, Predicate<MeshRenderer>? moves = null)
    {
        var parts = root.GetAllInChildren<MeshRenderer>();
        if (moves is not null) parts.RemoveAll(moves);
        parts.RemoveAll(static renderer => renderer.Part is not null || renderer.Mesh.OrNull() is not { Drawable: true, Dropped: false });
        if (parts.Count < 2) return;
        // Only neighbours in the mesh can be drawn at once.
        parts = [.. parts.OrderBy(static renderer => renderer.SharedMaterial.OrNull()?.InstanceId ?? 0).ThenBy(static renderer => renderer.InstanceId)];

        var whole = new Mesh { Name = root.Name + " (Combined)" };
        var subMeshes = new List<MeshPart>();
        foreach (var renderer in parts)
        {
            var mesh = renderer.Mesh!;
            var place = renderer.Transform.LocalToWorld * root.Transform.WorldToLocal;
            renderer.Part = new(whole, subMeshes.Count, mesh.SubMeshCount, root.Transform, mesh.Bounds.Transform(place), mesh);
            // Parts are drawn at once only if the light map's place is the same for all: it is worked into the mesh.
            for (int i = 0; i < mesh.SubMeshCount; i++) subMeshes.Add(new(mesh, i) { Place = place, LightMapPlace = renderer.LightMapPlace });
        }
        whole.Combine([.. subMeshes], merge: false);
    }
}
