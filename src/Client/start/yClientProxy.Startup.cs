using Client.Core;
using Client.Diag;
using Client.GameUI;
using Client.Net;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Toolbox;
using Client.Update;
using Client.Toolkit;
using Client.World;
using EbonEngine;

namespace Client.Start;

// From the component's creation to the first frame in which the managers run.
public sealed partial class yClientProxy
{
    protected override void OnCreated()
    {
        // A script has cloned the main camera's object: the clone must not start the game again.
        if (instance is { Running: true })
        {
            Destroy(this);
            return;
        }

        ClientHooks.Bind();
        CommonConst.initLayers();
        ClientShaders.Offer();
        ClientHooks.BindKeyboard();
        Util.Initpath();
        Util.InitEncryptKey();
        ClientConfig.ReadPlatformFirstly();
        Application.LowMemory += OnLowMemory;
        Application.Quitting += OnCancleGameStart;
        SetLogTraceType();
        instance = this;
        RunUnthrottled();
        IsReConnect = false;
        JLog.OpenLog(record_level: 5); // all levels
        HardWareQuality.Init();
        UIResourceManager.CreateInstance();
        ClientHooks.BindLog();
        Setting();
        GameUIManager.CreateInstance();
        ClientHooks.BindShaders();
        TerrainHelper.DefaultThreadPriority = Application.BackgroundLoadingPriority;
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        ResService.Instance.Reset();
        UILoadPanel.Instance.OpenView();
        PlatformSDK.Instance.CallPlatformFunc("CloseSplashDialog", "", "");
        ProfilerHelper.PrintProfilerStatus();
        if (Application.DevelopmentBuild) JLog.Log("Awake log : dll is debug model.......");
        LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common", beLogMiss: true);
    }

    static void SetLogTraceType()
    {
        foreach (var kind in Enum.GetValues<LogKind>())
            Log.SetTrace(kind, wanted: kind is LogKind.Assertion or LogKind.Error or LogKind.Exception);
    }

    static void Setting()
    {
        Screen.Sleeps = false;
        CommonConst.OpenOBB = HostBridge.Call<int>("IsOpenObb") == 1;
        JLog.Log("CommonConst.OpenOBB " + CommonConst.OpenOBB);
        ClientConfig.ReadAllConfig();
        Util.SetParams();
    }

    /// <summary>Called in every frame until the start-up is complete, for which it returns true. A failed one ends this component.</summary>
    bool StepStartup()
    {
        mFrameCount++;
        if (mFrameCount == 2) Enabled = TryStartupStep(FirstInit);
        if (mFrameCount == 3) Enabled = mBInit = TryStartupStep(Init);
        return mBInit;
    }

    /// <summary>Runs an essential step. If it throws, the host shows the reason to the player and ends the client.</summary>
    static bool TryStartupStep(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, instance);
            HostBridge.Call("showFailure", "The game could not start: " + e.Message);
            return false;
        }
    }

    void FirstInit()
    {
        LogEngineInfo(Util.GetReadablePath("engineinfo.json"));
        JLog.Log("[keypath] PackageName : {0}", Ebon3DHelper.getPackageName());
        JLog.Log("[keypath] CS Engine Version: {0}", Core.Version.ENGINE_VERSION);
        JLog.Log("[keypath] Ebon Version: {0}", Application.EngineVersion);
        JLog.Log("[keypath] Webp Version: {0}", WebPConvert.GetUsedWebpVersion());
        JLog.Log("[keypath] DefaultThreadPriority: {0}", TerrainHelper.DefaultThreadPriority);
        UILoadPanel.Instance.Init();
        GameObject.KeptAcrossScenes = true;
        JLog.Log("[keypath] yClientProxy_FirstInit_end");
        JLog.Log("GameUIManager Obfuscate is {0}", typeof(GameUIManager).Name);
    }

    /// <summary>The version is only logged, so a corrupt file must not stop the start.</summary>
    static void LogEngineInfo(string file)
    {
        if (!File.Exists(file)) return;
        try
        {
            JLog.Log("Set Engine Version via engineinfo.json: {0}", JsonHelper.ToObjectByPath<EngineInfo>(file)?.EngineVersion);
        }
        catch (Exception e)
        {
            JLog.LogError("engineinfo.json cannot be read: {0}", e.Message);
        }
    }

    void Init()
    {
        JLog.Log("[keypath] yClientProxy_Init_begin");
        // Without its platform settings the client would ask no server for updates, and say that it does not answer.
        if (LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common") is null) throw new InvalidDataException(string.Join('\n', ClientConfig.failures));
        HardWareQuality.PrintDeviceInfo();
        PlatformMsgHandler.Init();
        if (m_upload_native_error)
        {
            JLog.Log("Engine errors go to the log from here on.");
            Log.Received += HandleLog;
        }
        LuaLoader.Instance.Init();
        LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
        ResService.CreateInstance();
        InitIosShenheInfo();
        HttpAccessor.Instance.Start();
        UpdateControllerEx.Instance.Init();
        TexDecoder.Instance.Start();
        if (CommonConst.IsIosShenhe)
        {
            UpdateControllerEx.Instance.ToUpdateFinish();
            JLog.Log("[KeyPath] Skip MobileConfig");
        }
        else
        {
            UpdateControllerEx.Instance.ToShowPanel();
            JLog.Log("[KeyPath] Normal Process");
        }
        JLog.Log("Setting Mobile Platform Language " + YDevice.Instance.getLocalLanguage());
        PlatformSDK.Instance.CallPlatformFunc("SetLanguage", YDevice.Instance.getLocalLanguage(), "");
        UnusedAssets.mLastGcTime = Time.RealNow;
        JLog.Log("[keypath] yClientProxy_Init_end");
    }

    /// <summary>
    /// During app store review the client runs from its package alone. It enciphers web requests if <see cref="ClientInfo.IsPrivateCfuLink"/> is
    /// set too, but never the log.
    /// </summary>
    static void InitIosShenheInfo()
    {
        if (!CommonConst.IsIosShenhe) return;
        ClientInfo.IsCheckServer = ClientInfo.IsTimeCfuLink = true;
        JLog.m_log_isConfusion = true;   // only reported: log lines are never obfuscated
        ClientInfo.upLoad_last_clientLog_flag = false;
        PlatformMsgHandler.WebLog("init_loading", 0);
        LuaScriptMgr.Instance.DoString("MobileTable = {}");
        LuaScriptMgr.Instance.GetLuaTable("MobileTable")!["plat_url"] = CommonConst.PlatUrl;
        LuaLoader.Instance.ExportLuaPak("");
        if (ResService.Instance.CheckFirstEnterGame()) ResService.Instance.Installed.UsePackagedLevel();
        JLog.Log("[KeyPath] Within ShenHe Time");
    }
}
