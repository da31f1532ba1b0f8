using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>One entry of the tile cache. It owns the tile's material, the decoded texture and the tile's mask textures.</summary>
sealed class TileResCache : IPooledObjSupporter
{
    /// <summary>Release times below this mean that the tile is in use.</summary>
    const float EarliestRelease = 0.1f;

    static readonly ObjectPool<TileResCache> pool = new();
    static int lastId;
    readonly int id = ++lastId;

    static TileResCache() => pool.Initialize(typeof(TileResCache), arguments: null, minimum: 10, shrinkPoint: 200);

    /// <summary>Null once something else has destroyed it.</summary>
    public Material? material { get => field.OrNull(); private set; }
    /// <summary>When the expiry timer started, in seconds since the start; 0 if it has not.</summary>
    public float releaseTime { get; private set; }
    /// <summary>An update has come since. The tile that shows it keeps it, but it is not shown again.</summary>
    public bool IsOutdated { get; set; }
    /// <summary>The tile that shows the material now.</summary>
    public TerrainTile? ShownOn { get => field?.Renderer == null ? null : field; private set; }
    /// <summary>By the name of the piece.</summary>
    public Dictionary<string, Texture> Masks { get; } = [];

    public static TileResCache Create(Material mat)
    {
        var entry = pool.RentObject()!;
        entry.material = mat;
        return entry;
    }

    public void Release() => pool.GiveBackObject(id);

    public void Show(TerrainTile tile)
    {
        ShownOn = tile;
        releaseTime = 0;
    }

    /// <summary>Unloading a hidden tile again does not restart its expiry timer: scripts may do that in every frame.</summary>
    public void Hide()
    {
        if (ShownOn is not null || releaseTime == 0) StartAgeing();
        ShownOn = null;
    }

    public void StartAgeing() => releaseTime = Math.Max(Time.RealNow, EarliestRelease);

    /// <summary>A scene switch starts the expiry timer of all tiles, but those of a map that stays on screen must not be released.</summary>
    public bool IsOlderThan(float seconds, float now) => releaseTime >= EarliestRelease && now - releaseTime >= seconds && ShownOn is null;

    public void Reset()
    {
        EngineObject.DestroyNow(material?.Properties.GetTexture(ShaderManager.MainTexId));
        EngineObject.DestroyNow(material);
        foreach (var mask in Masks.Values) EngineObject.DestroyNow(mask);
        Masks.Clear();
        material = null;
        ShownOn = null;
        releaseTime = 0;
        IsOutdated = false;
    }

    /// <summary>Unique, because the pool uses it as the key.</summary>
    public override int GetHashCode() => id;
}
