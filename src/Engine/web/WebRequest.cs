using System.Net;
using System.Text;

namespace EbonEngine;

/// <summary>
/// One transfer from a web server or a file, made in the background. Routines yield it; others ask <see cref="Wait.Done"/>.
/// Secure addresses are only trusted with a valid certificate.
/// </summary>
public sealed class WebRequest : Wait, IDisposable
{
    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        ConnectTimeout = TimeSpan.FromSeconds(30),
        PooledConnectionLifetime = TimeSpan.FromMinutes(5), // addresses of servers change
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Bytes a second that any line takes: a large form has the more time before its answer is due.</summary>
    const int SlowestUpload = 16 * 1024;

    readonly CancellationTokenSource stop = new();
    readonly MemoryStream body = new();
    volatile bool done, givenUp;

    WebRequest(string address, HttpContent? form, float patience)
    {
        Address = address;
        _ = Task.Run(async () =>
        {
            try { await Transfer(address, form, TimeSpan.FromSeconds(patience)); }
            catch (Exception e)
            {
                Error = givenUp ? "The request was given up." : stop.IsCancellationRequested ? $"The server was silent for {patience} seconds." : Cause(e);
            }
            Bytes = body.ToArray();
            done = true;
        });
    }

    /// <param name="address">http, https, "file://" before a path, or a path.</param>
    /// <param name="patience">Seconds without a sign of the server after which the request fails.</param>
    public static WebRequest Get(string address, float patience = 30) => new(address, null, patience);
    public static WebRequest Post(string address, WebForm form, float patience = 30) => new(address, form.ToContent(), patience);

    public string Address { get; }
    public override bool Done => done;
    /// <summary>None when all went well. An answer such as "404 Not Found" is an error too, whose body can still be read.</summary>
    public string? Error { get; private set; }
    /// <summary>The answer's body, empty before the end.</summary>
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);

    /// <summary>The body as a picture, or none when it is no PNG or JPEG file.</summary>
    public Image? ReadImage()
    {
        try { return Image.Decode(Bytes, Address); }
        catch (InvalidDataException) { return null; }
    }

    /// <summary>Gives up a transfer that still runs; what has arrived stays readable.</summary>
    public void Dispose()
    {
        givenUp = true;
        stop.Cancel();
    }

    async Task Transfer(string address, HttpContent? form, TimeSpan patience)
    {
        if (FilePath(address) is { } path)
        {
            await using var file = File.OpenRead(path);
            await Receive(file, patience);
            return;
        }
        using var message = new HttpRequestMessage(form is null ? HttpMethod.Get : HttpMethod.Post, address) { Content = form };
        stop.CancelAfter(patience + TimeSpan.FromSeconds((form?.Headers.ContentLength ?? 0) / SlowestUpload));
        using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop.Token);
        if (!answer.IsSuccessStatusCode) Error = $"{(int)answer.StatusCode} {answer.ReasonPhrase}";
        await using var content = await answer.Content.ReadAsStreamAsync(stop.Token);
        await Receive(content, patience);
    }

    async Task Receive(Stream content, TimeSpan patience)
    {
        var piece = new byte[64 * 1024];
        int read;
        do
        {
            stop.CancelAfter(patience);
            read = await content.ReadAsync(piece, stop.Token);
            body.Write(piece, 0, read);
        }
        while (read > 0);
        stop.CancelAfter(Timeout.InfiniteTimeSpan);
    }

    /// <summary>Addresses are often put together from "file:///" and a whole path, unescaped and with a slash too many.</summary>
    static string? FilePath(string address)
    {
        if (!address.StartsWith("file:", StringComparison.OrdinalIgnoreCase)) return Path.IsPathRooted(address) ? address : null;
        string path = address["file:".Length..].TrimStart('/');
        if (!OperatingSystem.IsWindows()) path = "/" + path;
        return File.Exists(path) ? path : Uri.UnescapeDataString(path);
    }

    /// <summary>The innermost message names what went wrong, as "Connection refused".</summary>
    static string Cause(Exception e)
    {
        while (e.InnerException is { } inner) e = inner;
        return e.Message;
    }
}
