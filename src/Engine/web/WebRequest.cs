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

    readonly CancellationTokenSource stop = new();
    volatile bool done;

    WebRequest(string address, HttpContent? form)
    {
        Address = address;
        _ = Task.Run(async () =>
        {
            try { Bytes = await Transfer(address, form); }
            catch (Exception e) { Error = stop.IsCancellationRequested ? "The request was given up." : Cause(e); }
            done = true;
        });
    }

    /// <param name="address">http, https, "file://" before a path, or a path.</param>
    public static WebRequest Get(string address) => new(address, null);
    public static WebRequest Post(string address, WebForm form) => new(address, form.ToContent());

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
    public void Dispose() => stop.Cancel();

    async Task<byte[]> Transfer(string address, HttpContent? form)
    {
        if (FilePath(address) is { } path) return await File.ReadAllBytesAsync(path, stop.Token);
        using var message = new HttpRequestMessage(form is null ? HttpMethod.Get : HttpMethod.Post, address) { Content = form };
        using var answer = await client.SendAsync(message, stop.Token);
        if (!answer.IsSuccessStatusCode) Error = $"{(int)answer.StatusCode} {answer.ReasonPhrase}";
        return await answer.Content.ReadAsByteArrayAsync(stop.Token);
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
