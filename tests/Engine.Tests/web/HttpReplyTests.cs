/*
 * Checks how HttpReply sends requests and copies bodies, against a local WebServer that is told to
 * misbehave. Ask makes one whole exchange and returns the body's length, so a test compares a
 * number or expects an HttpFailure. Misbehave applies to the requests that follow it, and the
 * server's list of requests shows whether one was repeated.
 */
using System.IO.Compression;
using EbonEngine;
using TestServer;

namespace Engine.Tests;

public sealed class HttpReplyTests : IDisposable
{
    readonly WebServer server = new();
    public void Dispose() => server.Dispose();

    /// <summary>The length of the reply's body.</summary>
    long Ask(string path, int longest = 1 << 20, int timeout = 60_000, RequestBody? body = null)
    {
        using var request = HttpReply.Request(server.Url + path, body);
        using var reply = HttpReply.Open(request, timeout);
        var content = new MemoryStream();
        reply.CopyBody(content, longest);
        return content.Length;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_request_goes_out_once_even_when_the_server_hangs_up_on_it(bool posted)
    {
        server.Put("/buy", [1]);
        Ask("/buy");
        Ask("/buy"); // leaves an open connection for the next request to reuse
        server.Misbehave = _ => new Trouble { Refuse = true };
        Assert.Throws<HttpFailure>(() => Ask("/buy", body: posted ? new([1, 2]) : null));
        // Two good requests and the refused one; a silent retry on a new connection would make
        // four.
        Assert.Equal(3, server.Requests.Count);
        Assert.Equal(posted ? "POST" : "GET", server.Requests[^1].Method);
    }

    [Fact]
    public void No_request_is_lost_when_the_server_closes_each_connection_after_its_reply()
    {
        server.Put("/file", [1]);
        server.Misbehave = static _ => new Trouble { IsVersion10 = true };
        // A failure in any Ask would surface from Parallel.For, and a count other than 200 would
        // betray a lost or repeated request.
        Parallel.For(0, 200, new ParallelOptions { MaxDegreeOfParallelism = 8 }, _ => Ask("/file"));
        Assert.Equal(200, server.Requests.Count);
    }

    [Fact]
    public void A_reply_that_decompresses_beyond_the_limit_fails()
    {
        var packed = new MemoryStream();
        using (var packer = new GZipStream(packed, CompressionLevel.Fastest)) packer.Write(new byte[1_000_000]);
        server.Answer("/bomb", new WebReply(200, packed.ToArray()) { Headers = { ["Content-Encoding"] = "gzip" } });
        // The limit counts unpacked bytes and is inclusive: a million pass at 1,000,000 and fail
        // at 999,999.
        Assert.Equal(1_000_000, Ask("/bomb", longest: 1_000_000));
        Assert.Contains("longer than 999999", Assert.Throws<HttpFailure>(() => Ask("/bomb", longest: 999_999)).Message);
    }

    [Fact]
    public void A_trickling_server_times_out_and_a_merely_slow_one_does_not()
    {
        server.Put("/file", new byte[20_000]);
        server.Misbehave = _ => new Trouble { Pause = TimeSpan.FromMilliseconds(100), Piece = 2000 };
        // Ten pieces with pauses of 100 ms take about a second, longer than the timeout, which
        // therefore cannot be a bound on the whole reply.
        Assert.Equal(20_000, Ask("/file", timeout: 900));
        server.Misbehave = _ => new Trouble { Pause = TimeSpan.FromMilliseconds(20), Piece = 1 };
        // One byte per 20 ms would need 400 seconds, yet no single pause comes near the timeout,
        // so waiting for silence alone would not end this.
        Assert.Contains("too slow", Assert.Throws<HttpFailure>(() => Ask("/file", timeout: 400)).Message);
    }
}
