using Client.Core;
using Client.Net;
using Client.Platform;
using Client.Res;
using EbonEngine;

namespace Client.Update;

/// <summary>
/// Requests the configuration from two URLs, the first one repeatedly. The first usable reply decides; later replies, and
/// those that arrive after the state has been left, are ignored.
/// </summary>
public sealed partial class ConfigRequestState : UpdateState
{
    const int Timeout = 15000, Attempts = 3, MaxRepeats = 3;
    const float SecondsBetweenRequests = 15, SecondsToSecondAddress = 1;
    /// <summary>In bytes, after decompression: room for a list of 100,000 files.</summary>
    const int MaxReplyLength = 16 << 20;

    readonly DottedText _tipsConfig = new("");
    bool _bConfigResponsed, _resendConfig, _isConfirmingUpdate;
    int _bConfigResponseFailedTimes, _requestCount;
    /// <summary>In seconds. Not reset when the state is entered again.</summary>
    float _requestTime, _resendConfigTime;
    /// <summary>The login may still be opened while the client loads.</summary>
    bool prelogin_flag = true;
    /// <summary>Cancels all requests at the first usable reply or when the state is left, which happens after a minute at the latest.</summary>
    CancellationTokenSource requests = new();

    public override string StateName => "ConfigRequest";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        string tips = Text("request_mobile_config", "正在发送更新请求");
        _tipsConfig.Text = tips;
        _bConfigResponsed = _resendConfig = false;
        _bConfigResponseFailedTimes = _requestCount = 0;
        requests = new();
        if (string.IsNullOrEmpty(ClientInfo.ConfigUrl) && ClientInfo.bSkipUpdate)
        {
            SkipUpdate(); // a standalone package without an update server
            return;
        }
        if (!ClientInfo.SkipCheckInternetReachability() && !IsConnected())
        {
            Flow.ToUpdateError(LoadingError.LS_NO_INTERNET_ERROR);
            return;
        }
        if (!Ebon3DHelper.checkSDCardUsable())
        {
            Flow.ToUpdateError(LoadingError.LS_SD_CARD_UNMOUNT);
            return;
        }
        View.ShowTips(tips);
        DownloadManager.Instance.Reset();
        ResService.Instance.StopDownloadOrWriteFile();
        ResService.Instance.Start();
        StartMobileConfigReqGet(ClientInfo.ConfigUrl);
    }

    public override void OnStateQuit(StateMachineState state)
    {
        base.OnStateQuit(state);
        requests.Cancel();
    }

    /// <summary>A server on this machine needs no network.</summary>
    static bool IsConnected() => Application.NetworkReachable || Uri.TryCreate(ClientInfo.ConfigUrl, UriKind.Absolute, out var address) && address.IsLoopback;

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        if (!_isConfirmingUpdate && _tipsConfig.Next(elapseTime) is { } tips) View.ShowTips(tips);
        if (_bConfigResponsed) return;
        _requestTime += elapseTime;
        if (!_resendConfig) AskSecondAddress(elapseTime);
        if (_requestTime < 10) View.SetProcess(_requestTime / 100);
        if (_requestTime <= SecondsBetweenRequests) return;
        if (_requestCount == MaxRepeats)
        {
            Flow.ToUpdateError(LoadingError.LS_CONFIG_FILE_ERROR);
            return;
        }
        StartMobileConfigReqGet(ClientInfo.ConfigUrl);
        _requestTime = 0;
        _requestCount++;
    }

    /// <summary>Once, after a short delay. Skipped when there is no second URL, since that request would count as a failure.</summary>
    void AskSecondAddress(float elapseTime)
    {
        _resendConfigTime += elapseTime;
        if (_resendConfigTime <= SecondsToSecondAddress) return;
        _resendConfigTime = 0;
        _resendConfig = true;
        if (!string.IsNullOrEmpty(ClientInfo.ConfigUrl2)) StartMobileConfigReqGet(ClientInfo.ConfigUrl2);
    }

    void StartMobileConfigReqGet(string? configUrl)
    {
        PlatformMsgHandler.WebLog("config_request_s1", 0);
        string url = $"{configUrl}?ditch_name={ClientInfo.DitchName}&os_type={ClientInfo.GetOsType()}&local_res_version={ClientInfo.VersionForRequest}"
            + $"&level={ClientInfo.LevelForRequest}&real_local_res_version={ClientInfo.localResVersion}&real_level={ClientInfo.ResLevel}"
            + $"&sdk_version={ClientInfo.LocalSDKVersion}&channel_id={YDevice.Instance.getChannelId()}&allow_download_sqlite={ClientInfo.AllowDownloadSqlite}"
            + $"&engine_version={Core.Version.ENGINE_VERSION}&package_name={Ebon3DHelper.getPackageName()}&package_version={Ebon3DHelper.getPackageVersion()}"
            + $"&res_config_ver={ClientInfo.ResConfigVer}&allow_https=1";
        JLog.Log("[EngineKeyPath] no confuse mobile config  : {0}", url);
        EncryptedForm? form = null;
        if (IsEnciphered)
        {
            form = new() { needSendOutData = ConfuseParamUtil.EncryptLinkParametersPost(url) };
            url = ConfuseParamUtil.ReplaceLinkInterfaceName(url.Split('?')[0]) ?? "";
            JLog.Log("[EngineKeyPath] confused mobile config ------->: {0}", url);
        }
        else JLog.Log("[EngineKeyPath] confusing http closed");
        int visit = Visit;
        HttpAccessor.Instance.StartRequestGetEx(new HttpRequestData
        {
            Url = url, Callback = result => MobileConfigCallBack(result, visit), Timeout = Timeout, RetryTime = Attempts, EncryptedForm = form,
            MaxReplyLength = MaxReplyLength, Cancellation = requests.Token,
        });
    }

    static bool IsEnciphered => ClientInfo.IsPrivateCfuLink && ClientInfo.IsTimeCfuLink;
}
