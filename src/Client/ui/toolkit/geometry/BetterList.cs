using System.Collections;

namespace Client.Toolkit;

/// <summary>
/// A growable list that exposes its buffer, of which the first <see cref="size"/> elements are valid, numbered from 0. It grows in
/// fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
/// </summary>
public partial class BetterList<T> : IEnumerable<T>
{
    public delegate int CompareFunc(T left, T right);

    internal const int MinimumBufferSize = 4096;

    public T[]? buffer;
    /// <summary>The pool's record of the buffer; null if the buffer is not pooled.</summary>
    internal BufferInfo? currentBufferInfo;
    public int size;
    internal int step = 36;

    public BetterList() { }

    public BetterList(int capacity) => Adopt(capacity);

    public BetterList(BetterList<T> other)
    {
        Adopt(other.size);
        other.Used.CopyTo(buffer);
        size = other.size;
    }

    /// <summary>The valid elements.</summary>
    public Span<T> Used => buffer.AsSpan(0, size);

    int Capacity => buffer?.Length ?? 0;

    public T this[int index] { get => buffer![index]; set => buffer![index] = value; }

    public virtual void Add(T item)
    {
        if (size == Capacity) AllocateMore();
        buffer![size++] = item;
    }

    // For separate numbers: each typed list overrides the Add methods that fit its element. None overrides GetAt, so it has no effect.
    internal virtual void GetAt(int index, ref T item) { }
    internal virtual void Add(ref float x, ref float y) => throw UnsupportedAdd();
    internal virtual void Add(float x, float y) => throw UnsupportedAdd();
    internal virtual void Add(ref float x, ref float y, ref float z) => throw UnsupportedAdd();
    internal virtual void Add(float x, float y, float z) => throw UnsupportedAdd();
    internal virtual void Add(ref float x, ref float y, ref float z, ref float w) => throw UnsupportedAdd();
    internal virtual void Add(float x, float y, float z, float w) => throw UnsupportedAdd();

    static NotSupportedException UnsupportedAdd() => new($"A list of {typeof(T).Name} is not filled with so many separate numbers.");

    public void AddRange(BetterList<T> other)
    {
        int count = other.size;
        AllocateMoreWithSize(size + count);
        other.Used.CopyTo(buffer.AsSpan(size));
        size += count;
    }

    /// <param name="index">From 0 to <see cref="size"/>, which is the end.</param>
    public void Insert(int index, T item)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)size);
        if (size == Capacity) AllocateMore();
        Array.Copy(buffer!, index, buffer!, index + 1, size - index);
        buffer![index] = item;
        size++;
    }

    /// <summary>Removes the first element that equals the item.</summary>
    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index < 0) return false;
        RemoveAt(index);
        return true;
    }

    public void RemoveAt(int index)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)size);
        Array.Copy(buffer!, index + 1, buffer!, index, --size - index);
        buffer![size] = default!;
    }

    /// <summary>The default value when the list is empty.</summary>
    public T? Pop()
    {
        if (size == 0) return default;
        var last = buffer![--size];
        buffer[size] = default!;
        return last;
    }

    public bool Contains(T item) => IndexOf(item) >= 0;
    /// <returns>-1 for an item that is not in the list.</returns>
    public int IndexOf(T item) => buffer is null ? -1 : Array.IndexOf(buffer, item, 0, size);
    public T[] ToArray() => Used.ToArray();

    /// <summary>Stable.</summary>
    public void Sort(CompareFunc compare) => StableSort.Sort(Used, compare);

    /// <summary>Keeps the buffer.</summary>
    public void Clear() => size = 0;

    /// <returns>MoveNext() goes to the first element, then to the next, and is false at the end. Current is the element.</returns>
    public Enumerator GetEnumerator() => new(this);
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(BetterList<T> list) : IEnumerator<T>
    {
        int next;
        public T Current { get; private set; } = default!;
        public bool MoveNext()
        {
            if (next >= list.size) return false;
            Current = list.buffer![next++];
            return true;
        }
        readonly object? IEnumerator.Current => Current;
        public void Reset() => next = 0;
        public readonly void Dispose() { }
    }
}
