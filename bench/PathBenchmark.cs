/*
 * Times the game's path finder on a walled map against a small A* in C. Build fills the same walls
 * into the two layouts that the finders take, a jagged array and a flat one, then initialises the
 * one and compiles the other. The benchmarks only run searches, from corner to corner or between
 * two near cells.
 */
using System.Runtime.InteropServices;
using BenchmarkDotNet.Attributes;
using Client.PathFinding;
using EbonEngine;

namespace Bench;

/// <summary>
/// The longest path on a map of 300 x 260 cells with walls, and a short one, against a plain A* over flat arrays in C that ignores
/// turns and areas. Needs a C compiler.
/// </summary>
[MemoryDiagnoser]
public unsafe class PathBenchmark
{
    const int Width = 300, Height = 260;

    /// <summary>
    /// The array sizes repeat Width and Height and must change with them. A straight step costs
    /// 10000 and a diagonal one 14142, so the estimate subtracts 20000 - 14142 = 5858 per possible
    /// diagonal: 12 by 4 cells give 160000 - 23432 = 136568. A cell can be in the heap several
    /// times; the closed check drops the later copies. A cost of 0 in g means not reached yet, and
    /// find returns 0 if there is no path.
    /// </summary>
    const string Source = """
        #include <stdlib.h>
        #include <string.h>
        typedef struct { int f, cell; } Item;
        static int g[300 * 260], parent[300 * 260], closed[300 * 260];
        static Item heap[1 << 20];
        static void push(int *n, Item item) {
            int i = (*n)++;
            for (; i > 0 && item.f < heap[(i - 1) / 2].f; i = (i - 1) / 2) heap[i] = heap[(i - 1) / 2];
            heap[i] = item;
        }
        static Item pop(int *n) {
            Item top = heap[0], last = heap[--*n];
            int i = 0;
            for (int c = 1; c < *n; c = 2 * i + 1) {
                if (c + 1 < *n && heap[c].f > heap[c + 1].f) c++;
                if (heap[c].f >= last.f) break;
                heap[i] = heap[c];
                i = c;
            }
            heap[i] = last;
            return top;
        }
        int find(const unsigned char *grid, int width, int height, int start, int end) {
            int n = 0, ex = end / height, ey = end % height;
            memset(g, 0, sizeof g);
            memset(closed, 0, sizeof closed);
            push(&n, (Item){ 0, start });
            while (n) {
                int cell = pop(&n).cell, x = cell / height, y = cell % height;
                if (cell == end) return g[end];
                if (closed[cell]) continue;
                closed[cell] = 1;
                for (int dx = -1; dx <= 1; dx++)
                    for (int dy = -1; dy <= 1; dy++) {
                        int nx = x + dx, ny = y + dy, next = nx * height + ny;
                        if (nx < 0 || ny < 0 || nx >= width || ny >= height || closed[next] || grid[next]) continue;
                        if (dx && dy && grid[nx * height + y] && grid[x * height + ny]) continue;
                        int cost = g[cell] + (dx && dy ? 14142 : 10000);
                        if (g[next] && cost >= g[next]) continue;
                        int ax = abs(nx - ex), ay = abs(ny - ey);
                        g[next] = cost;
                        parent[next] = cell;
                        push(&n, (Item){ cost + 10000 * (ax + ay) - 5858 * (ax < ay ? ax : ay), next });
                    }
            }
            return 0;
        }
        """;

    readonly byte[] grid = new byte[Width * Height];
    readonly AStarFindPath finder = new();
    Engine? engine;
    /// <summary>
    /// The parameter and return types must match find in the C source, because nothing checks an
    /// unmanaged call.
    /// </summary>
    delegate* unmanaged<byte*, int, int, int, int, int> find;

    [GlobalSetup]
    public void Build()
    {
        engine = new Engine(new HiddenWindow(64, 64), new RecordingDevice(), static () => 0);
        // Full-width walls with gaps alternately left and right, so that the path zigzags across the map.
        byte[][] rows = new byte[Width][];
        for (int x = 0; x < Width; x++)
        {
            rows[x] = new byte[Height];
            // Walls stand at y = 10, 30, up to 250. The one at 10 is open at x = 0 to 2, the one
            // at 30 at x = 297 to 299, and so on in turn. Cell (x, y) is at x * Height + y in the
            // flat array, as the C code expects.
            for (int y = 10; y < Height; y += 20)
                if (y / 20 % 2 == 0 ? x > 2 : x < Width - 3) rows[x][y] = grid[x * Height + y] = 1;
        }
        AStarFindPath.m_max_pointInfo_cache = Width * Height;
        finder.init(rows, Width, Height);
        find = (delegate* unmanaged<byte*, int, int, int, int, int>)NativeLibrary.GetExport(CompiledC.Load(Source), "find");
    }

    [GlobalCleanup]
    public void End() => engine?.Dispose();

    [Benchmark(Baseline = true)]
    public int LongestInC()
    {
        // The last index, 77999, is cell (299, 259), the same goal that Longest uses.
        fixed (byte* cells = grid) return find(cells, Width, Height, 0, Width * Height - 1);
    }

    [Benchmark]
    public bool Longest() => finder.FindWay(new(0, 0), new(Width - 1, Height - 1), false);

    /// <summary>
    /// Both ends lie between the walls at y = 10 and y = 30, so no gap has to be found.
    /// </summary>
    [Benchmark]
    public bool Short() => finder.FindWay(new(100, 15), new(112, 19), false);
}
