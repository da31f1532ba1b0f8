using System.Collections.Specialized;
using EbonEngine;

namespace Client.Net;

// A file posted with the parameters, on a thread of its own. Only an upload that succeeds reaches the callback, and any
// other answer to the same object gives up the one that is running.
public sealed partial class HttpManager
{
    CancellationTokenSource? upload;

    public void SetContentType(string? type) => contentType = type ?? "";
    public void SetUpLoadPath(string? name, string? path) => (paramName, upload_path) = (name ?? "", path ?? "");

    // A shelf for scripts.
    public void SetUploadFilePath(string key, string path) => m_upload_file_path_list[key] = path;
    public string GetUploadFilePathByKey(string key) => m_upload_file_path_list.GetValueOrDefault(key, "");

    public void StartToUploadFile()
    {
        if (url.Length == 0)
        {
            Log.Error("url is null, please check your parament");
            return;
        }
        if (upload_path.Length == 0 && paramName.Length == 0)
        {
            Log.Error("upload_path is null, please check your parament");
            return;
        }
        if (contentType.Length == 0) Log.Warning("Warning : content-type is null, it make causes a mistake,  please check your parament");

        var fields = new NameValueCollection(StringComparer.Ordinal);
        foreach (var (key, value) in m_params_list) fields.Add(key, value);
        var (target, file, name, type, callback) = (url, upload_path, paramName, contentType, call_back);
        var stop = (upload = new CancellationTokenSource()).Token;
        var thread = new Thread(() => HttpAccessor.Instance.HttpUploadFile(target, file, name, type, fields,
            result => AsyncHttpResponse(result, callback, needConfuseLink: false), stop), HttpAccessor.threadStackSize);
        thread.IsBackground = true;
        thread.Start();
    }

    void CancelUpload()
    {
        upload?.Cancel();
        upload = null;
    }
}
