using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// A reference-counted bundle, shared by all requests for its path. <see cref="BatchManager"/> creates and starts loaders, and
/// closes the bundle a few frames after its last release. Assets loaded from it stay alive.
/// </summary>
public sealed partial class WWWLoader : Component, IPooledObjSupporter
{
    int mRefCount;
    /// <summary>The frame in which the reference count first reached zero. A later release does not restart the delay.</summary>
    int mUnLoadFrame;
    /// <summary>Incremented whenever the loader returns to its pool.</summary>
    int generation;
    /// <summary>A caller has taken ownership of the bundle and will close it.</summary>
    bool isBundleDetached;
    EngineObject[]? mLoadObjects;

    /// <summary>The bundle's normalised path.</summary>
    public string url { get; internal set; } = "";
    public AssetPRI assetPRIType { get; internal set; }
    /// <summary>The flag passed with the first request. Only stored for callers.</summary>
    public bool loadAllAfterSelfComplete { get; internal set; }
    /// <summary>User data for the callbacks. All requests for the bundle share the list.</summary>
    public List<object?> assetParams { get; } = [];
    /// <summary>Included in error messages.</summary>
    public string AssetTypeMsgDebugOnly { get; set; } = "";

    /// <summary>Null while loading and after a failure.</summary>
    public AssetBundle? assetBundle { get; private set; }

    /// <summary>The load failed, or the bundle's new owner has closed it. The next request for the path gets a new loader.</summary>
    internal bool NeedsReload => isDone && assetBundle == null;

    /// <summary>Clamped to 0.</summary>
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

    /// <summary>A released bundle is often requested again, so it stays open for a few frames.</summary>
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
    public void UnLoad(bool unloadAllLoadedObjects)
    {
        if (!isBundleDetached) assetBundle.OrNull()?.Close(keepLoaded: !unloadAllLoadedObjects);
        assetBundle = null;
        mLoadObjects = null;
    }

    /// <summary>Leaves it to the caller to close the bundle.</summary>
    public void ClearWithoutUnLoadBundle() => isBundleDetached = true;

    public void Reset()
    {
        mRefCount = 0;
        mUnLoadFrame = 0;
        isBundleDetached = false;
        assetBundle = null;
        mLoadObjects = null;
        url = "";
        AssetTypeMsgDebugOnly = "";
        isDone = false;
        failed = false;
        hasRetried = false;
        mResourceNotFoundCallBack = null;
        mCurrLoadCompleteBatchCallBack = null;
        mLoadCompleteCallBackUpLayer.Clear();
        assetParams.Clear();
        generation++;
    }
}
