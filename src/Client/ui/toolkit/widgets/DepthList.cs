using System.Collections;

namespace Client.Toolkit;

/// <summary>
/// The widgets of a panel or of a draw call in the order of their depths; of equal ones, the later comer stands behind.
/// Joining and leaving are only noted, and the next look puts everything in order at once: a window of many widgets opens
/// and closes in time that grows with their number, not with its square.
/// </summary>
/// <param name="ofPanel">Which of its two places a widget remembers here: that in its panel, or that in its draw call.</param>
sealed class DepthList(bool ofPanel) : IReadOnlyList<UIWidget>
{
    /// <summary>The place of a widget that is in no list. Places below it are those of <see cref="joined"/>.</summary>
    public const int Nowhere = -1;

    /// <summary>In order; who has left since the last look has left a hole.</summary>
    readonly List<UIWidget?> sorted = [];
    /// <summary>Those that stand before others, in the order of their coming.</summary>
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

    ref int PlaceOf(UIWidget widget) => ref ofPanel ? ref widget.index : ref widget.drawIndex;

    public void Add(UIWidget widget)
    {
        bool comesLast = joined.Count == 0 && (sorted.Count == 0 || sorted[^1] is { } last && UIWidget.PanelCompareFunc(last, widget) <= 0);
        if (comesLast)
        {
            PlaceOf(widget) = sorted.Count;
            sorted.Add(widget);
        }
        else
        {
            PlaceOf(widget) = Nowhere - 1 - joined.Count;
            joined.Add(widget);
        }
    }

    public void Remove(UIWidget widget)
    {
        ref int place = ref PlaceOf(widget);
        if (place == Nowhere) return;
        if (place >= 0) sorted[place] = null;
        else joined[Nowhere - 1 - place] = null;
        place = Nowhere;
        holes++;
        if (Count > 0) return;
        sorted.Clear();
        joined.Clear();
        holes = 0;
    }

    /// <summary>Brings everybody to his place again, for when depths or materials have changed since.</summary>
    public void Sort()
    {
        Settle();
        StableSort.Sort(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(sorted), static (a, b) => UIWidget.PanelCompareFunc(a!, b!));
        Renumber();
        state++;
    }

    /// <summary>Closes the holes and lets in who has joined. The places are exact afterwards.</summary>
    /// <returns>For <see cref="IsStill"/>.</returns>
    public int Settle()
    {
        if (holes == 0 && joined.Count == 0) return state;
        if (holes > 0)
        {
            sorted.RemoveAll(static widget => widget is null);
            joined.RemoveAll(static widget => widget is null);
            holes = 0;
        }
        LetIn();
        Renumber();
        return ++state;
    }

    /// <summary>Whether a walk since then has met everybody. Who has left since does not matter.</summary>
    public bool IsStill(int state) => state == this.state && joined.Count == 0;

    /// <summary>From the back: who joins stands behind the last that he doesn't come before.</summary>
    void LetIn()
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
        for (int i = 0; i < sorted.Count; i++) PlaceOf(sorted[i]!) = i;
    }

    /// <summary>
    /// For a walk whose steps may add and remove widgets: the widget at that place, or null when it has left meanwhile.
    /// False behind the last of those that were there at the last <see cref="Settle"/>.
    /// </summary>
    public bool TryGet(int index, out UIWidget? widget)
    {
        widget = index < sorted.Count ? sorted[index] : null;
        return index < sorted.Count;
    }

    /// <summary>Those who leave during the walk are passed by.</summary>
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
