using System.Net;
using System.Net.Http.Headers;

namespace EbonEngine;

/// <summary>A POST body. It is sent in chunks and reports progress, so that a long upload over a slow connection does not time out.</summary>
public sealed class RequestBody : HttpContent
{
    const int ChunkSize = 16 * 1024;
    readonly byte[] bytes;

    public RequestBody(byte[] bytes, string? contentType = null)
    {
        this.bytes = bytes;
        if (contentType is not null) Headers.ContentType = MediaTypeHeaderValue.Parse(contentType);
    }

    /// <summary>Called with the number of bytes written to the socket so far.</summary>
    internal Action<int>? ChunkSent { get; set; }

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
    {
        for (int sent = 0; sent < bytes.Length; sent += ChunkSize)
        {
            await stream.WriteAsync(bytes.AsMemory(sent, Math.Min(ChunkSize, bytes.Length - sent)));
            ChunkSent?.Invoke(sent + ChunkSize);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = bytes.Length;
        return true;
    }
}
