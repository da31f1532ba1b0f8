/*
 * Holds the plain records of a map file and the readers that fill them from a YReadStream. Each
 * readFromStream reads its fields one after another, which moves the stream on to whatever
 * follows, and returns the same stream so that calls can be chained. The order of the Read calls
 * is the file's layout; the order of the struct fields is not. One call missing, added or moved
 * would shift all that is read afterwards.
 */
using Client.Core;

namespace Client.Maps;

// The records of a map file other than its grids. They are parsed only to reach the grids that follow them.

/// <summary>The first twelve bytes.</summary>
public struct TerFileHeader
{
    /// <summary>
    /// Three uint fields of 4 bytes each.
    /// </summary>
    public const int Size = 12;
    public uint fourcc, version;
    /// <summary>The decompressed length of the body.</summary>
    public uint orient_length;
}

/// <summary>
/// Filled by SceneInfo. The fields are grouped by type here, while the file mixes them, so look at
/// the reader for the layout.
/// </summary>
public struct SceneBase
{
    public int tile_size, map_height, map_width, tile_level, tile_sprite_count, particle_count, water_count, grid_count;
    public uint tile_data_size, tile_sprite_data_size, mask_data_size;
    public string? tile_path, terrain_texture_list;
}

public struct MiniMapBase
{
    public int minimap_height, minimap_width;
    public string? minimap_path;
}

public struct BackGroundBase
{
    public string? base_map;
    public int base_cam_x, base_cam_y, base_cam_ratio, base_map_width, base_map_height, ori_map_width, ori_map_height;
}

/// <summary>A sprite or a particle system.</summary>
public struct TileSpriteBase
{
    public int type, pos_x, pos_y, start_x, start_y, end_x, end_y, degree, shield_level;
    public string? name;
    public uint level;
    public float scale_x, scale_y;
}

public struct WaterObjectBase
{
    public string? texture_name, water_grid_list;
    public float alpha, water_speed;
}

public static class SceneInfo
{
    /// <summary>
    /// Sets every field of the record, so nothing that the caller stored in it before survives. The
    /// field's type decides what Read takes from the stream, so changing a type changes the format
    /// too.
    /// </summary>
    public static YReadStream readFromStream(YReadStream stream, ref SceneBase record)
    {
        stream.Read(out record.tile_size);
        stream.Read(out record.tile_path);
        stream.Read(out record.map_height);
        stream.Read(out record.map_width);
        stream.Read(out record.tile_level);
        stream.Read(out record.tile_data_size);
        stream.Read(out record.tile_sprite_data_size);
        stream.Read(out record.tile_sprite_count);
        stream.Read(out record.particle_count);
        stream.Read(out record.mask_data_size);
        stream.Read(out record.water_count);
        stream.Read(out record.grid_count);
        stream.Read(out record.terrain_texture_list);
        return stream;
    }
}

public static class MiniMapInfo
{
    /// <summary>
    /// Height comes before width, as in SceneInfo, but BackGroundInfo reads its widths first.
    /// </summary>
    public static YReadStream readFromStream(YReadStream stream, ref MiniMapBase record)
    {
        stream.Read(out record.minimap_height);
        stream.Read(out record.minimap_width);
        stream.Read(out record.minimap_path);
        return stream;
    }
}

public static class BackGroundInfo
{
    /// <summary>
    /// The path comes first, then seven integers: the three camera values, the base map's size and
    /// the original map's size.
    /// </summary>
    public static YReadStream readFromStream(YReadStream stream, ref BackGroundBase record)
    {
        stream.Read(out record.base_map);
        stream.Read(out record.base_cam_x);
        stream.Read(out record.base_cam_y);
        stream.Read(out record.base_cam_ratio);
        stream.Read(out record.base_map_width);
        stream.Read(out record.base_map_height);
        stream.Read(out record.ori_map_width);
        stream.Read(out record.ori_map_height);
        return stream;
    }
}

public static class TileSpriteInfo
{
    /// <summary>
    /// Reads one sprite or particle system; a caller with several calls it once for each. The name
    /// and the unsigned level come right after the type, ahead of the positions.
    /// </summary>
    public static YReadStream readFromStream(YReadStream stream, ref TileSpriteBase record)
    {
        stream.Read(out record.type);
        stream.Read(out record.name);
        stream.Read(out record.level);
        stream.Read(out record.pos_x);
        stream.Read(out record.pos_y);
        stream.Read(out record.start_x);
        stream.Read(out record.start_y);
        stream.Read(out record.end_x);
        stream.Read(out record.end_y);
        stream.Read(out record.degree);
        // The two floats stand between integers, after degree and before shield_level.
        stream.Read(out record.scale_x);
        stream.Read(out record.scale_y);
        stream.Read(out record.shield_level);
        return stream;
    }
}

public static class WaterObjectInfo
{
    /// <summary>
    /// Texts and floats alternate: alpha has to be read before water_grid_list, and water_speed
    /// after it.
    /// </summary>
    public static YReadStream readFromStream(YReadStream stream, ref WaterObjectBase record)
    {
        stream.Read(out record.texture_name);
        stream.Read(out record.alpha);
        stream.Read(out record.water_grid_list);
        stream.Read(out record.water_speed);
        return stream;
    }
}
