using Client.Actor;
using Client.Core;
using Client.Fx;
using Client.GameUI;
using Client.Net;
using Client.Render;
using Client.Res;
using Client.Script;
using Client.Update;
using Client.World;
using EbonEngine;

namespace Client.Start;

// Reloads configuration, scripts and shaders after each resource update, then starts or resumes the game's scripts.
public sealed partial class yClientProxy
{
    /// <summary>The scripts' "start" has been called.</summary>
    static bool luaStarted;
    static Routine? luaStart;

    /// <summary>Restarts the resource update while the game runs. The scripts' update function is paused until it is done.</summary>
    internal static void RestartUpdate()
    {
        IsReConnect = true;
        LuaScriptMgr.Instance.SetLuaUpdateFun("");
        UncoverScreen();
        UILoadPanel.Instance.OpenView();
        UILoadPanel.Instance.Init();
        UpdateControllerEx.Instance.ToShowPanel();
    }

    /// <summary>Removes what lies over the loading view until a script ends it, which paused scripts do not. Fades end by themselves.</summary>
    static void UncoverScreen()
    {
        Fadewick.CleanUpIfRunning();
        foreach (var mask in GameObject.FindAll<UIFocusToCirclePanel>()) mask.End();
    }

    public static IEnumerator<Wait?> Reload()
    {
        JLog.Log("[keypath] yClientProxy_Reload_begin at Time: {0}", Time.RealNow);
        unthrottledUntil = Time.RealNow + MaxUnthrottledSeconds;
        TryExportConfigFile();
        ClientConfig.ReadAllConfig();
        yield return null;

        if (!LuaLoader.Instance.ReloadPak()) JLog.LogError("[keypath] LuaLoad reload pak error");
        yield return null;

        ResService.Instance.ClearList();
        LuaScriptMgr.Instance.PushGlobalIndexToLua("OPEN_DEBUG_MODULE", CommonConst.OpenDebugModule);
        if (!TryStartupStep(StartScripts)) yield break;
        LuaLoader.Instance.RegisterAll();
        yield return null;

        LoadMainLua();
        yield return null;

        UIResourceManager.instance.Reload();
        yield return null;

        bool hasUpdate = UpdateControllerEx.Instance.bHasUpdate;
        UpdateControllerEx.Instance.bHasUpdate = false;
        // If the update restarted before the scripts ever ran, this is still their first start.
        if (IsReConnect && luaStarted)
        {
            if (hasUpdate)
            {
                FxManager.Instance.ReadEffectDependencyConfig();
                TemplateFactoryManager.GetInstance().ForgetLooks();
                Scene2DLoadManager.Instance.OutdateFiles();
            }
            LuaScriptMgr.Instance.ReloadFile("reload");
            ProtocalAnalyze.RegisterRecvCallback();
            LuaScriptMgr.Instance.SetLuaUpdateFun("update");
            LuaScriptMgr.Instance.CallLuaFunction("ReConnectSuccess");
            unthrottledUntil = 0;
        }
        else
        {
            JLog.Log("[keypath] begin to load shader!! cur time:{0}", Time.RealNow);
            ShaderManager.StartLoadShaderTime = Time.RealNow;
            FxManager.Instance.ReadEffectDependencyConfig();
            luaStart?.Stop(); // an earlier reload may have scheduled a start
            ShaderManager.Instance.LoadShaderBundle(null, OnShadersLoaded, isClear: true);
        }
        JLog.Log("[keypath] yClientProxy_Reload_end at Time: {0}", Time.RealNow);
        PrintObfuscatorInfo();
    }

    /// <summary>Throws with the causes: the settings and archives that could not be read before.</summary>
    static void StartScripts()
    {
        try { LuaLoader.Instance.Start(); }
        catch (InvalidOperationException e)
        {
            string cause = LuaLoader.Instance.LoadError ?? "core/global.lua: " + e.Message;
            throw new InvalidDataException(string.Join('\n', [.. ClientConfig.failures, cause]), e);
        }
    }

    static void OnShadersLoaded()
    {
        CheckSupportStencil.BeginCheckStencil();
        luaStart = StartCoroutineFunc(StartLuaAfterShaderComplete());
    }

    /// <summary>Once per process, when every class is registered.</summary>
    public static void LoadMainLua()
    {
        if (!LuaBinder.register_over || mLoadMainLua) return;
        LuaScriptMgr.Instance.DoFile("main.lua");
        mLoadMainLua = true;
    }

    public static IEnumerator<Wait?> StartLuaAfterShaderComplete()
    {
        while (!ShaderManager.Instance.CheckAllShaderLoadComplete())
        {
            JLog.Log("Shader not load complete yet, can't start lua!!!");
            yield return null;
        }
        yield return null;
        yield return null;
        JLog.Log("[keypath] end to load shader!! use time={0}", Time.RealNow - ShaderManager.StartLoadShaderTime);
        JLog.Log("[keypath] yClientProxy startLua at time = {0}", Time.RealNow);
        if (!TryStartupStep(StartLua)) yield break;
        JLog.Log("[keypath] yClientProxy startLua end at time = {0}", Time.RealNow);
    }

    public static void StartLua()
    {
        luaStarted = true;
        unthrottledUntil = 0;
        LuaScriptMgr.Instance.CallLuaFunction("start");
        try { LuaScriptMgr.Instance.SetLuaUpdateFun("update"); }
        catch (InvalidOperationException e) when (LuaScriptMgr.Instance.FirstError is { } cause) { throw new InvalidDataException($"{cause}\n{e.Message}", e); }
        LuaScriptMgr.Instance.CallLuaFunction("OnCreateUiManager");
        ModelDataManager.Instance.ReadModelDataSkinQuality();
        ProtocalAnalyze.RegisterRecvCallback();
        UIResourceManager.mRealSynchronization = true;
    }

    public static void TryExportConfigFile() => JLog.Log("TryExportConfigFile");

    /// <summary>Logs which obfuscation features are on. Never logs a key.</summary>
    public static void PrintObfuscatorInfo()
    {
        JLog.Log("ObfuscatorInfo Begin");
        JLog.Log("Is ShenHe Status : {0}", ClientInfo.IsCheckServer);
        JLog.Log("Log Obfuscator : {0}", JLog.m_log_isConfusion);
        JLog.Log("Network MobileConfuseLink Obfuscator : {0}", ClientInfo.IsPrivateCfuLink);
        JLog.Log("Network OtherConfuseLink Obfuscator : {0}", ClientInfo.IsTimeCfuLink);
        JLog.Log("Resource Obfuscator : {0}", NameMap.isConfuse);
        JLog.Log("text Obfuscator decode switcher {0}, real text Obfuscator: {1}", TextEncrypt.Enabled, NameMap.isConfuse);
        JLog.Log("Native code Obfuscator : {0}", ClientInfo.IsConfuseNative);
        JLog.Log("Base library Obfuscator : {0}", ClientInfo.IsConfuseBaseLib);
        JLog.Log("ObfuscatorInfo End");
    }
}
