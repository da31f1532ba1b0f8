using System.Numerics;

namespace EbonEngine;

/// <summary>A renderer's range of sub-meshes in a combined mesh, which is in the space of the root transform.</summary>
sealed class StaticPart(Mesh mesh, int firstSubMesh, Transform root, Transform place, Mesh source, in Matrix4x4 matrix)
{
    /// <summary>Unlike a comparison of world positions, this is exact wherever the root is.</summary>
    readonly Matrix4x4? placeBelowRoot = PlaceBelow(root, place);
    int seenVersion = place.Version;

    public Mesh Mesh => mesh;
    public int FirstSubMesh => firstSubMesh;
    public int SubMeshCount { get; } = source.SubMeshCount;
    public Transform Root => root;
    public Bounds Bounds { get; } = source.Bounds.Transform(matrix);
    public Mesh Source => source;

    /// <summary>
    /// Whether the object has moved, except together with the root. Only the first call after a move returns true: the caller then drops the part.
    /// Hot: read for every combined renderer and camera.
    /// </summary>
    public bool HasMoved()
    {
        int version = place.Version;
        if (version == seenVersion) return false;
        seenVersion = version;
        return PlaceBelow(root, place) != placeBelowRoot;
    }

    /// <summary>Null when it is no longer below the root.</summary>
    static Matrix4x4? PlaceBelow(Transform root, Transform place)
    {
        var matrix = Matrix4x4.Identity;
        for (var at = place; !ReferenceEquals(at, root); at = at.Parent)
        {
            if (at is null) return null;
            matrix *= Matrix4x4.CreateScale(at.LocalScale) * Matrix4x4.CreateFromQuaternion(at.LocalRotation) * Matrix4x4.CreateTranslation(at.LocalPosition);
        }
        return matrix;
    }
}

/// <summary>
/// Static batching: combines the meshes of objects that hardly ever move, so that adjacent renderers with one material are one draw
/// call. Each renderer can still be disabled alone, and leaves the batch when it moves or gets another mesh.
/// </summary>
public static class StaticParts
{
    /// <summary>Combines the active mesh renderers below an object, except those that are unreadable or already combined.</summary>
    public static void Combine(GameObject root)
    {
        var parts = root.GetAllInChildren<MeshRenderer>();
        parts.RemoveAll(static renderer => renderer.Part is not null || renderer.Mesh.OrNull() is not { Drawable: true, IsOnlyOnDevice: false });
        if (parts.Count < 2) return;
        // Only adjacent sub-meshes can share a draw call, so group by material.
        parts = [.. parts.OrderBy(static renderer => renderer.SharedMaterial.OrNull()?.InstanceId ?? 0).ThenBy(static renderer => renderer.InstanceId)];

        var whole = new Mesh { Name = root.Name + " (Combined)" };
        var subMeshes = new List<MeshPart>();
        foreach (var renderer in parts)
        {
            var mesh = renderer.Mesh!;
            var matrix = renderer.Transform.LocalToWorld * root.Transform.WorldToLocal;
            renderer.Part = new(whole, subMeshes.Count, root.Transform, renderer.Transform, mesh, matrix);
            // Bake the light map's scale and offset into the UVs, since one draw call has only one.
            for (int i = 0; i < mesh.SubMeshCount; i++) subMeshes.Add(new(mesh, i) { Place = matrix, LightMapPlace = renderer.LightMapPlace });
        }
        whole.Combine([.. subMeshes], merge: false);
    }
}
