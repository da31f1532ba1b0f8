using System.Buffers.Binary;
using Travix;

namespace Client.Core;

/// <summary>
/// The settings file format: magic number, version and text length as 32-bit words, then an encrypted body of that length. The
/// body is the zlib-compressed text, padded with zeros.
/// </summary>
static class CookieFile
{
    const int HeaderLength = 12;

    /// <summary>
    /// Returns the text. Throws <see cref="InvalidDataException"/> for a corrupt file; other exceptions may be temporary.
    /// </summary>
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
    /// Builds the file. The compressed text must fit in the text's own length, so an incompressible text is padded with blank
    /// lines. Null if it still does not fit.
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
