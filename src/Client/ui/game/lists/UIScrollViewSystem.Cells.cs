using System.Numerics;
using EbonEngine;

namespace Client.GameUI;

// The cells and their items.
partial class UIScrollViewSystem : ICellView
{
    /// <summary>An item nearer to its place than this, squared, stays.</summary>
    const float Near = 0.001f;

    readonly CellList cells;
    int mCellCountToSet;
    bool dirty = true, firstWrap = true;
    int itemCount;
    /// <summary>During <see cref="Wrap"/>: the window, and whether only the cells in it get items.</summary>
    CellWindow wrapWindow;
    bool wrapsOnlyVisible;

    public UIScrollViewSystem() => cells = new(this);

    public CheckType checkType { get; set; } = CheckType.ByPage;
    /// <summary>Cells so many windows away are given items, and keep them until they are further away than the second number tells.</summary>
    public int pageInRange { get; set; } = 2;
    public int pageOutRange { get; set; } = 4;
    /// <summary>For so many frames after its making the list moves at once, and only makes the items that are seen.</summary>
    public int justFrameCount { get; set; } = 30;
    /// <summary>How many windows the list has been scrolled.</summary>
    public float NowPage { get; set; }

    /// <summary>A new number holds from the next frame or the next move on.</summary>
    public int CellCount { get => cells.Count; set => mCellCountToSet = value; }

    /// <summary>How far the last cell's end is from where it would be seen without scrolling; negative when everything fits.</summary>
    float Range => cells.TotalLength - ViewLength;

    bool IsNew => firstWrap || Time.Frame - initFrameCount < justFrameCount;

    public void ResetCellNum(int count)
    {
        if (templateObj is null) return;   // the number waits for one
        if (count < 0) count = cells.Count;
        mCellCountToSet = count;
        if (count == cells.Count) return;
        cells.Resize(count, cellDefaultSize);
        dirty = true;
    }

    /// <summary>The list then moves to the end that is nearer.</summary>
    public void DeleteCell(int index)
    {
        ApplyCount();
        if (cells.At(index) is null) return;
        cells.RemoveAt(index);
        mCellCountToSet = cells.Count;
        needDock = true;
        Refresh();
    }

    public void SetCellWidth(int index, int width)
    {
        ApplyCount();
        dirty |= cells.SetSize(index, width, null);
    }

    public void SetCellHeight(int index, int height)
    {
        ApplyCount();
        dirty |= cells.SetSize(index, null, height);
    }

    public void UpdateAll() => Refresh();

    public void Refresh()
    {
        cells.UpdateAll();
        dirty = true;
    }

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
        if (!cells.LayOut(IsHorizontal, ViewLength, mOriClipStartPos.AsVector2(), pagesSkipFirstCell: false)) return;
        // Cells may have gone from under the window: without one in sight no finger could pull the list back.
        if (!mDragging && PlannedPlace > Math.Max(0, Range)) needDock = true;
    }

    void Wrap()
    {
        LayOut();   // the callbacks of a move may have changed the cells
        dirty = false;
        if (cells.Count == 0) return;
        wrapWindow = new(scrolled, scrolled + ViewLength);
        NowPage = Math.Min(cells[^1].start, Math.Max(0, scrolled)) / ViewLength;
        wrapsOnlyVisible = IsNew || checkType == CheckType.ByVisible;
        firstWrap = false;
        cells.Wrap();
        WakeCamera();
        mClipMoveCallBack?.Call();
    }

    CellNeed ICellView.NeedOf(Cell cell)
    {
        if (wrapWindow.Shows(cell)) return CellNeed.Item;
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
            item.Tell(onUPdateItem, cell.index);
        }
        else if (Vector2.DistanceSquared(item.trans.LocalPosition.AsVector2(), cell.centre) > Near) item.trans.LocalPosition = new(cell.centre, 0);
    }

    void ICellView.TellInvisible(Cell cell, ChildNode item) => item.Tell(mOnCellInvisible, cell.index);

    /// <summary>Beside the window. Items stay active: switching them on again would cost more than they do.</summary>
    void ICellView.Park(ChildNode item) =>
        item.trans.LocalPosition = mOriClipStartPos - (IsHorizontal ? new Vector3(0, viewSize.Y * 4, 0) : new(viewSize.X * 4, 0, 0));

    void ICellView.Unpark(ChildNode item) => item.obj.Active = true;
}
