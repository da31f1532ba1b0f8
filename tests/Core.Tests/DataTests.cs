/*
 * Pins down the byte-level helpers that other code builds on: compression, hashing, JSON, the
 * stream reader and the conversion of structs to bytes. The tests share no state; each builds its
 * input in memory and checks results at the edges, such as buffers one byte too small, cut-off
 * text and reads past the end.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Client.Core;

namespace Core.Tests;

public class DataTests
{
    [Fact]
    public void Inflate_returns_the_capacity_and_rejects_a_truncated_stream()
    {
        // Runs of 50 equal bytes, with values from 0 to 99, compress well, so the stream fills
        // only the first part of its array.
        byte[] plain = [.. Enumerable.Range(0, 5000).Select(i => (byte)(i / 50))], stream = new byte[5000];
        int length = DataDeflate.Deflate(stream, stream.Length, plain, plain.Length);

        // The nines show which bytes Inflate writes: the last hundred must survive, although the
        // return value is 5100 and not the 5000 bytes unpacked.
        byte[] exact = new byte[5000], larger = [.. Enumerable.Repeat((byte)9, 5100)];
        Assert.Equal(5000, DataDeflate.Inflate(stream, length, exact, exact.Length));
        Assert.Equal(plain, exact);
        Assert.Equal(5100, DataDeflate.Inflate(stream, stream.Length, larger, larger.Length)); // zeros follow the stream
        Assert.Equal([.. plain, .. Enumerable.Repeat((byte)9, 100)], larger);

        // One byte too few, in the output or in the stream, is enough to fail. DataConvert returns
        // the same -1 as an unsigned number.
        Assert.Equal(-1, DataDeflate.Inflate(stream, length, exact, 4999));
        Assert.Equal(-1, DataDeflate.Inflate(stream, length - 1, exact, 5000));
        Assert.Equal(-1, DataDeflate.Deflate(stream, length - 1, plain, plain.Length));
        Assert.Equal(uint.MaxValue, DataConvert.Deflate(stream, length - 1, plain, plain.Length));
    }

    [Fact]
    public void Hashes_mix_the_lowest_byte_first_and_skip_null_objects()
    {
        int hash = HashUtil.InitHashValue(), bytes = hash, none = hash;
        HashUtil.HashCode(ref hash, unchecked((int)0x80020304));
        // Each step is hash * 33 + byte, starting from 5381. The last byte, 0x80, must be added as
        // 128 and not as a negative number.
        foreach (byte part in (byte[])[0x04, 0x03, 0x02, 0x80]) bytes = bytes * 33 + part;
        HashUtil.HashCode(ref none, (object?)null);
        Assert.Equal(bytes, hash);
        Assert.Equal(5381, none);
    }

    [Fact]
    public void Json_maps_members_by_exact_name_and_refuses_damaged_text()
    {
        Assert.Equal(7, JsonHelper.ToObject<EngineInfo>("""{"other":[1],"EngineVersion":7}""")!.EngineVersion);
        // A name that differs only in case is passed over like an unknown one, so the member keeps
        // its 0.
        Assert.Equal(0, JsonHelper.ToObject<EngineInfo>("""{"engineversion":7}""")!.EngineVersion);
        Assert.Equal("{\n  \"EngineVersion\": 7\n}", JsonHelper.ToJson(new EngineInfo { EngineVersion = 7 }));
        Assert.Null(JsonHelper.ToObject<EngineInfo>(""));
        Assert.Throws<JsonException>(() => JsonHelper.ToObject<EngineInfo>("""{"EngineVersion":"""));

        var tree = JsonHelper.ToObject("""{"a":null}""");
        // A key whose value is null still counts as present; an array or a missing tree has no
        // keys.
        Assert.True(JsonHelper.JsonDataContainsKey(tree, "a"));
        Assert.False(JsonHelper.JsonDataContainsKey(JsonHelper.ToObject("[1]"), "a"));
        Assert.False(JsonHelper.JsonDataContainsKey(null, "a"));
    }

    [Fact]
    public void The_reader_takes_values_in_order_and_stops_at_the_logical_end()
    {
        // In order: a text of length 1, a text of length 0, two rows of three bytes, the float 1
        // in four bytes, then 7, 8 and 9. The limit of 21 cuts off the 9.
        byte[] data = [1, 0, 0, 0, 0x41, 0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 0, 0, 0x80, 0x3F, 7, 8, 9];
        var reader = new YReadStream(new MemoryStream(data), 21);
        Assert.Equal((5u, "A"), (reader.Read(out string? text), text));
        Assert.Equal((4u, null), (reader.Read(out text), text));
        byte[][] rows = [new byte[3], new byte[3]];
        Assert.Equal(6u, reader.Read(rows, 2, 3));
        Assert.Equal([4, 5, 6], rows[1]);
        Assert.Equal((4u, 1f), (reader.Read(out float number), number));
        Assert.Equal(2u, reader.Read(rows, 2, 3));
        // Only two bytes were left, so the row keeps its earlier third byte, 3.
        Assert.Equal([7, 8, 3], rows[0]);
        reader.Seek(100);
        Assert.Throws<EndOfStreamException>(() => reader.Read(out int _));
    }

    /// <summary>
    /// In turn: an incomplete length field, a length with all bits set, the largest signed length,
    /// and a length of 2 with one byte behind it.
    /// </summary>
    [Theory]
    [InlineData("01 02 03")]
    [InlineData("FF FF FF FF 41")]
    [InlineData("FF FF FF 7F 41")]
    [InlineData("02 00 00 00 41")]
    public void A_truncated_string_throws_once_and_consumes_the_rest(string hex)
    {
        byte[] data = Convert.FromHexString(hex.Replace(" ", ""));
        var reader = new YReadStream(new MemoryStream(data), (uint)data.Length);
        Assert.Throws<EndOfStreamException>(() => reader.Read(out string? _));
        Assert.Equal(0u, reader.GetSpace());
    }

    struct Header { public uint FourCc, Version, Length; }

    [Fact]
    public void Header_structs_are_stored_in_declaration_order()
    {
        byte[] bytes = StructOperateHelper.StructToBytes(new Header { FourCc = 1, Version = 0x0203, Length = 4 });
        Assert.Equal([1, 0, 0, 0, 3, 2, 0, 0, 4, 0, 0, 0], bytes);
        Assert.Equal(0x0203u, StructOperateHelper.ByteToStruct<Header>(bytes)!.Value.Version);
        // Eleven bytes are one too few for the three 32-bit fields, which gives null and no
        // exception.
        Assert.Null(StructOperateHelper.ByteToStruct<Header>(bytes.AsSpan(1)));
    }
}
