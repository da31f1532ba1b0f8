using System.Collections.Specialized;
using Client.Core;
using EbonEngine;

namespace Client.Net;

// Uploads a file with the parameters on its own thread. Only a successful upload reaches the callback. The reply to an
// AsyncHttpRequest of the same object cancels the running upload, unless that reply is saved to a file.
public sealed partial class HttpManager
{
    CancellationTokenSource? upload;

    /// <summary>Of the file to upload, such as "image/png".</summary>
    public void SetContentType(string? type) => contentType = type ?? "";
    /// <param name="name">The form's field for the file.</param>
    /// <param name="path">Relative to the writable folder, or a full path.</param>
    public void SetUpLoadPath(string? name, string? path)
    {
        paramName = name ?? "";
        upload_path = path ?? "";
    }

    // A key-value store for scripts; the upload does not use it.
    /// <summary>Only stores a path for scripts; <see cref="SetUpLoadPath"/> chooses the file to upload.</summary>
    public void SetUploadFilePath(string key, string path) => m_upload_file_path_list[key] = path;
    public string GetUploadFilePathByKey(string key) => m_upload_file_path_list.GetValueOrDefault(key, "");

    /// <summary>
    /// Posts the file of <see cref="SetUpLoadPath"/> with the parameters. A failure is only logged, and the callback never comes:
    /// <see cref="UploadFile.StartUploadFile"/> tells it.
    /// </summary>
    public void StartToUploadFile()
    {
        if (url.Length == 0)
        {
            Log.Error("url is null, please check your parament");
            return;
        }
        // Only if both are missing: a file is also sent without a field name.
        if (upload_path.Length == 0 && paramName.Length == 0)
        {
            Log.Error("upload_path is null, please check your parament");
            return;
        }
        if (contentType.Length == 0) Log.Warning("Warning : content-type is null, it make causes a mistake,  please check your parament");

        var fields = new NameValueCollection(StringComparer.Ordinal);
        foreach (var (key, value) in m_params_list) fields.Add(key, value);
        // The script may change the fields while the thread runs.
        string target = url, file = upload_path, name = paramName, type = contentType;
        var callback = call_back;
        var stop = (upload = new CancellationTokenSource()).Token;
        var thread = new Thread(() => HttpAccessor.Instance.HttpUploadFile(target, file, name, type, fields,
            result => CallBack(callback, 1, result.Content), stop), HttpAccessor.threadStackSize);
        thread.IsBackground = true;
        thread.Start();
    }

    void CancelUpload()
    {
        upload?.Cancel();
        upload = null;
    }
}
