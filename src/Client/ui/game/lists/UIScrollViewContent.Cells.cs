using System.Numerics;

namespace Client.GameUI;

// The cells and their items. After every layout change the script fills all items again.
partial class UIScrollViewContent : ICellView
{
    readonly CellList cells;
    Vector2 cellDefaultSize = new(100);
    /// <summary>The highest page that any cell has ever had.</summary>
    int maxPage;
    bool dirty = true, firstWrap = true, allNeedUpdate;
    int CellCreateCount;
    /// <summary>During <see cref="Wrap"/>: the visible range, and its page if the neighbouring pages get items too.</summary>
    VisibleRange wrapRange;
    int? wrapPage;

    public UIScrollViewContent() => cells = new(this);

    /// <summary>
    /// Sets the number of cells. Does nothing if the list has that many: after a change of the data, call <see cref="UpdateAll"/>. A list that
    /// was scrolled beyond its new end glides back, and is empty until then: to show its start at once, call MoveToMin(true) afterwards.
    /// </summary>
    public void ResetCellNum(int count)
    {
        if (count < 0 || count == cells.Count) return;
        goal = -1;
        cells.Resize(count, cellDefaultSize);
        UpdateAll();
    }

    /// <summary>
    /// Removes a cell; the next ones move up. A text field in it is left at once: if a script then saves the text, remove the cell's data
    /// afterwards.
    /// </summary>
    public void DeleteCell(int index)
    {
        if (cells.At(index) is null) return;
        goal = -1;
        cells.RemoveAt(index);
        UpdateAll();
    }

    /// <summary>In units. The list is laid out anew in the next frame.</summary>
    public void SetCellWidth(int index, int width) => dirty |= cells.SetSize(index, width, null);

    /// <summary>In units. The list is laid out anew in the next frame.</summary>
    public void SetCellHeight(int index, int height) => dirty |= cells.SetSize(index, null, height);

    /// <summary>Has the script fill all items again, in the next frame.</summary>
    public void UpdateAll() => allNeedUpdate = dirty = true;

    /// <summary>Has the script fill one cell's item again, in the next frame.</summary>
    public void UpdateCellIndex(int index)
    {
        if (cells.At(index) is { } cell) cell.forceUpdate = dirty = true;
    }

    void LayOut()
    {
        if (!cells.LayOut(IsHorizontal, ViewLength, Vector2.Zero, pagesSkipFirstCell: IsHorizontal)) return;
        allNeedUpdate = true;
        if (cells.Count > 0) maxPage = Math.Max(maxPage, cells[^1].page);
    }

    /// <summary>
    /// The bounds of all cells, and at least the viewport, so that a short list returns to its start. The scroll view cannot measure them,
    /// because only a few cells have items.
    /// </summary>
    void GetListBounds(ref Vector3 min, ref Vector3 max)
    {
        LayOut();
        float start = ViewLength / 2, end = start - Math.Max(cells.TotalLength, ViewLength);
        min = IsHorizontal ? new(-start, 0, 0) : new(0, end, 0);
        max = IsHorizontal ? new(-end, 0, 0) : new(0, start, 0);
    }

    void Wrap()
    {
        dirty = false;
        LayOut();
        ReturnToEnd();
        if (cells.Count == 0)
        {
            MoveFreeItemsOutOfView();
            return;
        }
        if (allNeedUpdate) cells.UpdateAll();
        allNeedUpdate = false;

        bool onlyVisible = mAutoDock || firstWrap;
        firstWrap = false;
        wrapRange = Viewport;
        wrapPage = onlyVisible ? null : Math.Min((int)(wrapRange.From / ViewLength), maxPage);
        cells.Wrap();
        MoveFreeItemsOutOfView();
        mClipMoveCallBack?.Call();
    }

    /// <summary>
    /// By 960 or 640 units, because their alpha of 0 does not hide models and effects. The screen may be larger, so those of a list near its left
    /// or lower edge can still be seen.
    /// </summary>
    void MoveFreeItemsOutOfView()
    {
        if (cells.FreeItems.Count == 0) return;
        var beside = -Transform.LocalPosition + (IsHorizontal ? new Vector3(0, 640, 0) : new(960, 0, 0));
        foreach (var item in cells.FreeItems) item.trans.LocalPosition = beside;
    }

    CellNeed ICellView.NeedOf(Cell cell)
    {
        if (wrapRange.Shows(cell) || wrapPage is { } page && Math.Abs(cell.page - page) <= 1) return CellNeed.Item;
        return isGiveBack ? CellNeed.Release : CellNeed.Nothing;
    }

    ChildNode ICellView.MakeItem()
    {
        var made = new ChildNode(templateObj, Transform, Dic, CellCreateCount++);
        made.CullAsOne();
        made.widget.alpha = 1;
        return made;
    }

    void ICellView.Show(Cell cell, ChildNode item)
    {
        if (!cell.forceUpdate) return;
        item.Place(cell.index, cell.centre, cell.width, cell.height);
        item.CallScript(onUPdateItem, cell.index, useCreateIndex);
        cell.forceUpdate = false;
    }

    void ICellView.NotifyInvisible(Cell cell, ChildNode item) => item.CallScript(mOnCellInvisible, cell.index, useCreateIndex);

    void ICellView.Park(ChildNode item) => item.widget.alpha = 0;

    void ICellView.Unpark(ChildNode item) => item.widget.alpha = 1;
}
