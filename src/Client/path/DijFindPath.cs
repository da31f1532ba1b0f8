using System.Numerics;
using Client.Core;

namespace Client.PathFinding;

/// <summary>
/// Plans long routes over a scene's jumps: walks to a jump's start, the jumps and walks that the scene's tables hold, and
/// the walk from the last jump to the end. The route worker alone uses it.
/// </summary>
/// <param name="takeMap">Gives the finder the map as it is now. Each walk asks anew, since doors move meanwhile.</param>
sealed class DijFindPath(SceneJumps jumps, Action<AStarFindPath> takeMap, Func<int, int, int> areaOf)
{
    /// <summary>How near the end of a route must be to a jump's start for the jump to follow.</summary>
    const float jumoPointRange = 2;

    readonly AStarFindPath finder = new();
    readonly List<AStarPoint> corners = [];
    /// <summary>Edges of this route alone: from its start, and to its end.</summary>
    readonly Dictionary<int, JumpEdge> fromStart = [], toEnd = [];

    /// <summary>The last route.</summary>
    public List<FWMovement> mResultPath { get; private set; } = [];

    /// <summary>A 3D position as a cell.</summary>
    public static Vector2 Vector3ToLogicalV2(Vector3 point) => new((int)point.X, (int)point.Z);

    /// <param name="range">How near to the end is near enough.</param>
    public bool FindPathList(Vector2 start, Vector2 end, float range)
    {
        mResultPath = jumps.Count == 0 ? AStarFindPath(start, end, range) : [];
        if (jumps.Count > 0 && !FindPathListImpl(start, end, range) || mResultPath.Count == 0) return false;
        AppendJump();
        return true;
    }

    /// <summary>Whoever arrives at a jump takes it.</summary>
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
        int startArea = areaOf((int)start.X, (int)start.Y), endArea = areaOf((int)end.X, (int)end.Y);
        if (startArea == endArea) ConnectWithinArea(start, end, range, startArea);
        else if (!ConnectAreas(start, end, range, startArea, endArea)) return false;

        if (DijFindWay() is not { } nodes) return false;
        for (int i = 1; i < nodes.Count; i++)
            foreach (var leg in Edge(nodes[i - 1], nodes[i]).Legs) mResultPath.Add(leg.Copy());
        return mResultPath.Count > 0;
    }

    /// <summary>The direct walk, and the area's jumps that might be shorter.</summary>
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

    /// <summary>Only by the way that looks shortest. False when no way leads there.</summary>
    bool ConnectAreas(Vector2 start, Vector2 end, float range, int startArea, int endArea)
    {
        AreaJumpPath? best = null;
        float least = float.PositiveInfinity;
        foreach (var way in jumps.WaysBetween(startArea, endArea))
        {
            if (jumps[way.sIndex] is not { } entry || jumps[way.eIndex] is not { } exit) continue;
            float estimate = Vector2.Distance(start, entry.start) + Vector2.Distance(end, exit.end) + way.weight;
            if (estimate < least) (best, least) = (way, estimate);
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

    /// <summary>The legs of a walk; none when no way leads there.</summary>
    List<FWMovement> AStarFindPath(Vector2 start, Vector2 end, float range)
    {
        takeMap(finder);
        float distance = Vector2.Distance(start, end);
        if (finder.WalkStraight(start, end - start, distance, filterJump: true, out _))
            return [new() { start_point = start, end_point = range >= distance ? start : start + (end - start) * ((distance - range) / distance) }];

        var legs = new List<FWMovement>();
        if (!finder.FindWay(PathFinding.AStarFindPath.ToCell(start), PathFinding.AStarFindPath.ToCell(end), false)) return legs;
        finder.GenerateInflexPoint(corners, range);
        for (int k = corners.Count - 1; k > 0; k--)
            legs.Add(new() { start_point = new(corners[k].x, corners[k].y), end_point = new(corners[k - 1].x, corners[k - 1].y) });
        return legs;
    }

    /// <summary>The nodes of the shortest way from the route's start to its end.</summary>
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
                (distances[next], previous[next]) = (distance, node);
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

    /// <summary>The nearest node that is reached and not done; of equal ones the first.</summary>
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
