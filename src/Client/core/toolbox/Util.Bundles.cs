using Client.Platform;
using Client.Res;
using EbonEngine;

namespace Client.Core;

public partial class Util
{
    /// <summary>Frames that a bundle waits here beyond those of <see cref="CommonConst.BundleDelayUnLoadFrame"/>.</summary>
    public static int DelayUnloadFrameConnt = 5;

    /// <summary>A texture out of a packaged bundle.</summary>
    public static Texture? GetPlatformBundleTexture(string path, string key)
    {
        string file = GetReadOnlyPathForLoadFromFile(path);
        var bundle = BundleFiles.LoadBundleFromEncryptFile(file);
        var texture = EbonInterfaceAdapter.Load(bundle, key, typeof(Texture)) as Texture;
        if (texture == null) JLog.LogError("Load Texture From Bundle [" + file + "] get null");
        DelayToUnload(bundle);
        return texture;
    }

    /// <summary>Closes a bundle some frames later. What was taken from it stays.</summary>
    internal static void DelayToUnload(AssetBundle? bundle)
    {
        if (yClientProxy.instance != null) yClientProxy.StartCoroutineFunc(UnloadBundleAsync(bundle));
        else bundle.OrNull()?.Close(keepLoaded: true);
    }

    internal static IEnumerator<Wait?> UnloadBundleAsync(AssetBundle? bundle)
    {
        int start = Time.Frame;
        while (Time.Frame - start < CommonConst.BundleDelayUnLoadFrame + DelayUnloadFrameConnt) yield return null;
        bundle.OrNull()?.Close(keepLoaded: true);
    }
}
