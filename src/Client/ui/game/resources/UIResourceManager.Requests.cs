using Client.Core;
using Client.Res;

namespace Client.GameUI;

// Where the bundles of windows lie, and how the service asks for them.
public sealed partial class UIResourceManager
{
    internal static string GetAtlasPath(string atlas, bool frameEffect) => frameEffect ? $"/effect/UIFrame/{atlas}.ebon3d" : $"/gui/Atlas/{atlas}.ebon3d";
    internal static string GetUrlFromIconPath(string iconPath) => $"/gui/Icon/{iconPath}.ebon3d";
    internal static string GetDynamicPath(string bundle) => $"/gui/Dynamic/{bundle}/{bundle}.ebon3d";
    internal static string GetLayoutPath(string layout) => $"/gui/UI/{layout}.ebon3d";

    /// <summary>The path by which loaders and the resource service know a bundle.</summary>
    static string FullPath(string path) => Locations.Normalize(Locations.Bundle(path));

    static string GetAtlasFullPath(string atlas, bool frameEffect) =>
        ResService.BundlePathHeader.TrimEnd('/', '\\') + "/" + GetAtlasPath(atlas, frameEffect).TrimStart('/', '\\');

    static string GetIconPathFromUrl(string url) => url[url.IndexOf("/gui/Icon/", StringComparison.Ordinal)..].Replace(".ebon3d", "").Replace("/gui/Icon/", "");

    static bool IsIconPath(string name) => name.Contains("/gui/Icon", StringComparison.Ordinal);
    static bool IsDynamicPath(string name) => name.Contains("/gui/Dynamic", StringComparison.Ordinal);

    /// <summary>A stand-in is shown only for what is still to be downloaded.</summary>
    static bool MustBeDownloaded(string fullPath) => !ClientInfo.IsFullPackage && ResService.Instance.CheckIsNeedUpdate(fullPath);

    /// <summary>
    /// Asks for a bundle, and for others behind it, in one batch. Its first reference is the caller's, who drops it in the
    /// callback. The callback may come inside this call.
    /// </summary>
    /// <param name="param">What the caller wants to find again as the batch's only parameter.</param>
    internal static WWWLoaderBatch? AddWWWLoaderQueueToBatch(string? MainAssetUrl, List<string>? dependes, WWWLoaderBatch.BatchComplete fun,
        AssetPRI assetPRIType, object? param = null)
    {
        if (string.IsNullOrEmpty(MainAssetUrl)) return null;
        var scheduler = BatchManager.instance;
        var batch = scheduler.CreateBatchLoader(fun, null, true);
        batch.batchParams.Clear();
        batch.batchParams.Add(param);
        batch.SetBatchName("UIResourceManager " + MainAssetUrl);
        scheduler.AddDependentLoaderToBatch(batch, FullPath(MainAssetUrl), null, null, assetPRIType, false);
        if (dependes is not null)
            foreach (string path in dependes) scheduler.AddDependentLoaderToBatch(batch, FullPath(path), null, null, AssetPRI.DownloadPRI_High, false);
        batch.CmpInsertElementToBatch();
        return batch;
    }
}
