using System.Runtime.InteropServices;

namespace Travix;

/// <summary>
/// Whole buffers to zlib streams and back, at the fastest level. The caller knows the sizes and owns both buffers.
/// Each call has a state of its own, so any number of threads may call at once.
/// </summary>
public static unsafe partial class Compressor
{
    /// <summary>Room enough for the stream of any data of this length.</summary>
    public static int DeflateBound(int length) => checked(length + length / 8 + 64);

    /// <summary>The length of the stream written into <paramref name="compr"/>, or -1 when it does not fit.</summary>
    public static int Deflate(Span<byte> compr, ReadOnlySpan<byte> uncompr)
    {
        var stream = new Stream();
        if (deflateInit2_(&stream, FastestLevel, DeflateMethod, WindowBits, DefaultMemory, DefaultStrategy, Version, sizeof(Stream)) != Ok)
            return -1;
        bool ended = Run(&stream, uncompr, compr, &deflate);
        bool released = deflateEnd(&stream) == Ok;
        return ended && released ? compr.Length - (int)stream.OutputLeft : -1;
    }

    /// <summary>
    /// The number of bytes written into <paramref name="uncompr"/>, or -1 when the data does not fit, is damaged or ends early.
    /// Bytes after the end of the stream do not count.
    /// </summary>
    public static int Inflate(ReadOnlySpan<byte> compr, Span<byte> uncompr)
    {
        var stream = new Stream();
        if (inflateInit2_(&stream, WindowBits, Version, sizeof(Stream)) != Ok) return -1;
        bool ended = Run(&stream, compr, uncompr, &inflate);
        bool released = inflateEnd(&stream) == Ok;
        return ended && released ? uncompr.Length - (int)stream.OutputLeft : -1;
    }

    static bool Run(Stream* stream, ReadOnlySpan<byte> input, Span<byte> output, delegate*<Stream*, int, int> step)
    {
        byte none;
        fixed (byte* from = input, to = output)
        {
            stream->Input = from;
            stream->InputLeft = (uint)input.Length;
            stream->Output = to is null ? &none : to; // the library takes no null, not even for an empty buffer
            stream->OutputLeft = (uint)output.Length;
            return step(stream, Finish) == StreamEnd;
        }
    }

    const string Library = "libz.so.1";
    const int Ok = 0, StreamEnd = 1, Finish = 4;
    const int FastestLevel = 1, DeflateMethod = 8, WindowBits = 15, DefaultMemory = 8, DefaultStrategy = 0;
    const string Version = "1.2.11";

    /// <summary>The library's own stream record.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Stream
    {
        public byte* Input;
        public uint InputLeft;
        public CULong InputTotal;
        public byte* Output;
        public uint OutputLeft;
        public CULong OutputTotal;
        public nint Message, State, Allocate, Free, Opaque;
        public int DataType;
        public CULong Check, Reserved;
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int deflateInit2_(Stream* stream, int level, int method, int windowBits, int memory, int strategy, string version, int size);

    [LibraryImport(Library)]
    private static partial int deflate(Stream* stream, int flush);

    [LibraryImport(Library)]
    private static partial int deflateEnd(Stream* stream);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int inflateInit2_(Stream* stream, int windowBits, string version, int size);

    [LibraryImport(Library)]
    private static partial int inflate(Stream* stream, int flush);

    [LibraryImport(Library)]
    private static partial int inflateEnd(Stream* stream);
}
