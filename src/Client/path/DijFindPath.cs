using System.Numerics;
using Client.Core;
using static Client.PathFinding.AStarFindPath;

namespace Client.PathFinding;

/// <summary>
/// Plans long routes with Dijkstra's algorithm on a scene's jump graph: a walk to the first jump, the jumps and walks from the
/// scene's tables, and a walk from the last jump to the end. Used only by the route thread.
/// </summary>
/// <param name="takeMap">Copies the current map into the finder. Called for each walk, since doors may have moved.</param>
sealed class DijFindPath(SceneJumps jumps, Action<AStarFindPath> takeMap, Func<AStarPoint, int> areaOf)
{
    /// <summary>A jump is appended if a route ends within this many cells of the jump's start.</summary>
    const float jumoPointRange = 2;

    readonly AStarFindPath finder = new();
    readonly List<AStarPoint> corners = [];
    /// <summary>
    /// Temporary edges of the current route, from its start and to its end, by the node at their other end. Jump k starts at node k and ends at
    /// node k + jumps.Count.
    /// </summary>
    readonly Dictionary<int, JumpEdge> fromStart = [], toEnd = [];

    /// <summary>The last route.</summary>
    public List<FWMovement> mResultPath { get; private set; } = [];

    /// <summary>A 3D position as a cell.</summary>
    public static Vector2 Vector3ToLogicalV2(Vector3 point) => new((int)point.X, (int)point.Z);

    /// <param name="range">The arrival radius around the end. Anything but a positive number asks for the end itself.</param>
    public bool FindPathList(Vector2 start, Vector2 end, float range)
    {
        if (!(range > 0)) range = 0;
        mResultPath = jumps.Count == 0 ? AStarFindPath(start, end, range) : [];
        if (jumps.Count > 0 && !FindPathListImpl(start, end, range) || mResultPath.Count == 0) return false;
        AppendJump();
        return true;
    }

    /// <summary>Appends a jump if the route ends at its start.</summary>
    void AppendJump()
    {
        var last = mResultPath[^1].end_point;
        for (int k = 1; k <= jumps.Count; k++)
            if (jumps[k] is { } jump && Vector2.Distance(jump.start, last) <= jumoPointRange)
            {
                var type = jump.isSpecialJump ? FWMoveType.SPECIALJUMP : FWMoveType.CONTINUESJUMP;
                mResultPath.Add(new() { start_point = jump.start, end_point = jump.end, type = type, way_config = k });
                return;
            }
    }

    bool FindPathListImpl(Vector2 start, Vector2 end, float range)
    {
        fromStart.Clear();
        toEnd.Clear();
        int startArea = areaOf(ToCell(start)), endArea = areaOf(ToCell(end));
        if (startArea == endArea) ConnectWithinArea(start, end, range, startArea);
        else if (!ConnectAreas(start, end, range, startArea, endArea)) return false;

        if (DijFindWay() is not { } nodes) return false;
        for (int i = 1; i < nodes.Count; i++)
            foreach (var leg in Edge(nodes[i - 1], nodes[i]).Legs) mResultPath.Add(leg.Copy());
        return mResultPath.Count > 0;
    }

    /// <summary>Adds edges for the direct walk, and for each jump in the area that might be shorter.</summary>
    void ConnectWithinArea(Vector2 start, Vector2 end, float range, int area)
    {
        float walk = float.MaxValue;
        if (Walk(start, end, range) is { Legs.Count: > 0 } direct)
        {
            fromStart[jumps.EndNode] = direct;
            walk = direct.Weight;
        }
        foreach (var way in jumps.WaysBetween(area, area))
            if (jumps[way.sIndex] is { } jump
                && Vector2.Distance(start, jump.start) + Vector2.Distance(end, jump.end) + jumps.WeightOf(way.sIndex, way.sIndex + jumps.Count) < walk)
                Connect(start, end, range, way);
    }

    /// <summary>Adds edges only for the connection with the lowest estimated length. False if the areas are not connected.</summary>
    bool ConnectAreas(Vector2 start, Vector2 end, float range, int startArea, int endArea)
    {
        AreaJumpPath? best = null;
        float least = float.PositiveInfinity;
        foreach (var way in jumps.WaysBetween(startArea, endArea))
        {
            if (jumps[way.sIndex] is not { } entry || jumps[way.eIndex] is not { } exit) continue;
            float estimate = Vector2.Distance(start, entry.start) + Vector2.Distance(end, exit.end) + way.weight;
            if (estimate < least)
            {
                best = way;
                least = estimate;
            }
        }
        if (best is { } shortest) Connect(start, end, range, shortest);
        return best is not null;
    }

    void Connect(Vector2 start, Vector2 end, float range, AreaJumpPath way)
    {
        if (Walk(start, jumps[way.sIndex]!.start, 0) is { Legs.Count: > 0 } there) fromStart[way.sIndex] = there;
        if (Walk(jumps[way.eIndex]!.end, end, range) is { Legs.Count: > 0 } rest) toEnd[way.eIndex + jumps.Count] = rest;
    }

    JumpEdge Walk(Vector2 start, Vector2 end, float range)
    {
        var legs = AStarFindPath(start, end, range);
        return new(legs.Sum(static leg => Vector2.Distance(leg.start_point, leg.end_point)), legs);
    }

    /// <summary>The legs of a walk; empty if there is no path.</summary>
    List<FWMovement> AStarFindPath(Vector2 start, Vector2 end, float range)
    {
        takeMap(finder);
        float distance = Vector2.Distance(start, end);
        if (finder.WalkStraight(start, end - start, distance, filterJump: true, out _))   // jump areas do not block a walk
            return [new() { start_point = start, end_point = range >= distance ? start : start + (end - start) * ((distance - range) / distance) }];

        var legs = new List<FWMovement>();
        if (!finder.FindWay(ToCell(start), ToCell(end), use_orignal: false)) return legs;
        finder.GenerateInflexPoint(corners, range);
        for (int k = corners.Count - 1; k > 0; k--)
            legs.Add(new() { start_point = new(corners[k].x, corners[k].y), end_point = new(corners[k - 1].x, corners[k - 1].y) });
        return legs;
    }

    /// <summary>The nodes of the shortest path from the route's start to its end; null if there is none.</summary>
    List<int>? DijFindWay()
    {
        int start = jumps.StartNode, end = jumps.EndNode;
        float[] distances = new float[jumps.Nodes];
        int[] previous = new int[jumps.Nodes];
        bool[] done = new bool[jumps.Nodes];
        Array.Fill(distances, -1);
        for (int node = start; node >= 0 && node != end; node = Nearest(distances, done))
        {
            done[node] = true;
            foreach (var (next, weight) in EdgesFrom(node))
            {
                float distance = Math.Max(distances[node], 0) + weight;
                if (weight < 0 || done[next] || distances[next] >= 0 && distances[next] <= distance) continue;
                distances[next] = distance;
                previous[next] = node;
            }
        }
        if (distances[end] < 0)
        {
            JLog.Log("Can't find the path from {0} to {1}", start, end);
            return null;
        }
        var way = new List<int> { end };
        while (way[^1] != start) way.Add(previous[way[^1]]);
        way.Reverse();
        return way;
    }

    /// <summary>The nearest reached node that is not finished. Ties go to the lowest index.</summary>
    static int Nearest(float[] distances, bool[] done)
    {
        int nearest = -1;
        for (int i = 0; i < distances.Length; i++)
            if (!done[i] && distances[i] >= 0 && (nearest < 0 || distances[i] < distances[nearest])) nearest = i;
        return nearest;
    }

    IEnumerable<(int Next, float Weight)> EdgesFrom(int node)
    {
        foreach (var (next, edge) in node == jumps.StartNode ? fromStart : jumps.EdgesFrom(node)) yield return (next, edge.Weight);
        if (toEnd.TryGetValue(node, out var last)) yield return (jumps.EndNode, last.Weight);
    }

    JumpEdge Edge(int from, int to) =>
        from == jumps.StartNode ? fromStart[to] : to == jumps.EndNode ? toEnd[from] : jumps.EdgesFrom(from)[to];
}
