using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Arranges its children in rows and columns that are sized to their contents.</summary>
public partial class UITable : UIWidgetContainer
{
    public enum Direction { Down, Up }
    /// <summary>The same values as <see cref="UIGrid.Sorting"/>.</summary>
    public enum Sorting { None, Alphabetic, Horizontal, Vertical, Custom }
    public delegate void OnReposition();

    /// <summary>0 keeps all in one row.</summary>
    [Stored] public int columns;
    [Stored] public Direction direction;
    [Stored] public Sorting sorting;
    /// <summary>
    /// The point of the table that lies at the object's origin. With <see cref="Direction.Up"/>, TopLeft puts the lower left corner there.
    /// </summary>
    [Stored] public UIWidget.Pivot pivot = UIWidget.Pivot.TopLeft;
    /// <summary>The alignment of each child in its cell.</summary>
    [Stored] public UIWidget.Pivot cellAlignment = UIWidget.Pivot.TopLeft;
    /// <inheritdoc cref="UIGrid.hideInactive"/>
    [Stored] public bool hideInactive = true;
    /// <inheritdoc cref="UIGrid.keepWithinPanel"/>
    [Stored] public bool keepWithinPanel;
    /// <summary>On each side of a child.</summary>
    [Stored] public Vector2 padding;
    /// <inheritdoc cref="UIGrid.onReposition"/>
    public OnReposition? onReposition;
    /// <inheritdoc cref="UIGrid.onCustomSort"/>
    public Comparison<Transform>? onCustomSort;

    /// <summary>The tables that have started since the last update of the panels.</summary>
    static readonly List<UITable> started = [];

    UIPanel? mPanel;
    bool mInitDone;

    /// <summary>
    /// Schedules one <see cref="Reposition"/> for the late update, after the children's sizes have changed. Remove children with
    /// <see cref="PentoTools.Destroy"/>, or a gap may stay.
    /// </summary>
    public bool repositionNow { set { if (value) Enabled = true; } }

    /// <inheritdoc cref="UIGrid.Init"/>
    public virtual void Init()
    {
        mInitDone = true;
        mPanel = GameObject.GetInParents<UIPanel>();
    }

    protected override void OnStart() => started.Add(this);

    /// <summary>
    /// Called before the panels are drawn, because a window can be seen before its first late update. By now all children have started and
    /// have their sizes.
    /// </summary>
    internal static void RepositionStarted()
    {
        // A callback may update the panels itself.
        for (int i = 0; i < started.Count; i++) started[i].RepositionIfDue();
        started.Clear();
    }

    void RepositionIfDue()
    {
        if (Running) Listeners.Guard(this, static table => table.OnLateUpdate());
    }

    /// <summary>Inner tables come first: their sizes count here.</summary>
    protected override void OnLateUpdate()
    {
        foreach (var table in GameObject.GetAllInChildren<UITable>())
            if (table != this) table.RepositionIfDue();
        if (!Running) return; // one of their callbacks has hidden or destroyed it
        Reposition();
        Enabled = false;
    }

    /// <summary>In the order of the cells.</summary>
    public List<Transform> GetChildList() =>
        ChildOrder.Sort(ChildOrder.Shown(Transform, hideInactive), (UIGrid.Sorting)sorting, onCustomSort, Sort);

    /// <summary>Override for a custom order.</summary>
    protected virtual List<Transform> Sort(List<Transform> children) => children;

    /// <summary>Arranges the children now. To do so once after many changes, set <see cref="repositionNow"/>.</summary>
    public virtual void Reposition()
    {
        if (!mInitDone && GameObject.ActiveInHierarchy) Init();
        var children = GetChildList();
        if (children.Count > 0) RepositionVariableSize(children);
        if (keepWithinPanel) ChildOrder.KeepWithin(mPanel, Transform);
        onReposition?.Invoke();
    }

    /// <summary>Arranges these children in this order.</summary>
    public void RepositionVariableSize(List<Transform> children)
    {
        int perRow = columns > 0 ? columns : children.Count, rows = (children.Count + perRow - 1) / perRow;
        var boxes = new Bounds[children.Count];
        float[] widths = new float[perRow];
        float[] heights = new float[rows];
        for (int i = 0; i < children.Count; i++)
        {
            boxes[i] = SizeOf(children[i]);
            ref float width = ref widths[i % perRow], height = ref heights[i / perRow];
            width = MathF.Max(width, boxes[i].Size.X + padding.X * 2);
            height = MathF.Max(height, boxes[i].Size.Y + padding.Y * 2);
        }

        float edge = 0;
        for (int row = 0; row < rows; row++)
        {
            float bottom = direction == Direction.Down ? edge - heights[row] : edge, left = 0;
            for (int i = row * perRow; i < children.Count && i < (row + 1) * perRow; i++)
            {
                float width = widths[i % perRow];
                Place(children[i], boxes[i], new(left, bottom, width, heights[row]));
                left += width;
            }
            edge = direction == Direction.Down ? bottom : bottom + heights[row];
        }

        if (pivot == UIWidget.Pivot.TopLeft) return;
        var corner = PentoMath.GetPivotOffset(pivot);
        ChildOrder.MoveAll(Transform, new(-widths.Sum() * corner.X, -float.Lerp(MathF.Min(edge, 0), MathF.Max(edge, 0), corner.Y), 0));
    }

    void Place(Transform child, Bounds box, Rect cell)
    {
        var align = PentoMath.GetPivotOffset(cellAlignment);
        float left = cell.X + padding.X + (cell.Width - padding.X * 2 - box.Size.X) * align.X;
        float bottom = cell.Y + padding.Y + (cell.Height - padding.Y * 2 - box.Size.Y) * align.Y;
        ChildOrder.Place(child, new(left - box.Min.X, bottom - box.Min.Y, child.LocalPosition.Z));
    }

    /// <summary>The bounds of the child's widgets in the table's space, with the child at the origin.</summary>
    Bounds SizeOf(Transform child)
    {
        var box = PentoMath.CalculateRelativeWidgetBounds(child, !hideInactive);
        return new(box.Center * child.LocalScale, box.Size * Vector3.Abs(child.LocalScale));
    }

    /// <summary>Schedules a reposition of the nearest parent table, after a resize. False when there is none.</summary>
    internal static bool RepositionParentTable(GameObject target, ref UITable? table)
    {
        table = target.GetInParents<UITable>() ?? table;
        if (table == null) return false;
        table.repositionNow = true;
        return true;
    }
}
