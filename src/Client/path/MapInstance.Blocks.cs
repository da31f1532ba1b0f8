using System.Numerics;

namespace Client.PathFinding;

// Dynamic blocks, set and cleared by doors, lifts and platforms
public partial class MapInstance
{
    /// <summary>Shapes with a squared length below this are treated as a point.</summary>
    const float Point = 0.25f;
    /// <summary>The squared width, a 64th of a cell, below which an area is no longer split across.</summary>
    const float Sliver = 1f / (64 * 64);

    /// <summary>
    /// Blocks a cell, or frees it again, until the next map is installed. What the map itself blocks stays blocked. False outside the map.
    /// </summary>
    public bool SetBlock(Vector2 pos, bool flag)
    {
        lock (mapLock) return Mark(pos, flag);
    }

    /// <summary>As for one cell, for all cells along a line, without the end point b.</summary>
    public void SetBlock(Vector2 a, Vector2 b, bool flag)
    {
        if (!float.IsFinite((a - b).LengthSquared())) return;
        lock (mapLock) MarkLine(a, b, flag);
    }

    /// <summary>
    /// As for one cell, for a four-sided area whose corners are given in order. They are points: from 2 to 5 lie the cells 2, 3 and 4.
    /// </summary>
    public void SetBlock(Vector2 a, Vector2 b, Vector2 c, Vector2 d, bool flag)
    {
        if (!float.IsFinite((a - c).LengthSquared() + (b - d).LengthSquared() + (a - b).LengthSquared())) return;
        lock (mapLock) MarkArea(a, b, c, d, flag);
    }

    void MarkLine(Vector2 a, Vector2 b, bool flag)
    {
        if (IsOutside(Vector2.Min(a, b), Vector2.Max(a, b))) return;
        if ((a - b).LengthSquared() < Point)
        {
            Mark(a, flag);
            return;
        }
        var middle = a + (b - a) * 0.5f;
        Mark(middle, flag);
        MarkLine(a, middle, flag);
        MarkLine(middle, b, flag);
    }

    /// <summary>
    /// Subdivides into quarters until each lies within one cell. A thin sliver is only halved; otherwise a long wall would take
    /// quadratic time.
    /// </summary>
    void MarkArea(Vector2 a, Vector2 b, Vector2 c, Vector2 d, bool flag)
    {
        Vector2 least = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), most = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        if (IsOutside(least, most)) return;
        var ab = a + (b - a) * 0.5f;
        if ((a - c).LengthSquared() < Point || Floor(least) == Floor(most))
        {
            Mark(ab, flag);
            return;
        }
        Vector2 center = a + (c - a) * 0.5f, bc = b + (c - b) * 0.5f, cd = c + (d - c) * 0.5f, da = d + (a - d) * 0.5f;
        Mark(center, flag);
        if (IsSliver(a - d, b - c) && !IsSliver(a - b, d - c))
        {
            MarkArea(a, ab, cd, d, flag);
            MarkArea(ab, b, c, cd, flag);
        }
        else if (IsSliver(a - b, d - c) && !IsSliver(a - d, b - c))
        {
            MarkArea(a, b, bc, da, flag);
            MarkArea(da, bc, c, d, flag);
        }
        else
        {
            MarkArea(a, ab, center, da, flag);
            MarkArea(ab, b, bc, center, flag);
            MarkArea(center, bc, c, cd, flag);
            MarkArea(da, center, cd, d, flag);
        }
    }

    static bool IsSliver(Vector2 side, Vector2 opposite) => side.LengthSquared() < Sliver && opposite.LengthSquared() < Sliver;

    bool Mark(Vector2 pos, bool flag) => pos.X >= 0 && pos.Y >= 0 && m_find_way.SetBlock((int)pos.X, (int)pos.Y, flag);

    bool IsOutside(Vector2 least, Vector2 most) => most.X < 0 || most.Y < 0 || least.X >= m_find_way.Width || least.Y >= m_find_way.Height;

    static Vector2 Floor(Vector2 position) => new(MathF.Floor(position.X), MathF.Floor(position.Y));
}
