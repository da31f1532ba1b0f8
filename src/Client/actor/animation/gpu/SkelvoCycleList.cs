namespace Client.Actor;

/// <summary>A list with a pointer that wraps from the last element to the first. Nothing here uses it: it is kept for older games.</summary>
sealed class SkelvoCycleList<T>(int bufferIncrement)
{
    readonly SkelvoBetterList<T> list = new(bufferIncrement);
    int pointer;

    public void Set(T[]? data)
    {
        list.Clear();
        list.AddRange(data);
        pointer = 0;
    }

    public void Next() => pointer = pointer + 1 < list.size ? pointer + 1 : 0;

    public T? Peek() => pointer < list.size ? list[pointer] : default;
}
