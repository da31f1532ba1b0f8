using Client.Res;
using Client.Toolkit;
using static Client.GameUI.UIBundles;

namespace Client.GameUI;

/// <summary>Collects the atlases and icon bundles that are not loaded yet, and loads them in one batch.</summary>
sealed class BundleGroup(UILoadResource loadedBundles, AtlasCache atlases, IconCache icons)
{
    /// <summary>By bundle path: what to do with its loader.</summary>
    readonly OrderedDictionary<string, Action<WWWLoader>> missing = [];

    public void AddAtlas(string name, bool isFrame = false)
    {
        if (AtlasCache.IsValidName(name)) Add(GetAtlasPath(name, isFrame), loader => atlases.InstantiateUIResource(name, loader, isFrame));
    }

    /// <summary>The bundle is only fetched; the icon cache keeps it open when an icon is requested. False if nothing was added.</summary>
    public bool AddIcons(string iconPath) => !string.IsNullOrEmpty(iconPath) && Add(GetUrlFromIconPath(iconPath), loader =>
    {
        if (!loader.loadedSuccess) icons.InstantiateIconResource(iconPath, loader);   // the default icon's bundle replaces it, if there is one
    });

    bool Add(string path, Action<WWWLoader> register) => !loadedBundles.Contains(path) && missing.TryAdd(path, register);

    /// <param name="fun">Runs once, inside this call when nothing is missing. Atlases may still be decoding then.</param>
    public void Load(voidDelegate? fun)
    {
        if (missing.Count == 0)
        {
            fun?.Invoke();
            return;
        }
        List<string> paths = [.. missing.Keys];
        AddWWWLoaderQueueToBatch(paths[0], paths[1..], loaders =>
        {
            foreach (var (path, register) in missing)
            {
                string url = FullPath(path);
                PendingBundles.RunSafely(() => register(loaders.First(loader => loader.url == url)), path);
            }
            PendingBundles.RunSafely(fun, paths[0]);
        }, AssetPRI.DownloadPRI_High);
    }
}
