using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Net;

/// <summary>
/// Image upload and download for scripts. Each request calls its callback once, with true, or with false and the reason;
/// an upload whose file is missing never does. Transfers and encoding run in the background. Relative paths are below the writable folder.
/// </summary>
public sealed class UploadFile
{
    /// <summary>Sent with every later request of this object.</summary>
    readonly OrderedDictionary<string, string> m_params_list = [];

    /// <summary>Setting a parameter again keeps its position.</summary>
    public void SetParams(string? key, string? value) => UrlText.SetParameter(m_params_list, key, value);

    /// <summary>
    /// Posts a JPEG image as the form's field "myFile". The callback gets true and the server's reply, or false and the error. A missing
    /// file is only logged.
    /// </summary>
    public void StartUploadFile(string url, string path, LuaFunction? callback)
    {
        path = Locations.Full(path);
        if (!File.Exists(path))
        {
            JLog.LogMistake("Warning file:{0} is null", path);
            return;
        }
        var form = new WebForm();
        foreach (var (key, value) in m_params_list) form.Add(key, value);
        // Read here, because the script may delete or replace the file at once. If that fails, the request tries again and reports the error.
        try { form.Add("myFile", File.ReadAllBytes(path), "head.jpg", "image/jpg"); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { form.AddFile("myFile", path, "head.jpg", "image/jpg"); }
        Routines.Start(Upload(WebRequest.Post(url, form), callback));
    }

    /// <summary>Saves the image as JPEG, whatever its original format. The callback gets true, or false and the error.</summary>
    /// <param name="path">The file to write.</param>
    public void StartDownLoadFile(string url, LuaFunction? callback, string path) => Download(url, callback, path, static image => image.EncodeJpeg());
    /// <summary>As <see cref="StartDownLoadFile"/>, but saves it as PNG.</summary>
    public void StartDownLoadPngFile(string url, LuaFunction? callback, string path) => Download(url, callback, path, static image => image.EncodePng());

    void Download(string url, LuaFunction? callback, string path, Func<Image, byte[]> encode) =>
        Routines.Start(Download(WebRequest.Get(UrlText.WithParameters(url, m_params_list)), callback, Locations.Full(path), encode));

    static IEnumerator<Wait?> Upload(WebRequest request, LuaFunction? callback)
    {
        yield return request;
        if (request.Error is { } error) JLog.Log("UploadFile error : {0}", error);
        else JLog.Log("UploadFile : {0} bytes came back", request.Bytes.Length);
        callback?.Call(request.Error is null, request.Error ?? request.Text);
        callback?.Dispose();
    }

    static IEnumerator<Wait?> Download(WebRequest request, LuaFunction? callback, string path, Func<Image, byte[]> encode)
    {
        yield return request;
        string? error = request.Error;
        if (error is null)
        {
            var saving = Task.Run(() => Save(request, path, encode));
            while (!saving.IsCompleted) yield return null;
            error = saving.Result;
        }
        if (error is null) callback?.Call(true);
        else
        {
            JLog.Log("DownLoadFile error : {0}  url : {1}", error, UrlText.ForLog(request.Address));
            callback?.Call(false, error);
        }
        callback?.Dispose();
    }

    /// <summary>Returns the error message, or null.</summary>
    static string? Save(WebRequest request, string path, Func<Image, byte[]> encode)
    {
        if (request.ReadImage() is not { } image) return "the answer is no picture";
        return FileHelperEx.WriteFile(encode(image), path, needEncrypt: false) ? null : path + " could not be written";
    }
}
