using System.Buffers.Binary;
using Travix;

namespace Client.Core;

/// <summary>
/// A settings file: magic, version and the text's length as 32-bit words, then as many bytes as the text has, which hold
/// it as a zlib stream followed by zeros, scrambled. A save replaces the file whole, whenever the process may end.
/// </summary>
static class CookieFile
{
    const int HeaderLength = 12;

    /// <summary>The text. Damage is an <see cref="InvalidDataException"/>; other errors say that the file cannot be read now.</summary>
    public static byte[] Read(string path)
    {
        byte[] file = File.ReadAllBytes(path);
        if (file.Length < HeaderLength) throw new InvalidDataException("cookie file size is less than CookieHeader's length  ");
        if (Word(0) != Define.WINCLIENT_COOKIE_FILE) throw new InvalidDataException("CookieFile Format Error!");
        if (Word(4) != Define.COOKIE_FILE_VERSION) throw new InvalidDataException("CookieFile Need Update!");

        var body = file.AsSpan(HeaderLength);
        int raw_file_size = Word(8);
        if (raw_file_size < 0 || raw_file_size > body.Length) throw new InvalidDataException("cookie DataDeflate.Inflate failed");
        byte[] text = new byte[raw_file_size];
        DataEncrypt.DecryptHashTableData(body, Define.CFGFILE_SEED);
        return Compressor.Inflate(body, text) >= 0 ? text : throw new InvalidDataException("cookie DataDeflate.Inflate failed");

        int Word(int offset) => BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(offset));
    }

    /// <summary>
    /// The whole file, or none when the text does not compress into its own length. One that resists gets blank lines at
    /// its end, which take next to no room.
    /// </summary>
    public static byte[]? Encode(ReadOnlySpan<byte> text) =>
        TryEncode(text) ?? TryEncode([.. text, .. Enumerable.Repeat((byte)'\n', 64 + text.Length / 8)]);

    static byte[]? TryEncode(ReadOnlySpan<byte> text)
    {
        byte[] file = new byte[HeaderLength + text.Length];
        var body = file.AsSpan(HeaderLength);
        if (Compressor.Deflate(body, text) < 0) return null;
        DataEncrypt.EncryptHashTableData(body, Define.CFGFILE_SEED);
        BinaryPrimitives.WriteInt32LittleEndian(file, Define.WINCLIENT_COOKIE_FILE);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), Define.COOKIE_FILE_VERSION);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), text.Length);
        return file;
    }
}
