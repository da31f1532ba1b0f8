/*
 * Sends requests and uploads through the HTTP accessor to a local web server and checks what comes
 * back. Ask queues a request whose callback adds to results, worker threads carry it out, and Wait
 * runs frames until enough results have been delivered by OnUpdate. A test that looks at several
 * replies in turn clears results between them, because Wait counts everything in the list.
 */
using System.Collections.Specialized;
using System.IO.Compression;
using System.Text;
using Client.Net;
using EbonEngine;
using TestServer;

namespace Net.Tests;

public sealed class HttpServiceTests : IDisposable
{
    readonly Installation client = new();
    readonly WebServer server = new();
    readonly HttpAccessor http = new();
    readonly List<HttpRequestResult> results = [];

    public HttpServiceTests()
    {
        // The number of workers is static: it must be set before Start, and Dispose puts it back
        // to 1 for other tests.
        HttpAccessor.threadNum = 2;
        http.Start();
    }

    public void Dispose()
    {
        http.OnDestroy();
        HttpAccessor.threadNum = 1;
        server.Dispose();
        client.Dispose();
    }

    int Ask(string url, int attempts = 1, int timeout = 0, WebForm? form = null, byte[]? enciphered = null) =>
        http.StartRequestGetEx(url, results.Add, timeout, attempts, form, enciphered is null ? null : new() { needSendOutData = enciphered });

    HttpRequestResult Wait(int count = 1)
    {
        Assert.True(SpinWait.SpinUntil(() => { http.OnUpdate(); return results.Count >= count; }, 60_000));
        client.Stage.Step();
        return results[^1];
    }

    [Fact]
    public void A_failed_request_is_tried_as_often_as_it_allows_and_then_reported_once()
    {
        // Nothing is expected to listen on port 1, so every attempt fails quickly. The request
        // starts with id 0 and comes back with id 2 after two retries, its RetryTime counted down
        // from 3 to 0.
        Assert.Equal(0, Ask("http://127.0.0.1:1/login?token=secret", attempts: 3));
        var result = Wait();
        Assert.Equal((404, 2, 0), (result.Status, result.Id, result.Request.RetryTime));
        Assert.Equal(("", "", true), (result.Url, result.Content, result.Error.Length > 0));
        // Three attempts make two retries. The logged address ends before the query, which keeps
        // the token out of the log.
        Assert.Equal(2, client.LogLines.Count(line => line == "[KeyPath]HttpAccessor Retry Request :http://127.0.0.1:1/login"));
        Assert.DoesNotContain(client.LogLines, line => line.Contains("secret"));

        // Even with no attempts allowed one is made, which takes RetryTime from 0 to -1.
        Ask("http://127.0.0.1:1/", attempts: 0);
        Assert.Equal(-1, Wait(2).Request.RetryTime);
        http.OnUpdate();
        Assert.Equal(2, results.Count);
    }

    [Fact]
    public void A_reply_carries_the_servers_status()
    {
        server.Answer("/ok", WebReply.Text("你好"));
        server.Answer("/empty", new WebReply(204, []));
        server.Answer("/busy", WebReply.Text("busy", 503));
        server.Answer("/moved", WebReply.Redirect(server.Url + "/ok"));
        server.Answer("/slow", WebReply.Text("slow"));
        // The answer takes a second but the request waits only 300 milliseconds. A timeout is
        // reported as 404 with no content, as is an address that cannot be parsed.
        server.Misbehave = request => request.Path is "/slow" ? new Trouble { Delay = TimeSpan.FromSeconds(1) } : null;
        foreach (var (path, status, content) in new[]
        {
            ("/ok", 200, "你好"), ("/empty", 204, ""), ("/moved", 200, "你好"), ("/missing", 404, ""), ("/busy", 503, ""), ("/slow", 404, ""), ("not an address", 404, ""),
        })
        {
            results.Clear();
            Ask(path[0] == '/' ? server.Url + path : path, timeout: path == "/slow" ? 300 : 30_000);
            // Wait must stand first in the tuple: its elements are evaluated from left to right,
            // and results is empty until it returns.
            Assert.Equal((status, content, status < 400), (Wait().Status, results[0].Content, results[0].Error.Length == 0));
        }
    }

    [Theory]
    [InlineData("GZIP"), InlineData("deflate"), InlineData("br"), InlineData(null)]
    public void A_compressed_reply_is_decompressed_when_its_encoding_was_accepted(string? coding)
    {
        // An encoding's name counts in either case. The request does not offer br, so a body
        // marked with it must come through as it was sent.
        byte[] plain = Encoding.UTF8.GetBytes(new string('x', 10_000)), sent = coding switch
        {
            "GZIP" => Packed(to => new GZipStream(to, CompressionMode.Compress)),
            "deflate" => Packed(to => new ZLibStream(to, CompressionMode.Compress)),
            _ => plain,
        };
        server.Answer("/page", new WebReply(200, sent) { Headers = coding is null ? [] : new() { ["Content-Encoding"] = coding } });
        Ask(server.Url + "/page");
        Assert.Equal(plain, Wait().Buffer);
        Assert.Equal("gzip,deflate", server.Requests[0].Headers["Accept-Encoding"]);

        // One body is not gzip at all. The other lacks its last nine bytes, the eight of the gzip
        // trailer and one of the data, and must give an error rather than a part of the page.
        foreach (byte[] damaged in new[] { plain, Packed(to => new GZipStream(to, CompressionMode.Compress))[..^9] })
        {
            results.Clear();
            server.Answer("/page", new WebReply(200, damaged) { Headers = { ["Content-Encoding"] = "gzip" } });
            Ask(server.Url + "/page");
            Assert.Equal((404, true), (Wait().Status, results[0].Error.Length > 0));
        }

        byte[] Packed(Func<Stream, Stream> packer)
        {
            var to = new MemoryStream();
            // The packer writes its last block when it is disposed, so this must happen before
            // ToArray. A closed MemoryStream still gives its bytes.
            using (var packed = packer(to)) packed.Write(plain);
            return to.ToArray();
        }
    }

    [Fact]
    public void An_encrypted_body_takes_precedence_over_a_form_and_names_its_cipher()
    {
        var form = new WebForm();
        // The value holds both separators of a form, a space and a letter beyond ASCII, so it
        // returns whole only if it was escaped.
        form.Add("name", "a&b=ü c");
        Ask(server.Url + "/api", form: form);
        Wait();
        // The form is passed again, but only the three enciphered bytes may be sent, marked by the
        // Accept-EnVersion header.
        Ask(server.Url + "/api", form: form, enciphered: [1, 2, 255]);
        Wait(2);
        Assert.Equal(["POST", "POST"], server.Requests.Select(request => request.Method));
        Assert.All(server.Requests, request => Assert.Equal("application/x-www-form-urlencoded", request.Headers["Content-Type"]));
        Assert.Equal("a&b=ü c", server.Requests[0].Form["name"]);
        Assert.Equal("2.0", server.Requests[1].Headers["Accept-EnVersion"]);
        Assert.Equal([1, 2, 255], server.Requests[1].Body);
    }

    [Fact]
    public void Each_frame_delivers_one_result_and_none_after_shutdown()
    {
        for (int i = 0; i < 6; i++) Ask(server.Url + "/missing");
        Wait(1);
        // Each of the two workers has queued its last result before it sends a request, so at least three results wait.
        Assert.True(SpinWait.SpinUntil(() => server.Requests.Count == 6, 30_000));
        // One more frame must add exactly one result although others are waiting. Those still
        // queued at OnDestroy are never delivered.
        http.OnUpdate();
        Assert.Equal(2, results.Count);
        http.OnDestroy();
        http.OnUpdate();
        Assert.Equal(2, results.Count);
    }

    [Fact]
    public void A_file_is_uploaded_with_its_fields_and_only_success_is_reported()
    {
        // The quotes could end a header value too early, and the content begins the way a boundary
        // line does.
        string file = Installation.Put(client.Writable, "voice \"1\".amr", "\r\n--content");
        server.Answer("/upload", WebReply.Text("stored"));
        server.Answer("/other", WebReply.Text("created", 201));
        // Only the reply with status 200 reaches the callback; 201 and 404 each leave an error
        // line. The successful upload comes last so that it is the last request the server has
        // recorded.
        foreach (string path in (string[])["/other", "/missing", "/upload"])
            http.HttpUploadFile(server.Url + path, file, "fi\r\nle", "audio/amr", new NameValueCollection { { "b", "2" }, { "a\"", "1" } }, results.Add);
        Assert.Equal(("stored", 200), (Wait().Content, results[0].Status));
        Assert.Equal(2, client.LogLines.Count(line => line.StartsWith("Error uploading file :")));

        var request = server.Requests[^1];
        Assert.Matches("^multipart/form-data; boundary=-{27}[0-9a-f]+$", request.Headers["Content-Type"]);
        Assert.StartsWith("\r\n---", request.Text);
        // Fields come before the file. Quotes become %22 and line breaks %0D%0A, and the file is
        // named by the path as it was passed in.
        Assert.Equal([("b", null, "2"), ("a%22", null, "1"), ("fi%0D%0Ale", file.Replace("\"", "%22"), "\r\n--content")],
            request.Parts.Select(part => (part.Name, part.FileName, part.Text)));
    }
}
