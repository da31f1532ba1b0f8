using System.Numerics;
using Client.Toolkit;

namespace Client.GameUI;

// Moves that take their time: after a release, back to an end, and those that scripts ask for.
partial class UIScrollViewSystem
{
    const float StepSeconds = 0.2f, ReturnSeconds = 0.5f;

    /// <summary>The place of the list at which the window begins, and where that was in the last frame.</summary>
    float scrolled, mLastScrolled;

    bool mShouldMove;
    float moveStart, moveStartPlace, moveDistance, tweenDuration;
    /// <summary>The list comes back to one of its ends with the next frame.</summary>
    bool needDock;

    public TweenType scrollTweenType { get; set; } = TweenType.Expo_EaseOut;

    /// <summary>Where the running move ends.</summary>
    float PlannedPlace => mShouldMove ? moveStartPlace + moveDistance : scrolled;

    void PlaceWindow()
    {
        mClipTrans.LocalPosition = mOriClipStartPos + (IsHorizontal ? new Vector3(scrolled, 0, 0) : new(0, -scrolled, 0));
        dirty = true;
    }

    void StartMove(float distance, float seconds)
    {
        (moveStartPlace, moveDistance) = (scrolled, distance);
        (moveStart, tweenDuration) = (RealTime.time, seconds);
        mShouldMove = true;
    }

    void StepMove()
    {
        float way = tweenDuration > 0 ? (RealTime.time - moveStart) / tweenDuration : 1;
        if (way >= 1)
        {
            scrolled = moveStartPlace + moveDistance;
            PlaceWindow();
            ForceToStop(true);
            return;
        }
        // In steps of two units, text does not tremble on its way.
        float passed = MathF.Floor(moveDistance * Tween.tweenTo(way, scrollTweenType));
        scrolled = moveStartPlace + passed + (passed % 2 == 0 ? 0 : 1);
        PlaceWindow();
        mOnScroll?.Call();
    }

    /// <param name="stillCallBack">Scripts are told of the end.</param>
    public void ForceToStop(bool stillCallBack)
    {
        mShouldMove = false;
        moveDistance = 0;
        if (stillCallBack) mMoveStopCallBack?.Call();
    }

    /// <summary>To the end that is nearer to where the list would come to rest.</summary>
    void ReturnIntoRange()
    {
        needDock = false;
        float end = PlannedPlace < Range / 2 || Range < 0 ? 0 : Range;
        StartMove(end - scrolled, firstWrap || end == scrolled ? 0 : ReturnSeconds);
    }

    public void MoveToMin() => MoveToMin(false);
    public void MoveToMin(bool force)
    {
        LayOut();
        if (cells.Count > 0 && scrolled > 0) GlideTo(0, force);
    }

    public void MoveToMax() => MoveToMax(false);
    public void MoveToMax(bool force)
    {
        LayOut();
        if (Range > 0 && scrolled < Range) GlideTo(Range, force);
    }

    public void MoveTo(int index) => MoveTo(index, false);
    public void MoveTo(int index, bool force)
    {
        LayOut();
        if (cells.At(index) is { } cell && Range > 0) GlideTo(cell.start, force);
    }

    /// <summary>Has the window begin at that place of the list, or as near to it as the ends allow.</summary>
    void GlideTo(float place, bool force)
    {
        needDock = false;
        StartMove(Math.Clamp(place, 0, Math.Max(0, Range)) - scrolled, force || IsNew ? 0 : StepSeconds);
    }

    public void ScrollNext()
    {
        LayOut();
        if (Range <= 0 || scrolled >= Range || mShouldMove) return;
        if (FirstCell() is { } cell) GlideTo(scrolled + cell.end - cell.start, false);
    }

    public void ScrollPrevious()
    {
        LayOut();
        if (Range <= 0 || scrolled <= 0 || mShouldMove) return;
        int index = FirstCell()?.index ?? cells.Count;
        if (cells.At(index - 1) is { } cell) GlideTo(scrolled - cell.end + cell.start, false);
    }

    public int GetFirstCellIndex()
    {
        LayOut();
        return FirstCell()?.index ?? 0;
    }

    /// <summary>The first that is not cut off by the window's beginning.</summary>
    Cell? FirstCell()
    {
        foreach (var cell in cells)
            if (cell.start > scrolled - 0.01f) return cell;
        return null;
    }
}
