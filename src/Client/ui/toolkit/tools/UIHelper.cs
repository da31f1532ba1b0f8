using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Switches and hooks through which the game and its scripts configure the toolkit. The UI resource manager binds the hooks once. Scripts
/// may create an instance, which has no state.
/// </summary>
public class UIHelper
{
    /// <summary>Runs Lua source and returns its results.</summary>
    internal static Func<string, object?[]?>? doLuaString;
    /// <summary>Calls a script function and returns its results.</summary>
    internal static Func<LuaFunction, object?[], object?[]?>? callLuaFunction;
    internal static Func<Shader?, Shader?>? getTransparentVersion;
    internal static Func<string, Shader?>? findShader;

    /// <summary>The main UI camera, published by the window manager.</summary>
    internal static Camera? uiCamera;

    /// <summary>Images of atlases and icons are decoded on worker threads.</summary>
    public static bool UIUseAsynDecode = true;
    /// <summary>Windows open in groups, and only when fully loaded.</summary>
    public static bool openWindowSyn = true;
    /// <summary>Free for scripts; the client does not read it.</summary>
    public static int ForceOpenFrameCount = 25;
    /// <summary>Rich text logs each fallback to the dynamic font.</summary>
    public static bool openInterceptChar;
    /// <summary>Free for scripts; the client does not read it.</summary>
    public static bool openUIProfiler, openDetailProfiler, openPanelProfiler, openUIRectProfiler, openUIRichLabelProfiler;

    /// <summary>The global script function "HookOnClickHelp" is called for every click.</summary>
    internal static bool is_open_hook;
    /// <summary>Vertex lists keep their capacity when they are trimmed.</summary>
    internal static bool betterListTrimNeverDown;
    /// <summary>Set by the configuration. Nothing reads it.</summary>
    internal static bool openReportStatics;

    // Recording hooks for tools; the client does not use them.
    internal static int isOpenRecord;
    internal static Action<string, int>? beginRecord;
    internal static Action<string>? endRecord;

    internal static void ReadSettings()
    {
        ClientInfo.ReadConfigBool("open_hook", ref is_open_hook);
        openReportStatics = ClientInfo.open_report_statics;
        // The same key as for UIDrawCall.useConstBounds: one setting switches both.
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

    /// <inheritdoc cref="UICamera.lastEventPosition"/>
    public static Vector2 GetLastTouchPosition() => UICamera.lastEventPosition;

    /// <summary>The native call stack, for logging what requested a resource.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTraceModelName() => CallChain.Of(new StackTrace(1));

    /// <summary>Logs the functions of the script that have led here.</summary>
    public static void PrintLuaStack() => (doLuaString ?? LuaScriptMgr.Instance.DoString)("loginfo(debug.traceback())");

    // Scripts mark sections with these. They do nothing; the profiler does the measuring.
    /// <summary>Does nothing, and neither does <see cref="EndSample"/>.</summary>
    public static void BeginSample(string? content, string? name) { }
    /// <summary>Does nothing.</summary>
    public static void EndSample() { }
}
