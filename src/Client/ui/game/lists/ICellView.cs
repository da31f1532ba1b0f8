namespace Client.GameUI;

/// <summary>What a cell needs at the current scroll position.</summary>
enum CellNeed
{
    /// <summary>An item, filled and positioned.</summary>
    Item,
    /// <summary>No new item, but an existing one is kept up to date.</summary>
    Update,
    /// <summary>No new item. An existing one moves with its cell, but is not filled again.</summary>
    Nothing,
    /// <summary>Its item is released for other cells.</summary>
    Release,
}

/// <summary>What differs between the two kinds of list; <see cref="CellList"/> does the rest.</summary>
interface ICellView
{
    CellNeed NeedOf(Cell cell);
    ChildNode MakeItem();
    /// <summary>Places the cell's item and, if <see cref="Cell.forceUpdate"/> is set, has the script fill it.</summary>
    void Show(Cell cell, ChildNode item);
    /// <summary>Notifies the script that the cell has lost its item.</summary>
    void NotifyInvisible(Cell cell, ChildNode item);
    /// <summary>The item enters the pool.</summary>
    void Park(ChildNode item);
    /// <summary>The item leaves the pool.</summary>
    void Unpark(ChildNode item);
}
