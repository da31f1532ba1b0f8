using System.Numerics;

namespace Client.GameUI;

// The cells, one after the other without gaps. Changes are only noted: a script may give thousands of cells their heights.
partial class UIScrollViewContent
{
    readonly List<Cell> mCellList = [];
    Vector2 cellDefaultSize = new(100);
    float mTotalLength;
    /// <summary>The highest page that any cell has ever had.</summary>
    int maxPage;

    bool hasNewLayout, allNeedUpdate, hasLostCells;
    float laidOutFor;

    public void ResetCellNum(int count)
    {
        if (count < 0 || count == mCellList.Count) return;
        CellNames.Prepare(count);
        while (mCellList.Count > count) RemoveCell(mCellList.Count - 1);
        while (mCellList.Count < count) mCellList.Add(new(cellDefaultSize));
        ChangeLayout();
    }

    public void DeleteCell(int index)
    {
        if (CellAt(index) is null) return;
        RemoveCell(index);
        ChangeLayout();
    }

    void RemoveCell(int index)
    {
        var cell = mCellList[index];
        cell.index = index;
        mCellList.RemoveAt(index);
        hasLostCells = true;
        if (TakeItemFrom(cell) is { } item) GiveBack(item);
    }

    public void SetCellWidth(int index, int width)
    {
        if (CellAt(index) is not { } cell || cell.width == width) return;
        cell.width = width;
        ChangeLayout();
    }

    public void SetCellHeight(int index, int height)
    {
        if (CellAt(index) is not { } cell || cell.height == height) return;
        cell.height = height;
        ChangeLayout();
    }

    public void UpdateAll() => allNeedUpdate = dirty = true;

    public void UpdateCellIndex(int index)
    {
        if (CellAt(index) is { } cell) cell.forceUpdate = dirty = true;
    }

    Cell? CellAt(int index) => index >= 0 && index < mCellList.Count ? mCellList[index] : null;

    void ChangeLayout() => hasNewLayout = allNeedUpdate = dirty = true;

    /// <summary>Brings all places up to date; whoever reads them calls this first.</summary>
    void LayOut()
    {
        float view = ViewLength;
        if (!hasNewLayout && view == laidOutFor) return;
        hasNewLayout = false;
        allNeedUpdate = true;
        laidOutFor = view;

        bool horizontal = IsHorizontal;
        float end = 0, pagesBegin = 0;
        for (int i = 0; i < mCellList.Count; i++)
        {
            var cell = mCellList[i];
            (cell.index, cell.start) = (i, end);
            cell.end = end += horizontal ? cell.width : cell.height;
            // In a horizontal list the pages are counted from the end of the first cell.
            if (i == 0 && horizontal) pagesBegin = end;
            cell.page = i == 0 ? 0 : (int)((cell.start - pagesBegin) / view);
            maxPage = Math.Max(maxPage, cell.page);
            float fromMiddle = (cell.start + cell.end - view) / 2;
            cell.centre = horizontal ? new(fromMiddle, 0) : new(0, -fromMiddle);
        }
        mTotalLength = end;
    }

    /// <summary>The box of all cells, of which the scroll view sees only a few.</summary>
    void WholeList(ref Vector3 min, ref Vector3 max)
    {
        if (mCellList.Count == 0) return;
        LayOut();
        Cell first = mCellList[0], last = mCellList[^1];
        if (IsHorizontal)
        {
            min = new(first.centre.X - first.width / 2, -first.height / 2, 0);
            max = new(last.centre.X + last.width / 2, last.height / 2, 0);
        }
        else
        {
            min = new(0, last.centre.Y - last.height / 2, 0);
            max = new(0, first.centre.Y + first.height / 2, 0);
        }
    }
}
