/*
 * Opens a bundle by checking its header and table of contents, then reads and, where needed,
 * inflates single assets on demand. Both constructors go through ReadContents, and ReadBytes hides
 * whether the bytes come from a file handle or from memory. The static Write produces the same
 * layout. Offsets are not stored: they follow from the order of the entries and their stored
 * lengths, so Write and ReadContents must agree on the order of fields and assets.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using Microsoft.Win32.SafeHandles;

namespace EbonEngine;

/// <summary>One entry of a bundle's table of contents. The asset is deflated if its stored length is less than its length.</summary>
public sealed record AssetEntry(string Name, string Kind, long Offset, int StoredLength, int Length);

/// <summary>A reference to an asset. A null bundle means the same bundle.</summary>
readonly record struct AssetAddress(string? Bundle, string Name, string Kind);

/// <summary>
/// The layout of an <c>.ebon3d</c> file, on disk or in memory: the magic "EBON", the version and the length of the table of
/// contents (4 bytes each, little-endian), the table, and the assets' bytes.
/// </summary>
sealed class BundleFile : IDisposable
{
    const int Version = 1, HeaderLength = 12;
    /// <summary>Sanity limits for untrusted sizes. Deflate compresses by at most 1032 to 1.</summary>
    const int MaxAssetSize = 256 << 20, MaxCompressionRatio = 1032;

    readonly SafeFileHandle? handle;
    readonly ReadOnlyMemory<byte> memory;
    readonly string source;

    /// <summary>The name used in error messages.</summary>
    public string Source => source;
    /// <summary>The name by which other bundles refer to this one.</summary>
    public string Name { get; }
    public AssetEntry[] Entries { get; }
    /// <summary>
    /// BundleWriter.LinkTo numbers these from 1 and keeps 0 for null, so their order must survive
    /// writing and reading.
    /// </summary>
    public AssetAddress[] Links { get; }

    public BundleFile(string path)
    {
        // Others may write, rename or delete the file while it is open, which is why ReadBytes
        // checks for an early end.
        handle = File.OpenHandle(path, share: FileShare.ReadWrite | FileShare.Delete);
        source = path;
        // When the contents are rejected, the caller gets no object to dispose, so the handle is
        // closed here.
        try { (Name, Links, Entries) = ReadContents(RandomAccess.GetLength(handle)); }
        catch { handle.Dispose(); throw; }
    }

    public BundleFile(ReadOnlyMemory<byte> file, string source)
    {
        memory = file;
        this.source = source;
        (Name, Links, Entries) = ReadContents(file.Length);
    }

    /// <summary>
    /// Later reads from a file then fail with an IOException; a bundle in memory has no handle and
    /// stays readable.
    /// </summary>
    public void Dispose() => handle?.Dispose();

    /// <summary>Thread-safe.</summary>
    public BoundedReader Read(AssetEntry entry)
    {
        // The offset is passed with each read and no file position is shared, so parallel calls do
        // not disturb one another.
        var stored = ReadBytes(entry.Offset, entry.StoredLength);
        string name = $"{source}, {entry.Kind} {entry.Name}";
        return new BoundedReader(entry.StoredLength == entry.Length ? stored : Inflate(stored, entry.Length, name), name);
    }

    (string, AssetAddress[], AssetEntry[]) ReadContents(long length)
    {
        // A file shorter than the header leaves this span empty, which the next check rejects
        // without reading past the end.
        var header = length < HeaderLength ? default : ReadBytes(0, HeaderLength).Span;
        if (header.Length == 0 || !header[..4].SequenceEqual("EBON"u8)) throw new InvalidDataException($"{source} is not a bundle.");
        int version = BinaryPrimitives.ReadInt32LittleEndian(header[4..]), contentsLength = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
        if (version != Version) throw new InvalidDataException($"{source} has version {version}; this engine reads version {Version}.");
        // Checked before ReadBytes allocates an array of this length.
        if (contentsLength < 0 || contentsLength > length - HeaderLength) throw new InvalidDataException($"{source} ends within its contents.");

        var contents = new BoundedReader(ReadBytes(HeaderLength, contentsLength), source);
        string name = contents.Text();
        // A link is three text numbers of at least one byte each; an entry below has two texts and
        // two integers, hence four.
        var links = new AssetAddress[contents.Count(smallestElement: 3)];
        for (int i = 0; i < links.Length; i++)
            links[i] = new AssetAddress(contents.OptionalText(), contents.Text(), contents.Text());

        var entries = new AssetEntry[contents.Count(smallestElement: 4)];
        // With a table of 100 bytes the first asset starts at 112; if it stores 40 bytes, the
        // second starts at 152.
        long offset = HeaderLength + contentsLength;
        for (int i = 0; i < entries.Length; i++)
        {
            var entry = new AssetEntry(contents.Text(), contents.Text(), offset, contents.Int(0, int.MaxValue), contents.Int(0, MaxAssetSize));
            // Bounds what Inflate will allocate: 10 stored bytes can claim at most 10320. Zero
            // stored bytes allow only a length of zero.
            if (entry.StoredLength > entry.Length || entry.Length > (long)entry.StoredLength * MaxCompressionRatio)
                throw contents.Damaged($"{entry.Name} cannot have {entry.StoredLength} bytes for {entry.Length}");
            entries[i] = entry;
            offset += entry.StoredLength;
        }
        // An exact sum proves that each entry lies within the file, so Read needs no range check
        // of its own. Trailing bytes are rejected too.
        if (offset != length) throw new InvalidDataException($"{source} has {length} bytes instead of {offset}.");
        return (name, links, entries);
    }

    ReadOnlyMemory<byte> ReadBytes(long offset, int length)
    {
        // A slice without a copy. The cast fits because checked offsets never exceed the length of
        // the memory.
        if (handle is null) return memory.Slice((int)offset, length);
        byte[] bytes = new byte[length];
        try
        {
            for (int read = 0; read < length;)
            {
                // One read may return fewer bytes than requested, so the loop continues until the
                // array is full; zero means the end of the file.
                int more = RandomAccess.Read(handle, bytes.AsSpan(read), offset + read);
                if (more == 0) throw new InvalidDataException($"{source} has become shorter since it was opened.");
                read += more;
            }
            return bytes;
        }
        catch (ObjectDisposedException) { throw new IOException($"{source} was closed before all of it had been read."); }
    }

    static unsafe byte[] Inflate(ReadOnlyMemory<byte> stored, int length, string name)
    {
        byte[] bytes = new byte[length];
        // The stream reads through a raw pointer, so the memory must stay pinned until the stream
        // is disposed, which happens first.
        using var pin = stored.Pin();
        using var deflated = new ZLibStream(new UnmanagedMemoryStream((byte*)pin.Pointer, stored.Length), CompressionMode.Decompress);
        try
        {
            // The data must give exactly the promised length: too few bytes fail the first test,
            // and any further byte fails the second. Both cases end in the same exception as a
            // decompression error.
            if (deflated.ReadAtLeast(bytes, length, throwOnEndOfStream: false) == length && deflated.ReadByte() < 0) return bytes;
        }
        catch (Exception e) when (e is InvalidDataException or IOException) { }
        throw new InvalidDataException($"{name} is damaged.");
    }

    /// <summary>Deterministic: the same input gives the same bytes.</summary>
    public static byte[] Write(string name, IReadOnlyList<AssetAddress> links, IReadOnlyList<(string Name, string Kind, byte[] Bytes)> assets)
    {
        // ReadContents reads these fields back in the same order.
        var contents = new BoundedWriter();
        contents.Text(name);
        contents.Count(links.Count);
        foreach (var link in links)
        {
            contents.Text(link.Bundle);
            contents.Text(link.Name);
            contents.Text(link.Kind);
        }

        var stored = new List<byte[]>();
        contents.Count(assets.Count);
        foreach (var asset in assets)
        {
            if (asset.Bytes.Length > MaxAssetSize) throw new InvalidDataException($"{asset.Name} is larger than {MaxAssetSize >> 20} MB.");
            byte[] deflated = Deflate(asset.Bytes);
            // Keeps the deflated form only if it saves more than an eighth: 800 bytes must shrink
            // below 700. Otherwise both lengths in the entry are equal, which tells Read not to
            // inflate.
            stored.Add(deflated.Length < asset.Bytes.Length - asset.Bytes.Length / 8 ? deflated : asset.Bytes);
            contents.Text(asset.Name);
            contents.Text(asset.Kind);
            contents.Int(stored[^1].Length);
            contents.Int(asset.Bytes.Length);
        }

        // The table has to be complete first, because the header holds its length.
        byte[] table = contents.ToArray();
        var file = new MemoryStream();
        Span<byte> header = stackalloc byte[HeaderLength];
        "EBON"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], Version);
        BinaryPrimitives.WriteInt32LittleEndian(header[8..], table.Length);
        file.Write(header);
        file.Write(table);
        // Without gaps and in table order, since readers derive each offset by adding up the
        // stored lengths.
        foreach (byte[] bytes in stored) file.Write(bytes);
        return file.ToArray();
    }

    static byte[] Deflate(byte[] bytes)
    {
        var target = new MemoryStream();
        // The stream must be disposed before the result is taken, because only then are the last
        // block and the checksum written.
        using (var deflating = new ZLibStream(target, CompressionLevel.Optimal)) deflating.Write(bytes);
        return target.ToArray();
    }
}
