/*
 * Checks how scripts write and read the fields of messages through Protocal: by a format, one at a
 * time, as files, and with the alignment check on. Receive puts a message of type 7 into the read
 * buffer, Call runs a script expression and returns its results as text, and Written shows the
 * bytes written so far. The buffers, positions and file settings are static, so the constructor
 * resets them before each test, and Dispose turns off the alignment check and the alert.
 */
using Client.Core;
using Client.Net;
using Client.Script;
using Client.Toolbox;

namespace Net.Tests;

public sealed class MessageTests : IDisposable
{
    readonly Scripts scripts = new();

    public MessageTests()
    {
        LuaClasses.Pending.Single(c => c.Name == "Protocal").Register!(LuaScriptMgr.Instance.GetL());
        // The strict writer ends its error lines with what this function returns, which the tests
        // look for.
        scripts.Run("function traceback(text) return 'TRACE' .. text end");
        // A message as long as the buffer overwrites all of it with zeros. The short one after it
        // leaves a message with no fields.
        Protocal.Receive(new byte[Protocal.g_read_msg.Length]);
        Protocal.Receive(new byte[4]);
        Protocal.g_cur_savefile_path = "";
        Protocal.g_cur_savefile_format = "tmp";
    }

    public void Dispose()
    {
        Protocal.m_is_check_protocol_align = false;
        JLog.alertWindow = null;
        scripts.Dispose();
    }

    /// <summary>
    /// Leaves out the first four bytes, which hold the message's type.
    /// </summary>
    static string Written => Convert.ToHexString(Protocal.g_write_msg, 4, Protocal.g_cur_write_length - 4);

    /// <summary>The results of a call, joined by commas.</summary>
    string Call(string text)
    {
        scripts.Run($"hear({text})");
        return Assert.Single(scripts.Heard);
    }

    /// <summary>Lets scripts read a message of type 7 with these fields.</summary>
    static void Receive(string fields) => Protocal.Receive([7, 0, 0, 0, .. Convert.FromHexString(fields)]);

    /// <summary>
    /// The last value tells how many characters of the format were worked through, not how many
    /// fields: 'ihs4' gives 4. Writing stops at an unknown letter, such as the Z in 'iZi', or when
    /// the values run out, as in 'ii' with one value. A text too long for its field, 'abcde' in
    /// 's4', is written as zeros and not cut.
    /// </summary>
    [Theory]
    [InlineData("'ihs4', -1, 513, 'ab'", "FFFFFFFF010261620000", 4), InlineData("'ii', 1", "01000000", 1), InlineData("'i', 1, 2", "01000000", 1)]
    [InlineData("'s4', 'abcde'", "00000000", 2)]
    [InlineData("'s4i', nil, 1", "0000000001000000", 3)]
    [InlineData("'sx', 'y'", "", 0)]
    [InlineData("'iZi', 1, 2, 3", "01000000", 1)]
    [InlineData("'cChH', 300, -1, 70000, -2", "2CFF7011FEFF", 4), InlineData("'hh', 1e99, -1e99", "FFFF0000", 2)]
    [InlineData("'iiiI', 2.9, -2.9, 0/0, -5", "02000000FEFFFFFF0000000000000000", 4), InlineData("'lL', -1e99, 1e99", "0000000000000080FFFFFFFFFFFFFFFF", 2)]
    [InlineData("'fdi', 0.5, -0.5, '17'", "0000003F000000000000E0BF11000000", 3), InlineData("'i', {}", "00000000", 1)]
    public void Scripts_write_fields_by_a_format(string arguments, string bytes, int reached)
    {
        scripts.Run("Protocal.WriteBegin(7)");
        Assert.Equal($"{reached}", Call($"Protocal.WriteFMT({arguments})"));
        // Fractions are cut off, so 2.9 gives 2 and -2.9 gives -2, and 0/0 gives 0. Fields of one
        // or two bytes keep the low bits: 300 in a 'c' becomes 300 - 256 = 44, or 2C. The larger
        // ones stop at their limits, so -5 in an 'I' becomes 0.
        Assert.Equal(bytes, Written);
        // The constructor left type 0 here, so the 7 comes from WriteBegin.
        Assert.Equal(7, Protocal.g_read_msg_type);
    }

    /// <summary>
    /// Halves go to the even neighbour, 2.5 to 2 but 3.5 to 4. Text is parsed as a number of the
    /// field's type, so '9007199254740993' keeps its last digit, which a double would lose.
    /// </summary>
    [Theory]
    [InlineData("'iii', 2.5, 3.5, -2.5", "0200000004000000FEFFFFFF", 3, null), InlineData("'icd', nil, true, '0.5'", "0000000001000000000000E03F", 3, null)]
    [InlineData("'lL', '9007199254740993', 1", "01000000000020000100000000000000", 2, null), InlineData("'s4s2', 'é', ''", "C3A900000000", 4, null)]
    [InlineData("'ic', 1, 128", "01000000", 1, "OverflowException")]
    [InlineData("'I', -1", "", 0, "OverflowException")]
    [InlineData("'i', {}", "", 0, "InvalidCastException")]
    [InlineData("'i', 'x'", "", 0, "FormatException")]
    [InlineData("'s4', 5", "", 1, "string expected, got number")]
    [InlineData("'F', 'missing'", "", 0, "NotFoundException")]
    public void The_strict_writer_rounds_and_refuses_what_does_not_fit(string arguments, string bytes, int reached, string? error)
    {
        scripts.Run("Protocal.WriteBegin(7)");
        // At a value it refuses, the writer stops and returns the position. Earlier fields stay
        // written: in 'ic' with 128, one too many for a signed byte, the int remains and the
        // result is 1.
        Assert.Equal($"{reached}", Call($"Protocal.WriteFmt({arguments})"));
        Assert.Equal(bytes, Written);
        // Also fails if one call logs more than one such line.
        string? line = scripts.Log.SingleOrDefault(line => line.StartsWith("Protocal 7  WriteFmt error : "));
        Assert.Equal(error is null, line is null);
        if (error is not null) Assert.True(line!.Contains(error) && line.EndsWith(" \n lua TRACE"), line);
    }

    [Fact]
    public void A_message_never_outgrows_its_buffer()
    {
        scripts.Run("Protocal.WriteBegin(7)");
        // The type and the text take 4 + 131066 = 131070 of 131072 bytes. The int no longer fits
        // and writes nothing, while the short fills the last two bytes.
        Assert.Equal("7,0,1", Call("Protocal.WriteFMT('s131066', 'a'), Protocal.WriteFMT('i', 1), Protocal.WriteFMT('h', 1)"));
        scripts.Run("Protocal.WriteFMT('c', 1) Protocal.WriteFMT('s99999999999', 'a') Protocal.WriteFMT('F', 'missing')");
        Assert.Equal(131072, Protocal.g_cur_write_length);
        // One line for the int above and one for each of the three calls after it.
        Assert.Equal(4, scripts.Log.Count(line => line.StartsWith("Protocal 7  WriteFMT error : ")));
    }

    [Fact]
    public void A_texts_length_must_stand_in_the_format_and_its_value_must_be_text()
    {
        scripts.Run("Protocal.WriteBegin(7)");
        Assert.Equal("0,0", Call("Protocal.WriteFMT('sx', 'a'), Protocal.WriteFMT('s', 'a')"));
        // Both formats stop at position 0, but exactly one of them is expected to log this line.
        Assert.Equal("ERROR: pwrite_fmt param s has error format", scripts.Log.Single(line => line.StartsWith("ERROR")));
        // A number given for a text raises an error in the script here, whereas the strict writer
        // logs it and returns.
        Assert.EndsWith("bad argument #2 to 'Protocal.WriteFMT' (string expected, got number)", Call("pcall(function() Protocal.WriteFMT('s4', 5) end)"));
    }

    /// <summary>
    /// A text ends at its first zero byte, but the position moves on by its full length, so 's8i'
    /// finds the 5 behind it. Reading stops at an unknown letter or a text without a length and
    /// returns the values read until then. Fields beyond the end of the message read as zero.
    /// </summary>
    [Theory]
    [InlineData("FF FF FEFF FEFF FBFFFFFF FBFFFFFF", "cChHiI", "-1,255,-2,65534,-5,4294967291")]
    [InlineData("0100000000002000 FFFFFFFFFFFFFFFF 0000003F 000000000000E0BF", "lLfd", "9.007199254741e+15,1.844674407371e+19,0.5,-0.5")]
    [InlineData("4142004300000000 05000000", "s8i", "AB,5")]
    [InlineData("41424344 05000000", "s4Zi", "ABCD")]
    [InlineData("41424344", "s4sx", "ABCD")]
    [InlineData("05000000", "ii", "5,0")]
    public void Scripts_read_fields_by_a_format(string bytes, string format, string values)
    {
        Receive(bytes.Replace(" ", ""));
        Assert.Equal(values, Call($"Protocal.ReadFMT('{format}')"));
    }

    /// <summary>
    /// A trailing nil counts as an argument too.
    /// </summary>
    [Theory]
    [InlineData("", 0), InlineData("'i', nil", 2)]
    public void Reading_takes_one_format_and_nothing_else(string arguments, int count)
    {
        string told = Call($"pcall(function() Protocal.ReadFMT({arguments}) end)");
        Assert.StartsWith("false,", told);
        Assert.Contains($":1: no overload for method 'Protocal.ReadFMT' takes '{count}' arguments", told);
    }

    [Fact]
    public void Single_fields_are_read_and_written_like_those_of_a_format()
    {
        Receive("FE 0300 4100 00 09000000".Replace(" ", ""));
        Assert.Equal("254,3,A,0,9", Call("Protocal.ReadUchar(), Protocal.ReadShort(), Protocal.ReadString(2), Protocal.ReadChar(), Protocal.ReadInt()"));
        // This is the read position: four bytes of type and 1 + 2 + 2 + 1 + 4 bytes of fields make
        // 14. Setting it back to 4 reads the message again from its first field.
        Assert.Equal(14, Protocal.g_read_msg_length);
        scripts.Run("Protocal.g_read_msg_length = 4 Protocal.ReadFMT('C') Protocal.WriteBegin(1) "
            + "Protocal.WriteFMT('') Protocal.WriteShort(0, 5) Protocal.WriteString(2, 'x')");
        Assert.Equal((254, "05007800"), (Protocal.m_reader_byte, Written));
        // Pairs each format letter with the ending of its method's name. Both ways must give the
        // same value, position and bytes. 1e19 lies above the range of a long but within that of a
        // ulong, so limits are compared as well.
        foreach (string[] field in "c Char C Uchar h Short H Ushort i Int I Uint l Long L Ulong f Float d Double".Split(' ').Chunk(2))
        {
            Receive("8182838485868788");
            string read = Call($"Protocal.ReadFMT('{field[0]}'), Protocal.g_read_msg_length");
            Receive("8182838485868788");
            Assert.Equal(read, Call($"Protocal.Read{field[1]}(), Protocal.g_read_msg_length"));
            scripts.Run($"Protocal.WriteBegin(1) Protocal.WriteFMT('{field[0]}', 1e19)");
            string written = Written;
            scripts.Run($"Protocal.WriteBegin(1) Protocal.WriteFMT('') Protocal.Write{field[1]}(0, 1e19)");
            Assert.Equal(written, Written);
        }
        Assert.Equal("0,1,true",
            Call("Protocal.New():pset_gs_id(1, 2), Protocal.New():pcur_msg_to_hex_string(), Protocal.__tostring == nil and Protocal.GetClassType == nil"));
    }

    [Fact]
    public void Nothing_of_an_older_message_is_left()
    {
        Receive("FFFFFFFFFFFFFFFFFFFFFFFF");
        // The second message is shorter, and the bytes of the first that lie beyond it must not
        // show up as -1.
        Receive("01000000");
        Assert.Equal("1,0,0,0", Call("Protocal.ReadFMT('iiii')"));
        // Two bytes are left before the end of the buffer: enough for the short, which is
        // returned, but not for the int, which is logged.
        scripts.Run("Protocal.g_read_msg_length = 131070");
        Assert.Equal("0", Call("Protocal.ReadFMT('hi')"));
        Assert.Contains(scripts.Log, line => line.StartsWith("ReadFMT System.ArgumentOutOfRangeException") && line.EndsWith(" ID 7"));
    }

    [Fact]
    public void Files_are_sent_in_messages_and_none_overwrites_another()
    {
        FileHelperEx.WriteAllText("head.jpg", "abc");
        scripts.Run("Protocal.WriteBegin(7) Protocal.WriteFMT('FFFFi', 'head.jpg', '', 'missing', 'head.jpg', 9)");
        // A file is written as a four-byte length and its content. An empty name gives length 0,
        // while a missing file adds nothing at all, so three F are enough to read the message
        // back.
        Assert.Equal("03000000616263" + "00000000" + "03000000616263" + "09000000", Written);

        Receive(Written);
        scripts.Run("Protocal.SetFileSavePath('faces') Protocal.SetFileSaveFormate('jpg')");
        string[] read = Call("Protocal.ReadFMT('FFFi')").Split(',');
        Assert.Equal("9", read[3]);
        // Each F saves the received content as a new file in the chosen folder and returns its
        // name.
        Assert.Equal(["abc", "", "abc"], read[..3].Select(name => File.ReadAllText(Util.GetWritablePath("faces/" + name))));
        Assert.Matches(@"^file_\d+\.jpg$", read[0]);

        Receive("00000000" + "00000000");
        scripts.Run("Protocal.SetFileSaveFormate('/../jpg')");
        Assert.Equal(2, Call("Protocal.ReadFMT('FF')").Split(',').Count(name => File.Exists(Util.GetWritablePath("faces/" + name))));

        // The length reads as -1, which must end in the log and not as an error in the script.
        Receive("FFFFFFFF");
        scripts.Run("Protocal.ReadFMT('F')");
        Assert.Contains(scripts.Log, line => line.StartsWith("ReadFMT System.ArgumentOutOfRangeException"));
    }

    /// <summary>
    /// The lengths of an accepted format add up to a multiple of four, and its int starts at one:
    /// in 'cccci' at 4. A short may start at an odd place, as in 'chc', whose total is 4, but
    /// 'cchh' fails with a total of 6.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("cccci", true)]
    [InlineData("hh", true)]
    [InlineData("chc", true)]
    [InlineData("s32i", true)]
    [InlineData("ihcc", true)]
    [InlineData("s0i", true)]
    [InlineData("ccci", false)]
    [InlineData("ci", false)]
    [InlineData("hhc", false)]
    [InlineData("cchh", false)]
    [InlineData("s30", false)]
    [InlineData("chh", false)]
    [InlineData("ccccc", false)]
    public void Large_fields_must_be_aligned_to_four_bytes(string format, bool aligned) => Assert.Equal(aligned, Protocal.checkFmt(format));

    [Fact]
    public void Developers_are_told_of_a_badly_aligned_message_even_when_it_is_sent_while_another_is_read()
    {
        var alerts = new List<string>();
        JLog.alertWindow = (title, text, upload) => alerts.Add($"{title} {text} {upload}");
        Protocal.m_is_check_protocol_align = true;
        Receive("0000000000000000");
        // The two reads of message 7 together make 'cccci', which is aligned. The message written
        // and sent between them must neither break that up nor be mixed into it.
        scripts.Run("Protocal.ReadFMT('cc') Protocal.WriteBegin(8) Protocal.WriteFMT('ci', 1, 2) Protocal.Send(0) Protocal.ReadFMT('cci')");
        Protocal.CheckProtocolAlign();
        // Type 8101 uses the same format as type 8 but raises no alert.
        scripts.Run("Protocal.WriteBegin(8101) Protocal.WriteFMT('ci', 1, 2) Protocal.Send(0)");
        Assert.Equal(["对齐方式 协议号为: 8 的对齐方式有误 ci False"], alerts);
    }
}
