using System.Collections;

namespace Scripting;

/// <summary>A Lua table held by native code. Numbers arrive as double, inner tables and functions as handles that the caller owns.</summary>
public sealed class LuaTable : LuaHandle, IEnumerable<KeyValuePair<object, object?>>
{
    internal LuaTable(nint L) : base(L) { }

    public static LuaTable At(nint L, int position)
    {
        LuaNative.PushValue(L, position);
        return new LuaTable(L);
    }

    public object? this[string key] { get => Get<string, object>(key); set => Set(key, value); }
    public object? this[int index] { get => Get<int, object>(index); set => Set(index, value); }

    /// <summary>The length of the sequence 1, 2, ...</summary>
    public int Length
    {
        get
        {
            PushTo(State.L);
            int length = LuaNative.RawLength(State.L, -1);
            LuaNative.Pop(State.L);
            return length;
        }
    }

    /// <summary>The field as a <typeparamref name="T"/>, or that type's default. Uses metamethods.</summary>
    public T? Get<TKey, T>(TKey key)
    {
        nint L = State.L;
        int top = LuaNative.GetTop(L);
        PushTo(L);
        LuaStack.Push(L, key);
        var value = State.Index(L) ? LuaStack.Get<T>(L, -1) : default;
        LuaNative.SetTop(L, top);
        return value;
    }

    public T? Get<T>(string key) => Get<string, T>(key);
    public T? Get<T>(int index) => Get<int, T>(index);

    public void Set<TKey, T>(TKey key, T value)
    {
        nint L = State.L;
        int top = LuaNative.GetTop(L);
        PushTo(L);
        LuaStack.Push(L, key);
        LuaStack.Push(L, value);
        State.SetIndex(L);
        LuaNative.SetTop(L, top);
    }

    public object?[] ToArray()
    {
        object?[] values = new object?[Length];
        for (int i = 0; i < values.Length; i++) values[i] = this[i + 1];
        return values;
    }

    /// <summary>Enumerates a snapshot, so the table may change during the loop.</summary>
    public IEnumerator<KeyValuePair<object, object?>> GetEnumerator()
    {
        var entries = new List<KeyValuePair<object, object?>>();
        nint L = State.L;
        int top = LuaNative.GetTop(L);
        PushTo(L);
        if (State.Entries())   // has put a sequence in the table's place: key, value, key, value, ...
        {
            int count = LuaNative.RawLength(L, -1);
            for (int i = 1; i < count; i += 2)
            {
                LuaNative.RawGet(L, top + 1, i);
                LuaNative.RawGet(L, top + 1, i + 1);
                entries.Add(new(LuaStack.GetValue(L, -2)!, LuaStack.GetValue(L, -1)));
                LuaNative.Pop(L, 2);
            }
        }
        LuaNative.SetTop(L, top);
        return entries.GetEnumerator();
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
