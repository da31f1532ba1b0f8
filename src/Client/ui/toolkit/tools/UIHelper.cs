using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Switches and hooks through which the game and its scripts steer the toolkit. The UI resource manager binds the hooks
/// once; scripts may create an instance, which carries nothing.
/// </summary>
public class UIHelper
{
    /// <summary>Runs a script text and gives its results.</summary>
    internal static Func<string, object?[]?>? doLuaString;
    /// <summary>Calls a script function with arguments and gives its results.</summary>
    internal static Func<LuaFunction, object?[], object?[]?>? callLuaFunction;
    internal static Func<Shader?, Shader?>? getTransparentVersion;
    internal static Func<string, Shader?>? findShader;

    /// <summary>The main UI camera, published by the window manager.</summary>
    internal static Camera? uiCamera;

    /// <summary>Images of atlases and icons are decoded on worker threads.</summary>
    public static bool UIUseAsynDecode = true;
    /// <summary>Windows open in groups, each as a whole.</summary>
    public static bool openWindowSyn = true;
    /// <summary>Kept for scripts, like the profiler switches below.</summary>
    public static int ForceOpenFrameCount = 25;
    /// <summary>Rich text logs where a missing character makes it change its font.</summary>
    public static bool openInterceptChar;
    public static bool openUIProfiler, openDetailProfiler, openPanelProfiler, openUIRectProfiler, openUIRichLabelProfiler;

    /// <summary>The scripts' "HookOnClickHelp" sees every click.</summary>
    internal static bool is_open_hook;
    /// <summary>Lists of vertices keep their room when they shrink.</summary>
    internal static bool betterListTrimNeverDown;
    internal static bool openReportStatics;

    // Nothing in the client records; the places are for tools.
    internal static int isOpenRecord;
    internal static Action<string, int>? beginRecord;
    internal static Action<string>? endRecord;

    internal static void ReadSettings()
    {
        ClientInfo.ReadConfigBool("open_hook", ref is_open_hook);
        openReportStatics = ClientInfo.open_report_statics;
        ClientInfo.ReadConfigBool("EngineModule.use_const_bounds", ref betterListTrimNeverDown);
        JLog.Log("BetterList never trim down {0}", betterListTrimNeverDown);
    }

    /// <summary>Whether the event camera of the main UI logs what is pressed.</summary>
    public static bool debugCamera
    {
        get => EventCamera is { debug: true };
        set { if (EventCamera is { } camera) camera.debug = value; }
    }

    static UICamera? EventCamera => uiCamera.OrNull()?.Get<UICamera>();

    public static Vector2 GetLastTouchPosition() => UICamera.lastEventPosition;

    /// <summary>The native methods that led here, for logs that tell who asked for a resource.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTraceModelName() => CallChain.Of(new StackTrace(1));

    public static void PrintLuaStack() => (doLuaString ?? LuaScriptMgr.Instance.DoString)("loginfo(debug.traceback())");

    // Scripts frame sections with these; measuring is the profiler's.
    public static void BeginSample(string? content, string? name) { }
    public static void EndSample() { }
}
