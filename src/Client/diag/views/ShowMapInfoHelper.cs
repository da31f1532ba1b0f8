using System.Numerics;
using Client.Core;
using Client.Maps;
using Client.PathFinding;
using Client.Res;
using Client.World;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// Lays a translucent tile over each cell of the current map, coloured by the cell's zone: red is blocked, green road, yellow shadow, blue
/// water, cyan safe, magenta for flying or blocked at run time.
/// </summary>
public sealed partial class ShowMapInfoHelper : ScriptBehaviour
{
    const float alpha = 0.5f;

    static float meshWidth = 1, meshHeight = 1;
    static GameObject? componentParentObject, mapInfoRoot;

    // Changes take effect while the overlay is shown.
    [Stored] internal Color blockColor = new(1, 0, 0, alpha), roadColor = new(0, 1, 0, alpha), shadowColor = new(1, 1, 0, alpha);
    [Stored] internal Color flyColor = new(1, 0, 1, alpha), waterColor = new(0, 0, 1, alpha), safeColor = new(0, 1, 1, alpha);

    Material blockAreaMaterial = null!, roadAreaMaterial = null!, shadowAreaMaterial = null!;
    Material flyAreaMaterial = null!, waterAreaMaterial = null!, safeAreaMaterial = null!;
    Mesh? sharedMapInfoMesh;
    GameObject? mapInfoSceneRoot;
    MeshRenderer[,] tiles = new MeshRenderer[0, 0];
    string currentSceneId = "";
    bool showMapInfo, curShowState;

    [HideFromLua]
    public ShowMapInfoHelper() { }

    static TerrainLoader Terrain => TerrainHelper.Instance.GetTerrainLoader();
    static string SceneId => TerrainHelper.Instance.GetCurrentSceneId() ?? "";
    /// <summary>Tiles outlive their scene, and are used again if the game returns to it.</summary>
    bool HasTilesOfScene => mapInfoSceneRoot != null && currentSceneId == SceneId;

    static GameObject Root
    {
        get
        {
            if (mapInfoRoot != null) return mapInfoRoot;
            mapInfoRoot = new("mapInfoRoot") { KeptAcrossScenes = true };
            mapInfoRoot.Transform.Position = new(0, CommonConst.TerrainHeight + 10, 0);
            return mapInfoRoot;
        }
    }

    /// <summary>
    /// The size of a tile in world units, 1 by 1 as at first for maps of the packer. Call it before the first <see cref="ShowInfo"/>.
    /// </summary>
    public static void SetMeshSize(float width, float height)
    {
        meshWidth = width;
        meshHeight = height;
    }

    /// <summary>The tiles appear in the next frame. For another map, hide them for a frame and show them again.</summary>
    public static void ShowInfo() => (GetInstance() ?? CreateInstance()).showMapInfo = true;

    public static void HideInfo() => GetInstance()?.showMapInfo = false;

    /// <summary>Colours the tiles again, after zones have changed.</summary>
    public static void RefreshMap()
    {
        if (GetInstance() is not { HasTilesOfScene: true } overlay) return;
        for (int i = 0; i < overlay.tiles.GetLength(0); i++)
            for (int j = 0; j < overlay.tiles.GetLength(1); j++) overlay.Recolor(i, j);
    }

    /// <summary>As <see cref="RefreshMap"/>, for one cell.</summary>
    /// <param name="i">Its column, from 0.</param>
    /// <param name="j">Its row, from 0.</param>
    public static void RefreshMapPos(int i, int j)
    {
        if (GetInstance() is { HasTilesOfScene: true } overlay) overlay.Recolor(i, j);
    }

    /// <summary>Called by the terrain loader for a new map; the overlay ignores it.</summary>
    internal static void ChangeScene() { }

    /// <summary>Destroys the tiles; they are rebuilt when the overlay is next shown.</summary>
    internal static void DestroyObject() => GetInstance()?.DestroyTiles();

    /// <summary>A component that was placed in a scene replaces the one on the overlay's own root.</summary>
    internal static ShowMapInfoHelper? GetInstance()
    {
        var onRoot = mapInfoRoot.OrNull()?.Get<ShowMapInfoHelper>();
        if (componentParentObject == null || componentParentObject == mapInfoRoot) return onRoot;
        DestroyNow(onRoot);
        return componentParentObject.Get<ShowMapInfoHelper>();
    }

    static ShowMapInfoHelper CreateInstance() => Root.Add<ShowMapInfoHelper>();

    protected override void OnCreated()
    {
        componentParentObject = GameObject;
        sharedMapInfoMesh = Scene2DLoadManager.CreateMesh("sharedMapInfoMesh", meshWidth, meshHeight);
        // A tile stands at its cell's corner: the cell i, j covers the map points from i, j to i + 1, j + 1.
        var toMiddle = new Vector3(meshWidth, 0, -meshHeight) / 2;
        sharedMapInfoMesh.Vertices = [.. sharedMapInfoMesh.Vertices.ToArray().Select(vertex => vertex + toMiddle)];
        var shader = ShaderManager.Instance.FindShader("J/Character/Unlit/Transparent");
        blockAreaMaterial = new(shader);
        roadAreaMaterial = new(shader);
        shadowAreaMaterial = new(shader);
        flyAreaMaterial = new(shader);
        waterAreaMaterial = new(shader);
        safeAreaMaterial = new(shader);
        ApplyColors();
    }

    protected override void OnUpdate()
    {
        if (curShowState && showMapInfo) ApplyColors();
        else if (showMapInfo) Show();
        else if (curShowState) mapInfoSceneRoot.OrNull()?.Active = false;
        curShowState = showMapInfo;
    }

    protected override void OnDestroyed()
    {
        DestroyTiles();
        DestroyNow(sharedMapInfoMesh);
    }

    void ApplyColors()
    {
        blockAreaMaterial.Color = blockColor;
        roadAreaMaterial.Color = roadColor;
        shadowAreaMaterial.Color = shadowColor;
        flyAreaMaterial.Color = flyColor;
        waterAreaMaterial.Color = waterColor;
        safeAreaMaterial.Color = safeColor;
    }

    void Show()
    {
        // The overlay may have been shown when the scene had its name but not yet its grid.
        bool fitsGrid = tiles.GetLength(0) == Terrain.mask_width && tiles.GetLength(1) == Terrain.mask_height;
        if (HasTilesOfScene && fitsGrid) mapInfoSceneRoot!.Active = true;
        else Build();
    }

    void Build()
    {
        DestroyTiles();
        currentSceneId = SceneId;
        mapInfoSceneRoot = new(currentSceneId, Root.Transform);
        var terrain = Terrain;
        tiles = new MeshRenderer[terrain.mask_width, terrain.mask_height];
        for (int i = 0; i < terrain.mask_width; i++)
            for (int j = 0; j < terrain.mask_height; j++)
            {
                var tile = new GameObject($"{i}_{j}", mapInfoSceneRoot.Transform);
                tile.Transform.LocalPosition = new(i * meshWidth, 0, -j * meshHeight);
                tile.Add<MeshFilter>().Mesh = sharedMapInfoMesh;
                tiles[i, j] = tile.Add<MeshRenderer>();
                tiles[i, j].SharedMaterial = MaterialOf(terrain, i, j);
            }
    }

    void DestroyTiles()
    {
        DestroyNow(mapInfoSceneRoot);
        tiles = new MeshRenderer[0, 0];
    }

    void Recolor(int i, int j)
    {
        if ((uint)i >= tiles.GetLength(0) || (uint)j >= tiles.GetLength(1) || tiles[i, j] == null) return;
        if (MaterialOf(Terrain, i, j) is { } material) tiles[i, j].SharedMaterial = material;
    }

    /// <summary>Null outside the grid. A cell that was blocked at run time has the colour of flying zones.</summary>
    Material? MaterialOf(TerrainLoader terrain, int i, int j)
    {
        if ((uint)i >= terrain.mask_width || (uint)j >= terrain.mask_height) return null;
        var map = MapInstance.Instance;
        if (map.IsBlock(i, j, use_original: false) && !map.IsBlock(i, j, use_original: true)) return flyAreaMaterial;
        if (terrain.IsBlockArea(i, j)) return blockAreaMaterial;
        if (terrain.IsShadowArea(i, j)) return shadowAreaMaterial;
        if (terrain.IsWaterArea(i, j)) return waterAreaMaterial;
        if (terrain.IsFlyArea(i, j)) return flyAreaMaterial;
        return terrain.IsSafeArea(i, j) ? safeAreaMaterial : roadAreaMaterial;
    }
}
