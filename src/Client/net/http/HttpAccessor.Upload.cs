using System.Collections.Specialized;
using System.Globalization;
using System.Text;
using Client.Core;

namespace Client.Net;

public sealed partial class HttpAccessor
{
    const int UploadTimeout = 3_000;

    /// <summary>
    /// Posts a file with some fields while the calling thread waits. The callback hears of status 200 alone, in a later
    /// frame; whatever else comes is only logged.
    /// </summary>
    /// <param name="stop">Gives the upload up: nothing is handed over any more.</param>
    public void HttpUploadFile(string url, string file, string paramName, string contentType, NameValueCollection fields,
        Action<HttpRequestResult>? callback, CancellationToken stop = default)
    {
        JLog.Log("Uploading {0} to {1}", file, UrlText.Shown(url));
        try
        {
            string boundary = new string('-', 27) + DateTime.Now.Ticks.ToString("x", CultureInfo.InvariantCulture);
            byte[] body = MultipartBody(boundary, file, paramName, contentType, fields);
            stop.ThrowIfCancellationRequested();

            using var message = new HttpRequestMessage(HttpMethod.Post, url)
            {
                Content = new RequestBody(body, "multipart/form-data; boundary=" + boundary),
            };
            using var reply = new HttpReply(message, UploadTimeout, stop);
            if (reply.Status != 200) throw new HttpFailure($"the server answered with status {reply.Status}", reply.Status);
            if (callback is null) return;
            var result = new HttpRequestResult
            {
                Id = GetRequestId(), Url = url, Status = 200, Callback = callback, Request = new() { Callback = callback },
            };
            Read(reply, result);
            stop.ThrowIfCancellationRequested();
            AddToFinishQueue(result);
        }
        catch (Exception) when (stop.IsCancellationRequested) { }
        catch (Exception e)
        {
            JLog.LogWarning("Error uploading file :{0}", e);
        }
    }

    static byte[] MultipartBody(string boundary, string file, string paramName, string contentType, NameValueCollection fields)
    {
        var body = new MemoryStream();
        foreach (string? name in fields.AllKeys)
            Write($"\r\n--{boundary}\r\nContent-Disposition: form-data; name=\"{Quoted(name ?? "")}\"\r\n\r\n{fields[name]}");
        Write($"\r\n--{boundary}\r\nContent-Disposition: form-data; name=\"{Quoted(paramName)}\"; filename=\"{Quoted(file)}\"\r\nContent-Type: {OneLine(contentType)}\r\n\r\n");
        using (var content = File.OpenRead(file)) content.CopyTo(body);
        Write($"\r\n--{boundary}--\r\n");
        return body.ToArray();

        void Write(string text) => body.Write(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>A name cannot end its quotes.</summary>
    static string Quoted(string name) => OneLine(name).Replace("\"", "%22");
    static string OneLine(string text) => text.Replace("\r", "%0D").Replace("\n", "%0A");
}
