/*
 * Turns a flat record of a model's name, position, rotation, scale and dependency kinds into a
 * protobuf message and back. ToBytes writes the values through a RecordWriter, and Parse reads tag
 * after tag into a new record. The two agree only through the field numbers 1 to 12 and their wire
 * types, so a change in one needs the same change in the other, and bytes stored earlier would no
 * longer match. Zeros and nulls that were left out come back as the defaults of the new record.
 */
using Google.Protobuf;
using static Google.Protobuf.WireFormat;

namespace Client.World;

/// <summary>The earlier, flat form of <see cref="SceneModelInfoProto"/>, kept for older games.</summary>
public sealed class SceneModelInfo
{
    public string? modelName { get; set; }
    public float modelPosition_x { get; set; }
    public float modelPosition_y { get; set; }
    public float modelPosition_z { get; set; }
    public float modelRotation_w { get; set; }
    public float modelRotation_x { get; set; }
    public float modelRotation_y { get; set; }
    public float modelRotation_z { get; set; }
    public float modelScale_x { get; set; }
    public float modelScale_y { get; set; }
    public float modelScale_z { get; set; }
    /// <summary>The kinds of resources that the model depends on.</summary>
    public List<string> modelDependType { get; set; } = [];

    public byte[] ToBytes()
    {
        var writer = new RecordWriter();
        writer.Write(1, modelName);
        writer.WriteFloats(2, modelPosition_x, modelPosition_y, modelPosition_z);
        // The rotation starts with w, in field 5; x, y and z follow in 6 to 8.
        writer.WriteFloats(5, modelRotation_w, modelRotation_x, modelRotation_y, modelRotation_z);
        writer.WriteFloats(9, modelScale_x, modelScale_y, modelScale_z);
        // Each kind gets its own tag 12, in list order. A null item is dropped, so the list can
        // come back shorter.
        foreach (string kind in modelDependType) writer.Write(12, kind);
        return writer.ToArray();
    }

    /// <summary>Skips unknown fields and throws on damaged bytes.</summary>
    public static SceneModelInfo Parse(byte[] bytes)
    {
        var record = new SceneModelInfo();
        var input = new CodedInputStream(bytes);
        // ReadTag returns 0 at the end of the input, which ends the loop.
        while (input.ReadTag() is var tag and not 0)
            switch (GetTagFieldNumber(tag), GetTagWireType(tag))
            {
                // Number and wire type must both match: a field 2 that arrives as a varint falls
                // to the default case and is skipped. If a single field occurs twice, the later
                // value wins.
                case (1, WireType.LengthDelimited): record.modelName = input.ReadString(); break;
                case (2, WireType.Fixed32): record.modelPosition_x = input.ReadFloat(); break;
                case (3, WireType.Fixed32): record.modelPosition_y = input.ReadFloat(); break;
                case (4, WireType.Fixed32): record.modelPosition_z = input.ReadFloat(); break;
                case (5, WireType.Fixed32): record.modelRotation_w = input.ReadFloat(); break;
                case (6, WireType.Fixed32): record.modelRotation_x = input.ReadFloat(); break;
                case (7, WireType.Fixed32): record.modelRotation_y = input.ReadFloat(); break;
                case (8, WireType.Fixed32): record.modelRotation_z = input.ReadFloat(); break;
                case (9, WireType.Fixed32): record.modelScale_x = input.ReadFloat(); break;
                case (10, WireType.Fixed32): record.modelScale_y = input.ReadFloat(); break;
                case (11, WireType.Fixed32): record.modelScale_z = input.ReadFloat(); break;
                case (12, WireType.LengthDelimited): record.modelDependType.Add(input.ReadString()); break;
                default: input.SkipLastField(); break;
            }
        return record;
    }
}
