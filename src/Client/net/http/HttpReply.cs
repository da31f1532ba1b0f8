using System.Net.Http.Headers;

namespace Client.Net;

/// <summary>
/// The reply to one web request, read like a file by a thread that may wait. The time-out bounds each step, not the whole:
/// until the server begins to answer, then until more of the answer comes. A slow line is no failure, a dead one is.
/// Whatever goes wrong in the exchange is an <see cref="HttpFailure"/>, an error status and a cut reply too.
/// </summary>
/// <remarks>Secure servers need a valid certificate, and no redirect leads from them to plain ones.</remarks>
sealed class HttpReply : Stream
{
    const int DefaultTimeout = 15_000;

    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        UseProxy = false,
        UseCookies = false,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5), // addresses of servers change
    })
    { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    readonly int timeout;
    readonly CancellationToken stop;
    readonly CancellationTokenSource limit;
    readonly HttpResponseMessage? reply;
    readonly Stream? body;

    /// <param name="timeout">In milliseconds; 0 stands for 15 seconds.</param>
    /// <param name="stop">Gives the exchange up.</param>
    public HttpReply(HttpRequestMessage request, int timeout, CancellationToken stop = default)
    {
        this.timeout = timeout > 0 ? timeout : DefaultTimeout;
        this.stop = stop;
        limit = CancellationTokenSource.CreateLinkedTokenSource(stop);
        try
        {
            if (request.Content is RequestBody sent) sent.PieceSent = () => limit.CancelAfter(this.timeout);
            limit.CancelAfter(this.timeout);
            reply = Outcome(client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token));
            if (!reply.IsSuccessStatusCode) throw new HttpFailure($"{Status} {reply.ReasonPhrase}", Status);
            body = reply.Content.ReadAsStream();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public int Status => (int)reply!.StatusCode;
    public HttpContentHeaders Headers => reply!.Content.Headers;

    public override int Read(byte[] buffer, int offset, int count)
    {
        limit.CancelAfter(timeout);
        return Outcome(body!.ReadAsync(buffer, offset, count, limit.Token));
    }

    T Outcome<T>(Task<T> step)
    {
        try
        {
            var outcome = step.GetAwaiter().GetResult();
            limit.CancelAfter(System.Threading.Timeout.Infinite); // what the reader does in between counts for nobody
            return outcome;
        }
        catch (OperationCanceledException)
        {
            throw new HttpFailure(stop.IsCancellationRequested ? "the request was given up" : $"nothing came for {timeout} ms");
        }
        catch (Exception e) when (e is HttpRequestException or IOException)
        {
            throw new HttpFailure(e.GetBaseException().Message);
        }
    }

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
sealed class HttpFailure(string message, int status = 404) : IOException(message)
{
    public int Status => status;
}
