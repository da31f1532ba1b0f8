namespace Client.Actor;

/// <summary>A list whose buffer grows by a fixed number of elements and is public.</summary>
sealed class SkelvoBetterList<T>(int bufferIncrement)
{
    readonly int bufferIncrement = Math.Max(1, bufferIncrement);

    /// <summary>Null until the first addition.</summary>
    public T[]? buffer;
    public int size;

    /// <summary>The caller keeps the index below <see cref="size"/>.</summary>
    public T this[int i] { get => buffer![i]; set => buffer![i] = value; }

    int Capacity => buffer?.Length ?? 0;

    public void AllocateMore() => Array.Resize(ref buffer, Capacity + bufferIncrement);

    public void Add(T item)
    {
        if (size == Capacity) AllocateMore();
        buffer![size++] = item;
    }

    public void AddRange(T[]? items)
    {
        if (items is not { Length: > 0 }) return;
        if (size + items.Length > Capacity) Array.Resize(ref buffer, Math.Max(Capacity + bufferIncrement, size + items.Length));
        items.CopyTo(buffer!, size);
        size += items.Length;
    }

    /// <summary>-1 when the item is not in the list.</summary>
    public int IndexOf(T item) => buffer is null ? -1 : Array.IndexOf(buffer, item, 0, size);

    public void RemoveAt(int index)
    {
        if (buffer is null || index < 0 || index >= size) return;
        size--;
        Array.Copy(buffer, index + 1, buffer, index, size - index);
        buffer[size] = default!;
    }

    public T? Peek() => size > 0 ? this[size - 1] : default;

    public T? Pop()
    {
        var last = Peek();
        RemoveAt(size - 1);
        return last;
    }

    /// <summary>Keeps the buffer.</summary>
    public void Clear() => size = 0;

    public void Release()
    {
        size = 0;
        buffer = null;
    }
}
