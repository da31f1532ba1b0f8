namespace Client.GameUI;

/// <summary>What a cell needs at the list's present scroll position.</summary>
enum CellNeed
{
    /// <summary>An item, filled and in its place.</summary>
    Item,
    /// <summary>No new item, but one that it has is kept up to date.</summary>
    Update,
    /// <summary>It stays as it is.</summary>
    Nothing,
    /// <summary>Its item is free for other cells.</summary>
    Release,
}

/// <summary>What differs between the two kinds of list; <see cref="CellList"/> does the rest.</summary>
interface ICellView
{
    CellNeed NeedOf(Cell cell);
    ChildNode MakeItem();
    /// <summary>Places the cell's item and, if <see cref="Cell.forceUpdate"/> is set, has the script fill it.</summary>
    void Show(Cell cell, ChildNode item);
    /// <summary>Tells the script that the cell has lost the item.</summary>
    void TellInvisible(Cell cell, ChildNode item);
    /// <summary>The item enters the pool.</summary>
    void Park(ChildNode item);
    /// <summary>The item leaves the pool.</summary>
    void Unpark(ChildNode item);
}
