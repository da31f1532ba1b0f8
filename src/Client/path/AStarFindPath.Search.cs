using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Client.Core;

namespace Client.PathFinding;

// A* search with integer costs and a penalty per turn. It stops as soon as the end cell is a neighbour of an expanded cell.
public partial class AStarFindPath
{
    public const int Straight_Weight = 10000, Diagonal_Weight = 14142, Diagonal_Factor = Diagonal_Weight - 2 * Straight_Weight;
    public const int Turn_Penalty = 5001;
    /// <summary>A step's direction code is (dx + 1) * 3 + dy + 2; the start cell has 0.</summary>
    const int Directions = 10, NoDirection = 0;
    /// <summary>Indexed by the previous step's direction, then by this step's.</summary>
    static readonly int[] stepCosts = [.. Enumerable.Range(0, Directions * Directions).Select(static i => CostOf(i / Directions, i % Directions))];

    /// <summary>A cell's search state. Valid only if its Search field equals the current search number.</summary>
    struct PointInfo
    {
        /// <summary>Cost from the start; 0 means not reached yet.</summary>
        public int g;
        public int Parent;
        public int Search;
        /// <summary>The direction code of the step into this cell.</summary>
        public byte dir;
        /// <summary>The cell has been expanded (it is in the closed set).</summary>
        public bool block;
    }

    readonly BinaryHeap m_open_list = new();
    PointInfo[] nodes = [];
    int search, m_cur_cache_index = -1;
    /// <summary>The ends of the last search. One that finds no path may move the second to where it stopped.</summary>
    AStarPoint m_start_point, m_end_point;

    /// <summary>Forbids diagonal steps between two blocked cells, except as the last step.</summary>
    public bool FindWay(AStarPoint start_point, AStarPoint end_point, bool use_orignal) => Find(start_point, end_point, use_orignal, cutsCorners: false);

    /// <summary>Allows diagonal steps between two blocked cells.</summary>
    public bool CorvidFindWay(AStarPoint start_point, AStarPoint end_point, bool use_orignal) => Find(start_point, end_point, use_orignal, cutsCorners: true);

    /// <summary>Hot path: a search across a map visits tens of thousands of cells (PathBenchmark).</summary>
    bool Find(AStarPoint start, AStarPoint end, bool use_original, bool cutsCorners)
    {
        if (!IsInside(start.x, start.y) || !IsInside(end.x, end.y)) return false;
        Reset();
        m_start_point = start;
        m_end_point = end;
        byte blocking = BlockingZones;
        int height = m_mask_height, current = CellOf(start), target = CellOf(end);
        // The ends are tested on the map file's zones alone: a search may begin in a cell that a door or lift blocks. It ends in one only with
        // use_original.
        if ((zones[current] & blocking) != 0)
        {
            m_end_point = start;
            return false;
        }
        if ((zones[target] & blocking) != 0 || current == target) return false;

        byte[] grid = use_original ? zones : blockedZones;
        int lastColumn = m_mask_width - 1;
        Visit(current);
        while (true)
        {
            ref var from = ref nodes[current];
            from.block = true;
            int x = current / height, y = current - x * height, costBefore = from.g;
            var costs = stepCosts.AsSpan(from.dir * Directions, Directions);
            int lastX = Math.Min(x + 1, lastColumn), firstY = Math.Max(y - 1, 0), lastY = Math.Min(y + 1, height - 1);
            for (int nextX = Math.Max(x - 1, 0); nextX <= lastX; nextX++)
                for (int nextY = firstY; nextY <= lastY; nextY++)
                {
                    int cell = nextX * height + nextY;
                    ref var next = ref Visit(cell);
                    if (next.block || (grid[cell] & blocking) != 0) continue;
                    int direction = (nextX - x + 1) * 3 + nextY - y + 2;
                    if (cell == target)
                    {
                        next.Parent = current;
                        next.dir = (byte)direction;
                        return true;
                    }
                    int g = costBefore + costs[direction];
                    if (next.g != 0 && g >= next.g) continue;
                    // A diagonal step needs one free side cell. For a straight step, one of the two is the target cell itself.
                    if (!cutsCorners && (grid[nextX * height + y] & blocking) != 0 && (grid[x * height + nextY] & blocking) != 0) continue;

                    next.g = g;
                    next.Parent = current;
                    next.dir = (byte)direction;
                    m_open_list.Add(new(g + Estimate(nextX, nextY), cell));
                }
            if (!TakeNext(ref current))
            {
                m_end_point = PointOf(current);
                return false;
            }
        }
    }

    /// <summary>Finds the cheapest unexpanded cell. It stays in the open list until it has been expanded.</summary>
    bool TakeNext(ref int current)
    {
        while (m_open_list.Front(out var item))
        {
            if (!nodes[item.Cell].block)
            {
                current = item.Cell;
                return true;
            }
            m_open_list.Remove();
        }
        return false;
    }

    void Reset()
    {
        if (m_cur_cache_index >= m_max_pointInfo_cache)
            JLog.LogWarning("KeyPath:Max pointInfo cache info too small, some path finding used all cache. "
                + "this may lead to many small memroy allocate. think about make bigger cahce count!!! MaxCacheCount={0}, UsedTotalCount ={1}",
                m_max_pointInfo_cache, m_cur_cache_index);
        m_cur_cache_index = -1;
        m_open_list.Clear();
        InvalidateNodes();
    }

    void InvalidateNodes()
    {
        if (search == int.MaxValue)
        {
            Array.Clear(nodes);
            search = 0;
        }
        search++;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ref PointInfo Visit(int cell)
    {
        ref var node = ref nodes[cell];
        if (node.Search != search)
        {
            node = new() { Search = search, Parent = -1 };
            m_cur_cache_index++;
        }
        return ref node;
    }

    static int CostOf(int before, int direction)
    {
        bool diagonal = direction is 1 or 3 or 7 or 9, turns = before != NoDirection && before != direction;
        return (diagonal ? Diagonal_Weight : Straight_Weight) + (turns ? Turn_Penalty : 0);
    }

    /// <summary>The heuristic: octile distance, ignoring blocks and turns.</summary>
    int Estimate(int x, int y)
    {
        int dx = Math.Abs(x - m_end_point.x), dy = Math.Abs(y - m_end_point.y);
        return Straight_Weight * (dx + dy) + Diagonal_Factor * Math.Min(dx, dy);
    }

    int CellOf(AStarPoint point) => point.x * m_mask_height + point.y;
    AStarPoint PointOf(int cell) => new(cell / m_mask_height, cell % m_mask_height);
}
