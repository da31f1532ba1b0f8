using System.Text;

namespace EbonEngine;

/// <summary>A background transfer from a web server or a file. Routines yield it; other code polls <see cref="Wait.Done"/>.</summary>
public sealed class WebRequest : Wait, IDisposable
{
    readonly CancellationTokenSource stop = new();
    readonly MemoryStream body = new();
    volatile bool done;

    WebRequest(string address, WebForm? form, float timeout)
    {
        Address = address;
        _ = Task.Run(async () =>
        {
            try { await Transfer(address, form, (int)(timeout * 1000)); }
            catch (Exception e) { Error = e.Message; }
            Bytes = body.ToArray();
            done = true;
        });
    }

    /// <param name="address">An http, https or file URL, or an absolute path.</param>
    /// <param name="timeout">The inactivity timeout in seconds.</param>
    public static WebRequest Get(string address, float timeout = 30) => new(address, null, timeout);
    public static WebRequest Post(string address, WebForm form, float timeout = 30) => new(address, form, timeout);

    public string Address { get; }
    public override bool Done => done;
    /// <summary>Null on success. A status such as "404 Not Found" is an error too, but its body can still be read.</summary>
    public string? Error { get; private set; }
    /// <summary>The response body; empty until the request is done.</summary>
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);

    /// <summary>Decodes the body; null if it is not a PNG or JPEG file.</summary>
    public Image? ReadImage()
    {
        try { return Image.DecodePhoto(Bytes, Address); }
        catch (InvalidDataException) { return null; }
    }

    /// <summary>Cancels a running transfer; the data received so far stays readable.</summary>
    public void Dispose() => stop.Cancel();

    async Task Transfer(string address, WebForm? form, int timeout)
    {
        if (FilePath(address) is { } path)
        {
            if (form is not null) throw new HttpFailure("a form cannot be posted to a file");
            await using var file = File.OpenRead(path);
            await file.CopyToAsync(body, stop.Token);
            return;
        }
        using var request = HttpReply.Request(address, form?.ToBody());
        using var answer = await HttpReply.OpenAsync(request, timeout, stop.Token, readsErrors: true);
        bool formWasDropped = form is not null && request.Method != HttpMethod.Post;
        Error = answer.Error ?? (formWasDropped ? "the server redirected the request, and the form did not go along" : null);
        await answer.CopyBodyAsync(body);
    }

    /// <summary>Tolerates URLs built from "file:///" and an absolute path, unescaped and with an extra slash.</summary>
    static string? FilePath(string address)
    {
        if (!address.StartsWith("file:", StringComparison.OrdinalIgnoreCase)) return Path.IsPathRooted(address) ? address : null;
        string path = address["file:".Length..].TrimStart('/');
        if (!OperatingSystem.IsWindows()) path = "/" + path;
        return File.Exists(path) ? path : Uri.UnescapeDataString(path);
    }
}
