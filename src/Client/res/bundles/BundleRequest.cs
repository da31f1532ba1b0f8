using Client.Core;

namespace Client.Res;

/// <summary>
/// A request for bundles that load together. They are lent to its callback and given back when that returns or throws; a callback
/// that needs them longer calls <see cref="Keep"/>, and their user disposes the request. Disposing a request that is still loading
/// cancels it.
/// </summary>
/// <example><code>
/// BundleRequest.Load("Rain", Locations.Bundle("effect/rain.ebon3d"), AssetPRI.DownloadPRI_Common, loader => Begin(loader));
///
/// var bundles = new BundleRequest("Shaders", AssetPRI.DownloadPRI_High);
/// foreach (string path in paths) bundles.Add(path);
/// bundles.Start(() => { if (bundles.IsValid()) Routines.Start(Build(bundles.Keep())); });
/// </code></example>
/// <param name="immediate">The callback runs inside the call that completes the load, not from the scheduler's queue.</param>
sealed class BundleRequest(string name, AssetPRI priority, bool immediate = false) : IDisposable
{
    WWWLoaderBatch? batch;
    Action? use;
    bool kept;

    /// <summary>Called once, with the path of the first bundle that must be downloaded before it can open.</summary>
    public Action<string>? MustDownload { get; init; }

    /// <summary>In the order in which they were added. Empty after the bundles were given back.</summary>
    public IReadOnlyList<WWWLoader> Loaders => batch?.dependentLoaderQueue ?? [];

    /// <summary>
    /// Loads one bundle. The callback runs once and gets null when the bundle has failed, which is logged. A request without a path
    /// fails as well.
    /// </summary>
    public static BundleRequest Load(string name, string? path, AssetPRI priority, Action<WWWLoader?> use, bool immediate = false)
    {
        var request = new BundleRequest(name, priority, immediate);
        if (string.IsNullOrEmpty(path)) request.batch = request.CreateBatchLoader(); // an empty batch fails
        else request.Add(path);
        request.Start(() => use(request.IsValid() ? request.Loaders[0] : null));
        return request;
    }

    /// <param name="path">The full path of the bundle.</param>
    /// <returns>Its loader, which other requests may share.</returns>
    public WWWLoader Add(string path, AssetPRI? ownPriority = null)
    {
        batch ??= CreateBatchLoader();
        return BatchManager.instance.AddDependentLoaderToBatch(batch, path, ownPriority ?? priority);
    }

    /// <summary>Call after the last <see cref="Add"/>. The callback runs once, also when bundles have failed, and inside this call when none was added.</summary>
    public void Start(Action use)
    {
        this.use = use;
        if (batch is null) Lend();
        else batch.CmpInsertElementToBatch();
    }

    /// <summary>For the callback: whether every bundle is open. A failure is logged.</summary>
    public bool IsValid() => batch is null || batch.CheckBatchValid();

    /// <summary>For the callback: a bundle whose download has failed, if there is one.</summary>
    public string? NotDownloaded => Loaders.FirstOrDefault(static loader => loader.State == WWWLoader.LoadState.NotDownloaded)?.url;

    /// <summary>For the callback: the bundles stay open until the request is disposed.</summary>
    public BundleRequest Keep()
    {
        kept = true;
        return this;
    }

    public void Dispose()
    {
        // At shutdown the scheduler may be gone already.
        if (BatchManager.HasInstance) batch?.ClearBatch();
        batch = null;
    }

    /// <summary>Gives the bundles back and closes those that nobody else uses now, not a few frames later.</summary>
    public void CloseNow()
    {
        if (batch is not null) BatchManager.instance.TryReleaseBatchImmediate(batch);
        batch = null;
    }

    WWWLoaderBatch CreateBatchLoader() => new(name, Lend, MustDownload, immediate);

    void Lend()
    {
        try { use!(); }
        finally
        {
            if (!kept) Dispose();
        }
    }
}
