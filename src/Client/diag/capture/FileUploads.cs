using System.Net;
using System.Text;
using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// Blocking uploads of one large file, streamed from the disk. The HTTP ones give true and the reply's body for status 200,
/// false and the status description for any other. Transport errors are thrown, and so is a redirection that drops the file.
/// </summary>
static class FileUploads
{
    const int DefaultTimeoutMs = 100_000;

    /// <summary>The form that the analysis server expects: it begins with an empty part, and the file's extension is its content type.</summary>
    public static bool UploadFileToRemoteUrl(string url, string file, string paramName, IEnumerable<KeyValuePair<string, string>> nvc,
        out string replyFromServer)
    {
        const string boundary = "----SomeRandomText";
        string head = $"\r\n--{boundary}\r\n" + Fields(boundary, nvc)
            + $"Content-Disposition: form-data;name=\"{paramName}\"; filename=\"{Path.GetFileName(file)}\"\r\nContent-Type: {Path.GetExtension(file)}\r\n\r\n";
        var body = new FileForm(boundary, head, file, blockSize: 1 << 20, static () => JLog.Log("managed heap when uploading: " + Profiler.ManagedUsedMemory));
        return Post(url, body, keepAlive: false, DefaultTimeoutMs, out replyFromServer);
    }

    /// <summary>An ordinary form, but the file's name in it is the whole path.</summary>
    public static bool HttpUploadFile(string url, string file, string paramName, string contentType,
        IEnumerable<KeyValuePair<string, string>> nvc, out string response)
    {
        JLog.Log("Uploading {0} to {1}", file, UrlText.ForLog(url));
        string boundary = $"---------------------------{DateTime.Now.Ticks:x}";
        string head = Fields(boundary, nvc)
            + $"Content-Disposition: form-data; name=\"{paramName}\"; filename=\"{file}\"\r\nContent-Type: {contentType}\r\n\r\n";
        return Post(url, new FileForm(boundary, head, file, blockSize: 4096, afterBlock: null), keepAlive: true, timeoutMs: 3000, out response);
    }

    /// <summary>Anonymous and binary.</summary>
    public static void Ftp(string address, string file)
    {
        using var source = File.OpenRead(file);
#pragma warning disable SYSLIB0014 // The runtime has no other FTP client.
        var request = System.Net.WebRequest.Create(address) as FtpWebRequest ?? throw new ArgumentException("the address does not begin with ftp://");
#pragma warning restore SYSLIB0014
        request.Method = WebRequestMethods.Ftp.UploadFile;
        request.UseBinary = true;
        request.ContentLength = source.Length;
        request.Timeout = 10_000;
        request.Proxy = null;
        using (var target = request.GetRequestStream()) source.CopyTo(target, 2048);
        // Only the final reply tells whether the server has stored the file.
        request.GetResponse().Dispose();
    }

    /// <summary>The text fields, and the boundary line that opens the file's part.</summary>
    static string Fields(string boundary, IEnumerable<KeyValuePair<string, string>> fields) =>
        string.Concat(fields.Select(field => $"\r\n--{boundary}\r\nContent-Disposition: form-data; name=\"{field.Key}\"\r\n\r\n{field.Value}"))
        + $"\r\n--{boundary}\r\n";

    static bool Post(string url, HttpContent body, bool keepAlive, int timeoutMs, out string text)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, url) { Content = body };
        request.Headers.ConnectionClose = !keepAlive;
        using var reply = HttpReply.OpenAsync(request, timeoutMs, readsErrors: true).GetAwaiter().GetResult();
        text = reply.Reason;
        if (reply.Status != 200) return false;
        if (request.Method != HttpMethod.Post) throw new HttpFailure("the server redirected the request, and the file did not go along");
        var content = new MemoryStream();
        reply.CopyBody(content);
        text = Encoding.UTF8.GetString(content.ToArray());
        return true;
    }

    sealed class FileForm : UploadContent
    {
        readonly byte[] head, trailer;
        readonly string file;
        readonly long fileLength;
        readonly int blockSize;
        readonly Action? afterBlock;

        public FileForm(string boundary, string head, string file, int blockSize, Action? afterBlock)
        {
            this.head = Encoding.UTF8.GetBytes(head);
            this.file = file;
            this.blockSize = blockSize;
            this.afterBlock = afterBlock;
            trailer = Encoding.ASCII.GetBytes($"\r\n--{boundary}--\r\n");
            fileLength = new FileInfo(file).Length;
            Headers.TryAddWithoutValidation("Content-Type", "multipart/form-data; boundary=" + boundary);
        }

        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            await Send(head, stream);
            using var source = File.OpenRead(file);
            byte[] block = new byte[blockSize];
            while (source.Read(block) is > 0 and var read)
            {
                await Send(block.AsMemory(0, read), stream);
                afterBlock?.Invoke();
                await stream.FlushAsync();
            }
            await Send(trailer, stream);
        }

        protected override bool TryComputeLength(out long length)
        {
            length = head.Length + fileLength + trailer.Length;
            return true;
        }
    }
}
