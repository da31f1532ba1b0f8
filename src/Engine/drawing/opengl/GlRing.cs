using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// A streaming buffer: data is appended while the GPU still reads earlier ranges, and the storage is orphaned when it is full.
/// The first write allocates exactly, since most buffers are written once.
/// </summary>
sealed unsafe class GlRing(GL gl, BufferTargetARB target)
{
    /// <summary>A buffer that is written again gets room for about this many writes.</summary>
    const int Rounds = 4;
    const int Alignment = 64;

    int capacity, used;

    public uint Handle { get; private set; } = gl.GenBuffer();

    /// <summary>Returns the byte offset of the data.</summary>
    public int Write(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(new Span<byte>(Reserve(bytes.Length, out int offset), bytes.Length));
        Finish();
        return offset;
    }

    /// <summary>Overwrites a range, synchronized with the draws before and after.</summary>
    public void Change(int offset, ReadOnlySpan<byte> bytes)
    {
        gl.BindBuffer(target, Handle);
        gl.BufferSubData(target, offset, bytes);
    }

    /// <summary>Maps a range for writing. Fill it and call <see cref="Finish"/> before any other OpenGL call.</summary>
    public byte* Reserve(int length, out int offset)
    {
        gl.BindBuffer(target, Handle);
        if (used + length > capacity)
        {
            bool first = capacity == 0;
            if (length > capacity / Rounds) capacity = first ? length : length * Rounds;
            gl.BufferData(target, (nuint)capacity, null, first ? BufferUsageARB.StaticDraw : BufferUsageARB.StreamDraw);
            used = 0;
        }
        offset = used;
        used = (used + length + Alignment - 1) / Alignment * Alignment;
        return (byte*)gl.MapBufferRange(target, offset, (nuint)length,
            MapBufferAccessMask.WriteBit | MapBufferAccessMask.InvalidateRangeBit | MapBufferAccessMask.UnsynchronizedBit);
    }

    public void Finish() => gl.UnmapBuffer(target);
}
