using Client.Net;
using Client.Platform;
using Client.Res;
using Client.Script;
using EbonEngine;

namespace Client.Core;

public static partial class ClientInfo
{
    /// <summary>Reads everything anew: at the start, and when an update has replaced the files.</summary>
    public static void ReadAllConfig()
    {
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
        }
    }

    /// <summary>Everything is read by <see cref="ReadAllConfig"/>.</summary>
    public static void ReadPlatformFirstly() { }

    /// <summary>Runs the engine's configuration script; the packaged one when the written copy fails.</summary>
    public static void ReadEngineConfig()
    {
        string file = Application.DevelopmentBuild ? "scriptspak/engineconfig_debug.lua" : "scriptspak/engineconfig.lua";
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

    /// <summary>Hands the settings to the services that they belong to. What is reset first counts when its key cannot be read.</summary>
    public static void ReadDebugConfig()
    {
        JLog.Log("ClientInfo Reload Debug Config");
        ReadConfigNumber("EngineModule.http_thread", ref HttpAccessor.threadNum);
        WWWDownloader2.threadNum = HttpAccessor.threadNum;
        JLog.m_out_to_console = false;
        ReadConfigBool("PrintModule.out_to_console", ref JLog.m_out_to_console);
        JLog.m_up_bug_log_level = false;
        ReadConfigBool("PrintModule.out_to_console", ref JLog.m_up_bug_log_level);
        yClientProxy.m_upload_native_error = false;
        ReadConfigBool("upload_native_error", ref yClientProxy.m_upload_native_error);
        ReadConfigBool("open_hostcrash", ref PlatformMsgHandler.is_open_hostcrash);
        JLog.m_log_by_stream_write = false;
        ReadConfigBool("log_by_stream_write", ref JLog.m_log_by_stream_write);
        JLog.m_log_by_agent = false;
        ReadConfigBool("log_by_agent_write", ref JLog.m_log_by_agent);

        var resources = ResService.Instance;
        resources.BResReadOutSide = ReadConfigBool("read_out_res_first");
        JLog.Log("ResService BResReadOutSide: {0}", resources.BResReadOutSide);
        if (resources.BResReadOutSide)
        {
            LuaScriptMgr.Instance.ClearTable("PlatformTable");
            ReadPlatformConfig();
        }
        // Unlike other switches this one is on when it is missing.
        bool isChecked = true;
        if (LuaScriptMgr.Instance.GetLuaTable("ConfigTable")?["check_md5"] is not null) ReadConfigBool("check_md5", ref isChecked);
        resources.BCheckMd5 = isChecked;
        resources.ResDownloadTimeoutSecond = ReadConfigNumber("res_download_timeout_second");

        JLog.m_out_to_file = false;
        ReadConfigBool("PrintModule.out_to_file", ref JLog.m_out_to_file);
        JLog.Log("JLog.m_out_to_file {0}", JLog.m_out_to_file);

        ReadConfigNumber("thread_stack_size", ref HttpAccessor.threadStackSize);
        WWWDownloader2.threadStackSize = HttpAccessor.threadStackSize;
        Protocal.m_is_check_protocol_align = CommonConst.IsCheckProtocolAlign;
        if (CommonConst.LuaObjectStatistic) LuaScriptMgr.Instance.OpenLuaObjectStatistic();
        var config = LuaScriptMgr.Instance.GetLuaTable("ConfigTable") ?? throw new KeyNotFoundException("there is no table ConfigTable");
        if (config["lua_key_path"] is { } path) Util.lua_key_path = ((string)path).Trim().Replace('\\', '/');
        Time.FixedStep = 10;
    }
}
