using Client.Core;
using static Client.Actor.ModelResourceManager;

namespace Client.Actor;

/// <summary>
/// The cached assets of one look, which stay loaded while it holds them. A template has one, and so has a model that wears parts of its
/// own. A look that is loading is ready when its assets and all the textures that it awaits are there.
/// </summary>
sealed class LookAssets
{
    readonly HashSet<ResValue> mDependResKeyList = [];
    int awaitedTextures;
    bool mFinishedLoadAsset;

    /// <summary>Called once, when everything is there. A template has none, because its factory asks.</summary>
    public Action? Ready { get; set; }
    public bool AllDependAssetAreReady => mFinishedLoadAsset && awaitedTextures == 0;
    /// <summary>The animation bundle, whose split clips are loaded when they are first played.</summary>
    public ResValue? Animation { get; private set; }

    /// <summary>Keeps a cached asset loaded until <see cref="ClearDependResKey"/>.</summary>
    public void AddDependResKey(ResCacheType type, string path)
    {
        if (path.Length == 0) return;
        if (instance.GetResCache(type, path) is not { } entry)
        {
            JLog.LogWarning("ModelResourceManager AddResRefCount failed, reskey not in cache nor resvalue is null, resType={0}, resName={1}, resValue={2}",
                type, path, null);
            return;
        }
        Hold(entry);
    }

    /// <summary>Keeps the animation bundle loaded as well, also if an update has taken it out of the cache.</summary>
    public void SetDependAnimation(ResValue? entry)
    {
        Animation = entry;
        if (entry is not null) Hold(entry);
    }

    void Hold(ResValue entry)
    {
        if (mDependResKeyList.Add(entry)) entry.refCount++;
    }

    /// <summary>Awaits one more texture, until the next method is called for it.</summary>
    public void AddThreadTextureCnt() => awaitedTextures++;

    public void AddCompleteThreadTextureCount()
    {
        awaitedTextures--;
        ReportReady();
    }

    public void SetFinishedLoadAsset()
    {
        mFinishedLoadAsset = true;
        ReportReady();
    }

    public void ClearDependResKey()
    {
        Ready = null;
        Animation = null;
        foreach (var entry in mDependResKeyList) instance.SubResRefCount(entry);
        mDependResKeyList.Clear();
    }

    void ReportReady()
    {
        if (!AllDependAssetAreReady) return;
        var ready = Ready;
        Ready = null;
        ready?.Invoke();
    }
}
