using System.Net;
using System.Net.Http.Headers;

namespace EbonEngine;

/// <summary>What a request posts. It goes out in pieces and tells of each, so that a long upload over a slow line doesn't time out.</summary>
public sealed class RequestBody : HttpContent
{
    const int Piece = 16 * 1024;
    readonly byte[] bytes;

    public RequestBody(byte[] bytes, string? contentType = null)
    {
        this.bytes = bytes;
        if (contentType is not null) Headers.ContentType = MediaTypeHeaderValue.Parse(contentType);
    }

    /// <summary>Hears how many bytes have been handed to the system.</summary>
    internal Action<int>? PieceSent { get; set; }

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
    {
        for (int sent = 0; sent < bytes.Length; sent += Piece)
        {
            await stream.WriteAsync(bytes.AsMemory(sent, Math.Min(Piece, bytes.Length - sent)));
            PieceSent?.Invoke(sent + Piece);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = bytes.Length;
        return true;
    }
}
