using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// Opens and closes windows for scripts, which name a layout and choose an index to identify the window. A window stays hidden until it is
/// fully loaded, and appears together with those requested at nearly the same time. The manager is a component of the UI root and drives
/// all panels and tweens.
/// </summary>
public sealed partial class GameUIManager : Behaviour
{
    /// <summary>The default design resolution; the configuration may override it.</summary>
    const int DefaultWidth = 1440, DefaultHeight = 720;

    public static GameUIManager? instance { get; private set; }

    /// <summary>The parent of all windows. A script may add widgets of its own, which lie behind the windows.</summary>
    public GameObject? uiRoot;
    /// <summary>The object of the camera that draws the windows.</summary>
    public GameObject? uiCamera;
    public Camera? camera;
    /// <summary>The parent of the cached layouts.</summary>
    public Transform? uiTemplate;

    // Only scripts use these.
    /// <summary>Free for scripts; the client does not read it.</summary>
    public string asserUrl = "";
    /// <summary>Free for scripts; the client does not read it.</summary>
    public GameObject? uiRoot3D;
    /// <summary>Free for scripts; the client does not read it.</summary>
    public int PreloadCachTime = 20;
    /// <summary>Free for scripts; the client does not read it.</summary>
    public bool autoGC = true;

    /// <summary>The number of prewarmed widgets of each kind.</summary>
    public int UIPoolSize = 100;
    WidgetPools widgetPools = null!;

    internal UIRoot uiRootComponent = null!;
    internal UICamera? mUICamera;

    /// <summary>Call it after the resource manager is created: the root's widgets need its hooks.</summary>
    internal static void CreateInstance()
    {
        JLog.Log("GameUIManager Init");
        if (instance != null) return;
        if (GameObject.Find("UI Root") is { } older) older.Active = false;

        var panel = PentoTools.CreateUI(false, CommonConst.UILayer);
        var root = panel.GameObject;
        root.Transform.LocalPosition = new(-2000, -2000, 0);
        panel.depth = 2;
        panel.rebuildBoundingBox = true;
        root.KeptAcrossScenes = true;

        instance = root.Add<GameUIManager>();
        instance.uiTemplate = new GameObject("Layout Template") { KeptAcrossScenes = true }.Transform;
        instance.Init();
        UILabel.ChangeFontParent();
    }

    void Init()
    {
        uiRoot = GameObject;
        uiRootComponent = Get<UIRoot>()!;
        mUICamera = GameObject.GetInChildren<UICamera>()!;
        uiCamera = mUICamera.GameObject;
        camera = uiCamera.Get<Camera>()!;
        UIHelper.uiCamera = camera;
        camera.Clear = ClearMode.Depth;
        camera.Depth = CommonConst.MainUICameraDepth;
        camera.Hdr = false;
        camera.Samples = 1;
        camera.LayerMask = 1 << CommonConst.UILayer | 1 << CommonConst.UIUpLayer;
        uiCamera.Tag = "GuiCamera";

        ResCommon.instance.checkWindowOpen = CheckWindowOpen;
        widgetPools = new(Transform);
        ReadDesignResolution();
    }

    /// <summary>The main component calls this in every frame.</summary>
    internal void OnUpdate()
    {
        FitToScreen();
        UITweener.UpdateTweener();
        UIScrollViewSystem.UpdateAllScrollView();
        widgetPools.Refill(UIPoolSize);
    }

    /// <summary>Runs after all updates and bundle callbacks.</summary>
    internal void OnLateUpdate()
    {
        ShowCompleteGroups();
        UIPanel.selfLateUpdate = false;
        UIPanel.UpdatePanel();
    }
}
