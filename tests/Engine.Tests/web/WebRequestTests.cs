/*
 * Checks WebRequest's gets and posts against a local server and files: what it reads, how forms
 * are encoded and how failures appear. A request starts in Get or Post, and Finish polls Done
 * without stepping an engine, so requests must complete by themselves. Failures are expected as
 * text in Error, not as exceptions. Forms are judged by what the server recorded as its last
 * request.
 */
using System.Text;
using EbonEngine;
using TestServer;
using WebRequest = EbonEngine.WebRequest;

namespace Engine.Tests;

public sealed class WebRequestTests : IDisposable
{
    readonly WebServer server = new();
    public void Dispose() => server.Dispose();

    /// <summary>
    /// Hands back the same request, so that a test can read its result in one expression; it fails
    /// after 30 seconds.
    /// </summary>
    static WebRequest Finish(WebRequest request)
    {
        Assert.True(SpinWait.SpinUntil(() => request.Done, 30_000));
        return request;
    }

    [Fact]
    public void A_response_is_read_as_bytes_and_text()
    {
        server.Answer("/hello", WebReply.Text("\uFEFF你好"));
        var request = Finish(WebRequest.Get(server.Url + "/hello?a=1"));
        Assert.Equal((null, "你好", server.Url + "/hello?a=1"), (request.Error, request.Text, request.Address));
        // Three bytes of byte order mark and two characters of three bytes each: Bytes keeps the
        // mark that Text leaves out.
        Assert.Equal(9, request.Bytes.Length);
    }

    [Fact]
    public void Failures_are_reported_as_an_error_text()
    {
        using var untrusted = new WebServer(secure: true);
        // The file does exist on this server, so the error expected below is not a missing page.
        untrusted.Put("/file", [1]);
        var missing = Finish(WebRequest.Get(server.Url + "/missing"));
        // A reply with an error status keeps its body, unlike the addresses below, which give no
        // bytes at all.
        Assert.Equal(("404 Error", "not found"), (missing.Error, missing.Text));
        string nobody = "http://127.0.0.1:1/", nothing = "no address at all", noFile = "file:///no/such/file";
        foreach (string address in new[] { nobody, nothing, noFile, untrusted.Url + "/file" })
        {
            var failed = Finish(WebRequest.Get(address));
            Assert.False(string.IsNullOrEmpty(failed.Error), address);
            Assert.Empty(failed.Bytes);
        }
    }

    [Fact]
    public void Files_are_read_by_path_and_by_URL()
    {
        // The name holds a real space and a literal "%20". The plain path and the two joined URLs
        // carry both unescaped, while AbsoluteUri writes them as "%20" and "%2520"; the four must
        // reach the same file.
        string file = Path.Combine(Path.GetTempPath(), $"a b%20{Guid.NewGuid():N}.txt");
        File.WriteAllText(file, "text");
        try
        {
            foreach (string address in new[] { file, "file://" + file, "file:///" + file, new Uri(file).AbsoluteUri })
                Assert.Equal((null, "text"), (Finish(WebRequest.Get(address)).Error, Finish(WebRequest.Get(address)).Text));
        }
        finally { File.Delete(file); }
    }

    [Fact]
    public void Forms_are_posted_in_order_and_as_multipart_when_they_hold_bytes()
    {
        server.Answer("/form", WebReply.Text("thanks"));
        var form = new WebForm();
        form.Add("game", "a&b=ü");
        form.Add("age", "7");
        Assert.Equal("thanks", Finish(WebRequest.Post(server.Url + "/form", form)).Text);
        // Escaping & and = keeps the value from splitting into further fields, and ü becomes its
        // two UTF-8 bytes.
        Assert.Equal("game=a%26b%3D%C3%BC&age=7", server.Requests[^1].Text);

        // A zero, a line break and two hyphens: a multipart boundary also begins with such a line
        // break and hyphens, so the content must not be taken for one.
        form.Add("clientLog", [0, 13, 10, 45, 45]);
        form.Add("my\"File", Encoding.UTF8.GetBytes("x"), "head.jpg", "image/jpg");
        Finish(WebRequest.Post(server.Url + "/form", form));
        // One field with bytes turns the whole form into multipart, the earlier text fields
        // included. Bytes added without a file name get the field's name with ".dat", and a quote
        // in a name becomes %22, since it would end the quoted name in the header.
        Assert.Equal(
            [("game", null, null), ("age", null, null), ("clientLog", "clientLog.dat", "application/octet-stream"), ("my%22File", "head.jpg", "image/jpg")],
            server.Requests[^1].Parts.Select(part => (part.Name, part.FileName, part.ContentType)));
        Assert.Equal([0, 13, 10, 45, 45], server.Requests[^1].Parts[2].Content);
    }

    [Fact]
    public void A_response_can_be_decoded_as_an_image()
    {
        server.Put("/head.png", new Image(3, 2).EncodePng());
        server.Put("/head.txt", [1, 2, 3]);
        Assert.Equal(3, Finish(WebRequest.Get(server.Url + "/head.png")).ReadImage()!.Width);
        // Bytes that are no image give null, not an exception.
        Assert.Null(Finish(WebRequest.Get(server.Url + "/head.txt")).ReadImage());
    }

    [Fact]
    public void A_request_that_is_disposed_of_ends_at_once()
    {
        server.Misbehave = _ => new Trouble { Delay = TimeSpan.FromMinutes(1) };
        // Both the server's delay of a minute and this timeout outlast the 30 seconds of Finish,
        // so only Dispose can end the request in time.
        var request = WebRequest.Get(server.Url + "/slow", timeout: 300);
        Assert.False(request.Done);
        request.Dispose();
        Assert.Contains("given up", Finish(request).Error);
    }

    [Fact]
    public void A_server_that_falls_silent_is_an_error_and_a_slow_one_is_not()
    {
        server.Put("/file", new byte[20_000]);
        // Ten pieces at 75 ms take about 0.75 seconds, more than the timeout of 0.7, so the
        // timeout must measure silence and not the whole transfer.
        server.Misbehave = _ => new Trouble { Pause = TimeSpan.FromMilliseconds(75), Piece = 2000 };
        var slow = Finish(WebRequest.Get(server.Url + "/file", timeout: 0.7f));
        Assert.Equal((null, 20_000), (slow.Error, slow.Bytes.Length));
        server.Misbehave = _ => new Trouble { Delay = TimeSpan.FromMinutes(1) };
        Assert.Contains("silent", Finish(WebRequest.Get(server.Url + "/file", timeout: 0.2f)).Error);
    }

    [Fact]
    public void A_form_that_reaches_no_server_is_a_failure()
    {
        server.Answer("/moved", WebReply.Redirect(server.Url + "/form"));
        server.Answer("/form", WebReply.Text("thanks"));
        // The target of the redirect would answer with "thanks", so an error here shows that the
        // form was not reported as delivered.
        Assert.Contains("redirected", Finish(WebRequest.Post(server.Url + "/moved", new WebForm())).Error);
        // The running program's own file surely exists, so the failure comes from posting to a
        // file and not from a missing one.
        Assert.Contains("to a file", Finish(WebRequest.Post(Environment.ProcessPath!, new WebForm())).Error);
    }
}
