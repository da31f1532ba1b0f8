using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>Frames that a bundle waits here beyond those of <see cref="CommonConst.BundleDelayUnLoadFrame"/>.</summary>
    public static int DelayUnloadFrameConnt { get => BundleFiles.ExtraUnloadFrames; set => BundleFiles.ExtraUnloadFrames = value; }

    /// <summary>Loads a texture from a packaged bundle that lies outside of "assetbundle".</summary>
    /// <param name="path">Such as "platform/PlatformBundle.ebon3d".</param>
    /// <param name="key">The texture's name in the bundle.</param>
    public static Texture? GetPlatformBundleTexture(string path, string key)
    {
        string file = GetReadOnlyPathForLoadFromFile(path);
        var bundle = BundleFiles.LoadBundleFromEncryptFile(file);
        var texture = EbonInterfaceAdapter.Load(bundle, key, typeof(Texture)) as Texture;
        if (texture == null) JLog.LogError("Load Texture From Bundle [" + file + "] get null");
        BundleFiles.DelayToUnload(bundle);
        return texture;
    }
}
