using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// One bundle, shared by all requests for its path. <see cref="BatchManager"/> creates and starts the loader, and closes the bundle when
/// nobody uses it any more. Assets loaded from it stay alive.
/// </summary>
/// <param name="url">The bundle's normalised path.</param>
/// <param name="assetPRIType">The priority of the first request.</param>
public sealed partial class WWWLoader(string url, AssetPRI assetPRIType)
{
    internal enum LoadState
    {
        /// <summary>It waits for a load slot.</summary>
        Waiting,
        Downloading, Opening,
        /// <summary>The bundle is open until its last user has released it.</summary>
        Open,
        /// <summary>The file could not be downloaded.</summary>
        NotDownloaded,
        /// <summary>The file is damaged or does not exist.</summary>
        Failed,
    }

    int mRefCount;
    /// <summary>The frame in which the reference count first reached zero. A later release does not restart the delay.</summary>
    int mUnLoadFrame;
    /// <summary>A caller has taken ownership of the bundle and will close it.</summary>
    bool isDetached;
    EngineObject[]? mLoadObjects;

    public string url { get; } = url;
    internal AssetPRI assetPRIType { get; } = assetPRIType;
    internal LoadState State { get; private set; }

    /// <summary>Null while loading and after a failure.</summary>
    public AssetBundle? assetBundle { get; private set; }
    /// <summary>The load has finished, successfully or not.</summary>
    public bool isDone => State >= LoadState.Open;
    /// <summary>Also true while the load is still running.</summary>
    public bool loadedSuccess => State <= LoadState.Open;

    /// <summary>The load failed, or the bundle's new owner has closed it. The next request for the path gets a new loader.</summary>
    internal bool NeedsReload => isDone && assetBundle == null;

    /// <summary>One for each batch with this bundle, and one for each user that keeps it longer.</summary>
    public int WWWLoaderRefCount
    {
        get => mRefCount;
        set
        {
            if (value == mRefCount) return;
            if (value < 0) JLog.LogWarningOrError("WWWLoader refcount small than zero, Check it!");
            mRefCount = Math.Max(value, 0);
            if (mRefCount == 0 && mUnLoadFrame == 0) mUnLoadFrame = Time.Frame;
            BatchManager.instance.OnLoaderRefCountChanged(this);
        }
    }

    /// <summary>A released bundle is often requested again, so it stays open for a few frames after its first release.</summary>
    public bool CanUnLoad => mRefCount == 0 && Time.Frame - mUnLoadFrame >= CommonConst.BundleDelayUnLoadFrame;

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
    public EngineObject[]? LoadAll() => mLoadObjects ??= EbonInterfaceAdapter.LoadAll(assetBundle);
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
    internal void UnLoad()
    {
        if (!isDetached) assetBundle.OrNull()?.Close(keepLoaded: true);
        assetBundle = null;
        mLoadObjects = null;
    }

    /// <summary>Leaves it to the caller to close the bundle.</summary>
    public void ClearWithoutUnLoadBundle() => isDetached = true;
}
