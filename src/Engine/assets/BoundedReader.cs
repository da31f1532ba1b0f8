using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace EbonEngine;

/// <summary>
/// Reads the output of <see cref="BoundedWriter"/> as untrusted input. Malformed data throws an
/// <see cref="InvalidDataException"/> that names the source, and no allocation is larger than the remaining bytes could fill.
/// </summary>
public sealed class BoundedReader
{
    readonly ReadOnlyMemory<byte> data;
    readonly string[] texts;
    int position;

    public BoundedReader(ReadOnlyMemory<byte> data, string source)
    {
        this.data = data;
        Source = source;
        texts = new string[Count()];
        for (int i = 0; i < texts.Length; i++)
            texts[i] = Encoding.UTF8.GetString(Bytes().Span);
    }

    /// <summary>The name used in error messages: a path, or a path and an asset name.</summary>
    public string Source { get; }
    public int Left => data.Length - position;

    /// <summary>The exception for a value that was read but is invalid.</summary>
    public InvalidDataException Damaged(string problem) => new($"{Source}: {problem} (before byte {position}).");

    public T Value<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()).Span);
    public bool Bool() => Value<byte>() != 0;

    public int Int()
    {
        uint number = Number();
        return (int)(number >> 1) ^ -(int)(number & 1);
    }
    public int Int(int min, int max) =>
        Int() is var value && value >= min && value <= max ? value : throw Damaged($"{value} is not in {min} to {max}");

    /// <summary>Reads an element count and checks it against the remaining bytes, given the minimum size of an element.</summary>
    public int Count(int smallestElement = 1)
    {
        uint count = Number();
        return (long)count * smallestElement <= Left ? (int)count : throw Damaged($"there cannot be {count} elements in {Left} bytes");
    }

    public string? OptionalText()
    {
        uint number = Number();
        return number == 0 ? null : number <= texts.Length ? texts[number - 1] : throw Damaged("a text is missing");
    }
    public string Text() => OptionalText() ?? throw Damaged("a text is missing");

    /// <summary>A slice of the underlying buffer, not a copy.</summary>
    public ReadOnlyMemory<byte> Bytes() => Take(Count());

    public T[] Values<T>() where T : unmanaged
    {
        var values = new T[Count(Unsafe.SizeOf<T>())];
        Fill(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }
    public void Fill(Span<byte> target) => Take(target.Length).Span.CopyTo(target);

    /// <summary>Reads a nested section that has its own string table.</summary>
    public BoundedReader Part(string? name = null) => new(Bytes(), name is null ? Source : $"{Source}, {name}");

    internal int Position
    {
        get => position;
        set => position = value >= 0 && value <= data.Length ? value : throw Damaged("a part is longer than the whole");
    }

    ReadOnlyMemory<byte> Take(int length)
    {
        if (length > Left) throw Damaged($"the data ends {length - Left} bytes too early");
        var taken = data.Slice(position, length);
        position += length;
        return taken;
    }

    uint Number()
    {
        ulong number = 0;
        for (int shift = 0; shift < 35; shift += 7)
        {
            byte next = Value<byte>();
            number |= (ulong)(next & 127) << shift;
            if (next < 128 && number <= uint.MaxValue) return (uint)number;
        }
        throw Damaged("a number is too large");
    }
}
