using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EbonEngine;

public enum FieldKind : byte { Value, Text, Reference, Record }

/// <summary>
/// Visits stored fields, for both reading and writing. Generated code calls the public methods, which reduce every field type to
/// the few abstract methods below.
/// </summary>
public abstract class FieldVisitor
{
    public void Value<T>(string name, ref T value) where T : unmanaged
    {
        if (Enter(name, FieldKind.Value, typeof(T), Unsafe.SizeOf<T>())) Values(MemoryMarshal.AsBytes(new Span<T>(ref value)));
    }
    public void Text(string name, ref string? value)
    {
        if (Enter(name, FieldKind.Text, typeof(string), 0)) value = Text(value);
    }
    public void Reference<T>(string name, ref T? value) where T : EngineObject
    {
        if (Enter(name, FieldKind.Reference, typeof(T), 0)) value = Reference(value) as T;
    }
    /// <summary>Stored as a list of zero or one elements, so that null is preserved.</summary>
    public void Record<T>(string name, ref T? value) where T : IStored, new()
    {
        T?[]? one = value is null ? [] : [value];
        Records(name, ref one);
        value = one is { Length: > 0 } ? one[0] : default;
    }

    public void Values<T>(string name, ref T[]? array) where T : unmanaged => Elements(MemoryMarshal.AsBytes(Enter(name, FieldKind.Value, ref array)));
    public void Values<T>(string name, ref List<T>? list) where T : unmanaged => Elements(MemoryMarshal.AsBytes(Enter(name, FieldKind.Value, ref list)));
    public void Texts(string name, ref string?[]? array) => Texts(Enter(name, FieldKind.Text, ref array));
    public void Texts(string name, ref List<string?>? list) => Texts(Enter(name, FieldKind.Text, ref list));
    public void References<T>(string name, ref T?[]? array) where T : EngineObject => References(Enter(name, FieldKind.Reference, ref array));
    public void References<T>(string name, ref List<T?>? list) where T : EngineObject => References(Enter(name, FieldKind.Reference, ref list));
    public void Records<T>(string name, ref T?[]? array) where T : IStored, new() => Records(Enter(name, FieldKind.Record, ref array));
    public void Records<T>(string name, ref List<T?>? list) where T : IStored, new() => Records(Enter(name, FieldKind.Record, ref list));

    void Elements(Span<byte> elements) { if (!elements.IsEmpty) Values(elements); }
    void Texts(Span<string?> elements) { foreach (ref string? element in elements) element = Text(element); }
    void References<T>(Span<T?> elements) where T : EngineObject { foreach (ref var element in elements) element = Reference(element) as T; }
    void Records<T>(Span<T?> elements) where T : IStored, new()
    {
        foreach (ref var element in elements)
        {
            IStored record = element ?? new T(); // a struct is boxed here and unboxed below
            Record(record);
            element = (T)record;
        }
    }

    Span<T> Enter<T>(string name, FieldKind kind, ref T[]? array)
    {
        int count = array?.Length ?? -1;
        if (!Enter(name, kind, typeof(T), SizeOf<T>(kind), ref count)) return default;
        if (count != (array?.Length ?? -1)) array = count < 0 ? null : new T[count];
        return array;
    }

    Span<T> Enter<T>(string name, FieldKind kind, ref List<T>? list)
    {
        int count = list?.Count ?? -1;
        if (!Enter(name, kind, typeof(T), SizeOf<T>(kind), ref count)) return default;
        if (count < 0) list = null;
        else CollectionsMarshal.SetCount(list ??= [], count);
        return CollectionsMarshal.AsSpan(list);
    }

    static int SizeOf<T>(FieldKind kind) => kind == FieldKind.Value ? Unsafe.SizeOf<T>() : 0;

    /// <summary>Begins a field. Returning false skips it.</summary>
    /// <param name="type">The type of the field, or the element type of an array or list.</param>
    /// <param name="size">The size of a plain value in bytes; otherwise 0.</param>
    protected abstract bool Enter(string name, FieldKind kind, Type type, int size);
    /// <summary>Begins an array or a list. The visitor may change the count; -1 means null.</summary>
    protected abstract bool Enter(string name, FieldKind kind, Type type, int size, ref int count);

    // The elements of the field that was entered last.
    protected abstract void Values(Span<byte> elements);
    protected abstract string? Text(string? element);
    protected abstract EngineObject? Reference(EngineObject? element);
    protected abstract void Record(IStored element);
}
