/*
 * Sorts a span in place by insertion when it is short or already in order, and otherwise by a
 * recursive merge that hands pieces of at most 32 elements back to insertion.
 */
namespace Client.Toolkit;

/// <summary>A stable sort that is linear on sorted input, which is the usual case here.</summary>
static class StableSort
{
    const int Short = 32;

    public static void Sort<T>(Span<T> items, BetterList<T>.CompareFunc compare)
    {
        if (items.Length > Short && !IsSorted(items, compare)) Merge(items, new T[items.Length], compare);
        else Insert(items, compare);
    }

    static bool IsSorted<T>(Span<T> items, BetterList<T>.CompareFunc compare)
    {
        for (int i = 1; i < items.Length; i++)
            if (compare(items[i - 1], items[i]) > 0) return false;
        return true;
    }

    static void Insert<T>(Span<T> items, BetterList<T>.CompareFunc compare)
    {
        for (int i = 1; i < items.Length; i++)
        {
            var item = items[i];
            int at = i;
            // Only strictly greater elements move, so equal ones keep their order; sorted input
            // costs one comparison per element.
            for (; at > 0 && compare(items[at - 1], item) > 0; at--) items[at] = items[at - 1];
            items[at] = item;
        }
    }

    static void Merge<T>(Span<T> items, Span<T> spare, BetterList<T>.CompareFunc compare)
    {
        if (items.Length <= Short)
        {
            Insert(items, compare);
            return;
        }
        int middle = items.Length / 2;
        Merge(items[..middle], spare[..middle], compare);
        Merge(items[middle..], spare[middle..], compare);

        items[..middle].CopyTo(spare);
        int left = 0, right = middle, to = 0;
        // Ties take the left element, for stability. Halves 2,5 and 1,5 give 1,2,5, and the loop
        // ends with the right 5 already in place.
        while (left < middle)
            items[to++] = right < items.Length && compare(spare[left], items[right]) > 0 ? items[right++] : spare[left++];
    }
}
