using System.Numerics;

namespace Client.GameUI;

// The cells, one after the other without gaps. Changes are only noted: a script may give thousands of cells their heights.
partial class UIScrollViewSystem
{
    readonly List<Cell> mCellList = [];
    int mCellCountToSet;
    bool needRecalCell;
    float mTotalLength;
    /// <summary>The page of the last cell.</summary>
    float maxPage;

    /// <summary>How far the last cell's end is from where it would be seen without scrolling; negative when everything fits.</summary>
    float Range => mTotalLength - ViewLength;

    /// <summary>A new number holds from the next frame or the next move on.</summary>
    public int CellCount { get => mCellList.Count; set => mCellCountToSet = value; }

    public void ResetCellNum(int count)
    {
        if (templateObj is null) return;   // the number waits for one
        if (count < 0) count = mCellList.Count;
        mCellCountToSet = count;
        if (count == mCellList.Count) return;
        CellNames.Prepare(count);
        while (mCellList.Count > count) RemoveCell(mCellList.Count - 1);
        while (mCellList.Count < count) mCellList.Add(new(cellDefaultSize) { index = mCellList.Count });
        ChangeLayout();
    }

    /// <summary>The list then moves to the end that is nearer.</summary>
    public void DeleteCell(int index)
    {
        ApplyCount();
        if (CellAt(index) is null) return;
        RemoveCell(index);
        mCellCountToSet = mCellList.Count;
        ChangeLayout();
        needDock = true;
        foreach (var cell in mCellList) cell.forceUpdate = true;
    }

    void RemoveCell(int index)
    {
        var cell = mCellList[index];
        cell.index = index;
        mCellList.RemoveAt(index);
        if (TakeItemFrom(cell) is { } item) GiveBack(item);
    }

    public void SetCellWidth(int index, int width)
    {
        ApplyCount();
        if (CellAt(index) is not { } cell || cell.width == width) return;
        cell.width = width;
        cell.forceUpdate = true;
        ChangeLayout();
    }

    public void SetCellHeight(int index, int height)
    {
        ApplyCount();
        if (CellAt(index) is not { } cell || cell.height == height) return;
        cell.height = height;
        cell.forceUpdate = true;
        ChangeLayout();
    }

    public void UpdateAll() => Refresh();
    public void Refresh()
    {
        foreach (var cell in mCellList) cell.forceUpdate = true;
        dirty = true;
    }

    public void UpdateCellIndex(int index)
    {
        if (CellAt(index) is { } cell) cell.forceUpdate = dirty = true;
    }

    Cell? CellAt(int index) => index >= 0 && index < mCellList.Count ? mCellList[index] : null;
    void ChangeLayout() => needRecalCell = dirty = true;

    void ApplyCount()
    {
        if (mCellCountToSet != mCellList.Count) ResetCellNum(mCellCountToSet);
    }

    /// <summary>Brings number and places up to date; whoever reads them calls this first.</summary>
    void LayOut()
    {
        ApplyCount();
        if (!needRecalCell) return;
        needRecalCell = false;
        float end = 0, view = ViewLength;
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            (cell.index, cell.start) = (i, end);
            cell.end = end += IsHorizontal ? cell.width : cell.height;
            maxPage = cell.start / view;
            cell.page = (int)maxPage;
            float fromMiddle = (cell.start + cell.end - view) / 2;
            cell.centre = mOriClipStartPos.AsVector2() + (IsHorizontal ? new Vector2(fromMiddle, 0) : new(0, -fromMiddle));
        }
        mTotalLength = end;
        // Cells may have gone from under the window: without one in sight no finger could pull the list back.
        if (!mDragging && PlannedPlace > Math.Max(0, Range)) needDock = true;
    }
}
