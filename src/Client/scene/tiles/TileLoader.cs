using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Takes tiles from their bundles through the decoder to the screen and into the cache. Each key has one load at a time, which
/// later calls for its tile change, so the last call decides whether it is shown, in whatever order the results arrive. A tile
/// whose download has failed waits in <see cref="FailedDownloads"/> until it is hidden, and is then requested like any other.
/// </summary>
sealed class TileLoader
{
    /// <summary>A tile whose bundle or decoding is in progress.</summary>
    sealed class Load(TerrainTile tile)
    {
        /// <summary>The tile of the newest request, which may belong to a newer instance of the map.</summary>
        public TerrainTile Tile = tile;
        /// <summary>The callbacks that wait for the bundle.</summary>
        public Action? Arrived;
        public bool IsDecoding;
        /// <summary>The tile has been hidden since its last request: its bundle is not decoded, and a decoded texture only cached.</summary>
        public bool IsHidden;
    }

    readonly Dictionary<string, Load> loads = [];

    public TileCache Cache { get; } = new();
    /// <summary>False for a map that is one large image, such as a battle scene.</summary>
    public bool iSplitImage { get; set; } = true;
    /// <summary>With false, tiles get their material but stay hidden.</summary>
    public bool isMREnabled { get; set; } = true;
    /// <summary>Callbacks that tell the weather which materials are on screen, by tile name.</summary>
    public Action<string, Material>? AddTileMapMat { get; set; }
    public Action<string>? RemoveTileMapMat { get; set; }

    public bool IsIdle => loads.Count == 0;

    /// <param name="complete">Called once: at once for a cached tile, else when its bundle has arrived or failed.</param>
    public void Show(TerrainTile tile, Action? complete)
    {
        if (Cache.Find(tile.Key) is { IsOutdated: true } outdated && outdated.ShownOn != tile) Cache.Remove(tile.Key);
        if (Cache.Find(tile.Key) is { material: not null } cached)
        {
            Display(tile, cached);
            complete?.Invoke();
            return;
        }
        if (!loads.TryGetValue(tile.Key, out var load)) Request(tile, complete);
        else
        {
            load.Tile = tile;
            load.IsHidden = false;
            if (load.IsDecoding) complete?.Invoke();
            else load.Arrived += complete;
        }
    }

    public void Hide(TerrainTile tile)
    {
        ResService.Instance.FailedDownloads.Forget(tile);
        tile.DisableMaskRender();
        RemoveTileMapMat?.Invoke(tile.Name);
        tile.Renderer.Enabled = false;
        if (loads.TryGetValue(tile.Key, out var load)) load.IsHidden = true;
        else Cache.Find(tile.Key)?.Hide();
    }

    void Request(TerrainTile tile, Action? complete)
    {
        var load = loads[tile.Key] = new Load(tile) { Arrived = complete };
        string bundle = TerrainTile.GetSceneTileResBundle(tile.Map.Scene, tile.Name);
        SceneBundles.Request(tile.Key, bundle, AssetPRI.DownloadPRI_Superlative, loader => LoadSceneTileResComplete(loader, load, bundle));
    }

    void LoadSceneTileResComplete(WWWLoader? loader, Load load, string bundle)
    {
        var tile = load.Tile;
        if (tile.Renderer == null) JLog.LogWarning("[CSKeyPath] Loader Batch got null assetParams: scene object might has been destroyed!");
        else if (!load.IsHidden)
        {
            bool comesLater = loader is null && tile.Map.TryRequestLater(tile, bundle, () => Show(tile, null));
            load.IsDecoding = !comesLater && DecodeTextureFromWebP(loader, tile);
        }
        if (!load.IsDecoding) loads.Remove(tile.Key);

        var arrived = load.Arrived;
        load.Arrived = null;
        arrived?.Invoke();
    }

    /// <summary>False when there is nothing to decode.</summary>
    bool DecodeTextureFromWebP(WWWLoader? loader, TerrainTile tile)
    {
        tile.TrySetMesh(TileMesh);
        if (SceneImage.From(loader, tile.Key) is not { } image) return false;
        var shaders = ShaderManager.Instance;
        var material = tile.Renderer.SharedMaterial.OrNull()
            ?? new Material(image.HasAlpha ? shaders.SceneSpriteAlphaShaderOrder5 : shaders.SceneSpriteShaderOrder2) { Name = tile.Key };
        tile.Renderer.SharedMaterial = material;
        image.Decode(tile.Key, tile.Name, material, withAlpha: image.HasAlpha || !iSplitImage, DecodeTileCallback);
        return true;
    }

    void DecodeTileCallback(string key, TextureDecoderResponseInfo info)
    {
        if (!loads.Remove(key, out var load)) return;
        if (!info.Succeeded)
        {
            EngineObject.DestroyNow(info.Request.Mat);
            return;
        }
        var entry = Cache.AddTileResCache(key, info.Request.Mat!);
        bool isStale = load.Tile.Renderer == null || !load.Tile.Map.IsOfActiveScene;
        if (load.IsHidden || isStale) entry.Hide();
        else Display(load.Tile, entry);
    }

    Mesh TileMesh => iSplitImage ? Scene2DLoadManager.sharedTileMesh : Scene2DLoadManager.sharedBattleSceneMesh;

    void Display(TerrainTile tile, TileResCache entry)
    {
        var material = entry.material!;
        if (tile.TrySetMesh(TileMesh) && !iSplitImage) Scene2DEffectManager.Instance.ResetBattleSceneTileMaterial(material);
        if (isMREnabled) tile.Renderer.Enabled = true;
        if (tile.Renderer.SharedMaterial != material) tile.Renderer.SharedMaterial = material;
        bool isNew = entry.ShownOn != tile;
        entry.Show(tile);
        if (isNew) EnableMaskRender(tile, entry);
        AddTileMapMat?.Invoke(tile.Name, material);
    }

    void EnableMaskRender(TerrainTile tile, TileResCache entry)
    {
        foreach (var piece in tile.MaskPieces)
        {
            if (piece == null || piece.Material is not { } material) continue;
            string name = piece.GameObject.Name;
            material.MainTexture = entry.material!.MainTexture;
            if (entry.Masks.TryGetValue(name, out var mask)) material.Set(ShaderManager.MaskTexId, mask);
            if (material.Properties.GetTexture(ShaderManager.MaskTexId) != null) piece.Enabled = true;
            else RequestMask(tile, piece, name);
        }
    }

    void RequestMask(TerrainTile tile, MeshRenderer piece, string name)
    {
        if (EntryOnScreen(tile) is null) return;
        string path = TerrainTile.GetSceneMaskBundleName(tile.Map.Scene, name);
        SceneBundles.Request(path, path, AssetPRI.DownloadPRI_Superlative, loader =>
        {
            if (piece == null || EntryOnScreen(tile) is not { } entry) return;
            if (loader is null) tile.Map.TryRequestLater(piece, path, () => RequestMask(tile, piece, name));
            else if ((entry.Masks.GetValueOrDefault(name).OrNull() ?? loader.Load<Texture>($"{tile.Map.Scene}_mask_{name}")) is { } mask)
            {
                mask.Wrap = WrapMode.Clamp;
                entry.Masks[name] = mask;
                piece.Material?.Set(ShaderManager.MaskTexId, mask);
                piece.Enabled = true;
            }
        });
    }

    /// <summary>Null once the tile has been hidden or its map left.</summary>
    TileResCache? EntryOnScreen(TerrainTile tile) =>
        tile.Map.IsOfActiveScene && Cache.Find(tile.Key) is { } entry && entry.ShownOn == tile ? entry : null;
}
