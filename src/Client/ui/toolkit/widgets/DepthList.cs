using System.Collections;

namespace Client.Toolkit;

/// <summary>
/// The widgets of a panel or a draw call in depth order; equal ones keep their insertion order. Additions and removals are deferred and
/// applied together on the next read, so a window opens and closes in time that is not quadratic in its widgets.
/// </summary>
/// <param name="ofPanel">Which index field of the widget this list maintains: the panel's or the draw call's.</param>
sealed class DepthList(bool ofPanel) : IReadOnlyList<UIWidget>
{
    /// <summary>The index of a widget that is in no list. Lower values encode indices into <see cref="joined"/>.</summary>
    public const int NoIndex = -1;

    /// <summary>In order, with null holes for widgets removed since the last <see cref="Settle"/>.</summary>
    readonly List<UIWidget?> sorted = [];
    /// <summary>Added widgets that could not simply be appended, in insertion order.</summary>
    readonly List<UIWidget?> joined = [];
    int holes, state;

    public int Count => sorted.Count + joined.Count - holes;

    public UIWidget this[int index]
    {
        get
        {
            Settle();
            return sorted[index]!;
        }
    }

    ref int IndexOf(UIWidget widget) => ref ofPanel ? ref widget.index : ref widget.drawIndex;

    public void Add(UIWidget widget)
    {
        bool comesLast = joined.Count == 0 && (sorted.Count == 0 || sorted[^1] is { } last && UIWidget.PanelCompareFunc(last, widget) <= 0);
        if (comesLast)
        {
            IndexOf(widget) = sorted.Count;
            sorted.Add(widget);
        }
        else
        {
            IndexOf(widget) = NoIndex - 1 - joined.Count;
            joined.Add(widget);
        }
    }

    public void Remove(UIWidget widget)
    {
        ref int place = ref IndexOf(widget);
        if (place == NoIndex) return;
        if (place >= 0) sorted[place] = null;
        else joined[NoIndex - 1 - place] = null;
        place = NoIndex;
        holes++;
        if (Count > 0) return;
        sorted.Clear();
        joined.Clear();
        holes = 0;
    }

    /// <summary>Sorts again, for when depths or materials have changed.</summary>
    public void Sort()
    {
        Settle();
        StableSort.Sort(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(sorted), static (a, b) => UIWidget.PanelCompareFunc(a!, b!));
        Renumber();
        state++;
    }

    /// <summary>Closes the holes and merges the added widgets. All indices are exact afterwards.</summary>
    /// <returns>A version number for <see cref="IsUnchangedSince"/>.</returns>
    public int Settle()
    {
        if (holes == 0 && joined.Count == 0) return state;
        if (holes > 0)
        {
            sorted.RemoveAll(static widget => widget is null);
            joined.RemoveAll(static widget => widget is null);
            holes = 0;
        }
        MergeJoined();
        Renumber();
        return ++state;
    }

    /// <summary>Whether a loop that started at this version has seen every widget. Removals do not matter.</summary>
    public bool IsUnchangedSince(int state) => state == this.state && joined.Count == 0;

    /// <summary>Merges from the back; an added widget goes after those that compare equal.</summary>
    void MergeJoined()
    {
        if (joined.Count == 0) return;
        var joining = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(joined);
        StableSort.Sort(joining, static (a, b) => UIWidget.PanelCompareFunc(a!, b!));
        int from = sorted.Count - 1;
        System.Runtime.InteropServices.CollectionsMarshal.SetCount(sorted, sorted.Count + joining.Length);
        for (int i = joining.Length - 1, to = sorted.Count - 1; i >= 0; to--)
            sorted[to] = from >= 0 && UIWidget.PanelCompareFunc(joining[i]!, sorted[from]!) < 0 ? sorted[from--] : joining[i--];
        joined.Clear();
    }

    void Renumber()
    {
        for (int i = 0; i < sorted.Count; i++) IndexOf(sorted[i]!) = i;
    }

    /// <summary>
    /// For loops that may add and remove widgets: gives the widget at this index, or null if it was removed. False past the end of the
    /// sorted widgets.
    /// </summary>
    public bool TryGet(int index, out UIWidget? widget)
    {
        widget = index < sorted.Count ? sorted[index] : null;
        return index < sorted.Count;
    }

    /// <summary>Widgets that are removed during the enumeration are skipped.</summary>
    public Enumerator GetEnumerator()
    {
        Settle();
        return new(this);
    }
    IEnumerator<UIWidget> IEnumerable<UIWidget>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(DepthList list) : IEnumerator<UIWidget>
    {
        int next;
        public UIWidget Current { get; private set; } = null!;
        public bool MoveNext()
        {
            while (list.TryGet(next, out var widget))
            {
                next++;
                if (widget is null) continue;
                Current = widget;
                return true;
            }
            return false;
        }
        readonly object IEnumerator.Current => Current;
        public void Reset() => next = 0;
        public readonly void Dispose() { }
    }
}
