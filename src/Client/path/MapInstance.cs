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
    /// Installs the map's grid, indexed [x][y]. Clears dynamic blocks and area numbers, and makes obstruction areas passable.
    /// </summary>
    public void CreateZoneInfo(byte[][] mem_mask, int mask_width, int mask_height)
    {
        lock (mapLock)
        {
            m_find_way.init(mem_mask, mask_width, mask_height);
            foreach (byte[] row in m_area_no_info ?? []) Array.Clear(row);
        }
    }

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
            for (int x = 0; x < mask_width; x++) mem_mask[x].AsSpan(0, mask_height).CopyTo(areas[x]);
        }
    }

    /// <summary>Allocates the area numbers for maps up to this size.</summary>
    public void AllocNewArray(int maxWidth, int maxHeight)
    {
        byte[][] rows = new byte[maxWidth][];
        for (int x = 0; x < maxWidth; x++) rows[x] = new byte[maxHeight];
        m_area_no_info = rows;
    }

    public int GetAreaNoOfPosition(int x, int y)
    {
        byte[][]? areas = m_area_no_info;
        return areas is not null && (uint)x < (uint)areas.Length && (uint)y < (uint)areas[x].Length ? areas[x][y] : 0;
    }

    public void SetMaxMapSize(int maxWidth, int maxHeight) => m_find_way.SetMaxMapSize(maxWidth, maxHeight);

    public void SetMaxPointInfoCache(int maxCount)
    {
        AStarFindPath.m_max_pointInfo_cache = maxCount;
        JLog.Log("MapInstance: AStarFindPath m_max_pointInfo_cache set to {0}", maxCount);
    }

    public void SetObstructionAreaBlock(bool is_open)
    {
        lock (mapLock) m_find_way.ObstructionAreaOpenBlock = is_open;
    }

    // Cell queries. Cells outside the map are blocked.

    public byte GetZoneInfo(int x, int y, bool use_original) => m_find_way.GetZoneInfo(x, y, use_original);
    public byte GetZoneInfo(Vector2 pos, bool use_original) => m_find_way.GetZoneInfo(AStarFindPath.ToCell(pos), use_original);
    public bool IsBlock(int x, int y, bool use_original) => m_find_way.IsBlock(x, y, use_original);
    public bool IsBlock(Vector2 pos, bool use_original) => m_find_way.IsBlock(AStarFindPath.ToCell(pos), use_original);
    public bool IsJumpArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_JUMP);
    public bool IsJumpArea(int x, int y) => (GetZoneInfo(x, y, false) & ZONE_TYPE_JUMP) != 0;
    public bool IsSafeArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_SAFE);
    public bool IsFlyArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_FLY);
    public bool IsObstructionArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_OBSTRUCTION);
    public bool IsShadowArea(Vector2 pos) => IsSpecialArea(pos, ZONE_TYPE_SHADOW);
    public bool IsSpecialArea(Vector2 pos, int special_type) => (GetZoneInfo(pos, false) & special_type) != 0;

    /// <summary>Whether a vertical ray hits terrain at a cell. The terrain's axes are swapped relative to the grid's.</summary>
    public bool canHitTerrain(float x, float y)
    {
        var up = new Vector3(y * 0.5f, 500, x * 0.5f);
        return Physics.Linecast(up, up with { Y = -500 }, out _, 1 << CommonConst.TerrainLayer);
    }

    // Routes over jumps, planned on a worker thread

    public void InitSceneJumps(LuaTable? sceneJumps, LuaTable? jumpWeights, LuaTable? areaList)
    {
        using (sceneJumps) using (jumpWeights) using (areaList) mDijAsync?.InitSceneJumps(sceneJumps, jumpWeights, areaList);
    }

    public void FindPathListAsync(Vector2 start, Vector2 end, float range, LuaFunction? callback) => mDijAsync?.FindPathListAsync(start, end, range, callback);

    /// <summary>Once per frame: delivers at most one finished route.</summary>
    public void Update() => mDijAsync?.Update();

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
