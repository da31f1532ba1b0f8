using BenchmarkDotNet.Attributes;
using Client.Net;
using Client.Script;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Scripting;

namespace Bench;

/// <summary>
/// A message of ten fields, written and read by scripts, beside the same message in Google.Protobuf, written and read by
/// native code, to which no script's call is added. Each script loops 10,000 times; times are per message.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class MessageBenchmark
{
    const int Messages = 10_000;
    const string Format = "LiifhCCIis16";
    readonly PlayerMoved player = new()
    {
        Id = 900719925474, X = 1200, Y = -340, Speed = 5.5f, Angle = 270, Level = 77, Mount = 3, Health = 123456, Scene = 1001, Name = "Wanderer",
    };
    readonly byte[] buffer = new byte[1024];
    LuaFunction write = null!, read = null!;
    byte[] written = null!;

    [GlobalSetup]
    public void Open()
    {
        var scripts = LuaScriptMgr.Instance;
        LuaClasses.Pending.Single(c => c.Name == "Protocal").Register!(scripts.GetL());
        scripts.DoString($"""
            local begin, write, read = Protocal.WriteBegin, Protocal.WriteFMT, Protocal.ReadFMT
            function write_messages()
              for i = 1, {Messages} do
                begin(701)
                write('{Format}', 900719925474, 1200, -340, 5.5, 270, 77, 3, 123456, 1001, 'Wanderer')
              end
            end
            function read_messages()
              for i = 1, {Messages} do
                Protocal.g_read_msg_length = 4
                local id, x, y, speed, angle, level, mount, health, scene, name = read('{Format}')
              end
            end
            """);
        (write, read) = (scripts.GetLuaFunction("write_messages"), scripts.GetLuaFunction("read_messages"));
        write.Call();
        Protocal.Receive(Protocal.g_write_msg.AsSpan(0, Protocal.g_cur_write_length));
        written = player.ToByteArray();
    }

    [GlobalCleanup]
    public void Close() => LuaScriptMgr.Instance.Destroy();

    [Benchmark(OperationsPerInvoke = Messages)] public void Write() => write.Call();
    [Benchmark(OperationsPerInvoke = Messages)] public void Read() => read.Call();

    [Benchmark(OperationsPerInvoke = Messages)]
    public void WriteProtobuf()
    {
        for (int i = 0; i < Messages; i++) player.WriteTo(buffer.AsSpan(0, player.CalculateSize()));
    }

    [Benchmark(OperationsPerInvoke = Messages)]
    public void ReadProtobuf()
    {
        for (int i = 0; i < Messages; i++) PlayerMoved.Parser.ParseFrom(written);
    }
}

/// <summary>The message as the compiler of protobuf writes its classes.</summary>
sealed class PlayerMoved : IMessage<PlayerMoved>, IBufferMessage
{
    public static readonly MessageParser<PlayerMoved> Parser = new(static () => new());

    public ulong Id;
    public int X, Y, Angle, Scene;
    public float Speed;
    public uint Level, Mount, Health;
    public string Name = "";

    public void InternalWriteTo(ref WriteContext output)
    {
        if (Id != 0) { output.WriteRawTag(8); output.WriteUInt64(Id); }
        if (X != 0) { output.WriteRawTag(16); output.WriteSInt32(X); }
        if (Y != 0) { output.WriteRawTag(24); output.WriteSInt32(Y); }
        if (Speed != 0) { output.WriteRawTag(37); output.WriteFloat(Speed); }
        if (Angle != 0) { output.WriteRawTag(40); output.WriteSInt32(Angle); }
        if (Level != 0) { output.WriteRawTag(48); output.WriteUInt32(Level); }
        if (Mount != 0) { output.WriteRawTag(56); output.WriteUInt32(Mount); }
        if (Health != 0) { output.WriteRawTag(64); output.WriteUInt32(Health); }
        if (Scene != 0) { output.WriteRawTag(72); output.WriteSInt32(Scene); }
        if (Name.Length != 0) { output.WriteRawTag(82); output.WriteString(Name); }
    }

    public int CalculateSize()
    {
        int size = 0;
        if (Id != 0) size += 1 + CodedOutputStream.ComputeUInt64Size(Id);
        if (X != 0) size += 1 + CodedOutputStream.ComputeSInt32Size(X);
        if (Y != 0) size += 1 + CodedOutputStream.ComputeSInt32Size(Y);
        if (Speed != 0) size += 1 + 4;
        if (Angle != 0) size += 1 + CodedOutputStream.ComputeSInt32Size(Angle);
        if (Level != 0) size += 1 + CodedOutputStream.ComputeUInt32Size(Level);
        if (Mount != 0) size += 1 + CodedOutputStream.ComputeUInt32Size(Mount);
        if (Health != 0) size += 1 + CodedOutputStream.ComputeUInt32Size(Health);
        if (Scene != 0) size += 1 + CodedOutputStream.ComputeSInt32Size(Scene);
        if (Name.Length != 0) size += 1 + CodedOutputStream.ComputeStringSize(Name);
        return size;
    }

    public void InternalMergeFrom(ref ParseContext input)
    {
        while (input.ReadTag() is not 0 and var tag)
            switch (tag)
            {
                case 8: Id = input.ReadUInt64(); break;
                case 16: X = input.ReadSInt32(); break;
                case 24: Y = input.ReadSInt32(); break;
                case 37: Speed = input.ReadFloat(); break;
                case 40: Angle = input.ReadSInt32(); break;
                case 48: Level = input.ReadUInt32(); break;
                case 56: Mount = input.ReadUInt32(); break;
                case 64: Health = input.ReadUInt32(); break;
                case 72: Scene = input.ReadSInt32(); break;
                case 82: Name = input.ReadString(); break;
                default: throw new InvalidDataException($"tag {tag}");
            }
    }

    // The parser and the writer use the forms above.
    public void MergeFrom(CodedInputStream input) => input.ReadRawMessage(this);
    public void WriteTo(CodedOutputStream output) => output.WriteRawMessage(this);
    public MessageDescriptor Descriptor => throw new NotSupportedException();
    public void MergeFrom(PlayerMoved message) => throw new NotSupportedException();
    public PlayerMoved Clone() => throw new NotSupportedException();
    public bool Equals(PlayerMoved? other) => ReferenceEquals(this, other);
}
