namespace EbonEngine;

/// <summary>
/// An ordered list for thousands of items, with cheap removal near either end. Adding an item returns a position hint, from which
/// <see cref="IndexOf"/> finds it quickly.
/// </summary>
sealed class OrderedList<T> where T : class
{
    T?[] items = [];
    int start;
    /// <summary>The position hint of the array's first slot, so that hints stay valid when the array is replaced.</summary>
    int origin;

    public int Count { get; private set; }
    public T this[int index] => items[start + index]!;

    /// <summary>Returns the position hint.</summary>
    public int Add(T item)
    {
        if (start + Count == items.Length) MakeRoom();
        items[start + Count] = item;
        return origin + start + Count++;
    }

    public int Insert(int index, T item)
    {
        Add(item);
        Array.Copy(items, start + index, items, start + index + 1, Count - 1 - index);
        items[start + index] = item;
        return origin + start + index;
    }

    /// <summary>Shifts the shorter side to close the gap.</summary>
    public void RemoveAt(int index)
    {
        int gap = start + index, last = start + Count - 1;
        if (index < Count / 2)
        {
            Array.Copy(items, start, items, start + 1, index);
            items[start++] = null;
        }
        else
        {
            Array.Copy(items, gap + 1, items, gap, last - gap);
            items[last] = null;
        }
        Count--;
    }

    /// <param name="hint">The item's last position hint; the search goes outwards from there.</param>
    public int IndexOf(T item, int hint)
    {
        int near = Math.Clamp(hint - origin - start, 0, Math.Max(Count - 1, 0));
        for (int before = near, behind = near + 1; before >= 0 || behind < Count; before--, behind++)
        {
            if (before >= 0 && before < Count && ReferenceEquals(this[before], item)) return before;
            if (behind < Count && ReferenceEquals(this[behind], item)) return behind;
        }
        return -1;
    }

    void MakeRoom()
    {
        var roomier = new T?[Math.Max(4, Count * 2)];
        Array.Copy(items, start, roomier, 0, Count);
        items = roomier;
        origin += start;
        start = 0;
    }
}
