/*
 * Checks Compressor, whose Deflate and Inflate write into buffers the caller supplies and return
 * the number of bytes written, or -1 on failure. The Deflated helper makes a stream of the exact
 * size, which the tests then restore, cut short, pad or damage. ZLibStream serves as an
 * independent reader, so an error shared by both directions of Compressor would still show.
 */
using System.IO.Compression;
using System.Text;

namespace Travix.Tests;

public class CompressorTests
{
    static readonly byte[] Plain = Encoding.UTF8.GetBytes(string.Concat(Enumerable.Range(0, 500).Select(n => $"line {n * n}\n")));

    [Fact]
    public void A_stream_and_a_buffer_of_the_exact_size_restore_the_data()
    {
        byte[] stream = Deflated(Plain);
        byte[] back = new byte[Plain.Length];
        Assert.Equal(Plain.Length, Compressor.Inflate(stream, back));
        Assert.Equal(Plain, back);

        using var reader = new ZLibStream(new MemoryStream(stream), CompressionMode.Decompress);
        var read = new MemoryStream();
        reader.CopyTo(read);
        Assert.Equal(Plain, read.ToArray());
    }

    [Fact]
    public void Nothing_is_written_beyond_the_capacity()
    {
        int needed = Deflated(Plain).Length;
        byte[] room = new byte[needed + 16];
        // One byte short must fail. The 17 bytes past the allowed span (16 spare and the one
        // withheld) must still be zero.
        Assert.Equal(-1, Compressor.Deflate(room.AsSpan(0, needed - 1), Plain));
        Assert.All(room[(needed - 1)..], b => Assert.Equal(0, b));
        Assert.Equal(needed, Compressor.Deflate(room.AsSpan(0, needed), Plain));

        byte[] back = new byte[Plain.Length + 4];
        // Here room holds the stream and 16 spare zero bytes, so Inflate must find the end of the
        // stream by itself.
        Assert.Equal(-1, Compressor.Inflate(room, back.AsSpan(0, Plain.Length - 1)));
        Assert.Equal(Plain.Length, Compressor.Inflate(room, back));
        Assert.Equal(new byte[4], back[^4..]);
    }

    [Fact]
    public void Empty_data_round_trips()
    {
        byte[] stream = Deflated([]);
        Assert.Equal(0, Compressor.Inflate(stream, []));
        Assert.Equal(0, Compressor.Inflate(stream, new byte[4]));
        Assert.Equal(-1, Compressor.Deflate([], []));
        Assert.Equal(-1, Compressor.Inflate([], new byte[4]));
    }

    [Fact]
    public void Corrupt_and_truncated_streams_are_rejected_and_trailing_padding_is_ignored()
    {
        byte[] stream = Deflated(Plain);
        byte[] back = new byte[Plain.Length + 100];
        Assert.Equal(Plain.Length, Compressor.Inflate([.. stream, .. new byte[64]], back));

        for (int length = 0; length < stream.Length; length++)
            Assert.Equal(-1, Compressor.Inflate(stream.AsSpan(0, length), back));

        // 0x783F is 31 * 993, so the header's check passes and the dictionary bit alone causes the
        // refusal.
        Assert.Equal(-1, Compressor.Inflate([0x78, 0x3F, .. stream[2..]], back)); // asks for a dictionary
        // The last byte belongs to the stream's checksum: the data still unpacks, but the sum no
        // longer matches.
        stream[^1] ^= 1;
        Assert.Equal(-1, Compressor.Inflate(stream, back));
    }

    [Fact]
    public void Compression_and_decompression_allocate_no_data_sized_buffer()
    {
        byte[] stream = Deflated(Plain);
        byte[] back = new byte[Plain.Length];
        // A first pass takes the one-time costs, such as JIT compilation, out of the measurement.
        Compressor.Deflate(stream, Plain);
        Compressor.Inflate(stream, back);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Compressor.Deflate(stream, Plain);
        Compressor.Inflate(stream, back);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2000);
    }

    static byte[] Deflated(byte[] plain)
    {
        byte[] room = new byte[plain.Length + 64];
        int length = Compressor.Deflate(room, plain);
        Assert.InRange(length, 1, room.Length);
        return room[..length];
    }
}
