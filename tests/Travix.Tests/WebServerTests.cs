/*
 * Checks the test server against the platform's own HttpClient. xunit builds a new instance of the
 * class per test, so each test starts with its own server, whose request numbers and recorded
 * requests begin afresh. A test first registers content with Put or Answer, may set Misbehave to
 * choose a fault per request, then compares what the client receives with what was registered or
 * with the server's record.
 */
using System.Net;
using System.Net.Http.Headers;
using TestServer;

namespace Travix.Tests;

/// <summary>Other tests rely on the test server, so its features are checked here with an independent HTTP client.</summary>
public sealed class WebServerTests : IDisposable
{
    readonly WebServer server = new();
    readonly HttpClient client = new();
    /// <summary>
    /// The cast wraps at 256, so the content repeats: byte 9,990 has the value 6, since 9,990 - 39
    /// * 256 = 6.
    /// </summary>
    readonly byte[] file = [.. Enumerable.Range(0, 10_000).Select(n => (byte)n)];

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public async Task Files_are_served_whole_or_by_range_with_any_number_of_slashes()
    {
        server.Put("/res/a b.bin", file);
        Assert.Equal(file, await client.GetByteArrayAsync($"{server.Url}//res///a%20b.bin?v=7", Stop));
        Assert.Equal("7", server.Requests[^1].Query["v"]);

        // An open end means up to the last byte, here ten bytes from 9,990 to 9,999.
        var rest = await Get(new RangeHeaderValue(9_990, null));
        Assert.Equal(HttpStatusCode.PartialContent, rest.StatusCode);
        Assert.Equal("bytes 9990-9999/10000", rest.Content.Headers.ContentRange!.ToString());
        Assert.Equal(file[9_990..], await rest.Content.ReadAsByteArrayAsync(Stop));
        // HTTP ranges include their end and C# ranges do not, so bytes 2-4 equal file[2..5].
        Assert.Equal(file[2..5], await (await Get(new RangeHeaderValue(2, 4))).Content.ReadAsByteArrayAsync(Stop));
        // Without a start the number is a count from the end, so this asks for the last three
        // bytes.
        Assert.Equal(file[^3..], await (await Get(new RangeHeaderValue(null, 3))).Content.ReadAsByteArrayAsync(Stop));
        // The last valid offset is 9,999, so a start equal to the length cannot be satisfied.
        Assert.Equal(HttpStatusCode.RequestedRangeNotSatisfiable, (await Get(new RangeHeaderValue(10_000, null))).StatusCode);

        // With NoRanges the same request gets a plain 200 instead of 206.
        server.Misbehave = _ => new Trouble { NoRanges = true };
        Assert.Equal(HttpStatusCode.OK, (await Get(new RangeHeaderValue(9_990, null))).StatusCode);

        Task<HttpResponseMessage> Get(RangeHeaderValue range) =>
            client.SendAsync(new HttpRequestMessage(HttpMethod.Get, server.Url + "/res/a%20b.bin") { Headers = { Range = range } }, Stop);
    }

    [Fact]
    public async Task Injected_faults_reach_the_client()
    {
        server.Put("/file", file);
        // The fault is picked by the running number of the request, so the requests below must
        // stay in this order, one for each of the first five cases.
        server.Misbehave = request => request.Number switch
        {
            1 => new Trouble { CutAfter = 5_000 },
            2 => new Trouble { ExtraBytes = 7 },
            3 => new Trouble { ExtraBytes = -7 },
            4 => new Trouble { Status = 503 },
            5 => new Trouble { Delay = TimeSpan.FromMilliseconds(300) },
            _ => new Trouble { Refuse = true }, // the client repeats a request whose connection was open before
        };

        // Returning once the headers are read leaves the body to the test. With the default
        // buffering GetAsync itself would throw, and neither the announced length nor the first
        // half could be checked.
        using (var cut = await client.GetAsync(server.Url + "/file", HttpCompletionOption.ResponseHeadersRead, Stop))
        {
            Assert.Equal(10_000, cut.Content.Headers.ContentLength);
            var body = await cut.Content.ReadAsStreamAsync(Stop);
            await body.ReadExactlyAsync(new byte[5_000], Stop);
            // The header promised 10,000 bytes, so the end of the connection after 5,000 is an
            // error and not a normal end. ThrowsAny also accepts subclasses of IOException.
            await Assert.ThrowsAnyAsync<IOException>(async () => await body.ReadExactlyAsync(new byte[1], Stop));
        }
        // The client takes both bodies as complete: 10,000 + 7 and 10,000 - 7 bytes.
        Assert.Equal(10_007, (await client.GetByteArrayAsync(server.Url + "/file", Stop)).Length);
        Assert.Equal(9_993, (await client.GetByteArrayAsync(server.Url + "/file", Stop)).Length);
        Assert.Equal(HttpStatusCode.ServiceUnavailable, (await client.GetAsync(server.Url + "/file", Stop)).StatusCode);
        var started = DateTime.UtcNow;
        Assert.Equal(file, await client.GetByteArrayAsync(server.Url + "/file", Stop));
        // Asking for 250 of the 300 milliseconds leaves room for coarse clocks and timers.
        Assert.True(DateTime.UtcNow - started > TimeSpan.FromMilliseconds(250));
        await Assert.ThrowsAsync<HttpRequestException>(() => client.GetAsync(server.Url + "/file", Stop));
    }

    [Fact]
    public async Task Posted_forms_are_recorded_unchanged()
    {
        // The reply echoes the decoded field, so the separators & and = and the non-ASCII letter
        // must survive encoding, parsing and the way back.
        server.Answer("/report", request => WebReply.Text(request.Form.GetValueOrDefault("name", "")));
        var fields = new FormUrlEncodedContent([new("name", "a&b=ü"), new("empty", "")]);
        Assert.Equal("a&b=ü", await (await client.PostAsync(server.Url + "/report", fields, Stop)).Content.ReadAsStringAsync(Stop));

        var form = new MultipartFormDataContent { { new StringContent("42"), "id" }, { new ByteArrayContent(file), "log", "last_log.log" } };
        await client.PostAsync(server.Url + "/report", form, Stop);
        var parts = server.Requests[^1].Parts;
        Assert.Equal(["id", "log"], parts.Select(part => part.Name));
        Assert.Equal("42", parts[0].Text);
        Assert.Equal("last_log.log", parts[1].FileName);
        Assert.Equal(file, parts[1].Content);
    }

    [Fact]
    public async Task A_validating_client_rejects_the_certificate_of_the_HTTPS_server()
    {
        using var secure = new WebServer(secure: true);
        secure.Put("/file", file);
        await Assert.ThrowsAsync<HttpRequestException>(() => client.GetAsync(secure.Url + "/file", Stop));
        using var careless = new HttpClient(new HttpClientHandler { ServerCertificateCustomValidationCallback = (_, _, _, _) => true });
        Assert.Equal(file, await careless.GetByteArrayAsync(secure.Url + "/file", Stop));
    }

    /// <summary>
    /// Read anew at each use, so it is the token of the test that is running.
    /// </summary>
    static CancellationToken Stop => TestContext.Current.CancellationToken;
}
