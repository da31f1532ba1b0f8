/*
 * Finds a path on a zone grid by A* with a charge for turning, then reduces it to corner points.
 * Find expands the cheapest open cell, and Relax gives the neighbours a cost and a Parent. Corners
 * follows those parents back from the end, so it needs a Find that returned true, and it lists the
 * corners from end to start. Neither cells nor heap is cleared between calls, so each search takes
 * its own object.
 */
using Client.PathFinding;
using static Client.Maps.SceneConfig;

namespace World.Tests;

/// <summary>A reference implementation of the grid search, as plain as possible: one object per cell, nothing reused.</summary>
sealed class PlainSearch(byte[,] zones, bool[,] blocks, bool obstructionsBlock, bool squeezes)
{
    sealed class Cell(int x, int y)
    {
        public readonly int X = x, Y = y;
        public int G, H, Direction = 255;
        public bool Closed;
        public Cell? Parent;
    }

    /// <summary>
    /// Indexed by the step plus one: x + 1 with y unchanged reads [2, 1], which is 8. A cell's
    /// Direction is the step that led into it; 255 marks a cell without one, such as the start.
    /// </summary>
    static readonly int[,] directions = { { 1, 2, 3 }, { 4, 0, 6 }, { 7, 8, 9 } };

    readonly Dictionary<(int, int), Cell> cells = [];
    readonly List<(int Cost, Cell Cell)> heap = [];
    AStarPoint start, end;

    byte Zone(int x, int y) => (byte)(zones[x, y] | (blocks[x, y] ? ZONE_TYPE_BLOCK : 0));
    bool IsBlocked(byte zone) => (zone & ZONE_TYPE_BLOCK) != 0 || obstructionsBlock && (zone & ZONE_TYPE_OBSTRUCTION) != 0;
    bool IsBlocked(int x, int y, bool original) => IsBlocked(original ? zones[x, y] : Zone(x, y));
    Cell At(int x, int y) => cells.TryGetValue((x, y), out var cell) ? cell : cells[(x, y)] = new(x, y);

    public bool Find(AStarPoint from, AStarPoint to, bool original)
    {
        start = from;
        end = to;
        if (IsBlocked(zones[from.x, from.y]) || IsBlocked(zones[to.x, to.y]) || from == to) return false;
        for (var current = At(from.x, from.y); ; )
        {
            current.Closed = true;
            for (int x = Math.Max(current.X - 1, 0); x <= Math.Min(current.X + 1, zones.GetLength(0) - 1); x++)
                for (int y = Math.Max(current.Y - 1, 0); y <= Math.Min(current.Y + 1, zones.GetLength(1) - 1); y++)
                {
                    var next = At(x, y);
                    if (next.Closed || IsBlocked(x, y, original)) continue;
                    int direction = directions[x - current.X + 1, y - current.Y + 1];
                    if (x == end.x && y == end.y)
                    {
                        next.Parent = current;
                        next.Direction = direction;
                        return true;
                    }
                    Relax(current, next, direction, original);
                }
            while (heap.Count > 0 && heap[0].Cell.Closed) Pop();
            if (heap.Count == 0) return false;
            // The cell stays on the heap and is popped once it is closed and on top, as are older
            // entries of a cell that was pushed again at a lower cost.
            current = heap[0].Cell;
        }
    }

    void Relax(Cell current, Cell next, int direction, bool original)
    {
        bool diagonal = next.X != current.X && next.Y != current.Y;
        int g = current.G + (diagonal ? 14142 : 10000);
        // A straight step followed by a diagonal one costs 10000 + 14142 + 5001 = 29143. The first
        // step from the start is not charged for a turn.
        if (current.Direction != 255 && current.Direction != direction) g += 5001;
        if (!squeezes && diagonal && IsBlocked(next.X, current.Y, original) && IsBlocked(current.X, next.Y, original)) return;
        if (next.G != 0 && g >= next.G) return;
        next.G = g;
        next.Parent = current;
        next.Direction = direction;
        int dx = Math.Abs(next.X - end.x), dy = Math.Abs(next.Y - end.y);
        // The cost of the way left if nothing blocks it: dx = 3 and dy = 1 give 40000 - 5858 =
        // 34142, one diagonal and two straight steps.
        next.H = 10000 * (dx + dy) - 5858 * Math.Min(dx, dy);
        Push((next.G + next.H, next));
    }

    void Push((int Cost, Cell) item)
    {
        heap.Add(item);
        for (int i = heap.Count - 1; i > 0 && heap[i].Cost < heap[(i - 1) / 2].Cost; i = (i - 1) / 2)
            (heap[i], heap[(i - 1) / 2]) = (heap[(i - 1) / 2], heap[i]);
    }

    void Pop()
    {
        heap[0] = heap[^1];
        heap.RemoveAt(heap.Count - 1);
        for (int i = 0; ; )
        {
            int child = 2 * i + 1;
            if (child >= heap.Count) return;
            if (child + 1 < heap.Count && heap[child].Cost >= heap[child + 1].Cost) child++;
            if (heap[child].Cost >= heap[i].Cost) return;
            (heap[i], heap[child]) = (heap[child], heap[i]);
            i = child;
        }
    }

    public List<AStarPoint> Corners(float range)
    {
        if (range > 0.001f && Squared(start.x, start.y) <= range * range) return [start, start];
        var n = At(end.x, end.y);
        bool isJump = IsJump(n);
        // Moves the path's end back while the parent is still in range. With end (3,0), range 1
        // and a straight path from (0,0), n becomes (2,0), as (1,0) has a squared distance of 4.
        // Unless squeezes is set, it stops short of a jump cell.
        if (range > 0.001f && (squeezes || !isJump))
            while (n.Parent is { } parent && Squared(parent.X, parent.Y) <= range * range && (squeezes || !IsJump(parent))) n = parent;

        var corners = new List<AStarPoint>();
        int? direction = null;
        Cell? before = null;
        bool? jump = null;
        if (!squeezes && IsJump(n))
        {
            Add(n);
            before = n;
            jump = true;
            n = n.Parent;
        }
        // A straight run keeps its first and last cell, because the start's 255 differs from the
        // direction of any step. Without squeezes, a change of jump, swim or fly between
        // neighbours adds the cells on both sides, and turns within jump cells are ignored.
        for (var c = n; c is not null; before = c, jump = IsJump(c), c = c.Parent)
        {
            if (squeezes)
            {
                if (c.Direction != direction) Add(c);
            }
            else if (jump is { } was && IsJump(c) != was) AddBoth(c);
            else if (before is not null && Has(before, ZONE_TYPE_SWIM) != Has(c, ZONE_TYPE_SWIM)) AddBoth(c);
            else if (before is not null && Has(before, ZONE_TYPE_FLY) != Has(c, ZONE_TYPE_FLY)) AddBoth(c);
            else if (!IsJump(c) && c.Direction != direction || c.Direction == 255) Add(c);
        }
        return corners;

        void Add(Cell cell)
        {
            corners.Add(new(cell.X, cell.Y));
            direction = cell.Direction;
        }
        void AddBoth(Cell cell)
        {
            // This cell may already be the latest corner and is then listed twice, as happens
            // behind an end that is a jump cell.
            corners.Add(new(before!.X, before.Y));
            Add(cell);
        }
    }

    float Squared(int x, int y) => (x - end.x) * (x - end.x) + (y - end.y) * (y - end.y);
    bool Has(Cell cell, byte zone) => (Zone(cell.X, cell.Y) & zone) != 0;
    bool IsJump(Cell cell) => Has(cell, ZONE_TYPE_JUMP);
}
