/*
 * Gathers values in a body stream and strings in a list; ToArray puts the finished string table in
 * front of the body. Texts enter the body only as numbers, so the table can keep growing until
 * then. A nested Part is a complete output with its own table.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace EbonEngine;

/// <summary>
/// A binary writer whose output <see cref="BoundedReader"/> reads with the same calls in the same order. Strings are stored once,
/// in a table at the start; integers have a variable length.
/// </summary>
public sealed class BoundedWriter
{
    readonly MemoryStream body = new();
    readonly List<string> texts = [];
    readonly Dictionary<string, int> numbers = [];

    public void Value<T>(T value) where T : unmanaged => Raw(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));
    public void Bool(bool value) => Value((byte)(value ? 1 : 0));
    /// <summary>
    /// Moves the sign to the lowest bit so that small negative numbers stay short: -3 becomes -6 ^
    /// -1 = 5, one byte.
    /// </summary>
    public void Int(int value) => Number(body, (uint)(value << 1 ^ value >> 31));
    public void Count(int count) => Number(body, (uint)count);

    /// <summary>
    /// Stores 0 for null, otherwise the text's index in the table plus one; a repeated text reuses
    /// its number.
    /// </summary>
    public void Text(string? text)
    {
        int number = 0;
        if (text is not null && !numbers.TryGetValue(text, out number))
        {
            texts.Add(text);
            numbers.Add(text, number = texts.Count);
        }
        Count(number);
    }

    public void Values<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        Count(values.Length);
        Raw(MemoryMarshal.AsBytes(values));
    }
    public void Bytes(ReadOnlySpan<byte> bytes) => Values(bytes);
    public void Part(BoundedWriter part) => Values<byte>(part.ToArray());

    public byte[] ToArray()
    {
        var whole = new MemoryStream();
        Number(whole, (uint)texts.Count);
        foreach (string text in texts)
        {
            byte[] bytes = Encoding.UTF8.GetBytes(text);
            Number(whole, (uint)bytes.Length);
            whole.Write(bytes);
        }
        body.WriteTo(whole);
        return whole.ToArray();
    }

    internal void Raw(ReadOnlySpan<byte> bytes) => body.Write(bytes);

    /// <summary>Reserves a length prefix, which <see cref="EndLength"/> fills in.</summary>
    internal int BeginLength()
    {
        Value(0);
        return (int)body.Length;
    }
    internal void EndLength(int start)
    {
        int length = (int)body.Length - start;
        // The prefix has a fixed four bytes, so it can be overwritten in place. The buffer is
        // fetched only now because growth may have replaced it.
        MemoryMarshal.Write(body.GetBuffer().AsSpan(start - sizeof(int)), in length);
    }

    /// <summary>
    /// Writes seven bits per byte, lowest first, with the top bit set on all but the last: 300
    /// gives 172, 2.
    /// </summary>
    static void Number(Stream target, uint number)
    {
        for (; number > 127; number >>= 7) target.WriteByte((byte)(number | 128));
        target.WriteByte((byte)number);
    }
}
