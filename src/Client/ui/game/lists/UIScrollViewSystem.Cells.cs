using System.Numerics;
using EbonEngine;

namespace Client.GameUI;

// The cells and their items.
partial class UIScrollViewSystem : ICellView
{
    /// <summary>The squared distance below which an item is not repositioned.</summary>
    const float Near = 0.001f;

    readonly CellList cells;
    int mCellCountToSet;
    bool dirty = true, firstWrap = true;
    int itemCount;
    /// <summary>During <see cref="Wrap"/>: the visible range, and whether only visible cells get items.</summary>
    VisibleRange wrapRange;
    bool wrapsOnlyVisible;

    public UIScrollViewSystem() => cells = new(this);

    public CheckType checkType { get; set; } = CheckType.ByPage;
    /// <summary>Cells get an item within this many pages of the viewport, and release it beyond <see cref="pageOutRange"/>.</summary>
    public int pageInRange { get; set; } = 2;
    public int pageOutRange { get; set; } = 4;
    /// <summary>For this many frames after creation, the list scrolls without animation and creates only visible items.</summary>
    public int justFrameCount { get; set; } = 30;
    /// <summary>The scroll offset in pages (viewport lengths). To scroll, call <see cref="MoveTo(int)"/>.</summary>
    public float NowPage { get; set; }

    /// <summary>A new count takes effect in the next frame or with the next scroll call.</summary>
    public int CellCount { get => cells.Count; set => mCellCountToSet = value; }

    /// <summary>The largest scroll offset; negative when the content is shorter than the viewport.</summary>
    float Range => cells.TotalLength - ViewLength;

    bool IsNew => firstWrap || Time.Frame - initFrameCount < justFrameCount;

    /// <summary>
    /// Sets the number of cells. Does nothing if the list has that many: after a change of the data, call <see cref="UpdateAll"/>.
    /// </summary>
    public void ResetCellNum(int count)
    {
        if (templateObj is null) return;   // CellCount waits for a template; a count given here is lost
        if (count < 0) count = cells.Count;
        mCellCountToSet = count;
        if (count == cells.Count) return;
        goal = -1;
        cells.Resize(count, cellDefaultSize);
        dirty = true;
    }

    /// <summary>Removes a cell. Afterwards the list scrolls to its nearer end.</summary>
    public void DeleteCell(int index)
    {
        ApplyCount();
        if (cells.At(index) is null) return;
        mCellCountToSet = cells.Count - 1;
        goal = -1;
        cells.RemoveAt(index);
        needDock = true;
        Refresh();
    }

    /// <inheritdoc cref="UIScrollViewContent.SetCellWidth"/>
    public void SetCellWidth(int index, int width)
    {
        ApplyCount();
        dirty |= cells.SetSize(index, width, null);
    }

    /// <inheritdoc cref="UIScrollViewContent.SetCellHeight"/>
    public void SetCellHeight(int index, int height)
    {
        ApplyCount();
        dirty |= cells.SetSize(index, null, height);
    }

    /// <inheritdoc cref="UIScrollViewContent.UpdateAll"/>
    public void UpdateAll() => Refresh();

    /// <inheritdoc cref="UIScrollViewContent.UpdateAll"/>
    public void Refresh()
    {
        cells.UpdateAll();
        dirty = true;
    }

    /// <inheritdoc cref="UIScrollViewContent.UpdateCellIndex"/>
    public void UpdateCellIndex(int index)
    {
        if (cells.At(index) is { } cell) cell.forceUpdate = dirty = true;
    }

    void ApplyCount()
    {
        if (mCellCountToSet != cells.Count) ResetCellNum(mCellCountToSet);
    }

    /// <summary>Brings the count and the positions up to date; call it before reading them.</summary>
    void LayOut()
    {
        ApplyCount();
        if (!cells.LayOut(IsHorizontal, ViewLength, (picture?.Start ?? default).AsVector2(), pagesSkipFirstCell: false)) return;
        if (goal >= 0) FollowGoal();
        // The list may have shrunk past the viewport, leaving the player no item to drag.
        else if (!IsDragged && TargetOffset > Math.Max(0, Range)) needDock = true;
    }

    void Wrap()
    {
        LayOut();   // scroll callbacks may have changed the cells
        dirty = false;
        if (cells.Count == 0) return;
        wrapRange = new(scrolled, scrolled + ViewLength);
        NowPage = Math.Min(cells[^1].start, Math.Max(0, scrolled)) / ViewLength;
        wrapsOnlyVisible = IsNew || checkType == CheckType.ByVisible;
        firstWrap = false;
        cells.Wrap();
        EnableCamera();
        mClipMoveCallBack?.Call();
    }

    CellNeed ICellView.NeedOf(Cell cell)
    {
        if (wrapRange.Shows(cell)) return CellNeed.Item;
        if (wrapsOnlyVisible) return CellNeed.Update;
        float pages = Math.Abs(cell.page - NowPage);
        if (pages <= pageInRange) return CellNeed.Item;
        return pages > pageOutRange ? CellNeed.Release : CellNeed.Nothing;
    }

    ChildNode ICellView.MakeItem() => new(templateObj!, Transform, Dic, itemCount++);

    void ICellView.Show(Cell cell, ChildNode item)
    {
        if (cell.forceUpdate)
        {
            item.Place(cell.index, cell.centre, cell.width, cell.height);
            cell.forceUpdate = false;
            item.CallScript(onUPdateItem, cell.index);
        }
        else if (Vector2.DistanceSquared(item.trans.LocalPosition.AsVector2(), cell.centre) > Near) item.trans.LocalPosition = new(cell.centre, 0);
    }

    void ICellView.NotifyInvisible(Cell cell, ChildNode item) => item.CallScript(mOnCellInvisible, cell.index);

    /// <summary>Moves the item out of the viewport. It stays active, which is cheaper than activating it again.</summary>
    void ICellView.Park(ChildNode item) =>
        item.trans.LocalPosition = picture!.Start - (IsHorizontal ? new Vector3(0, viewSize.Y * 4, 0) : new(viewSize.X * 4, 0, 0));

    void ICellView.Unpark(ChildNode item) => item.obj.Active = true;   // a script may have hidden it
}
