using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Loads single assets synchronously, and never downloads. A bundle is named by its path in the platform's bundle folder, such as
/// "model/lamp.ebon3d". Textures and materials are cached under the requested name. A failed load is logged and returns null.
/// </summary>
public static partial class SyncResLoader
{
    /// <summary>
    /// Opens a bundle, for assets that no other function loads, such as a Font or an AudioClip. bundle.Main is the first one. Then call
    /// bundle:Close(true), which keeps the loaded assets.
    /// </summary>
    /// <param name="resName">Such as "gui/Font/semibold.ebon3d".</param>
    /// <param name="resNeedDownLoad">The bundle is missing, and an asynchronous load would download it.</param>
    public static AssetBundle? LoadBundle(string resName, out bool resNeedDownLoad)
    {
        string path = Locations.Bundle(resName);
        var bundle = BundleFiles.OpenBestCopy(path, out var info);
        resNeedDownLoad = !info.Exist() && ClientInfo.bPlayResDownload && ResService.Instance.CheckIsNeedUpdate(path);
        if (!info.Exist())
            JLog.LogWarningOrError("SyncResLoader: Load AssetBundle Failed. Res not exist.\tresName[{0}], resNeedDownLoad = {1}", path, resNeedDownLoad);
        if (bundle is null)
            JLog.LogWarningOrError("SyncResLoader: Load AssetBundle Failed. filePath = {0}\t\tresloadinfo[{1}]{2}", path, info, Debugger.Traceback?.Invoke());
        return bundle;
    }

    /// <summary>The bundle's first asset, a scene object, as a template: call Clone() on it.</summary>
    public static GameObject? LoadGameObjectFromBundle(string resName) =>
        resName.Length == 0 ? null : TakeMain<GameObject>(resName, nameof(LoadGameObjectFromBundle));

    /// <summary>The bundle's first asset.</summary>
    /// <param name="getCopy">True for a material of your own. Otherwise all callers share it.</param>
    public static Material? LoadMaterialFromBundle(string resFile, bool getCopy)
    {
        var material = CommonAssets.GetCommMaterial(resFile);
        if (material is null) CommonAssets.AddCommMaterial(resFile, material = TakeMain<Material>(resFile, nameof(LoadMaterialFromBundle)));
        return getCopy && material is not null ? new Material(material) : material;
    }

    /// <summary>The bundle's first asset, which all callers share. The packer makes it with "texture", not with "webp".</summary>
    public static Texture? LoadTextureFromBundle(string resName)
    {
        var texture = CommonAssets.GetCommTexture2D(resName);
        if (texture is null) CommonAssets.AddCommTexture2D(resName, texture = TakeMain<Texture>(resName, nameof(LoadTextureFromBundle)));
        return texture;
    }

    /// <summary>Loads an image file from the folder "misc": "textures/dot.png" is "misc/textures/dot.png".</summary>
    public static Texture? LoadTexture(string resName)
    {
        if (CommonAssets.GetCommTexture2D(resName) is { } kept) return kept;
        string path = $"/misc/{resName}";
        var texture = Decode(ResService.Instance.ReadFileWithVersion(path), path);
        if (texture is null) JLog.LogWarningOrError("SyncResLoader: Load Texture Failed. filePath = {0}", path);
        CommonAssets.AddCommTexture2D(resName, texture);
        return texture;
    }

    /// <summary>Loads an image file by its path in the package, without caching.</summary>
    public static Texture? LoadTextureFromPng(string resName)
    {
        string path = $"/{resName}";
        var texture = Decode(FileHelperEx.ReadAllBytesInStreamingAsset(path), path);
        if (texture is null) JLog.LogWarning("SyncResLoader: LoadTextureFromPng Failed. filePath = {0}", path);
        return texture;
    }

    /// <summary>Creates a texture from the raw pixel bytes in the bundle's main asset.</summary>
    public static Texture? LoadTextureFromBytes(string resName, int width, int height, TextureFormat format)
    {
        if (CommonAssets.GetCommTexture2D(resName) is { } kept) return kept;
        if (LoadBundle(resName, out _) is not { } bundle)
        {
            JLog.LogWarningOrError("SyncResLoader: LoadTextureFromBytes Failed 2. filePath = {0}", resName);
            return null;
        }
        var pixels = EbonInterfaceAdapter.LoadMain(bundle) as TextAsset;
        BundleFiles.DelayToUnload(bundle);
        if (pixels is null || width < 1 || height < 1 || pixels.Bytes.Length < (long)width * height * format.BytesPerPixel())
        {
            JLog.LogWarningOrError("SyncResLoader: LoadTextureFromBytes Failed 1. filePath = {0}", resName);
            return null;
        }
        var texture = new Texture(width, height, format) { Name = pixels.Name };
        texture.SetPixels(pixels.Bytes.Span);
        texture.Apply(dropPixels: true);
        EngineObject.DestroyNow(pixels);
        CommonAssets.AddCommTexture2D(resName, texture);
        return texture;
    }

    static T? TakeMain<T>(string resName, string operation) where T : EngineObject
    {
        if (LoadBundle(resName, out _) is not { } bundle)
        {
            JLog.LogWarningOrError("SyncResLoader: {0} Failed. filePath = {1}", operation, resName);
            return null;
        }
        var main = EbonInterfaceAdapter.LoadMain(bundle);
        BundleFiles.DelayToUnload(bundle);
        if (main is T found) return found;
        if (main is not null) JLog.LogWarning("{0} begins with {1}, not with a {2}.", resName, main, typeof(T).Name);
        return null;
    }

    static Texture? Decode(byte[]? file, string path)
    {
        if (file is not { Length: > 0 }) return null;
        try
        {
            var image = Image.Decode(file, path);
            var texture = new Texture(image.Width, image.Height) { Name = path };
            texture.SetPixels(image.Pixels);
            texture.Apply(dropPixels: true);
            return texture;
        }
        catch (InvalidDataException e)
        {
            JLog.LogWarningOrError(e.Message);
            return null;
        }
    }
}
