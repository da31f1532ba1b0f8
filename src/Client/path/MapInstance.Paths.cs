using System.Numerics;
using Scripting;

namespace Client.PathFinding;

// Path searches and straight-line tests. Those named "Corvid" also pass diagonally between two blocked cells.
public partial class MapInstance
{
    /// <summary>Where the last straight-line test has ended. Nothing reads it.</summary>
    Vector2 mFindStraightEndPoint;

    /// <summary>
    /// Whether there is a path; <see cref="getPath"/> gives its corners. False when the map blocks one of its ends, or both are the same cell.
    /// </summary>
    /// <param name="range">The path may end this many cells before its destination; 0 leads to the end.</param>
    /// <param name="use_orignal">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public bool FindWay(Vector2 start, Vector2 end, float range, bool use_orignal) =>
        FindWay(AStarFindPath.ToCell(start), AStarFindPath.ToCell(end), resultPathList, range, use_orignal) && resultPathList.Count != 1;

    /// <summary>With cells, the corners go in a table, from the end to the start.</summary>
    /// <param name="inflex_vec">An empty table, for the corners.</param>
    /// <param name="range">The path may end this many cells before its destination; 0 leads to the end.</param>
    /// <param name="use_orignal">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public bool FindWay(AStarPoint start, AStarPoint end, LuaTable inflex_vec, float range, bool use_orignal) =>
        Fill(inflex_vec, corners => FindWay(start, end, corners, range, use_orignal));

    public bool FindWay(AStarPoint start, AStarPoint end, List<AStarPoint> inflex_vec, float range, bool use_orignal)
    {
        inflex_vec.Clear();
        if (!m_find_way.FindWay(start, end, use_orignal)) return false;
        m_find_way.GenerateInflexPoint(inflex_vec, range);
        return true;
    }

    /// <summary>As <c>FindWay</c>, with diagonal steps between two blocked cells.</summary>
    public bool CorvidFindWay(Vector2 start, Vector2 end, float range, bool use_orignal) =>
        CorvidFindWay(AStarFindPath.ToCell(start), AStarFindPath.ToCell(end), resultPathList, range, use_orignal) && resultPathList.Count != 1;

    /// <summary>As <c>FindWay</c>, with diagonal steps between two blocked cells.</summary>
    public bool CorvidFindWay(AStarPoint start, AStarPoint end, LuaTable inflex_vec, float range, bool use_orignal) =>
        Fill(inflex_vec, corners => CorvidFindWay(start, end, corners, range, use_orignal));

    public bool CorvidFindWay(AStarPoint start, AStarPoint end, List<AStarPoint> inflex_vec, float range, bool use_orignal)
    {
        inflex_vec.Clear();
        if (!m_find_way.CorvidFindWay(start, end, use_orignal)) return false;
        m_find_way.CorvidGenerateInflexPoint(inflex_vec, range);
        return true;
    }

    static bool Fill(LuaTable inflex_vec, Func<List<AStarPoint>, bool> find)
    {
        var corners = new List<AStarPoint>();
        bool isFound = find(corners);
        for (int i = inflex_vec.Length; i > corners.Count; i--) inflex_vec[i] = null;
        for (int i = 0; i < corners.Count; i++) inflex_vec[i + 1] = corners[i];
        return isFound;
    }

    /// <summary>The corners of the last path that <c>FindWay</c> has found, from its destination back to its start, in an array from 0.</summary>
    public AStarPoint[] getPath()
    {
        AStarPoint[] path = [.. resultPathList];
        if (mPrintMap)
        {
            printPath(path);
            mPrintMap = false;
        }
        return path;
    }

    /// <summary>The number of corners in <see cref="getPath"/>.</summary>
    public int getPathLength() => resultPathList.Count;

    /// <summary>Whether a line is walkable. Tested at every half cell, so it may cut the corner of a blocked cell.</summary>
    /// <param name="filterJump">With false, jump areas block it.</param>
    public bool IsStraightLine(Vector2 start_point, Vector2 end_point, bool filterJump) =>
        HandleStraightLine(start_point, end_point - start_point, Vector2.Distance(start_point, end_point), filterJump, out mFindStraightEndPoint);

    /// <summary>The last free cell on a line. Without an obstacle that may be the one before its end.</summary>
    /// <param name="dir">Of any length: only the direction counts.</param>
    /// <param name="filterJump">With false, jump areas block it.</param>
    public Vector2 FindStraightEnd(Vector2 player_pos, Vector2 dir, float max_distance, bool filterJump)
    {
        if (dir == Vector2.Zero) return player_pos;
        HandleStraightLine(player_pos, dir, max_distance, filterJump, out var end);
        return end;
    }

    /// <summary><see cref="IsStraightLine"/> and <see cref="FindStraightEnd"/> in one.</summary>
    /// <param name="dir">Of any length: only the direction counts.</param>
    /// <param name="filterJump">With false, jump areas block it.</param>
    public bool HandleStraightLine(Vector2 start_point, Vector2 dir, float max_distance, bool filterJump, out Vector2 last_valid_point) =>
        m_find_way.WalkStraight(start_point, dir, max_distance, filterJump, out last_valid_point);

    /// <summary>Whether no cell on the line is blocked.</summary>
    /// <param name="use_orignal">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public bool CorvidIsStraightLine(Vector2 start_point, Vector2 end_point, bool use_orignal) =>
        CorvidHandleStraightLine(start_point, end_point - start_point, Vector2.Distance(start_point, end_point), use_orignal, out mFindStraightEndPoint);

    /// <summary>As <see cref="FindStraightEnd"/>, through jump areas and between two blocked cells too.</summary>
    /// <param name="dir">Of any length: only the direction counts.</param>
    /// <param name="use_orignal">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public Vector2 CorvidFindStraightEnd(Vector2 player_pos, Vector2 dir, float max_distance, bool use_orignal)
    {
        if (dir == Vector2.Zero) return player_pos;
        CorvidHandleStraightLine(player_pos, dir, max_distance, use_orignal, out var end);
        return end;
    }

    /// <summary><see cref="CorvidIsStraightLine"/> and <see cref="CorvidFindStraightEnd"/> in one.</summary>
    /// <param name="dir">Of any length: only the direction counts.</param>
    /// <param name="use_orignal">Ignores the blocks of doors, lifts and <c>SetBlock</c>.</param>
    public bool CorvidHandleStraightLine(Vector2 start_point, Vector2 dir, float max_distance, bool use_orignal, out Vector2 last_valid_point) =>
        m_find_way.CorvidWalkStraight(start_point, dir, max_distance, use_orignal, out last_valid_point);
}
