using EbonEngine;

namespace Client.World;

/// <summary>One tile of one map instance, with its mask pieces, which redraw parts of its texture over the characters.</summary>
sealed class TerrainTile(MapRoot map, string name, MeshRenderer renderer, MeshRenderer[] maskPieces)
{
    public MapRoot Map => map;
    public string Name => name;
    /// <summary>Names the cache entry, the load batch and the WebP asset. It is the same for all instances of a map.</summary>
    public string Key { get; } = KeyOf(map.Scene, name);
    public MeshRenderer Renderer => renderer;
    public MeshRenderer[] MaskPieces => maskPieces;

    public static string NameOf(int i, int j) => $"{i}_{j}";
    public static string KeyOf(string? scene, string tileName) => $"{scene}_{tileName}";

    public static string GetSceneTileResBundle(string sceneID, string img) => $"2dmap/{sceneID}/{sceneID}_{img}.ebon3d";
    public static string GetSceneMaskBundleName(string sceneID, string mask) => $"2dmap/{sceneID}/{sceneID}_mask_{mask}.ebon3d";

    /// <summary>False when the tile has a mesh already, which it keeps.</summary>
    public bool TrySetMesh(Mesh mesh)
    {
        if (renderer.GameObject.Get<MeshFilter>() is not { } filter || filter.Mesh != null) return false;
        filter.Mesh = mesh;
        return true;
    }

    public void DisableMaskRender()
    {
        foreach (var piece in maskPieces)
            if (piece != null) piece.Enabled = false;
    }
}
