using SkiaSharp;
using static Client.Maps.SceneConfig;

namespace Packer;

/// <summary>The zone bits and area number of each cell of a 2D map, as set by its shapes and props.</summary>
sealed class MapGrid(int width, int height)
{
    static readonly Dictionary<string, byte> zoneNames = new()
    {
        ["free"] = ZONE_TYPE_NONE, ["block"] = ZONE_TYPE_BLOCK, ["way"] = ZONE_TYPE_WAY, ["safe"] = ZONE_TYPE_SAFE, ["shadow"] = ZONE_TYPE_SHADOW,
        ["obstruction"] = ZONE_TYPE_OBSTRUCTION, ["fly"] = ZONE_TYPE_FLY, ["jump"] = ZONE_TYPE_JUMP, ["water"] = ZONE_TYPE_SWIM,
    };

    // Column by column, as the map file holds them.
    readonly byte[] zones = new byte[width * height], areas = new byte[width * height];

    /// <summary>The zone and area that a shape gives to the cells it covers. Null leaves the cell's value unchanged.</summary>
    public sealed class Marks
    {
        public byte? Zone, Area;

        /// <summary>Reads the next option if it is "zone" or "area". The bits of several zones are combined.</summary>
        public bool Take(ArgumentReader words)
        {
            if (words.Option("area")) Area = (byte)words.Integer("the area", 0, 255);
            else if (!words.Option("zone")) return false;
            else if (zoneNames.TryGetValue(words.Text("the zone"), out byte bits)) Zone = (byte)((Zone ?? 0) | bits);
            else throw words.Error($"a zone is one of {string.Join(", ", zoneNames.Keys)}");
            return true;
        }
    }

    /// <summary>Marks the cells whose centre is inside the shape, or under its stroke if it is stroked.</summary>
    public void Mark(SKPath shape, SKPaint paint, Marks marks)
    {
        if (marks is { Zone: null, Area: null }) return;
        using var covered = paint.GetFillPath(shape, resScale: 16) ?? new SKPath();
        foreach (var (x, y) in CellsOf(covered.Bounds))
        {
            if (!covered.Contains(x + 0.5f, y + 0.5f)) continue;
            if (marks.Zone is { } zone) zones[x * height + y] = zone;
            if (marks.Area is { } area) areas[x * height + y] = area;
        }
    }

    /// <summary>Blocks every cell that the box touches.</summary>
    public void Block(SKRect box)
    {
        foreach (var (x, y) in CellsOf(box)) zones[x * height + y] |= ZONE_TYPE_BLOCK;
    }

    /// <summary>True when none of the cells that the box touches has a zone.</summary>
    public bool IsFree(SKRect box) => CellsOf(box).All(cell => zones[cell.X * height + cell.Y] == ZONE_TYPE_NONE);

    public byte[] ToMapFile() => MapRecipe.Write(width, height, zones, areas);

    IEnumerable<(int X, int Y)> CellsOf(SKRect box)
    {
        for (int x = (int)Math.Max(box.Left, 0); x < Math.Min(box.Right, width); x++)
            for (int y = (int)Math.Max(box.Top, 0); y < Math.Min(box.Bottom, height); y++) yield return (x, y);
    }
}
