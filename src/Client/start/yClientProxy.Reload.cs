using Client.Actor;
using Client.Core;
using Client.Fx;
using Client.GameUI;
using Client.Net;
using Client.Platform;
using Client.Render;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using Client.Update;
using Client.World;
using EbonEngine;

namespace Client.Start;

// Loads the game after each resource update. The first time this starts the scripts. Later, when a script or the host has restarted
// the update while the game runs:
//
//   nothing is new                  the game goes on where it was
//   the game has new files          the program starts again
//   it has a script "reload"        the scripts exchange themselves, also when nothing is new
//
// A restarted update ends a reload that is still under way; its own reload then begins from the first step. Files that the ended one
// has not used yet still count as new.
public sealed partial class yClientProxy
{
    /// <summary>The longest time, in seconds, for which the client loads without the frame rate limit.</summary>
    const float MaxUnthrottledSeconds = 5;
    static float unthrottledUntil;

    /// <summary>"main.lua" has run.</summary>
    internal static bool mLoadMainLua;
    /// <summary>The scripts have been started, so that a reload continues them.</summary>
    public static bool IsReConnect;
    /// <summary>From the end of an update until the scripts run: the routine <see cref="Reload"/>, then the one that waits for the shaders.</summary>
    static Routine? reload;

    static UpdateControllerEx Flow => UpdateControllerEx.Instance;

    /// <summary>Restarts the resource update. Until it is done, the scripts' update function is not called.</summary>
    internal static void RestartUpdate()
    {
        StopReload();
        ClientInfo.ForgetSkippedUpdate();
        LuaScriptMgr.Instance.SetLuaUpdateFun("");
        UncoverScreen();
        // The view takes new touches, but not the keys, nor the release of a button that is pressed.
        UICamera.selectedObject = null;
        UICamera.CancelClicksOn(GameUIManager.instance!.Transform);
        UILoadPanel.Instance.Destroy(); // it may show an earlier update
        UILoadPanel.Instance.OpenView();
        UILoadPanel.Instance.Init();
        Flow.ToShowPanel();
    }

    /// <summary>Removes what lies over the loading view until a script ends it, which paused scripts do not. Fades end by themselves.</summary>
    static void UncoverScreen()
    {
        Fadewick.CleanUpIfRunning();
        PauseMasks(true);
    }

    static void PauseMasks(bool arePaused)
    {
        foreach (var mask in GameObject.FindAll<UIFocusToCirclePanel>()) mask.Pause(arePaused);
    }

    /// <summary>Called at the end of an update.</summary>
    internal static void BeginReload()
    {
        StopReload();
        reload = Routines.Start(Reload());
    }

    static void StopReload()
    {
        reload?.Stop();
        reload = null;
    }

    public static IEnumerator<Wait?> Reload()
    {
        if (IsReConnect && !Flow.bHasUpdate && !HasReloadScript)
        {
            ResumeScripts();
            yield break;
        }
        JLog.Log("[keypath] yClientProxy_Reload_begin at Time: {0}", Time.RealNow);
        RunUnthrottled();
        TryExportConfigFile();
        ClientConfig.ReadAllConfig();
        yield return null;

        if (!LuaLoader.Instance.ReloadPak()) JLog.LogError("[keypath] LuaLoad reload pak error");
        bool canExchangeScripts = IsReConnect && HasReloadScript;
        if (mLoadMainLua && Flow.bHasUpdate && !canExchangeScripts)
        {
            JLog.Log("[keypath] the program starts again, with the new files");
            instance!.Restart();
            yield break;
        }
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

        if (IsReConnect) TryStartupStep(ExchangeScripts);
        else LoadShaders();
        JLog.Log("[keypath] yClientProxy_Reload_end at Time: {0}", Time.RealNow);
        PrintObfuscatorInfo();
    }

    /// <summary>The game brings a script that replaces the running ones.</summary>
    static bool HasReloadScript => LuaLoader.ArchivePath("reload").Length > 0;

    static void RunUnthrottled() => unthrottledUntil = Time.RealNow + MaxUnthrottledSeconds;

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

    /// <summary>Once per process, when every class is registered.</summary>
    public static void LoadMainLua()
    {
        if (!LuaBinder.register_over || mLoadMainLua) return;
        LuaScriptMgr.Instance.DoFile("main.lua");
        mLoadMainLua = true;
    }

    static void ResumeScripts()
    {
        JLog.Log("[keypath] nothing is new, the game goes on");
        UILoadPanel.Instance.Destroy();
        PauseMasks(false);
        CallScriptsEveryFrame();
        // The default of "core/global" would start the game again.
        LuaScriptMgr.Instance.DoString("""
            local own = ReConnectSuccess
            if own and debug.getinfo(own, "S").source ~= "core/global.lua" then own() end
            """);
    }

    static void ExchangeScripts()
    {
        if (Flow.bHasUpdate)
        {
            FxManager.Instance.ForgetLooks();
            TemplateFactoryManager.GetInstance().ForgetLooks();
            Scene2DLoadManager.Instance.OutdateFiles();
            CommonAssets.Clear();
            PuppetLoader.OutdateFiles();
            soundManager.GetInstance(0)?.OutdateFiles();
        }
        Flow.bHasUpdate = false;
        LuaScriptMgr.Instance.ReloadFile("reload");
        ProtocalAnalyze.RegisterRecvCallback();
        CallScriptsEveryFrame();
        LuaScriptMgr.Instance.CallLuaFunction("ReConnectSuccess");
    }

    /// <summary>Throws if the game has no function "update". A script that has just restarted the update stays paused.</summary>
    static void CallScriptsEveryFrame()
    {
        if (!Flow.isUpdateFinish) return;
        var scripts = LuaScriptMgr.Instance;
        try { scripts.SetLuaUpdateFun("update"); }
        catch (InvalidOperationException e) when (scripts.FirstError is { } cause) { throw new InvalidDataException($"{cause}\n{e.Message}", e); }
    }

    static void LoadShaders()
    {
        JLog.Log("[keypath] begin to load shader!! cur time:{0}", Time.RealNow);
        ShaderManager.StartLoadShaderTime = Time.RealNow;
        Flow.bHasUpdate = false;
        FxManager.Instance.ReadEffectDependencyConfig();
        var current = reload;
        ShaderManager.Instance.LoadShaderBundle(null, () => { if (reload == current) OnShadersLoaded(); }, isClear: true);
    }

    static void OnShadersLoaded()
    {
        CheckSupportStencil.BeginCheckStencil();
        reload = Routines.Start(StartLuaAfterShaderComplete());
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
        IsReConnect = true;
        var scripts = LuaScriptMgr.Instance;
        if (!scripts.IsFuncExists("start"))
        {
            // "main.lua" has failed before it defined the function. Without an error, a game may do without it.
            if (scripts.FirstError is { } cause) throw new InvalidDataException(cause);
            JLog.LogError("scripts/main.lua defines no function start");
        }
        scripts.CallLuaFunction("start");
        CallScriptsEveryFrame();
        scripts.CallLuaFunction("OnCreateUiManager");
        ModelDataManager.Instance.ReadModelDataSkinQuality();
        ProtocalAnalyze.RegisterRecvCallback();
        UIResourceManager.mRealSynchronization = true;
    }

    /// <summary>Kept for older games. It only marks the step in the log: nothing needs to be exported.</summary>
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
