using System.Numerics;

namespace Client.PathFinding;

public enum FWMoveType { MOVE, JUMP, CONTINUESJUMP, SPECIALJUMP }

/// <summary>One leg of a route, between two cells of the map.</summary>
public sealed class FWMovement
{
    public Vector2 start_point, end_point;
    public FWMoveType type;
    /// <summary>The jump's number, or the value from the scene's tables; 0 for a walk.</summary>
    public int way_config;

    public override string ToString() => $"[{start_point.X},{start_point.Y} ... {end_point.X},{end_point.Y} ... {type}]";

    internal FWMovement Copy() => (FWMovement)MemberwiseClone();
}
