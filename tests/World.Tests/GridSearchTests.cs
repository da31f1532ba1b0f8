/*
 * Checks AStarFindPath against PlainSearch, a reference search, on randomly filled maps, then its
 * behaviour without a map and its use of memory. The random test keeps one finder for all its
 * maps, so init must drop what the previous map left. GenerateInflexPoint and
 * CorvidGenerateInflexPoint read the result of the search just run, so they follow it directly.
 * The seed is fixed, so a failure repeats.
 */
using Client.PathFinding;
using EbonEngine;
using static Client.Maps.SceneConfig;

namespace World.Tests;

[TestClass(DisableParallelization = true)]
public sealed class GridSearchTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    static readonly byte[] kinds = [ZONE_TYPE_BLOCK, ZONE_TYPE_OBSTRUCTION, ZONE_TYPE_JUMP, ZONE_TYPE_SWIM, ZONE_TYPE_FLY, ZONE_TYPE_WAY];

    [Fact]
    public void Every_path_and_its_corners_match_the_reference_search()
    {
        var random = new Random(41);
        var finder = new AStarFindPath();
        var corners = new List<AStarPoint>();
        int found = 0;
        for (int map = 0; map < 120; map++)
        {
            int width = random.Next(2, 30), height = random.Next(2, 30);
            byte[,] zones = new byte[width, height];
            bool[,] blocks = new bool[width, height];
            FillWithAreas(zones, random);
            finder.init(Rows(zones), width, height);
            finder.ObstructionAreaOpenBlock = random.Next(2) == 0;
            for (int i = random.Next(width * height / 5); i > 0; i--)
            {
                var (x, y) = (random.Next(width), random.Next(height));
                // A cell may be drawn twice, and about a quarter of the draws clear it; the nested
                // assignment keeps the reference's copy equal to the finder's state.
                finder.SetBlock(x, y, blocks[x, y] = random.Next(4) > 0);
            }
            for (int i = 0; i < 40; i++)
            {
                AStarPoint start = new(random.Next(width), random.Next(height)), end = new(random.Next(width), random.Next(height));
                bool squeezes = random.Next(2) == 0, original = random.Next(3) == 0;
                float range = random.Next(3) == 0 ? random.Next(8) : 0;
                var plain = new PlainSearch(zones, blocks, finder.ObstructionAreaOpenBlock, squeezes);
                bool expected = plain.Find(start, end, original);
                Assert.Equal(expected, squeezes ? finder.CorvidFindWay(start, end, original) : finder.FindWay(start, end, original));
                if (!expected) continue;
                found++;
                if (squeezes) finder.CorvidGenerateInflexPoint(corners, range);
                else finder.GenerateInflexPoint(corners, range);
                Assert.Equal(plain.Corners(range), corners);
            }
        }
        // Without this bound the test could pass on maps where nothing is reachable: at least 1000
        // of the 4800 searches must find a path.
        Assert.InRange(found, 1000, int.MaxValue);
    }

    /// <summary>Rectangles of every zone type, since paths cross areas, and a few single blocks.</summary>
    static void FillWithAreas(byte[,] zones, Random random)
    {
        int width = zones.GetLength(0), height = zones.GetLength(1);
        for (int area = random.Next(9); area > 0; area--)
        {
            byte kind = kinds[random.Next(kinds.Length)];
            // Sides are 1 to 8 cells, cut at the map's edge; or-ing the kinds below lets
            // overlapping areas give a cell several flags.
            int left = random.Next(width), top =
                random.Next(height), right = Math.Min(width, left + random.Next(1, 9)), bottom = Math.Min(height, top + random.Next(1, 9));
            for (int x = left; x < right; x++)
                for (int y = top; y < bottom; y++) zones[x, y] |= kind;
        }
        for (int i = width * height / 8; i > 0; i--) zones[random.Next(width), random.Next(height)] |= ZONE_TYPE_BLOCK;
    }

    /// <summary>
    /// The outer index is x: a map 2 wide and 3 high becomes two arrays of three cells, the shape
    /// init takes.
    /// </summary>
    static byte[][] Rows(byte[,] zones) =>
        [.. Enumerable.Range(0, zones.GetLength(0)).Select(x => Enumerable.Range(0, zones.GetLength(1)).Select(y => zones[x, y]).ToArray())];

    [Fact]
    public void Nothing_is_found_where_there_is_no_map_or_no_cell()
    {
        var finder = new AStarFindPath();
        Assert.False(finder.FindWay(new(0, 0), new(1, 1), false));
        Assert.Equal(ZONE_TYPE_BLOCK, finder.GetZoneInfo(0, 0, false));
        finder.init([new byte[3], new byte[3]], 2, 3);
        Assert.False(finder.FindWay(new(0, 0), new(2, 0), false));
        Assert.False(finder.SetBlock(-1, 0, true));
        // The stale entry shows that the list is emptied even after a failed search.
        var corners = new List<AStarPoint> { new(9, 9) };
        finder.GenerateInflexPoint(corners, 0);
        Assert.Empty(corners);
    }

    [Fact]
    public void A_search_allocates_nothing_and_maps_within_the_set_capacity_do_not_reallocate()
    {
        var told = new List<(int, int)>();
        var finder = new AStarFindPath { Grown = (width, height) => told.Add((width, height)) };
        finder.SetMaxMapSize(50, 20);
        Install(40);
        Install(50);
        // Read after the maps are installed, because Install itself allocates; between the two
        // readings only the search and its assertion run.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.True(finder.FindWay(new(0, 0), new(49, 19), false));
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Install(60);
        // Grown hears of the reservation and of the map 60 wide, but not of widths 40 and 50,
        // which fit.
        Assert.Equal([(50, 20), (60, 20)], told);

        void Install(int width) => finder.init([.. Enumerable.Range(0, width).Select(static _ => new byte[20])], width, 20);
    }
}
