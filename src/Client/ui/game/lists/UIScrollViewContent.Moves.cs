using System.Numerics;

namespace Client.GameUI;

// Scripted scrolling and snapping. A spring moves the list to its target.
partial class UIScrollViewContent
{
    /// <summary>Spring strengths: animated, and within one frame.</summary>
    const float Glide = 13, Jump = 10000;

    /// <summary>
    /// The cell to which the spring leads, or the cell count for the end of the list; -1 once its place is final. Scripts measure rows while
    /// they fill them, which moves it.
    /// </summary>
    int goal = -1;

    /// <summary>Scrolls to the start.</summary>
    /// <param name="force">Jumps instead of gliding.</param>
    public void MoveToMin(bool force)
    {
        if (cells.Count > 0) SpringTo(0, force ? Jump : Glide);
    }

    /// <summary>Scrolls to the end.</summary>
    /// <param name="force">Jumps instead of gliding.</param>
    public void MoveToMax(bool force)
    {
        LayOut();
        // A list that is shorter than the viewport glides back to its start, even if forced.
        if (cells.Count > 0) SpringTo(cells.TotalLength, force && cells.TotalLength >= ViewLength ? Jump : Glide, cells.Count);
    }

    /// <summary>Scrolls until this cell is at the start of the viewport, or as far as the list goes.</summary>
    /// <param name="isSlip">Scrolls smoothly instead of jumping.</param>
    public void MoveTo(int index, bool isSlip) => Dock(index, isSlip ? Glide : Jump);

    void Dock(int index, float strength)
    {
        LayOut();
        if (cells.At(index) is { } cell && cells.TotalLength >= ViewLength) SpringTo(cell.start, strength, index);
    }

    /// <summary>Corrects the spring's target, and then the position, until a frame in which no row was measured.</summary>
    void FollowGoal()
    {
        if (goal < 0) return;
        LayOut();
        bool isAtRest = !springPanel.Enabled, isTakenAway = Vector3.Distance(Transform.LocalPosition, springPanel.target) > 0.1f;
        if (isAtRest && (isTakenAway || !dirty))
        {
            goal = -1;
            return;
        }
        springPanel.target = PositionAt(cells.At(goal)?.start ?? cells.TotalLength);
        if (isAtRest) mScrollView.MoveRelative(springPanel.target - Transform.LocalPosition);
    }

    /// <summary>Scrolls to this offset, clamped to the list's ends.</summary>
    void SpringTo(float place, float strength, int cell = -1)
    {
        goal = cell;
        mScrollView.StopMomentum();
        springPanel.target = PositionAt(place);
        springPanel.strength = strength;
        springPanel.onFinished = notifyStopped;
        springPanel.Enabled = true;
    }

    Vector3 PositionAt(float place)
    {
        place = Math.Clamp(place, 0, Math.Max(0, cells.TotalLength - ViewLength));
        return IsHorizontal ? new(-place, 0, 0) : new(0, place, 0);
    }

    /// <summary>Called before the rows are placed, so that those of the target are there in the same frame.</summary>
    void EndJump()
    {
        LayOut();
        ReturnToEnd();
        springPanel.AdvanceTowardsPosition();
    }

    void NotifyStopped() => mMoveStopCallBack?.Call();

    void OnPress(bool pressed)
    {
        goal = -1;
        if (pressed) springPanel.Enabled = false;
        else if (mAutoDock) DockPanel();
    }

    void DockPanel()
    {
        if (cells.Count == 0) return;
        LayOut();
        if (FirstShown() is >= 0 and var first) SpringTo(cells[Math.Min(first, cells.Count - 1)].start, Glide);
        else SpringTo(Scrolled, Glide);
    }

    /// <summary>Scrolls back after the list has shrunk: with no item in the viewport, the player would have nothing to drag.</summary>
    void ReturnToEnd()
    {
        if (!cells.TakeShrinking()) return;
        if (springPanel.Enabled)
        {
            var target = springPanel.target - springPanel.offset;   // the setter has added it
            float place = IsHorizontal ? -target.X : target.Y;
            if (place > cells.TotalLength - ViewLength) SpringTo(place, springPanel.strength);
        }
        else if (!mScrollView.isDragging) mScrollView.RestrictMovableAxes(false);
    }

    /// <summary>Scrolls by one cell towards the end. Does nothing while only one cell is visible.</summary>
    public void ScrollNext()
    {
        LayOut();
        if (cells.Count < 2 || cells.TotalLength <= ViewLength) return;
        int first = FirstVisible(), last = LastVisible();
        if (first < 0 || first == last || last == cells.Count - 1) return;
        Dock(FirstShown() + 1, Glide);
    }

    /// <summary>Scrolls by one cell towards the start.</summary>
    public void ScrollPrevious()
    {
        LayOut();
        if (cells.Count < 2 || cells.TotalLength <= ViewLength) return;
        if (FirstVisible() is > 0 and var first) Dock(FirstShown() > first ? first : first - 1, Glide);
    }

    /// <summary>
    /// The first visible cell, or with <see cref="autoDock"/> the next one if more than half of it is scrolled out. -1 when there is none in view.
    /// </summary>
    public int GetFirstCellIndex()
    {
        LayOut();
        if (!mAutoDock) return FirstVisible();
        int first = FirstShown();
        return first <= LastVisible() ? first : -1;
    }

    /// <summary>The first visible cell, or the next one if more than half of it is scrolled out. -1 when no cell is visible.</summary>
    int FirstShown()
    {
        int first = FirstVisible();
        if (first < 0) return -1;
        var cell = cells[first];
        return (cell.start + cell.end) / 2 < Scrolled ? first + 1 : first;
    }

    int FirstVisible()
    {
        var window = Viewport;
        int i = 0;
        while (i < cells.Count && !window.Shows(cells[i])) i++;
        return i < cells.Count ? i : -1;
    }

    int LastVisible()
    {
        var window = Viewport;
        int i = cells.Count - 1;
        while (i >= 0 && !window.Shows(cells[i])) i--;
        return i;
    }

    /// <summary>Shifts the whole list along its axis and scrolls it to its start.</summary>
    /// <param name="offset">Units to the right or upwards.</param>
    public void SetOffset(float offset)
    {
        var aside = IsHorizontal ? new Vector3(offset, 0, 0) : new(0, offset, 0);
        springPanel.Enabled = false;
        springPanel.offset = aside;
        Transform.LocalPosition = aside;
        mPanel.clipOffset = Vector2.Zero;
        UpdateAll();
    }
}
