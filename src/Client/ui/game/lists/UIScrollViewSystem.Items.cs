using System.Numerics;
using EbonEngine;

namespace Client.GameUI;

// Which cells have an item. Scripts are called in the middle of this, and may change the cells.
partial class UIScrollViewSystem
{
    /// <summary>An item nearer to its place than this, squared, stays.</summary>
    const float Near = 0.001f;

    bool dirty = true, firstWrap = true;
    /// <summary>Beside the window. They stay active: switching them on again would cost more than they do.</summary>
    readonly List<ChildNode> mFreeCellItemList = [];
    /// <summary>Items whose cells have just gone far away, and cells that have come near.</summary>
    readonly List<ChildNode> readyToHide = [];
    readonly List<Cell> readyToShow = [];
    int itemCount;

    public CheckType checkType { get; set; } = CheckType.ByPage;
    /// <summary>Cells so many windows away are given items, and keep them until they are further away than the second number tells.</summary>
    public int pageInRange { get; set; } = 2;
    public int pageOutRange { get; set; } = 4;
    /// <summary>For so many frames after its making the list moves at once, and only makes the items that are seen.</summary>
    public int justFrameCount { get; set; } = 30;
    /// <summary>How many windows the list has been scrolled.</summary>
    public float NowPage { get; set; }

    bool IsNew => firstWrap || Time.Frame - initFrameCount < justFrameCount;

    /// <summary>Hot while the list scrolls: it walks over all cells and allocates nothing (ListBenchmark).</summary>
    void Wrap()
    {
        dirty = false;
        if (mCellList.Count == 0) return;
        var window = new CellWindow(scrolled, scrolled + ViewLength);
        NowPage = Math.Min(maxPage, Math.Max(0, scrolled / ViewLength));
        bool onlyVisible = IsNew || checkType == CheckType.ByVisible;
        firstWrap = false;
        readyToShow.Clear();
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            float pages = Math.Abs(cell.page - NowPage);
            if (window.Shows(cell) || !onlyVisible && pages <= pageInRange) Keep(cell);
            else if (!onlyVisible && pages > pageOutRange && TakeItemFrom(cell) is { } item) readyToHide.Add(item);
            else if (onlyVisible && cell.node is not null) Keep(cell);
        }
        for (int i = 0; i < readyToShow.Count; i++)
        {
            var cell = readyToShow[i];
            if (cell.node is null && CellAt(cell.index) == cell) Show(cell, TakeItem());
        }
        for (; readyToHide.Count > 0; readyToHide.RemoveAt(readyToHide.Count - 1)) GiveBack(readyToHide[^1]);
        WakeCamera();
        mClipMoveCallBack?.Call();
    }

    void Keep(Cell cell)
    {
        if (cell.node is not { } item) readyToShow.Add(cell);
        else if (cell.forceUpdate) Show(cell, item);
        else if (Vector2.DistanceSquared(item.trans.LocalPosition.AsVector2(), cell.centre) > Near) item.trans.LocalPosition = new(cell.centre, 0);
    }

    void Show(Cell cell, ChildNode item)
    {
        cell.node = item;
        item.Place(cell.index, cell.centre, cell.width, cell.height);
        cell.forceUpdate = false;
        item.Tell(onUPdateItem, cell.index);
    }

    /// <summary>The item that the cell has had, if any.</summary>
    ChildNode? TakeItemFrom(Cell cell)
    {
        if (cell.node is not { } item) return null;
        cell.node = null;
        cell.forceUpdate = false;
        item.Tell(mOnCellInvisible, cell.index);
        return item;
    }

    ChildNode TakeItem()
    {
        var from = readyToHide.Count > 0 ? readyToHide : mFreeCellItemList;
        if (from.Count == 0) return new ChildNode(templateObj!, Transform, Dic, itemCount++);
        int index = from == readyToHide ? from.Count - 1 : 0;
        var item = from[index];
        from.RemoveAt(index);
        if (!item.obj.Active) item.obj.Active = true;
        return item;
    }

    void GiveBack(ChildNode item)
    {
        item.BecomeFree();
        item.trans.LocalPosition = mOriClipStartPos - (IsHorizontal ? new Vector3(0, viewSize.Y * 4, 0) : new(viewSize.X * 4, 0, 0));
        mFreeCellItemList.Add(item);
    }
}
