using System.Numerics;
using Client.Core;
using Scripting;

namespace Client.PathFinding;

/// <summary>A jump between walkable areas, with optional intermediate points.</summary>
sealed record JumpPoint(Vector2 start, Vector2 end, bool isSpecialJump, string pointEffect, ContinuePoint[] cps);

readonly record struct ContinuePoint(Vector2 point, string? effect);

/// <summary>A connection between two areas: its first and last jump, which may be the same.</summary>
readonly record struct AreaJumpPath(int sIndex, int eIndex, float weight);

/// <summary>An edge of the jump graph, between two jump end points, with the legs to follow.</summary>
readonly record struct JumpEdge(float Weight, List<FWMovement> Legs);

/// <summary>
/// A scene's jump graph, read from its Lua tables. Jumps are numbered from 1. With n jumps, jump k starts at node k and ends at
/// node k + n.
/// </summary>
sealed class SceneJumps
{
    /// <summary>The minimum node count: scripts may use these node numbers even with few jumps.</summary>
    const int MinNodes = 64;

    readonly List<JumpPoint?> jumps = [];
    readonly Dictionary<(int From, int To), List<AreaJumpPath>> areas = [];
    readonly Dictionary<int, JumpEdge>[] edges = [];

    public SceneJumps(LuaTable? sceneJumpsTable, LuaTable? jumpWeights, LuaTable? areaListsConfig)
    {
        if (sceneJumpsTable is null) return;
        ReadJumps(sceneJumpsTable);
        edges = new Dictionary<int, JumpEdge>[Math.Max(MinNodes, EndNode + 1)];
        for (int i = 0; i < edges.Length; i++) edges[i] = [];
        ReadWeights(jumpWeights ?? throw new ArgumentNullException(nameof(jumpWeights)));
        ReadAreas(areaListsConfig ?? throw new ArgumentNullException(nameof(areaListsConfig)));
    }

    public int Count => jumps.Count;
    public int Nodes => edges.Length;
    /// <summary>The extra nodes for a route's start and end.</summary>
    public int StartNode => 2 * Count + 1;
    public int EndNode => 2 * Count + 2;

    /// <summary>Null if there is no such jump, or it could not be parsed.</summary>
    public JumpPoint? this[int number] => number >= 1 && number <= Count ? jumps[number - 1] : null;

    public Dictionary<int, JumpEdge> EdgesFrom(int node) => edges[node];

    public float WeightOf(int from, int to) => edges[from].TryGetValue(to, out var edge) ? edge.Weight : -1;

    public List<AreaJumpPath> WaysBetween(int fromArea, int toArea) => areas.GetValueOrDefault((fromArea, toArea)) ?? [];

    /// <summary>An invalid jump keeps its slot, because weights and areas refer to jumps by number.</summary>
    void ReadJumps(LuaTable table)
    {
        for (int i = 1, count = table.Length; i <= count; i++)
        {
            JumpPoint? jump = null;
            Try("Parse SceneJumps Table Error. ex:{0}", () =>
            {
                using var entry = Table(table[i]);
                using var further = Table(entry["ContinuesPoint"]);
                var points = new ContinuePoint[further.Length];
                for (int k = 0; k < points.Length; k++)
                {
                    using var point = Table(further[k + 1]);
                    points[k] = new(ToCell(point["Point"]), (string?)point["Effect"]);
                }
                jump = new(ToCell(entry["StartPoint"]), ToCell(entry["EndPoint"]), Value<bool>(entry["IsSpecialJump"]),
                    Value<string>(entry["PointEffect"]), points);
            });
            jumps.Add(jump);
        }
    }

    void ReadWeights(LuaTable table) => ForEachRow(table, "Parse Weights Config Table Error. ex:{0}", (from, row) =>
    {
        foreach (var (key, value) in row)
        {
            using var entry = Table(value);
            int to = Node(key);
            float weight = Number(entry["weight"]);
            var legs = new List<FWMovement>();
            // Edges of the route's start and end nodes are computed per route. The others are set before their legs are read: an error
            // among these leaves the edge with the legs before it.
            if (from != StartNode && from != EndNode && to != EndNode) edges[from][to] = new(weight, legs);
            using var path = Table(entry["path_list"]);
            for (int i = 1, count = path.Length; i <= count; i++)
            {
                using var leg = Table(path[i]);
                legs.Add(new()
                {
                    start_point = ToGroundPoint(leg["start_point"]), end_point = ToGroundPoint(leg["end_point"]),
                    type = (FWMoveType)Number(leg["move_type"]), way_config = (int)Number(leg["way_config"]),
                });
            }
        }
    }, Node);

    void ReadAreas(LuaTable table) => ForEachRow(table, "Parse Area List Config Table Error. ex:{0}", (from, row) =>
    {
        foreach (var (key, value) in row)
        {
            using var list = Table(value);
            int to = (int)Number(key);
            var ways = areas[(from, to)] = [];
            for (int i = 1, count = list.Length; i <= count; i++)
            {
                if (list[i] is not { } entry) continue;
                if (from == to)
                {
                    int jump = (int)Number(entry);
                    ways.Add(new(jump, jump, 0));
                    continue;
                }
                using var way = Table(entry);
                ways.Add(new((int)Number(way["sindex"]), (int)Number(way["eindex"]), Number(way["weight"])));
            }
        }
    }, static key => (int)Number(key));

    /// <summary>An invalid row keeps the entries that were read before the error.</summary>
    static void ForEachRow(LuaTable table, string error, Action<int, LuaTable> read, Func<object, int> number)
    {
        foreach (var (key, value) in table)
            Try(error, () =>
            {
                using var row = Table(value);
                read(number(key), row);
            });
    }

    static void Try(string error, Action read)
    {
        try { read(); }
        catch (Exception e) when (e is InvalidCastException or InvalidDataException) { JLog.Log(error, e.Message); }
    }

    int Node(object key)
    {
        float number = Number(key);
        return number >= 0 && number < edges.Length ? (int)number : throw new InvalidDataException($"there is no node {number}");
    }

    static LuaTable Table(object? value) => Value<LuaTable>(value);
    static T Value<T>(object? value) => value is T found ? found : throw new InvalidDataException($"a {typeof(T).Name} is missing");

    static float Number(object? value)
    {
        double number = Value<double>(value);
        return double.IsFinite(number) ? (float)number : throw new InvalidDataException("a number is not finite");
    }

    static Vector2 ToCell(object? position) => DijFindPath.Vector3ToLogicalV2(position is Vector3 vector ? vector : ReadVector(position));

    static Vector3 ReadVector(object? value)
    {
        using var table = Table(value);
        return new(Number(table["x"]), Number(table["y"]), Number(table["z"]));
    }

    /// <summary>A position projected onto the ground plane, not rounded to a cell.</summary>
    static Vector2 ToGroundPoint(object? value)
    {
        if (value is Vector3 vector) return new(vector.X, vector.Z);
        using var table = Table(value);
        return new(Number(table["x"]), Number(table["z"]));
    }
}
