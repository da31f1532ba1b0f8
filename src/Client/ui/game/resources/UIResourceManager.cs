using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// Loads layouts, atlases and icons by name, and unloads them when they have been unreferenced for their cache time. It
/// forwards to one cache for each kind of resource and runs the unload pass over all of them.
/// </summary>
public sealed partial class UIResourceManager : Behaviour
{
    const string ObjectName = "UI_Resource";

    static UIResourceManager? mInst;
    static float cacheTime = 60;

    /// <summary>Seconds. The limits for <see cref="ResCacheTime"/>.</summary>
    public static float MinResCacheTime = 60, MaxResCacheTime = 180;
    /// <summary>Seconds for which an icon bundle is kept. Its decoded icons stay as long as they are referenced.</summary>
    public static float IconCacheTime = 5;
    /// <summary>Seconds for which a bundle of dynamic icons is kept.</summary>
    public static float DynamicCacheTime = 5;
    /// <summary>Seconds between two unforced unload passes.</summary>
    public static float AtlasRemoveRepeatrate = 1;
    /// <summary>Only scripts read it.</summary>
    public static int ForceUnloadCnt = 5;
    /// <summary>Set once the scripts run: layouts then do not count towards the limit of concurrent bundle loads.</summary>
    internal static bool mRealSynchronization;

    internal readonly UILoadResource mLoadedResources = new();
    readonly ResourceReferences references = new();
    readonly LayoutCache layouts = new();
    readonly AtlasCache atlases;
    readonly IconCache icons;
    readonly DynamicIconCache dynamicIcons;
    readonly List<RemoveResInfo> expired = [];
    NewWidgets newWidgets = new();
    float mLastTickTime, mBetterListTimeout = 30;

    public UIResourceManager()
    {
        var bundles = new PendingBundles();
        atlases = new(this, mLoadedResources, references, bundles);
        icons = new(mLoadedResources, references, bundles);
        dynamicIcons = new(icons, references, bundles);
    }

    public static UIResourceManager instance
    {
        get
        {
            if (mInst == null) CreateInstance();
            return mInst!;
        }
    }

    /// <summary>Seconds for which an unreferenced atlas or icon is kept, clamped to the two limits.</summary>
    public static float ResCacheTime
    {
        get => cacheTime;
        set
        {
            // Not Math.Clamp, which throws when a game's minimum is above its maximum.
            cacheTime = Math.Min(Math.Max(value, MinResCacheTime), MaxResCacheTime);
            JLog.Log("Set Atlas Cache Time={0}", cacheTime);
        }
    }

    /// <summary>Seconds for which idle pooled vertex buffers are kept.</summary>
    public float betterListTimeout
    {
        get => mBetterListTimeout;
        set => BetterListVector3.timeOut = BetterListVector2.timeOut = BetterListColor32.timeOut = BetterList<int>.timeOut = mBetterListTimeout = value;
    }

    internal OrderedDictionary<string, WindowTemplateInfo> WindowTemplate => layouts.WindowTemplate;
    internal Dictionary<GameObject, string> GetResObjRefMap() => references.GetResObjRefMap();

    /// <summary>Must run before the toolkit's hooks are first used: they look for the service's object.</summary>
    internal static void CreateInstance()
    {
        JLog.Log("UIResourceManager Init");
        if (mInst != null) return;
        var owner = GameObject.Find(ObjectName);
        if (owner == null)
        {
            owner = new GameObject(ObjectName) { KeptAcrossScenes = true };
            owner.Transform.LocalPosition = new(-10000, -10000, 0);
        }
        mInst = owner.GetOrAdd<UIResourceManager>();
        mInst.BindHooks();
    }

    protected override void OnCreated()
    {
        if (mInst == null) mInst = this;
    }

    /// <summary>A missing key takes the value of the key before it.</summary>
    internal static void ReadSettings()
    {
        float time = 0;
        MinResCacheTime = Read("EngineModule.atlas_min_cache");
        MaxResCacheTime = Read("EngineModule.atlas_max_cache");
        ResCacheTime = MinResCacheTime;
        IconCacheTime = Read("EngineModule.icon_cache");

        float Read(string key)
        {
            if (ClientInfo.HasConfig(key)) ClientInfo.ReadConfigFloat(key, ref time);
            return time;
        }
    }

    /// <summary>Loads an atlas, which then stays until the next reload.</summary>
    /// <param name="atlasname">Its name in "gui/Atlas".</param>
    public void PreLoadAtlas(string atlasname) => atlases.PreLoadAtlas(atlasname);

    /// <summary>
    /// Names the sprite that replaces every sprite of a missing atlas. From then on it also replaces all other sprites of its own atlas.
    /// </summary>
    public void PreLoadDefaultAtlas(string atlasname, string spritename) => atlases.PreLoadDefaultAtlas(atlasname, spritename);

    /// <summary>Names the icon that replaces every icon of a missing bundle.</summary>
    public void PreloadDefaultIcon(string iconbundle, string iconname) => icons.PreloadDefaultIcon(iconbundle, iconname);

    /// <summary>
    /// Calls the function with the names of the atlas's sprites, one argument each, or without arguments when the load fails.
    /// </summary>
    /// <param name="name">Its name in "gui/Atlas".</param>
    public void GetSpritesInAtlas(string name, LuaFunction callback) => atlases.GetSpritesInAtlas(name, callback);

    /// <summary>Puts a dynamic icon on the widget, loading its bundle if necessary. The callback runs once, also after a failure.</summary>
    /// <param name="dynamicPath">The bundle: "items" is "gui/Dynamic/items/items".</param>
    /// <param name="lossless">As <see cref="UITexture.lossless"/>.</param>
    public void GetDynamic(UITexture? uiTexture, string iconName, string dynamicPath, voidDelegate? fun, bool lossless) =>
        dynamicIcons.GetDynamic(uiTexture, uiTexture?.BeginLoad() ?? 0, iconName, dynamicPath, fun, lossless);

    /// <summary>
    /// Makes an object of any layout, without opening it as a window. It has no parent yet, and the script destroys it, also when the window
    /// that it was for has been closed meanwhile.
    /// </summary>
    /// <param name="name">Its name in "gui/UI".</param>
    /// <param name="callback">Gets nil when the bundle has no such layout, and is not called when the bundle fails.</param>
    /// <param name="dependAtlas">Atlases to load meanwhile. The callback does not wait for them.</param>
    public void LoadPrefab(string name, LuaFunction? callback, string[]? dependAtlas)
    {
        GetAtlases(dependAtlas, null);
        LayoutCache.LoadPrefab(name, callback);
    }

    /// <summary>Loads the atlases and icon bundles that a window lists, and instantiates its layout. Both may end inside this call.</summary>
    internal void LoadWindow(GameUIManager.StaticWindow window, string[] atlasNames, string[] iconPaths)
    {
        try
        {
            var listed = NewBundleGroup();
            if (UIHelper.openWindowSyn)
            {
                foreach (string name in atlasNames) listed.AddAtlas(name);
                foreach (string path in iconPaths) listed.AddIcons(path);
            }
            listed.Load(window.PanelResourceReadyCallback);
            layouts.Instantiate(window);
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("[Key path: err happens! show window] LoadWindow Exception: {0}", e);
            window.LoadWindowError();
        }
    }

    void GetAtlases(IEnumerable<string>? atlasList, voidDelegate? fun)
    {
        var group = NewBundleGroup();
        foreach (string name in atlasList ?? []) group.AddAtlas(name);
        group.Load(fun);
    }

    BundleGroup NewBundleGroup() => new(mLoadedResources, atlases, icons);

    /// <summary>The main component calls this in every frame.</summary>
    internal void OnUpdate() => TryUnloadUIResouce(false);

    /// <summary>The unload pass.</summary>
    /// <param name="force">Releases every unreferenced resource now: memory is short, or the scene changes.</param>
    internal void TryUnloadUIResouce(bool force)
    {
        float now = Time.RealNow;
        if (!force && now - mLastTickTime <= AtlasRemoveRepeatrate) return;
        mLastTickTime = now;
        BetterListVector3.AgePools();
        BetterListVector2.AgePools();
        BetterListColor32.AgePools();
        BetterList<int>.AgePools();

        references.TakeExpired(expired, resCacheTimes, force);
        foreach (var record in expired)
        {
            UnusedAssets.Mark(weight: 1);
            try { RemoveResData(record.name, record.resourceType); }
            catch (Exception e) { JLog.LogWarning("{0} was not fully released: {1}", record.name, e); }
        }
        expired.Clear();
        layouts.ReleaseOneExpired();
    }

    static readonly Func<ResourceType, float> resCacheTimes = GetResCacheTime;

    static float GetResCacheTime(ResourceType type) => type switch
    {
        ResourceType.Type_Icon => IconCacheTime,
        ResourceType.Type_DynamicAtlas => DynamicCacheTime,
        _ => ResCacheTime,
    };

    void RemoveResData(string name, ResourceType sType)
    {
        switch (sType)
        {
            case ResourceType.Type_Atlas:
                atlases.ReleaseAtlasData(name, isFrame: false);
                JLog.IfLog("[key:remove atlas] [{0,-30}]time:{1:#0.000}", name, Time.RealNow);
                break;
            case ResourceType.Type_Frame: atlases.ReleaseAtlasData(name, isFrame: true); break;
            case ResourceType.Type_Icon: icons.ReleaseIcon(name); break;
            case ResourceType.Type_Texture: icons.ReleaseIconTexture(name); break;
            case ResourceType.Type_DynamicAtlas: dynamicIcons.ReleaseDynamicAtlas(name); break;
        }
    }

    /// <summary>An update may have replaced any file, so everything is released, referenced or not.</summary>
    internal void Reload()
    {
        references.ResetCounts();
        layouts.Clear();
        atlases.DropDefault();
        icons.DropDefault();
        TryUnloadUIResouce(true);
        LookForMissingFonts();

        // Last, because the script may set new defaults.
        JLog.Log("UIResourceManager Reload Setting");
        string settings = $"/misc/{ClientInfo.GetOsType()}/panel_setting.lua";
        byte[]? script = ResService.Instance.ReadFileWithVersion(settings);
        if (script is not null) LuaScriptMgr.Instance.DoFile(ref script, settings);
    }
}
