using System.Buffers;
using System.Diagnostics;
using System.IO.Compression;
using System.Net.Http.Headers;

namespace EbonEngine;

/// <summary>
/// The reply to one web request, read like a file. Everything that asks a web server does it through here, so that the same
/// holds for all: a request goes out once, without proxy and cookies, and nothing that a server does holds its reader for
/// ever. Whatever goes wrong in the exchange is an <see cref="HttpFailure"/>, a cut reply too.
/// </summary>
/// <remarks>Secure servers need a valid certificate, and no redirect leads from them to plain ones.</remarks>
public sealed class HttpReply : Stream
{
    const int DefaultPatience = 15_000;
    /// <summary>Bytes a second that any line brings. A server that sends less, drop by drop, uses up the reader's patience.</summary>
    const int SlowestLine = 1024;
    /// <summary>What a system may hold back of an upload that it has taken, and the bytes of it that any line carries in a millisecond.</summary>
    const int SendBuffer = 256 * 1024, SlowestUpload = 16;
    /// <summary>What a reply may take of the memory, unpacked, unless its reader expects less.</summary>
    public const int LongestBody = 256 << 20;

    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        UseProxy = false,
        UseCookies = false,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5), // addresses of servers change
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(4), // a request is lost on a connection that the server is just closing
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    readonly int patience;
    readonly CancellationToken stop;
    readonly CancellationTokenSource limit;
    /// <summary>Milliseconds that the server may still keep the reader waiting. What arrives earns some back.</summary>
    double left;
    HttpResponseMessage? reply;
    Stream? body;

    HttpReply(int patience, CancellationToken stop)
    {
        left = this.patience = patience > 0 ? patience : DefaultPatience;
        this.stop = stop;
        limit = CancellationTokenSource.CreateLinkedTokenSource(stop);
    }

    /// <summary>A request whose reply may come packed, as <see cref="CopyBody"/> reads it. With a body it is a POST.</summary>
    public static HttpRequestMessage Request(string address, RequestBody? body = null)
    {
        var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, address) { Content = body };
        request.Headers.TryAddWithoutValidation("Accept-Encoding", "gzip,deflate");
        return request;
    }

    /// <summary>Sends a request and waits until the server begins to answer.</summary>
    /// <param name="patience">Milliseconds without a sign of the server after which the exchange fails; 0 stands for 15 seconds.</param>
    /// <param name="stop">Gives the exchange up.</param>
    /// <param name="readsErrors">A reply with an error status is wanted too. Otherwise it is a failure.</param>
    public static async Task<HttpReply> OpenAsync(HttpRequestMessage request, int patience = 0, CancellationToken stop = default, bool readsErrors = false)
    {
        var reply = new HttpReply(patience, stop);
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

    /// <summary>For a thread that may wait.</summary>
    public static HttpReply Open(HttpRequestMessage request, int patience = 0, CancellationToken stop = default) =>
        OpenAsync(request, patience, stop).GetAwaiter().GetResult();

    public int Status => (int)reply!.StatusCode;
    /// <summary>The status description, such as "Not Found".</summary>
    public string Reason => reply!.ReasonPhrase ?? "";
    /// <summary>An error status with its text, such as "404 Not Found"; none when all is well.</summary>
    public string? Error => reply!.IsSuccessStatusCode ? null : $"{Status} {reply.ReasonPhrase}";
    public HttpContentHeaders Headers => reply!.Content.Headers;

    /// <summary>The whole body, unpacked if it came packed. One that is longer than the limit is a failure.</summary>
    public async Task CopyBodyAsync(Stream target, int longest = LongestBody)
    {
        await using var unpacked = Unpacked();
        byte[] piece = ArrayPool<byte>.Shared.Rent(32 * 1024);
        try
        {
            for (long length = 0; await unpacked.ReadAsync(piece) is > 0 and var read; target.Write(piece, 0, read))
                if ((length += read) > longest) throw new HttpFailure($"the reply is longer than {longest} bytes");
        }
        finally { ArrayPool<byte>.Shared.Return(piece); }
    }

    /// <summary>For a thread that may wait.</summary>
    public void CopyBody(Stream target, int longest = LongestBody) => CopyBodyAsync(target, longest).GetAwaiter().GetResult();

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        long began = Stopwatch.GetTimestamp();
        limit.CancelAfter((int)left);
        try
        {
            int read = await body!.ReadAsync(buffer, limit.Token);
            limit.CancelAfter(Timeout.Infinite); // what the reader does in between counts for nobody
            double earned = read * 1000.0 / SlowestLine - Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            left = Math.Clamp(left + earned, 0, patience);
            return read;
        }
        catch (Exception e) when (IsOfExchange(e)) { throw Failure(e); }
    }

    public override int Read(byte[] buffer, int offset, int count) => ReadAsync(buffer.AsMemory(offset, count)).AsTask().GetAwaiter().GetResult();

    async Task Send(HttpRequestMessage request)
    {
        // The runtime repeats a request without a body, up to three times, when the server hangs up instead of answering. It
        // may have done what it was asked for, such as a purchase: whether to ask again is the caller's business.
        request.Content ??= new RequestBody([]);
        if (request.Content is RequestBody posted) posted.PieceSent = sent => limit.CancelAfter(patience + Math.Min(sent, SendBuffer) / SlowestUpload);
        limit.CancelAfter(patience);
        try
        {
            reply = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token);
            body = await reply.Content.ReadAsStreamAsync(limit.Token);
            limit.CancelAfter(Timeout.Infinite);
        }
        catch (Exception e) when (IsOfExchange(e)) { throw Failure(e); }
    }

    Stream Unpacked() => string.Join(',', Headers.ContentEncoding).ToLowerInvariant() switch
    {
        "gzip" => new GZipStream(this, CompressionMode.Decompress, leaveOpen: true),
        "deflate" => new ZLibStream(this, CompressionMode.Decompress, leaveOpen: true),
        _ => this,
    };

    static bool IsOfExchange(Exception e) => e is OperationCanceledException or HttpRequestException or IOException;

    HttpFailure Failure(Exception e) => new(e is not OperationCanceledException ? e.GetBaseException().Message
        : stop.IsCancellationRequested ? "the request was given up"
        : $"the server was silent or too slow for {patience} ms");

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

/// <summary>An exchange with a web server failed. The status is the server's, or 404 when it gave none.</summary>
public sealed class HttpFailure(string message, int? status = null) : IOException(message)
{
    public int Status => status ?? 404;
    /// <summary>The server asks for fewer requests.</summary>
    public bool IsOverload => status is 429 or 503;
    /// <summary>The connection or the server failed, rather than the request being wrong: it may succeed later.</summary>
    public bool IsTransient => status is null or 429 or >= 500;
}
