using System.Buffers;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;

namespace EbonEngine;

/// <summary>
/// The response to an HTTP request, as a stream. All HTTP goes through this class, so the same rules apply everywhere: a request
/// is sent once, without proxy or cookies, and no server can block the reader indefinitely. Every failure, including a truncated
/// body, is an <see cref="HttpFailure"/>.
/// </summary>
/// <remarks>HTTPS servers need a valid certificate, and redirects from HTTPS to HTTP are not followed.</remarks>
public sealed class HttpReply : Stream
{
    const int DefaultTimeout = 15_000;
    /// <summary>The minimum download rate in bytes per second. A server that trickles less eventually times out.</summary>
    const int MinDownloadRate = 1024;
    /// <summary>The bytes of an upload that the OS may buffer, and the minimum upload rate in bytes per millisecond.</summary>
    const int SendBuffer = 256 * 1024, MinUploadRate = 16;
    /// <summary>The default limit on the decompressed body, in bytes.</summary>
    public const int MaxBodyLength = 256 << 20;

    static readonly HttpClient reusing = Client(TimeSpan.FromMinutes(5)), closing = Client(TimeSpan.Zero);
    /// <summary>
    /// By address, such as "https://host", whether the last reply had version 1.1. A server of version 1.0 closes each connection
    /// after its reply, and a request that is sent on it meanwhile is lost. So connections are reused only when the version is known.
    /// </summary>
    static readonly ConcurrentDictionary<string, bool> keepsConnections = [];

    readonly int timeout;
    readonly CancellationToken stop;
    readonly CancellationTokenSource limit;
    /// <summary>The remaining timeout in milliseconds. Waiting uses it up, and received bytes restore some.</summary>
    double left;
    HttpResponseMessage? reply;
    Stream? body;

    /// <param name="lifetime">How long a connection is reused, to pick up DNS changes; zero closes it after one reply.</param>
    static HttpClient Client(TimeSpan lifetime) => new(new SocketsHttpHandler
    {
        UseProxy = false,
        UseCookies = false,
        PooledConnectionLifetime = lifetime,
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(4), // a request is lost if the server is just closing the idle connection
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    HttpReply(int timeout, CancellationToken stop)
    {
        left = this.timeout = timeout > 0 ? timeout : DefaultTimeout;
        this.stop = stop;
        limit = CancellationTokenSource.CreateLinkedTokenSource(stop);
    }

    /// <summary>Creates a request that accepts a compressed reply, which <see cref="CopyBody"/> decodes. With a body it is a POST.</summary>
    public static HttpRequestMessage Request(string address, RequestBody? body = null)
    {
        var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, address) { Content = body };
        request.Headers.TryAddWithoutValidation("Accept-Encoding", "gzip,deflate");
        return request;
    }

    /// <summary>Sends a request and waits for the response headers.</summary>
    /// <param name="timeout">The inactivity timeout in milliseconds; 0 means 15 seconds.</param>
    /// <param name="stop">Cancels the request.</param>
    /// <param name="readsErrors">Returns a reply with an error status instead of throwing.</param>
    public static async Task<HttpReply> OpenAsync(HttpRequestMessage request, int timeout = 0, CancellationToken stop = default, bool readsErrors = false)
    {
        var reply = new HttpReply(timeout, stop);
        try
        {
            await reply.Send(request);
            if (reply.Error is { } error && !readsErrors) throw new HttpFailure(error, reply.Status);
            return reply;
        }
        catch
        {
            reply.Dispose();
            throw;
        }
    }

    /// <summary>The blocking form, for worker threads.</summary>
    public static HttpReply Open(HttpRequestMessage request, int timeout = 0, CancellationToken stop = default) =>
        OpenAsync(request, timeout, stop).GetAwaiter().GetResult();

    public int Status => (int)reply!.StatusCode;
    /// <summary>The status description, such as "Not Found".</summary>
    public string Reason => reply!.ReasonPhrase ?? "";
    /// <summary>An error status with its text, such as "404 Not Found"; null on success.</summary>
    public string? Error => reply!.IsSuccessStatusCode ? null : $"{Status} {reply.ReasonPhrase}";
    public HttpContentHeaders Headers => reply!.Content.Headers;

    /// <summary>Copies the whole body, decompressed. Throws if it exceeds the limit.</summary>
    public async Task CopyBodyAsync(Stream target, int longest = MaxBodyLength)
    {
        await using var decompressed = Decompressed();
        byte[] chunk = ArrayPool<byte>.Shared.Rent(32 * 1024);
        try
        {
            for (long length = 0; await decompressed.ReadAsync(chunk) is > 0 and var read; target.Write(chunk, 0, read))
                if ((length += read) > longest) throw new HttpFailure($"the reply is longer than {longest} bytes");
        }
        finally { ArrayPool<byte>.Shared.Return(chunk); }
    }

    /// <summary>The blocking form, for worker threads.</summary>
    public void CopyBody(Stream target, int longest = MaxBodyLength) => CopyBodyAsync(target, longest).GetAwaiter().GetResult();

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        long began = Stopwatch.GetTimestamp();
        limit.CancelAfter((int)left);
        try
        {
            int read = await body!.ReadAsync(buffer, limit.Token);
            limit.CancelAfter(Timeout.Infinite); // the caller's time between reads does not count
            double earned = read * 1000.0 / MinDownloadRate - Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            left = Math.Clamp(left + earned, 0, timeout);
            return read;
        }
        catch (Exception e) when (IsTransportError(e)) { throw Failure(e); }
    }

    public override int Read(byte[] buffer, int offset, int count) => ReadAsync(buffer.AsMemory(offset, count)).AsTask().GetAwaiter().GetResult();

    async Task Send(HttpRequestMessage request)
    {
        // The runtime retries a request without a body up to three times if the server hangs up. The server may already have
        // acted on it, as in a purchase, so an empty body is added to leave retries to the caller.
        request.Content ??= new RequestBody([]);
        if (request.Content is UploadContent upload) upload.ChunkSent = sent => limit.CancelAfter(timeout + (int)Math.Min(sent, SendBuffer) / MinUploadRate);
        string server = request.RequestUri is { IsAbsoluteUri: true } address ? address.GetLeftPart(UriPartial.Authority) : "";
        var client = keepsConnections.GetValueOrDefault(server) ? reusing : closing;
        limit.CancelAfter(timeout);
        try
        {
            reply = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token);
            keepsConnections[server] = reply.Version >= HttpVersion.Version11;
            body = await reply.Content.ReadAsStreamAsync(limit.Token);
            limit.CancelAfter(Timeout.Infinite);
        }
        catch (Exception e) when (IsTransportError(e)) { throw Failure(e); }
    }

    /// <summary>The body, which the caller reads to its end.</summary>
    public Stream Decompressed() => string.Join(',', Headers.ContentEncoding).ToLowerInvariant() switch
    {
        "gzip" => new GZipStream(this, CompressionMode.Decompress, leaveOpen: true),
        "deflate" => new ZLibStream(this, CompressionMode.Decompress, leaveOpen: true),
        _ => this,
    };

    static bool IsTransportError(Exception e) => e is OperationCanceledException or HttpRequestException or IOException;

    HttpFailure Failure(Exception e) => new(e is not OperationCanceledException ? e.GetBaseException().Message
        : stop.IsCancellationRequested ? "the request was given up"
        : $"the server was silent or too slow for {timeout} ms");

    protected override void Dispose(bool disposing)
    {
        reply?.Dispose();
        limit.Dispose();
        base.Dispose(disposing);
    }

    public override bool CanRead => true;
    public override bool CanSeek => false;
    public override bool CanWrite => false;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
    public override void Flush() { }
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
}

/// <summary>A failed HTTP request. The status is the server's, or 404 if it sent none.</summary>
public sealed class HttpFailure(string message, int? status = null) : IOException(message)
{
    public int Status => status ?? 404;
    /// <summary>The server asks for fewer requests.</summary>
    public bool IsOverload => status is 429 or 503;
    /// <summary>The connection or the server failed, rather than the request being wrong: it may succeed later.</summary>
    public bool IsTransient => status is null or 429 or >= 500;
}
