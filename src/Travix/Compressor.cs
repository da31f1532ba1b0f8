using System.IO.Compression;

namespace Travix;

/// <summary>
/// Compresses and decompresses whole buffers in zlib format, at the fastest level. The caller supplies both buffers. Thread-safe.
/// </summary>
public static unsafe class Compressor
{
    static readonly ZLibCompressionOptions fastest = new() { CompressionLevel = 1 };

    /// <summary>The zlib stream of empty input, for which ZLibStream writes nothing.</summary>
    static ReadOnlySpan<byte> nothing => [0x78, 0x01, 0x03, 0, 0, 0, 0, 1];

    /// <summary>An upper bound on the compressed size.</summary>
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
    /// The number of bytes written into <paramref name="uncompr"/>, or -1 if the data does not fit, is corrupt or is truncated.
    /// Bytes after the end of the stream are ignored.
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
                // A truncated stream throws too, because Directory.Build.props turns on UseStrictValidation.
                int length = inflating.ReadAtLeast(uncompr, uncompr.Length, throwOnEndOfStream: false);
                bool ended = inflating.ReadByte() < 0;
                return ended ? length : -1;
            }
            catch (Exception e) when (e is InvalidDataException or IOException) // IOException: the stream needs a preset dictionary
            {
                return -1;
            }
        }
    }

    /// <summary>A stream over a fixed buffer that records overflow instead of throwing.</summary>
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
