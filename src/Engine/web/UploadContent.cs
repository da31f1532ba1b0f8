namespace EbonEngine;

/// <summary>A POST body that reports its progress, so that a long upload over a slow connection does not time out.</summary>
public abstract class UploadContent : HttpContent
{
    const int ChunkSize = 16 * 1024;
    long sent;

    /// <summary>Called with the number of bytes written to the socket so far.</summary>
    internal Action<long>? ChunkSent { get; set; }

    /// <summary>Writes the next part of the body. Every part must go through here.</summary>
    protected async Task Send(ReadOnlyMemory<byte> bytes, Stream connection)
    {
        for (int start = 0; start < bytes.Length; start += ChunkSize)
        {
            var chunk = bytes.Slice(start, Math.Min(ChunkSize, bytes.Length - start));
            await connection.WriteAsync(chunk);
            sent += chunk.Length;
            ChunkSent?.Invoke(sent);
        }
    }
}
