using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// One bundle, shared by everybody who asks for its path and open while anybody uses it. <see cref="BatchManager"/> makes
/// loaders, starts them, and closes the bundle some frames after its last use; what was taken from it lives on.
/// </summary>
public sealed partial class WWWLoader : Component, IPooledObjSupporter
{
    int mRefCount;
    /// <summary>The frame in which the last user first left. A bundle that is taken again and left again goes at once.</summary>
    int mUnLoadFrame;
    /// <summary>Grows whenever the loader goes back to its pool.</summary>
    int bundlesServed;
    /// <summary>Somebody else closes the bundle.</summary>
    bool handedOver;
    EngineObject[]? mLoadObjects;

    /// <summary>The bundle's normalised path.</summary>
    public string url { get; internal set; } = "";
    public AssetPRI assetPRIType { get; internal set; }
    /// <summary>The wish that came with the first request, for callers to read.</summary>
    public bool loadAllAfterSelfComplete { get; internal set; }
    /// <summary>What callers want to find again when it is done. All requests for the bundle share the list.</summary>
    public List<object?> assetParams { get; } = [];
    /// <summary>Stands in the messages of failures.</summary>
    public string AssetTypeMsgDebugOnly { get; set; } = "";

    /// <summary>None while it loads, and when it failed.</summary>
    public AssetBundle? assetBundle { get; private set; }

    /// <summary>
    /// There is no bundle any more, since somebody has closed it, as those may who took it over; or there never was one. Who
    /// asks for it from now on gets a loader that tries anew.
    /// </summary>
    internal bool IsSpent => isDone && assetBundle == null;

    /// <summary>How many use the bundle. It never falls below 0.</summary>
    public int WWWLoaderRefCount
    {
        get => mRefCount;
        set
        {
            if (value == mRefCount) return;
            if (value < 0) JLog.LogWarningOrError("WWWLoader refcount small than zero, Check it!");
            mRefCount = Math.Max(value, 0);
            if (mRefCount == 0 && mUnLoadFrame == 0) mUnLoadFrame = Time.Frame;
            BatchManager.instance.NoteUse(this);
        }
    }

    /// <summary>What has just been released is often asked for again, so it stays for some frames.</summary>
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

    /// <summary>A copy of the scene object that the bundle was made for.</summary>
    public GameObject? Instantiate()
    {
        if (EbonInterfaceAdapter.LoadMain(assetBundle) is not GameObject main) return null;
        var copy = main.Clone();
        copy.Name = main.Name;
        return copy;
    }

    /// <summary>Closes the bundle, unless it belongs to somebody else by now.</summary>
    public void UnLoad(bool unloadAllLoadedObjects)
    {
        if (!handedOver) assetBundle.OrNull()?.Close(keepLoaded: !unloadAllLoadedObjects);
        (assetBundle, mLoadObjects) = (null, null);
    }

    /// <summary>Leaves it to the caller to close the bundle.</summary>
    public void ClearWithoutUnLoadBundle() => handedOver = true;

    public void Reset()
    {
        mRefCount = 0;
        mUnLoadFrame = 0;
        handedOver = false;
        assetBundle = null;
        mLoadObjects = null;
        (url, AssetTypeMsgDebugOnly) = ("", "");
        (isDone, failed, openedAnew) = (false, false, false);
        (mResourceNotFoundCallBack, mCurrLoadCompleteBatchCallBack) = (null, null);
        mLoadCompleteCallBackUpLayer.Clear();
        assetParams.Clear();
        bundlesServed++;
    }
}
