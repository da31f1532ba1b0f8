using static Client.Maps.SceneConfig;

namespace Client.PathFinding;

// Reduces the last path found to its corner points, from the end to the start.
public partial class AStarFindPath
{
    /// <summary>Also keeps the points on both sides of each boundary of a jump, water or flying area.</summary>
    /// <param name="range">The arrival radius: the path is cut at this distance from the end.</param>
    public void GenerateInflexPoint(List<AStarPoint> inflex_points, float range)
    {
        if (!BeginCorners(inflex_points, range, stopsAtJumps: true, out int cell)) return;
        int lastDirection = -1, before = -1;
        for (; cell >= 0; before = cell, cell = nodes[cell].Parent)
        {
            byte direction = nodes[cell].dir, zone = zones[cell];
            if (before >= 0 && CrossesZoneBoundary(zone, zones[before]))
            {
                inflex_points.Add(PointOf(before));
                inflex_points.Add(PointOf(cell));
            }
            else if (before < 0 || direction == NoDirection || direction != lastDirection && (zone & ZONE_TYPE_JUMP) == 0) inflex_points.Add(PointOf(cell));
            else continue;
            lastDirection = direction;
        }
    }

    /// <summary>Keeps only the points where the path turns.</summary>
    public void CorvidGenerateInflexPoint(List<AStarPoint> inflex_points, float range)
    {
        if (!BeginCorners(inflex_points, range, stopsAtJumps: false, out int cell)) return;
        for (int lastDirection = -1; cell >= 0; cell = nodes[cell].Parent)
        {
            if (nodes[cell].dir == lastDirection) continue;
            inflex_points.Add(PointOf(cell));
            lastDirection = nodes[cell].dir;
        }
    }

    static bool CrossesZoneBoundary(byte zone, byte other) => ((zone ^ other) & (ZONE_TYPE_JUMP | ZONE_TYPE_SWIM | ZONE_TYPE_FLY)) != 0;

    /// <summary>False if there is no path to trace back: none was found, or the start is already within range of the end.</summary>
    bool BeginCorners(List<AStarPoint> points, float range, bool stopsAtJumps, out int cell)
    {
        points.Clear();
        cell = CellOf(m_end_point);
        if (cell >= zones.Length || nodes[cell].Search != search) return false;
        if (!(range > 0.001f)) return true;
        if (IsNear(CellOf(m_start_point), range))
        {
            // Twice, since a single point counts as no path.
            points.Add(m_start_point);
            points.Add(m_start_point);
            return false;
        }
        if (stopsAtJumps && (zones[cell] & ZONE_TYPE_JUMP) != 0) return true;
        for (int parent = nodes[cell].Parent; parent >= 0 && IsNear(parent, range); parent = nodes[parent].Parent)
        {
            if (stopsAtJumps && (zones[parent] & ZONE_TYPE_JUMP) != 0) break;
            cell = parent;
        }
        return true;
    }

    bool IsNear(int cell, float range)
    {
        var point = PointOf(cell);
        float dx = point.x - m_end_point.x, dy = point.y - m_end_point.y;
        return dx * dx + dy * dy <= range * range;
    }
}
