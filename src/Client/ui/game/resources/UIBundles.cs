using Client.Core;
using Client.Res;

namespace Client.GameUI;

/// <summary>The paths of UI bundles, relative to the platform's bundle folder, and the request that loads them.</summary>
static class UIBundles
{
    public static string GetAtlasPath(string atlas, bool frameEffect) => frameEffect ? $"/effect/UIFrame/{atlas}.ebon3d" : $"/gui/Atlas/{atlas}.ebon3d";
    public static string GetUrlFromIconPath(string iconPath) => $"/gui/Icon/{iconPath}.ebon3d";
    public static string GetDynamicPath(string bundle) => $"/gui/Dynamic/{bundle}/{bundle}.ebon3d";
    public static string GetLayoutPath(string layout) => $"/gui/UI/{layout}.ebon3d";

    /// <summary>The path by which loaders and the resource service know a bundle.</summary>
    public static string FullPath(string path) => Locations.Normalize(Locations.Bundle(path));

    public static string GetAtlasFullPath(string atlas, bool frameEffect) =>
        ResService.BundlePathHeader.TrimEnd('/', '\\') + "/" + GetAtlasPath(atlas, frameEffect).TrimStart('/', '\\');

    public static bool MustBeDownloaded(string fullPath) => !ClientInfo.IsFullPackage && ResService.Instance.CheckIsNeedUpdate(fullPath);

    /// <summary>Requests a bundle and further ones together. The callback gets their loaders, also after a failure, and may run inside this call.</summary>
    public static void AddWWWLoaderQueueToBatch(string MainAssetUrl, List<string> dependes, Action<IReadOnlyList<WWWLoader>> fun, AssetPRI assetPRIType)
    {
        var bundles = new BundleRequest("UIResourceManager " + MainAssetUrl, assetPRIType, immediate: true);
        bundles.Add(FullPath(MainAssetUrl));
        foreach (string path in dependes) bundles.Add(FullPath(path), AssetPRI.DownloadPRI_High);
        bundles.Start(() => fun(bundles.Loaders));
    }

    /// <summary>Requests one bundle. The callback gets its loader, also after a failure.</summary>
    public static void Load(string path, AssetPRI priority, Action<WWWLoader> completed) =>
        AddWWWLoaderQueueToBatch(path, [], loaders => completed(loaders[0]), priority);
}
