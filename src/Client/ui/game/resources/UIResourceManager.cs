using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// Brings what windows show: layouts, atlases, icons and effects, each by its name. Bundles are downloaded if they are
/// stale, their pictures decoded on other threads, and what no scene object shows any more is given back after a while.
/// Whoever waits for something is answered once, whatever becomes of it.
/// </summary>
public sealed partial class UIResourceManager : Behaviour
{
    const string ObjectName = "UI_Resource";

    static UIResourceManager? mInst;

    /// <summary>The scripts run. From then on layouts have no share in how many bundles may open at once.</summary>
    internal static bool mRealSynchronization;

    /// <summary>The bundles whose content is here.</summary>
    internal readonly UILoadResource mLoadedResources = new();

    public static UIResourceManager instance
    {
        get
        {
            if (mInst == null) CreateInstance();
            return mInst!;
        }
    }

    /// <summary>Before anything touches the toolkit's hooks: they look for the service's object.</summary>
    internal static void CreateInstance()
    {
        JLog.Log("UIResourceManager Init");
        if (mInst != null) return;
        var home = GameObject.Find(ObjectName);
        if (home == null)
        {
            home = new GameObject(ObjectName) { KeptAcrossScenes = true };
            home.Transform.LocalPosition = new(-10000, -10000, 0);
        }
        mInst = home.GetOrAdd<UIResourceManager>();
        mInst.BindHooks();
    }

    protected override void OnCreated()
    {
        if (mInst == null) mInst = this;
    }

    /// <summary>The main component calls this in every frame.</summary>
    internal void OnUpdate() => TryUnloadUIResouce(false);
}
