/*
 * Turns a tree of placed models into nested protobuf messages and back. ToBytes writes a record
 * through a RecordWriter and calls itself for each child, whose bytes become one field 19 of the
 * parent. Parse mirrors this: its private overload reads one record and calls itself for each
 * field 19, counting the depth. Writer and reader share nothing but the field numbers 1 to 20 and
 * their wire types, so they have to change together.
 */
using Google.Protobuf;
using static Google.Protobuf.WireFormat;

namespace Client.World;

/// <summary>A model placed in a scene, with its children, as a protobuf message. Nothing here uses it: it is kept for older games.</summary>
public sealed class SceneModelInfoProto
{
    /// <summary>
    /// The root has depth 0, so 100 levels of children below it are accepted and a record at depth
    /// 101 throws. The limit keeps deeply nested input from exhausting the stack, since each level
    /// is a recursive call.
    /// </summary>
    const int MaxDepth = 100;

    public string? name { get; set; }
    public string? type { get; set; }
    public float px { get; set; }
    public float py { get; set; }
    public float pz { get; set; }
    public float rw { get; set; }
    public float rx { get; set; }
    public float ry { get; set; }
    public float rz { get; set; }
    public float sx { get; set; }
    public float sy { get; set; }
    public float sz { get; set; }
    public string? mat { get; set; }
    // The lightmap's index, and the scale and offset of the model's UVs in it.
    public int lmindex { get; set; }
    public float loffsetx { get; set; }
    public float loffsety { get; set; }
    public float loffsetz { get; set; }
    public float loffsetw { get; set; }
    public List<SceneModelInfoProto> sceneModelInfoList { get; set; } = [];
    public int layer { get; set; }

    public byte[] ToBytes()
    {
        var writer = new RecordWriter();
        writer.Write(1, name);
        writer.Write(2, type);
        // The ten floats fill fields 3 to 12 by their position in this call: px is 3, rw is 6 and
        // sx is 10. Reordering or inserting an argument changes the format.
        writer.WriteFloats(3, px, py, pz, rw, rx, ry, rz, sx, sy, sz);
        writer.Write(13, mat);
        // Index 0 is left out like any zero and reads back as 0, so the bytes do not tell it from
        // an index that was never set.
        writer.Write(14, lmindex);
        writer.WriteFloats(15, loffsetx, loffsety, loffsetz, loffsetw);
        // A child is serialized completely before it is added, because its length stands in front
        // of its bytes. Children keep their list order, and one with only default values is still
        // written, with length 0.
        foreach (var child in sceneModelInfoList) writer.WriteMessage(19, child.ToBytes());
        writer.Write(20, layer);
        return writer.ToArray();
    }

    /// <summary>Skips unknown fields and throws on damaged bytes.</summary>
    public static SceneModelInfoProto Parse(byte[] bytes) => Parse(ByteString.CopyFrom(bytes), 0);

    static SceneModelInfoProto Parse(ByteString bytes, int depth)
    {
        if (depth > MaxDepth) throw new InvalidDataException($"scene models are nested more than {MaxDepth} deep");
        var record = new SceneModelInfoProto();
        // Each record has its own input over just its own bytes, so the depth has to be passed
        // along as an argument.
        var input = bytes.CreateCodedInput();
        while (input.ReadTag() is var tag and not 0)
            switch (GetTagFieldNumber(tag), GetTagWireType(tag))
            {
                case (1, WireType.LengthDelimited): record.name = input.ReadString(); break;
                case (2, WireType.LengthDelimited): record.type = input.ReadString(); break;
                case (3, WireType.Fixed32): record.px = input.ReadFloat(); break;
                case (4, WireType.Fixed32): record.py = input.ReadFloat(); break;
                case (5, WireType.Fixed32): record.pz = input.ReadFloat(); break;
                case (6, WireType.Fixed32): record.rw = input.ReadFloat(); break;
                case (7, WireType.Fixed32): record.rx = input.ReadFloat(); break;
                case (8, WireType.Fixed32): record.ry = input.ReadFloat(); break;
                case (9, WireType.Fixed32): record.rz = input.ReadFloat(); break;
                case (10, WireType.Fixed32): record.sx = input.ReadFloat(); break;
                case (11, WireType.Fixed32): record.sy = input.ReadFloat(); break;
                case (12, WireType.Fixed32): record.sz = input.ReadFloat(); break;
                case (13, WireType.LengthDelimited): record.mat = input.ReadString(); break;
                case (14, WireType.Varint): record.lmindex = input.ReadInt32(); break;
                case (15, WireType.Fixed32): record.loffsetx = input.ReadFloat(); break;
                case (16, WireType.Fixed32): record.loffsety = input.ReadFloat(); break;
                case (17, WireType.Fixed32): record.loffsetz = input.ReadFloat(); break;
                case (18, WireType.Fixed32): record.loffsetw = input.ReadFloat(); break;
                // ReadBytes takes exactly the child's bytes, so the child's loop ends where they
                // end and this loop goes on with the parent's next field.
                case (19, WireType.LengthDelimited): record.sceneModelInfoList.Add(Parse(input.ReadBytes(), depth + 1)); break;
                case (20, WireType.Varint): record.layer = input.ReadInt32(); break;
                default: input.SkipLastField(); break;
            }
        return record;
    }
}
