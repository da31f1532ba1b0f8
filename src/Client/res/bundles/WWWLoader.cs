using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// A reference-counted bundle, shared by all requests for its path. <see cref="BatchManager"/> creates and starts loaders, and
/// closes the bundle a few frames after its last release. Assets loaded from it stay alive.
/// </summary>
public sealed partial class WWWLoader : Component, IPooledObjSupporter
{
    /// <summary>The state of one load, from the pool until the return to it.</summary>
    sealed class LoadState
    {
        public string Url = "", ErrorNote = "";
        public AssetPRI Priority;
        public bool LoadAll, IsDownloading, HasRetried, IsDone, Failed;
        public AssetBundle? Bundle;
        /// <summary>A caller has taken ownership of the bundle and will close it.</summary>
        public bool IsBundleDetached;
        public EngineObject[]? Objects;
        public int RefCount;
        /// <summary>The frame in which the reference count first reached zero. A later release does not restart the delay.</summary>
        public int UnloadFrame;

        public readonly List<object?> Parameters = [];
        /// <summary>Callbacks that wait for this bundle alone.</summary>
        public readonly List<LoadCompleteCallBackUpLayer> Listeners = [];
        /// <summary>Called with the path when the bundle must be downloaded first.</summary>
        public Action<string>? MustDownload;
        /// <summary>The completion checks of the batches that wait for this bundle.</summary>
        public Action? BatchChecks;
    }

    LoadState load = new();

    /// <summary>The bundle's normalised path.</summary>
    public string url { get => load.Url; internal set => load.Url = value; }
    public AssetPRI assetPRIType { get => load.Priority; internal set => load.Priority = value; }
    /// <summary>The flag passed with the first request. Only stored for callers.</summary>
    public bool loadAllAfterSelfComplete { get => load.LoadAll; internal set => load.LoadAll = value; }
    /// <summary>User data for the callbacks. All requests for the bundle share the list.</summary>
    public List<object?> assetParams => load.Parameters;
    /// <summary>Included in error messages.</summary>
    public string AssetTypeMsgDebugOnly { get => load.ErrorNote; set => load.ErrorNote = value; }

    /// <summary>Null while loading and after a failure.</summary>
    public AssetBundle? assetBundle => load.Bundle;

    /// <summary>The load failed, or the bundle's new owner has closed it. The next request for the path gets a new loader.</summary>
    internal bool NeedsReload => isDone && assetBundle == null;

    /// <summary>Clamped to 0.</summary>
    public int WWWLoaderRefCount
    {
        get => load.RefCount;
        set
        {
            if (value == load.RefCount) return;
            if (value < 0) JLog.LogWarningOrError("WWWLoader refcount small than zero, Check it!");
            load.RefCount = Math.Max(value, 0);
            if (load.RefCount == 0 && load.UnloadFrame == 0) load.UnloadFrame = Time.Frame;
            BatchManager.instance.OnLoaderRefCountChanged(this);
        }
    }

    /// <summary>A released bundle is often requested again, so it stays open for a few frames.</summary>
    public bool CanUnLoad => load.RefCount == 0 && Time.Frame - load.UnloadFrame >= CommonConst.BundleDelayUnLoadFrame;

    public EngineObject? Load(string name)
    {
        if (assetBundle != null) return EbonInterfaceAdapter.Load(assetBundle, name);
        JLog.LogError("AssetBundle is null when load from wwwloader, url = {0}, name = {1}", url, name);
        return null;
    }

    public EngineObject? Load(string name, Type type)
    {
        if (assetBundle != null) return EbonInterfaceAdapter.Load(assetBundle, name, type);
        JLog.LogError("AssetBundle is null when load type from wwwloader, url = {0}, name = {1}, type={2}", url, name, type);
        return null;
    }

    /// <summary>Every asset of the bundle; the first call loads them.</summary>
    public EngineObject[]? LoadAll() => load.Objects ??= EbonInterfaceAdapter.LoadAll(assetBundle);
    public Request<EngineObject[]>? LoadAllAsync() => assetBundle.OrNull()?.LoadAllInBackground();

    /// <summary>A copy of the bundle's main scene object.</summary>
    public GameObject? Instantiate()
    {
        if (EbonInterfaceAdapter.LoadMain(assetBundle) is not GameObject main) return null;
        var copy = main.Clone();
        copy.Name = main.Name;
        return copy;
    }

    /// <summary>Closes the bundle, unless a caller has taken ownership of it.</summary>
    public void UnLoad(bool unloadAllLoadedObjects)
    {
        if (!load.IsBundleDetached) assetBundle.OrNull()?.Close(keepLoaded: !unloadAllLoadedObjects);
        load.Bundle = null;
        load.Objects = null;
    }

    /// <summary>Leaves it to the caller to close the bundle.</summary>
    public void ClearWithoutUnLoadBundle() => load.IsBundleDetached = true;

    public void Reset() => load = new();
}
