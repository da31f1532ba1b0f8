/*
 * Compares the libraries that scripts use with independent references: vector, quaternion and
 * colour code with the engine's and System.Numerics results, struct with literal bytes, and pb
 * with Google.Protobuf. Inputs reach Lua as globals or as text inside the snippet, and the result
 * comes back through Script.Run. The protocol buffer tests must load a descriptor set before they
 * encode or decode, which LoadMessages does for messages written as JSON.
 */
using System.Numerics;
using EbonEngine;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Google.Protobuf.WellKnownTypes;

namespace Scripting.Tests;

public sealed class LibraryTests : IDisposable
{
    readonly Script script = new();
    public void Dispose() => script.Dispose();

    [Fact]
    public void Every_library_is_found_after_the_module_cache_was_emptied()
    {
        // Empties the cache of loaded modules, so each require below has to find its library anew.
        script.State.ForgetModules();
        // lpeg's match returns the position after the match, so one matched letter gives 2. The
        // ffi array starts out as zero.
        Assert.Equal(true, script.Run("""
            for _, name in ipairs({ 'string', 'table', 'math', 'io', 'os', 'debug', 'coroutine', 'package', 'bit', 'ffi', 'lpeg', 'struct', 'pb' }) do
              assert(type(require(name)) == 'table', name)
            end
            return require('lpeg').P('a'):match('a') == 2 and require('ffi').new('int[1]')[0] == 0
            """));
    }

    [Fact]
    public void Vector_arithmetic_agrees_with_the_engines()
    {
        var a = new Vector3(1, 2, 3);
        var b = new Vector3(-4, 5, 0.5f);
        var turn = Angles.FromEuler(new(20, 130, 300));
        script.State.SetGlobal("a", a);
        script.State.SetGlobal("b", b);
        script.State.SetGlobal("q", turn);
        Near(Vector3.Cross(a, b) + a * 2 - b / 4, "Vector3.Cross(a, b) + a * 2 - b / 4");
        Near(Vector3.Lerp(a, b, 0.25f), "Vector3.Lerp(a, b, 0.25)");
        Near(Vector3.Normalize(a), "a:Normalized()");
        Near(Vector3.Transform(a, turn), "q * a");
        // Rotating twice must equal rotating by the product, which ties the Lua operator between
        // quaternion and vector to the one between quaternions.
        Near(Vector3.Transform(a, turn * turn), "q * (q * a)");
        // The right factor acts first, in both languages; swapping the two would give another
        // vector.
        Near(Vector3.Transform(b, turn * Angles.FromEuler(a)), "(q * Quaternion.Euler(a)) * b");
        Near(turn.ToEuler(), "q:EulerAngles()");
        Near(Vector3.Transform(a, Quaternion.Slerp(turn, Quaternion.Identity, 0.3f)), "Quaternion.Slerp(q, Quaternion.identity, 0.3) * a");
        (Vector3, Vector3)[] looks = [(b, Vector3.UnitY), (new(1, 2, -9), Vector3.UnitY), (new(1, 2, -9), -Vector3.UnitY), (new(1, 2, 9), -Vector3.UnitY)];
        // Rotations are compared by what they do to forward and up, because a quaternion and its
        // negation are the same rotation. The cases include an upside-down up and directions with
        // negative and positive z.
        foreach (var (ahead, up) in looks)
        {
            script.State.SetGlobal("ahead", ahead);
            script.State.SetGlobal("up", up);
            Near(Vector3.Normalize(ahead), "Quaternion.LookRotation(ahead, up) * Vector3.forward");
            // The up passed in need not be perpendicular to ahead, so its part along ahead is
            // removed first. For ahead (1, 2, -9) and up (0, 1, 0) the dot product is 2 and the
            // squared length 86, so 2/86 of ahead is subtracted before normalizing.
            Near(Vector3.Normalize(up - ahead * (Vector3.Dot(up, ahead) / ahead.LengthSquared())), "Quaternion.LookRotation(ahead, up) * Vector3.up");
        }
        // Looking straight along Y leaves the roll open, so only forward is checked.
        Near(Vector3.UnitY, "Quaternion.LookRotation(Vector3.up) * Vector3.forward");
        Near(a, "(q:Inverse() * q) * a");
        // Packs three scalars into one vector so that a single comparison covers them.
        Near(new(Vector3.Dot(a, b), Vector3.Distance(a, b), b.Length()), "Vector3.New(Vector3.Dot(a, b), Vector3.Distance(a, b), b:Length())");
        // A Vector2 counts as having z = 0 here: (1 - 4, 2 + 5, 3 + 0).
        Near(new(-3, 7, 3), "a + Vector2.New(-4, 5)");
        Near(-a * b / new Vector3(2, 4, 8), "-a * b / Vector3.New(2, 4, 8)");
        Near(Vector3.Min(a, b) + Vector3.Max(a, b) * 2, "Vector3.Min(a, b) + Vector3.Max(a, b) * 2");
        // The points are about 6.3 apart, so a step of 1 does not reach b and the result is one
        // unit along the way.
        Near(a + Vector3.Normalize(b - a), "Vector3.MoveTowards(a, b, 1)");
        // The angles are 90 for a vector and its cross product, 60 because the cosine is 1/2, and
        // 60 for the added turn.
        Near(new(90, 60, 60), "Vector3.New(Vector3.Angle(a, Vector3.Cross(a, b)), Vector3.Angle(Vector3.New(1, 1, 0), Vector3.New(0, 1, 1)), "
            + "Quaternion.Angle(q, q * Quaternion.AngleAxis(60, b)))");
        // The script passes b at its full length, so AngleAxis has to normalize the axis itself.
        Near(Vector3.Transform(a, Angles.About(Vector3.Normalize(b), 60)), "Quaternion.AngleAxis(60, b) * a");
        // At a pitch of 90 degrees yaw and roll turn about the same axis. The expected answer puts
        // the whole turn into y and leaves z at 0.
        Near(new(90, 40, 0), "Quaternion.Euler(90, 40, 0):EulerAngles()");
        // GetPoint multiplies the direction as given, without normalizing it.
        Near(a + b * 2, "Ray.New(a, b):GetPoint(2)");
        Near(new(2.5f, 5, 3), "a + Vector2.Lerp(Vector2.New(1, 2), Vector2.New(3, 6), 0.25)");
        Assert.Equal(true,
            script.Run("return a == Vector3.New(1, 2, 3) and a ~= b and Vector2.New(1, 2) * 2 == Vector2.New(2, 4) and tostring(a) == '(1, 2, 3)'"));
        // The blend is (0.5, 0, 0, 1), and the product then halves only the alpha.
        Assert.Equal(new Color(0.5f, 0, 0, 0.5f), script.Run("return Color.Lerp(Color.black, Color.red, 0.5) * Color.New(1, 1, 1, 0.5)"));
        Assert.Equal(new Ray(a, b), script.Run("return Ray.New(a, b)"));
        // The sum is (2, 3, 4, 5), and a vector of four ones has length 2.
        Assert.Equal(new Vector4(4, 6, 8, 10), script.Run("return (Vector4.New(1, 2, 3, 4) + Vector4.one) * Vector4.one:Length()"));

        void Near(Vector3 expected, string text)
        {
            var actual = Assert.IsType<Vector3>(script.Run($"return {text}"));
            // The tolerance grows with the size of the expected vector: near zero it is 0.001, and
            // for (90, 60, 60) about 0.12. A NaN fails too, as its comparison is false.
            Assert.True(Vector3.Distance(expected, actual) < 1e-3f * (1 + expected.Length()), $"{text} gives {actual}, not {expected}");
        }
    }

    [Fact]
    public void Vectors_of_two_and_four_components_and_colours_are_calculated_alike()
    {
        // These results are compared without a tolerance. No component of b - a or d - c is zero,
        // so the divisions stay finite.
        Vector2 a = new(1, 2), b = new(2, 4);
        Vector4 c = new(1, 2, 3, 4), d = new(2, 4, 1, 8);
        script.Run("a, b, c, d = Vector2.New(1, 2), Vector2.New(2, 4), Vector4.New(1, 2, 3, 4), Vector4.New(2, 4, 1, 8)");
        Assert.Equal(-a * b / (b - a) + Vector2.Lerp(a, b, 0.25f) * 2, script.Run("return -a * b / (b - a) + Vector2.Lerp(a, b, 0.25) * 2"));
        Assert.Equal(-c * d / (d - c) + Vector4.Lerp(c, d, 0.25f) * 2, script.Run("return -c * d / (d - c) + Vector4.Lerp(c, d, 0.25) * 2"));
        Assert.Equal(Vector2.Max(a, b) / 2 - Vector2.Min(a, b), script.Run("return Vector2.Max(a, b) / 2 - Vector2.Min(a, b)"));
        Assert.Equal(new Vector4(Vector2.Dot(a, b), Vector2.Distance(a, b), Vector4.Dot(c, d), Vector4.Distance(c, d)),
            script.Run("return Vector4.New(Vector2.Dot(a, b), Vector2.Distance(a, b), Vector4.Dot(c, d), Vector4.Distance(c, d))"));
        Assert.Equal(new Vector2(0.6f, 0.8f), script.Run("return Vector2.New(3, 4):Normalized()"));
        Assert.Equal(new Vector4(0.5f), script.Run("return Vector4.one:Normalized()"));
        // Blue reaches 0.5 + 1 = 1.5 before 0.5 is subtracted, so a result of 1 shows that
        // intermediate colours are not clamped.
        Assert.Equal(new Color(0.5f, 0.25f, 1, 0.5f), script.Run("return Color.New(1, 0.5, 1, 1) / 2 + Color.blue - Color.New(0, 0, 0.5, 1)"));
    }

    /// <summary>
    /// '&lt;' and '&gt;' set the byte order and '!' turns on alignment. '!4bi' puts three zero
    /// bytes after the first byte so that the integer starts at offset 4. 's' ends in a zero byte,
    /// 'c2' keeps only two characters of 'cde', and 'x' adds one zero byte.
    /// </summary>
    [Theory]
    [InlineData("'<hIb', -2, 4000000000, 5", "FE FF 00 28 6B EE 05")]
    [InlineData("'>h<hi3', 258, 258, -1", "01 02 02 01 FF FF FF")]
    [InlineData("'!4bi', 1, 2", "01 00 00 00 02 00 00 00")]
    [InlineData("'!bhd', 1, 2, 0.5", "01 00 02 00 00 00 00 00 00 00 00 00 00 00 E0 3F")]
    [InlineData("'sc2x', 'ab', 'cde'", "61 62 00 63 64 00")]
    [InlineData("'>fd', 1, -2", "3F 80 00 00 C0 00 00 00 00 00 00 00")]
    [InlineData("'lT', -9007199254740991, 1", "01 00 00 00 00 00 E0 FF 01 00 00 00 00 00 00 00")]
    public void Struct_packs_records_byte_for_byte(string arguments, string expected)
    {
        // The outer parentheses drop the replacement count that gsub returns as a second value.
        string packed = (string)script.Run($"return (require('struct').pack({arguments}):gsub('.', function(c) return ('%02X '):format(c:byte()) end))")!;
        Assert.Equal(expected, packed.Trim());
    }

    [Fact]
    public void Struct_unpacks_what_it_packed_and_refuses_short_data()
    {
        // On reading, 'Ic0' takes the length of the text from the number before it, so that number
        // is not returned and entry 12 is removed from values. Packing uses 'Ic4' instead, and the
        // appended '' reduces gsub to one result. Reading starts at 41, behind 40 filler
        // characters; 40 is a multiple of 8, so the alignment still holds. The last result is the
        // next position, #data + 41. The size of '!ibd' is 4 + 1 + 3 padding + 8 = 16.
        Assert.Equal(true, script.Run("""
            local struct = require('struct')
            local layout = '>!8bBhHlLi5fdsc3Ic0'
            local values = { -1, 255, -300, 65535, -2 ^ 53, 2 ^ 53, -7, 0.5, 1 / 3, 'text', 'abc', 4 }
            values[#values + 1] = 'tail'
            local data = struct.pack(layout:gsub('Ic0', 'Ic4') .. '', unpack(values))
            local read = { struct.unpack(layout, ('x'):rep(40) .. data, 41) }
            table.remove(values, 12)
            for i, value in ipairs(values) do assert(read[i] == value, i) end
            return read[#values + 1] == #data + 41 and struct.size('!ibd') == 16
            """));
        // An 'i' needs four bytes and the text has three.
        Assert.Equal("test.lua:1: data string too short", script.Fail("require('struct').unpack('i', 'abc')"));
        Assert.Equal("test.lua:1: invalid format letter 'q'", script.Fail("require('struct').pack('q', 1)"));
        Assert.Equal("test.lua:1: bad argument #2 to 'pack' (number expected)", script.Fail("require('struct').pack('i', {})"));
    }

    [Fact]
    public void Protocol_buffers_match_the_standard_wire_format()
    {
        var set = new FileDescriptorSet();
        // Copies the descriptors of three well-known files into one set. The first of them
        // describes descriptor sets, so the set can later be decoded with itself.
        foreach (var file in new[] { DescriptorReflection.Descriptor, StructReflection.Descriptor, WrappersReflection.Descriptor })
            set.File.Add(FileDescriptorProto.Parser.ParseFrom(file.SerializedData));
        script.State.SetGlobal("set", new LuaStringBuffer(set.ToByteArray()));
        script.Run("pb = require('pb'); assert(pb.load(set))");
        var encode = (LuaFunction)script.Run("return pb.encode")!;
        // Evaluates the table text in Lua, then encodes it through the handle and takes the result
        // as bytes.
        byte[] Encode(string type, string table) => encode.Invoke<string, object, byte[]>(type, script.Run($"return {table}")!)!;

        // Maps, nested and repeated messages, doubles, booleans and an enumeration.
        var value = Struct.Parser.ParseJson("""{ "a": 1.5, "b": [true, null, "x"], "c": { "d": -3 } }""");
        script.State.SetGlobal("data", new LuaStringBuffer(value.ToByteArray()));
        // message is a global on purpose, as the next assertion encodes it again. Booleans need
        // tostring because table.concat accepts only strings and numbers. The enumeration value
        // arrives as its name.
        Assert.Equal("1.5 true NULL_VALUE x -3", script.Run("""
            message = pb.decode('google.protobuf.Struct', data)
            local f = message.fields
            local list = f.b.list_value.values
            return table.concat({ f.a.number_value, tostring(list[1].bool_value), list[2].null_value, list[3].string_value,
              f.c.struct_value.fields.d.number_value }, ' ')
            """));
        // Compares parsed messages and not bytes, since map entries may be written in any order.
        Assert.Equal(value, Struct.Parser.ParseFrom(Encode("google.protobuf.Struct", "message")));

        // Lua numbers are doubles, which hold each integer only up to 2^53, so the list stops
        // there in both directions.
        foreach (long number in new[] { 0, 1, -1, 300, -300, 1L << 53, -(1L << 53), int.MinValue })
            Assert.Equal(number, Int64Value.Parser.ParseFrom(Encode("google.protobuf.Int64Value", $"{{ value = {number} }}")).Value);
        // A type name is accepted with or without the leading dot.
        Assert.Equal(-5.0, script.Run("return pb.decode('google.protobuf.Int32Value', pb.encode('.google.protobuf.Int32Value', { value = -5 })).value"));
        Assert.Equal(0.1f, FloatValue.Parser.ParseFrom(Encode("google.protobuf.FloatValue", "{ value = 0.1 }")).Value);
        var bytes = new BytesValue { Value = ByteString.CopyFrom(0, 255) };
        // The values exceed a signed 32-bit integer, exceed 32 bits altogether, and hold bytes
        // that are not valid UTF-8.
        foreach (var each in (IMessage[])[new UInt32Value { Value = 4000000000 }, new UInt64Value { Value = 1UL << 40 }, bytes])
        {
            script.State.SetGlobal("data", new LuaStringBuffer(each.ToByteArray()));
            Assert.Equal(each, each.Descriptor.Parser.ParseFrom(Encode(each.Descriptor.FullName, $"pb.decode('{each.Descriptor.FullName}', data)")));
        }

        // The set itself is a message with packed numbers, options and unknown fields.
        Assert.Equal(set.File[0].MessageType.Count, (double)script.Run("return #pb.decode('google.protobuf.FileDescriptorSet', set).file[1].message_type")!);
        // data still holds the BytesValue from the last pass of the loop. Its field announces two
        // bytes, and without the final one only a single byte is left.
        Assert.Equal("test.lua:1: message ends inside a field", script.Fail("pb.decode('google.protobuf.Struct', data:sub(1, -2))"));
        Assert.Equal("test.lua:1: message none.Such is not loaded", script.Fail("pb.encode('none.Such', {})"));

        LoadMessages("""
            { "name": "Numbers", "field": [
              { "name": "signed", "number": 1, "type": "TYPE_SINT64" }, { "name": "fixed", "number": 2, "type": "TYPE_FIXED32" },
              { "name": "packed", "number": 3, "label": "LABEL_REPEATED", "type": "TYPE_INT32" },
              { "name": "half", "number": 4, "type": "TYPE_SFIXED32" }, { "name": "whole", "number": 5, "type": "TYPE_SFIXED64" },
              { "name": "on", "number": 6, "type": "TYPE_BOOL" }, { "name": "kind", "number": 7, "type": "TYPE_ENUM", "typeName": ".Kind" },
              { "name": "apart", "number": 8, "label": "LABEL_REPEATED", "type": "TYPE_INT32", "options": { "packed": false } }
            ] }
            """);
        // Field 9 with eight bytes of content, which Numbers does not declare. It is put in front
        // of the known fields to show that decoding skips it and stays in step.
        const string Unknown = "490102030405060708";
        // One piece per field, in order of number. Zigzag coding turns -2 into 03. The packed list
        // has one tag and a length of 3, while apart repeats its tag for each element. The false
        // is written too, although it is the default.
        const string Numbers = "0803" + "1500286BEE" + "1A0301AC02" + "25FEFFFFFF" + "29FEFFFFFFFFFFFFFF" + "3000" + "3805" + "40014002";
        Assert.Equal(Numbers, Convert.ToHexString(
            Encode("Numbers", "{ signed = -2, fixed = 4000000000, packed = { 1, 300 }, half = -2, whole = -2, on = false, kind = 5, apart = { 1, 2 } }")));
        script.State.SetGlobal("data", new LuaStringBuffer(Convert.FromHexString(Unknown + Numbers)));
        // Kind has no name for 5, so the number itself is returned.
        Assert.Equal("-2 4000000000 1 300 -2 -2 false 5 2", script.Run("""
            local read = pb.decode('Numbers', data)
            local packed, apart = read.packed, read.apart
            return table.concat({ read.signed, read.fixed, packed[1], packed[2], read.half, read.whole, tostring(read.on), read.kind, apart[2] }, ' ')
            """));
    }

    [Theory]
    [InlineData("INT32", "0"), InlineData("SINT64", "0"), InlineData("DOUBLE", "0"), InlineData("FIXED32", "0")]
    [InlineData("BOOL", "false"), InlineData("STRING", ""), InlineData("ENUM", "NONE")]
    public void A_protocol_buffers_map_holds_entries_whose_key_or_value_is_left_out_as_zero_or_empty(string type, string expected)
    {
        LoadMessages(Bag(type, ".Kind"));
        // The data holds two entries: one with key 5 and no value, and one of length zero that
        // lacks both. The missing key counts as 0 and a missing value as the default of its type,
        // so both entries must be present.
        Assert.Equal($"5={expected} 0={expected}", script.Run("""
            local items = require('pb').decode('Bag', '\10\2\8\5\10\0').items
            return '5=' .. tostring(items[5]) .. ' 0=' .. tostring(items[0])
            """));
    }

    [Fact]
    public void Protocol_buffers_that_are_loaded_again_are_replaced_in_messages_that_contain_them()
    {
        // Bag is loaded before the Item it refers to exists, so the reference has to be resolved
        // later.
        LoadMessages(Bag("MESSAGE", ".Item") + """, { "name": "message" }"""); // such names do not disturb the next load
        // The second pass gives field 1 of Item another name. Bag is not loaded again, yet must
        // use the new definition.
        foreach (string name in (string[])["count", "amount"])
        {
            LoadMessages($$"""{ "name": "Item", "field": [{ "name": "{{name}}", "number": 1, "type": "TYPE_INT32" }] }""");
            Assert.Equal(7.0, script.Run($$"""
                local pb = require('pb')
                local bag = pb.decode('Bag', pb.encode('Bag', { items = { [5] = { {{name}} = 7 } } }))
                return bag.items[5].{{name}}
                """));
        }
    }

    /// <summary>A message with a map "items" from numbers to the type.</summary>
    static string Bag(string type, string typeName) => $$"""
        {
          "name": "Bag", "field": [{ "name": "items", "number": 1, "label": "LABEL_REPEATED", "type": "TYPE_MESSAGE", "typeName": ".Bag.Entry" }],
          "nestedType": [{
            "name": "Entry", "options": { "mapEntry": true },
            "field": [{ "name": "key", "number": 1, "type": "TYPE_INT32" }, { "name": "value", "number": 2, "type": "TYPE_{{type}}", "typeName": "{{typeName}}" }]
          }]
        }
        """;

    /// <summary>
    /// Takes one or more JSON message descriptors separated by commas and wraps them in a proto3
    /// file without a package, which is why types are referred to as ".Kind" or ".Item". Kind is
    /// added each time. Under proto3 a repeated number is packed unless its options say otherwise.
    /// The call overwrites the global set.
    /// </summary>
    void LoadMessages(string messages)
    {
        var set = FileDescriptorSet.Parser.ParseJson($$"""
            { "file": [{ "syntax": "proto3", "messageType": [{{messages}}], "enumType": [{ "name": "Kind", "value": [{ "name": "NONE", "number": 0 }] }] }] }
            """);
        script.State.SetGlobal("set", new LuaStringBuffer(set.ToByteArray()));
        script.Run("require('pb').load(set)");
    }
}
