/*
 * Serves a byte array as HTTP content, written through the inherited Send so that progress is
 * reported.
 */
using System.Net;
using System.Net.Http.Headers;

namespace EbonEngine;

/// <summary>A POST body from memory.</summary>
public sealed class RequestBody : UploadContent
{
    readonly byte[] bytes;

    public RequestBody(byte[] bytes, string? contentType = null)
    {
        this.bytes = bytes;
        if (contentType is not null) Headers.ContentType = MediaTypeHeaderValue.Parse(contentType);
    }

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) => Send(bytes, stream);

    protected override bool TryComputeLength(out long length)
    {
        // Knowing the length lets the request state it up front instead of using chunked encoding.
        length = bytes.Length;
        return true;
    }
}
