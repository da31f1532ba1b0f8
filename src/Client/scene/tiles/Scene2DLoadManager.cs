using Client.Core;
using EbonEngine;

namespace Client.World;

/// <summary>
/// The runtime of 2D maps: which root is current, which tiles of it are wanted, and the caches that outlive it. Scripts reach it
/// through the scene facade.
/// </summary>
sealed class Scene2DLoadManager : Singleton<Scene2DLoadManager>
{
    /// <summary>What the camera of a 2D map sees, in world units.</summary>
    const float ViewWidth = 35.5625f, ViewHeight = 20;

    /// <summary>The edge of a tile in world units.</summary>
    public static int tileSize { get; private set; } = 16;
    public static Mesh sharedTileMesh { get; private set; } = CreateMesh("SceneTileMesh", tileSize, tileSize);
    public static Mesh sharedHeadLightMesh => FlatQuad.HeadLight;
    public static Mesh sharedBackgroundMesh { get; } = CreateMesh("SceneBackGroundMesh", ViewWidth, ViewHeight);
    public static Mesh sharedBattleSceneMesh { get; } = CreateMesh("SceneBattleMesh", ViewWidth, ViewHeight);

    /// <summary>What the next <see cref="UnloadPreScene"/> destroys. Switches that were cut short leave more than one.</summary>
    readonly HashSet<GameObject> oldRoots = [];
    bool alreadyLoadComponentFlag;

    /// <summary>The current root; null once it is destroyed.</summary>
    public MapRoot? Map { get => field?.Object == null ? null : field; private set; }
    public SceneConfigCache Configs { get; } = new();
    public TileLoader Tiles { get; } = new();
    public MapBackgrounds Backgrounds { get; } = new();

    public static Mesh CreateMesh(string name, float width, float height) => FlatQuad.Create(name, width, height);

    /// <summary>Tiles that have a mesh keep it.</summary>
    public static void SetTileSize(int size)
    {
        if (size == tileSize) return;
        tileSize = size;
        sharedTileMesh = CreateMesh("ScriptedMesh", size, size);
    }

    public GameObject? GetCurrentSceneRootObj() => Map?.Object;

    /// <summary>The previous root stays in the scene until <see cref="UnloadPreScene"/>.</summary>
    public void SetCurrentSceneRootObj(GameObject? go)
    {
        if (Map is { } replaced && replaced.Object != go) oldRoots.Add(replaced.Object);
        Map?.IsReplaced = true;
        Map = go == null ? null : new MapRoot(go);
        alreadyLoadComponentFlag = false;
        ResetTileCache();
    }

    /// <summary>
    /// Destroys the 2D maps from before the last change. A second call also destroys the present one; that is how a map is removed when a 3D
    /// scene follows.
    /// </summary>
    public void UnloadPreScene()
    {
        alreadyLoadComponentFlag = false;
        if (Map is { IsOfActiveScene: false } abandoned) oldRoots.Add(abandoned.Object);
        GameObject[] doomed = [.. oldRoots];
        oldRoots.Clear();
        foreach (var root in doomed) EngineObject.DestroyNow(root);
        if (Map is { } current) oldRoots.Add(current.Object);
        else Map = null;   // frees what the destroyed map still held
    }

    /// <summary>
    /// Places the present map's components, once. A call before the map and its component list have loaded does nothing and may be repeated.
    /// </summary>
    public void LoadComponentAsync()
    {
        if (alreadyLoadComponentFlag) return;
        if (Configs.GetSceneComponentConfigFromCache(ActiveScene.Name) is not { } records || Map is not { IsOfActiveScene: true } map)
        {
            JLog.LogWarningOrError("Error: [ChangeScene] Load scene component error {0}!", ActiveScene.Name);
            return;
        }
        alreadyLoadComponentFlag = true;
        JLog.Log("[key-path] [ChangeScene]load scene component async begin {0}", map.Scene);
        map.RequestComponents(records);
    }

    public void LoadTerrainTile(int i, int j)
    {
        if (FindTile(i, j) is { Map.IsOfActiveScene: true } tile) Tiles.Show(tile, null);
    }

    /// <summary>Returns -1 for an invalid tile, whose callback is never called, and 0 otherwise.</summary>
    public int LoadTerrainTile(int i, int j, Action complete)
    {
        if (i < 0 || j < 0)
        {
            JLog.LogWarningOrError("[CSKeyPath] Invalid Terrain Tile Index: index less than 0");
            return -1;
        }
        if (FindTile(i, j) is not { Map.IsOfActiveScene: true } tile)
        {
            JLog.LogWarningOrError("[CSKeyPath] Invalid Terrain Tile Index: tile[{0}] not exist.",
                TerrainTile.KeyOf(ActiveScene.Name, TerrainTile.NameOf(i, j)));
            return -1;
        }
        Tiles.Show(tile, complete);
        return 0;
    }

    /// <summary>Loads a rectangle of tiles row by row. The callback comes once, when the bundles of all valid ones have arrived or failed.</summary>
    public void LoadTerrainTiles(int left, int top, int right, int bottom, Action complete)
    {
        // The loop holds one count itself, so that cached tiles cannot trigger the callback early.
        int waiting = 1;
        Action arrived = () =>
        {
            if (--waiting == 0) complete();
        };
        // An int would never pass a bottom or right of int.MaxValue.
        for (long j = top; j <= bottom; j++)
            for (long i = left; i <= right; i++)
            {
                waiting++;
                if (LoadTerrainTile((int)i, (int)j, arrived) != 0) waiting--;
            }
        arrived();
    }

    public void UnloadTerrainTile(int i, int j)
    {
        if (FindTile(i, j) is { } tile) Tiles.Hide(tile);
    }

    /// <summary>After an update, only the present map goes on with what was read before.</summary>
    public void OutdateFiles()
    {
        Configs.Outdate();
        Tiles.Cache.Outdate();
    }

    public void ResetTileCache() => Tiles.Cache.ResetTileCache();

    public void OnUpdate() => Tiles.Cache.TryClearTileResCache();

    TerrainTile? FindTile(int i, int j) => i < 0 || j < 0 ? null : Map?.FindTile(i, j);
}
