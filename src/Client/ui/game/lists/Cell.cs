using System.Numerics;

namespace Client.GameUI;

/// <summary>An entry of a list, whether an item shows it or not.</summary>
sealed class Cell(Vector2 size)
{
    public const int NotLaidOut = -1;

    public float width = size.X, height = size.Y;
    /// <summary>Its place along the list.</summary>
    public float start, end;
    public int index = NotLaidOut;
    /// <summary>How many windows away from the beginning of the list it begins.</summary>
    public int page;
    public Vector2 centre;
    public ChildNode? node;
    /// <summary>A script fills the item again.</summary>
    public bool forceUpdate = true;
}

/// <summary>The part of a list that is seen.</summary>
readonly record struct CellWindow(float From, float To)
{
    /// <summary>Cells that only touch its edge are not in it.</summary>
    public bool Shows(Cell cell) => cell.end > From && cell.start < To;
}
