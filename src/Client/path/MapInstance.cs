using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;
using static Client.Maps.SceneConfig;

namespace Client.PathFinding;

/// <summary>
/// The pathfinding API for scripts and the scene: the current map's grids, dynamic blocks, path searches and straight-line tests.
/// Positions are grid coordinates, truncated to get the cell.
/// </summary>
/// <remarks>The route thread searches its own copy of the map, taken for each leg, so the main thread never waits for a search.
/// The lock is held only while the map is copied or changed.</remarks>
public sealed partial class MapInstance : Singleton<MapInstance>
{
    readonly AStarFindPath m_find_way;
    readonly Lock mapLock = new();
    DijFindPathAsync? mDijAsync;

    public MapInstance()
    {
        m_find_way = new() { Grown = AllocNewArray };
        mDijAsync = new(this);
    }

    /// <summary>The corners of the last path that a script requested, from the end to the start.</summary>
    public List<AStarPoint> resultPathList { get; set; } = [];
    /// <summary>The area number of each cell, 0 for none; null until the first map is installed.</summary>
    public byte[][]? m_area_no_info { get; set; }

    /// <summary>
    /// Installs a grid of zones: for each column a string or table with a byte for each cell. The client does so for each map that it loads.
    /// Clears dynamic blocks and area numbers, and makes obstruction areas passable.
    /// </summary>
    public void CreateZoneInfo(byte[][] mem_mask, int mask_width, int mask_height)
    {
        lock (mapLock)
        {
            m_find_way.init(mem_mask, mask_width, mask_height);
            foreach (byte[] row in m_area_no_info ?? []) Array.Clear(row);
        }
    }

    /// <summary>As <see cref="CreateZoneInfo"/>, which comes first, for the area number of each cell.</summary>
    public void CreateAreaNoInfo(byte[][]? mem_mask, int mask_width, int mask_height)
    {
        if (mem_mask is null) return;
        lock (mapLock)
        {
            if (m_area_no_info is not { } areas)
            {
                JLog.LogError("m_area_no_info is null !");
                return;
            }
            bool hasRoom = areas.Length >= mask_width && areas.Take(mask_width).All(column => column.Length >= mask_height);
            if (!hasRoom) m_area_no_info = [.. mem_mask[..mask_width].Select(column => column[..mask_height])];
            else for (int x = 0; x < mask_width; x++) mem_mask[x].AsSpan(0, mask_height).CopyTo(areas[x]);
        }
    }

    /// <summary>Clears the area numbers and makes room for maps up to this size. Installing a map does so when it needs more.</summary>
    public void AllocNewArray(int maxWidth, int maxHeight)
    {
        byte[][] rows = new byte[maxWidth][];
        for (int x = 0; x < maxWidth; x++) rows[x] = new byte[maxHeight];
        m_area_no_info = rows;
    }

    /// <summary>0 for a cell without an area.</summary>
    public int GetAreaNoOfPosition(int x, int y)
    {
        byte[][]? areas = m_area_no_info;
        return areas is not null && (uint)x < (uint)areas.Length && (uint)y < (uint)areas[x].Length ? areas[x][y] : 0;
    }

    /// <summary>Makes room for later maps up to this size in cells, which then load a little faster. Not necessary.</summary>
    public void SetMaxMapSize(int maxWidth, int maxHeight) => m_find_way.SetMaxMapSize(maxWidth, maxHeight);

    /// <summary>A search that visits more cells than this logs a warning; 10000 at first.</summary>
    public void SetMaxPointInfoCache(int maxCount)
    {
        AStarFindPath.m_max_pointInfo_cache = maxCount;
        JLog.Log("MapInstance: AStarFindPath m_max_pointInfo_cache set to {0}", maxCount);
    }

    /// <summary>Whether the map's obstruction areas block paths. The next map begins with false.</summary>
    public void SetObstructionAreaBlock(bool is_open)
    {
        lock (mapLock) m_find_way.ObstructionAreaOpenBlock = is_open;
    }

    // Cell queries. Cells outside the map are blocked.

    /// <summary>
    /// The sum of a cell's zones: 1 blocked, 2 way, 4 safe, 8 shadow, 16 obstruction, 32 flying, 64 jump, 128 water. 1 outside the map.
    /// </summary>
    /// <param name="use_original">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public byte GetZoneInfo(int x, int y, bool use_original) => m_find_way.GetZoneInfo(x, y, use_original);
    /// <inheritdoc cref="GetZoneInfo(int, int, bool)"/>
    public byte GetZoneInfo(Vector2 pos, bool use_original) => m_find_way.GetZoneInfo(AStarFindPath.ToCell(pos), use_original);
    /// <summary>True outside the map.</summary>
    /// <param name="use_original">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public bool IsBlock(int x, int y, bool use_original) => m_find_way.IsBlock(x, y, use_original);
    /// <inheritdoc cref="IsBlock(int, int, bool)"/>
    public bool IsBlock(Vector2 pos, bool use_original) => m_find_way.IsBlock(AStarFindPath.ToCell(pos), use_original);
    public bool IsJumpArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_JUMP);
    public bool IsJumpArea(int x, int y) => (GetZoneInfo(x, y, false) & ZONE_TYPE_JUMP) != 0;
    public bool IsSafeArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_SAFE);
    public bool IsFlyArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_FLY);
    public bool IsObstructionArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_OBSTRUCTION);
    public bool IsShadowArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_SHADOW);
    /// <param name="special_type">The number of a zone, as in <c>GetZoneInfo</c>, or a sum of which one is enough.</param>
    public bool IsSpecialArea(Vector2 pos, int special_type) => (GetZoneInfo(pos, false) & special_type) != 0;

    /// <summary>Whether a vertical ray hits terrain at the world point y / 2, x / 2: the axes are swapped, and a cell is half a unit.</summary>
    public bool canHitTerrain(float x, float y)
    {
        var up = new Vector3(y * 0.5f, 500, x * 0.5f);
        return Physics.Linecast(up, up with { Y = -500 }, out _, 1 << CommonConst.TerrainLayer);
    }

    // Routes over jumps, planned on a worker thread

    /// <summary>
    /// Prepares <see cref="FindPathListAsync"/> for a map. Three empty tables will do where there are no jumps. Requests that are not answered
    /// yet are dropped. A position is a Vector3, or a table with x, y and z. Its x and z are the cell.
    /// </summary>
    /// <param name="sceneJumps">
    /// The jumps: { { StartPoint = a, EndPoint = b, IsSpecialJump = false, PointEffect = "", ContinuesPoint = {} } }. All fields are needed.
    /// </param>
    /// <param name="jumpWeights">
    /// The ways between the ends of jumps: of n jumps, number k leads from node k to node k + n. { [k] = { [k + n] = { weight = 6, path_list =
    /// { { start_point = a, end_point = b, move_type = 1, way_config = k } } } } }, with a <see cref="FWMoveType"/>.
    /// </param>
    /// <param name="areaList">
    /// The first and the last jump from one area of the map to another: { [1] = { [2] = { { sindex = 1, eindex = 1, weight = 6 } } } }.
    /// </param>
    public void InitSceneJumps(LuaTable? sceneJumps, LuaTable? jumpWeights, LuaTable? areaList)
    {
        using (sceneJumps) using (jumpWeights) using (areaList) mDijAsync?.InitSceneJumps(sceneJumps, jumpWeights, areaList);
    }

    /// <summary>
    /// Plans a route with walks and jumps. One that ends within two cells of a jump's start also takes that jump. Without an earlier
    /// <see cref="InitSceneJumps"/> for the map there is no answer.
    /// </summary>
    /// <param name="range">The route may end this many cells before its destination.</param>
    /// <param name="callback">
    /// Gets whether there is a route, its legs, each a <see cref="FWMovement"/>, in an array from 0, and their number. One route is answered per
    /// frame.
    /// </param>
    public void FindPathListAsync(Vector2 start, Vector2 end, float range, LuaFunction? callback) => mDijAsync?.FindPathListAsync(start, end, range, callback);

    /// <summary>The client calls this once per frame: it delivers at most one finished route.</summary>
    public void Update() => mDijAsync?.Update();

    /// <summary>The client calls this at its end. <see cref="FindPathListAsync"/> does nothing afterwards.</summary>
    public void OnDestroy()
    {
        mDijAsync?.OnDestroy();
        mDijAsync = null;
    }

    /// <summary>Copies the current map for the route thread.</summary>
    internal void CopyMapTo(AStarFindPath finder)
    {
        lock (mapLock) finder.TakeMap(m_find_way);
    }
}
