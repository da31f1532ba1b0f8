using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// An endless list from a few items: an item that leaves the viewport on one side is moved to the other and refilled. There must be more
/// items than the viewport shows, all of the same size.
/// </summary>
public sealed partial class UIWrapContent : ScriptBehaviour
{
    /// <param name="wrapIndex">The item's index among its siblings.</param>
    /// <param name="realIndex">Its index in the list: positive to the right and upwards, negative to the left and downwards.</param>
    public delegate void OnInitializeItem(GameObject go, int wrapIndex, int realIndex);

    /// <summary>Units from one item to the next. After a later change call <see cref="ResetChildPositions"/> and <see cref="WrapContent"/>.</summary>
    [Stored] public int itemSize = 100;
    /// <summary>Deactivates items outside the viewport.</summary>
    [Stored] public bool cullContent = true;
    /// <summary>
    /// The index range of the list, which grows to the right and upwards: a vertical list of 20 goes from -19 to 0. It is endless while
    /// both are equal, so give a list of one entry a second one and make that transparent. After a later change call
    /// <see cref="ResetChildPositions"/> and <see cref="WrapContent"/>; a list that starts endless gets no ends later.
    /// </summary>
    [Stored] public int minIndex, maxIndex;
    /// <summary>
    /// Fills an item. Called with its object, its index among its siblings, and its index in the list, which is 0 for the first and falls
    /// downwards: -1, -2. If it is set later, <see cref="ResetChildPositions"/> fills the items that are there.
    /// </summary>
    public OnInitializeItem? onInitializeItem;

    readonly List<Transform> mChildren = [];
    /// <summary>Each item's last index in the list.</summary>
    readonly Dictionary<Transform, int> indices = [];
    /// <summary>The items that are hidden because the list is too short for them.</summary>
    readonly HashSet<Transform> unused = [];
    UIPanel? mPanel;
    UIScrollView? mScroll;
    bool mHorizontal;
    /// <summary>The list was moved while it was hidden.</summary>
    bool hasMissedMove;

    protected override void OnStart()
    {
        SortBasedOnScrollMovement();
        WrapContent();
        if (mPanel == null || mScroll == null) return;
        mPanel.ClipMoved += OnMove;
        mScroll.restrictWithinPanel = HasEnds;
        if (HasEnds) mScroll.simpleBounds ??= GetListBounds;
    }

    protected override void OnDestroyed()
    {
        if (mPanel != null) mPanel.ClipMoved -= OnMove;
        if (mScroll != null && mScroll.simpleBounds == GetListBounds) mScroll.simpleBounds = null;
    }

    void OnMove(UIPanel panel) { if (Running) WrapContent(); else hasMissedMove = true; }

    /// <summary>Not at once when the list is shown: its script may fill it first.</summary>
    protected override void OnUpdate() { if (hasMissedMove) WrapContent(); }

    /// <summary>Sorts the children by their position along the scroll axis.</summary>
    public void SortBasedOnScrollMovement() { if (CacheScrollView()) Sort(mHorizontal ? UIGrid.SortHorizontal : UIGrid.SortVertical); }
    /// <summary>Lines up the items anew, sorted by name, and fills them. In a scrolled list call <see cref="WrapContent"/> afterwards.</summary>
    public void SortAlphabetically() { if (CacheScrollView()) Sort(UIGrid.SortByName); }

    void Sort(Comparison<Transform> order)
    {
        foreach (var gone in mChildren.FindAll(static child => child == null))
        {
            indices.Remove(gone);
            unused.Remove(gone);
        }
        mChildren.Clear();
        mChildren.AddRange(ChildOrder.Sort(ChildOrder.Shown(Transform, hideInactive: false), order));
        ResetChildPositions();
    }

    /// <summary>
    /// Looks for the scroll view again, after a change of the parent. False when there is none that moves along one axis.
    /// </summary>
    public bool CacheScrollView()
    {
        mPanel = GameObject.GetInParents<UIPanel>();
        mScroll = mPanel.OrNull()?.GameObject.Get<UIScrollView>();
        if (mScroll == null || mScroll.movement is not (UIScrollView.Movement.Horizontal or UIScrollView.Movement.Vertical)) return false;
        mHorizontal = mScroll.movement == UIScrollView.Movement.Horizontal;
        return true;
    }

    /// <summary>Lines up the items anew from index 0 on, and fills them. In a scrolled list call <see cref="WrapContent"/> afterwards.</summary>
    public void ResetChildPositions()
    {
        hasMissedMove = false;
        for (int i = 0; i < mChildren.Count; i++)
        {
            mChildren[i].LocalPosition = mHorizontal ? new(i * itemSize, 0, 0) : new(0, -i * itemSize, 0);
            UpdateItem(mChildren[i], i);
        }
    }

    /// <summary>Moves the items that have left the viewport to the other side, and fills them. Scrolling does that by itself.</summary>
    public void WrapContent()
    {
        hasMissedMove = false;
        if (mPanel == null || mScroll == null || mChildren.Count == 0 || itemSize <= 0) return;
        var corners = mPanel.worldCorners;
        Vector3 low = Transform.ToLocalPoint(corners[0]), high = Transform.ToLocalPoint(corners[2]);
        // The -1 hides an item that only touches the edge, in spite of rounding errors.
        float middle = Along((low + high) / 2), reach = (Along(high - low) + itemSize - 1) / 2, span = itemSize * mChildren.Count;
        for (int i = 0; i < mChildren.Count; i++)
        {
            var child = mChildren[i];
            if (child == null) continue;
            float place = Along(child.LocalPosition);
            int rounds = (int)MathF.Round((place - middle) / span);
            while (rounds != 0 && !IsInRange(place - rounds * span)) rounds -= Math.Sign(rounds);
            float wrapped = place - rounds * span;
            bool isReused = indices.TryGetValue(child, out int before) && before != IndexAt(wrapped);
            if (isReused) UICamera.CancelClicksOn(child);   // before it is filled: a field that is left still has its old text
            if (rounds != 0)
            {
                child.LocalPosition = mHorizontal ? child.LocalPosition with { X = wrapped } : child.LocalPosition with { Y = wrapped };
                UpdateItem(child, i);
            }
            indices[child] = IndexAt(wrapped);
            if (!IsInRange(wrapped))
            {
                child.GameObject.Active = false;
                unused.Add(child);
            }
            // A pressed item stays active, so that it and its buttons keep receiving events.
            else if (cullContent && !UICamera.IsPressedWithin(child)) child.GameObject.Active = MathF.Abs(wrapped - middle) < reach;
            else if (HasEnds && unused.Remove(child)) child.GameObject.Active = true;
        }
        mScroll.InvalidateBounds();
    }

    /// <summary>The bounds of the whole list, of which only a few items exist.</summary>
    void GetListBounds(ref Vector3 bmin, ref Vector3 bmax)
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
    bool IsInRange(float place) => !HasEnds || IndexAt(place) >= minIndex && IndexAt(place) <= maxIndex;

    /// <summary>Fills one item again.</summary>
    /// <param name="index">Its index among its siblings.</param>
    public void UpdateItem(Transform item, int index)
    {
        float place = Along(item.LocalPosition);
        if (IsInRange(place)) onInitializeItem?.Invoke(item.GameObject, index, IndexAt(place));
    }
}
