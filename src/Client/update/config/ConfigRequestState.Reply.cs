using Client.Core;
using Client.Net;
using Client.Platform;
using Client.Res;
using Client.Script;

namespace Client.Update;

// Parses the server's reply and chooses the next state.
public partial class ConfigRequestState
{
    void MobileConfigCallBack(HttpRequestResult result, int visit)
    {
        if (visit != Visit || _bConfigResponsed)
        {
            JLog.Log("[KeyPath] mobile config already success, ignore the second config");
            return;
        }
        JLog.Log("key-path>> MobileConfigCallBack nCode: {0}", result.Status);
        JLog.Log("key-path>> MobileConfigCallBack error: {0}", result.Error);
        if (result.Status == 404 && ++_bConfigResponseFailedTimes == 2)
        {
            JLog.Log("[KeyPath] 404 at first two times, directory to config error");
            Flow.ToUpdateError(LoadingError.LS_CONFIG_FILE_ERROR);
        }
        if (result.Status != 200) return;

        PlatformMsgHandler.WebLog("start_update_res_s1", 0);
        string reply = IsEnciphered ? ConfuseParamUtil.GetResultFromBinaryEncryptData(result.Buffer) : result.Content;
        if (reply.Length == 0) JLog.Log("key-path>> MobileConfigCallBack empry response");
        else if (Read(reply) is { } table) Decide(table);
    }

    /// <summary>Null for an unusable reply, or for one with an error status, which sends the flow to the error state.</summary>
    MobileJsonTable? Read(string reply)
    {
        try
        {
            var table = MobileJsonTable.Parse(HTTPParser.ParseVantrelJson(reply));
            if (table.status is 1 or 2)
            {
                Flow.ToUpdateError(table.status == 1 ? LoadingError.LS_CONFIG_FILE_ERROR : LoadingError.LS_CONFIG_DIFF_FILE_ERROR);
                return null;
            }
            string chunk = HTTPParser.ParseVantrelLua(reply);
            if (!MobileTable.Publish(LuaScriptMgr.Instance.lua, chunk, out string cause))
                throw new InvalidDataException("the reply's script can't be used: " + cause);
            JLog.Log("[keypath]MobileTable_______   {0}", chunk);
            _bConfigResponsed = true;
            requests.Cancel();
            View.SetProcess(0.1f);
            return table;
        }
        catch (Exception e)
        {
            JLog.Log("key-path>>>>>>>>http请求更新失败:");
            JLog.Log("key-path>>>>>>>> {0}", e.Message);
            JLog.Log("key-path>>>>>>>> {0}", e.StackTrace);
            return null;
        }
    }

    void Decide(MobileJsonTable table)
    {
        int localVersion = ClientInfo.localResVersion;
        using (var settings = LuaScriptMgr.Instance.GetLuaTable("MobileTable")) MobileTable.ApplySettings(settings!);
        JLog.Log("[keypath]remote_version_______{0}", ClientInfo.remoteResVersion);
        JLog.Log("key-path>>resRoot: {0}", ClientInfo.resRoot);
        JLog.Log("key-path>>localVersion[{0}]  remoteVersion[{1}]  tempVersion[{2}]",
            localVersion, ClientInfo.remoteResVersion, ResService.Instance.GetTempVersion());

        bool isForced = ClientInfo.UpdateOption == ForceUpdateOption.FORCE_UPDATE;
        if (ClientInfo.IsUpdateAfterLogin)
        {
            // Scripts offer the new client after the login (PlatformSDK.CheckClientUpdate), so this one starts without new resources.
            if (isForced) ClientInfo.bSkipUpdate = true;
        }
        else if (ClientUpdate.CheckClientNeedUpdate() && isForced)
        {
            Flow.ToUpdateError(LoadingError.LS_SDK_ERROR);
            return;
        }
        if (ClientInfo.bSkipUpdate)
        {
            SkipUpdate();
            return;
        }
        if (ResService.Instance.Installed.IsAheadOf(Remote))
        {
            // This reply lists the changes since a version that no longer exists, so the server is asked again.
            if (!ResService.Instance.RollBack(Remote)) Flow.ToUpdateError(LoadingError.LS_FILE_DOWNLOAD_ERROR);
            else
            {
                Flow.bHasUpdate = true;
                Flow.ToFirstTimeGame();
            }
            return;
        }
        View.ShowLoadCircle(false);
        OpenEarlyLogin();
        if (!ClientInfo.IsFullPackage) JLog.Log("key-path>>>>>>>>非满包要走更新流程");
        else
        {
            JLog.Log("[KeyPath]no need to open resource download");
            if (localVersion == VersionAfterUpdate)
            {
                Flow.ToUpdateFinish();
                return;
            }
            JLog.Log("key-path>>>>>>>>游戏资源需要更新");
        }
        DoUpdateStaff(table);
    }

    static void SkipUpdate()
    {
        JLog.Log("skip update");
        View.ShowTips(Text("enter_game", "进入游戏中.."));
        View.SetProcess(1);
        Flow.ToUpdateFinish();
    }

    /// <summary>Opens the login while the client is still loading, once per process.</summary>
    void OpenEarlyLogin()
    {
        if (ClientInfo.LoginMode != 1 || !ClientInfo.login_in_loading || !prelogin_flag) return;
        JLog.Log("login_in_loading");
        PlatformMsgHandler.WebLog("arouse_sdk", 0);
        PlatformSDK.Instance.OpenLogin(null);
        prelogin_flag = false;
    }
}
