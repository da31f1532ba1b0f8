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

    /// <summary>
    /// Requests a bundle and further ones in one batch. The caller owns one reference to the batch and drops it in the
    /// callback, which may run inside this call.
    /// </summary>
    public static WWWLoaderBatch? AddWWWLoaderQueueToBatch(string? MainAssetUrl, List<string>? dependes, WWWLoaderBatch.BatchComplete fun,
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

    /// <summary>Requests one bundle. The callback gets its loader, also after a failure.</summary>
    public static void Load(string path, AssetPRI priority, Action<WWWLoader> completed) => AddWWWLoaderQueueToBatch(path, null, batch =>
    {
        try { completed(batch.dependentLoaderQueue[0]); }
        finally { batch.BatchRefCount--; }
    }, priority);
}
