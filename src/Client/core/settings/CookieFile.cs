using System.Buffers.Binary;

namespace Client.Core;

/// <summary>
/// A settings file: magic, version and the text's length as 32-bit words, then as many bytes as the text has, which hold
/// it as a zlib stream followed by zeros, scrambled. A save replaces the file whole, whenever the process may end.
/// </summary>
static class CookieFile
{
    const int HeaderLength = 12;
    /// <summary>No zlib stream grows by more than this, so a header that promises more is damaged.</summary>
    const long LargestGrowth = 1032;

    /// <summary>The text, or none and what is wrong with the file.</summary>
    public static byte[]? Read(string path, out string error)
    {
        byte[] file;
        error = "open cookie file failed";
        try
        {
            using var stream = File.OpenRead(path);
            error = "Read cfg buffer error";
            file = new byte[stream.Length];
            stream.ReadExactly(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }

        error = "cookie file size is less than CookieHeader's length  ";
        if (file.Length < HeaderLength) return null;
        error = "CookieFile Format Error!";
        if (BinaryPrimitives.ReadInt32LittleEndian(file) != Define.WINCLIENT_COOKIE_FILE) return null;
        error = "CookieFile Need Update!";
        if (BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(4)) != Define.COOKIE_FILE_VERSION) return null;

        error = "cookie DataDeflate.Inflate failed";
        int raw_file_size = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(8));
        byte[] body = file[HeaderLength..];
        if (raw_file_size < 0 || raw_file_size > body.Length * LargestGrowth) return null;
        byte[] text = new byte[raw_file_size];
        DataEncrypt.DecryptDataAsTable(body, (uint)body.Length, Define.CFGFILE_SEED);
        return DataDeflate.Inflate(body, body.Length, text, text.Length) < 0 ? null : text;
    }

    /// <summary>
    /// The whole file, or none when the text does not compress into its own length. One that resists gets blank lines at
    /// its end, which take next to no room.
    /// </summary>
    public static byte[]? Encode(ReadOnlySpan<byte> text) =>
        TryEncode(text) ?? TryEncode([.. text, .. Enumerable.Repeat((byte)'\n', 64 + text.Length / 256)]);

    static byte[]? TryEncode(ReadOnlySpan<byte> text)
    {
        byte[] file = new byte[HeaderLength + text.Length];
        var body = file.AsSpan(HeaderLength);
        if (Travix.Compressor.Deflate(body, text) < 0) return null;
        DataEncrypt.EncryptDataAsTable(body, (uint)body.Length, Define.CFGFILE_SEED);
        BinaryPrimitives.WriteInt32LittleEndian(file, Define.WINCLIENT_COOKIE_FILE);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), Define.COOKIE_FILE_VERSION);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), text.Length);
        return file;
    }
}
