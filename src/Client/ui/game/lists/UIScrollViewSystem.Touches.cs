using System.Numerics;
using Client.Toolkit;
using Scripting;

namespace Client.GameUI;

// A finger on one of the items, and how the list rolls out when it has gone.
partial class UIScrollViewSystem
{
    /// <summary>What is left of the speed after a second, in units for each second, and the speed that counts as rest.</summary>
    const float SpeedLeft = 0.135f, Rest = 1;
    const float ShortestRoll = 0.3f;

    /// <summary>Of several fingers the last one that has landed drags.</summary>
    Grip? mTouch;
    /// <summary>Where that finger was, seen from the window.</summary>
    float mLastTouchPos;
    bool mDragging;
    /// <summary>Forwards along the list, in each second.</summary>
    float mMoveSpeed;

    /// <summary>A list rolls for this part of the time that its speed would need to die away.</summary>
    public float ReduceAcce { get; set; } = 0.3f;
    /// <summary>The list comes to rest at the beginning of a cell.</summary>
    public bool autoDock { get; set; } = true;

    /// <summary>Forwards along the list, in its units.</summary>
    float TouchPlace
    {
        get
        {
            var finger = UICamera.currentTouch?.pos ?? UICamera.lastTouchPosition;
            var point = mClipTrans.ToLocalPoint(touchRaycastCam.ScreenToWorld(new(finger, 0)));
            return IsHorizontal ? point.X : -point.Y;
        }
    }

    [HideFromLua]
    public void Press(bool pressed)
    {
        if (!mBInit) return;
        if (pressed) Hold();
        else if (mTouch?.ID == UICamera.currentTouchID) LetGo();
        WakeCamera();
    }

    void Hold()
    {
        // The finger wanted the list to stop, not the row that happened to pass by.
        bool isRolling = mShouldMove && MathF.Abs(moveStartPlace + moveDistance - scrolled) > 2;
        if (isRolling) UICamera.currentTouch?.CancelClick();
        ForceToStop(false);
        mMoveSpeed = 0;
        mDragging = false;   // the item that was dragged before may have ended
        mTouch = Grip.OfCurrentTouch();
        mLastTouchPos = TouchPlace;
    }

    [HideFromLua]
    public void OnDragStart() => mDragging = true;
    [HideFromLua]
    public void OnDragEnd() => mDragging = false;

    [HideFromLua]
    public void Drag(Vector2 delta)
    {
        if (!mBInit || mTouch?.ID != UICamera.currentTouchID) return;
        float place = TouchPlace, moved = place - mLastTouchPos;
        mLastTouchPos = place;
        scrolled = movementType == MovemenType.Elastic ? scrolled - moved : Clamp(scrolled - moved);
        PlaceWindow();
    }

    /// <summary>Content that is shorter than the window stays in its middle if the list is horizontal, else at its beginning.</summary>
    float Clamp(float place)
    {
        if (scrolled < 0 || scrolled > Math.Max(0, Range)) mMoveSpeed = 0;
        return Range < 0 ? IsHorizontal ? Range / 2 : 0 : Math.Clamp(place, 0, Range);
    }

    void MeasureSpeed()
    {
        float seconds = RealTime.deltaTime;
        if (seconds > 0) mMoveSpeed = float.Lerp(mMoveSpeed, (scrolled - mLastScrolled) / seconds, Math.Clamp(10 * seconds, 0, 1));
    }

    void LetGo()
    {
        mTouch = null;
        LayOut();
        var (distance, seconds) = RollOut();
        float end = scrolled + distance;
        if (end <= 0 || end >= Range)
        {
            needDock = true;
            StartMove(distance, 0);
        }
        else
        {
            if (autoDock) distance = CellEdgeAt(end) - scrolled;
            bool isThere = MathF.Abs(distance) < 0.01f;
            if (autoDock || !isThere) StartMove(distance, isThere ? 0 : Math.Max(ShortestRoll, seconds * ReduceAcce));
        }
        mMoveSpeed = 0;
        float planned = scrolled + distance;
        mOnRelease?.Call(IsHorizontal ? planned : -planned);
    }

    void DropLostGrip()
    {
        if (mTouch is not { IsLost: true }) return;
        mDragging = false;
        LetGo();
    }

    /// <summary>A list that is switched off does not hear when the finger leaves it.</summary>
    void ForgetTouch()
    {
        if (mTouch is null) return;
        mTouch = null;
        mDragging = false;
        mMoveSpeed = 0;
        bool isPulledAway = scrolled < 0 || scrolled > Math.Max(0, Range);
        if (isPulledAway) needDock = true;
    }

    /// <summary>How far and how long the list would roll.</summary>
    (float Distance, float Seconds) RollOut()
    {
        // The steps of a usual frame: lists roll alike on fast and on slow devices.
        const float step = 1 / 60f;
        float left = MathF.Pow(SpeedLeft, step), distance = 0, seconds = 0;
        for (float speed = mMoveSpeed * left; MathF.Abs(speed) >= Rest; speed *= left)
        {
            distance += speed * step;
            seconds += step;
        }
        return (distance, seconds);
    }

    /// <summary>The beginning of the cell at that place, or of the next one if that is nearer.</summary>
    float CellEdgeAt(float place)
    {
        foreach (var cell in cells)
        {
            if (place <= cell.start || place >= cell.end) continue;
            bool isNextNearer = place > (cell.start + cell.end) / 2 && cell.index < cells.Count - 1;
            return Math.Min(isNextNearer ? cell.end : cell.start, Range);
        }
        return place;
    }
}
