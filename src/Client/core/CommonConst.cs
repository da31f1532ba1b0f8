using System.Text;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// Constants and tunables of every subsystem. Scripts may assign them at run time, and each is read at every use unless noted.
/// Values derived from other values here are computed only once. Times are in seconds, counts are per frame. Main thread only.
/// </summary>
public partial class CommonConst
{
    // Layer indices: -1 before the lookup, or if the engine has no layer of that name.
    internal static int DefaultLayer = -1, UILayer = -1, UIUpLayer = -1, UIDownLayer = -1, UIUp2Layer = -1, UIDown2Layer = -1;
    internal static int TerrainLayer = -1, UserLayer = -1, PlayerLayer = -1, MonsterLayer = -1, NpcLayer = -1, ItemLayer = -1;
    internal static int AvatarLayer = -1, EffectLayer = -1, AttachEffectLayer = -1, SceneEffectLayer = -1, AirWallLayer = -1;
    internal static int UI3DLayer = -1, ShadowOnlyLayer = -1, WaterLayer = -1;

    // Camera render order
    internal static int ScrollViewCameraDepth = -10;
    internal static int AvatarCameraDepth = -5;
    internal static int MainCameraDepth = 0;
    internal static int PlaneShadowCameraDepth = MainCameraDepth + 1;
    internal static int RainCameraDepth = 10;
    internal static int SnowCameraDepth = 10;
    internal static int MainUICameraDepth = 100;

    /// <summary>Scratch buffers for the main thread. Never hold their contents across a call that may also use them.</summary>
    internal static readonly StringBuilder StringBuffer = new(400);
    internal static readonly StringBuilder LogStringBuffer = new(400);

    // App store review mode
    public static bool IsIosShenhe = false;
    /// <summary>The last day of review mode, as the number yyyymmdd.</summary>
    internal static int ShenheEndTime = 0;
    internal static string PlatUrl = "";

    // Packages and versions
    /// <summary>The app's data lives in an expansion file.</summary>
    public static bool OpenOBB = false;
    public static int EngineVersion = Version.ENGINE_VERSION;

    // How long model templates and resources stay cached after their reference count reaches zero
    public static float TemplateFactoryCacheTime = 60;
    public static float FactorySubTimeAfterChangeScene = 10;
    public static int TemplateFactoryWarningCount = 3;
    public static float ModelResCacheTime = 60;
    public static float ModelLeastResCacheTime = 6;
    public static float ModelResSubTimeAfterChangeScene = 5;
    public static float MainRoleResExtraCacheTime = 120;
    public static float PlayerResExtraCacheTime = 90;
    public static float PetResExtraCacheTime = 40;
    public static float MountResExtraCacheTime = 60;
    public static float WingResExtraCacheTime = 60;
    public static float PuppetResCacheTime = 60;

    // Models
    public static bool ModelUseEmptyDummyGameObject = true;
    public static bool OpenAnimationInstance = false;
    public static bool OpenAsyncLoadAnimation = true;
    public static float CommonModelAnimationFadeTime = 0.3f;
    public static float CommonCircleShadowOffsetY = -0.15f;
    public static bool Use2DHeadLight = true;
    /// <summary>Bones that separate skinned models are attached to.</summary>
    public static string[] ModelBindBone = ["wing", "pf"];

    // 2D maps
    public static int SceneTileReleaseNumPerFrame = 3;
    public static float SceneTileResCacheTime = 30;
    public static float SceneTileResCacheTimeWhenCacheCntReachMax = 12;
    public static float SceneTileResCheckTime = 5;
    public static int SceneTileResMaxCacheCnt = 50;
    public static int SceneTileResMinCacheCnt = 25;
    public static int SceneConfigMinCachecCnt = 8;
    public static float SceneConfigCacheTime = 1200;
    public static float SceneConfigCheckTime = 600;
    public static bool Enable2DMapPathAnalysis = true;

    // Heights of the layers of a 2D scene, lowest first
    public static int StartHeight = -200;
    public static int deltaHeight = 20;
    public static int BackGroundHeight_1 = StartHeight + deltaHeight;
    public static int BackGroundHeight_2 = BackGroundHeight_1 + deltaHeight;
    public static int WaterShowHeight = BackGroundHeight_2 + deltaHeight;
    public static int TerrainHeight = WaterShowHeight + deltaHeight;
    public static int WaterHeight = TerrainHeight + deltaHeight;
    public static int ShadowHeight = WaterHeight + deltaHeight;
    public static int TerrainEffectHeight_1 = ShadowHeight + deltaHeight;
    public static int TerrainEffectHeight_2 = TerrainEffectHeight_1 + deltaHeight;

    // Loading and releasing
    public static int BatchCallBackCntEachFrame = 1;
    /// <summary>The limit on concurrent bundle loads.</summary>
    public static int MaxConcurrentWWWCnt = 3;
    public static int MaxOneFrameCompleteWWWCount = 1000;
    /// <summary>Frames until a released bundle is unloaded.</summary>
    public static int BundleDelayUnLoadFrame = 3;
    public static int BackGDownloadCntPerF = 10;
    public static int MaxGameObjectReleaseOneFrame = 4;
    /// <summary>Read once, at start-up.</summary>
    public static int AutoHandleUnLoadUnusedAssetTime = 3000;
    public static bool UseDefaultBackgroundLoadingPriority = true;
    public static int BackgroundLoadingPriority = 2;

    // Textures. The four switches are read once, by the first conversion.
    public static bool Scene2dUseWebp = true;
    public static bool EffectUseWebp = true;
    public static bool UIUseWebp = true;
    public static bool ModelUseWebp = true;
    public static float GlobalWebpScale = 1;
    public static float FxWebpScale = GlobalWebpScale;
    public static float ModelWebpScale = GlobalWebpScale;
    public static float SceneWebpScale = GlobalWebpScale;
    internal static float UIWebpScale = GlobalWebpScale;
    internal static bool OpenScrollViewTextureAntiAliasing = false;
    public static bool ForceEffectTextureShare = true;
    /// <summary>Wider or taller textures are decoded on the decoder threads.</summary>
    public static int TextureDecodeInThreadSizeThreshold = 129;
    public static int MaxOneFrameDecodeTextureCount = 1;

    // Models shown in windows
    public static int AvatarStartXPos = -600;
    public static int AvatarStartYPos = -800;
    public static int AvatarDeltaPos = -60;
    public static int MaxAvatarCount = 6;
    public static bool OpenMaxAvatarCheck = true;
    public static bool AvatarUseAntiAliasing = false;
    public static bool HDRAvatarUseAntiAliasing = false;
    public static bool Avatar3DCameraUse24Depth = false;

    // Low memory
    public static bool HandleLowMemoryWarning = true;
    public static int HandleLowMemoryWarningInterval = 300;

    // For developers
    public static bool EnableStatDebugInfo = false;
    public static bool OpenFPSPanel = false;
    public static bool OpenDebugModule = true;
    public static bool CheckAvatarLeak = true;
    public static bool CheckScenefxLeak = true;
    public static bool IsCheckProtocolAlign = false;
    public static bool LuaObjectStatistic = false;
    public static string UploadProfilerUrl = "http://development.invalid/control/check_info/getJsonData.php";
    public static string CollectLaunchRecordUrl = "http://development.invalid/control/check_info/collectLaunchRecord.php";

    public static float LuaUIWebpScale { set => UIWebpScale = value; }
    public static bool LuaOpenScrollViewTextureAntiAliasing { set => OpenScrollViewTextureAntiAliasing = value; }

    /// <summary>Looks up the layer indices. Later calls do nothing.</summary>
    internal static void initLayers()
    {
        if (DefaultLayer >= 0) return;
        JLog.Log("initLayers ... ");
        DefaultLayer = Layers.Find("Default");
        UILayer = Layers.Find("UI");
        UIUpLayer = Layers.Find("UI_UP");
        UIDownLayer = Layers.Find("UI_DOWN");
        UIUp2Layer = Layers.Find("UI_UP_2");
        UIDown2Layer = Layers.Find("UI_DOWN_2");
        TerrainLayer = Layers.Find("Terrain");
        UserLayer = Layers.Find("User");
        PlayerLayer = Layers.Find("Player");
        MonsterLayer = Layers.Find("Monster");
        NpcLayer = Layers.Find("NPC");
        ItemLayer = Layers.Find("ItemObject");
        AvatarLayer = Layers.Find("Avatar");
        EffectLayer = Layers.Find("Effect");
        AttachEffectLayer = Layers.Find("AttachEffect");
        SceneEffectLayer = Layers.Find("SceneEffect");
        AirWallLayer = Layers.Find("AirWall");
        UI3DLayer = Layers.Find("UI_3D");
        ShadowOnlyLayer = Layers.Find("Shadow_Only");
        WaterLayer = Layers.Find("Water");
    }

    /// <summary>Sets the texture decoder's thread count; bound at start-up.</summary>
    internal static Action<int>? setDecodeThreadCount;

    public static void SetDecodeTextureThreadCount(int count) => setDecodeThreadCount?.Invoke(count);
}
