namespace Client.PathFinding;

/// <summary>A cell of the open list with its estimated cost.</summary>
readonly record struct OpenItem(int Cost, int Cell);

/// <summary>
/// The open list: the cheapest item is in front. Items of equal cost leave it in an order that these rules alone give,
/// and paths depend on it.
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
        Rise(item, count++, item.Cost + 1);
    }

    /// <summary>The cheapest item stays where it is.</summary>
    public bool Front(out OpenItem item)
    {
        item = items[0];
        return count > 0;
    }

    /// <summary>
    /// The cheaper children move up all the way, then the last item rises from the bottom, where it mostly belongs. That is
    /// quicker than asking at every level whether it may stay, and gives the same order.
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
        Rise(last, slot, last.Cost);
    }

    /// <summary>Puts the item into the slot or above it, before all that cost as much as the limit.</summary>
    void Rise(OpenItem item, int slot, int limit)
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
