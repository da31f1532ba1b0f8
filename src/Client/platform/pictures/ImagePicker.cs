using Client.Core;
using Client.Net;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>Lets the player pick or take a photo through the host, resizes it, and shows it in the game.</summary>
public sealed class ImagePicker : Singleton<ImagePicker>
{
    /// <summary>Receives each result until the next request: a success flag and the file path.</summary>
    LuaFunction? mCallback;

    /// <summary>
    /// The callback gets true and the full path of a copy in the cache folder, or false when the player has chosen nothing.
    /// </summary>
    public bool OpenPhotoLibrary(LuaFunction? callback)
    {
        JLog.Log(">>>>>>>>>>>>> OpenPhotoLibrary");
        mCallback = callback;
        HostBridge.Call("openPhotoLibrary");
        return true;
    }

    /// <summary>As <see cref="OpenPhotoLibrary"/>. A desktop has no camera, so the callback gets false.</summary>
    public bool OpenCamera(LuaFunction? callback)
    {
        JLog.Log(">>>>>>>>>>>>> OpenCamera");
        mCallback = callback;
        HostBridge.Call("openCamera");
        return true;
    }

    /// <summary>Called with the host's result.</summary>
    public void OnPickFinish(string? file_name)
    {
        JLog.Log(">>>>>>>>>>>>> OnPickFinish -> {0}", file_name);
        if (mCallback == null)
        {
            JLog.Log(">>>>on pickfinish failed...");
            return;
        }
        bool isChosen = !string.IsNullOrEmpty(file_name);
        JLog.Log(isChosen ? ">>>> file_name is not nil" : ">>>> file_name is nil");
        mCallback.Call(isChosen, file_name);
    }

    /// <summary>The cache folder.</summary>
    public string getTempPath() => Application.Folders.Cache;

    /// <summary>
    /// Writes a JPEG copy that fits the size. Both names are appended to <see cref="getTempPath"/> as they are, so they must begin with
    /// "/".
    /// </summary>
    /// <param name="width">The copy is at most that wide; a smaller image keeps its size.</param>
    /// <param name="quality">From 0 to 100.</param>
    /// <returns>False for a file that cannot be read or written.</returns>
    public bool ResizeJpegImage(string src_file, string dest_file, int width, int height, int quality)
    {
        string source = getTempPath() + src_file, target = getTempPath() + dest_file;
        JLog.Log("ResizeJpegImage-- src_file_path = {0}", source);
        JLog.Log("ResizeJpegImage-- dest_file_path = {0}", target);
        return HostBridge.Call<bool>("resizeJpegImage", source, target, width, height, quality);
    }

    /// <summary>Null for a missing file; blank if it cannot be decoded. The caller destroys the texture.</summary>
    /// <param name="fileName">Relative to the writable folder, or a full path.</param>
    public Texture? ReadFileByPath(string fileName)
    {
        fileName = Locations.Full(fileName);
        if (!File.Exists(fileName))
        {
            JLog.LogMistake("[Key path]ImagePicker::ReadFileByPath err File Not Exist " + fileName);
            return null;
        }
        byte[] file = File.ReadAllBytes(fileName);
        var texture = new Texture(2, 2);
        try
        {
            Image.DecodePhoto(file, fileName).CopyTo(texture);
        }
        catch (InvalidDataException e)
        {
            JLog.LogWarning("{0}", e.Message);
        }
        JLog.Log("[Key path]ImagePicker::ReadFileByPath read Texture length:" + file.Length);
        return texture;
    }

    /// <summary>
    /// Shows an image in a widget when it has been loaded. Once a script has read the widget's mainTexture, the image stays in memory, 100 MB
    /// for 12 megapixels, until EbonEngine.EngineObject.Destroy(texture).
    /// </summary>
    /// <param name="fileName">An HTTP or file URL.</param>
    public void ReadFileByWWW(string fileName, UITexture? tx) => ReadFileByWWWCallback(fileName, tx, null);

    /// <summary>
    /// As <see cref="ReadFileByWWW"/>. The callback runs once the widget shows the image, and not at all on failure or if the widget has
    /// got another picture meanwhile.
    /// </summary>
    public void ReadFileByWWWCallback(string fileName, UITexture? tx, LuaFunction? callback) =>
        Routines.Start(Show(WebRequest.Get(fileName), tx, tx?.BeginLoad() ?? 0, callback));

    static IEnumerator<Wait?> Show(WebRequest request, UITexture? tx, int call, LuaFunction? callback)
    {
        yield return request;
        var decoding = Task.Run(request.ReadImage);
        while (!decoding.IsCompleted) yield return null;

        string? error = request.Error ?? (decoding.Result is null ? "the answer is no picture" : null);
        if (error is not null) JLog.Log("DownLoadFile error : {0} url : {1}", error, UrlText.ForLog(request.Address));
        else if (tx != null && tx!.Show(new Picture(TextureOf(decoding.Result!)), call)) callback?.Call();
        callback?.Dispose();
    }

    static Texture TextureOf(Image picture)
    {
        var texture = new Texture(picture.Width, picture.Height);
        texture.SetPixels(picture.Pixels);
        return texture;
    }
}
