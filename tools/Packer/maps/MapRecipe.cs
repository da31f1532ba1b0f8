using System.Buffers.Binary;
using Client.Maps;
using Travix;
using static Client.Maps.SceneConfig;

namespace Packer;

/// <summary>
/// Builds a map file from a text grid with one character per cell, top row first. After an empty line, an optional second grid of the
/// same size gives the cells' area numbers, 0 to 9.
/// </summary>
static class MapRecipe
{
    const int CellSize = 32;

    static readonly Dictionary<char, byte> zones = new()
    {
        ['.'] = ZONE_TYPE_NONE, [' '] = ZONE_TYPE_NONE, ['#'] = ZONE_TYPE_BLOCK, ['='] = ZONE_TYPE_WAY, ['s'] = ZONE_TYPE_SAFE,
        [':'] = ZONE_TYPE_SHADOW, ['o'] = ZONE_TYPE_OBSTRUCTION, ['^'] = ZONE_TYPE_FLY, ['j'] = ZONE_TYPE_JUMP, ['~'] = ZONE_TYPE_SWIM,
    };

    public static byte[] Make(string file, string text)
    {
        string[] lines = text.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n');
        int height = Array.IndexOf(lines, "") is >= 0 and var gap ? gap : lines.Length, width = lines[0].Length;
        if (width == 0) throw new SourceError(file, 1, "a map begins with its first row of cells");
        byte[] grid = Columns(file, lines, 0, width, height, static c =>
            zones.TryGetValue(c, out byte zone) ? zone : null, $"one of {string.Concat(zones.Keys)}");
        byte[] areas = height == lines.Length ? []
            : Columns(file, lines, height + 1, width, height, static c => char.IsAsciiDigit(c) ? (byte)(c - '0') : null, "a digit");
        return Write(width, height, grid, areas);
    }

    /// <summary>The cells as the file holds them, column by column.</summary>
    static byte[] Columns(string file, string[] lines, int first, int width, int height, Func<char, byte?> value, string expected)
    {
        if (lines.Length < first + height) throw new SourceError(file, lines.Length, $"{height} rows are expected");
        byte[] cells = new byte[width * height];
        for (int y = 0; y < height; y++)
        {
            string line = lines[first + y];
            if (line.Length != width) throw new SourceError(file, first + y + 1, $"the row has {line.Length} cells, the first one {width}");
            for (int x = 0; x < width; x++)
                cells[x * height + y] = value(line[x]) ?? throw new SourceError(file, first + y + 1, $"'{line[x]}' is not {expected}");
        }
        return cells;
    }

    /// <summary>Writes a map file. Its description holds only the map's size, since the client reads nothing else of it.</summary>
    public static byte[] Write(int width, int height, byte[] grid, byte[] areas)
    {
        const int Description = 96, HeightAt = 8, WidthAt = 12;
        byte[] body = new byte[Description + grid.Length + areas.Length];
        BinaryPrimitives.WriteInt32LittleEndian(body.AsSpan(HeightAt), height * CellSize);
        BinaryPrimitives.WriteInt32LittleEndian(body.AsSpan(WidthAt), width * CellSize);
        grid.CopyTo(body, Description);
        areas.CopyTo(body, Description + grid.Length);

        byte[] file = new byte[TerFileHeader.Size + Compressor.DeflateBound(body.Length)];
        BinaryPrimitives.WriteUInt32LittleEndian(file, WINCLIENT_SCENE_FILE);
        BinaryPrimitives.WriteUInt32LittleEndian(file.AsSpan(4), SCENE_FILE_VERSION);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), body.Length);
        int packed = Compressor.Deflate(file.AsSpan(TerFileHeader.Size), body);
        return file[..(TerFileHeader.Size + packed)];
    }
}
