using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A list without end from a few items: what leaves the window at one side comes back at the other with new content.
/// There must be more items than the window shows, and they must be equally large.
/// </summary>
public sealed partial class UIWrapContent : ScriptBehaviour
{
    /// <param name="wrapIndex">The item's place among its siblings.</param>
    /// <param name="realIndex">Its place in the list: to the right and upwards it grows, to the left and downwards it is negative.</param>
    public delegate void OnInitializeItem(GameObject go, int wrapIndex, int realIndex);

    [Stored] public int itemSize = 100;
    /// <summary>Items outside of the window are inactive.</summary>
    [Stored] public bool cullContent = true;
    /// <summary>The ends of the list. It has none while both are equal.</summary>
    [Stored] public int minIndex, maxIndex;
    public OnInitializeItem? onInitializeItem;

    readonly List<Transform> mChildren = [];
    UIPanel? mPanel;
    UIScrollView? mScroll;
    bool mHorizontal;

    protected override void OnStart()
    {
        SortBasedOnScrollMovement();
        WrapContent();
        if (mPanel == null || mScroll == null) return;
        mPanel.onClipMove += OnMove;
        mScroll.restrictWithinPanel = HasEnds;
        if (HasEnds) mScroll.simpleBounds ??= WholeList;
    }

    protected override void OnDestroyed()
    {
        if (mPanel != null) mPanel.onClipMove -= OnMove;
        if (mScroll != null && mScroll.simpleBounds == WholeList) mScroll.simpleBounds = null;
    }

    void OnMove(UIPanel panel) { if (Running) WrapContent(); }

    /// <summary>The children in the order in which they stand along the scroll view's axis.</summary>
    public void SortBasedOnScrollMovement() { if (CacheScrollView()) Sort(mHorizontal ? UIGrid.SortHorizontal : UIGrid.SortVertical); }
    public void SortAlphabetically() { if (CacheScrollView()) Sort(UIGrid.SortByName); }

    void Sort(Comparison<Transform> order)
    {
        mChildren.Clear();
        mChildren.AddRange(ChildOrder.Sort(ChildOrder.Shown(Transform, hideInactive: false), order));
        ResetChildPositions();
    }

    public bool CacheScrollView()
    {
        mPanel = GameObject.GetInParents<UIPanel>();
        mScroll = mPanel.OrNull()?.GameObject.Get<UIScrollView>();
        if (mScroll == null || mScroll.movement is not (UIScrollView.Movement.Horizontal or UIScrollView.Movement.Vertical)) return false;
        mHorizontal = mScroll.movement == UIScrollView.Movement.Horizontal;
        return true;
    }

    public void ResetChildPositions()
    {
        for (int i = 0; i < mChildren.Count; i++)
        {
            mChildren[i].LocalPosition = mHorizontal ? new(i * itemSize, 0, 0) : new(0, -i * itemSize, 0);
            UpdateItem(mChildren[i], i);
        }
    }

    public void WrapContent()
    {
        if (mPanel == null || mScroll == null || mChildren.Count == 0 || itemSize <= 0) return;
        var corners = mPanel.worldCorners;
        Vector3 low = Transform.ToLocalPoint(corners[0]), high = Transform.ToLocalPoint(corners[2]);
        float middle = Along((low + high) / 2), reach = (Along(high - low) + itemSize - 1) / 2, span = itemSize * mChildren.Count;
        for (int i = 0; i < mChildren.Count; i++)
        {
            var child = mChildren[i];
            if (child == null) continue;
            float place = Along(child.LocalPosition);
            int rounds = (int)MathF.Round((place - middle) / span);
            while (rounds != 0 && !Holds(place - rounds * span)) rounds -= Math.Sign(rounds);
            float wrapped = place - rounds * span;
            if (rounds != 0)
            {
                child.LocalPosition = mHorizontal ? child.LocalPosition with { X = wrapped } : child.LocalPosition with { Y = wrapped };
                UpdateItem(child, i);
            }
            // What a finger holds goes on hearing of it.
            if (UICamera.IsPressed(child.GameObject)) continue;
            if (!Holds(wrapped)) child.GameObject.Active = false;
            else if (cullContent) child.GameObject.Active = MathF.Abs(wrapped - middle) < reach;
        }
        mScroll.InvalidateBounds();
    }

    /// <summary>Where the list begins and ends, though few of its items exist.</summary>
    void WholeList(ref Vector3 bmin, ref Vector3 bmax)
    {
        var corners = mPanel!.worldCorners;
        Vector3 low = Transform.ToLocalPoint(corners[0]), high = Transform.ToLocalPoint(corners[2]);
        float first = (minIndex - 0.5f) * itemSize, last = (maxIndex + 0.5f) * itemSize;
        if (mHorizontal) (low.X, high.X) = (first, last); else (low.Y, high.Y) = (first, last);
        bmin = mScroll!.Transform.ToLocalPoint(Transform.ToWorldPoint(low));
        bmax = mScroll.Transform.ToLocalPoint(Transform.ToWorldPoint(high));
    }

    bool HasEnds => minIndex != maxIndex;
    float Along(Vector3 place) => mHorizontal ? place.X : place.Y;
    int IndexAt(float place) => (int)MathF.Round(place / itemSize);
    bool Holds(float place) => !HasEnds || IndexAt(place) >= minIndex && IndexAt(place) <= maxIndex;

    public void UpdateItem(Transform item, int index)
    {
        float place = Along(item.LocalPosition);
        if (Holds(place)) onInitializeItem?.Invoke(item.GameObject, index, IndexAt(place));
    }
}
