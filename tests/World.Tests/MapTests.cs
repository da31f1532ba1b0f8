/*
 * Tests maps from both sides: scripts run through ScriptedMap, which turns rows of characters into
 * an installed map, and direct calls on its MapInstance. Path finding, straight walks and doors
 * share the state of that instance, so a block set early in a test affects later queries until it
 * is cleared or another map is installed. Door shapes are compared with Quarter, a slow reference,
 * through the cells that Blocked collects. The last tests feed TerrainLoader raw file bytes,
 * damaged or built by hand.
 */
using System.Numerics;
using System.Text;
using Client.PathFinding;
using Client.Maps;
using EbonEngine;
using Packer;
using Travix;

namespace World.Tests;

[TestClass(DisableParallelization = true)]
public sealed class MapTests
{
    [Fact]
    public void A_script_finds_a_path_reads_its_corners_and_shuts_a_door()
    {
        using var map = new ScriptedMap("""
            .....
            .###.
            .....
            """);
        // Paths run from the end back to the start, and getPath counts from 0 even in Lua; along
        // the open top row only the two ends remain.
        map.Run("""
            function way(x1, y1, x2, y2)
                if not map:FindWay(Vector2.New(x1, y1), Vector2.New(x2, y2), 0, false) then return "none" end
                local text, path = "", map:getPath()
                for i = 0, map:getPathLength() - 1 do text = text .. path[i].x .. "," .. path[i].y .. " " end
                return text
            end
            """);
        Assert.Equal("4,0 0,0 ", map.Run("return way(0, 0, 4, 0)"));
        // The Lua table starts with four entries and must end with two, so a search replaces both
        // contents and length. Unlike getPath, it counts from 1.
        Assert.Equal("4,0 0,0", map.Run("""
            local corners = { 1, 2, 3, 4 }
            assert(map:FindWay(AStarPoint.New(0, 0), AStarPoint.New(4, 0), corners, 0, false) and #corners == 2)
            assert(map:CorvidFindWay(AStarPoint.New(0, 0), AStarPoint.New(4, 0), map.resultPathList, 0, false) and map:getPathLength() == 2)
            assert(map:getPath()[0].x == 4 and map:getPath()[1].x == 0)
            return corners[1].x .. "," .. corners[1].y .. " " .. corners[2].x .. "," .. corners[2].y
            """));
        // Closing (2, 0) forces the detour through row 2; closing (2, 2) as well leaves no way.
        map.Run("map:SetBlock(Vector2.New(2, 0), Vector2.New(2.4, 0), true)");
        Assert.Contains(",2 ", (string)map.Run("return way(0, 0, 4, 0)")!);
        map.Run("map:SetBlock(Vector2.New(2, 2), true)");
        Assert.Equal("none", map.Run("return way(0, 0, 4, 0)"));
        // With true as the last argument, a block made by SetBlock is left out, so the same cell
        // counts as open.
        Assert.Equal(true, map.Run("return map:IsBlock(2, 2, false) and not map:IsBlock(Vector2.New(2, 2), true)"));
        Assert.Equal(7.0, map.Run("local point = AStarPoint.New(3, 4) point.x = 7 return point.x"));
    }

    /// <summary>
    /// After the line come filterJump, whether the walk gets through, and the last cell reached.
    /// With filterJump true, jump areas do not stop it. A diagonal step is stopped when both cells
    /// beside it are closed: from (0, 2) to (1, 3) these are (1, 2) and (0, 3).
    /// </summary>
    [Theory]
    [InlineData("0, 0.5, 3, 0.5", false, true, 2, 0)]         // half a unit short of the end
    [InlineData("0.5, 0.5, 9, 0.5", true, false, 5, 0)]       // the map's edge
    [InlineData("0.5, 1.5, 4.5, 1.5", false, false, 1, 1)]    // a jump area
    [InlineData("0.5, 1.5, 4.5, 1.5", true, true, 4, 1)]
    [InlineData("0.5, 2.5, 1.5, 3.5", true, false, 0, 2)]     // between two blocks that touch
    [InlineData("3.5, 2.5, 4.5, 3.5", true, true, 4, 3)]      // past one block
    [InlineData("2.5, 2.5, 3.5, 1.5", false, false, 2, 2)]    // between two jump areas that touch
    [InlineData("1.5, 0.5, NaN, 0.5", true, false, 1, 0)]
    [InlineData("1.5, 0.5, Infinity, 0.5", true, false, 1, 0)]
    public void A_straight_walk_ends_at_the_first_obstacle(string line, bool filterJump, bool free, float x, float y)
    {
        using var map = new ScriptedMap("""
            ......
            ..j...
            .#.j#.
            #.....
            """);
        float[] n = [.. line.Split(',').Select(static word => float.Parse(word))];
        Vector2 start = new(n[0], n[1]), end = new(n[2], n[3]);
        Assert.Equal(free, map.Map.HandleStraightLine(start, end - start, Vector2.Distance(start, end), filterJump, out var last));
        Assert.Equal(new Vector2(x, y), last);
    }

    [Fact]
    public void A_door_blocks_the_cells_of_its_shape_at_any_orientation()
    {
        using var map = new ScriptedMap(string.Join('\n', Enumerable.Repeat(new string('.', 40), 40)));
        var random = new Random(42);
        for (int i = 0; i < 60; i++)
        {
            // Corners lie from -10 up to 50 in random order, so shapes overhang the map and may
            // cross themselves.
            Vector2[] corners = [.. Enumerable.Range(0, 4).Select(_ => new Vector2(random.NextSingle() * 60 - 10, random.NextSingle() * 60 - 10))];
            var expected = new HashSet<AStarPoint>();
            Quarter(corners[0], corners[1], corners[2], corners[3], expected);
            map.Map.SetBlock(corners[0], corners[1], corners[2], corners[3], true);
            Assert.Equal(expected, Blocked(map.Map));
            map.Map.SetBlock(corners[0], corners[1], corners[2], corners[3], false);
            Assert.Empty(Blocked(map.Map));
        }
        // A NaN or infinite corner makes the whole call mark nothing, whereas the finite wall
        // below, 2e9 long, still fills the 40 cells of row 5.
        map.Map.SetBlock(new(float.NaN, 1), new(3, 3), true);
        map.Map.SetBlock(new(-1e30f, -1e30f), new(1e30f, float.PositiveInfinity), new(3, 3), new(1, 0), true);
        Assert.Empty(Blocked(map.Map));
        map.Map.SetBlock(new(-1e9f, 5.5f), new(1e9f, 5.5f), true);
        Assert.Equal(40, Blocked(map.Map).Count);
    }

    [Fact]
    public void A_position_that_is_no_number_lies_outside_the_map()
    {
        // The only safe cell is (0, 0), so a NaN turned into index 0 would show up as safe. In
        // Lua, 0 / 0 gives NaN.
        using var map = new ScriptedMap("s.\n..");
        foreach (string nowhere in (string[])["0 / 0, 0", "0, 0 / 0"])
        {
            map.Run($"nowhere = Vector2.New({nowhere})");
            Assert.Equal(true, map.Run("return map:IsBlock(nowhere, false) and not map:IsSafeArea(nowhere) and map:IsSafeArea(Vector2.New(0, 0))"));
            Assert.Equal(false, map.Run("return map:FindWay(nowhere, Vector2.New(1, 1), 0, false)"));
        }
    }

    [Fact]
    public void A_wall_far_longer_than_the_map_blocks_its_row()
    {
        using var map = new ScriptedMap(string.Join('\n', Enumerable.Repeat(new string('.', 40), 40)));
        // With plain subdivision into quarters, these would take hours.
        map.Map.SetBlock(new(0, 5), new(1e9f, 5), new(1e9f, 5.9f), new(0, 5.9f), true);
        map.Map.SetBlock(new(7, 0), new(7.9f, 0), new(7.9f, 1e9f), new(7, 1e9f), true);
        // Row 5 and column 7 have 40 cells each and share (7, 5), hence 79.
        Assert.Equal(79, Blocked(map.Map).Count);
        Assert.All(Blocked(map.Map), cell => Assert.True(cell.x == 7 || cell.y == 5));
    }

    /// <summary>The reference: subdivides into quarters until the diagonal is shorter than half a cell.</summary>
    static void Quarter(Vector2 a, Vector2 b, Vector2 c, Vector2 d, HashSet<AStarPoint> marked)
    {
        // A split halves the a-c diagonal in all four parts, which ends the recursion: corners
        // here are less than 85 apart, so eight splits get below 0.5. The b-d diagonal is not
        // tested. Corners must be finite, as NaN never compares as shorter.
        bool isPoint = (a - c).LengthSquared() < 0.25f;
        Vector2 ab = a + (b - a) * 0.5f, o = a + (c - a) * 0.5f, bc = b + (c - b) * 0.5f, cd = c + (d - c) * 0.5f, da = d + (a - d) * 0.5f;
        var mark = isPoint ? ab : o;
        // The range is tested before the cast, since truncation would turn -0.5 into cell 0.
        if (mark is { X: >= 0 and < 40, Y: >= 0 and < 40 }) marked.Add(new((int)mark.X, (int)mark.Y));
        if (isPoint) return;
        Quarter(a, ab, o, da, marked);
        Quarter(ab, b, bc, o, marked);
        Quarter(o, bc, c, cd, marked);
        Quarter(da, o, cd, d, marked);
    }

    static HashSet<AStarPoint> Blocked(MapInstance map) =>
        [.. from x in Enumerable.Range(0, 40) from y in Enumerable.Range(0, 40) where map.IsBlock(x, y, false) select new AStarPoint(x, y)];

    [Fact]
    public void A_new_map_keeps_no_state_from_the_previous_one()
    {
        using var map = new ScriptedMap("""
            o..
            ...

            123
            456
            """);
        // The digits after the blank line are area numbers, row by row: x 2, y 1 holds 6.
        Assert.Equal(6, map.Map.GetAreaNoOfPosition(2, 1));
        map.Map.SetObstructionAreaBlock(true);
        map.Map.SetBlock(new Vector2(1, 1), true);
        Assert.True(map.Map.IsBlock(0, 0, false));
        map.Install("o..\n...");
        // The new text has no digits, so the area number must fall back to 0, and neither the
        // single block nor the obstruction switch may carry over.
        Assert.Equal((false, false, 0), (map.Map.IsBlock(0, 0, false), map.Map.IsBlock(1, 1, false), map.Map.GetAreaNoOfPosition(2, 1)));
    }

    [Theory]
    [InlineData(1, 9)]
    [InlineData(9, 1)]
    public void A_new_map_finds_room_for_its_area_numbers(int width, int height)
    {
        using var map = new ScriptedMap("...");
        // The reserved room has more cells than the 2 by 2 map but is too short in one direction,
        // so comparing totals would not be enough.
        map.Map.AllocNewArray(width, height);
        map.Install("..\n..\n\n12\n34");
        Assert.Equal(4, map.Map.GetAreaNoOfPosition(1, 1));
    }

    [Fact]
    public void A_damaged_map_file_leaves_no_map()
    {
        using var stage = new Stage { ErrorsFail = false };
        byte[] whole = MapRecipe.Make("map", "..\n.#\n\n12\n34");
        var terrain = new TerrainLoader();
        terrain.loadMapFile(whole);
        Assert.Equal((2, 2, true, (byte)4), (terrain.mask_width, terrain.mask_height, terrain.IsBlockArea(1, 1), terrain.m_area_no![1][1]));

        var random = new Random(43);
        for (int i = 0; i < 3000; i++)
        {
            byte[] damaged = [.. whole];
            for (int k = random.Next(1, 4); k > 0; k--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            if (random.Next(3) == 0) damaged = damaged[..random.Next(damaged.Length)];
            terrain.loadMapFile(damaged);
            // Some damage leaves a file that still loads, so this asks only that nothing is thrown
            // and that the width agrees with the array.
            Assert.Equal(terrain.mask_width, terrain.m_v.Length);
        }
        // Offsets 8, 4 and 0 hold the body length, the version and the file kind. The good file is
        // loaded before each damaged one, so leftovers from it would be noticed.
        foreach (var (at, value) in new[] { (8, -1), (8, int.MaxValue), (4, 12), (0, 0) })
        {
            terrain.loadMapFile(whole);
            byte[] damaged = [.. whole];
            BitConverter.TryWriteBytes(damaged.AsSpan(at), value);
            terrain.loadMapFile(damaged);
            Assert.Equal((0, 0, 0), (terrain.mask_width, terrain.mask_height, terrain.m_v.Length));
            Assert.Null(terrain.m_area_no);
        }
        stage.ErrorsOf(static () => { });
    }

    [Fact]
    public void The_grids_are_found_behind_the_records_of_sprites_particles_and_water()
    {
        using var stage = new Stage();
        var body = new MemoryStream();
        var writer = new BinaryWriter(body);
        // The map: one sprite, one particle system, two waters and one grid entry.
        Write(32, "tiles", 2 * 32, 3 * 32, 1, 0u, 0u, 1, 1, 0u, 2, 1, "textures");
        Write(0, 0, "minimap");
        Write("far", 0, 0, 0, 0, 0, 0, 0);
        writer.Write(new byte[16]);
        // The sprite and the particle system share a record layout, so one loop writes both.
        for (int i = 0; i < 2; i++) Write(i, "reed", 1u, 10, 20, 0, 0, 5, 5, 90, 1f, 1f, 0);
        for (int i = 0; i < 2; i++) Write("pond", 0.5f, "1,2", 2f);
        // Cells go column by column, at index x * 2 + y: entry 1 is (0, 1) and entry 4 is (2, 0).
        writer.Write((ReadOnlySpan<byte>)[0, SceneConfig.ZONE_TYPE_BLOCK, 0, 0, SceneConfig.ZONE_TYPE_SWIM, 0]);

        byte[] file = new byte[TerFileHeader.Size + Compressor.DeflateBound((int)body.Length)];
        BitConverter.TryWriteBytes(file, SceneConfig.WINCLIENT_SCENE_FILE);
        BitConverter.TryWriteBytes(file.AsSpan(4), SceneConfig.SCENE_FILE_VERSION);
        BitConverter.TryWriteBytes(file.AsSpan(8), (int)body.Length);
        Compressor.Deflate(file.AsSpan(TerFileHeader.Size), body.ToArray());
        var terrain = new TerrainLoader();
        terrain.loadMapFile(file);
        Assert.Equal((3, 2), (terrain.mask_width, terrain.mask_height));
        Assert.True(terrain.IsBlockArea(0, 1));
        Assert.True(terrain.IsWaterArea(2, 0));

        // The C# type of an argument picks its encoding, so 1f and 1 give different bytes; a value
        // of another type is skipped silently. Strings are preceded by their length as an int.
        void Write(params object[] values)
        {
            foreach (object value in values)
            {
                if (value is int number) writer.Write(number);
                else if (value is uint size) writer.Write(size);
                else if (value is float real) writer.Write(real);
                else if (value is string text)
                {
                    writer.Write(text.Length);
                    writer.Write(Encoding.ASCII.GetBytes(text));
                }
            }
        }
    }
}
