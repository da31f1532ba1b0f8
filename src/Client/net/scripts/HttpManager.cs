using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Net;

/// <summary>
/// A reusable HTTP request that a script configures and sends. Each reply goes to the callback that was set when its request was sent: a
/// code (1 for the status 200, otherwise -1), the reply or the error as a text, its length, and a flag that is false when a file could not
/// be fetched.
/// </summary>
public sealed partial class HttpManager
{
    /// <summary>
    /// The requests that the host sends for scripts. It gets one at a time, because its replies do not say which request they answer.
    /// </summary>
    static readonly Queue<(string Url, LuaFunction? Callback)> hostRequests = [];

    int connect_time_out, m_load_priority, m_retry_conut = 1;
    string url = "", download_path = "", upload_path = "", contentType = "", paramName = "";
    bool m_is_post, is_write_file_mode;
    LuaFunction? call_back;
    readonly OrderedDictionary<string, string> m_params_list = [];
    readonly Dictionary<string, string> m_upload_file_path_list = [];

    internal bool IsReport { get; init; }

    /// <summary>How long the server may be silent, in each attempt; 0 means 15 seconds.</summary>
    public void SetConnectTimeOut(int seconds) => connect_time_out = seconds * 1000;
    public void SetUrl(string? url) => this.url = url ?? "";
    public string GetUrl() => url;
    /// <summary>The number of attempts; 1 unless set.</summary>
    public void SetRetryCount(int count) => m_retry_conut = count;
    /// <summary>True sends the parameters as a form, false (as at first) in the URL.</summary>
    public void SetIsPost(bool isPost) => m_is_post = isPost;
    public bool GetIsPost() => m_is_post;
    /// <param name="callBack">
    /// Called as callBack(code, text, length, flag): see the class. One that mentions this object keeps it alive: <c>SetCallBackFunc(nil)</c>
    /// in the last reply frees both.
    /// </param>
    public void SetCallBackFunc(LuaFunction? callBack) => call_back = callBack;
    /// <summary>Has no effect: all requests share one queue.</summary>
    public void SetLoadPriority(int priority) => m_load_priority = priority;
    /// <summary>
    /// The reply is saved under the last segment of the URL, in the folder of <see cref="SetDownloadPath"/>. The callback then gets this
    /// name as its text.
    /// </summary>
    public void SetWriteFileMode(bool writeFile) => is_write_file_mode = writeFile;
    /// <summary>Where <see cref="SetWriteFileMode"/> saves the reply: a folder below the writable one, made if it is missing.</summary>
    public void SetDownloadPath(string? path) => download_path = path ?? "";

    /// <summary>
    /// Setting a parameter again keeps its position. In a GET request "+" and "%" are sent as they are, so escape them yourself ("%2B",
    /// "%25"), and the URL must not have a "?" of its own.
    /// </summary>
    public void SetParams(string? key, string? value) => UrlText.SetParameter(m_params_list, key, value);

    /// <summary>
    /// Sends the request, whose reply comes in a later frame. As many run at a time as "http_thread" in "engineconfig.lua" says, at first 6:
    /// while that many servers are silent, the others wait.
    /// </summary>
    public void AsyncHttpRequest()
    {
        string target = m_is_post ? url : UrlText.WithParameters(url, m_params_list);
        var callback = call_back;
        if (is_write_file_mode)
        {
            string file = url[(url.LastIndexOf('/') + 1)..], folder = download_path;
            Send(target, result => AsyncHttpResponseEx(result, callback, folder, file), Form(), null);
        }
        else if (ClientInfo.IsPrivateCfuLink && ClientInfo.IsTimeCfuLink && target.Contains("api", StringComparison.Ordinal))
        {
            var (address, query) = UrlText.Split(url);
            JLog.Log("HttpManager, before gameApiUrl or apiUrl confusing ---> " + address);
            var form = new EncryptedForm { needSendOutData = ConfuseParamUtil.Encrypt(address, ConfuseParamUtil.Items(query).Concat(m_params_list)) };
            string gateway = ConfuseParamUtil.ReplaceLinkInterfaceName(address)!;
            JLog.Log("HttpManager, after gameApiUrl or apiUrl confusing ---> " + gateway);
            Send(gateway, result => AsyncHttpResponse(result, callback, needConfuseLink: true), null, form);
        }
        else Send(target, result => AsyncHttpResponse(result, callback, needConfuseLink: false), Form(), null);
    }

    /// <summary>
    /// Makes the host send a GET request, without time-out, attempts or a file. Its reply comes like any other, but the text of a failure is
    /// empty.
    /// </summary>
    public void AsyncHttpGetRequest()
    {
        JLog.Log("call java DoGetRequest");
        hostRequests.Enqueue((UrlText.WithParameters(url, m_params_list), call_back));
        if (hostRequests.Count == 1) SendToHost();
    }

    static void SendToHost()
    {
        if (hostRequests.TryPeek(out var next)) HostBridge.Call("DoGetRequest", next.Url);
    }

    /// <summary>Passes the host's reply to the callback of its request.</summary>
    internal static void GetHttpResponse(string reply)
    {
        if (!hostRequests.TryDequeue(out var answered)) return;
        SendToHost();
        if (reply is "" or "error") CallBack(answered.Callback, -1, "");
        else CallBack(answered.Callback, 1, reply);
    }

    void Send(string target, Action<HttpRequestResult> callback, WebForm? form, EncryptedForm? encrypted) =>
        HttpAccessor.Instance.StartRequestGetEx(new HttpRequestData
        {
            Url = target, Callback = callback, Timeout = connect_time_out, RetryTime = m_retry_conut, PostForm = form, EncryptedForm = encrypted,
            IsReport = IsReport,
        });

    WebForm? Form()
    {
        if (!m_is_post) return null;
        var form = new WebForm();
        foreach (var (key, value) in m_params_list) form.Add(key, value);
        return form;
    }

    void AsyncHttpResponse(HttpRequestResult result, LuaFunction? callback, bool needConfuseLink)
    {
        CancelUpload(); // this reply also ends a running upload of the object, but not one that the callback begins
        if (result.Status == 200) CallBack(callback, 1, needConfuseLink ? ConfuseParamUtil.GetResultFromBinaryEncryptData(result.Buffer) : result.Content);
        else
        {
            JLog.Log("AsyncHttpResponse {0} error: {1}", UrlText.ForLog(url), result.Error);
            CallBack(callback, -1, result.Error);
        }
    }

    static void AsyncHttpResponseEx(HttpRequestResult result, LuaFunction? callback, string folder, string file)
    {
        if (result.Status != 200)
        {
            CallBack(callback, -1, result.Error, false);
            return;
        }
        HttpAccessor.Instance.Finish(result.Request, () =>
        {
            bool written = FileHelperEx.WriteFile(result.Buffer, Locations.Writable(folder + "/" + file), false);
            return () =>
            {
                UnusedAssets.Mark(weight: 1);
                if (written) CallBack(callback, 1, file);
                else CallBack(callback, -1, file + " could not be written", false);
            };
        });
    }

    static void CallBack(LuaFunction? callback, int code, string text, bool flag = true) => callback?.Call(code, text, text.Length, flag);
}
