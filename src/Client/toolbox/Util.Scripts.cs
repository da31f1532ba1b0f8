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

    /// <summary>No file of the game remains to be downloaded.</summary>
    public static bool IsFullPackage => ClientInfo.IsFullPackage;

    /// <summary>
    /// Knows a fixed list of the client's features by name. <see cref="IsFunctionExist"/> asks for a Lua function, <see cref="IsMemExist"/>
    /// for a member of a class.
    /// </summary>
    public static bool IsFunExist(string name) => methodList.Contains(name);

    /// <summary>Whether a class has a public method, field or property of that name. Throws for an overloaded method.</summary>
    /// <param name="type">Such as UILabel.GetClassType().</param>
    public static bool IsMemExist(Type type, string? member)
    {
        const BindingFlags open = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        return !string.IsNullOrEmpty(member)
            && (type.GetMethod(member, open) is not null || type.GetField(member, open) is not null || type.GetProperty(member, open) is not null);
    }

    /// <summary>The key of script archives without a key file.</summary>
    public static uint getEnctyptSeed() => PackageAnalyser.GetEnctyptSeed();
    /// <summary>Only stores the number.</summary>
    public static void SetPlayerLevel(int level) => ClientInfo.PlayerLevel = level;
    /// <summary>Collects the client's garbage, not that of Lua. The game stands still meanwhile.</summary>
    public static void DoGCCollect() => UnusedAssets.CollectGarbage();

    /// <summary>Frees the caches and what nothing uses, for a moment at which the player waits. The music stops.</summary>
    public static void DoUnloadUnusedAssets()
    {
        TerrainHelper.Instance.UnLoadResourceInPoolInternal(needCheckLeak: false);
        UnusedAssets.Unload();
    }


    /// <summary>Logs the text if the flag is true, with {0}, {1} and so on replaced by the arguments.</summary>
    public static void Iflog(bool flag, string content, params object?[] args)
    {
        if (flag) JLog.Log(content, args);
    }

    /// <summary>The call stack of native code; debug.traceback gives that of the script.</summary>
    public static string StackTrace() => new StackTrace(1).ToString();

    /// <summary>The call chain of native code, outermost first, as in Outer()->Inner().</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTraceModelName() => CallChain.Of(new StackTrace(1));

    /// <summary>Derives the file encryption key from the package name.</summary>
    internal static void InitEncryptKey() => TextEncrypt.Key = TextEncrypt.KeyOf(Ebon3DHelper.getPackageName() ?? "");

    // No-ops, kept for scripts that call them.
    /// <summary>Does nothing.</summary>
    public static void ClearUrlCache() { }
    /// <summary>Does nothing.</summary>
    public static void Upgrade() { }
    /// <summary>Does nothing.</summary>
    public static void PauseEditor() { }
    /// <summary>Does nothing.</summary>
    public static void PauseEditor(bool flag) { }
    /// <summary>Does nothing: see <see cref="SetScreenResolution"/>.</summary>
    public static void SetGameScreenSize(int width, int height) { }
    internal static void SetNoBackupFlag() { }
    internal static void SetParams() { }
}
