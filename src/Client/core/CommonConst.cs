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

    // Camera render order. Nothing reads the depths for scroll views, rain and snow.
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
    /// <summary>Set by the package's settings.</summary>
    public static bool IsIosShenhe = false;
    /// <summary>The last day of review mode, as the number yyyymmdd.</summary>
    internal static int ShenheEndTime = 0;
    internal static string PlatUrl = "";

    // Packages and versions
    /// <summary>The app's data lives in an expansion file.</summary>
    public static bool OpenOBB = false;
    /// <summary>For scripts only.</summary>
    public static int EngineVersion = Version.ENGINE_VERSION;

    // How long model templates and resources stay cached after their reference count reaches zero
    /// <summary>Seconds for which an unused look stays cached, with its mesh.</summary>
    public static float TemplateFactoryCacheTime = 60;
    /// <summary>By how many seconds unused looks age at a change of scene.</summary>
    public static float FactorySubTimeAfterChangeScene = 10;
    /// <summary>The log lists looks with at least so many models when the scripts change the scene.</summary>
    public static int TemplateFactoryWarningCount = 3;
    /// <summary>Seconds for which an unused file of a model stays cached.</summary>
    public static float ModelResCacheTime = 60;
    /// <summary>The least number of seconds for which any unused file of a model stays cached.</summary>
    public static float ModelLeastResCacheTime = 6;
    /// <summary>By how many seconds unused files age at a change of scene.</summary>
    public static float ModelResSubTimeAfterChangeScene = 5;
    /// <summary>Seconds beyond <see cref="ModelResCacheTime"/>.</summary>
    public static float MainRoleResExtraCacheTime = 120;
    /// <inheritdoc cref="MainRoleResExtraCacheTime"/>
    public static float PlayerResExtraCacheTime = 90;
    /// <inheritdoc cref="MainRoleResExtraCacheTime"/>
    public static float PetResExtraCacheTime = 40;
    /// <inheritdoc cref="MainRoleResExtraCacheTime"/>
    public static float MountResExtraCacheTime = 60;
    /// <inheritdoc cref="MainRoleResExtraCacheTime"/>
    public static float WingResExtraCacheTime = 60;
    /// <summary>Seconds for which a puppet stays cached after its last load.</summary>
    public static float PuppetResCacheTime = 60;

    // Models
    /// <summary>A model that is still loading is an empty object, not a stand-in that can be seen.</summary>
    public static bool ModelUseEmptyDummyGameObject = true;
    /// <summary>
    /// Lets baked models be used. Set it in "main.lua", since <see cref="HardWareQuality.SupportAnimationInstance"/> keeps its first
    /// answer.
    /// </summary>
    public static bool OpenAnimationInstance = false;
    /// <summary>Loads animations in the background. Otherwise they hold up the frame.</summary>
    public static bool OpenAsyncLoadAnimation = true;
    /// <summary>Seconds of a cross-fade between two animations.</summary>
    public static float CommonModelAnimationFadeTime = 0.3f;
    /// <summary>The height of round shadows, relative to the model.</summary>
    public static float CommonCircleShadowOffsetY = -0.15f;
    /// <summary>Draws the light of ModelData.OpenHeadLight as a glow on the ground of a 2D map. A 3D scene needs false.</summary>
    public static bool Use2DHeadLight = true;
    /// <summary>Bones that separate skinned models are attached to.</summary>
    public static string[] ModelBindBone = ["wing", "pf"];

    // 2D maps
    /// <summary>The number of unused tiles that are released at once.</summary>
    public static int SceneTileReleaseNumPerFrame = 3;
    /// <summary>Seconds for which an unused tile stays cached.</summary>
    public static float SceneTileResCacheTime = 30;
    /// <summary>As <see cref="SceneTileResCacheTime"/>, while <see cref="SceneTileResMaxCacheCnt"/> tiles are cached.</summary>
    public static float SceneTileResCacheTimeWhenCacheCntReachMax = 12;
    /// <summary>Seconds between two looks for unused tiles.</summary>
    public static float SceneTileResCheckTime = 5;
    public static int SceneTileResMaxCacheCnt = 50;
    /// <summary>So many tiles always stay cached.</summary>
    public static int SceneTileResMinCacheCnt = 25;
    /// <summary>While fewer descriptions of scenes are cached, none is released.</summary>
    public static int SceneConfigMinCachecCnt = 8;
    public static float SceneConfigCacheTime = 1200;
    public static float SceneConfigCheckTime = 600;
    /// <summary>False leaves out the grid of 2D maps, which paths and obstacles need.</summary>
    public static bool Enable2DMapPathAnalysis = true;

    // Heights of the layers of a 2D scene, lowest first
    /// <summary>
    /// The y below all layers of a 2D scene. Each layer lies <see cref="deltaHeight"/> above the last: two backgrounds, shown water, terrain,
    /// water, shadows, two effects. Computed once, so changes do not move the layers.
    /// </summary>
    public static int StartHeight = -200;
    /// <summary>See <see cref="StartHeight"/>.</summary>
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
    /// <summary>The number of finished loads whose callbacks run in one frame.</summary>
    public static int BatchCallBackCntEachFrame = 1;
    /// <summary>The limit on concurrent bundle loads.</summary>
    public static int MaxConcurrentWWWCnt = 3;
    /// <summary>The number of loads that may start in one frame as others end.</summary>
    public static int MaxOneFrameCompleteWWWCount = 1000;
    /// <summary>Frames until a released bundle is unloaded.</summary>
    public static int BundleDelayUnLoadFrame = 3;
    /// <summary>Frames that the download in the background waits after each file that it has queued.</summary>
    public static int BackGDownloadCntPerF = 10;
    /// <summary>The number of pooled objects that are destroyed at once.</summary>
    public static int MaxGameObjectReleaseOneFrame = 4;
    /// <summary>Seconds between two looks for unused assets. Read once, at start-up: scripts cannot change it.</summary>
    public static int AutoHandleUnLoadUnusedAssetTime = 3000;
    /// <summary>Loading after a change of scene has its usual priority, not <see cref="BackgroundLoadingPriority"/>.</summary>
    public static bool UseDefaultBackgroundLoadingPriority = true;
    /// <summary>0 loads slowly and leaves most time to the frames; 1, 2 and 4 load faster.</summary>
    public static int BackgroundLoadingPriority = 2;

    // Textures
    /// <summary>Has no effect: it is read at start-up, before any script runs.</summary>
    public static bool Scene2dUseWebp = true;
    /// <inheritdoc cref="Scene2dUseWebp"/>
    public static bool EffectUseWebp = true;
    /// <inheritdoc cref="Scene2dUseWebp"/>
    public static bool UIUseWebp = true;
    /// <inheritdoc cref="Scene2dUseWebp"/>
    public static bool ModelUseWebp = true;
    /// <summary>Has no effect: set <see cref="FxWebpScale"/> and the others themselves.</summary>
    public static float GlobalWebpScale = 1;
    /// <summary>Scales textures when they are decoded: 0.5 needs a quarter of the memory.</summary>
    public static float FxWebpScale = GlobalWebpScale;
    /// <inheritdoc cref="FxWebpScale"/>
    public static float ModelWebpScale = GlobalWebpScale;
    /// <inheritdoc cref="FxWebpScale"/>
    public static float SceneWebpScale = GlobalWebpScale;
    internal static float UIWebpScale = GlobalWebpScale;
    internal static bool OpenScrollViewTextureAntiAliasing = false;
    /// <summary>Effects with the same texture share it.</summary>
    public static bool ForceEffectTextureShare = true;
    /// <summary>Wider or taller textures are decoded on the decoder threads.</summary>
    public static int TextureDecodeInThreadSizeThreshold = 129;
    /// <summary>The number of decoded textures that are handed out in one frame.</summary>
    public static int MaxOneFrameDecodeTextureCount = 1;

    // Models shown in windows
    /// <summary>Where models that are shown in windows stand in the scene.</summary>
    public static int AvatarStartXPos = -600;
    /// <inheritdoc cref="AvatarStartXPos"/>
    public static int AvatarStartYPos = -800;
    /// <summary>How far apart models that are shown in windows stand in the scene.</summary>
    public static int AvatarDeltaPos = -60;
    /// <summary>For scripts only: nothing limits the number of avatars.</summary>
    public static int MaxAvatarCount = 6;
    /// <summary>For scripts only.</summary>
    public static bool OpenMaxAvatarCheck = true;
    /// <summary>Smooths the edges of models in windows.</summary>
    public static bool AvatarUseAntiAliasing = false;
    /// <summary>Smooths the edges of models in windows that have HDR effects.</summary>
    public static bool HDRAvatarUseAntiAliasing = false;
    /// <summary>Has no effect: depths always have 24 bits.</summary>
    public static bool Avatar3DCameraUse24Depth = false;

    // Low memory
    /// <summary>Clears the caches when the system is short of memory.</summary>
    public static bool HandleLowMemoryWarning = true;
    /// <summary>The least number of seconds between two clearings of the caches for low memory.</summary>
    public static int HandleLowMemoryWarningInterval = 300;

    // For developers
    /// <summary>Draws the bones below objects with the component "ViewSkeleton".</summary>
    public static bool EnableStatDebugInfo = false;
    /// <summary>For scripts only.</summary>
    public static bool OpenFPSPanel = false;
    /// <summary>Handed to the scripts as the global OPEN_DEBUG_MODULE.</summary>
    public static bool OpenDebugModule = true;
    /// <summary>For scripts only.</summary>
    public static bool CheckAvatarLeak = true;
    /// <summary>For scripts only.</summary>
    public static bool CheckScenefxLeak = true;
    /// <summary>Reports messages whose fields are not aligned to 4 bytes. Read with the settings, before "main.lua".</summary>
    public static bool IsCheckProtocolAlign = false;
    /// <summary>Records where each native object was handed to the scripts. Read with the settings, before "main.lua".</summary>
    public static bool LuaObjectStatistic = false;
    /// <summary>For scripts only.</summary>
    public static string UploadProfilerUrl = "http://development.invalid/control/check_info/getJsonData.php";
    /// <summary>For scripts only.</summary>
    public static string CollectLaunchRecordUrl = "http://development.invalid/control/check_info/collectLaunchRecord.php";

    /// <summary>As <see cref="FxWebpScale"/>, for the pictures of windows.</summary>
    public static float LuaUIWebpScale { set => UIWebpScale = value; }
    /// <summary>Smooths the edges of lists that are drawn into a texture.</summary>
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

    /// <summary>More threads decode textures from now on. The number never falls.</summary>
    public static void SetDecodeTextureThreadCount(int count) => setDecodeThreadCount?.Invoke(count);
}
