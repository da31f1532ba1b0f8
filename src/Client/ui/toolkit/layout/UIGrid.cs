using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Arranges its children in cells of equal size, at the start and on request.</summary>
public partial class UIGrid : UIWidgetContainer
{
    /// <summary>Horizontal fills rows, Vertical fills columns, and CellSnap leaves each child in the nearest cell.</summary>
    public enum Arrangement { Horizontal, Vertical, CellSnap }
    public enum Sorting { None, Alphabetic, Horizontal, Vertical, Custom }
    public delegate void OnReposition();

    [Stored] public Arrangement arrangement;
    [Stored] public Sorting sorting;
    /// <summary>The point of the grid that lies at the object's origin.</summary>
    [Stored] public UIWidget.Pivot pivot = UIWidget.Pivot.TopLeft;
    /// <summary>0 keeps all in one line.</summary>
    [Stored] public int maxPerLine;
    [Stored] public float cellWidth = 200, cellHeight = 200;
    [Stored] public bool animateSmoothly;
    /// <summary>Inactive children get no cell.</summary>
    [Stored] public bool hideInactive;
    /// <summary>
    /// Each Reposition then also moves the children back into the panel's clip region. In a UIScrollView this can leave a gap at the top: let
    /// <see cref="onReposition"/> call the list's InvalidateBounds() and RestrictWithinBounds(true) instead.
    /// </summary>
    [Stored] public bool keepWithinPanel;
    /// <summary>
    /// Called at the end of each Reposition, such as after a child was dragged in or out. <see cref="AddChild"/> and
    /// <see cref="RemoveChild"/> do not call it.
    /// </summary>
    public OnReposition? onReposition;
    /// <summary>For the sorting Custom. Returns a number below 0 if the first child comes first, above 0 if the second does.</summary>
    public Comparison<Transform>? onCustomSort;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public bool sorted;

    UIPanel? mPanel;
    bool mInitDone;

    /// <summary>
    /// Schedules one <see cref="Reposition"/> for the next update. Remove children with <see cref="PentoTools.Destroy"/>, or a gap may stay.
    /// </summary>
    public bool repositionNow { set { if (value) Enabled = true; } }

    /// <summary>Looks for the panel again, after a change of the parent.</summary>
    public virtual void Init()
    {
        mInitDone = true;
        mPanel = GameObject.GetInParents<UIPanel>();
    }

    protected override void OnStart()
    {
        bool smoothly = animateSmoothly;
        animateSmoothly = false;
        Reposition();
        animateSmoothly = smoothly;
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        Reposition();
        Enabled = false;
    }

    /// <summary>Arranges the children now. To do so once after many changes, set <see cref="repositionNow"/>.</summary>
    public virtual void Reposition()
    {
        if (!mInitDone && GameObject.ActiveInHierarchy) Init();
        if (sorted)
        {
            sorted = false;
            if (sorting == Sorting.None) sorting = Sorting.Alphabetic;
        }
        ResetPosition(GetChildList());
        if (keepWithinPanel) ConstrainWithinPanel();
        onReposition?.Invoke();
    }

    /// <summary>In the order of the cells.</summary>
    public List<Transform> GetChildList()
    {
        var children = ChildOrder.Shown(Transform, hideInactive);
        return arrangement == Arrangement.CellSnap ? children : ChildOrder.Sort(children, sorting, onCustomSort, Sort);
    }

    /// <summary>Override for a custom order.</summary>
    protected virtual List<Transform> Sort(List<Transform> children) => children;

    /// <summary>Compares two children as <see cref="onCustomSort"/> does, by name.</summary>
    public static int SortByName(Transform a, Transform b) => string.CompareOrdinal(a.Name, b.Name);
    /// <summary>Compares two children as <see cref="onCustomSort"/> does, from left to right.</summary>
    public static int SortHorizontal(Transform a, Transform b) => a.LocalPosition.X.CompareTo(b.LocalPosition.X);
    /// <summary>Compares two children as <see cref="onCustomSort"/> does, from top to bottom.</summary>
    public static int SortVertical(Transform a, Transform b) => b.LocalPosition.Y.CompareTo(a.LocalPosition.Y);

    /// <param name="index">0 is the first cell.</param>
    public Transform? GetChild(int index) => GetChildList() is var children && index >= 0 && index < children.Count ? children[index] : null;
    /// <summary>0 for the first cell, -1 for an object that is not in the grid.</summary>
    public int GetIndex(Transform child) => GetChildList().IndexOf(child);

    /// <summary>Moves an object into the grid and arranges all children.</summary>
    public void AddChild(Transform? child)
    {
        if (child == null) return;
        ChildOrder.MoveInto(Transform, child);
        ResetPosition(GetChildList());
    }

    /// <summary>Closes the gap of a child that is about to be removed. False when it is not in the grid.</summary>
    public bool RemoveChild(Transform child)
    {
        var children = GetChildList();
        if (!children.Remove(child)) return false;
        ResetPosition(children);
        // Its glide ends. A spring with a listener is the script's own.
        if (animateSmoothly && child.GameObject.Get<SpringPosition>() is { onFinished: null } spring) spring.Enabled = false;
        return true;
    }

    /// <summary>Arranges these children in this order, until the next <see cref="Reposition"/>.</summary>
    public virtual void ResetPosition(List<Transform> children)
    {
        int x = 0, y = 0, maxX = 0, maxY = 0;
        foreach (var child in children)
        {
            Place(child, x, y);
            (maxX, maxY) = (Math.Max(maxX, x), Math.Max(maxY, y));
            if (++x < maxPerLine || maxPerLine <= 0) continue;
            x = 0;
            y++;
        }
        if (pivot == UIWidget.Pivot.TopLeft || arrangement == Arrangement.CellSnap) return;
        if (arrangement == Arrangement.Vertical) (maxX, maxY) = (maxY, maxX);
        var corner = PentoMath.GetPivotOffset(pivot);
        ChildOrder.MoveAll(Transform, new(-float.Lerp(0, maxX * cellWidth, corner.X), -float.Lerp(-maxY * cellHeight, 0, corner.Y), 0));
    }

    void Place(Transform child, int x, int y)
    {
        var place = child.LocalPosition;
        if (arrangement == Arrangement.CellSnap)
        {
            if (cellWidth > 0) place.X = MathF.Round(place.X / cellWidth) * cellWidth;
            if (cellHeight > 0) place.Y = MathF.Round(place.Y / cellHeight) * cellHeight;
        }
        else (place.X, place.Y) = arrangement == Arrangement.Horizontal ? (x * cellWidth, -y * cellHeight) : (y * cellWidth, -x * cellHeight);

        if (!animateSmoothly)
        {
            ChildOrder.Place(child, place);
            return;
        }
        var spring = SpringPosition.Begin(child.GameObject, place, 15);
        spring.ignoreTimeScale = spring.updateScrollView = true;
    }

    /// <summary>Moves the grid back into its panel's clip region, at once.</summary>
    public void ConstrainWithinPanel() => ChildOrder.KeepWithin(mPanel, Transform);
}
