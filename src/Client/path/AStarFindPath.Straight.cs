using System.Numerics;
using static Client.Maps.SceneConfig;

namespace Client.PathFinding;

// Tests straight lines by sampling every half cell.
public partial class AStarFindPath
{
    const float Step = 0.5f;

    /// <summary>Whether the whole line is walkable. Jump areas block it unless <paramref name="filterJump"/> is set.</summary>
    /// <param name="last_valid_point">The cell of the last sample before the end, or before the obstacle.</param>
    public bool WalkStraight(Vector2 start, Vector2 dir, float distance, bool filterJump, out Vector2 last_valid_point) =>
        Walk(start, dir, distance, use_original: false, filterJump, cutsCorners: false, out last_valid_point);

    /// <summary>Like <see cref="WalkStraight"/>, but only blocked cells stop the line.</summary>
    public bool CorvidWalkStraight(Vector2 start, Vector2 dir, float distance, bool use_orignal, out Vector2 last_valid_point) =>
        Walk(start, dir, distance, use_orignal, filterJump: true, cutsCorners: true, out last_valid_point);

    bool Walk(Vector2 start, Vector2 dir, float distance, bool use_original, bool filterJump, bool cutsCorners, out Vector2 last_valid_point)
    {
        Vector2 heading = Heading(start, dir), last = start, sample = start;
        bool isFree = true;
        for (float walked = 0; isFree && walked < distance; )
        {
            walked = MathF.Min(walked + Step, distance);
            last = sample;
            sample = start + heading * walked;
            isFree = IsFree(ToCell(last), ToCell(sample), use_original, filterJump, cutsCorners);
            if (heading == Vector2.Zero) break; // no direction: every further sample would be the same
        }
        var cell = ToCell(last);
        last_valid_point = new(cell.x, cell.y);
        return isFree && float.IsFinite(distance); // a NaN or infinite distance is never reached
    }

    /// <summary>Whether a line may pass from one sample's cell to the next one's.</summary>
    bool IsFree(AStarPoint from, AStarPoint to, bool use_original, bool filterJump, bool cutsCorners)
    {
        if (IsBlock(to, use_original) || !filterJump && IsJump(to)) return false;
        bool isDiagonal = Math.Abs(from.x - to.x) + Math.Abs(from.y - to.y) == 2;
        if (cutsCorners || !isDiagonal) return true;
        AStarPoint side = new(from.x, to.y), otherSide = new(to.x, from.y);
        bool areBlocked = IsBlock(side, use_original) && IsBlock(otherSide, use_original), areJumps = IsJump(side) && IsJump(otherSide);
        return !areBlocked && (filterJump || !areJumps);
    }

    /// <summary>Maps NaN to a cell outside every map; a plain cast would give cell 0.</summary>
    public static AStarPoint ToCell(Vector2 position) =>
        float.IsNaN(position.X) || float.IsNaN(position.Y) ? new(-1, -1) : new((int)position.X, (int)position.Y);

    bool IsJump(AStarPoint cell) => (GetZoneInfo(cell, false) & ZONE_TYPE_JUMP) != 0;

    /// <summary>The normalised direction; zero if it is zero or the input is not finite.</summary>
    static Vector2 Heading(Vector2 start, Vector2 dir)
    {
        float length = dir.Length();
        return length > 0 && float.IsFinite(length) && float.IsFinite(start.X + start.Y) ? dir / length : Vector2.Zero;
    }
}
