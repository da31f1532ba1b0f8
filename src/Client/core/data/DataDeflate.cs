using Travix;

namespace Client.Core;

/// <summary>
/// Compresses and decompresses whole buffers in zlib format. The caller supplies both buffers, and every failure returns -1.
/// Thread-safe.
/// </summary>
public static class DataDeflate
{
    /// <summary>Returns the compressed length, or -1 if the output does not fit.</summary>
    public static int Deflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        Compressor.Deflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen));

    /// <summary>
    /// Returns <paramref name="uncomprLen"/>, even if fewer bytes were written; the rest of the buffer is unchanged. Returns -1
    /// if the stream is corrupt or truncated, or does not fit.
    /// </summary>
    public static int Inflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        Compressor.Inflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen)) < 0 ? -1 : uncomprLen;
}

/// <summary>
/// Compression with the companion library's convention: a failure returns uint.MaxValue. Nothing here uses it: it is kept for older games.
/// </summary>
public static class DataConvert
{
    public static uint Deflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        (uint)Compressor.Deflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen));
}
