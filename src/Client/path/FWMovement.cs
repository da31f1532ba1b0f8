using System.Numerics;

namespace Client.PathFinding;

public enum FWMoveType { MOVE, JUMP, CONTINUESJUMP, SPECIALJUMP }

/// <summary>One leg of a route.</summary>
public sealed class FWMovement
{
    public Vector2 start_point, end_point;
    public FWMoveType type;
    /// <summary>0 for a walk; the jump's number, or what the scene's tables say.</summary>
    public int way_config;

    public override string ToString() => $"[{start_point.X},{start_point.Y} ... {end_point.X},{end_point.Y} ... {type}]";

    internal FWMovement Copy() => (FWMovement)MemberwiseClone();
}
