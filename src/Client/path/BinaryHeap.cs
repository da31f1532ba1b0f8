namespace Client.PathFinding;

/// <summary>A cell of the open list with its estimated cost.</summary>
readonly record struct OpenItem(int Cost, int Cell);

/// <summary>
/// The open list, as a binary min-heap. Paths depend on the exact order in which items of equal cost come out, so the sift rules
/// must not change.
/// </summary>
sealed class BinaryHeap
{
    const int Growth = 256;
    OpenItem[] items = new OpenItem[1024];
    int count;

    public void Clear() => count = 0;

    public void Add(OpenItem item)
    {
        if (count == items.Length) Array.Resize(ref items, count + Math.Max(Growth, count / 2));
        SiftUp(item, count++, item.Cost + 1);
    }

    /// <summary>Peeks at the cheapest item.</summary>
    public bool Front(out OpenItem item)
    {
        item = items[0];
        return count > 0;
    }

    /// <summary>
    /// Bottom-up deletion: moves the cheaper child up at every level, then sifts the last item up from the leaf. This needs fewer
    /// comparisons than sifting down, and gives the same order.
    /// </summary>
    public void Remove()
    {
        var last = items[--count];
        int slot = 0;
        for (int child = 1; child < count; child = 2 * slot + 1)
        {
            if (child + 1 < count) child += items[child].Cost >= items[child + 1].Cost ? 1 : 0;
            items[slot] = items[child];
            slot = child;
        }
        SiftUp(last, slot, last.Cost);
    }

    /// <summary>Sifts the item up from the slot, past every parent whose cost is at least the limit.</summary>
    void SiftUp(OpenItem item, int slot, int limit)
    {
        while (slot > 0)
        {
            int parent = (slot - 1) / 2;
            if (items[parent].Cost < limit) break;
            items[slot] = items[parent];
            slot = parent;
        }
        items[slot] = item;
    }
}
