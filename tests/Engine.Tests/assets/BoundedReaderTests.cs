/*
 * Checks that BoundedReader gives back what BoundedWriter wrote, and that short or false data ends
 * in an InvalidDataException. Everything and ReadEverything are a pair: their calls must match in
 * kind and order, so a value added to one belongs in the other too.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public class BoundedReaderTests
{
    static byte[] Everything()
    {
        var part = new BoundedWriter();
        part.Text("inner");
        var writer = new BoundedWriter();
        writer.Text("名字");
        writer.Text(null);
        // The repeated text and the null between the two cover a text that was written before and
        // one that is absent.
        writer.Text("名字");
        // Covers zero, both signs, small and larger values and the two ends of the int range.
        foreach (int number in (int[])[0, -1, 63, -64, 300, int.MaxValue, int.MinValue]) writer.Int(number);
        writer.Value(new Vector3(1, 2, 3));
        writer.Values<float>([0.5f, -2]);
        writer.Part(part);
        writer.Bool(true);
        return writer.ToArray();
    }

    static void ReadEverything(byte[] bytes)
    {
        var reader = new BoundedReader(bytes, "test.ebon3d");
        Assert.Equal("名字", reader.Text());
        Assert.Null(reader.OptionalText());
        Assert.Equal("名字", reader.Text());
        foreach (int number in (int[])[0, -1, 63, -64, 300, int.MaxValue, int.MinValue]) Assert.Equal(number, reader.Int());
        Assert.Equal(new Vector3(1, 2, 3), reader.Value<Vector3>());
        Assert.Equal([0.5f, -2], reader.Values<float>());
        Assert.Equal("inner", reader.Part().Text());
        Assert.True(reader.Bool());
        // Nothing may be left over, so a read that takes too few bytes fails even if its value was
        // right.
        Assert.Equal(0, reader.Left);
    }

    [Fact]
    public void What_was_written_is_read_by_the_same_calls() => ReadEverything(Everything());

    [Fact]
    public void Truncated_data_is_an_error_that_names_the_file()
    {
        byte[] whole = Everything();
        // Cuts at each possible length, so the data also ends in the middle of a value.
        for (int length = 0; length < whole.Length; length++)
            Assert.Contains("test.ebon3d", Assert.Throws<InvalidDataException>(() => ReadEverything(whole[..length])).Message);
    }

    [Fact]
    public void A_count_larger_than_the_data_causes_no_large_allocation()
    {
        byte[] hostile = [0, 0xff, 0xff, 0xff, 0xff, 0x07, 1, 2, 3];
        long before = GC.GetAllocatedBytesForCurrentThread();
        // Nine bytes cannot hold even one 16-byte Vector4, so the count has to be checked against
        // the remaining data before the array is created.
        Assert.Throws<InvalidDataException>(() => new BoundedReader(hostile, "x").Values<Vector4>());
        // The allowance covers the reader, the exception and its message.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }
}
