using Scripting;

namespace Client.Script;

/// <summary>
/// The classes that scripts may use, in the order of their registration, named as scripts write them. Scripts see their
/// public members. A name without a class is a build error.
/// </summary>
static partial class LuaClasses
{
    /// <summary>Registered when the main component is created: what the loading view needs.</summary>
    [LuaClasses("""
        EbonEngine.GameObject EbonEngine.Transform EbonEngine.ScriptBehaviour EbonEngine.Behaviour
        EbonEngine.Component EbonEngine.Texture EbonEngine.Texture2D=Texture
        UIRect UIWidget UILabel UISprite UIAnchor UITexture UISlider JLog UIBasicSprite UpdateRes UIPanel
        UIProgressBar UIEventListener UIDepthHelper YDevice
        """)]
    public static partial LuaClass[] First { get; }

    /// <summary>Registered a few per frame. The bare class has only its own members, without "GetClassType" and "__tostring".</summary>
    [LuaClasses("""
        Protocal UIFont UploadFile ScreenEffectBase UILabelSDFExt UIButton PentoTools UIRoot UIInput UIOrthoCamera
        UISpriteAnimation UISpriteData UIStretch UITextList UITooltip UIViewport UIPolygon UIPolygon2 UIDrawCall
        UIToggle UILine UICamera SpringPosition TweenAlpha TweenBlink TweenColor UITweener TweenFOV TweenHeight
        TweenOrthoSize TweenPosition TweenRotation TweenScale TweenTransform TweenVolume TweenWidth TweenLetters
        TweenColorLetters RealMarker RealMarkerData RealSingleData SingleDataPair KeyData
        UIWidgetContainer UIKeyNavigation TypewriterEffect UIButtonActivate UIButtonKeys UIButtonMessage
        UIButtonOffset UIButtonRotation UIButtonScale UICenterOnChild UICenterOnClick UIDragCamera UIDragDropContainer
        UIDragDropItem UIDragDropRoot UIDraggableCamera UIDragObject UIDragResize UIDragScrollView UIEventTrigger
        UIForwardEvents UIGrid UIImageButton UIPlayAnimation UIPlaySound UIPlayTween UISavedOption UIScrollBar
        UIScrollView UISoundVolume UIWrapContent UIRichlabel UIScrollViewSystem ExUIButton UIExFrameASprite PentoMath
        UIFadeInOutPanel UIFocusToCirclePanel UIHelper UIProfiler WindowMarker GameUIPanelBase HUDText BlurScreen Util
        NetManager GameUIManager UIResourceManager ModelData ModelDataManager FxStickMode HardWareQuality
        ModelRotateHelp BehaviourHelper ShowMapInfoHelper HttpManager AttachFxBuildInfo AttachedFX CSceneFxManager
        FxManager SceneFxBuildInfo SceneFx VisualPropertyInfo SceneLoadHelper TerrainHelper PoolManager ShaderManager
        CharacterShadow CharacterPlaneShadow SyncResLoader InputEventManager AvatarManager MyAvatar ImageEffectManager
        MapInstance Aoi CommonConst RainManager SnowManager BlinkObjectCustomFrame Fadewick Scene2DEffectManager
        MotionBlurScreenEffect NoticePush ImagePicker LocationService ChatVoiceHelper SoundRecorder SpeechVoiceHelper
        HeartbeatThread BloomEffect UIFollowTarget SmoothModule StatHelper PlatformSDK UIScrollViewContent
        GearsManager GrassManager OlvistaMgr LevelZipManager UILoadPanel soundManager CameraFacingBillboard UIAtlas
        AsyncResLoader AStarPoint FWMovement ParticleClipHelper SceneBloomOptimized
        PuppetLoader DepthHelper DepthFog CSSleepManager ScrollUVHelper CheckSupportStencil VideoManager ModelLight
        SceneModelLight SceneModelLightExt HDRHelper LutMapping SceneModelPointLight JReflection Singleton_NetManager
        Singleton_YDevice Singleton_ModelDataManager Singleton_CSceneFxManager Singleton_FxManager
        Singleton_PoolManager Singleton_ShaderManager Singleton_InputEventManager Singleton_AvatarManager
        Singleton_MapInstance Singleton_Aoi Singleton_Scene2DEffectManager ImageEffectBase Singleton_ImagePicker
        Singleton_LocationService Singleton_ChatVoiceHelper Singleton_SoundRecorder Singleton_SpeechVoiceHelper
        Singleton_HeartbeatThread Singleton_CookieManagerSpace_CookieManager Singleton_SmoothModule
        Singleton_PlatformSDK Singleton_GearsManager Singleton_GrassManager Singleton_LevelZipManager
        Singleton_soundManager Singleton_VideoManager

        EbonEngine.Time EbonEngine.SystemInfo EbonEngine.BuiltinResources EbonEngine.TextAsset EbonEngine.Drawing
        EbonEngine.Mesh EbonEngine.MeshFilter EbonEngine.Renderer EbonEngine.MeshRenderer
        EbonEngine.SkinnedMeshRenderer EbonEngine.Material EbonEngine.Shader EbonEngine.RenderTexture
        EbonEngine.RenderSettings EbonEngine.QualitySettings EbonEngine.Light EbonEngine.Camera EbonEngine.Font
        EbonEngine.Physics EbonEngine.Rigidbody EbonEngine.Collider EbonEngine.BoxCollider EbonEngine.MeshCollider
        EbonEngine.Animation EbonEngine.AnimationClip EbonEngine.Animator EbonEngine.AnimatorController
        EbonEngine.Curve EbonEngine.CurveKey EbonEngine.Screen EbonEngine.ScreenCapture
        EbonEngine.Application EbonEngine.AudioListener EbonEngine.AudioSource EbonEngine.AudioClip
        EbonEngine.Matrix4x4 EbonEngine.Rect EbonEngine.ParticleSystem

        Video.VideoPlayer Diagnostics.Stopwatch CookieManagerSpace.CookieManager StatManager.PerformanceModule
        Ebon.SkeletonAnimation Ebon.SkeletonRenderer
        UIRect.AnchorPoint TweenLetters.AnimationProperties UIProfiler.ProfilerInfo WindowMarker.WindowRankInfo
        UIResourceManager.LoadingDynamicTemplate HardWareQuality.QualityInfo soundManager.ClipData

        UITable UIPopupList UIKeyBinding UI2DSprite ActiveAnimation PropertyReference
        """, Bare = "Protocal")]
    public static partial LuaClass[] Pending { get; }

    /// <summary>Base classes and return types of the listed classes, registered after them.</summary>
    [LuaClasses]
    public static partial (Type Type, Action<nint> Register)[] Unlisted { get; }
}

/// <summary>One registration.</summary>
readonly record struct LuaClass(string? Module, string Name, LuaBinder.LuaBindDelegate Register);
