using System.Text;

namespace EbonEngine;

/// <summary>One transfer from a web server or a file, made in the background. Routines yield it; others ask <see cref="Wait.Done"/>.</summary>
public sealed class WebRequest : Wait, IDisposable
{
    readonly CancellationTokenSource stop = new();
    readonly MemoryStream body = new();
    volatile bool done;

    WebRequest(string address, WebForm? form, float patience)
    {
        Address = address;
        _ = Task.Run(async () =>
        {
            try { await Transfer(address, form, (int)(patience * 1000)); }
            catch (Exception e) { Error = e.Message; }
            Bytes = body.ToArray();
            done = true;
        });
    }

    /// <param name="address">http, https, "file://" before a path, or a path.</param>
    /// <param name="patience">Seconds without a sign of the server after which the request fails.</param>
    public static WebRequest Get(string address, float patience = 30) => new(address, null, patience);
    public static WebRequest Post(string address, WebForm form, float patience = 30) => new(address, form, patience);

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

    async Task Transfer(string address, WebForm? form, int patience)
    {
        if (FilePath(address) is { } path)
        {
            if (form is not null) throw new HttpFailure("a form cannot be posted to a file");
            await using var file = File.OpenRead(path);
            await file.CopyToAsync(body, stop.Token);
            return;
        }
        using var request = HttpReply.Request(address, form?.ToBody());
        using var answer = await HttpReply.OpenAsync(request, patience, stop.Token, readsErrors: true);
        bool formWasDropped = form is not null && request.Method != HttpMethod.Post;
        Error = answer.Error ?? (formWasDropped ? "the server redirected the request, and the form did not go along" : null);
        await answer.CopyBodyAsync(body);
    }

    /// <summary>Addresses are often put together from "file:///" and a whole path, unescaped and with a slash too many.</summary>
    static string? FilePath(string address)
    {
        if (!address.StartsWith("file:", StringComparison.OrdinalIgnoreCase)) return Path.IsPathRooted(address) ? address : null;
        string path = address["file:".Length..].TrimStart('/');
        if (!OperatingSystem.IsWindows()) path = "/" + path;
        return File.Exists(path) ? path : Uri.UnescapeDataString(path);
    }
}
