using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Keeps the scroll bars and the content in sync.
partial class UIScrollView
{
    /// <summary>Set while the scroll view itself updates the bars.</summary>
    bool mIgnoreCallbacks;

    void CheckScrollbars()
    {
        Check(horizontalScrollBar, shouldMoveHorizontally);
        Check(verticalScrollBar, shouldMoveVertically);

        void Check(UIProgressBar? bar, bool needed)
        {
            if (bar == null) return;
            EventDelegate.Add(bar.onChange, OnScrollBar);
            bar.GameObject.Broadcast("CacheDefaultColor");   // part of the interface, although nothing here answers it
            bar.alpha = showScrollBars == ShowCondition.Always || needed ? 1 : 0;
        }
    }

    void FadeScrollbars(float delta)
    {
        if (showScrollBars == ShowCondition.Always || horizontalScrollBar == null && verticalScrollBar == null) return;
        bool atRest = showScrollBars == ShowCondition.WhenDragging && mDragID == NoTouch && mMomentum.Length() <= 0.01f;
        Fade(verticalScrollBar, !atRest && shouldMoveVertically, delta);
        Fade(horizontalScrollBar, !atRest && shouldMoveHorizontally, delta);

        static void Fade(UIProgressBar? bar, bool wanted, float delta)
        {
            if (bar == null) return;
            float before = bar.alpha, after = Math.Clamp(before + delta * (wanted ? 6 : -3), 0, 1);
            if (after != before) bar.alpha = after;
        }
    }

    /// <inheritdoc cref="UpdateScrollbars(bool)"/>
    public void UpdateScrollbars() => UpdateScrollbars(true);

    /// <summary>
    /// Shows on the scroll bars how much of the content is visible, and which part. Call it when the content has changed. While all of it fits
    /// in, a vertical bar's value is usually 0: a chat that scrolls on only while the value is 1 would never start.
    /// </summary>
    /// <param name="recalculateBounds">Measures the content again.</param>
    public virtual void UpdateScrollbars(bool recalculateBounds)
    {
        if (mPanel == null) return;
        if (recalculateBounds) InvalidateBounds();
        if (horizontalScrollBar == null && verticalScrollBar == null) return;
        if (recalculateBounds) mShouldMove = shouldMove;

        Vector3 min = bounds.Min, max = bounds.Max;
        var clip = mPanel.finalClipRegion;
        if (horizontalScrollBar != null && max.X > min.X)
        {
            float half = HalfView(clip.Z) - Softness.X;
            UpdateScrollbar(horizontalScrollBar, clip.X - half - min.X, max.X - (clip.X + half), max.X - min.X, half * 2, false);
        }
        if (verticalScrollBar != null && max.Y > min.Y)
        {
            float half = HalfView(clip.W) - Softness.Y;
            UpdateScrollbar(verticalScrollBar, clip.Y - half - min.Y, max.Y - (clip.Y + half), max.Y - min.Y, half * 2, true);
        }

        static int HalfView(float size) => (int)MathF.Round(size) / 2;
    }

    /// <param name="contentMin">The length of content hidden before the viewport.</param>
    /// <param name="contentMax">The length hidden after it.</param>
    void UpdateScrollbar(UIProgressBar bar, float contentMin, float contentMax, float contentSize, float viewSize, bool inverted)
    {
        bool wasIgnoring = mIgnoreCallbacks;
        mIgnoreCallbacks = true;
        try
        {
            bool fits = viewSize >= contentSize;
            float before = Part(fits ? -contentMin : contentMin), after = Part(fits ? -contentMax : contentMax);
            float hidden = before + after, position = hidden > 0.001f ? before / hidden : 1;
            bar.value = inverted ? 1 - position : position;
            if (fits) hidden = Part(before) + Part(after);   // divided by the size twice, so the bar fills nearly the whole track
            if (bar is UIScrollBar scrollBar) scrollBar.barSize = 1 - hidden;
        }
        finally { mIgnoreCallbacks = wasIgnoring; }

        float Part(float length) => Math.Clamp(length / contentSize, 0, 1);
    }

    /// <summary>
    /// Scrolls to a normalised position, from 0 at the left or top to 1. NaN leaves its axis unchanged. A virtualised list has a MoveTo for
    /// that.
    /// </summary>
    /// <param name="updateScrollbars">
    /// False scrolls the content and leaves the bars. True only moves the clip region, and the bars follow: to have both, call it with
    /// false and then with true.
    /// </param>
    public virtual void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        if (mPanel == null) return;
        DisableSpring();
        ReadBounds();
        Vector3 min = bounds.Min, max = bounds.Max;
        if (min.X == max.X || min.Y == max.Y) return;

        var clip = mPanel.finalClipRegion;
        float halfWidth = clip.Z / 2 - Softness.X, halfHeight = clip.W / 2 - Softness.Y;
        float centerX = float.Lerp(min.X + halfWidth, max.X - halfWidth, x), centerY = float.Lerp(max.Y - halfHeight, min.Y + halfHeight, y);
        if (!canMoveHorizontally || !float.IsFinite(centerX)) centerX = clip.X;
        if (!canMoveVertically || !float.IsFinite(centerY)) centerY = clip.Y;
        // A flick goes on when the viewport has changed, or when a script's own bar only repeats where the content is. The wheel always does.
        bool isTakenAway = !mIgnoreCallbacks && Vector2.Distance(new(centerX, centerY), new(clip.X, clip.Y)) > 10;
        if (isTakenAway && !isScrolled) StopMomentum();
        if (!updateScrollbars) Transform.LocalPosition += new Vector3(clip.X - centerX, clip.Y - centerY, 0);

        var window = mPanel.baseClipRegion;
        mPanel.clipOffset = new(centerX - window.X, centerY - window.Y);
        if (updateScrollbars) UpdateScrollbars(mDragID == NoTouch);
    }

    /// <summary>
    /// Scrolls to the corner that <see cref="contentPivot"/> names. Call it when the content has been filled in. While the list is hidden it
    /// does nothing: show the list first.
    /// </summary>
    public void ResetPosition()
    {
        if (!Running) return;
        StopMomentum();
        InvalidateBounds();
        var corner = PentoMath.GetPivotOffset(contentPivot);
        SetDragAmount(corner.X, 1 - corner.Y, false);
        SetDragAmount(corner.X, 1 - corner.Y, true);
    }

    /// <summary>Scrolls to the position of the bars, after the viewport has changed.</summary>
    public void UpdatePosition()
    {
        if (mIgnoreCallbacks || horizontalScrollBar == null && verticalScrollBar == null) return;
        mIgnoreCallbacks = true;
        try
        {
            InvalidateBounds();
            var corner = PentoMath.GetPivotOffset(contentPivot);
            SetDragAmount(horizontalScrollBar != null ? horizontalScrollBar.value : corner.X,
                verticalScrollBar != null ? verticalScrollBar.value : 1 - corner.Y, false);
            UpdateScrollbars(true);
        }
        finally { mIgnoreCallbacks = false; }
    }

    /// <summary>The player has moved a bar.</summary>
    public void OnScrollBar()
    {
        if (mIgnoreCallbacks) return;
        StopMomentum();
        mIgnoreCallbacks = true;
        try
        {
            // An axis without a bar goes to its beginning.
            SetDragAmount(horizontalScrollBar != null ? horizontalScrollBar.value : 0,
                verticalScrollBar != null ? verticalScrollBar.value : 0, false);
        }
        finally { mIgnoreCallbacks = false; }
    }
}
