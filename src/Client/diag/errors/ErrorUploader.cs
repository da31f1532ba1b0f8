using System.Net;
using System.Text;
using Client.Core;
using Client.Net;
using Client.Platform;
using EbonEngine;

namespace Client.Diag;

/// <summary>Posts errors to <see cref="ClientInfo.error_url"/>. It logs nothing at error level, so a failed upload causes no other.</summary>
sealed class ErrorUploader
{
    const int MaxKeyLength = 200, TimeoutMs = 15_000, Attempts = 3;
    /// <summary>Errors that wait or are being sent. Further ones are dropped.</summary>
    const int Capacity = 16;
    /// <summary>Errors of the log that differ only in their numbers, such as one with a new position in every frame.</summary>
    const int MaxAlike = 50;
    /// <summary>Bytes. The reply only says whether the error has arrived.</summary>
    const int MaxReplyLength = 16 * 1024;

    readonly HashSet<string> g_error_md5_record = [];
    /// <summary>How many have been sent of each pattern.</summary>
    readonly Dictionary<string, int> alike = [];
    int waiting;

    /// <summary>For the errors of the log.</summary>
    public void UploadLogged(string type, string content)
    {
        string pattern = IdOf(ErrorQueue.PatternOf(content));
        int sent = alike.GetValueOrDefault(pattern);
        if (sent < MaxAlike && Upload(type, content)) alike[pattern] = sent + 1;
    }

    /// <summary>Each text is tried only once per run, even if the address is not known yet. True if it is being sent.</summary>
    public bool Upload(string type, string content)
    {
        if (waiting == Capacity || !g_error_md5_record.Add(IdOf(content))) return false;

        JLog.Log("start upload {0} error", type);
        if (Protocal.g_read_msg_type != 0) JLog.Log("upload error NetId = {0}", Protocal.g_read_msg_type);
        if (string.IsNullOrEmpty(ClientInfo.error_url))
        {
            JLog.Log("Have not get the ClientInfo.error_url, can't send wwwform");
            return false;
        }
        // The id is computed from the masked text too: a short password could be guessed from a digest of the original.
        string message = Redaction.Apply(content);
        var form = new WebForm();
        form.Add("sys_type", YDevice.Instance.getDeviceModel());
        form.Add("res_ver", "110723");
        form.Add("code_type", type);
        form.Add("error_id", IdOf(message));
        form.Add("msg", message);
        form.Add("cur_time", DateTime.Now.ToString("G"));
        form.Add("code_ver", "0000");
        waiting++;
        HttpAccessor.Instance.StartRequestGetEx(new HttpRequestData
        {
            Url = ClientInfo.error_url, Callback = AsyncHttpResponse, Timeout = TimeoutMs, RetryTime = Attempts, PostForm = form,
            IsReport = true, MaxReplyLength = MaxReplyLength,
        });
        return true;
    }

    static string IdOf(string text) => Digests.MD5Buffer(Encoding.UTF8.GetBytes(text.Length <= MaxKeyLength ? text : text[..(MaxKeyLength - 1)]));

    void AsyncHttpResponse(HttpRequestResult result)
    {
        waiting--;
        var status = (HttpStatusCode)result.Status;
        if (status == HttpStatusCode.OK) JLog.Log("upload error log success, Http Status Code: {0}", status);
        else JLog.Log("upload error log failed: {0}, Http Status Code: {1}", result.Error, status);
    }
}
