/*
 * Builds one protobuf message in memory for SceneModelInfo and SceneModelInfoProto. Each write
 * call appends a tag and a value to a coded stream, so fields appear in the order of the calls,
 * and ToArray returns the bytes.
 */
using Google.Protobuf;

namespace Client.World;

/// <summary>Writes the fields of a protobuf message. Zeros and absent values are left out.</summary>
sealed class RecordWriter
{
    readonly MemoryStream bytes = new();
    readonly CodedOutputStream output;

    public RecordWriter() => output = new CodedOutputStream(bytes, bufferSize: 256);

    public void Write(int field, string? value)
    {
        // Only null is left out. An empty string is written with length 0 and reads back as empty,
        // not as null.
        if (value is null) return;
        output.WriteTag(field, WireFormat.WireType.LengthDelimited);
        output.WriteString(value);
    }

    public void Write(int field, int value)
    {
        if (value == 0) return;
        output.WriteTag(field, WireFormat.WireType.Varint);
        output.WriteInt32(value);
    }

    /// <summary>Writes zeros too, as the items of a repeated field need.</summary>
    public void WriteVarint(int field, long value)
    {
        output.WriteTag(field, WireFormat.WireType.Varint);
        output.WriteInt64(value);
    }

    /// <summary>Floats in consecutive fields.</summary>
    public void WriteFloats(int firstField, params ReadOnlySpan<float> values)
    {
        for (int i = 0; i < values.Length; i++)
        {
            // A skipped zero still uses up its number: firstField 2 with the values 1, 0, 3 writes
            // fields 2 and 4.
            if (values[i] == 0) continue;
            output.WriteTag(firstField + i, WireFormat.WireType.Fixed32);
            output.WriteFloat(values[i]);
        }
    }

    public void WriteMessage(int field, byte[] message)
    {
        output.WriteTag(field, WireFormat.WireType.LengthDelimited);
        output.WriteBytes(ByteString.CopyFrom(message));
    }

    public byte[] ToArray()
    {
        // The coded stream holds bytes back in its own buffer, so without the flush the array
        // would lack the end of the message.
        output.Flush();
        return bytes.ToArray();
    }
}
