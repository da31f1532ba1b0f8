/*
 * Speaks HTTP over the connections that `Listener` accepts, each in its own `Serve` loop: read a
 * request, ask `Misbehave` for faults, build a reply, send it. `ReadRequest` records a request
 * once its body is complete, so handlers and faults see only whole requests. The handlers and the
 * request list are shared by all connections, hence the concurrent dictionary and the lock.
 * Malformed input throws `InvalidDataException`, which ends just that connection.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace TestServer;

/// <summary>
/// An HTTP server for tests, with fault injection. It serves files with byte ranges, runs registered handlers, accepts forms and
/// records every request. Unknown paths get a 404.
/// </summary>
public sealed class WebServer : Listener
{
    /// <summary>
    /// Limits a single line as well as the running total of a request's header lines.
    /// </summary>
    const int MaxHeaderLength = 64 * 1024;
    const int MaxBodyLength = 64 * 1024 * 1024;
    const int Piece = 4096, UploadPiece = 64 * 1024;

    readonly string? folder;
    readonly X509Certificate2? certificate;
    readonly ConcurrentDictionary<string, Func<WebRequest, WebReply>> handlers = [];
    readonly List<WebRequest> requests = [];

    /// <param name="folder">A folder whose files are served, in addition to the registered handlers.</param>
    /// <param name="secure">Uses TLS with a self-signed certificate.</param>
    public WebServer(string? folder = null, bool secure = false, int port = 0) : base(port)
    {
        // Made absolute because `Reply` compares it as a prefix with full paths.
        this.folder = folder is null ? null : Path.GetFullPath(folder);
        certificate = secure ? SelfSigned() : null;
        // Must come last: connections may be served from here on, and `Serve` reads the
        // certificate and folder.
        Start();
    }

    /// <summary>The base URL, without a trailing slash.</summary>
    public string Url => $"{(certificate is null ? "http" : "https")}://127.0.0.1:{Port}";

    /// <summary>Chooses the faults of each reply; null for none. The request's number allows rules such as "every third fails".</summary>
    public Func<WebRequest, Trouble?>? Misbehave { get; set; }

    /// <summary>Simulates a slow upload: the pause after every 64 KiB of a request's body.</summary>
    public TimeSpan UploadPause { get; set; }

    /// <summary>Every request so far, in the order of arrival.</summary>
    public IReadOnlyList<WebRequest> Requests
    {
        get
        {
            lock (requests)
                return [.. requests];
        }
    }

    /// <summary>Serves a file from memory, with byte ranges.</summary>
    public void Put(string path, byte[] content) => Answer(path, request => File(request, content));

    /// <summary>
    /// Keys are normalized just as `WebRequest.Path` is, so "forms" and "//forms" both answer
    /// "/forms". A second call for a path replaces the first.
    /// </summary>
    public void Answer(string path, Func<WebRequest, WebReply> answer) => handlers[Normalized(path)] = answer;

    public void Answer(string path, WebReply reply) => Answer(path, _ => reply);

    /// <summary>A path with one leading slash and no repeated slashes.</summary>
    internal static string Normalized(string path) => "/" + string.Join('/', path.Split('/', StringSplitOptions.RemoveEmptyEntries));

    protected override async Task Serve(TcpClient client, int number, CancellationToken stop)
    {
        Stream stream = client.GetStream();
        if (certificate is not null)
        {
            var secure = new SslStream(stream);
            await secure.AuthenticateAsServerAsync(certificate);
            stream = secure;
        }

        // Only reading is buffered, since `ReadLine` asks for one byte at a time. Replies go
        // straight to `stream`. The same reader must last for the whole connection, as it may
        // already hold the start of the next request.
        using var reader = new BufferedStream(stream, Piece);
        while (await ReadRequest(reader, stream, stop) is { } request)
        {
            var trouble = Misbehave?.Invoke(request) ?? new Trouble();
            await Task.Delay(trouble.Delay, stop);
            if (trouble.Refuse)
            {
                Reset(client);
                return;
            }
            if (!await Send(stream, request, Reply(request, trouble), trouble, stop))
            {
                Reset(client);
                return;
            }
            // Without a Content-Length, closing the connection is the only sign that the body has
            // ended.
            if (trouble.HidesLength || trouble.IsVersion10 || request.Headers.GetValueOrDefault("Connection") is "close") return;
        }
    }

    /// <summary>
    /// The order decides: an injected status beats everything, then a registered handler, then a
    /// file in the folder, then 404.
    /// </summary>
    WebReply Reply(WebRequest request, Trouble trouble)
    {
        if (trouble.Status is { } status) return WebReply.Text($"status {status}", status);
        // Works on a copy, so the recorded request keeps its Range header.
        if (trouble.NoRanges)
            request = request with { Headers = request.Headers.Where(h => h.Key != "Range").ToDictionary(StringComparer.OrdinalIgnoreCase) };
        if (handlers.TryGetValue(request.Path, out var answer))
        {
            try { return answer(request); }
            catch (Exception e) { return WebReply.Text(e.ToString(), 500); } // shows the test why its handler failed
        }
        if (folder is not null)
        {
            // `GetFullPath` resolves any ".." first. The separator in the prefix test keeps a
            // sibling such as "/srv/files2" from passing for "/srv/files".
            string file = Path.GetFullPath(folder + request.Path);
            if (file.StartsWith(folder + Path.DirectorySeparatorChar) && System.IO.File.Exists(file))
                return File(request, System.IO.File.ReadAllBytes(file));
        }
        return WebReply.NotFound;
    }

    /// <summary>A file, or the single requested range of it ("bytes=5-", "bytes=5-9", "bytes=-3").</summary>
    static WebReply File(WebRequest request, byte[] content)
    {
        var ranges = new Dictionary<string, string> { ["Accept-Ranges"] = "bytes" };
        // Several ranges or another unit get the whole file with status 200.
        if (request.Headers.GetValueOrDefault("Range") is not { } range || !range.StartsWith("bytes=") || range.Contains(','))
            return new WebReply(200, content) { Headers = ranges };

        string[] ends = range["bytes=".Length..].Split('-');
        // Both ends are inclusive. For 10 bytes, "bytes=-3" gives 7 to 9, "bytes=5-" gives 5 to 9,
        // and "bytes=5-99" is clipped to 5 to 9.
        long first = ends[0] == "" ? Math.Max(0, content.Length - long.Parse(ends[1])) : long.Parse(ends[0]);
        long last = ends[0] == "" || ends[1] == "" ? content.Length - 1 : Math.Min(content.Length - 1, long.Parse(ends[1]));
        // "bytes=10-" of 10 bytes ends up here with first 10 and last 9, as does any range of an
        // empty file.
        if (first > last)
            return WebReply.Text("no such range", 416) with { Headers = new() { ["Content-Range"] = $"bytes */{content.Length}" } };
        ranges["Content-Range"] = $"bytes {first}-{last}/{content.Length}";
        return new WebReply(206, content[(int)first..((int)last + 1)]) { Headers = ranges };
    }

    /// <summary>False when an injected fault cuts the body short, so that the connection must be reset.</summary>
    static async Task<bool> Send(Stream stream, WebRequest request, WebReply reply, Trouble trouble, CancellationToken stop)
    {
        byte[] body = reply.Body;
        // `Array.Resize` puts a new array in the local variable, so a reply that is sent
        // repeatedly keeps its own body. Added bytes are zeros.
        if (trouble.ExtraBytes != 0) Array.Resize(ref body, Math.Max(0, body.Length + trouble.ExtraBytes));

        var head = new StringBuilder($"HTTP/{(trouble.IsVersion10 ? "1.0" : "1.1")} {reply.Status} {(reply.Status < 400 ? "OK" : "Error")}\r\n");
        head.Append(CultureInfo.InvariantCulture, $"Content-Type: {reply.ContentType}\r\n");
        // States the full length even if `CutAfter` will stop the body early, which lets the
        // client notice the loss.
        if (!trouble.HidesLength) head.Append(CultureInfo.InvariantCulture, $"Content-Length: {body.Length}\r\n");
        foreach (var (name, value) in reply.Headers)
            head.Append($"{name}: {value}\r\n");
        await stream.WriteAsync(Encoding.UTF8.GetBytes(head.Append("\r\n").ToString()), stop);

        // HEAD gets the headers of the full reply, and `CutAfter` has no effect on it.
        if (request.Method == "HEAD") return true;
        int end = Math.Min(body.Length, trouble.CutAfter ?? int.MaxValue);
        // Without a pause the body goes out in one write. With one, 10000 bytes in pieces of 4096
        // become 4096, 4096 and 1808.
        int piece = trouble.Pause > TimeSpan.Zero ? trouble.Piece : int.MaxValue;
        for (int sent = 0; sent < end; sent += Math.Min(piece, end - sent))
        {
            await Task.Delay(trouble.Pause, stop);
            await stream.WriteAsync(body.AsMemory(sent, Math.Min(piece, end - sent)), stop);
        }
        // Any `CutAfter` leads to a reset, even one larger than the body.
        if (trouble.CutAfter is null) return true;
        await Task.Delay(50, stop); // a reset discards bytes that the peer has not read yet
        return false;
    }

    /// <summary>The next request, or null when the client has closed the connection.</summary>
    async Task<WebRequest?> ReadRequest(Stream reader, Stream writer, CancellationToken stop)
    {
        if (await ReadLine(reader, stop) is not { } line) return null;
        if (line.Split(' ') is not [var method, var target, _]) throw new InvalidDataException($"no request line: {line}");

        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        // An empty line ends the headers. Names ignore case, and a repeated header keeps its last
        // value.
        for (int size = 0; await ReadLine(reader, stop) is { Length: > 0 } header; size += header.Length)
        {
            if (size > MaxHeaderLength || header.Split(':', 2) is not [var name, var value])
                throw new InvalidDataException($"no header line: {header}");
            headers[name] = value.Trim();
        }

        // Such a client may hold back its body until it gets this line, so it must be sent before
        // the body is read.
        if (headers.GetValueOrDefault("Expect") is "100-continue")
            await writer.WriteAsync("HTTP/1.1 100 Continue\r\n\r\n"u8.ToArray(), stop);
        // Chunked encoding takes precedence over Content-Length; with neither, the body is empty.
        byte[] body = headers.GetValueOrDefault("Transfer-Encoding") is "chunked"
            ? await ReadChunks(reader, stop)
            : await ReadBlock(reader, headers.GetValueOrDefault("Content-Length") ?? "0", NumberStyles.None, stop);

        // Counting and adding under one lock keeps numbers unique and equal to the position in the
        // list plus one.
        lock (requests)
        {
            var request = new WebRequest(requests.Count + 1, method, target, headers, body);
            requests.Add(request);
            return request;
        }
    }

    async Task<byte[]> ReadChunks(Stream reader, CancellationToken stop)
    {
        var body = new MemoryStream();
        while (await ReadLine(reader, stop) is { } size)
        {
            // The size is hexadecimal and may be followed by an extension: "1a;x=y" means 26
            // bytes.
            byte[] chunk = await ReadBlock(reader, size.Split(';')[0], NumberStyles.AllowHexSpecifier, stop);
            // Consumes the line break after the chunk's data. After the final chunk of size 0 it
            // takes the empty line that closes the body, so the next request starts in the right
            // place.
            await ReadLine(reader, stop);
            if (chunk.Length == 0) break;
            // `ReadBlock` limits each chunk alone; this limits their sum.
            if (body.Length + chunk.Length > MaxBodyLength) throw new InvalidDataException("the body is too long");
            body.Write(chunk);
        }
        return body.ToArray();
    }

    async Task<byte[]> ReadBlock(Stream reader, string size, NumberStyles style, CancellationToken stop)
    {
        // The check for negative numbers matters for hexadecimal input, where "FFFFFFFF" parses as
        // -1.
        if (!int.TryParse(size, style, CultureInfo.InvariantCulture, out int length) || length is < 0 or > MaxBodyLength)
            throw new InvalidDataException($"a body of {size} bytes");
        byte[] block = new byte[length];
        // 150000 bytes are read as 65536, 65536 and 18928, with a pause after each if
        // `UploadPause` is set. If the client leaves midway, `ReadExactlyAsync` throws and the
        // request is not recorded.
        for (int read = 0; read < length; read += UploadPiece)
        {
            await reader.ReadExactlyAsync(block.AsMemory(read, Math.Min(UploadPiece, length - read)), stop);
            if (UploadPause > TimeSpan.Zero) await Task.Delay(UploadPause, stop);
        }
        return block;
    }

    /// <summary>
    /// Returns the line without its line break, or null when the stream ends first, even if some
    /// bytes of a line had arrived.
    /// </summary>
    static async Task<string?> ReadLine(Stream reader, CancellationToken stop)
    {
        var line = new List<byte>();
        byte[] next = new byte[1];
        while (await reader.ReadAsync(next, stop) == 1)
        {
            if (next[0] == '\n') return Encoding.UTF8.GetString([.. line]).TrimEnd('\r');
            if (line.Count == MaxHeaderLength) throw new InvalidDataException("a header line is too long");
            line.Add(next[0]);
        }
        return null;
    }

    /// <summary>
    /// Valid from a day ago until a day ahead, so a clock that is slightly off does not matter. No
    /// authority vouches for it, so clients have to accept it explicitly.
    /// </summary>
    static X509Certificate2 SelfSigned()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=127.0.0.1", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }
}
