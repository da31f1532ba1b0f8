using System.IO.Compression;

namespace Travix;

/// <summary>
/// Whole buffers to zlib streams and back, at the fastest level. The caller knows the sizes and owns both buffers.
/// Calls share nothing, so any number of threads may call at once.
/// </summary>
public static unsafe class Compressor
{
    static readonly ZLibCompressionOptions fastest = new() { CompressionLevel = 1 };

    /// <summary>The stream of no data, for which the runtime writes none.</summary>
    static ReadOnlySpan<byte> nothing => [0x78, 0x01, 0x03, 0, 0, 0, 0, 1];

    /// <summary>Room enough for the stream of any data of this length.</summary>
    public static int DeflateBound(int length) => checked(length + length / 8 + 64);

    /// <summary>The length of the stream written into <paramref name="compr"/>, or -1 when it does not fit.</summary>
    public static int Deflate(Span<byte> compr, ReadOnlySpan<byte> uncompr)
    {
        fixed (byte* room = compr)
        {
            using var target = new BoundedTarget(room, compr.Length);
            if (uncompr.IsEmpty) target.Write(nothing);
            else using (var deflating = new ZLibStream(target, fastest, leaveOpen: true)) deflating.Write(uncompr);
            return target.Fits ? (int)target.Length : -1;
        }
    }

    /// <summary>
    /// The number of bytes written into <paramref name="uncompr"/>, or -1 when the data does not fit, is damaged or ends early.
    /// Bytes after the end of the stream do not count.
    /// </summary>
    public static int Inflate(ReadOnlySpan<byte> compr, Span<byte> uncompr)
    {
        if (compr.IsEmpty) return -1;
        fixed (byte* start = compr)
        {
            using var source = new UnmanagedMemoryStream(start, compr.Length);
            using var inflating = new ZLibStream(source, CompressionMode.Decompress);
            try
            {
                int length = inflating.ReadAtLeast(uncompr, uncompr.Length, throwOnEndOfStream: false);
                bool ended = inflating.ReadByte() < 0;
                return ended ? length : -1;
            }
            catch (Exception e) when (e is InvalidDataException or IOException) // the second for a stream that asks for a dictionary
            {
                return -1;
            }
        }
    }

    /// <summary>Takes what fits into a buffer and remembers whether that was everything.</summary>
    sealed class BoundedTarget(byte* room, int capacity) : Stream
    {
        int length;

        public bool Fits { get; private set; } = true;
        public override long Length => length;
        public override bool CanWrite => true;
        public override bool CanRead => false;
        public override bool CanSeek => false;
        public override long Position { get => length; set => throw new NotSupportedException(); }

        public override void Write(ReadOnlySpan<byte> bytes)
        {
            Fits = Fits && bytes.Length <= capacity - length;
            if (!Fits) return;
            bytes.CopyTo(new Span<byte>(room + length, capacity - length));
            length += bytes.Length;
        }

        public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));
        public override void Flush() { }
        public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();
    }
}
