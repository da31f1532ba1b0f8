using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Client.Core;
using Client.World;
using EbonEngine;
using Travix;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>The feature names for which <see cref="IsFunExist"/> returns true.</summary>
    static readonly HashSet<string> methodList =
    [
        "test", "SetRainArg", "SetSnowArg", "ScreenDistortionEffect2_p9", "ButtonPlayDefaultSound", "GetSpritesInAtlas",
        "SetScreenResolution", "BlurScreenPercent", "SetLight", "Scene3dPackPrefabs", "ScrollViewUpdate1", "ScreenEffectNew",
        "UITextureUpdate", "ReadFileByWWWCallback", "TerrainCheckType", "IsFullPackage", "CanCacheSound", "WeatherRegisterSoundFunc1",
        "Fix3WLoadShaderBug", "OpenWebview", "CreatePlaneShadow", "SetDecodeTextureThreadCount", "FastBloom",
        "AvatarUseWorldPosForFallOff", "StartDownLoadPngFile", "FadeMotionBlurEffect", "ScreenWaveEffect", "SetIconLossless",
        "ModelOpenAsyncLoadAnimation", "AddPriorResInfo", "FixedGetTransparentVersion", "UseArtFont", "Play3DSoundWithInterval",
        "ShowMapInfo", "RemainFilesInOrder", "SetSceneComponentVisible", "Fadewick.TransitionWindFX@6", "UIScrollViewSystem.ForceToStop",
        "CommonConst.SceneTileResCacheTimeWhenCacheCntReachMax", "CommonConst.SceneTileReleaseNumPerFrame", "CheckSupportStencil",
        "Speech.SetVoiceUseCompactCodec", "GrepSceneWithoutBlur", "PreloadModelAnimations", "AddMustPreLoadAnims",
        "SetCastRecevieShadow", "isSkipStaticBatchCombine", "CustomCameraPlaneShadow", "PreLoadMainRoleFxTemplate",
        "OlvistaMgr.InitCamsEffectDelegateAfterLoaded", "UIScrollViewSystem.cameraOrthographicSize", "CommonConst.AvatarUseAntiAliasing",
        "FxManager.GetAllDepenciesByPrefabName", "OpenWindowASyn", "FixUIEffectActiveBug", "Avatar3DCameraUse24Depth",
        "CommonModelAnimationFadeTime", "HandleLowMemoryWarning", "GetScreenSize", "GetSDCardAvailaleSize", "HasCompleteDynamic",
        "EngineVersion", "JReflection", "HandleLowMemoryWarningInterval", "ScrollViewOpenBorderTransparent", "UICamera.Filter",
        "HDRHelperPostExposure", "Enable2DMapPathAnalysis", "OpenScrollViewTextureAntiAliasing", "PuppetLoader.LoadManifest",
        "OpenModelOutLine", "NetManager.ConnectAsynOld", "Remote Debug", "Puppet.PuppetShader", "GetBatteryLevel", "GetIsBangScreen",
    ];

    static bool verbose;

    /// <summary>Verbose logging of the user interface.</summary>
    public static bool debugUILog { get => verbose; set => verbose = JLog.debugUILog = value; }

    public static bool IsFullPackage => ClientInfo.IsFullPackage;

    public static bool IsFunExist(string name) => methodList.Contains(name);

    /// <summary>Whether a class has a public method, field or property of that name. Throws for an overloaded method.</summary>
    public static bool IsMemExist(Type type, string? member)
    {
        const BindingFlags open = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        return !string.IsNullOrEmpty(member)
            && (type.GetMethod(member, open) is not null || type.GetField(member, open) is not null || type.GetProperty(member, open) is not null);
    }

    public static uint getEnctyptSeed() => PackageAnalyser.GetEnctyptSeed();
    public static void SetPlayerLevel(int level) => ClientInfo.PlayerLevel = level;
    public static void DoGCCollect() => UnusedAssets.CollectGarbage();

    public static void DoUnloadUnusedAssets()
    {
        TerrainHelper.Instance.UnLoadResourceInPoolInternal(false);
        UnusedAssets.Unload();
    }


    public static void Iflog(bool flag, string content, params object?[] args)
    {
        if (flag) JLog.Log(content, args);
    }

    public static string StackTrace() => new StackTrace(1).ToString();

    /// <summary>The call chain, outermost first, as in Outer()->Inner().</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTraceModelName() => CallChain.Of(new StackTrace(1));

    /// <summary>Derives the file encryption key from the package name.</summary>
    internal static void InitEncryptKey() => TextEncrypt.Key = TextEncrypt.KeyOf(Ebon3DHelper.getPackageName() ?? "");

    // No-ops, kept for scripts that call them.
    public static void ClearUrlCache() { }
    public static void Upgrade() { }
    public static void PauseEditor() { }
    public static void PauseEditor(bool flag) { }
    public static void SetGameScreenSize(int width, int height) { }
    internal static void SetNoBackupFlag() { }
    internal static void SetParams() { }
}
