using System.Numerics;

namespace Client.GameUI;

/// <summary>One entry of a list. It has an item only while it is near the viewport.</summary>
sealed class Cell(Vector2 size)
{
    public const int NotLaidOut = -1;

    public float width = size.X, height = size.Y;
    /// <summary>Its extent along the scroll axis.</summary>
    public float start, end;
    public int index = NotLaidOut;
    /// <summary>Its start, in whole viewport lengths from the start of the list.</summary>
    public int page;
    public Vector2 centre;
    public ChildNode? node;
    /// <summary>The script must fill the item again.</summary>
    public bool forceUpdate = true;
}

/// <summary>The visible range of a list, along its scroll axis.</summary>
readonly record struct VisibleRange(float From, float To)
{
    /// <summary>A cell that only touches the edge is not visible.</summary>
    public bool Shows(Cell cell) => cell.end > From && cell.start < To;
}
