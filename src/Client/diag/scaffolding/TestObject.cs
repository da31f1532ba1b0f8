/*
 * Writes one sample record in the protobuf wire format by hand and reads it back, without a
 * generated message class. ToBytes emits the fields under numbers 1 to 9 and Parse switches on the
 * same numbers, so the two must change together. ToString renders the result for the log and
 * leaves out a null list or nested object.
 */
using System.Text;
using Client.World;
using Google.Protobuf;
using static Google.Protobuf.WireFormat;

namespace Client.Diag;

/// <summary>The sample message of <see cref="ProtolBufTest"/>. Fields are numbered from 1 in this order; the decimal travels as text.</summary>
sealed class TestObject
{
    public string? StringAttr1 { get; set; }
    public string? StringAttr2 { get; set; }
    public int IntAttr { get; set; }
    public long LongAttr { get; set; }
    public decimal DecimalAttr { get; set; }
    public float FloatAttr { get; set; }
    public int[]? ArrayAttr { get; set; }
    public List<string>? ListAttr { get; set; }
    public InnerObject? EmbeddedAttr { get; set; }

    public byte[] ToBytes()
    {
        var writer = new RecordWriter();
        writer.Write(1, StringAttr1);
        writer.Write(2, StringAttr2);
        writer.Write(3, IntAttr);
        writer.WriteVarint(4, LongAttr);
        // Formats with the current culture, as decimal.Parse reads it in Parse, so both sides must
        // run under the same one.
        writer.Write(5, DecimalAttr.ToString());
        writer.WriteFloats(6, FloatAttr);
        // Each item gets its own tag 7 instead of one packed block. An empty array writes nothing
        // and so comes back as null.
        foreach (int item in ArrayAttr ?? []) writer.WriteVarint(7, item);
        foreach (string item in ListAttr ?? []) writer.Write(8, item);
        if (EmbeddedAttr is not null) writer.WriteMessage(9, EmbeddedAttr.ToBytes());
        return writer.ToArray();
    }

    public static TestObject Parse(byte[] bytes)
    {
        var message = new TestObject();
        var input = new CodedInputStream(bytes);
        // ReadTag gives 0 at the end of the input. Other tags hold the field number above three
        // wire-type bits: 24 is 3 << 3 with type 0, so it selects case 3.
        while (input.ReadTag() is var tag and not 0)
            switch (GetTagFieldNumber(tag))
            {
                case 1: message.StringAttr1 = input.ReadString(); break;
                case 2: message.StringAttr2 = input.ReadString(); break;
                case 3: message.IntAttr = input.ReadInt32(); break;
                case 4: message.LongAttr = input.ReadInt64(); break;
                case 5: message.DecimalAttr = decimal.Parse(input.ReadString()); break;
                case 6: message.FloatAttr = input.ReadFloat(); break;
                // One item arrives per tag, so 600, -9, 0 takes three passes, each copying the
                // array into a longer one.
                case 7: message.ArrayAttr = [.. message.ArrayAttr ?? [], input.ReadInt32()]; break;
                case 8: (message.ListAttr ??= []).Add(input.ReadString()); break;
                case 9: message.EmbeddedAttr = InnerObject.Parse(input.ReadBytes().ToByteArray()); break;
                // Steps over the value of an unknown field, so that the next ReadTag starts at a
                // tag.
                default: input.SkipLastField(); break;
            }
        return message;
    }

    public override string ToString()
    {
        var text = new StringBuilder("TestObject {\r\n")
            .Append($"   StringAttr1: \"{StringAttr1}\",\r\n")
            .Append($"   StringAttr2: \"{StringAttr2}\",\r\n")
            .Append($"   IntAttr: {IntAttr},\r\n")
            .Append($"   LongAttr: {LongAttr},\r\n")
            .Append($"   DecimalAttr: {DecimalAttr},\r\n")
            .Append($"   FloatAttr: {FloatAttr},\r\n");
        if (ArrayAttr is not null) text.Append($"   ArrayAttr: [ {string.Join(", ", ArrayAttr)} ],\r\n");
        if (ListAttr is not null) text.Append($"   ListAttr: [ {string.Join(", ", ListAttr.Select(static item => $"\"{item}\""))} ],\r\n");
        if (EmbeddedAttr is not null) text.Append($"   EmbeddedAttr: {EmbeddedAttr}\r\n");
        return text.Append('}').ToString();
    }
}
