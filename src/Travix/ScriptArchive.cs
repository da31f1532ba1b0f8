using System.Buffers;
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Travix;

/// <summary>
/// A script archive in the "ADFS" format: header, index and entry data. The index and each entry are compressed, then encrypted.
/// An invalid archive is rejected with an <see cref="InvalidDataException"/> that gives the reason. The bytes are held in memory,
/// because an update may overwrite the file at any time.
/// </summary>
public sealed class ScriptArchive
{
    /// <summary>The first four bytes, "ADFS", as a word.</summary>
    public const uint FourCC = 0x53464441;

    public const uint Version = 1;

    /// <summary>The key of archives written without a seed. It only obfuscates the scripts.</summary>
    public const uint DefaultKey = 0x5A7E11C3;

    public const int HeaderLength = 20;

    /// <summary>The maximum archive size, in bytes.</summary>
    public const int MaxLength = 256 << 20;

    /// <summary>The maximum decompressed size of an entry or the index, in bytes.</summary>
    public const int MaxEntryLength = 64 << 20;

    /// <summary>One entry of the index. The offset counts from the start of the data.</summary>
    public readonly record struct Entry(string Name, uint Offset, uint StoredLength, uint Length);

    readonly byte[] archive;
    readonly int dataStart;
    readonly uint key;

    public ScriptArchive(byte[] archive, uint key)
    {
        this.archive = archive;
        this.key = key;
        if (archive.Length < HeaderLength) throw Fault("is shorter than its header");
        if (Word(0) != FourCC) throw Fault("is not a script archive");
        if (Word(4) != Version) throw Fault($"has version {Word(4)}, not {Version}");
        uint count = Word(8);
        uint stored = Word(12);
        uint length = Word(16);
        if (stored > archive.Length - HeaderLength) throw Fault("ends within its index");
        if (length > MaxEntryLength || !IsPlausibleLength(stored, length))
            throw Fault($"has an index of an impossible length, {length}");
        dataStart = HeaderLength + (int)stored;

        byte[] index = new byte[length];
        if (!Decode(archive.AsSpan(HeaderLength, (int)stored), index)) throw Fault("has a damaged index, or another key");
        Entries = ReadIndex(index, count);
    }

    public IReadOnlyList<Entry> Entries { get; }

    /// <summary>The stored bytes of all entries.</summary>
    public ReadOnlySpan<byte> Data => archive.AsSpan(dataStart);

    /// <summary>
    /// Derives a key from a seed string. Every character counts, including a trailing newline. Its UTF-8 bytes are hashed, because the table has
    /// only 256 words for each type.
    /// </summary>
    public static uint KeyOf(string? seed) =>
        string.IsNullOrEmpty(seed) ? DefaultKey : CryptTable.HashString(type: 3, Encoding.Latin1.GetString(Encoding.UTF8.GetBytes(seed)));

    /// <summary>Reads an archive file, and verifies its MD5 if one is given. The header is checked before the rest is read.</summary>
    public static ScriptArchive Read(string path, uint key, string? md5 = null)
    {
        using var file = File.OpenHandle(path, options: FileOptions.SequentialScan);
        long length = RandomAccess.GetLength(file);
        byte[] header = new byte[(int)Math.Min(length, HeaderLength)];
        Fill(header, 0);
        if (length >= HeaderLength && BinaryPrimitives.ReadUInt32LittleEndian(header) != FourCC)
            throw Fault("is not a script archive");
        if (length > MaxLength) throw Fault($"is longer than {MaxLength} bytes");
        byte[] archive = new byte[length];
        Fill(archive, 0);
        if (md5 is not null && !md5.Equals(Convert.ToHexString(MD5.HashData(archive)), StringComparison.OrdinalIgnoreCase))
            throw Fault("is not the expected one: its MD5 differs");
        return new ScriptArchive(archive, key);

        void Fill(Span<byte> bytes, long from)
        {
            while (bytes.Length > 0)
            {
                int read = RandomAccess.Read(file, bytes, from);
                if (read == 0) throw Fault("became shorter while it was read");
                bytes = bytes[read..];
                from += read;
            }
        }
    }

    /// <summary>Writes an archive with the files in the order given. The same files give the same bytes.</summary>
    public static byte[] Write(IEnumerable<(string Name, byte[] Content)> files, uint key)
    {
        var index = new MemoryStream();
        var data = new MemoryStream();
        var names = new HashSet<string>();
        var record = new BinaryWriter(index);
        foreach (var (name, content) in files)
        {
            if (WithoutSlash(name) is "" || !Ascii.IsValid(name))
                throw new ArgumentException($"'{name}' cannot be the name of an archive entry: it must have ASCII characters only");
            if (!names.Add(WithoutSlash(name))) throw new ArgumentException($"'{name}' is in the archive twice");
            byte[] stored = Encode(name, content, key);
            record.Write(name.Length);
            record.Write(Encoding.ASCII.GetBytes(name));
            record.Write((uint)data.Length);
            record.Write((uint)stored.Length);
            record.Write((uint)content.Length);
            data.Write(stored);
            if (data.Length > MaxLength) throw new ArgumentException($"the archive would be longer than {MaxLength} bytes");
        }

        byte[] storedIndex = Encode("the index", index.ToArray(), key);
        var archive = new MemoryStream();
        var header = new BinaryWriter(archive);
        header.Write(FourCC);
        header.Write(Version);
        header.Write(names.Count);
        header.Write(storedIndex.Length);
        header.Write((uint)index.Length);
        header.Write(storedIndex);
        data.WriteTo(archive);
        return archive.ToArray();
    }

    /// <summary>Decodes an entry into a buffer of exactly its length; false if its data is corrupt.</summary>
    public bool Open(Entry entry, Span<byte> content) => Decode(Data.Slice((int)entry.Offset, (int)entry.StoredLength), content);

    /// <summary>The lookup key of an entry: its name without one leading slash.</summary>
    internal static string WithoutSlash(string name) => name.StartsWith('/') ? name[1..] : name;

    List<Entry> ReadIndex(ReadOnlySpan<byte> index, uint count)
    {
        var entries = new List<Entry>();
        var names = new HashSet<string>();
        for (; count > 0; count--)
        {
            if (index.Length < 4) throw Fault("has an index that ends early");
            int nameLength = BinaryPrimitives.ReadInt32LittleEndian(index);
            if (nameLength <= 0 || nameLength > index.Length - 16)
                throw Fault("has an index with a name of an impossible length");
            var name = index.Slice(4, nameLength);
            if (!Ascii.IsValid(name)) throw Fault("has an index with a name that is not ASCII");
            var numbers = index[(4 + nameLength)..];
            var entry = new Entry(Encoding.ASCII.GetString(name), BinaryPrimitives.ReadUInt32LittleEndian(numbers),
                BinaryPrimitives.ReadUInt32LittleEndian(numbers[4..]), BinaryPrimitives.ReadUInt32LittleEndian(numbers[8..]));
            if ((long)entry.Offset + entry.StoredLength > archive.Length - dataStart) throw Fault($"ends within '{entry.Name}'");
            if (entry.Length > MaxEntryLength || !IsPlausibleLength(entry.StoredLength, entry.Length))
                throw Fault($"gives '{entry.Name}' an impossible length, {entry.Length}");
            if (!names.Add(WithoutSlash(entry.Name))) throw Fault($"holds '{entry.Name}' twice");
            entries.Add(entry);
            index = numbers[12..];
        }
        return entries;
    }

    bool Decode(ReadOnlySpan<byte> stored, Span<byte> content)
    {
        byte[] plain = ArrayPool<byte>.Shared.Rent(stored.Length);
        stored.CopyTo(plain);
        new BlockCipher(key).Decrypt(plain.AsSpan(0, stored.Length));
        int length = Compressor.Inflate(plain.AsSpan(0, stored.Length), content);
        ArrayPool<byte>.Shared.Return(plain);
        return length == content.Length;
    }

    static byte[] Encode(string name, byte[] content, uint key)
    {
        if (content.Length > MaxEntryLength) throw new ArgumentException($"'{name}' is longer than {MaxEntryLength} bytes");
        byte[] stored = new byte[Compressor.DeflateBound(content.Length)];
        Array.Resize(ref stored, Compressor.Deflate(stored, content));
        new BlockCipher(key).Encrypt(stored);
        return stored;
    }

    uint Word(int offset) => BinaryPrimitives.ReadUInt32LittleEndian(archive.AsSpan(offset));

    /// <summary>Deflate's maximum ratio is 1032:1, so a small file cannot demand a large allocation.</summary>
    static bool IsPlausibleLength(uint stored, uint length) => length <= stored * 1032L;

    static InvalidDataException Fault(string fault) => new("the file " + fault);
}
