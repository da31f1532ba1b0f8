using System.Numerics;
using Client.Toolkit;
using Scripting;

namespace Client.GameUI;

// Dragging, and inertia after the release.
partial class UIScrollViewSystem
{
    /// <summary>The fraction of the velocity that is left after one second, and the speed in units per second below which the list stops.</summary>
    const float VelocityRetained = 0.135f, StopSpeed = 1;
    const float MinInertiaSeconds = 0.3f;

    /// <summary>The touch that drags the list: the one that pressed last.</summary>
    Grip? mTouch;
    /// <summary>That touch's previous position, in viewport space.</summary>
    float mLastTouchPos;
    /// <summary>Scroll velocity in units per second.</summary>
    float mMoveSpeed;

    /// <summary>Scales the duration of the inertial movement.</summary>
    public float ReduceAcce { get; set; } = 0.3f;
    /// <summary>The list snaps to the start of a cell.</summary>
    public bool autoDock { get; set; } = true;

    bool IsDragged => mTouch is { Touch.dragStarted: true };

    /// <summary>The current touch's position along the scroll axis, in viewport space.</summary>
    float TouchPosition => picture!.PlaceOf(UICamera.currentTouch?.pos ?? UICamera.lastTouchPosition);

    [HideFromLua]
    public void Press(bool pressed)
    {
        if (picture is null) return;
        if (pressed) BeginTouch();
        else if (mTouch?.ID == UICamera.currentTouchID) EndTouch();
        EnableCamera();
    }

    void BeginTouch()
    {
        // A press that stops a moving list must not click the row under it.
        bool isMoving = MathF.Abs(TargetOffset - scrolled) > 2;
        if (isMoving) UICamera.currentTouch?.CancelClick();
        ForceToStop(stillCallBack: false);
        mMoveSpeed = 0;
        mTouch = Grip.OfCurrentTouch();
        mLastTouchPos = TouchPosition;
    }

    [HideFromLua]
    public void Drag(Vector2 delta)
    {
        if (picture is null || mTouch?.ID != UICamera.currentTouchID) return;
        float place = TouchPosition, moved = place - mLastTouchPos;
        mLastTouchPos = place;
        goal = -1;   // a script may have moved the list since the press
        scrolled = movementType == MovemenType.Elastic ? scrolled - moved : Clamp(scrolled - moved);
        PositionViewport();
    }

    /// <summary>Content shorter than the viewport is centred in a horizontal list and stays at the start in a vertical one.</summary>
    float Clamp(float place)
    {
        // The present position counts, not the new one: a flick against an end keeps its speed.
        if (scrolled < 0 || scrolled > Math.Max(0, Range)) mMoveSpeed = 0;
        return Range < 0 ? IsHorizontal ? Range / 2 : 0 : Math.Clamp(place, 0, Range);
    }

    void MeasureSpeed()
    {
        float seconds = RealTime.deltaTime;
        if (seconds > 0) mMoveSpeed = float.Lerp(mMoveSpeed, (scrolled - mLastScrolled) / seconds, Math.Clamp(10 * seconds, 0, 1));
    }

    void EndTouch()
    {
        mTouch = null;
        if (mMoveSpeed == 0) MeasureSpeed();   // a whole flick can fall between two frames
        LayOut();
        var (distance, seconds) = PredictInertia();
        float end = scrolled + distance;
        if (end <= 0 || end >= Range)
        {
            needDock = true;
            StartMove(distance, 0);   // only marks where the list would stop: the way back to its edge replaces it before it runs
        }
        else
        {
            if (autoDock) distance = CellEdgeAt(end) - scrolled;
            bool isThere = MathF.Abs(distance) < 0.01f;
            if (autoDock || !isThere) StartMove(distance, isThere ? 0 : Math.Max(MinInertiaSeconds, seconds * ReduceAcce));
        }
        mMoveSpeed = 0;
        float planned = scrolled + distance;
        mOnRelease?.Call(IsHorizontal ? planned : -planned);
    }

    void DropLostGrip()
    {
        if (mTouch is { IsLost: true }) EndTouch();
    }

    /// <summary>A disabled list never receives the release, so it drops its touch now.</summary>
    void ForgetTouch()
    {
        if (mTouch is null) return;
        mTouch = null;
        mMoveSpeed = 0;
        bool isPulledAway = scrolled < 0 || scrolled > Math.Max(0, Range);
        if (isPulledAway) needDock = true;
    }

    /// <summary>The distance and duration of the inertial movement at the current velocity.</summary>
    (float Distance, float Seconds) PredictInertia()
    {
        // A fixed time step makes the result independent of the frame rate.
        const float step = 1 / 60f;
        float left = MathF.Pow(VelocityRetained, step), distance = 0, seconds = 0;
        for (float speed = mMoveSpeed * left; MathF.Abs(speed) >= StopSpeed; speed *= left)
        {
            distance += speed * step;
            seconds += step;
        }
        return (distance, seconds);
    }

    /// <summary>The start of the cell at this offset, or of the next cell if that is nearer.</summary>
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
