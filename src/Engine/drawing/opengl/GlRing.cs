using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// A buffer that is written from front to back while the device still reads what was written before. At its end it
/// starts over in fresh memory. Contents that are written once get just the room they need.
/// </summary>
sealed unsafe class GlRing(GL gl, BufferTargetARB target)
{
    const int Rounds = 4, Alignment = 64;

    int capacity, used;

    public uint Handle { get; private set; } = gl.GenBuffer();

    /// <summary>Where the bytes have come to lie.</summary>
    public int Write(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(new Span<byte>(Reserve(bytes.Length, out int offset), bytes.Length));
        Finish();
        return offset;
    }

    /// <summary>Replaces a part of what was written, in the order of the draws around it.</summary>
    public void Change(int offset, ReadOnlySpan<byte> bytes)
    {
        gl.BindBuffer(target, Handle);
        gl.BufferSubData(target, offset, bytes);
    }

    /// <summary>Memory to fill at once, before anything else is asked of the graphics library.</summary>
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
