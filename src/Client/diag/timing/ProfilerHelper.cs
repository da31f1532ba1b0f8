using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Diag;

/// <summary>Profiler sampling points. They do nothing in this build.</summary>
static class ProfilerHelper
{
    public static void PrintProfilerStatus()
    {
        JLog.Log("CLIENT_PROFILER is closed.");
        JLog.Log("ENABLE_PROFILER is closed.");
    }

    /// <summary>Tells the scripts to take their own samples.</summary>
    public static void SetLuaProfilerInternal()
    {
        LuaScriptMgr.Instance.PushGlobalIndexToLua("OPEN_PROFILER_SAMPLE", true);
        JLog.Log("OPEN LUA PROFILER SAMPLE");
    }

    // Instrumentation points; they do nothing.
    public static void SetLuaProfiler() { }
    public static void BeginSample(string name) { }
    public static void BeginSampleInternal(string name) { }
    public static void EndSample() { }
    public static void EndSampleInternal() { }
    public static void UIBeginSample(EngineObject? content, string name) { }
    public static void UIBeginSampleInternal(EngineObject? content, string name) { }
    public static void UIEndSample() { }
    public static void UIEndSampleInternal() { }
}
