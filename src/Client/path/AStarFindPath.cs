using Client.Core;
using static Client.Maps.SceneConfig;

namespace Client.PathFinding;

/// <summary>
/// A* pathfinding on a map's zone grid. Doors and lifts add dynamic blocks on top of the map file's grid. Not thread-safe. Once
/// the map is installed, a search allocates nothing.
/// </summary>
/// <remarks>Grids are flat and column-major: cell (x, y) has index x * height + y.</remarks>
public sealed partial class AStarFindPath
{
    /// <summary>The maximum grid width and height, in cells.</summary>
    const int MaxSide = 2048;

    /// <summary>A search that visits more cells than this logs a warning.</summary>
    public static int m_max_pointInfo_cache = 10000;

    /// <summary>The allocated grid capacity, in cells.</summary>
    int m_mask_map_width = 300, m_mask_map_height = 260;
    int m_mask_width, m_mask_height;
    /// <summary>The zone bytes of the map file. They never change, so finders share them.</summary>
    byte[] zones = [];
    /// <summary>The zone bytes with the dynamic blocks applied.</summary>
    byte[] blockedZones = [];
    bool m_is_init;

    /// <summary>Whether obstruction areas block movement. Installing a map resets it to false.</summary>
    public bool ObstructionAreaOpenBlock { get; set; }

    public int Width => m_mask_width;
    public int Height => m_mask_height;

    /// <summary>Called with the new capacity when the grids are reallocated.</summary>
    internal Action<int, int>? Grown { get; init; }

    byte BlockingZones => ObstructionAreaOpenBlock ? (byte)(ZONE_TYPE_BLOCK | ZONE_TYPE_OBSTRUCTION) : ZONE_TYPE_BLOCK;

    /// <summary>Sets the minimum capacity to allocate for the next map.</summary>
    public void SetMaxMapSize(int maxWidth, int maxHeight)
    {
        (maxWidth, maxHeight) = (Math.Clamp(maxWidth, 0, MaxSide), Math.Clamp(maxHeight, 0, MaxSide));
        bool hasRoom = blockedZones.Length > 0;
        m_mask_map_width = hasRoom ? Math.Max(m_mask_map_width, maxWidth) : maxWidth;
        m_mask_map_height = hasRoom ? Math.Max(m_mask_map_height, maxHeight) : maxHeight;
        JLog.Log("SetMaxMapSize: maxWidth = {0}, maxHeight = {1}", m_mask_map_width, m_mask_map_height);
    }

    /// <summary>Installs a map's zone grid, indexed [x][y], and clears all dynamic blocks.</summary>
    public bool init(byte[][] mem_mask, int mask_width, int mask_height)
    {
        if (!m_is_init) JLog.Log("KeyPath: AStar AllocPointInfoCache, m_max_pointInfo_cache = {0}", m_max_pointInfo_cache);
        byte[] grid = new byte[mask_width * mask_height];
        for (int x = 0; x < mask_width; x++) mem_mask[x].AsSpan(0, mask_height).CopyTo(grid.AsSpan(x * mask_height));

        m_is_init = true;
        ObstructionAreaOpenBlock = false;
        (m_mask_width, m_mask_height) = (mask_width, mask_height);
        EnsureCapacity();
        InvalidateNodes();
        zones = grid;
        zones.CopyTo(blockedZones, 0);
        return true;
    }

    void EnsureCapacity()
    {
        m_mask_map_width = Math.Max(m_mask_map_width, m_mask_width);
        m_mask_map_height = Math.Max(m_mask_map_height, m_mask_height);
        int room = m_mask_map_width * m_mask_map_height;
        if (blockedZones.Length >= room && nodes.Length >= room) return;
        JLog.LogWarning("KeyPath: AStar AllocNewArray. For better performance, this should be executed only one time !!! width={0}, height={1}",
            m_mask_map_width, m_mask_map_height);
        blockedZones = new byte[room];
        nodes = new PointInfo[room];
        Grown?.Invoke(m_mask_map_width, m_mask_map_height);
    }

    /// <summary>Copies a snapshot of another finder's map.</summary>
    public void TakeMap(AStarFindPath other)
    {
        m_is_init = other.m_is_init;
        ObstructionAreaOpenBlock = other.ObstructionAreaOpenBlock;
        m_mask_width = other.m_mask_width;
        m_mask_height = other.m_mask_height;
        zones = other.zones;
        if (blockedZones.Length < other.blockedZones.Length)
        {
            blockedZones = new byte[other.blockedZones.Length];
            nodes = new PointInfo[other.blockedZones.Length];
        }
        other.blockedZones.AsSpan(0, zones.Length).CopyTo(blockedZones);
        InvalidateNodes();
    }

    /// <param name="use_original">Ignores dynamic blocks.</param>
    public byte GetZoneInfo(int x, int y, bool use_original) =>
        IsInside(x, y) ? GetZoneInfoWithoutCheck(x, y, use_original) : ZONE_TYPE_BLOCK;

    public byte GetZoneInfo(AStarPoint cell, bool use_original) => GetZoneInfo(cell.x, cell.y, use_original);

    public byte GetZoneInfoWithoutCheck(int x, int y, bool use_original) => (use_original ? zones : blockedZones)[x * m_mask_height + y];

    public bool IsBlock(int x, int y, bool use_original) => (GetZoneInfo(x, y, use_original) & BlockingZones) != 0;
    public bool IsBlock(AStarPoint cell, bool use_original) => IsBlock(cell.x, cell.y, use_original);

    /// <summary>Sets or clears a dynamic block. Returns false outside the grid.</summary>
    public bool SetBlock(int logic_pos_x, int logic_pos_y, bool value)
    {
        if (!IsInside(logic_pos_x, logic_pos_y)) return false;
        int cell = logic_pos_x * m_mask_height + logic_pos_y;
        blockedZones[cell] = value ? (byte)(zones[cell] | ZONE_TYPE_BLOCK) : zones[cell];
        return true;
    }

    bool IsInside(int x, int y) => (uint)x < (uint)m_mask_width && (uint)y < (uint)m_mask_height;
}
