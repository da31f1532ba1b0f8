/*
 * Converts a small record to and from protobuf wire format by hand, without a generated message
 * class. ToBytes and Parse have to agree on the field numbers 1, 2, 3, 6 and 9 and on each field's
 * type, so a change to one needs the same change in the other.
 */
using Client.World;
using Google.Protobuf;
using static Google.Protobuf.WireFormat;

namespace Client.Diag;

/// <summary>The message inside a <see cref="TestObject"/>. The date travels as ticks.</summary>
sealed class InnerObject
{
    public string? Attr1 { get; set; }
    public DateTime Attr2 { get; set; }
    public bool Attr3 { get; set; }
    public byte Attr4 { get; set; }
    public sbyte Attr5 { get; set; }

    public byte[] ToBytes()
    {
        var writer = new RecordWriter();
        writer.Write(1, Attr1);
        writer.WriteVarint(2, Attr2.Ticks);
        writer.Write(3, Attr3 ? 1 : 0);
        writer.Write(6, Attr4);
        writer.Write(9, Attr5);
        return writer.ToArray();
    }

    public static InnerObject Parse(byte[] bytes)
    {
        // Fields absent from the input keep their defaults, for example null for Attr1; if a field
        // is repeated, the last value wins.
        var message = new InnerObject();
        var input = new CodedInputStream(bytes);
        // ReadTag returns 0 at the end of the input.
        while (input.ReadTag() is var tag and not 0)
            switch (GetTagFieldNumber(tag))
            {
                case 1: message.Attr1 = input.ReadString(); break;
                // Ticks carry no DateTimeKind, so the parsed date is Unspecified.
                case 2: message.Attr2 = new(input.ReadInt64()); break;
                case 3: message.Attr3 = input.ReadBool(); break;
                case 6: message.Attr4 = (byte)input.ReadInt32(); break;
                case 9: message.Attr5 = (sbyte)input.ReadInt32(); break;
                // Consumes the value of an unknown field, so the next read starts at a tag.
                default: input.SkipLastField(); break;
            }
        return message;
    }

    public override string ToString() => string.Join("\r\n",
        "{", $"      Attr1: \"{Attr1}\",", $"      Attr2: \"{Attr2:yyyy-MM-dd}\",", $"      Attr3: {Attr3},", $"      Attr4: {Attr4},",
            $"      Attr5: {Attr5}", "   }");
}
