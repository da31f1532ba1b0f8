using Client.Core;
using Client.Net;

namespace Client.Platform;

// Analytics events for the steps of start-up and update
public sealed partial class PlatformMsgHandler
{
    /// <summary>Reports a step to the statistics URL and the platform, without waiting for a response.</summary>
    /// <param name="errcode">0 on success.</param>
    public static void WebLog(string ac, int errcode)
    {
        if (!string.IsNullOrEmpty(ClientInfo.StaticUrl))
        {
            var request = new HttpManager { IsReport = true };
            request.SetUrl(ClientInfo.StaticUrl);
            request.SetConnectTimeOut(10);
            request.SetRetryCount(3);
            request.SetParams("ditch_name", ClientInfo.DitchName);
            request.SetParams("client_uid", YDevice.Instance.getDeviceId());
            request.SetParams("static_deviceid", YDevice.Instance.getStaticDeviceid());
            request.SetParams("client_type", YDevice.Instance.getDeviceModel());
            request.SetParams("package_name", YDevice.Instance.GetPackageName());
            request.SetParams("version", Ebon3DHelper.getPackageVersion());
            request.SetParams("ac", ac);
            request.SetParams("errcode", errcode.ToString());
            request.AsyncHttpRequest();
        }
        PlatformSDK.Instance.CallPlatformFunc("SendGameStatic", ac, "");
    }

    /// <summary>The network type: "2g", "3g", "4g", "wifi" or "default".</summary>
    public static string GetNetType()
    {
        var device = YDevice.Instance;
        if (device.is2GConnected()) return "2g";
        if (device.is3GConnected()) return "3g";
        if (device.is4GConnected()) return "4g";
        return device.isWifiConnected() ? "wifi" : "default";
    }
}
