using System.Collections.Specialized;
using Client.Core;
using EbonEngine;

namespace Client.Net;

public sealed partial class HttpAccessor
{
    /// <summary>Milliseconds without progress; the whole upload may take longer.</summary>
    const int UploadTimeout = 3_000;

    /// <summary>
    /// Posts a file with form fields, blocking the calling thread. The callback is called only for status 200, in a later
    /// frame; failures are only logged.
    /// </summary>
    /// <param name="stop">Cancels the upload; the callback is then not called.</param>
    public void HttpUploadFile(string url, string file, string paramName, string contentType, NameValueCollection fields,
        Action<HttpRequestResult>? callback, CancellationToken stop = default)
    {
        JLog.Log("Uploading {0} to {1}", file, UrlText.ForLog(url));
        try
        {
            var form = new WebForm();
            foreach (string? name in fields.AllKeys) form.Add(name ?? "", fields[name] ?? "");
            form.AddFile(paramName, Locations.Full(file), file, contentType);
            stop.ThrowIfCancellationRequested();

            using var message = HttpReply.Request(url, form.ToBody());
            using var reply = HttpReply.Open(message, UploadTimeout, stop);
            if (reply.Status != 200) throw new HttpFailure($"the server answered with status {reply.Status}", reply.Status);
            if (callback is null) return;
            var result = new HttpRequestResult
            {
                Id = GetRequestId(), Url = url, Status = 200, Buffer = Read(reply), Callback = callback, Request = new() { Callback = callback },
            };
            stop.ThrowIfCancellationRequested();
            AddToFinishQueue(result);
        }
        catch (Exception) when (stop.IsCancellationRequested) { }
        catch (Exception e)
        {
            JLog.LogWarning("Error uploading file :{0}", e);
        }
    }
}
