using Client.Core;

namespace Client.Maps;

/// <summary>
/// Reads a scene's map file and holds its zone grid and area grid. A failed load clears both, so the previous scene's map is
/// never used by mistake.
/// </summary>
public partial class TerrainLoader : Singleton<TerrainLoader>
{
    /// <summary>The maximum accepted map width and height, in cells.</summary>
    const int MaxSide = 2048;
    /// <summary>Deflate's maximum compression ratio.</summary>
    const long MaxCompressionRatio = 1032;

    /// <summary>The size of a cell, in map units.</summary>
    public int grid_size_x = 32, grid_size_y = 32;
    /// <summary>The grids' size in cells.</summary>
    public int mask_width, mask_height;
    /// <summary>The zone bytes, indexed [x][y]. Each load allocates new arrays, so existing references stay valid.</summary>
    public byte[][] m_v = [];
    /// <summary>The area number of each cell, 0 for none; null when the file has no area numbers.</summary>
    public byte[][]? m_area_no;

    /// <summary>Called after a map's grids have been read.</summary>
    internal static Action? mapRead;

    /// <summary>Takes effect at the next load.</summary>
    public void SetGridSize(int x, int y) => (grid_size_x, grid_size_y) = (x, y);

    /// <param name="bytes">The whole file.</param>
    public void loadMapFile(byte[]? bytes)
    {
        Clear();
        if (bytes is not { Length: > 0 })
        {
            JLog.LogWarningOrError("No map file set!");
            return;
        }
        try
        {
            AnalyseFileToMgr(bytes);
        }
        catch (Exception e)
        {
            Clear();
            JLog.LogError("TerrainLoader AnalyseFileToMgr Error ! Please check the map file! {0}", e.Message);
        }
    }

    public void AnalyseFileToMgr(byte[]? bytes)
    {
        if (bytes is not { Length: > 0 })
        {
            JLog.LogWarningOrError("Can't Find Terrain Data!");
            return;
        }
        var header = StructOperateHelper.ByteToStruct<TerFileHeader>(bytes) ?? throw new InvalidDataException("the file is shorter than its header");
        if (header.fourcc != SceneConfig.WINCLIENT_SCENE_FILE) JLog.LogWarningOrError("TerrianFile Format Error!");
        else if (header.version != SceneConfig.SCENE_FILE_VERSION) JLog.LogWarningOrError("TerrianFile Need Update!");
        else ReadBody(new YReadStream(new MemoryStream(Inflate(bytes, header.orient_length)), header.orient_length));
    }

    public bool IsBlockArea(int i, int j) => (m_v[i][j] & SceneConfig.ZONE_TYPE_BLOCK) != 0;
    public bool IsShadowArea(int i, int j) => (m_v[i][j] & SceneConfig.ZONE_TYPE_SHADOW) != 0;
    public bool IsFlyArea(int i, int j) => (m_v[i][j] & SceneConfig.ZONE_TYPE_FLY) != 0;
    public bool IsWaterArea(int i, int j) => (m_v[i][j] & SceneConfig.ZONE_TYPE_SWIM) != 0;
    public bool IsSafeArea(int i, int j) => (m_v[i][j] & SceneConfig.ZONE_TYPE_SAFE) != 0;

    void Clear()
    {
        mask_width = mask_height = 0;
        m_v = [];
        m_area_no = null;
    }

    static byte[] Inflate(byte[] file, uint length)
    {
        byte[] packed = file[TerFileHeader.Size..];
        if (length > packed.Length * MaxCompressionRatio || length > int.MaxValue)
            throw new InvalidDataException($"a body of {packed.Length} bytes can't hold {length}");
        byte[] body = new byte[length];
        if (DataDeflate.Inflate(packed, packed.Length, body, body.Length) < 0) throw new InvalidDataException("the body is damaged");
        return body;
    }

    void ReadBody(YReadStream stream)
    {
        var scene = SkipRecords(stream);
        int width = Cells(scene.map_width, grid_size_x), height = Cells(scene.map_height, grid_size_y);
        (mask_width, mask_height) = (width, height);
        m_v = ReadGrid(stream);
        if (stream.GetSpace() == (long)width * height) m_area_no = ReadGrid(stream);
        mapRead?.Invoke();
    }

    /// <summary>Reads past the records that precede the grids.</summary>
    static SceneBase SkipRecords(YReadStream stream)
    {
        var scene = new SceneBase();
        var map = new MiniMapBase();
        var background = new BackGroundBase();
        var sprite = new TileSpriteBase();
        var water = new WaterObjectBase();
        SceneInfo.readFromStream(stream, ref scene);
        MiniMapInfo.readFromStream(stream, ref map);
        BackGroundInfo.readFromStream(stream, ref background);
        if (Math.Min(Math.Min(scene.grid_count, scene.tile_sprite_count), Math.Min(scene.particle_count, scene.water_count)) < 0)
            throw new InvalidDataException("a count is negative");

        stream.Seek((uint)Math.Min(scene.grid_count * 16L, uint.MaxValue));
        for (long i = (long)scene.tile_sprite_count + scene.particle_count; i > 0; i--) TileSpriteInfo.readFromStream(stream, ref sprite);
        for (int i = scene.water_count; i > 0; i--) WaterObjectInfo.readFromStream(stream, ref water);
        return scene;
    }

    static int Cells(int size, int cell)
    {
        long cells = ((long)size + cell - 1) / cell;
        return size >= 0 && cells <= MaxSide ? (int)cells : throw new InvalidDataException($"a map can't be {size} units long");
    }

    /// <summary>Reads column by column. Cells missing from the file stay 0.</summary>
    byte[][] ReadGrid(YReadStream stream)
    {
        byte[][] columns = new byte[mask_width][];
        for (int x = 0; x < columns.Length; x++) columns[x] = new byte[mask_height];
        stream.Read(columns, mask_width, mask_height);
        return columns;
    }
}
