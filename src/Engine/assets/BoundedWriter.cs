using System.Buffers;
using System.Runtime.InteropServices;
using System.Text;

namespace EbonEngine;

/// <summary>
/// Writes values one after the other, for <see cref="BoundedReader"/> to read by the same calls in the same order.
/// Each text is kept once, in a table before everything else; small numbers take one byte.
/// </summary>
public sealed class BoundedWriter
{
    readonly ArrayBufferWriter<byte> body = new();
    readonly Dictionary<string, uint> texts = [];

    public void Value<T>(T value) where T : unmanaged => Raw(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));
    public void Bool(bool value) => Value((byte)(value ? 1 : 0));
    public void Int(int value) => Number(body, (uint)(value << 1 ^ value >> 31));
    public void Count(int count) => Number(body, (uint)count);

    public void Text(string? text)
    {
        uint number = 0;
        if (text is not null && !texts.TryGetValue(text, out number)) texts.Add(text, number = (uint)texts.Count + 1);
        Number(body, number);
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
        var whole = new ArrayBufferWriter<byte>();
        Number(whole, (uint)texts.Count);
        foreach (string text in texts.Keys)
        {
            Number(whole, (uint)Encoding.UTF8.GetByteCount(text));
            Encoding.UTF8.GetBytes(text, whole);
        }
        whole.Write(body.WrittenSpan);
        return whole.WrittenSpan.ToArray();
    }

    internal void Raw(ReadOnlySpan<byte> bytes) => body.Write(bytes);

    static void Number(IBufferWriter<byte> target, uint number)
    {
        Span<byte> bytes = stackalloc byte[5];
        int length = 0;
        for (; number > 127; number >>= 7) bytes[length++] = (byte)(number | 128);
        bytes[length++] = (byte)number;
        target.Write(bytes[..length]);
    }
}
