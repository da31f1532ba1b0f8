using LogLevel = Travix.LogManagerInterface.LogLevel;
using Client.Core;
using Client.Net;
using Client.PathFinding;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.World;
using EbonEngine;

namespace Client.Start;

// Shutdown, and forwarding of engine errors to the log.
public sealed partial class yClientProxy
{
    /// <summary>Called when the app quits or the host asks for it, possibly more than once.</summary>
    public void OnQuitGame(string param)
    {
        JLog.Log("[keypath] yClientProxy_OnQuitGame_begin");
        LuaScriptMgr.Instance.CallLuaFunction("Stop");
        CookieManager.OnDestroy();
        HttpAccessor.Instance.OnDestroy();
        TexDecoder.Instance.OnDestroy();
        ResService.Instance.OnDestroy();
        MapInstance.GetInstance().OnDestroy();
        GrassManager.Instance.OnDestroy();
        JLog.Log("[keypath] yClientProxy_OnQuitGame_end");
    }

    public void OnCancleGameStart() => OnQuitGame("");

    /// <summary>The host ends the process and starts it again.</summary>
    public void Restart() => HostBridge.Call("RebootApplication");

    internal static void ReadSettings() => m_upload_native_error = ClientInfo.ReadConfigBool("upload_native_error");

    protected override void OnDisabled() => Log.Received -= HandleLog;

    /// <summary>Copies engine errors and their stack traces to the log files.</summary>
    public void HandleLog(string condition, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception) || string.IsNullOrEmpty(condition)) return;
        string text = CommonConst.StringBuffer.Clear()
            .Append("type: ").Append(type).Append('\n')
            .Append("message: ").Append(condition).Append('\n')
            .Append("trace: ").Append(stackTrace).ToString();
        CommonConst.StringBuffer.Clear();
        // This does not come back here: the engine gets all lines of JLog as Info.
        if (condition.Contains("LuaScriptException") || condition.Contains("LuaLog")) JLog.LuaLog(LogLevel.LL_ERROR, text);
        else JLog.LogError(text);
    }
}
