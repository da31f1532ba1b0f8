using System.Numerics;

namespace Client.GameUI;

/// <summary>
/// The cells of a list, laid out without gaps, and the pool of items that show them. Layout is deferred until the next
/// <see cref="LayOut"/>, because a script may set the heights of thousands of cells. Script callbacks run in the middle of every operation
/// and may change the cells.
/// </summary>
sealed class CellList(ICellView view)
{
    readonly List<Cell> mCellList = [];
    readonly List<ChildNode> mFreeCellItemList = [];
    /// <summary>During <see cref="Wrap"/>: items that their cells have released, and cells that need one.</summary>
    readonly List<ChildNode> readyToHide = [];
    readonly List<Cell> readyToShow = [];
    bool needsLayout, hasShrunk;
    float laidOutFor;

    public int Count => mCellList.Count;
    public Cell this[int index] => mCellList[index];
    public Cell? At(int index) => index >= 0 && index < mCellList.Count ? mCellList[index] : null;
    public List<Cell>.Enumerator GetEnumerator() => mCellList.GetEnumerator();
    /// <summary>As of the last layout.</summary>
    public float TotalLength { get; private set; }
    public List<ChildNode> FreeItems => mFreeCellItemList;

    public void Resize(int count, Vector2 cellSize)
    {
        CellNames.Prepare(count);
        while (mCellList.Count < count) mCellList.Add(new(cellSize));
        needsLayout = true;
        if (mCellList.Count > count) Remove(count, mCellList.Count - count);
    }

    public void RemoveAt(int index) => Remove(index, 1);

    /// <summary>The script is notified last, when the count is final: its callback may change the count again.</summary>
    void Remove(int index, int count)
    {
        var removed = mCellList.GetRange(index, count);
        mCellList.RemoveRange(index, count);
        needsLayout = true;
        for (int i = index; i < mCellList.Count; i++) mCellList[i].index = Cell.NotLaidOut;
        for (int i = count - 1; i >= 0; i--)
        {
            removed[i].index = index + i;
            if (TakeItemFrom(removed[i]) is { } item) ReturnToPool(item);
        }
    }

    /// <summary>Null leaves that dimension unchanged. False when nothing changes.</summary>
    public bool SetSize(int index, float? width, float? height)
    {
        if (At(index) is not { } cell || (width ?? cell.width) == cell.width && (height ?? cell.height) == cell.height) return false;
        cell.width = width ?? cell.width;
        cell.height = height ?? cell.height;
        cell.forceUpdate = needsLayout = true;
        return true;
    }

    public void UpdateAll()
    {
        foreach (var cell in mCellList) cell.forceUpdate = true;
    }

    public void InvalidateLayout() => needsLayout = true;

    /// <summary>Brings all positions up to date; call it before reading any. False when they already were.</summary>
    /// <param name="origin">The centre of the viewport when the list is scrolled to its start.</param>
    /// <param name="pagesSkipFirstCell">Pages are counted from the end of the first cell.</param>
    public bool LayOut(bool horizontal, float viewLength, Vector2 origin, bool pagesSkipFirstCell)
    {
        if (!needsLayout && viewLength == laidOutFor) return false;
        needsLayout = false;
        laidOutFor = viewLength;
        float end = 0, pagesBegin = 0;
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            cell.index = i;
            cell.start = end;
            cell.end = end += horizontal ? cell.width : cell.height;
            if (i == 0 && pagesSkipFirstCell) pagesBegin = end;
            cell.page = i == 0 ? 0 : (int)((cell.start - pagesBegin) / viewLength);
            float fromMiddle = (cell.start + cell.end - viewLength) / 2;
            cell.centre = origin + (horizontal ? new Vector2(fromMiddle, 0) : new(0, -fromMiddle));
        }
        hasShrunk |= end < TotalLength;
        TotalLength = end;
        return true;
    }

    /// <summary>Whether a layout has shortened the list since the last call. The viewport may then lie beyond its end.</summary>
    public bool TakeShrinking()
    {
        bool shrunk = hasShrunk;
        hasShrunk = false;
        return shrunk;
    }

    /// <summary>Moves items to the cells that need them. Hot while the list scrolls: it allocates nothing (ListBenchmark).</summary>
    public void Wrap()
    {
        readyToShow.Clear();
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            // A callback has just added it or deleted an earlier cell; it has no position yet.
            if (cell.index == Cell.NotLaidOut) continue;
            switch (view.NeedOf(cell))
            {
                case CellNeed.Item when cell.node is null: readyToShow.Add(cell); break;
                case CellNeed.Item or CellNeed.Update when cell.node is { } item: view.Show(cell, item); break;
                case CellNeed.Nothing when cell.node is { } kept: kept.trans.LocalPosition = new(cell.centre, 0); break;
                case CellNeed.Release when TakeItemFrom(cell) is { } item: readyToHide.Add(item); break;
            }
        }
        for (int i = 0; i < readyToShow.Count; i++)
        {
            var cell = readyToShow[i];
            if (cell.node is not null || At(cell.index) != cell) continue;
            cell.node = TakeItem();
            cell.forceUpdate = true;
            view.Show(cell, cell.node);
        }
        while (readyToHide.Count > 0) ReturnToPool(PopReleased());
    }

    /// <summary>For a list that is being destroyed together with its items.</summary>
    public void Clear()
    {
        mCellList.Clear();
        mFreeCellItemList.Clear();
    }

    ChildNode? TakeItemFrom(Cell cell)
    {
        if (cell.node is not { } item) return null;
        cell.node = null;
        item.EndPresses();
        view.NotifyInvisible(cell, item);
        return item;
    }

    ChildNode TakeItem()
    {
        if (readyToHide.Count > 0) return PopReleased();
        if (mFreeCellItemList.Count == 0) return view.MakeItem();
        var item = mFreeCellItemList[0];
        mFreeCellItemList.RemoveAt(0);
        view.Unpark(item);
        return item;
    }

    ChildNode PopReleased()
    {
        var item = readyToHide[^1];
        readyToHide.RemoveAt(readyToHide.Count - 1);
        return item;
    }

    void ReturnToPool(ChildNode item)
    {
        item.MarkFree();
        view.Park(item);
        mFreeCellItemList.Add(item);
    }
}
