/*
 * Ends an update attempt that has failed or was cancelled. ToUpdateError stores the code here and
 * then forces the state, whose entry turns the code into a message, reports its number and stops
 * the running download work. The flow lets this state be entered again, so a second error replaces
 * the first on the screen.
 */
using Client.Core;
using Client.Platform;
using Client.Res;
using EbonEngine;

namespace Client.Update;

/// <summary>
/// The numbers leave the program: the player sees them in the message and the web log receives
/// them. Renumbering a member changes both.
/// </summary>
public enum LoadingError
{
    LS_FILE_RELEASE_FAILED = 10, LS_CONFIG_FILE_ERROR = 20, LS_SDK_ERROR = 21, LS_FILE_DOWNLOAD_ERROR = 22,
    LS_CONFIG_PARAMTER_ERROR = 23, LS_CONFIG_DIFF_FILE_ERROR = 24, LS_TIMEOUT = 30, LS_MD5_NOT_MATCH = 31,
    LS_EXTRACT_ERROR = 40, LS_PLATFORM_ERROR = 50, LS_NO_INTERNET_ERROR = 60, LS_SPACE_NOT_ENOUGH = 61,
    LS_SD_CARD_UNMOUNT = 62, LS_USER_CANCEL_UPDATE = 70, LS_SERVER_IS_UPDATING = 71,
}

/// <summary>
/// Shows the error. The flow restarts when the window regains focus or the view asks for it; after LS_NO_INTERNET_ERROR also when the network
/// returns.
/// </summary>
public sealed class UpdateErrorState : UpdateState
{
    /// <summary>The key of each error's text, and its default.</summary>
    static readonly Dictionary<LoadingError, (string Key, string Text)> mErrorList = new()
    {
        [LoadingError.LS_FILE_RELEASE_FAILED] = ("file_release_error", "文件释放失败"),
        [LoadingError.LS_CONFIG_FILE_ERROR] = ("request_config_error", "请求配置文件失败，请检查网络"),
        [LoadingError.LS_SDK_ERROR] = ("force_update", "当前客户端版本过低，请先更新客户端"),
        [LoadingError.LS_FILE_DOWNLOAD_ERROR] = ("file_download_error", "文件下载失败"),
        [LoadingError.LS_TIMEOUT] = ("file_download_timeout", "文件下载超时"),
        [LoadingError.LS_MD5_NOT_MATCH] = ("file_md5_not_match", "文件下载校验失败"),
        [LoadingError.LS_EXTRACT_ERROR] = ("extract_error", "解压文件失败"),
        [LoadingError.LS_PLATFORM_ERROR] = ("platform_error", "本地配置文件有误"),
        [LoadingError.LS_NO_INTERNET_ERROR] = ("wifi_error", "没有网络，请检查网络连接"),
        [LoadingError.LS_SPACE_NOT_ENOUGH] = ("no_space_error", "内存空间不足"),
        [LoadingError.LS_SD_CARD_UNMOUNT] = ("sd_card_unmount", "sd卡加载失败"),
        [LoadingError.LS_USER_CANCEL_UPDATE] = ("cancel_update_error", "您取消了更新"),
        [LoadingError.LS_SERVER_IS_UPDATING] = ("server_updating", "服务器正在更新，请稍等片刻再进入游戏"),
        [LoadingError.LS_CONFIG_PARAMTER_ERROR] = ("config_paramter_error", "请求配置参数错误"),
        [LoadingError.LS_CONFIG_DIFF_FILE_ERROR] = ("diff_file_error", "差异文件生成失败"),
    };

    /// <summary>
    /// Must be set before entry, since the default value 0 has no entry in the table.
    /// </summary>
    internal LoadingError m_update_error;

    public override string StateName => "UpdateError";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        // The indexer throws for a code without an entry, so a new member of LoadingError needs a
        // line in mErrorList too.
        var (key, text) = mErrorList[m_update_error];
        text = Text(key, text);
        JLog.LogWarning("[keypath] the update has stopped with error {0}: {1}", (int)m_update_error, text);
        View.ShowLoadCircle(false);
        PlatformMsgHandler.WebLog("update_res_error", (int)m_update_error);
        // A cancelled update shows its plain text. Other errors add the number, so LS_TIMEOUT ends
        // in (30).
        if (m_update_error == LoadingError.LS_USER_CANCEL_UPDATE) View.ShowTips(text);
        else View.ShowErrTips($"{text}   {Text("error_code", "错误码")}({(int)m_update_error})");
        ResService.Instance.StopDownloadOrWriteFile();
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        // Only a missing network is polled for; after the other errors this callback does nothing,
        // and the restart has to come from outside this state.
        if (m_update_error != LoadingError.LS_NO_INTERNET_ERROR || !Application.NetworkReachable) return;
        JLog.Log("[KeyPath] Network back to normal, quit update error state, net type is {0}", PlatformMsgHandler.GetNetType());
        View.RestartResUpdate();
    }
}
