using System.Numerics;
using Client.Toolkit;

namespace Client.GameUI;

// Animated scrolling: inertia after a release, the return to an end, and scripted moves.
partial class UIScrollViewSystem
{
    const float StepSeconds = 0.2f, ReturnSeconds = 0.5f;

    /// <summary>The scroll offset, in this frame and in the previous one.</summary>
    float scrolled, mLastScrolled;

    bool mShouldMove;
    float moveStart, moveStartOffset, moveDistance, tweenDuration;
    /// <summary>The list starts returning to one of its ends in the next frame.</summary>
    bool needDock;
    /// <summary>
    /// The cell to which a script has moved the list, or the cell count for its end; -1 once its place is final. Scripts measure rows while
    /// they fill them, which moves it.
    /// </summary>
    int goal = -1;

    public TweenType scrollTweenType { get; set; } = TweenType.Expo_EaseOut;

    /// <summary>The scroll offset at which the current move ends.</summary>
    float TargetOffset => mShouldMove ? moveStartOffset + moveDistance : scrolled;

    void PositionViewport()
    {
        picture!.ScrollTo(scrolled);
        dirty = true;
    }

    void StartMove(float distance, float seconds)
    {
        goal = -1;
        moveStartOffset = scrolled;
        moveDistance = distance;
        moveStart = RealTime.time;
        tweenDuration = seconds;
        mShouldMove = true;
    }

    void StepMove()
    {
        float progress = tweenDuration > 0 ? (RealTime.time - moveStart) / tweenDuration : 1;
        if (progress >= 1)
        {
            scrolled = moveStartOffset + moveDistance;
            PositionViewport();
            EndMove(true);
            return;
        }
        // Steps of two units keep text from shimmering.
        float passed = MathF.Floor(moveDistance * Tween.tweenTo(progress, scrollTweenType));
        scrolled = moveStartOffset + passed + (passed % 2 == 0 ? 0 : 1);
        PositionViewport();
        mOnScroll?.Call();
    }

    /// <param name="stillCallBack">Runs the move-stop callback.</param>
    public void ForceToStop(bool stillCallBack)
    {
        goal = -1;
        EndMove(stillCallBack);
    }

    void EndMove(bool stillCallBack)
    {
        mShouldMove = false;
        moveDistance = 0;
        if (stillCallBack) mMoveStopCallBack?.Call();
    }

    /// <summary>Scrolls to the end that is nearer to where the list would stop.</summary>
    void ReturnIntoRange()
    {
        needDock = false;
        float end = TargetOffset < Range / 2 || Range < 0 ? 0 : Range;
        StartMove(end - scrolled, firstWrap || end == scrolled ? 0 : ReturnSeconds);
    }

    /// <inheritdoc cref="MoveToMin(bool)"/>
    public void MoveToMin() => MoveToMin(false);
    /// <summary>Scrolls to the start.</summary>
    /// <param name="force">Jumps instead of gliding.</param>
    public void MoveToMin(bool force)
    {
        LayOut();
        if (cells.Count > 0 && Math.Max(scrolled, TargetOffset) > 0) ScrollTo(0, force);
    }

    /// <inheritdoc cref="MoveToMax(bool)"/>
    public void MoveToMax() => MoveToMax(false);
    /// <summary>Scrolls to the end.</summary>
    /// <param name="force">Jumps instead of gliding.</param>
    public void MoveToMax(bool force)
    {
        LayOut();
        if (Range > 0 && Math.Min(scrolled, TargetOffset) < Range) ScrollTo(Range, force, cells.Count);
    }

    /// <inheritdoc cref="MoveTo(int, bool)"/>
    public void MoveTo(int index) => MoveTo(index, false);
    /// <summary>Scrolls until this cell is at the start of the viewport, or as far as the list goes.</summary>
    /// <param name="force">Jumps instead of gliding.</param>
    public void MoveTo(int index, bool force)
    {
        LayOut();
        if (cells.At(index) is { } cell && Range > 0) ScrollTo(cell.start, force, index);
    }

    /// <summary>A layout has moved the goal: corrects the move's target, or the position of a list that has arrived.</summary>
    void FollowGoal()
    {
        float place = InRange(cells.At(goal)?.start ?? Range);
        if (mShouldMove) moveDistance = place - moveStartOffset;
        else
        {
            scrolled = place;
            PositionViewport();
        }
    }

    /// <summary>The list has arrived, and nothing was measured in the last frame.</summary>
    void Settle()
    {
        bool areRowsMeasured = cells.TotalLength != cells.Count * (IsHorizontal ? cellDefaultSize.X : cellDefaultSize.Y);
        // The rows beside the viewport are measured as soon as the list is no longer new.
        if (areRowsMeasured && wrapsOnlyVisible && checkType == CheckType.ByPage) dirty = !IsNew;
        else goal = -1;
    }

    /// <summary>Scrolls to this offset, clamped to the list's ends.</summary>
    void ScrollTo(float place, bool force, int cell = -1)
    {
        needDock = false;
        StartMove(InRange(place) - scrolled, force || IsNew ? 0 : StepSeconds);
        goal = cell;
    }

    float InRange(float place) => Math.Clamp(place, 0, Math.Max(0, Range));

    /// <summary>Scrolls by one cell towards the end. Does nothing while the list is moving.</summary>
    public void ScrollNext()
    {
        LayOut();
        if (Range <= 0 || scrolled >= Range || mShouldMove) return;
        if (FirstCell() is { } cell) ScrollTo(scrolled + cell.end - cell.start, false);
    }

    /// <summary>Scrolls by one cell towards the start. Does nothing while the list is moving.</summary>
    public void ScrollPrevious()
    {
        LayOut();
        if (Range <= 0 || scrolled <= 0 || mShouldMove) return;
        int index = FirstCell()?.index ?? cells.Count;
        if (cells.At(index - 1) is { } cell) ScrollTo(scrolled - cell.end + cell.start, false);
    }

    /// <summary>The first cell that begins at or after the start of the viewport; 0 when none does.</summary>
    public int GetFirstCellIndex()
    {
        LayOut();
        return FirstCell()?.index ?? 0;
    }

    /// <summary>The first cell that starts at or after the start of the viewport.</summary>
    Cell? FirstCell()
    {
        foreach (var cell in cells)
            if (cell.start > scrolled - 0.01f) return cell;
        return null;
    }
}
