using System.Numerics;
using static Client.Maps.SceneConfig;

namespace Client.PathFinding;

// Tests straight lines by sampling every half cell.
public partial class AStarFindPath
{
    const float Step = 0.5f;

    /// <summary>Whether the whole line is walkable. Jump areas block it unless <paramref name="filterJump"/> is set.</summary>
    /// <param name="last_valid_point">The cell of the last sample before the end, or before the obstacle.</param>
    public bool WalkStraight(Vector2 start, Vector2 dir, float distance, bool filterJump, out Vector2 last_valid_point)
    {
        Vector2 heading = Heading(start, dir), last = start, beforeLast = start;
        for (float walked = 0; walked < distance; )
        {
            walked = walked + Step >= distance ? distance : walked + Step;
            var sample = start + heading * walked;
            AStarPoint from = ToCell(last), to = ToCell(sample);
            bool crossesDiagonally = Math.Abs(from.x - to.x) + Math.Abs(from.y - to.y) == 2;
            if (IsBlock(to.x, to.y, false) || !filterJump && IsJump(to.x, to.y)
                || crossesDiagonally && (IsBlock(from.x, to.y, false) && IsBlock(to.x, from.y, false)
                    || !filterJump && IsJump(from.x, to.y) && IsJump(to.x, from.y)))
            {
                last_valid_point = new(from.x, from.y);
                return false;
            }
            beforeLast = last;
            last = sample;
            if (heading == Vector2.Zero) break; // no direction: every further sample would be the same
        }
        last_valid_point = Truncate(beforeLast);
        return float.IsFinite(distance); // a NaN or infinite distance is never reached
    }

    /// <summary>Like <see cref="WalkStraight"/>, but only blocked cells stop the line.</summary>
    public bool CorvidWalkStraight(Vector2 start, Vector2 dir, float distance, bool use_orignal, out Vector2 last_valid_point)
    {
        Vector2 heading = Heading(start, dir), last = start, beforeLast = start;
        for (float walked = 0; walked < distance; )
        {
            walked = walked + Step >= distance ? distance : walked + Step;
            var sample = start + heading * walked;
            if (IsBlock(ToCell(sample), use_orignal))
            {
                last_valid_point = Truncate(last);
                return false;
            }
            beforeLast = last;
            last = sample;
            if (heading == Vector2.Zero) break;
        }
        last_valid_point = Truncate(beforeLast);
        return float.IsFinite(distance); // a NaN or infinite distance is never reached
    }

    /// <summary>Maps NaN to a cell outside every map; a plain cast would give cell 0.</summary>
    public static AStarPoint ToCell(Vector2 position) =>
        float.IsNaN(position.X) || float.IsNaN(position.Y) ? new(-1, -1) : new((int)position.X, (int)position.Y);

    static Vector2 Truncate(Vector2 position) => new((int)position.X, (int)position.Y);

    bool IsJump(int x, int y) => (GetZoneInfo(x, y, false) & ZONE_TYPE_JUMP) != 0;

    /// <summary>The normalised direction; zero if it is zero or the input is not finite.</summary>
    static Vector2 Heading(Vector2 start, Vector2 dir)
    {
        float length = dir.Length();
        return length > 0 && float.IsFinite(length) && float.IsFinite(start.X + start.Y) ? dir / length : Vector2.Zero;
    }
}
