using System.Runtime.InteropServices;
using System.Text;

namespace Client.Core;

/// <summary>
/// A forward-only, little-endian reader for maps and archive indexes, limited to a logical size. Each read returns the number of
/// bytes consumed. A truncated value consumes the rest and throws <see cref="EndOfStreamException"/>.
/// </summary>
public sealed class YReadStream
{
    readonly MemoryStream? stream;
    readonly uint size;

    /// <summary>An empty reader: every read gives zero or null and consumes no bytes.</summary>
    public YReadStream() { }

    public YReadStream(MemoryStream buffer, uint buffer_size)
    {
        stream = buffer;
        size = buffer_size;
        stream.Position = 0;
    }

    public uint GetSpace() => stream is null || stream.Position >= size ? 0 : (uint)(size - stream.Position);

    public uint Read(out int value) => ReadNumber(out value);
    public uint Read(out uint value) => ReadNumber(out value);
    public uint Read(out float value) => ReadNumber(out value);
    public uint Read(out ushort value) => ReadNumber(out value);

    public uint Read(out char value)
    {
        uint taken = ReadNumber(out byte letter);
        value = (char)letter;
        return taken;
    }

    /// <summary>Reads a length-prefixed ASCII string. Length 0 gives null.</summary>
    public uint Read(out string? value)
    {
        value = null;
        uint taken = Read(out int length);
        if (length == 0) return taken;
        if ((uint)length > Left) throw Truncated((uint)length);

        byte[] bytes = new byte[length];
        taken += Take(bytes);
        value = Encoding.ASCII.GetString(bytes);
        return taken;
    }

    /// <summary>Fills the rows in order, each with the next <paramref name="height"/> bytes, as far as the data goes.</summary>
    public uint Read(byte[][] rows, int width, int height)
    {
        uint space = GetSpace();
        for (int i = 0; i < width && Left > 0; i++)
            stream!.ReadExactly(rows[i], 0, (int)Math.Min(height, Left));
        return (uint)Math.Min((long)width * height, space);
    }

    /// <summary>Moves forward, at most to the logical end.</summary>
    public void Seek(uint offset)
    {
        if (stream is not null) stream.Position += Math.Min(offset, GetSpace());
    }

    /// <summary>The bytes that can still be read. The logical size may exceed the stream's length.</summary>
    long Left => stream is null ? 0 : Math.Max(0, Math.Min(size, stream.Length) - stream.Position);

    /// <summary>Every machine that the client runs on is little-endian, too.</summary>
    uint ReadNumber<T>(out T value) where T : unmanaged
    {
        value = default;
        return Take(MemoryMarshal.AsBytes(new Span<T>(ref value)));
    }

    uint Take(Span<byte> bytes)
    {
        if (stream is null)
        {
            bytes.Clear();
            return 0;
        }
        if (bytes.Length > Left) throw Truncated((uint)bytes.Length);
        stream.ReadExactly(bytes);
        return (uint)bytes.Length;
    }

    EndOfStreamException Truncated(uint wanted)
    {
        var error = new EndOfStreamException($"The data ends too early: {wanted} bytes wanted at {stream!.Position}, {Left} left.");
        stream.Position += Left;
        return error;
    }
}
