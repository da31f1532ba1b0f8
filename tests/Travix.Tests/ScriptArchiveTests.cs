/*
 * Tests script archives at two levels: through PackageAnalyser's handle functions, and directly on
 * ScriptArchive for damaged or hostile input. Archive writes a file with the library's own writer,
 * while WithIndex and Stored build the bytes by hand, so the format is pinned independently of
 * that writer. Script fetches an entry through the unmanaged buffer and frees it. The seed has to
 * be set before an archive is parsed, because the key derived from it decrypts the index and the
 * entries.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using static Travix.PackageAnalyser;

namespace Travix.Tests;

public sealed class ScriptArchiveTests : IDisposable
{
    const string Seed = "the key of this test\n";

    readonly string folder = Directory.CreateTempSubdirectory("pak").FullName;
    /// <summary>
    /// xUnit creates an instance for each test, so every test starts with its own analyser and
    /// folder.
    /// </summary>
    readonly nint analyser = PackageAnalyserNew();

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Scripts_round_trip_through_an_archive()
    {
        string large = string.Concat(Enumerable.Range(0, 20_000).Select(n => $"t[{n}] = {n * n}\n"));
        SetEncryptSeed(analyser, Seed);
        Assert.True(ParsePackageFile(analyser, Archive("main.pak", Seed, ("lua_source/main.lua", "print 'main'"), ("/lua_source/a/large.lua", large),
            ("lua_source/empty.lua", ""))));

        // Names match whole and by case, apart from a leading slash, which is ignored both when
        // writing and when looking up.
        Assert.Equal("print 'main'", Script("lua_source/main.lua"));
        Assert.Equal("print 'main'", Script("/lua_source/main.lua"));
        Assert.Equal(large, Script("lua_source/a/large.lua"));
        Assert.Equal("", Script("lua_source/empty.lua"));
        Assert.Null(Script("lua_source/Main.lua"));
        Assert.Null(Script("lua_source"));
        Assert.True(IsFileExist(analyser, "lua_source/a/large.lua"));
        Assert.False(IsFileExist(analyser, "large.lua"));

        Assert.True(ClearLuaPak(analyser));
        Assert.False(IsFileExist(analyser, "lua_source/main.lua"));
        Assert.Null(Script("lua_source/main.lua"));
    }

    [Fact]
    public void An_archive_that_another_program_wrote_is_read()
    {
        uint key = CryptTable.HashString(3, Seed);
        byte[] one = Stored(Text("print 'one'"), key), two = Stored(Text("print 2"), key);
        var index = new MemoryStream();
        var writer = new BinaryWriter(index);
        // The index lists one.lua first although its data lies second. Offsets count from the
        // start of the data area, so two.lua is at 0 and one.lua at two.Length.
        foreach (var (name, offset, stored, length) in ((string, int, int, int)[])[("one.lua", two.Length, one.Length, 11), ("/two.lua", 0, two.Length, 7)])
        {
            writer.Write(name.Length);
            writer.Write(Encoding.ASCII.GetBytes(name));
            writer.Write(offset);
            writer.Write(stored);
            writer.Write(length);
        }
        string path = Path.Combine(folder, "other.pak");
        // Cutting off the last 4 bytes removes WithIndex's filler data, so the real data starts
        // right behind the index.
        File.WriteAllBytes(path, [.. WithIndex(2, index.ToArray(), key)[..^4], .. two, .. one]);
        SetEncryptSeed(analyser, Seed);
        Assert.True(ParsePackageFile(analyser, path));
        Assert.Equal(("print 'one'", "print 2"), (Script("one.lua"), Script("two.lua")));
    }

    [Fact]
    public void A_later_archive_overrides_an_entry_and_both_files_may_change_after_parsing()
    {
        string first = Archive("first.pak", null, ("a.lua", "old a"), ("b.lua", "old b"));
        string patch = Archive("patch.pak", null, ("/a.lua", "new a"));
        Assert.True(ParsePackageFile(analyser, first) && ParsePackageFile(analyser, patch));
        // Scripts must come from what was read while parsing, since one file is now overwritten
        // and the other gone.
        File.WriteAllText(first, "half a down");
        File.Delete(patch);
        Assert.Equal("new a", Script("a.lua"));
        Assert.Equal("old b", Script("b.lua"));
    }

    [Fact]
    public void A_wrong_seed_a_missing_file_and_an_unknown_handle_fail_with_their_cause()
    {
        string archive = Archive("a.pak", Seed, ("a.lua", "a"));
        Fails(analyser, archive, "another key");
        // The trailing newline is part of the seed; without it the key differs and the archive is
        // refused.
        SetEncryptSeed(analyser, Seed.TrimEnd());
        Fails(analyser, archive, "another key");
        Fails(analyser, null, "no file");
        Fails(analyser, Path.Combine(folder, "missing.pak"), "missing.pak");
        Fails(analyser, folder, folder);
        Fails(0, archive, "no such analyser");
        Assert.False(IsFileExist(0, "a.lua") || ClearLuaPak(0));
    }

    [Fact]
    public void A_damaged_archive_is_refused_whole_or_serves_only_whole_scripts()
    {
        byte[] sound = ScriptArchive.Write([("a.lua", Text("a")), ("b.lua", Text(new string('b', 5_000)))], ScriptArchive.DefaultKey);
        // Every proper prefix, down to no bytes at all, must be refused by the constructor.
        for (int length = 0; length < sound.Length; length++)
            Assert.Throws<InvalidDataException>(() => new ScriptArchive(sound[..length], ScriptArchive.DefaultKey));

        string[] whole = ["a", new('b', 5_000)];
        int served = 0;
        // The fixed seed makes a failing round repeatable.
        var random = new Random(5);
        for (int round = 0; round < 3_000; round++)
        {
            byte[] damaged = sound.ToArray();
            // One to four bytes are overwritten. Even rounds hit the header alone, odd rounds any
            // byte, so that the small header gets its share beside the larger body.
            for (int hit = random.Next(1, 5); hit > 0; hit--)
                damaged[random.Next(round % 2 == 0 ? ScriptArchive.HeaderLength : damaged.Length)] = (byte)random.Next(256);
            try
            {
                var archive = new ScriptArchive(damaged, ScriptArchive.DefaultKey);
                foreach (var entry in archive.Entries)
                {
                    byte[] content = new byte[entry.Length];
                    // Damage may surface in the constructor as an exception or here as false, but
                    // content that is served must equal one of the two scripts.
                    if (!archive.Open(entry, content)) continue;
                    Assert.Contains(Encoding.UTF8.GetString(content), whole);
                    served++;
                }
            }
            catch (InvalidDataException)
            {
            }
        }
        // Two scripts in 3,000 rounds make 6,000 if no damage is noticed. The range demands at
        // least one script served and fewer than that total.
        Assert.InRange(served, 1, 5_999);
    }

    /// <summary>
    /// The values are the name length, offset, stored length and plain length of one entry over 4
    /// bytes of data. Offset 1 with 4 stored bytes ends at 5, one too far; offset uint.MaxValue
    /// would wrap to 3 in 32-bit arithmetic and seem to fit. Deflate expands at most about 1032
    /// times, so 4 stored bytes cannot yield 4 * 1032 + 1.
    /// </summary>
    [Theory]
    [InlineData(0, 4, 0, 1, "name of an impossible length")]
    [InlineData(int.MaxValue, 4, 0, 1, "name of an impossible length")]
    [InlineData(-1, 4, 0, 1, "name of an impossible length")]
    [InlineData(1, 1, 4, 1, "ends within 'a'")]
    [InlineData(1, uint.MaxValue, 4, 1, "ends within 'a'")]
    [InlineData(1, 0, 4, uint.MaxValue, "impossible length")]
    [InlineData(1, 0, 4, 4 * 1032 + 1, "impossible length")]
    public void An_index_that_points_outside_its_archive_is_refused(int nameLength, uint offset, uint stored, uint length, string fault)
    {
        var index = new MemoryStream();
        var writer = new BinaryWriter(index);
        writer.Write(nameLength);
        // One byte of name is written whatever nameLength claims.
        writer.Write((byte)'a');
        writer.Write(offset);
        writer.Write(stored);
        writer.Write(length);
        var error = Assert.Throws<InvalidDataException>(() => new ScriptArchive(WithIndex(1, index.ToArray()), ScriptArchive.DefaultKey));
        Assert.Contains(fault, error.Message);
    }

    [Fact]
    public void A_small_file_cannot_cause_a_large_allocation()
    {
        byte[] archive = WithIndex(uint.MaxValue, []);
        // Byte 16 holds the plain length of the index, after the magic, the 1, the entry count and
        // the stored length. The index is really empty, so neither this claim nor the huge count
        // may be used to size a buffer before it is checked.
        BinaryPrimitives.WriteUInt32LittleEndian(archive.AsSpan(16), ScriptArchive.MaxEntryLength);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<InvalidDataException>(() => new ScriptArchive(archive, ScriptArchive.DefaultKey));
        Assert.Throws<InvalidDataException>(() => new ScriptArchive(WithIndex(uint.MaxValue, []), ScriptArchive.DefaultKey));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }

    [Fact]
    public void Ambiguous_entry_names_are_not_written()
    {
        // Both names become "a.lua" once the slash is dropped, and "/" becomes empty. A name
        // outside ASCII is refused too.
        Refused("a.lua", "/a.lua");
        Refused("");
        Refused("/");
        Refused("ä.lua");

        static void Refused(params string[] names) =>
            Assert.Throws<ArgumentException>(() => ScriptArchive.Write(names.Select(name => (name, Text("x"))), ScriptArchive.DefaultKey));
    }

    /// <summary>An archive with 4 bytes of data and the index given, which is stored as the format requires.</summary>
    static byte[] WithIndex(uint count, byte[] index, uint key = ScriptArchive.DefaultKey)
    {
        // The count is written as given and need not agree with the index, which lets tests lie
        // about it.
        byte[] stored = Stored(index, key);
        var archive = new MemoryStream();
        var writer = new BinaryWriter(archive);
        writer.Write("ADFS"u8);
        writer.Write(1);
        writer.Write(count);
        writer.Write(stored.Length);
        writer.Write(index.Length);
        writer.Write(stored);
        writer.Write(0);
        return archive.ToArray();
    }

    static byte[] Stored(byte[] plain, uint key)
    {
        byte[] stored = new byte[Compressor.DeflateBound(plain.Length)];
        // Trimmed before encryption, so that the cipher runs over exactly the bytes that are
        // stored.
        Array.Resize(ref stored, Compressor.Deflate(stored, plain));
        new BlockCipher(key).Encrypt(stored);
        return stored;
    }

    static void Fails(nint analyser, string? path, string cause)
    {
        Assert.False(ParsePackageFile(analyser, path, out string? error));
        Assert.Contains(cause, error);
    }

    string Archive(string name, string? seed, params (string Name, string Text)[] scripts)
    {
        string path = Path.Combine(folder, name);
        // KeyOf(null) gives the key that an analyser uses when no seed has been set on it.
        File.WriteAllBytes(path, ScriptArchive.Write(scripts.Select(script => (script.Name, Text(script.Text))), ScriptArchive.KeyOf(seed)));
        return path;
    }

    string? Script(string path)
    {
        if (!GetFileBuff(analyser, path, out nint buffer, out int length))
        {
            // A failed lookup must leave both results zero, so there is nothing to free.
            Assert.Equal((0, 0), (buffer, length));
            return null;
        }
        // The length counts UTF-8 bytes, not characters. The text is copied into a string before
        // the buffer, which the caller owns, is released.
        string text = Marshal.PtrToStringUTF8(buffer, length);
        Assert.True(FreeHGlobal(buffer));
        return text;
    }

    static byte[] Text(string text) => Encoding.UTF8.GetBytes(text);
}
