using Travix;

namespace Client.Core;

/// <summary>
/// Whole buffers to zlib streams and back. Callers know both lengths and own both buffers; every failure is -1. Calls
/// share nothing and may come from any thread.
/// </summary>
public static class DataDeflate
{
    /// <summary>The length of the stream, or -1 when it does not fit.</summary>
    public static int Deflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        Compressor.Deflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen));

    /// <summary>
    /// The capacity given, however many bytes the stream held; bytes beyond them are left as they were. -1 when the stream
    /// is damaged, ends early or does not fit.
    /// </summary>
    public static int Inflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        Compressor.Inflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen)) < 0 ? -1 : uncomprLen;
}

/// <summary>The companion library's own form of the same: a failure is all bits set.</summary>
public static class DataConvert
{
    public static uint Deflate(byte[] compr, int comprLen, byte[] uncompr, int uncomprLen) =>
        (uint)Compressor.Deflate(compr.AsSpan(0, comprLen), uncompr.AsSpan(0, uncomprLen));
}
