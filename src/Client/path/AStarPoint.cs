namespace Client.PathFinding;

/// <summary>A cell of the grid.</summary>
public record struct AStarPoint(int x, int y);
