/*
 * Compares two ways for Lua scripts to write and read the same ten values: the Protocal functions
 * with a format string, and a protobuf message behind native functions. Open registers both with
 * the script engine, compiles one looping Lua function per benchmark, fills the buffers that the
 * read loops consume, and checks that both ways return what was written. The benchmarks then only
 * call those functions. PlayerMoved does the encoding for Protobuf, whose static buffer carries
 * the bytes from Write to Read.
 */
using BenchmarkDotNet.Attributes;
using Client.Net;
using Client.Script;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Scripting;

namespace Bench;

/// <summary>
/// Scripts write and read a message of ten fields, against the same message in Google.Protobuf behind native functions with the same
/// ten values. Each script loops 10,000 times; times are per message. In a game the transport resets the read position, so here the
/// script resets it only once per run of consecutive messages.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class MessageBenchmark
{
    /// <summary>
    /// InARow must divide Messages: the loops run Messages / InARow times InARow bodies, and
    /// OperationsPerInvoke divides the measured time by Messages.
    /// </summary>
    const int Messages = 10_000, InARow = 1000;
    /// <summary>
    /// One code per value of Player, in the same order, with s16 as the tenth for the name. A
    /// change here needs matching changes in Player, Fields and the protobuf class.
    /// </summary>
    const string Format = "LiifhCCIis16";
    const string Player = "900719925474, 1200, -340, 5.5, 270, 77, 3, 123456, 1001, 'Wanderer'";
    const string Fields = "id, x, y, speed, angle, level, mount, health, scene, name";
    LuaFunction write = null!, writeNothing = null!, read = null!, writeProtobuf = null!, readProtobuf = null!;

    [GlobalSetup]
    public void Open()
    {
        var scripts = LuaScriptMgr.Instance;
        // Single throws if the class is not pending exactly once, so a missing registration stops
        // the setup here and not in a script.
        LuaClasses.Pending.Single(c => c.Name == "Protocal").Register!(scripts.GetL());
        ProtobufWrap.Register(scripts.GetL());
        write = Loop("write", $"Protocal.WriteBegin(701) Protocal.WriteFMT('{Format}', {Player})");
        writeNothing = Loop("write_nothing", $"Protocal.WriteBegin(701) Protocal.WriteFMT('', {Player})");
        read = Loop("read", $"local {Fields} = Protocal.ReadFMT('{Format}')");
        writeProtobuf = Loop("write_protobuf", $"Protobuf.Write({Player})");
        readProtobuf = Loop("read_protobuf", $"local {Fields} = Protobuf.Read()");
        // The read loop takes InARow messages before it goes back to the start, so that many must
        // lie behind one another after a single WriteBegin. Protobuf.Write stores just one
        // message, because Protobuf.Read parses the same bytes again on each call.
        scripts.DoString($"Protocal.WriteBegin(701) for i = 1, {InARow} do Protocal.WriteFMT('{Format}', {Player}) end Protobuf.Write({Player})");
        Protocal.Receive(Protocal.g_write_msg.AsSpan(0, Protocal.g_cur_write_length));
        MustGivePlayer($"Protocal.ReadFMT('{Format}')");
        MustGivePlayer("Protobuf.Read()");

        // A script error is only logged, and the failing call would be measured as a fast one.
        void MustGivePlayer(string call)
        {
            // Both lists are joined into one text by Lua, so numbers are compared as Lua prints
            // them. The pattern matches only a single true result; null, an empty result or false
            // all throw.
            if (scripts.DoString($"return table.concat({{ {call} }}, ' ') == table.concat({{ {Player} }}, ' ')") is not [true])
                throw new InvalidOperationException($"{call} does not give what was written.");
        }

        LuaFunction Loop(string name, string body)
        {
            // Builds two nested loops of 10 and 1000 rounds, which gives the 10,000 messages. The
            // read position is set back in the outer loop, so a read loop meets the same 1000
            // messages ten times. The other loops carry the same assignment, which keeps their
            // overhead alike.
            scripts.DoString($"function {name}() for row = 1, {Messages / InARow} do Protocal.g_read_msg_length = 4 for i = 1, {InARow} do {body} end end end");
            return scripts.GetLuaFunction(name);
        }
    }

    [GlobalCleanup]
    public void Close() => LuaScriptMgr.Instance.Destroy();

    [Benchmark(OperationsPerInvoke = Messages)] public void Write() => write.Call();
    /// <summary>The lower bound for <see cref="Write"/>: its two calls with an empty format. Reading and Protobuf make one call.</summary>
    [Benchmark(OperationsPerInvoke = Messages)] public void WriteNothing() => writeNothing.Call();
    [Benchmark(OperationsPerInvoke = Messages)] public void Read() => read.Call();

    [Benchmark(OperationsPerInvoke = Messages)] public void WriteProtobuf() => writeProtobuf.Call();
    [Benchmark(OperationsPerInvoke = Messages)] public void ReadProtobuf() => readProtobuf.Call();
}

static partial class ProtobufClasses
{
    [LuaClasses("Protobuf")]
    public static partial (string? Module, string Name, Action<nint>? Register)[] All { get; }
}

/// <summary>Exposes the protobuf message to scripts.</summary>
static class Protobuf
{
    /// <summary>
    /// Reused by all calls of Write, so that the message object is not allocated anew. This works
    /// because Write assigns all ten fields and no value survives from the call before.
    /// </summary>
    static readonly PlayerMoved player = new();
    static readonly byte[] buffer = new byte[1024];
    /// <summary>
    /// Number of valid bytes in the buffer, set by Write. Read depends on it, so Write must have
    /// run first.
    /// </summary>
    static int length;

    /// <summary>
    /// Takes the ten script arguments by position, starting at 1, in the order of the benchmark's
    /// Player text. The returned 0 tells Lua that there are no results.
    /// </summary>
    public static int Write(CallingScript L)
    {
        player.Id = (ulong)LuaStack.GetNumber(L, 1);
        player.X = (int)LuaStack.GetNumber(L, 2);
        player.Y = (int)LuaStack.GetNumber(L, 3);
        player.Speed = (float)LuaStack.GetNumber(L, 4);
        player.Angle = (int)LuaStack.GetNumber(L, 5);
        player.Level = (uint)LuaStack.GetNumber(L, 6);
        player.Mount = (uint)LuaStack.GetNumber(L, 7);
        player.Health = (uint)LuaStack.GetNumber(L, 8);
        player.Scene = (int)LuaStack.GetNumber(L, 9);
        player.Name = LuaStack.GetText(L, 10)!;
        // The span must have exactly the calculated size, as the library throws if bytes are left
        // over or missing. The benchmark's values give 42 bytes, far below the buffer's 1024.
        player.WriteTo(buffer.AsSpan(0, length = player.CalculateSize()));
        return 0;
    }

    public static int Read(CallingScript L)
    {
        // Parses into a new message on each call, so its allocation and that of the name belong to
        // the measured cost.
        var read = PlayerMoved.Parser.ParseFrom(buffer.AsSpan(0, length));
        LuaStack.Push(L, read.Id);
        LuaStack.Push(L, read.X);
        LuaStack.Push(L, read.Y);
        LuaStack.Push(L, read.Speed);
        LuaStack.Push(L, read.Angle);
        LuaStack.Push(L, read.Level);
        LuaStack.Push(L, read.Mount);
        LuaStack.Push(L, read.Health);
        LuaStack.Push(L, read.Scene);
        LuaStack.Push(L, read.Name);
        // Must equal the number of values pushed above, as Lua takes that many from the top of the
        // stack as results.
        return 10;
    }
}

/// <summary>The message class, written as the protobuf compiler would generate it.</summary>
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
        // A raw tag is the field number times 8 plus the wire type: 8 is field 1 as a varint, 37
        // is field 4 as four fixed bytes, 82 is field 10 with a length prefix. Fields with their
        // default value are left out, and a newly created message already holds that default when
        // it is read back.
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
        // Must mirror InternalWriteTo field by field, with the same conditions. The 1 is the tag,
        // which fits one byte because all tags are below 128. For example, X = 1200 is
        // zigzag-encoded as 2400 and takes two bytes, three with its tag.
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
        // ReadTag returns 0 at the end of the input, which ends the loop. Fields may come in any
        // order, and a repeated one overwrites the earlier value.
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
                // Unknown fields are not skipped, so a field added to the writer needs its case
                // here as well.
                default: throw new InvalidDataException($"tag {tag}");
            }
    }

    // The parser and the writer use the overloads above.
    public void MergeFrom(CodedInputStream input) => input.ReadRawMessage(this);
    public void WriteTo(CodedOutputStream output) => output.WriteRawMessage(this);
    public MessageDescriptor Descriptor => throw new NotSupportedException();
    public void MergeFrom(PlayerMoved message) => throw new NotSupportedException();
    public PlayerMoved Clone() => throw new NotSupportedException();
    /// <summary>
    /// Compares identity only: two messages parsed from the same bytes are not equal.
    /// </summary>
    public bool Equals(PlayerMoved? other) => ReferenceEquals(this, other);
}
