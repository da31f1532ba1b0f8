/*
 * Gives pooled items to the cells in or near the window and, if isGiveBack is set, takes them from
 * the others. Wrap lays the list out and walks the cells once, refilling items in place and
 * collecting the cells that lack one. Newcomers are then filled with items just taken, next with
 * free ones, and last with new clones. What is left over turns transparent and is parked.
 */
using System.Numerics;

namespace Client.GameUI;

// Which cells have an item. Scripts are called in the middle of this, and may change the cells.
partial class UIScrollViewContent
{
    bool dirty = true, firstWrap = true;
    /// <summary>Transparent and beside the window.</summary>
    readonly List<ChildNode> mFreeCellItemList = [];
    /// <summary>Items whose cells have just left the window, and cells that have come in.</summary>
    readonly List<ChildNode> readyToHide = [];
    readonly List<Cell> readyToShow = [];
    int CellCreateCount;

    /// <summary>Hot while the list scrolls: it walks over all cells and allocates nothing (ListBenchmark).</summary>
    void Wrap()
    {
        // Cleared before any script runs, so that a change made by a callback sets it again and
        // leads to another pass.
        dirty = false;
        if (mCellList.Count == 0) return;
        LayOut();
        ReturnToEnd();
        PassOnUpdates();

        bool onlyVisible = mAutoDock || firstWrap;
        firstWrap = false;
        var window = Window;
        // With a ViewLength of 400 and a window from 900, this is page 2, so cells on pages 1 to 3
        // get items.
        int page = Math.Min((int)(window.From / ViewLength), maxPage);
        readyToShow.Clear();
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            bool isWanted = window.Shows(cell) || !onlyVisible && Math.Abs(cell.page - page) <= 1;
            if (!isWanted)
            {
                if (isGiveBack && TakeItemFrom(cell) is { } item) readyToHide.Add(item);
            }
            else if (cell.node is null) readyToShow.Add(cell);
            else if (cell.forceUpdate) Show(cell, cell.node);
        }
        for (int i = 0; i < readyToShow.Count; i++)
        {
            var cell = readyToShow[i];
            // Filling an earlier cell ran a script, which may have removed this one, so it must
            // still be in the list at its index.
            if (cell.node is null && CellAt(cell.index) == cell) Show(cell, TakeItem());
        }
        for (; readyToHide.Count > 0; readyToHide.RemoveAt(readyToHide.Count - 1)) GiveBack(readyToHide[^1]);

        ParkFreeItems();
        mClipMoveCallBack?.Call();
    }

    void PassOnUpdates()
    {
        if (!allNeedUpdate) return;
        allNeedUpdate = false;
        foreach (var cell in mCellList) cell.forceUpdate = true;
    }

    void Show(Cell cell, ChildNode item)
    {
        cell.node = item;
        item.Place(cell.index, cell.centre, cell.width, cell.height);
        item.Tell(onUPdateItem, cell.index, useCreateIndex);
        cell.forceUpdate = false;
    }

    /// <summary>The item that the cell has had, if any.</summary>
    ChildNode? TakeItemFrom(Cell cell)
    {
        if (cell.node is not { } item) return null;
        cell.node = null;
        item.Tell(mOnCellInvisible, cell.index, useCreateIndex);
        // A cell without an item is filled whenever it gets one, so a pending update is not
        // needed.
        cell.forceUpdate = false;
        return item;
    }

    ChildNode TakeItem()
    {
        if (readyToHide.Count > 0)
        {
            var passedOn = readyToHide[^1];
            readyToHide.RemoveAt(readyToHide.Count - 1);
            return passedOn;
        }
        var item = mFreeCellItemList.Count > 0 ? mFreeCellItemList[0] : MakeItem();
        mFreeCellItemList.Remove(item);
        item.widget.alpha = 1;
        return item;
    }

    ChildNode MakeItem()
    {
        var made = new ChildNode(templateObj, Transform, Dic, CellCreateCount++);
        made.HideAsOne();
        return made;
    }

    void GiveBack(ChildNode item)
    {
        item.widget.alpha = 0;
        item.BecomeFree();
        mFreeCellItemList.Add(item);
    }

    void ParkFreeItems()
    {
        if (mFreeCellItemList.Count == 0) return;
        // Cancels the scroll offset: with the list at Y 300, items go to (960, -300), which stays
        // level with the unscrolled list.
        var beside = -Transform.LocalPosition + (IsHorizontal ? new Vector3(0, 640, 0) : new(960, 0, 0));
        foreach (var item in mFreeCellItemList) item.trans.LocalPosition = beside;
    }
}
