using Google.Protobuf;

namespace Client.World;

/// <summary>The transform of one component of a 2D map: world position, rotation quaternion and local scale.</summary>
sealed class PrefabTransformInfoProto
{
    /// <summary>Part of the format; the client does not use it.</summary>
    public int hashkey;
    /// <summary>Names the component's bundle and the placed object.</summary>
    public string name = "";
    public float px, py, pz, rw, rx, ry, rz, sx, sy, sz;

    /// <summary>Reads protobuf's encoding of a repeated field 1. Throws <see cref="InvalidProtocolBufferException"/> for damaged data.</summary>
    public static List<PrefabTransformInfoProto> ReadList(byte[] bytes)
    {
        var records = new List<PrefabTransformInfoProto>();
        var input = new CodedInputStream(bytes);
        while (input.ReadTag() is not 0 and var tag)
        {
            if (tag == WireFormat.MakeTag(1, WireFormat.WireType.LengthDelimited)) records.Add(Read(input.ReadBytes().CreateCodedInput()));
            else input.SkipLastField();
        }
        return records;
    }

    static PrefabTransformInfoProto Read(CodedInputStream input)
    {
        const WireFormat.WireType Float = WireFormat.WireType.Fixed32;
        var record = new PrefabTransformInfoProto();
        while (input.ReadTag() is not 0 and var tag)
        {
            switch (WireFormat.GetTagFieldNumber(tag), WireFormat.GetTagWireType(tag))
            {
                case (1, WireFormat.WireType.Varint): record.hashkey = input.ReadInt32(); break;
                case (2, WireFormat.WireType.LengthDelimited): record.name = input.ReadString(); break;
                case (3, Float): record.px = input.ReadFloat(); break;
                case (4, Float): record.py = input.ReadFloat(); break;
                case (5, Float): record.pz = input.ReadFloat(); break;
                case (6, Float): record.rw = input.ReadFloat(); break;
                case (7, Float): record.rx = input.ReadFloat(); break;
                case (8, Float): record.ry = input.ReadFloat(); break;
                case (9, Float): record.rz = input.ReadFloat(); break;
                case (10, Float): record.sx = input.ReadFloat(); break;
                case (11, Float): record.sy = input.ReadFloat(); break;
                case (12, Float): record.sz = input.ReadFloat(); break;
                default: input.SkipLastField(); break;
            }
        }
        return record;
    }
}
