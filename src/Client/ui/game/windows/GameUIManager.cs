using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// Opens and closes the game's windows for scripts, which name a window's layout and choose the index by which they speak
/// of it. A window stays hidden until it can be shown whole, together with those that were asked for at nearly the same
/// moment. The manager stands on the root of the user interface and drives all panels and tweens.
/// </summary>
public sealed partial class GameUIManager : Behaviour
{
    /// <summary>The design's size, unless the configuration gives another one.</summary>
    const int UsualWidth = 1440, UsualHeight = 720;

    public static GameUIManager? instance { get; private set; }

    /// <summary>The game's own user interface, its camera, and what is below it.</summary>
    public GameObject? uiRoot, uiCamera;
    public Camera? camera;
    /// <summary>Where the layouts of windows are kept.</summary>
    public Transform? uiTemplate;

    // Kept for scripts.
    public string asserUrl = "";
    public GameObject? uiRoot3D;
    public int PreloadCachTime = 20;
    public bool autoGC = true;

    internal UIRoot uiRootComponent = null!;
    internal UICamera? mUICamera;

    /// <summary>After the service for resources, whose hooks the root's widgets need.</summary>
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
        (camera.Clear, camera.Depth) = (ClearMode.Depth, CommonConst.MainUICameraDepth);
        (camera.Hdr, camera.Samples) = (false, 1);
        camera.LayerMask = 1 << CommonConst.UILayer | 1 << CommonConst.UIUpLayer;
        uiCamera.Tag = "GuiCamera";

        ResCommon.instance.checkWindowOpen = CheckWindowOpen;
        MakePools();
        ReadDesign();
    }

    /// <summary>The main component calls this in every frame.</summary>
    internal void OnUpdate()
    {
        FitToScreen();
        UITweener.UpdateTweener();
        UIScrollViewSystem.UpdateAllScrollView();
        RefillPools();
    }

    /// <summary>After all updates, and after bundles have come.</summary>
    internal void OnLateUpdate()
    {
        ShowCompleteGroups();
        UIPanel.selfLateUpdate = false;
        UIPanel.UpdatePanel();
    }
}
