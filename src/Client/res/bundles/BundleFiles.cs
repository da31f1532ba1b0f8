using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>Opens plain or encrypted bundles from any of the resource service's locations.</summary>
static class BundleFiles
{
    /// <summary>Frames that <see cref="DelayToUnload"/> waits beyond <see cref="CommonConst.BundleDelayUnLoadFrame"/>.</summary>
    public static int ExtraUnloadFrames = 5;

    /// <summary>Closes a bundle a few frames later, or at once while no client runs. Assets loaded from it stay alive.</summary>
    public static void DelayToUnload(AssetBundle? bundle)
    {
        if (Routines.Runner != null) Routines.Start(UnloadBundleAsync(bundle));
        else bundle.OrNull()?.Close(keepLoaded: true);
    }

    static IEnumerator<Wait?> UnloadBundleAsync(AssetBundle? bundle)
    {
        int start = Time.Frame;
        while (Time.Frame - start < CommonConst.BundleDelayUnLoadFrame + ExtraUnloadFrames) yield return null;
        bundle.OrNull()?.Close(keepLoaded: true);
    }

    /// <summary>
    /// For callers that cannot wait for a download. Falls back to the packaged copy if the downloaded file is corrupt; the next
    /// asynchronous load downloads it again.
    /// </summary>
    /// <param name="info">The copy that was tried last.</param>
    public static AssetBundle? OpenBestCopy(string path, out ResService.ResLoadInfo info)
    {
        info = ResService.Instance.GetResLoadInfo(path);
        var bundle = Open(info);
        if (bundle is not null || !info.IsDownload) return bundle;
        ResService.Instance.ForgetDownload(path);
        info = ResService.Instance.GetResLoadInfo(path);
        return Open(info);
    }

    /// <summary>Opens a bundle synchronously. Null if it is missing or fails to open; a failure is logged.</summary>
    public static AssetBundle? Open(ResService.ResLoadInfo info)
    {
        if (!info.Exist()) return null;
        if (info.CanLoadWithPath())
            return info.GetPathForLoadfromfile() is { } path ? LoadBundleFromEncryptFile(path) : null;
        if (info.GetData() is not { } bytes) return null;
        try
        {
            DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
            return AssetBundle.Open(bytes, info.Name);
        }
        catch (InvalidDataException e)
        {
            JLog.LogError("bundle {0} does not open: {1}", info.Name, e.Message);
            return null;
        }
    }

    /// <summary>The request reports errors. Null if there is nothing to read.</summary>
    public static Request<AssetBundle>? OpenInBackground(ResService.ResLoadInfo info)
    {
        if (!info.Exist()) return null;
        if (info.CanLoadWithPath())
            return info.GetPathForLoadfromfile() is { } path ? LoadBundleFromEncryptFileAsync(path) : null;
        if (info.GetData() is not { } bytes) return null;
        return AssetBundle.OpenInBackground(info.Name, () =>
        {
            DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
            return bytes;
        });
    }

    /// <summary>Opens a plain or encrypted bundle file. Logs an error and returns null on failure.</summary>
    public static AssetBundle? LoadBundleFromEncryptFile(string path)
    {
        try
        {
            string file = Locations.FileOfBundle(path);
            return DataEncrypt.LoadEncryptBufferByPath(file, out byte[]? body) ? AssetBundle.Open(body, path) : AssetBundle.Open(file);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            JLog.LogError("bundle {0} does not open: {1}", path, e.Message);
            return null;
        }
    }

    /// <summary>Opens and decrypts a bundle file in the background. The request reports errors.</summary>
    public static Request<AssetBundle> LoadBundleFromEncryptFileAsync(string path)
    {
        string file = Locations.FileOfBundle(path);
        return AssetBundle.OpenInBackground(file, () => DataEncrypt.LoadEncryptBufferByPath(file, out byte[]? body) ? body : null);
    }
}
