using Client.Core;
using Client.Diag;
using Client.GameUI;
using Client.Net;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.Start;

/// <summary>Reads the package's settings into <see cref="ClientInfo"/> and the subsystems: at the start, and again after an update.</summary>
public static class ClientConfig
{
    /// <summary>
    /// The order in which subsystems read their settings. To add settings, write a method like
    /// <see cref="Protocal.ReadSettings"/> in the subsystem and list it here. An exception from one method skips the rest.
    /// </summary>
    static readonly Action[] settings =
    [
        HttpAccessor.ReadThreadCount,
        StatHelper.ReadSettings,
        ClientInfo.ReadConsoleSettings,
        yClientProxy.ReadSettings,
        PlatformMsgHandler.ReadSettings,
        UIHelper.ReadSettings,
        ClientInfo.ReadLogWriters,
        ResService.ReadSettings,
        ReadWrittenPlatformConfig,
        UILabelSDFExt.ReadSettings,
        static () => JLog.Log("m_upload_native_error = {0}, m_upload_lua_error = {1}", yClientProxy.m_upload_native_error, StatHelper.m_upload_lua_error),
        UIPanel.ReadSettings,
        UIResourceManager.ReadSettings,
        UILabel.ReadSettings,
        UIDrawCall.ReadSettings,
        ClientInfo.ReadLogFileSwitch,
        HttpAccessor.ReadStackSize,
        Protocal.ReadSettings,
        LuaScriptMgr.ReadSettings,
        LuaLoader.ReadSettings,
        static () => Time.FixedStep = 10, // seconds: nothing in the client uses fixed steps, so they are as good as off
    ];

    /// <summary>What the last reading could not read: the likely cause if the game then fails to start.</summary>
    internal static readonly List<string> failures = [];

    public static void ReadAllConfig()
    {
        failures.Clear();
        LuaScriptMgr.Instance.ClearTable("PlatformTable");
        ReadPlatformConfig();
        LuaScriptMgr.Instance.ClearTable("ConfigTable");
        try
        {
            ReadEngineConfig();
            ReadDebugConfig();
        }
        catch (Exception e)
        {
            JLog.LogWarning("ReadEngineConfig exception. {0}", e.Message);
            failures.Add($"{EngineFile}: {e.Message}");
        }
    }

    /// <summary>Does nothing: <see cref="ReadAllConfig"/> reads everything.</summary>
    public static void ReadPlatformFirstly() { }

    /// <summary>
    /// Runs "platform/platform.lua" and applies its settings. After an invalid setting, the remaining ones keep their old values.
    /// </summary>
    public static void ReadPlatformConfig()
    {
        const string file = "platform/platform.lua";
        try
        {
            byte[]? script = ResService.Instance.BResReadOutSide ? FileHelperEx.ReadAllBytes(file) : FileHelperEx.ReadAllBytesInStreamingAsset(file);
            if (script is null) throw new FileNotFoundException("the package has no such file");
            LuaScriptMgr.Instance.DoFile(ref script, file);
            var common = LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common") ?? throw new KeyNotFoundException("there is no table PlatformTable.common");
            ClientInfo.TakePlatformSettings(common);
            ConfuseParamUtil.TakeSettings(common);
        }
        catch (Exception e)
        {
            JLog.Log("Load platform error, stop the game : {0}", e.Message);
            failures.Add($"{file}: {e.Message}");
        }
    }

    /// <summary>Reads the platform settings again if the setting just read prefers the writable folder's copy.</summary>
    static void ReadWrittenPlatformConfig()
    {
        if (ResService.Instance.BResReadOutSide) ReadPlatformConfig();
    }

    static string EngineFile => Application.DevelopmentBuild ? "scriptspak/engineconfig_debug.lua" : "scriptspak/engineconfig.lua";

    /// <summary>Runs the engine configuration script. Falls back to the packaged copy if the writable folder's fails.</summary>
    public static void ReadEngineConfig()
    {
        string file = EngineFile;
        JLog.Log("Load Engine Config {0}", file);
        try
        {
            byte[]? script = FileHelperEx.ReadAllBytes(file);
            LuaScriptMgr.Instance.DoFile(ref script, file, out string? error);
            if (error is null) return;
            JLog.LogError("EngineConfig Lua may have compile error, try load engineconfig from read only path, error = {0}", error);
            RunPackaged(out error);
            if (error is not null) JLog.LogError("Load engineconfig error, stop the game, error = {0}", error);
        }
        catch (Exception e)
        {
            JLog.Log("Load engineconfig error, try to reload engineconfig from asset : {0}", e.Message);
            try { RunPackaged(out _); }
            catch (Exception again) { JLog.Log("Load engineconfig error, stop the game : {0}", again.Message); }
        }

        void RunPackaged(out string? error)
        {
            byte[]? script = FileHelperEx.ReadAllBytesInStreamingAsset(file);
            LuaScriptMgr.Instance.DoFile(ref script, file, out error);
        }
    }

    /// <summary>Lets every subsystem read its settings.</summary>
    public static void ReadDebugConfig()
    {
        JLog.Log("ClientInfo Reload Debug Config");
        foreach (var read in settings) read();
    }
}
